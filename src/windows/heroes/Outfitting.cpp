/*
 * Builds the menus for gear, supplies, skills and beasts, and draws worn gear and beasts into
 * cells. An Offer function pairs labels with actions and hands them to ItemActions::ShowMenu; an
 * action runs when its entry is picked, so it carries copies of the ids it needs. Actions end in a
 * request to the server, some after a question about binding, number or material. Nothing here
 * changes the records, so the windows show a result once they are drawn from new data.
 */
#include "windows/heroes/Outfitting.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "framework/window/SceneManager.h"
#include "heroes/HeroRules.h"
#include "items/Bag.h"
#include "items/ItemRules.h"
#include "protocol/C2F_FeifConsumableEquip.h"
#include "protocol/C2F_FeifDemountConsumable.h"
#include "protocol/C2F_FeifDemountEquip.h"
#include "protocol/C2F_FeifPutInEquip.h"
#include "protocol/C2F_FeifPutInSoldierEquip.h"
#include "protocol/C2F_HeroAddWarBeast.h"
#include "protocol/C2F_HeroEatMedicine.h"
#include "protocol/C2F_HeroForgetSkill.h"
#include "protocol/C2F_HeroStudySkill.h"
#include "protocol/C2F_RepairFuWeng.h"
#include "protocol/C2S_SLGAbandonBagItem.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/bag/ItemActions.h"
#include "windows/heroes/HeroWindows.h"
#include <fmt/format.h>

namespace
{
// Checks in order: whose piece it is, whether it is soldier gear, the hero's level, then his
// attributes. Soldier gear has its own request and skips the last two. A level 12 hero with a
// piece whose N2_RESERVED is 15 is told that 15 is needed. If no hero has the wearer's id, as with
// a beast, those two checks are skipped as well.
void PutOn(Owner owner, const BagItem& piece, int64_t wearer, int32_t state)
{
    const DB_ITEMDBProperty& row = Bag::RowOf(piece.itemId);
    const auto hero = CityManage::Instance().GetHeroble(wearer);
    // Asks first if the piece binds on wearing and belongs to nobody yet. One that is already the
    // wearer's own is sent without a question. It captures by reference, so it must not be kept
    // beyond this call.
    const auto send = [&](auto request)
    {
        if (row.N2_ANICOUNT != 0 && piece.heroId == 0)
            return AskWhether(owner, Words::Say("装备后将会绑定此英雄，确定吗？"), request);
        ZCommonFunction::Send(request);
    };
    const bool binds = row.N2_ANICOUNT != 0;
    // A piece of hero 7 is refused to hero 9 in any case, but to a beast just when its row binds.
    // Without a binding row it may pass on to the beast.
    if (piece.heroId != 0 && piece.heroId != wearer && (binds || state != 1))
        DialogManager::ShowTips(state == 1 ? "1809" : "该装备已经被绑定其他英雄");
    else if (row.N2_WEIGHT == ItemClass::SoldierEquip)
        send(C2F_FeifPutInSoldierEquip{.id = piece.id, .heroId = wearer});
    else if (hero && hero->lv < row.N2_RESERVED)
        DialogManager::ShowTips("需要{0}级的英雄。", {row.N2_RESERVED});
    else if (const char* lack = hero ? HeroRules::WhyTooWeak(*hero, row) : nullptr)
        DialogManager::ShowTips(lack);
    else
        send(C2F_FeifPutInEquip{.id = piece.id, .heroId = wearer, .state = state});
}

void Unbind(Owner owner, const BagItem& piece)
{
    // The player picks the unbinding item, whose id arrives as used. The piece to unbind travels
    // in the request's heroId field, so that field holds no hero here.
    TempBagNeedData::Ask(owner, {.bagDatas = {ItemKind::Unbinding},
                                 .shopDatas = {ItemKind::Unbinding},
                                 .mActionble = [id = piece.id](int64_t used, int32_t)
                                 { ZCommonFunction::Send(C2S_SLGUseBagItem{.id = used, .num = 1, .heroId = id}); }});
}

/// Each of the three is empty for the places of the others.
std::string PlaceName(int32_t pos)
{
    using namespace ZCommonFunction;
    // Joining them yields the one name that applies, or an empty text for a place that none of
    // them knows; ShowWorn relies on that.
    return HeroEquipTypeName(pos) + SoldierEquipTypeName(pos) + WarBeastEquipTypeName(pos);
}

/// An entry that only sends the request.
auto Sending(auto request)
{
    // The request is copied when the menu is built and the item handed over is ignored, so it
    // suits menus without an item too.
    return [request](Owner, const BagItem&) { ZCommonFunction::Send(request); };
}
} // namespace

void Outfitting::OfferWorn(Owner owner, const BagItem& piece, int32_t state)
{
    const auto repair = [](Owner asker, const BagItem& worn)
    {
        // Damaged soldier gear is repaired at once up to full durability. Other gear, and soldier
        // gear that is already full, goes to the usual repair action.
        const bool isAtOnce =
            Bag::RowOf(worn.itemId).N2_WEIGHT == ItemClass::SoldierEquip && worn.currDura < Bag::fullDurability;
        isAtOnce ? ItemRules::SendRepairEquip(worn, 0, Bag::fullDurability) : ItemActions::Repair(asker, worn);
    };
    const auto rune = [](Owner asker, const BagItem& worn)
    { AskForItem(asker, ItemKind::RuneRepair, C2F_RepairFuWeng{.equipId = worn.id, .heroId = worn.heroId}); };
    // The same request as for a single rune, with state 1 to cover all worn gear whose runes have
    // run out. It asks first, since it can use up many stones.
    const auto runes = [](Owner asker, const BagItem& worn)
    {
        constexpr const char* question =
            "一键修复符文只对所有已经穿在英雄和战兽身上并有效时间已经结束的装备进行修复，请准备好足够的符文修复石。";
        AskWhether(asker, Words::Say(question), C2F_RepairFuWeng{.equipId = worn.id, .heroId = worn.heroId, .state = 1},
                   {.hint = Words::Say("一键修复")});
    };
    // Taking off names the hero noted on the piece itself, so the caller needn't pass him.
    ItemActions::ShowMenu(
        owner, piece,
        {{"修理", repair},
         {"卸下", Sending(C2F_FeifDemountEquip{.id = piece.id, .heroId = piece.heroId, .state = state})},
         {"修复符文", rune},
         {"一键修复符文", runes}});
}

void Outfitting::OfferPiece(Owner owner, const BagItem& piece, int64_t wearer, int32_t state)
{
    // PutOn makes its checks when the entry is picked, not when the menu opens. The last field of
    // an entry is the reason why it can't be used, and an empty one means it can. Unbinding
    // depends on the piece being bound to somebody.
    ItemActions::ShowMenu(
        owner, piece,
        {{"装备", [=](Owner asker, const BagItem& item) { PutOn(asker, item, wearer, state); }},
         {"修理", ItemActions::Repair},
         {"强化", ItemActions::Enhance, true,
          Bag::RowOf(piece.itemId).N2_WEIGHT != ItemClass::SoldierEquip ? "" : ItemActions::notEnhanced},
         {"丢弃", [](Owner asker, const BagItem& item)
          { AskWhether(asker, Words::Say("1810"), C2S_SLGAbandonBagItem{.id = item.id, .num = 1}); }},
         {"解绑", Unbind, piece.heroId != 0},
         {"修复符文", ItemActions::RepairRune}});
}

void Outfitting::OfferSupply(Owner owner, const BagItem& item, int64_t heroId)
{
    constexpr int32_t outfit = 24; // use_type
    const DB_ITEMDBProperty& row = Bag::RowOf(item.itemId);
    const bool isDish = row.N2_WEIGHT == ItemClass::Food;
    // A stack of more than one asks for the number first. A single piece asks about binding if its
    // row binds and it isn't bound yet, and otherwise goes out directly.
    const auto carry = [=, binds = row.N2_ANICOUNT == 1](Owner asker, const BagItem& stack)
    {
        // A function and not a finished request, because the number is known only after the player
        // has chosen it.
        const auto request = [=](int32_t num)
        { return C2F_FeifConsumableEquip{.id = stack.id, .heroId = heroId, .num = static_cast<uint32_t>(num)}; };
        if (stack.num > 1)
            return UseItemBarData::Ask(asker, {stack.num, [=](int32_t num) { ZCommonFunction::Send(request(num)); }});
        if (binds && !stack.bangDing)
            return AskWhether(asker, Words::Say("装备后绑定该英雄，是否确定装备"), request(1));
        ZCommonFunction::Send(request(1));
    };
    // Food is named by its itemId, other supplies by the id of their stack, and each has its own
    // request. Food is held back by a question if IsAlikeMedicine finds something similar for this
    // hero.
    const auto use = [=](Owner asker, const BagItem& stack)
    {
        const C2F_HeroEatMedicine eat{.itemId = stack.itemId, .heroId = heroId};
        if (isDish && ItemRules::IsAlikeMedicine(heroId, stack.itemId))
            return AskWhether(asker, Words::Say("2045"), eat, {.hint = Words::Say("1224")});
        isDish ? ZCommonFunction::Send(eat)
               : ZCommonFunction::Send(C2S_SLGUseBagItem{.id = stack.id, .num = 1, .heroId = heroId});
    };
    // Plain items count as usable just with the use_type above; food needs no such mark.
    const bool canUse = isDish || (row.N2_WEIGHT == ItemClass::Plain && row.use_type == outfit);
    // Two reasons, so that the player learns what to do: something the hero can carry should be
    // equipped, anything else isn't meant for him.
    const char* noUse = HeroRules::CanCarry(row) ? "请装备它，英雄在战斗中使用。" : "它不是给英雄用的。";
    ItemActions::ShowMenu(owner, item,
                          {{"装备", carry, true, HeroRules::CanCarry(row) ? "" : "英雄不能携带它。"},
                           {"使用", use, true, canUse ? "" : noUse},
                           {"学习", Sending(C2F_HeroStudySkill{.id = item.id, .heroId = heroId}), true,
                            row.N2_WEIGHT == ItemClass::SkillBook ? "" : "只有技能书能学习。"},
                           {"丢弃", ItemActions::Discard},
                           {"卸下", {}, true, "它还没有装备。"}});
}

void Outfitting::OfferCarried(Owner owner, const BagItem& item)
{
    // Copies the item, as the number may be chosen after the caller's reference is gone. With one
    // left it is unloaded without asking; with 5 the player picks how many.
    const auto unload = [=](int32_t num)
    {
        ZCommonFunction::Send(
            C2F_FeifDemountConsumable{.id = item.id, .heroId = item.heroId, .num = static_cast<uint32_t>(num)});
    };
    ItemActions::ShowMenu(owner, item,
                          {{"卸下", [=](Owner asker, const BagItem&)
                            { item.num < 2 ? unload(1) : UseItemBarData::Ask(asker, {item.num, unload}); }}});
}

void Outfitting::OfferSkill(Owner owner, int32_t itemId, int64_t heroId, int32_t state)
{
    // A learnt skill is no bag item, so the menu gets an empty one; Sending doesn't look at it.
    ItemActions::ShowMenu(owner, {},
                          {{"遗忘", Sending(C2F_HeroForgetSkill{.itemId = itemId, .heroId = heroId, .state = state})}});
}

void Outfitting::OfferBeast(Owner owner, const WarBeast& beast, int64_t heroId, bool isHis)
{
    // Here a true state takes the beast away and a false one gives it to the hero, the opposite of
    // the state in HeroSoulPage::Wear. A beast that is with another hero can't be taken along,
    // because the entry needs heroId 0.
    ItemActions::ShowMenu(
        owner, {},
        {{isHis ? "卸下" : "携带", Sending(C2F_HeroAddWarBeast{.heroId = heroId, .id = beast.id, .state = isHis}),
          isHis || beast.heroId == 0},
         {"查看", [id = beast.id](Owner, const BagItem&)
          { SceneManager::Instance().ShowWindos("UIPanel/QPH/WarBeastInfoPanel", {id}); }}});
}

void Outfitting::ShowWorn(ItemGrid& grid, const Equipment& wearer, std::span<const int32_t> places, bool isOwn)
{
    grid.SetCount(places.size());
    // Cell i shows places[i], and callers turn a pressed cell back into a place by the same order.
    // A worn piece shows itself; an empty place gets a tooltip, with advice on filling it for the
    // player's own and the bare name for others.
    for (size_t i = 0; i < places.size(); ++i)
    {
        const std::string name = Words::Say(PlaceName(places[i]));
        if (const auto piece = wearer.GetPosEquip(places[i]))
            grid.Cell(i).Show(*piece);
        else if (!name.empty())
            grid.Cell(i).SetTooltip(TextTooltip(isOwn ? Words::Say("{0}：在背包里点一件，再选装备。", {name}) : name));
    }
}

void Outfitting::ShowBeast(ItemCell& cell, const WarBeast& beast)
{
    // The tooltip holds its own copy of the beast, since the reference may end before the cell
    // does. It shows the beast as it was at drawing.
    cell.ShowPicture(fmt::format("UI2/Item/{}", Battle_BeastAsset::Instance().GetProperty(beast.proId).icon),
                     beast.quality)
        .SetTooltip([beast](bool isOver) { HoveringHintManager::Instance().OnHoveringWarBeast(isOver, beast); });
}
