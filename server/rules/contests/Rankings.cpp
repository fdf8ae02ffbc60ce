/*
 * Answers the requests for the rankings of lords, heroes, arena fights and duels. A handler
 * collects entries from the realm's players, has Rank sort them and number them from 1, and then
 * cuts out what the client gets. The two weekly contests share WinnersOfTheWeek, which also serves
 * for paying the prizes, so the list shown and the list paid follow one order.
 */
#include "server/rules/contests/Rankings.h"

#include "protocol/ArenaRankingData.h"
#include "protocol/C2F_HeroRankingDatas.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/C2R_ChallengeRankingList.h"
#include "protocol/C2R_RankingList.h"
#include "protocol/HeroData.h"
#include "protocol/HeroRankingData.h"
#include "protocol/RankingData.h"
#include "server/rules/heroes/Heroes.h"

// Rankings are made of all lords whenever they are asked for.
namespace Server
{
namespace
{
constexpr int64_t rowsOnAPage = 50;

// Pages count from 0, and the product is taken in 64 bits before it is clamped. With 120 entries
// page 2 gives rows 100 to 119, page 3 clamps to the end and gives an empty list, and a negative
// page gives the first one.
template <class Entry>
std::vector<Entry> PageOfRanking(const std::vector<Entry>& all, int32_t page)
{
    const int64_t first = std::clamp<int64_t>(page * rowsOnAPage, 0, std::ssize(all));
    return {all.begin() + first, all.begin() + std::min<int64_t>(first + rowsOnAPage, std::ssize(all))};
}

template <class Entry>
Entry LordAs(const Player& lord)
{
    const Profile& who = *lord.profile;
    return {.uid = lord.id,
            .lv = who.lv,
            .name = who.userName,
            .headIcon = who.head,
            .nation = who.nationId,
            .eraId = who.eraId};
}

void RankLords(Player& player, const C2R_RankingList& request, R2C_RankingList& reply)
{
    std::vector<ZModel::RankingData> all;
    for (const Player* lord : player.realm.Players())
    {
        const Profile& who = *lord->profile;
        // A lord without a name is left out before places are given, so he leaves no gap in the
        // numbering.
        if (who.userName.empty()) continue;
        ZModel::RankingData& entry = all.emplace_back(LordAs<ZModel::RankingData>(*lord));
        entry.gold = who.gold;
        entry.crystal = who.exploit; // the client reads his military rank from it
        entry.reputation = who.reputation;
        entry.union_ = who.unionName;
        entry.x = who.x;
        entry.y = who.y;
    }
    // Ranking comes before paging, so the index is the place in the whole list and not the place
    // on the page.
    Rank(all, &ZModel::RankingData::gold, &ZModel::RankingData::index);
    reply = {.rankingDatas = PageOfRanking(all, request.state), .state = request.state};
    // Searched in the full list, so a lord gets his own row even when it lies on another page.
    if (const auto* own = FindIn(all, &ZModel::RankingData::uid, player.id)) reply.data = *own;
}

void RankHeroes(Player& player, const C2F_HeroRankingDatas& request, F2C_HeroRankingDatas& reply)
{
    std::vector<ZModel::HeroRankingData> all;
    for (Player* lord : player.realm.Players())
        for (const ZModel::HeroData& hero : std::as_const(*lord).Get<Heroes>().heroes)
            all.push_back({.name = hero.name,
                           .userName = lord->profile->userName,
                           .score = hero.score,
                           .level = hero.lv,
                           .uid = lord->id,
                           .heroId = hero.id,
                           .proId = hero.proId,
                           .quality = hero.quality});
    // The score decides and the level breaks ties: 900 at level 40 stands before 900 at level 35.
    Rank(all, [](const auto& entry) { return std::pair{entry.score, entry.level}; }, &ZModel::HeroRankingData::ranking);
    reply = {.datas = PageOfRanking(all, request.state), .state = request.state};
}

void RankArena(Player& player, const C2R_ArenaRankingList&, R2C_ArenaRankingList& reply)
{
    reply.rankingDatas = WinnersOfTheWeek(player.realm, &WeeklyWins::arena);
    reply.lastWinner = player.realm.Get<LastWeek>().arena;
}

void RankDuels(Player& player, const C2R_ChallengeRankingList&, R2C_ChallengeRankingList& reply)
{
    reply.rankingDatas = WinnersOfTheWeek(player.realm, &WeeklyWins::duels);
    reply.lastWinner = player.realm.Get<LastWeek>().duels;
}

const Rules kRankingRules = {RankLords, RankHeroes, RankArena, RankDuels};
} // namespace

std::vector<ZModel::ArenaRankingData> WinnersOfTheWeek(Realm& realm, int32_t WeeklyWins::* wins)
{
    constexpr size_t rewarded = 30;
    std::vector<ZModel::ArenaRankingData> all;
    for (Player* lord : realm.Players())
        if (!lord->profile->userName.empty())
            all.emplace_back(LordAs<ZModel::ArenaRankingData>(*lord)).count = lord->Get<WeeklyWins>().*wins;
    Rank(all, &ZModel::ArenaRankingData::count, &ZModel::ArenaRankingData::index);
    // Lords with no wins are in the list too when fewer than thirty have won; min keeps resize
    // from adding blank entries.
    all.resize(std::min(all.size(), rewarded));
    return all;
}
} // namespace Server
