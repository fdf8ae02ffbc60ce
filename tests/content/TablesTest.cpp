// Does the sample world hang together? A number that points nowhere shows up here and not in the middle of a game.

#include "assets/ResourceRule.h"
#include "city/buildings/Plots.h"
#include "common/UnitStats.h"
#include "config/CsvParser.h"
#include "config/TableList.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ClientTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnionTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/scene/FieldText.h"
#include "items/Bag.h"
#include "items/ItemRanges.h"
#include "records/saves/Services.h"
#include "tests/SampleTables.h"
#include "trade/MarketRules.h"
#include "trade/ShopCommodities.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <ranges>
#include <regex>
#include <set>
#include <sstream>

using testing::Each;
using testing::IsEmpty;

namespace
{
using Ids = std::vector<int>;
// The overloads bring whatever a column holds to a plain list of ids and drop the amounts, so
// PointsTo and AddAll can treat all columns alike. A new kind of column needs an overload here.
Ids IdsOf(int id) { return {id}; }
Ids IdsOf(const Ids& ids) { return ids; }
Ids IdsOf(const std::vector<IdNum>& amounts)
{
    Ids ids;
    for (const IdNum& amount : amounts) ids.push_back(amount.id);
    return ids;
}
// Of these, param_0 is the id.
Ids IdsOf(const std::vector<Params>& amounts)
{
    Ids ids;
    for (const Params& amount : amounts) ids.push_back(amount.param_0);
    return ids;
}
// The stages are flattened: an id counts whichever stage asks for it.
Ids IdsOf(const std::vector<need_resData>& stages)
{
    Ids ids;
    for (const need_resData& stage : stages)
        for (const IdNum& amount : stage.datas) ids.push_back(amount.id);
    return ids;
}

Ids IdsOf(const std::vector<res_awards_Data>& awards)
{
    Ids ids;
    for (const res_awards_Data& award : awards) ids.push_back(award.id);
    return ids;
}

// Loads the sample tables before each test and gathers complaints in found, so that one run names
// all bad rows and not just the first. A test that fills found has to end with the check that it
// is empty.
class SampleTablesTest : public testing::Test
{
protected:
    void SetUp() override { LoadSampleTables(); }

    /// What `member` of From holds, 0 aside, must be a row of To.
    template <class From, class To, class Member>
    void PointsTo(const char* name, Member member)
    {
        // Through std::invoke the member may be a field, a method such as ID32 or a lambda that
        // picks the id out. Negative numbers are passed over like 0.
        for (const auto& row : From::Instance().ProList)
            for (const int id : IdsOf(std::invoke(member, row)))
                if (id > 0 && !To::Instance().Find(id))
                    found.push_back(fmt::format("{}[{}].{}: there is no {}[{}]", TypeName<From>(), row.Only_id, name,
                                                TypeName<To>(), id));
    }
    // Adds ids unfiltered, 0 included, so the set is good for asking about a known id and not for
    // walking through.
    template <class Table, class Member>
    static void AddAll(std::set<int>& ids, Member member)
    {
        for (const auto& row : Table::Instance().ProList)
            for (const int id : IdsOf(std::invoke(member, row))) ids.insert(id);
    }
    // Reads what the build has made of the pictures, so that has to be built first; without the
    // files value() throws.
    static ResourceRule Pictures()
    {
        const std::string folder = BUILD_DIR "/content/pictures/";
        return {Files::Read(folder + "pictures.rules").value(), Files::Read(folder + "pictures.list").value()};
    }
    std::vector<std::string> found;
};
} // namespace

TEST_F(SampleTablesTest, EveryTableIsThereAndReadsWithoutAnError)
{
    std::vector<std::string> errors;
    // Must listen before the loop, since asking for an instance is when a table reads its text.
    // The line is copied into a string, as the view need not outlive the call.
    Log::Listen(
        [&](Log::Level level, std::string_view line)
        {
            if (level != Log::Level::Normal) errors.emplace_back(line);
        });
    for (const TableEntry& table : TableList()) table.instance();
    EXPECT_THAT(errors, IsEmpty());
    // The listener holds a reference to the local list and has to go before it does.
    Log::Listen({});
}

TEST_F(SampleTablesTest, NoCommaCutsATextShort)
{
    for (const auto& entry : std::filesystem::directory_iterator(SOURCE_DIR "/content/tables"))
    {
        if (entry.path().extension() != ".csv") continue;
        const CsvParser rows(Files::Read(entry.path()).value(), CsvParser::Source::File);
        CsvParser::Record columns, cells;
        rows.Read(1, columns);
        // Record 0 is for people and record 1 names the columns. Rows with fewer cells are
        // allowed.
        for (size_t i = 2; i < rows.Count(); ++i)
        {
            rows.Read(i, cells);
            EXPECT_LE(cells.size(), columns.size())
                << entry.path().filename() << ": quotes are missing, row " << cells[0];
        }
    }
}

// Takes the column's name once, for the check and for the message.
#define POINTS(FROM, MEMBER, TO) PointsTo<FROM, TO>(#MEMBER, &FROM::Row::MEMBER)

TEST_F(SampleTablesTest, NoNumberPointsNowhere)
{
    POINTS(buildingAsset, need_res, itemAsset);
    POINTS(buildingAsset, up_lv_res, itemAsset);
    POINTS(buildingAsset, union_res, itemAsset);
    POINTS(buildingAsset, yield_need_res, itemAsset);
    POINTS(buildingAsset, up_level, buildingAsset);
    POINTS(buildingAsset, skills_add_id, study_skillAsset);
    POINTS(buildingAsset, skills_time_id, study_skillAsset);
    POINTS(buildingAsset, skills_res_id, study_skillAsset);
    // Here an empty list gives 0, which PointsTo passes over.
    PointsTo<buildingAsset, itemAsset>("yield_res",
                                       [](const buildingProperty& building)
                                       {
                                           return building.yield_res.empty()
                                                      ? 0
                                                      : building.yield_res.front(); // the rest is the amount
                                       });
    POINTS(house_needAsset, need_res, itemAsset);
    PointsTo<house_needAsset, buildingAsset>("need_build",
                                             [](const house_needProperty& need)
                                             {
                                                 return need.need_build < 50
                                                            ? 0
                                                            : need.need_build; // lower ones are a level of beauty
                                             });
    POINTS(marvellousSpectacleAsset, resData, itemAsset);
    // Each of these rows must also be a building under the same id; likewise, below, each row of
    // itemAsset must be in DB_ITEMDBAsset.
    PointsTo<marvellousSpectacleAsset, buildingAsset>("id", &marvellousSpectacleProperty::ID32);
    POINTS(study_skillAsset, resData, itemAsset);
    PointsTo<itemAsset, DB_ITEMDBAsset>("id", &itemProperty::ID32);
    POINTS(city_mapAsset, need_goods, itemAsset);
    POINTS(city_mapAsset, cell_goods, itemAsset);
    POINTS(city_mapAsset, neighbor, city_mapAsset);
    POINTS(up_levelAsset, award, itemAsset);
    POINTS(taskAsset, city_id, city_mapAsset);
    POINTS(ShopDataAsset, item_id, itemAsset);
    POINTS(signinAsset, item_id, ShopDataAsset);
    POINTS(settingAsset, shop_id, ShopDataAsset);
    POINTS(skillAsset, hero_id, horeAsset);

    POINTS(BuildingDataAsset, build_type, BuildingDataAsset);
    POINTS(BuildingLvAsset, build_id, BuildingDataAsset);
    POINTS(BuildingLvAsset, need_build, BuildingDataAsset);
    POINTS(BuildingLvAsset, need_res, DB_ITEMDBAsset);
    POINTS(EraEvolutionDataAsset, buildins, BuildingDataAsset);
    POINTS(Soldier_DrillAsset, build_id, BuildingDataAsset);
    POINTS(Soldier_DrillAsset, need_res, DB_ITEMDBAsset);
    POINTS(Soldier_DrillAsset, need_build, BuildingDataAsset);
    // Checked against two tables, because a soldier needs a row in both.
    POINTS(Soldier_DrillAsset, get_item, horeAsset);
    POINTS(Soldier_DrillAsset, get_item, DB_MONSTERDBAsset);
    POINTS(MonsterAsset, mon_ids, DB_MONSTERDBAsset);
    POINTS(TechnologyAsset, build_id, BuildingDataAsset);
    POINTS(TechnologyAsset, need_res, DB_ITEMDBAsset);
    POINTS(City_TradeAsset, neighbor, City_TradeAsset);
    POINTS(City_TradeAsset, goods, DB_ITEMDBAsset);
    POINTS(City_MapsAsset, city_id, City_TradeAsset);
    POINTS(City_MapsAsset, neighbor, City_MapsAsset);
    POINTS(Talent_DataAsset, official, Military_Rank_DataAsset);

    POINTS(Forging_DataAsset, item_id, DB_ITEMDBAsset);
    POINTS(Forging_DataAsset, forg_need_res, DB_ITEMDBAsset);
    POINTS(Recipe_DataAsset, item_id, DB_ITEMDBAsset);
    POINTS(deitysuitdataAsset, heroequips, DB_ITEMDBAsset);
    POINTS(deitysuitdataAsset, soldierequips, DB_ITEMDBAsset);
    POINTS(SLGShopDataAsset, item_id, DB_ITEMDBAsset);
    POINTS(VipDataAsset, task_awarde, DB_ITEMDBAsset);
    POINTS(VipDataAsset, task_awardes, DB_ITEMDBAsset);
    POINTS(SigninDataAsset, task_awarde, DB_ITEMDBAsset);
    POINTS(ActivityDataAsset, task_awarde, DB_ITEMDBAsset);
    POINTS(LimitActivityDataAsset, task_awarde, DB_ITEMDBAsset);
    POINTS(Task_DataAsset, task_award, DB_ITEMDBAsset);
    POINTS(WarBeastBossAsset, awardes, DB_ITEMDBAsset);
    POINTS(GloryDoortBossAsset, awarde, DB_ITEMDBAsset);
    POINTS(GloryDoortBossAsset, awardes, DB_ITEMDBAsset);
    POINTS(warbeastawardAsset, itemid, DB_ITEMDBAsset);
    POINTS(extremitychallengeawardAsset, itemid, DB_ITEMDBAsset);
    POINTS(arenaawardAsset, itemid, DB_ITEMDBAsset);
    EXPECT_THAT(found, IsEmpty());
}

/// Ground or buildings whose pieces join: which places within the type are piece `first`, the next and so on.
struct Joining
{
    int type;
    // The column that holds the piece's number, as types differ in which they use.
    int buildingProperty::* piece;
    int first;
    // A comma goes on to the next piece, a space adds a place to the same one. Places count from 1
    // within the type.
    const char* places;
};

TEST_F(SampleTablesTest, PiecesThatJoinLieInTheirPlaces)
{
    int buildingProperty::* const kind = &buildingProperty::child_type;
    int buildingProperty::* const form = &buildingProperty::brothers_type;
    // In the first line place 34 is piece 1, 26 is piece 2, and so on to 39 and 40, which both are
    // piece 14. The two commas in a row of type 10 mean that no place is piece 10, and 16 is piece
    // 11.
    const Joining kinds[] = {
        {5, kind, 1, "34,26,28,29,27,31,32,30,33,35,37,38,36,39 40,41 42"},
        {8, kind, 1, "2 13 14 15 16,10,12,9,11,3,5,17,7,4,8,18,6"},
        {9, kind, 1,
         "45 46 47,8 34 35 36,10 41 42 43 44,7 30 31 32 33,9 37 38 39 40,4 19 20 21 22,5 23 24 25,3 15 16 17 18,"
         "6 26 27 28 29,12,14,11,13"},
        {10, kind, 1, "53 54 55 56 57 58 59 60 61 62,30,15 17,22 23,18 20,6 29,28 26,8 9 10 11,2 3 4 5 7,,16"},
        {15, form, 20, "18,64 65,27,28,29,30,31,32,60,61,62,63"},
        {20, form, 2, "2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17"},
        // four styles of garden wall
        {23, form, 21, "32 33,34 35,39,36,37,38,41,42,43,40,44,45,46"},
        {23, form, 21, "48 49,50 51,55,52,53,54,57,58,59,56,60,61,62"},
        {23, form, 21, "64 65,66 67,71,68,69,70,73,74,75,72,76,77,78"},
        {23, form, 21, "80 81,82 83,87,84,85,86,89,90,91,88,92,93,94"},
    };

    // GetList has the rows of a type in their order, and the loop over GetDict below ties that
    // order to the ids: place 34 of type 5 must be building 5 * 1000 + 34 = 5034.
    const buildingAsset& buildings = buildingAsset::Instance();
    for (const Joining& joining : kinds)
    {
        const auto& rows = buildings.GetList(joining.type);
        int piece = joining.first;
        for (const auto places : std::views::split(std::string_view(joining.places), ','))
        {
            std::istringstream numbers(std::string(places.begin(), places.end()));
            // A place beyond the type's rows is a complaint and isn't read. A 0 must not stand in
            // the lists, as place - 1 would leave the rows.
            for (size_t place; numbers >> place;)
                if (place > rows.size() || rows[place - 1]->*joining.piece != piece)
                    found.push_back(fmt::format("place {} of type {} isn't piece {}", place, joining.type, piece));
            ++piece;
        }
    }
    // Where code or files give an id instead, it must mean the same.
    for (const auto& [type, rows] : buildings.GetDict())
        for (size_t i = 0; i < rows.size(); ++i)
            if (rows[i]->ID32() != type * 1000 + static_cast<int>(i) + 1)
                found.push_back(fmt::format("building {} is number {} of type {}", rows[i]->Only_id, i + 1, type));
    // Hills, loess and rivers are laid from the one table and joined by the other.
    for (const landscapeProperty& ground : landscapeAsset::Instance().ProList)
        if (ground.type >= 8 && ground.type <= 10 && ground.child_type < 12 && ground.ID32() < 9065)
            if (const buildingProperty* same = buildings.Find(ground.Only_id);
                !same || same->child_type != ground.child_type)
                found.push_back("ground and building differ: " + ground.Only_id);
    EXPECT_GE(buildings.GetList(BuildingType::Road).size(), 137u) << "shapes of roads";
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, WhatCodeNamesByItsIdIsThere)
{
    using enum BuildingKind::Value;
    const std::pair<int, BuildingKind::Value> kinds[] = {
        {6001, House},         {6017, Well},           {6018, Farm},           {6021, Bazaar},
        {6022, AncestralHall}, {6023, Well},           {6024, RamieFarm},      {6028, LacquerGrove},
        {6029, LoggingCamp},   {6030, TeaGarden},      {6031, MulberryGarden}, {6035, FishingPort},
        {6038, FishingPort},   {6039, Quarry},         {6048, Pharmacy},       {6049, AcupunctureClinic},
        {6050, DaoistShrine},  {6052, BuddhistTemple}, {6053, Pagoda},         {6054, ConfucianTemple},
        {6055, Mansion},       {6067, MusicSchool},    {6068, AcrobatsSchool}, {6069, OperaSchool},
        {6070, Theatre},       {6071, WatchHouse},     {6072, WatchHouse},     {6073, Watchtower},
        {6074, Watchtower},    {6076, TaxOffice},      {6078, Palace},         {6079, WaterWheel},
        {6082, WaterWheel},    {6083, JadeField}};
    // GetProperty falls back to the first row for an unknown id, so the question about the kind
    // matters and not just that a row comes back.
    for (const auto& [id, kind] : kinds) EXPECT_TRUE(buildingAsset::Instance().GetProperty(id).Is(kind)) << id;
    EXPECT_TRUE(buildingAsset::Instance().GetProperty(22006).Is(CampKind::WallGuards));
    for (const int id : {2001, 5001, 5002, 9001, 16001, 16007, 18004, 19001, 20017, 21006, 25005, 31029, 35001, 35098})
        EXPECT_TRUE(buildingAsset::Instance().Find(id)) << id;
    for (int id = 10001; id <= 10048; ++id) EXPECT_TRUE(itemAsset::Instance().Find(id)) << id;
    for (const int id : {16055, 16067, 16070, 16170, 16175, 16454, 16456})
        EXPECT_TRUE(DB_ITEMDBAsset::Instance().Find(id)) << id;
    // The loop climbs from the first id until Has says no, so a range must have no gaps.
    for (const auto& range : {ItemRanges::forHonour, ItemRanges::medals, ItemRanges::unionOres})
        for (int id = range.first; range.Has(id); ++id) EXPECT_TRUE(DB_ITEMDBAsset::Instance().Find(id)) << id;
    for (const int id : {136, 137, 152}) EXPECT_TRUE(ShopDataAsset::Instance().Find(id)) << id;
    for (const int id : {10001, 10013}) EXPECT_TRUE(use_goldAsset::Instance().Find(id)) << id;
    EXPECT_EQ(horeAsset::Instance().GetProType(26).ID32(), 20026);

    EXPECT_EQ(city_mapAsset::Instance().GetProperty(101).begin_relation, 1);
    // Neighbourhood has to be mutual: whoever 101 names must name 101 as well.
    for (const int city : city_mapAsset::Instance().GetProperty(101).neighbor)
        EXPECT_THAT(city_mapAsset::Instance().GetProperty(city).neighbor, testing::Contains(101)) << city;
}

TEST_F(SampleTablesTest, EachBuildingIsGivenItsPicture)
{
    const ResourceRule pictures = Pictures();
    const auto pictureOf = [&](int model) { return pictures.Find(fmt::format("UI2/Scene/6/{}", model)).name; };
    const std::string last = pictureOf(9999); // what isn't in the list gets the last of it
    // One building may rightly own the last picture. It counts as missing only when the model
    // before it gets that picture too.
    for (const buildingProperty* row : buildingAsset::Instance().GetList(BuildingType::Building))
        if (pictureOf(row->model) == last && pictureOf(row->model - 1) == last)
            found.push_back(fmt::format("building {} isn't in pictures.rules", row->Only_id));
        else if (row->Is(BuildingKind::House, BuildingKind::Mansion))
            for (const char* path : {"UI2/Scene/6/{}/3", "ChagenTexture/6_{}/3", "UI2/Scene/Atlas2/6_{}/3"})
            {
                // All three paths must lead to the house's own picture or to that name with -3
                // behind it. The path is chosen at run time, which fmt allows only through
                // fmt::runtime.
                const std::string look = pictures.Find(fmt::format(fmt::runtime(path), row->model)).name;
                if (look != pictureOf(row->model) && look != pictureOf(row->model) + "-3")
                    found.push_back(fmt::format("house {} looks like {}", row->Only_id, look));
            }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, APictureThatATableOrALayoutNamesIsThere)
{
    std::set<std::string> names, folders;
    std::istringstream list(Files::Read(BUILD_DIR "/content/pictures/pictures.list").value());
    for (std::string line; std::getline(list, line);)
    {
        // A line starts with folder/name up to a space; without a space the whole line is the
        // name.
        names.insert(line.substr(0, line.find(' ')));
        folders.insert(line.substr(0, line.find('/')));
    }
    // Finds folder/name at the start of a cell or after sprite=. The end is only looked at, not
    // consumed, so in a/b,c/d the comma can end the first match and begin the second.
    const std::regex named(R"((?:^|[,\n]|sprite=)([a-z]+)/([a-z0-9-]+)(?=[,\s]|$))");
    for (const char* part : {"tables", "templates"})
        for (const auto& entry :
             std::filesystem::recursive_directory_iterator(SOURCE_DIR "/content/" + std::string(part)))
        {
            if (entry.path().extension() != ".csv" && entry.path().extension() != ".layout") continue;
            const std::string text = Files::Read(entry.path()).value();
            // Words such as and/or have the same form, so a folder that the list doesn't know is
            // no picture.
            for (std::sregex_iterator match(text.begin(), text.end(), named), end; match != end; ++match)
                if (const std::string name = match->str(1) + "/" + match->str(2);
                    folders.contains(match->str(1)) && !names.contains(name))
                    found.push_back(fmt::format("{}: {}", entry.path().filename().string(), name));
        }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, NoTwoItemsOfAListLookAlike)
{
    const ResourceRule pictures = Pictures();
    std::map<std::string, std::string> names;
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
    {
        const ResourceFile look = pictures.Find("UI2/Item/" + row.N4_LOOKS);
        const int grade = row.N2_WEIGHT == ItemClass::BeastEquip ? row.N2_RESERVED : 0; // stands in the corner
        // Two items look alike only if all of this is equal; the same picture in another tint or
        // another class is fine.
        const std::string seen = fmt::format("{} {} {} {} {} {} {}", row.N2_WEIGHT, look.name, look.tint.r, look.tint.g,
                                             look.tint.b, row.N2_SOURCE, grade);
        // emplace leaves an existing entry alone, so the message names the first item with that
        // look.
        const auto [same, isNew] = names.emplace(seen, row.S16_NAME);
        if (!isNew) found.push_back(fmt::format("{} looks like {}", row.S16_NAME, same->second));
    }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, WhoHasAReachUsesIt)
{
// SERVICES hands each of its rows to the given macro. This one keeps what follows the first two
// arguments and adds a comma, which turns the list into the set's initial values.
#define ROWS(KIND, LOG, ...) __VA_ARGS__,
    const std::set<int32_t> serving = {SERVICES(ROWS)};
#undef ROWS
    for (const buildingProperty* row : buildingAsset::Instance().GetList(BuildingType::Building))
    {
        // A building with a reach is in order if it makes something, has workers or is a bazaar;
        // otherwise SERVICES must name it.
        const bool worksThere = !row->yield_res.empty() || row->workerenum > 0 || row->Is(BuildingKind::Bazaar);
        if (row->grid_count > 0 && !worksThere && !serving.contains(row->ID32()))
            found.push_back(fmt::format("building {} serves nobody around it: it isn't in SERVICES", row->ID32()));
    }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, NoTwoPurchasesOfGiftPacksCostTheSame)
{
    constexpr int giftPack = 4;
    std::map<int, std::string> purchases;
    // Each number of packs that can be bought at once is a purchase of its own. Two packs at 30
    // would clash with one at 60, and the sum alone wouldn't tell them apart. Offers of other
    // types leave the inner loop at once.
    for (const auto& row : ShopDataAsset::Instance().ProList)
        for (int num = 1; row.type == giftPack && num <= ShopCommodities::mostPacksAtOnce; ++num)
            if (const auto [other, isNew] = purchases.emplace(num * row.crystal, fmt::format("{} {}", num, row.name));
                !isNew)
                found.push_back(fmt::format("{} {} and {}", num, row.name, other->second));
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, NoGoodsOfTheShopOrMarketSellForMoreThanTheyCost)
{
    constexpr int goods = 1, giftPack = 4;
    const ShopDataProperty& gold = ShopDataAsset::Instance().GetProperty(34);
    // Multiplied crosswise to do without a division. If 100 gold cost 10 crystals, goods for 5
    // crystals may sell for 50 gold: 50 * 10 isn't more than 100 * 5, but 51 * 10 is.
    for (const auto& row : ShopDataAsset::Instance().ProList)
        if ((row.type == goods || row.type == giftPack) && row.item_id != gold.item_id &&
            itemAsset::Instance().GetProperty(row.item_id).sell * row.numble * gold.crystal > gold.numble * row.crystal)
            found.push_back(row.name);
    std::set<int32_t> wanted;
    for (const city_mapProperty& city : city_mapAsset::Instance().ProList)
        for (const int32_t id : IdsOf(city.need_goods)) wanted.insert(id);
    // Market goods are held to this only when a neighbour wants them, and the yardstick is the
    // highest market price.
    for (const ShopDataProperty* good : MarketRules::Goods())
        if (wanted.contains(good->item_id) &&
            itemAsset::Instance().GetProperty(good->item_id).sell * good->numble > MarketRules::mostPrice)
            found.push_back(good->name + " of the market");
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, EveryLevelHasTasksWithAListenerEach)
{
    for (int level = 1; level <= 44; ++level)
    {
        std::set<std::string> events;
        const auto& tasks = taskAsset::Instance().GetLvTaskList(level);
        for (const taskProperty* task : tasks) events.insert(task->event_method);
        // Without this a level that has no tasks would pass, as 0 equals 0. Two tasks with one
        // event make the set smaller than the list.
        EXPECT_FALSE(tasks.empty()) << level;
        EXPECT_EQ(events.size(), tasks.size()) << level;
    }
}

TEST_F(SampleTablesTest, SomebodyWantsWhatEachWorkshopMakesAndTheShopSells)
{
    constexpr int gold = 10035;
    std::set<int> wanted{gold, 10001, 10002, 10003, 10004, 10005, 10006, 10008, 10014, 10017}; // the rest by mills
    const auto want = [&](const auto& goods)
    {
        for (const int id : IdsOf(goods)) wanted.insert(id);
    };
    for (const buildingProperty& row : buildingAsset::Instance().ProList) want(row.yield_need_res);
    for (const house_needProperty& need : house_needAsset::Instance().ProList) want(need.need_res);
    for (const city_mapProperty& city : city_mapAsset::Instance().ProList) want(city.need_goods);
    // Only now, with all wishes gathered, since a row may make what a later one takes.
    for (const buildingProperty& row : buildingAsset::Instance().ProList)
        if (row.type == BuildingType::Building && !row.yield_res.empty() && !wanted.contains(row.yield_res.front()))
            found.push_back(fmt::format("{} makes {}, which no building, house or neighbour takes", row.name,
                                        row.yield_res.front()));
    for (const ShopDataProperty& offer : ShopDataAsset::Instance().ProList)
        if (offer.type == 1 && offer.is_show != 0 && !wanted.contains(offer.item_id))
            found.push_back(offer.name + " in the shop");
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, ATaskCountsWhatItsWordsSay)
{
    const auto says = [this](const std::string& task, std::string text, const std::string& what)
    {
        // So that 1,000 is found as 1000.
        std::erase(text, ',');
        if (text.find(what) == text.npos) found.push_back(fmt::format("task {} counts {}: {}", task, what, text));
    };
    const auto allSay = [&](const std::string& task, const std::string& words, int count)
    {
        for (const LanguageType language : {LanguageType::English, LanguageType::SimplifiedChinese})
        {
            // The same key gives another text in each language, and the number must be in both.
            langAsset::SetLangAsset(language);
            says(task, langAsset::Instance().GetValue(words), std::to_string(count));
        }
    };
    for (const taskProperty& task : taskAsset::Instance().ProList)
    {
        if (task.max_count > 1) allSay(task.Only_id, task.need_des, task.max_count);
        // Names are looked for in need_des as the table has it, not in a translation.
        if (task.city_id) says(task.Only_id, task.need_des, city_mapAsset::Instance().GetProperty(task.city_id).name);
        // all_level is a building's id only for tasks that begin with BuildBuildings; for others a
        // match by chance must not count.
        if (const auto* row = buildingAsset::Instance().Find(task.all_level);
            row && task.event_method.starts_with("BuildBuildings"))
            says(task.Only_id, task.need_des, row->name);
    }
    for (const Task_DataProperty& task : Task_DataAsset::Instance().ProList)
        allSay(task.Only_id, task.target, task.target_num);
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, ABarracksOffersWhatItsFieldsAndHousesNeed)
{
    constexpr int highestBeauty = 49, bazaar = 6021;
    std::set<int> needed;
    // Store rows stand for the bazaar; for any other row Plots names the farm, and a 0 from there
    // is dropped below.
    for (const buildingProperty& row : buildingAsset::Instance().ProList)
        if (row.barracks > 0) needed.insert(row.type == BuildingType::Store ? bazaar : Plots::FarmOf(row));
    for (const house_needProperty& need : house_needAsset::Instance().ProList)
        if (need.type == BuildingKind::House && need.need_build > highestBeauty) needed.insert(need.need_build);
    // What a barracks offers itself is struck out, so the rest is what it fails to offer.
    std::erase_if(needed, [](int id) { return id == 0 || buildingAsset::Instance().GetProperty(id).barracks > 0; });
    EXPECT_THAT(needed, IsEmpty());
    // A house's wish for beauty names no building, so one offer that beautifies is enough.
    const auto beautifies = [](const buildingProperty& row) { return row.barracks > 0 && row.beautify_value > 0; };
    EXPECT_TRUE(std::ranges::any_of(buildingAsset::Instance().ProList, beautifies));
}

TEST_F(SampleTablesTest, EveryItemCanBeHad)
{
    std::set<int> had;
    AddAll<SLGShopDataAsset>(had, &SLGShopDataProperty::item_id);
    AddAll<Forging_DataAsset>(had, &Forging_DataProperty::item_id);
    AddAll<Recipe_DataAsset>(had, &Recipe_DataProperty::item_id);
    AddAll<SigninDataAsset>(had, &SigninDataProperty::task_awarde);
    AddAll<warbeastawardAsset>(had, &warbeastawardProperty::itemid);
    AddAll<WarBeastBossAsset>(had, &WarBeastBossProperty::awardes);
    AddAll<MonsterAsset>(had, &MonsterProperty::res_awards);
    const auto& items = DB_ITEMDBAsset::Instance().ProList;
    // A box counts only when it can be had itself. One pass in table order: a box inside another
    // is opened only if its row comes after the outer one's.
    for (const DB_ITEMDBProperty& box : items)
        if (box.is_box == 1 && had.contains(box.ID32()))
            for (const S255_ATTLISTBLE_DATA& gift : box.attr_data) had.insert(gift.type);
    const auto isGivenByAnOffice = [](const DB_ITEMDBProperty& item)
    {
        return ItemRanges::forHonour.Has(item.ID32()) || ItemRanges::medals.Has(item.ID32()) ||
               ItemRanges::unionOres.Has(item.ID32());
    };
    // Items that itemAsset has too are taken as had without further proof.
    for (const DB_ITEMDBProperty& item : items)
        if (!had.contains(item.ID32()) && !isGivenByAnOffice(item) && !itemAsset::Instance().Find(item.ID32()) &&
            item.N2_WEIGHT != ItemClass::Rune && item.N2_WEIGHT != ItemClass::BeastEquip) // smelted, and raised
            found.push_back(item.S16_NAME);
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, AHigherPieceGivesMoreOfAllThatTheLowerOneGives)
{
    std::map<std::pair<int, bool>, const DB_ITEMDBProperty*> last; // by place, and whether the smith makes it
    // Each piece is compared with the one before it of the same place, so the table has to list
    // them from low to high.
    for (const DB_ITEMDBProperty& piece : DB_ITEMDBAsset::Instance().ProList)
    {
        if (!piece.IsEquipment() || ItemRanges::medals.Has(piece.ID32())) continue;
        // Puts this piece in as the new last one and gives back the former; a place seen for the
        // first time gives null.
        const auto* lower = std::exchange(last[{piece.N1_STDMODE, ItemRanges::forHonour.Has(piece.ID32())}], &piece);
        if (!lower) continue;
        // Equal isn't enough: a gift of 10 has to grow to 11 or more.
        for (const S255_ATTLISTBLE_DATA& gift : lower->S255_ATTLIST)
            if (std::ranges::none_of(piece.S255_ATTLIST,
                                     [&](const auto& one) { return one.type == gift.type && one.num > gift.num; }))
                found.push_back(fmt::format("{} has less of {} than {}", piece.S16_NAME, gift.type, lower->S16_NAME));
    }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, WhatTheTerritorysShopSellsDiffersWithItsPriceAndIsFoundAgain)
{
    std::map<std::string, const SLGShopDataProperty*> offers; // by what they do
    for (const SLGShopDataProperty& offer : SLGShopDataAsset::Instance().ProList)
    {
        const DB_ITEMDBProperty& item = DB_ITEMDBAsset::Instance().GetProperty(offer.item_id);
        std::string does = item.S16_DESC + item.att_desc;
        for (const auto& gift : item.S255_ATTLIST) does += fmt::format(" {}+{}", gift.type, gift.num);
        // try_emplace keeps the first offer with this effect. For a new effect that is the offer
        // itself, so it is compared with itself and passes.
        const SLGShopDataProperty& other = *offers.try_emplace(does, &offer).first->second;
        if (other.total != offer.total) found.push_back(offer.name + " does as much as " + other.name);
        // What is for heroes only needs no tab; all else has to be on one of the nine pages, three
        // tabs with three parts each.
        bool isListed = Bag::IsForHeroesOnly(item);
        for (int tab = 0; tab < 3; ++tab)
            for (int subTab = 0; subTab < 3; ++subTab) isListed |= Bag::IsOnTab(item, tab, subTab);
        if (!isListed) found.push_back(offer.name + " is on no page of a bag");
    }
    const auto priceOf = [](int32_t itemId)
    {
        const auto& rows = SLGShopDataAsset::Instance().ProList;
        const auto offer = std::ranges::find(rows, itemId, &SLGShopDataProperty::item_id);
        return offer == rows.end() ? 0 : offer->total;
    };
    for (const Forging_DataProperty& recipe : Forging_DataAsset::Instance().ProList)
    {
        int32_t cost = 0;
        // An ingredient that the shop doesn't sell adds 0, and a product it doesn't sell isn't
        // checked. Three pieces at 20 make 60, too much for a product at 50.
        for (const auto [itemId, num] : recipe.forg_need_res) cost += priceOf(itemId) * num;
        if (priceOf(recipe.item_id) != 0 && cost > priceOf(recipe.item_id))
            found.push_back(recipe.name + " costs less in the shop than what it is made of");
    }
    EXPECT_THAT(found, IsEmpty());
}

TEST_F(SampleTablesTest, WhatAUnionsFarmMakesComesIntoTheShop)
{
    std::set<int> made{10009, 10010, 10011, 10012, 10013}; // by mills
    for (const buildingProperty& row : buildingAsset::Instance().ProList)
        if (row.union_ > 0 && !row.yield_res.empty()) made.insert(row.yield_res.front());
    // What is still there afterwards is made, but not among the market's goods.
    for (const ShopDataProperty* good : MarketRules::Goods()) made.erase(good->item_id);
    EXPECT_THAT(made, IsEmpty());
}

TEST_F(SampleTablesTest, MonstersBringEachQualityThatAnAssistantGetsRidOf)
{
    for (const int64_t quality : {2, 3, 4})
    {
        const auto isScrap = [quality](const res_awards_Data& award)
        {
            // An award without a row in this table can't be scrap. Each quality is asked for
            // alone, so one that no monster brings stands out.
            const auto* piece = DB_ITEMDBAsset::Instance().Find(award.id);
            return piece && Bag::IsScrap(*piece, {quality});
        };
        EXPECT_TRUE(std::ranges::any_of(MonsterAsset::Instance().ProList, [&](const MonsterProperty& monster)
                                        { return std::ranges::any_of(monster.res_awards, isScrap); }))
            << quality;
    }
}

TEST_F(SampleTablesTest, ADearerSoldierOrSkillStrikesHarder)
{
    // Both tables list them by price.
    std::map<std::pair<int, int>, int> hardest;
    // Each entry is held against the one before it of its kind, and the first against 0. The new
    // value is stored even when the check fails, so the next row is measured by its neighbour.
    const auto expectMore = [&](std::pair<int, int> kind, int force, const std::string& name)
    { EXPECT_GT(force, std::exchange(hardest[kind], force)) << name; };
    for (const Soldier_DrillProperty& drill : Soldier_DrillAsset::Instance().ProList)
        expectMore({drill.nation, drill.build_id},
                   UnitStats::GetAtt(DB_MONSTERDBAsset::Instance().GetProperty(drill.get_item), 5), drill.Only_id);
    // Books are compared within their class and launch mode, and only those whose skill has an
    // N1_ADDITION of 0.
    for (const DB_ITEMDBProperty& book : DB_ITEMDBAsset::Instance().ProList)
        if (book.N2_WEIGHT == ItemClass::SkillBook || book.N2_WEIGHT == ItemClass::BeastSkill)
            if (const auto& skill = DB_MAGICDBAsset::Instance().GetProperty(book.skill_id); skill.N1_ADDITION == 0)
                expectMore({book.N2_WEIGHT, skill.N1_LAUNCH_MODE}, skill.N1_POWER, book.S16_NAME);
}

TEST_F(SampleTablesTest, ASoldierIsWorthThePlacesThatHeTakesAndNoneIsABargain)
{
    constexpr int32_t archer = 20002, life = 2, attack = 5, blowsAMinute = 22;
    // The root makes the figure grow like a head count: a soldier with twice the life and twice
    // the attack has a product four times as large and a strength twice as large, as much as two
    // places are worth.
    const auto strength = [](int32_t soldier)
    {
        const DB_MONSTERDBProperty& row = DB_MONSTERDBAsset::Instance().GetProperty(soldier);
        const auto figure = [&](int32_t id) { return static_cast<double>(UnitStats::GetAtt(row, id)); };
        return std::sqrt(figure(life) * figure(attack) * figure(blowsAMinute));
    };
    const auto priceOfStrength = [&](const Soldier_DrillProperty& drill)
    {
        // Goods are counted at what they sell for, to add them to the gold.
        double price = drill.gold;
        for (const IdNum& part : drill.need_res) price += itemAsset::Instance().GetProperty(part.id).sell * part.num;
        return price / strength(drill.get_item);
    };
    const auto& drills = Soldier_DrillAsset::Instance().ProList;
    for (const Soldier_DrillProperty& drill : drills)
    {
        const int32_t places = DB_MONSTERDBAsset::Instance().GetProperty(drill.get_item).people;
        EXPECT_GE(strength(drill.get_item) / places, strength(archer)) << drill.Only_id;
        // The first drill is the yardstick, and strength may be at most 5 percent cheaper than
        // there: at 10 for the first, none may be under 9.5.
        EXPECT_GE(priceOfStrength(drill), 0.95 * priceOfStrength(drills[0])) << drill.Only_id << ": more than footmen";
    }
}

TEST_F(SampleTablesTest, EachChineseTextOfTablesAndWindowsHasItsEnglish)
{
    const std::set<std::string> others = {"lang", "language", "local_lang", "DB_MAPDB"}; // have it in their own columns
    std::set<std::string> missing;
    const auto check = [&](const std::string& table, const std::string& key)
    {
        // For cells and labels the key is the Chinese text itself. English is the last of the
        // other columns, and an empty one is as bad as no row.
        const langProperty* text = langAsset::Instance().Find(key);
        if (!text || text->others.back().empty()) missing.insert(table + ": " + key);
    };
    // In UTF-8 these lead bytes cover U+4000 to U+9FFF, which takes in the common Chinese
    // characters. Later bytes of a character lie between 0x80 and 0xBF and can't be mistaken for
    // them; the cast is needed where char is signed.
    const auto isChinese = [](char byte)
    { return static_cast<uint8_t>(byte) >= 0xE4 && static_cast<uint8_t>(byte) <= 0xE9; };
    for (const auto& entry : std::filesystem::directory_iterator(SOURCE_DIR "/content/tables"))
    {
        const std::string table = entry.path().stem();
        if (entry.path().extension() != ".csv" || others.contains(table)) continue;
        const CsvParser rows(Files::Read(entry.path()).value(), CsvParser::Source::File);
        CsvParser::Record cells;
        for (size_t i = 2; i < rows.Count(); ++i)
        {
            rows.Read(i, cells);
            // The whole cell is the key, so a text has to be in langAsset exactly as the cell has
            // it.
            for (const std::string_view cell : cells)
                if (std::ranges::any_of(cell, isChinese)) check(table, std::string(cell));
        }
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/content/templates"))
    {
        if (entry.path().extension() != ".layout") continue;
        const std::string layout = Files::Read(entry.path()).value();
        // A value is either in quotes, where it may hold spaces, or runs up to the next space.
        const std::regex labels(R"re( (lang|names|format)=("[^"]*"|\S*))re"); // of names it has a list
        for (std::sregex_iterator each(layout.begin(), layout.end(), labels), end; each != end; ++each)
        {
            // A copy, since the views split from it must stay valid through the loop.
            std::string text = (*each)[2];
            std::erase(text, '"');
            for (const std::string_view label :
                 (*each)[1] == "names" ? SplitText(text, ',') : std::vector<std::string_view>{text})
                if (std::ranges::any_of(label, isChinese)) check(entry.path().stem(), std::string(label));
        }
    }
    // These keys are numbers, which the search for Chinese bytes doesn't notice, so they are asked
    // for by hand.
    for (int category = 71; category <= 82; ++category) check("market", std::to_string(category));
    EXPECT_THAT(missing, IsEmpty());
}
