/*
 * Works out where a merchant's route may start, how much he can load and buy, and what a town
 * pays. Each answer is computed afresh from the table rows and the merchant passed in; nothing is
 * kept between calls.
 */
#include "trade/TradeRoutes.h"

#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "items/ItemRules.h"
#include "records/online/Heroes.h"

#include <algorithm>
#include <cmath>

bool TradeRoutes::AreNeighbours(const City_TradeProperty& a, const City_TradeProperty& b)
{
    return std::ranges::count(a.neighbor, b.ID32()) > 0 || std::ranges::count(b.neighbor, a.ID32()) > 0;
}

const City_TradeProperty* TradeRoutes::NearestStop(int32_t x, int32_t y)
{
    const auto distance = [&](const City_TradeProperty& site) { return std::hypot(site.x - x, site.y - y); };
    const City_TradeProperty* nearest = nullptr;
    // Of stops equally far away the earlier row wins, since only a strictly nearer one replaces
    // it.
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
        if (IsStop(site) && (!nearest || distance(site) < distance(*nearest))) nearest = &site;
    return nearest;
}

int32_t TradeRoutes::RoomFor(const ZModel::MerchantData& merchant, int32_t itemId)
{
    const int32_t weight = DB_ITEMDBAsset::Instance().GetProperty(itemId).weight;
    // Rounds down: with a load of 100, 30 carried and a weight of 20, 3 more fit.
    return weight > 0 ? std::max(0, (merchant.bearLoad - ItemRules::GetItemsWeight(merchant)) / weight) : 0;
}

int32_t TradeRoutes::MostToBuy(const ZModel::MerchantData& merchant, int32_t itemId)
{
    constexpr int32_t usualLimit = 100;
    const int32_t limit = DB_ITEMDBAsset::Instance().GetProperty(itemId).buy_max_num;
    // A limit below 1 counts as 100: with room for 250 and 20 from GetBuyMaxNumber() he may buy
    // 120.
    return std::min(RoomFor(merchant, itemId), GetBuyMaxNumber(merchant) + (limit >= 1 ? limit : usualLimit));
}

bool TradeRoutes::IsSpeciality(const City_TradeProperty& town, int32_t itemId)
{
    return std::ranges::count(town.goods_value, itemId, &goods_value_Data::itemId) > 0;
}

int32_t TradeRoutes::OfferFor(const City_TradeProperty& town, int32_t itemId)
{
    const int32_t price = DB_ITEMDBAsset::Instance().GetProperty(itemId).price;
    return IsSpeciality(town, itemId) ? price / 10 : price;
}
