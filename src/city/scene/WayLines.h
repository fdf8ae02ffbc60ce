#pragma once

#include "engine/Geometry.h"
#include "framework/managers/ZManagerTemplate.h"

#include <optional>

struct buildingProperty;

/// Where a road, a wall or a channel may go on from the cell that was tapped last: straight ahead to all four sides, as
/// far as the ground is free.
class WayLines final : public ZManagerTemplate<WayLines>
{
public:
    using Run = std::vector<Vector2>; // begins with that cell

    /// Finds and marks them.
    void UpdateWayTileLine(Vector2 world);
    /// Takes them away.
    void Hide();
    /// The cells from the start of the last run that holds the cell up to it; empty when none does.
    Run RunTo(Vector2 world) const;
    /// The cell after the start: straight on from a piece of its kind, if it can, else a channel turns to the most
    /// fields. None without lines.
    std::optional<Vector2> Next(const buildingProperty& row) const;
    /// Whether a piece of that row lies on that cell, and the next run begins there.
    bool GoesOnFrom(const buildingProperty& row, Vector2 world) const;

    /// Those of the cells that lie straight from one to another; none when the last isn't among them.
    static Run BeginBuildTiles(const Run& meetBuildList, Vector2 start, Vector2 end);

    std::vector<Run> WayExtendList;

private:
    void OnClear() override
    {
        WayExtendList.clear();
        start.reset();
    }
    void ExtendCreateWay(Vector2 world);

    std::optional<Vector2Int> start; // also when they lead nowhere
};
