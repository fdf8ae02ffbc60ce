#pragma once

#include "protocol/ShopCommodity.h"
#include "records/Purpose.h"
#include "server/Rules.h"

namespace Server
{
/// What the player holds of the city's shop. Just change it; he is told.
struct Commodities
{
    std::vector<ZModel::ShopCommodity> held;
    MEMBERS(held)

    ZModel::ShopCommodity& Of(int32_t rowId)
    {
        ZModel::ShopCommodity* found = FindIn(held, &ZModel::ShopCommodity::shopCommodityId, rowId);
        return found ? *found : held.emplace_back(ZModel::ShopCommodity{.shopCommodityId = rowId});
    }
};

/// He has paid so many for something that the city on his device does.
struct CrystalsSpent
{
    Purpose::Crystals purpose;
    int32_t num;
};
} // namespace Server
