/*
 * Lays roads, walls, fences, water, hills, channels and crops on an empty map and checks which
 * table row each piece turns into once its neighbours are known. Pieces are mostly placed by the
 * player's rule; changes in beauty, demolition, fire and direct retiling then make the pieces
 * around choose again. The outcome is read back from the grid by layer and cell, and in places
 * from the records and the events. Happened() hands over the events since its last call, so a bare
 * call to it empties the list before the step under test.
 */
#include "city/buildings/Placement.h"
#include "city/construction/Demolition.h"
#include "city/Crops.h"
#include "city/economy/Incidents.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/TileManager.h"
#include "engine/Random.h"
#include "tests/tiling/MapFixture.h"

#include <fmt/format.h>

struct JoinCase
{
    const char* name;
    int32_t buildId;
    // Added to the environment of each cell before the piece is laid there.
    int32_t beauty = 0;
    bool hasEnds = true; // else a piece with one neighbour is a straight one
};

class NetworkPicturesTest : public MapFixture, public testing::WithParamInterface<JoinCase>
{
};

INSTANTIATE_TEST_SUITE_P(All, NetworkPicturesTest,
                         testing::Values(JoinCase{"Track", 2001}, JoinCase{"PavedRoad", 2001, 1, false},
                                         JoinCase{"FineRoad", 2001, 2}, JoinCase{"FinestRoad", 2001, 4},
                                         JoinCase{"CityWall", 5025}, JoinCase{"Fence", 23032, 0, false},
                                         JoinCase{"PalaceWall", 23080, 0, false}),
                         [](const auto& info) { return info.param.name; });

/// Patterns, lists, rows and pictures all have to agree for this. A picture is named by the sides where it goes on.
TEST_P(NetworkPicturesTest, EachPieceReachesItsNeighboursAndNoFurther)
{
    // The string index is j and the character index is i, so j grows downwards here. The plan
    // holds the four corners, crossings, ends and straight pieces in both directions, and two of
    // the four forks.
    const std::string_view plan[] = {"...#.....", //
                                     "...#.....", //
                                     "#######..", //
                                     "#..#..#..", //
                                     "#..#..#..", //
                                     "#########", //
                                     "#..#..#..", //
                                     "#..#..#..", //
                                     "#######.."};
    std::vector<Vector2Int> cells;
    for (int j = 0; j < 9; ++j)
        for (int i = 0; i < 9; ++i)
            if (plan[j][i] == '#') cells.push_back({i, j});
    for (const Vector2Int cell : cells)
    {
        Cells::Store().ChangeEnvironment().AddBeautifyLv(Game(cell), GetParam().beauty);
        ASSERT_TRUE(Place(GetParam().buildId, cell));
    }

    const TileUseState layer = Cells::LayerOf(*Cells::RowOf(GetParam().buildId));
    const auto expectAllFit = [&]
    {
        for (const Vector2Int cell : cells)
        {
            int sides = 0;
            // The steps are worth 1, 2, 4 and 8 in this order. A straight piece along i has 2 + 4
            // = 6, one along j has 1 + 8 = 9, and a crossing has 15.
            for (int bit = 1; const Vector2Int step : {Vector2Int{0, 1}, {1, 0}, {-1, 0}, {0, -1}})
            {
                sides |= At(layer, cell + step) ? bit : 0;
                bit *= 2;
            }
            if (GetParam().beauty > 0 && sides == 0) continue; // a small square
            // Without end pieces, one neighbour along i gives 6. One along j gives 9, and so does
            // standing alone.
            if (!GetParam().hasEnds && std::popcount(unsigned(sides)) < 2) sides = sides & 6 ? 6 : 9;
            const buildingProperty& row = RowAt(layer, cell);
            // Pavements, which have no kerb, lack one of the forks and use a crossing for another.
            if (GetParam().beauty == 1 && (sides == 11 || sides == 7)) continue;
            // The dash belongs to the comparison: without it a picture for 11 would also pass for
            // 1.
            EXPECT_THAT(PictureAt(fmt::format("UI2/Scene/{}/{}", row.type, row.model)),
                        testing::EndsWith(fmt::format("-{}", sides)))
                << cell.x << " " << cell.y;
            // Garden pieces must keep the the_same value of the row that was placed, whatever
            // shape they take. For other types this compares 0 with 0.
            EXPECT_EQ(row.type == BuildingType::Garden ? row.the_same : 0,
                      row.type == BuildingType::Garden ? Cells::RowOf(GetParam().buildId)->the_same : 0);
        }
    };
    expectAllFit();
    // Tearing these out gives the two forks that the plan lacks, at (3, 2) and (6, 5), and leaves
    // (3, 0) and (8, 5) alone. The neighbours must have changed their pictures by themselves, as
    // nothing here asks them to.
    for (const Vector2Int torn : {Vector2Int{3, 1}, {0, 3}, {7, 5}})
    {
        Demolition::ConfirmClear(*At(layer, torn));
        std::erase(cells, torn);
    }
    expectAllFit();
}

class JoiningTest : public MapFixture
{
protected:
    using enum TileUseState;

    /// A column of the rows on a line of cells.
    std::vector<int> Along(TileUseState layer, int buildingProperty::* column, Vector2Int from, Vector2Int step,
                           int count)
    {
        std::vector<int> values;
        for (; count > 0; --count, from = from + step) values.push_back(RowAt(layer, from).*column);
        return values;
    }
    static constexpr auto kChild = &buildingProperty::child_type, kBrothers = &buildingProperty::brothers_type;
};

TEST_F(JoiningTest, ARoadKeepsItsIdAndFollowsItsNeighboursAndTheBeautyOfItsCell)
{
    Place(2001, {0, 0});
    // Kept to show that a change of shape alters the id inside this same point and doesn't put
    // another point in its place.
    const GridPointPtr first = At(Way, {0, 0});
    EXPECT_FALSE(Allows(2001, {0, 0}));
    Happened();
    Place(2001, {1, 0});
    EXPECT_EQ(At(Way, {0, 0}), first);
    EXPECT_EQ(first->buidlId, 2006);
    EXPECT_THAT(Happened(), testing::HasSubstr(fmt::format("SceneWayEvent:{} ", first->id)));

    // Beauty alone is enough to change the piece, with nothing placed or removed. Taking it away
    // again and clearing the neighbour leads back to 2001, both in the grid and in the record of
    // the road.
    Cells::Store().ChangeEnvironment().AddBeautifyLv(Game({0, 0}), 2);
    EXPECT_EQ(first->buidlId, 2093);
    Cells::Store().ChangeEnvironment().MinusBeautifyLv(Game({0, 0}), 2);
    grid.ClearGridData(At(Way, {1, 0}));
    EXPECT_EQ(first->buidlId, 2001);
    EXPECT_EQ(Cells::Ways().Find(Game({0, 0}))->buildId, 2001);
}

TEST_F(JoiningTest, AChannelEndsWhereItWasFilled)
{
    PlaceLine(20001, {0, 0}, {1, 0}, 5);
    // A channel laid with two pieces from the start is the model for what is left of the longer
    // one after its piece at i = 2 is gone.
    PlaceLine(20001, {0, 4}, {1, 0}, 2);
    Demolition::ConfirmClear(*At(Raceline, {2, 0}));
    EXPECT_EQ(Along(Raceline, kBrothers, {0, 0}, {1, 0}, 2), Along(Raceline, kBrothers, {0, 4}, {1, 0}, 2));
}

TEST_F(JoiningTest, TheFinestRoadsGiveWayToThePlayersSwitch)
{
    for (const Vector2Int cell : {Vector2Int{0, 0}, {0, 1}, {1, 1}, {-1, -1}}) Put(2001, cell); // LeftTop, Top, Down
    for (const bool isSwitchedOn : {false, true})
    {
        // The switch has to be set before the beauty is added, because the addition is what makes
        // the road choose its piece again.
        Placement::IsBeautify = isSwitchedOn;
        Cells::Store().ChangeEnvironment().AddBeautifyLv(Game({0, 0}), 4);
        EXPECT_EQ(RowAt(Way, {0, 0}).brothers_type, isSwitchedOn ? 3 : 4);
    }
}

TEST_F(JoiningTest, APavedSquareComesToRest)
{
    for (const Vector2 cell : MapCommonMethod::GetCells(6, 6, {}))
    {
        Cells::Store().ChangeEnvironment().AddBeautifyLv(Cells::GameOf(cell), 1);
        grid.CreateBuild(2001, cell);
    }
    const auto lookAgain = []
    {
        for (auto& [game, way] : Cells::ChangeWays().WayDict) way.IsMeetChangeTile(true);
    };
    // The first pass lets the square settle, and its events are dropped. Two pieces that kept
    // changing each other would go on sending events in the ten passes that follow.
    lookAgain();
    Happened();
    for (int i = 0; i < 10; ++i) lookAgain();
    EXPECT_EQ(Happened(), "");
}

TEST_F(JoiningTest, ALakeHasBanksCornersAndIsDeepFarFromThem)
{
    // Water is laid from -2 to 2 both ways, and the banks appear by themselves one cell further
    // out, at -3 and 3. In child_type 1 is open water, 6, 9, 8 and 7 are the four banks, and 4, 2,
    // 3 and 5 the corners. In brothers_type the water next to a bank has 1 and the deep water 0.
    for (int i = -2; i <= 2; ++i) PlaceLine(9001, {i, -2}, {0, 1}, 5);
    EXPECT_THAT(Along(Rivers, kChild, {-3, 3}, {1, 0}, 7), testing::ElementsAre(4, 6, 6, 6, 6, 6, 2));
    EXPECT_THAT(Along(Rivers, kChild, {-3, 0}, {1, 0}, 7), testing::ElementsAre(8, 1, 1, 1, 1, 1, 7));
    EXPECT_THAT(Along(Rivers, kChild, {-3, -3}, {1, 0}, 7), testing::ElementsAre(3, 9, 9, 9, 9, 9, 5));
    EXPECT_THAT(Along(Rivers, kBrothers, {-2, 0}, {1, 0}, 5), testing::ElementsAre(1, 0, 0, 0, 1));

    // An arm makes inner corners, and the bank beside them stays a bank.
    Place(9001, {-4, 0});
    // Read from j = 2 down to -2. The bank cell at j = 0 lies between lake and arm and has become
    // water (1), with the inner corners 12 and 11 on either side of it.
    EXPECT_THAT(Along(Rivers, kChild, {-3, 2}, {0, -1}, 5), testing::ElementsAre(8, 12, 1, 11, 8));
}

TEST_F(JoiningTest, BrushesJoinWhatLiesThereAndAreKeptOffOtherThings)
{
    for (const auto& [buildId, layer, j] : {std::tuple(8001, Loessland, 0), std::tuple(10001, Hill, 10)})
    {
        // A brush also covers the cells around its own. Laid at i = 0 and 2, the two share the
        // cell at 1, which turns from rim into inside, and the rim ends up at -1 and 3.
        PlaceLine(buildId, {0, j}, {2, 0}, 2);
        EXPECT_THAT(Along(layer, kChild, {-1, j}, {1, 0}, 5), testing::ElementsAre(8, 1, 1, 1, 7)) << buildId;
        EXPECT_THAT(Along(layer, kChild, {-1, j - 1}, {1, 0}, 5), testing::ElementsAre(3, 9, 9, 9, 5)) << buildId;
        // The brush at (4, j) would reach this road with its corner only, and that is enough to
        // refuse it.
        Put(2001, {5, j + 1});
        EXPECT_FALSE(Allows(buildId, {4, j}));
    }
}

TEST_F(JoiningTest, ChannelsAndRiceTakeTheirShapes)
{
    PlaceLine(20017, {9, 9}, {0, 1}, 3);
    EXPECT_THAT(Along(Raceline, kBrothers, {9, 9}, {0, 1}, 3), testing::ElementsAre(11, 2, 9));

    EXPECT_FALSE(Allows(15017, {3, 0})) << "there is no farm";
    const GridPointPtr farm = Put(6018, {0, 0});
    PlaceLine(15017, {2, -1}, {0, 1}, 3);
    // The second line changes the first from a single row of plots into one side of a field two
    // wide, so the shapes are read only after it.
    PlaceLine(15017, {3, -1}, {0, 1}, 3);
    EXPECT_THAT(Along(Crop, kBrothers, {2, -1}, {0, 1}, 3), testing::ElementsAre(25, 31, 22));
    // All the replacing has left each plot listed once.
    EXPECT_THAT(
        Cells::Store().mDataCrop.mCrops.at(9),
        testing::AllOf(testing::SizeIs(6), testing::Each(testing::Field(&CropData::CropInfo::parent_id, farm->id))));
}

TEST_F(JoiningTest, APieceThatChangesItsShapeIsNeitherCountedNorSownAgain)
{
    Put(6018, {0, 0});
    // Each kind gets a line of its own, as j goes up with every pass. Placing the second piece
    // reshapes the first, so counting replacements as new pieces would give more than 2 events.
    for (int j = 0; const auto& [buildId, task] : {std::pair(15017, "PlantCropTask"),
                                                   {20017, "BuildRacelineCountTask"},
                                                   {5025, "BuildBuildingsCountTask2"},
                                                   {23032, "BuildCourtyardTask"}})
    {
        Happened();
        PlaceLine(buildId, {3, j++}, {1, 0}, 2);
        const std::string events = Happened();
        int count = 0;
        for (size_t at = 0; (at = events.find(task, at)) != events.npos; ++at) ++count;
        EXPECT_EQ(count, 2) << task;
    }

    // A stage other than the first, so that sowing again would show. With (4, 0) cleared, the plot
    // at (3, 0) becomes the lone piece 15018, and the stage must still be 4 afterwards.
    Crops::Instance().OfKind(FieldKind::Rice)->index = 4;
    grid.ClearGridData(At(Crop, {4, 0}));
    AutoTiler::RetileAround(Crop, World({4, 0}), {});
    EXPECT_EQ(RowAt(Crop, {3, 0}).ID32(), 15018);
    EXPECT_EQ(Crops::Instance().OfKind(FieldKind::Rice)->index, 4);
}

TEST_F(JoiningTest, AGardenWallBecomesAGateOverARoadAndJoinsOnlyItsLike)
{
    // One road runs along i and the other along j, so the same fence becomes gate 32 over the
    // first and gate 33 over the second.
    PlaceLine(2001, {-1, 0}, {1, 0}, 3);
    PlaceLine(2001, {5, -1}, {0, 1}, 3);
    Place(23032, {0, 0});
    Place(23032, {5, 0});
    EXPECT_EQ(RowAt(Build, {0, 0}).brothers_type, 32);
    EXPECT_EQ(RowAt(Build, {5, 0}).brothers_type, 33);

    Put(23001, {1, 5}); // a tree of the same layer
    // Beside the tree the fence stays 21, the piece it has when alone. A join along i would have
    // made it 22, as 23048 on its other side then does.
    Place(23032, {0, 5});
    EXPECT_EQ(RowAt(Build, {0, 5}).brothers_type, 21);
    Place(23048, {-1, 5});
    EXPECT_EQ(RowAt(Build, {0, 5}).brothers_type, 22);
}

TEST_F(JoiningTest, GravelRoadsFollowTheirOwnListsWhereThereAreAny)
{
    TileManager::Instance().MiddleRankWayTileIndexs[TileNeighbour::Numble1] = {29};
    Cells::Store().ChangeEnvironment().AddBeautifyLv(Game({0, 0}), 1);
    // The id is written straight into the point, and the retiling after it makes the road choose
    // its piece from there.
    Put(2001, {0, 0})->buidlId = 2019;
    AutoTiler::RetileAround(Way, World({0, 0}), {});
    EXPECT_EQ(RowAt(Way, {0, 0}).child_type, 21);
}

TEST_F(JoiningTest, ListsThatDisagreeWithTheTableLoseNoPieceAndDoNotHangTheGame)
{
    // An empty list, a number that the table lacks, and a list that names the same piece for each
    // set of neighbours. In all three cases the three walls must stand, as model 25.
    for (const std::vector<int32_t>& list : {std::vector<int32_t>{}, {999}, {25}})
    {
        for (auto& [piece, places] : TileManager::Instance().WallTileIndexs) places = list;
        // The lines lie at j = 0, 9 and 5, so that the walls of one case don't join those of
        // another.
        const Vector2Int from{0, list.empty() ? 0 : list[0] % 10};
        LogLines log;
        PlaceLine(5025, from, {1, 0}, 3);
        EXPECT_THAT(Along(Wall, &buildingProperty::model, from, {1, 0}, 3), testing::Each(25));
        if (!list.empty())
            EXPECT_THAT(log.Take(), testing::HasSubstr(list[0] == 25 ? "doesn't end" : "no row number 999"));
    }
}

TEST_F(JoiningTest, FieldsBesideAFarmThatBurntDownJoinAnewAsAfterADemolition)
{
    int32_t left[2] = {};
    for (const bool burns : {false, true})
    {
        // The two passes are 40 cells apart, so that their fields can't join.
        const int32_t j = burns ? 20 : -20;
        const GridPointPtr farm = Put(6018, {0, j});
        PlaceLine(15017, {3, j}, {1, 0}, 3);
        const auto own = roles.mHaveHouserInfo.mCrops->Get(farm->id);
        // HaveCrops lists the farm's plots, and the last of the three laid is the one at i = 5.
        // Off the list, it outlives the farm while the plots at 3 and 4 go with it.
        own->HaveCrops.pop_back(); // another farm's, which stays
        own->isNeedTower = false;
        own->isHaveFire = true;
        burns ? void(Incidents::Collapse(farm->id, Disaster::Fire)) : Demolition::ConfirmClear(*farm);
        ASSERT_FALSE(At(Crop, {4, j}));
        // The remaining plot has lost its neighbour in both passes, so it must end as the same
        // row.
        left[burns] = RowAt(Crop, {5, j}).ID32();
    }
    EXPECT_EQ(left[0], left[1]);
}
