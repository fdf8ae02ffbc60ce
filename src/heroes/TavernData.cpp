/*
 * Changes the list of heroes on offer in a tavern: takes one out by id, or fills it with random
 * ones for a trial.
 */
#include "heroes/TavernData.h"

#include "common/ServerTime.h"
#include "engine/Random.h"

#include <algorithm>

void TavernData::RemoveRole(int32_t id)
{
    // An id that is not on offer changes nothing; erasing at end() would be undefined.
    if (const auto role = std::ranges::find(heroList, id, &Role::id); role != heroList.end()) heroList.erase(role);
}

void TavernData::TestCreate()
{
    using Random::Range;
    endTime = ZCommonFunction::GetNetworkTime() + 3600;
    // Adds to what is there and numbers from 2 to 11, so a second call repeats the ids, and
    // RemoveRole then takes out only the first match.
    for (int32_t i = 0; i < 10; ++i)
        heroList.push_back({.id = i + 2,
                            .proId = Range(1, 12),
                            .name = "test_" + std::to_string(i),
                            .hp = Range(400, 701),
                            .mp = Range(150, 301),
                            .gold = Range(1200, 2000),
                            .strength = Range(10, 50),
                            .command = Range(10, 50),
                            .corporeity = Range(10, 50),
                            .intelligence = Range(10, 50),
                            .quality = Range(1, 5)});
}
