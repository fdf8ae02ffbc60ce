#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_CancelBattleground.h"
#include "protocol/C2F_ChangeHuiZang.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_RemoveUnionMember.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/C2R_ChallengeRankingList.h"
#include "protocol/C2S_SLGMiracleBrackNation.h"
#include "protocol/F2C_AddBattleground.h"
#include "protocol/F2C_ApplyUnion.h"
#include "protocol/F2C_ApplyUnionMemberState.h"
#include "protocol/F2C_ArenaApply.h"
#include "protocol/F2C_CancelBattleground.h"
#include "protocol/F2C_ChangeHuiZang.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_DissolveUnion.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_RemoveUnionMember.h"
#include "protocol/F2C_SlgMailData.h"
#include "protocol/F2C_SlgMailDatas.h"
#include "protocol/F2C_UnionRankingAwardList.h"
#include "protocol/R2C_ArenaRankingList.h"
#include "protocol/R2C_ChallengeRankingList.h"
#include "protocol/S2C_SLGMiracleBrackNation.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/MiracleWar.h"
#include "server/rules/world/Strongholds.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class WeekTest : public ServerFixture
{
protected:
    /// Another as strong as he, who leads a union of his own, of his nation or of a hostile one.
    Guest& RivalOf(Guest& lord, bool isHostile)
    {
        Guest& rival = Join("李贺");
        Do(
            [&]
            {
                for (Guest* each : {&lord, &rival}) Enrich(each->Player(), 45);
                const int32_t nation = lord.Player().profile->nationId;
                rival.Player().profile->nationId = isHostile ? nation % 4 + 1 : nation;
                FoundUnion(rival.Player(), "青云会", "");
            });
        return rival;
    }

    /// Some of his heroes set out to take it. Gives what the server objects.
    static std::string Attack(Guest& lord, std::initializer_list<size_t> heroes = {0}, int32_t site = miracle)
    {
        std::string refusals;
        for (const size_t hero : heroes)
            refusals += lord.Ask(C2F_MarchPreciseMove{.heroId = lord.Player().Get<Heroes>().heroes.at(hero).id,
                                                      .type = static_cast<int32_t>(MarchType::MassAttackMiracle),
                                                      .cityId = site})
                            .message;
        return refusals;
    }
    static constexpr int32_t miracle = 1051;
};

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
    const int64_t letter = winner.Ask(C2F_SlgMailDatas{.index = 1}).datas.at(0).id;
    EXPECT_TRUE(winner.Ask(C2F_SlgMailData{.id = letter}).data->content.ends_with(winner.Player().profile->userName))
        << "it names the first";
    EXPECT_EQ(beginner.Ask(C2R_ArenaRankingList{}).lastWinner, winner.Player().profile->userName);
    EXPECT_NE(best().uid, winner.Player().id) << "the computer's lords have won since";
}

TEST_F(WeekTest, OfEqualsWhoHasWonAsOftenFirstIsBefore)
{
    Player &late = Join().Player(), &early = Join("李白").Player();
    Do(
        [&]
        {
            late.profile->lv = early.profile->lv = 20;
            late.Get<WeeklyWins>() = {.arena = 100, .arenaAt = Now()};
            early.Get<WeeklyWins>() = {.arena = 100, .arenaAt = Now() - 60, .duelsAt = Now()};
        });
    EXPECT_EQ(Join().Ask(C2R_ArenaRankingList{}).rankingDatas.at(0).uid, early.id);
}

TEST_F(WeekTest, OtherPlayersTakeNobodysPlace)
{
    const auto wins = [this](const char* name, int32_t often)
    {
        Do([&, &lord = Join(name).Player()]
           { lord.profile->lv = 20, lord.Get<WeeklyWins>() = {.arena = often, .duels = often}; });
    };
    const auto places = [&, this]
    {
        std::vector<int32_t> found;
        const auto note = [&](const auto& winners)
        { found.push_back(FindIn(winners, &ZModel::ArenaRankingData::uid, Join().Player().id)->index); };
        note(Join().Ask(C2R_ArenaRankingList{}).rankingDatas);
        note(Join().Ask(C2R_ChallengeRankingList{}).rankingDatas);
        return found;
    };
    Join();
    Skip(24 * 3600); // the world's own lords win each day
    wins("王安", 6);
    const std::vector<int32_t> before = places();
    EXPECT_GT(before[0], 1);
    for (const char* name : {"李白", "杜甫", "李贺"}) wins(name, 30);
    Do(
        [&]
        {
            for (Player* lord : server->realm.Players())
                for (int32_t fight = 0; lord->IsComputer() && fight < 5; ++fight)
                    CountVictory(*lord, WarState::Arena); // over somebody who wants to lose
        });
    EXPECT_EQ(places(), before) << "whoever makes up lords who lose to each other would have all prizes";
}

TEST_F(WeekTest, LordsOfLikeStrengthTakeTurnsInTheArena)
{
    for (const int32_t level : {8, 20, 45})
    {
        const std::string name = "王" + std::to_string(level);
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, level); });
        const ZModel::HeroData fit = lord.Get<Heroes>().heroes[0];
        std::vector<int64_t> rivals;
        for (int32_t fight = 0; fight < 9; ++fight, Skip(300))
        {
            Do([&] { lord.Get<Heroes>().heroes[0] = fit; });
            ASSERT_EQ(Join(name).Ask(C2F_ArenaApply{.id = fit.id}).error, 0);
            Skip(9);
            rivals.push_back(RunningBattles(server->realm).at(0).armies.at(1).lord);
        }
        for (const int64_t rival : rivals) EXPECT_LE(std::ranges::count(rivals, rival), 3) << level;
        EXPECT_EQ(std::ranges::adjacent_find(rivals), rivals.end()) << level;
    }
}

TEST_F(WeekTest, WhoComesAndGoesDoesntPutOffABattleground)
{
    Guest &lord = Join(), &idler = Join("李贺");
    Do([&] { Enrich(lord.Player(), 20), Enrich(idler.Player(), 20); });
    const auto signsUp = [](Guest& who)
    { return who.Ask(C2F_AddBattleground{.heroId = who.Player().Get<Heroes>().heroes[0].id}).message; };
    ASSERT_EQ(signsUp(lord), "");
    for (int32_t times = 0; times < 3; ++times, Skip(5))
        EXPECT_EQ(signsUp(idler) + idler.Ask(C2F_CancelBattleground{}).message, "");
    EXPECT_EQ(RunningBattles(server->realm).size(), 1);
}

TEST_F(WeekTest, WhoHasTakenAMiracleGetsHisPrizeByMailWhateverBecomesOfHisUnion)
{
    Guest &fighter = Join(), &idler = Join("李白"), &late = Join("杜甫"), &tardy = Join("李贺"), &exile = Join("屈原"),
          &outcast = Join("贾谊");
    for (Guest* lord : {&fighter, &idler, &late, &tardy, &exile, &outcast}) Do([&] { Enrich(lord->Player(), 45); });
    const auto joins = [&](Guest& lord)
    {
        lord.Ask(C2F_ApplyUnion{.name = "桃园"});
        return fighter.Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = lord.Player().id}).error == 0;
    };
    ASSERT_EQ(fighter.Ask(C2F_CreateUnion{.name = "桃园"}).error, 0);
    ASSERT_TRUE(joins(idler) && joins(tardy) && joins(exile) && joins(outcast));
    EXPECT_EQ(Attack(fighter, {0, 1, 2}) + Attack(exile, {0, 1, 2}) + Attack(outcast), "");
    Skip(1);
    ASSERT_EQ(fighter.Ask(C2F_RemoveUnionMember{.memId = outcast.Player().id}).error, 0);
    EXPECT_EQ(Attack(outcast, {1, 2}), "");
    Skip(602);
    EXPECT_EQ(Attack(tardy, {0, 1, 2}), "");
    Skip(300);
    Do(
        [&]
        {
            for (Guest* lord : {&idler, &late}) Grant(lord->Player(), kExploit, 1000);
        });
    ASSERT_TRUE(joins(late));
    Skip(4 * 24 * 60 * 60);
    ASSERT_EQ(fighter.Ask(C2F_RemoveUnionMember{.memId = exile.Player().id}).error, 0);
    EXPECT_EQ(fighter.Ask(C2F_DissolveUnion{}).message, "") << "or whoever was made its leader couldn't leave it";
    for (Guest* lord : {&fighter, &idler, &late, &tardy, &exile, &outcast}) lord->TakeNames();

    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(fighter.TakeNames().find("Mail"), std::string::npos) << "though he has beaten no lord";
    EXPECT_EQ(idler.TakeNames().find("Mail"), std::string::npos) << "he has earned his merit elsewhere";
    EXPECT_EQ(late.TakeNames().find("Mail"), std::string::npos);
    EXPECT_NE(tardy.TakeNames().find("Mail"), std::string::npos) << "the others fought without him, and he after them";
    EXPECT_NE(exile.TakeNames().find("Mail"), std::string::npos) << "he was sent away just before";
    EXPECT_NE(outcast.TakeNames().find("Mail"), std::string::npos) << "or even before the fight";
}

TEST_F(WeekTest, AUnionsPlaceGoesByItsOwnMiracles)
{
    Guest &lord = Join(), &rival = RivalOf(lord, true);
    Do([&] { FoundUnion(lord.Player(), "桃园", ""), rival.Player().Get<Heroes>().heroes.pop_back(); });
    EXPECT_EQ(Attack(rival, {0, 1}, 1052), "");
    Skip(602), Skip(300);
    EXPECT_EQ(Attack(lord, {0, 1, 2}), "");
    Skip(602), Skip(300);
    Do([&] { Grant(rival.Player(), kExploit, 10'000); });
    const auto unions = lord.Ask(C2F_UnionRankingAwardList{}).unions;
    for (const size_t row : {0, 1})
        EXPECT_EQ(std::pair(unions.at(row).index, unions.at(row).miracleCount), std::pair(4, 1));
}

TEST_F(WeekTest, AMiracleCountsForAllUnionsThatTakeItTogether)
{
    const auto sent = [this](const char* lord, const char* ofUnion, int32_t men)
    { return Sent{Join(lord).Player().id, ofUnion, men}; };
    const Sent most = sent("李贺", "青云会", 70'000), few = sent("王安", "桃园", 100);
    Do(
        [&]
        {
            for (const Sent& each : {most, few}) FoundUnion(*server->realm.Find(each.lord), each.unionName, "");
            NoteFight(server->realm, 1051, {most, few});
        });
    std::vector<std::string> names;
    for (const auto& one : Join().Ask(C2F_UnionRankingAwardList{}).unions)
        if (one.miracleCount > 0) names.push_back(one.name);
    EXPECT_EQ(names, (std::vector<std::string>{"桃园", "青云会"})) << "a friend with a crowd costs nobody his prize";
}

TEST_F(WeekTest, AnAccompliceWhoFallsToHisFriendBringsHimNoShare)
{
    Guest &lord = Join(), &accomplice = RivalOf(lord, true);
    Do([&] { FoundUnion(lord.Player(), "桃园", ""); });
    const auto shares = [&]
    { return ValueIn(std::as_const(server->realm).Get<MiracleWar>().feats, std::string("桃园")); };
    Attack(lord), Skip(602), Skip(300);
    const auto before = shares();
    ASSERT_EQ(before.size(), 1u);
    Do([&] { accomplice.Player().Get<Heroes>().heroes[0].soldierList = {{20001, 500, 1}}; });
    Attack(accomplice), Skip(602), Skip(300);
    EXPECT_LT(HeadsIn(accomplice.Player().Get<Heroes>().heroes[0].soldierList), 500);
    EXPECT_EQ(shares(), before);
}

TEST_F(WeekTest, AMiracleIsTakenByWhoseArmyCameNotByWhoDeclaredTheWarMeanwhile)
{
    Guest &lord = Join(), &rival = RivalOf(lord, false);
    Do([&] { FoundUnion(lord.Player(), "桃园", ""); });
    const auto marches = [&](Guest& who, size_t hero)
    {
        return who
            .Ask(C2F_HeroMoveTargetPos{.heroId = who.Player().Get<Heroes>().heroes[hero].id,
                                       .type = static_cast<int32_t>(MarchType::MassAttackMiracle),
                                       .cityId = miracle})
            .message;
    };
    for (const size_t hero : {0, 1, 2}) EXPECT_EQ(marches(lord, hero), "");
    EXPECT_EQ(rival.Ask(C2F_DeclareWarMiracle{.cityId = miracle}).message, "");
    EXPECT_EQ(marches(rival, 2), "");
    while (lord.Ask(C2F_MiracleInfo{.cityId = miracle}).nation == 0) Skip(600);
    const auto unions = lord.Ask(C2F_UnionRankingAwardList{}).unions;
    EXPECT_EQ(std::pair(unions.at(0).name, unions.at(0).miracleCount), std::pair(std::string("桃园"), 1));
    EXPECT_EQ(lord.Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "桃园");
    EXPECT_EQ(std::as_const(server->realm).Get<MiracleWar>().feats.at("桃园").size(), 1u)
        << "who went along with them has no share in what his own union may win";
}

TEST_F(WeekTest, WhoJoinsAUnionOnTheWayHasHisShareThoughItSendsHimAway)
{
    Guest &lord = Join(), &mate = Join("李贺");
    Do(
        [&]
        {
            Enrich(lord.Player(), 45), Enrich(mate.Player(), 45);
            mate.Player().profile->nationId = lord.Player().profile->nationId;
            FoundUnion(lord.Player(), "桃园", "");
        });
    EXPECT_EQ(Attack(lord) + Attack(mate), "");
    Skip(1);
    mate.Ask(C2F_ApplyUnion{.name = "桃园"});
    ASSERT_EQ(lord.Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = mate.Player().id}).message, "");
    ASSERT_EQ(lord.Ask(C2F_RemoveUnionMember{.memId = mate.Player().id}).message, "");
    Skip(602), Skip(300);
    EXPECT_EQ(std::as_const(server->realm).Get<MiracleWar>().feats.at("桃园").size(), 2u);
}

TEST_F(WeekTest, AUnionTakesMiraclesForOneNationAndAllWhoTookOneShare)
{
    Guest &lord = Join(), &mate = Join("李贺");
    Do(
        [&]
        {
            Enrich(lord.Player(), 45), Enrich(mate.Player(), 45), FoundUnion(lord.Player(), "桃园", "");
            mate.Player().profile->nationId = lord.Player().profile->nationId % 4 + 1;
            StrongholdOf(server->realm, miracle).sentFor[mate.Player().Get<Heroes>().heroes[0].id] = "";
        });
    mate.Ask(C2F_ApplyUnion{.name = "桃园"});
    ASSERT_EQ(lord.Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = mate.Player().id}).message, "");
    EXPECT_EQ(StrongholdOf(server->realm, miracle).sentFor.begin()->second, "")
        << "who is on his way there comes for his own nation";
    EXPECT_NE(lord.Ask(C2F_ChangeHuiZang{.uid = mate.Player().id}).error, 0);
    Do([&] { UnionOf(mate.Player()).members.at(mate.Player().id) = static_cast<int32_t>(UnionOfficer::Elite); });
    EXPECT_NE(Attack(mate), "") << "he is of another nation than its leader";
    for (Guest* each : {&lord, &mate})
    {
        if (each == &mate)
            Do(
                [&]
                {
                    auto& offices = UnionOf(mate.Player()).members;
                    std::swap(offices.at(lord.Player().id), offices.at(mate.Player().id));
                });
        EXPECT_EQ(Attack(*each, {0, 1, 2}), "");
        if (each == &mate) EXPECT_EQ(mate.Ask(C2F_DissolveUnion{}).message, ""); // which takes its name off the miracle
        Skip(602), Skip(300);
        for (const auto& hero : each->Player().Get<Heroes>().heroes)
            each->Ask(C2S_SLGMiracleBrackNation{.heroId = hero.id, .cityId = miracle});
    }
    EXPECT_EQ(std::as_const(server->realm).Get<MiracleWar>().feats.at("桃园").size(), 2u);
}

TEST_F(WeekTest, WhoHasHelpedAnotherUnionStillWinsWithHisOwn)
{
    Player &lord = Join().Player(), &mate = Join("李贺").Player();
    Do(
        [&]
        {
            for (Player* each : {&lord, &mate}) Enrich(*each, 45);
            FoundUnion(lord, "桃园", ""), FoundUnion(mate, "青云会", "");
            NoteFight(server->realm, 1051, {{lord.id, "桃园", 1000}, {mate.id, "桃园", 4000}});
            NoteFight(server->realm, 1052, {{lord.id, "桃园", 1000}});
            NoteFight(server->realm, 1053, {{mate.id, "青云会", 2000}});
            NoteFight(server->realm, 1054, {{mate.id, "离骚", 4000}}); // he has dissolved it since
        });
    Skip(7 * 24 * 60 * 60);
    const auto gift = [this](const char* lord)
    {
        for (const auto& mail : Join(lord).Ask(C2F_SlgMailDatas{.index = 1}).datas)
            if (mail.zhiTi == "奇迹争夺战") return Join(lord).Ask(C2F_SlgMailData{.id = mail.id}).data->items.at(0).num;
        return 0;
    };
    EXPECT_EQ(std::pair(gift("王安"), gift("李贺")), std::pair(400, 500)) << "for two miracles, and for three";
}

TEST_F(WeekTest, WhoDissolvesHisUnionBeforeTheFightKeepsNobodysShare)
{
    Guest &leader = Join(), &member = Join("李贺");
    Do(
        [&]
        {
            for (Guest* lord : {&leader, &member}) Enrich(lord->Player(), 45);
            Admit(FoundUnion(leader.Player(), "桃园", ""), member.Player());
        });
    EXPECT_EQ(Attack(leader) + Attack(member), "");
    Skip(1);
    ASSERT_EQ(leader.Ask(C2F_DissolveUnion{}).message, "");
    ASSERT_EQ(leader.Ask(C2F_CreateUnion{.name = "青云会"}).message, "");
    Skip(602), Skip(300);
    EXPECT_EQ(leader.Ask(C2F_UnionRankingAwardList{}).unions.at(0).name, "桃园") << "for which they came";
    EXPECT_EQ(leader.Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "") << "it is there no more";
    member.TakeNames();
    Skip(7 * 24 * 60 * 60);
    EXPECT_NE(member.TakeNames().find("Mail"), std::string::npos);
}
} // namespace Server
