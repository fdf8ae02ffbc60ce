/*
 * Does what the level tasks ask, by the city's own rules, and checks that the tasks notice it. Do
 * picks an action by the task's event_method and hands what it doesn't know to DoAbroad, which
 * hands the rest to DoAsLord; when that returns false too, the long test pays for the task with
 * Buy. The fixture remembers the last home and the next free line between calls, so tasks build on
 * what earlier ones have left and can't be run in just any order. The shorter tests set up single
 * cases by hand to show what counts and what doesn't.
 */
#include "activities/guide/NoviceManager.h"
#include "activities/tasks/TaskConditions.h"
#include "activities/tasks/TaskManager.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/buildings/BuildingRules.h"
#include "city/economy/Migration.h"
#include "city/economy/SoldierRolls.h"
#include "city/economy/Yields.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/HouseRules.h"
#include "city/kinds/StorageRules.h"
#include "city/kinds/TradingPostRules.h"
#include "city/neighbours/Deal.h"
#include "city/neighbours/Envoys.h"
#include "city/neighbours/Neighbour.h"
#include "common/map/MapCommonMethod.h"
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2G_EraEvolutionPanel.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/LocalServer.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/tasks/Guided.h"

#include <gmock/gmock.h>

namespace
{
/// Does what each sample task asks, through the city's own rules: no event is raised here. Land and money are free.
class AllLevelsTest : public testing::Test
{
protected:
    using Task = const taskProperty&;

    static RoleManager& Roles() { return RoleManager::Instance(); }
    // Progress is kept by event_method, not by task id. at() throws if no task with that method is
    // being followed.
    static bool IsDone(Task task) { return Roles().mDataTask->finishTask.at(task.event_method).isFinish; }

    /// All stand in one spot by the road, so that each service reaches every house.
    static int64_t Build(int32_t row, Vector2Int cell = {0, 2})
    {
        const buildingProperty& pro = buildingAsset::Instance().GetProperty(row);
        // A task must not be met with a building that the lord couldn't have yet. The check only
        // records a failure, and building goes on.
        EXPECT_LE(pro.need_level, CityManage::Instance().mUserData.lv) << row;
        const GridPointPtr point =
            SceneEditorManager::Instance().CreatBuildData(row, MapCommonMethod::CellToWrold(cell));
        // 0 stands for nothing built.
        return point ? point->id : 0;
    }
    // Sets the pieces side by side around column 0 and then moves to the next line, so that a
    // later call finds free cells. In a fresh test a count of 5 covers x from -2 to 2 at y 0, and
    // the next call builds at y -1.
    void Lay(int32_t row, int32_t count)
    {
        for (int32_t i = 0; i < count; ++i) Build(row, {i - count / 2, nextLine});
        --nextLine;
    }
    // The first row of the table that fits, by child_type unless the caller names another column;
    // 0 if there is none.
    static int32_t RowOf(int32_t type, int32_t kind, int buildingProperty::* column = &buildingProperty::child_type)
    {
        for (const buildingProperty& row : buildingAsset::Instance().ProList)
            if (row.type == type && row.*column == kind) return row.ID32();
        return 0;
    }
    /// At least so many of that kind are there, and all of them at that level.
    static void RaiseHouses(int32_t kind, int32_t level, int32_t count)
    {
        const int32_t first = RowOf(BuildingType::Building, kind);
        const auto isOfKind = [kind](Yields::House& house) { return HouseRules(house).GetLevel(kind) > 0; };
        // Each house of the kind that is already there lowers the count: with 3 there and 5
        // wanted, two are built. If there are more than enough, the count goes negative and none
        // is built.
        Owned().mHouses->Each([&](Yields::House& house) { count -= isOfKind(house); });
        while (count-- > 0) Build(first);
        Owned().mHouses->Each(
            [&](Yields::House& house)
            {
                // Relies on the levels of a kind having consecutive ids: if the first is 6001,
                // level 3 is 6003.
                if (isOfKind(house)) HouseRules(house).BeginUpLevel(first + level - 1);
            });
    }
    static OwnedBuildings& Owned() { return Roles().mHaveHouserInfo; }
    // Needs a BuildingHouse task to have been done before, since home is 0 until then.
    Yields::House& Home() const { return *Owned().mHouses->Get(home); }
    void Tax(int32_t amount) { Yields::TakeTax(Home(), {&house_needAsset::Instance().ProList[0], amount}); }

    /// False for what takes a siege, or the land outside the wall.
    bool Do(Task task)
    {
        // The building that gives each service. These methods are looked up by their full name,
        // while the branches below compare only the start.
        static const std::map<std::string, int32_t> services = {
            {"WaterCoverageHouseTask", 6023},    {"WatchtowerCoverageTask", 6074},  {"SkookumHouseCoverageTask", 6072},
            {"DrugstoreCoverageTask", 6072},     {"FaneCoverageTask", 6022},        {"RamieShopCoverageTask", 16006},
            {"AcrobaticsCoverageTask", 6068},    {"AcupunctureCoverageTask", 6049}, {"DaoistShrineCoverageTask", 6050},
            {"PorcelainShopCoverageTask", 16005}};
        const std::string& method = task.event_method;
        const int32_t what = task.all_level, count = task.max_count;
        const auto times = [count](const auto& act)
        {
            for (int32_t i = 0; i < count; ++i) act();
        };
        const auto is = [&](std::string_view start) { return method.starts_with(start); };

        // The order of the branches matters where one start contains another:
        // BuildBuildingsCountTask2 must come before BuildBuildings, which would take it too and
        // pile everything on one spot instead of laying it in a line.
        if (services.contains(method))
            Serve(services.at(method));
        else if (is("BuildingWay"))
            Lay(2001, count);
        else if (is("BuildRaceline"))
            Lay(20017, count);
        else if (is("BuildBuildingsCountTask2"))
            Lay(what, count);
        else if (is("BuildCourtyard"))
            Lay(RowOf(BuildingType::Garden, what, &buildingProperty::the_same), count);
        else if (is("BuildEnvironment") || is("PlantPlum"))
            Lay(RowOf(BuildingType::Garden, what), count);
        else if (is("PlantCrop"))
            Lay(RowOf(BuildingType::Field, what), count);
        else if (is("BuildBuildings") || is("BuildTheWonder"))
            times([&] { Build(what); });
        else if (is("BuildingHouse"))
            times([&] { home = Build(RowOf(BuildingType::Building, what)); });
        else if (is("Buildwaterwheel"))
            Build(6080);
        else if (is("BuildBridge"))
            Build(14012, {10, 201});
        else if (is("EnvironmentalIndex"))
            for (int32_t greenery = 0; greenery < count; greenery += 1400) Build(23013);
        else if (is("AllHouseUpLevel") || is("NeedCountHouseToLv"))
            RaiseHouses(BuildingKind::House, what, count);
        else if (is("NeedCountHouseToHighLv"))
            RaiseHouses(BuildingKind::Mansion, what, count);
        else if (is("MovePeople") || is("CityHaveAssignPeople"))
            MoveIn(count);
        else if (is("CollectTaxesFrom"))
            times([&] { Tax(1); });
        else if (is("CollectTaxesCount"))
            Tax(count);
        else if (is("YieldCountRice"))
            Yields::TakeCrops(buildingAsset::Instance().GetProperty(15001), {what, count});
        else if (is("ProcessAssignCountItem"))
            Yields::TakeProduct(Home(), what, count, count);
        else if (is("ProcessAssignCountFood"))
            Cook(what, count);
        else if (is("TrainedSoldiers"))
            SoldierRolls::Train(what, count, SoldierRolls::InCity);
        else if (is("TradingPostTask"))
            TradingPostRules(*Owned().mTradingPosts->Get(Build(21001))).Open(task.city_id);
        else
            return DoAbroad(task);
        // True means that something was tried, not that the task is finished; the caller asks
        // IsDone for that.
        return true;
    }
    bool DoAbroad(Task task)
    {
        using enum Envoys::Errand;
        // Whole names are compared here. For TradePartnerCountTask the cities are taken in order
        // from 102, so a max_count of 3 courts 102, 103 and 104.
        const std::string& method = task.event_method;
        if (method == "GiveGiftToCityTask")
            SendEnvoy(Gift, task.city_id, task.all_level);
        else if (method == "TradePartnerTask")
            Court(Trade, task.city_id);
        else if (method == "AndCityAlignTask")
            Court(Alliance, task.city_id);
        else if (method == "TradePartnerCountTask")
            for (int32_t cityId = 102; cityId < 102 + task.max_count; ++cityId) Court(Trade, cityId);
        else if (method == "TradingPostSellTask")
            DealFor(task).Export();
        else if (method == "TradingPostBuyTask")
            DealFor(task).Import();
        else
            return DoAsLord(task);
        return true;
    }
    /// What the server keeps of him, and tells him. An era wants the hero and the land that earlier tasks have asked
    /// for.
    bool DoAsLord(Task task)
    {
        const std::string& method = task.event_method;
        // Pointers to members, so that one line below can write whichever figure the method names.
        static const std::map<std::string, int32_t Server::Profile::*> figures = {
            {"ReputationTask", &Server::Profile::reputation}, {"TerritoryTask", &Server::Profile::territory}};
        const auto change = [&](Server::Player& lord)
        {
            auto& heroes = lord.Get<Server::Heroes>().heroes;
            // HeroCountTask fills the list up to max_count. Any other method still makes sure of
            // one hero, because the lines below use heroes[0].
            while (std::ssize(heroes) < (method == "HeroCountTask" ? task.max_count : 1))
                heroes.push_back({.id = lord.realm.NewId(), .proId = 1});
            // Levels are only raised here: with an all_level of 10, a hero of level 12 stays at 12
            // and one of level 3 goes to 10. For HeroLevelTask the next line then sets the first
            // hero to exactly max_count.
            for (auto& hero : heroes) hero.lv = std::max(hero.lv, task.all_level);
            if (method == "HeroLevelTask") heroes[0].lv = task.max_count;
            if (method == "HeroTroopsTask") heroes[0].soldierList = {{20003, task.max_count / 2, 1}}; // riders
            if (figures.contains(method)) (*lord.profile).*figures.at(method) = task.max_count;
            // The era's own row says how much reputation it wants, so the lord is given just that.
            if (method == "EraTask")
                lord.profile->reputation =
                    EraEvolutionDataAsset::Instance().GetPro(lord.profile->nationId, task.max_count)->reputation;
        };
        // This runs before the method is known to belong here. Even when false is returned, the
        // lord has a hero afterwards, and his heroes are at least of level all_level.
        driver.Server().realm.Do([&] { change(driver.Player()); });
        // The new era has to be asked for, after the server's record meets its conditions; the
        // other methods send no request from here.
        if (method == "EraTask") ZCommonFunction::Send(C2G_EraEvolutionPanel{});
        return method == "EraTask" || method.starts_with("Hero") || figures.contains(method);
    }
    void SendEnvoy(Envoys::Errand errand, int32_t cityId, int32_t gift = 0)
    {
        // Row 6078 is built on the first errand only, when the city has no palace yet.
        if (!Owned().mPalace()) Build(6078);
        Envoys::Send(errand, cityId, gift);
        // 0.17 hours are about ten minutes of travel. The step afterwards lets the game take in
        // what has come of it.
        driver.SkipHours(0.17);
        driver.Step(0.3f);
    }
    /// With gifts first, until the answer is certain.
    void Court(Envoys::Errand errand, int32_t cityId)
    {
        const Neighbour city = Neighbour::Find(cityId).value();
        // An earlier task may have won this city already, and then there is nothing left to ask.
        if (errand == Envoys::Errand::Trade && city.data.isTrade == 1) return;
        const int32_t certain = errand == Envoys::Errand::Trade ? 61 : 81;
        // Counts 5 for each gift instead of reading the relation again. From 50, a trade partner
        // takes three gifts (at 50, 55 and 60) and an ally seven (up to 80).
        for (int32_t value = city.data.relationValue; value < certain; value += 5)
            SendEnvoy(Envoys::Errand::Gift, cityId, city.row.need_goods[0]);
        SendEnvoy(errand, cityId);
    }
    Deal DealFor(Task task)
    {
        const Deal deal{Neighbour::Find(task.city_id).value().data.isBuild, task.city_id, task.all_level,
                        task.max_count};
        // Both the price and the goods are given, so the same deal can be used for Export and for
        // Import.
        driver.Give(10035, deal.Gold());
        driver.Give(deal.itemId, deal.num);
        return deal;
    }
    /// It works only by the road and with workers, and a store in a corner of the bazaar that is there by then.
    void Serve(int32_t row)
    {
        const buildingProperty& pro = buildingAsset::Instance().GetProperty(row);
        MoveIn(300);
        // A store goes to x 2, at y 1 or 2 by whether its row is even or odd: 16006 stands at {2,
        // 1} and 16005 at {2, 2}, so the two don't share a cell. Other services stand at x 0, one
        // cell nearer to the road's line if they are one cell deep.
        Build(row,
              pro.type == BuildingType::Store ? Vector2Int{2, 1 + row % 2} : Vector2Int{0, pro.size_y == 1 ? 1 : 2});
        // In one spot, the lower ones don't hear of it.
        for (const auto& [id, building] : Owned().mAllBuilding()) BuildingRules::Of(*building)->BeginInformOtherBuild();
    }
    void MoveIn(int32_t people)
    {
        // The home is put in order before anyone is added, so the result doesn't depend on what
        // has befallen it while time passed in earlier tasks.
        Home().isHaveFire = Home().isHaveThief = Home().isHavePlague = false;
        Home().isHaveWay = true;
        Home().moveToPeople = people;
        Migration::AddPeople(Home(), people);
    }
    static void Cook(int32_t meal, int32_t count)
    {
        // Each call builds another mill and puts the finished meal straight into its list, so no
        // ingredients are needed.
        const auto mill = Owned().mMills->Get(Build(6020));
        mill->ItemInfos.push_back({.id = meal, .num = count});
    }
    void Buy(Task task)
    {
        // The task's place in this list is its index in the panel. It is found by address, so the
        // task must be the table's own row and not a copy.
        const auto& rows = taskAsset::Instance().GetLvTaskList(task.level);
        driver.Open("LvTaskPanel");
        driver.Press(
            fmt::format("LvTaskPanel/F_TaskItem[{}]/S_AdsButton", std::ranges::find(rows, &task) - rows.begin()));
        driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    }

    Driver driver;
    // The id of the house that the latest BuildingHouse task built; taxes, products and migrants
    // all use this one.
    int64_t home = 0;
    // The y of the next line that Lay fills. It only goes down.
    int32_t nextLine = 0;
};
} // namespace

// Applies the condition by hand to a bare TaskInfo, so that just the added house decides. On the
// city map the hint says that one more place is lacking; with the progress set to GP_World the
// same task must give no hint.
TEST_F(AllLevelsTest, ALookAtAnotherMapFinishesNoTaskOfTheCity)
{
    driver.EnterCity();
    const auto house = std::make_shared<Yields::House>(); // the city's own, but the shown map doesn't have it
    house->id = 7;
    house->build_id = 6055;
    Owned().Add(house);
    DataTask::TaskInfo task;
    TaskCondition::Named("FaneCoverageTask")->Apply(task, {});
    EXPECT_FALSE(task.isFinish);
    task.id = 131;
    EXPECT_EQ(TaskManager::Lacking(task), "还差1处");
    ZLoadSceneManager::Instance().mCurGameProgress = GP_World;
    EXPECT_EQ(TaskManager::Lacking(task), "") << "nothing can be told of the houses there";
}

TEST_F(AllLevelsTest, WhatOthersBuildOnAUnionsFarmKeepsNoTaskOpen)
{
    driver.EnterCity();
    const auto garden = std::make_shared<Yields::House>();
    garden->id = 7;
    garden->build_id = 6024;
    garden->isNeedWatchtower = false; // no guard reaches it
    Owned().Add(garden);
    for (const bool isOfUnion : {false, true})
    {
        // The same unguarded garden is tried twice: as the city's own it keeps the task open, and
        // marked as a union's it is passed over.
        garden->isunion = isOfUnion;
        DataTask::TaskInfo task;
        TaskCondition::Named("SkookumHouseCoverageTask")->Apply(task, {});
        EXPECT_EQ(task.isFinish, isOfUnion);
    }
}

TEST_F(AllLevelsTest, PullingDownTheLastPoorHouseLeavesNoneToRaise)
{
    driver.EnterCity();
    const int64_t hut = Build(6001);
    // Changes the table's row itself, and does so before MakeRich brings the lord to level 5,
    // because IsDone later looks for an entry under the new method name.
    auto& task = const_cast<taskProperty&>(taskAsset::Instance().GetProperty(51));
    task.event_method = "AllHouseUpLevelTask";
    driver.MakeRich(5);
    EXPECT_FALSE(IsDone(task));
    // The hut is the only house built here, so without it there is nothing below the wanted level.
    // The step afterwards lets the task be judged again.
    SceneEditorManager::Instance().ClearGridData(BuildGridManager::Instance().GetShown(hut));
    driver.Step(0.2f);
    EXPECT_TRUE(IsDone(task));
}

TEST_F(AllLevelsTest, WhatWasDoneBeforeItsLevelCounts)
{
    driver.EnterCity();
    const auto luoyang = Roles().mCitys->Citys.at(103);
    luoyang->isTrade = 1;
    luoyang->isBuild = 7;
    luoyang->buyItems[10001] = 1000; // it buys no more today
    for (const int32_t id : {-1, -2})
    {
        const auto mansion = std::make_shared<Yields::House>();
        mansion->id = id;
        mansion->build_id = 6057; // a level above the wanted one
        Owned().Add(mansion);
    }
    Build(6018); // he may have no second farm yet
    driver.Step(0.2f);
    // Nothing is done for these tasks once their level is reached: the trade, the two mansions and
    // the farm from before must be enough.
    for (const int32_t id : {21, 121, 1091, 191, 272})
    {
        const taskProperty& task = taskAsset::Instance().GetProperty(id);
        driver.MakeRich(task.level);
        EXPECT_TRUE(IsDone(task)) << id;
    }
}

TEST_F(AllLevelsTest, EveryLevelIsReachedByDoingItsTasks)
{
    driver.EnterCity();
    driver.Give(10043, 5000);                                // for the tasks that lead abroad
    const auto farHouse = std::make_shared<Yields::House>(); // on another map, so no task may wait for its services
    farHouse->id = farHouse->barracksId = -1;
    farHouse->build_id = 6055;
    Owned().Add(farHouse);
    std::vector<int32_t> guided;
    // Starts at level 1 and plays 44 levels, so the last rise leads to level 45.
    for (int32_t level = 1; level < 45; ++level)
    {
        for (const taskProperty* task : taskAsset::Instance().GetLvTaskList(level))
        {
            if (!IsDone(*task) && !Do(*task)) Buy(*task);
            driver.Step(0.2f);
            // The level may rise before the list is through. IsDone can't be relied on for the old
            // level's tasks then, so the rest of them are left.
            if (CityManage::Instance().mUserData.lv > level) break;
            EXPECT_TRUE(IsDone(*task)) << task->ID32() << " " << task->event_method;
            // The failure is already noted. Paying for the task lets the later levels be tested
            // all the same.
            if (!IsDone(*task)) Buy(*task);
        }
        driver.WaitFor("UpgradePanel");
        driver.Step(0.6f);
        driver.Press("UpgradePanel/F_NextButton");
        driver.Press("ChapterPanel/F_Back");
        driver.Step(0.1f);
        // Stops the test here, since each further level needs the one before it.
        ASSERT_EQ(CityManage::Instance().mUserData.lv, level + 1);
        // Only some levels start a guide. Their numbers are collected, so that one that is missing
        // or unexpected shows at the end.
        if (!NoviceManager::Instance().IsGuiding()) continue;
        guided.push_back(level + 1);
        FollowGuide(driver);
        EXPECT_TRUE(WindowControls::IsShown("BuildingItemPanel")) << "the guide of level " << level + 1;
        SceneManager::Instance().CloseWindos("");
    }
    EXPECT_THAT(guided, testing::ElementsAre(2, 4, 5)) << "the plague of level 8 finds a pharmacy near each house";
}
