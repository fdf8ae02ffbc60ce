#pragma once

#include "city/grid/SceneEditorManager.h"
#include "city/scene/TilesData.h"
#include "common/map/MapCommonMethod.h"
#include "config/tables/BuildingTables.h"

#include <array>

class GridDataHandler;
struct WayData;

/// Short ways to the map that is shown, for the files of this folder.
namespace Cells
{
inline SceneEditorManager& Grid() { return SceneEditorManager::Instance(); }
GridDataHandler& Store();
const WayData& Ways();
WayData& ChangeWays(); ///< has them saved
/// The placed object of that id, or none.
GridPointPtr PointOf(int64_t id);

inline Vector2 GameOf(Vector2 world) { return MapCommonMethod::WroldToGameVector(world); }
inline Vector2 WorldOf(Vector2 game) { return MapCommonMethod::GameVectorToWrold(game); }
inline const buildingProperty* RowOf(int32_t buildId) { return buildingAsset::Instance().Find(buildId); }
inline TileUseState LayerOf(const buildingProperty& row) { return GetTileUseState(row.type); }
inline GridPointPtr At(TileUseState layer, Vector2 game) { return Grid().GetUseGridPoint(layer, game, true); }

/// The game vector of a neighbour, or of the cell itself for `Centre`.
inline Vector2 Next(Vector2 game, TileNeighbour direction)
{
    constexpr Vector2 steps[] = {{0, 0}, {0, 2}, {0, -2}, {-2, 0}, {2, 0}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
    return game + steps[static_cast<size_t>(direction) - 1];
}
/// The four cells that share an edge with it.
std::vector<Vector2> Beside(Vector2 game);
/// The same for all of a building.
std::vector<Vector2> Beside(const GridPoint& point, const buildingProperty& row);

/// Visits the items in their order, and after each first those that its visit returns. It has a stack of its own: a
/// network may be thousands of cells long.
template <class T, class Visit>
void DepthFirst(const std::vector<T>& first, Visit visit)
{
    std::vector<T> waiting(first.rbegin(), first.rend());
    while (!waiting.empty())
    {
        const T item = waiting.back();
        waiting.pop_back();
        const std::vector<T> next = visit(item);
        waiting.insert(waiting.end(), next.rbegin(), next.rend());
    }
}
} // namespace Cells
