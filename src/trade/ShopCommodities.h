#pragma once

#include "records/saves/Player.h"

/// What the player holds from the shop.
namespace ShopCommodities
{
/// What runs out does so from now on, also when the player held some before.
void Add(shopCommodityList& held, int32_t id, int32_t num);
void Minus(shopCommodityList& held, int32_t id, int32_t num);

/// Whether the server says that the player may use a feature which the shop sells.
bool IsUnlock(int32_t id);
} // namespace ShopCommodities
