/*
 * Plays the windows of the city's buildings as a player would: it presses controls, lets the
 * driver run, and compares what the windows say with his stores, his records and the requests
 * sent. It covers upgrades, drills, studies, the tavern and the guard posts. The fixture doesn't
 * enter the city by itself, so each test calls Enter before it opens a window. Some tests write
 * straight into the player's records to reach a state quickly.
 */
#include "city/territory/BuildingUpgrade.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"
#include "framework/PlayerManager.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_DrillSoldier.h"
#include "tests/halls/Town.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/Requirements.h"

// The buildings that the server keeps.

class TerritoryWindowsTest : public AtWindows
{
protected:
    static constexpr const char *barracks = "BuildingBarracksPanel", *tavern = "BuildingTavernInfoPanel",
                                *facility = "CityOutFacilityPanel";
    // Ids of buildings. The first two share the barracks window, so the id passed on opening
    // decides what it shows.
    static constexpr int32_t infantry = 2, academy = 4, inn = 10;

    void Enter(int32_t level)
    {
        driver.EnterCity();
        driver.MakeRich(level);
    }
    // Both sides start anew, so what a test still finds afterwards has come through the restart
    // and not from memory.
    void RestartGameAndServer()
    {
        driver.Restart();
        driver.RestartServer();
        driver.EnterCity();
    }
    // Another button of the same window than the one that Pay presses.
    void PayCoupons() { Press("SecondTimeConfirmPanel", {"F_AvaCrButton"}); }
};

TEST_F(TerritoryWindowsTest, EachOpensFromTheMainScreen)
{
    Enter(45);
    Press("MainUIPanel", {"F_NzButton"});
    int32_t place = 0;
    std::set<std::string> opened;
    for (int32_t era = 1; era <= 5; ++era)
        for (const int32_t id : EraEvolutionDataAsset::Instance().GetPro(City().mUserData.nationId, era)->buildins)
        {
            const BuildingDataProperty& row = BuildingDataAsset::Instance().GetProperty(id);
            // The place counts on for buildings that are skipped below too, since the buttons of
            // the main screen are numbered through all eras.
            const std::string button = fmt::format("F_NZImage[{}]/S_Button", place++);
            // Several buildings can share a window, which is then tried once. The name is noted
            // only if the window has a template.
            if (!Resources::Template("UIPanel/QPH/" + row.script) || !opened.insert(row.script).second) continue;
            Press("MainUIPanel", {button});
            const std::string window = row.script == "UnionPanel" ? "ApplyUnionPanel" : row.script; // he has no union
            EXPECT_TRUE(IsShown(window)) << window;
            // The button has to be there exactly when the table knows levels for this type, so a
            // missing one and a needless one both fail.
            EXPECT_EQ(IsShown(window + "/F_UpLvButton"), BuildingLvAsset::Instance().GetBuildMaxLv(row.build_type) > 0)
                << window;
            if (IsShown(window + "/F_NameLvText"))
            {
                EXPECT_TRUE(Read(window + "/F_NameLvText").starts_with(ZCommonFunction::TranslationString(row.name)));
            }
            // Closed again, so that the next round starts from the main screen.
            SceneManager::Instance().CloseWindos("UIPanel/QPH/" + window);
        }
    // Windows without a template are passed over silently above, so these make sure that the loop
    // has really reached the important ones.
    for (const char* window : {barracks, tavern, "TownCenterInfoPanel", "CityDefensePostPanel"})
        EXPECT_TRUE(opened.contains(window)) << window;
}

TEST_F(TerritoryWindowsTest, UpgradeStudyAndDrillGoOnAcrossARestartAndArePaidOnce)
{
    driver.RestartServer();
    Enter(20);
    const int32_t level = City().GetBuilding(infantry)->level, woodBefore = Holdings::Of(wood);
    driver.Open(barracks, {academy});
    Press(barracks, {"F_SoldierItem[0]/S_ZaoButton"});
    driver.Open(barracks, {infantry}); // the open window turns to this building
    // Read before the drill begins, while the text is a bare number; later it carries the soldiers
    // on their way as well.
    const int32_t soldiers = std::stoi(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"));
    Press(barracks, {"F_UpLvButton", "F_SoldierItem[0]/S_ZaoButton"});
    driver.Type("TrainSoldiersPanel/Input", "50");
    Press("TrainSoldiersPanel", {"F_OkButton"});
    const int32_t woodAfter = Holdings::Of(wood), goldAfter = Holdings::Of(GoldItem);
    // The study takes 6 wood, the upgrade 15 for each level of the one aimed at, and the soldiers
    // one each. From level 1 that is 6 + 30 + 50 = 86.
    EXPECT_EQ(woodBefore - woodAfter, 6 + 15 * (level + 1) + 50);

    RestartGameAndServer();
    driver.Open(barracks, {infantry});
    EXPECT_EQ(Read("BuildingBarracksPanel/F_DirllSoldierItem[0]/S_Text3"), "50");
    // The fifty are still in training, so they stand apart from those he has.
    EXPECT_EQ(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"), fmt::format("{} (+50)", soldiers));
    // The button offers to speed up while the upgrade runs, and turns back to upgrading when it
    // has ended.
    EXPECT_EQ(Read("BuildingBarracksPanel/F_UpLvButton"), "加速");
    // Taking up the work again must not charge for it a second time.
    EXPECT_EQ(Holdings::Of(wood), woodAfter);
    EXPECT_EQ(Holdings::Of(GoldItem), goldAfter);
    // Long enough for the upgrade, the study and the drill to end.
    driver.SkipHours(2);
    EXPECT_EQ(City().GetBuilding(infantry)->level, level + 1);
    EXPECT_EQ(City().GetTechnology(1)->level, 1);
    EXPECT_EQ(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"), std::to_string(soldiers + 50));
    EXPECT_EQ(Read("BuildingBarracksPanel/F_UpLvButton"), "升级");
}

TEST_F(TerritoryWindowsTest, NoMoreSoldiersAreOfferedThanTheStoresCanArm)
{
    Enter(20);
    driver.Open(barracks, {infantry});
    constexpr int32_t weapons = 10033;
    // With 40 weapons, the button for the most goes up to 40. With none, the window still starts
    // at one soldier and says 1/1, and only the lock on the plus button tells of the lack.
    for (const auto& [held, offered] : {std::pair{40, "40/40"}, {0, "1/1"}})
    {
        // Takes away just what exceeds the wanted number; in the second round that is the 40 left
        // by the first.
        RoleManager::Instance().MinusRoleResData(weapons, Holdings::Of(weapons) - held);
        Press(barracks, {"F_SoldierItem[0]/S_ZaoButton"});
        if (held > 0) Press("TrainSoldiersPanel", {"Most"});
        EXPECT_EQ(Read("TrainSoldiersPanel/F_UseObj[2]/S_Val"), offered);
        EXPECT_EQ(WindowControls::Find("TrainSoldiersPanel/Plus").Get<LockReason>()->Reason(),
                  "武器不足。 来源：兵器坊、商店（在城池一栏）。");
        SceneManager::Instance().CloseWindos("UIPanel/QPH/TrainSoldiersPanel");
    }
}

TEST_F(TerritoryWindowsTest, AnUpgradeIsRefusedForTheFirstThingThatLacks)
{
    Enter(20);
    UserData& lord = City().mUserData;
    ZModel::Building& building = *City().GetBuilding(infantry);
    const auto lose = [](int32_t item) { RoleManager::Instance().MinusRoleResData(item, Holdings::Of(item)); };
    // Each lack comes on top of those before it.
    const std::pair<std::function<void()>, const char*> lacks[] = {
        {[] {}, ""},
        {[&] { lord.maxPeople = 0; }, "空闲人口不足。"},
        {[&] { lose(wood); }, "木材不足。"},
        {[&] { lose(10007); }, "石料不足。"},
        {[&] { lord.gold = 0; }, "金币不足"},
        {[] { City().GetBuilding(1)->level = 1; }, "城镇中心等级不够。先升到"},
        {[&] { lord.eraId = 1; }, "当前时代不够"},
        {[&] { building.level = 99; }, "已经满级。"}};
    // Taken while the building still has its true level, as the last lack sets that to 99.
    const BuildingLvProperty& next = *BuildingLvAsset::Instance().GetBuild(infantry, building.level + 1);
    for (int32_t lacking = 0; const auto& [bring, reason] : lacks)
    {
        bring();
        EXPECT_THAT(BuildingUpgrade::WhyNot(building), testing::StartsWith(reason));
        // The unmet needs grow by one each round, from 0 up to 6 with the era. At level 99 this
        // row is no longer the next one, so the count is left out.
        if (building.level < next.lv)
            EXPECT_EQ(std::ranges::count(Requirements::Of(next), false, &Requirement::isMet), lacking++) << reason;
    }
    driver.Open(barracks, {infantry});
    // Empties the list, so that the count below covers just this press.
    driver.TakeRequests();
    Press(barracks, {"F_UpLvButton"});
    EXPECT_TRUE(IsTold("已经满级。"));
    // The window has to refuse by itself, without asking the server.
    EXPECT_EQ(CountOf(driver.TakeRequests(), "C2F_UpLevelBuildins"), 0);
}

TEST_F(TerritoryWindowsTest, WhatLacksForBetterSoldiersIsNamed)
{
    Enter(20);
    driver.Open(barracks, {infantry});
    Press(barracks, {"F_SoldierItem[1]/S_ZaoButton"});
    EXPECT_TRUE(IsTold("{0}等级不够。先升到{1}级。", {"步战", 3})) << "the study, not the soldiers";

    // Sent past the window, which would have stopped it, so the answer has to come from the
    // server.
    ZCommonFunction::Send(C2F_DrillSoldier{.proId = 2014, .num = 1});
    driver.Step(0.5f);
    EXPECT_TRUE(IsTold("{0}等级不够。先升到{1}级。", {"弓兵营地", 10})) << "the server's own check";
}

TEST_F(TerritoryWindowsTest, AStudyIsCancelledForHalfAndSpedUpForShells)
{
    Enter(20);
    const int32_t woodBefore = Holdings::Of(wood);
    driver.Open(barracks, {academy});
    // Begins the study and calls it off at once.
    Press(barracks, {"F_SoldierItem[0]/S_ZaoButton", "F_DirllSoldierItem[0]/S_DeletyButton"});
    Confirm();
    // The study costs 6 wood and half comes back, so 3 are gone.
    EXPECT_EQ(Holdings::Of(wood), woodBefore - 3);

    // The cancelled study can be begun again, and this time it is paid to its end.
    Press(barracks, {"F_SoldierItem[0]/S_ZaoButton", "F_DirllSoldierItem[0]/S_UpButton"});
    Press("BtnHintPanel", {"F_ItemBtnType[1]/S_Button"}); // not with items
    PayCoupons();
    driver.Step(1);
    // The level has been reached and the row of the running study is gone.
    EXPECT_EQ(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"), "Lv1");
    EXPECT_FALSE(IsShown("BuildingBarracksPanel/F_DirllSoldierItem[0]"));
}

TEST_F(TerritoryWindowsTest, OnlyItemsShortenATraining)
{
    Enter(20);
    driver.Open(barracks, {infantry});
    const std::string row = "BuildingBarracksPanel/F_DirllSoldierItem[0]";
    const auto train = [&]
    {
        Press(barracks, {"F_SoldierItem[0]/S_ZaoButton"});
        driver.Type("TrainSoldiersPanel/Input", "50");
        Press("TrainSoldiersPanel", {"F_OkButton"});
        EXPECT_TRUE(IsShown(row));
    };
    train();
    driver.Press(row + "/S_UpButton");
    Press("TempBagShopPanel", {"F_ItemObj[0]"});
    Press("UseItemNumblePanel", {"F_YesBtn"});
    driver.Step(2);
    EXPECT_FALSE(IsShown(row)) << "ten minutes were enough";

    // With an empty bag there is nothing to shorten the training with, so the button must not be
    // offered at all.
    City().feifBagItemList.clear();
    train();
    EXPECT_FALSE(IsShown(row + "/S_UpButton"));
}

TEST_F(TerritoryWindowsTest, AnEndedStudyStaysListedAndTakesNoDrillWithIt)
{
    Enter(20);
    // The drill and the study share the number 1 on purpose: removing the ended study by its
    // number in the wrong list would take this drill along. Its end is so late that it can't run
    // out during the test.
    City().drillSoldierList.Set({.soldierId = 1001, .numble = 1, .id = 1, .endTime = INT32_MAX});
    City().studyTechnologyList.Set({.proId = 1, .type = 1, .endTime = ZCommonFunction::GetNetworkTime() + 1});
    driver.Open(barracks, {academy});
    // Goes past the end of the study, which was one second away. The clock has to stop at zero and
    // not run below it.
    driver.Step(3);
    EXPECT_EQ(Read("BuildingBarracksPanel/F_DirllSoldierItem[0]/S_Text5"), "00:00:00");
    EXPECT_EQ(City().drillSoldierList.size(), 1u);
}

TEST_F(TerritoryWindowsTest, EachCallingIsRecruitedAndLeavesTheTavern)
{
    Enter(20);
    // In the order of the tavern's tabs, so that the number of a tab is also the place of its
    // count.
    const auto followers = []
    {
        return std::array{City().mHeroInfoList.size(), City().mBishopDBInfoList.size(),
                          City().mMerchantInfoList.size()};
    };
    auto expected = followers();
    driver.Open(tavern, {inn});
    for (size_t tab = 0; tab < expected.size(); ++tab)
    {
        SCOPED_TRACE(tab);
        // The first tab is open from the start.
        if (tab > 0) Press(tavern, {fmt::format("F_TypeBtnObj[{}]", tab)});
        // The third row shows that the guests have arrived. After one is taken, that row has to be
        // empty.
        driver.WaitFor("BuildingTavernInfoPanel/F_RoleItem[2]");
        Press(tavern, {"F_RoleItem[0]/S_ZaoButton"});
        driver.Step(0.3f);
        ++expected[tab];
        EXPECT_EQ(followers(), expected);
        EXPECT_FALSE(IsShown("BuildingTavernInfoPanel/F_RoleItem[2]"));
    }
    driver.SkipHours(1);
    driver.Step(0.5f);
    EXPECT_TRUE(IsShown("BuildingTavernInfoPanel/F_RoleItem[2]")) << "new guests have come";

    // Only the game starts anew here; the followers have to come back from what was kept of them.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(followers(), expected);
}

TEST_F(TerritoryWindowsTest, AMerchantBringsWhatTheTavernSays)
{
    Enter(20);
    driver.Open(tavern, {inn});
    Press(tavern, {"F_TypeBtnObj[2]"});
    driver.WaitFor("BuildingTavernInfoPanel/F_RoleItem[0]");
    // Two texts of several lines, in which the same line of each belongs together.
    const std::string names = Read("BuildingTavernInfoPanel/F_RoleItem[0]/S_Names"),
                      values = Read("BuildingTavernInfoPanel/F_RoleItem[0]/S_Values");
    Press(tavern, {"F_RoleItem[0]/S_ZaoButton"});
    driver.Step(0.3f);
    const auto age = [](const auto& merchant) { return merchant->id; };
    // The new merchant is the one with the highest id. The list can't be empty, as one has just
    // been recruited.
    driver.Open("MerchantInfoPanel", {std::ranges::max(City().mMerchantInfoList, {}, age)});
    // Finds the field by the name of the figure, so the order in the tavern doesn't matter. A name
    // not listed here throws.
    const std::map<std::string_view, const char*> figures = {
        {"载重", "F_AttText1"}, {"速度", "F_AttText2"}, {"口才", "F_AttText3"}, {"魅力", "F_AttText4"}};
    for (size_t line = 0; line < 4; ++line)
        EXPECT_EQ(Read(std::string("MerchantInfoPanel/") + figures.at(SplitText(names, '\n')[line])),
                  SplitText(values, '\n')[line]);
}

TEST_F(TerritoryWindowsTest, AGuardIsPostedAndWorksAtAFacility)
{
    Settings::Set("platform.offers=true");
    Enter(20);
    driver.Open("CityDefensePostPanel");
    Press("CityDefensePostPanel", {"F_ShiQiGengWeiButton"});
    PayCoupons();
    Press("CityDefensePostPanel", {"F_ZiFangButton"});
    Press("CityDefenseSettingPanel", {"F_UnionListObj[0]/S_Button1"});
    // The button now offers to dismiss him, which shows that he is posted.
    EXPECT_EQ(Read("CityDefenseSettingPanel/F_UnionListObj[0]/S_Button1"), "解除英雄");
    Close("CityDefenseSettingPanel");
    EXPECT_EQ(Read("CityDefensePostPanel/F_ShiQiNumText"), "驻防数:1/3");

    Press("CityDefensePostPanel", {"F_OutButton"});
    driver.Step(3);
    // Stops the test here if there is none, because the next line takes the first one unseen.
    ASSERT_FALSE(City().MapFacilityList.empty());
    driver.Open(facility, {*City().MapFacilityList.begin()});
    // Leaves him 100 gold for a moment to see the offer shrink to it; the true sum is put back
    // before he buys.
    const int32_t gold = std::exchange(City().mUserData.gold, 100);
    Press(facility, {"F_BuyButton"});
    EXPECT_EQ(Read("BuyArmyProvisionsPanel/F_NumText"), "100") << "all that he can pay";
    Close("BuyArmyProvisionsPanel");
    City().mUserData.gold = gold;
    Press(facility, {"F_BuyButton"});
    Press("BuyArmyProvisionsPanel", {"F_YesBtn"});
    EXPECT_EQ(Read("CityOutFacilityPanel/F_StateText"), "军粮:10000");
    Press(facility, {"F_BuyButton"});
    Press("BuyArmyProvisionsPanel", {"F_YesBtn"});
    EXPECT_EQ(Read("CityOutFacilityPanel/F_StateText"), "军粮:20000") << "no more than fits";

    Press(facility, {"F_MainBtn[1]", "F_SendButton"});
    Press("CityDefenseSettingPanel", {"F_UnionListObj[0]/S_Button1"});
    EXPECT_TRUE(IsShown("CityOutFacilityPanel/F_Heroes[0]/S_Button1"));
    driver.SkipHours(1); // no frame sees its last second
    // Collects the finished work of the guard, which shows in the durability.
    Press(facility, {"F_Heroes[0]/S_Button2"});
    EXPECT_EQ(Read("CityOutFacilityPanel/F_StateText"), "耐久:600/1000");

    Press(facility, {"F_MainBtn[2]", "F_SendButton"});
    Press("CityDefenseSettingPanel", {"F_UnionListObj[0]/S_Button1"});
    Platform::Get().isMobile = true; // videos play only on phones
    Press(facility, {"F_Heroes[0]/S_Button1"});
    // Long enough for the video to play to its end.
    driver.Step(35);
    // The platform is shared by the whole program, so it is set back before anything else asks for
    // it.
    Platform::Get().isMobile = false;
    EXPECT_EQ(Read("CityOutFacilityPanel/F_StateText"), "士气:60/100");
    EXPECT_EQ(Read("CityOutFacilityPanel/F_DetailText"), "今天免费视频剩余次数:4/5");

    Press(facility, {"F_MainBtn[0]", "F_Heroes[0]/S_Button"});
    // The second of the offered ways brings him home, and his place is free again.
    Press("BtnHintPanel", {"F_ItemBtnType[1]/S_Button"});
    EXPECT_FALSE(IsShown("CityOutFacilityPanel/F_Heroes[0]"));
}
