// Two players exchange items. Nothing leaves a bag until both have confirmed.

#include "protocol/C2F_BeginPlayerDeal.h"
#include "protocol/C2F_ConfirmPlayerDeal.h"
#include "protocol/C2F_HavePlayerDeal.h"
#include "protocol/C2F_PlayerBeginDeal.h"
#include "protocol/C2F_PlayerCloseDeal.h"
#include "protocol/C2F_PlayerDealItem.h"
#include "protocol/C2F_PlayerDelDealItem.h"
#include "protocol/C2F_PlayerUseDeal.h"
#include "protocol/C2F_RefusePlayerDeal.h"
#include "protocol/C2F_SendConfirmPlayerDeal.h"
#include "protocol/C2F_SendPlayerCloseDeal.h"
#include "protocol/C2F_SendPlayerDealItem.h"
#include "protocol/C2F_SendRefusePlayerDeal.h"
#include "protocol/G2C_SendShowTips.h"
#include "server/Rules.h"
#include "server/rules/items/Inventory.h"

namespace Server
{
namespace
{
struct Deal
{
    int64_t asked = 0, partner = 0;     // whom he has asked, and with whom he deals
    std::vector<ZModel::BagItem> offer; // as each stood in his bag then, with how many he gives
    int64_t number = 0;                 // of the offer as it stands, by which the other agrees to it
    bool isConfirmed = false;
    MEMBERS(asked, partner, offer, number, isConfirmed)
};
constexpr int32_t dealFee = 5000; // gold, of whoever receives something

Player& PartnerOf(Player& player) { return Need(player.realm.Find(player.Get<Deal>().partner), "对方结束了交易"); }

void RequireFree(Player& other)
{
    Require(other.IsOnline(), "对方不在线");
    Require(other.Get<Deal>().partner == 0, "对方正在交易");
}

void AskToDeal(Player& player, const C2F_PlayerUseDeal& request, F2C_PlayerUseDeal&)
{
    Player& other = Subject(player, request.uid);
    Require(&other != &player && player.Get<Deal>().partner == 0);
    RequireFree(other);
    RequirePause(player, "invitation", 5); // it covers the other's screen
    player.Get<Deal>().asked = other.id;
    other.Tell(C2F_HavePlayerDeal{.uid = player.id, .name = player.profile->userName});
}

void RefuseDeal(Player& player, const C2F_RefusePlayerDeal& request, F2C_RefusePlayerDeal&)
{
    Player& asker = Subject(player, request.uid);
    if (asker.Get<Deal>().asked != player.id) return; // the asker has given it up, or deals with another
    asker.Get<Deal>().asked = 0;
    asker.Tell(C2F_SendRefusePlayerDeal{});
}

void BeginDeal(Player& player, const C2F_PlayerBeginDeal& request, F2C_PlayerBeginDeal&)
{
    Player& asker = Subject(player, request.uid);
    if (player.Get<Deal>().partner == asker.id) return; // each has asked the other, who was quicker
    RequireFree(asker);
    Require(asker.Get<Deal>().asked == player.id, "申请已经失效");
    Require(player.Get<Deal>().partner == 0);
    for (const auto& [one, other] : {std::pair{&player, &asker}, {&asker, &player}})
    {
        one->Get<Deal>() = {.partner = other->id};
        one->Tell(C2F_BeginPlayerDeal{.uid = other->id, .name = other->profile->userName});
    }
}

/// Takes the item out of the player's offer, and puts so many back in. What somebody has confirmed stays as it is.
std::vector<ZModel::DealItemData> ChangeOffer(Player& player, int64_t id, int32_t num)
{
    Player& partner = PartnerOf(player);
    Deal& deal = player.Get<Deal>();
    Require(!deal.isConfirmed && !partner.Get<Deal>().isConfirmed, "有一方已同意，不能再改。要改请结束交易，再重新开始");
    std::erase_if(deal.offer, [id](const ZModel::BagItem& one) { return one.id == id; });
    if (num > 0) deal.offer.emplace_back(InBag(player, id)).num = num;
    ++deal.number;
    std::vector<ZModel::DealItemData> items;
    for (const ZModel::BagItem& one : deal.offer) items.push_back({.itemId = one.itemId, .num = one.num, .id = one.id});
    partner.Tell(C2F_SendPlayerDealItem{.uid = player.id, .datas = items, .items = deal.offer, .number = deal.number});
    return items;
}

const ZModel::BagItem& Dealable(Player& player, int64_t id, int32_t num)
{
    const ZModel::BagItem& item = InBag(player, id);
    const DB_ITEMDBProperty& row = ItemRow(item.itemId);
    Require(num >= 1 && num <= item.num && row.is_sell == 0 && !(row.IsEquipment() && item.bangDing >= 1));
    return item;
}

void OfferItem(Player& player, const C2F_PlayerDealItem& request, F2C_PlayerDealItem& reply)
{
    Dealable(player, request.id, request.num);
    reply.datas = ChangeOffer(player, request.id, request.num);
    Require(reply.datas.size() <= 12, "1955");
}

void TakeBackItem(Player& player, const C2F_PlayerDelDealItem& request, F2C_PlayerDelDealItem& reply)
{
    reply.datas = ChangeOffer(player, request.id, 0);
}

/// He may have used some of it since, or set a poor rune into a piece.
bool HasOffer(Player& player)
{
    const auto& items = player.Get<Inventory>().items;
    const auto has = [&](ZModel::BagItem one)
    {
        const ZModel::BagItem* item = FindIn(items, &ZModel::BagItem::id, one.id);
        return item && std::exchange(one.num, item->num) <= item->num && one == *item;
    };
    return std::ranges::all_of(player.Get<Deal>().offer, has);
}

/// Whoever receives something pays the fee. Where he can't, he is told so, and so is who waits for him.
bool LacksFee(Player& receiver, Player& giver)
{
    if (giver.Get<Deal>().offer.empty() || Owned(receiver, kGold) >= dealFee) return false;
    receiver.Tell(G2C_SendShowTips{.content = "收到物品要付5000金币手续费，你的金币不够"});
    giver.Tell(G2C_SendShowTips{.content = "对方付不起5000金币的手续费"});
    return true;
}

void HandOver(Player& giver, Player& receiver, const std::vector<ZModel::BagItem>& offer)
{
    if (!offer.empty()) Charge(receiver, kGold, dealFee);
    for (const ZModel::BagItem& one : offer)
    {
        const ZModel::BagItem item = Dealable(giver, one.id, one.num);
        TakeFromBag(giver, one.id, one.num);
        if (ItemRow(item.itemId).IsEquipment())
            receiver.Get<Inventory>().items.push_back(item); // as it is, with its enhancement and rune
        else
            PutInBag(receiver, item.itemId, one.num);
    }
}

void ConfirmDeal(Player& player, const C2F_ConfirmPlayerDeal& request, F2C_ConfirmPlayerDeal& reply)
{
    Player& partner = PartnerOf(player);
    Require(request.number == partner.Get<Deal>().number, "对方刚改了所出的物品，请看清再按“交易”");
    Require(HasOffer(player), "1697");
    Require(HasOffer(partner), "对方已没有所出的物品，请结束这次交易");
    if (LacksFee(player, partner) || LacksFee(partner, player))
    {
        reply.error = ErrorCode::ERR_MyErrorCode;
        return;
    }
    player.Get<Deal>().isConfirmed = true;
    if (!partner.Get<Deal>().isConfirmed)
        return partner.Tell(G2C_SendShowTips{.content = "对方已同意，按“交易”就成交"});
    HandOver(player, partner, std::exchange(player.Get<Deal>(), {}).offer);
    HandOver(partner, player, std::exchange(partner.Get<Deal>(), {}).offer);
    player.realm.ReplyFirst();
    for (Player* one : {&player, &partner}) one->Tell(C2F_SendConfirmPlayerDeal{});
}

void BreakOff(Player& player, const LoggedOut&)
{
    Player* partner = player.realm.Find(std::exchange(player.Get<Deal>(), {}).partner);
    if (!partner) return;
    partner->Get<Deal>() = {};
    partner->Tell(C2F_SendPlayerCloseDeal{});
}

void CloseDeal(Player& player, const C2F_PlayerCloseDeal&, F2C_PlayerCloseDeal&) { BreakOff(player, {}); }
/// One may be left from before a stop of the server.
void ForgetDeal(Player& player, const LoggedIn&) { BreakOff(player, {}); }

const Rules kDealRules = {AskToDeal,   RefuseDeal, BeginDeal, OfferItem, TakeBackItem,
                          ConfirmDeal, BreakOff,   CloseDeal, ForgetDeal};
} // namespace
} // namespace Server
