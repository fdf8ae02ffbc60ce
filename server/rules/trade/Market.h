#pragma once

#include "server/Rules.h"

namespace Server
{
/// The shop counts in bundles. By item, what doesn't fill one yet.
struct LooseGoods
{
    std::map<int32_t, int32_t> goods;

    MEMBERS(goods)
};

/// What was made on a union's land joins what he holds of the shop, and can be sold at the market.
void StoreInShop(Player& player, int32_t itemId, int32_t num);

/// Whom the computer has run its `n`th stall or lot; none in a world without its lords.
Player* ComputerSeller(Realm& realm, size_t n);
} // namespace Server
