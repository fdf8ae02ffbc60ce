// A frame of a siege with 2,000 soldiers against one with 200; and 200 requests for paths across its field, by its own
// search and by Boost.Graph's A*.
#include "app/Driver.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/SiegeRecord.h"
#include "city/entities/AddEntityManager.h"
#include "engine/Log.h"
#include "engine/Random.h"

#include <boost/graph/adjacency_list.hpp>
#include <boost/graph/astar_search.hpp>
#include <cstdio>
#include <ctime>

namespace
{
using Trip = std::pair<Vector2Int, Vector2Int>;

// Time that the process spends asleep or waiting isn't in the result, and if work uses several
// threads, their times add up.
template <class Work>
double Milliseconds(Work work)
{
    const std::clock_t start = std::clock(); // of the processor, so that other programs don't count
    work();
    return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
}

// Draws the two coordinates separately. Around {-5, -2.5} x lies between -7 and -3, around {7, 3}
// between 5 and 9, so the two groups never overlap and every trip leads from one side to the
// other.
Vector2 Around(Vector2 centre) { return centre + Vector2{Random::Range(-2.0f, 2.0f), Random::Range(-1.5f, 1.5f)}; }
Vector2 BeforeTheWall() { return Around({-5, -2.5f}); }
Vector2 BehindTheWall() { return Around({7, 3}); }

/// The mean of thirty seconds in which they meet and fight. Nobody falls, so that they stay as many.
double FrameWith(Driver& driver, int soldiers)
{
    constexpr int frames = 900;
    EntityManager& entities = AddEntityManager::entityManager;
    // Removes the soldiers of the call before. Otherwise the 200 would still fight among the
    // 2,000.
    entities.Each<>(With<Ecs::InitiativeActtcter>(), AddEntityManager::DestroyEntity);
    for (int i = 0; i < soldiers; ++i)
    {
        const bool attacks = i % 2 == 0;
        // The kinds 1, 2 and 3 take turns while the sides alternate. Attackers get 1, 3, 2 and
        // defenders 2, 1, 3, so six soldiers in a row give both sides the same mixture.
        const AnimatoinEnum figure{i % 3 + 1};
        const Entity soldier = AddEntityManager::LoadSoldierEntity(
            BattleManager::GetSoldierKind(figure), figure, attacks ? BeforeTheWall() : BehindTheWall(),
            AnimatoinDirEnum::Up, attacks ? 1 : 2, attacks ? 2 : 1, 101, 0);
        entities.Get<Ecs::Unit>(soldier).HP = 1e9f;
    }
    // Only the steps are timed, not the making of the soldiers. The division is right as long as
    // the driver makes 30 frames of a second.
    return Milliseconds([&] { driver.Step(frames / 30.0f); }) / frames;
}

// Builds the graph and its arrays before the clock starts, so only the searches count. The lengths
// of the paths are added to cells, which the caller sets to 0.
double ByBoost(Grid<GridNode>& grid, const std::vector<Trip>& trips, size_t& cells)
{
    using Graph = boost::adjacency_list<boost::vecS, boost::vecS, boost::directedS, boost::no_property,
                                        boost::property<boost::edge_weight_t, int>>;
    // Visitor and exception in one. The search of Boost would go on through whatever it can reach,
    // and throwing is the way to leave it early.
    struct StopAt : boost::default_astar_visitor
    {
        size_t goal;
        // Called when a vertex is taken from the queue, not when it is first seen. Stopping at
        // first sight could give a path that a cheaper one would still replace.
        void examine_vertex(size_t vertex, const Graph&) const
        {
            if (vertex == goal) throw *this;
        }
    };
    const int width = grid.GetWidth(), count = width * grid.GetHeight();
    // Cells are numbered row by row. With a width of 100, cell (3, 2) is vertex 203, and cellOf
    // gets back 203 % 100 = 3 and 203 / 100 = 2.
    const auto vertexOf = [&](Vector2Int cell) { return size_t(cell.x + cell.y * width); };
    const auto cellOf = [&](size_t vertex) { return Vector2Int{int(vertex) % width, int(vertex) / width}; };
    Graph graph(count);
    // Only the cell that a step enters must be walkable. A blocked cell keeps its edges outwards,
    // but none leads into it, so they matter only to a trip that starts there.
    for (int vertex = 0; vertex < count; ++vertex)
        for (const Vector2Int step : {Vector2Int{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}})
            if (const GridNode* next = grid.GetGridObject(cellOf(vertex) + step); next && next->IsWalkable())
                add_edge(vertex, vertexOf(cellOf(vertex) + step), PathSearch::CalculateDistanceCost({}, step), graph);

    // Shared by the searches without clearing, as astar_search sets them anew for all vertices at
    // its start.
    std::vector<size_t> previous(count);
    std::vector<int> distance(count), rank(count);
    std::vector<boost::default_color_type> colour(count);
    const auto search = [&](const Trip& trip)
    {
        const auto estimate = [&](size_t vertex)
        { return PathSearch::CalculateDistanceCost(cellOf(vertex), trip.second); };
        try
        {
            boost::astar_search(graph, vertexOf(trip.first), estimate,
                                boost::predecessor_map(previous.data())
                                    .distance_map(distance.data())
                                    .rank_map(rank.data())
                                    .color_map(colour.data())
                                    .visitor(StopAt{{}, vertexOf(trip.second)}));
        }
        catch (const StopAt& arrived)
        {
            // Walks back from the goal to the start, which is its own predecessor. The count goes
            // up before the comparison, so both ends are in it: a path A, B, C gives 3. If the
            // goal can't be reached, nothing is thrown and nothing added.
            for (size_t at = arrived.goal; ++cells, previous[at] != at;) at = previous[at];
        }
    };
    return Milliseconds([&] { std::ranges::for_each(trips, search); });
}

void MeasurePaths()
{
    Grid<GridNode>& grid = *PathfindingGridSetup::FindGrid();
    std::vector<Trip> trips(200);
    // Drawn once, so that both searches get the same trips.
    for (Trip& trip : trips) trip = {grid.CellOf(BeforeTheWall()), grid.CellOf(BehindTheWall())};
    size_t ownCells = 0, boostCells = 0;
    const auto search = [&](const Trip& trip)
    { ownCells += PathfindingGridSetup::Instance().FindPath(trip.first, trip.second).size(); };
    const double own = Milliseconds([&] { std::ranges::for_each(trips, search); });
    const double boost = ByBoost(grid, trips, boostCells);
    // A last number below 1 means that the game's own search is faster. The counts of cells show
    // whether both found paths of similar length.
    std::printf("200 paths through the gate: %.1f ms (%zu cells), by Boost.Graph %.1f ms (%zu cells): %.2f times\n",
                own, ownCells, boost, boostCells, own / boost);
}
} // namespace

int main()
{
    Log::Enable(false);
    Driver driver;
    driver.EnterCity();
    SiegeRecord::Prepare(BattleType::Offensive, 111);
    SiegeRecord::Begin(1, INT32_MAX, INT32_MAX);
    driver.WaitFor("PlaceInSoldierPanel");

    driver.Step(30); // what the field loads at first isn't measured
    // Measured from left to right, and each call clears the field for itself.
    const double none = FrameWith(driver, 0), few = FrameWith(driver, 200), many = FrameWith(driver, 2000);
    std::printf("a frame: %.3f ms without soldiers, %.3f ms with 200, %.3f ms with 2,000\n", none, few, many);
    // Example: with 1 ms empty, 2 ms for 200 and 12 ms for 2,000, the first ratio is 6 and the
    // second, for the soldiers alone, 11.
    std::printf("2,000 against 200: %.1f times; %.1f times without the empty frame\n", many / few,
                (many - none) / (few - none));
    MeasurePaths();
}
