#pragma once

#include "server/Rules.h"

/// The soldiers in a player's city, by their row in the table of monsters. Those of his heroes are with them.
namespace Server
{
int32_t SoldiersOf(Player& player, int32_t soldierId);
int64_t SoldiersOf(Player& player); ///< of all kinds
/// Adds or takes, and tells him. Refuses when there are too few.
void ChangeSoldiers(Player& player, int32_t soldierId, int32_t by);
} // namespace Server
