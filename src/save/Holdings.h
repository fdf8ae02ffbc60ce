#pragma once

#include <cstdint>

/// How much of an item the player has.
namespace Holdings
{
/// Where that item is kept: money in the purse, goods in the city, all else in the territory's bag.
int32_t Of(int32_t itemId);
/// What he can still spend of it: without what is on its way.
int32_t Free(int32_t itemId);
/// What the drills, studies, upgrades and gifts to friends cost that the server is being asked for. It leaves the
/// stores once the server has agreed. Any other request that takes goods so belongs among them.
int64_t Promised(int32_t itemId);
/// In the territory's bag, where only the first stack counts.
int32_t InBag(int32_t itemId);
} // namespace Holdings
