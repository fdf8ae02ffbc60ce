/*
 * Repairs, enhances, sells and salvages items at the player's request, and disposes of unwanted
 * equipment by itself as it arrives. Sell and Salvage share GiveUp, which takes the item out of
 * the bag, and both ways of salvaging share Remains. The automatic part reads the options that
 * SetOptions stored and answers the PieceFound event that a grant raises.
 */
#include "config/tables/ItemTables.h"
#include "engine/Random.h"
#include "items/Bag.h"
#include "protocol/C2F_EquipIntensify.h"
#include "protocol/C2F_ResolveEquitData.h"
#include "protocol/C2F_SettingAutoBuild.h"
#include "protocol/C2F_SettingAutoBuildData.h"
#include "protocol/C2F_SLGRepairEquip.h"
#include "protocol/C2F_SLGSellEquip.h"
#include "server/rules/city/Chancellor.h"
#include "server/rules/items/Inventory.h"

// Equipment is repaired, enhanced, sold and salvaged.

namespace Server
{
namespace
{
// Works on worn pieces too. The price is worked out from the piece, so it must be charged before
// the durability is restored.
void Repair(Player& player, const C2F_SLGRepairEquip& request, F2C_SLGRepairEquip&)
{
    ZModel::BagItem& piece = ItemOf(player, request.id);
    Require(piece.currDura < piece.maxDura, "不需要修复");
    Charge(player, kGold, Bag::RepairPrice(piece));
    piece.currDura = piece.maxDura;
    piece.repair = 0;
}

/// A success with a fine gem is worth two levels. A failure costs one, unless the piece is protected.
void Enhance(Player& player, const C2F_EquipIntensify& request, F2C_EquipIntensify& reply)
{
    // A copy, because the charges below can erase records and shift the rest; the piece is looked
    // up again when its level is written.
    const ZModel::BagItem before = ItemOf(player, request.id);
    Require(ItemRow(before.itemId).IsEquipment());
    const auto& steps = EquipIntensifyDataAsset::Instance();
    const auto& step = Need(steps.Find(before.lv + 1), "已经满级。");
    // One level below the top there is no second step, so a fine gem then counts as an ordinary
    // one.
    const bool isFine = ItemRow(request.baoshiId).temp_bag_type == ItemKind::FineGem && steps.Find(before.lv + 2);
    // Everything is charged before the roll, so gems, aid and protection are spent whatever the
    // outcome.
    ChargeKind(player, request.baoshiId, {ItemKind::Gem, ItemKind::FineGem}, step.need_num);
    if (request.intensifyId) ChargeKind(player, request.intensifyId, {ItemKind::Aid, ItemKind::GreatAid});
    if (request.losslessId) ChargeKind(player, request.losslessId, {ItemKind::Protection});

    // Rolls 0 to 99: with a chance of 30, 0 to 29 succeed and 30 to 99 fail.
    const bool hasFailed = Random::Range(0, 100) >= Bag::EnhanceChance(step, request.intensifyId);
    // From level 4 a fine gem leads to 6 and a plain one to 5; a failure leaves 4 with protection
    // and 3 without. Level 0 can't fall further.
    const int32_t lv = !hasFailed           ? before.lv + 1 + isFine
                       : request.losslessId ? before.lv
                                            : std::max(0, before.lv - 1);
    ItemOf(player, request.id).lv = lv;
    // `state` is 0 for a success and 1 for a failure.
    reply = {.lv = lv, .id = request.id, .state = hasFailed};
}

/// Takes it out of the bag, if it is something that may go.
const DB_ITEMDBProperty& GiveUp(Player& player, int64_t id, int32_t num)
{
    // The row is fetched first, as the record may be gone after TakeFromBag. InBag keeps worn
    // pieces from being given up.
    const DB_ITEMDBProperty& row = ItemRow(InBag(player, id).itemId);
    Require(row.is_discard != 1, "无法出售、分解、丢弃");
    TakeFromBag(player, id, num);
    return row;
}

void Sell(Player& player, const C2F_SLGSellEquip& request, F2C_SLGSellEquip&)
{
    Require(GiveUp(player, request.id, 1).IsEquipment());
    Grant(player, kGold, Bag::salePrice);
}

/// Runes turn into powder, equipment into gems.
IdNum Remains(const DB_ITEMDBProperty& row)
{
    // A rune with N2_SOURCE 4 yields 3 powder, and one with 1 still yields 1. Anything that is
    // neither rune nor equipment is refused.
    constexpr int32_t powder = 16040, gem = 16301;
    Require(row.IsEquipment() || row.N2_WEIGHT == ItemClass::Rune);
    return row.IsEquipment() ? IdNum{gem, row.N2_SOURCE} : IdNum{powder, std::max(1, row.N2_SOURCE - 1)};
}

void Salvage(Player& player, const C2F_ResolveEquitData& request, F2C_ResolveEquitData& reply)
{
    // Negative numbers pass here but are refused by TakeFromBag.
    const int32_t num = request.num == 0 ? 1 : request.num; // the window names none for a single one
    const IdNum each = Remains(GiveUp(player, request.id, num));
    Grant(player, {each}, num);
    reply = {.itemId = each.id, .num = each.num * num};
}

// ---- By themselves

struct AutoOptions
{
    std::map<int32_t, std::vector<int64_t>> ticked; // by the requests' `state`, which may be a Chore
    MEMBERS(ticked)
};

// Without stored options the reply's list stays as it was built.
void TellOptions(Player& player, const C2F_SettingAutoBuildData& request, F2C_SettingAutoBuildData& reply)
{
    const auto& ticked = player.Get<AutoOptions>().ticked;
    if (ticked.contains(request.state)) reply.items = ticked.at(request.state);
}

void SetOptions(Player& player, const C2F_SettingAutoBuild& request, F2C_SettingAutoBuild&)
{
    constexpr size_t mostOptions = 100; // or a long list would cost everybody time with each of his requests
    // The range of `state` also bounds the map, to ten lists at most. Each request replaces its
    // list as a whole.
    Require(request.state >= 0 && request.state <= 9 && request.items.size() <= mostOptions);
    player.Get<AutoOptions>().ticked[request.state] = request.items;
}

// The piece has no record yet, so there is nothing to remove; setting isGone keeps Change from
// adding it. Salvage goes before sale and sale before discarding, so a piece ticked for several
// meets the first that applies.
void GetRidOf(Player& player, const PieceFound& piece)
{
    const auto& ticked = player.Get<AutoOptions>().ticked;
    const auto takes = [&](Chore way)
    {
        const auto options = ticked.find(static_cast<int32_t>(way));
        // Ticking isn't enough: the chore must be delegated as well at the moment the piece
        // arrives.
        return options != ticked.end() && Bag::IsScrap(piece.row, options->second) && IsDelegated(player, way);
    };
    if (takes(Chore::Salvage))
        Grant(player, {Remains(piece.row)});
    else if (takes(Chore::Sell))
        Grant(player, kGold, Bag::salePrice);
    else if (!takes(Chore::Discard))
        return;
    piece.isGone = true;
}

const Rules kRules = {Repair, Enhance, Sell, Salvage, TellOptions, SetOptions, GetRidOf};
} // namespace
} // namespace Server
