#pragma once

#include "protocol/ArenaRankingData.h"
#include "server/Rules.h"

namespace Server
{
/// What a lord has won this week.
struct WeeklyWins
{
    int32_t arena = 0, duels = 0;
    int32_t exploitBefore = 0;                         // what he had when it began
    std::vector<int64_t> beatenInArena, beatenInDuels; // people, today

    MEMBERS(arena, duels, exploitBefore, beatenInArena, beatenInDuels)
};
/// Beginners and who has just come don't.
bool CompetesForPrizes(const Player& lord);
/// Over people only where they compete, too; over each of them one victory a day.
/// Or whoever makes up lords who lose would win all prizes. False where the winner competes and it doesn't count: then
/// it takes none of his day's fights, and brings nothing. Or who follows him into the queue would cost him them all.
bool CountVictory(Player& winner, const Player& loser, WarState contest);
inline constexpr const char* kUncounted = "这一胜不计入排名，所以不占今天的次数，也没有奖励。";

/// Who was first in each contest; empty where nobody fought.
struct LastWeek
{
    std::string arena, duels, unions;

    MEMBERS(arena, duels, unions)
};

/// Sorts them, the best first, and gives each his place.
template <class Entry>
void Rank(std::vector<Entry>& entries, auto merit, int32_t Entry::* place)
{
    std::ranges::stable_sort(entries, std::greater(), merit);
    for (int32_t next = 1; Entry & entry : entries) entry.*place = next++;
}

/// The best thirty.
std::vector<ZModel::ArenaRankingData> WinnersOfTheWeek(Realm& realm, int32_t WeeklyWins::* wins);
} // namespace Server
