#include "windows/duel/DuelBars.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2M_HeroUseSkill.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "protocol/M2C_HeroUseSkill.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "records/online/CityManage.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/shops/Offers.h"

namespace
{
constexpr int32_t duelSkills = 8, duelConsumables = 6;

double RealTime() { return PlayerManager::Instance().realtimeSinceStartup; }
const DB_ITEMDBProperty& RowOfItem(int32_t itemId) { return DB_ITEMDBAsset::Instance().GetProperty(itemId); }
} // namespace

double DuelBars::Cooldown::Left() const { return endtime - RealTime(); }

void DuelBars::Cooldown::Show(ZCImage& overlay, ZCText& seconds) const
{
    const bool isRunning = Left() > 0 && length > 0;
    overlay.SetFillAmount(isRunning ? static_cast<float>(Left() / length) : 0);
    seconds.SetText(isRunning ? fmt::format("{:.1f}", Left()) : "");
}

void DuelBars::Begin(const DuelSide& ownSide, const DuelSide& otherSide)
{
    own = &ownSide;
    other = &otherSide;
    SkillList.clear();
    ItemConsumableList.clear();
    Object().SetActive(false);
}

void DuelBars::Load()
{
    const auto hero = CityManage::Instance().GetHeroble(own->user->heroLongId);
    if (!hero || Object().IsActiveSelf()) return;
    for (const int32_t itemId : hero->skillIds)
        if (const auto* skill = own->user->GetSkill(RowOfItem(itemId).skill_id))
            SkillList.push_back({itemId, skill->skillId, {.length = skill->skillcd / 1000.0}});
    for (const auto& item : hero->ConsumableList) ItemConsumableList.push_back({item->id, item->itemId, item->num});
    Object().SetActive(true);
    nextRedraw = 0;
}

void DuelBars::UpdateConsumable()
{
    if (RealTime() < nextRedraw) return;
    nextRedraw = RealTime() + 0.3;
    F_SkillObj->Refurbish(duelSkills);
    F_ConsumableObj->Refurbish(duelConsumables);
}

void DuelBars::ShowSkill(int32_t index, SkillSlot& slot)
{
    const bool isFilled = index < std::ssize(SkillList);
    slot.S_Button.SetActive(isFilled);
    if (!isFilled) return;
    const SkillData& skill = SkillList[index];
    slot.S_Button->setSpriteName("UI2/Item/" + RowOfItem(skill.itemId).N4_LOOKS);
    slot.S_Button->onHovering.Set(this, [id = skill.itemId](bool isOver)
                                  { HoveringHintManager::Instance().OnHoveringSkill(isOver, id, 0); });
    skill.cd.Show(*slot.S_Cd, *slot.S_CdText);
}

void DuelBars::ShowConsumable(int32_t index, ConsumableSlot& slot)
{
    const bool isFilled = index < std::ssize(ItemConsumableList);
    slot.S_Button.SetActive(isFilled);
    if (!isFilled) return;
    const ItemConsumable& item = ItemConsumableList[index];
    slot.S_Button->setSpriteName("UI2/Item/" + RowOfItem(item.itemId).N4_LOOKS);
    slot.S_Button->setName(std::to_string(item.num));
    slot.S_Button->onHovering.Set(this, [text = Offers::Say(RowOfItem(item.itemId).S16_DESC)](bool isOver)
                                  { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, text); });
    item.cd.Show(*slot.S_CdImage, *slot.S_CdText);
}

void DuelBars::UseSkill(int32_t index)
{
    const SkillData& skill = SkillList.at(index);
    if (skill.cd.Left() > 0 || !other->user) return;
    ZCommonFunction::Send(
        C2M_HeroUseSkill{.skillId = skill.skillId, .targetId = other->user->entityId, .entityId = own->user->entityId});
}

void DuelBars::UseConsumable(int32_t index)
{
    const ItemConsumable& item = ItemConsumableList.at(index);
    if (item.num < 1 || item.cd.Left() > 0) return;
    ZCommonFunction::Send(
        C2W_WarUseMedicament{.id = item.Id, .heroId = own->user->heroLongId, .entityId = own->user->entityId});
}

/// The other skills are locked for a moment.
void DuelBars::TakeReply(const M2C_HeroUseSkill& reply)
{
    const double seconds = static_cast<double>(reply.endTime - ZCommonFunction::GetNetworkMillisecond()) / 1000;
    for (SkillData& skill : SkillList)
        skill.cd.endtime =
            skill.skillId == reply.skillId ? RealTime() + seconds : std::max(skill.cd.endtime, RealTime() + 0.1);
    nextRedraw = 0;
}

/// Items of one kind share their cooldown.
void DuelBars::TakeReply(const W2C_WarUseMedicament& reply)
{
    const auto used = std::ranges::find(ItemConsumableList, reply.id, &ItemConsumable::Id);
    if (used == ItemConsumableList.end()) return;
    used->num = reply.num;
    const DB_ITEMDBProperty& kind = RowOfItem(used->itemId);
    const auto seconds = static_cast<double>(reply.endTime - ZCommonFunction::GetNetworkTime());
    for (ItemConsumable& item : ItemConsumableList)
        if (const auto& row = RowOfItem(item.itemId);
            row.use_type == kind.use_type && row.use_s_type == kind.use_s_type)
            item.cd = {RealTime() + seconds, static_cast<double>(kind.cd)};
    nextRedraw = 0;
}
