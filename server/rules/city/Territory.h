#pragma once

#include "common/Studies.h"
#include "records/EAttr.h"
#include "records/tables/Buildings.h"
#include "server/Rules.h"

/// The buildings and technologies that the server keeps for a player.
namespace Server
{
/// 0 for one that he hasn't built or studied yet.
int32_t BuildingLevel(Player& player, int32_t buildId);
int32_t TechnologyLevel(const Player& player, int32_t skillId);
/// For what his technologies add.
Studies::LevelOf LevelsOf(const Player& player);
/// The figure with what they add to it.
template <class Number>
Number Studied(Player& player, Studies::Gain gain, Number figure)
{
    return figure + Studies::Share(figure, Studies::Of(gain, 0, LevelsOf(player)));
}
/// With what they add.
void GrantReputation(Player& player, int32_t amount);
/// What the talents that he has learned add to an attribute of each hero.
float TalentPercent(Player& player, EAttr attribute);
/// He has studied something, or learned or forgotten a talent. Who keeps a figure that follows from these reckons anew.
struct Learned
{
};
/// One of his buildings has been raised by a level.
struct BuildingRaised
{
    int32_t buildId;
};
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
