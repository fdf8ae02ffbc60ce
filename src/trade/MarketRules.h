#pragma once

#include "config/tables/ShopTables.h"

/// What the windows and the server both know of the market and the auction house.
namespace MarketRules
{
inline constexpr int32_t leastPrice = 100, mostPrice = 2000; // in gold, for one of the shop's goods

inline bool IsTraded(const ShopDataProperty& row) { return row.type == 1 && row.sub_type == 1; }

/// The rows of the shop that the market trades, in their order.
inline std::vector<const ShopDataProperty*> Goods()
{
    std::vector<const ShopDataProperty*> goods;
    for (const ShopDataProperty& row : ShopDataAsset::Instance().ProList)
        if (IsTraded(row)) goods.push_back(&row);
    return goods;
}

/// Of the auction house: from the first VIP level on, or as the month card promises.
inline bool MayTradeLots(const auto& player) { return player.vip >= 1 || player.isMonth; }

inline constexpr int32_t lotsOnPage = 6;
inline constexpr int32_t listingFee = 5000; // gold
inline constexpr int32_t commission = 10;   // percent of a lot's price
inline constexpr int32_t leastRaise = 100;  // of a bid
} // namespace MarketRules
