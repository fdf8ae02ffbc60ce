#pragma once

#include "records/tables/Buildings.h"
#include "server/Rules.h"

/// The buildings and technologies that the server keeps for a player.
namespace Server
{
/// 0 for one that he hasn't built or studied yet.
int32_t BuildingLevel(Player& player, int32_t buildId);
int32_t TechnologyLevel(Player& player, int32_t skillId);
/// Refuse unless he has these levels.
void RequireBuildings(Player& player, const std::vector<Params>& levels);
void RequireTechnologies(Player& player, const std::vector<Params>& levels);
void RequireIdlePeople(Player& player, int64_t people);

/// The player pays for ending a work sooner. Who keeps that kind of work gives its end to `Shorten`, and schedules it
/// anew.
struct Hasten
{
    enum Work : int32_t
    {
        Upgrade = 2,
        Drill,
        Study
    };
    Work work;
    int64_t id;
    std::function<void(int64_t& endTime)> Shorten;
};
} // namespace Server
