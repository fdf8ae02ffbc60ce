/*
 * Checks the search for paths over the map's nodes, the queue it can draw on, and walkers on a
 * graph of fixed points. A request for a path is only noted down; its answer comes through a
 * callback during a later step, so the tests ask, step once and look. Lengths count the first and
 * the last cell, and an empty path means that there is no way.
 */
#include "city/paths/ZPathPoint.h"
#include "tests/tiling/MapFixture.h"

class PathsTest : public MapFixture
{
protected:
    using enum NodeType;

    // The callback writes to a local variable, so the answer has to come within this one step;
    // without it value() throws. The length of the frame is passed on because a search gives up in
    // one that is too long.
    std::vector<Vector2> Path(Vector2Int from, Vector2Int to, NodeType walker, double frame = 0.02)
    {
        std::optional<std::vector<Vector2>> answer;
        paths.FindPath(World(from), World(to), walker, [&](const std::vector<Vector2>& path) { answer = path; });
        Step(frame);
        return answer.value();
    }
};

TEST_F(PathsTest, EachWalkerKeepsToHisGroundWhetherItWasPlacedOrLoaded)
{
    // Each brush covers one cell on either side, so steps of 2 leave no gap in the river, and the
    // bridge is the only crossing.
    for (int j = -60; j <= 60; j += 2) Place(9001, {0, j}); // from edge to edge
    Place(14003, {0, 0});
    PlaceLine(2001, {2, 0}, {1, 0}, 2);
    PlaceLine(2001, {-2, 0}, {-1, 0}, 2);
    Put(35046, {6, 0}); // iron
    Put(6001, {10, 0});
    for (const bool isLoaded : {false, true})
    {
        SCOPED_TRACE(isLoaded);
        // Builds the nodes anew from what stands on the grid. Nearly all answers must equal those
        // reached by placing one thing after another.
        if (isLoaded) paths.InitMap();
        const std::vector<Vector2> over = Path({-3, 0}, {3, 0}, Way);
        // The cells from -3 to 3, with index 3 in the middle of the bridge.
        ASSERT_EQ(over.size(), 7u);
        EXPECT_NEAR(over[3].y, World({0, 0}).y + 0.28f, 1e-4f) << "on the deck";
        EXPECT_EQ(Path({3, 0}, {4, 0}, Way).size(), 0u);
        // Straight across would be 5 cells, so more than 12 shows the detour to j = 0. The next
        // walker may not use the bridge and gets nowhere.
        EXPECT_GT(Path({-2, 5}, {2, 5}, Grassland).size(), 12u) << "by the bridge";
        EXPECT_EQ(Path({-2, 5}, {2, 5}, Crop).size(), 0u);
        EXPECT_EQ(Path({0, -3}, {0, 3}, Water).size(), 7u) << "under it";
        EXPECT_EQ(Path({3, 0}, {6, 0}, Iron).size(), 4u);
        EXPECT_EQ(Path({3, 0}, {6, 0}, Grassland).size(), 0u);
        EXPECT_EQ(Path({10, 0}, {12, 0}, Grassland).size(), isLoaded ? 0u : 3u) << "who was built over may leave";
        EXPECT_EQ(Path({3, 0}, {3, 0}, Way).size(), 0u);
    }

    grid.ClearGridData(At(TileUseState::Build, {10, 0}));
    EXPECT_EQ(Path({8, 0}, {11, 0}, Grassland).size(), 4u);
    grid.ClearGridData(At(TileUseState::Bridge, {0, 0}));
    EXPECT_EQ(Path({-3, 0}, {3, 0}, Grassland).size(), 0u) << "the river is still there";
    // With the bridge gone, the height that it gave to this cell must be gone too.
    EXPECT_NEAR(Path({0, -1}, {0, 1}, Water).at(1).y, World({0, 0}).y, 1e-4f);
}

TEST_F(PathsTest, ABridgeCarriesWhateverChangesUnderIt)
{
    MapFixture::River();
    Place(14003, {0, 0});
    Put(35097, {0, 0}); // fish
    PlaceLine(20017, {4, 1}, {0, -1}, 2);
    ASSERT_TRUE(Place(14001, {4, 0}));
    // This replaces the piece under the second bridge, which must not cost the bridge its passage.
    Place(20017, {4, -1}); // the end of the channel becomes a straight piece
    for (const int i : {-2, 2, 3, 5}) Place(2001, {i, 0});
    // From -2 to 5 there are 8 cells: four with roads, three on the long bridge and one on the
    // short one.
    EXPECT_EQ(Path({-2, 0}, {5, 0}, Way).size(), 8u);
    paths.InitMap();
    EXPECT_EQ(Path({-2, 0}, {5, 0}, Way).size(), 8u) << "after loading";
}

TEST_F(PathsTest, ABuildingMayReachOverTheEdgeOfTheMap)
{
    // The building stands so close to the corner that part of it has no nodes. Those cells are
    // passed over both when it is put up and when it is cleared.
    const GridPointPtr palace = grid.CreatBuildData(6078, Cells::WorldOf({2, 2}));
    EXPECT_EQ(paths.GetNode({0, 0})->nodeType, Blocked);
    grid.ClearGridData(palace);
    EXPECT_EQ(paths.GetNode({0, 0})->nodeType, Grassland);
}

TEST_F(PathsTest, RequestsAreAnsweredInTurnWhateverBecomesOfOne)
{
    std::string answers;
    const auto ask = [&](Vector2Int from, Vector2Int to)
    {
        paths.FindPath(World(from), World(to), Grassland,
                       [&](const std::vector<Vector2>& path)
                       {
                           answers += std::to_string(path.size());
                           // Only the path of two points throws, which is the second request.
                           // Those behind it must still be answered.
                           if (path.size() == 2) throw std::runtime_error("the walker has gone");
                       });
    };
    // Four requests bring three answers: a start outside the map gets none, while a goal outside
    // gets an empty path.
    ask({999, 0}, {0, 0});
    ask({0, 0}, {1, 0});
    ask({0, 0}, {999, 0});
    ask({0, 0}, {2, 0});
    EXPECT_EQ(answers, "");
    Step();
    EXPECT_EQ(answers, "20");
    Step();
    EXPECT_EQ(answers, "203");

    LogLines log;
    // The same route had 3 points a moment ago. In a frame of a quarter of a second it's given up,
    // with an empty path and a line in the log.
    EXPECT_EQ(Path({0, 0}, {2, 0}, Grassland, 0.25).size(), 0u);
    EXPECT_THAT(log.Take(), testing::HasSubstr("超时寻路3 endNode=(0.8, 0.6, 0.0)"));
}

TEST(PriorityQueueTest, EqualItemsLeaveInAFixedOrder)
{
    struct Item
    {
        int key;
        char name;
        // Compares the keys alone, so the names show in which order equal items leave: b before d,
        // and e before f.
        bool operator<(const Item& other) const { return key < other.key; }
    };
    PriorityQueue<Item> queue;
    for (const Item item : {Item{5, 'a'}, {1, 'b'}, {4, 'c'}, {1, 'd'}, {3, 'e'}, {3, 'f'}}) queue.Enqueue(item);
    std::string order;
    while (queue.Count() > 0) order += queue.Dequeue().name;
    EXPECT_EQ(order, "bdefca");
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
}

TEST(WayPointsTest, AWalkerTurnsBackAtTheEndOfTheShortestRoute)
{
    ZPathPoint graph;
    for (const float x : {0.0f, 1.0f, 2.0f, 7.0f, 8.0f, 9.0f}) graph.RegPoint({x, 0});
    // Two routes lead from 0 to 2: a long one over 3 and 4, and the short one over 1. Point 5 is
    // connected to nothing, and point 1 also to itself.
    for (const auto& [one, other] : {std::pair(0, 3), {3, 4}, {4, 2}, {0, 1}, {1, 2}, {1, 1}})
        graph.Connect(one, other);
    // Halfway between points 0 and 1, the lower number wins.
    EXPECT_EQ(graph.GetIdByPos({0.5f, 0}), 0);

    PathControl walker = graph.GetPathControl(Vector3{-1, 0}, Vector3{2.2f, 0});
    walker.type = PathControl::PT_Back;
    std::string told;
    walker.CallBack = [&](int32_t isEnd) { told += std::to_string(isEnd); };
    // Reaching a point shows the point itself and carries the rest over. After 1.22 the walker is
    // shown at 1 with 0.22 left, and the next step takes it to 1.83. From 2 it has 0.44 left, and
    // 0.44 + 0.61 brings it back to 1. The callback gets 1 at the end of the route and 0 at the
    // other points.
    for (const float x : {0.6f, 1.0f, 1.8f, 2.0f, 1.0f}) EXPECT_NEAR(walker.MovePostion(0.61f).x, x, 0.04f);
    EXPECT_EQ(told, "010");

    EXPECT_EQ(graph.GetPathControl(1, 1).MovePostion(5).x, 1);
    EXPECT_EQ(graph.GetPathControl(0, 5).MovePostion(5), Vector3()) << "no route";
    EXPECT_THROW(graph.FindWay(0, 6), std::out_of_range);
}
