/*
 * Plays a hunt from the march to the result panel, by hand or on automatic, with prompt or late
 * replies and once with the connection cut. The test sends the hero off, skips the rest of the
 * march, enters the battle and polls until the client's combat state reports the end. GiveOrders
 * runs inside that polling in the cases by hand, and ExpectTheRefereesField compares client and
 * server after the reconnection.
 */
#include "common/Requests.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "server/rules/battle/Combat.h"
#include "tests/battles/BattleFixture.h"
#include "world/MarchType.h"

struct BattleCase
{
    const char* name;
    bool isByHand;
    double delay; // of the replies
    bool isCut;
};

class WholeBattleTest : public BattleFixture, public testing::WithParamInterface<BattleCase>
{
protected:
    static bool IsOver() { return BattleManage::Instance().mCombatAIState->IsEndCombat; }

    /// Keeps the selected units on one enemy after the other.
    void GiveOrders()
    {
        const std::vector<Unit*> foes = UnitsOf(EBattleCamp::B);
        // The exchange stores the new target and returns the old one, so a tap follows just when
        // the first enemy changes. With 7 in front, ordered goes from 0 to 7 and 7 is tapped;
        // later calls return here until, say, 9 is in front. Without enemies ordered stays as it
        // is.
        if (foes.empty() || foes.front()->GUID == std::exchange(ordered, foes.front()->GUID)) return;
        BattleDriver(driver).TapUnit(ordered);
    }
    void ExpectTheRefereesField()
    {
        for (const Server::Fighter& fighter : Server::WatchedBy(driver.Player())->fighters)
        {
            const Unit* unit = ZTInput::FindUnit(fighter.id);
            // A fighter for whom the client has no unit counts as down, so that fails just when
            // the server has him up.
            EXPECT_EQ(unit && !unit->IsDown(), fighter.IsUp());
            if (!unit || !fighter.IsUp()) continue;
            EXPECT_LE(Server::StepsBetween(fighter.cell, {static_cast<int32_t>(unit->mUser->cell.x),
                                                          static_cast<int32_t>(unit->mUser->cell.y)}),
                      1);
        }
    }

    int64_t ordered = 0;
};

INSTANTIATE_TEST_SUITE_P(Hunts, WholeBattleTest,
                         testing::Values(BattleCase{"ByHand", true, 0, false},
                                         BattleCase{"ByHandLate", true, 0.15, false},
                                         BattleCase{"Automatic", false, 0, false},
                                         BattleCase{"AutomaticLate", false, 0.15, false},
                                         BattleCase{"LineCut", false, 0.15, true}),
                         [](const auto& info) { return info.param.name; });

TEST_P(WholeBattleTest, GoesFromTheMarchToItsResult)
{
    Play({"enter", "rich 6"});
    auto hero = city.mHeroInfoList[0];
    const int32_t gold = city.mUserData.gold, men = hero->GetSoldier(1)->numble;
    ZCommonFunction::Send(
        C2F_HeroMoveTargetPos{.heroId = hero->id, .type = static_cast<int32_t>(MarchType::WorldAttMon), .cityId = 6});
    driver.Step(0.3f);
    // The cast keeps the fraction: 360 seconds become 0.1 hours, where whole numbers would give 0.
    // The added second puts the clock past the arrival.
    driver.SkipHours(static_cast<double>(hero->endTime + 1 - Server::Now()) / 3600);
    driver.Server().SetDelay(GetParam().delay);
    Enter();
    EXPECT_EQ(Read("F_OnwNumText"), "271");
    if (!GetParam().isByHand) Play({"press MainCobatPanel/F_BtnList[1]"});
    if (GetParam().isCut)
    {
        Play({"step 1.5", "server down", "step 3", "server up"});
        // Must hold before the fields are compared, as ExpectTheRefereesField dereferences the
        // battle the player watches.
        ASSERT_TRUE(Until([&] { return driver.Player().IsOnline(); }, 10));
        driver.Step(1);
        ExpectTheRefereesField();
    }

    driver.TakeRequests();
    const auto fight = [&]
    {
        if (GetParam().isByHand) GiveOrders();
        return IsOver();
    };
    ASSERT_TRUE(Until(fight, 60));
    EXPECT_THAT(Sent("C2W_AttackUnit"), testing::AllOf(testing::Gt(2), testing::Lt(100)));
    EXPECT_EQ(Read("F_StateText"), "胜利");
    EXPECT_EQ(Read("F_OthNumText"), "0");

    Play({"wait CombatResultInfoPanel", "expect CombatResultInfoPanel/F_TitleText 胜利",
          "expect CombatResultInfoPanel/F_ExpText 300", "expect CombatResultInfoPanel/F_Crest UI2/Image/monster_6"});
    hero = city.mHeroInfoList[0]; // a login makes the records anew
    EXPECT_GT(city.mUserData.gold, gold);
    EXPECT_THAT(hero->GetSoldier(1)->numble, testing::AllOf(testing::Gt(0), testing::Le(men)));
    EXPECT_EQ(HeroState{hero->state}, HeroState::Moveing);
}
