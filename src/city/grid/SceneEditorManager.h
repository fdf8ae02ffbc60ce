#pragma once

#include "city/grid/CityGrid.h"
#include "city/scene/Selection.h"
#include "city/scene/VisibleCells.h"
#include "framework/managers/ZBaseController.h"

/// The grid of the map that is shown, and the one door through which things come onto it and leave it: it keeps
/// layers, store, path finder, the buildings' records and the screen in step.
///
///     SceneEditorManager& grid = SceneEditorManager::Instance();
///     if (!grid.TileIsUse(6001, world)) grid.CreateBuild(6001, world);
class SceneEditorManager final : public ZBaseController<SceneEditorManager>, public CityGrid
{
public:
    /// Fills the layers from the store that BuildGridManager has just taken.
    void InitData();

    // ---- Placing. Nothing is tested or paid here. The answer is the object on the screen: none out of view.
    /// Nothing happens for an id without a row, or outside the map.
    CityObject* CreateBuild(int32_t buildId, Vector2 world, Novelty novelty = Novelty::New);
    /// The same for whoever wants the record: none when nothing was placed.
    GridPointPtr CreatBuildData(int32_t buildId, Vector2 world, Novelty novelty = Novelty::New);
    /// The first half of that: a new record in the store and the path finder, but not yet in the layers.
    GridPointPtr SetPointData(int32_t buildId, Vector2 world);
    /// Puts one down that was lifted, at its `world`.
    CityObject* CreateBuild(GridPointPtr point);
    /// Places the piece that stands for one just removed. It has an id of its own. The union's farm collects these.
    CityObject* AddTempUpGrid(int32_t buildId, Vector2 world, int64_t oldId);

    /// Demolishes it or, with `isNo`, lifts it: then its records stay, and its object on the screen is the caller's.
    void ClearGridData(GridPointPtr point, bool isNo = false);
    /// Draws its cell anew, after its row has changed.
    void ClearGameObject(const GridPoint& point);

    // ---- On the screen
    /// Draws what is in view and not yet drawn. A camera that moves does so by itself.
    void UpdateSceneTile()
    {
        if (cells.UpdateSceneTile()) selection.ShowAnew();
    }
    /// The object of that row that has its own position in the cell; none when it is out of view.
    CityObject* FindSceneObject(Vector2 world, int32_t buildId) const { return cells.Find(world, buildId); }
    CityObject* FindObj(const GridPointPtr& point) const;

    VisibleCells cells{*this};
    Selection selection;

    void OnUpdate() override;

private:
    void CellChanged(Vector2 game) override
    {
        cells.DeleteObject(game);
        hasChanged = true;
    }

    bool isLoaded = false;
    bool hasChanged = false;   // since "MapChangedEvent"
    float timengClearTime = 0; // seconds since cells were last cleared away
    Rectangle lastView;
};
