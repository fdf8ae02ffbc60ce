#pragma once

#include "battle/units/Unit.h"

/// A building that can be attacked. Distances to it are those to its outline.
class BuildUnit final : public Unit
{
public:
    using Unit::Unit;

    bool IsFindTargetRang(const Unit& unit, float minDis, float& dis) const override;
    void OnDead(const DECommand& ev) override;
    void OnDeadAnim() override {} // nothing is left of it
    /// From a point to the line between two others.
    static float patch_line_point(Vector2 point, Vector2 from, Vector2 to);

    std::vector<Vector2> Points; // its outline, in the world

protected:
    void Init() override;
};
