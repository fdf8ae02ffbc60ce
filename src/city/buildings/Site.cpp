/*
 * Answers what buildings ask of the map: which record an object has, what lies around a place, and
 * whether roads or water touch it. Records are found by id and then checked against the shown
 * land, because ids are only good within one land. The questions about cells read the shown map,
 * and most of them expect that one is loaded, which IsShown tells. Demolish is the one method here
 * that changes the map.
 */
#include "city/buildings/Site.h"

#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionPlots.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/tiling/WaterSide.h"
#include "config/tables/BuildingTables.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

bool Site::IsShown() { return SceneEditorManager::FindInstance() && BuildGridManager::Instance().mQuadTree; }

bool Site::IsShown(const DataHaveBuildingInfo::Building& building)
{
    // The scene is tested first, so the shown land is asked for only when there is a map.
    return IsShown() && BuildGridManager::ShownLand() == Land::Of(building);
}

std::shared_ptr<DataHaveBuildingInfo::Building> Site::RecordOf(int64_t id)
{
    auto building = RoleManager::Instance().mHaveHouserInfo.GetBuilding(id);
    // The id alone isn't enough: a record of another city could carry the id of an object on this
    // map.
    return building && IsShown(*building) ? building : nullptr;
}

bool Site::IsOwn(const DataHaveBuildingInfo::Building& building)
{
    // A building that isn't a union's needs no look at the map.
    if (!building.isunion) return true;
    const std::shared_ptr<GridPoint> point = PointOf(building);
    // Without a point the place can't be judged, so the building doesn't count as his own.
    return point && !UnionLand::IsInUnionLang(UnionPlots::GetLangCell(point->world));
}

std::shared_ptr<GridPoint> Site::PointOf(const DataHaveBuildingInfo::Building& building)
{
    // Asks for the map of the building's own land, which needn't be the shown one. The result is
    // null when there is no such map or the object isn't on it.
    const auto map = BuildGridManager::Instance().MapOf(Land::Of(building));
    return map ? map->BGet(building.id) : nullptr;
}

bool Site::IsUnionFarm() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm; }

std::vector<Vector2> Site::CellsAround(Vector2 world, int32_t sizeX, int32_t sizeY)
{
    std::vector<Vector2> cells = MapCommonMethod::GetCells(sizeX, sizeY, world);
    // Turned into game positions in place, so the order of the cells stays.
    for (Vector2& cell : cells) cell = MapCommonMethod::WorldToGamePosition(cell);
    return cells;
}

std::vector<int64_t> Site::ObjectsAround(Vector2 world, int32_t side)
{
    std::vector<int64_t> ids;
    if (!IsShown()) return ids;
    // A large building may come up once for each cell it covers. Objects 7, 7, 9, 7 give 7, 9.
    for (const GridPointPtr& point : SceneEditorManager::Instance().GetRangeCellGridPoint(world, side, side))
        if (!std::ranges::count(ids, point->id)) ids.push_back(point->id);
    return ids;
}

bool Site::IsEmpty(Vector2 world) { return SceneEditorManager::Instance().IsNullSoil(world); }

bool Site::TouchesRoad(Vector2 world, const buildingProperty& row)
{
    const auto& roads = BuildGridManager::Instance().mQuadTree->mWayData.WayDict;
    // A post at the water has a row for each way it can face, and the ground it covers comes from
    // that row. If none is found, the size of the given row is used.
    const buildingProperty* facing =
        row.Is(TradingPostKind::AtWater) ? buildingAsset::Instance().Find(WaterSide::FacingPost(world)) : nullptr;
    const buildingProperty& built = facing ? *facing : row;
    // The roads are keyed by game position, so each place along the edge is converted before the
    // lookup.
    return std::ranges::any_of(CityGrid::FindBuildPeripheryPoint(built.size_x, built.size_y, world), [&](Vector2 place)
                               { return roads.contains(MapCommonMethod::WorldToGamePosition(place)); });
}

Site::Surroundings Site::SurroundingsOf(const buildingProperty& row, Vector2 world)
{
    const auto lie = [&](TileUseState ground, int32_t side, int32_t wanted)
    { return Surroundings{SceneEditorManager::Instance().GetRiversCount(ground, world, side), wanted}; };
    // Each kind has its own square and count: one river cell within grid_count, five animals
    // within 50, fifty trees within 30.
    if (row.Is(BuildingKind::ClayPit)) return lie(TileUseState::Rivers, row.grid_count, 1);
    if (row.Is(BuildingKind::HuntsmanTent)) return lie(TileUseState::Animal, 50, 5);
    // In his other cities and on a union's land nothing grows wild.
    const bool isWild = !IsUnionFarm() && CityManage::oldBarracksId == 0;
    // Where no wood grows, a logging camp gets 0 of 0, which suffices, so it can be built there
    // all the same.
    return row.Is(BuildingKind::LoggingCamp) && isWild ? lie(TileUseState::Tree, 30, 50) : Surroundings{};
}

std::optional<Vector2> Site::LandingOfHarbour(Vector2 world)
{
    for (const Vector2 place : CityGrid::FindBuildPeripheryPoint(8, 8, world))
    {
        const GridPointPtr water = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Rivers, place);
        const buildingProperty* row = water ? BuildingRow(*water) : nullptr;
        // The first fitting cell along the edge wins. What is returned is the place of the water
        // object, not of the cell that was looked at.
        if (row && row->Is(RiverKind::OpenWater) && row->brothers_type == 0) return water->world;
    }
    return std::nullopt;
}

void Site::Demolish(int64_t id)
{
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    // Both questions to the union's side come before the map is touched, so a refusal leaves the
    // object standing.
    if (!point || !UnionBuildings::IsDeleteUnionBuildins(*point)) return;
    if (UnionBuildings* farm = UnionBuildings::FindInstance(); farm && !farm->DeleteUnionBuildins(*point)) return;
    // The map is cleared before the save is asked for, so that the save is of the city without the
    // object.
    SceneEditorManager::Instance().ClearGridData(point);
    BataManager::isBuildSave = true;
}
