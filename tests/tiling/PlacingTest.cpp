/*
 * Checks where the player may put things, which row then stands there, and how its object looks.
 * Allows asks the rule without building, Place asks and builds, and Put builds without asking,
 * which serves to set the scene. A refusal is mostly paired with a case that differs in one
 * respect and is allowed, so that the reason for it is certain. Where looks matter, the object is
 * made by hand from the grid point, since nothing is in view.
 */
#include "city/Crops.h"
#include "city/models/BuildingModel.h"
#include "city/paths/ZPathPoint.h"
#include "city/tiling/pieces/CropType.h"
#include "city/tiling/pieces/GateTile.h"
#include "city/tiling/WaterSide.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "tests/tiling/MapFixture.h"

class PlacingTest : public MapFixture
{
protected:
    using enum TileUseState;

    /// Its object, as when it comes into view.
    CityObject& Show(const GridPointPtr& point)
    {
        CityObject& object = Models::Make(*BuildingRow(*point), nullptr);
        object.Object().SetPosition(point->world);
        object.id = point->id;
        object.Init();
        return object;
    }
};

TEST_F(PlacingTest, ABuildingOfANewKindShowsWhatBefallsIt)
{
    // A copy, so that the odd type doesn't get into the shared table.
    buildingProperty row = buildingAsset::Instance().GetProperty(6017);
    row.child_type = 99;
    EXPECT_TRUE(Models::Make(row, nullptr).Object().Get<BuildingModel>());
}

TEST_F(PlacingTest, AWallIsOneCellThick)
{
    Place(5025, {0, 1});
    Place(5025, {1, 0});
    // Three walls round a corner are allowed. With (1, 1) filled as well, the fourth would close a
    // block of two by two.
    EXPECT_TRUE(Allows(5025, {0, 0}));
    Place(5025, {1, 1});
    EXPECT_FALSE(Allows(5025, {0, 0}));
    EXPECT_FALSE(Allows(5025, {1, 1}));
}

TEST_F(PlacingTest, AGateStandsAcrossARoadAndItsSoldiersWalkTheWallsBesideIt)
{
    EXPECT_FALSE(Allows(5001, {0, 0}));
    PlaceLine(2001, {0, -2}, {0, 1}, 5);
    EXPECT_FALSE(Allows(5002, {0, 0})) << "the other way round";
    // The tree is off the road but under the gate, which reaches one cell to each side.
    const GridPointPtr tree = Put(23001, {1, 1});
    EXPECT_FALSE(Allows(5001, {0, 0}));
    grid.ClearGridData(tree);
    ASSERT_TRUE(Place(5001, {0, 0}));
    EXPECT_FALSE(Allows(5001, {0, 0}));
    // The gate fills the cells from -1 to 1, so the walls begin right beside it: 15 on one side
    // and 2 on the other.
    PlaceLine(5025, {2, 0}, {1, 0}, 15);
    PlaceLine(5025, {-2, 0}, {-1, 0}, 2);

    const GridPointPtr gate = At(Wall, {0, 0});
    GateTile& rule = *Show(gate).Object().Get<GateTile>();
    EXPECT_FALSE(rule.LoadSoldierMovePath(gate->id)) << "outside the city";
    // The path is made only within the city, so this has to be set before the second call.
    ZLoadSceneManager::Instance().mCurGameProgress = GP_City;
    const ZPathPoint& walk = *rule.LoadSoldierMovePath(gate->id);
    ASSERT_EQ(walk.pathData.size(), 3u + 2 + 11) << "11 cells are less than 5 units";
    // The route takes in every point of the walk, and x rising throughout shows that it doesn't
    // double back.
    const std::vector<Vector2> route = walk.FindWayPoints(3, 15); // from end to end
    ASSERT_EQ(route.size(), walk.pathData.size());
    EXPECT_TRUE(std::ranges::is_sorted(route, {}, &Vector2::x));
    // The eleventh wall from i = 2 on is at 12, and each cell along i adds 0.2 to the height.
    EXPECT_NEAR(route.back().y, 12 * 0.2f + 0.45f, 1e-4f);
}

TEST_F(PlacingTest, ATowerIsJoinedByTheWallAndShowsButtressesElsewhere)
{
    // This cell touches the side of the tower near its lower corner. There the wall takes the
    // place of buttress 3, while the other five stay visible.
    Place(5025, {-2, -1});
    ASSERT_TRUE(Place(5004, {0, 0}));
    const SceneObject& tower = Show(At(Wall, {0, 0})).Object();
    for (const std::string stub : {"3", "4", "5", "6", "7", "8"})
        EXPECT_EQ(tower.Find(stub)->IsActiveSelf(), stub != "3") << stub;
    EXPECT_EQ(RowAt(Wall, {-2, -1}).child_type, static_cast<int>(TileNeighbour::DownAngle));
}

TEST_F(PlacingTest, BridgesReachFromBankToBankOrCrossAChannel)
{
    // With its banks the river is 3 cells wide, which only 14003 of the three lengths tried here
    // fits.
    River();
    EXPECT_FALSE(Allows(14002, {0, 0})) << "too short";
    EXPECT_FALSE(Allows(14004, {0, 0})) << "too long";
    EXPECT_FALSE(Allows(14010, {1, 0})) << "along the bank";
    EXPECT_TRUE(Place(14003, {0, 0}));
    EXPECT_FALSE(Allows(14003, {0, 1})) << "next to the first";
    EXPECT_TRUE(Allows(14003, {0, 2}));
    grid.ClearGridData(At(Bridge, {0, 0}));
    // Both neighbouring places were blocked by the first bridge alone, so clearing it must free
    // them again.
    EXPECT_TRUE(Allows(14003, {0, 1}) && Allows(14003, {0, -1}));

    // The channel runs along i. Of the two short bridges only 14008 lies across it, and it has to
    // be on the channel, not beside it.
    PlaceLine(20017, {5, 0}, {1, 0}, 3);
    EXPECT_FALSE(Allows(14008, {6, 1}));
    EXPECT_FALSE(Allows(14001, {6, 0}));
    EXPECT_TRUE(Place(14008, {6, 0}));
    // A bridge over a channel also counts as a road on its cell.
    EXPECT_TRUE(Cells::Ways().Find(Game({6, 0})));
}

TEST_F(PlacingTest, WhatStandsAtTheWaterFacesIt)
{
    for (int i = -5; i <= 5; ++i) PlaceLine(9001, {i, -5}, {0, 1}, 11); // its banks are at -6 and 6
    struct Case
    {
        int32_t selected;
        // A footprint two cells deep isn't centred on its cell: at 7 it covers 6 and 7, at -6 it
        // covers -7 and -6. So 7 on one side matches -6 on the other. At 8 it misses the bank, at
        // 6 it stands in open water, and at (7, 7) it meets only the corner.
        Vector2Int cell;
        int32_t built; // 0: refused
    };
    for (const auto& [selected, cell, built] : {Case{6036, {7, 0}, 6035},
                                                {6036, {0, 7}, 6036},
                                                {6036, {0, -6}, 6037},
                                                {6036, {-6, 0}, 6038},
                                                {6080, {7, 0}, 6079},
                                                {18002, {-6, 0}, 18004},
                                                {6036, {8, 0}, 0},
                                                {6036, {6, 0}, 0},
                                                {6036, {7, 7}, 0},
                                                {21006, {9, 0}, 21002},
                                                {21006, {0, 9}, 21003},
                                                {21006, {0, -8}, 21004},
                                                {21006, {-8, 0}, 21005},
                                                {21006, {8, 0}, 0}})
    {
        SCOPED_TRACE(testing::Message() << selected << " at " << cell.x << " " << cell.y);
        ASSERT_EQ(Place(selected, cell), built != 0);
        if (!built) continue;
        const GridPointPtr point = At(Cells::LayerOf(*Cells::RowOf(built)), cell);
        ASSERT_TRUE(point);
        EXPECT_EQ(point->buidlId, built);
        // Exactly the front row lies on the bank: two cells, or four for the wide harbour. A wrong
        // turn or a wrong distance would give another number.
        EXPECT_EQ(std::ranges::count_if(CityGrid::NeedCellList(*point),
                                        [&](Vector2 at) { return grid.TileOneIsWant(Rivers, at); }),
                  selected == 21006 ? 4 : 2);
        if (selected == 18002) EXPECT_TRUE(WaterSide::BeginCreateWaterway(built, point->world));
        // Leaves the bank free for the next case.
        grid.ClearGridData(point);
    }

    Put(2001, {-3, 9}); // under the harbour as it is offered, but not as it would stand
    // At this place the harbour is built as 21003, so the cells of that row are the ones that have
    // to be free.
    EXPECT_TRUE(Allows(21006, {0, 9}));
    Put(2001, {0, 11}); // the other way round
    EXPECT_FALSE(Allows(21006, {0, 9}));
}

TEST_F(PlacingTest, PitsTentsAndPlotsNeedSomethingNear)
{
    River();
    // How far the building reaches from its middle. With a grid_count of 3 that is 1, so it would
    // touch the bank at i = 1 from cell 2 but not from cell 3.
    const int32_t reach = Cells::RowOf(6025)->grid_count / 2;
    EXPECT_TRUE(Allows(6025, {1 + reach, 0}));
    EXPECT_FALSE(Allows(6025, {2 + reach, 0}));

    for (int birds = 0; birds < 5; ++birds) Put(35098, {0, birds}); // they are the fishermen's
    for (int animals = 0; animals < 5; ++animals)
    {
        // Asked before each animal is added, so the tent is refused with 0 to 4 of them and
        // allowed once there are five. The five fish laid before don't help.
        EXPECT_FALSE(Allows(6034, {5, 0}));
        grid.AddGridData(std::make_shared<GridPoint>(GridPoint{0, 30001, World({20, animals})}));
    }
    EXPECT_TRUE(Allows(6034, {5, 0}));

    EXPECT_FALSE(Allows(6029, {5, 0})) << "no trees";
    CityManage::oldBarracksId = 5;
    EXPECT_TRUE(Allows(6029, {5, 0})) << "nothing grows wild around barracks";
    // The value is static and would otherwise still hold for the plots below and for later tests.
    CityManage::oldBarracksId = 0;

    Put(6024, {10, 10});
    EXPECT_FALSE(Allows(15001, {12, 10})) << "wheat at a farm for ramie";
    EXPECT_TRUE(Place(15003, {12, 10}));
    EXPECT_EQ(RowAt(Crop, {12, 10}).child_type, 2);
    // The same plot was fine a moment ago; now the cell is taken.
    EXPECT_FALSE(Allows(15003, {12, 10}));
}

TEST_F(PlacingTest, HillsLaidByHandMustFitAfterTheFirst)
{
    constexpr int32_t top = 10030, down = 10015, left = 10022, rigth = 10018, leftTop = 10006;
    // Lays the given hills without any rule, asks about the cell (0, 0) and clears them again.
    // Each question therefore starts from a map without hills.
    const auto fits = [&](int32_t selected, std::vector<std::pair<int32_t, Vector2Int>> around)
    {
        std::vector<GridPointPtr> laid;
        for (const auto& [buildId, cell] : around) laid.push_back(Put(buildId, cell));
        const bool isAllowed = Allows(selected, {0, 0});
        for (const GridPointPtr& point : laid) grid.ClearGridData(point);
        return isAllowed;
    };
    constexpr Vector2Int atLeft{-1, 1}, atRigth{1, -1}, atLeftTop{0, 1};
    EXPECT_TRUE(fits(top, {{leftTop, atLeft}}));
    EXPECT_FALSE(fits(top, {{rigth, atLeft}, {rigth, atLeftTop}})) << "the first step that applies decides";
    EXPECT_TRUE(fits(down, {{left, atLeft}, {down, atRigth}})) << "but for this one";
    // No hill is left on the map, so this one may stand free. From then on a hill without
    // neighbours, as at (9, 9), is refused.
    EXPECT_TRUE(Place(top, {0, 0}));
    EXPECT_FALSE(Allows(top, {9, 9}));
}

TEST_F(PlacingTest, FieldsShowTheStageOfTheirOwnCrop)
{
    Put(6018, {0, 0});
    CityObject &wheat = Show(Put(15001, {2, 0})), &rice = Show(Put(15018, {-2, 0}));
    // The pictures of both fields in one string, with the two sets of plants that the rice shows
    // on top of its own picture.
    const auto looks = [&]
    {
        const auto nameOf = [](CityObject& field) { return PictureAt(field.spriteRenderer()->sprite->name); };
        return nameOf(wheat) + " " + nameOf(rice) + (rice.Object().Find("objects1")->IsActive() ? " green" : "") +
               (rice.Object().Find("objects2")->IsActive() ? " ripe" : "");
    };
    const auto grow = [&](CropType crop, int32_t stage)
    {
        // Both crops get the new stage, but the event names only one of them. The other field must
        // keep its look, which shows that it heeds the name.
        for (const int32_t kind : {1, 9}) Crops::Instance().OfKind(kind)->index = stage;
        PlayerManager::Send("CropResYield", {crop});
        // Four seconds in all, as the fields needn't change at once.
        for (int i = 0; i < 20; ++i) Step(0.2);
        return looks();
    };
    EXPECT_EQ(looks(), "crop/wheat-0 land/paddy-0");
    EXPECT_EQ(grow(CropType::Rice, 3), "crop/wheat-0 crop/seedlings-0 green");
    // The rice has been at stage 5 since this call but still looks green, because the event was
    // for the wheat.
    EXPECT_EQ(grow(CropType::Wheat, 5), "crop/wheat-5 crop/seedlings-0 green");
    EXPECT_EQ(grow(CropType::Rice, 5), "crop/wheat-5 crop/seedlings-0 ripe");
}

TEST_F(PlacingTest, AHouseDiffersFromTheNextAndLooksAsItsPreviewDid)
{
    const auto lookOf = [](const CityObject& house) { return PictureAt(house.spriteRenderer()->sprite->name); };
    // One object without an id is moved along the street. If it matches the houses, the look
    // depends on the place and not on the id.
    CityObject& preview = Models::Make(buildingAsset::Instance().GetProperty(6001), nullptr);
    std::vector<std::string> street, previews;
    for (int32_t i = -4; i <= 4; i += 2)
    {
        const GridPointPtr house = Put(6001, {i, 3});
        street.push_back(lookOf(Show(house)));
        preview.Object().SetPosition(house->world);
        preview.UpdateTilePos(house->world);
        previews.push_back(lookOf(preview));
    }
    // Finds the first pair of equal neighbours, so reaching the end means that each house differs
    // from the next. Houses further apart may look alike.
    EXPECT_EQ(std::ranges::adjacent_find(street), street.end()) << testing::PrintToString(street);
    EXPECT_EQ(previews, street);
}
