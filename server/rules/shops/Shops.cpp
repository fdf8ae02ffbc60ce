// What is sold from the tables: the city's shop, the territory's, and the malls.

#include "config/tables/ActivityTables.h"
#include "config/tables/ShopTables.h"
#include "protocol/C2F_activity_mall.h"
#include "protocol/C2F_activity_mall_status_resp.h"
#include "protocol/C2F_max_Level.h"
#include "protocol/C2F_MaxDengJi.h"
#include "protocol/C2F_ShopBuyItem.h"
#include "protocol/C2F_ShopGiveItem.h"
#include "protocol/C2F_Shopping_mall.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "protocol/C2G_PlayAgain.h"
#include "protocol/M2C_ShopCommodityList.h"
#include "server/Rules.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/Payments.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"
#include "trade/ShopCommodities.h"

namespace Server
{
namespace
{
// Prices are multiplied by up to this many, which is why the sums below are made in 64 bits.
constexpr int32_t mostAtOnce = 9999;

// ---- The city's shop

enum ShopKind
{
    // The values are those of a row's `type`. BuyOrUse deals with the first two and refuses the
    // rest; packs are opened by OpenGiftPacks.
    Goods = 1,
    Feature,
    GiftPack = 4
};

/// Goods that he holds are used, and others bought; the city on his device takes in what is used.
void BuyOrUse(Player& player, const C2F_UseShopCommodity& request, F2C_UseShopCommodity& reply)
{
    const ShopDataProperty& row = RowOf<ShopDataAsset>(request.itemId);
    // A reference into his own holdings, so the changes below need no storing.
    ZModel::ShopCommodity& held = player.Get<Commodities>().Of(request.itemId);
    // Decided once, before the number changes, since the steps below still need to know which of
    // the two it was.
    const bool uses = held.number > 0;
    Require(request.num >= 1 && request.num <= (row.type == Feature ? 1 : mostAtOnce));
    // Goods that are no longer on show can't be bought, but those he holds can still be used.
    Require(uses ? request.num <= held.number : row.is_show != 0);
    reply = {.itemId = request.itemId, .num = request.num, .state = uses};
    if (uses)
        held.number -= request.num;
    else
        Charge(player, kCrystal, int64_t{row.crystal} * request.num);

    if (row.type == Feature)
    {
        // An end of 0 with the flag set means for ever, and is refused. A feature with a time can
        // be bought again once it has run out, not before.
        Require(held.flag == 0 || (held.timeend > 0 && held.timeend <= Now()), "已经购买过了");
        held.flag = 1;
        held.timeend = row.time > 0 ? Now() + row.time : 0;
        return;
    }
    Require(row.type == Goods);
    // Bought goods are just put by, to be used with a later request. Assigning is enough, as he
    // held none.
    if (!uses) return void(held.number = request.num);
    // A row's `numble` is what one piece holds: 3 pieces of 500 give 1500.
    const int64_t amount = int64_t{row.numble} * request.num;
    // Gold isn't granted here. It goes out as an event with the amount, and the function ends.
    if (row.item_id == kGold) return Raise(player, GoldSent{amount});
    Grant(player, row.item_id, amount);
    if (row.item_id != ShopCommodities::provisions) CountGiven(player, row.item_id, -amount);
}

/// The sum tells which packs they are. They hold goods of the shop.
void OpenGiftPacks(Player& player, const CrystalsSpent& spent)
{
    if (spent.purpose != Purpose::GiftPack) return;
    const auto& rows = ShopDataAsset::Instance().ProList;
    const auto isPaid = [&](const ShopDataProperty& row)
    {
        // The sum must be a whole multiple of the price: 900 spent at a price of 300 are 3 packs.
        // The first row that fits is taken, so prices that divide each other depend on the table's
        // order. A price of 0 is left out before it can divide.
        return row.type == GiftPack && row.crystal > 0 && spent.num % row.crystal == 0 &&
               spent.num / row.crystal <= ShopCommodities::mostPacksAtOnce;
    };
    const auto pack = std::ranges::find_if(rows, isPaid);
    Require(pack != rows.end());
    // Pack and goods belong together by having the same item.
    const auto goods = std::ranges::find_if(rows, [&](const ShopDataProperty& row)
                                            { return row.type == Goods && row.item_id == pack->item_id; });
    // The amount divides in the next step, so it can't be 0.
    Require(goods != rows.end() && goods->numble > 0);
    // Counts in pieces of the goods: 3 packs of 5000, with goods of 1000 a piece, add 3 × 5 = 15.
    // The division drops a remainder, so a pack should hold a multiple of its goods.
    player.Get<Commodities>().Of(goods->ID32()).number += spent.num / pack->crystal * (pack->numble / goods->numble);
}

void TellCommodities(Player& player, const LoggedIn&)
{
    player.Tell(M2C_ShopCommodityList{.dataList = player.Get<Commodities>().held});
}

void TellChangedCommodities(Player& player, const Changed<Commodities>& change)
{
    // Sends the whole list again, and just when the holdings differ from before.
    if (change.before.held != player.Get<Commodities>().held) TellCommodities(player, {});
}

// ---- The territory's shop

void Sell(Player& buyer, Player& receiver, const SLGShopDataProperty& row, int32_t num)
{
    // Here 1 in `show` takes a row off sale, while the city's shop wants its `is_show` to be other
    // than 0.
    Require(row.show != 1 && num >= 1 && num <= mostAtOnce);
    Charge(buyer, kCoupon, int64_t{row.price} * num);
    PutInBag(receiver, row.item_id, num);
}

void SellItems(Player& player, const C2F_ShopBuyItem& request, F2C_ShopBuyItem&)
{
    const SLGShopDataProperty& row = RowOf<SLGShopDataAsset>(request.proId);
    Require(row.buy == 0);
    // Items of the kind BagRoom are exempt, so a full bag doesn't keep him from buying one.
    if (ItemRow(row.item_id).temp_bag_type != ItemKind::BagRoom) RequireRoom(player);
    Sell(player, player, row, request.num);
}

void SellPresent(Player& player, const C2F_ShopGiveItem& request, F2C_ShopGiveItem&)
{
    const SLGShopDataProperty& row = RowOf<SLGShopDataAsset>(request.proId);
    Player& receiver = Named(player, request.name);
    RequireReader(receiver);
    // Rows have separate columns for buying (0 allows it) and giving (1 allows it). The length is
    // in bytes, of which a Chinese character takes three in UTF-8.
    Require(row.give == 1 && request.content.size() <= 200);
    Sell(player, receiver, row, request.num);
    // The item is in the bag already. The letter carries no gift, just the news and the buyer's
    // words.
    SendMail(receiver, {.title = Filled("已放入背包：{0} ×{1}", {Translated(row.name), request.num}),
                        .content = request.content,
                        .from = &player});
}

// ---- The malls

void SellFromMall(Player& player, const C2F_Shopping_mall& request, F2C_Shopping_mall& reply)
{
    const mallProperty& row = RowOf<mallAsset>(request.proId);
    // The type sets both price and goods: 1 and 2 cost shells, higher ones points.
    if (row.type <= 2)
        Charge(player, kConch, row.coupon);
    else
        ChargePoints(player, row.coupon);
    // Up to type 4, odd types bring crystals and even ones coupons. Above that the item's id is
    // read from `icon`, where std::stoi throws if the text doesn't begin with a number.
    Grant(player, row.type > 4 ? std::stoi(row.icon) : row.type % 2 == 1 ? kCrystal : kCoupon, row.get_num);
    reply = {.state = row.type, .num = row.get_num};
}

struct ResourcePacks
{
    std::vector<int32_t> bought;
    MEMBERS(bought)
};

void ShowResourcePacks(Player& player, const C2F_activity_mall_status_resp&, F2C_activity_mall_status_resp& reply)
{
    reply.itemids = player.Get<ResourcePacks>().bought;
}

void SellResourcePack(Player& player, const C2F_activity_mall& request, F2C_activity_mall& reply)
{
    const activityProperty& row = RowOf<activityAsset>(reply.itemid = request.itemid);
    // A pack is sold once to a player. Its id in the list is also what ShowResourcePacks sends.
    MarkOnce(player.Get<ResourcePacks>().bought, request.itemid, "已经购买过了");
    Charge(player, kCoupon, row.coupon);
    Grant(player, {{kCrystal, row.crystal}, {kGold, row.gold}});
}

// ---- Skipping the levels, and beginning them anew

constexpr int32_t topLevel = 45;

void SellDirectLevelUp(Player& player, const C2F_max_Level&, F2C_max_Level&)
{
    Require(player.profile->lv >= 10, "等级10级后才可开通直升车");
    // Reads the old value and sets the flag in one step. RiseToTop asks for the same flag later.
    Require(std::exchange(player.profile->libertybuild, 1) == 0, "已经购买过了");
    ChargePoints(player, 150);
    // Who is above the top level already isn't lowered.
    player.profile->lv = std::max(player.profile->lv, topLevel);
}

// Free for whoever has bought the direct rise. StartAnew leaves that flag alone, so he can begin
// at level 1 and rise again without paying twice.
void RiseToTop(Player& player, const C2F_MaxDengJi&, F2C_MaxDengJi& reply)
{
    Require(player.profile->libertybuild != 0 && player.profile->lv < topLevel);
    reply.lv = player.profile->lv = topLevel;
}

void StartAnew(Player& player, const C2G_PlayAgain&, G2C_PlayAgain&)
{
    constexpr int32_t newStartRow = 152;
    // The price stands in a row of the city's shop, so it changes with that table.
    Charge(player, kCrystal, RowOf<ShopDataAsset>(newStartRow).crystal);
    player.profile->lv = 1;
    player.profile->maxPeople = Profile::peopleWithoutHouses;
    // Fills up to the gold of a beginner; who has more keeps it.
    player.profile->gold = std::max(player.profile->gold, Profile::firstGold);
}

const Rules kShopRules = {BuyOrUse,         OpenGiftPacks,     TellCommodities, TellChangedCommodities,
                          SellItems,        SellPresent,       SellFromMall,    Lasting(ShowResourcePacks),
                          SellResourcePack, SellDirectLevelUp, RiseToTop,       StartAnew};
} // namespace
} // namespace Server
