/*
 * Plays the game from its first start to a siege by pressing the buttons a player would, and
 * checks what the screens then say. RisesToLevel10 builds the town, and five chapters follow in
 * the same city, so each finds what those before it left. The second test spends the gold on trees
 * first and checks that the early steps can still be finished by waiting.
 */
#include "tests/journey/Settler.h"

namespace
{
/// The settler hunts, finds friends and, made rich, trades and goes to war.
class NewcomerTest : public Settler
{
public:
    static constexpr Vector2Int camp{-25, -10}, greatWall{-3, 149};

    void WatchesAHunt()
    {
        while (!IsHeroHome()) Wait(1);
        Heal();
        Open("F_JsButton", "F_JSScrollView", "野怪");
        Press({"WildMonsterPanel/F_MonsterItem[0]/S_ZaoButton", "MarchPanel/F_SafariBtn"});
        Wait(1);
        // Elsewhere LeaveBattleAlone turns this window away. Here he chooses to watch, so the
        // battle and then its result have to be waited for.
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
        // Time for the union to take him in: the same shelf button then leads to UnionPanel
        // instead of ApplyUnionPanel.
        driver.Step(3);
        Open("F_ZlButton", "F_ZLScrollView", "公会");
        EXPECT_THAT(Read("UnionPanel/F_NameText"), testing::StartsWith("镇岳盟"));
        driver.Press("UnionPanel/F_CloseButton");
    }

    void TradesWithLuoyang()
    {
        driver.MakeRich(32);
        // The road along j = -12 comes first, as the towers and shops below stand on the row
        // beside it, at -13.
        LayRoad({{-9, -12}, {-29, -12}});
        Build("梅树", {{-16, -7}, {-16, -8}, {-16, -9}, {-16, -10}});
        Build("宫殿", {{-12, -8}});
        Build("瞭望塔", {{-10, -13}, {-20, -13}});
        Build("巡捕房", {{-12, -13}, {-22, -13}});
        Build("药铺", {{-14, -13}, {-24, -13}});

        Visit("洛阳");
        Press({"CityMapInfoPanel/F_GiveButton"});
        // Each gift gets 11 minutes to arrive, and so does the request after them: 55 minutes in
        // all.
        for (int i = 0; i < 4; ++i)
        {
            PressIn("GiveGiftPanel/F_item", "小麦（急需）", "S_GoodsBtn", "S_GoodsBtn");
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
        // The amount must be in the field before the row's button is pressed.
        driver.Type("TradingPostPanel/F_Exit[0]/S_EnterInputFields", "200");
        Press({"TradingPostPanel/F_Exit[0]/S_StateButton", "SecondTimeConfirmPanel/F_ConButton"});
        EXPECT_EQ(Read("TradingPostPanel/F_Exit[0]/S_NameText"), "200 小麦");
        Press({"TradingPostPanel/F_CloseButton", "CityMapInfoPanel/F_CloseButton", "CityMapPanel/F_CloseButton"});
    }
    void BeginsTheGreatWall()
    {
        Touch(greatWall);
        Press({"BuildInfoPanel/F_WonderBtn", "WonderUpLevelPanel/F_LvButton"});
        // A countdown on the button shows that the work has begun. Its end isn't waited for.
        EXPECT_THAT(Read("BuildInfoPanel/F_WonderBtn"), testing::StartsWith("00:"));
        Leave();
    }
    void BesiegesXiangyang()
    {
        Build("步兵营", {camp});
        Build("衙门", {{-28, -9}});
        // The siege needs soldiers: they are ordered, given six minutes and fetched, all at the
        // same camp.
        Use(camp, "F_YieldBtn");
        Wait(6);
        Use(camp, "F_HarvestBtn");
        Visit("襄阳");
        Press({"CityMapInfoPanel/F_BattleButton", "ExpeditionCityPanel/F_SoldierImage[0]",
               "BeltSoldierPanel/F_ConfirmButton", "ExpeditionCityPanel/F_AttButton"});
        driver.WaitFor("PlaceInSoldierPanel");
        EXPECT_EQ(Read("PlaceInSoldierPanel/F_Timer1"), "20/20");
        driver.Step(5);
        // He withdraws after five seconds, so who won isn't checked, only that the battle ends and
        // the city comes back.
        Press({"PlaceInSoldierPanel/F_BackBtn", "SecondTimeConfirmPanel/F_ConButton"});
        driver.WaitFor("CombatEndPanel");
        driver.Press("CombatEndPanel/F_Back");
        driver.WaitFor("MainUIPanel/F_BuildBtn");
    }
};
} // namespace

TEST_F(NewcomerTest, RisesFromTheFirstStartToASiege)
{
    using Story = NewcomerTest;
    ASSERT_NO_FATAL_FAILURE(RisesToLevel10());
    Play<Story>({&Story::WatchesAHunt, &Story::JoinsAUnion, &Story::TradesWithLuoyang, &Story::BeginsTheGreatWall,
                 &Story::BesiegesXiangyang});
}

/// His first purchases decide nothing: he only waits longer.
TEST_F(NewcomerTest, GetsOnThoughHePutsAllHisGoldIntoTrees)
{
    SettlesByARoad();
    Cells trees;
    // As many trees as the purse pays for, in rows of ten from {18, -20}: i = 9 gives {27, -20}, i
    // = 10 gives {18, -19}. Occupied cells are passed over, so i can run ahead of the number of
    // trees.
    for (int32_t i = 0; std::ssize(trees) < Purse() / Find("梅树").gold; ++i)
        if (const Vector2Int cell{18 + i % 10, -20 + i / 10}; CityDriver::Rows(cell).empty()) trees.push_back(cell);
    Build("梅树", trees);
    // If he could still buy a house, the steps below would prove nothing about waiting.
    EXPECT_LT(Purse(), Find("普通民居").gold);
    SowsAndStores();
    GetsNeighbours();
    PutsOutFires();
    BuildsABetterTown();
}
