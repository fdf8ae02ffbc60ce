// The one lot that goes to the highest bid, in points or shells. A bid is paid at once, and comes back when it is
// beaten. Nothing asks for the lot: it is told with each page of the others, and so whenever it has changed.

#include "config/tables/ItemTables.h"
#include "protocol/C2F_MyAuction.h"
#include "protocol/F2C_AuctionInfo.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"
#include "server/rules/trade/Auctions.h"
#include "trade/MarketRules.h"

namespace Server
{
namespace
{
struct FeaturedLot
{
    F2C_AuctionInfo lot;
    int32_t round = 0, shells = 0; // of the highest bid
    MEMBERS(lot, round, shells)
};
/// To the winner, as an appointment: it comes until it has been delivered.
struct LotWon
{
    int32_t round = 0, itemId = 0, num = 0, price = 0, shells = 0;
    MEMBERS(round, itemId, num, price, shells)
};
struct BiddingTurns
{
    bool isOver = false; // else it begins
    MEMBERS(isOver)
};

void FeatureNext(Realm& realm, int64_t start)
{
    constexpr int64_t duration = 2 * 3600;
    constexpr int32_t openingPrice = 100;
    constexpr std::pair<int32_t, int32_t> prizes[] = {{16548, 1}, {16716, 5}, {16403, 1}, {16507, 1}, {16305, 3}};
    FeaturedLot& featured = realm.Get<FeaturedLot>();
    const auto [itemId, num] = prizes[featured.round++ % std::ssize(prizes)];
    featured.lot = {.endTime = start + duration, .proId = itemId, .num = num, .price = openingPrice};
    if (start > Now()) Schedule(realm, featured.lot.nextStartTime = start, BiddingTurns{false});
    Schedule(realm, featured.lot.endTime, BiddingTurns{true});
}

/// The first visitor opens the first bidding.
void ShowBidding(Player& player, const LotsViewed&)
{
    const FeaturedLot& featured = player.realm.Get<FeaturedLot>();
    if (featured.round == 0) FeatureNext(player.realm, Now());
    player.Tell(featured.lot);
}

void PayBack(Player& bidder, int32_t price, int32_t shells)
{
    GrantPoints(bidder, price - shells);
    if (shells > 0) Grant(bidder, kConch, shells);
}

void Deliver(Player& winner, const LotWon& won)
{
    if (!DB_ITEMDBAsset::Instance().Find(won.itemId)) // the tables have changed since
    {
        PayBack(winner, won.price, won.shells);
        return SendMail(winner, {.title = "竞拍已结束", .content = "商品已经不在了", .days = 7});
    }
    PutInBag(winner, won.itemId, won.num);
    SendMail(winner, {.title = "竞拍成功",
                      .content = Filled("你拍得的物品已放入背包：{0} ×{1}。",
                                        {Translated(ItemRow(won.itemId).S16_NAME), won.num}),
                      .days = 7});
}

void TurnBidding(Realm& realm, const BiddingTurns& due)
{
    constexpr int64_t pause = 10 * 60;
    FeaturedLot& featured = realm.Get<FeaturedLot>();
    F2C_AuctionInfo& lot = featured.lot;
    lot.nextStartTime = 0;
    if (due.isOver)
    {
        if (Player* winner = realm.Find(lot.uid))
            Schedule(*winner, Now(), LotWon{featured.round, lot.proId, lot.num, lot.price, featured.shells});
        FeatureNext(realm, Now() + pause);
    }
}

void Bid(Player& player, const C2F_MyAuction& request, F2C_MyAuction&)
{
    F2C_AuctionInfo& lot = player.realm.Get<FeaturedLot>().lot;
    Require(lot.proId != 0 && lot.nextStartTime == 0, "竞拍已结束");
    Require(lot.uid != player.id, "1772");
    Require(request.price >= int64_t{lot.price} + MarketRules::leastRaise, "1903");
    const int32_t before =
        std::exchange(player.realm.Get<FeaturedLot>().shells, ChargePointsOrShells(player, request.price));
    if (Player* beaten = player.realm.Find(lot.uid))
    {
        PayBack(*beaten, lot.price, before);
        SendMail(*beaten, {.title = "你的出价被超过",
                           .content = Filled("付出的点数已经退还，可以再次出价：{0} ×{1}。",
                                             {Translated(ItemRow(lot.proId).S16_NAME), lot.num}),
                           .days = 7});
    }
    lot.uid = player.id;
    lot.name = player.profile->userName;
    lot.price = request.price;
}

const Rules kBiddingRules = {ShowBidding, Deliver, TurnBidding, Bid};
} // namespace
} // namespace Server
