/*
 * Decides where the player may build on the union's farm, sends what he does to the server, and
 * brings the map in line with what comes back. A piece whose row has uniontype 1 shows at once
 * under an id made here; other buildings wait for CreateBuild. UnionBuildinsDict holds what the
 * server has reported, and the grid may run ahead of it. Requests whose effect shows before the
 * answer are kept in asked until Settle, which after a refusal goes back to the reported state.
 * Without an instance the checks of rights let everything pass.
 */
#include "city/farm/UnionBuildings.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Placement.h"
#include "city/farm/UnionPlots.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/paths/PathFinder.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "protocol/C2F_ChangeUnionBuild.h"
#include "protocol/C2F_CreateUnionBuild.h"
#include "protocol/C2F_DeleteUnionBuildins.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/C2F_MoveUnionBuild.h"
#include "protocol/GridPoints.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

COMPONENT(UnionBuildings)

namespace
{
bool IsLeader()
{
    // Who is in no union has no record here, and so is no leader.
    const auto& own = CityManage::Instance().mUnion;
    return own && UnionOfficer{own->officer} == UnionOfficer::GrandMaster;
}

bool IsHisOrCommon(const ZModel::GridPoints& building)
{
    return building.uid == 0 || building.uid == CityManage::Instance().mUserData.uid;
}

// At the rim GetLangCell gives (0, 0), which isn't among the union's plots, so the rim doesn't
// count as common.
bool IsCommonLand(Vector2 world) { return UnionLand::IsInUnionLang(UnionPlots::GetLangCell(world)); }

UnionPlots::Plot PlotAt(Vector2 world)
{
    return UnionPlots::Instance().GetLangDataNull(UnionPlots::GetLangCell(world));
}

int64_t PlotIdAt(Vector2 world)
{
    const UnionPlots::Plot plot = PlotAt(world);
    return plot ? plot->id : 0;
}

Vector2Int GameCell(Vector2 world)
{
    // The casts cut off the fraction, as GetLangCell does, so a place and its plot are reckoned
    // from the same whole cell.
    const Vector2 game = MapCommonMethod::WroldToGameVector(world);
    return {static_cast<int32_t>(game.x), static_cast<int32_t>(game.y)};
}

// These give the tip that says why not, or none.

const char* WhyNotHis(Vector2 world)
{
    const UnionPlots::Plot plot = PlotAt(world);
    // A place without a plot record, such as the rim, is refused like land that nobody has bought.
    if (!plot || plot->uid == 0) return "该地皮还未被购买";
    return plot->uid == CityManage::Instance().mUserData.uid ? nullptr : "无法建在其他人的土地上";
}

bool Allows(const char* refusal, bool isTold = true)
{
    if (refusal && isTold) DialogManager::ShowTips(refusal);
    return !refusal;
}

bool IsHall(const GridPoint& point)
{
    const buildingProperty* row = BuildingRow(point);
    return row && row->item_type == UnionLand::unionItemType;
}
} // namespace

// ---- His rights

bool UnionBuildings::IsUnionBuilding(Vector2 world, bool isshow)
{
    if (!FindInstance()) return true;
    if (IsCommonLand(world)) return Allows(IsLeader() ? nullptr : "你不是会长,无法建在这里", isshow);
    return Allows(WhyNotHis(world), isshow);
}

const char* UnionBuildings::WhyNotPlace(const buildingProperty& row, Vector2 world)
{
    if (!FindInstance()) return nullptr;
    const CityGrid::Positions cells = CityGrid::NeedCellList(row.size_x, row.size_y, world);
    // The union's own buildings come in here wherever they are put, so that the test of the cells
    // below can turn them away from a member's plot.
    if (row.item_type == UnionLand::unionItemType || IsCommonLand(world))
    {
        // This holds for the leader too, which is why it stands before the question of who he is.
        if (row.uniontype == 1 && row.isunion != 1 && IsCommonLand(world)) return "无法建在此处";
        if (!IsLeader()) return "你不是会长";
        // The middle alone isn't enough: a building at the edge of the common land may reach with
        // one cell into a member's plot.
        return std::ranges::all_of(cells, IsCommonLand) ? nullptr : "需要建在公会地皮内";
    }
    if (const char* refusal = WhyNotHis(world)) return refusal;
    // Each cell is looked up by itself, so a building may lie across two plots if both are his.
    for (const Vector2 cell : cells)
        if (const char* refusal = WhyNotHis(cell)) return refusal;
    return nullptr;
}

bool UnionBuildings::IsUnionBuilding(const GridPoint& point) { return !FindInstance() || !IsHall(point) || IsLeader(); }

bool UnionBuildings::IsDeleteUnionBuildins(const GridPoint& point)
{
    const UnionBuildings* farm = FindInstance();
    // The server must have reported the building, it must not be one of the union's own kind, and
    // the ground must be his, or common with him as leader. No tip is shown, because this only
    // asks.
    return !farm || (farm->GetGridPoints(point.id) && !IsHall(point) && IsUnionBuilding(point.world, false));
}

// ---- What he does

GridPointPtr UnionBuildings::CreateUnionBuild(const buildingProperty& row, Vector2 world, Novelty novelty)
{
    if (!Allows(WhyNotPlace(row, world))) return nullptr;
    // The id is made here so that the piece can stand on the map before the answer. With 0 the
    // request carries no id of ours, and nothing is placed yet.
    const int64_t id = row.uniontype == 1 ? Random::Range(1'000'000'000, 2'100'000'000) : 0;
    const Vector2Int cell = GameCell(world), plot = UnionPlots::GetLangCell(world);
    // First, because placing it may re-tile it, and the server has to know what is changed.
    const int32_t request = ZCommonFunction::Send(C2F_CreateUnionBuild{.buildId = row.ID32(),
                                                                       .x = cell.x,
                                                                       .y = cell.y,
                                                                       .wroldX = world.x,
                                                                       .wroldY = world.y,
                                                                       .langX = plot.x,
                                                                       .langY = plot.y,
                                                                       .landId = PlotIdAt(world),
                                                                       .id = id});
    // A request number of 0 means that nothing was sent, so nothing may be shown either.
    if (id == 0 || request == 0) return nullptr;

    // If the server refuses, Settle finds by this number which piece to take away.
    asked[request] = id;
    // Only the outermost placing starts with an empty list; those within it add to the same one.
    if (placings++ == 0) tempupGridDict.clear();
    // Noted before placing. If he takes the piece away again before it is reported, CreateBuild
    // sees the id here and doesn't put it up a second time.
    shownAhead.insert(id);
    const GridPointPtr point = Place(id, row.ID32(), world, true, novelty);
    // A placing within another leaves its changes to the outermost, which sends them once all
    // pieces stand.
    if (--placings > 0) return point;
    // The list is emptied before the walk, because ChangeUnionBuild may place a piece, and a
    // change noted meanwhile must not alter the map that is being walked.
    for (const auto& [changed, to] : std::exchange(tempupGridDict, {})) ChangeUnionBuild(to.buildid, to.world, changed);
    return point;
}

void UnionBuildings::AddTempUpGrid(int32_t buildId, Vector2 world, int64_t id)
{
    constexpr int32_t firstSentAtOnce = 2138; // the roads before it wait
    // A later change replaces one that still waits. If a piece waits with row 2100 and then gets
    // 2140, the first is dropped and 2140 goes out at once; otherwise the old row would be sent
    // after the new one.
    tempupGridDict.erase(id);
    if (buildId < firstSentAtOnce)
        tempupGridDict[id] = {buildId, world};
    else
        ChangeUnionBuild(buildId, world, id);
}

void UnionBuildings::ChangeUnionBuild(int32_t buidlId, Vector2 world, int64_t oldid)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buidlId);
    if (!row) return;
    const ZModel::GridPoints* known = GetGridPoints(oldid);
    // A piece that the server hasn't reported yet can only be treated as his own.
    const bool isOwn = !known || IsHisOrCommon(*known);
    const Vector2Int cell = GameCell(world);
    // A neighbour's piece joins up with his for the eye alone.
    if (IsUnionBuilding(world, false))
        ZCommonFunction::Send(C2F_ChangeUnionBuild{.id = oldid,
                                                   .x = cell.x,
                                                   .y = cell.y,
                                                   .langId = known ? known->langId : PlotIdAt(world),
                                                   .buildId = buidlId});
    // The new row may belong to a piece that isn't on the grid; it is put there under the same id.
    if (row->uniontype == 1 && !BuildGridManager::Instance().GetShown(oldid))
        Place(oldid, buidlId, world, isOwn, Novelty::Known);
}

void UnionBuildings::MoveUnionBuild(const GridPoint& point, Vector2 world)
{
    const ZModel::GridPoints* known = GetGridPoints(point.id);
    // Without a report there is no old plot to name in the request. The row is used unchecked, so
    // the point's building must be in the table.
    if (!known || !Allows(WhyNotPlace(*BuildingRow(point), world))) return;
    const Vector2Int cell = GameCell(world), plot = UnionPlots::GetLangCell(world);
    // Nothing changes on the map here: CreateBuild moves the building when the report gives
    // another cell.
    ZCommonFunction::Send(C2F_MoveUnionBuild{.id = point.id,
                                             .x = cell.x,
                                             .y = cell.y,
                                             .langX = plot.x,
                                             .langY = plot.y,
                                             .langId = PlotIdAt(world),
                                             .oldLangId = known->langId});
}

bool UnionBuildings::DeleteUnionBuildins(const GridPoint& point)
{
    const ZModel::GridPoints* known = GetGridPoints(point.id);
    // The server doesn't know of it, so there is nothing to ask, and the caller may go ahead.
    if (!known) return true;
    const int32_t request = ZCommonFunction::Send(C2F_DeleteUnionBuildins{.id = known->id, .langId = known->langId});
    // The record in UnionBuildinsDict stays for now; from it Settle can put the building back if
    // the server refuses.
    if (request != 0) asked[request] = known->id;
    return request != 0;
}

// ---- What the server reports

void UnionBuildings::AskWhatStands()
{
    if (std::ranges::any_of(RoleManager::Instance().mHaveHouserInfo.mAllBuilding(),
                            [](const auto& one) { return one.second->isunion; }))
        ZCommonFunction::Send(C2F_GetUnionTerritoryData{});
}

void UnionBuildings::DropLost(const F2C_GetUnionTerritoryData& land)
{
    if (land.isCreate != 0 && land.standing.empty()) return; // an older server doesn't say
    // Walks a copy, so that Drop can take records out of the original. With isCreate 0 an empty
    // list counts, and all records of the farm go.
    for (const auto& [id, building] : BuildingMap(RoleManager::Instance().mHaveHouserInfo.mAllBuilding()))
        if (building->isunion && !std::ranges::count(land.standing, id)) BuildingRules::Drop(id);
}

/// Only his own and the union's get a record that works.
GridPointPtr UnionBuildings::Place(int64_t id, int32_t buildId, Vector2 world, bool isOwn, Novelty novelty)
{
    const auto point = std::make_shared<GridPoint>(GridPoint{id, buildId, world, 0, {}});
    // The piece goes into the grid and the path nodes before the tiles are brought up to date at
    // the end.
    BuildGridManager::Instance().Insert(point);
    PathFinder::Instance().SetNodeValue(*point);
    SceneEditorManager::Instance().AddGridData(point);
    if (isOwn) Placement::AddSceneObjectAndData(*point, novelty);
    SceneEditorManager::Instance().UpdateSceneTile();
    return point;
}

void UnionBuildings::CreateBuild(const ZModel::GridPoints& told, Novelty novelty)
{
    const Vector2 world = MapCommonMethod::GameVectorToWrold({static_cast<float>(told.x), static_cast<float>(told.y)});
    if (!buildingAsset::Instance().Find(told.buidlId) || told.id < 1 || !MapCommonMethod::IsInMap(world)) return;
    // Kept before the map is touched, so that a change of row caused by the placing finds the
    // owner and plot of this building.
    UnionBuildinsDict[told.id] = told;
    const GridPointPtr point = BuildGridManager::Instance().GetShown(told.id);
    // An id in shownAhead that is no longer on the map was taken away here, so a late report
    // doesn't bring it back.
    if (!point && !shownAhead.contains(told.id)) Place(told.id, told.buidlId, world, IsHisOrCommon(told), novelty);
    if (!point) return;

    // The server tells whole cells, so whole cells are compared. A point at (510.4, 990.2) still
    // matches (510, 990) and stays where it is.
    const bool hasMoved = GameCell(point->world) != Vector2Int{told.x, told.y};
    const bool hasChanged = point->buidlId != told.buidlId && !IsUnionBuilding(world, false); // his are changed here
    if (!hasMoved && !hasChanged) return;
    SceneEditorManager& grid = SceneEditorManager::Instance();
    // The old object, tiles and path nodes go while the point still has its old place and row;
    // after the two assignments below they would be looked for in the wrong place.
    Placement::ChangeSceneObjectOldData(point->id, point->buidlId);
    grid.DelectGridData(*point);
    PathFinder::Instance().ClearNodeValue(*point);
    point->world = world;
    point->buidlId = told.buidlId;
    grid.CreateBuild(point);
}

void UnionBuildings::DropTornDown(Vector2Int plot, const std::vector<int64_t>& standing)
{
    std::vector<int64_t> gone;
    for (const auto& [id, known] : UnionBuildinsDict)
    {
        const Vector2Int at = UnionLand::PlotOf({known.x, known.y});
        // The union's four plots count as one: a list for (510, 990) also removes a missing
        // building on (480, 1020), so it has to name what stands on all four.
        const bool isThere = at == plot || (UnionLand::IsInUnionLang(at) && UnionLand::IsInUnionLang(plot));
        if (isThere && !std::ranges::count(standing, id)) gone.push_back(id);
    }
    // Deleted only after the walk, since erasing the current entry would break the loop over the
    // map.
    for (const int64_t id : gone) DeleteUnionBuildins(id);
}

void UnionBuildings::DeleteUnionBuildins(int64_t id)
{
    UnionBuildinsDict.erase(id);
    SceneEditorManager::Instance().ClearGridData(BuildGridManager::Instance().GetShown(id));
}

void UnionBuildings::Settle(int32_t rpcId, bool isRefused)
{
    // Taken out with the lookup, so a request is settled once, and numbers that aren't kept here
    // are ignored.
    const auto request = asked.extract(rpcId);
    if (!request || !isRefused) return;
    const int64_t id = request.mapped();
    // Must go first, or CreateBuild would not put back a piece that was placed here and then torn
    // down in vain.
    shownAhead.erase(id);
    // A refused removal still has its record and is built again from it; a refused new piece has
    // none and leaves the map. CreateBuild gets a copy, because it writes to the very entry that
    // known points to.
    if (const ZModel::GridPoints* known = GetGridPoints(id))
        CreateBuild(ZModel::GridPoints(*known));
    else
        SceneEditorManager::Instance().ClearGridData(BuildGridManager::Instance().GetShown(id));
}

const ZModel::GridPoints* UnionBuildings::GetGridPoints(int64_t id) const
{
    // The pointer leads into the map and holds until that entry is erased.
    const auto found = UnionBuildinsDict.find(id);
    return found == UnionBuildinsDict.end() ? nullptr : &found->second;
}

std::vector<ZModel::GridPoints> UnionBuildings::GetGridPointsList(int32_t type, int32_t childtype) const
{
    std::vector<ZModel::GridPoints> found;
    for (const auto& [id, building] : UnionBuildinsDict)
    {
        // CreateBuild keeps only buildings whose row is in the table, so this lookup needs no
        // check.
        const buildingProperty& row = buildingAsset::Instance().GetProperty(building.buidlId);
        if (IsHisOrCommon(building) && row.type == type && row.child_type == childtype) found.push_back(building);
    }
    return found;
}
