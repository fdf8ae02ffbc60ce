/*
 * Plays the city as a person would: controls are pressed by name, cells are tapped or dragged on
 * the map, and the result is read from the windows, the ghost of the next building, the grid and
 * the saved records. Choosing a row in the menu offers a place for it; a tap moves that ghost or
 * builds at once, and the confirm button settles what waits. Where the way there doesn't matter,
 * CityDriver::Place sets the scene directly. Presses and taps let some time pass, since windows,
 * camera, server and saving follow over the next frames, and tests wait longer where these need
 * it.
 */
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Coverage.h"
#include "city/buildings/Environment.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Site.h"
#include "city/construction/BuildMenu.h"
#include "city/construction/Construction.h"
#include "city/construction/Demolition.h"
#include "city/economy/Incidents.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/Wonders.h"
#include "city/scene/CityObject.h"
#include "city/scene/EditSystem.h"
#include "city/scene/TileObjMgr.h"
#include "city/tiling/Networks.h"
#include "city/tiling/WaterSide.h"
#include "common/map/IsometricUtil.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/LanguageTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Pressable.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "records/tables/World.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/frame/Purse.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using WindowControls::Read;

/// A new player in his city, with all that building takes.
class BuildingTheCityTest : public testing::Test
{
protected:
    static constexpr int32_t road = 2001, gate = 5001, wall = 5025, house = 6001, farm = 6018, saltWorks = 6033,
                             saltFlat = 13001, wheat = 15001, loggingCamp = 6029;

    BuildingTheCityTest()
    {
        driver.EnterCity();
        driver.MakeRich();
    }

    void Press(const std::string& control)
    {
        driver.Press(control);
        driver.Step(0.3f); // buttons pause after a click
    }
    /// Opens the menu and taps that row.
    void Choose(int32_t id)
    {
        if (!WindowControls::IsShown("BuildingItemPanel")) Press("MainUIPanel/F_BuildBtn");
        // Once a building is chosen the panel shows its bar; this button leads back to the list
        // with the tabs, which the next presses need.
        if (WindowControls::IsShown("BuildingItemPanel/F_SelectTypeBtn")) Press("BuildingItemPanel/F_SelectTypeBtn");
        const buildingProperty* row = buildingAsset::Instance().Find(id);
        const std::vector<BuildMenu::BuildingData> items = BuildMenu::ItemsOf(row->item_type);
        Press(fmt::format("BuildingItemPanel/Tab{}/S_SelectTypeBtn", row->item_type));
        // Items are named by their place in the tab, so the index comes from the same list that
        // the menu shows. The row must be on offer: otherwise the index is the length of the list,
        // where there is no item.
        Press(fmt::format("BuildingItemPanel/F_Item[{}]/S_Button",
                          std::ranges::find(items, row, &BuildMenu::BuildingData::pro) - items.begin()));
    }
    void Tap(std::initializer_list<Vector2Int> cells)
    {
        for (const Vector2Int cell : cells)
        {
            map.Tap(cell);
            driver.Step(0.1f);
        }
    }
    /// Also where it is switched off.
    void Confirm()
    {
        // Goes by the button's place on the screen, so that tests can also try a confirm that
        // ought to do nothing and then check that nothing was built or paid.
        driver.Tap(driver.Reach(WindowControls::Find("BuildingItemPanel/F_ConfirmButton")));
        driver.Step(0.3f);
    }
    /// Four cells of road with houses on both sides.
    static void FillStreet()
    {
        for (int32_t i = 0; i < 4; ++i) CityDriver::Place(road, {i, -14});
        // A house counts from a cell that is not its middle: beside a road at j = -14 it stands at
        // -12 on one side and at -15 on the other, and touches the road from both.
        for (const int32_t i : {1, 3})
            for (const int32_t j : {-15, -12}) CityDriver::Place(house, {i, j});
    }
    // Lowers the gold to that amount through the server's own purse, so that server and city
    // agree. The first wait lets earlier payments arrive before the difference is taken, the
    // second lets the new sum come back. The amount must not be above what he has.
    void MakePoor(int32_t gold)
    {
        driver.Step(0.5f);
        driver.Server().realm.Do([&] { Server::Charge(driver.Player(), Server::kGold, Gold() - gold); });
        driver.Step(0.5f);
    }

    static int32_t Gold() { return CityManage::Instance().mUserData.gold; }
    /// The type of what was built there last; 0 for nothing.
    static int32_t TypeAt(Vector2Int cell)
    {
        const std::vector<int32_t> rows = CityDriver::Rows(cell);
        return rows.empty() ? 0 : BuildingType::Of(rows.back());
    }
    // Counts cells and not buildings, with both corners included: a river piece of three by three
    // gives nine. The first corner must have the smaller i and j, or the loops find nothing.
    static int32_t CountAlong(int32_t type, Vector2Int from, Vector2Int to)
    {
        int32_t count = 0;
        for (int32_t i = from.x; i <= to.x; ++i)
            for (int32_t j = from.y; j <= to.y; ++j) count += TypeAt({i, j}) == type;
        return count;
    }
    /// All that a restart must keep, as a text.
    static std::string City()
    {
        GridDataHandler& store = *BuildGridManager::Instance().mQuadTree;
        // The set sorts the lines, so two texts are equal whenever the contents are, in whatever
        // order the records come back after a restart.
        std::set<std::string> lines;
        for (const auto& [id, point] : store.GetBuildDatas().mBuildDatas)
            if (const Vector2Int cell = MapCommonMethod::WroldToCell(point->world);
                BuildingType::Of(point->buidlId) != BuildingType::River)
                lines.insert(fmt::format("{}: {} at {} {}", id, point->buidlId, cell.x, cell.y));
        for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
            lines.insert(fmt::format("{}: {} workers, road {}", id, building->workers, building->isHaveWay));
        for (const auto& [kind, plots] : store.mDataCrop.mCrops)
            for (const auto& plot : plots) lines.insert(fmt::format("{}: of {}", plot.id, plot.parent_id));
        return fmt::format("{}\n{} roads, dirt {}, {} idle, {} wood, {} gold", fmt::join(lines, "\n"),
                           store.mWayData.WayDict.size(), Environment::GetContaminateValue(),
                           RoleManager::Instance().mRoleInfo->people,
                           RoleManager::Instance().mDataBag.GetItemNumble(10022), Gold());
    }

    // Must stay before map, which is built from it; members are made in the order in which they
    // are declared.
    Driver driver;
    CityDriver map{driver};
};

TEST_F(BuildingTheCityTest, FromOpenLandToAWalledTownThatLasts)
{
    // The first run begins in the middle of the screen. A crossing, and a road on to the river.
    int32_t gold = Gold();
    Press("MainUIPanel/F_WayBtn");
    Tap({{-6, 0}, {1, 0}, {6, 0}, {0, -4}, {0, -1}, {0, 1}, {0, 13}});
    Press("ConstructionStatePanel/F_BackBtn");
    // Thirteen cells along j = 0 and eighteen along i = 0, less the one where they cross, make 30.
    // The other three are the highway at i = -4, from j = 11 to 13.
    ASSERT_EQ(CountAlong(BuildingType::Road, {-6, -4}, {6, 13}), 30 + 3) << "with the end of the highway";
    // Ten gold a piece for 30 pieces: the crossing is paid once.
    EXPECT_EQ(gold - Gold(), 300);

    // A street of houses, which are chosen once.
    Choose(house);
    // Beside a road a tap builds at once, and the row stays chosen, so four taps make four houses
    // without a confirm.
    Tap({{-4, 2}, {-2, 2}, {2, 2}, {4, 2}});
    const auto houses =
        RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, BuildingKind::House);
    ASSERT_EQ(houses.size(), 4u);
    for (const auto& one : houses) EXPECT_TRUE(one->isHaveWay && one->build_id == house);
    EXPECT_EQ(Read("BuildingItemPanel/F_Item[0]/S_NumText"), " 4 /120");

    // None on the water.
    gold = Gold();
    Choose(house);
    Tap({{-5, 16}});
    // The place is refused, so the confirm must neither replace the river nor cost anything.
    Confirm();
    EXPECT_EQ(TypeAt({-5, 16}), BuildingType::River);
    EXPECT_EQ(Gold(), gold);

    // A farm, a field by a tap and more by a drag.
    Choose(farm);
    Tap({{3, -2}});
    Confirm();
    Choose(wheat);
    Tap({{-2, -2}});
    Press("BuildingItemPanel/F_KSToggle");
    map.Drag({1, -7}, {5, -7});
    driver.Step(0.5f);
    const auto fields = RoleManager::Instance().mHaveHouserInfo.mCrops->First()->HaveCrops;
    EXPECT_GT(fields.size(), 3u);
    // The farm costs 600 and a field 10, counted from the gold before the house that was refused
    // on the water.
    EXPECT_EQ(gold - Gold(), 600 + 10 * std::ssize(fields));

    // A gate over the road, a wall from there all round, and a bridge.
    Choose(gate);
    Tap({{0, 6}});
    Confirm();
    Choose(wall);
    // The taps leave out i = -1 to 1 at j = 6, where the gate stands.
    Tap({{2, 6}, {9, 6}, {9, -12}, {-9, -12}, {-9, 6}, {-2, 6}});
    // Both sides run from -9 to 9, which is 19 cells each. The gate's cells must count as wall
    // here, or the upper side would fall short by three; the corners are counted again in the next
    // sum.
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-9, 6}, {9, 6}) + CountAlong(BuildingType::Wall, {-9, -12}, {9, -12}),
              2 * 19);
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-9, -12}, {-9, 6}) + CountAlong(BuildingType::Wall, {9, -12}, {9, 6}),
              2 * 19);
    Choose(14005); // which turns, as the river runs across
    Tap({{0, 16}});
    Confirm();
    // The row chosen was 14005, but what lies there is 14012, its turned form. It covers five
    // cells, the river and its banks, once each.
    for (int32_t j = 14; j <= 18; ++j) EXPECT_EQ(std::ranges::count(CityDriver::Rows({0, j}), 14012), 1);
    Press("BuildingItemPanel/F_CloseBtn");

    // A move that is given up changes nothing; then a real one, away from the road.
    const std::string unmoved = City();
    // Holding for 1.5 seconds lifts the house. The tap then moves just its ghost, and going back
    // has to leave everything in the text as it was, road and gold included.
    map.Hold({2, 2}, 1.5f);
    Tap({{6, 4}});
    Press("ConstructionStatePanel/F_BackBtn");
    EXPECT_EQ(City(), unmoved);
    map.Hold({4, 2}, 1.5f);
    Tap({{6, 4}});
    Press("ConstructionStatePanel/F_ConfirmButton");
    // The last of the four records is the house that stood at {4, 2}. It is the same record after
    // the move, so its lost road can be read from it.
    EXPECT_TRUE(TypeAt({4, 2}) == 0 && TypeAt({6, 4}) == BuildingType::Building && !houses[3]->isHaveWay);

    // Clearing: a house by a tap, and a stretch of wall by a rectangle.
    Press("MainUIPanel/F_EditorBtn");
    Tap({{-4, 2}});
    Press("EditorStatePanel/F_Toggle");
    // The rectangle adds to what the tap has already marked; both go together when he confirms.
    map.Drag({-9, -12}, {-4, -12});
    EXPECT_EQ(TypeAt({-4, 2}), BuildingType::Building) << "nothing goes before he confirms";
    Press("EditorStatePanel/F_ConfirmButton");
    Press("EditorStatePanel/F_BackBtn");
    EXPECT_EQ(RoleManager::Instance().mHaveHouserInfo.GetBuildingCount(BuildingType::Building, BuildingKind::House), 3);
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-8, -12}, {-6, -12}), 0);

    const std::string built = City();
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(City(), built);

    Choose(house);
    Tap({{-4, -1}});
    // All the time that saving gets before the kill. The house just built must be on disk by then.
    driver.Step(3.5f);
    const std::string checked = City();
    // Without this check the last comparison would also pass if the tap had built nothing.
    EXPECT_NE(checked, built);
    driver.Kill();
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(City(), checked);
}

TEST_F(BuildingTheCityTest, ASlowServerLetsNobodyBuildBeyondHisGold)
{
    LogLines log;
    MakePoor(45);
    // Answers now take two seconds, far longer than the taps. The city itself must count what it
    // has spent: 45 gold pay for four pieces of road at 10, and the fifth is refused with 5 left.
    driver.Server().SetDelay(2);
    Press("MainUIPanel/F_WayBtn");
    Tap({{-4, 2}}); // from the end of the highway
    EXPECT_EQ(CountAlong(BuildingType::Road, {-4, 2}, {-4, 10}), 4);
    EXPECT_THAT(log.Take(), HasSubstr("提示：142"));
    Choose(house);
    EXPECT_THAT(log.Take(), HasSubstr("提示：金币不足"));
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate"));

    // Longer than the delay, so the payments for the road are settled before more gold arrives.
    driver.Step(3);
    driver.Give(Server::kGold, 120);
    driver.Step(3);
    Choose(wall);
    Tap({{-6, 3}, {6, 3}});
    driver.Step(3);
    // He has 5 + 120 = 125 gold and a piece of wall costs 50, so two pieces are laid and 25
    // remain, though the tap asked for a run of thirteen.
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-6, 3}, {6, 3}), 2);
    EXPECT_EQ(Gold(), 25);
}

TEST_F(BuildingTheCityTest, ARunGoesOnFromItsEndHoweverTheFingerWobbles)
{
    const auto pixelOf = [](Vector2Int cell)
    { return IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold(cell)); };
    Press("MainUIPanel/F_WayBtn");
    Tap({{-3, 3}});
    // Five pixels off the middle of the neighbouring cell. It must add that one cell, and neither
    // be taken for a tap on the ghost nor lead anywhere else.
    driver.Tap(pixelOf({-2, 3}) - Vector2{5, 0});
    EXPECT_EQ(CountAlong(BuildingType::Road, {-9, -9}, {9, 9}), 2) << "a tap right beside the ghost";
    // Press and release lie three pixels apart, too little for a drag. The run grows from two to
    // the five cells between i = -3 and 1; the wider count after it shows that nothing was laid
    // beside them.
    driver.Move(pixelOf({1, 3}), pixelOf({1, 3}) + Vector2{3, 0});
    EXPECT_EQ(CountAlong(BuildingType::Road, {-3, 3}, {1, 3}), 5) << "a tap that slips";
    EXPECT_EQ(CountAlong(BuildingType::Road, {-9, -9}, {9, 9}), 5);

    Choose(wall);
    // For a wall the first tap only sets the beginning, so the count is still 0 after the pinch.
    Tap({{-4, -3}});
    Input::Press(0, pixelOf({2, -3}));
    Input::Press(1, pixelOf({2, 3}));
    driver.Step(0.1f);
    // The fingers leave one after the other. The one that stays longer must not turn into a tap
    // when it is lifted at last.
    for (const int32_t finger : {1, 0})
    {
        Input::Release(finger);
        driver.Step(0.1f);
    }
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-9, -9}, {9, 9}), 0) << "a pinch is no tap";
    driver.Move(pixelOf({2, -3}), pixelOf({2, -3}) + Vector2{3, 0});
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-4, -3}, {2, -3}), 7) << "walls take taps as roads do";
}

TEST_F(BuildingTheCityTest, WhoOnlyConfirmsLaysOneStraightRun)
{
    Press("MainUIPanel/F_WayBtn");
    const auto next = [] { return MapCommonMethod::WroldToCell(*Construction::GhostPlace()); };
    const Vector2Int start = next();
    for (int i = 0; i < 5; ++i) Press("ConstructionStatePanel/F_ConfirmButton");
    const Vector2Int way = next() - start;
    // Five confirms move the ghost five cells on one axis and none on the other; a run that turned
    // somewhere would give another pair.
    EXPECT_EQ(std::minmax({std::abs(way.x), std::abs(way.y)}), std::pair(0, 5));
}

TEST_F(BuildingTheCityTest, ConfirmingWhatATapHasLaidEndsIt)
{
    Choose(wall);
    // The third tap falls on a piece that was just laid and makes it the new beginning, from which
    // the fourth leads off at a right angle.
    Tap({{-4, -3}, {0, -3}, {-2, -3}, {-2, -1}});
    EXPECT_EQ(CountAlong(BuildingType::Wall, {-2, -2}, {-2, -1}), 2) << "it goes on from any of its pieces";
    // The ghost rests on a piece that is there already. Confirming must then close the run instead
    // of complaining that the place is taken.
    Confirm();
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate"));
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    Press("BuildingItemPanel/F_CloseBtn");

    Press("MainUIPanel/F_WayBtn");
    Tap({{-4, 3}, {0, 3}, {-2, 3}, {-2, 5}});
    EXPECT_EQ(CountAlong(BuildingType::Road, {-2, 4}, {-2, 5}), 2) << "it goes on from any of its pieces";
    Press("ConstructionStatePanel/F_ConfirmButton");
    EXPECT_FALSE(WindowControls::IsShown("ConstructionStatePanel"));
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
}

TEST_F(BuildingTheCityTest, HousesAreOfferedBesideTheNextRoadAndLeaveItsEndsFree)
{
    Press("MainUIPanel/F_WayBtn");
    Tap({{-3, 5}, {3, 5}});
    Press("ConstructionStatePanel/F_BackBtn");
    Choose(house);
    for (int32_t built = 0; built < 6; ++built)
    {
        EXPECT_TRUE(Site::TouchesRoad(Construction::GhostPlace().value(), *buildingAsset::Instance().Find(house)));
        Confirm();
    }
    // Both ends of the road must stay empty, for a house there would stop him from making it
    // longer. 0 stands for nothing built, so the sum is 0 when both are free.
    EXPECT_EQ(TypeAt({-4, 5}) + TypeAt({4, 5}), 0);
}

TEST_F(BuildingTheCityTest, ATownOfAllThatIsOfferedWorks)
{
    constexpr int32_t store = 6019, tower = 6073, well = 6023, watchHouse = 6071, hall = 6022, pharmacy = 6048,
                      mill = 6020, loom = 6032;
    Press("MainUIPanel/F_WayBtn");
    Tap({{-8, 0}, {1, 0}, {14, 0}});
    Press("ConstructionStatePanel/F_BackBtn");
    map.Look({0, 0});
    for (const int32_t row : {house, house, house, house, farm, store, tower, well, house, house, house, house,
                              watchHouse, hall, pharmacy, mill, loom})
    {
        // Takes the place that the game proposes, without a tap. The proposals as a whole must
        // make a town in which all 17 buildings have what they need.
        Choose(row);
        Confirm();
    }
    driver.Step(1);
    int32_t working = 0;
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (const BuildingRules rules(*building); rules.Point()) working += rules.IsAllMeet();
    EXPECT_EQ(working, 17);
}

TEST_F(BuildingTheCityTest, AHouseIsOfferedWhereNoButtonsWillCoverIt)
{
    constexpr Vector2Int underTheTasks{-6, 7}, free{7, 8};
    // Two lone pieces of road give a house equal reason to stand by either; what tells them apart
    // is that the window would lie over one of them.
    for (const Vector2Int cell : {underTheTasks, free}) CityDriver::Place(road, cell);
    Choose(house);
    EXPECT_LT((Construction::GhostPlace().value() - MapCommonMethod::CellToWrold(free)).Length(), 2);
}

TEST_F(BuildingTheCityTest, TheCameraGoesWhereAHouseIsOfferedOutOfView)
{
    map.Look({0, -14}); // away from the highway
    CityDriver::Place(road, {-12, -26});
    Choose(house);
    // Time for the camera to travel; after that the offered place must be in the middle of the
    // view.
    driver.Step(1.5f);
    const Vector2 place = Construction::GhostPlace().value();
    EXPECT_TRUE(Site::TouchesRoad(place, *buildingAsset::Instance().Find(house)));
    EXPECT_LT((Camera::Main()->View().Centre() - place).Length(), 1);
}

TEST_F(BuildingTheCityTest, TheCameraStaysWhileHeDrawsFields)
{
    const auto pixelOf = [](Vector2Int cell)
    { return IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold(cell)); };
    CityDriver::Place(farm, {8, 8});
    map.Look({0, 0});
    const Vector2 before = Camera::Main()->View().Centre();
    Choose(wheat);
    Press("BuildingItemPanel/F_KSToggle");
    // Both pixels are worked out before the finger moves. If the camera followed the next field,
    // other cells would slide under the finger and the drag would miss {12, 13}.
    driver.Move(pixelOf({8, 4}), pixelOf({12, 13})); // the next one would be out of view
    driver.Step(1.5f);
    EXPECT_EQ(TypeAt({12, 13}), BuildingType::Field);
    EXPECT_LT((Camera::Main()->View().Centre() - before).Length(), 0.1f);
}

TEST_F(BuildingTheCityTest, WhereTheStreetIsFullHeIsToldToLayAnother)
{
    const auto told = [] { return Read("BuildingItemPanel/F_MoveTxts"); };
    FillStreet();
    // This road has room, but not in view. Here he is told to lay a new one, and the hint must
    // vanish as soon as he looks at the free road.
    CityDriver::Place(road, {26, -14}); // out of view
    map.Look({2, -14});
    Choose(house);
    EXPECT_THAT(told(), HasSubstr("修一条新路"));
    map.Look({26, -14});
    Choose(house);
    EXPECT_THAT(told(), Not(HasSubstr("修一条新路")));
}

TEST_F(BuildingTheCityTest, FarFromAFullStreetAHouseIsOfferedOnlyWhereItHasWaterAsTheOthers)
{
    constexpr int32_t well = 6023;
    FillStreet();
    CityDriver::Place(well, {-1, -14});
    CityDriver::Place(road, {26, -14}); // out of view
    const auto offer = [this]
    {
        map.Look({2, -14});
        Choose(house);
        return MapCommonMethod::WroldToCell(Construction::GhostPlace().value());
    };
    // The free road lies at i = 26. Until it has a well the house is offered near the full street
    // instead, even though the bar must say that it lacks a road there.
    EXPECT_LT(offer().x, 10) << "where he can lay a road";
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"), HasSubstr("未与主路连接"));
    Construction::MoveGhost(MapCommonMethod::CellToWrold({26, -12}));
    driver.Step(0.1f);
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"), HasSubstr("有水井"));
    // A well beside the far road removes the only thing that spoke against it, so the next offer
    // jumps over there.
    CityDriver::Place(well, {27, -14});
    EXPECT_GT(offer().x, 22);
}

TEST_F(BuildingTheCityTest, BeyondTheRiverNothingIsOfferedUntilTheTownIsThereToo)
{
    constexpr int32_t mill = 6020, firstBeyond = 19;
    // Eight houses on both sides of the highway take the ground beside it. The mill must still
    // stay on this side of the river, whose far bank begins at j = 19.
    for (const int32_t i : {-6, -3})
        for (const int32_t j : {11, 9, 7, 5}) CityDriver::Place(house, {i, j}); // along the end of the highway
    const auto offer = [this]
    {
        map.Look({-4, 8});
        Choose(mill);
        return MapCommonMethod::WroldToCell(Construction::GhostPlace().value()).y;
    };
    EXPECT_LT(offer(), firstBeyond);
    // One house on the far side is enough to make it part of the town, and the offer may cross.
    CityDriver::Place(house, {-3, firstBeyond + 2});
    EXPECT_GE(offer(), firstBeyond);
}

TEST_F(BuildingTheCityTest, BeyondTheRiverAWatchtowerIsOfferedIfItPutsOutAFireOnlyThere)
{
    constexpr int32_t watchtower = 6073, firstBeyond = 19;
    CityManage::Instance().mUserData.lv = 6;
    for (int32_t j = 10; j > -10; --j) CityDriver::Place(road, {-4, j}); // the highway's end
    // Fields line the road on both sides, so that no tower fits beside it on this bank. What
    // remains is the far bank, which is allowed here because the fire is in reach from there.
    for (int32_t j = 13; j > -10; --j)
        for (const int32_t i : {-5, -3}) CityDriver::Place(wheat, {i, j});
    const int64_t burning = CityDriver::Place(house, {-7, 11});
    BuildingRules::Of(burning)->IsHaveFire(true);
    map.Look({-4, 8});
    Choose(watchtower);
    const Vector2 place = Construction::GhostPlace().value();
    EXPECT_GE(MapCommonMethod::WroldToCell(place).y, firstBeyond);
    EXPECT_TRUE(Site::TouchesRoad(place, *buildingAsset::Instance().Find(watchtower)));
}

TEST_F(BuildingTheCityTest, NobodyGoesOnBuildingHousesWhereTheStreetEnds)
{
    constexpr int32_t well = 6023;
    FillStreet();
    for (const int32_t i : {4, 5}) CityDriver::Place(road, {i, -14});
    CityDriver::Place(well, {-1, -14});
    map.Look({2, -14});
    Choose(house);
    // The limit of four keeps the loop from running on if houses were offered without end; the
    // check after it then fails, as the button would still be shown.
    for (int32_t built = 0; WindowControls::IsShown("BuildingItemPanel/F_BeginCreate") && built < 4; ++built) Confirm();
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate"));
    for (const auto& own :
         RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, BuildingKind::House))
        EXPECT_TRUE(own->isHaveWay);
}

TEST_F(BuildingTheCityTest, TheCameraStaysWhenHeWantsARoad)
{
    map.Look({0, -14}); // away from the highway
    const Rectangle view = Camera::Main()->View();
    // One road lies a quarter of the view's height from the middle and the other a third, on the
    // opposite side. The nearer must win, even where a menu would cover it, and the camera must
    // not move for it.
    const Vector2Int end = MapCommonMethod::WroldToCell(view.Centre() - Vector2{0, view.height / 4});
    for (const int32_t i : {2, 1, 0}) CityDriver::Place(road, {end.x + i, end.y}); // where a menu would be
    const Vector2Int farther = MapCommonMethod::WroldToCell(view.Centre() + Vector2{0, view.height / 3});
    for (const int32_t i : {2, 1, 0}) CityDriver::Place(road, {farther.x + i, farther.y});
    Press("MainUIPanel/F_WayBtn");
    driver.Step(1.5f);
    EXPECT_LT((Camera::Main()->View().Centre() - view.Centre()).Length(), 0.1f);
    EXPECT_LT((Construction::GhostPlace().value() - MapCommonMethod::CellToWrold(end)).Length(), 2);
}

TEST_F(BuildingTheCityTest, AWatchtowerIsOfferedWhereItGuardsTheHouses)
{
    constexpr int32_t watchtower = 6073;
    // At level 4 the first of the threats begins, and at 8 all three are there.
    CityManage::Instance().mUserData.lv = 4;
    Press("MainUIPanel/F_WayBtn");
    Tap({{0, 0}, {-18, 0}});
    Press("ConstructionStatePanel/F_BackBtn");
    Choose(house);
    Tap({{-17, 2}});
    map.Look({0, 0}); // the road here is nearer, but too far from the house
    Choose(watchtower);
    Confirm();
    const auto houses =
        RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, BuildingKind::House);
    ASSERT_EQ(houses.size(), 1u);
    // Asked of the house and not of the tower: it is the cell of the house that has to be covered.
    EXPECT_TRUE(Coverage::OfCity().IsMeet(houses[0]->id, house, watchtower));
}

TEST_F(BuildingTheCityTest, InAFullStreetAWatchtowerIsOfferedAtItsEnd)
{
    constexpr int32_t watchtower = 6073;
    CityManage::Instance().mUserData.lv = 4;
    FillStreet();
    Choose(watchtower);
    EXPECT_TRUE(Construction::IsAllowed());
    EXPECT_TRUE(Site::TouchesRoad(Construction::GhostPlace().value(), *buildingAsset::Instance().Find(watchtower)));
}

TEST_F(BuildingTheCityTest, AWatchtowerIsOfferedWhereItPutsOutTheFire)
{
    constexpr int32_t watchtower = 6073, workshop = 6032;
    for (int32_t i = -45; i <= 24; ++i) CityDriver::Place(road, {i, 0});
    // Four workshops in view would gain from a tower here. The single one that burns, fifty cells
    // away, has to outweigh them.
    for (int32_t i = 0; i < 4; ++i) CityDriver::Place(workshop, {6 + 4 * i, 3}); // in view, and the fire isn't
    const auto burning = RoleManager::Instance().mHaveHouserInfo.GetBuilding(CityDriver::Place(workshop, {-44, 3}));
    BuildingRules::Of(*burning)->IsHaveFire(true);
    map.Look({0, 0});
    Choose(watchtower);
    Confirm();
    // The record is shared with the city, so it shows at once that the new tower has put out the
    // fire.
    EXPECT_FALSE(burning->isHaveFire);
    // A fire with no road near it. The tower needs a road to work, so it is offered beside one
    // rather than next to the flames.
    const auto apart = RoleManager::Instance().mHaveHouserInfo.GetBuilding(CityDriver::Place(workshop, {-10, -30}));
    BuildingRules::Of(*apart)->IsHaveFire(true);
    Choose(watchtower);
    EXPECT_TRUE(Site::TouchesRoad(Construction::GhostPlace().value(), *buildingAsset::Instance().Find(watchtower)))
        << "no road leads to that one";
}

TEST_F(BuildingTheCityTest, AWellIsOfferedInViewWhereItServesAnybodyThere)
{
    constexpr int32_t well = 6023;
    for (int32_t i = -30; i <= 6; ++i) CityDriver::Place(road, {i, 2});
    for (const int32_t i : {-30, -28, -26, 6}) CityDriver::Place(house, {i, 4});
    map.Look({2, 2});
    const Vector2 before = Camera::Main()->View().Centre();
    Choose(well);
    driver.Step(1.5f);
    EXPECT_LT((Camera::Main()->View().Centre() - before).Length(), 0.1f);
    // Four houses lack water and one of them is in reach from here. The three others stand out of
    // view, and the camera must not leave for them.
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"), HasSubstr("缺它的4处房屋，这里够得着1处"));
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxt"), HasSubstr("金币 "));
}

TEST_F(BuildingTheCityTest, AWellIsOfferedWhereItServesTheMost)
{
    constexpr int32_t well = 6023;
    for (int32_t i = -4; i <= 20; ++i) CityDriver::Place(road, {i, 2});
    for (const int32_t i : {4, 6, 8, 16, 18}) CityDriver::Place(house, {i, 4});
    map.Look({0, 2}); // where it would reach three
    Choose(well);
    // Three houses stand at i = 4 to 8 and two at 16 and 18. A place between both groups reaches
    // all five, and the offer must find it although it is not the nearest.
    EXPECT_EQ(EditSystem::Instance().GetReach().served, 5);
}

TEST_F(BuildingTheCityTest, FieldsLieInABlockBehindTheLandAlongTheRoadOrWhereHeBegins)
{
    for (int32_t i = -8; i <= 14; ++i) CityDriver::Place(road, {i, 0});
    CityDriver::Place(farm, {2, -2});
    map.Look({0, 0});
    Choose(wheat);
    const Vector2Int offered = MapCommonMethod::WroldToCell(Construction::GhostPlace().value());
    // Three rows on either side of the road stay free for buildings, which need it more than
    // fields do.
    EXPECT_EQ(std::abs(offered.y), 4);
    const auto fieldsBy = [](Vector2Int begun)
    { return CountAlong(BuildingType::Field, begun - Vector2Int{2, 2}, begun + Vector2Int{2, 2}); };
    // Twelve fields have to fit into the block of five by five around the first. A single row of
    // twelve would leave it.
    for (int i = 0; i < 12; ++i) Confirm();
    EXPECT_EQ(fieldsBy(offered), 12);
    const Vector2Int own{9, -3};
    // Moving the ghost is his own choice of a beginning, so the next nine gather around that cell
    // and do not return to the first block.
    Construction::MoveGhost(MapCommonMethod::CellToWrold(own));
    for (int i = 0; i < 9; ++i) Confirm();
    EXPECT_EQ(fieldsBy(own), 9) << "he has chosen another place";
}

TEST_F(BuildingTheCityTest, APharmacyIsOfferedWhereAWorkshopLacksOne)
{
    constexpr int32_t pharmacy = 6048, teaGarden = 6030;
    CityManage::Instance().mUserData.lv = 16;
    for (int32_t i = -18; i <= 0; ++i) CityDriver::Place(road, {i, 0});
    CityDriver::Place(teaGarden, {-17, 2});
    map.Look({0, 0}); // the road here is nearer, but too far from the garden
    Choose(pharmacy);
    // 14 is the kind of the tea garden in the records, and the one just placed is the only entry.
    const int64_t garden = RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, 14)[0]->id;
    const int32_t reach = buildingAsset::Instance().Find(pharmacy)->grid_count;
    EXPECT_THAT(Site::ObjectsAround(Construction::GhostPlace().value(), reach), testing::Contains(garden));
}

TEST_F(BuildingTheCityTest, WhatNeedsProtectionIsOfferedWhereItHasSome)
{
    constexpr int32_t hall = 6022, watchtower = 6073;
    for (int32_t i = -30; i <= 0; ++i) CityDriver::Place(road, {i, 0});
    for (const int32_t i : {-2, -4, -24}) CityDriver::Place(house, {i, 2});
    CityDriver::Place(watchtower, {-24, -1});
    map.Look({0, 0}); // the road here is nearer, and more houses are around
    Choose(hall);
    // An empty answer means that nothing is lacking at that place. Two houses near the view speak
    // for a hall there, but the tower guards only the ground around i = -24.
    EXPECT_EQ(BuildingRules::LackAt(*buildingAsset::Instance().Find(hall), Construction::GhostPlace().value()), "");

    constexpr int32_t kiln = 6026, guards[] = {6071, 6073, 6048};
    for (int32_t i = -50; i < -30; ++i) CityDriver::Place(road, {i, 0});
    // A kiln needs all three kinds of protection, and they meet only around i = -44, out of view.
    // The search must go as far as that.
    for (int32_t i = 0; i < 3; ++i) CityDriver::Place(guards[i], {-46 + 2 * i, -1});
    Choose(kiln);
    EXPECT_EQ(BuildingRules::LackAt(*buildingAsset::Instance().Find(kiln), Construction::GhostPlace().value()), "")
        << "however far from here";
}

TEST_F(BuildingTheCityTest, AHouseIsOfferedWhereTheTownHasWaterBeforeAnyOtherPlace)
{
    constexpr int32_t well = 6023;
    for (int32_t i = -24; i <= 0; ++i) CityDriver::Place(road, {i, 0});
    CityDriver::Place(well, {-23, -1});
    CityDriver::Place(house, {-23, 2});
    map.Look({0, 0}); // the road here is nearer
    Choose(house);
    // Builds it just where the ghost stands, since coverage is asked for a building that has an
    // id.
    const int64_t home = CityDriver::Place(house, MapCommonMethod::WroldToCell(Construction::GhostPlace().value()));
    EXPECT_TRUE(Coverage::OfCity().IsMeet(home, house, well));
}

TEST_F(BuildingTheCityTest, AnIronworksIsOfferedByTheOreThatTheTownGuards)
{
    constexpr int32_t ironworks = 6041, ore = 35046, guards[] = {6071, 6073, 6048};
    CityManage::Instance().mUserData.lv = 20;
    for (int32_t i = -24; i <= 0; ++i) CityDriver::Place(road, {i, 0});
    for (int32_t i = 0; i < 4; ++i)
        for (const int32_t j : {-2 - i, -20 - i}) CityDriver::Place(ore, {j, 7});
    for (int32_t i = 0; i < 3; ++i) CityDriver::Place(guards[i], {-18 - 2 * i, -1});
    map.Look({0, 4});
    Choose(ironworks);
    const buildingProperty& row = *buildingAsset::Instance().Find(ironworks);
    EXPECT_EQ(BuildingRules::LackAt(row, Construction::GhostPlace().value()), "");
    EXPECT_EQ(BuildingRules::CountDeposits(row, Construction::GhostPlace().value()), row.statenum);
}

TEST_F(BuildingTheCityTest, WhoLacksIronReadsThatHisWorksCouldUseMoreOre)
{
    constexpr int32_t ironworks = 6041, ore = 35046, iron = 10030, moreThanHeHas = 1'000'000;
    CityManage::Instance().mUserData.lv = 20;
    CityDriver::Place(ironworks, {-4, 4});
    const auto asksForOre = []
    { return BuildingRules::LackOf({{iron, moreThanHeHas}}).find("铁矿") != std::string::npos; };
    // With 0 to 3 deposits in reach the text still names ore as a remedy. The fourth fills the
    // works, and more ore would no longer help.
    for (int32_t i = 0; i < 4; ++i)
    {
        EXPECT_TRUE(asksForOre()) << "with " << i;
        CityDriver::Place(ore, {-4 + i, 8});
    }
    EXPECT_FALSE(asksForOre());
}

TEST_F(BuildingTheCityTest, AFarmIsOfferedOnTheLandInViewThoughItHasNoProtectionThere)
{
    constexpr int32_t ramieFarm = 6024, watchtower = 6073, watchHouse = 6071;
    CityManage::Instance().mUserData.lv = 11;
    for (int32_t i = -30; i <= 0; ++i) CityDriver::Place(road, {i, 0});
    CityDriver::Place(watchtower, {-24, -1});
    CityDriver::Place(watchHouse, {-26, -1});
    map.Look({0, 0});
    const Vector2 before = Camera::Main()->View().Centre();
    Choose(ramieFarm);
    driver.Step(1.5f);
    // Unlike a hall or a kiln, a farm is offered on the land in view, though towers stand
    // elsewhere; the camera has no reason to move.
    EXPECT_LT((Camera::Main()->View().Centre() - before).Length(), 0.1f);
}

TEST_F(BuildingTheCityTest, ABazaarIsOfferedNearHousesOrNotAtAll)
{
    constexpr int32_t bazaar = 6021;
    for (int32_t i = -4; i <= 6; ++i) CityDriver::Place(road, {i, -6});
    for (const int32_t i : {0, 2, 4}) CityDriver::Place(house, {i, -4});
    CityDriver::Place(house, {-10, 9}); // near the highway
    map.Look({0, 0});
    Choose(bazaar);
    // The street by the three houses has no fitting place yet, and the lone house by the highway
    // must not draw the bazaar away.
    EXPECT_FALSE(EditSystem::Instance().IsPlace()) << "only the highway is right for it, far from most of them";
    for (int32_t j = -16; j < -6; ++j) CityDriver::Place(road, {6, j});
    map.Look({-4, 9});
    Choose(bazaar);
    EXPECT_TRUE(EditSystem::Instance().IsPlace());
    // He looks at the highway now, where one house is in reach. The new road at i = 6 gives a
    // place for three, which must win.
    EXPECT_EQ(EditSystem::Instance().GetReach().served, 3) << "where it serves the most";
    constexpr int32_t eatingHouse = 16001;
    CityDriver::Place(bazaar, MapCommonMethod::WroldToCell(Construction::GhostPlace().value()));
    Choose(eatingHouse);
    // A store stands inside its bazaar, so its reach is that of the stall and again counts three
    // houses.
    EXPECT_EQ(EditSystem::Instance().GetReach().served, 3) << "from wherever its stall is";
    map.Look({-30, 14});
    Choose(eatingHouse);
    EXPECT_TRUE(EditSystem::Instance().IsPlace()) << "though he looks elsewhere";
}

TEST_F(BuildingTheCityTest, APalaceIsOfferedOnFreeLandBeforeTheTreesAreThere)
{
    constexpr int32_t palace = 6078;
    for (int32_t i = -10; i <= 10; ++i) CityDriver::Place(road, {i, 0});
    for (int32_t i = -10; i <= 10; i += 2) CityDriver::Place(house, {i, 2});
    map.Look({0, 2});
    Choose(palace);
    const Vector2 place = Construction::GhostPlace().value();
    // The street is full and the palace is large. The place must be free ground and still touch
    // the road.
    EXPECT_FALSE(SceneEditorManager::Instance().TileIsUse(palace, place)) << "it stood on the houses";
    EXPECT_TRUE(Site::TouchesRoad(place, *buildingAsset::Instance().Find(palace)));
}

TEST_F(BuildingTheCityTest, WhereNoRoadLeadsABuildingIsOfferedIfItIsOfUseOnlyThere)
{
    for (int32_t i = 0; i <= 6; ++i) CityDriver::Place(road, {i, 0});
    Choose(saltWorks);
    const buildingProperty& row = *buildingAsset::Instance().Find(saltWorks);
    EXPECT_EQ(BuildingRules::CountDeposits(row, Construction::GhostPlace().value()), row.statenum);
    map.Look({30, -40});
    Choose(saltWorks);
    // Far from the salt fewer deposits will do, but an offer without any would be a works of no
    // use.
    EXPECT_GT(BuildingRules::CountDeposits(row, Construction::GhostPlace().value()), 0) << "however far the salt lies";

    map.Look({0, 0});
    constexpr int32_t watchtower = 6073;
    CityDriver::Place(house, {3, -24});
    Choose(watchtower);
    const int32_t reach = buildingAsset::Instance().Find(watchtower)->grid_count;
    const auto houses = RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, 1);
    // No road is near this house, and a tower beside the distant road would not reach it, so the
    // tower is offered close by although it lacks a road.
    EXPECT_THAT(Site::ObjectsAround(Construction::GhostPlace().value(), reach), testing::Contains(houses[0]->id));

    for (int32_t i = 0; i <= 6; ++i) CityDriver::Place(road, {i, -33});
    map.Look({3, 0});
    Choose(watchtower);
    // The new road is in reach of the house. Now both can be had at once, and the offer has to
    // take the road although it lies out of view.
    EXPECT_TRUE(Site::TouchesRoad(Construction::GhostPlace().value(), *buildingAsset::Instance().Find(watchtower)))
        << "there is a road, but out of sight";
}

TEST_F(BuildingTheCityTest, AFieldShowsTheReachOfTheFarmThatItWouldBelongTo)
{
    const auto outlined = []
    {
        const SceneObject& lines = TileObjMgr::Instance().LineObjsParent();
        // The frame is placed at the farm, so its parent's position tells whose reach is drawn.
        // {0, 0} stands for no frame, which is why neither farm is there.
        return lines.ChildCount() > 0 ? MapCommonMethod::WroldToCell(lines.WorldPosition().Flat()) : Vector2Int{};
    };
    CityDriver::Place(farm, {-20, 3});
    CityDriver::Place(farm, {20, 3});
    Choose(wheat);
    for (const int32_t i : {-20, 20})
    {
        Construction::MoveGhost(MapCommonMethod::CellToWrold({i, 6}));
        EXPECT_EQ(outlined(), (Vector2Int{i, 3}));
    }
    // Leaving the bar must take the frame away with the ghost.
    Press("BuildingItemPanel/F_BackBtn");
    EXPECT_EQ(outlined(), Vector2Int{});
}

TEST_F(BuildingTheCityTest, AFieldIsOfferedWithinTheReachOfAFarmInView)
{
    CityDriver::Place(farm, {6, 9});
    Choose(wheat);
    EXPECT_TRUE(EditSystem::Instance().IsPlace());
    // The next field in that direction would be out of the farm's reach, so the offer has to turn
    // back inside.
    Tap({{-1, 9}}); // at its edge: the row that he begins leads out
    EXPECT_TRUE(EditSystem::Instance().IsPlace());
}

TEST_F(BuildingTheCityTest, ADragOverForbiddenGroundIsRefusedOnce)
{
    Choose(wheat);
    Press("BuildingItemPanel/F_KSToggle");
    // There is no farm, so each cell under the drag is refused for the same reason. He must read
    // it once and not five times.
    map.Drag({1, -7}, {5, -7});
    driver.Step(0.5f);
    int32_t refusals = 0;
    for (const auto& [name, text] : WindowControls::List(WindowControls::FindWindow("NormalTips")))
        refusals += text == "这里不能建造。先建一座农庄：在农业一栏。";
    EXPECT_EQ(refusals, 1);
}

TEST_F(BuildingTheCityTest, AQuickDragFillsItsAreaAsASlowOneDoes)
{
    constexpr int32_t flagstones = 23019;
    const auto pixelOf = [](Vector2Int cell)
    { return IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold(cell)); };
    Choose(flagstones);
    Press("BuildingItemPanel/F_KSToggle");
    driver.Move(pixelOf({-3, 2}), pixelOf({2, 2}));
    const int32_t slowly = CountAlong(BuildingType::Garden, {-9, -9}, {9, 9});
    EXPECT_GT(slowly, 5);
    // Press, move and release come in a single frame, so the cells between were never under the
    // finger in any frame. They have to be filled in, to give the same number as the slow drag in
    // the other row.
    Input::Press(0, pixelOf({-3, -4}));
    Input::Move(0, pixelOf({2, -4}));
    Input::Release(0);
    driver.Step(0.1f);
    EXPECT_EQ(CountAlong(BuildingType::Garden, {-9, -9}, {9, 9}), 2 * slowly);
}

TEST_F(BuildingTheCityTest, ASlowTapPicksABuildingAndOnlyALongOneShowsItsCard)
{
    Platform::Get().isMobile = true;
    // Set back on leaving, however the test ends, because the other tests run as on a desktop.
    const AtEnd back([] { Platform::Get().isMobile = false; });
    Press("MainUIPanel/F_BuildBtn");
    Press("BuildingItemPanel/Tab1/S_SelectTypeBtn");
    driver.Touch("BuildingItemPanel/F_Item[0]/S_Button");
    // After 0.8 seconds the card is up, and letting go then closes it without choosing. A press of
    // 0.35 seconds is still a choice.
    driver.Step(0.8f);
    EXPECT_TRUE(WindowControls::IsShown("BuildingItemPanel/F_HintBg"));
    driver.Release();
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_HintBg"));
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate"));
    driver.Step(0.3f);
    driver.Hold("BuildingItemPanel/F_Item[0]/S_Button", 0.35f);
    EXPECT_TRUE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate"));
}

TEST_F(BuildingTheCityTest, ACardShowsWhileTheMouseRestsOnItsBuilding)
{
    Press("MainUIPanel/F_BuildBtn");
    Press("BuildingItemPanel/Tab1/S_SelectTypeBtn");
    const auto rest = [&](const char* control)
    {
        // Moves the pointer without pressing, as resting the mouse does. The card must follow from
        // item to item and close over something that is none.
        Input::Move(0, Canvas::AreaOnScreen(WindowControls::Find(control)).Centre());
        driver.Step(0.1f);
        return WindowControls::IsShown("BuildingItemPanel/F_HintBg");
    };
    EXPECT_TRUE(rest("BuildingItemPanel/F_Item[0]/S_Button"));
    EXPECT_TRUE(rest("BuildingItemPanel/F_Item[1]/S_Button"));
    EXPECT_FALSE(rest("BuildingItemPanel/F_SelectTypeBtn"));
    EXPECT_TRUE(rest("BuildingItemPanel/F_Item[0]/S_Button"));
    // With a mouse the length of the press does not matter: what would open a card on a phone is a
    // plain click here.
    driver.Hold("BuildingItemPanel/F_Item[0]/S_Button", 0.8f);
    EXPECT_TRUE(WindowControls::IsShown("BuildingItemPanel/F_BeginCreate")) << "however slow the click";
    EXPECT_FALSE(WindowControls::IsShown("BuildingItemPanel/F_HintBg")) << "it would cover the bar";
    Press("BuildingItemPanel/F_SelectTypeBtn");
    Press("BuildingItemPanel/Tab4/S_SelectTypeBtn");
    EXPECT_TRUE(rest("BuildingItemPanel/F_Item[2]/S_Button"));
    EXPECT_EQ(Read("BuildingItemPanel/F_NeedItem[0]/S_NumText"), "2,400");
}

TEST_F(BuildingTheCityTest, AWaterWheelIsOfferedAtTheBankInViewAndNeedsNoRoadToWaterAChannel)
{
    constexpr int32_t wheel = 6080, river = 9001;
    // Brings a river close to the town, so that a bank is in view from the start.
    for (int32_t i = 13; i < 16; ++i)
        for (int32_t j = -8; j < 4; ++j) CityDriver::Place(river, {i, j});
    Choose(wheel);
    EXPECT_TRUE(EditSystem::Instance().IsPlace());
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"), testing::Not(HasSubstr("道路")));

    constexpr int32_t channel = 20017;
    Confirm();
    Choose(channel);
    const Vector2 start = Construction::GhostPlace().value();
    // The first piece is taken as offered. It holds water only if it was offered where the wheel
    // can feed it.
    Confirm();
    const GridPointPtr piece = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Raceline, start);
    ASSERT_TRUE(piece);
    EXPECT_TRUE(Channels::IsWater(piece->id)) << "it began in the middle of the town";
}

TEST_F(BuildingTheCityTest, AWaterWheelIsOfferedAtTheRiverThatHeLooksAtThoughTheRoadsLieFarFromIt)
{
    constexpr int32_t wheel = 6080;
    for (int32_t i = 26; i < 35; ++i) CityDriver::Place(road, {i, -18});
    // The same wheel from two views, one with the water in sight and one without. Neither the
    // distance to the roads nor the look elsewhere may leave it without a place.
    for (const Vector2Int looked : {Vector2Int{30, 0}, {0, -26}}) // from there, it is out of view
    {
        map.Look(looked);
        Choose(wheel);
        EXPECT_TRUE(EditSystem::Instance().IsPlace()) << looked.x << " " << looked.y;
    }
}

TEST_F(BuildingTheCityTest, AWaterWheelIsOfferedOnTheBankOfTheFieldsAndItsChannelsLeadToThem)
{
    constexpr int32_t wheel = 6080;
    CityDriver::Place(farm, {4, 2});
    CityDriver::Place(loggingCamp, {4, 25}); // no channel leads to its woods
    for (const Vector2Int cell : {Vector2Int{-6, 13}, {-3, 13}}) CityDriver::Place(house, cell); // beside the bridge
    map.Look({0, 10}); // the road beyond it is in view
    Choose(wheel);
    EXPECT_TRUE(EditSystem::Instance().IsPlace());
    constexpr int32_t river = 16;
    // The river's middle row. The farm's fields lie below it, so the wheel must too, despite the
    // camp and the road on the other side.
    EXPECT_LT(MapCommonMethod::WroldToCell(Construction::GhostPlace().value()).y, river);

    constexpr int32_t channel = 20017;
    const Vector2 field = MapCommonMethod::CellToWrold({8, 4});
    CityDriver::Place(wheat, {8, 4});
    CityDriver::Place(wheel, {6, 14});
    CityDriver::Place(house, {4, 13});
    Choose(channel);
    // Six pieces, accepted one after the other, must bring water within reach of the field without
    // a tap.
    for (int i = 0; i < 6; ++i) Confirm();
    const auto wetAround = [&]
    { return FieldCover::GetCropFertileState(*BuildGridManager::Instance().mQuadTree, field); };
    const int32_t wet = wetAround();
    EXPECT_GT(wet, 0);
    Choose(channel); // on another day
    Confirm();
    // The count grows by one for one more wet piece near the field. A new run begun at the wheel
    // would not raise it in that way.
    EXPECT_EQ(wetAround(), wet + 1) << "it goes on from where he left it";
}

TEST_F(BuildingTheCityTest, ARiverTradingPostIsOfferedWhereItKeepsItsRoadWhenItTurnsToTheWater)
{
    constexpr int32_t riverPost = 21006, yangzhou = 105;
    Construction::Begin(*buildingAsset::Instance().Find(riverPost));
    const Vector2 place = Construction::GhostPlace().value();
    // Read before building, because it is the ghost's picture. It must equal that of the finished
    // post: what he sees while choosing is already turned to the water, on the side where it keeps
    // its road.
    const auto preview = EditSystem::Instance().PaintingObject->Get<CityObject>()->spriteRenderer()->sprite;
    ASSERT_TRUE(Construction::CreateBuild(*buildingAsset::Instance().Find(riverPost), yangzhou));
    EXPECT_TRUE(RoleManager::Instance().mHaveHouserInfo.mTradingPosts->First()->isHaveWay);
    const GridPointPtr post = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Build, place);
    EXPECT_EQ(preview, SceneEditorManager::Instance().FindObj(post)->spriteRenderer()->sprite) << "turned already";
}

TEST_F(BuildingTheCityTest, WhoPutsAHarbourOnAHouseIsToldOfTheHouse)
{
    // Trade has to be open before the list is read; otherwise the harbour would have no place in
    // it and its index would be of no use.
    for (const auto& [id, city] : RoleManager::Instance().mCitys->Citys) city->isTrade = 1;
    const std::vector<BuildMenu::BuildingData> posts = BuildMenu::ItemsOf(BuildMenu::tradingPostTab);
    const auto harbour =
        std::ranges::find_if(posts, [](const auto& post)
                             { return post.pro->Is(TradingPostKind::AtWater) && post.citypro->enter_point > 0; });
    CityDriver::Place(house, {3, 2});
    Press("MainUIPanel/F_BuildBtn");
    Press(fmt::format("BuildingItemPanel/Tab{}/S_SelectTypeBtn", BuildMenu::tradingPostTab));
    Press(fmt::format("BuildingItemPanel/F_Item[{}]/S_Button", harbour - posts.begin()));
    Tap({{3, 2}});
    Confirm();
    const std::string told = Read("NormalTips/F_Item[0]/S_Text");
    // The tip after the refused confirm and the bar must give the same reason, here the house that
    // is in the way.
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"), HasSubstr(told));
}

TEST_F(BuildingTheCityTest, ForABridgeOfAnotherLengthTheOneThatReachesOverTheRiverIsOffered)
{
    constexpr int32_t ofSix = 14006;
    Choose(ofSix);
    // The river at hand may need a bridge of another length. Whatever was chosen, the ghost must
    // stand where building is allowed.
    EXPECT_TRUE(Construction::IsAllowed());
}

TEST_F(BuildingTheCityTest, ARunOfGardenWallGoesOnOverARoad)
{
    constexpr int32_t fence = 23032;
    for (const int32_t j : {-10, -9, -8}) CityDriver::Place(road, {0, j});
    Choose(fence);
    Tap({{-3, -9}, {3, -9}});
    for (int32_t i = -3; i <= 3; ++i)
        EXPECT_TRUE(std::ranges::any_of(CityDriver::Rows({i, -9}),
                                        [](int32_t row) { return BuildingType::Of(row) == BuildingType::Garden; }))
            << i;
}

TEST_F(BuildingTheCityTest, TheBarTellsWhyAPlaceIsNoGoodBeforeHePays)
{
    const auto told = [] { return Read("BuildingItemPanel/F_MoveTxts"); };
    const auto isOkOn = []
    { return WindowControls::Find("BuildingItemPanel/F_ConfirmButton").Get<Pressable>()->IsInteractable(); };
    Press("MainUIPanel/F_WayBtn");
    Tap({{-6, 0}, {1, 0}, {6, 0}});
    Press("ConstructionStatePanel/F_BackBtn");
    Choose(farm);
    Tap({{3, 0}});
    EXPECT_THAT(told(), HasSubstr("这里已有道路"));
    // On a road the button is off, as it cannot be built there. At {3, -5} the road is merely
    // lacking: the bar warns, but he may go on.
    EXPECT_FALSE(isOkOn());
    Tap({{3, -5}});
    EXPECT_THAT(told(), HasSubstr("未与主路连接"));
    EXPECT_TRUE(isOkOn());
    Tap({{3, -2}});
    EXPECT_THAT(told(), Not(HasSubstr("未与主路连接")));
    Choose(saltWorks);
    Tap({{3, -2}});
    EXPECT_THAT(told(), HasSubstr("请到工业里找盐滩"));
    CityDriver::Place(saltFlat, {3, -6});
    // Tapped again so that the bar judges the place anew. With salt in reach the next thing that
    // is lacking comes up, the watchtower.
    Tap({{3, -2}});
    EXPECT_THAT(told(), HasSubstr("附近没有瞭望塔"));
    Choose(wheat);
    Tap({{3, -2}});
    EXPECT_THAT(told(), HasSubstr("先建一座农庄"));
    // A farm now exists but is too far away, which is another fault than having none and must read
    // differently.
    CityDriver::Place(farm, {20, 3});
    Tap({{3, -2}});
    EXPECT_THAT(told(), HasSubstr("要在农庄的范围内"));

    // A channel goes on from its last piece.
    Choose(20017);
    Tap({{-6, 4}, {-2, 4}});
    EXPECT_THAT(told(), Not(HasSubstr("这里已有")));

    // It speaks of the house that he sees, not of the meadow under his mouse.
    Choose(house);
    // Moves the pointer over a place without a road, with no press. The ghost stays where it was
    // offered, and the text has to go with the ghost.
    Input::Move(0, IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold({3, 5})));
    driver.Step(0.1f);
    EXPECT_THAT(told(), Not(HasSubstr("未与主路连接")));
    // Where it would have no road, it waits for his OK.
    Tap({{3, 5}});
    EXPECT_EQ(TypeAt({3, 5}), 0);
    Confirm();
    EXPECT_EQ(TypeAt({3, 5}), BuildingType::Building);
    // So does a deposit that no works reach.
    Choose(saltFlat);
    Tap({{6, 6}});
    EXPECT_EQ(TypeAt({6, 6}), 0);
    // Even his OK is refused here, unlike the house without a road: a deposit out of reach of any
    // works would serve nobody.
    Confirm();
    EXPECT_EQ(TypeAt({6, 6}), 0) << "it would be of no use to anybody";
    CityDriver::Place(saltWorks, {-20, 3});
    Choose(saltFlat);
    // With works on the map, the offer itself has to lie in their reach, far as they are from the
    // last tap.
    EXPECT_FALSE(
        BuildingRules::IsOutOfReach(*buildingAsset::Instance().Find(saltFlat), Construction::GhostPlace().value()));

    Choose(loggingCamp);
    Construction::MoveGhost(MapCommonMethod::CellToWrold({3, -2}));
    driver.Step(0.1f);
    EXPECT_THAT(told(), testing::ContainsRegex("<color=#ff8a70>.*附近树木: [0-9]+/50</color>")) << "it is the fault";
}

TEST_F(BuildingTheCityTest, ABuildingSaysOnTheMapWhatItWaitsFor)
{
    constexpr int32_t kiln = 6026, watchtower = 6073, watchHouse = 6071, pharmacy = 6048, terrace = 25001;
    CityManage::Instance().mUserData.lv = 9;
    // Reads the sign over a building, or an empty text when it has none or it is hidden. The half
    // second lets the sign catch up with what was just built or given.
    const auto says = [&](int32_t row, Vector2Int cell)
    {
        driver.Step(0.5f);
        const Vector2 place = MapCommonMethod::CellToWrold(cell);
        const SceneObject* label = SceneEditorManager::Instance().FindSceneObject(place, row)->Object().Find("Lack");
        return label && label->IsActiveSelf() ? label->Get<TextRenderer>()->Text() : "";
    };
    const Vector2Int cell{3, -2}, site{-8, -8};
    const auto shop = BuildingRules::Of(CityDriver::Place(kiln, cell));
    // Only the most pressing lack is shown, in a fixed order: road, watchtower, watch house,
    // pharmacy, then goods. The steps below remove them one at a time.
    EXPECT_EQ(says(kiln, cell), "未与主路连接");
    Press("MainUIPanel/F_WayBtn");
    Tap({{-6, 0}, {1, 0}, {6, 0}});
    Press("ConstructionStatePanel/F_BackBtn");
    EXPECT_EQ(says(kiln, cell), "缺瞭望塔");
    CityDriver::Place(watchtower, {-2, 1});
    EXPECT_EQ(says(kiln, cell), "缺巡捕房");
    CityDriver::Place(watchHouse, {-4, 1});
    EXPECT_EQ(says(kiln, cell), "缺药铺");
    const int64_t cure = CityDriver::Place(pharmacy, {-6, 1});
    // Whatever he owned at the start would hide the lack of goods, so the bag is emptied first.
    RoleManager::Instance().mDataBag->Bags.clear();
    EXPECT_EQ(says(kiln, cell), "缺货停工");
    Tap({cell});
    const auto hint = [] { return Read("BuildInfoPanel/F_Hint"); };
    EXPECT_NE(hint(), "");
    // Just one round of inputs. Sign and window must both follow without the building being opened
    // again.
    for (const auto [good, num] : shop->Inputs()) driver.Give(good, num);
    EXPECT_EQ(says(kiln, cell), "可以开工了");
    EXPECT_EQ(hint(), "");
    ASSERT_TRUE(shop->BeginWork());
    EXPECT_EQ(says(kiln, cell), "");
    constexpr int32_t mill = 6020, meal = 10009;
    const Vector2Int kitchen{6, -2};
    const int64_t cook = CityDriver::Place(mill, kitchen);
    EXPECT_EQ(says(mill, kitchen), "缺饭食");
    driver.Give(meal, 1);
    EXPECT_EQ(says(mill, kitchen), "");
    constexpr int32_t loggingCamp = 6029, woods = 37001, saltWorks = 6033, saltFlat = 13001;
    for (const auto [works, ground, place] :
         {std::tuple{loggingCamp, woods, Vector2Int{3, 2}}, std::tuple{saltWorks, saltFlat, Vector2Int{0, -2}}})
    {
        CityDriver::Place(works, place);
        EXPECT_EQ(says(works, place), "附近没有它要的资源");
        // Works without their ground say so. Placing the ground makes them ready, and removing it
        // brings the sign back, so the sign must follow what stands around and not just its own
        // building.
        const int64_t found = CityDriver::Place(ground, {place.x, place.y + 3});
        EXPECT_EQ(says(works, place), "可以开工了");
        Site::Demolish(found);
        EXPECT_EQ(says(works, place), "附近没有它要的资源");
    }
    Site::Demolish(cook);
    // The kiln is at work by now. Losing the pharmacy must still show on it at once.
    Site::Demolish(cure);
    EXPECT_EQ(says(kiln, cell), "缺药铺");
    const auto placeNames = []
    {
        std::vector<std::string> names;
        for (const SceneObject* object : TileObjMgr::Instance().MountObjsParent().Children())
            if (const SceneObject* name = object->Find("F_Text1")) names.push_back(name->Get<TextRenderer>()->Text());
        return names;
    };
    // Chinese comes last, so the texts checked further down are again in that language.
    for (const auto& [language, sign, ruins] : {std::tuple{LanguageType::English, "No pharmacy", "The Great Wall"},
                                                std::tuple{LanguageType::SimplifiedChinese, "缺药铺", "长城遗址"}})
    {
        langAsset::SetLangAsset(language);
        // Setting the language alone leaves the texts that are already on the map; this message
        // makes them be written anew.
        PlayerManager::Send("SettingLanguage");
        EXPECT_EQ(says(kiln, cell), sign);
        EXPECT_THAT(placeNames(), testing::Contains(ruins));
    }

    const auto wonder = RoleManager::Instance().mWonders->mWondersDict.at(CityDriver::Place(terrace, site));
    EXPECT_EQ(says(terrace, site), "");
    // Ends the stage at once. The sign and the tip then ask him to go on, and the next stage, with
    // its people and time, takes the sign away.
    Wonders::SetExpediteTime(*wonder);
    EXPECT_EQ(says(terrace, site), "可以进入下一阶段");
    EXPECT_THAT(WindowControls::List(WindowControls::FindWindow("NormalTips")),
                testing::Contains(testing::Pair(testing::_, "铜雀台第1阶段完工了，点开它接着修。")));
    Wonders::NextEngineering(*wonder, 60, 600);
    EXPECT_EQ(says(terrace, site), "");
}

TEST_F(BuildingTheCityTest, ATapOnAnEmptyHouseTellsWhy)
{
    constexpr Vector2Int byRoad{0, 2}, apart{6, 6};
    CityDriver::Place(road, {0, 0});
    // Two empty houses with different reasons: the one by the road waits for people to arrive, the
    // other has no road for them to come by.
    for (const auto& [cell, reason] : {std::pair{byRoad, "移民"}, {apart, "主路"}})
    {
        CityDriver::Place(house, cell);
        Tap({cell});
        EXPECT_THAT(Read("BuildInfoPanel/F_Hint"), HasSubstr(reason));
    }
}

TEST_F(BuildingTheCityTest, ATapLaysARoadWhereverTheBarWouldDoSo)
{
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    Press("MainUIPanel/F_WayBtn");
    std::optional<Vector2Int> reeds; // at the river's bank
    for (int32_t i = 0; i < 60 && !reeds; ++i)
        for (int32_t j = -60; j < 0 && !reeds; ++j)
            if (const Vector2 at = MapCommonMethod::CellToWrold({i, j});
                grid.GetUseGridPoint(TileUseState::Animal, at) && !grid.TileIsUse(road, at))
                reeds = {i, j};
    // If the search found nothing, value() throws and the test fails here instead of tapping at a
    // place of no meaning.
    Tap({reeds.value()});
    EXPECT_EQ(CountAlong(BuildingType::Road, *reeds, *reeds), 1);
}

TEST_F(BuildingTheCityTest, WhoClearsTheMapIsToldThatTreesStay)
{
    std::optional<Vector2Int> tree;
    for (int32_t i = 0; i < 30 && !tree; ++i)
        if (const Vector2Int at{25, i - 15};
            SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Tree, MapCommonMethod::CellToWrold(at)))
            tree = at;
    Press("MainUIPanel/F_EditorBtn");
    Tap({tree.value()});
    EXPECT_THAT(Read("NormalTips/F_Item[0]/S_Text"), HasSubstr("树木拆不掉"));
}

TEST_F(BuildingTheCityTest, ATapOnADepositNamesItAndWhoWorksIt)
{
    constexpr int32_t ironOre = 35046;
    CityDriver::Place(ironOre, {2, 2});
    map.Tap({2, 2});
    // The tip gives the deposit's name and then the building that works it, without any window
    // having been opened.
    EXPECT_THAT(WindowControls::List(WindowControls::FindWindow("NormalTips")),
                testing::Contains(testing::Pair(testing::_, HasSubstr("铁矿：炼铁炉"))));
}

TEST_F(BuildingTheCityTest, ARoofMeansItsBuilding)
{
    constexpr int32_t tower = 6073;
    const Vector2Int cell{2, 2};
    CityDriver::Place(tower, cell);
    driver.Step(0.5f);
    const Vector2 place = MapCommonMethod::CellToWrold(cell);
    const CityObject* object = SceneEditorManager::Instance().FindSceneObject(place, tower);
    const Rectangle picture = object->spriteRenderer()->Bounds();
    // Four fifths up the picture and in its middle, well above the cells that the tower stands on.
    const Vector2 roof{picture.Centre().x, picture.Max().y - picture.height / 5};
    // The ground behind the roof must be empty, or the tap could hit something there and prove
    // nothing about the picture.
    ASSERT_TRUE(Site::IsEmpty(MapCommonMethod::WorldToOwnPos(roof)));
    driver.Tap(IsometricUtil::WorldToScreen(roof));
    EXPECT_TRUE(WindowControls::IsShown("BuildInfoPanel"));
    // One height further up is past the picture. This tap means the ground and has to close the
    // window.
    driver.Tap(IsometricUtil::WorldToScreen(roof + Vector2{0, picture.height}));
    EXPECT_FALSE(WindowControls::IsShown("BuildInfoPanel"));
}

TEST_F(BuildingTheCityTest, ALiftedHouseComesBackUnlessItIsGone)
{
    Choose(house);
    Tap({{2, 2}});
    Confirm();
    Press("BuildingItemPanel/F_CloseBtn");
    const std::string built = City();
    // Held by a corner of the house and not by the cell that it counts from. The ghost must not
    // jump to the finger.
    map.Hold({1, 1}, 1.5f);
    EXPECT_EQ(Construction::GhostPlace(), MapCommonMethod::CellToWrold({2, 2})) << "it stays until he moves it";
    Tap({{6, 4}});
    // The game ends while the house is lifted. It has to be back at its old place afterwards,
    // neither lost nor moved.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(City(), built);

    const auto own =
        RoleManager::Instance().mHaveHouserInfo.GetBuildingList(BuildingType::Building, BuildingKind::House).at(0);
    own->isHaveFire = true;
    map.Hold({2, 2}, 1.5f);
    // A burning house cannot be lifted; he gets the reason and no window for the move.
    EXPECT_FALSE(WindowControls::IsShown("ConstructionStatePanel"));
    EXPECT_THAT(WindowControls::List(WindowControls::FindWindow("NormalTips")),
                testing::Contains(testing::Pair(testing::_, "此处出现火灾")));

    own->isHaveFire = false;
    Tap({{6, 4}}); // or he would look at it still
    map.Hold({2, 2}, 1.5f);
    // The house disappears while its ghost is still in his hand. Going back must not put it on the
    // map again.
    Site::Demolish(own->id);
    Press("ConstructionStatePanel/F_BackBtn");
    EXPECT_EQ(TypeAt({2, 2}), 0);
}

TEST_F(BuildingTheCityTest, NothingIsBuiltOnOreThicketsFerriesOrRuins)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    const Vector2 place = MapCommonMethod::CellToWrold({0, -6});
    for (const int32_t there : {35001, 35046, 35061, 37001, 18001, 14001, 24001})
    {
        const GridPointPtr point = std::make_shared<GridPoint>(GridPoint{1, there, place, 0, {}});
        // Puts one obstacle at a time straight into the grid, past the rules for building. It is
        // taken out again below, so that each round tests its own obstacle alone.
        grid.AddGridData(point);
        for (const int32_t row : {road, wall, house, farm, wheat, 6036, 9001, 18002, 20017, 22001, 23001, 25001})
            EXPECT_TRUE(grid.TileIsUse(row, place)) << row << " on " << there;
        grid.DelectGridData(*point);
    }
}

TEST_F(BuildingTheCityTest, RiversAreDugAndFilledOnceTheyAreBought)
{
    LogLines log;
    Press("MainUIPanel/F_EditorBtn");
    Tap({{0, 16}});
    // Before rivers are bought, tapping the water only gives this tip.
    EXPECT_THAT(log.Take(), HasSubstr("提示：1325"));
    Press("EditorStatePanel/F_Toggle");
    map.Drag({-2, 16}, {2, 16});
    EXPECT_FALSE(WindowControls::IsShown("EditorStatePanel/F_ConfirmButton")) << "a rectangle takes no water either";

    Press("MainUIPanel/F_RiverBtn");
    // The first press on the river button asks whether to buy, and this accepts. The next press
    // opens the digging itself.
    Press("SecondTimeConfirmPanel/F_ConCrButton");
    // Read after the purchase, so that the difference is the price of digging alone.
    const int32_t gold = Gold();
    Press("MainUIPanel/F_RiverBtn");
    Tap({{0, 0}, {3, 0}});
    // Two pieces of three by three cells, 18 in all, for 50 gold each.
    EXPECT_EQ(CountAlong(BuildingType::River, {-2, -2}, {5, 2}), 18);
    EXPECT_EQ(gold - Gold(), 100);

    Press("MainUIPanel/F_EditorBtn");
    Tap({{3, 0}});
    EXPECT_EQ(CountAlong(BuildingType::River, {-2, -2}, {5, 2}), 9);
    const auto pieceAt = [](Vector2Int cell)
    { return buildingAsset::Instance().Find(CityDriver::Rows(cell).at(0))->child_type; };
    // The cell at i = 1 bordered on the piece that was filled in. Its picture must change from
    // open water to an edge.
    EXPECT_EQ(pieceAt({1, 0}), static_cast<int32_t>(TileNeighbour::RigthTop)) << "it has a bank there again";

    constexpr int32_t bridge = 14003, waterWay = 19001;
    CityDriver::Place(bridge, {0, 0});
    CityDriver::Place(waterWay, {0, 1});
    // The tap clears the waterway and three of the nine cells of river; the rest must stay so that
    // the bridge keeps its water.
    Tap({{0, 1}});
    EXPECT_EQ(CountAlong(BuildingType::River, {-2, -2}, {5, 2}), 6) << "below the bridge it stays";
    EXPECT_EQ(CountAlong(BuildingType::Waterway, {0, 1}, {0, 1}), 0);
}

TEST_F(BuildingTheCityTest, TheBridgesThatCameWithTheLandKeepOthersAway)
{
    constexpr int32_t bridge = 14012; // the highway's crosses the river at -4,16
    // One cell to either side of the bridge at i = -4 is too close for another; two cells away is
    // far enough.
    for (const auto& [i, isFree] : {std::pair(-5, false), {-3, false}, {-2, true}})
        EXPECT_EQ(WaterSide::GetBridgeWantPutInPos(bridge, MapCommonMethod::CellToWrold({i, 16})), isFree) << i;
}

TEST_F(BuildingTheCityTest, EveryOfferOfTheMenuCanBeBuiltAlsoAfterAFireAndHasItsPicture)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    const auto& built = BuildGridManager::Instance().mQuadTree->GetBuildDatas().mBuildDatas;
    const auto world = [](int32_t i, int32_t j) { return MapCommonMethod::CellToWrold({i, j}); };
    // Lays a row over a whole rectangle by leading the ghost from cell to cell, as a drag does.
    const auto draw = [&](int32_t row, Vector2Int from, Vector2Int to)
    {
        Construction::Begin(*buildingAsset::Instance().Find(row));
        for (int32_t i = from.x; i <= to.x; ++i)
            for (int32_t j = from.y; j <= to.y; ++j)
            {
                Construction::MoveGhost(world(i, j));
                EditSystem::Instance().WorkContinous();
            }
    };
    // What some of them stand on: a road for gates, a channel and waters of every width for bridges.
    draw(road, {-14, -8}, {-14, -2});
    draw(road, {-14, -12}, {-11, -12});
    draw(20017, {-5, -18}, {-5, -14});
    std::map<int32_t, Vector2Int> places{{gate, {-14, -5}}, {gate + 1, {-12, -12}}, {14001, {-5, -16}}};
    // A road for the bazaar, and beautiful ground for the palace.
    const Vector2Int market{-45, -30}, court{-55, -30};
    draw(road, market + Vector2Int{0, -2}, market + Vector2Int{0, 2});
    places[6021] = market;
    for (int32_t store = 16001; store <= 16007; ++store) places[store] = market;
    places[6078] = court;
    // Adds the beauty by hand, as gardens planted for it would take up the ground.
    BuildGridManager::Instance().mQuadTree->ChangeEnvironment().AddBeautifyLv(
        MapCommonMethod::WroldToGameVector(world(court.x, court.y)), 4);
    for (int32_t row = 14003, i = -14; row <= 14007; ++row)
    {
        const int32_t width = buildingAsset::Instance().Find(row)->size_x;
        // For a bridge w cells long the ghost passes w - 2 columns, so that both ends can rest on
        // land. The next water begins w + 1 columns further on, which keeps the waters apart.
        draw(9001, {i, 2}, {i + width - 3, 4});
        places[row] = {i, 3};
        i += width + 1;
    }

    for (const int32_t tab : {9, 8, 1, 2, 3, 4, 5, 6, 7, 10, 11, 12}) // gates and bridges while their places are free
    {
        if (tab == BuildMenu::tradingPostTab)
            for (const auto& [id, city] : RoleManager::Instance().mCitys->Citys) city->isTrade = 1;
        const std::vector<BuildMenu::BuildingData> items = BuildMenu::ItemsOf(tab);
        EXPECT_FALSE(items.empty()) << "tab " << tab;
        for (const BuildMenu::BuildingData& item : items)
        {
            const buildingProperty& row = *item.pro;
            SCOPED_TRACE(row.ID32());
            EXPECT_EQ(BuildMenu::CanBegin(item).message, "");
            Construction::Begin(row);
            const int32_t neighbour = item.citypro ? item.citypro->ID32() : 0;

            const bool wantsWater = row.type == BuildingType::Ferry || row.ID32() == 21006 ||
                                    row.Is(BuildingKind::ClayPit, BuildingKind::FishingPort, BuildingKind::WaterWheel);
            const Vector2Int start = places.contains(row.ID32()) ? places[row.ID32()]
                                     : wantsWater                ? Vector2Int{0, 16}
                                                                 : Vector2Int{0, -12};
            // The checks that need no ghost come first. The others judge the place where the ghost
            // stands, so it is moved there and stays: after a success it marks the place that was
            // found.
            const auto fitsAt = [&](Vector2 place)
            {
                if (grid.TileIsUse(row.ID32(), place) || BuildingRules::IsOutOfReach(row, place)) return false;
                Construction::MoveGhost(place);
                return Construction::Refusal(row).empty() && Construction::CanTradeWith(row, neighbour);
            };
            bool fits = false;
            for (int32_t ring = 0; ring < 60 && !fits; ++ring)
                for (int32_t i = -ring; i <= ring && !fits; ++i)
                    for (int32_t j = -ring; j <= ring && !fits; j += std::abs(i) == ring ? 1 : 2 * ring)
                        fits = fitsAt(world(start.x + i, start.y + j));
            // Valid because the search stops at the first place that fits, with the ghost still on
            // it.
            const Vector2 place = Construction::GhostPlace().value();
            const size_t before = built.size();
            // Just one point may be added. A failure is noted and the next item tried, so that one
            // run names every row that can't be built.
            if (!fits || !Construction::CreateBuild(row, neighbour) || built.size() != before + 1)
            {
                ADD_FAILURE() << "it can't be built";
                continue;
            }
            Construction::End();
            map.Look(MapCommonMethod::WroldToCell(place));
            GridPointPtr point;
            for (const auto& [id, each] : built) point = each; // the last
            const CityObject* object = grid.FindObj(point);
            EXPECT_TRUE(object && object->spriteRenderer() && object->spriteRenderer()->sprite);
            constexpr int32_t withRecords[] = {BuildingType::Building, BuildingType::Store, BuildingType::Ferry,
                                               BuildingType::TradingPost, BuildingType::Camp};
            // These types do something only through a record of their own; a picture on the map
            // would not be enough.
            if (std::ranges::count(withRecords, row.type))
                EXPECT_TRUE(RoleManager::Instance().mHaveHouserInfo.GetBuilding(point->id)) << "it does nothing";
            if (neighbour != 0) EXPECT_EQ(RoleManager::Instance().mCitys->Citys.at(neighbour)->isBuild, point->id);
            if (row.type == BuildingType::Store) grid.ClearGridData(point); // there are more stores than stalls
            // What follows concerns fire, so it is left to the rows that need a watchtower.
            if (row.need_tower != 1) continue;
            BuildingRules::Of(point->id)->IsHaveFire(true);
            Incidents::Collapse(point->id, Disaster::Fire);
            for (const Vector2 cell : CityGrid::Footprint(point->buidlId, point->world))
                for (const GridPointPtr& ruin : Demolition::SelectOn({cell})) grid.ClearGridData(ruin);
            Construction::Begin(row);
            EXPECT_TRUE(fitsAt(place)) << "a tap clears each of its ruins";
            Construction::End();
            // The building is put back, so the items that come after it find it standing, as a
            // field needs its farm.
            grid.CreatBuildData(row.ID32(), place);
        }
    }
}
