/*
 * Keeps the ground of the city's cells in step with the building grid and answers requests for
 * paths over it. InitMap has to come first, since until then no lookup finds a node; SetNodeValue
 * and ClearNodeValue then follow single objects. FindPath queues a request, and a single Serve
 * routine waits a frame, searches and calls back. The map may change during that wait, so requests
 * hold game vectors and the nodes are looked up again after it.
 */
#include "city/paths/PathFinder.h"

#include "city/grid/SceneEditorManager.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "records/tables/BuildingKinds.h"

#include <bit>
#include <fmt/format.h>
#include <unordered_set>

COMPONENT(PathFinder)

namespace
{
using Node = NodeGrid::Node;

// Rivers has no case and becomes Open: shut to walkers, while boats go by `isWater` and may enter
// it even from land, as it isn't Blocked.
NodeType GroundOf(TileUseState state)
{
    using enum TileUseState;
    switch (state)
    {
    case None:
        return NodeType::Grassland;
    case Tree:
    case Animal:
        return NodeType::Animal;
    case Way:
        return NodeType::Way;
    case Stone:
        return NodeType::Stone;
    case Wall:
    case Build:
    case Hill:
    case Store:
    case RiverBank:
        return NodeType::Blocked;
    case Iron:
        return NodeType::Iron;
    case GoldOre:
        return NodeType::Copper;
    case Bridge:
        return NodeType::Bridge;
    case Crop:
        return NodeType::Crop;
    case Ferry:
        return NodeType::Ferry;
    case Waterway:
        return NodeType::Waterway;
    case Barracks:
        return NodeType::Barracks;
    default:
        return NodeType::Open; // which nobody enters
    }
}

/// How high walkers go over a cell of a bridge, in world units.
float DeckHeight(const GridPoint& bridge, Vector2 game)
{
    static const std::vector<float> BridgeHeigth[] = {{0.14f, 0.17f},
                                                      {0.14f, 0.28f, 0.17f},
                                                      {0.14f, 0.28f, 0.3f, 0.17f},
                                                      {0.14f, 0.28f, 0.37f, 0.3f, 0.17f},
                                                      {0.14f, 0.28f, 0.36f, 0.37f, 0.3f, 0.17f},
                                                      {0.1f, 0.2f, 0.3f, 0.3f, 0.3f, 0.27f, 0.2f, 0.1f}};
    constexpr int32_t kShortest = 14002, kShortestTurned = 14009;
    // 14004 and 14011 both give 2, the row for four cells. An id below 14002 wraps to a huge
    // number, which the next test turns away.
    const auto length =
        static_cast<size_t>(bridge.buidlId - (bridge.buidlId < kShortestTurned ? kShortest : kShortestTurned));
    if (length >= std::size(BridgeHeigth)) return 0;
    const std::vector<Vector2> cells = CityGrid::NeedCellList(bridge);
    // The cell's place in the bridge's list picks the height: the second cell of 14004 is raised
    // by 0.28.
    const auto i =
        static_cast<size_t>(std::ranges::find(cells, game, MapCommonMethod::WroldToGameVector) - cells.begin());
    return i < BridgeHeigth[length].size() ? BridgeHeigth[length][i] : 0;
}

/// Something that was built gives the node its ground, but roads and bridges stay what they are.
void AddBuilding(Node& node, Vector2 game, const GridPoint& point, TileUseState state)
{
    // A piece of river may be laid anew under what crosses it; so may a channel, or fish may come, under a bridge.
    constexpr NodeType street = NodeType::Way | NodeType::Bridge;
    const NodeType kept = state == TileUseState::Rivers ? street | NodeType::Ferry | NodeType::Waterway : street;
    // A river laid under a ferry leaves the ferry and only adds water; a crop there would replace
    // it.
    if (!HasAny(node.nodeType, kept)) node.nodeType = GroundOf(state);
    node.isWater |= state == TileUseState::Rivers;
    if (state == TileUseState::Bridge)
        node.position = MapCommonMethod::GameVectorToWrold(game) + Vector2{0, DeckHeight(point, game)};
}

/// Adds what stands on the node's cell; the first thing says what its ground is. False when the tables don't know it.
bool AddPoint(Node& node, Vector2 game, const GridPoint& point, bool isFirst)
{
    const auto kind = GridKind::Of(point);
    if (!kind) return false;
    if (point.id > 0)
        AddBuilding(node, game, point, kind->Layer());
    else
    {
        TileUseState state = GetTileUseState(kind->type);
        // Only open water carries boats. Other kinds of river become bank, which is Blocked and
        // not water.
        if (state == TileUseState::Rivers && kind->child_type != RiverKind::OpenWater) state = TileUseState::RiverBank;
        // A road counts even if something else came first; otherwise later things leave the ground
        // alone.
        if (isFirst || state == TileUseState::Way) node.nodeType = GroundOf(state);
        node.isWater |= state == TileUseState::Rivers;
    }
    return true;
}

std::string_view NameOf(NodeType type)
{
    constexpr std::string_view names[] = {"Open",   "Blocked", "Placeholder", "Way",      "Water",     "Bridge",
                                          "Ferry",  "River",   "Farm",        "FireWall", "Grassland", "Crop",
                                          "Animal", "Stone",   "Copper",      "Iron",     "Waterway",  "Barracks"};
    // The names stand in the order of the bits: 8 has three zeros below its bit and gives "Way".
    // Of several bits the lowest is named; with none the count is 32 and the name empty.
    const auto bit = static_cast<size_t>(std::countr_zero(static_cast<uint32_t>(type)));
    return bit < std::size(names) ? names[bit] : "";
}

std::string TextOf(const Node& node) { return fmt::format("({:.1f}, {:.1f}, 0.0)", node.position.x, node.position.y); }
} // namespace

void PathFinder::InitMap()
{
    nodes = NodeGrid(MapCommonMethod::row, MapCommonMethod::column);
    // Only where x and y are both odd or both even does GetNode give a node to write to.
    for (int32_t y = 0; y <= 2 * MapCommonMethod::column; ++y)
        for (int32_t x = y % 2; x <= 2 * MapCommonMethod::row; x += 2)
        {
            const Vector2 game{static_cast<float>(x), static_cast<float>(y)};
            *nodes.GetNode(game) = {MapCommonMethod::GameVectorToWrold(game)};
        }
    // What ReadCell does for one cell, without looking each of them up in every layer.
    std::unordered_set<const Node*> taken;
    // A cell may stand in several layers. Only the first thing that the tables know takes the
    // place in `taken` and decides the ground.
    for (const auto& [state, layer] : SceneEditorManager::Instance().GetUseGridDitc())
        for (const auto& [game, point] : layer)
            if (Node* node = nodes.GetNode(game))
                if (AddPoint(*node, game, *point, !taken.contains(node))) taken.insert(node);
}

// Starts again from bare grassland, so `wasOpen` and the height of a deck are forgotten too.
void PathFinder::ReadCell(Vector2 game)
{
    Node* node = nodes.GetNode(game);
    if (!node) return;
    *node = {MapCommonMethod::GameVectorToWrold(game)};
    // The `&=` below still calls AddPoint for each point, where a short-circuit would stop after
    // the first known one.
    bool isFirst = true;
    for (const GridPointPtr& point : SceneEditorManager::Instance().FindOneCellData(game, true))
        isFirst &= !AddPoint(*node, game, *point, isFirst);
}

void PathFinder::SetNodeValue(const GridPoint& point)
{
    const auto kind = GridKind::Of(point);
    for (const Vector2 cell : CityGrid::NeedCellList(point))
    {
        const Vector2 game = MapCommonMethod::WroldToGameVector(cell);
        Node* node = nodes.GetNode(game);
        if (!node || !kind) continue;
        // Has to come before AddBuilding, which may block the cell: Search lets a walker start
        // from blocked, dry ground only if this is set.
        node->wasOpen |= node->nodeType != NodeType::Blocked;
        if (point.id > 0)
            AddBuilding(*node, game, point, kind->Layer());
        else
            node->isWater = kind->Layer() == TileUseState::Rivers;
    }
}

void PathFinder::ClearNodeValue(const GridPoint& point)
{
    // The cells are read anew rather than made grass, since a river may remain where a bridge has
    // gone.
    for (const Vector2 cell : CityGrid::NeedCellList(point)) ReadCell(MapCommonMethod::WroldToGameVector(cell));
}

void PathFinder::FindPath(Vector2 start, Vector2 end, NodeType type, Callback callback)
{
    const Vector2 from = MapCommonMethod::WroldToGameVector(start);
    if (from.x < 0 || from.y < 0 || from.x > 2.0f * MapCommonMethod::row || from.y > 2.0f * MapCommonMethod::column)
        return;
    // The end isn't tested: one off the map is answered with an empty path.
    pathRequests.push_back({from, MapCommonMethod::WroldToGameVector(end), std::move(callback), type});
    // Only one routine runs. A callback that asks for another path just adds to the queue, which
    // the running loop still serves.
    if (!std::exchange(isProcessingPath, true)) StartRoutine(Serve());
}

Routine PathFinder::Serve()
{
    while (!pathRequests.empty())
    {
        const PathData request = std::move(pathRequests.front());
        pathRequests.pop_front();
        std::vector<Vector2> path;
        // If either cell is missing, the answer is an empty path, without a frame's wait.
        if (nodes.GetNode(request.start) && nodes.GetNode(request.end))
        {
            Log::Info(fmt::format("开始找路={}", NameOf(request.type)));
            // Taken before the wait, which therefore counts towards the limit in Search: after
            // 0.05 seconds of it 0.15 are left.
            const double began = Time::RealSeconds();
            co_await NextFrame();
            path = Search(request, began);
        }
        Guarded("a path's callback", [&] { request.callback(path); });
    }
    isProcessingPath = false;
}

std::vector<Vector2> PathFinder::Search(const PathData& request, double began)
{
    constexpr double kLongest = 0.2; // seconds
    const Node *start = nodes.GetNode(request.start), *goal = nodes.GetNode(request.end);
    if (!start || !goal) return {}; // the map has changed meanwhile
    NodeGrid::Route route =
        nodes.Search(*start, *goal, request.type, [&] { return Time::RealSeconds() - began >= kLongest; });
    if (route.outcome == NodeGrid::Outcome::Found) return std::move(route.points);

    // The points of a late path are dropped even if complete, and its goal isn't noted in
    // NoFindPoints, since a time-out doesn't show that there is no way.
    if (route.outcome == NodeGrid::Outcome::TimedOut)
        Log::Info(
            fmt::format("超时寻路{} endNode={} startNode {}", route.points.size(), TextOf(*goal), TextOf(*start)));
    else
    {
        Log::Info(
            fmt::format("{}=startNode路径找不到{}  endNode={}", TextOf(*start), NameOf(request.type), TextOf(*goal)));
        if (std::ranges::count(NoFindPoints, goal->position) == 0) NoFindPoints.push_back(goal->position);
    }
    return {};
}
