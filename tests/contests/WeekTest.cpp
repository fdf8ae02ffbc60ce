#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/R2C_ArenaRankingList.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/world/Map.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
using WeekTest = ServerFixture;

TEST_F(WeekTest, TheWinnerGetsHisPrizeByMailAndTheRankingBeginsAnew)
{
    Guest &winner = Join(), &beginner = Join("李白");
    Do(
        [&]
        {
            winner.Player().profile->lv = 20;
            winner.Player().Get<WeeklyWins>().arena = 100;
            beginner.Player().Get<WeeklyWins>().arena = 200;
        });
    const auto best = [&] { return beginner.Ask(C2R_ArenaRankingList{}).rankingDatas.at(0); };
    EXPECT_EQ(best().uid, winner.Player().id);
    winner.TakeNames();
    beginner.TakeNames();

    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(winner.TakeNames().find("Mail"), std::string::npos);
    EXPECT_EQ(beginner.TakeNames().find("Mail"), std::string::npos);
    EXPECT_NE(best().uid, winner.Player().id) << "the computer's lords have won since";
}

TEST_F(WeekTest, MembersOfAUnionThatFoughtForMiraclesShareItsPrizeByMail)
{
    Guest &fighter = Join(), &idler = Join("李白");
    Do(
        [&]
        {
            for (Guest* lord : {&fighter, &idler}) Enrich(lord->Player(), 20);
            server->realm.Get<MiracleWar>().taken["桃园"] = 1;
        });
    ASSERT_EQ(fighter.Ask(C2F_CreateUnion{.name = "桃园"}).error, 0);
    ASSERT_EQ(idler.Ask(C2F_CreateUnion{.name = "梅园"}).error, 0);
    fighter.TakeNames();
    idler.TakeNames();

    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(fighter.TakeNames().find("Mail"), std::string::npos);
    EXPECT_EQ(idler.TakeNames().find("Mail"), std::string::npos);
}
} // namespace Server
