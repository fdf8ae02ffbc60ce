// The auction house's lots at fixed prices. Buyers pay points; sellers get as many shells, less the commission.

#include "server/rules/trade/Auctions.h"

#include "common/FilterWord.h"
#include "config/tables/ItemTables.h"
#include "config/tables/LanguageTables.h"
#include "protocol/C2F_AuctionItem.h"
#include "protocol/C2F_AuctionItemList.h"
#include "protocol/C2F_BuyAuctionItem.h"
#include "protocol/C2F_MyAuctionItemList.h"
#include "protocol/C2F_SearchAuctionItem.h"
#include "protocol/C2F_StopCellAuctionItem.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"
#include "server/rules/trade/Market.h"
#include "trade/MarketRules.h"

namespace Server
{
namespace
{
// Lets players sell items from their bags at a fixed price, beside wares of the computer's lords
// that are renewed daily. AddLot numbers each lot and puts it at the end of the realm's list;
// TakeLot removes it when it is bought, withdrawn, sold to the lords or at its end, and the caller
// then delivers the item or pays the seller. Only the lords' own leftovers are erased directly, by
// StockLots. As a listed item is no longer in its seller's bag, a lot must not be removed without
// settling it.
struct Lot
{
    int64_t id = 0, seller = 0, endTime = 0;
    int32_t price = 0;
    ZModel::BagItem item; // as it left the seller's bag
    MEMBERS(id, seller, endTime, price, item)
};
struct AuctionHouse
{
    std::vector<Lot> lots;
    // Only ever counts up, so an old appointment can't meet a newer lot under the same id. At 0
    // the house has never been stocked.
    int64_t lastId = 0;
    MEMBERS(lots, lastId)
};
struct LotSearch
{
    // Kept for each player because a request for a page says only that it is a search, not for
    // what.
    C2F_SearchAuctionItem last;
    MEMBERS(last)
};
struct LotEnds
{
    int64_t lot = 0;
    MEMBERS(lot)
};

/// The computer's lords take a lot whose pieces cost no more than theirs.
struct LordsBuy
{
    int64_t lot = 0;
    MEMBERS(lot)
};

struct Ware
{
    // The price is for all num pieces together: {16013, 5, 60} is five for 60, or 12 each.
    int32_t itemId, num, price;
};
constexpr Ware kComputerWares[] = {{15602, 1, 40},   {15604, 1, 35},  {16225, 1, 90},  {16319, 1, 80}, {16320, 1, 80},
                                   {16605, 1, 120},  {16541, 1, 150}, {16544, 1, 150}, {16010, 2, 30}, {16013, 5, 60},
                                   {16026, 10, 200}, {16402, 1, 60},  {16170, 3, 45},  {16042, 5, 30}, {16715, 10, 50}};

void AddLot(Realm& realm, Lot lot)
{
    AuctionHouse& house = realm.Get<AuctionHouse>();
    lot.id = ++house.lastId;
    house.lots.push_back(lot);
    // Lots of the computer's lords need no appointment, as StockLots clears them away each new
    // day.
    if (!Player::IsComputerId(lot.seller)) Schedule(realm, lot.endTime, LotEnds{lot.id});
}

/// Those of the computer's lords last until midnight, and then come anew.
void StockLots(Realm& realm, const NewDay&)
{
    std::erase_if(realm.Get<AuctionHouse>().lots, [](const Lot& lot) { return Player::IsComputerId(lot.seller); });
    for (const Ware& ware : kComputerWares)
        if (const Player* lord = ComputerSeller(realm, ware.itemId))
            AddLot(realm, {.seller = lord->id,
                           .endTime = StartOfDay(DayOf(Now()) + 1),
                           .price = ware.price,
                           .item = {.itemId = ware.itemId, .num = ware.num}});
}

void OpenAuctionHouse(Realm& realm, const Opened&)
{
    // Asks for the counter rather than for an empty list, so wares that were sold out don't come
    // back before the next day.
    if (realm.Get<AuctionHouse>().lastId == 0) StockLots(realm, {});
}

Lot TakeLot(Realm& realm, int64_t id)
{
    auto& lots = realm.Get<AuctionHouse>().lots;
    // A copy, since the erasing below would leave a reference to the lot dangling. Callers go on
    // using it for delivery and payment.
    const Lot lot = Need(FindIn(lots, &Lot::id, id), "商品已经不在了");
    std::erase_if(lots, [id](const Lot& each) { return each.id == id; });
    Cancel(realm, LotEnds{id});
    return lot;
}

/// None when the tables have lost the item since. Such a lot isn't seen, and goes back to its seller in time.
const DB_ITEMDBProperty* RowOfLot(const Lot& lot) { return DB_ITEMDBAsset::Instance().Find(lot.item.itemId); }

/// A player's piece of equipment stays the piece that it was.
void DeliverLot(Player& to, const Lot& lot)
{
    const DB_ITEMDBProperty* row = RowOfLot(lot);
    // Goods that are merely counted go into the bag by number, and so does equipment of the
    // computer's lords, whose lots have no item id. Only a player's equipment, or an item without
    // a row, is put back as the very object that was listed.
    if (row && (lot.item.id == 0 || !row->IsEquipment())) return PutInBag(to, lot.item.itemId, lot.item.num);
    ZModel::BagItem& item = to.Get<Inventory>().items.emplace_back(lot.item);
    if (!row) item.id = to.realm.NewId(); // the rest of the stack may have it
}

ZModel::AuctionData EntryOfLot(const Lot& lot)
{
    ZModel::AuctionData entry{
        .itemId = lot.item.itemId, .endTime = lot.endTime, .number = lot.item.num, .price = lot.price, .id = lot.id};
    // Only a player's lot has an item id, so the details of a single piece are sent just for
    // those.
    if (lot.item.id != 0) entry.item = lot.item;
    return entry;
}

/// As the window's tabs have them; 0 stands for all.
int32_t CategoryOf(const DB_ITEMDBProperty& item)
{
    constexpr std::pair<int, int32_t> categories[] = {
        {ItemClass::HeroEquip, 1},  {ItemClass::SoldierEquip, 2}, {ItemClass::BeastEquip, 3}, {ItemClass::SkillBook, 4},
        {ItemClass::BeastSkill, 4}, {ItemClass::BeastGoods, 5},   {ItemClass::Food, 5},       {ItemClass::Recipe, 5},
        {ItemClass::Rune, 6},       {ItemClass::RuneMaterial, 6}};
    // Takes every class that the table above doesn't name, so no lot is missing from all the tabs.
    constexpr int32_t others = 7;
    const auto* found = FindIn(categories, &std::pair<int, int32_t>::first, item.N2_WEIGHT);
    return found ? found->second : others;
}

/// In any language, and whichever letters are capitals.
bool IsCalled(const DB_ITEMDBProperty& item, const std::string& part)
{
    const auto holdsIt = [&](const std::string& name)
    { return Folded(name).find(Folded(part)) != std::u16string::npos; };
    const langProperty* names = langAsset::Instance().Find(item.S16_NAME);
    // An item without a row in the language table can still be found by its own name.
    return holdsIt(item.S16_NAME) || (names && std::ranges::any_of(names->others, holdsIt));
}

/// Who names only the least level sends it as the highest, too.
bool IsSought(const DB_ITEMDBProperty& item, const C2F_SearchAuctionItem& search)
{
    const int32_t level = item.N2_RESERVED;
    // From 30 to 30 means level 30 and above, from 30 to 40 means just that range, and 0 to 0
    // leaves the level open.
    return level >= search.minLv && (search.maxLv <= search.minLv || level <= search.maxLv) &&
           (search.quality == 0 || item.N2_SOURCE == search.quality) && IsCalled(item, search.name);
}

/// Pages are counted from 1, and the newest lots come first.
void ListLots(Player& player, const C2F_AuctionItemList& request, F2C_AuctionItemList& reply)
{
    constexpr int32_t onPage = MarketRules::lotsOnPage;
    std::vector<ZModel::AuctionData> found;
    for (const Lot& lot : player.realm.Get<AuctionHouse>().lots)
    {
        const DB_ITEMDBProperty* item = RowOfLot(lot);
        if (!item || (request.type != 0 && CategoryOf(*item) != request.type)) continue;
        if (!request.isSearch || IsSought(*item, player.Get<LotSearch>().last)) found.push_back(EntryOfLot(lot));
    }
    // Lots are stored in the order of their ids, so turning the list round puts the newest first.
    std::ranges::reverse(found);
    const auto count = static_cast<int32_t>(found.size());
    reply.index = request.type;
    // An empty list still has one page, which keeps the bounds of the clamp below in order. A page
    // past the end becomes the last one.
    reply.maxCount = std::max(1, (count + onPage - 1) / onPage);
    reply.count = std::clamp(request.pages, 1, reply.maxCount);
    // With 10 to a page, page 3 of 23 lots would run from 20 to min(30, 23) = 23; without the
    // minimum it would reach past the end.
    reply.datas.assign(found.begin() + (reply.count - 1) * onPage,
                       found.begin() + std::min(reply.count * onPage, count));
    // The featured lot is told in answer to this.
    Raise(player, LotsViewed{});
}

void SearchLots(Player& player, const C2F_SearchAuctionItem& request, F2C_SearchAuctionItem&)
{
    // Finds nothing yet: the lots come when a page is asked for with isSearch set.
    player.Get<LotSearch>().last = request;
}

void ListOwnLots(Player& player, const C2F_MyAuctionItemList&, F2C_MyAuctionItemList& reply)
{
    for (const Lot& lot : player.realm.Get<AuctionHouse>().lots)
        if (lot.seller == player.id && RowOfLot(lot)) reply.datas.push_back(EntryOfLot(lot));
}

void ListItem(Player& player, const C2F_AuctionItem& request, F2C_AuctionItem&)
{
    constexpr int32_t hours[] = {12, 24, 48}, mostLots = 20;
    ZModel::BagItem item = InBag(player, request.id);
    Require(MarketRules::MayTradeLots(*player.profile), "VIP等级达到VIP1以后才可出售物品");
    Require(item.bangDing == 0 && ItemRow(item.itemId).is_sell == 0, "1773");
    Require(request.price >= 1, "1774");
    Require(request.timeIndex >= 0 && request.timeIndex < std::ssize(hours));
    Require(std::ranges::count(player.realm.Get<AuctionHouse>().lots, player.id, &Lot::seller) < mostLots,
            "上架的商品太多了");
    // Neither WithdrawLot nor ReturnLot gives this fee back.
    Charge(player, kGold, MarketRules::listingFee);
    // The assignment also cuts the lot's copy down to the number offered; the rest of the stack
    // stays in the bag.
    TakeFromBag(player, request.id, item.num = request.num);
    AddLot(player.realm, {.seller = player.id,
                          .endTime = Now() + hours[request.timeIndex] * 3600,
                          .price = request.price,
                          .item = item});
    const Ware* alike = FindIn(kComputerWares, &Ware::itemId, item.itemId);
    // Compares prices per piece without dividing. Against five for 60, three for 36 give 36 * 5 =
    // 180 <= 60 * 3 = 180 and are taken, while three for 37 give 185 and aren't.
    if (alike && int64_t{request.price} * alike->num <= int64_t{alike->price} * item.num)
        Schedule(player.realm, Now() + 3600, LordsBuy{player.realm.Get<AuctionHouse>().lastId});
}

void PaySeller(Realm& realm, const Lot& lot)
{
    Player* seller = realm.Find(lot.seller);
    if (!seller) return;
    // The commission is rounded down, in the seller's favour: at 5 percent, a price of 30 would
    // cost him 1 and leave 29.
    const int64_t shells = lot.price - int64_t{lot.price} * MarketRules::commission / 100;
    Grant(*seller, kConch, shells);
    SendMail(*seller, {.title = "拍卖的商品已售出",
                       .content = Filled("货款扣除手续费后已经到账：{0} ×{1}，{2}贝壳。",
                                         {Translated(ItemRow(lot.item.itemId).S16_NAME), lot.item.num, shells}),
                       .days = 7});
}

void SellLotToLord(Realm& realm, const LordsBuy& due)
{
    // Within the hour the lot may have been bought or withdrawn, and TakeLot would refuse. The
    // item itself goes to nobody; only the seller is paid.
    if (FindIn(realm.Get<AuctionHouse>().lots, &Lot::id, due.lot)) PaySeller(realm, TakeLot(realm, due.lot));
}

void BuyLot(Player& player, const C2F_BuyAuctionItem& request, F2C_BuyAuctionItem&)
{
    // Taking the lot also cancels its end, so it can't be returned to the seller after the sale.
    const Lot lot = TakeLot(player.realm, request.id);
    Require(MarketRules::MayTradeLots(*player.profile), "VIP等级达到VIP1以后才可购买物品");
    Require(lot.seller != player.id, "不能购买自己的商品");
    RequireRoom(player);
    ChargePointsOrShells(player, lot.price);
    DeliverLot(player, lot);
    PaySeller(player.realm, lot);
}

void WithdrawLot(Player& player, const C2F_StopCellAuctionItem& request, F2C_StopCellAuctionItem&)
{
    const Lot lot = TakeLot(player.realm, request.id);
    Require(lot.seller == player.id);
    DeliverLot(player, lot);
}

void ReturnLot(Realm& realm, const LotEnds& due)
{
    // The lot may be gone already, which is no error for an appointment.
    if (!FindIn(realm.Get<AuctionHouse>().lots, &Lot::id, due.lot)) return;
    const Lot lot = TakeLot(realm, due.lot);
    Player* seller = realm.Find(lot.seller);
    if (!seller) return;
    DeliverLot(*seller, lot);
    // An item that has lost its row is given back as well, but has no name to write about.
    if (const DB_ITEMDBProperty* row = RowOfLot(lot))
        SendMail(*seller, {.title = "拍卖的商品没有售出",
                           .content = Filled("物品已放回背包：{0} ×{1}。", {Translated(row->S16_NAME), lot.item.num}),
                           .days = 7});
}

const Rules kAuctionRules = {StockLots, OpenAuctionHouse, Lasting(ListLots), SearchLots, Lasting(ListOwnLots),
                             ListItem,  BuyLot,           WithdrawLot,       ReturnLot,  SellLotToLord};
} // namespace
} // namespace Server
