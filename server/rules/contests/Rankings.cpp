#include "server/rules/contests/Rankings.h"

#include "protocol/ArenaRankingData.h"
#include "protocol/C2F_HeroRankingDatas.h"
#include "protocol/C2R_ArenaRankingList.h"
#include "protocol/C2R_ChallengeRankingList.h"
#include "protocol/C2R_RankingList.h"
#include "protocol/F2C_HeroRankingDatas.h"
#include "protocol/HeroData.h"
#include "protocol/HeroRankingData.h"
#include "protocol/R2C_ArenaRankingList.h"
#include "protocol/R2C_ChallengeRankingList.h"
#include "protocol/R2C_RankingList.h"
#include "protocol/RankingData.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Mercy.h"

// Rankings are made of all lords whenever they are asked for.
namespace Server
{
namespace
{
constexpr int64_t rowsOnAPage = 50;
constexpr int32_t leastLevelForPrizes = 20; // for one victory, a beginner would get what four levels cost

/// Sorts them, the best first, and gives each his place.
template <class Entry>
void Rank(std::vector<Entry>& entries, auto merit, int32_t Entry::* place)
{
    std::ranges::stable_sort(entries, std::greater(), merit);
    for (int32_t next = 1; Entry & entry : entries) entry.*place = next++;
}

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
        if (who.userName.empty()) continue;
        ZModel::RankingData& entry = all.emplace_back(LordAs<ZModel::RankingData>(*lord));
        entry.gold = who.gold;
        entry.crystal = who.exploit; // the client reads his military rank from it
        entry.reputation = who.reputation;
        entry.union_ = who.unionName;
        entry.x = who.x;
        entry.y = who.y;
    }
    Rank(all, &ZModel::RankingData::gold, &ZModel::RankingData::index);
    reply = {.rankingDatas = PageOfRanking(all, request.state), .state = request.state};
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

bool CompetesForPrizes(const Player& lord) { return lord.profile->lv >= leastLevelForPrizes && !HasJustCome(lord); }

void CountVictory(Player& winner, WarState contest)
{
    if (winner.IsComputer()) return;
    WeeklyWins& week = winner.Get<WeeklyWins>();
    const bool isDuel = contest == WarState::Challenge;
    ++(isDuel ? week.duels : week.arena);
    (isDuel ? week.duelsAt : week.arenaAt) = Now();
}

std::vector<ZModel::ArenaRankingData> WinnersOfTheWeek(Realm& realm, int32_t WeeklyWins::* wins)
{
    constexpr int32_t rewarded = 30;
    const auto time = wins == &WeeklyWins::arena ? &WeeklyWins::arenaAt : &WeeklyWins::duelsAt;
    const auto merit = [&](const Player* lord)
    { return std::pair(lord->Get<WeeklyWins>().*wins, -(lord->Get<WeeklyWins>().*time)); };
    std::vector<Player*> lords = realm.Players();
    std::ranges::stable_sort(lords, std::greater(), merit);
    std::vector<ZModel::ArenaRankingData> winners;
    for (int32_t place = 1; const Player* lord : lords)
    {
        const int32_t count = lord->Get<WeeklyWins>().*wins;
        if (place > rewarded || lord->profile->lv < leastLevelForPrizes || (count == 0 && !lord->IsComputer()))
            continue;
        ZModel::ArenaRankingData& winner = winners.emplace_back(LordAs<ZModel::ArenaRankingData>(*lord));
        winner.count = count;
        winner.index = place;
        place += lord->IsComputer();
    }
    return winners;
}
} // namespace Server
