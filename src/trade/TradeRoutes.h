#pragma once

#include "protocol/MerchantData.h"
#include "records/tables/World.h"

// A new town is a row in City_Trade.csv, which lists its neighbours, too. The market and the auction house have their
// rules in MarketRules.h; the windows of all trade stand in windows/trade/, the server's rules in server/rules/trade/.

/// What the map of the world is opened for.
enum class UseMapType : int32_t
{
    GoTo,
    Expedition,
    Trade,    // with the merchant
    AutoTrade // with the plan
};

/// The plan of a merchant's automatic run between two cities.
struct AutoTrade
{
    std::vector<int32_t> StartItemList{}, EndItemList{}; // what he buys there
    int32_t startproid = 0, endproid = 0;
    int32_t gold = 0;
    std::vector<int32_t> waypaths{};
    bool isauto = false;
};

/// Where merchants may go and what they may buy, for the windows and the server alike.
namespace TradeRoutes
{
/// A site's type.
enum SiteType : int32_t
{
    Capital = 1,
    FamousCity,
    Village,
    PostHouse,
    Miracle
};
inline bool IsCity(const City_TradeProperty& site) { return site.type == Capital || site.type == FamousCity; }
inline bool IsStop(const City_TradeProperty& site) { return site.type >= Capital && site.type <= PostHouse; }
/// One of them lists the other.
bool AreNeighbours(const City_TradeProperty& a, const City_TradeProperty& b);
/// The stop at which routes from that cell begin; none when the map has no stops.
const City_TradeProperty* NearestStop(int32_t x, int32_t y);

inline bool IsIdleAt(const ZModel::MerchantData& merchant, int32_t siteId)
{
    return merchant.targetProId == siteId && merchant.state == 0;
}
/// The stops that a route of his may have.
inline size_t GetMerchantMoveCount(const ZModel::MerchantData& merchant) { return merchant.lv / 10 + 1; }

/// How many more of these he can carry; 0 when he is overloaded, and for what weighs nothing.
int32_t RoomFor(const ZModel::MerchantData& merchant, int32_t itemId);
/// How many he may buy at once, whatever the town has.
int32_t MostToBuy(const ZModel::MerchantData& merchant, int32_t itemId);

bool IsSpeciality(const City_TradeProperty& town, int32_t itemId);
/// What the town pays for one at least.
int32_t OfferFor(const City_TradeProperty& town, int32_t itemId);
} // namespace TradeRoutes
