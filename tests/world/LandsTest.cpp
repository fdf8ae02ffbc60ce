/*
 * Checks what belongs to one city and what is shared when a lord owns a main city and two
 * barracks. Purses, services, fires and the gatherers' search stay within one land, while crops
 * are counted over all of them. The tests travel between the cities through the main screen, place
 * buildings on the map of the land that is shown, and then look at them from elsewhere. Travelling
 * changes which land the map's helpers speak of, so the order of journeys and placements matters.
 */
#include "battle/siege/Settlement.h"
#include "city/buildings/BuildingRules.h"
#include "city/Crops.h"
#include "city/economy/Incidents.h"
#include "city/economy/Yields.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/kinds/FarmRules.h"
#include "city/kinds/HouseRules.h"
#include "city/models/MountObject.h"
#include "city/people/Gatherers.h"
#include "city/works/Collecting.h"
#include "city/works/Upgrades.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "engine/Failures.h"
#include "framework/PlayerManager.h"
#include "protocol/G2C_RequestQuitBalltefield.h"
#include "protocol/S2C_SLGEventData.h"
#include "tests/building/MenuOffers.h"
#include "tests/halls/Town.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"

/// A lord with a main city and two barracks, between which he goes by the list of the main screen.
class LandsTest : public Town
{
protected:
    static constexpr int32_t clayPit = 6025, well = 6023, cabbage = 15005;
    // The values are the rows of the main screen's list: 0 for the main city, then the barracks in
    // the order in which the constructor adds them.
    enum Place : int32_t
    {
        Home,
        First,
        Second
    };

    // The barracks are written into the server's data; the step afterwards gives the client time
    // to hear of them.
    LandsTest()
    {
        driver.Server().realm.Do(
            [this]
            {
                driver.Player().Get<Server::BarracksCities>().cities = {
                    {.id = 11, .x = 130, .y = 150, .cityName = "甲", .gold = 90'000},
                    {.id = 12, .cityName = "乙", .gold = 700}};
            });
        driver.Step(0.3f);
    }

    // Starts from the main screen, so other windows should be closed. The four seconds leave time
    // for the change of scene.
    void GoTo(Place city)
    {
        Press("MainUIPanel", {"F_RoleOpenButton", "F_HeroTypeBtnObj[0]"});
        Press("MainUIPanel", {fmt::format("F_RoleItem[{}]/S_Button", static_cast<int32_t>(city))});
        Press("BtnHintPanel", {"F_ItemBtnType[0]/S_Button"});
        driver.Step(4);
    }
    void GoAbroad()
    {
        PlayerManager::MoveToScene(GP_World);
        driver.Step(4);
    }
    static int32_t Output(int64_t id)
    {
        const auto rules = BuildingRules::Of(id);
        return Yields::OutputOf(rules->building, rules->Row());
    }
    void Ripen()
    {
        driver.SkipHours(1);
        driver.Step(0.5f);
    }
};

TEST_F(LandsTest, OneBarracksLeadsToTheOtherAndEachShowsItsOwnPurse)
{
    // The way goes from one barracks straight to the other and back, so a purse left over from the
    // city before would show: 90,000, then 700, then 90,000 again.
    for (const auto& [city, id, gold] : {std::tuple(First, 11, "90,000"), {Second, 12, "700"}, {First, 11, "90,000"}})
    {
        GoTo(city);
        EXPECT_EQ(BuildGridManager::ShownLand(), Land{id});
        EXPECT_EQ(Read("MainUIPanel/F_BarrGoldButton"), gold);
    }
    driver.Open("TownCenterInfoPanel", {1});
    Press("TownCenterInfoPanel", {"F_RenameButton"});
    Press("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"});
    driver.Type("HeroRenamePanel/F_BenameInputField", "丙");
    Press("HeroRenamePanel", {"F_BenameYesButton"});
    driver.Step(0.3f);
    EXPECT_EQ(City().GetBarracksCity(11)->cityName, "丙") << "the one that is shown";
    Close("TownCenterInfoPanel");
    GoTo(Home);
    // A Land without an id is the main city.
    EXPECT_EQ(BuildGridManager::ShownLand(), Land{});
}

TEST_F(LandsTest, EachOfferOfABarracksCanBeBuiltThereAndWorks)
{
    driver.MakeRich(45);
    // The barracks pays from its own purse, which is therefore filled separately.
    driver.Server().realm.Do([this] { driver.Player().Get<Server::BarracksCities>().cities[0].gold = 10'000'000; });
    driver.Step(0.3f);
    GoTo(First);
    // Two parallel roads at i = 0 and i = 9, each 51 cells long, give the offers that need a road
    // somewhere to stand.
    for (int32_t j = -25; j <= 25; ++j)
        for (const int32_t i : {0, 9}) map.Place(2001, {i, j});
    for (int32_t i = 8; i <= 14; ++i) map.Place(9001, {i, -6});
    EXPECT_THAT(FailingOffers(driver, {0, 4}), testing::IsEmpty());
}

TEST_F(LandsTest, EachOfferOfTheMainCityWorksThere)
{
    driver.MakeRich(45);
    driver.Step(0.3f);
    for (int32_t i = -30; i <= 30; i += 10)
        for (int32_t j = -25; j <= 12; ++j) map.Place(2001, {i, j});
    // A report passes if it has no colon and doesn't say that something yields nothing. A building
    // that merely found no place is tolerated in this way; in the barracks above no report at all
    // is.
    for (const std::string& failing : FailingOffers(driver, {0, -4})) // some only find no place among these roads
        EXPECT_THAT(failing, testing::Not(testing::ContainsRegex(":|yields nothing")));
}

TEST_F(LandsTest, AHouseThatIsRaisedFromElsewhereKeepsItsLevel)
{
    GoTo(First);
    const int64_t house = FullHut({0, 0})->id;
    GoTo(Home);
    // The house stands in the barracks while the main city is shown, so both its record and the
    // stored map of land 11 have to change without being on view.
    ASSERT_TRUE(Upgrades::RaiseHouse(*Owned().mHouses->Get(house), false));
    const GridPointPtr point = BuildGridManager::Instance().MapOf({11})->BGet(house);
    EXPECT_EQ(point->buidlId, hut + 1);
    // The map now holds the lower level and the record the higher one. On entering the city the
    // record must win, and the result must survive a restart.
    point->buidlId = hut; // as in files of older versions
    GoTo(First);
    EXPECT_EQ(Owned().GetBuilding(house)->build_id, hut + 1);
    EXPECT_EQ(map.Rows({0, 0}), std::vector{hut + 1});
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Owned().GetBuilding(house)->build_id, hut + 1);
}

TEST_F(LandsTest, TheFieldsOfAllCitiesAreOneCrop)
{
    const auto sow = [this]
    {
        const int64_t id = map.Place(farm, {3, -2});
        // Two wheat fields with each farm: once both cities are sown, there are four.
        for (int32_t i = 3; i <= 4; ++i) map.Place(wheat, {i, -5});
        return id;
    };
    const int64_t grange = sow();
    Ripen();
    const DataCropGrowUp& growth = *Crops::Instance().OfKind(1);
    const int64_t ripeSince = growth.end_time;

    GoTo(First);
    for (int32_t i = -12; i <= 12; ++i) map.Place(2001, {i, 0});
    const int64_t other = sow();
    // Sowing in the second city must neither restart nor delay a crop that is already ripe.
    EXPECT_EQ(growth.end_time, ripeSince) << "the main city's wheat is lost";
    driver.Step(0.3f);
    EXPECT_TRUE(std::ranges::any_of(Scene::Active().GetAll<MountObject>(),
                                    [&](const MountObject* sign) { return sign->building == other; }));
    const auto& row = buildingAsset::Instance().GetProperty(wheat);
    // Farms without workers are counted as well, so the amount depends on the fields alone: four
    // times the yield of one.
    EXPECT_EQ(Yields::CropsOf(row, {.onlyWorkingFarms = false})->amount, 4 * row.yield_res[1]);
    EXPECT_TRUE(FarmRules(*Owned().mCrops->Get(grange)).IsCrop(1)) << "the main city's farm still knows its fields";
    map.Place(cabbage, {5, -5});

    GoTo(Home);
    driver.Open("TownCenterInfoPanel", {1});
    EXPECT_TRUE(IsShown("TownCenterInfoPanel/F_ItemImage[1]")) << "what grows in the barracks alone is listed, too";
    EXPECT_EQ(Read("TownCenterInfoPanel/F_ItemImage[0]/S_NumText"), "总地块:4");
    // Gathered from the main city, yet the two fields of the barracks are brought in with its own
    // two.
    const int32_t before = Holdings::Of(grain);
    Press("TownCenterInfoPanel", {"F_ItemImage[0]/S_GetButton"});
    EXPECT_EQ(Holdings::Of(grain), before + 4 * row.yield_res[1]);
}

TEST_F(LandsTest, AServiceEndsAtTheCitysBorderAndAPitYieldsTheSameFromEverywhere)
{
    const int64_t house = FullHut({-4, 2})->id, pit = map.Place(clayPit, {2, 11});
    const int32_t output = Output(pit);
    EXPECT_GT(output, 4);
    GoTo(First);
    // By its numbers the well lies close to the house, but in another land. It gets a road and is
    // checked to have it, so that the dry house below can't be explained by a well that is cut
    // off.
    for (int32_t i = -12; i <= 12; ++i) map.Place(2001, {i, 0});
    const int64_t source = map.Place(well, {-6, 1});
    ASSERT_TRUE(BuildingRules::Of(source)->building.isHaveWay);
    EXPECT_EQ(Output(pit), output);
    GoTo(Home);
    EXPECT_FALSE(HouseRules(*Owned().mHouses->Get(house)).IsWater());
    GoAbroad();
    // On the world map no city is shown at all, and the pit's output must still be the same.
    EXPECT_EQ(Output(pit), output);
}

TEST_F(LandsTest, FireAndThievesStrikeTheCityThatTheyAreIn)
{
    GoTo(First);
    for (int32_t i = -12; i <= 12; ++i) map.Place(2001, {i, 0});
    constexpr int32_t joinedRice = 15030, loneRice = 15018;
    map.Place(joinedRice, {3, -8});
    const int64_t grange = map.Place(farm, {3, -2}), field = map.Place(wheat, {3, -5}), shop = map.Place(mill, {8, -2});
    GoTo(Home);
    // Both buildings stand in the barracks while the lord is at home, so what happens to them now
    // happens out of his sight.
    for (const int64_t id : {grange, shop})
    {
        auto& building = *Owned().GetBuilding(id);
        building.isHaveFire = building.isHaveThief = true;
        building.isNeedTower = building.isNeedWatchtower = false;
    }
    const int32_t own = City().mUserData.gold;
    const int32_t stolen = Incidents::Pilfer(shop);
    PlayerManager::Send("BuildBeginCollapseEvent", {grange, Disaster::Fire});
    driver.Step(0.5f);
    EXPECT_GT(stolen, 0);
    EXPECT_EQ(City().mUserData.gold, own);
    // The thief takes from the purse of the city in which the shop stands: the barracks loses
    // exactly what was stolen, and the main city's gold is untouched.
    EXPECT_EQ(City().GetGold(11), 90'000 - stolen);
    EXPECT_TRUE(IsTold("257", {1, "农庄（甲）"}));
    EXPECT_FALSE(Owned().GetBuilding(grange));

    driver.Open("TownCenterInfoPanel", {1});
    Press("TownCenterInfoPanel", {"F_HeroTypeBtnObj[4]", "F_BuldButton[1]", "F_ItemImage[0]/S_GetButton"});
    EXPECT_TRUE(IsTold("请先回到它所在的城市。"));
    Close("TownCenterInfoPanel");

    GoTo(First);
    EXPECT_FALSE(BuildGridManager::Instance().GetShown(field));
    // Asserted, because the next line reads the first row. The farm has become a ruin, and the
    // field that was placed with it is gone.
    ASSERT_EQ(map.Rows({3, -2}).size(), 1);
    EXPECT_EQ(BuildingType::Of(map.Rows({3, -2})[0]), BuildingType::Ruin);
    EXPECT_THAT(map.Rows({3, -8}), testing::ElementsAre(loneRice)) << "what it joined has burned down, too";
}

TEST_F(LandsTest, TheWorldMapAndABattleLeadBackToTheBarracksThatHeLeft)
{
    GoTo(First);
    Press("MainUIPanel", {"F_WorldButton"});
    driver.Step(4);
    // On the way out the camera is set to the tile of the barracks that he left, not to that of
    // the main city.
    EXPECT_EQ(City().camPos, WorldManage::GetMapTileToWorld({130, 150}));
    GoTo(First);
    Journeys::LoadBattleScenen();
    driver.Step(4);
    driver.Server().Push(G2C_RequestQuitBalltefield{});
    driver.Step(4);
    EXPECT_EQ(BuildGridManager::ShownLand(), Land{11});
    // Empties the list of requests, so that the one found below was sent because of the pushed
    // event.
    driver.TakeRequests();
    driver.Server().Push(S2C_SLGEventData{.data = ZModel::SLGEventData{.id = 5}, .isShow = true});
    driver.Step(0.3f);
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr("C2S_GetSLGEventDataMsg"))) << "its report";
    // The second way back: a siege that ends in the window of the lost battle must lead to the
    // same barracks as the battle that was quit.
    PlayerManager::MoveToScene(GP_GreatWall1);
    driver.Step(4);
    driver.Open("CombatEndPanel", {Settlement::lost});
    Press("CombatEndPanel", {"F_Back"});
    driver.Step(4);
    EXPECT_EQ(BuildGridManager::ShownLand(), Land{11}) << "a siege";
}

TEST_F(LandsTest, AGathererLooksOnlyOnTheLandThatIsShown)
{
    constexpr int32_t loggingCamp = 6029;
    // The same search succeeds in the main city, which shows that the failure below comes from the
    // change of land.
    EXPECT_TRUE(Gatherers::FindSceneNeedRes(wood, {}));
    GoTo(First);
    EXPECT_FALSE(Gatherers::FindSceneNeedRes(wood, {}));
    PlaceAndOpen(loggingCamp, {3, 2});
    EXPECT_FALSE(IsShown("BuildCommonPanel/F_WorkerButton"));
}

TEST_F(LandsTest, TheGreatWallAtHomeMayBeFinishedWhileHeIsAbroad)
{
    constexpr int64_t wall = 4623;
    GoAbroad();
    // Clears failures from the journey, so that the list compared below belongs to the event
    // alone. The wall has no object in the scene that is shown.
    Failures::Take();
    PlayerManager::Send("WonderTheGreatWallEndEvent", {wall});
    driver.Step(0.3f);
    EXPECT_EQ(Failures::Take(), std::vector<std::string>{});
}
