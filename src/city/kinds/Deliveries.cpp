/*
 * Does the arithmetic on lists of items and amounts that the callers own. An announced list has
 * one entry per item, while in a list of slots the same item may fill several.
 */
#include "city/kinds/Deliveries.h"

#include <algorithm>

namespace Deliveries
{
namespace
{
constexpr int32_t fullSlot = 4;
}

BuildingGoods* GetCachesItem(Goods& caches, int32_t itemId)
{
    const auto found = std::ranges::find(caches, itemId, &BuildingGoods::id);
    return found == caches.end() ? nullptr : &*found;
}

void AddCacheValue(Goods& caches, int32_t itemId, int32_t num)
{
    if (!GetCachesItem(caches, itemId)) caches.push_back({itemId, 0});
    // Looked up again, since push_back may have moved the entries.
    GetCachesItem(caches, itemId)->num += num;
}

void MinusCacheValue(Goods& caches, int32_t itemId, int32_t num)
{
    // The entry stays in the list even when it comes down to 0.
    if (BuildingGoods* announced = GetCachesItem(caches, itemId)) announced->num -= num;
}

int32_t Count(const Goods& goods, int32_t itemId)
{
    int32_t count = 0;
    for (const BuildingGoods& some : goods) count += some.id == itemId ? some.num : 0;
    return count;
}

int32_t Count(const Goods& goods)
{
    int32_t count = 0;
    for (const BuildingGoods& some : goods) count += some.num;
    return count;
}

int32_t Put(Goods& slots, int32_t itemId, int32_t num, bool isCapped)
{
    // Capped, with slots of 3, 0 and 0 and 6 pieces of the first one's item: the first takes 1,
    // the second 4, the third 1, and 0 is left. Uncapped, the second would take all 5.
    for (BuildingGoods& slot : slots)
        if (num > 0 && slot.id == itemId && slot.num < fullSlot && (slot.num > 0 || !isCapped))
        {
            const int32_t taken = std::min(num, fullSlot - slot.num);
            slot.num += taken;
            num -= taken;
        }
    for (BuildingGoods& slot : slots)
        if (num > 0 && slot.num < 1)
        {
            slot = {itemId, isCapped ? std::min(num, fullSlot) : num};
            num -= slot.num;
        }
    return num;
}

bool HasRoom(const Goods& slots, int32_t itemId)
{
    return std::ranges::any_of(slots, [&](const BuildingGoods& slot)
                               { return slot.num < 1 || (slot.id == itemId && slot.num < fullSlot); });
}
} // namespace Deliveries
