#pragma once

#include "records/saves/Buildings.h"

/// Goods that porters bring to mills, warehouses and bazaars: they are announced, and then put into slots of four.
namespace Deliveries
{
using Goods = std::vector<BuildingGoods>;

/// None when that item was never announced.
BuildingGoods* GetCachesItem(Goods& caches, int32_t itemId);
void AddCacheValue(Goods& caches, int32_t itemId, int32_t num);
void MinusCacheValue(Goods& caches, int32_t itemId, int32_t num);

/// Of that item in all of them.
int32_t Count(const Goods& goods, int32_t itemId);
int32_t Count(const Goods& goods);

/// Tops up the item's slots, then takes empty ones: with `isCapped` four each, else one for all. Gives what is left.
int32_t Put(Goods& slots, int32_t itemId, int32_t num, bool isCapped);
bool HasRoom(const Goods& slots, int32_t itemId);
} // namespace Deliveries
