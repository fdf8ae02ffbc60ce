/*
 * Checks what a week's end brings: prizes by mail, a ranking that begins anew, and the order and
 * shares of the unions. The tests write wins, merit and strongholds straight into the realm within
 * Do, and read the outcome through Ask. A skip of exactly seven days passes one week's end
 * whatever day it starts on, so each is worth one round of prizes.
 */
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Strongholds.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
class WeekTest : public ServerFixture
{
};

TEST_F(WeekTest, TheWinnerGetsHisPrizeByMailAndTheRankingBeginsAnew)
{
    Guest &winner = Join(), &second = Join("李白"), &idler = Join("杜甫");
    Do([&] { winner.Player().Get<WeeklyWins>().arena = 200; });
    Do([&] { second.Player().Get<WeeklyWins>().arena = 100; });
    const auto best = [&] { return idler.Ask(C2R_ArenaRankingList{}).rankingDatas.at(0); };
    EXPECT_EQ(best().uid, winner.Player().id);
    // Empties what each has been told so far, so that a Mail found below came during the week.
    for (Guest* lord : {&winner, &second, &idler}) lord->TakeNames();

    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(winner.TakeNames().find("Mail"), std::string::npos);
    EXPECT_EQ(idler.TakeNames().find("Mail"), std::string::npos);
    const int64_t letter = second.Ask(C2F_SlgMailDatas{.index = 1}).datas.at(0).id;
    const auto mail = second.Ask(C2F_SlgMailData{.id = letter}).data;
    EXPECT_TRUE(mail->content.ends_with(winner.Player().profile->userName)) << "it names the first";
    EXPECT_EQ(mail->items.at(0).num, 4000);
    EXPECT_EQ(idler.Ask(C2R_ArenaRankingList{}).lastWinner, winner.Player().profile->userName);
    EXPECT_NE(best().uid, winner.Player().id) << "the computer's lords have won since";
}

TEST_F(WeekTest, UnionsAreRankedByMiraclesThenByMerit)
{
    const std::vector<std::tuple<const char*, int32_t, int32_t>> unions{
        {"王安", 1, 10}, {"李白", 1, 500}, {"杜甫", 2, 0}, {"李贺", 0, 9000}}; // leader, miracles, merit
    // The lambda raises site by reference, so it runs on from union to union: 王安 gets 1051, 李白
    // 1052, 杜甫 1053 and 1054. For 李贺 most equals site from the start, and he gets none.
    for (int32_t site = 1051; const auto& [leader, miracles, merit] : unions)
        Do(
            [&, &lord = Join(leader).Player(), most = site + miracles, gained = merit]
            {
                FoundUnion(lord, lord.profile->userName, "");
                Grant(lord, kExploit, gained);
                while (site < most) StrongholdOf(server->realm, site++).holder = lord.profile->userName;
            });
    std::vector<std::string> names;
    for (const auto& one : Join().Ask(C2F_UnionRankingAwardList{}).unions)
    {
        names.push_back(one.name);
        EXPECT_EQ(one.index, std::ssize(names));
    }
    names.resize(4);
    EXPECT_EQ(names, (std::vector<std::string>{"杜甫", "李白", "王安", "李贺"}));
}

TEST_F(WeekTest, MembersShareTheirUnionsPrizeByTheFoesWhomTheyBeatAtMiracles)
{
    // The union's 1000 shells are parted by foes beaten: 30 of 40 make 750, 10 of 40 make 250, and
    // none makes nothing.
    const std::vector<std::tuple<const char*, int32_t, int32_t>> members{
        {"王安", 30, 750}, {"李白", 10, 250}, {"杜甫", 0, 0}}; // foes, shells
    Player& leader = Join().Player();
    Do([&] { FoundUnion(leader, "桃园", ""); });
    Do([&] { StrongholdOf(server->realm, 1051).holder = "桃园"; });
    for (const auto& [name, foes, shells] : members)
        Do(
            [&, &lord = Join(name).Player(), beaten = foes]
            {
                // The first member is the same player as Join() without a name; he founded the
                // union and needs no admission.
                if (&lord != &leader) Admit(UnionOf(leader), lord);
                lord.Get<WeeklyWins>().miracles = beaten;
                Grant(lord, kExploit, 100);
            });
    // Adds up the prizes of all weeks so far, which is why the sums expected below grow.
    const auto prizesOf = [this](const char* name)
    {
        int32_t won = 0;
        for (const auto& mail : Join(name).Ask(C2F_SlgMailDatas{.index = 1}).datas)
            if (mail.zhiTi == "奇迹争夺战") won += Join(name).Ask(C2F_SlgMailData{.id = mail.id}).data->items.at(0).num;
        return won;
    };
    Skip(7 * 24 * 60 * 60);
    for (const auto& [name, foes, shells] : members) EXPECT_EQ(prizesOf(name), shells) << name;

    // Nobody's wins are set for this week, so the 1000 shells go in three equal shares, rounded
    // down to 333.
    Do([&] { StrongholdOf(server->realm, 1051).holder = "桃园"; });
    Skip(7 * 24 * 60 * 60);
    for (const auto& [name, foes, shells] : members)
        EXPECT_EQ(prizesOf(name), shells + 333) << name << ": where none of them has beaten anybody, all have as much";

    // This time the union is given no site. One foe, beaten by him alone, makes his share the
    // whole 1000.
    Do([&] { leader.Get<WeeklyWins>().miracles = 1; });
    Do([&] { Grant(leader, kExploit, 1); });
    Skip(7 * 24 * 60 * 60);
    EXPECT_EQ(prizesOf("王安"), 750 + 333 + 1000) << "his union is ranked for what it did, though it holds none";
}
} // namespace Server
