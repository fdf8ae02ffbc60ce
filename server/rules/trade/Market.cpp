// The market: stalls with goods of the shop, for gold. What stands on a stall has left its seller.

#include "server/rules/trade/Market.h"

#include "config/tables/ItemTables.h"
#include "protocol/C2R_AddMarketItemCount.h"
#include "protocol/C2R_BuyMarketItem.h"
#include "protocol/C2R_CellMarketItem.h"
#include "protocol/C2R_MarketInfo.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"
#include "trade/MarketRules.h"

namespace Server
{
namespace
{
// Trades goods of the shop between players for gold. SellAtMarket moves goods from a player's
// stock to a stall; BuyAtMarket, the computer's lords in SellToLords or the stall's end in
// CloseStalls take them off again. The realm's stalls stay sorted by price, and both quoting and
// buying rely on meeting the cheapest first. A stall has no id, so the appointments know it by its
// seller and its end time. Each sale is also counted into the day's turnover, which the market's
// summary is made from.
struct Stall
{
    int64_t seller = 0;
    ZModel::MarketItemDb offer;
    int32_t sold = 0;
    MEMBERS(seller, offer, sold)

    void Sell(int32_t num)
    {
        offer.num -= num;
        sold += num;
    }
};
/// A day's deals in one good.
struct Turnover
{
    // The count is of units sold, not of deals. The other four are prices: a first of 40 and a
    // last of 50 make a change of 10 * 100 / 40 = 25 percent.
    int32_t count = 0, first = 0, last = 0, lowest = 0, highest = 0;
    MEMBERS(count, first, last, lowest, highest)

    int32_t Change() const { return first > 0 ? (last - first) * 100 / first : 0; } ///< in percent
};
using Turnovers = std::map<int32_t, Turnover>; // by row of the shop
struct Market
{
    std::vector<Stall> stalls; // the cheapest first
    Turnovers today, yesterday;
    MEMBERS(stalls, today, yesterday)
};
struct Stallholder
{
    // How many he may have open at once; AddStall raises it.
    int32_t stalls = 3;
    MEMBERS(stalls)
};
struct StallsClose
{
    int64_t time = 0;
    MEMBERS(time)
};
/// The computer's lords look at a stall, which is known by its end.
struct LordsCome
{
    int64_t end = 0;
    MEMBERS(end)
};

void HandOver(Player& player, int32_t proId, int32_t num)
{
    int32_t& held = player.Get<Commodities>().Of(proId).number;
    // Added in 64 bits and capped, so a full stock stays at the highest number instead of turning
    // negative. What is beyond that is lost.
    held = static_cast<int32_t>(std::min<int64_t>(int64_t{held} + num, INT32_MAX));
}

void OpenStall(Realm& realm, const Stall& stall)
{
    auto& stalls = realm.Get<Market>().stalls;
    const auto priceOf = [](const Stall& each) { return each.offer.price; };
    // Behind those of the same price, so among equals the stall that was opened first sells first.
    stalls.insert(std::ranges::upper_bound(stalls, stall.offer.price, {}, priceOf), stall);
}

/// What the computer's lords ask, and pay at most. No less than the neighbouring cities pay, or one could live on
/// carrying goods from here to there.
int32_t FairPrice(const ShopDataProperty& good)
{
    constexpr int32_t goldForCrystal = 24;
    const int32_t atNeighbours = RowOf<itemAsset>(good.item_id).sell * good.numble;
    // If a good cost 5 crystals and held 5 pieces that sell for 30 each, it would be the greater
    // of 120 and 150, hence 150, unless the market's limits are narrower.
    return std::clamp(std::max(good.crystal * goldForCrystal, atNeighbours), MarketRules::leastPrice,
                      MarketRules::mostPrice);
}

/// They offer some of everything that the shop sells, every day anew.
void StockMarket(Realm& realm)
{
    constexpr int32_t bundles = 50;
    // Players' stalls stay; only what the lords have left over is replaced, or their offers would
    // pile up day by day.
    std::erase_if(realm.Get<Market>().stalls, [](const Stall& stall) { return Player::IsComputerId(stall.seller); });
    for (const ShopDataProperty* good : MarketRules::Goods())
        if (const Player* lord = ComputerSeller(realm, good->ID32()); lord && good->is_show != 0)
            OpenStall(realm, {lord->id, {.proId = good->ID32(), .num = bundles, .price = FairPrice(*good)}});
}

void OpenMarket(Realm& realm, const Opened&)
{
    // A market that still has any stall waits for the next new day.
    if (realm.Get<Market>().stalls.empty()) StockMarket(realm);
}

void BeginMarketDay(Realm& realm, const NewDay&)
{
    Market& market = realm.Get<Market>();
    // Today's deals must be put away before new ones are counted; those of the day before
    // yesterday are dropped.
    market.yesterday = std::exchange(market.today, {});
    StockMarket(realm);
}

/// The best of a day, each with its good.
struct DaySummary
{
    struct Best
    {
        // Starting from 0, only a real rise counts as up and only a real fall as down. If no good
        // qualifies, both stay 0.
        int32_t value = 0, proId = 0;
    };
    int32_t deal = 0;
    Best hot, up, down;
};

DaySummary SummaryOf(const Turnovers& day)
{
    DaySummary sum;
    for (const auto& [proId, turnover] : day)
    {
        sum.deal += turnover.count;
        // On a tie the good with the lower row stays, as the map is walked in that order.
        if (turnover.count > sum.hot.value) sum.hot = {turnover.count, proId};
        if (turnover.Change() > sum.up.value) sum.up = {turnover.Change(), proId};
        if (turnover.Change() < sum.down.value) sum.down = {turnover.Change(), proId};
    }
    return sum;
}

bool OffersTo(const Stall& stall, const Player& buyer, int32_t proId)
{
    return stall.offer.proId == proId && stall.seller != buyer.id;
}

/// Its price is the lowest at which he can buy, or else that of the last deal.
ZModel::MarketItemData QuoteFor(const Player& player, const Market& market, int32_t proId)
{
    const Turnover day = ValueIn(market.today, proId);
    // The first match is the cheapest, because the stalls are sorted. His own are skipped, as he
    // can't buy from himself.
    const auto cheapest =
        std::ranges::find_if(market.stalls, [&](const Stall& stall) { return OffersTo(stall, player, proId); });
    return {.proId = proId,
            .todayDeal = day.count,
            .todayZangFu = day.Change(),
            .todayUp = day.highest,
            .todayDown = day.lowest,
            .prite = cheapest != market.stalls.end() ? cheapest->offer.price : day.last};
}

void ShowMarket(Player& player, const C2R_MarketInfo&, R2C_MarketInfo& reply)
{
    const Market& market = player.realm.Get<Market>();
    const DaySummary yesterday = SummaryOf(market.yesterday), today = SummaryOf(market.today);
    reply = {.yesterdayDeal = yesterday.deal,
             .yesterdayHot = yesterday.hot.value,
             .yesterdayUp = yesterday.up.value,
             .yesterdayDown = yesterday.down.value,
             .todayDeal = today.deal,
             .todayHot = today.hot.value,
             .todayUp = today.up.value,
             .todayDown = today.down.value,
             .yesterdayHotProId = yesterday.hot.proId,
             .yesterdayUpProId = yesterday.up.proId,
             .yesterdayDownProId = yesterday.down.proId,
             .todayHotProId = today.hot.proId,
             .todayUpProId = today.up.proId,
             .todayDownProId = today.down.proId,
             .marketCount = player.Get<Stallholder>().stalls};
    for (const ShopDataProperty* good : MarketRules::Goods())
        reply.marketItemDatas.push_back(QuoteFor(player, market, good->ID32()));
    // The number in each offer is what is still unsold, as Stall::Sell lowers it.
    for (const Stall& stall : market.stalls)
        if (stall.seller == player.id) reply.marketItemDbs.push_back(stall.offer);
}

// Takes either kind of request, as selling and buying name the good, the number and the price
// alike.
void RequireOrder(const auto& order)
{
    constexpr int32_t mostInOneDeal = 99'999;
    Require(MarketRules::IsTraded(RowOf<ShopDataAsset>(order.proid)) && order.num >= 1);
    Require(order.prite >= MarketRules::leastPrice && order.prite <= MarketRules::mostPrice);
    Require(order.num <= mostInOneDeal, "数量太多了");
}

void SellAtMarket(Player& player, const C2R_CellMarketItem& request, R2C_CellMarketItem&)
{
    RequireOrder(request);
    const auto inUse = std::ranges::count(player.realm.Get<Market>().stalls, player.id, &Stall::seller);
    Require(inUse < player.Get<Stallholder>().stalls, "摊位已满");
    int32_t& held = player.Get<Commodities>().Of(request.proid).number;
    Require(held >= request.num, "此资源数量不足");
    held -= request.num;
    // One value for the offer and both appointments: SellToLords looks for exactly this end, so
    // working it out anew could miss the stall.
    const int64_t end = Now() + kDay;
    OpenStall(player.realm,
              {player.id, {.proId = request.proid, .num = request.num, .endTime = end, .price = request.prite}});
    Schedule(player, end, StallsClose{end});
    ScheduleIn(player, 3600, LordsCome{end});
}

void TellOfSale(Player& seller, const Stall& stall)
{
    // Every unit went at the stall's own price, so sold times price is the whole sum, even after
    // several buyers. The gold itself came with each sale.
    SendMail(seller, {.title = "摊位上的货物已售完",
                      .content = Filled("货款已经到账：{0} ×{1}，{2}金币。",
                                        {Translated(RowOf<ShopDataAsset>(stall.offer.proId).name), stall.sold,
                                         int64_t{stall.sold} * stall.offer.price}),
                      .days = 7});
}

void CloseStalls(Player& player, const StallsClose& due)
{
    auto& stalls = player.realm.Get<Market>().stalls;
    // Stalls that ended earlier are caught as well. Two with the same end are both closed by the
    // first appointment, and the second finds nothing.
    const auto isOver = [&](const Stall& stall)
    { return stall.seller == player.id && stall.offer.endTime <= due.time; };
    for (const Stall& stall : stalls)
        if (isOver(stall))
        {
            // Only the unsold rest comes back. This has to happen before the erasing below, which
            // removes the stalls with their numbers.
            HandOver(player, stall.offer.proId, stall.offer.num);
            SendMail(player,
                     {.title = "摊位已到期",
                      .content = Filled("没有卖出的货物已经退回：{0} ×{1}。",
                                        {Translated(RowOf<ShopDataAsset>(stall.offer.proId).name), stall.offer.num}),
                      .days = 7});
        }
    std::erase_if(stalls, isOver);
}

void CountDeal(Turnover& day, int32_t num, int32_t price)
{
    // Has to come before the count is raised, as 0 marks the first deal. Without it the lowest
    // price would stay at its initial 0. Deals at 40, 50 and 30 give first 40, last 30, lowest 30
    // and highest 50.
    if (day.count == 0) day.first = day.lowest = price;
    day.count += num;
    day.last = price;
    day.lowest = std::min(day.lowest, price);
    day.highest = std::max(day.highest, price);
}

/// They take all that a fair stall has.
void SellToLords(Player& player, const LordsCome& due)
{
    Market& market = player.realm.Get<Market>();
    const auto isTaken = [&](const Stall& stall)
    {
        // Doesn't ask for the number left, so the same test still finds the stalls for erasing
        // once Sell has emptied them.
        return stall.seller == player.id && stall.offer.endTime == due.end &&
               stall.offer.price <= FairPrice(RowOf<ShopDataAsset>(stall.offer.proId));
    };
    std::vector<Stall> soldOut;
    for (Stall& stall : market.stalls)
        if (isTaken(stall))
        {
            Grant(player, kGold, int64_t{stall.offer.num} * stall.offer.price);
            CountDeal(market.today[stall.offer.proId], stall.offer.num, stall.offer.price);
            stall.Sell(stall.offer.num);
            // Copied after the sale, so that the letter has the full number sold, and because the
            // stall itself is erased before the letters are written.
            soldOut.push_back(stall);
        }
    std::erase_if(market.stalls, isTaken);
    for (const Stall& stall : soldOut) TellOfSale(player, stall);
}

/// From the cheapest stalls, at their prices; his own is the most that he pays. He gets all of it or nothing.
void BuyAtMarket(Player& player, const C2R_BuyMarketItem& request, R2C_BuyMarketItem&)
{
    RequireOrder(request);
    Market& market = player.realm.Get<Market>();
    int32_t wanted = request.num;
    std::vector<std::pair<Player*, Stall>> soldOut;
    for (Stall& stall : market.stalls)
    {
        // As prices only rise from here on, no later stall can be cheap enough.
        if (wanted == 0 || stall.offer.price > request.prite) break;
        if (!OffersTo(stall, player, request.proid)) continue;
        // For 10 at no more than 50, with stalls of 6 at 40 and 8 at 45, he takes 6 for 240 and 4
        // for 180. The second stall keeps 4.
        const int32_t num = std::min(wanted, stall.offer.num);
        const int64_t cost = int64_t{num} * stall.offer.price;
        Charge(player, kGold, cost);
        CountDeal(market.today[request.proid], num, stall.offer.price);
        stall.Sell(num);
        if (Player* seller = player.realm.Find(stall.seller))
        {
            Grant(*seller, kGold, cost);
            // A copy, since erasing the empty stalls below moves the others or ends them. A stall
            // that is only partly sold gets no letter yet.
            if (stall.offer.num == 0) soldOut.emplace_back(seller, stall);
        }
        wanted -= num;
    }
    Require(wanted == 0, "这个价格买不到这么多");
    std::erase_if(market.stalls, [](const Stall& stall) { return stall.offer.num == 0; });
    for (const auto& [seller, stall] : soldOut) TellOfSale(*seller, stall);
    // Handed over in one go, once the whole order has been filled.
    HandOver(player, request.proid, request.num);
}

void AddStall(Player& player, const C2R_AddMarketItemCount&, R2C_AddMarketItemCount&)
{
    constexpr int32_t points = 5;
    ChargePointsOrShells(player, points);
    ++player.Get<Stallholder>().stalls;
}

const Rules kMarketRules = {OpenMarket,  BeginMarketDay, Lasting(ShowMarket), SellAtMarket,
                            SellToLords, CloseStalls,    BuyAtMarket,         AddStall};
} // namespace

void StoreInShop(Player& player, int32_t itemId, int32_t num)
{
    RowOf<itemAsset>(itemId);
    int32_t& loose = player.Get<LooseGoods>().goods[itemId];
    // Compared by subtraction, as adding first could overflow; num must be known not to be
    // negative for that.
    Require(num >= 0 && loose <= INT32_MAX - num);
    loose += num;
    for (const ShopDataProperty* good : MarketRules::Goods())
        if (good->item_id == itemId && good->numble > 0)
        {
            // With 7 loose pieces, 5 more and bundles of 5, this hands over 12 / 5 = 2 bundles and
            // keeps 2 pieces for next time. If several goods hold the same item, the earlier one
            // is served first and the later ones get bundles from the rest.
            HandOver(player, good->ID32(), loose / good->numble);
            loose %= good->numble;
        }
}

Player* ComputerSeller(Realm& realm, size_t n)
{
    std::vector<Player*> lords = realm.Players();
    std::erase_if(lords, [](const Player* each) { return !each->IsComputer(); });
    // The remainder spreads the wares over the lords and gives the same n the same lord while the
    // list stays as it is. Callers must expect null when there are none.
    return lords.empty() ? nullptr : lords[n % lords.size()];
}
} // namespace Server
