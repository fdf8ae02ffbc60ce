#pragma once

#include "battle/siege/paths/GridNode.h"
#include "battle/siege/paths/OpenList.h"

#include <array>

/// A* over a siege's grid as it was when this was made. Steps go in eight directions, also between two corners that
/// touch. Hundreds of soldiers may ask in one frame, so a search allocates and clears nothing, and one that can't
/// succeed isn't begun.
class PathSearch
{
public:
    static constexpr int32_t MOVE_STRAIGHT_COST = 10, MOVE_DIAGONAL_COST = 14;
    static int32_t CalculateDistanceCost(Vector2Int a, Vector2Int b)
    {
        const int32_t dx = std::abs(a.x - b.x), dy = std::abs(a.y - b.y);
        return MOVE_DIAGONAL_COST * std::min(dx, dy) + MOVE_STRAIGHT_COST * std::abs(dx - dy);
    }

    explicit PathSearch(Grid<GridNode>& grid);

    /// The cells from the goal back to the start, which may itself be blocked; none when there is no way, or no step to
    /// take. Both lie in the grid. The list holds until the next search.
    const std::vector<Vector2Int>& Find(Vector2Int start, Vector2Int end);

private:
    struct PathNode
    {
        uint32_t search = 0; // the last one that has reached it
        int32_t gCost = 0;
        int32_t cameFromNodeIndex = -1;
        uint16_t region = 0; // the same for all that are connected; 0: blocked
        bool isClosed = false;
    };
    /// In the order in which they are tried.
    static constexpr std::array<Vector2Int, 8> steps{
        {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};

    // A rim of blocked nodes lies around the grid, so that no step has to be tested for leaving it.
    int32_t CalculateIndex(Vector2Int cell) const { return cell.x + 1 + (cell.y + 1) * stride; }
    Vector2Int CellAt(int32_t index) const { return {index % stride - 1, index / stride - 1}; }
    void LabelRegions();
    bool CanReach(Vector2Int start, Vector2Int end) const;
    void Expand(int32_t current, Vector2Int end);

    int32_t stride;
    std::vector<PathNode> pathNodeArray;
    OpenList openList;
    uint32_t searches = 0;
    std::vector<Vector2Int> path;
};
