/*
 * Plays the city game through a simulated client and checks what comes of it. The fixture enters a
 * city and lays two streets before a test begins; the tests then place buildings, often set flags
 * on the save records directly, and move time on with steps or skipped hours. Results are read
 * back from the records, the controls on screen and the requests sent to the server. Nothing
 * happens between steps by itself, so a check that follows an action mostly needs a step first.
 * The seeded day runs in processes of its own, as it compares whole games with each other.
 */
#include "activities/tasks/TaskConditions.h"
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "assets/PoolManager.h"
#include "city/buildings/Environment.h"
#include "city/buildings/Price.h"
#include "city/Crops.h"
#include "city/economy/Census.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/Harvests.h"
#include "city/economy/Incidents.h"
#include "city/economy/Seasons.h"
#include "city/economy/SoldierRolls.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/HouseRules.h"
#include "city/models/MountObject.h"
#include "city/repair/Repairs.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/files/KeyValues.h"
#include "engine/Random.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2G_AddGold.h"
#include "records/online/CityManage.h"
#include "records/saves/Coverage.h"
#include "records/saves/Markers.h"
#include "records/tables/BuildingKinds.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

/// A rich lord with a main street.
class LivingCityTest : public testing::Test
{
protected:
    // Table rows for Build. The wheat is placed through the same call as the buildings.
    static constexpr int32_t hut = 6001, farm = 6018, warehouse = 6019, well = 6023, clayPit = 6025, kiln = 6026,
                             clinic = 6048, police = 6071, tower = 6073, wheat = 15001, camp = 22001;

    // Lays 25 cells from {-12, 0} to {12, 0} and 13 more from {0, 1} to {0, 13}. The second loop
    // begins at 1 because {0, 0} is paved by the first.
    LivingCityTest()
    {
        driver.EnterCity();
        driver.MakeRich(5); // whose settlers come quickly
        for (int32_t i = -12; i <= 12; ++i) Build(2001, {i, 0});
        for (int32_t j = 1; j <= 13; ++j) Build(2001, {0, j});
    }

    // Gives the id of what was placed, or 0 if the manager returns no point. It doesn't fail the
    // test itself, so a refused cell shows up only where the id is used.
    static int64_t Build(int32_t row, Vector2Int cell)
    {
        const GridPointPtr point =
            SceneEditorManager::Instance().CreatBuildData(row, MapCommonMethod::CellToWrold(cell));
        BataManager::isBuildSave = true;
        return point ? point->id : 0;
    }
    // All four stand by the street that runs along i = 0, and {2, 2} is left free for the house
    // that several tests put there.
    void BuildServices()
    {
        Build(police, {-2, 2});
        Build(tower, {2, 5});
        Build(clinic, {-1, 5});
        Build(well, {1, 7});
    }
    /// The stores are emptied to a little of what the workshops take, so that there is room.
    static void MakeRoom()
    {
        // At most 15 of an item stay: of 40 it takes 25, and of 10 it takes max(-5, 0) = 0. The
        // day's test counts its stocks from this 15.
        for (int32_t item = 10001; item < 10035; ++item) Roles().MinusRoleResData(item, std::max(Stock(item) - 15, 0));
    }
    // Collects as a player does: it brings the building into view, waits for its sign and clicks
    // the first active one. It returns right after that click, so one call never taps twice. A
    // missing sign fails the test but lets it go on.
    void TapSign(int64_t building)
    {
        map.Look(MapCommonMethod::WroldToCell(BuildGridManager::Instance().GetShown(building)->world));
        driver.Step(0.6f);
        for (MountObject* sign : Scene::Active().GetAll<MountObject>())
            if (sign->building == building && sign->Object().IsActive())
            {
                sign->OnClick();
                return driver.Step(0.6f);
            }
        ADD_FAILURE() << "no sign over " << Owned().GetBuilding(building)->build_id;
    }

    static RoleManager& Roles() { return RoleManager::Instance(); }
    static OwnedBuildings& Owned() { return Roles().mHaveHouserInfo; }
    static int32_t Stock(int32_t item) { return Roles().mDataBag.GetItemNumble(item); }
    static int32_t Gold() { return CityManage::Instance().mUserData.gold; }
    // A reference into the save, so tests can bring a disaster nearer by changing its times in
    // place.
    static auto& Threats() { return Roles().mDataCityBuildDebuff->BuildDebuffs; }

    Driver driver;
    // Declared after the driver because members are initialised in order and this one is built
    // from it.
    CityDriver map{driver};
};

// Follows one day from start to finish: work is begun, settlers arrive, the game is closed for 24
// hours, and then the signs are tapped one by one.
TEST_F(LivingCityTest, ADayOfPeopleTaxesCropsGoodsAndSoldiers)
{
    BuildServices();
    for (const int32_t i : {20, 23, 26}) Build(hut, {i, -20}); // no road leads there, so the settlers pass them by
    const int64_t house = Build(hut, {2, 2}), grange = Build(farm, {3, -2}), pit = Build(clayPit, {2, 11}),
                  oven = Build(kiln, {-3, -2}), barracks = Build(camp, {-7, -2});
    Build(warehouse, {-6, 2});
    for (int32_t i = 2; i <= 5; ++i) Build(wheat, {i, -5});
    // Must come after the building and before the work begins, since the clay is counted from 15
    // just below.
    MakeRoom();
    for (const int64_t id : {pit, oven, barracks})
        ASSERT_TRUE(BuildingRules::Of(id)->BeginWork()) << BuildingRules::Of(id)->GetNoMeetHint();
    // Exactly 7 are left, so the kiln has paid at the start of its work and the pit, begun before
    // it, has delivered nothing yet.
    EXPECT_EQ(Stock(10019), 15 - 8); // the kiln's clay

    // Settlers come only when the countdown has run out.
    driver.Step(0.5f);
    // Pressed after only half a second, the button must bring nobody.
    driver.Press("MainUIPanel/F_PeopleBtn");
    EXPECT_EQ(Owned().mHouses->Get(house)->people_count, 0);
    for (const int32_t people : {3, 4})
    {
        driver.Step(1.6f);
        // The panel is closed and opened again halfway through the 3.2 seconds of waiting, so the
        // countdown can't depend on its staying open.
        SceneManager::Instance().CloseWindos("UIPanel/QPH/MainUIPanel"); // as whenever he comes from elsewhere
        driver.Open("MainUIPanel");
        driver.Step(1.6f);
        driver.Press("MainUIPanel/F_PeopleBtn");
        EXPECT_EQ(Owned().mHouses->Get(house)->people_count, people);
    }

    // All goes on while the game is closed.
    driver.Step(0.5f);
    driver.Restart();
    // The hours pass between the restart and the entry, so the city has to catch up on them when
    // it is loaded.
    driver.SkipHours(24);
    driver.EnterCity();
    EXPECT_TRUE(Census::CheckHouse());

    // Read after the return, so that the comparisons below measure what the taps bring and not
    // what the entry has changed.
    const int32_t gold = Gold(), idle = Roles().mRoleInfo->people;
    TapSign(house);
    EXPECT_GT(Gold(), gold);
    EXPECT_FALSE(Owned().mHouses->Get(house)->isTaxes);
    TapSign(grange);
    EXPECT_GT(Stock(10001), 15);
    // Reaping sets the field back below ripe, which shows that the grain came from this crop.
    EXPECT_LT(Crops::Instance().GetCropIndex(wheat), CropGrowth::ripe);
    TapSign(pit);
    EXPECT_GT(Stock(10019), 15 - 8);
    TapSign(oven);
    EXPECT_EQ(Stock(10020), 15 + 6);
    TapSign(barracks);
    EXPECT_EQ(SoldierRolls::Count(), 20);
    // The 20 recruits are taken out of the idle people, so both counts move by the same number.
    EXPECT_EQ(Roles().mRoleInfo->people, idle - 20);

    // Nothing is collected twice.
    Harvests again;
    again.InitProduct(*Owned().GetBuilding(oven), {});
    again.InitSoldiers(*Owned().GetBuilding(barracks), {});
    EXPECT_EQ(Stock(10020) + SoldierRolls::Count(), 21 + 20);
}

// Leaves a kiln in the first account's city, makes a new account through the login windows and
// looks for traces of the first in the second.
TEST_F(LivingCityTest, ASecondAccountHasACityOfItsOwn)
{
    const int64_t oven = Build(kiln, {-3, -2});
    driver.Step(0.5f);
    driver.Restart();
    // The controls are pressed in the order in which a player meets them, and each is waited for
    // because the window it belongs to may still be on its way.
    for (const char* control : {"LoadLoginPanel/F_SeverStartButton", "LoadLoginPanel/F_NewAccButton",
                                "AccountListPanel/F_MItem[1]/S_NewButton", "SecondTimeConfirmPanel/F_ConButton"})
    {
        driver.WaitFor(control);
        driver.Press(control);
    }
    driver.WaitFor("LoadLoginPanel/F_SecletCamp");
    driver.Type("LoadLoginPanel/F_IDInputField", "苏颂");
    driver.Type("LoadLoginPanel/F_CityIDInputField", "水运城");
    driver.Press("LoadLoginPanel/F_SecletEnterGameButton");
    driver.WaitFor("LoadLoginPanel/F_RoleInfo");
    driver.EnterCity();
    // Three places are looked at: the map, the building records and the threats, which are tied to
    // the first city's building by its id.
    EXPECT_TRUE(CityDriver::Rows({-3, -2}).empty());
    EXPECT_TRUE(Owned().GetBuildingList(BuildingType::Building, BuildingKind::Kiln).empty())
        << "the first one's kiln works here";
    EXPECT_EQ(std::ranges::count(Threats(), oven, &DataCityBuildDebuff::Debuff::id), 0);

    // A save of his from an older version, where a store still serves that is gone, is put right on its own.
    Roles().mDataRestaurantService->serviceDict[{}] = {7};
    Roles().mDataRestaurantService.AddSaves();
    driver.Restart();
    // Removed after the restart and before the entry, so that the city is loaded without this
    // file.
    std::filesystem::remove(TempSvae4().GetLocalPath(RoleManager::GetSaveUid()));
    driver.EnterCity();
    EXPECT_TRUE(Roles().mDataRestaurantService->serviceDict.empty());
}

namespace
{
/// A game of its own process, which tells on the way out how its day has gone.
struct SeededDay : LivingCityTest
{
    // The base class leaves this pure virtual; an empty body lets the object be made by hand,
    // outside the test runner.
    void TestBody() override {}

    // Builds six huts and six kilns, lets disasters run their course and prints one line that sums
    // up the day. Two games can then be compared as plain text.
    void Play(uint64_t seed)
    {
        // Set before the first house is built, so that the threats drawn for the houses follow
        // from the seed.
        Random::Seed(seed);
        for (int32_t i = -10; i <= 10; i += 4)
        {
            Build(hut, {i, 2});
            Build(kiln, {i, -2});
        }
        std::string day;
        // Noted before time passes, because a threat leaves the list together with a building that
        // burns down.
        for (const auto& threat : Threats()) day += fmt::format("{}:{} ", threat.deType, threat.startTime);
        driver.Step(200); // what threatens has broken out
        driver.SkipHours(24);
        driver.Step(5);
        // Three digits for a building, in the order fire, plague, thief: "100" is one that burns
        // and has neither of the others.
        for (const auto& [id, one] : Owned().mAllBuilding())
            day += fmt::format("{:d}{:d}{:d} ", one->isHaveFire, one->isHavePlague, one->isHaveThief);
        // The rows on the cells show what stands there now, so a ruin in a kiln's place changes
        // the line.
        for (int32_t i = -10; i <= 10; i += 4)
            for (const int32_t j : {2, -2})
                for (const int32_t row : CityDriver::Rows({i, j})) day += fmt::format("{} ", row);
        // Written to stderr because that is the stream a death test hands to its matcher.
        fmt::print(stderr, "day: {}\n", day);
    }
};

// Plays the day in a child process and returns its "day: " line, without the line break. Static
// state such as the managers' instances thus can't leak from one game into the next.
std::string DayOf(uint64_t seed)
{
    std::string told;
    // Serves as the matcher and also carries the child's output out to the caller, which a death
    // test offers no other way to do here.
    const auto keep = [&](const std::string& output)
    {
        told = output;
        return output.find("day: ") != output.npos;
    };
    // In this style the child starts the test program anew instead of going on from a fork, so it
    // doesn't inherit the parent's threads or game state.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [seed] { SeededDay().Play(seed); };
    // The inner parentheses keep the comma from splitting the macro's arguments. _Exit ends the
    // child without running static destructors, so the exit code doesn't depend on how the game
    // shuts down.
    EXPECT_EXIT((play(), std::_Exit(0)), testing::ExitedWithCode(0), testing::Truly(keep));
    // If the line is missing, find gives npos; cut down to the size, it makes substr return an
    // empty string instead of throwing.
    const size_t begin = std::min(told.find("day: "), told.size());
    return told.substr(begin, told.find('\n', begin) - begin);
}
} // namespace

// The third game guards the first comparison: a day that ignored its seed would pass the check for
// equality too.
TEST(SeededCityTest, TheSameSeedGivesTheSameDay)
{
    const std::string first = DayOf(7), again = DayOf(7), other = DayOf(8);
    EXPECT_EQ(again, first);
    EXPECT_NE(other, first);
}

// Two kilns catch fire at opposite ends of the street, and only the one at 11 gets a tower while
// it burns.
TEST_F(LivingCityTest, AFireLeavesRuinsUnlessATowerIsBuiltInTime)
{
    const int64_t lost = Build(kiln, {-11, -2}), saved = Build(kiln, {11, -2});
    for (auto& threat : Threats())
    {
        threat.startTime = 1;
        // Only threats of type 1 run out during the test, which lasts 5.5 seconds; with 1000 the
        // others can't destroy a kiln first.
        threat.endTime = threat.deType == 1 ? 3 : 1000;
    }
    driver.Step(1.5f);
    // An assertion that stops the test, since the checks after the tower mean nothing if there was
    // no fire to put out.
    ASSERT_TRUE(Owned().GetBuilding(saved)->isHaveFire);

    Build(tower, {11, 2});
    driver.Step(4);
    EXPECT_FALSE(Owned().GetBuilding(saved)->isHaveFire);
    EXPECT_FALSE(Owned().GetBuilding(lost));
    EXPECT_TRUE(std::ranges::any_of(CityDriver::Rows({-11, -2}),
                                    [](int32_t row) { return BuildingType::Of(row) == BuildingType::Ruin; }));
    // A threat left behind would point to an id that no longer has a building.
    EXPECT_EQ(std::ranges::count(Threats(), lost, &DataCityBuildDebuff::Debuff::id), 0);
}

// Spoils the save in several ways, presses the repair button and expects the old values back. A
// second repair must then change nothing that was right.
TEST_F(LivingCityTest, TheRepairMendsWhatHasDriftedAndKeepsWhatStandsElsewhere)
{
    BuildServices();
    const int64_t oven = Build(kiln, {-3, -2}), grange = Build(farm, {3, -2});
    Build(wheat, {2, -5});
    // Read while the records still agree, as this is the number the repair must find again.
    const int32_t idle = Roles().mRoleInfo->people;
    // Both wells are on record but were never placed on the grid. They differ only in isunion,
    // which decides that the second one is kept.
    for (const int64_t id : {90'001, 90'002})
    {
        const auto ghost = std::make_shared<DataHaveBuildingInfo::Well>();
        ghost->id = id;
        ghost->build_id = well;
        ghost->isunion = id == 90'002;
        Owned().Add(ghost);
    }
    Roles().mRoleInfo->people = 7;
    Owned().GetBuilding(oven)->workers = 0;
    Owned().mCrops->Get(grange)->HaveCrops.clear();
    DataCropGrowUp& growth = *Crops::Instance().OfKind(1);
    // All three times move by the same 5000, so the distances between them stay right and only
    // their place against the clock is wrong.
    for (int64_t* time : {&growth.start_time, &growth.time4, &growth.end_time}) *time += 5000;

    // This is a reference and shows the values after the repair, while the water below is a copy
    // from before it.
    const EnvironmentalData& land = BuildGridManager::Instance().mQuadTree->mEnvironmentalData;
    const int32_t water = land.waterTotalValue;
    driver.Open("HelpPanel");
    driver.Step(0.5f);
    // Clears the earlier events, among them any from sowing the wheat, so that the loop below sees
    // only what the repair sends.
    driver.TakeEvents();
    driver.Press("HelpPanel/F_RepairButton");
    driver.Step(1);
    for (const std::string& event : driver.TakeEvents())
        EXPECT_NE(event, R"({"PlantCropTask":[15001]})") << "no task counts it again";
    EXPECT_FALSE(WindowControls::IsShown("HelpPanel"));
    EXPECT_FALSE(Owned().GetBuilding(90'001));
    EXPECT_TRUE(Owned().GetBuilding(90'002));
    EXPECT_EQ(Roles().mRoleInfo->people, idle);
    EXPECT_TRUE(BuildingRules::Of(oven)->IsAllMeet());
    // One crop in the farm's list and one on the grid: the lost entry is restored and the
    // surviving one isn't doubled.
    EXPECT_EQ(Owned().mCrops->Get(grange)->HaveCrops.size(), 1u);
    EXPECT_EQ(BuildGridManager::Instance().mQuadTree->mDataCrop.mCrops.at(1).size(), 1u);
    EXPECT_LE(growth.start_time, ZCommonFunction::GetNetworkTime());
    EXPECT_LT(growth.time4, growth.end_time);
    EXPECT_EQ(land.waterTotalValue, water) << "the land's rivers have counted all along";

    const int32_t dirt = Environment::GetContaminateValue();
    driver.MakeRich(9); // who is to build a water wheel
    Repairs::TheProblemToRepair();
    EXPECT_EQ(Environment::GetContaminateValue(), dirt);
    EXPECT_LT(land.afforestTotalValue, 0);
    // The greenery is below zero here, yet the task must see 0, or it would start with a debt.
    EXPECT_EQ(TaskCondition::Named("EnvironmentalIndexTask")->test({}, {}), 0) << "tasks count greenery from 0 up";
    driver.Step(0.1f);
    EXPECT_EQ(Roles().mDataTask.FinishTaskNumble(), 0);
}

// Follows the head count on both sides while a house is settled, removed and counted anew.
TEST_F(LivingCityTest, TheServerHearsOfThoseWhoHaveLeft)
{
    const int64_t house = Build(hut, {2, 2});
    driver.Step(3.5f);
    driver.Press("MainUIPanel/F_PeopleBtn");
    driver.Step(0.5f);
    EXPECT_TRUE(Census::CheckHouse());
    // Far more soldiers than the one hut could house, so subtracting them from the people would go
    // below zero if nothing stopped it at 0.
    SoldierRolls::Train(20001, 5000, SoldierRolls::InCity);
    SceneEditorManager::Instance().ClearGridData(BuildGridManager::Instance().GetShown(house));
    // The check fails between the removal and the new count; it holds again only after LoadHouse
    // and a step.
    EXPECT_FALSE(Census::CheckHouse());
    Census::LoadHouse();
    EXPECT_EQ(Roles().mRoleInfo->people, 0); // the soldiers outlast their homes
    driver.Step(0.5f);
    EXPECT_TRUE(Census::CheckHouse());
}

TEST_F(LivingCityTest, NothingIsBuiltOrCollectedWhileTheLineIsCut)
{
    BuildServices();
    const int64_t home = Build(hut, {2, 2});
    auto& house = *Owned().mHouses->Get(home);
    house.people_count = 4;
    house.isTaxes = true;
    const int32_t gold = Gold();
    // Tries to extend the street, which ends at 12, and to collect a tax, then tells whether the
    // road was laid. Cell 15 lies between the two taps, so it is paved only if the stretch between
    // them is filled in.
    const auto play = [&]
    {
        driver.Press("MainUIPanel/F_WayBtn");
        map.Tap({13, 0});
        map.Tap({16, 0});
        driver.Press("ConstructionStatePanel/F_BackBtn");
        Harvests().InitTaxes(house, {});
        driver.Step(0.5f);
        return std::ranges::any_of(CityDriver::Rows({15, 0}),
                                   [](int32_t row) { return BuildingType::Of(row) == BuildingType::Road; });
    };
    driver.Server().Stop();
    // Gives the client a moment to notice that the server is gone.
    driver.Step(0.1f);
    EXPECT_FALSE(play());
    EXPECT_TRUE(house.isTaxes);

    driver.Server().Start();
    driver.Step(10);
    // What was refused while the line was cut isn't made up for later, so the gold is still the
    // old sum after the reconnection.
    EXPECT_EQ(Gold(), gold);
    EXPECT_TRUE(play());
    EXPECT_FALSE(house.isTaxes);
    // Only a difference is asked for, because the tax and the road may move the gold in opposite
    // directions.
    EXPECT_NE(Gold(), gold);
}

// Checks that no tax is lost while a harvest is still spread over several frames.
TEST_F(LivingCityTest, TaxesTakenInBulkAreAskedForAtOnce)
{
    constexpr int32_t houses = 14; // more than are done in one frame
    BuildServices();
    for (int32_t i = 0; i < houses; ++i)
    {
        auto& house = *Owned().mHouses->Get(Build(hut, {i % 2 == 0 ? -12 : 12, 20 + i * 2}));
        house.people_count = 4;
        // The houses stand in rows 20 to 46, beyond the street's end at 13, so what they need is
        // marked as met by hand.
        house.isTaxes = house.isHaveWay = house.isNeedTower = house.isNeedPharmacy = house.isNeedWatchtower = true;
    }
    // The tax still waiting in the houses; one that has been collected from adds 0.
    const auto due = []
    {
        int64_t sum = 0;
        Owned().mHouses->Each([&](auto& house) { sum += house.isTaxes ? Yields::TaxOf(house).amount : 0; });
        return sum;
    };
    // The gold in requests that the server hasn't answered yet.
    const auto asked = []
    {
        int64_t sum = 0;
        Unanswered::Instance().Each<C2G_AddGold>([&](const C2G_AddGold& income) { sum += income.gold; });
        return sum;
    };
    const int64_t all = due();
    ASSERT_GT(all, 0);
    CityManage::Instance().mShopCommodityList.dataList.push_back({.shopCommodityId = 153, .flag = 1});
    Harvests harvests;
    harvests.AllHarvest();
    // One call without a step must leave the work half done, otherwise the sum below would prove
    // nothing.
    EXPECT_LT(due(), all);
    EXPECT_GT(due(), 0);
    // A house's mark may be cleared only together with its request. Were the request sent a frame
    // later, the sum would fall short in between.
    EXPECT_EQ(due() + asked(), all) << "the game may be saved and killed now";
}

TEST_F(LivingCityTest, OneTapTellsOfHousesThatPayNothingForLackOfGoods)
{
    BuildServices();
    auto& house = *Owned().mHouses->Get(Build(hut, {2, 2}));
    house.people_count = 16; // who want a meal
    house.isTaxes = true;
    // With empty stores the meal can't be served, so the tap has to end in a notice and not in
    // gold.
    Roles().mDataBag->Bags.clear();
    CityManage::Instance().mShopCommodityList.dataList.push_back({.shopCommodityId = 153, .flag = 1});
    driver.Step(5); // what else there is to say is gone
    const int32_t gold = Gold();
    Harvests harvests;
    harvests.InitTaxes(house, {});
    driver.Step(0.5f);
    EXPECT_EQ(Gold(), gold);
    // The tip says that one household lacks goods and has paid no tax, and that opening it shows
    // what is missing.
    EXPECT_EQ(WindowControls::Read("NormalTips/F_Item[0]/S_Text"), "1户居民缺货，没有交税。点开看看缺什么。");
}

// Two idle kilns with the same wants must share a single notice that adds their needs together.
TEST_F(LivingCityTest, AHarvestOfAllNamesOnceWhatTheWorkshopsLack)
{
    BuildServices();
    for (const Vector2Int cell : {Vector2Int{-4, -2}, {4, -2}})
    {
        auto& oven = *Owned().GetBuilding(Build(kiln, cell));
        // Everything but the goods is marked as met, so that the lack of goods is the only reason
        // left for standing still.
        oven.isWorker = oven.isHaveWay = oven.isNeedTower = oven.isNeedPharmacy = oven.isNeedWatchtower = true;
        oven.isHarvest = true;
    }
    Roles().mDataBag->Bags.clear();
    CityManage::Instance().mShopCommodityList.dataList.push_back({.shopCommodityId = 153, .flag = 1});
    driver.Step(5); // what else there is to say is gone
    Harvests harvests;
    harvests.AllHarvest();
    driver.Step(0.5f);
    // A kiln takes 8 clay for one round, as the day's test shows, so the two together ask for 16.
    // The tip also lists where the missing goods can be had.
    EXPECT_EQ(WindowControls::Read("NormalTips/F_Item[0]/S_Text"),
              "瓷窑在等货，备齐后自动开工。 黏土 0/16、木材 0/8不足。来源：黏土坑、伐木场、商店（在城池一栏）。");
    EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[1]"));
}

TEST_F(LivingCityTest, WhatWaitsForGoodsOfTheSameHarvestGoesOn)
{
    BuildServices();
    constexpr int32_t printWorks = 6045, paperMill = 6043;
    // Built before the mill, so the print works may well have its turn before the paper is in
    // store.
    Build(printWorks, {-4, -2});
    Build(paperMill, {4, -2});
    for (const auto& [id, own] : Owned().mAllBuilding())
        if (own->build_id == printWorks || own->build_id == paperMill)
            own->isWorker = own->isHaveWay = own->isNeedTower = own->isNeedPharmacy = own->isNeedWatchtower =
                own->isHarvest = true;
    Roles().mDataBag->Bags.clear();
    for (const int32_t good : {10021, 10022, 10023}) Roles().SetResToBag(good, 4); // all but the paper
    CityManage::Instance().mShopCommodityList.dataList.push_back({.shopCommodityId = 153, .flag = 1});
    driver.Step(5); // what else there is to say is gone
    Harvests harvests;
    harvests.AllHarvest();
    driver.Step(0.5f);
    // A notice here would mean that the print works was reported as short of paper which the same
    // harvest brings in.
    EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[0]"));
    EXPECT_EQ(Owned().GetBuildingList(6, 26).at(0)->isWork, 1);
}

// A lone inhabitant is struck eight times over. The count must come to exactly 0: somebody dies,
// but it never drops below zero.
TEST_F(LivingCityTest, APlagueTakesNoMoreThanLiveThere)
{
    const int64_t home = Build(hut, {2, 2});
    auto& house = *Owned().mHouses->Get(home);
    for (int32_t strike = 0; strike < 8; ++strike)
    {
        house.people_count = 1;
        house.isHavePlague = true;
        house.isNeedPharmacy = false;
        Incidents::PlagueDeaths(home);
        ASSERT_EQ(house.people_count, 0);
    }
}

TEST_F(LivingCityTest, PeopleMoveInAgainOnceHousesNeedNoGuards)
{
    // No services are built, so at first nobody wants to move in.
    const auto home = Owned().mHouses->Get(Build(hut + 2, {2, 2}));
    HouseRules(*home).BeginInformOtherBuild();
    EXPECT_EQ(home->moveToPeople, 0);
    // Only this flag changes between the two checks, and the step alone must start the move;
    // nothing calls the house's rules again.
    CityManage::Instance().mUserData.Iszybj = true;
    driver.Step(0.5f);
    EXPECT_GT(home->moveToPeople, 0);
}

// Strikes far more often than a real game would and checks the floors that remain: idle people,
// staffed buildings, gold for a guard and all but one of the burning kilns.
TEST_F(LivingCityTest, DisastersLeaveACityWhatItNeedsToHelpItself)
{
    BuildServices();
    // Fully staffed means that the workers equal the number the building's table row asks for.
    const auto isStaffed = [](int64_t id)
    { return Owned().GetBuilding(id)->workers == BuildingRules::Of(id)->Row().need_worker; };
    const int64_t watch = Build(tower, {5, 2}),
                  far[] = {Build(kiln, {-19, -2}), Build(kiln, {-23, -2}), Build(kiln, {-27, -2})};
    auto& struck = *Owned().GetBuilding(far[0]);
    struck.isHavePlague = struck.isHaveThief = true;
    struck.isNeedPharmacy = struck.isNeedWatchtower = false;

    const int32_t people = Roles().mRoleInfo->max_people;
    // A copy, unlike the reference that Threats returns, so that the real list can be put back
    // after the crowded one.
    const auto threats = Threats();
    for (int64_t other = 1; other <= 50; ++other) Threats().push_back({.id = other, .deType = 3, .isEnd = true});
    for (int32_t strike = 0; strike < 50; ++strike) Incidents::PlagueDeaths(struck.id);
    EXPECT_GT(Roles().mRoleInfo->max_people, people - 20) << "all kill no faster than one";
    Threats() = threats;
    // Without the crowd the same strikes do pass 20 deaths, which shows that the limit slows a
    // plague down but doesn't end it.
    for (int32_t strike = 0; strike < 3000; ++strike) Incidents::PlagueDeaths(struck.id);
    EXPECT_LT(Roles().mRoleInfo->max_people, people - 20);
    // The division rounds down: with 100 people at most, at least 33 must be idle.
    EXPECT_GE(Roles().mRoleInfo->people, Roles().mRoleInfo->max_people / 3);
    EXPECT_TRUE(isStaffed(watch) && isStaffed(struck.id));
    EXPECT_TRUE(Price::IsMeetBuild(*buildingAsset::Instance().Find(clinic)).ok);

    CityManage::Instance().mUserData.gold = 1202;
    // A thief takes nothing at this sum, which leaves enough to pay for the police that would
    // drive him out.
    EXPECT_EQ(Incidents::Pilfer(struck.id), 0);
    EXPECT_TRUE(Price::IsMeetBuild(*buildingAsset::Instance().Find(police)).ok);

    for (auto& threat : Threats())
    {
        threat.startTime = 0;
        threat.endTime = threat.deType == 1 ? 3 : 1000;
    }
    driver.Step(5);
    // All three kilns stand unguarded and their fires run out, but just one may be lost.
    EXPECT_EQ(std::ranges::count_if(far, [](int64_t id) { return Owned().GetBuilding(id) != nullptr; }), 2);
}

TEST_F(LivingCityTest, TheftsAndRaidsAreToldOfOnceAMinuteAndNotOverAWindow)
{
    const int64_t home = Build(hut, {2, 2});
    // Sets the house's state anew for each theft, as an earlier one may have changed it, and sends
    // the event directly instead of waiting for a thief.
    const auto steal = [&]
    {
        Owned().mHouses->Get(home)->isHaveThief = true;
        Owned().mHouses->Get(home)->isNeedWatchtower = false;
        PlayerManager::Send("ThiefPilferSucceedEvent", {home});
        driver.Step(0.5f);
    };
    driver.Step(5);
    driver.Open("SettingPanel");
    for (int32_t i = 0; i < 3; ++i) steal();
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    driver.Press(Key::Escape);
    driver.Step(0.5f);
    const auto tip = [] { return WindowControls::Read("NormalTips/F_Item[0]/S_Text"); };
    // Three thefts of 3 gold each were held back by the window and come out as one sum of 9. The
    // tip advises building a police station nearby.
    EXPECT_EQ(tip(), "草棚被盗贼偷走了9金币。在附近建巡捕房就能赶走他们。");
    for (int32_t i = 0; i < 4; ++i) steal();
    // With the four thefts this makes 52 seconds, still under the minute, so the next notice has
    // to wait. It then tells of 4 times 3, 12 gold.
    driver.Step(50);
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    driver.WaitFor("NormalTips");
    EXPECT_EQ(tip(), "草棚被盗贼偷走了12金币。在附近建巡捕房就能赶走他们。");

    driver.Step(5);
    driver.Open("CityInvaderHintPanel");
    for (int32_t i = 0; i < 3; ++i) PlayerManager::Send("RaidersKilledEvent", {home});
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    driver.Press(Key::Escape);
    driver.WaitFor("NormalTips");
    // Three raids with one death each are added up to 3. The tip advises building a gate on the
    // road, whose garrison comes out to fight.
    EXPECT_EQ(tip(), "敌军杀了3人（草棚）。请在路上建造城门，守军会出来迎战。");
}

TEST_F(LivingCityTest, FiresAreToldOfOnceAMinuteAndRuinsNotOverAWindow)
{
    const int64_t home = Build(hut, {2, 2}), saved = Build(hut, {5, 2});
    Owned().mHouses->Get(home)->isHaveFire = true;
    const auto burn = [&]
    {
        PlayerManager::Send("CityAppearDisasterEvent", {Disaster::Fire, home});
        driver.Step(0.5f);
    };
    driver.Step(5);
    // The hut named here isn't burning, so the event comes too late to be worth a notice.
    PlayerManager::Send("CityAppearDisasterEvent", {Disaster::Fire, saved});
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown("NormalTips")) << "it is out already";
    for (int32_t i = 0; i < 3; ++i) burn();
    EXPECT_TRUE(WindowControls::IsShown("NormalTips/F_Item[0]"));
    EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[1]"));
    // The fourth fire falls within the minute after the first notice. It is held back, not
    // dropped, and WaitFor sees it come.
    driver.Step(10);
    burn();
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    driver.WaitFor("NormalTips");

    driver.Step(10);
    driver.Open("SettingPanel");
    // Without a tower the collapse goes through, as the missing record below confirms.
    Owned().mHouses->Get(home)->isNeedTower = false;
    PlayerManager::Send("BuildBeginCollapseEvent", {home, Disaster::Fire});
    Owned().mHouses->Get(saved)->isHavePlague = true;
    PlayerManager::Send("CityAppearDisasterEvent", {Disaster::Plague, saved});
    driver.Step(0.5f);
    // The house is gone at once; only the telling waits until the window is closed.
    EXPECT_FALSE(Owned().mHouses->Get(home));
    EXPECT_FALSE(WindowControls::IsShown("NormalTips"));
    driver.Press(Key::Escape);
    // A set, because the order of the two notices doesn't matter, only that they differ and that
    // one tells of the burnt hut.
    std::set<std::string> told;
    for (int32_t notice = 0; notice < 2; ++notice)
    {
        driver.WaitFor("NormalTips");
        driver.Step(2);
        EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[1]")) << "one would hide the other";
        told.insert(WindowControls::Read("NormalTips/F_Item[0]/S_Text"));
        driver.Step(1);
    }
    EXPECT_EQ(told.size(), 2);
    EXPECT_TRUE(told.contains("草棚被大火烧毁了。附近有瞭望塔就能保住它。"));
}

TEST_F(LivingCityTest, ASacrificeBringsSnowInAutumnAndHelpsTheCrops)
{
    BuildServices();
    Build(farm, {3, -2});
    // Goes forward hour by hour so as not to leap over the season, with a step each time to let
    // the city follow.
    while (Seasons::GetSeasonEnum() != SeasonEnum::Autumn)
    {
        driver.SkipHours(1);
        driver.Step(0.2f);
    }
    driver.Step(0.5f);
    // Sown only now, so the hours skipped on the way to autumn don't count towards its growth.
    Build(wheat, {2, -5});
    const int32_t spells = Crops::Instance().OfKind(1)->weather;
    const CameraEffects& sky = *Camera::Main()->Object().Get<CameraEffects>();
    Seasons::Sacrifice();
    driver.Step(0.5f);
    // The sacrifice alone shows nothing while snow isn't unlocked.
    EXPECT_FALSE(sky.snow || sky.rain);
    constexpr int32_t snow = 1 << 1;
    // Sets the one bit and leaves whatever else is unlocked as it was.
    CityManage::Instance().mUserData.isUnlock |= snow;
    driver.Open("SettingPanel");
    driver.Press("SettingPanel/Switch13/U_Toggle");
    EXPECT_TRUE(sky.snow && !sky.rain);
    // The sacrifice and the switch together count as one spell for the crops, not two.
    EXPECT_EQ(Crops::Instance().OfKind(1)->weather, spells + 1);
    // 0.05 hours are three minutes, after which the snow must have ended by itself.
    driver.SkipHours(0.05);
    driver.Step(0.5f);
    EXPECT_FALSE(sky.snow);
}

TEST_F(LivingCityTest, ANegativePriceBuysNothing)
{
    // Empties the list first, so that any request found afterwards comes from the two calls below.
    driver.TakeRequests();
    // Taking -5 away would add 5, so a price below zero must be refused before the server is
    // asked.
    EXPECT_FALSE(HotManage::Instance().ConsumeGold(0, -5, Purpose::Ordinary));
    EXPECT_FALSE(HotManage::Instance().ConsumeCrystal(-5, Purpose::WorkWait));
    EXPECT_TRUE(driver.TakeRequests().empty());
}

TEST_F(LivingCityTest, ASignUnderAPanelComesOutBesideIt)
{
    driver.MakeRich(30); // whom no guide speaks to
    // Taken straight from the pool and tied to no building, so only the position given here
    // decides where it belongs.
    SceneObject& sign = *PoolManager::Instance().GetPool("Scene/Model/Entity/MountObject");
    const Camera& camera = *Camera::Main();
    const Vector2 task = Canvas::AreaOnScreen(WindowControls::Find("MainUIPanel/F_TaskItem[1]")).Centre();
    // The middle of a task entry, turned into a place in the world, puts the sign right under the
    // panel.
    const Vector2 home = camera.ScreenToWorld(task);
    sign.Get<MountObject>()->SetPosition(home);
    driver.Step(1);
    // The point tested lies 0.85 above the sign's position, and no control may cover it any more.
    EXPECT_FALSE(Canvas::TopAt(camera.WorldToScreen(sign.WorldPosition() + Vector3{0, 0.85f})));
    // With its home in the middle of the view no panel is in the way, so the sign must go back to
    // it.
    map.Look(MapCommonMethod::WroldToCell(home));
    driver.Step(1);
    EXPECT_LT((sign.WorldPosition().Flat() - home).Length(), 0.01f) << "with its building in the open";
}
