/*
 * Plays an attack on another lord from his card to the end of the war, and checks that the losses
 * shown at the end reach both sides. March leads the client through the windows up to the attack,
 * while 王安 sits on the same server as a Guest. Both lords need their level and men before March,
 * so the constructor provides them.
 */
#include "city/economy/SoldierRolls.h"
#include "common/Requests.h"
#include "engine/Failures.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_PlayerTechnologyData.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/TextProtocol.h"
#include "server/frame/Purse.h"
#include "server/Rules.h"
#include "tests/siege/SiegeFixture.h"

/// The player and 王安, both of the level for a war; 王安 has a few men on a weak wall.
class PlayerAttackTest : public SiegeFixture
{
protected:
    static constexpr int32_t infantry = 20001, guards = 20006, army = 40, level = 45;

    PlayerAttackTest()
    {
        driver.MakeRich(level);
        SoldierRolls::Train(infantry, army, SoldierRolls::InCity);
        driver.Server().realm.Do([&] { Server::Enrich(other.Player(), level); });
        other.Ask(
            C2F_PlayerTechnologyData{.soldiers = {{infantry, 6}, {guards, 10}}, .bannerHp = 1000, .greatwallHp = 1000});
    }
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    /// From his card, with the whole army.
    void March()
    {
        Kestrum::rankingPlayerInfo card;
        card.userId = static_cast<int32_t>(other.Player().id);
        card.leve = level;
        driver.Open("PlayerInfoPanel", {card});
        driver.Press("PlayerInfoPanel/F_Btn[2]");
        driver.Step(0.5f);
        driver.Press("ExpeditionSoldierPanel/F_SoldierImage[0]");
        driver.Step(0.5f);
        driver.Type("BeltSoldierPanel/Input", std::to_string(army));
        driver.Press("BeltSoldierPanel/F_ConfirmButton");
        driver.Step(0.5f);
        driver.Press("ExpeditionSoldierPanel/F_AttButton");
        driver.Step(0.5f);
    }
    static int32_t Sum(const std::string& lines)
    {
        int32_t sum = 0;
        // The search stops at ": ", and at moves 2 on before the number is read, so the next
        // search starts behind it. "A: 3\nB: 12" gives 3 + 12 = 15; text without ": " gives 0.
        for (size_t at = 0; (at = lines.find(": ", at)) != lines.npos;) sum += std::stoi(lines.substr(at += 2));
        return sum;
    }

    // Set before the constructor's body runs, which already uses it; driver belongs to the base
    // and is ready by then.
    Guest& other = driver.Other("王安");
};

TEST_F(PlayerAttackTest, IsFoughtToItsEndAndTheOtherReadsHowManyFell)
{
    const int32_t relation = City(SiegeRecord::ownCity).relation;
    March();
    driver.WaitFor("PlaceInSoldierPanel");
    ASSERT_TRUE(Within(120, IsOver));
    driver.Step(0.5f);
    EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "大获全胜");
    const int32_t ownDead = Sum(Read("CombatEndPanel/F_OwnLose")), hisDead = Sum(Read("CombatEndPanel/F_EnemyLose"));
    EXPECT_GT(std::min(ownDead, hisDead), 0);
    GoHome();

    EXPECT_FALSE(SiegeRecord::IsRunning() || WindowControls::IsShown("PlayerInfoPanel"));
    EXPECT_EQ(SoldierRolls::GetUserSoldier(infantry, SoldierRolls::InCity), army - ownDead);
    EXPECT_EQ(City(SiegeRecord::ownCity).relation, relation) << "the own city only lends its scene";
    EXPECT_THAT(other.Take<G2C_SendShowTips>().at(0).content, testing::HasSubstr(fmt::format("\n {}\n", hisDead)));
}

TEST_F(PlayerAttackTest, ALateAnswerBeginsNoSiegeOfSomebodyElse)
{
    // March ends 0.5 after it has pressed the attack, so with a delay of 3 the answer is still out
    // when the windows change. The steps of 0.3 and 4 below give it time to arrive while another
    // target is chosen.
    driver.Server().SetDelay(3);
    March();
    SceneManager::Instance().CloseWindos("", true);
    driver.Open("ExpeditionSoldierPanel", {int64_t{12}});
    driver.Press("ExpeditionSoldierPanel/F_SoldierImage[0]");
    driver.Step(0.3f);
    driver.Press("BeltSoldierPanel/F_ConfirmButton");
    driver.Step(4);
    EXPECT_TRUE(WindowControls::IsShown("ExpeditionSoldierPanel"));
    EXPECT_FALSE(SiegeRecord::IsRunning());
}

TEST_F(PlayerAttackTest, AFriendIsSparedThoughHisCardIsOutOfDate)
{
    // The card that March makes holds just his id and level, so nothing in it tells the client
    // that they are friends.
    other.Ask(C2F_ApplyFriend{.uid = driver.Player().id});
    ZCommonFunction::Send(C2F_ApplyFriendState{.state = 1, .uid = other.Player().id});
    March();
    EXPECT_FALSE(SiegeRecord::IsRunning());
}
