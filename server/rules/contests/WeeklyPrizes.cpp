/*
 * Ranks unions, counts what lords do in fights for miracles, and closes the week. During the week
 * CountFeats and CountLordsWins add to WeeklyWins. When a Monday begins, EndWeek pays lords and
 * unions from those counters, stores the names of the first in LastWeek, frees the strongholds and
 * raises WeekBegins, upon which BeginWeek resets the counters. Payment has to come before these
 * last two steps, because the rankings read both the counters and the held sites.
 */
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/UnionRankingData.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Strongholds.h"
#include "world/MarchType.h"

#include <chrono>

// The week's ranking of unions, and the prizes that all three rankings send by mail on Monday.
namespace Server
{
namespace
{
// Exploit gained since the week began: 1500 now against 1200 before gives 300. If it has fallen
// below the old value, the result is 0 and not a negative merit.
int32_t FeatsOf(Player& lord) { return std::max(lord.profile->exploit - lord.Get<WeeklyWins>().exploitBefore, 0); }

/// By the miracles that they hold, which begin each week as nobody's, then by their members' merit.
std::vector<ZModel::UnionRankingData> UnionsOfTheWeek(Realm& realm)
{
    constexpr size_t rewarded = 10;
    std::map<std::string, int32_t> held;
    // A miracle adds 1 to its holder's count, and other sites add 0.
    for (const auto& [site, hold] : SitesOf(realm)) held[hold.holder] += site.type == kMiracle;
    std::vector<ZModel::UnionRankingData> all;
    for (const auto& [name, of] : realm.Get<Unions>().all)
    {
        const Player* leader = realm.FindInReach(of.Leader());
        ZModel::UnionRankingData entry{.name = name,
                                       .unionMasterName = leader ? leader->profile->userName : "",
                                       .lv = of.info.lv,
                                       .nation = of.info.nation,
                                       .miracleCount = ValueIn(held, name),
                                       .flagId = of.info.flagId,
                                       .yiangsiId = of.info.yiangsiId,
                                       .weiZhangId = of.info.weiZhangId,
                                       .qiGangId = of.info.qiGangId,
                                       .yuangSheGangId = of.info.yuangSheGangId};
        // Members whom FindInReach does not yield add nothing to the union's merit.
        for (const auto& [id, office] : of.members)
            if (Player* member = realm.FindInReach(id)) entry.weekFeats += FeatsOf(*member);
        all.push_back(entry);
    }
    // Pairs compare by their first part, so 2 miracles with 10 feats stand before 1 miracle with
    // 9000.
    const auto merit = [](const auto& entry) { return std::pair(entry.miracleCount, entry.weekFeats); };
    Rank(all, merit, &ZModel::UnionRankingData::index);
    all.resize(std::min(all.size(), rewarded));
    return all;
}

void RankUnionsOfTheWeek(Player& player, const C2F_UnionRankingAwardList&, F2C_UnionRankingAwardList& reply)
{
    reply.unions = UnionsOfTheWeek(player.realm);
    reply.lastWinner = player.realm.Get<LastWeek>().unions;
}

/// The guards of a miracle count as well as the lords who hold it.
void CountFeats(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::AttackMiracle || SiteRow(end.battle.monId).type != kMiracle) return;
    // Tallies and armies share their index. An army whose lord is not found is passed over.
    for (size_t army = 0; army < end.tallies.size(); ++army)
        if (Player* lord = realm.Find(end.battle.armies[army].lord))
            lord->Get<WeeklyWins>().miracles += end.tallies[army].kills;
}

/// The last prize is that of all further places.
IdNum PrizeFor(int32_t place, const std::vector<IdNum>& prizes)
{
    // Places count from 1, and the list must not be empty. With eleven prizes place 3 takes index
    // 2, while place 20 is cut to 11 and takes index 10, the last.
    return prizes[std::min<size_t>(place, prizes.size()) - 1];
}

struct PrizeWon
{
    const char* contest;
    std::string best; // who was first
    int32_t place;
    IdNum prize;
};
void SendPrize(Player& lord, const PrizeWon& won)
{
    // The computer's lords keep their places in the ranking but get no mail, and a share rounded
    // down to 0 sends none either.
    if (won.prize.num > 0 && !lord.IsComputer())
        SendMail(lord, {.title = won.contest,
                        .content = Filled("上周排名第{0}名的奖励。第一名是{1}。", {won.place, won.best}),
                        .gifts = {won.prize}});
}

/// These give the name of who was first; none where nobody fought.
std::string PayWinners(Realm& realm, int32_t WeeklyWins::* wins, const char* contest, const std::vector<IdNum>& prizes)
{
    std::vector<ZModel::ArenaRankingData> winners = WinnersOfTheWeek(realm, wins);
    // The list is sorted, so those without a win stand at its end and the places of the others
    // stay without gaps.
    std::erase_if(winners, [](const auto& lord) { return lord.count == 0; });
    for (const auto& winner : winners)
        RaiseApart(*realm.Find(winner.uid),
                   PrizeWon{contest, winners[0].name, winner.index, PrizeFor(winner.index, prizes)});
    return winners.empty() ? "" : winners[0].name;
}

/// Members share their union's prize by what they have done for it in fights for miracles.
std::string PayUnions(Realm& realm)
{
    const std::vector<ZModel::UnionRankingData> unions = UnionsOfTheWeek(realm);
    bool hasPaid = false;
    for (const auto& winner : unions)
    {
        const IdNum prize =
            PrizeFor(winner.index, {{kConch, 1000}, {kConch, 500}, {kConch, 400}, {kConch, 200}, {kConch, 100}});
        // Weights for the shares: the kills in this week's fights for miracles, not the feats that
        // order the ranking.
        std::map<Player*, int64_t> feats;
        int64_t all = 0;
        for (const auto& [id, office] : realm.Get<Unions>().all.at(winner.name).members)
            if (Player* member = realm.FindInReach(id)) all += feats[member] = member->Get<WeeklyWins>().miracles;
        // Nobody in reach has a kill, but the union holds a miracle: each of these members weighs
        // 1, so the shares are equal.
        if (all == 0 && winner.miracleCount > 0) // others have fought for it
            for (auto& [member, own] : feats) all += own = 1;
        hasPaid |= all > 0;
        // Shares are rounded down, and own has 64 bits, so the product is not cut to 32. Of a
        // prize of 1000, 30 kills out of 40 bring 750 and 10 bring 250; three equal members get
        // 333 each.
        for (const auto& [member, own] : feats)
            if (own > 0)
                RaiseApart(*member, PrizeWon{"奇迹争夺战",
                                             unions[0].name,
                                             winner.index,
                                             {prize.id, static_cast<int32_t>(prize.num * own / all)}});
    }
    // An empty ranking leaves hasPaid false, so unions[0] is not touched then.
    return hasPaid ? unions[0].name : "";
}

/// The computer's lords fight each other, too: as a day begins, so that the week ends with the places that all have
/// seen.
void CountLordsWins(Realm& realm, const NewDay&)
{
    constexpr int32_t levelsForAWin = 5;
    for (Player* lord : realm.Players())
    {
        if (!lord->IsComputer()) continue;
        // Whole steps of five levels: level 23 gives 4 wins a day in both contests.
        const int32_t won = lord->profile->lv / levelsForAWin;
        lord->Get<WeeklyWins>().arena += won;
        lord->Get<WeeklyWins>().duels += won;
    }
}

struct WeekBegins
{
};
void EndWeek(Realm& realm, const NewDay&)
{
    using namespace std::chrono;
    if (weekday(sys_days(days(DayOf(Now())))) != Monday) return;
    LastWeek& last = realm.Get<LastWeek>(); // the rankings begin anew, but still name the first
    last.arena = PayWinners(realm, &WeeklyWins::arena, "竞技场生死战",
                            {{kCoupon, 5000},
                             {kCoupon, 4000},
                             {kCoupon, 3000},
                             {kCoupon, 2500},
                             {kCoupon, 2100},
                             {kCoupon, 1800},
                             {kCoupon, 1500},
                             {kCoupon, 1300},
                             {kCoupon, 1000},
                             {kCoupon, 800},
                             {kCoupon, 500}});
    last.duels = PayWinners(realm, &WeeklyWins::duels, "单挑决胜负",
                            {{kCrystal, 20000},
                             {kCrystal, 15000},
                             {kCrystal, 10000},
                             {kCrystal, 8000},
                             {kCoupon, 6000},
                             {kCoupon, 5000},
                             {kCoupon, 4500},
                             {kCrystal, 4000},
                             {kCrystal, 3500},
                             {kCrystal, 3000},
                             {kCrystal, 2000}});
    last.unions = PayUnions(realm);
    FreeStrongholds(realm);
    for (Player* lord : realm.Players()) RaiseApart(*lord, WeekBegins{});
}

// Sets the win and miracle counters to 0 and notes the current exploit, from which FeatsOf
// measures the new week.
void BeginWeek(Player& lord, const WeekBegins&) { lord.Get<WeeklyWins>() = {.exploitBefore = lord.profile->exploit}; }

const Rules kWeekRules = {RankUnionsOfTheWeek, CountFeats, EndWeek, CountLordsWins, BeginWeek, SendPrize};
} // namespace
} // namespace Server
