/*
 * A skill's data is joined here to the script that carries it out and to the times its cooldowns
 * are counted from. The kind of owner chooses the script once, at construction; each Start then
 * stamps the time, clears the script and runs it. What is left of a cooldown is worked out when
 * asked for, so nothing has to be ticked.
 */
#include "battle/units/skills/USkillTree.h"

#include "battle/effects/SkillEffects.h"
#include "battle/scene/User.h"
#include "battle/units/skills/HeroSkillImplement.h"
#include "battle/units/skills/MainSkillImplement.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "engine/time/Time.h"

namespace
{
// A cooldown of 3 begun at 100 has 1 second left at 102; at 105 the difference is negative and 0
// is returned.
float SecondsUntil(double end) { return static_cast<float>(std::max(0.0, end - Time::RealSeconds())); }
} // namespace

USkillTree::USkillTree(SkillData data, Unit& owner)
    : Owner(&owner), mSkillData(std::move(data)), Id(mSkillData.skill_id)
{
    LoadPro();
}

// It stands here because the header only declares UBTTree, and unique_ptr needs the whole type to
// delete it.
USkillTree::~USkillTree() = default;

void USkillTree::LoadPro()
{
    Name = mSkillData.name;
    if (mSkillData.cost_num > 0) CostType = ESkillCostType::MP;
    CastDistance = mSkillData.cast_distance;
    EffectManage::PreloadSkill(Id, mSkillData.lv);
    LoadScript();
}

void USkillTree::LoadScript()
{
    if (Owner->ActorType == EActorType::PLAYER)
        currBttree = std::make_unique<MainSkillImplement>(*this);
    else
        currBttree = std::make_unique<HeroSkillImplement>(*this);
}

void USkillTree::Start(const USCommand& ev)
{
    mFirstToUse = false;
    // The cooldown begins before the script runs, so it counts even when the script gives up at
    // once.
    mStartTimer = Time::RealSeconds();
    currBttree->Clear();
    currBttree->Start(ev);
}

void USkillTree::Break()
{
    // The manager's next Update clears the script once more, so a script's Clear must bear being
    // called twice.
    ZBTTreeManager::Instance().Remove(currBttree.get());
    currBttree->Clear();
}

void USkillTree::Clear() { Owner->mActorSkill->SkillOver(); }

float USkillTree::CD() const
{
    const EActorType kind = Owner->ActorType;
    if (kind != EActorType::HERO && kind != EActorType::WarBeast && kind != EActorType::PLAYER)
        return static_cast<float>(Owner->GetAttr(EAttr::AttackInterval)) / 1000;
    if (BasicAttack::Is(Id)) return Owner->mUnitData.attack_cd;
    if (kind != EActorType::PLAYER) return mSkillData.cd;
    const auto* info = Owner->mUser->GetSkill(Id);
    // skillcd is in thousandths of a second: 1500 gives 1.5. A player's skill without a record
    // gets 0.3.
    return info ? static_cast<float>(info->skillcd) / 1000 : 0.3f;
}

float USkillTree::StateTime() const
{
    using enum EActorType;
    const EActorType kind = Owner->ActorType;
    const bool isOfArmy =
        kind == HERO || kind == SOLDIER || kind == BASECAMP || kind == SLGMon || kind == Tower || kind == WarBeast;
    return isOfArmy || BasicAttack::Is(Id) ? Owner->mUnitData.attack_cd : Owner->mUnitData.magic_cd;
}

int32_t USkillTree::Lv() const
{
    const auto* info = Owner->mUser->GetSkill(Id);
    return info ? info->level : 0;
}

float USkillTree::GetSkillCD() const { return SecondsUntil(mStartTimer + CD()); }
float USkillTree::GetCommonCd() const { return SecondsUntil(mDelayTimer + delayCd); }
float USkillTree::GetCDTime() const { return std::max(GetSkillCD(), GetCommonCd()); }
