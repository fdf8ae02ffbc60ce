/*
 * Puts things onto the shown map and takes them off, passing each change on to the store, the path
 * finder, the layers, the buildings' records and the screen. InitData fills the layers once; until
 * then OnUpdate does nothing. Changes mark cells through CellChanged, and UpdateSceneTile draws
 * them again, at the end of each operation or in the next OnUpdate.
 */
#include "city/grid/SceneEditorManager.h"

#include "audio/ZTAudio.h"
#include "city/buildings/Placement.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/paths/PathFinder.h"
#include "common/map/IsometricUtil.h"
#include "config/tables/BuildingTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"

COMPONENT(SceneEditorManager)

void SceneEditorManager::InitData()
{
    GridDataHandler& store = *BuildGridManager::Instance().mQuadTree;
    const BuildDataFile& builds = store.GetBuildDatas();
    store.ReadLayers();

    const auto add = [this](const GridPointPtr& point)
    {
        // Points outside the map stay in the store but don't get into the layers.
        if (point && MapCommonMethod::IsInMap(point->world)) AddGridData(point);
    };
    for (const auto& [centre, block] : store.datas)
        for (const auto& [part, points] : block.mTreeDict)
            for (const GridPointPtr& point : points) add(point);
    for (const auto& [id, point] : builds.mBuildDatas) add(point);
    // Set last: it lets OnUpdate begin.
    isLoaded = true;
}

void SceneEditorManager::OnUpdate()
{
    if (!isLoaded || IsometricUtil::OrthographicSize() == 0) return;
    timengClearTime += Time::DeltaSeconds();
    // With frames of 30 ms this runs in every fourth, at 120 ms. However many cells changed in
    // between, one event is sent.
    if (timengClearTime > 0.1f)
    {
        timengClearTime = 0;
        cells.TimingClearMapTile();
        if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayHouseSound(cells.ShowsHouse());
        if (std::exchange(hasChanged, false)) PlayerManager::Send("MapChangedEvent");
    }
    const Rectangle view = IsometricUtil::View();
    // The exchange stands on the left so that it always runs and `lastView` stays current.
    if (std::exchange(lastView, view) != view || cells.HasChanged()) UpdateSceneTile();
}

GridPointPtr SceneEditorManager::SetPointData(int32_t buildId, Vector2 world)
{
    // The 1 is provisional: BuildingRow looks only at ids above 0. The real id is taken after the
    // tests, so a refused placement uses none up.
    const auto point = std::make_shared<GridPoint>(GridPoint{1, buildId, world, 0, {}});
    if (!BuildingRow(*point) || !MapCommonMethod::IsInMap(world)) return nullptr;
    BuildGridManager& store = BuildGridManager::Instance();
    point->id = store.NextId();
    store.Insert(point);
    PathFinder::Instance().SetNodeValue(*point);
    return point;
}

GridPointPtr SceneEditorManager::CreatBuildData(int32_t buildId, Vector2 world, Novelty novelty)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // On the union's farm the farm does all of it. An unknown row goes on to SetPointData, which
    // refuses it.
    if (UnionBuildings* farm = UnionBuildings::FindInstance(); farm && row)
        return farm->CreateUnionBuild(*row, world, novelty);

    const GridPointPtr point = SetPointData(buildId, world);
    if (!point) return nullptr;
    AddGridData(point);
    Placement::AddSceneObjectAndData(*point, novelty);
    UpdateSceneTile();
    return point;
}

// Null can also mean that the object was placed out of view; CreatBuildData tells the two apart.
CityObject* SceneEditorManager::CreateBuild(int32_t buildId, Vector2 world, Novelty novelty)
{
    return FindObj(CreatBuildData(buildId, world, novelty));
}

// Nothing is inserted into the store, because lifting left the point there.
CityObject* SceneEditorManager::CreateBuild(GridPointPtr point)
{
    if (!point || !BuildingRow(*point)) return nullptr;
    BataManager::isBuildSave = true;
    PathFinder::Instance().SetNodeValue(*point);
    AddGridData(point);
    Placement::ChangeSceneObjectAndData(*point);
    UpdateSceneTile();
    return FindObj(point);
}

CityObject* SceneEditorManager::AddTempUpGrid(int32_t buildId, Vector2 world, int64_t oldId)
{
    if (UnionBuildings* farm = UnionBuildings::FindInstance())
    {
        farm->AddTempUpGrid(buildId, world, oldId);
        return FindSceneObject(world, buildId);
    }
    constexpr int32_t firstPlaced = 2138; // the roads before it change their row and keep their record
    // So 2137 places nothing and gives null, while 2138 gets a new record.
    return buildId < firstPlaced ? nullptr : CreateBuild(buildId, world);
}

// The pointer is taken by value: it keeps the point alive while layers and store let go of it.
// Landscape, with ids below 1, isn't touched.
void SceneEditorManager::ClearGridData(GridPointPtr point, bool isNo)
{
    if (!point || point->id < 1) return;
    // Before the layers change, as CellChanged deletes the objects of a changed cell, and this one
    // is to live on.
    if (isNo) cells.ClearSceneObjectDistOneValue(point->buidlId, point->world);
    DelectGridData(*point);
    PathFinder::Instance().ClearNodeValue(*point);
    if (!isNo)
    {
        Placement::ClearSceneObjectAndData(*point);
        BuildGridManager::Instance().Remeove(point->id);
    }
    UpdateSceneTile();
}

void SceneEditorManager::ClearGameObject(const GridPoint& point)
{
    // Everything drawn in that cell goes; UpdateSceneTile then draws it again if it is in view.
    cells.DeleteObject(MapCommonMethod::WroldToGameVector(point.world));
    UpdateSceneTile();
}

CityObject* SceneEditorManager::FindObj(const GridPointPtr& point) const
{
    return point ? FindSceneObject(point->world, point->buidlId) : nullptr;
}
