// Paths across a battlefield of 200 × 200 cells with woods on it: by the units' path finder, and by Boost.Graph's A* on
// the same ground. The counter tells how long the paths are, in world units.
#include "battle/maps/BattleGrid.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"

#include <benchmark/benchmark.h>
#include <boost/graph/adjacency_list.hpp>
#include <boost/graph/astar_search.hpp>
#include <random>

namespace
{
constexpr int kCells = 200;

// Both benchmarks build this from the same seed, so they search the same ground for the same
// trips.
struct Woods
{
    Pathfinder finder;
    std::vector<std::pair<Node, Node>> trips;

    Woods()
    {
        std::mt19937 chance(1);
        BattleGrid grid(kCells, kCells);
        for (int grove = 0; grove < 1200; ++grove) // of 3 × 3 cells
        {
            const int x = int(chance() % kCells), y = int(chance() % kCells);
            // Goes through three columns and three rows from the corner: i = 5 is the cell at (x +
            // 2, y + 1). Find gives null for some places, such as those beyond the edge, and they
            // are skipped. Groves may overlap, so at most 10,800 of the 40,000 cells are blocked.
            for (int i = 0; i < 9; ++i)
                if (BattleMapData* cell = grid.Find(x + i % 3, y + i / 3)) cell->obstacle = 1;
        }
        finder.mode = Pathfinder::Mode::AStar;
        finder.InitData(grid);
        const auto anywhere = [&] { return *finder.GetNode(int(chance() % kCells), int(chance() % kCells)); };
        // Draws again if the start isn't open or the path has fewer than two nodes, and so no
        // length to add up.
        while (trips.size() < 100)
            if (const Node from = anywhere(), to = anywhere();
                from.nodeType == NodeType::Open && finder.Search(from, to).size() > 1)
                trips.emplace_back(from, to);
    }
};

void ByPathfinder(benchmark::State& state)
{
    Woods woods;
    double length = 0;
    for (auto _ : state)
    {
        // Starts again in each iteration, so that the counter tells the length of one round of
        // trips, however many iterations run.
        length = 0;
        for (const auto& [from, to] : woods.trips)
        {
            const Pathfinder::Path path = woods.finder.Search(from, to);
            for (size_t i = 1; i < path.size(); ++i) length += Pathfinder::GetNodeDistance(path[i - 1], path[i]);
        }
    }
    state.counters["length"] = length;
}
BENCHMARK(ByPathfinder)->Unit(benchmark::kMillisecond);

using Graph = boost::adjacency_list<boost::vecS, boost::vecS, boost::undirectedS, boost::no_property,
                                    boost::property<boost::edge_weight_t, float>>;
// Cell (3, 7) is vertex 607. `wayLeft` turns this back with a division and a remainder by 200, so
// the two have to change together.
size_t VertexOf(const Node& node) { return size_t(node.xIndex * kCells + node.yIndex); }

Graph GraphOf(const Pathfinder& finder)
{
    Graph graph(kCells * kCells);
    for (int x = 0; x < kCells; ++x)
        for (int y = 0; y < kCells; ++y)
            for (int orientation = 0; orientation < 4; ++orientation)
            {
                const Node& node = *finder.GetNode(x, y);
                const Vector2 next = MapManage::GetGridDirDictCell(node.Cell(), orientation, 1);
                // This has to come before the edge is added: GetNode's result for `next` is used
                // there without a check, so IsObstacle must also be true for places beyond the
                // map.
                if (finder.IsObstacle(x, y) || finder.IsObstacle(next)) continue;
                // The length of the step is the edge's weight. The search takes it from the graph,
                // as no weight map is passed to it.
                add_edge(VertexOf(node), VertexOf(*finder.GetNode(next)),
                         MapManage::GetOrientationDistance(orientation), graph);
            }
    return graph;
}

void ByBoostAStar(benchmark::State& state)
{
    // Thrown to leave Boost's search as soon as the goal is reached, as the search would otherwise
    // go on through the other cells it can reach.
    struct Arrived
    {
    };
    struct StopAt : boost::default_astar_visitor
    {
        size_t goal;
        void examine_vertex(size_t vertex, const Graph&) const
        {
            if (vertex == goal) throw Arrived();
        }
    };

    Woods woods;
    // The graph is built before the loop, so its making isn't measured.
    const Graph graph = GraphOf(woods.finder);
    // These are made once and used for all trips, as the search sets them up anew at each call.
    // That setting up goes through all 40,000 vertices and is part of the measured time.
    std::vector<size_t> previous(num_vertices(graph));
    std::vector<float> distance(previous.size()), rank(previous.size());
    std::vector<boost::default_color_type> colour(previous.size());
    double length = 0;
    for (auto _ : state)
    {
        length = 0;
        for (const auto& [from, to] : woods.trips)
        {
            // The straight line to the goal, in world units like the edges' weights. No way over
            // the cells can be shorter than it.
            const auto wayLeft = [&](size_t vertex)
            { return (MapManage::CellToWorld(int(vertex / kCells), int(vertex % kCells)) - to.position).Length(); };
            try
            {
                boost::astar_search(graph, VertexOf(from), wayLeft,
                                    boost::predecessor_map(previous.data())
                                        .distance_map(distance.data())
                                        .rank_map(rank.data())
                                        .color_map(colour.data())
                                        .visitor(StopAt{{}, VertexOf(to)}));
            }
            catch (const Arrived&)
            {
                // At the goal, the distance is the length of the whole path. A search that ends
                // without reaching the goal throws nothing and adds nothing.
                length += distance[VertexOf(to)];
            }
        }
    }
    state.counters["length"] = length;
}
BENCHMARK(ByBoostAStar)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
