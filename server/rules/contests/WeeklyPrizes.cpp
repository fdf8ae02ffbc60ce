#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/F2C_UnionRankingAwardList.h"
#include "protocol/UnionRankingData.h"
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
int32_t FeatsOf(Player& lord) { return std::max(lord.profile->exploit - lord.Get<WeeklyWins>().exploitBefore, 0); }

struct MiraclesTaken
{
    std::map<std::string, std::set<int32_t>> byUnion;
    std::map<int64_t, std::set<int32_t>> byLord; // for whichever union

    explicit MiraclesTaken(const Realm& realm)
    {
        for (const auto& [name, lords] : realm.Get<MiracleWar>().feats)
            for (const auto& [lord, miracles] : lords)
                for (const auto& [miracle, men] : miracles) byUnion[name].insert(miracle), byLord[lord].insert(miracle);
    }
};

int32_t PlaceFor(int32_t miracles)
{
    const auto all =
        std::ranges::count(City_TradeAsset::Instance().ProList, int32_t{kMiracle}, &City_TradeProperty::type);
    return static_cast<int32_t>(std::max<ptrdiff_t>(1 + all - miracles, 1)); // the table may have lost some since
}

/// Who has taken all miracles is first, and each that is missing costs a place. Nobody takes one from another: a lord
/// with many unions, or with many lords, would have them all.
std::vector<ZModel::UnionRankingData> UnionsOfTheWeek(Realm& realm)
{
    constexpr ptrdiff_t shown = 10; // and all who have won
    const MiraclesTaken taken(realm);
    const auto countOf = [&](const std::string& name)
    { return static_cast<int32_t>(ValueIn(taken.byUnion, name).size()); };
    std::vector<ZModel::UnionRankingData> all;
    for (const auto& [name, of] : realm.Get<Unions>().all)
    {
        const Player* leader = realm.FindInReach(of.Leader());
        ZModel::UnionRankingData entry{.name = name,
                                       .unionMasterName = leader ? leader->profile->userName : "",
                                       .lv = of.info.lv,
                                       .nation = of.info.nation,
                                       .miracleCount = countOf(name),
                                       .flagId = of.info.flagId,
                                       .yiangsiId = of.info.yiangsiId,
                                       .weiZhangId = of.info.weiZhangId,
                                       .qiGangId = of.info.qiGangId,
                                       .yuangSheGangId = of.info.yuangSheGangId};
        for (const auto& [id, office] : of.members)
            if (Player* member = realm.FindInReach(id)) entry.weekFeats += FeatsOf(*member);
        all.push_back(entry);
    }
    for (const auto& [name, miracles] : taken.byUnion) // also those that were dissolved since
        if (!name.empty() && !realm.Get<Unions>().all.contains(name))
            all.push_back({.name = name, .miracleCount = countOf(name)});
    // Not by merit, which has cheaper sources than a miracle.
    std::ranges::stable_sort(all, std::greater(), &ZModel::UnionRankingData::miracleCount);
    for (ZModel::UnionRankingData& entry : all) entry.index = PlaceFor(entry.miracleCount);
    const auto winners = std::ranges::count_if(all, [](const auto& entry) { return entry.miracleCount > 0; });
    all.resize(std::min(std::ssize(all), std::max(shown, winners)));
    return all;
}

void RankUnionsOfTheWeek(Player& player, const C2F_UnionRankingAwardList&, F2C_UnionRankingAwardList& reply)
{
    reply.unions = UnionsOfTheWeek(player.realm);
    reply.lastWinner = player.realm.Get<LastWeek>().unions;
}

/// What he has done elsewhere doesn't raise his new union.
void CountAnew(Player& member, const JoinedUnion&) { member.Get<WeeklyWins>().exploitBefore = member.profile->exploit; }

/// The last prize is that of all further places.
IdNum PrizeFor(int32_t place, const std::vector<IdNum>& prizes)
{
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
    if (won.prize.num > 0 && !lord.IsComputer())
        SendMail(lord, {.title = won.contest,
                        .content = Filled("上周排名第{0}名的奖励。第一名是{1}。", {won.place, won.best}),
                        .gifts = {won.prize}});
}

/// These give the name of who was first; none where nobody fought.
std::string PayWinners(Realm& realm, int32_t WeeklyWins::* wins, const char* contest, const std::vector<IdNum>& prizes)
{
    std::vector<ZModel::ArenaRankingData> winners = WinnersOfTheWeek(realm, wins);
    std::erase_if(winners, [](const auto& lord) { return lord.count == 0; });
    for (const auto& winner : winners)
        RaiseApart(*realm.Find(winner.uid),
                   PrizeWon{contest, winners[0].name, winner.index, PrizeFor(winner.index, prizes)});
    return winners.empty() ? "" : winners[0].name;
}

/// Each lord for his own: shared out, a prize would grow less by whoever else comes along.
std::string PayForMiracles(Realm& realm)
{
    const std::vector<IdNum> prizes{{kConch, 1000}, {kConch, 500}, {kConch, 400}, {kConch, 200}};
    const std::vector<ZModel::UnionRankingData> unions = UnionsOfTheWeek(realm);
    const std::string best = unions.empty() || unions[0].miracleCount == 0 ? "" : unions[0].name;
    for (const auto& [id, miracles] : MiraclesTaken(realm).byLord)
        if (Player* lord = realm.Find(id))
        {
            const int32_t place = PlaceFor(static_cast<int32_t>(miracles.size()));
            RaiseApart(*lord, PrizeWon{"奇迹争夺战", best, place, PrizeFor(place, prizes)});
        }
    return best;
}

/// The computer's lords fight each other, too: as a day begins, so that the week ends with the places that all have
/// seen.
void CountLordsWins(Realm& realm, const NewDay&)
{
    constexpr int32_t levelsForAWin = 5;
    for (Player* lord : realm.Players())
    {
        if (!lord->IsComputer()) continue;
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
    last.unions = PayForMiracles(realm);
    realm.Get<MiracleWar>() = {};
    FreeStrongholds(realm);
    for (Player* lord : realm.Players()) RaiseApart(*lord, WeekBegins{});
}

void BeginWeek(Player& lord, const WeekBegins&) { lord.Get<WeeklyWins>() = {.exploitBefore = lord.profile->exploit}; }

const Rules kWeekRules = {RankUnionsOfTheWeek, CountAnew, EndWeek, CountLordsWins, BeginWeek, SendPrize};
} // namespace
} // namespace Server
