#pragma once

#include "protocol/FacilityData.h"
#include "server/Rules.h"

namespace Server
{
/// A facility outside a player's walls.
struct Facility
{
    ZModel::FacilityData data;
    int32_t food = 0;

    MEMBERS(data, food)
};

/// One for each row of their table.
std::vector<Facility>& FacilitiesOf(Player& player);
/// How full their provisions, durability and morale are on average: from 0 to 1.
double ReadinessOf(Player& player);
/// A raider who has won costs each of them a tenth, and the lord a point of support, as alms bring one.
void SufferRaid(Player& player);
} // namespace Server
