#pragma once

#include "protocol/ArenaRankingData.h"
#include "server/Rules.h"

namespace Server
{
/// What a lord has won this week.
struct WeeklyWins
{
    int32_t arena = 0, duels = 0;
    int32_t exploitBefore = 0;        // what he had when it began
    int64_t arenaAt = 0, duelsAt = 0; // when he has last won there

    MEMBERS(arena, duels, exploitBefore, arenaAt, duelsAt)
};
/// Beginners and who has just come don't.
bool CompetesForPrizes(const Player& lord);
/// Not for the computer's lords, whom anybody could raise by losing to them.
void CountVictory(Player& winner, WarState contest);

/// Who was first in each contest; empty where nobody fought.
struct LastWeek
{
    std::string arena, duels, unions;

    MEMBERS(arena, duels, unions)
};

/// The best, to the thirtieth place. Only the computer's lords take a place from anybody: whoever makes up lords who
/// win would push all others down. Of equals, who has won as often first is before.
std::vector<ZModel::ArenaRankingData> WinnersOfTheWeek(Realm& realm, int32_t WeeklyWins::* wins);
} // namespace Server
