// Paths across a town of 200 × 200 cells: by the walkers' search, and by Boost.Graph's A* on the same ground. The
// counter tells how long the paths are: the walkers' needn't be the shortest.
#include "city/paths/NodeGrid.h"

#include <benchmark/benchmark.h>
#include <boost/graph/adjacency_list.hpp>
#include <boost/graph/astar_search.hpp>
#include <random>

namespace
{
constexpr int kCells = 200, kSide = 2 * kCells + 1;

// Each benchmark builds its own town, but from the same seed, so both get the same houses and
// trips.
struct Town
{
    NodeGrid grid{kCells, kCells};
    std::vector<Vector2> free; // game vectors
    std::vector<std::pair<Vector2, Vector2>> trips;

    Town()
    {
        std::mt19937 chance(1);
        for (int house = 0; house < 2000; ++house) // of 3 × 3 cells
        {
            // The corner has even coordinates from 0 to 398. The nine offsets change x and y by
            // amounts that are both even or both odd, as cells need: i = 5 gives (1, 3). Cells of
            // a house that GetNode doesn't find are left out.
            const Vector2 at{float(chance() % kCells * 2), float(chance() % kCells * 2)};
            for (int i = 0; i < 9; ++i)
                if (auto* node = grid.GetNode(at + Vector2{float(i % 3 - i / 3), float(i % 3 + i / 3)}))
                    node->nodeType = NodeType::Blocked;
        }
        // Coordinates run from 0 to 400, and x starts at 0 in even lines and at 1 in odd ones, so
        // x and y are both even or both odd.
        for (int y = 0; y < kSide; ++y)
            for (int x = y % 2; x < kSide; x += 2)
            {
                NodeGrid::Node& node = *grid.GetNode({float(x), float(y)});
                node.position = {0.4f * x, 0.2f * y};
                if (node.nodeType != NodeType::Blocked) free.push_back({float(x), float(y)});
            }
        // Trips without a way are drawn again, so the loop ends when 100 have one.
        while (trips.size() < 100)
            if (const std::pair trip(free[chance() % free.size()], free[chance() % free.size()]); Walk(trip) > 0)
                trips.push_back(trip);
    }
    size_t Walk(std::pair<Vector2, Vector2> trip)
    {
        return grid
            .Search(*grid.GetNode(trip.first), *grid.GetNode(trip.second), NodeType::Grassland, [] { return false; })
            .points.size();
    }
};

void ByWalkersSearch(benchmark::State& state)
{
    Town town;
    size_t cells = 0;
    for (auto _ : state)
    {
        cells = 0;
        for (const auto& trip : town.trips) cells += town.Walk(trip);
    }
    state.counters["cells"] = double(cells);
}
BENCHMARK(ByWalkersSearch)->Unit(benchmark::kMillisecond);

void ByBoostAStar(benchmark::State& state)
{
    using Graph = boost::adjacency_list<boost::vecS, boost::vecS, boost::undirectedS>;
    // Boost's search has no other way to stop early, so the visitor throws this when the goal is
    // taken from the queue. The cost of the throw is within the measured time.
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

    Town town;
    std::unordered_map<Vector2, size_t> vertices;
    // A vertex's number is its place in `free`. `stepsLeft` relies on this when it looks up a cell
    // by its vertex.
    for (const Vector2 game : town.free) vertices.emplace(game, vertices.size());
    Graph graph(vertices.size());
    // Two of the four neighbours are enough, as edges go both ways: (4, 4) adds (5, 5) and (5, 3),
    // while its edge to (3, 3) was added from there.
    for (const Vector2 game : town.free)
        for (const Vector2 step : {Vector2{1, 1}, Vector2{1, -1}})
            if (vertices.contains(game + step)) add_edge(vertices[game], vertices[game + step], graph);

    std::vector<size_t> previous(vertices.size());
    std::vector<float> distance(vertices.size()), rank(vertices.size());
    std::vector<boost::default_color_type> colour(vertices.size());
    size_t cells = 0;
    for (auto _ : state)
    {
        cells = 0;
        for (const auto& [from, to] : town.trips)
        {
            // A step changes both x and y by one, so the larger difference is the least number of
            // steps: from (0, 0) to (6, 2) it is 6. As it doesn't overestimate, the path found is
            // a shortest one.
            const auto stepsLeft = [&](size_t vertex)
            { return std::max(std::abs(town.free[vertex].x - to.x), std::abs(town.free[vertex].y - to.y)); };
            try
            {
                boost::astar_search(graph, vertices[from], stepsLeft,
                                    boost::predecessor_map(previous.data())
                                        .distance_map(distance.data())
                                        .rank_map(rank.data())
                                        .color_map(colour.data())
                                        .weight_map(boost::static_property_map<float>(1))
                                        .visitor(StopAt{{}, vertices[to]}));
            }
            catch (const Arrived&)
            {
                // Each edge weighs 1, so the distance is the number of steps, and 6 steps touch 7
                // cells.
                cells += size_t(distance[vertices[to]]) + 1;
            }
        }
    }
    state.counters["cells"] = double(cells);
}
BENCHMARK(ByBoostAStar)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
