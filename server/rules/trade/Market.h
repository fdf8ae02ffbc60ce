#pragma once

#include "server/Rules.h"

namespace Server
{
/// What was made on a union's land joins what he holds of the shop, and can be sold at the market. The shop counts in
/// bundles: what doesn't fill one waits for more.
void StoreInShop(Player& player, int32_t itemId, int32_t num);

/// Whom the computer has run its `n`th stall or lot; none in a world without its lords.
Player* ComputerSeller(Realm& realm, size_t n);
} // namespace Server
