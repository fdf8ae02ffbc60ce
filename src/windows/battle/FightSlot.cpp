/*
 * Fills a slot on a bar of battle with nothing, a skill or a medicine, and takes in the server's
 * answer once a medicine was used. ShowSkill and ShowConsumable both go through ShowThing, which
 * clears the lock reason and the cooldown, and then set their own hover hint. Since filling a slot
 * wipes its cooldown, ShowCooldown has to be called after it, and again as time passes.
 */
#include "windows/battle/FightSlot.h"

#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HoveringHintManager.h"

void ItemConsumable::TakeReply(std::vector<ItemConsumable>& all, const W2C_WarUseMedicament& reply, double endtime)
{
    const auto rowOf = [](const ItemConsumable& item) -> const DB_ITEMDBProperty&
    { return DB_ITEMDBAsset::Instance().GetProperty(item.itemId); };
    const auto used = std::ranges::find(all, reply.id, &ItemConsumable::Id);
    if (used == all.end()) return;
    used->num = reply.num;
    // The used item matches its own two types, so the loop sets its cooldown too. Its row gives
    // the length for the whole group, whatever the other rows say.
    const DB_ITEMDBProperty& kind = rowOf(*used);
    for (ItemConsumable& item : all)
        if (const auto& row = rowOf(item); row.use_type == kind.use_type && row.use_s_type == kind.use_s_type)
            item.cd = {endtime, static_cast<double>(kind.cd)};
}

void FightSlot::ShowNothing(const char* how)
{
    S_Button.SetActive(false);
    ShowCooldown({}, 0);
    Object().GetOrAdd<LockReason>().SetReason(how);
}

void FightSlot::ShowSkill(int32_t itemId)
{
    ShowThing(itemId);
    S_Button->onHovering.Set(this, [itemId](bool isOver)
                             { HoveringHintManager::Instance().OnHoveringSkill(isOver, itemId, 0); });
}

void FightSlot::ShowConsumable(const ItemConsumable& item)
{
    ShowThing(item.itemId);
    S_Button->setName(std::to_string(item.num));
    const std::string& about = DB_ITEMDBAsset::Instance().GetProperty(item.itemId).S16_DESC;
    S_Button->onHovering.Set(this, [text = ZCommonFunction::TranslationString(about)](bool isOver)
                             { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, text); });
}

void FightSlot::ShowThing(int32_t itemId)
{
    Object().GetOrAdd<LockReason>().SetReason("");
    ShowCooldown({}, 0);
    S_Button.SetActive(true);
    S_Button->setSpriteName("UI2/Item/" + DB_ITEMDBAsset::Instance().GetProperty(itemId).N4_LOOKS);
}

double FightSlot::ShowCooldown(const Cooldown& cd, double now) const
{
    // A length of 0 means no cooldown and keeps the division below from being reached. With
    // endtime 110, now 100 and length 40, 10 seconds are left and a quarter of the image is
    // filled.
    const double left = cd.length > 0 ? std::max(cd.endtime - now, 0.0) : 0;
    overlay->SetFillAmount(left > 0 ? static_cast<float>(left / cd.length) : 0);
    return left;
}
