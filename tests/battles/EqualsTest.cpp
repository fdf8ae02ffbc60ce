/*
 * Sets a hero against a copy of himself and checks that neither side does much more damage than
 * the other, though the player's side is watched on automatic. The parameter supplies the troops
 * and says whether the hero keeps his skills. Fight opens one battle, samples both damage tallies
 * and clears away the result, and the test adds up five such fights before it compares.
 */
#include "server/rules/battle/Combat.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/battles/BattleFixture.h"

struct EqualsCase
{
    const char* name;
    std::vector<ZModel::HeroSoldier> troops;
    bool hasSkills = false;
};

class EqualsTest : public BattleFixture, public testing::WithParamInterface<EqualsCase>
{
protected:
    /// What he and his own hero's likeness have done to each other once the fight is half over.
    std::array<double, 2> Fight()
    {
        auto& hero = driver.Player().Get<Server::Heroes>().heroes[0];
        // Refilled before each fight, so that the losses of the last one do not weaken the next.
        // Both armies name this same hero.
        hero.soldierList = GetParam().troops;
        const Server::Army own{.lord = driver.Player().id, .hero = hero.id};
        Server::Army likeness = own;
        likeness.camp = 2;
        likeness.isDouble = true;
        driver.Server().realm.Do(
            [&] { OpenBattle(driver.Server().realm, {.type = WarState::Arena, .armies = {own, likeness}}); });
        Play({"wait CombatInfoPanel", "step 0.6", "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel"});
        std::array<double, 2> harm{};
        const auto isHalfOver = [&]
        {
            const Server::Combat* combat = Server::WatchedBy(driver.Player());
            for (size_t army = 0; combat && army < 2; ++army)
                harm[army] = static_cast<double>(combat->tallies[army].damage);
            return std::ranges::max(harm) > 100'000;
        };
        EXPECT_TRUE(Until(isHalfOver, 60));
        EXPECT_TRUE(Until([&] { return Server::RunningBattles(driver.Server().realm).empty(); }, 200));
        Play({"wait CombatResultInfoPanel", "close CombatResultInfoPanel"});
        return harm;
    }
};

INSTANTIATE_TEST_SUITE_P(Armies, EqualsTest,
                         testing::Values(EqualsCase{"Infantry", {{20001, 500, 1}, {20001, 300, 2}}},
                                         EqualsCase{"Archers", {{20002, 500, 1}, {20002, 300, 2}}},
                                         EqualsCase{"Cavalry", {{20003, 500, 1}, {20003, 300, 2}}},
                                         EqualsCase{"Mixed", {{20001, 500, 1}, {20002, 300, 2}, {20003, 300, 3}}},
                                         EqualsCase{"WithSkills", {{20001, 500, 1}, {20001, 300, 2}}, true}),
                         [](const auto& info) { return info.param.name; });

TEST_P(EqualsTest, WhoWatchesHisFightOnAutomaticDoesAsWellAsTheReferee)
{
    Play({"enter", "rich 20", "arm"});
    if (!GetParam().hasSkills) driver.Player().Get<Server::Heroes>().heroes[0].skillIds.clear();
    driver.TakeRequests();
    double own = 0, other = 0; // in one fight it is chance
    for (int32_t fight = 0; fight < 5; ++fight)
    {
        const auto [done, suffered] = Fight();
        own += done;
        other += suffered;
    }
    // With 600,000 against 450,000 the bound is 675,000 and the test passes; 700,000 would fail.
    // Two zeros fail as well, since 0 is not less than 0.
    EXPECT_LT(std::max(own, other), 1.5 * std::min(own, other)) << own << " against " << other;
    if (GetParam().hasSkills) EXPECT_GT(Sent("C2M_UseSkill"), 5);
}
