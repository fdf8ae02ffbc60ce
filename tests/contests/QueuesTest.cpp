#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_ChallengeApply.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Duel.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"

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
    for (int times = 0; times < 2; ++times)
    {
        for (const char* name : {"王安", "李平"})
            EXPECT_EQ(Join(name).Ask(C2F_ArenaApply{.id = hero(name)}).message, "");
        Skip(2);
        ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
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
} // namespace Server
