/*
 * Moves equipment between the bag and its wearers, loads heroes with consumables, and shifts
 * soldiers between the city and a hero's places. Pieces never leave the Inventory list: wearing
 * one only rewrites its bagType, heroId and pos, and the Changed<Inventory> event then has heroes
 * and beasts reckoned anew. Consumables do leave it, for a list that the hero keeps. Requests that
 * move soldiers go through ChangeTroops, which checks the place and tells the client the new
 * number.
 */
#include "heroes/HeroRules.h"
#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_ChangeHeroSoldiertPos.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_FeifConsumableEquip.h"
#include "protocol/C2F_FeifDemountConsumable.h"
#include "protocol/C2F_FeifDemountEquip.h"
#include "protocol/C2F_FeifPutInEquip.h"
#include "protocol/C2F_FeifPutInSoldierEquip.h"
#include "protocol/C2F_TroopDeploymentOrderHero.h"
#include "protocol/F2C_UpdatePlayerHeroSoldier.h"
#include "records/online/States.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"

// What heroes and beasts wear and carry, and the soldiers that heroes lead.

namespace Server
{
namespace
{
/// A piece that binds stays his who has worn it.
void TakeOff(ZModel::BagItem& piece)
{
    // A piece with a nonzero N2_ANICOUNT keeps its heroId in the bag, and Wear then refuses it to
    // anybody else.
    piece.bagType = kInBag;
    piece.pos = 0;
    if (ItemRow(piece.itemId).N2_ANICOUNT == 0) piece.heroId = 0;
}

// Heroes, their troops and beasts share this path; only the item class differs. The slot comes
// from the item's row and not from the request, so a client can't choose a wrong one.
void Wear(Player& player, int64_t pieceId, int64_t wearer, int32_t itemClass)
{
    ZModel::BagItem& piece = InBag(player, pieceId);
    const DB_ITEMDBProperty& row = ItemRow(piece.itemId);
    Require(row.N2_WEIGHT == itemClass);
    Require(piece.heroId == 0 || piece.heroId == wearer, "1809");
    // Frees the slot first. The new piece is still kInBag here, so the loop can't take it off
    // again.
    for (ZModel::BagItem& other : player.Get<Inventory>().items)
        if (other.bagType == kWorn && other.heroId == wearer && other.pos == row.N1_STDMODE) TakeOff(other);
    piece.bagType = kWorn;
    piece.heroId = wearer;
    piece.pos = row.N1_STDMODE;
}

// State 1 means that heroId names a beast, which needs enough awakening; otherwise it names a
// hero, whom WhyTooWeak judges.
void PutOn(Player& player, const C2F_FeifPutInEquip& request, F2C_FeifPutInEquip&)
{
    const DB_ITEMDBProperty& row = ItemRow(InBag(player, request.id).itemId);
    if (request.state == 1)
    {
        const ZModel::WarBeastData& beast = BeastOf(player, request.heroId);
        Require(beast.awakening >= row.item_lv, "战兽的觉醒值不够，先去训练吧。");
        return Wear(player, request.id, beast.id, ItemClass::BeastEquip);
    }
    const ZModel::HeroData& hero = HeroOf(player, request.heroId);
    if (const char* lack = HeroRules::WhyTooWeak(hero, row)) Refuse(lack);
    Wear(player, request.id, request.heroId, ItemClass::HeroEquip);
}

void ArmTroops(Player& player, const C2F_FeifPutInSoldierEquip& request, F2C_FeifPutInSoldierEquip&)
{
    Wear(player, request.id, HeroOf(player, request.heroId).id, ItemClass::SoldierEquip);
}

// Room is checked once the piece is back, so that it counts too: with bagNum 50 and 50 seen
// entries, it would be the 51st and is refused.
void Unwear(Player& player, const C2F_FeifDemountEquip& request, F2C_FeifDemountEquip&)
{
    ZModel::BagItem& piece = ItemOf(player, request.id);
    Require(piece.bagType == kWorn && piece.heroId == request.heroId);
    TakeOff(piece);
    RequireRoom(player);
}

// Clears heroId even on pieces that bind, and on those already lying in the bag; otherwise they
// would stay tied to an id that is gone.
void HandBack(Player& player, const Departed& gone)
{
    for (ZModel::BagItem& piece : player.Get<Inventory>().items)
        if (piece.heroId == gone.id)
        {
            TakeOff(piece);
            piece.heroId = 0;
        }
}

// Runs after any change of the inventory, so the functions above needn't reckon anything
// themselves.
void FollowPieces(Player& player, const Changed<Inventory>&)
{
    for (auto& hero : player.Get<Heroes>().heroes) Reckon(player, hero);
    for (auto& beast : player.Get<Beasts>().beasts) Reckon(player, beast);
}

void Carry(Player& player, const C2F_FeifConsumableEquip& request, F2C_FeifConsumableEquip& reply)
{
    constexpr int32_t places = 6, mostInOne = 9999, carriedBag = 5;
    auto& carried = HeroOf(player, request.heroId).consItemList;
    // The id is copied because TakeFromBag erases the record when its last item goes.
    const int32_t itemId = InBag(player, request.id).itemId, num = static_cast<int32_t>(request.num);
    Require(HeroRules::CanCarry(ItemRow(itemId)));
    TakeFromBag(player, request.id, num);
    auto* stack = FindIn(carried, &ZModel::ConsItem::itemId, itemId);
    // A new stack starts at 0, so that the addition and the check of both limits below serve old
    // and new stacks alike. With 9990 carried, 20 more make 10010 and are refused.
    if (!stack) stack = &carried.emplace_back(ZModel::ConsItem{itemId, 0, player.realm.NewId(), request.heroId});
    stack->num += num;
    Require(std::ssize(carried) <= places && stack->num <= mostInOne, "英雄带不下了。");
    reply.item = ZModel::BagItem{
        .itemId = itemId, .num = stack->num, .id = stack->id, .bagType = carriedBag, .heroId = request.heroId};
}

void Unload(Player& player, const C2F_FeifDemountConsumable& request, F2C_FeifDemountConsumable& reply)
{
    auto& carried = HeroOf(player, request.heroId).consItemList;
    ZModel::ConsItem& stack = Need(FindIn(carried, &ZModel::ConsItem::id, request.id));
    const auto num = static_cast<int32_t>(request.num);
    // Without the lower bound, a negative number would add to the hero's stack.
    Require(num > 0 && num <= stack.num);
    PutInBag(player, stack.itemId, num);
    reply = {.heroId = request.heroId, .itemId = stack.itemId, .num = stack.num -= num};
    // Empty stacks go last, because `stack` refers into this list and the reply still reads it.
    std::erase_if(carried, [](const auto& each) { return each.num == 0; });
}

// ---- Troops

/// Adds to a place or takes from it. In a battle the fallen would be missed there.
void ChangeTroops(Player& player, ZModel::HeroData& hero, int32_t pos, int32_t soldierId, int32_t by)
{
    Require(pos >= 1 && pos <= 8);
    Require(!IsInBattle(player, hero.id), "1834");
    // A place that was emptied keeps its stack of 0 until the next call. Dropping it here lets
    // another kind of soldier move in.
    std::erase_if(hero.soldierList, [](const auto& each) { return each.numble == 0; });
    auto* stack = FindIn(hero.soldierList, &ZModel::HeroSoldier::pos, pos);
    if (!stack) stack = &hero.soldierList.emplace_back(ZModel::HeroSoldier{soldierId, 0, pos});
    Require(stack->soldierId == soldierId, "这个位置已有别的兵种。");
    // Taking from an empty place starts at 0, falls below it and is refused.
    Require((stack->numble += by) >= 0, "士兵不足。");
    player.Tell(
        F2C_UpdatePlayerHeroSoldier{.soldierId = soldierId, .numble = stack->numble, .pos = pos, .heroId = hero.id});
}

// Returned by value, since ChangeTroops may erase the stack it was read from.
int32_t KindAt(ZModel::HeroData& hero, int32_t pos)
{
    return Need(FindIn(hero.soldierList, &ZModel::HeroSoldier::pos, pos)).soldierId;
}

void Assign(Player& player, const C2F_AllocationSoldiert& request, F2C_AllocationSoldiert&)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(HeroState{hero.state} == HeroState::InCityIdle || HasEffect(player, hero.id, Effect::Deployment),
            "英雄不在城中，补充士兵需要调兵令。");
    // ChangeTroops takes either sign, so the callers must see to it that num is positive.
    Require(request.num > 0);
    SendToHero(player, request.proId, request.num);
    ChangeTroops(player, hero, request.pos, request.proId, request.num);
    // Compared after the addition, so the newcomers count against the limit.
    Require(PeopleIn(hero.soldierList) <= hero.troopsNumble, "超过了英雄的带兵数。");
}

void SendHome(Player& player, const C2F_DischargeHeroSoldiert& request, F2C_DischargeHeroSoldiert&)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    const int32_t kind = KindAt(hero, request.pos);
    Require(request.num > 0);
    // Comes before BringFromHero, so that too large a number or a hero in battle is refused before
    // the city gets anybody.
    ChangeTroops(player, hero, request.pos, kind, -request.num);
    BringFromHero(player, kind, request.num);
}

// The hero's total stays the same, so the limit isn't checked. Moving 100 of 300 from place 2 to
// an empty place 5 tells the client 200 at 2, then 100 at 5. A target held by another kind is
// refused.
void Regroup(Player& player, const C2F_ChangeHeroSoldiertPos& request, F2C_ChangeHeroSoldiertPos&)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    const int32_t kind = KindAt(hero, request.pos);
    Require(request.num > 0);
    ChangeTroops(player, hero, request.pos, kind, -request.num);
    ChangeTroops(player, hero, request.targetPos, kind, request.num);
}

// Spends one order and begins the effect that Assign accepts in place of being idle in the city.
void OrderDeployment(Player& player, const C2F_TroopDeploymentOrderHero& request, F2C_TroopDeploymentOrderHero&)
{
    const ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(HeroState{hero.state} != HeroState::InCityIdle, "英雄在城中，不需要调兵令。");
    BeginEffect(player, hero.id, Effect::Deployment, ChargeAnyOfKind(player, ItemKind::Deployment));
}

const Rules kRules = {PutOn,  ArmTroops, Unwear,   HandBack, FollowPieces,   Carry,
                      Unload, Assign,    SendHome, Regroup,  OrderDeployment};
} // namespace
} // namespace Server
