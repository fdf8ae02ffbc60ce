#pragma once

#include "config/tables/UnionTables.h"
#include "protocol/C2F_MerchantAddAttPoint.h"
#include "protocol/MerchantData.h"
#include "records/online/Heroes.h"
#include "records/tables/World.h"
#include "server/rules/heroes/Heroes.h"

namespace Server
{
using Merchant = ZModel::MerchantData;

/// Those whom a player has hired in his tavern. Just change them; he is told.
struct Merchants
{
    std::vector<Merchant> hired;

    MEMBERS(hired)
};

Merchant& MerchantOf(Player& player, int64_t id);
/// Refuses unless he waits at that site; 0 is his lord's city.
Merchant& MerchantAt(Player& player, int64_t id, int32_t siteId);
/// He takes that much along from home: the difference comes from his lord, or goes back.
void FillPurse(Player& player, Merchant& merchant, int32_t gold);
void LoadGoods(Merchant& merchant, int32_t itemId, int32_t num);
void UnloadGoods(Merchant& merchant, int32_t itemId, int32_t num);
/// Sells all that the town wants, and buys as much of the goods as he can.
void TradeAll(Player& player, Merchant& merchant, const City_TradeProperty& town, const std::vector<int32_t>& goods);

// ---- Bishops are trained like merchants, by the same requests

/// The request names a bishop.
template <class Request>
struct AskedOfBishop
{
    const Request& request;
};

void SpendPoints(auto& who, const C2F_MerchantAddAttPoint& request)
{
    for (const auto& [gift, points] : {std::pair{&who.addStrength, request.addStrength},
                                       {&who.addCommand, request.addCommand},
                                       {&who.addCorporeity, request.addCorporeity},
                                       {&who.addIntelligence, request.addIntelligence}})
    {
        Require(points >= 0 && points <= GetNoUseAttCount(who));
        *gift += points;
    }
}

void GainExperience(auto& who, int64_t exp)
{
    const auto& levels = MerchantLvDataAsset::Instance();
    who.exp += exp;
    for (; levels.Find(who.lv + 1) && who.exp >= levels.GetProperty(who.lv).exp; ++who.lv)
        who.exp -= levels.GetProperty(who.lv).exp;
}
} // namespace Server
