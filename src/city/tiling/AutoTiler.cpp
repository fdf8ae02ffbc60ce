/*
 * Swaps pieces such as walls and river tiles for ones that fit their neighbours, and follows the
 * change outwards. Retile hands the first cells to a Chain; a Visit reads the neighbours, picks a
 * shape and, if the piece was replaced, returns the eight cells around it to be visited next. A
 * piece that already fits returns nothing, which is how the spread ends. The Chain counts the
 * changes per cell over the whole run and stops it when one changes too often.
 */
#include "city/tiling/AutoTiler.h"

#include "city/buildings/Site.h"
#include "city/scene/CityObject.h"
#include "city/tiling/TileFamily.h"
#include "engine/Log.h"
#include "engine/Random.h"

#include <fmt/format.h>
#include <unordered_map>

namespace
{
std::vector<Vector2> Around(Vector2 game)
{
    std::vector<Vector2> cells;
    for (const TileNeighbour direction : EightNeighbours) cells.push_back(Cells::Next(game, direction));
    return cells;
}

// A missing table or piece gives an empty span, which Draw answers with null, so the piece stays.
// The span points into the lists, which must outlive it.
std::span<const int32_t> PlacesOf(const TileIndexTable* lists, TileNeighbour piece)
{
    if (!lists) return {};
    const auto found = lists->find(piece);
    return found == lists->end() ? std::span<const int32_t>() : found->second;
}

/// One run of re-tiling.
class Chain
{
public:
    Chain(TileUseState layer, const TileIndexTable& table) : layer(layer), table(table) {}

    /// Gives the cells that have to look next.
    std::vector<Vector2> Visit(Vector2 game)
    {
        const GridPointPtr point = Cells::At(layer, game);
        const buildingProperty* row = point ? BuildingRow(*point) : nullptr; // landscape stays
        if (!row || isStopped) return {};
        const TileFamily* family = TileFamily::Of(*row);
        if (!family)
        {
            if (CityObject* other = Cells::Grid().FindObj(point)) other->ReceiveMsg(table); // a tower, say
            return {};
        }
        return Fit({game, point, *row, *family}) ? Around(game) : std::vector<Vector2>();
    }

private:
    using enum TileNeighbour;

    struct Piece
    {
        Vector2 game;
        GridPointPtr point;
        const buildingProperty& row;
        const TileFamily& family;
    };
    /// What a river's centre piece is, in its `brothers_type`.
    enum Depth
    {
        // Counted from 0, as they are compared with the numbers in the table: Deep is 0 and
        // NearBank 1.
        Deep,
        NearBank
    };

    /// Says whether it has changed.
    bool Fit(const Piece& piece)
    {
        const Neighbours around = NeighboursOf(piece.game, [&](Vector2 cell) { return IsAlike(piece.family, cell); });
        // With all eight neighbours the shape is settled, and just the depth is left to choose.
        if (piece.family.hasDepth && around.all()) return FitDepth(piece);

        const TileFamily::Shape* found = piece.family.shapes.Find(around);
        if (!found) return false;
        // A road on the same cell overrides the shape that was found, but the isNew of that shape
        // still counts.
        const bool isGate = piece.family.hasGates && Cells::At(TileUseState::Way, piece.game);
        const TileNeighbour shape = isGate ? GateOf(piece.game, around) : found->piece;
        // A piece that has the shape already reports no change; otherwise two neighbours would
        // keep waking each other.
        if (piece.row.*piece.family.piece == static_cast<int32_t>(shape)) return false;
        return Replace(piece, PlacesOf(piece.family.variants(piece.row, table), shape), found->isNew);
    }

    bool IsAlike(const TileFamily& family, Vector2 game) const
    {
        const GridPointPtr other = Cells::At(layer, game);
        if (!other || !family.isExclusive) return other != nullptr;
        const buildingProperty* row = BuildingRow(*other);
        // Families are compared by address, so Of has to give one object per family.
        return row && TileFamily::Of(*row) == &family;
    }

    /// It stands in line with a straight wall, else across the road.
    static TileNeighbour GateOf(Vector2 game, Neighbours around)
    {
        // The shift drops the low four flags, so the match looks at the upper four alone: the
        // first and last of them set, the two between clear.
        if ((around >> 4) == Neighbours(0b1001)) return Numble12;
        const bool isRoadAlong = Cells::At(TileUseState::Way, Cells::Next(game, LeftTop)) ||
                                 Cells::At(TileUseState::Way, Cells::Next(game, RigthDown));
        return isRoadAlong ? Numble13 : Numble12;
    }

    bool FitDepth(const Piece& piece)
    {
        // A piece of another shape first becomes a centre near the bank; it can deepen on a later
        // visit.
        if (piece.row.child_type != static_cast<int32_t>(Centre)) return ReplaceCentre(piece, NearBank);
        if (!IsRiverBank(piece.game)) return piece.row.brothers_type != Deep && ReplaceCentre(piece, Deep);

        // The result speaks for this cell alone; the neighbours deepened below don't count in it.
        const bool isChanged = piece.row.brothers_type != NearBank && ReplaceCentre(piece, NearBank);
        // The bank may have drawn back from those around it, which nobody else would tell.
        for (const Vector2 game : Around(piece.game))
        {
            const GridPointPtr point = Cells::At(layer, game);
            const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
            if (row && row->brothers_type != Deep && !IsRiverBank(game))
                ReplaceCentre({game, point, *row, piece.family}, Deep);
        }
        return isChanged;
    }

    /// Whether there is land within two cells.
    bool IsRiverBank(Vector2 game) const
    {
        // Looks one and two cells out along the eight directions, 16 cells in all. An offset such
        // as 2 by 1 isn't among them.
        return std::ranges::any_of(EightNeighbours,
                                   [&](TileNeighbour way)
                                   {
                                       return !Cells::At(layer, Cells::Next(game, way)) ||
                                              !Cells::At(layer, Cells::Next(Cells::Next(game, way), way));
                                   });
    }

    /// By a row of that depth; by any, when there is none.
    bool ReplaceCentre(const Piece& piece, Depth depth)
    {
        // The lists number the rows from 1, so place 1 is rows[0]. Numbers outside the table are
        // left out of the fitting ones.
        const std::span<const int32_t> all = PlacesOf(piece.family.variants(piece.row, table), Centre);
        const auto& rows = buildingAsset::Instance().GetList(piece.row.type);
        std::vector<int32_t> fitting;
        for (const int32_t place : all)
            if (place >= 1 && place <= std::ssize(rows) && rows[place - 1]->brothers_type == depth)
                fitting.push_back(place);
        return Replace(piece, fitting.empty() ? all : fitting, false);
    }

    /// Without a row to take its place the piece stays.
    bool Replace(const Piece& piece, std::span<const int32_t> places, bool isNew)
    {
        constexpr int kMostChanges = 8; // of one cell: with lists that agree with the table it takes two at the most
        const buildingProperty* next = AutoTiler::Draw(piece.row.type, places);
        if (!next || isStopped) return false;
        // The ninth change of one cell stops the whole run: from then on Visit returns nothing and
        // Replace refuses. What was placed before stays.
        if (++changes[piece.game] > kMostChanges)
        {
            Log::Error(fmt::format("re-tiling doesn't end: building {} isn't the piece that it is listed as",
                                   piece.row.ID32()));
            isStopped = true;
            return false;
        }
        Cells::Grid().ClearGridData(piece.point, false);
        if (Site::IsUnionFarm() && !isNew)
            Cells::Grid().AddTempUpGrid(next->ID32(), piece.point->world, piece.point->id);
        else
            Cells::Grid().CreateBuild(next->ID32(), piece.point->world, Novelty::Known);
        return true;
    }

    const TileUseState layer;
    const TileIndexTable& table;
    std::unordered_map<Vector2, int> changes;
    bool isStopped = false;
};
} // namespace

void AutoTiler::Retile(TileUseState layer, const std::vector<Vector2>& cells, const TileIndexTable& table)
{
    Chain chain(layer, table);
    Cells::DepthFirst(cells, [&](Vector2 game) { return chain.Visit(game); });
}

void AutoTiler::RetileAround(TileUseState layer, Vector2 world, const TileIndexTable& table)
{
    // Around leaves out the middle cell, so it is put in front: nine cells in all.
    std::vector<Vector2> cells = Around(Cells::GameOf(world));
    cells.insert(cells.begin(), Cells::GameOf(world));
    Retile(layer, cells, table);
}

const buildingProperty* AutoTiler::Draw(int32_t type, std::span<const int32_t> places)
{
    if (places.empty()) return nullptr;
    const auto& rows = buildingAsset::Instance().GetList(type);
    const int32_t place = places[Random::Range(0, static_cast<int32_t>(places.size()))];
    // A number beyond the table is logged and gives null, and Replace then keeps the old piece.
    if (place >= 1 && place <= std::ssize(rows)) return rows[place - 1];
    Log::Error(fmt::format("the building table has no row number {} of type {}", place, type));
    return nullptr;
}
