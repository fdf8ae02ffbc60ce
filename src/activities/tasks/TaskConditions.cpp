/*
 * Decides whether an event moves a task on, and how far. Named finds the condition for an event's
 * name in a constant table; Apply checks that the event has enough values, runs the condition's
 * test and turns the answer into progress. Some tests read the values of the event, while others
 * ignore them and look at the city, the heroes or the lord as they are now. The tests change
 * nothing: Apply alone writes to the task.
 */
#include "activities/tasks/TaskConditions.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "config/tables/BuildingTables.h"
#include "heroes/HeroRules.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
using Task = TaskCondition::Task;
using Counted = std::optional<int32_t>;
using Building = DataHaveBuildingInfo::Building;

// An empty answer means that the event isn't this task's matter, and Apply leaves the task alone.
// An amount of 0 is different: it counts, and Apply returns true.
Counted If(bool counts, int32_t amount = 1) { return counts ? Counted(amount) : std::nullopt; }
// Doesn't check that the value was sent. The number in the condition's row sees to that, or the
// test's own look at Count().
int32_t Value(const Args& event, size_t i = 0) { return event.Get<int32_t>(i); }
const buildingProperty* RowOf(int32_t id) { return buildingAsset::Instance().Find(id); }
OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }

// ---- By what the event tells

Counted Always(const Task&, const Args&) { return 1; }
Counted AnyAmount(const Task&, const Args& event) { return Value(event); }
// What all_level holds depends on the condition: here it is matched with the event's first value,
// elsewhere it is a building's id or a level.
Counted IsWanted(const Task& task, const Args& event) { return If(Value(event) == task.all_level); }
Counted OfItem(const Task& task, const Args& event) { return If(Value(event) == task.all_level, Value(event, 1)); }
// The values are city, item and amount: {3, 10022, 40} gives 40 to a task with cityId 3 and
// all_level 10022.
Counted OfItemWithCity(const Task& task, const Args& event)
{
    return If(Value(event) == task.cityId && Value(event, 1) == task.all_level, Value(event, 2));
}
// Both type and child_type must agree, so a building with another id can count. An id without a
// row counts for nothing.
Counted IsSameKind(const Task& task, const Args& event)
{
    const buildingProperty *built = RowOf(Value(event)), *wanted = RowOf(task.all_level);
    return If(built && wanted && built->type == wanted->type && built->child_type == wanted->child_type);
}
// The column is a template argument, so one function serves the tasks that compare child_type and
// those that compare the_same.
template <int buildingProperty::* column>
Counted RowHas(const Task& task, const Args& event)
{
    const buildingProperty* row = RowOf(Value(event));
    return If(row && row->*column == task.all_level);
}
// Its row asks for no values, so that at level 31 even an event without them gets through and
// fills the task. At other levels OfItem needs two, which is checked here.
Counted Harvested(const Task& task, const Args& event)
{
    constexpr int32_t levelOfAnyHarvest = 31;
    if (CityManage::Instance().mUserData.lv == levelOfAnyHarvest) return task.maxCount;
    return event.Count() < 2 ? std::nullopt : OfItem(task, event);
}
// A finished gateWall is enough by itself, even for an event without values. Otherwise the first
// value must match the task, and Count() is asked before it is read.
Counted WonderStands(const Task& task, const Args& event)
{
    const auto& wall = RoleManager::Instance().mWonders->gateWall;
    return If((wall && wall->isFinish) || (event.Count() > 0 && IsWanted(task, event)));
}

// ---- By how the city is

/// How many of the city's buildings that have a row. What others put up on a union's farm is none of its tasks' matter.
int32_t CountOf(const auto& buildings, const auto& passes)
{
    int32_t count = 0;
    const auto look = [&](const Building& building)
    {
        const buildingProperty* row = RowOf(building.build_id);
        // The order matters: passes is given *row, so a building without a row must drop out
        // first.
        count += row && !building.isunion && passes(building, *row);
    };
    // Some containers have Each; the others are walked as maps from id to pointer. The choice is
    // made when compiling.
    if constexpr (requires { buildings.Each(look); })
        buildings.Each(look);
    else
        for (const auto& [id, building] : buildings) look(*building);
    return count;
}
template <int32_t service>
int32_t HousesWithout()
{
    const auto lacks = [](const Building& house, const buildingProperty&)
    {
        // Nothing can be told of a house elsewhere. Those of the main city keep the task open until he is there.
        if (!Site::IsShown(house)) return Land::Of(house) == Land{};
        return !Coverage::OfCity().IsMeet(house.id, house.build_id, service);
    };
    return CountOf(*Owned().mHouses, lacks);
}
// Needs at least one house, or an empty city would pass. With all_level 5, houses of 5 and 6 pass
// and a single 4 keeps the task open; other kinds of building in mHouses are ignored.
Counted HousesReach(const Task& task, const Args&)
{
    const auto isLow = [&](const Building&, const buildingProperty& row)
    { return row.Is(BuildingKind::House) && row.brothers_type < task.all_level; };
    return If(!Owned().mHouses->empty() && CountOf(*Owned().mHouses, isLow) == 0);
}
// Counts the houses of that kind at all_level or above: for 3, levels 2, 3 and 5 give 2. An
// all_level of 0 or less gives 0 instead of every house.
template <BuildingKind::Value kind>
Counted HousesAtLevel(const Task& task, const Args&)
{
    return CountOf(*Owned().mHouses, [&](const Building&, const buildingProperty& row)
                   { return row.Is(kind) && task.all_level > 0 && row.brothers_type >= task.all_level; });
}
// It takes both: the row asks for a tower, and the building's own flag isn't set. A building whose
// row doesn't ask is left out.
bool LacksTower(const Building& building, const buildingProperty& row)
{
    return row.need_tower == 1 && !building.isNeedTower;
}
bool LacksGuard(const Building& building, const buildingProperty& row)
{
    return row.need_watchtower == 1 && !building.isNeedWatchtower;
}
// Turns a test of one building into a count without parameters, the form that Everywhere takes.
template <auto lacks>
int32_t Buildings()
{
    return CountOf(Owned().mAllBuilding(), lacks);
}
int32_t ClinicsWithoutGuard() { return CountOf(*Owned().mHerbClinics, LacksGuard); }
Counted People(const Task&, const Args&) { return RoleManager::Instance().mRoleInfo->max_people; }
Counted Greenery(const Task&, const Args&)
{
    // Apply caps a measured count at maxCount but sets no lower bound, so a negative total is
    // raised to 0 here.
    return std::max(BuildGridManager::Instance().MapOf({})->mEnvironmentalData.afforestTotalValue, 0);
}
// The member and the wanted value are fixed in the table, so relation 1 and relation 2 serve two
// tasks through one function. A city that isn't in the list doesn't count.
template <int32_t DataCitys::City::* member, int32_t wanted>
Counted CityIs(const Task& task, const Args&)
{
    const auto& cities = RoleManager::Instance().mCitys->Citys;
    const auto city = cities.find(task.cityId);
    return If(city != cities.end() && (*city->second).*member == wanted);
}
// Here isBuild may be any number above 0, whereas CityIs compares for one exact value.
Counted PostStands(const Task& task, const Args&)
{
    const auto& cities = RoleManager::Instance().mCitys->Citys;
    const auto city = cities.find(task.cityId);
    return If(city != cities.end() && city->second->isBuild > 0);
}
Counted TradePartners(const Task&, const Args&)
{
    return static_cast<int32_t>(std::ranges::count_if(RoleManager::Instance().mCitys->Citys,
                                                      [](const auto& city) { return city.second->isTrade == 1; }));
}

// ---- By how the lord is

template <int32_t UserData::* member>
Counted LordHas(const Task&, const Args&)
{
    return CityManage::Instance().mUserData.*member;
}
Counted BestHero(const Task&, const Args&)
{
    // Without heroes the answer is 0, which still counts as a measurement.
    int32_t best = 0;
    for (const auto& hero : CityManage::Instance().mHeroInfoList) best = std::max(best, hero->lv);
    return best;
}
// Here all_level is a hero's level: for 10, heroes of 8, 10 and 12 give 2.
Counted HeroesAtLevel(const Task& task, const Args&)
{
    return static_cast<int32_t>(std::ranges::count_if(CityManage::Instance().mHeroInfoList,
                                                      [&](const auto& hero) { return hero->lv >= task.all_level; }));
}
Counted HeroesTroops(const Task&, const Args&)
{
    int64_t people = 0; // a rider takes the room of two
    for (const auto& hero : CityManage::Instance().mHeroInfoList) people += HeroRules::PeopleOf(*hero);
    return static_cast<int32_t>(people);
}

using enum TaskCondition::Progress;

/// Done once nothing lacks it any more.
template <int32_t (*lacking)()>
constexpr TaskCondition Everywhere(std::string_view name)
{
    // It captures nothing, since lacking is a template argument. On a union's farm the event
    // doesn't count, whatever lacking() would say. The counting function also goes into the
    // condition itself, so the number still lacking can be had without an event.
    const auto test = [](const Task&, const Args&) { return If(!Site::IsUnionFarm() && lacking() == 0); };
    return {name, 0, test, Once, false, lacking};
}

// clang-format off
constexpr TaskCondition conditions[] = {
    {"ClickAdvertising",              0, Always,                                Step},
    {"BuildingHouseTask",             1, IsWanted,                              Step},
    {"BuildingWayTask",               0, Always,                                Step},
    {"MovePeopleTask",                1, AnyAmount,                             Add},
    {"CerealsHouseTask",              0, Always,                                Once},
    {"PlantCropTask",                 1, RowHas<&buildingProperty::child_type>, Step},
    Everywhere<HousesWithout<6023>>("WaterCoverageHouseTask"),
    {"AllHouseUpLevelTask",           0, HousesReach,                           Once},
    {"CityHaveAssignPeople",          0, People,                                Measure},
    {"BuildingTowerTask",             0, Always,                                Once},
    Everywhere<Buildings<LacksTower>>("WatchtowerCoverageTask"),
    {"PlantPlumTreeTask",             1, IsWanted,                              Once},
    Everywhere<Buildings<LacksGuard>>("SkookumHouseCoverageTask"),
    {"NeedCountHouseToLvTask",        0, HousesAtLevel<BuildingKind::House>,    Measure},
    {"NeedCountHouseToHighLvTask",    0, HousesAtLevel<BuildingKind::Mansion>,  Measure},
    {"YieldCountRiceTask",            0, Harvested,                             Add},
    {"CollectTaxesFromResidentsTask", 0, Always,                                Step},
    {"BuildBuildingsTask",            1, IsSameKind,                            Once},
    {"BuildBuildingsTask1",           1, IsSameKind,                            Once},
    {"BuildBuildingsTask2",           1, IsSameKind,                            Once},
    {"BuildBuildingsTask3",           1, IsSameKind,                            Once},
    Everywhere<ClinicsWithoutGuard>("DrugstoreCoverageTask"),
    {"ProcessAssignCountFood",        2, OfItem,                                Add},
    {"ProcessAssignCountItemTask",    2, OfItem,                                Add},
    {"ProcessAssignCountItemTask1",   2, OfItem,                                Add},
    Everywhere<HousesWithout<6022>>("FaneCoverageTask"),
    {"BuildBuildingsCountTask",       1, IsSameKind,                            Add},
    {"BuildBuildingsCountTask1",      1, IsSameKind,                            Add},
    {"BuildBuildingsCountTask2",      1, IsSameKind,                            Add},
    {"BuildwaterwheelTask",           0, Always,                                Once},
    {"BuildRacelineCountTask",        0, Always,                                Step},
    {"BuildBridgeBuildingsTask",      1, IsWanted,                              Once},
    Everywhere<HousesWithout<16006>>("RamieShopCoverageTask"),
    Everywhere<HousesWithout<6049>>("AcupunctureCoverageTask"),
    Everywhere<HousesWithout<16005>>("PorcelainShopCoverageTask"),
    {"BuildEnvironmentCountTask",     1, IsWanted,                              Step},
    {"BuildCourtyardTask",            1, RowHas<&buildingProperty::the_same>,   Step},
    {"BuildBuildingsTypeTask",        1, IsSameKind,                            Once},
    {"GiveGiftToCityTask",            3, OfItemWithCity,                        Add},
    {"CollectTaxesCountTask",         1, AnyAmount,                             Add},
    {"TradePartnerTask",              0, CityIs<&DataCitys::City::isTrade, 1>,  Once},
    {"TradingPostTask",               0, PostStands,                            Once},
    {"TradingPostSellTask",           3, OfItemWithCity,                        Add},
    {"TradingPostBuyTask",            3, OfItemWithCity,                        Add},
    Everywhere<HousesWithout<6050>>("DaoistShrineCoverageTask"),
    {"AndCityAlignTask",              0, CityIs<&DataCitys::City::relation, 1>, Once},
    Everywhere<HousesWithout<6068>>("AcrobaticsCoverageTask"),
    {"TradePartnerCountTask",         0, TradePartners,                         Measure},
    {"TrainedSoldiersCountTask",      2, OfItem,                                Add},
    {"TrainedSoldiersCountTask1",     2, OfItem,                                Add},
    {"BuildTheWonderTask",            1, IsWanted,                              Full},
    {"BuildWonderFinishTask",         0, WonderStands,                          Full},
    {"ToOutsideTheCityTask",          0, Always,                                Once},
    {"EnvironmentalIndexTask",        0, Greenery,                              Measure},
    {"AttackCityTask",                0, CityIs<&DataCitys::City::relation, 2>, Once},
    {"HeroLevelTask",                 0, BestHero,                              Measure, true},
    {"HeroCountTask",                 0, HeroesAtLevel,                         Measure, true},
    {"HeroTroopsTask",                0, HeroesTroops,                          Measure, true},
    {"ReputationTask",                0, LordHas<&UserData::reputation>,        Measure, true},
    {"TerritoryTask",                 0, LordHas<&UserData::territory>,         Measure, true},
    {"EraTask",                       0, LordHas<&UserData::eraId>,             Measure, true},
};
// clang-format on
} // namespace

bool TaskCondition::Apply(Task& task, const Args& event) const
{
    // Short events are turned away before the test runs, so it may read as many values as its row
    // states.
    const Counted amount = event.Count() < values ? std::nullopt : test(task, event);
    if (!amount) return false;
    // Step ignores the amount: with maxCount 3 the third event finishes the task. The comparison
    // is exact, so it relies on a task that is still open. Once leaves the count as it was.
    if (progress == Step)
        task.isFinish = ++task.currentCount == task.maxCount;
    else if (progress == Once)
        task.isFinish = true;
    else
    {
        // Full takes the whole count, and Measure replaces the old one, so a measured task can
        // fall back. Add sums in 64 bits, where two int32 values can't overflow: 90 and 30 make
        // 120.
        const int64_t count = progress == Full      ? task.maxCount
                              : progress == Measure ? *amount
                                                    : int64_t{task.currentCount} + *amount;
        // What is stored stops at maxCount, so 120 of 100 is kept as 100 and fits into 32 bits
        // again.
        task.currentCount = static_cast<int32_t>(std::min<int64_t>(count, task.maxCount));
        task.isFinish = count >= task.maxCount;
    }
    // Tells that the event counted, not that the task is done.
    return true;
}

// The pointer leads into the constant table, so it stays valid for the whole run and nobody has to
// free it. An unknown name gives null, which callers must expect.
const TaskCondition* TaskCondition::Named(std::string_view name)
{
    const auto found = std::ranges::find(conditions, name, &TaskCondition::name);
    return found == std::end(conditions) ? nullptr : found;
}
