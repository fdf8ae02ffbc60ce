#pragma once

#include "server/Rules.h"

/// The soldiers in a player's city, by their row in the table of monsters. Those of his heroes are with them.
namespace Server
{
int32_t SoldiersOf(Player& player, int32_t soldierId);
/// Adds or takes, and tells him. Refuses when there are too few.
void ChangeSoldiers(Player& player, int32_t soldierId, int32_t by);
/// They come from among his people, who are idle again once they are dismissed.
void Enlist(Player& player, int32_t soldierId, int32_t num);

/// Who leaves for a hero frees his place in the city, and who comes back takes it again. Soldiers whom everybody is
/// given never took one: as long as nobody has freed any, they come for nothing.
void SendToHero(Player& player, int32_t soldierId, int32_t num);
void BringFromHero(Player& player, int32_t soldierId, int32_t num);
void FallWithHero(Player& player, int32_t soldierId, int32_t num); ///< they won't come back
} // namespace Server
