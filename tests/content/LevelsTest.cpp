// Does each level ask only for what a city can have by then, and bring what it can use?

#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/LanguageTables.h"
#include "config/tables/WorldTables.h"
#include "tests/SampleTables.h"

#include <gmock/gmock.h>
#include <set>

namespace
{
/// What the tables let a city have by a level of its lord.
class City
{
public:
    static constexpr int hut = 6001, mansion = 6055;

    // Levels have to be reached in rising order, since nothing is ever taken out of the sets
    // again.
    void RiseTo(int newLevel)
    {
        level = newLevel;
        // Goes over the buildings until a pass adds nothing, because a later row may make what an
        // earlier one needs. The exchange stores the new total and compares it with the one
        // before; gold is there from the start, so the first total is at least 1 and the loop does
        // run.
        for (size_t before = 0;
             std::exchange(before, goods.size() + buildings.size()) != goods.size() + buildings.size();)
        {
            for (const buildingProperty& row : buildingAsset::Instance().ProList)
                if (row.type != BuildingType::Wild && row.need_level <= level && HasAll(row.need_res)) Build(row);
            // A better meal takes one more kind of food.
            constexpr std::array foods{10001, 10002, 10003, 10004, 10005, 10006, 10008, 10017};
            // With two of the eight foods at hand, a mill makes the two lowest meals, 10009 and
            // 10010; more than five kinds add no further meal.
            const auto kinds = std::ranges::count_if(foods, [&](int food) { return goods.contains(food); });
            if (Has(mill)) used.insert(foods.begin(), foods.end());
            for (int meal = 0; Has(mill) && meal < std::min<int>(meals, kinds); ++meal) goods.insert(coarseFood + meal);
        }
    }
    /// Such a building.
    bool Has(int building) const { return buildings.contains(building); }
    /// Goods, or soldiers.
    bool Makes(int id) const { return goods.contains(id); }
    // Whether anything reached so far consumes it: to be built, raised or run, or as food for a
    // mill.
    bool Uses(int id) const { return used.contains(id); }

    /// How many come to such a house before they want what isn't there.
    int PeopleIn(int house) const
    {
        // In need_build a number up to this is a level of beauty, taken as reached; a higher one
        // is a building's id.
        constexpr int highestBeauty = 49;
        int people = 0;
        for (const house_needProperty& need : house_needAsset::Instance().ProList)
        {
            if (need.type != Row(house).child_type) continue;
            const auto canGet = [this](const IdNum& good) { return Makes(good.id) || (Has(post) && IsSold(good.id)); };
            // The first need that can't be met ends the count, whatever later rows ask. If rows
            // allow 4, 8 and 12 people and the second lacks a good, the answer is 4.
            if ((need.need_build > highestBeauty && !Has(need.need_build)) ||
                !std::ranges::all_of(need.need_res, canGet))
                break;
            people = need.max_people;
        }
        return people;
    }
    int MostOf(int house) const
    {
        int most = 0;
        // The limits must stand in rising order of level, as the last that fits wins: 10 from
        // level 1 and 20 from level 5 give 10 at level 4.
        for (const IdNum& limit : Row(house).need_level_num)
            if (limit.id <= level) most = limit.num;
        return most;
    }
    int People() const { return PeopleIn(hut) * MostOf(hut) + PeopleIn(mansion) * MostOf(mansion); }
    static const buildingProperty& Row(int id) { return buildingAsset::Instance().GetProperty(id); }

private:
    static constexpr int gold = 10035, coarseFood = 10009, meals = 5, mill = 6020, post = 21001;

    bool HasAll(const std::vector<IdNum>& needs) const
    {
        return std::ranges::all_of(needs, [this](const IdNum& need) { return Makes(need.id); });
    }
    void Build(const buildingProperty& row)
    {
        buildings.insert(row.ID32());
        // A building may stand for some passes before its materials exist; it is looked at again
        // in each pass, and its product joins then. Only the first number of yield_res is a
        // product.
        if (!row.yield_res.empty() && HasAll(row.yield_need_res)) goods.insert(row.yield_res.front());
        for (const auto& needs : {row.need_res, row.up_lv_res, row.yield_need_res})
            for (const IdNum& need : needs) used.insert(need.id);
    }
    static bool IsSold(int id)
    {
        return std::ranges::any_of(city_mapAsset::Instance().ProList, [id](const city_mapProperty& neighbour)
                                   { return std::ranges::count(neighbour.cell_goods, id) > 0; });
    }

    int level = 0;
    // Without gold from the start, nothing that costs gold could be built.
    std::set<int> buildings, goods{gold}, used{gold};
};

class LevelsTest : public testing::Test
{
protected:
    LevelsTest() { LoadSampleTables(); }
    City city;
};
} // namespace

TEST_F(LevelsTest, ATaskAsksForWhatCanBeHadByThen)
{
    // What all_level means hangs on the kind of task: a building, a product or soldier, or the
    // level of a house. A kind that isn't named here passes.
    const auto canBeDone = [this](const taskProperty& task)
    {
        const auto is = [&](const char* kind) { return task.event_method.find(kind) != std::string::npos; };
        if (task.event_method.starts_with("BuildBuildings") || is("Wonder")) return city.Has(task.all_level);
        if (is("ProcessAssign") || is("YieldCount") || is("Trained") || is("Gift") || is("Sell"))
            return city.Makes(task.all_level);
        if (is("CityHaveAssignPeople")) return task.max_count <= city.People();
        if (!is("NeedCountHouse")) return true;
        const int house = is("HouseToHighLv") ? City::mansion : City::hut;
        // The levels of a house are rows in sequence: level 3 of the hut is 6001 + 3 - 1 = 6003.
        // The supplies must carry as many people as that row holds.
        return task.max_count <= city.MostOf(house) &&
               City::Row(house + task.all_level - 1).get_people <= city.PeopleIn(house);
    };
    for (int level = 1; level <= 45; ++level)
    {
        city.RiseTo(level);
        for (const taskProperty* task : taskAsset::Instance().GetLvTaskList(level))
            EXPECT_TRUE(canBeDone(*task)) << task->need_des << " at level " << level;
        for (const Task_DataProperty& task : Task_DataAsset::Instance().ProList)
            if (constexpr int ofPeople = 2; task.lv == level && task.course == ofPeople)
            {
                EXPECT_LE(task.target_num, city.People()) << task.name << " at level " << level;
            }
    }
}

TEST_F(LevelsTest, ALevelBringsWhatTheCityCanUse)
{
    for (const up_levelProperty& reached : up_levelAsset::Instance().ProList)
    {
        const auto houses = [&] { return std::pair(city.MostOf(City::hut), city.MostOf(City::mansion)); };
        // Taken before the rise, so the difference can be held against what the level's row
        // promises.
        const auto [huts, mansions] = houses();
        city.RiseTo(reached.level);
        if (reached.level > 1)
        {
            EXPECT_EQ(houses(), std::pair(huts + reached.general_house_add, mansions + reached.high_house_add))
                << "at level " << reached.level;
        }
        for (const IdNum& gift : reached.award)
            EXPECT_TRUE(city.Uses(gift.id)) << gift.id << " at level " << reached.level;
    }
}

TEST_F(LevelsTest, ATaskNamesTheMenuThatHasItsBuilding)
{
    using ZCommonFunction::TranslationString;
    constexpr int32_t beforeFirstTab = 70; // among the texts
    for (const LanguageType language : {LanguageType::SimplifiedChinese, LanguageType::English})
    {
        langAsset::SetLangAsset(language);
        for (const taskProperty& task : taskAsset::Instance().ProList)
            if (task.event_method.starts_with("BuildBuildings"))
            {
                // The name of a menu is found by counting on from 70: tab 1 is text 71.
                const int32_t tab = City::Row(task.all_level).item_type;
                EXPECT_THAT(TranslationString(task.describe),
                            testing::HasSubstr(TranslationString(std::to_string(beforeFirstTab + tab))))
                    << TranslationString(task.need_des);
            }
    }
}
