#pragma once

#include "records/saves/Player.h"

/// Counts what the player holds from the shop.
namespace ShopCommodities
{
/// What runs out does so from now on, also when the player held some before.
void Add(shopCommodityList& held, int32_t id, int32_t num);
void Minus(shopCommodityList& held, int32_t id, int32_t num);
} // namespace ShopCommodities
