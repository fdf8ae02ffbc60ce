#pragma once

#include "city/scene/CityObject.h"

/// The building that the player has chosen or is placing: what it serves turns green, and what would hide it lets it
/// show through.
class Selection
{
public:
    /// In place of the last one. `chosen` is none for a building that is only being placed.
    void Select(int32_t buildId, Vector2 world, const GridPointPtr& chosen);
    /// What has come into view since then is shown like the rest.
    void ShowAnew();
    /// Nothing is chosen any more; the outline of its reach goes too.
    void ClearSelectSceneObject();

    /// Lets one building be seen through, or no longer.
    static void OnToTransparency(const GridPointPtr& point, bool isTran);

private:
    void SelectSceneObjectData(const buildingProperty& row, Vector2 world);
    void AddSod(const GridPoint& point);
    void Restore();

    GridPointPtr chosen;
    std::vector<GridPointPtr> SelectSceneObjectPoints, TransparencyPoints;
    std::vector<Handle<CityObject>> SelectedObjects; // tinted or seen through
    std::vector<Handle<SceneObject>> PoolCellBg;     // the ground of those seen through
};
