/*
 * Records the placed bridges and joins them to the roads. A bridge over a channel becomes an entry
 * among the roads themselves, under its own id, and the road network does the rest. The others
 * write two sets of cells instead: their own, which a stroll may step on, and those with a margin
 * of one cell, which IsHave reads. Adding and removing take the same branch by the kind of the
 * row.
 */
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/tiling/Cells.h"
#include "city/tiling/MapLayers.h"
#include "city/tiling/Networks.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Roads.h"
#include "save/RoleManager.h"

namespace
{
bool IsRoad(const buildingProperty& bridge) { return bridge.Is(BridgeKind::OverChannel); }

std::vector<Vector2> Block(int32_t x, int32_t y, Vector2 world)
{
    std::vector<Vector2> cells = MapCommonMethod::GetCells(x, y, world);
    for (Vector2& cell : cells) cell = Cells::GameOf(cell);
    return cells;
}

/// The bridge and one cell on every side of it.
std::vector<Vector2> Surround(const buildingProperty& row, Vector2 world)
{
    // The bridge is taken to be one cell wide, so its short side becomes 3 with the margin: 4 by 1
    // gives 6 by 3 cells, and 1 by 4 gives 3 by 6.
    return row.size_x > row.size_y ? Block(row.size_x + 2, 3, world) : Block(3, row.size_y + 2, world);
}

void LinkRoads(const std::vector<Vector2>& cells)
{
    for (const Vector2 cell : cells)
        if (WayData::Way* way = Cells::ChangeWays().Find(cell)) way->BeginSetData(false);
}
} // namespace

void Bridges::Add(const GridPoint& point, Novelty novelty)
{
    const buildingProperty* row = Cells::RowOf(point.buidlId);
    if (!row) return;
    RoleManager& role = RoleManager::Instance();
    auto& bridges = role.mDataBridge->mBridges;
    if (!std::ranges::count(bridges, point.id, &DataBridge::Bridge::id)) // one on the union's farm comes at each visit
        bridges.push_back({Site::IsUnionFarm(), CityManage::Instance().oldBarracksId, point.id, point.buidlId});
    role.mDataBridge.AddSaves();
    if (novelty == Novelty::New) PlayerManager::Send("BuildBridgeBuildingsTask", {row->child_type});
    if (IsRoad(*row))
    {
        // The entry has to exist before LinkRoads looks for it. AddData leaves a road that is
        // already on the cell in place.
        Cells::ChangeWays().AddData({Cells::GameOf(point.world), point.id, point.buidlId});
        return LinkRoads({Cells::GameOf(point.world)});
    }
    // The bridge is on the grid by now, so the walk from a road at one end can cross to a cut road
    // at the other.
    LinkRoads(Cells::Beside(point, *row));
    for (const Vector2 cell : Surround(*row, point.world)) role.mDataBridgeWay->BridgeWays[cell] = point.buidlId;
    for (const Vector2 cell : Block(row->size_x, row->size_y, point.world))
        role.mDataBridgeWay->BridgeWayDict[cell] = point.buidlId;
    role.mDataBridgeWay.AddSaves();
}

void Bridges::AddUnknown()
{
    // Known keeps Add from sending the building task for these.
    for (const auto& [id, point] : BuildGridManager::Instance().mQuadTree->GetBuildDatas().mBuildDatas)
        if (BuildingType::Of(point->buidlId) == BuildingType::Bridge &&
            !std::ranges::count(RoleManager::Instance().mDataBridge->mBridges, id, &DataBridge::Bridge::id))
            Add(*point, Novelty::Known);
}

void Bridges::Remove(const GridPoint& point)
{
    RoleManager& role = RoleManager::Instance();
    auto& bridges = role.mDataBridge->mBridges;
    const auto found = std::ranges::find(bridges, point.id, &DataBridge::Bridge::id);
    const buildingProperty* row = Cells::RowOf(point.buidlId);
    // A bridge without a record or a row changes nothing and sends no task.
    if (found == bridges.end() || !row) return;
    bridges.erase(found);
    role.mDataBridge.AddSaves();
    PlayerManager::Send("BuildBridgeBuildingsTask", {row->child_type});
    if (IsRoad(*row)) return Cells::ChangeWays().Remove(point.world);

    const std::vector<Vector2> cells = Surround(*row, point.world);
    LinkRoads(cells);
    // The block with its margin covers the bridge's own cells as well, so one pass clears both
    // records.
    for (const Vector2 cell : cells)
    {
        role.mDataBridgeWay->BridgeWays.erase(cell);
        role.mDataBridgeWay->BridgeWayDict.erase(cell);
    }
    role.mDataBridgeWay.AddSaves();
}

bool Bridges::IsHave(Vector2 world)
{
    return RoleManager::Instance().mDataBridgeWay->BridgeWays.contains(Cells::GameOf(world));
}
