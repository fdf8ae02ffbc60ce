/*
 * Counts owned shop offers in a list that the caller passes in, and tells whether an offer is in
 * force. Add and Minus change the passed list, whereas IsUnlock reads the city's own list, which
 * has another entry type.
 */
#include "trade/ShopCommodities.h"

#include "common/ServerTime.h"
#include "config/tables/ShopTables.h"
#include "records/online/CityManage.h"

#include <algorithm>

namespace
{
constexpr int kForAWhile = 2; // the type of offers that may run out
}

void ShopCommodities::Add(shopCommodityList& held, int32_t id, int32_t num)
{
    auto entry = std::ranges::find(held.shopList, id, &shopCommodity::shopCommodityId);
    // Inserting can move the entries, so the iterator is taken anew from the result.
    if (entry == held.shopList.end()) entry = held.shopList.insert(entry, {.shopCommodityId = id});
    entry->number += num;
    entry->flag = 0;

    const ShopDataProperty* const offer = ShopDataAsset::Instance().Find(id);
    if (!offer || offer->type != kForAWhile) return;
    entry->flag = 1;
    // Counts from now and not from the old end: an offer of 3600 bought again with 1000 left has
    // 3600 left, not 4600.
    if (offer->time > 0) entry->timeend = ZCommonFunction::GetNetworkTime() + offer->time;
}

void ShopCommodities::Minus(shopCommodityList& held, int32_t id, int32_t num)
{
    const auto entry = std::ranges::find(held.shopList, id, &shopCommodity::shopCommodityId);
    if (entry == held.shopList.end()) return;
    entry->number -= num;
    if (entry->number < 1) held.shopList.erase(entry);
}

bool ShopCommodities::IsUnlock(int32_t id)
{
    const auto& held = CityManage::Instance().mShopCommodityList.dataList;
    const auto entry = std::ranges::find(held, id, &ZModel::ShopCommodity::shopCommodityId);
    if (entry == held.end()) return false;
    // Without an end time the flag decides. With one, only the clock counts, and the offer is over
    // at the very moment of its end.
    return entry->timeend < 1 ? entry->flag == 1 : ZCommonFunction::GetNetworkTime() < entry->timeend;
}
