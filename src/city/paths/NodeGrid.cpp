/*
 * Finds paths over the city's cells, which alternate with the points where they meet like the
 * fields of a chessboard. The constructor lays the cells out inside a blocked border, and GetNode
 * turns a game vector into a cell. Search spreads from the start and notes in `visits` where each
 * cell was entered from; GetPathNodes follows that trail back, which the next Search overwrites.
 */
#include "city/paths/NodeGrid.h"

#include <algorithm>

namespace
{
/// The ground that a walker may step on; boats go by the water instead.
NodeType GroundsOf(NodeType walker)
{
    using enum NodeType;
    constexpr NodeType streets = Way | Bridge | Ferry | Waterway, country = streets | Grassland | Animal;
    switch (walker)
    {
    case Way:
        return streets;
    case Grassland:
        return country;
    case Crop:
        return Way | Grassland | Crop;
    case Animal:
        return Way | Bridge | Grassland | Animal;
    case Stone:
    case Copper:
    case Iron:
        return country | walker;
    case Barracks:
        return streets | Grassland | Barracks;
    // Water comes here too, but Search judges boats by `isWater` instead.
    default:
        return NodeType{};
    }
}
} // namespace

NodeGrid::NodeGrid(int32_t row, int32_t column)
    : width(2 * row + 3), height(2 * column + 3),
      nodes(static_cast<size_t>(IndexOf(width, height)), Node{.position = {}, .nodeType = NodeType::Blocked}),
      visits(nodes.size())
{
    // x and y must be both odd or both even, as IndexOf needs. With row and column 1 the grid is 5
    // by 5 and opens (1,1), (3,1), (2,2), (1,3) and (3,3).
    for (int32_t y = 1; y < height - 1; ++y)
        for (int32_t x = 2 - y % 2; x < width - 1; x += 2) nodes[IndexOf(x, y)] = {};
}

NodeGrid::Node* NodeGrid::GetNode(Vector2 game)
{
    if (!(game.x >= 0 && game.y >= 0 && game.x <= float(width - 3) && game.y <= float(height - 3))) return nullptr;
    const auto x = static_cast<int32_t>(game.x) + 1, y = static_cast<int32_t>(game.y) + 1;
    return x % 2 == y % 2 ? &nodes[IndexOf(x, y)] : nullptr;
}

NodeGrid::Route NodeGrid::Search(const Node& start, const Node& goal, NodeType walker,
                                 const std::function<bool()>& isLate)
{
    constexpr int kStepsPerLookAtClock = 1024;
    // Both must be elements of `nodes`, since the index comes from the address.
    const auto first = static_cast<int32_t>(&start - nodes.data()), last = static_cast<int32_t>(&goal - nodes.data());
    const int32_t allDirections[] = {IndexOf(1, 1), IndexOf(1, -1), IndexOf(-1, -1),
                                     IndexOf(-1, 1)}; // with the clock from the upper right
    const NodeType grounds = GroundsOf(walker);
    const bool isBoat = walker == NodeType::Water;

    // A new number makes the earlier visits stale, so nothing has to be cleared.
    ++search;
    visits[first].search = search;
    frontier.Clear();
    // From a blocked, dry cell that was never open the queue stays empty, which gives NoPath.
    if (start.nodeType != NodeType::Blocked || start.isWater || start.wasOpen) frontier.Enqueue({0, first});

    bool isFound = false;
    for (int steps = 1; !isFound && frontier.Count() > 0; ++steps)
    {
        if (steps % kStepsPerLookAtClock == 0 && isLate()) return {Outcome::TimedOut, {}};
        const int32_t at = frontier.Dequeue().index;
        for (const int32_t direction : allDirections)
        {
            const int32_t next = at + direction;
            if (visits[next].search == search) continue;
            const Node& node = nodes[next];
            // A boat enters blocked water only from water, not from land.
            const bool mayEnter = isBoat ? node.isWater && (node.nodeType != NodeType::Blocked || nodes[at].isWater)
                                         : HasAny(node.nodeType, grounds);
            if (!mayEnter) continue;
            // Marked on entering, so a cell is queued once and the trail has no loops.
            visits[next] = {search, at};
            frontier.Enqueue({(node.position - goal.position).Length(), next});
            isFound |= next == last;
        }
    }
    std::vector<Vector2> points = isFound ? GetPathNodes(first, last) : std::vector<Vector2>();
    // A path that is found too late still counts as timed out.
    return {isLate() ? Outcome::TimedOut : isFound ? Outcome::Found : Outcome::NoPath, std::move(points)};
}

std::vector<Vector2> NodeGrid::GetPathNodes(int32_t start, int32_t goal) const
{
    std::vector<Vector2> points;
    // The start's own `previous` isn't set by this search, so the walk has to stop there.
    for (int32_t at = goal; at != start; at = visits[at].previous) points.push_back(nodes[at].position);
    points.push_back(nodes[start].position);
    std::ranges::reverse(points);
    return points;
}
