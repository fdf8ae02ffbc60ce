#pragma once

#include "protocol/ArenaRankingData.h"
#include "server/Rules.h"

namespace Server
{
/// What a lord has won this week.
struct WeeklyWins
{
    int32_t arena = 0, duels = 0;
    int32_t miracles = 0;      // foes, heroes and troops, whom he has beaten in fights for them
    int32_t exploitBefore = 0; // what he had when it began

    MEMBERS(arena, duels, miracles, exploitBefore)
};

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
