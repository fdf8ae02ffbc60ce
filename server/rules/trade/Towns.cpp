// What merchants buy and sell in the towns of the world map. Goods cost the same everywhere, and fetch the more the
// farther away they are made.

#include "config/tables/WorldTables.h"
#include "protocol/C2F_TradingMerchantBuyItem.h"
#include "protocol/C2F_TradingMerchantSellItem.h"
#include "protocol/C2F_TradingSellItem.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/unions/Unions.h"
#include "trade/TradeRoutes.h"

#include <cmath>

namespace Server
{
namespace
{
/// What the towns have sold him today, by town and item. Their rows say what they have for each lord in the morning, or
/// whose merchant comes first after midnight would leave nothing to anybody else.
struct TownSales
{
    std::map<int32_t, std::map<int32_t, int32_t>> sold;
    MEMBERS(sold)
};

int32_t StockFor(Player& player, const City_TradeProperty& town, int32_t itemId)
{
    const goods_value_Data* goods = FindIn(town.goods_value, &goods_value_Data::itemId, itemId);
    return goods ? goods->number - player.Get<TownSales>().sold[town.ID32()][itemId] : 0;
}

void RestockTowns(Player& player, const NewDay&) { player.Get<TownSales>().sold.clear(); }

void BuyInTown(Player& player, Merchant& merchant, const City_TradeProperty& town, int32_t itemId, int32_t num)
{
    const int64_t cost = int64_t{ItemRow(itemId).price} * num;
    Require(num <= StockFor(player, town, itemId), "这里的存货不够了");
    Require(cost <= merchant.gold, "商人携带的金币不足");
    Require(num <= TradeRoutes::MostToBuy(merchant, itemId), "商人负重不足");
    LoadGoods(merchant, itemId, num);
    merchant.gold -= static_cast<int32_t>(cost);
    player.Get<TownSales>().sold[town.ID32()][itemId] += num;
}

/// In percent, on top of the town's offer: for the way from where the goods are made, and for his eloquence.
int32_t PremiumFor(const Merchant& merchant, const City_TradeProperty& town, int32_t itemId)
{
    constexpr int32_t leastForWay = 20, cellsForPercent = 5, mostForWay = 100, eloquenceForPercent = 5;
    int32_t forWay = mostForWay;
    for (const City_TradeProperty& maker : City_TradeAsset::Instance().ProList)
        if (TradeRoutes::IsSpeciality(maker, itemId))
        {
            const auto cells = static_cast<int32_t>(std::hypot(maker.x - town.x, maker.y - town.y));
            forWay = std::min(forWay, leastForWay + cells / cellsForPercent);
        }
    return forWay + GetNeedAtt(merchant, Corporeity) / eloquenceForPercent;
}

void SellInTown(Player& player, Merchant& merchant, const City_TradeProperty& town, int32_t itemId, int32_t num)
{
    constexpr int32_t goldForExperience = 10;
    Require(TradeRoutes::IsCity(town), "村庄不可出售货物");
    UnloadGoods(merchant, itemId, num);
    const int64_t offer = int64_t{TradeRoutes::OfferFor(town, itemId)} * num;
    const int64_t premium =
        offer * PremiumFor(merchant, town, itemId) * (100 + PercentOf(player, UnionSkill::Trade)) / 10'000;
    Require(merchant.gold + offer + premium <= INT32_MAX, "商人带不了这么多金币");
    merchant.gold += static_cast<int32_t>(offer + premium);
    GainExperience(merchant, premium / goldForExperience);
}

void ListTownGoods(Player& player, const C2F_TradingSellItem& request, F2C_TradingSellItem& reply)
{
    const City_TradeProperty& town = RowOf<City_TradeAsset>(reply.proId = request.proId);
    for (const goods_value_Data& goods : town.goods_value)
        reply.itemDatas.push_back({.itemId = goods.itemId, .number = StockFor(player, town, goods.itemId)});
}

void BuyOfTown(Player& player, const C2F_TradingMerchantBuyItem& request, F2C_TradingMerchantBuyItem&)
{
    BuyInTown(player, MerchantAt(player, request.mid, request.proId), RowOf<City_TradeAsset>(request.proId),
              request.itemId, request.num);
}

void SellToTown(Player& player, const C2F_TradingMerchantSellItem& request, F2C_TradingMerchantSellItem&)
{
    SellInTown(player, MerchantAt(player, request.mid, request.proId), RowOf<City_TradeAsset>(request.proId),
               request.itemId, request.num);
}

const Rules kTownRules = {RestockTowns, Lasting(ListTownGoods), BuyOfTown, SellToTown};
} // namespace

void TradeAll(Player& player, Merchant& merchant, const City_TradeProperty& town, const std::vector<int32_t>& goods)
{
    for (const ZModel::SLGItemData& stack : std::vector(merchant.itemList))
        if (!TradeRoutes::IsSpeciality(town, stack.itemId))
            SellInTown(player, merchant, town, stack.itemId, stack.number);
    for (const int32_t itemId : goods)
    {
        const int32_t num = std::min({StockFor(player, town, itemId), TradeRoutes::MostToBuy(merchant, itemId),
                                      merchant.gold / std::max(1, ItemRow(itemId).price)});
        if (num > 0) BuyInTown(player, merchant, town, itemId, num);
    }
}
} // namespace Server
