/*
 * Signs heroes up for contests as a client would, moves the clock on with Skip, and then reads the
 * realm to see whom they met or whether they are free again. Where a test goes round more than
 * once, each sign-up also shows that the round before left nothing in its way. Players are mostly
 * looked up anew through Join, which gives the same lord for the same name, even after a restart.
 */
#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_AttackGloryDoor.h"
#include "protocol/C2F_BeginAttGloryDoor.h"
#include "protocol/C2F_CancelBattleground.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_QuitAttackGloryDoor.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Duel.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class QueuesTest : public ServerFixture
{
};

TEST_F(QueuesTest, WhoeverSignsUpMeetsWhoWaits)
{
    for (const auto& [name, level] : {std::pair("王安", 45), {"李平", 5}})
        Do([&, &lord = Join(name).Player()] { Enrich(lord, level); });
    const auto hero = [this](const char* name) { return Join(name).Player().Get<Heroes>().heroes[0].id; };
    // The second round fails if the arena or the duels still hold on to a hero from the first.
    for (int times = 0; times < 2; ++times)
    {
        for (const char* name : {"王安", "李平"})
            EXPECT_EQ(Join(name).Ask(C2F_ArenaApply{.id = hero(name)}).message, "");
        Skip(2);
        ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
        // 王安 signs up first and waits; 李平 comes second and so stands on side 1, though 40 levels
        // lie between the two.
        EXPECT_EQ(RunningBattles(server->realm)[0].armies[1].hero, hero("李平"));
        Skip(300);

        for (const char* name : {"王安", "李平"})
            EXPECT_EQ(Join(name).Ask(C2F_ChallengeApply{.id = hero(name)}).message, "");
        Skip(2);
        ASSERT_EQ(server->realm.Get<Duels>().running.size(), 1u);
        EXPECT_EQ(server->realm.Get<Duels>().running[0].sides[1].hero.id, hero("李平"));
        for (int second = 0; second < 120; ++second) Skip(1);
    }
}

TEST_F(QueuesTest, SeveralLordsOfLikeStrengthComeToTheArena)
{
    for (const int32_t level : {8, 20, 45})
    {
        const std::string name = "王" + std::to_string(level);
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, level); });
        // A copy, from which the hero is put back before each fight, so that neither wounds nor
        // state carry over from the last one.
        const ZModel::HeroData fit = lord.Get<Heroes>().heroes[0];
        std::set<int64_t> rivals;
        for (int32_t fight = 0; fight < 12; ++fight, Skip(300))
        {
            Do([&] { lord.Get<Heroes>().heroes[0] = fit; });
            ASSERT_EQ(Join(name).Ask(C2F_ArenaApply{.id = fit.id}).error, 0);
            Skip(9);
            // He signs up alone, so army 1 is whoever the server found for him in nine seconds.
            // Taking battle 0 for his relies on the former one being over after the 300 seconds
            // between fights.
            rivals.insert(RunningBattles(server->realm).at(0).armies.at(1).lord);
        }
        EXPECT_GE(rivals.size(), 2) << level;
    }
}

TEST_F(QueuesTest, ALostFileKeepsNoHeroInAContest)
{
    Do([&lord = Join().Player()] { Enrich(lord, 45); });
    const auto hero = [this]() -> const ZModel::HeroData& { return Join().Player().Get<Heroes>().heroes[0]; };
    const auto runs = [&] { return Join().Ask(C2F_AttackGloryDoor{.heroId = hero().id}).message; };
    const auto signsUp = [&] { return Join().Ask(C2F_ArenaApply{.id = hero().id}).message; };
    const auto duels = [&]
    {
        const std::string refusal = Join().Ask(C2F_ChallengeApply{.id = hero().id}).message;
        Skip(9);
        return refusal;
    };
    const auto fightsAtTheDoor = [&] { return runs() + Join().Ask(C2F_BeginAttGloryDoor{}).message; };
    const auto gathers = [&]
    {
        constexpr int32_t nest = 51;
        Join().Ask(C2F_MarchPreciseMove{
            .heroId = hero().id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
        Skip(1);
        return Join().Ask(C2F_MestBossCreateRoom{.x = nest}).message;
    };
    const std::string own = fmt::format("players/{}/", Join().Player().id);
    for (const auto& [file, begin] :
         std::vector<std::pair<std::string, std::function<std::string()>>>{{"world/Queues.json", signsUp},
                                                                           {"world/Duels.json", duels},
                                                                           {"world/NestRooms.json", gathers},
                                                                           {own + "GloryDoor.json", runs},
                                                                           {"world/Battles.json", fightsAtTheDoor}})
    {
        ASSERT_EQ(begin(), "") << file;
        // Without this, a contest that never took the hero would pass the last check for nothing.
        ASSERT_NE(HeroState{hero().state}, HeroState::InCityIdle);
        Stop();
        // remove gives false when there is no such file, so this also checks that the contest had
        // been saved there.
        ASSERT_TRUE(std::filesystem::remove(folder / file)) << file;
        Start();
        Join();
        Skip(600);
        EXPECT_EQ(HeroState{hero().state}, HeroState::InCityIdle) << file;
    }
    // The last round lost the battles but not GloryDoor.json; leaving the gate must still meet no
    // refusal.
    EXPECT_EQ(Join().Ask(C2F_QuitAttackGloryDoor{}).message, "");
}

TEST_F(QueuesTest, WhoComesAndGoesDoesntPutOffABattleground)
{
    Guest &lord = Join(), &idler = Join("李贺");
    for (Guest* each : {&lord, &idler}) Do([&] { Enrich(each->Player(), 20); });
    const auto signsUp = [](Guest& who)
    { return who.Ask(C2F_AddBattleground{.heroId = who.Player().Get<Heroes>().heroes[0].id}).message; };
    ASSERT_EQ(signsUp(lord), "");
    // The idler comes and goes at 0, 5 and 10 seconds. At 15 the battle must be running, so his
    // visits may not start the lord's wait anew.
    for (int32_t times = 0; times < 3; ++times, Skip(5))
        EXPECT_EQ(signsUp(idler) + idler.Ask(C2F_CancelBattleground{}).message, "");
    EXPECT_EQ(RunningBattles(server->realm).size(), 1);
}
} // namespace Server
