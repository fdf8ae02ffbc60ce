/*
 * Finds the shown map's store, its roads and the cells around a place, for the code that lays
 * pieces. Roads are reached through Store, so they need a shown map.
 */
#include "city/tiling/Cells.h"

#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"

namespace Cells
{
GridDataHandler& Store()
{
    const auto& store = BuildGridManager::Instance().mQuadTree;
    if (!store) throw std::logic_error("no map is shown");
    return *store;
}

const WayData& Ways() { return Store().mWayData; }
WayData& ChangeWays() { return Store().ChangeWays(); }

GridPointPtr PointOf(int64_t id) { return BuildGridManager::Instance().GetShown(id); }

// DepthFirst visits the cells in this order.
std::vector<Vector2> Beside(Vector2 game)
{
    using enum TileNeighbour;
    return {Next(game, LeftTop), Next(game, RigthTop), Next(game, LeftDown), Next(game, RigthDown)};
}

// The grid answers in places of the world, while the roads are keyed by game vectors.
std::vector<Vector2> Beside(const GridPoint& point, const buildingProperty& row)
{
    std::vector<Vector2> ring = Grid().FindBuildPeripheryPoint(row.size_x, row.size_y, point.world);
    for (Vector2& cell : ring) cell = GameOf(cell);
    return ring;
}
} // namespace Cells
