/*
 * Keeps a unit's skills in one list, finds the one to use and starts it. The searches walk that
 * list from the front and take the first match, so its order decides which skill an automatic
 * choice gets. A slot is just a number in the skill's own data, and -1 means that it has none.
 * UseSkill notes what is under way and since when, starts it, and then lays a shared delay on the
 * whole list.
 */
#include "battle/units/skills/UnitSkill.h"

#include "battle/effects/SkillEffects.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"
#include "engine/time/Time.h"

namespace
{
template <class Match>
USkillTree* FirstSkill(const UnitSkill& list, Match match)
{
    for (const auto& skill : list.Skills)
        if (match(*skill)) return skill.get();
    return nullptr;
}

/// The lower, the sooner it is chosen.
int32_t PriorityOf(const std::unique_ptr<USkillTree>& skill)
{
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(skill->Id);
    // No row and a priority of 0 both count as 10000, so such a skill comes after one with
    // priority 3.
    return row && row->N1_PRIORITY != 0 ? row->N1_PRIORITY : 10000;
}
} // namespace

USkillTree* UnitSkill::GetSkill(int32_t id) const
{
    return FirstSkill(*this, [&](const USkillTree& skill) { return skill.Id == id; });
}

USkillTree* UnitSkill::GetSkillUseKey(int32_t key) const
{
    return FirstSkill(*this, [&](const USkillTree& skill) { return skill.mSkillData.skill_pos == key; });
}

USkillTree* UnitSkill::RivalForSlot(const SkillData& data) const
{
    // Only slots above 0 can be contested; skills without a slot all share -1 and don't displace
    // each other.
    USkillTree* holder = data.skill_pos > 0 ? GetSkillUseKey(data.skill_pos) : nullptr;
    // The same skill in its own slot is no rival, or adding it again would remove it.
    return holder && holder->Id != data.skill_id ? holder : nullptr;
}

bool UnitSkill::AddOrMove(SkillData data)
{
    USkillTree* known = GetSkill(data.skill_id);
    // A known skill takes only the slot from the new data; its level and cooldown stay as they
    // are.
    if (known)
        known->mSkillData.skill_pos = data.skill_pos;
    else
        Skills.push_back(std::make_unique<USkillTree>(std::move(data), *Owner));
    return !known;
}

void UnitSkill::AddSkill(SkillData data)
{
    // The rival is looked up before AddOrMove, which moves the data away and may put a second
    // skill in the slot. Without a rival the pointer is null and nothing is erased.
    std::erase_if(Skills, [rival = RivalForSlot(data)](const auto& skill) { return skill.get() == rival; });
    // Stable, so skills of equal priority stay in the order in which they were added.
    if (AddOrMove(std::move(data))) std::ranges::stable_sort(Skills, {}, PriorityOf);
}

void UnitSkill::AddHeroSkill(SkillData data)
{
    if (USkillTree* rival = RivalForSlot(data)) rival->mSkillData.skill_pos = -1;
    AddOrMove(std::move(data));
}

USkillTree* UnitSkill::FindSkillByDist(float dist) const
{
    return FirstSkill(*this,
                      [&](const USkillTree& skill) { return skill.GetCDTime() <= 0 && dist <= skill.CastDistance; });
}

USkillTree* UnitSkill::FindNextSkillByDist(float dist, float targetRange) const
{
    // The target's own range is added to the reach: cast distance 3 and target range 1 reach up to
    // 4, the limit included.
    const auto reaches = [&](const USkillTree& skill)
    { return Surroundings::IsCity() || dist <= skill.CastDistance + targetRange; };
    // A true from IsCantUseSkillId lets the skill through here.
    const auto mayUse = [&](const USkillTree& skill)
    { return Owner->mUser->IsCantUseSkillId(skill.Id) && Owner->CanPay(skill); };
    return FirstSkill(*this, [&](const USkillTree& skill)
                      { return skill.GetCDTime() <= 0 && reaches(skill) && mayUse(skill); });
}

// Refuses only an unknown id. Cooldown and cost are not looked at here; IsCantUseSkill answers for
// those.
bool UnitSkill::UseSkill(int32_t id, const USCommand& ev)
{
    USkillTree* skill = GetSkill(id);
    if (!skill) return false;
    mCurrSkillTree = skill;
    currSkillId = id;
    startSkillTimer = Time::RealSeconds();
    skill->Start(ev);
    SetAllCommoncdCD(id);
    return true;
}

bool UnitSkill::UseSkill(ESkillPos pos, const USCommand& ev)
{
    const USkillTree* skill = GetSkill(pos);
    return skill && UseSkill(skill->Id, ev);
}

void UnitSkill::SetAllCommoncdCD(int32_t id)
{
    const USkillTree* used = GetSkill(id);
    // The basic attacks put no shared delay on the other skills.
    if (!used || id == BasicAttack::ofCharacter || id == BasicAttack::ofHero) return;
    const float seconds = EffectManage::AnimatorEffectCDs(used->mSkillData.action, Owner);
    for (const auto& skill : Skills)
    {
        // Overwrites the delay of each skill, the used one included, and counts it from now.
        skill->delayCd = seconds;
        skill->mDelayTimer = Time::RealSeconds();
    }
}

bool UnitSkill::IsCantUseSkill(int32_t id) const
{
    const USkillTree* skill = GetSkill(id);
    const bool isFree = id == BasicAttack::reported || id == BasicAttack::ofCharacter;
    // The order matters: UseMP is asked only for a known skill that is off cooldown and isn't one
    // of the two free attacks.
    return skill && skill->GetCDTime() <= 0 && (isFree || Owner->UseMP(skill->CostNum()));
}

bool UnitSkill::IsCantMoveCd() const { return Time::RealSeconds() >= startSkillTimer + 0.05; }

float UnitSkill::GetIsHaveCommoncd(int32_t id) const
{
    const USkillTree* skill = GetSkill(id);
    return skill ? skill->GetCommonCd() : 0;
}

void UnitSkill::ChangeSkillLv(int32_t skillId, int32_t lv)
{
    if (USkillTree* skill = GetSkill(skillId)) skill->mSkillData.lv = lv;
}

void UnitSkill::ChangeSkillKey(int32_t key, int32_t skillId)
{
    // Empties the slot first, so that a later search by key finds the new skill and not the old
    // holder.
    if (key > 0) RemoveSkillPos(key);
    SetSkillPos(skillId, key);
}

void UnitSkill::SetSkillPos(int32_t skillId, int32_t pos)
{
    if (USkillTree* skill = GetSkill(skillId)) skill->mSkillData.skill_pos = pos;
}

void UnitSkill::RemoveSkillPos(int32_t pos)
{
    if (USkillTree* skill = GetSkillUseKey(pos)) skill->mSkillData.skill_pos = -1;
}

void UnitSkill::Break()
{
    if (mCurrSkillTree) mCurrSkillTree->Break();
}

void UnitSkill::Clear()
{
    ClearCombo();
    // Must come before SkillOver, which drops the handle that Break works on.
    Break();
    SkillOver();
}
