/*
 * Plays the windows of the city's buildings from the tap that opens them to the goods, gold and
 * records they change. Tests place a building on the Town fixture's map, press controls by their
 * path, confirm or pay, and compare holdings before and after. Payments are answered by the
 * driver's server, so frames have to pass, through Step or WaitFor, before their effect can be
 * checked. Several tests change the world while a window or an answer is pending, to show that the
 * code looks at the present state again.
 */
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/SoldierRolls.h"
#include "city/grid/BuildGridManager.h"
#include "city/kinds/HouseRules.h"
#include "city/people/Hiring.h"
#include "city/works/Garrisons.h"
#include "city/works/MillOrders.h"
#include "city/works/Upgrades.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/Canvas.h"
#include "framework/PlayerManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "records/saves/CityLife.h"
#include "save/PlayerRecords.h"
#include "save/Research.h"
#include "tests/halls/Town.h"

// What a tap on a building of the city leads to.

class BuildingWindowsTest : public Town
{
protected:
    /// The value of a line of the view that shows.
    static std::string Fact(int32_t line) { return Read(fmt::format("BuildCommonPanel/F_Fact[{}]/S_Val", line)); }
};

TEST_F(BuildingWindowsTest, EveryKindOpensItsView)
{
    // One line for each kind: where it is placed, which control to read once its window is open,
    // and the number of the translated text expected there.
    struct Kind
    {
        int32_t row;
        Vector2Int cell;
        const char *control, *text;
    };
    // The buildings stay on the map while the loop goes on, so they need cells that don't overlap.
    const Kind kinds[] = {{hut, {-4, 2}, "BuildCommonPanel/F_House/F_Fact[0]/S_Name", "56"},
                          {farm, {3, -2}, "BuildCommonPanel/F_Plain/F_Fact[1]/S_Name", "26"},
                          {wheat, {3, -5}, "BuildCommonPanel/F_Crop/F_NeedDes", "43"},
                          {23001, {6, 4}, "BuildCommonPanel/F_Plain/F_Fact[1]/S_Name", "28"},
                          {6019, {-9, -2}, "BuildCommonPanel/F_Plain/F_Fact[1]/S_Name", "51"},
                          {kiln, {-1, -2}, "BuildCommonPanel/F_Industry/F_ProductionBtn", "44"},
                          {camp, {7, -2}, "BuildCommonPanel/F_Industry/F_ProductionBtn", "44"},
                          {wonder, {0, 9}, "BuildCommonPanel/F_Wonder/F_NeedDes", "23"},
                          {5001, {-9, 5}, "BuildCommonPanel/F_Plain/F_Fact[0]/S_Name", "55"},
                          {mill, {-5, -2}, "MillPanel/F_Recipe[5]/S_NameText", "1464"}};
    for (const Kind& kind : kinds)
    {
        SCOPED_TRACE(kind.row);
        PlaceAndOpen(kind.row, kind.cell);
        EXPECT_EQ(Read(kind.control), ZCommonFunction::TranslationString(kind.text));
        // The mill opens a window of its own, so this control of the common one isn't shown for
        // it. The wonder uses the common window but must not offer to be cleared.
        EXPECT_EQ(IsShown("BuildCommonPanel/F_ClearBtn"), kind.row != mill && kind.row != wonder)
            << "it stays for good";
        Close(kind.row == mill ? "MillPanel" : "BuildCommonPanel");
    }
}

TEST_F(BuildingWindowsTest, AFarmTellsWhenItsCropsAreRipe)
{
    const auto hint = [] { return Read("BuildCommonPanel/F_Plain/F_Hint"); };
    map.Place(farm, {3, -2});
    // Two fields of the same crop: the hint still has a single entry for wheat, as the exact text
    // at the end shows.
    for (const int32_t i : {3, 4}) map.Place(wheat, {i, -5});
    OpenAt({3, -2});
    const std::string first = hint();
    EXPECT_THAT(first, testing::MatchesRegex("小麦：.*后成熟"));
    // Long enough for the remaining time in the text to change, without the window being opened
    // again.
    driver.Step(2);
    EXPECT_NE(hint(), first) << "it goes on while he looks";
    // Makes the crop due at once, so the test doesn't have to wait for the real growing time.
    CropGrowth::SetExpediteTime(*Crops::Instance().OfKind(1));
    driver.Step(0.1f);
    EXPECT_EQ(hint(), "小麦：已成熟");
}

TEST_F(BuildingWindowsTest, AHousePaysItsTaxesOnceAndIsUpgraded)
{
    const auto house = FullHut({-4, 2});
    // Need and taxes are started by hand, so the view opens on a house whose taxes are already
    // running.
    HouseRules(*house).HouseNeed();
    HouseRules(*house).HouseBeginTaxes();
    const int32_t gold = Holdings::Of(GoldItem);
    OpenAt({-4, 2});
    // Measured now and again after the taxes are collected: the value's area must not keep a
    // different width when its text changes in between.
    const auto width = []
    { return Canvas::AreaOnScreen(WindowControls::Find("BuildCommonPanel/F_Fact[1]/S_Val")).width; };
    const float firstWidth = width();
    Press("BuildCommonPanel", {"F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_TaxesBtn");
    // Read before the button is pressed, because collecting changes the view. The gold must then
    // grow by exactly the amount that was shown.
    const int32_t tax = std::stoi(Fact(1));
    Press("BuildCommonPanel", {"F_TaxesBtn"});
    EXPECT_GT(tax, 0);
    EXPECT_EQ(Holdings::Of(GoldItem), gold + tax);
    EXPECT_FALSE(IsShown("BuildCommonPanel/F_TaxesBtn"));
    EXPECT_EQ(width(), firstWidth);

    // The upgrade costs 180. With 179 it is refused and nothing changes; with 180 it succeeds and
    // leaves 0, which also shows that the refused attempt took nothing.
    ChangeProfile([](auto& lord) { lord.gold = 179; });
    Press("BuildCommonPanel", {"F_UpLvBtn"});
    EXPECT_THAT(Read("HouseUpLevelPanel/F_Hint"), testing::HasSubstr("水井")) << "it only has protection";
    Close("HouseUpLevelPanel");
    City().mUserData.libertybuild = 1;
    Press("BuildCommonPanel", {"F_UpLvBtn"});
    EXPECT_THAT(Read("HouseUpLevelPanel/F_Hint"), testing::Not(testing::HasSubstr("水井"))) << "he is privileged";
    // The privilege is taken back while the window is still open. From here on the two presses
    // differ only in the gold he has.
    City().mUserData.libertybuild = 0;
    Press("HouseUpLevelPanel", {"F_LvButton"});
    EXPECT_TRUE(IsTold("194"));
    ChangeProfile([](auto& lord) { lord.gold = 180; });
    Press("HouseUpLevelPanel", {"F_LvButton"});
    EXPECT_EQ(house->build_id, hut + 1);
    // The view behind the upgrade window has to follow the new level without being opened again.
    EXPECT_EQ(Read("BuildCommonPanel/F_Level"), "Lv.2");
    EXPECT_EQ(Holdings::Of(GoldItem), 0);
    Close("BuildCommonPanel");

    Owned().mHouses->Get(map.Place(fineHouse, {-8, 2}))->people_count = 10;
    OpenAt({-8, 2});
    Press("BuildCommonPanel", {"F_UpLvBtn"});
    EXPECT_EQ(Read("HouseUpLevelPanel/F_TaxesNum"), "183") << "not what a common house with as many people pays";
    for (const char* window : {"HouseUpLevelPanel", "BuildCommonPanel"}) Close(window);

    const auto hungry = Owned().mHouses->Get(map.Place(hut + 4, {-8, -6}));
    hungry->people_count = 20;
    constexpr int32_t cloth = 10018;
    // Takes away the whole stock of cloth, whatever the fixture gave, so that the house is certain
    // to lack it.
    RoleManager::Instance().MinusRoleResData(cloth, Holdings::Of(cloth));
    OpenAt({-8, -6});
    EXPECT_THAT(Read("BuildCommonPanel/F_ShiCaiText"), testing::HasSubstr("麻布"));
    Press("BuildCommonPanel", {"F_UpLvBtn"});
    // The hint names both the meal that is needed and the mill, so the player learns where to get
    // it.
    EXPECT_THAT(Read("HouseUpLevelPanel/F_Hint"),
                testing::AllOf(testing::HasSubstr("家常饭"), testing::HasSubstr("磨坊")));
    for (const char* window : {"HouseUpLevelPanel", "BuildCommonPanel"}) Close(window);

    house->people_count = 8;
    house->lackHouseEeedId = 2;
    OpenAt({-4, 2});
    EXPECT_THAT(Read("BuildCommonPanel/F_Hint"), testing::HasSubstr("少了它")) << "it doesn't wait for 0 people";

    // Gives more than enough gold, so a refusal can't come from the price. The window still holds
    // a house that no longer exists, and the press must take nothing and close it.
    ChangeProfile([](auto& lord) { lord.gold = 1000; });
    Press("BuildCommonPanel", {"F_UpLvBtn"});
    Owned().Remove(house->id);
    Press("HouseUpLevelPanel", {"F_LvButton"});
    EXPECT_EQ(Holdings::Of(GoldItem), 1000) << "somebody has torn it down meanwhile";
    EXPECT_FALSE(IsShown("HouseUpLevelPanel"));
}

TEST_F(BuildingWindowsTest, MealsAreQueuedCancelledAndSpedUpButNotPaidForOnceDueOrGone)
{
    const auto own = Owned().mMills->Get(PlaceAndOpen(mill, {-5, -2}));
    // The queue has room for two. The third order is refused with a message, and the first two
    // stay as they are.
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton", "F_Recipe[2]/S_RecruitButton", "F_Recipe[0]/S_RecruitButton"});
    ASSERT_EQ(own->ItemInfos.size(), 2u);
    EXPECT_TRUE(IsTold("200"));
    EXPECT_EQ(ZCMainCanvas::Instance().GetLayer(LT_Down_0)->ChildCount(), 1u) << "the first one's bar, over the mill";
    // Cancels the first order, so the meal of the third recipe moves to the front and is the one
    // sped up next.
    Press("MillPanel", {"F_DrillItem[0]/S_Button"});
    Confirm();
    // Read after the cancelling, so that anything it gives back doesn't disturb the sums below.
    const int32_t crystals = Holdings::Of(CrystalItem), meals = Holdings::Of(10011);
    Press("MillPanel", {"F_DrillItem[0]/S_SpeedButton"});
    Pay();
    driver.Step(2);
    EXPECT_EQ(Holdings::Of(10011), meals + 100);
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 14);

    // Empties the list of requests, so that the count at the end covers just the payments tried
    // from here on.
    driver.TakeRequests();
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton", "F_Recipe[2]/S_RecruitButton", "F_DrillItem[0]/S_SpeedButton"});
    // The payment question is already open for the first order when that order finishes. Paying
    // now must neither charge anything nor pass to the order that has moved up.
    driver.SkipHours(0.1);
    driver.Step(2);
    Pay();
    EXPECT_EQ(own->ItemInfos.size(), 1u) << "the next one isn't sped up in its place";
    // A start time of 0 makes the order long overdue while it is still in the list. OfferSpeedUp
    // has to notice this itself and ask for no payment.
    own->ItemInfos.front().startTime = 0;
    MillOrders::OfferSpeedUp({}, own); // before the city's clock has taken it out
    EXPECT_FALSE(IsShown("SecondTimeConfirmPanel"));
    EXPECT_EQ(CountOf(driver.TakeRequests(), "C2F_ConsumeCrystal"), 0);
}

TEST_F(BuildingWindowsTest, TwoPaymentsOnTheirWayAreBothDeliveredAndARefusedOneIsNot)
{
    const auto own = Owned().mMills->Get(PlaceAndOpen(mill, {-5, -2}));
    const int32_t crystals = Holdings::Of(CrystalItem), meals = Holdings::Of(10009);
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton", "F_Recipe[2]/S_RecruitButton"});
    // With the payment refused, the additional place in the queue must not be given: the count
    // stays at 2.
    driver.Server().Refuse(C2F_ConsumeCrystal::Type, ErrorCode::ERR_MyErrorCode, "no");
    Press("MillPanel", {"F_DrillItem[2]/S_AddButton"});
    Pay();
    EXPECT_EQ(own->millListcount, 2);

    // Code 0 lifts the refusal. The delay then keeps both payments under way together, so neither
    // may overwrite what the other is for.
    driver.Server().Refuse(C2F_ConsumeCrystal::Type, 0);
    driver.Server().SetDelay(3);
    for (const char* button : {"F_DrillItem[2]/S_AddButton", "F_DrillItem[0]/S_SpeedButton"})
    {
        Press("MillPanel", {button});
        Pay();
    }
    // Nothing is delivered before the server has answered.
    ASSERT_EQ(own->millListcount, 2);
    // With the window closed before the answers arrive, delivery can't depend on its controls.
    Close("MillPanel");
    driver.Step(5);
    EXPECT_EQ(own->millListcount, 3);
    EXPECT_EQ(Holdings::Of(10009), meals + 100);
    // The two prices are 1000 and 6. The sum fits only if both are charged once and the refused
    // payment not at all.
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 1000 - 6);
}

TEST_F(BuildingWindowsTest, AWorkshopIsStartedSpedUpCollectedMovedAndDemolished)
{
    const int64_t id = PlaceAndOpen(kiln, {-5, -2});
    // The first entry is the product's id, the second the amount of one run.
    const auto& product = buildingAsset::Instance().GetProperty(kiln).yield_res;
    const int32_t before = Holdings::Of(product[0]);
    Press("BuildCommonPanel", {"F_ProductionBtn", "F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_IndustrialHarvestBtn");
    // Harvest comes before stop, so the finished goods are in the store before the confirmed stop,
    // and the gain is exactly one run.
    Press("BuildCommonPanel", {"F_IndustrialHarvestBtn", "F_StopBtn"});
    Confirm();
    EXPECT_EQ(Holdings::Of(product[0]), before + product[1]);

    Press("BuildCommonPanel", {"F_UpliftBtn"});
    EXPECT_EQ(RoleManager::Instance().mGamePattern, GamePattern::MovePattern);
    // The tap merely picks the new cell; the move takes effect with the confirm button. Afterwards
    // the old cell has to be empty.
    map.Tap({-9, -2});
    Press("ConstructionStatePanel", {"F_ConfirmButton"});
    EXPECT_EQ(map.Rows({-9, -2}), std::vector{kiln});
    EXPECT_EQ(map.Rows({-5, -2}), std::vector<int32_t>());

    OpenAt({-9, -2});
    Press("BuildCommonPanel", {"F_ClearBtn"});
    Confirm();
    // Looked up by the id from before the move, which the building has kept. Demolishing must
    // remove its record and not just its picture.
    EXPECT_FALSE(Owned().GetBuilding(id));
    EXPECT_EQ(RoleManager::Instance().mGamePattern, GamePattern::CityPattern);
}

TEST_F(BuildingWindowsTest, AFirstLevelOfEachStudyOfWorkshopsIsFeltAndShown)
{
    constexpr int32_t yield = 201, thrift = 203;
    // The studies are finished before the view opens, so the amount it shows must already include
    // them.
    for (const int32_t study : {yield, thrift}) RoleManager::Instance().mDataResearchSkills.Finish(study);
    PlaceAndOpen(kiln, {-5, -2});
    const auto& row = buildingAsset::Instance().GetProperty(kiln);
    // The first level of each study is worth 2 units here: one raises what a run yields by 2, the
    // other lowers what it uses by 2. The number shown, the stock taken and the goods received
    // have to agree on this.
    const int32_t product = row.yield_res[0], more = row.yield_res[1] + 2, had = Holdings::Of(product);
    const IdNum input = row.yield_need_res[0];
    const int32_t stock = Holdings::Of(input.id);
    EXPECT_EQ(Read("BuildCommonPanel/F_PNum"), std::to_string(more));
    Press("BuildCommonPanel", {"F_ProductionBtn"});
    EXPECT_EQ(Holdings::Of(input.id), stock - (input.num - 2));
    Press("BuildCommonPanel", {"F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_IndustrialHarvestBtn");
    Press("BuildCommonPanel", {"F_IndustrialHarvestBtn"});
    EXPECT_EQ(Holdings::Of(product), had + more);
}

TEST_F(BuildingWindowsTest, ACampsSoldiersCountOnceForTasksFromEveryWindow)
{
    const auto own = Owned().GetBuilding(map.Place(camp, {3, -2}));
    // An hour makes a batch ready. Events are emptied just before the press, so the ones counted
    // come from this collection alone, and each kind must come exactly once.
    const auto collect = [&](const char* button, int32_t total)
    {
        driver.SkipHours(1);
        driver.Step(2);
        driver.TakeEvents();
        driver.Press(button);
        const auto events = driver.TakeEvents();
        EXPECT_EQ(SoldierRolls::Count(), total) << button;
        for (const char* event : {"TrainedSoldiersCountTask", "TrainedSoldiersCountTask1"})
            EXPECT_EQ(CountOf(events, event), 1) << button;
    };
    map.Tap({3, -2});
    // The first batch alone is started by hand. The two later ones are ready after another hour
    // without a new start, and the total grows by 20 each time: 20, 40, 60.
    Press("BuildInfoPanel", {"F_YieldBtn"});
    collect("BuildInfoPanel/F_HarvestBtn", 20);
    Press("BuildInfoPanel", {"F_InfoBtn"});
    collect("BuildCommonPanel/F_IndustrialHarvestBtn", 40);
    driver.Open("TownCenterInfoPanel", {1});
    // The third way leads through the town centre's list instead of the camp itself, and must
    // count the soldiers in the same way.
    Press("TownCenterInfoPanel", {"F_HeroTypeBtnObj[5]"});
    collect("TownCenterInfoPanel/F_ItemImage[0]/S_GetButton", 60);
}

TEST_F(BuildingWindowsTest, AWonderRisesByAStage)
{
    const auto tower = Upgrades::WonderOf(PlaceAndOpen(wonder, {0, 9}));
    const int32_t gold = Holdings::Of(GoldItem);
    Press("BuildCommonPanel", {"F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_BuildBtn");
    Press("BuildCommonPanel", {"F_BuildBtn"});
    // Without a server the gold can't be taken, so the press must leave the stage at 1 instead of
    // raising it in advance.
    driver.Server().Stop();
    driver.Step(0.1f);
    Press("WonderUpLevelPanel", {"F_LvButton"});
    EXPECT_EQ(tower->index, 1) << "nobody has taken the gold";
    driver.Server().Start();
    // Leaves time for the connection to come back. The 6000 are then paid once, so the failed
    // attempt was not made up for as well.
    driver.Step(10);
    Press("WonderUpLevelPanel", {"F_LvButton"});
    EXPECT_EQ(tower->index, 2);
    EXPECT_EQ(Holdings::Of(GoldItem), gold - 6000);
    // The button to speed up is there again, because the next stage is now under way.
    EXPECT_TRUE(IsShown("BuildCommonPanel/F_ExpediteBtn"));
}

TEST_F(BuildingWindowsTest, TheFinishedWallGetsOneGateWhichTakesGuards)
{
    const Vector2Int cell{-8, 8};
    const int64_t id = map.Place(Upgrades::greatWall, cell);
    map.Tap(cell);
    Press("BuildInfoPanel", {"F_WonderBtn"});
    EXPECT_TRUE(IsTold("70"));
    // The level is the condition that was refused above: with 32 the same button opens the window.
    City().mUserData.lv = 32;
    Press("BuildInfoPanel", {"F_WonderBtn"});
    Press("WonderUpLevelPanel", {"F_LvButton"});
    // Asked for after the button was pressed, because the test needs the record of the wall then
    // under construction.
    const auto wall = Upgrades::WonderOf(id);
    ASSERT_TRUE(wall);

    // Puts the wall at its last stage and lets a day pass, so that its work is certainly over.
    wall->index = wall->maxIndex;
    driver.SkipHours(24);
    driver.Step(2);
    // The end event is sent by hand in addition to the time that has passed, and there must still
    // be exactly one gate.
    PlayerManager::Send("WonderUpLevelEndEvent", {id});
    driver.Step(0.1f);
    EXPECT_EQ(std::ranges::count(map.Rows(cell), Upgrades::greatWallGate), 1);

    map.Tap(cell);
    EXPECT_TRUE(IsShown("BuildInfoPanel/F_EnterDefBtn"));
    OpenAt(cell);
    EXPECT_TRUE(IsShown("BuildCommonPanel/F_DefenseBtn"));
    const int32_t gold = Holdings::Of(GoldItem);
    // Ten presses end at 10/10 but cost 9 x 500 = 4500 gold, so one of the ten takes nothing.
    for (int32_t i = 0; i < 10; ++i) Press("BuildCommonPanel", {"F_AddSoldierButton"});
    EXPECT_EQ(Read("BuildCommonPanel/F_SText"), "驻防兵10/10");
    EXPECT_EQ(Holdings::Of(GoldItem), gold - 9 * 500);

    // The guards must have been saved with the city, not just be held by the window.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Garrisons::Instance().GetGateWallSData(id).slodiernum, 10) << "they were paid for";
}

TEST_F(BuildingWindowsTest, ASacrificeTakesItsUnlockAndThenBarsTheNext)
{
    PlaceAndOpen(shrine, {5, 2});
    Press("BuildCommonPanel", {"F_SacrificeBtn"});
    // Before the unlock the button gives a message in which the name of the feature is filled in.
    EXPECT_TRUE(IsTold("1312", {"祭祀"}));
    Unlock(137);
    // Ends whatever weather is in force, so that nothing bars the first sacrifice.
    RoleManager::Instance().mDataSeason->weatherEndTime = 0;
    const int32_t goods = RoleManager::Instance().mDataBag.GetAllItemNumble();
    Press("BuildCommonPanel", {"F_SacrificeBtn"});
    // The amount is read from the window before the press, as this is what the bag must lose.
    const int32_t offered = std::stoi(Read("FeteItemPanel/F_item[0]/S_Icon"));
    Press("FeteItemPanel", {"F_item[0]/S_GoodsBtn"});
    Press("BuildCommonPanel", {"F_SacrificeBtn"});
    // The second attempt follows while the first sacrifice still works. It must leave the window
    // open and take no goods, so the total falls by one offering.
    Press("FeteItemPanel", {"F_item[0]/S_GoodsBtn"});
    EXPECT_TRUE(IsShown("FeteItemPanel"));
    EXPECT_EQ(RoleManager::Instance().mDataBag.GetAllItemNumble(), goods - offered);
}

TEST_F(BuildingWindowsTest, GoldIsOfferedByTheCityWhoseHallItIs)
{
    PlaceAndOpen(shrine, {5, 2});
    Unlock(137);
    RoleManager::Instance().mDataSeason->weatherEndTime = 0;
    driver.Open("FeteItemPanel");
    // Looks for the offering by the text of its button, gold, so the test doesn't depend on its
    // place in the list.
    int32_t row = 0;
    while (Read(fmt::format("FeteItemPanel/F_item[{}]/S_GoodsBtn", row)) != "金币") ++row;
    CityManage::Instance().mInformBarracksList.cityList = {{.id = 5, .gold = 50'000}};
    // Makes city 5 the one the player is in. The request for the gold has to carry this id.
    CityManage::oldBarracksId = 5;
    // Drops what was sent while the window opened, so the request found below comes from the
    // press.
    driver.TakeRequests();
    Press("FeteItemPanel", {fmt::format("F_item[{}]/S_GoodsBtn", row)});
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::ContainsRegex("C2G_MinusGold.*\"barrid\":5")));
}

TEST_F(BuildingWindowsTest, IronWorksWithoutOreTakeNoWood)
{
    constexpr int32_t ironWorks = 6041, ore = 35046, wood = 10022;
    PlaceAndOpen(ironWorks, {3, -2});
    // Taken before the first try: the search for ore must come before the wood is taken, or a
    // refused start would still cost some.
    const int32_t before = Holdings::Of(wood);
    Press("BuildCommonPanel", {"F_ProductionBtn"});
    EXPECT_TRUE(IsTold("提示：需要在范围内修建铁矿，请到美化里找铁矿"));
    EXPECT_EQ(Holdings::Of(wood), before);
    // Near enough to count as within range. The same button now starts the work and uses wood.
    map.Place(ore, {3, -6});
    Press("BuildCommonPanel", {"F_ProductionBtn"});
    EXPECT_LT(Holdings::Of(wood), before);
}

TEST_F(BuildingWindowsTest, AGathererIsHiredOnce)
{
    constexpr int32_t loggers = 6029;
    const int64_t id = PlaceAndOpen(loggers, {3, -2});
    const int32_t gold = Holdings::Of(GoldItem);
    // No trees stand near the hut, so production is refused with a hint about what to build.
    // Hiring a worker is still possible.
    Press("BuildCommonPanel", {"F_ProductionBtn"});
    EXPECT_TRUE(IsTold("伐木小屋周围没有树木，请到工业找到木林建造在此处"));
    // Two presses in a row. The second must find the worker already hired, so 100 gold is taken
    // once.
    Press("BuildCommonPanel", {"F_WorkerButton", "F_WorkerButton"});
    EXPECT_TRUE(Hiring::IsWorker(id));
    EXPECT_EQ(Holdings::Of(GoldItem), gold - 100);
}
