/*
 * Shows the selected hero's items in six slots and asks the server to use one when it is pressed.
 * The first selection copies the hero's items into a list of his own; later changes come from the
 * server's replies, so a press by itself alters nothing on the bar.
 */
#include "windows/battle/screen/ConsumableBar.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "records/online/CityManage.h"

namespace BattleScreen
{
namespace
{
constexpr int32_t consumableSlots = 6;
} // namespace

void ConsumableBar::LoadConsumableObj(const Unit* unit)
{
    const auto hero = unit ? CityManage::Instance().GetHeroble(unit->mUser->heroLongId) : nullptr;
    heroId = hero ? hero->id : 0;
    entityId = hero ? unit->GUID : 0;
    bar.SetActive(hero != nullptr);
    // Copied once for each hero, so that choosing him again shows the kept list with its
    // cooldowns.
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
    if (index >= std::ssize(Shown())) return slot.ShowNothing(FightSlot::ofMedicines);
    slot.ShowConsumable(Shown()[index]);
}

void ConsumableBar::UpdateConsumable()
{
    const double now = static_cast<double>(ZCommonFunction::GetNetworkMillisecond()) / 1000;
    for (int32_t index = 0; index < std::min<int64_t>(std::ssize(Shown()), consumableSlots); ++index)
        F_ConsumableObj->GetValue(index)->ShowCooldown(Shown()[index].cd, now);
}

void ConsumableBar::Use(int32_t index)
{
    constexpr int32_t escape = 5;
    const ItemConsumable& item = Shown().at(index);
    // The ids are fixed here, so a question confirmed after another hero is selected still uses
    // this hero's item.
    const auto send = [request = C2W_WarUseMedicament{.id = item.Id, .heroId = heroId, .entityId = entityId}]
    { ZCommonFunction::Send(request); };
    if (DB_ITEMDBAsset::Instance().GetProperty(item.itemId).use_type == escape)
        HintData::Ask(this, {.describe = TranslationString("确定要逃离战场吗"), .mConfirm = send});
    else if (item.num >= 1 && item.cd.endtime < static_cast<double>(ZCommonFunction::GetNetworkTime()))
        send();
}

void ConsumableBar::TakeReply(const W2C_WarUseMedicament& reply)
{
    // Indexing would create an empty list for an unknown hero, and LoadConsumableObj would then
    // never copy his items.
    if (!ItemConsumableDict.contains(reply.heroId)) return;
    ItemConsumable::TakeReply(ItemConsumableDict[reply.heroId], reply, static_cast<double>(reply.endTime));
    // Another hero's list is updated too, but only the one on show is redrawn.
    if (reply.heroId == heroId) Redraw();
}
} // namespace BattleScreen
