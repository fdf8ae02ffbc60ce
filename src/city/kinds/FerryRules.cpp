/*
 * Joins ferries by water so that a road reaching one of them also counts for the others. Once a
 * ferry is placed, a path is looked for from its landing to that of each other ferry; when one is
 * found, its cells become waterway and a ferry without a road takes over the connection of its
 * partner. Later changes of isHaveWay are passed on to the other ferries, and clearing one makes
 * them link their roads anew. The ferries' own cells are kept in the waterway data as well, which
 * is saved apart from the buildings.
 */
#include "city/kinds/FerryRules.h"

#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/paths/PathFinder.h"
#include "city/tiling/Networks.h"
#include "city/tiling/WaterSide.h"
#include "common/map/MapCommonMethod.h"
#include "records/saves/Map.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

BUILDING_RULES(Ferry, FerryRules)

namespace
{
// Null for a ferry that is not on the shown map; AfterPlacing then looks for no path from or to
// it.
std::shared_ptr<GridPoint> LandingOf(int64_t ferry)
{
    const std::shared_ptr<GridPoint> point = BuildGridManager::Instance().GetShown(ferry);
    return point ? WaterSide::BeginCreateWaterway(point->buidlId, point->world) : nullptr;
}

void LinkFerries(int64_t firstId, int64_t secondId, const std::vector<Vector2>& path)
{
    constexpr int32_t waterWay = 19001;
    const auto& ferries = *RoleManager::Instance().mHaveHouserInfo.mFerrys;
    const auto first = ferries.Get(firstId), second = ferries.Get(secondId);
    if (!first || !second) return; // demolished while the way was looked for
    Debuge::Log(fmt::format("渡口的水路={}", path.size()));
    if (path.empty()) return Debuge::Log("找不到路径");

    WaterWays::Add(path);
    SceneEditorManager& grid = SceneEditorManager::Instance();
    // Cells that already have a waterway are passed over, so paths that cross or share a stretch
    // do not lay a second tile there.
    for (const Vector2 place : path)
        if (const Vector2 cell = MapCommonMethod::WorldToOwnPos(place);
            !grid.GetUseGridPoint(TileUseState::Waterway, cell))
            grid.AddGridData(grid.SetPointData(waterWay, cell));
    // Tried in both directions because either side may be the one without a road. A call returns
    // at once if its ferry already has one or the partner has none.
    FerryRules(*first).BeginBuildIsHaveWay(*second);
    FerryRules(*second).BeginBuildIsHaveWay(*first);
    Debuge::Log("连上了");
}
} // namespace

void FerryRules::AfterPlacing()
{
    const std::shared_ptr<GridPoint> from = LandingOf(own.id);
    if (!from) return;
    // The callback carries ids rather than the records, and LinkFerries looks both up again when
    // the path arrives.
    for (const auto& [other, ferry] : *RoleManager::Instance().mHaveHouserInfo.mFerrys)
        if (const std::shared_ptr<GridPoint> to = other == own.id ? nullptr : LandingOf(other))
            PathFinder::Instance().FindPath(from->world, to->world, NodeType::Water,
                                            [id = own.id, other](const std::vector<Vector2>& path)
                                            { LinkFerries(id, other, path); });
}

void FerryRules::BeginBuildIsHaveWay(const Building& other)
{
    if (!Point() || own.isHaveWay || !other.isHaveWay) return;
    SendTheSurroundingWay();
    UpdateOwnBuild();
}

void FerryRules::BeginInformOtherBuild()
{
    // Remembered before the base call, which may change it; without a change the other ferries are
    // left alone.
    const bool hadWay = own.isHaveWay;
    BuildingRules::BeginInformOtherBuild();
    if (own.isHaveWay == hadWay) return;
    // After a gain, only the ferries without a road react. After a loss, each of the others links
    // the roads around it again.
    EachOther([this](FerryRules other)
              { own.isHaveWay ? other.BeginBuildIsHaveWay(own) : other.SendTheSurroundingWay(); });
}

void FerryRules::Clear()
{
    BuildingRules::Clear();
    // The roads beside this ferry are switched off first, and only then do the remaining ferries
    // link theirs; in the other order, a road that two ferries share would end up off.
    if (own.isHaveWay)
    {
        EachRoadAround([](WayData::Way& road, Vector2) { road.BeginSetData(false); });
        EachOther([](FerryRules other) { other.SendTheSurroundingWay(); });
    }
    MarkCells(false);
}

void FerryRules::MarkCells(bool isFerry)
{
    // The footprint is worked out from the ferry's point, so without one no cell is added or
    // removed.
    if (const std::shared_ptr<GridPoint> point = Point())
        for (const Vector2 cell : CityGrid::Footprint(own.build_id, point->world))
            isFerry ? WaterWays::AddFerryPos(cell) : WaterWays::RemoveFerryPos(cell);
    RoleManager::Instance().mDataWaterWay.AddSaves();
}

void FerryRules::EachRoadAround(const std::function<void(WayData::Way&, Vector2)>& visit)
{
    const std::shared_ptr<GridPoint> point = Point();
    if (!point) return;
    WayData& roads = BuildGridManager::Instance().mQuadTree->ChangeWays();
    // Visits only those places around the footprint where a road is recorded; the rest are
    // skipped.
    for (const Vector2 place : CityGrid::FindBuildPeripheryPoint(Row().size_x, Row().size_y, point->world))
        if (WayData::Way* road = roads.Find(MapCommonMethod::WroldToGameVector(place))) visit(*road, place);
}

void FerryRules::EachOther(const std::function<void(FerryRules)>& visit)
{
    RoleManager::Instance().mHaveHouserInfo.mFerrys->Each(
        [&](DataHaveBuildingInfo::Ferry& ferry)
        {
            if (ferry.id != own.id) visit(FerryRules(ferry));
        });
}

void FerryRules::SendTheSurroundingWay()
{
    EachRoadAround(
        [](WayData::Way& road, Vector2 place)
        {
            // Cleared before UpdateData, so the update already finds the road switched on.
            road.isOff = false;
            road.UpdateData(place);
        });
}
