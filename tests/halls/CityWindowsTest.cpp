/*
 * Drives the city's windows as a player would, by pressing and typing into named controls, and
 * compares the lord's goods and records before and after. The fixture enters the city and gives it
 * money, a street and a few buildings; a test adds its own through map. Press lets a moment pass
 * after its presses, and longer waits are spelt out with Step, SkipHours or WaitFor. Records and
 * holdings are reached through shared singletons, so a value must be read before the press it is
 * compared with.
 */
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/works/Collecting.h"
#include "city/works/Outskirts.h"
#include "city/works/Upgrades.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "server/frame/Purse.h"

#include <gtest/gtest.h>

/// A rich lord with a street and its protection.
class CityWindowsTest : public testing::Test
{
protected:
    static constexpr int32_t hut = 6001, mill = 6020, kiln = 6026, farm = 6018, wheat = 15001, wonder = 25001,
                             wood = 10022;

    CityWindowsTest()
    {
        driver.EnterCity();
        driver.MakeRich(20);
        // Lays 25 tiles in a row, x from -12 to 12 at y 0, as the street beside which the tests
        // build.
        for (int32_t i = -12; i <= 12; ++i) map.Place(2001, {i, 0});
        map.Place(6071, {-2, 2});
        map.Place(6073, {0, 1});
        map.Place(6048, {2, 2});
    }

    static CityManage& City() { return CityManage::Instance(); }
    static OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
    static std::string Read(const std::string& control) { return WindowControls::Read(WindowControls::Find(control)); }
    // Presses the controls one after another with no time between them, then steps 0.3 seconds
    // once. A press that depends on the answer to an earlier one belongs in a later call.
    void Press(const std::string& window, std::initializer_list<const char*> controls)
    {
        for (const char* control : controls) driver.Press(window + "/" + control);
        driver.Step(0.3f);
    }
    void Confirm() { Press("SecondTimeConfirmPanel", {"F_ConButton"}); }
    void Pay() { Press("SecondTimeConfirmPanel", {"F_ConCrButton"}); }
    // Taps the cell after placing, as the tap has to meet the new building for its info button to
    // appear. The id is returned so that a caller can look up the record.
    int64_t PlaceAndOpen(int32_t row, Vector2Int cell)
    {
        const int64_t id = map.Place(row, cell);
        map.Tap(cell);
        Press("BuildInfoPanel", {"F_InfoBtn"});
        return id;
    }
    // Writes the number of people straight into the record instead of waiting for them. The caller
    // gets that record and may change it further.
    auto FullHut(Vector2Int cell)
    {
        const auto house = Owned().mHouses->Get(map.Place(hut, cell));
        house->people_count = 4;
        return house;
    }

    // The map is built from the driver, so the driver has to be declared first: members are
    // constructed in this order and destroyed in reverse.
    Driver driver;
    CityDriver map{driver};
};

TEST_F(CityWindowsTest, UpgradeStudyAndDrillGoOnAcrossARestartAndArePaidOnce)
{
    const int32_t level = City().GetBuilding(2)->level, woodBefore = Holdings::Of(wood);
    driver.Open("BuildingBarracksPanel", {4});
    Press("BuildingBarracksPanel", {"F_SoldierItem[0]/S_ZaoButton"});
    driver.Step(0.3f);
    Press("BuildingBarracksPanel", {"F_CloseButton"});
    driver.Step(0.3f); // until it has faded, opening it again would keep its building
    driver.Open("BuildingBarracksPanel", {2});
    const int32_t soldiers = std::stoi(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"));
    // In building 4 this soldier button began a study; here in building 2 it opens the window that
    // asks how many to drill.
    Press("BuildingBarracksPanel", {"F_UpLvButton", "F_SoldierItem[0]/S_ZaoButton"});
    driver.Type("TrainSoldiersPanel/Input", "50");
    Press("TrainSoldiersPanel", {"F_OkButton"});
    const int32_t woodAfter = Holdings::Of(wood);
    // The study costs 6, the upgrade 15 for each step of the level it leads to, and the drill 1
    // for each of 50 soldiers. From level 1 that would be 6 + 30 + 50 = 86.
    EXPECT_EQ(woodBefore - woodAfter, 6 + 15 * (level + 1) + 50);

    // Nothing has ended yet, so the three works have to come back from what was saved, and the
    // wood must not be taken again.
    driver.Restart();
    driver.EnterCity();
    driver.Open("BuildingBarracksPanel", {2});
    EXPECT_EQ(Read("BuildingBarracksPanel/F_DirllSoldierItem[0]/S_Text3"), "50");
    EXPECT_EQ(Holdings::Of(wood), woodAfter);
    driver.SkipHours(2);
    EXPECT_EQ(City().GetBuilding(2)->level, level + 1);
    EXPECT_EQ(City().GetTechnology(1)->level, 1);
    EXPECT_EQ(Read("BuildingBarracksPanel/F_SoldierItem[0]/S_Text2"), std::to_string(soldiers + 50));
}

TEST_F(CityWindowsTest, AnEndedStudyStaysListedAndTakesNoDrillWithIt)
{
    // The drill ends far in the future and the study in one second, so the three seconds stepped
    // below pass the end of the study alone.
    City().drillSoldierList.Set({.soldierId = 1001, .numble = 1, .id = 1, .endTime = INT32_MAX});
    City().studyTechnologyList.Set({.proId = 1, .type = 1, .endTime = ZCommonFunction::GetNetworkTime() + 1});
    driver.Open("BuildingBarracksPanel", {4});
    driver.Step(3);
    EXPECT_TRUE(WindowControls::IsShown("BuildingBarracksPanel/F_DirllSoldierItem[0]"));
    EXPECT_EQ(City().drillSoldierList.size(), 1u);
}

TEST_F(CityWindowsTest, MealsAreQueuedCancelledAndSpedUpButNotPaidForOnceDue)
{
    const auto own = Owned().mMills->Get(PlaceAndOpen(mill, {-5, -2}));
    // The third press repeats the first recipe and joins its batch, which is why two batches are
    // expected from three presses.
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton", "F_Recipe[2]/S_RecruitButton", "F_Recipe[0]/S_RecruitButton"});
    ASSERT_EQ(own->ItemInfos.size(), 2u);
    // Cancelling the first batch moves the one of recipe 2 up to row 0, so the speed-up below
    // yields meal 10011.
    Press("MillPanel", {"F_DrillItem[0]/S_Button"});
    const int32_t crystals = Holdings::Of(CrystalItem), meals = Holdings::Of(10011);
    Press("MillPanel", {"F_DrillItem[0]/S_SpeedButton"});
    Pay();
    driver.Step(2);
    EXPECT_EQ(Holdings::Of(10011), meals + 100);
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 14);

    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton", "F_DrillItem[0]/S_SpeedButton"});
    // The offer is already open when 360 seconds go by. The batch is due by then, so accepting the
    // offer must not take crystals beyond the 14 paid before.
    driver.SkipHours(0.1);
    Pay();
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 14);
}

TEST_F(CityWindowsTest, AWorkshopIsStartedSpedUpAndCollected)
{
    // Cuts each stock below GoldItem to 50 at most. The max keeps a smaller stock as it is: 5000
    // loses 4950, while 30 loses 0 rather than -20.
    for (int32_t item = 10001; item < GoldItem; ++item)
        RoleManager::Instance().MinusRoleResData(item, std::max(Holdings::Of(item) - 50, 0));
    PlaceAndOpen(kiln, {-5, -2});
    // The yield is a pair: the item first, then the amount that one harvest brings.
    const auto& product = buildingAsset::Instance().GetProperty(kiln).yield_res;
    const int32_t before = Holdings::Of(product[0]);
    Press("BuildCommonPanel", {"F_ProductionBtn", "F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_IndustrialHarvestBtn");
    Press("BuildCommonPanel", {"F_IndustrialHarvestBtn"});
    EXPECT_EQ(Holdings::Of(product[0]), before + product[1]);
    EXPECT_TRUE(WindowControls::IsShown("BuildCommonPanel/F_StopBtn"));

    Press("BuildCommonPanel", {"F_ClearBtn"});
    Confirm();
    EXPECT_TRUE(Owned().mKilns->empty());
    EXPECT_EQ(RoleManager::Instance().mGamePattern, GamePattern::CityPattern);
}

TEST_F(CityWindowsTest, AWonderRisesAndTheFinishedWallGetsOneGate)
{
    const auto tower = Upgrades::WonderOf(PlaceAndOpen(wonder, {0, 9}));
    Press("BuildCommonPanel", {"F_ExpediteBtn"});
    Pay();
    driver.WaitFor("BuildCommonPanel/F_BuildBtn");
    Press("BuildCommonPanel", {"F_BuildBtn"});
    Press("WonderUpLevelPanel", {"F_LvButton"});
    EXPECT_EQ(tower->index, 2);

    const GridPointPtr wall = BuildGridManager::Instance().Get(map.Place(Upgrades::greatWall, {-8, 8}));
    // The first call opens the gate and says so; the second finds one there and must return false.
    EXPECT_TRUE(Outskirts::OpenGate(*wall));
    EXPECT_FALSE(Outskirts::OpenGate(*wall));
}

TEST_F(CityWindowsTest, HarvestingLeavesAGrowingCropAlone)
{
    map.Place(farm, {3, -2});
    map.Place(wheat, {3, -5});
    const buildingProperty& field = buildingAsset::Instance().GetProperty(wheat);
    const int64_t ripeAt = Collecting::RipeAt(field);
    // Two seconds are too few for the crop, so the harvest must neither gather it nor start its
    // growth anew, which would move the ripe time.
    driver.Step(2);
    Collecting::HarvestCrop(field);
    EXPECT_EQ(Collecting::RipeAt(field), ripeAt);

    driver.Open("TownCenterInfoPanel", {1});
    const int32_t before = Holdings::Of(10001);
    Press("TownCenterInfoPanel", {"F_ItemImage[0]/S_UpButton"});
    Pay();
    driver.WaitFor("TownCenterInfoPanel/F_ItemImage[0]/S_GetButton");
    Press("TownCenterInfoPanel", {"F_ItemImage[0]/S_GetButton"});
    EXPECT_GT(Collecting::RipeAt(field), ripeAt);
    EXPECT_GE(Holdings::Of(10001), before);
}

TEST_F(CityWindowsTest, UpgradingAllHousesCountsTheGoldOnItsWayAndOutlastsTheHeader)
{
    const std::array houses{FullHut({-4, 2}), FullHut({-6, 2}), FullHut({-8, 2})};
    // Changed on the server's side, so the step after it gives the client time to hear of the new
    // amount.
    driver.Server().realm.Do([&] { driver.Player().profile.gold = 130; }); // two upgrades cost 120
    driver.Step(0.3f);
    City().mUserData.Isyzzd = true;
    driver.Open("TownCenterInfoPanel", {1});
    Press("TownCenterInfoPanel", {"F_AllHouseUpLvButton"});
    // With answers two seconds late, the gold for one upgrade is still on its way when the next is
    // weighed. Upgrades run from the last house to the first: 130 - 60 - 60 leaves 10, too little
    // for houses[0].
    driver.Server().SetDelay(2);
    // Arrives while the question is open; the upgrade confirmed afterwards must still go through.
    PlayerManager::Send("S2C_InformFiefBuildFinish", {1});
    Confirm();
    driver.Step(3);
    EXPECT_EQ(houses[0]->build_id, hut);
    EXPECT_EQ(houses[1]->build_id, hut + 1);
    EXPECT_EQ(houses[2]->build_id, hut + 1);
    EXPECT_EQ(Holdings::Of(GoldItem), 10);
}

TEST_F(CityWindowsTest, OnlyAStaleRecordOfThisMapIsDropped)
{
    const auto house = FullHut({-4, 2});
    house->isNeedPharmacy = false;
    // Takes the house off the grid but leaves its record among the owned buildings, which makes
    // the record stale.
    BuildGridManager::Instance().Remeove(house->id);
    // City 7 has to come first: its record must survive, whereas the pass with 0 removes the
    // record for good.
    for (const int64_t city : {7, 0})
    {
        house->barracksId = city;
        driver.Open("CityInfoPanel");
        Press("CityInfoPanel", {"F_GovernItem[0]/S_Button"});
        EXPECT_EQ(Owned().GetBuilding(house->id) != nullptr, city != 0);
    }
}

TEST_F(CityWindowsTest, ARefusedPortraitIsTakenBackAndASkillIsLearnt)
{
    const int32_t head = City().mUserData.headicon;
    driver.Server().Refuse(C2G_ChangeUserData::Type, ErrorCode::ERR_MyErrorCode, "no");
    driver.Open("ChangeHeadIconPanel");
    Press("ChangeHeadIconPanel", {"F_SkillItemObj[8]/S_LvButton"});
    EXPECT_EQ(City().mUserData.headicon, head);

    driver.Open("TechnologyPanel");
    Press("TechnologyPanel", {"F_SkillItem[6]/S_Icon"});
    Press("SkillUpLevelPanel", {"F_LvButton"});
    driver.SkipHours(1);
    // The hour has passed, so this button completes the study without an offer to pay.
    Press("TechnologyPanel", {"F_TimeItem[0]/S_SpeedButton"});
    EXPECT_EQ(RoleManager::Instance().GetTechnologyValue(101), 5);
}
