#pragma once

#include "records/saves/Player.h"

/// What the player holds from the shop.
namespace ShopCommodities
{
/// The server is only told a sum for gift packs. It tells their number and kind as long as no more are bought at once,
/// and the prices are primes above this.
inline constexpr int32_t mostPacksAtOnce = 100;
/// Other goods come into the city when they are used. These the server keeps.
inline constexpr int32_t provisions = 10046;

/// What runs out does so from now on, also when the player held some before.
void Add(shopCommodityList& held, int32_t id, int32_t num);
void Minus(shopCommodityList& held, int32_t id, int32_t num);

/// Whether the server says that the player may use a feature which the shop sells.
bool IsUnlock(int32_t id);
} // namespace ShopCommodities
