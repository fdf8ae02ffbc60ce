#pragma once

#include "server/Rules.h"

namespace Server
{
/// The rewarded videos that a player has watched. Just change it; he is told.
struct Videos
{
    int32_t forGold = 0, forCrystals = 0, forCoupons = 0; // today
    int32_t points = 0;                                   // that they have earned him
    MEMBERS(forGold, forCrystals, forCoupons, points)
};
} // namespace Server
