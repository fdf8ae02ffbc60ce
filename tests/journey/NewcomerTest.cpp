#include "tests/journey/Newcomer.h"
#include "engine/Failures.h"

namespace
{
/// One player's story, chapter by chapter. His city: a street from -8 0 to 14 0, the highway that joins it at -4 0, and
/// a lane from 4 0 through the bazaar to a second street at -12.
class NewcomerTest : public Newcomer
{
public:
    const Cells houses{{-6, -1}, {-4, -1}, {-2, -1}, {0, -1},   {2, -1},   {7, -1},  {9, -1},   {11, -1},
                       {13, -1}, {9, 2},   {1, -10}, {-1, -10}, {-3, -10}, {1, -13}, {-1, -13}, {-3, -13}};
    static constexpr Vector2Int field{1, 4}, mill{6, -10}, kiln{-2, 8}, camp{-25, -10}, greatWall{-3, 149};

    void Harvest()
    {
        for (int i = 0; i < 3; ++i) CollectTaxes(); // meanwhile the wheat ripens
        if (!HasRisen()) Use(field, "F_HarvestBtn");
    }
    void Visit(std::string_view city)
    {
        Open("F_LDButton", "F_LDScrollView", "邻城");
        PressIn("CityMapPanel/F_Item", city, "S_Text", "S_Button");
    }

    void SettlesByARoad()
    {
        driver.SkipHours(10); // from one morning on, so the chest pays for one day
        account.Begin();
        driver.EnterCity(true);
        driver.Press("ChapterPanel/F_Back");
        FollowGuide(driver);
        for (const int32_t i : {-8, 1, 14}) map.Tap({i, 0});
        driver.Press("ConstructionStatePanel/F_BackBtn");
        FollowGuide(driver); // to his first house
        driver.Press("LvTaskPanel/F_CloseButton");
        Build("普通民居", {{-4, -1}, {-2, -1}, {2, -1}});
        map.Look({0, 0}); // where the guide then builds the farm
        LetPeopleIn(2);
        RiseTo(2);
    }
    void SowsAndFells()
    {
        Cells fields;
        for (int32_t i = 0; i < 24; ++i) fields.push_back({i % 4, 4 + i / 4});
        Build("麦田", fields);
        Build("伐木场", {{13, 2}});
        RiseTo(3);
    }
    void GetsNeighbours()
    {
        Build("普通民居", {{-6, -1}, {7, -1}, {9, -1}, {11, -1}, {13, -1}, {9, 2}});
        LetPeopleIn(4);
        LayRoad({{4, -1}, {4, -12}});
        Build("集市", {{4, -5}});
        Build("祠堂", {{6, 2}});
        RiseTo(4);
    }
    void PutsOutFires()
    {
        Build("瞭望塔", {{-2, 2}, {16, 1}});
        Build("水井", {{-7, 1}, {10, 1}});
        Build("盐场", {{-12, 6}});
        RiseTo(5);
    }
    void BuildsABetterTown()
    {
        LayRoad({{3, -12}, {-8, -12}});
        Build("普通民居", Cells(houses.begin() + 10, houses.end()));
        LetPeopleIn(7); // only a full house can be raised
        Build("巡捕房", {{-5, 2}, {15, -1}});
        for (size_t i = 0; i < 10; ++i)
        {
            Save(200);
            Touch(houses[i]);
            Press({"BuildInfoPanel/F_PeopleLvBtn", "HouseUpLevelPanel/F_LvButton"});
            Leave();
        }
        LetPeopleIn(6);
        LayRoad({{-4, 1}, {-4, 10}});
        Build("仓库", {{-2, 5}, {-6, 7}});
        for (int i = 0; i < 3 && !HasRisen(); ++i) Harvest();
        RiseTo(6);
    }
    void WeavesAndGrinds()
    {
        Build("织坊", {{7, 5}});
        Build("布庄", {{3, -5}});
        Build("磨坊", {mill});
        while (Holdings::Of(10001) < 200) Harvest(); // wheat for a hundred meals
        Touch(mill);
        Press({"BuildInfoPanel/F_InfoBtn", "MillPanel/F_Recipe[0]/S_RecruitButton", "MillPanel/F_CloseButton"});
        Leave();
        Wait(6);
        RiseTo(7);
    }
    void HealsTheSick()
    {
        Build("药铺", {{6, -12}, {-9, 1}});
        CollectTaxes();
        RiseTo(8);
    }
    void GuardsAllAndTaxes()
    {
        Build("瞭望塔", {{3, -10}});
        LayRoad({{-10, 7}, {-10, 4}}); // to the salt
        Build("瞭望塔", {{-9, 3}});
        Build("税课司", {{-6, 10}});
        for (int i = 0; i < 6 && !HasRisen(); ++i) CollectTaxes();
        RiseTo(9);
    }
    void BringsWaterAndFiresPots()
    {
        Build("瓷窑", {kiln});
        Save(Find("水车").gold + 300);
        map.Look({-8, 14});
        Choose("水车"); // comes to stand at the nearest bank
        Press({"BuildingItemPanel/F_ConfirmButton", "BuildingItemPanel/F_CloseBtn"});
        Choose("沟渠");
        for (const int32_t j : {2, 11, 7}) map.Tap({-8, j});
        driver.Press("BuildingItemPanel/F_CloseBtn");
        Use(kiln, "F_YieldBtn");
        for (int i = 0; i < 2; ++i) Wait(6), Use(kiln, "F_HarvestBtn");
        RiseTo(10);
    }

    void RecruitsAHero()
    {
        const auto his = [&](int who, std::string_view control)
        { return fmt::format("BuildingTavernInfoPanel/F_RoleItem[{}]/{}", who, control); };
        const auto fee = [&](int who) { return NumberIn(Read(his(who, "S_Fee"))); };
        Open("F_NzButton", "F_NZScrollView", "酒馆");
        const int cheapest = std::ranges::min({0, 1, 2}, {}, fee), price = fee(cheapest);
        driver.Press("BuildingTavernInfoPanel/F_CloseButton");
        Save(price);
        Open("F_NzButton", "F_NZScrollView", "酒馆");
        Press({his(cheapest, "S_ZaoButton"), "BuildingTavernInfoPanel/F_CloseButton"});
        Press({"MainUIPanel/F_RoleOpenButton", "MainUIPanel/F_RoleItem[0]/S_PeiBingButton",
               "AssignedSoldierPanel/F_TroopsItem[0]", "AssignedSoldierPanel/F_TroopsContent[0]",
               "SoldierAssignedPanel/Most", "SoldierAssignedPanel/F_YesBtn", "AssignedSoldierPanel/F_YesBtn",
               "MainUIPanel/F_RoleCloseButton"});
    }
    void WatchesAHunt()
    {
        while (!IsHeroHome()) Wait(1);
        Heal();
        Open("F_JsButton", "F_JSScrollView", "野怪");
        Press({"WildMonsterPanel/F_MonsterItem[0]/S_ZaoButton", "MarchPanel/F_SafariBtn"});
        Wait(1);
        driver.WaitFor("CombatInfoPanel");
        driver.Press("CombatInfoPanel/F_SafariBtn");
        driver.WaitFor("MainCobatPanel");
        driver.WaitFor("CombatResultInfoPanel");
        EXPECT_EQ(Read("CombatResultInfoPanel/F_TitleText"), "胜利");
        driver.Press("CombatResultInfoPanel/F_CloseButton");
    }
    void JoinsAUnion()
    {
        Open("F_ZlButton", "F_ZLScrollView", "公会");
        Press({"ApplyUnionPanel/F_AppleButton"});
        driver.Step(3);
        Open("F_ZlButton", "F_ZLScrollView", "公会");
        EXPECT_THAT(Read("UnionPanel/F_NameText"), testing::StartsWith("镇岳盟"));
        driver.Press("UnionPanel/F_CloseButton");
    }

    void TradesWithLuoyang()
    {
        driver.MakeRich(32);
        LayRoad({{-9, -12}, {-29, -12}});
        Build("梅树", {{-16, -7}, {-16, -8}, {-16, -9}, {-16, -10}});
        Build("宫殿", {{-12, -8}});
        Build("瞭望塔", {{-10, -13}, {-20, -13}});
        Build("巡捕房", {{-12, -13}, {-22, -13}});
        Build("药铺", {{-14, -13}, {-24, -13}});

        Visit("洛阳");
        Press({"CityMapInfoPanel/F_GiveButton"});
        for (int i = 0; i < 4; ++i)
        {
            PressIn("GiveGiftPanel/F_item", "小麦     x500", "S_GoodsBtn", "S_GoodsBtn");
            Press({"SecondTimeConfirmPanel/F_ConButton"});
            Wait(11);
        }
        Press({"GiveGiftPanel/F_CloseButton", "CityMapInfoPanel/F_DiplomacyButton",
               "SecondTimeConfirmPanel/F_ConButton"});
        Wait(11);
        EXPECT_EQ(Read("CityMapInfoPanel/F_TradeText"), "已通商");
        Press({"CityMapInfoPanel/F_CloseButton", "CityMapPanel/F_CloseButton"});

        Build("洛阳", {{-17, -14}}); // the trading post
        Visit("洛阳");
        Press({"CityMapInfoPanel/F_TradeButton"});
        driver.Type("TradingPostPanel/F_Exit[0]/S_EnterInputFields", "200");
        Press({"TradingPostPanel/F_Exit[0]/S_StateButton", "SecondTimeConfirmPanel/F_ConButton"});
        EXPECT_EQ(Read("TradingPostPanel/F_Exit[0]/S_NameText"), "200 小麦");
        Press({"TradingPostPanel/F_CloseButton", "CityMapInfoPanel/F_CloseButton", "CityMapPanel/F_CloseButton"});
    }
    void BeginsTheGreatWall()
    {
        Touch(greatWall);
        Press({"BuildInfoPanel/F_WonderBtn", "WonderUpLevelPanel/F_LvButton"});
        EXPECT_THAT(Read("BuildInfoPanel/F_WonderBtn"), testing::StartsWith("00:"));
        Leave();
    }
    void BesiegesXiangyang()
    {
        Build("步兵营", {camp});
        Build("衙门", {{-28, -9}});
        Use(camp, "F_YieldBtn");
        Wait(6);
        Use(camp, "F_HarvestBtn");
        Visit("襄阳");
        Press({"CityMapInfoPanel/F_BattleButton", "ExpeditionCityPanel/F_SoldierImage[0]",
               "BeltSoldierPanel/F_ConfirmButton", "ExpeditionCityPanel/F_AttButton"});
        driver.WaitFor("PlaceInSoldierPanel");
        EXPECT_EQ(Read("PlaceInSoldierPanel/F_Timer1"), "20/20");
        driver.Step(5);
        Press({"PlaceInSoldierPanel/F_BackBtn"});
        driver.WaitFor("CombatEndPanel");
        driver.Press("CombatEndPanel/F_Back");
        driver.WaitFor("MainUIPanel/F_BuildBtn");
    }
};
} // namespace

TEST_F(NewcomerTest, RisesFromTheFirstStartToASiege)
{
    using Story = NewcomerTest;
    for (const auto chapter :
         {&Story::SettlesByARoad, &Story::SowsAndFells, &Story::GetsNeighbours, &Story::RecruitsAHero,
          &Story::PutsOutFires, &Story::BuildsABetterTown, &Story::WeavesAndGrinds, &Story::HealsTheSick,
          &Story::GuardsAllAndTaxes, &Story::BringsWaterAndFiresPots, &Story::WatchesAHunt, &Story::JoinsAUnion,
          &Story::TradesWithLuoyang, &Story::BeginsTheGreatWall, &Story::BesiegesXiangyang})
    {
        ASSERT_NO_FATAL_FAILURE((this->*chapter)());
        EXPECT_THAT(Failures::Take(), testing::IsEmpty()); // none was caught on the way
    }
}

/// His first purchases decide nothing: he only waits longer.
TEST_F(NewcomerTest, GetsOnThoughHePutsAllHisGoldIntoTrees)
{
    SettlesByARoad();
    Cells trees;
    for (int32_t i = 0; std::ssize(trees) < Purse() / Find("梅树").gold; ++i)
        if (const Vector2Int cell{18 + i % 10, -20 + i / 10}; CityDriver::Rows(cell).empty()) trees.push_back(cell);
    Build("梅树", trees);
    EXPECT_LT(Purse(), Find("普通民居").gold);
    SowsAndFells();
    GetsNeighbours();
    PutsOutFires();
    BuildsABetterTown();
}
