/*
 * Answers whether a spot suits ports, bridges, ferries and waterways, by looking at what the grid
 * holds in the cells there. IsWantTileType is the basic question about one cell; CellsWith applies
 * it to a block, and the port checks then look at how many cells match or where they lie. Nothing
 * here changes the grid or the saves.
 */
#include "city/tiling/WaterSide.h"

#include "city/tiling/Networks.h"
#include "config/tables/WorldTables.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
/// What stands at a place and has a row.
std::vector<GridKind> KindsAt(Vector2 world)
{
    // A cell may hold several objects, so the result can have more than one kind, or none.
    std::vector<GridKind> kinds;
    for (const GridPointPtr& point : Cells::Grid().FindOneCellData(world))
        if (const auto kind = GridKind::Of(*point)) kinds.push_back(*kind);
    return kinds;
}

/// The cells of a block at which that holds.
std::vector<Vector2> CellsWith(TileUseState state, int32_t x, int32_t y, Vector2 world)
{
    std::vector<Vector2> cells = MapCommonMethod::GetCells(x, y, world);
    std::erase_if(cells, [&](Vector2 cell) { return !WaterSide::IsWantTileType(cell, state); });
    return cells;
}
} // namespace

bool WaterSide::IsWantTileType(Vector2 world, TileUseState state)
{
    // Bare ground has no object to report a layer, so it is settled first: it counts as Grass and
    // as nothing else.
    if (Cells::Grid().IsNullSoil(world)) return state == TileUseState::Grass;
    return std::ranges::count(KindsAt(world), state, &GridKind::Layer) > 0;
}

bool WaterSide::GetFishignPortWantPutInPos(Vector2 world)
{
    // Just the numbers count, not the arrangement: land and river cells that touch diagonally pass
    // as well.
    return CellsWith(TileUseState::Grass, 2, 2, world).size() == 2 &&
           CellsWith(TileUseState::Rivers, 2, 2, world).size() == 2;
}

OrderedMap<Vector2, WaterSide::Mark> WaterSide::GetFishignPortWantPutInPosList(Vector2 world)
{
    OrderedMap<Vector2, Mark> marks;
    for (const Vector2 cell : MapCommonMethod::GetCells(2, 2, world))
    {
        if (Cells::Grid().IsNullSoil(cell)) marks[Cells::GameOf(cell)] = Land;
        // Looks at every object in the cell, so a later river or grass row overwrites an earlier
        // mark.
        for (const GridPointPtr& point : Cells::Grid().FindOneCellData(cell))
            if (const landscapeProperty* row =
                    landscapeAsset::Instance().Find(point->buidlId)) // also for what was built
                if (row->type == BuildingType::River || row->type == BuildingType::Grass)
                    marks[Cells::GameOf(cell)] = row->type == BuildingType::River ? Water : Land;
    }
    return marks;
}

int32_t WaterSide::GetTradingPortWantPutInPos(Vector2 world, bool isrot)
{
    // Four river cells with the same place along the post's length are one of its short sides.
    const std::vector<Vector2> river = CellsWith(TileUseState::Rivers, isrot ? 6 : 4, isrot ? 4 : 6, world);
    // True also for an empty list, so the count of four must be checked before this is asked.
    const auto liesAt = [&](int32_t along)
    {
        return std::ranges::all_of(river,
                                   [&](Vector2 cell)
                                   {
                                       const Vector2Int away =
                                           MapCommonMethod::WroldToCell(cell) - MapCommonMethod::WroldToCell(world);
                                       return (isrot ? away.x : away.y) == along;
                                   });
    };
    if (river.size() != 4) return 0;
    // The six cells along the length have offsets -3 to 2, and these two are its ends. Four river
    // cells at offset 2 give 3 for a turned post and 4 for an unturned one; four at offset 0, or
    // spread over several offsets, give 0.
    if (liesAt(-3)) return isrot ? 1 : 2;
    return !liesAt(2) ? 0 : isrot ? 3 : 4;
}

int32_t WaterSide::FacingPost(Vector2 world)
{
    // Indexed by the side from GetTradingPortWantPutInPos, so the order matters: side 3 is 21005
    // and side 4 is 21004. Side 0 gives 0, for no post.
    constexpr int32_t posts[] = {0, 21002, 21003, 21005, 21004};
    // The turned layout is tried first and wins if both would fit.
    const int32_t turned = GetTradingPortWantPutInPos(world, true);
    return posts[turned != 0 ? turned : GetTradingPortWantPutInPos(world, false)];
}

GridPointPtr WaterSide::GetFishInCircleObjectNumble(Vector2 world, TileUseState state, int32_t x, int32_t y)
{
    constexpr int32_t kFishingGround = 12;
    // A ground is taken when some port of the role has its game vector as fishGame. The cast
    // relies on mFishingPorts holding nothing but FishingPort entries.
    const auto isUsed = [](const GridPoint& ground)
    {
        for (const auto& [id, port] : *RoleManager::Instance().mHaveHouserInfo.mFishingPorts)
            if (static_cast<const DataHaveBuildingInfo::FishingPort&>(*port).fishGame == Cells::GameOf(ground.world))
                return true;
        return false;
    };
    // Overwritten by each match, so the last free ground in the grid's order is returned, not the
    // nearest.
    GridPointPtr last;
    for (const GridPointPtr& point : Cells::Grid().GetInCircleObjects(world, state, x, y))
        if (const landscapeProperty* row = landscapeAsset::Instance().Find(point->buidlId))
            if (row->child_type == kFishingGround && !isUsed(*point)) last = point;
    return last;
}

bool WaterSide::GetBridgeWantPutInPos(int32_t buildId, Vector2 world)
{
    using enum TileNeighbour;
    const buildingProperty* row = Cells::RowOf(buildId);
    if (!row) return false;
    // The two river pieces on which the ends must rest. In kRiver a LeftTop piece has land across
    // its upper left edge and RigthDown across its lower right, so the pair marks opposite banks;
    // brothers_type 1 runs along the other diagonal.
    const auto [near, far] = row->brothers_type == 1 ? std::pair(RigthTop, LeftDown) : std::pair(LeftTop, RigthDown);
    int32_t banks = 0;
    for (const Vector2 cell : CityGrid::Footprint(buildId, world))
    {
        // One cell with a bridge or grass rules out the whole place, and bare ground counts as
        // grass.
        if (Bridges::IsHave(cell) || IsWantTileType(cell, TileUseState::Grass)) return false;
        for (const GridKind& kind : KindsAt(cell))
            if (const auto piece = static_cast<TileNeighbour>(kind.child_type); kind.type == BuildingType::River)
                banks += piece == near || piece == far;
    }
    // A footprint over LeftTop, Centre and RigthDown counts 2 and fits. Over LeftTop, Centre and
    // Centre it counts 1: the far end stops in midstream.
    return banks == 2;
}

GridPointPtr WaterSide::BeginCreateWaterway(int32_t buildId, Vector2 world)
{
    // As with the fishing grounds, the last match is kept; it stays null if no open water borders
    // the building.
    GridPointPtr last;
    for (const GridPointPtr& point : Cells::Grid().FindWantPeripheryObjcetData(buildId, world, TileUseState::Rivers))
        if (const buildingProperty* row = BuildingRow(*point); row && row->Is(RiverKind::OpenWater)) last = point;
    return last;
}

TileUseState WaterSide::GetWantPosState(int32_t buildId, TileUseState useState)
{
    using enum TileUseState;
    // An id that is a multiple of 1000 is not looked up; 0 stands in for its type.
    switch (buildId % 1000 == 0 ? 0 : BuildingType::Of(buildId))
    {
    // The one case where useState matters: with Ferry the answer is Grass, with anything else
    // Rivers.
    case BuildingType::River:
        return useState == Ferry ? Grass : Rivers;
    case BuildingType::Bridge:
        return Bridge;
    case BuildingType::Ferry:
        return Ferry;
    case BuildingType::Waterway:
        return Rivers;
    case BuildingType::WallWay:
        return WallWay;
    case BuildingType::WallHouse:
        return WallHouse;
    default:
        return Grass;
    }
}
