/*
 * Shows the own hero's skills and consumables and sends the server the player's wish to use them.
 * Begin must come first, as it stores the two sides by pointer; both must outlive their use here.
 * Load fills the lists once the own side has a user, and UpdateConsumable then redraws the slots.
 * A click only sends a request: the cooldown begins when TakeReply gets the answer.
 */
#include "windows/duel/DuelBars.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2M_HeroUseSkill.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "records/online/CityManage.h"

namespace
{
constexpr int32_t duelSkills = 8, duelConsumables = 6;

double RealTime() { return PlayerManager::Instance().realtimeSinceStartup; }
std::string SecondsText(double left) { return left > 0 ? fmt::format("{:.1f}", left) : ""; }
} // namespace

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
    // Being visible means being loaded, so a second call cannot add the same skills again.
    if (!hero || Object().IsActiveSelf()) return;
    // The list holds items, each of which names a skill. One that the fighting hero lacks is left
    // out, so slots follow SkillList and not skillIds. The cooldown is turned into seconds: 8000
    // becomes 8.0.
    for (const int32_t itemId : hero->skillIds)
        if (const auto* skill = own->user->GetSkill(DB_ITEMDBAsset::Instance().GetProperty(itemId).skill_id))
            SkillList.push_back({itemId, skill->skillId, {.length = skill->skillcd / 1000.0}});
    for (const auto& item : hero->ConsumableList) ItemConsumableList.push_back({item->id, item->itemId, item->num});
    Object().SetActive(true);
    nextRedraw = 0;
}

void DuelBars::UpdateConsumable()
{
    if (RealTime() < nextRedraw) return;
    // Redraws about three times a second to spare work. Setting nextRedraw to 0 forces a redraw at
    // the next call.
    nextRedraw = RealTime() + 0.3;
    F_SkillObj->Refurbish(duelSkills);
    F_ConsumableObj->Refurbish(duelConsumables);
}

void DuelBars::ShowSkill(int32_t index, SkillSlot& slot)
{
    // The number of slots is fixed, so those beyond the list's end are shown empty.
    if (index >= std::ssize(SkillList)) return slot.ShowNothing(FightSlot::ofSkills);
    slot.ShowSkill(SkillList[index].itemId);
    slot.S_CdText->SetText(SecondsText(slot.ShowCooldown(SkillList[index].cd, RealTime())));
}

void DuelBars::ShowConsumable(int32_t index, ConsumableSlot& slot)
{
    if (index >= std::ssize(ItemConsumableList)) return slot.ShowNothing(FightSlot::ofMedicines);
    slot.ShowConsumable(ItemConsumableList[index]);
    slot.S_CdText->SetText(SecondsText(slot.ShowCooldown(ItemConsumableList[index].cd, RealTime())));
}

void DuelBars::UseSkill(int32_t index)
{
    const SkillData& skill = SkillList.at(index);
    if (skill.cd.endtime > RealTime() || !other->user) return;
    ZCommonFunction::Send(
        C2M_HeroUseSkill{.skillId = skill.skillId, .targetId = other->user->entityId, .entityId = own->user->entityId});
}

void DuelBars::UseConsumable(int32_t index)
{
    const ItemConsumable& item = ItemConsumableList.at(index);
    if (item.num < 1 || item.cd.endtime > RealTime()) return;
    ZCommonFunction::Send(
        C2W_WarUseMedicament{.id = item.Id, .heroId = own->user->heroLongId, .entityId = own->user->entityId});
}

/// The other skills are locked for a moment.
void DuelBars::TakeReply(const M2C_HeroUseSkill& reply)
{
    // The end comes in server milliseconds, while cooldowns run on local real time, so only the
    // time left is carried over: 12500 at server time 10000 gives 2.5 seconds from now.
    const double seconds = static_cast<double>(reply.endTime - ZCommonFunction::GetNetworkMillisecond()) / 1000;
    // For the other skills the later end counts: one with 5 seconds left keeps them, a ready one
    // is locked for 0.1.
    for (SkillData& skill : SkillList)
        skill.cd.endtime =
            skill.skillId == reply.skillId ? RealTime() + seconds : std::max(skill.cd.endtime, RealTime() + 0.1);
    nextRedraw = 0;
}

void DuelBars::TakeReply(const W2C_WarUseMedicament& reply)
{
    // Unlike for skills, this end is compared with GetNetworkTime, and the difference is not
    // divided by 1000.
    const auto seconds = static_cast<double>(reply.endTime - ZCommonFunction::GetNetworkTime());
    ItemConsumable::TakeReply(ItemConsumableList, reply, RealTime() + seconds);
    nextRedraw = 0;
}
