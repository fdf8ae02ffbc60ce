// Hiring and training merchants, and loading them at home.

#include "server/rules/trade/Merchants.h"

#include "protocol/C2F_MerchantLoadingUnloading.h"
#include "protocol/C2F_MerchantLoadMoney.h"
#include "protocol/C2F_MerchantWashAttPoint.h"
#include "protocol/C2F_OtherMerchantInfo.h"
#include "protocol/C2F_RecruitMerchant.h"
#include "protocol/F2C_MerchantAddAttPoint.h"
#include "protocol/W2C_InformMerchantData.h"
#include "protocol/W2C_InformMerchantList.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/city/Tavern.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/items/Inventory.h"
#include "trade/TradeRoutes.h"

namespace Server
{
namespace
{
// Keeps each player's hired merchants and handles what happens to them at home: hiring, training,
// renaming, loading goods and filling the purse. Nearly all of it works on the player's
// `Merchants` record, looking a merchant up by id and changing him in place; the client hears of
// it because the changed record is compared with the one before. The load he can bear is stored,
// not worked out on reading, so hiring and both kinds of training reckon it anew. The functions at
// the end also serve merchants on the road and in towns.
constexpr int32_t kOfBishop = 1; // a request's state

void TellMerchants(Player& player, const LoggedIn&)
{
    player.Tell(W2C_InformMerchantList{.datas = player.Get<Merchants>().hired});
}

// One who wasn't in the record before counts as changed, so a new hire is told here too. One who
// has left the record is not.
void TellChangedMerchants(Player& player, const Changed<Merchants>& change)
{
    for (const Merchant& merchant : player.Get<Merchants>().hired)
        if (const Merchant* before = FindIn(change.before.hired, &Merchant::id, merchant.id);
            !before || *before != merchant)
            player.Tell(W2C_InformMerchantData{.data = merchant});
}

// Must follow whatever may alter his strength, or `bearLoad` stays at the old figure. A strength
// of 25 gives 2500.
void ReckonLoad(Merchant& merchant)
{
    constexpr int32_t loadForStrength = 100;
    merchant.bearLoad = loadForStrength * GetNeedAtt(merchant, Strength);
}

// The reference points into the vector and holds only until someone else is hired or dismissed.
const Merchant& Hire(Player& player, const ZModel::Tavern& who)
{
    Merchant& hired = player.Get<Merchants>().hired.emplace_back(NewRecruit<Merchant>(player, who));
    ReckonLoad(hired);
    return hired;
}

/// The tavern lists charm, speed and eloquence in another order than the merchant's record.
void RecruitMerchant(Player& player, const C2F_RecruitMerchant& request, F2C_RecruitMerchant& reply)
{
    ZModel::Tavern who = TakeCandidate(player, request.id, Calling::Merchant);
    // The tuple on the right copies all three values before any is written. Command 30, corporeity
    // 25 and intelligence 20 become 25, 20 and 30.
    std::tie(who.intelligence, who.command, who.corporeity) = std::tuple(who.command, who.corporeity, who.intelligence);
    reply.data = Hire(player, who);
    reply.id = request.id;
}

void GiveMerchant(Player& player, const Enriched&)
{
    // Only an empty list gets him, so a second `Enriched` brings no twin.
    if (player.IsComputer() || !player.Get<Merchants>().hired.empty()) return;
    // These gifts are already in the order of the merchant's record and need no exchange as in
    // `RecruitMerchant`.
    Hire(player, {.proId = 202,
                  .name = LocalText{"白景行", "Bai Jingxing"}.Here(),
                  .strength = 20,
                  .command = 30,
                  .corporeity = 25,
                  .intelligence = 20,
                  .quality = 3});
}

void TrainMerchant(Player& player, const C2F_MerchantAddAttPoint& request, F2C_MerchantAddAttPoint&)
{
    // Leaves before the lookup, since the id is then not a merchant's.
    if (request.state == kOfBishop) return Raise(player, AskedOfBishop<C2F_MerchantAddAttPoint>{request});
    Merchant& merchant = MerchantOf(player, request.mId);
    SpendPoints(merchant, request);
    ReckonLoad(merchant);
}

void RetrainMerchant(Player& player, const C2F_MerchantWashAttPoint& request, F2C_MerchantWashAttPoint&)
{
    // Stands before the branch, so that washing a bishop's points is paid for here as well.
    ChargeAnyOfKind(player, ItemKind::PointWash);
    if (request.state == kOfBishop) return Raise(player, AskedOfBishop<C2F_MerchantWashAttPoint>{request});
    Merchant& merchant = MerchantOf(player, request.mId);
    ForgetPoints(merchant);
    ReckonLoad(merchant);
}

void TeachMerchant(Player& player, const ExperienceGiven& given)
{
    if (given.who != Taught::Merchant) return;
    GainExperience(MerchantOf(player, given.id), given.exp);
    // Set only once the merchant was found and taught; it tells whoever raised the event that it
    // was taken up.
    given.isDone = true;
}

void RenameMerchant(Player& player, const Rename& rename)
{
    if (rename.kind != Renamed::Merchant) return;
    MerchantOf(player, rename.id).name = rename.name;
    rename.isDone = true;
}

/// Between him and the bag, which also takes goods of the kinds that the city keeps for itself.
void MoveGoods(Player& player, const C2F_MerchantLoadingUnloading& request, F2C_MerchantLoadingUnloading& reply)
{
    constexpr int32_t unloading = 1;
    Merchant& merchant = MerchantAt(player, request.mid, 0);
    if (request.state == unloading)
    {
        // Goes first, because it refuses more than he carries; the bag gets only what he really
        // had.
        UnloadGoods(merchant, request.itemId, request.num);
        PutInBag(player, request.itemId, request.num);
    }
    else
    {
        // The request names the kind of item, but the bag is charged by the stack's own id.
        const BagItem* held = FindIn(player.Get<Inventory>().items, &BagItem::itemId, request.itemId);
        Require(ItemRow(request.itemId).is_trade != 0);
        TakeFromBag(player, Need(held, "1697").id, request.num);
        LoadGoods(merchant, request.itemId, request.num);
    }
    reply.data = merchant;
}

void MoveMoney(Player& player, const C2F_MerchantLoadMoney& request, F2C_MerchantLoadMoney& reply)
{
    Merchant& merchant = MerchantAt(player, request.mid, 0);
    // `request.gold` is the sum he shall hold afterwards, not what is added.
    FillPurse(player, merchant, request.gold);
    reply.data = merchant;
}

void ShowMerchant(Player& player, const C2F_OtherMerchantInfo& request, F2C_OtherMerchantInfo& reply)
{
    // May be another player than the one who asks, so his record is only read.
    Player& lord = Need(player.realm.Find(request.uid));
    const Merchant& merchant = MerchantOf(lord, request.mid);
    reply = {.id = merchant.id,
             .proId = merchant.proId,
             .name = merchant.name,
             .userName = lord.profile->userName,
             .quality = merchant.quality,
             .gold = merchant.gold,
             .lv = merchant.lv,
             .exp = merchant.exp,
             .itemList = merchant.itemList};
    // The sum of his four gifts: 20, 30, 25 and 20 make 95.
    for (const int32_t gift : {Strength, Command, Corporeity, Intelligence})
        reply.pingfengcount += GetNeedAtt(merchant, gift);
}

const Rules kMerchantRules = {TellMerchants,   TellChangedMerchants, RecruitMerchant, GiveMerchant, TrainMerchant,
                              RetrainMerchant, TeachMerchant,        RenameMerchant,  MoveGoods,    MoveMoney,
                              ShowMerchant};
} // namespace

Merchant& MerchantOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Merchants>().hired, &Merchant::id, id), "没有这个商人");
}

Merchant& MerchantAt(Player& player, int64_t id, int32_t siteId)
{
    Merchant& merchant = MerchantOf(player, id);
    Require(TradeRoutes::IsIdleAt(merchant, siteId), "商人不在这里");
    return merchant;
}

void FillPurse(Player& player, Merchant& merchant, int32_t gold)
{
    Require(gold >= 0);
    // Sales may leave him with more than his level allows. He may keep that or give some back, but
    // not add to it: with a limit of 1000 and 1500 in hand, 1500 and 800 pass, 1600 doesn't.
    Require(gold <= std::max(merchant.gold, RowOf<MerchantLvDataAsset>(merchant.lv).gold), "商人带不了这么多金币");
    // From 300 to 500 his lord pays 200; from 300 to 100 he gets 200 back.
    if (gold > merchant.gold)
        Charge(player, kGold, gold - merchant.gold);
    else
        Grant(player, kGold, merchant.gold - gold);
    merchant.gold = gold;
}

void LoadGoods(Merchant& merchant, int32_t itemId, int32_t num)
{
    Require(num >= 1);
    // Checked before a stack is made, so a refusal leaves no empty one behind.
    Require(num <= TradeRoutes::RoomFor(merchant, itemId), "商人负重不足");
    auto* stack = FindIn(merchant.itemList, &ZModel::SLGItemData::itemId, itemId);
    // Keeps one stack for each item, which is why `UnloadGoods` need look at only one.
    if (!stack) stack = &merchant.itemList.emplace_back(ZModel::SLGItemData{.itemId = itemId});
    stack->number += num;
}

void UnloadGoods(Merchant& merchant, int32_t itemId, int32_t num)
{
    auto& stack = Need(FindIn(merchant.itemList, &ZModel::SLGItemData::itemId, itemId), "1697");
    Require(num >= 1 && num <= stack.number, "1697");
    stack.number -= num;
    // An empty `itemList` has to mean that he carries nothing: village fees and the notice of
    // empty hands on automatic runs depend on it. As stacks vanish here, `TradeAll` walks over a
    // copy of the list.
    std::erase_if(merchant.itemList, [](const auto& each) { return each.number == 0; });
}
} // namespace Server
