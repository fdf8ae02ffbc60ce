/*
 * Turns what the player chooses for a bag item into a request, a question or another window. Where
 * a number or a yes is wanted, the action wraps the request in a callback and hands it to a
 * question, so it leaves only after the answer. ShowMenu takes such actions as entries and runs
 * the chosen one with the same owner and item. No function here alters the bag itself.
 */
#include "windows/bag/ItemActions.h"

#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "items/Bag.h"
#include "items/ItemRules.h"
#include "protocol/C2F_RepairFuWeng.h"
#include "protocol/C2F_SLGSellEquip.h"
#include "protocol/C2S_SLGAbandonBagItem.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "records/TempChat.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "windows/Asking.h"

using ZCommonFunction::Send, ZCommonFunction::TranslationString;

void ItemActions::Use(Owner owner, const BagItem& item)
{
    // Holds the id rather than `item`, which is only a reference and need not outlive an open
    // question. A single item is sent at once with 1, while a stack of 5 asks first, with 5 handed
    // over as the number held.
    const auto use = [id = item.id](int32_t num) { Send(C2S_SLGUseBagItem{.id = id, .num = num}); };
    item.num == 1 ? use(1) : UseItemBarData::Ask(owner, {item.num, use});
}

void ItemActions::Discard(Owner owner, const BagItem& item)
{
    const auto discard = [id = item.id](int32_t num) { Send(C2S_SLGAbandonBagItem{.id = id, .num = num}); };
    UseItemBarData::Ask(owner, {item.num, discard, TranslationString("要丢弃多少？")});
}

void ItemActions::DiscardPiece(Owner owner, const BagItem& item)
{
    // The same request as in Discard with the number fixed at 1, so a yes or no is enough here.
    HintData::Ask(owner, {.describe = TranslationString("你确定要丢弃该装备吗"),
                          .mConfirm = [id = item.id] { Send(C2S_SLGAbandonBagItem{.id = id, .num = 1}); }});
}

void ItemActions::Repair(Owner owner, const BagItem& item)
{
    const int32_t price = Bag::RepairPrice(item);
    // A price of 0 ends it with a tip, and neither question nor request follows.
    if (price == 0) return void(DialogManager::ShowTips("不需要修复"));
    const bool isBeasts = Bag::RowOf(item.itemId).N2_WEIGHT == ItemClass::BeastEquip;
    const int32_t whole = isBeasts ? Bag::fullBeastDurability : Bag::fullDurability;
    // Capturing by value copies the whole item although `item` is a reference, so the callback
    // still has it when the answer comes.
    HintData::Ask(owner, {.describe = TranslationString("需要消耗{0}金币修复，是否需要", {price}),
                          .mConfirm = [=] { ItemRules::SendRepairEquip(item, isBeasts, whole); }});
}

void ItemActions::Enhance(Owner, const BagItem& item)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/EquipIntensifyPanel", WT_NoClose,
                                        {std::make_shared<BagItem>(item)});
}

void ItemActions::Sell(Owner owner, const BagItem& item)
{
    HintData::Ask(owner, {.describe = TranslationString("出售该装备可获得 {0}金币。确定吗?", {Bag::salePrice}),
                          .mConfirm = [id = item.id] { Send(C2F_SLGSellEquip{.id = id}); }});
}

void ItemActions::Salvage(Owner, const BagItem&)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/EquipResolvePanel", WT_NoClose);
}

void ItemActions::RepairRune(Owner owner, const BagItem& item)
{
    AskForItem(owner, ItemKind::RuneRepair, C2F_RepairFuWeng{.equipId = item.id});
}

void ItemActions::ShowInChat(Owner, const BagItem& item)
{
    const DB_ITEMDBProperty& row = Bag::RowOf(item.itemId);
    const TempChat line{
        .content = "[" + ZCommonFunction::HeroQualityColor(TranslationString(row.S16_NAME), row.N2_SOURCE) + "]",
        .type = 4,
        .itemlongid = item.id};
    SceneManager::Instance().ShowWindos("UIPanel/QPH/FriendChatPanel", WT_NoClose,
                                        {std::make_shared<const TempChat>(line)});
}

bool ItemActions::HasCompany()
{
    return ZEngine::Instance().gameOperation != GameOperation::Alone || CityManage::Instance().mUserData.lv > 9;
}

void ItemActions::ShowMenu(Owner owner, const BagItem& item, std::vector<Entry> entries)
{
    // The hidden entries must go before the texts are collected, because the menu reports a
    // position and the callbacks look it up in `entries`. If the first of three is hidden,
    // position 0 means the second in both lists.
    std::erase_if(entries, [](const Entry& entry) { return !entry.isShown; });
    BarItemBtn menu;
    for (const Entry& entry : entries) menu.TextList.push_back(TranslationString(entry.text));
    // Both callbacks hold their own copies of the entries, the item and the owner, since they run
    // after ShowMenu has returned.
    menu.mAction = [=](int32_t index, ZCommonBt&) { entries[static_cast<size_t>(index)].action(owner, item); };
    menu.mRefurbishAction = [=](int32_t index, ZCommonBt& button)
    { ZCommonFunction::Refuse(button.Object(), entries[static_cast<size_t>(index)].refusal); };
    BarItemBtn::Ask(owner, std::move(menu));
}

void ItemActions::ShowShortMenu(Owner owner, const BagItem& item)
{
    ShowMenu(owner, item, {{"使用", Use, true, HintText::WhereUsed(Bag::RowOf(item.itemId))}, {"丢弃", Discard}});
}
