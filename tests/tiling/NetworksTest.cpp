/*
 * Follows what spreads from piece to piece along a network: roads that are cut or linked, channels
 * that carry water from a wheel, the list of city walls, and contamination summed over the map.
 * The tests change the grid or call the network directly, and then count the flags in the saved
 * records. Since each step builds on the state left by the one before, the order within a test
 * matters.
 */
#include "city/tiling/Networks.h"
#include "city/repair/Repairs.h"
#include "records/saves/Roads.h"
#include "save/OwnedBuildings.h"
#include "tests/tiling/MapFixture.h"

class NetworksTest : public MapFixture
{
protected:
    using enum TileUseState;

    // There must be a road on the cell, as the result of the search is used unchecked.
    WayData::Way& Road(Vector2Int cell) { return *Cells::ChangeWays().Find(Game(cell)); }
    long Cut()
    {
        return std::ranges::count_if(Cells::Ways().WayDict, [](const auto& entry) { return entry.second.isOff; });
    }
    long Wet()
    {
        return std::ranges::count_if(roles.mRacelines->mRacelines,
                                     [](const auto& entry) { return entry.second.isWater; });
    }
};

TEST_F(NetworksTest, ABuildingHasARoadWhileOneRunsAlongIt)
{
    const auto kiln = roles.mHaveHouserInfo.GetBuilding(Put(6026, {0, 0})->id);
    Put(2001, {2, 2});
    EXPECT_FALSE(kiln->isHaveWay) << "a corner is not enough";
    const GridPointPtr road = Put(2001, {2, 0});
    EXPECT_TRUE(kiln->isHaveWay);
    grid.ClearGridData(road);
    EXPECT_FALSE(kiln->isHaveWay);
}

TEST_F(NetworksTest, CuttingAndLinkingGoOverBridgesAndStrollsToo)
{
    River();
    PlaceLine(2001, {-2, 0}, {-1, 0}, 3);
    PlaceLine(2001, {2, 0}, {1, 0}, 3);
    // The cut runs through the three roads on this bank and stops at the water. The bridge then
    // links both banks and so restores them, after which the same cut takes all six.
    Road({4, 0}).Interrupt(World({4, 0}));
    EXPECT_EQ(Cut(), 3);
    Place(14003, {0, 0});
    EXPECT_EQ(Cut(), 0);
    Road({4, 0}).Interrupt(World({4, 0}));
    EXPECT_EQ(Cut(), 6);
    Road({-4, 0}).BeginSetData(false);
    EXPECT_EQ(Cut(), 0);

    std::vector<int32_t> walked;
    // From 4 to -4 there are 9 cells, bridge included. The stroll then turns round at the end of
    // the road and goes on until it has 12.
    for (const Vector2 point : Road({4, 0}).GetCantMoveWayPosition(12))
        walked.push_back(MapCommonMethod::WroldToCell(point).x);
    EXPECT_THAT(walked, testing::ElementsAre(4, 3, 2, 1, 0, -1, -2, -3, -4, -3, -2, -1));
    Put(2001, {9, 9});
    EXPECT_EQ(Road({9, 9}).GetCantMoveWayPosition(12).size(), 1u);

    std::vector<Vector2> reached;
    // The search begins on an empty cell beside the road and collects this bank only, nearest
    // first.
    WayData::Way::UpdateWay(reached, World({5, 0}));
    EXPECT_THAT(reached, testing::ElementsAre(Game({4, 0}), Game({3, 0}), Game({2, 0})));
}

TEST_F(NetworksTest, AVeryLongRoadNeedsNoDeepStack)
{
    constexpr int kLength = 100'000;
    // The roads go straight into the record, past the grid. Each lies one step from the last, so
    // the cut has to run through the whole chain.
    for (int i = 0; i < kLength; ++i) Cells::ChangeWays().AddData({Game({0, 0}) + Vector2{1, 1} * float(i)});
    Road({0, 0}).Interrupt(World({0, 0}));
    EXPECT_EQ(Cut(), kLength);
}

TEST_F(NetworksTest, ChannelsAreWetWhileTheyHangOnAWheel)
{
    const GridPointPtr wheel = Put(6080, {-1, 0});
    PlaceLine(20017, {3, 0}, {-1, 0}, 3);
    EXPECT_EQ(Wet(), 0);
    Place(20017, {0, 0});
    EXPECT_EQ(Wet(), 4);

    // A loop from (1, 0) to (3, 2). Opening it leaves both halves on the wheel.
    for (const Vector2Int cell : {Vector2Int{3, 1}, {3, 2}, {2, 2}, {1, 2}, {1, 1}}) Place(20017, cell);
    // The loop has 9 pieces in all. The first gap leaves 8 of them connected; the second, at (1,
    // 1), separates the three at j = 2, and only the four at j = 0 stay wet.
    grid.ClearGridData(At(Raceline, {3, 1}));
    EXPECT_EQ(Wet(), 8);
    const int64_t far = At(Raceline, {3, 2})->id;
    Happened();
    grid.ClearGridData(At(Raceline, {1, 1}));
    EXPECT_EQ(Wet(), 4);
    EXPECT_THAT(Happened(), testing::HasSubstr("RacelineIsWaterEvent:" + std::to_string(far) + " "));

    const int64_t first = At(Raceline, {0, 0})->id;
    grid.ClearGridData(wheel);
    Channels::UpdateClearReceline(first);
    EXPECT_EQ(Wet(), 0);

    // Something other than a wheel on the same cell must not feed the channel.
    const GridPointPtr house = Put(6001, {-1, 0});
    EXPECT_FALSE(Repairs::FloodChannels());
    grid.ClearGridData(house);
    Put(6080, {-1, 0});
    Channels::ResetData();
    EXPECT_TRUE(Repairs::FloodChannels());
    EXPECT_EQ(Wet(), 4);
}

TEST_F(NetworksTest, WallsAreListedOnceHoweverOftenTheyAreReplaced)
{
    PlaceLine(5025, {0, 0}, {1, 0}, 4);
    EXPECT_EQ(roles.mDataCityWall->mCityWalls.size(), 4u);
    Happened();
    const GridPointPtr end = At(Wall, {3, 0});
    grid.ClearGridData(end);
    // The wall is already cleared here. Both calls together may take only one off the list and
    // send only one event.
    CityWalls::Remove(*end);
    EXPECT_EQ(Happened(), "GreatWallUpdateEvent:5035:0 ");
    EXPECT_EQ(roles.mDataCityWall->mCityWalls.size(), 3u);
}

TEST_F(NetworksTest, ContaminationCountsOnlyWhatIsBelowZero)
{
    EnvironmentalData& environment = Cells::Store().ChangeEnvironment();
    environment.Remove({1, 1}, 3, false);
    EXPECT_TRUE(environment.mEnvironmentalDict.empty());
    environment.Add({1, 1}, 4, false);
    environment.Add({3, 3}, -5, false);
    // Added with true, the 9 stays out of the sum, which is -5 + 3 = -2 and so counts as 2.
    // Removing the -5 leaves 3, which is above zero and counts as nothing.
    environment.Add({3, 3}, 9, true);
    environment.Add({3, 3}, 3, false);
    EXPECT_EQ(environment.totalContaminate, 2);
    EXPECT_EQ(environment.IsAfforestValuePos(), (Vector2{3, 3}));
    environment.Remove({3, 3}, -5, false);
    EXPECT_EQ(environment.totalContaminate, 0);
    EXPECT_FALSE(environment.IsAfforestValue());
}
