/*
 * Answers what lies around an object or within a block. Each search first makes a list of cells,
 * either with Neighbours, which steps over the edges of a footprint, or with NeedCellList for a
 * block, and then looks them up in the grid's layers. Repeated cells and objects are mostly left
 * in, so the length of a result tells edges or covered cells rather than distinct objects. Only
 * GetRiversCount keeps something between calls: sums for each layer, until the grid changes.
 */
#include "city/grid/BuildGridManager.h"
#include "city/grid/CityGrid.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"

#include <algorithm>

using Points = CityGrid::Points;
using Positions = CityGrid::Positions;

namespace
{
/// The four neighbours of each cell, whether they are among the cells or not.
Positions Neighbours(const Positions& cells)
{
    // Nothing is sorted out: a 2 by 2 block gives 16 positions, 8 outside and 8 that are its own
    // cells again.
    Positions all;
    for (const Vector2 cell : cells)
        for (const Vector2 step : CityGrid::FourAngles) all.push_back(cell + step);
    return all;
}

bool IsInBlock(int32_t x, int32_t y, Vector2 world, Vector2 cell)
{
    using Map = MapCommonMethod;
    // Whole cells are compared, as positions reached by adding float steps need not be exactly
    // equal.
    return Map::IsInCellList(x, y, Map::WroldToCell(world), Map::WroldToCell(cell));
}

/// A cell counts once for each wanted piece of landscape on it, up to the first wanted building.
Positions Filter(const CityGrid& grid, const Positions& cells, bool withBare, bool (*isWanted)(TileUseState))
{
    Positions found;
    for (const Vector2 cell : cells)
    {
        const Points points = grid.FindOneCellData(cell);
        if (points.empty() && withBare) found.push_back(cell);
        for (const GridPointPtr& point : points)
        {
            const auto kind = GridKind::Of(*point);
            if (!kind || !isWanted(kind->Layer())) continue;
            found.push_back(cell);
            // Two wanted pieces with ids below 1 enter the cell twice. A wanted building enters it
            // once more and ends the search there, so the order of the layers matters.
            if (point->id > 0) break;
        }
    }
    return found;
}

bool IsOpenCountry(TileUseState layer)
{
    using enum TileUseState;
    return layer == Tree || layer == Way || layer == Grass || layer == Animal;
}

/// The objects of a layer next to a placed object.
Points Touching(const CityGrid& grid, int64_t id, TileUseState state)
{
    Points found;
    // The object is looked up on the shown map, but its surroundings in `grid`, so the two should
    // belong together. An object of more than one cell also finds itself if `state` is its own
    // layer.
    if (const GridPointPtr placed = BuildGridManager::Instance().GetShown(id))
        for (const Vector2 cell : Neighbours(CityGrid::NeedCellList(*placed)))
            if (GridPointPtr point = grid.GetUseGridPoint(state, cell)) found.push_back(std::move(point));
    return found;
}

template <class Table>
GridPointPtr FirstOfChildType(const Points& points, int32_t childType)
{
    // The table has to fit the kind of object, as ids are looked up in that one only. Objects
    // without a row there are passed over.
    for (const GridPointPtr& point : points)
        if (const auto* row = Table::Instance().Find(point->buidlId); row && row->child_type == childType) return point;
    return nullptr;
}
} // namespace

Positions CityGrid::GetallDirections(Vector2 world) { return Neighbours({MapCommonMethod::WorldToOwnPos(world)}); }

Positions CityGrid::FindBuildPeripheryPoint(int32_t x, int32_t y, Vector2 world)
{
    // Each entry is the step in whole cells that FourAngles makes in the world at the same index.
    // The test below uses the one and the result the other, so both need the same order.
    constexpr Vector2Int sides[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}}; // as in FourAngles
    const Vector2Int centre = MapCommonMethod::WroldToCell(world);
    Positions ring;
    // A block has 2 * (x + y) outer edges, 10 for 3 by 2. The lower bound keeps a negative sum
    // from turning into a huge size.
    ring.reserve(2 * static_cast<size_t>(std::max(x + y, 0)));
    for (const Vector2Int own : MapCommonMethod::NeedCells(x, y, centre))
        for (size_t side = 0; side < FourAngles.size(); ++side)
            if (!MapCommonMethod::IsInCellList(x, y, centre, own + sides[side]))
                ring.push_back(MapCommonMethod::CellToWrold(own) + FourAngles[side]);
    return ring;
}

Positions CityGrid::FindOwnBorderRange(int32_t buildId, Vector2 world)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    const auto isOwn = [&](Vector2 cell) { return IsInBlock(row->size_x, row->size_y, world, cell); };
    Positions border = Footprint(buildId, world);
    // A cell stays if at least one neighbour lies outside: 3 by 3 loses only its middle, 2 by 2
    // loses nothing. Without a row the list is empty, so `isOwn` never gets to use the null `row`.
    std::erase_if(border, [&](Vector2 cell) { return std::ranges::all_of(Neighbours({cell}), isOwn); });
    return border;
}

GridPointPtr CityGrid::GetTileNeighborPoint(int64_t id, TileUseState state) const
{
    const Points points = Touching(*this, id, state);
    if (state == Rivers) return FirstOfChildType<landscapeAsset>(points, RiverKind::OpenWater);
    return points.empty() ? nullptr : points.front();
}

GridPointPtr CityGrid::GetTileNeighborPoint(int64_t id, TileUseState state, int32_t childType) const
{
    const Points points = Touching(*this, id, state);
    // The id of the placed object, not of the neighbour, chooses the table: landscape below 1,
    // buildings from 1 on.
    return id < 1 ? FirstOfChildType<landscapeAsset>(points, childType)
                  : FirstOfChildType<buildingAsset>(points, childType);
}

Positions CityGrid::FindWantPeripheryObjcet(int32_t buildId, Vector2 world) const
{
    return Filter(*this, Neighbours(Footprint(buildId, world)), true,
                  [](TileUseState layer) { return layer == Way || layer == Grass; });
}

Positions CityGrid::FindWantAttackWallObjcet(int32_t buildId, Vector2 world) const
{
    // The cells inside the footprint are asked about as well, and a building standing there
    // passes, since its layer is not Wall.
    return Filter(*this, Neighbours(Footprint(buildId, world)), true, [](TileUseState layer) { return layer != Wall; });
}

Points CityGrid::FindWantPeripheryObjcetData(int32_t buildId, Vector2 world, TileUseState tileState) const
{
    Points found;
    for (const Vector2 cell : Neighbours(Footprint(buildId, world)))
        if (GridPointPtr point = GetUseGridPoint(tileState, cell)) found.push_back(std::move(point));
    return found;
}

bool CityGrid::FindObjcetPeripheryNullLand(const GridPoint& point) const
{
    // Only the building table gives a footprint here, so an object without a row in it yields
    // false. A cell beyond the map's edge counts as bare.
    return std::ranges::any_of(Neighbours(Footprint(point.buidlId, point.world)),
                               [this](Vector2 cell) { return IsNullSoil(cell); });
}

OrderedMap<int64_t, GridPointPtr> CityGrid::FindGreatWallWantObjcetData(const GridPointPtr& point,
                                                                        TileUseState state) const
{
    // Depth first, with a stack of its own: a wall may be very long.
    OrderedMap<int64_t, GridPointPtr> joined;
    // The starting object must not be null. It is part of the result even if it is not of that
    // layer.
    for (Points waiting{point}; !waiting.empty();)
    {
        const GridPointPtr piece = std::move(waiting.back());
        waiting.pop_back();
        // `joined` also marks what has been visited. A piece may wait several times, once for each
        // edge that led to it, and only the first time counts; this is what ends the search in a
        // closed ring.
        if (!joined.try_emplace(piece->id, piece).second) continue;
        Points next;
        for (const Vector2 cell : Neighbours(Footprint(piece->buidlId, piece->world)))
            for (const GridPointPtr& other : FindOneCellData(cell))
                if (const auto* row = BuildingRow(*other); row && GetTileUseState(row->type) == state)
                    next.push_back(other);
        // Put on in reverse, so that the first neighbour lies on top: A and B are stored as B, A,
        // and A is followed to its end before B.
        waiting.insert(waiting.end(), next.rbegin(), next.rend());
    }
    return joined;
}

Points CityGrid::GetInCircleObjects(Vector2 world, TileUseState state, int32_t x, int32_t y) const
{
    Points found;
    for (const Vector2 cell : NeedCellList(x, y, world))
        if (GridPointPtr point = GetUseGridPoint(state, cell)) found.push_back(std::move(point));
    return found;
}

bool CityGrid::GetInCircleObjectNumble(Vector2 world, TileUseState state, int32_t numble, int32_t x, int32_t y) const
{
    // A 2 by 2 building wholly inside counts as four. A `numble` of 0 or less is always reached.
    return std::ssize(GetInCircleObjects(world, state, x, y)) >= numble;
}

int32_t CityGrid::GetRiversCount(TileUseState state, Vector2 world, int32_t size) const
{
    auto known = counts.find(state);
    // The first question for a layer walks through all its cells, later ones only read the sums. A
    // layer that does not exist yet is remembered as empty, which holds until AddGridData drops
    // the sums.
    if (known == counts.end())
    {
        std::vector<Vector2Int> wanted;
        if (const auto layer = UseGridDitc.find(state); layer != UseGridDitc.end())
            for (const auto& [game, point] : layer->second)
                if (const Vector2 cell = MapCommonMethod::GameVectorToWrold(game); TileOneIsWant(state, cell))
                    wanted.push_back(MapCommonMethod::WroldToCell(cell));
        known = counts.emplace(state, CellSums(wanted)).first;
    }
    // The half is rounded down: size 5 reaches from 2 cells before the middle to 2 after it, size
    // 4 from 2 before to 1 after.
    return known->second.Count(MapCommonMethod::WroldToCell(world) - Vector2Int{size / 2, size / 2}, size);
}

Positions CityGrid::GetWantInCircleObjects(Vector2 world, int32_t x, int32_t y) const
{
    return Filter(*this, NeedCellList(x, y, world), true, IsOpenCountry);
}

Positions CityGrid::GetHuntsmanWantInCircleObjects(Vector2 world, int32_t x, int32_t y) const
{
    return Filter(*this, NeedCellList(x, y, world), false, IsOpenCountry);
}

Positions CityGrid::GetRangeCellNullPoint(Vector2 world, int32_t x, int32_t y) const
{
    Positions cells = NeedCellList(x, y, world);
    std::erase_if(cells, [this](Vector2 cell) { return !IsNullSoil(cell); });
    return cells;
}

Points CityGrid::GetRangeCellGridPoint(Vector2 world, int32_t x, int32_t y) const
{
    Points found;
    for (const Vector2 cell : NeedCellList(x, y, world))
        for (const GridPointPtr& point : FindOneCellData(cell))
            if (point->id > 0) found.push_back(point);
    return found;
}

Vector2 CityGrid::GetWantPosition(Vector2 world, int32_t x, int32_t y, int32_t index)
{
    const Positions cells = NeedCellList(x, y, world);
    // In a 3 by 3 block index 0 is cell 8, index 2 is cell 6, and from 9 on it is cell 8 again.
    // With a negative index or a block without cells, `at` throws.
    return cells.at(cells.size() - 1 - static_cast<size_t>(index < x * y ? index : 0));
}
