/*
 * Fights the same battle four times and compares how many men survive: watched, unwatched, and
 * watched with a server delay of 0.3 and 0.6. MenLeft does one whole run, from refilling the hero
 * to counting his men. The first run, watched and without delay, is the measure for the others.
 */
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/battles/BattleFixture.h"

class PaceTest : public BattleFixture
{
protected:
    /// How many of 1,100 men come home from 1,400.
    int32_t MenLeft(bool looksOn, double delay)
    {
        auto& hero = driver.Player().Get<Server::Heroes>().heroes[0];
        const auto meet = [&]
        {
            // The four runs share one hero, so his men and his health are put back before every
            // battle.
            hero.soldierList = {{20001, 500, 1}, {20002, 300, 2}, {20003, 300, 3}};
            hero.curHp = hero.totalHp;
            OpenBattle(driver.Server().realm,
                       {.type = WarState::Monster,
                        .monId = 30,
                        .armies = {{.lord = driver.Player().id, .hero = hero.id},
                                   {.camp = 2, .troops = {{20007, 600, 1}, {20008, 400, 2}, {20009, 400, 3}}}}});
        };
        driver.Server().realm.Do(meet);
        Play({"wait CombatInfoPanel", "step 0.6"});
        // Set once the battle is open and taken back after it, so that it does not reach into the
        // next run's opening.
        driver.Server().SetDelay(delay);
        Play({looksOn ? "press CombatInfoPanel/F_SafariBtn" : "close CombatInfoPanel"});
        EXPECT_TRUE(Until([&] { return Server::RunningBattles(driver.Server().realm).empty(); }, 260));
        driver.Server().SetDelay(0);
        if (looksOn) Play({"wait CombatResultInfoPanel", "close CombatResultInfoPanel"});
        int32_t left = 0;
        for (const auto& troop : hero.soldierList) left += troop.numble;
        return left;
    }
};

TEST_F(PaceTest, ABattleEndsAlikeWhetherItsLordLooksOnOrNotAndOnASlowLineToo)
{
    Play({"enter", "rich 20", "arm"});
    // The bound itself still passes: if 600 came home in the first run, 400 to 800 will do.
    constexpr int32_t luck = 200; // decides whether the last of his riders fall, too
    const int32_t seen = MenLeft(true, 0);
    EXPECT_NEAR(MenLeft(false, 0), seen, luck);
    EXPECT_NEAR(MenLeft(true, 0.3), seen, luck);
    EXPECT_NEAR(MenLeft(true, 0.6), seen, luck);
}
