/*
 * Finds cheapest paths between cells with A*. The constructor copies the grid's walkability into
 * an array with a blocked rim and numbers the connected regions, so later changes to the grid
 * don't reach it. Find compares regions first, then expands the cheapest open node until the goal
 * is taken, and walks back over the predecessors. Nodes carry the number of the search that last
 * reached them, so old values count as unknown without being cleared.
 */
#include "battle/siege/paths/PathSearch.h"

namespace
{
constexpr uint16_t kUnlabelled = UINT16_MAX;
}

PathSearch::PathSearch(Grid<GridNode>& grid)
    : stride(grid.GetWidth() + 2), pathNodeArray(stride * (grid.GetHeight() + 2)), openList(pathNodeArray.size())
{
    for (int32_t y = 0; y < grid.GetHeight(); ++y)
        for (int32_t x = 0; x < grid.GetWidth(); ++x)
            if (grid.GetGridObject({x, y})->IsWalkable()) pathNodeArray[CalculateIndex({x, y})].region = kUnlabelled;
    LabelRegions();
}

void PathSearch::LabelRegions()
{
    uint16_t regions = 0;
    std::vector<int32_t> rim;
    const auto label = [&](int32_t index)
    {
        if (pathNodeArray[index].region != kUnlabelled) return;
        pathNodeArray[index].region = regions;
        rim.push_back(index);
    };
    for (int32_t first = 0; first < std::ssize(pathNodeArray); ++first)
    {
        // Counts up only at a node that no region has reached yet, so the first region is 1 and 0
        // stays for blocked nodes.
        regions += pathNodeArray[first].region == kUnlabelled;
        for (label(first); !rim.empty();)
        {
            const int32_t index = rim.back();
            rim.pop_back();
            for (const Vector2Int step : steps) label(index + step.x + step.y * stride);
        }
    }
}

bool PathSearch::CanReach(Vector2Int start, Vector2Int end) const
{
    const uint16_t goal = pathNodeArray[CalculateIndex(end)].region;
    // The start's neighbours are asked, not the start itself: it may be blocked, and its region
    // would then be 0.
    const auto leadsThere = [&](Vector2Int step) { return pathNodeArray[CalculateIndex(start + step)].region == goal; };
    return goal != 0 && start != end && std::ranges::any_of(steps, leadsThere);
}

const std::vector<Vector2Int>& PathSearch::Find(Vector2Int start, Vector2Int end)
{
    path.clear();
    if (!CanReach(start, end)) return path;

    const int32_t startIndex = CalculateIndex(start), endIndex = CalculateIndex(end);
    pathNodeArray[startIndex] = {.search = ++searches, .region = pathNodeArray[startIndex].region};
    openList.Clear();
    // Needs no test for an empty list, because CanReach has made sure that the goal will turn up.
    for (int32_t current = startIndex; current != endIndex; current = openList.TakeLowest()) Expand(current, end);

    for (int32_t index = endIndex; index != -1; index = pathNodeArray[index].cameFromNodeIndex)
        path.push_back(CellAt(index));
    return path;
}

void PathSearch::Expand(int32_t current, Vector2Int end)
{
    pathNodeArray[current].isClosed = true;
    const int32_t costSoFar = pathNodeArray[current].gCost;
    const Vector2Int cell = CellAt(current);
    for (const Vector2Int step : steps)
    {
        const int32_t index = current + step.x + step.y * stride;
        PathNode& neighbour = pathNodeArray[index];
        const int32_t gCost = costSoFar + (step.x != 0 && step.y != 0 ? MOVE_DIAGONAL_COST : MOVE_STRAIGHT_COST);
        const bool isKnown = neighbour.search == searches;
        // A known node at cost 24 is left alone when a cell of cost 14 offers 14 + 10 = 24: only a
        // lower cost replaces its predecessor.
        if (neighbour.region == 0 || (isKnown && (neighbour.isClosed || neighbour.gCost <= gCost))) continue;

        neighbour = {searches, gCost, current, neighbour.region, false};
        const int32_t fCost = gCost + CalculateDistanceCost(cell + step, end);
        isKnown ? openList.Lower(index, fCost) : openList.Add(index, fCost);
    }
}
