#pragma once

#include <string>

/// Gold that only waits to be taken.
namespace ReadyGold
{
/// Whether the idle reward is worth a walk by now.
bool IsInChest();
/// Where the player finds some: a sentence for each place.
std::string Hint();
} // namespace ReadyGold
