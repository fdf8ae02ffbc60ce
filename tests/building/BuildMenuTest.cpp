/*
 * Checks what the build menu allows, what a building costs and which words explain a refusal. The
 * fixture loads sample tables and a player of level 45 with 10,000 gold; the tests then alter
 * level, privilege, purse or buildings and ask again. Refusal condenses the verdict of CanBegin to
 * one string, while Own puts buildings straight into the records without asking the menu. Later
 * steps of a test often build on the state its earlier ones left, so their order matters.
 */
#include "city/construction/BuildMenu.h"
#include "city/kinds/Wonders.h"
#include "config/tables/BuildingTables.h"
#include "records/saves/Settings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/SampleTables.h"
#include "tests/save/PlayerFixture.h"

class BuildMenuTest : public PlayerFixture
{
protected:
    BuildMenuTest()
    {
        LoadSampleTables();
        player.lv = 45;
        player.gold = 10'000;
    }
    static const buildingProperty& Row(int32_t id) { return *buildingAsset::Instance().Find(id); }
    void Own(int32_t row, int32_t count, bool isOfUnion = false)
    {
        while (count-- > 0)
        {
            const auto building = std::make_shared<DataHaveBuildingInfo::Building>();
            // Ids run on across calls, so that no two buildings added here share one.
            building->id = ++lastId;
            building->build_id = row;
            building->isunion = isOfUnion;
            roles.mHaveHouserInfo.Add(building);
        }
    }
    static std::string Refusal(int32_t row)
    {
        const Price::Verdict verdict = BuildMenu::CanBegin({&Row(row)});
        // A refusal may carry an empty message, so permission needs a word of its own to be told
        // from it.
        return verdict.ok ? "allowed" : verdict.message;
    }

    int64_t lastId = 0;
};

TEST_F(BuildMenuTest, LimitsGrowWithLevelAndPrivilege)
{
    // Row 6025 goes from -1 at level 8 to 6 at level 9, and the privilege gives 19 at level 1
    // where level 40 without it gives 9.
    const struct
    {
        int32_t row, level;
        bool isPrivileged;
        int32_t most;
    } cases[] = {{6025, 8, false, -1}, {6025, 9, false, 6}, {6025, 19, false, 7},
                 {6025, 40, false, 9}, {6025, 1, true, 19}, {6001, 4, false, 10},
                 {6001, 1, true, 220}, {6023, 1, true, 20}, {23001, 1, true, -1}};
    for (const auto& one : cases)
    {
        player.Isjzzd = one.isPrivileged;
        EXPECT_EQ(BuildMenu::MaxBuildCount(Row(one.row), one.level), one.most) << one.row << " at " << one.level;
    }
}

TEST_F(BuildMenuTest, AWonderStandsOnce)
{
    Wonders::Add(77, 25001);
    EXPECT_EQ(Refusal(25001), "建造数量已达上限") << "no level allows a second one";
    EXPECT_FALSE(BuildMenu::IsFull(Row(25002)));
}

TEST_F(BuildMenuTest, SaysWhatIsInTheWay)
{
    constexpr int32_t warehouse = 6019, palace = 6078, quarry = 6039;
    const int32_t price = Price::Of(Row(quarry))[0].num;
    player.gold = price - 1;
    // A reference, so the assignments below change the city's own flag and with it the hint.
    auto& signedIn = CityManage::Instance().mSignEveryDayData.isGet;
    signedIn = true;
    EXPECT_THAT(Refusal(quarry), testing::HasSubstr("还能建")) << "houses, which pay taxes";
    EXPECT_EQ(std::ranges::count_if(Price::NeedsOf(Row(quarry)), std::not_fn(&Price::Need::IsMet)), 3)
        << "the card shows them all";
    player.guajitotaltime = 3600;
    player.guajistarttime = -3600;
    EXPECT_TRUE(Refusal(quarry).ends_with(" 点左下角的挂机奖励。")) << "where gold is ready";
    // The idle reward set up above has not been taken, yet the hint now names signing in, so that
    // one goes first.
    signedIn = false;
    EXPECT_THAT(Refusal(quarry), testing::HasSubstr("签到"));
    player.gold = price;
    EXPECT_THAT(Refusal(quarry), testing::HasSubstr("木材")) << "which are missing";
    roles.SetResToBag(10022, 10);
    roles.mRoleInfo->people = 4;
    EXPECT_EQ(Refusal(quarry), "空闲人口不足，长按建筑图标可查看需求详情");
    roles.mRoleInfo->people = 5;
    EXPECT_EQ(Refusal(quarry), "allowed");
    Own(warehouse, 10);
    player.lv = 40;
    EXPECT_THAT(Refusal(warehouse), testing::HasSubstr("升到41级"));
    EXPECT_EQ(Refusal(36001), "权限不足");

    player.lv = 1;
    EXPECT_EQ(Refusal(palace), "");
    player.Isjzzd = true;
    EXPECT_FALSE(BuildMenu::IsLocked({&Row(palace)}));
}

TEST_F(BuildMenuTest, CrystalsTakeThePlaceOfGoldWhereThereAreVeryMany)
{
    player.Isjzzd = true;
    const struct
    {
        int32_t row, lastForGold, crystals;
    } cases[] = {{6001, 200, 300}, {6055, 100, 400}, {6018, 9, 400}};
    for (const auto& one : cases)
    {
        Own(one.row, one.lastForGold - 1);
        // The union's building brings the total to lastForGold while the price stays in gold. For
        // 6001 that is 199 of his own and 1 of the union's; the 200th of his own then brings the
        // price of 300 crystals.
        Own(one.row, 1, true);
        EXPECT_EQ(Price::Of(Row(one.row))[0].id, Price::gold) << one.row;
        Own(one.row, 1);
        EXPECT_EQ(Price::Of(Row(one.row))[0].id, Price::crystal) << one.row;
        EXPECT_EQ(Price::Of(Row(one.row))[0].num, one.crystals) << one.row;
    }
    player.gold = 0;
    player.crystal = 299;
    EXPECT_EQ(Refusal(6001), "水晶不足");
    player.crystal = 300;
    EXPECT_EQ(Refusal(6001), "allowed");
}

TEST_F(BuildMenuTest, ABarracksCityPaysForItselfAndHasAllThatProtectsItsHouses)
{
    CityManage::oldBarracksId = 5; // which has no gold
    // The player's own 10,000 gold from the fixture does not help here, so the refusal does not
    // come from his purse.
    EXPECT_EQ(Price::IsMeetBuild(Row(6001)).message, "金币不足");
    std::vector<int32_t> offered;
    for (int32_t tab = 1; tab <= 12; ++tab)
        for (const BuildMenu::BuildingData& item : BuildMenu::ItemsOf(tab)) offered.push_back(item.pro->ID32());
    for (const int32_t protection : {6048, 6071, 6073})
        EXPECT_TRUE(std::ranges::count(offered, protection)) << protection;
}
