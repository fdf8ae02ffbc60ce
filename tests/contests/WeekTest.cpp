#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/R2C_ArenaRankingList.h"
#include "server/rules/contests/Rankings.h"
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
} // namespace Server
