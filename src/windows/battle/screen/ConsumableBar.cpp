#include "windows/battle/screen/ConsumableBar.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "records/online/CityManage.h"
#include "ui/hover/HoveringHintManager.h"

namespace BattleScreen
{
namespace
{
constexpr int32_t consumableSlots = 6;

const DB_ITEMDBProperty& ItemRow(int32_t itemId) { return DB_ITEMDBAsset::Instance().GetProperty(itemId); }
} // namespace

void ConsumableBar::LoadConsumableObj(const Unit* unit)
{
    const auto hero = unit ? CityManage::Instance().GetHeroble(unit->mUser->heroLongId) : nullptr;
    heroId = hero ? hero->id : 0;
    entityId = hero ? unit->GUID : 0;
    bar.SetActive(hero != nullptr);
    if (hero && !ItemConsumableDict.contains(heroId))
        for (const auto& item : hero->ConsumableList) Shown().push_back({item->id, item->itemId, item->num});
    Redraw();
}

void ConsumableBar::Redraw()
{
    F_ConsumableObj->Refurbish(consumableSlots);
    UpdateConsumable();
}

void ConsumableBar::ShowSlot(int32_t index, Slot& slot)
{
    slot.S_CdText->SetText("");
    slot.S_CdImage->SetFillAmount(0);
    slot.S_Button.SetActive(index < std::ssize(Shown()));
    if (index >= std::ssize(Shown())) return;
    const DB_ITEMDBProperty& row = ItemRow(Shown()[index].itemId);
    slot.S_Button->setSpriteName("UI2/Item/" + row.N4_LOOKS);
    slot.S_Button->setName(std::to_string(Shown()[index].num));
    slot.S_Button->onHovering.Set(this, [text = TranslationString(row.S16_DESC)](bool isOver)
                                  { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, text); });
}

void ConsumableBar::UpdateConsumable()
{
    for (int32_t index = 0; index < std::min<int64_t>(std::ssize(Shown()), consumableSlots); ++index)
    {
        const ItemConsumable& item = Shown()[index];
        const int64_t left = std::max<int64_t>(item.endtime * 1000 - ZCommonFunction::GetNetworkMillisecond(), 0);
        F_ConsumableObj->GetValue(index)->S_CdImage->SetFillAmount(Share(left, item.curCd * 1000.0));
    }
}

void ConsumableBar::Use(int32_t index)
{
    constexpr int32_t escape = 5;
    const ItemConsumable& item = Shown().at(index);
    const auto send = [request = C2W_WarUseMedicament{.id = item.Id, .heroId = heroId, .entityId = entityId}]
    { ZCommonFunction::Send(request); };
    if (ItemRow(item.itemId).use_type == escape)
        HintData::Ask(this, {.describe = TranslationString("确定要逃离战场吗"), .mConfirm = send});
    else if (item.num >= 1 && item.endtime < ZCommonFunction::GetNetworkTime())
        send();
}

/// Items of one kind share their cooldown.
void ConsumableBar::TakeReply(const W2C_WarUseMedicament& reply)
{
    if (!ItemConsumableDict.contains(reply.heroId)) return;
    std::vector<ItemConsumable>& items = ItemConsumableDict[reply.heroId];
    const auto used = std::ranges::find(items, reply.id, &ItemConsumable::Id);
    if (used == items.end()) return;
    used->num = reply.num;
    const DB_ITEMDBProperty& kind = ItemRow(used->itemId);
    for (ItemConsumable& item : items)
    {
        const DB_ITEMDBProperty& row = ItemRow(item.itemId);
        if (row.use_type != kind.use_type || row.use_s_type != kind.use_s_type) continue;
        item.endtime = reply.endTime;
        item.curCd = kind.cd;
    }
    if (reply.heroId == heroId) Redraw();
}
} // namespace BattleScreen
