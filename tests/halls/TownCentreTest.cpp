/*
 * Works the window of the town centre, from which fields, workshops, houses and mills are run
 * together. The street comes from Town; each test places buildings, moves time on or writes the
 * wished state into the records, and then presses the window's buttons. Messages from the server
 * are slipped in while work is under way, to see that it goes on. Fields are healed just before
 * harvests, as one that has failed would change the yield.
 */
#include "city/Crops.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/works/Collecting.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "records/saves/CityLife.h"
#include "tests/halls/Town.h"

class TownCentreTest : public Town
{
protected:
    static constexpr const char* centre = "TownCenterInfoPanel";
    static constexpr int32_t harvestAllInShop = 153;

    static int64_t RipeAt(int32_t field) { return Collecting::RipeAt(buildingAsset::Instance().GetProperty(field)); }
    // The growth is kept for each kind of crop and not for each field, so a change here touches
    // all fields of that kind.
    static DataCropGrowUp& GrowthOf(int32_t field)
    {
        return *Crops::Instance().OfKind(buildingAsset::Instance().GetProperty(field).child_type);
    }
    /// No field has failed.
    static void HealFields()
    {
        // Goes through ChangeCrops because the fields themselves are altered.
        for (auto& [kind, fields] : BuildGridManager::Instance().mQuadTree->ChangeCrops().mCrops)
            for (auto& field : fields) field.state = 0;
    }
};

TEST_F(TownCentreTest, ACropIsSpedUpAndHarvestedAlsoWhereItsFarmLacksARoad)
{
    map.Place(6029, {-5, -2});
    map.Place(37001, {-5, -5}); // a wood, which is no field
    const auto own = Owned().GetBuilding(map.Place(farm, {3, -2}));
    map.Place(wheat, {3, -5});
    driver.Open(centre, {1});
    EXPECT_TRUE(IsShown("TownCenterInfoPanel/F_ItemImage[0]"));
    // The wood placed above must not be counted, so the wheat is the one field.
    EXPECT_EQ(Yields::FieldsOf(buildingAsset::Instance().GetProperty(wheat)).size(), 1);
    const int32_t before = Holdings::Of(grain);
    Press(centre, {"F_ItemImage[0]/S_UpButton"});
    Pay();
    driver.WaitFor("TownCenterInfoPanel/F_ItemImage[0]/S_GetButton");
    HealFields();
    // Taken away just before the harvest, so the crop has ripened with a road and only the
    // gathering is tried without one.
    own->isHaveWay = false;
    Press(centre, {"F_ItemImage[0]/S_GetButton"});
    // The yield of a single field of wheat.
    EXPECT_EQ(Holdings::Of(grain), before + 4);
    EXPECT_TRUE(IsShown("TownCenterInfoPanel/F_ItemImage[0]/S_UpButton")) << "it grows again";
}

TEST_F(TownCentreTest, HarvestAllTakesTheRipeSowsTheUnsownLeavesTheGrowingAndOutlastsTheHeader)
{
    constexpr int32_t growing = wheat, unsown = 15003, ripe = 15005;
    map.Place(farm, {3, -2});
    map.Place(6024, {-5, -2});
    map.Place(growing, {3, -5});
    map.Place(unsown, {-5, -5});
    map.Place(ripe, {4, -5});
    const auto house = FullHut({-4, 2});
    // The rent has been running since time zero, so it is long due when everything is collected.
    house->startTime = 0;
    // An end at 0 means never sown, while 1 is a moment long past and so ripe. The wheat keeps its
    // own end and goes on growing.
    GrowthOf(unsown).end_time = 0;
    GrowthOf(ripe).end_time = 1;
    driver.Open(centre, {1});
    driver.Step(2);
    HealFields();
    EXPECT_FALSE(IsShown("TownCenterInfoPanel/F_ItemImage[1]/S_UpButton")) << "what was never sown can't be sped up";
    City().mShopCommodityList.dataList.clear(); // as before level 5
    Press(centre, {"F_AllHarvestButton"});
    EXPECT_TRUE(IsTold("还未开通一健收获，请到商店购买"));

    const auto& product = buildingAsset::Instance().GetProperty(ripe).yield_res;
    const int32_t before = Holdings::Of(product[0]), gold = Holdings::Of(GoldItem);
    // Noted before the harvest, to show that the growing field is neither cut nor sown anew.
    const int64_t growsUntil = RipeAt(growing);
    Unlock(harvestAllInShop);
    Press(centre, {"F_AllHarvestButton"});
    // Comes right after the press, before the harvest is given its two seconds, and must not break
    // it off.
    PlayerManager::Send("S2C_InformFiefBuildFinish", {1});
    driver.Step(2);
    EXPECT_EQ(RipeAt(growing), growsUntil);
    EXPECT_GT(RipeAt(unsown), 0);
    EXPECT_EQ(Holdings::Of(product[0]), before + product[1]);
    EXPECT_GT(Holdings::Of(GoldItem), gold) << "the house has paid";

    const auto camp = Owned().GetBuilding(map.Place(22001, {8, 2}));
    // Every need is marked as met, so that nothing but the question about the price holds the camp
    // back.
    camp->isHarvest = camp->isWorker = camp->isHaveWay = true;
    camp->isNeedTower = camp->isNeedWatchtower = camp->isNeedPharmacy = true;
    Press(centre, {"F_AllHarvestButton"});
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), testing::HasSubstr("20名空闲居民会当兵")) << "a price";
    Confirm();
    // Just two seconds have passed since the last harvest, so even a confirmed one has to wait.
    EXPECT_TRUE(IsTold("距离上次点击需要等待10秒"));
}

TEST_F(TownCentreTest, UpgradingAllHousesCountsTheGoldOnItsWayAndOutlastsTheHeader)
{
    const std::array houses{FullHut({-4, 2}), FullHut({-6, 2}), FullHut({-8, 2}), FullHut({-10, 2})};
    houses[3]->barracksId = 7;                          // of a city without gold
    ChangeProfile([](auto& lord) { lord.gold = 370; }); // two upgrades cost 360
    City().mUserData.Isyzzd = true;
    driver.Open(centre, {1});
    Press(centre, {"F_AllHouseUpLvButton"});
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), testing::HasSubstr("5座共需：金币 1,920"));
    // The answers take two seconds, so the upgrades are ordered before any gold is seen to go.
    // Without counting what is on its way, 370 would seem enough for a third.
    driver.Server().SetDelay(2);
    // Touched and released by hand with short steps, so that the test can look in while the
    // upgrades still run.
    driver.Touch("SecondTimeConfirmPanel/F_ConButton");
    driver.Step(0.1f);
    Input::Release(0);
    driver.Step(0.07f);
    // The message below proves something only if it arrives in the middle of the run.
    ASSERT_TRUE(Read("TownCenterInfoPanel/F_AllHouseUpLvButton").starts_with("升级中"));
    PlayerManager::Send("S2C_InformFiefBuildFinish", {1});
    driver.Step(0.5f);
    EXPECT_TRUE(IsTold("一键升级结束 (2/5)")) << "not all";
    // Past the delay, so that the answers are in.
    driver.Step(2.5f);
    // Two houses have risen by one row. The last one belongs to the city without gold and stays.
    const std::array rows{hut, hut + 1, hut + 1, hut};
    for (size_t i = 0; i < houses.size(); ++i) EXPECT_EQ(houses[i]->build_id, rows[i]) << i;
    // 370 less two upgrades at 180 each.
    EXPECT_EQ(Holdings::Of(GoldItem), 10);

    Press(centre, {"F_AllHouseUpLvButton"});
    EXPECT_TRUE(IsShown("SecondTimeConfirmPanel")) << "it can be run again";
}

TEST_F(TownCentreTest, TheCityIsRunFromTheWorldMapButNotRebuilt)
{
    map.Place(farm, {3, -2});
    map.Place(wheat, {3, -5});
    map.Place(6019, {-9, -2});
    const auto ownMill = Owned().mMills->Get(map.Place(mill, {-5, -2}));
    // Set to work before he leaves, so that it is done when the hour has passed.
    Collecting::Start(*Owned().GetBuilding(map.Place(kiln, {-1, -2})), Collecting::From::Strip);
    Press("MainUIPanel", {"F_WorldButton"});
    driver.Step(4);
    driver.SkipHours(1);
    driver.Step(2);
    HealFields();

    const int32_t porcelain = 10020, grainBefore = Holdings::Of(grain), porcelainBefore = Holdings::Of(porcelain);
    driver.Open(centre, {1});
    // The first press harvests the wheat; the second turns to the tab of the kiln, where the same
    // row now means its porcelain.
    Press(centre, {"F_ItemImage[0]/S_GetButton", "F_HeroTypeBtnObj[2]", "F_ItemImage[0]/S_GetButton"});
    EXPECT_EQ(Holdings::Of(grain), grainBefore + 4);
    EXPECT_EQ(Holdings::Of(porcelain), porcelainBefore + 6);
    Press(centre, {"F_ItemImage[0]/S_GoButton"});
    EXPECT_TRUE(IsTold("请先回到它所在的城市。"));

    Press(centre, {"F_HeroTypeBtnObj[4]", "F_ItemImage[0]/S_GetButton"});
    EXPECT_TRUE(IsShown("BuildCommonPanel/F_BagBtn"));
    // Goods can be handled from afar, but clearing the site needs him in the city.
    EXPECT_FALSE(IsShown("BuildCommonPanel/F_ClearBtn"));
    Close("BuildCommonPanel");
    Press(centre, {"F_BuldButton[1]", "F_ItemImage[0]/S_GetButton"});
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton"});
    // The order has to reach his own mill, though it was given from the world map.
    EXPECT_EQ(ownMill->ItemInfos.size(), 1u);
}

TEST_F(TownCentreTest, AlmsAreGivenAndTheCityIsRenamed)
{
    // Support is read from the server before the alms and compared with the player's own record
    // after them, so both have to agree.
    const int32_t gold = Holdings::Of(GoldItem), support = driver.Player().profile->humanHeart;
    driver.Open(centre, {1});
    Press(centre, {"F_ShiSheButton"});
    Confirm();
    EXPECT_TRUE(IsTold("施舍成功"));
    EXPECT_EQ(City().mUserData.humanHeart, support + 1);
    EXPECT_EQ(Holdings::Of(GoldItem), gold - 10'000);

    Press(centre, {"F_RenameButton"});
    Press("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"});
    driver.Type("HeroRenamePanel/F_BenameInputField", "临安");
    Press("HeroRenamePanel", {"F_BenameYesButton"});
    // Asks the server, since a name changed only on the screen would not be kept.
    EXPECT_EQ(driver.Player().profile->cityName, "临安");
}
