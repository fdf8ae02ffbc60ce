#pragma once

#include <cstdint>

/// How much of an item the player has.
namespace Holdings
{
/// Where that item is kept: money in the purse, goods in the city, all else in the territory's bag.
int32_t Of(int32_t itemId);
/// In the territory's bag, where only the first stack counts.
int32_t InBag(int32_t itemId);
} // namespace Holdings
