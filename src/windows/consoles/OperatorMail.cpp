/*
 * Builds a mail from the typed texts and a list of items, and sends it to one player or to all.
 * Items come from the table's offers or from a typed id, and both ways end in Attach. Each change
 * to the number of entries in giveItemList redraws the rows, as a row knows its item only by
 * index.
 */
#include "windows/consoles/OperatorMail.h"

#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_GMMailSendMsgToUser.h"
#include "windows/NumberIn.h"

void OperatorMail::ItemRow::Show(int32_t id)
{
    const auto& row = DB_ITEMDBAsset::Instance().GetProperty(id);
    ZCommonFunction::SwitchSprite(*S_Image, fmt::format("UI2/Item/{}", row.N4_LOOKS));
    S_NameText->SetKey(row.S16_NAME);
    S_IDText->SetText(fmt::format("id:{}", id));
}

void OperatorMail::LoadFontItemList()
{
    offered.clear();
    // Both bounds are included, so at most 923 different ids are offered. Only ids are kept, in
    // the table's order.
    for (const auto& row : DB_ITEMDBAsset::Instance().ProList)
        if (row.ID32() >= 16001 && row.ID32() <= 16923) offered.push_back(row.ID32());
    F_ItemListImage->SetCount(static_cast<int32_t>(offered.size()));
}

void OperatorMail::Attach(int32_t id)
{
    // 0 is what AttachTyped passes when no number was typed. An item already in the list isn't
    // added again; its count is raised in its row.
    if (id < 1 || std::ranges::count(giveItemList, id, &giveitem::id) > 0) return;
    giveItemList.push_back({id, 1});
    LoadGiveItem();
}

void OperatorMail::Detach(int32_t index)
{
    giveItemList.erase(giveItemList.begin() + index);
    LoadGiveItem();
}

void OperatorMail::ShowAttached(int32_t index, Attached& row)
{
    row.Show(giveItemList[index].id);
    row.S_InputField->SetText(std::to_string(giveItemList[index].num));
}

void OperatorMail::SetCount(int32_t index, const std::string& text)
{
    // Text that gives no number leaves the old count in place.
    giveItemList[index].num = NumberIn(text).value_or(giveItemList[index].num);
}

void OperatorMail::AskToSend()
{
    AskWhether(this, Words::Say("开始发送奖励，确定吗"), [this] { Send(); });
}

void OperatorMail::Send()
{
    const bool isForAll = S_AllToggle->IsOn();
    // For all players the uid is 0 and the field isn't read, so an empty one brings no tip.
    const auto uid = isForAll ? std::optional<int64_t>(0) : Console::TypedPlayer(S_UidInputField);
    if (!uid) return;
    C2F_GMMailSendMsgToUser mail{.uid = *uid,
                                 .isALL = isForAll,
                                 .ziTi = S_ZiTiInputField->Text(),
                                 .neiReng = S_DectInputField->Text(),
                                 .day = Console::Typed(S_DayInputField).value_or(0)};
    for (const auto& [id, num] : giveItemList) mail.users.push_back({.proId = id, .num = num});

    // The empty list must be ruled out first, because std::ranges::min needs at least one element.
    if (giveItemList.empty())
        DialogManager::ShowTips("数量=0");
    else if (std::ranges::min(giveItemList, {}, &giveitem::num).num < 1)
        DialogManager::ShowTips("有物品数量=0");
    else
        ZCommonFunction::Send(std::move(mail));
}
