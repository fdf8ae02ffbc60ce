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
    Guest &winner = Join(), &idler = Join("李白");
    Do([&] { winner.Player().Get<WeeklyWins>().arena = 3; });
    EXPECT_EQ(idler.Ask(C2R_ArenaRankingList{}).rankingDatas.at(0).uid, winner.Player().id);
    winner.TakeNames();
    idler.TakeNames();

    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(winner.TakeNames().find("Mail"), std::string::npos);
    EXPECT_EQ(idler.TakeNames().find("Mail"), std::string::npos);
    EXPECT_EQ(idler.Ask(C2R_ArenaRankingList{}).rankingDatas.at(0).count, 0);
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
