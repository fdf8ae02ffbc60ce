/*
 * Compares PathSearch with a second A* that is slow but easy to check. PlainPath gives the
 * expected path, and the test asks both for the same trips on random grids of rising density. The
 * paths must agree cell by cell and not just in length, so the order in which ties are settled is
 * part of what is checked.
 */
#include "battle/siege/paths/PathSearch.h"
#include "city/grid/GridPoint.h"

#include <random>

namespace
{
/// A* as simply as it can be written, with a list that is scanned.
std::vector<Vector2Int> PlainPath(Grid<GridNode>& grid, Vector2Int start, Vector2Int end)
{
    struct Seen
    {
        // INT32_MAX also means that the cell has not been reached yet. The estimate is taken only
        // for cells in the open list, whose cost is known, so the sum can't overflow from it.
        int32_t cost = INT32_MAX;
        std::optional<Vector2Int> from;
        bool isClosed = false;
    };
    std::vector<Seen> seen(grid.GetWidth() * grid.GetHeight());
    const auto at = [&](Vector2Int cell) -> Seen& { return seen[cell.x + cell.y * grid.GetWidth()]; };
    const auto estimate = [&](Vector2Int cell) { return at(cell).cost + PathSearch::CalculateDistanceCost(cell, end); };
    at(start).cost = 0;
    for (std::vector<Vector2Int> open{start}; !open.empty();)
    {
        const auto lowest = std::ranges::min_element(open, {}, estimate);
        // Takes the cell out by putting the last one in its place: from A, B, C with A lowest, C,
        // B remains after pop_back. The new order decides which of two equal estimates comes first
        // next time.
        const Vector2Int cell = std::exchange(*lowest, open.back());
        if (cell == end) break;
        open.pop_back();
        at(cell).isClosed = true;
        // The order of the steps settles ties, since a later way of equal cost doesn't replace an
        // earlier one.
        for (const Vector2Int step : {Vector2Int{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}})
        {
            const Vector2Int next = cell + step;
            const GridNode* node = grid.GetGridObject(next);
            const int32_t cost = at(cell).cost + PathSearch::CalculateDistanceCost(cell, next);
            // The null check must come first, because at() would reach outside the list for a cell
            // beyond the border.
            if (!node || !node->IsWalkable() || at(next).isClosed || cost >= at(next).cost) continue;
            if (at(next).cost == INT32_MAX) open.push_back(next);
            at(next) = {cost, cell};
        }
    }
    std::vector<Vector2Int> path;
    // Nothing leads to the end if it can't be reached, and also if it is the start. Otherwise the
    // path runs from the end back to the start, both included.
    if (!at(end).from) return path;
    for (std::optional cell = end; cell; cell = at(*cell).from) path.push_back(*cell);
    return path;
}
} // namespace

TEST(PathSearchTest, FindsTheVeryPathsOfAScannedList)
{
    // A fixed seed and plain remainders give the same grids everywhere, which the standard's
    // distributions don't promise.
    std::mt19937 chance(1);
    int found = 0, missed = 0;
    for (const unsigned blocked : {0, 20, 45, 60}) // percent
    {
        Grid<GridNode> grid(30, 20, 0.2f, {},
                            [&](Grid<GridNode>& owner, Vector2Int cell, Vector2)
                            {
                                const bool isHill = chance() % 100 < blocked;
                                return GridNode(owner, cell, isHill ? TileUseState::Hill : TileUseState::Grass);
                            });
        // One search serves all 60 trips of a grid, so anything left over from an earlier trip
        // would show.
        PathSearch search(grid);
        const auto anyCell = [&] { return Vector2Int{int32_t(chance() % 30), int32_t(chance() % 20)}; };
        for (int trip = 0; trip < 60; ++trip)
        {
            const Vector2Int start = anyCell(), end = trip == 0 ? start : anyCell();
            const std::vector<Vector2Int> path = search.Find(start, end);
            ASSERT_TRUE(path == PlainPath(grid, start, end)) << blocked << "% blocked, trip " << trip;
            ++(path.empty() ? missed : found);
        }
    }
    // Guards against a test that compares only empty paths, or never meets a blocked trip.
    EXPECT_GT(found, 100);
    EXPECT_GT(missed, 50);
}
