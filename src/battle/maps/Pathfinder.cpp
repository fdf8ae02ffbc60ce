/*
 * Keeps a flat array of nodes, built from a tile map or a battlefield, and searches it for paths.
 * A request given in world points passes from FindPath through BeginFindPath to FindPaths, which
 * works on cells; Accepts checks it, and SearchRoutine runs the search a frame later and hands the
 * path to the receiver. isComplete lets only one search run at a time. Search and ExpandFrontier
 * share visits, whose entries count only if they bear the current search number.
 */
#include "battle/maps/Pathfinder.h"

#include "battle/maps/BattleGrid.h"
#include "battle/maps/MapManage.h"
#include "config/DataManager.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/TileMap.h"

COMPONENT(Pathfinder)

namespace
{
NodeType Ground(bool isOpen) { return isOpen ? NodeType::Open : NodeType::Blocked; }
bool IsMapShown() { return DataManager::IsMapLoadFinish && DataManager::IsCloseMask; }
} // namespace

Vector2 Node::World() const { return MapManage::CellToWorld(xIndex, yIndex); }

void Pathfinder::InitMap()
{
    const auto& map = DataManager::Instance().mMap;
    // Without a map the former grid stays in use.
    if (!map) return;
    Build(map->Width, map->Height,
          [&](int32_t x, int32_t y)
          {
              // Steps are weighed as on tiles of 48 by 32 pixels.
              const Vector2 position{0.48f * static_cast<float>(x) + 0.24f, 0.16f - 0.32f * static_cast<float>(y)};
              return Node{Ground(map->MapCells[x][y].IsMove), x, y, position};
          });
}

void Pathfinder::InitData(const BattleGrid& grid)
{
    Build(grid.Width, grid.Height,
          [&](int32_t x, int32_t y) { return Node{Ground(grid.IsOpen(x, y)), x, y, MapManage::CellToWorld(x, y)}; });
}

void Pathfinder::Build(int32_t width, int32_t height, const std::function<Node(int32_t, int32_t)>& nodeAt)
{
    m_width = width;
    m_height = height;
    // A rim of blocked nodes, one cell wide, surrounds the grid: 20 by 10 cells take 22 * 12 = 264
    // nodes. ExpandFrontier relies on it to step off any inner cell without testing bounds.
    // Refilling the array invalidates node pointers obtained before.
    nodes.assign(static_cast<size_t>(width + 2) * (height + 2), Node{NodeType::Blocked});
    visits.assign(nodes.size(), {});
    for (int32_t x = 0; x < width; ++x)
        for (int32_t y = 0; y < height; ++y) nodes[Index(x, y)] = nodeAt(x, y);
    // A step becomes one fixed difference between indexes, the same from any cell. It depends on
    // the grid's size, so it is worked out anew with each build.
    std::ranges::transform(MapManage::allDirections, steps.begin(), [this](Vector2 step)
                           { return Index(static_cast<int32_t>(step.x), static_cast<int32_t>(step.y)) - Index(0, 0); });
}

const Node* Pathfinder::GetNode(Vector2 cell) const
{
    // The test comes before the conversion, so that values far out of range or not a number never
    // reach it. Fractions are cut off: -0.5 still falls in column 0.
    const bool isInside =
        cell.x > -1 && cell.x < static_cast<float>(m_width) && cell.y > -1 && cell.y < static_cast<float>(m_height);
    return isInside ? GetNode(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)) : nullptr;
}

NodeType Pathfinder::GetNodeType(int32_t x, int32_t y) const
{
    const Node* node = GetNode(x, y);
    return node ? node->nodeType : NodeType::Blocked;
}

bool Pathfinder::IsObstacle(Vector2 cell) const
{
    const Node* node = GetNode(cell);
    // Stricter than IsNeighbor, which minds Blocked alone: here any other type than Open is an
    // obstacle, and so is a cell outside the grid.
    return !node || node->nodeType != NodeType::Open;
}

bool Pathfinder::IsAnyFree(const std::vector<Vector2>& cells) const
{
    return std::ranges::any_of(cells, [this](Vector2 cell) { return !IsObstacle(cell); });
}

bool Pathfinder::IsNeighbor(int32_t x, int32_t y, Vector2 direction) const
{
    const NodeType type = GetNodeType(x + static_cast<int32_t>(direction.x), y + static_cast<int32_t>(direction.y));
    return !HasAny(type, NodeType::Blocked);
}

bool Pathfinder::AllNeighborsAround(int32_t x, int32_t y) const
{
    return std::ranges::all_of(MapManage::allDirections, [&](Vector2 step) { return IsNeighbor(x, y, step); });
}

bool Pathfinder::IsTopHaveBlocked(Vector2 pos) const
{
    const Node* node = GetNode(MapManage::ToTilePosition(pos));
    // This reads node unchecked, so it may be called only after the test for null below.
    const auto isPassable = [&](float east) { return IsNeighbor(node->xIndex, node->yIndex, {east, -1}); };
    return node && !(isPassable(-1) && isPassable(0) && isPassable(1));
}

void Pathfinder::ChangePathState(int32_t x, int32_t y, NodeType nodeType)
{
    if (nodeType == NodeType::FireWall) Mark(x, y, nodeType, true);
}

void Pathfinder::RemovePathState(int32_t x, int32_t y, NodeType nodeType)
{
    if (nodeType == NodeType::FireWall) Mark(x, y, nodeType, false);
}

void Pathfinder::Mark(int32_t x, int32_t y, NodeType mark, bool isSet)
{
    if (!IsWithinBounds(x, y)) return;
    NodeType& type = nodes[Index(x, y)].nodeType;
    // Only this mark changes. The cell's other bits stay, so taking a mark away does not by itself
    // open a cell.
    type = isSet ? type | mark : static_cast<NodeType>(static_cast<int32_t>(type) & ~static_cast<int32_t>(mark));
}

bool Pathfinder::FindPath(Vector2 start, Vector2 end, Receiver action)
{
    // False does not mean that the receiver was left uncalled: a refusal in Accepts may already
    // have called it.
    return IsMapShown() && BeginFindPath(start, end, std::move(action));
}

bool Pathfinder::BeginFindPath(Vector2 start, Vector2 end, Receiver action)
{
    if (IsBusy()) return false;
    const Vector2 from = MapManage::ToTilePosition(start), to = MapManage::ToTilePosition(end);
    Debuge::LogError(fmt::format("posStart=({:.1f}, {:.1f}) posEnd=({:.1f}, {:.1f})", from.x, from.y, to.x, to.y));
    return FindPaths(from, to, std::move(action));
}

bool Pathfinder::FindPaths(Vector2 posStart, Vector2 posEnd, Receiver action)
{
    const Node *start = GetNode(posStart), *goal = GetNode(posEnd);
    // A search under way or a cell outside the grid ends the request without a call to the
    // receiver.
    if (IsBusy() || !start || !goal) return false;
    Debuge::LogError("寻路");
    if (!Accepts(*start, *goal, action)) return false;
    isComplete = false;
    // The routine gets cells instead of the node pointers, since those may no longer hold after
    // the wait for the next frame.
    StartRoutine(SearchRoutine(posStart, posEnd, std::move(action)));
    return true;
}

bool Pathfinder::IsBusy() const
{
    if (!isComplete) Debuge::LogError("寻路还没完成");
    return !isComplete;
}

bool Pathfinder::Accepts(const Node& start, const Node& goal, const Receiver& action) const
{
    if (ZLoadSceneManager::Instance().mCurGameProgress == GP_City && !IsMapShown())
    {
        Debuge::LogError("正在过图");
        return false;
    }
    const auto refuse = [&](const char* reason)
    {
        // The receiver gets a path of the goal alone, and gets it before FindPaths returns false.
        if (action) action({goal});
        Debuge::LogWarning(reason);
        return false;
    };
    if (HasAny(goal.nodeType, NodeType::Placeholder)) return refuse("有动态障碍物!");
    if (start.nodeType == NodeType::Blocked || HasAny(goal.nodeType, NodeType::Blocked))
        return refuse("起点或终点有障碍物!");
    // Both point into the same array, so equal addresses mean the same cell, even if the two world
    // points differed.
    if (&start == &goal) return refuse("起点=终点!");
    return true;
}

Routine Pathfinder::SearchRoutine(Vector2 start, Vector2 goal, Receiver action)
{
    const double began = Time::RealSeconds();
    co_await NextFrame();
    const Node *from = GetNode(start), *to = GetNode(goal); // the grid may be another one by now
    const Path path = from && to ? Search(*from, *to) : Path{};
    Debuge::LogError(fmt::format("寻路所需时间 = {} seconds", static_cast<float>(Time::RealSeconds() - began)));
    // Set before the receiver is called, so that it can ask for the next path at once.
    isComplete = true;
    if (action) action(path);
}

Pathfinder::Path Pathfinder::Search(const Node& start, const Node& goal, bool orNearby)
{
    const int32_t first = Index(start.xIndex, start.yIndex), last = Index(goal.xIndex, goal.yIndex);
    // The new number makes all entries of earlier searches stale without clearing the array. The
    // start keeps the default for previous, at which GetPathNodes stops.
    visits[first] = {.search = ++search};
    m_frontierNodes.Clear();
    m_frontierNodes.Enqueue({0, first});
    while (m_frontierNodes.Count() > 0)
    {
        ExpandFrontier(m_frontierNodes.Dequeue().index, goal);
        // The search ends as soon as the goal has been reached from a neighbor; it does not wait
        // for the goal's own turn in the frontier.
        if (visits[last].search == search) return GetPathNodes(last);
    }
    if (!orNearby) return {};
    // By now everything within reach has been visited. The visited node closest to the goal is
    // chosen, and as only a smaller distance replaces it, the start wins a tie.
    int32_t nearest = first;
    for (int32_t at = 0; at < std::ssize(visits); ++at)
        if (visits[at].search == search && GetNodeDistance(nodes[at], goal) < GetNodeDistance(nodes[nearest], goal))
            nearest = at;
    return GetPathNodes(nearest);
}

void Pathfinder::ExpandFrontier(int32_t from, const Node& goal)
{
    // These two modes keep the first link to a node; the others replace it when a shorter way
    // turns up.
    const bool improvesLinks = mode != Mode::BreadthFirstSearch && mode != Mode::GreedyBestFirst;
    visits[from].isExplored = true;
    for (const int32_t step : steps)
    {
        const Node& node = nodes[from + step];
        Visit& visit = visits[from + step];
        const bool isKnown = visit.search == search;
        // Only the cell on which a step ends is tested, for diagonal steps too. Nodes of the rim
        // are skipped here and so never become `from`.
        if (HasAny(node.nodeType, NodeType::Blocked | NodeType::Placeholder)) continue;
        if (isKnown && (visit.isExplored || !improvesLinks)) continue;

        const float traveled = visits[from].distanceTraveled + GetNodeDistance(nodes[from], node);
        if (isKnown && traveled >= visit.distanceTraveled) continue;
        visit = {.search = search, .previous = from, .distanceTraveled = traveled};
        if (isKnown) continue; // it keeps its place in the frontier

        const float behind = mode == Mode::GreedyBestFirst ? 0 : traveled;
        // With 1.2 traveled and 3 still ahead, GreedyBestFirst enqueues 3, Dijkstra 1.2 and the
        // other modes 4.2.
        const float ahead = mode == Mode::Dijkstra ? 0 : GetNodeDistance(node, goal);
        m_frontierNodes.Enqueue({behind + ahead, from + step});
    }
}

Pathfinder::Path Pathfinder::GetPathNodes(int32_t end) const
{
    Path path;
    // The links lead from the end back to the start, so the nodes are turned around afterwards;
    // the path includes both.
    for (int32_t at = end; at >= 0; at = visits[at].previous) path.push_back(nodes[at]);
    std::ranges::reverse(path);
    return path;
}
