/*
 * Takes a unit's skill from the request to its end. CheckUseSkill and UseSkill test control,
 * cooldown and cost before anything starts; UseSkillAction then aims and casts, while UnitUseSkill
 * plays a skill that was reported. Both paths share mLastTimer, so a newer skill replaces the
 * pending end of an older one. CombatBreak is the common way out: it clears the skill state and
 * lets a standing unit go idle.
 */
#include "battle/effects/SkillEffects.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/SkillAim.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "common/DialogManager.h"
#include "engine/time/Time.h"

USkillTree* Unit::FindAllowedSkill(const USCommand& cmd) const
{
    USkillTree* skill = mActorSkill->GetSkill(cmd);
    // The skill passes when IsCantUseSkillId returns true, whatever the name suggests.
    return skill && mUser->IsCantUseSkillId(skill->Id) && skill->GetCDTime() <= 0 ? skill : nullptr;
}

bool Unit::CanPay(const USkillTree& skill) const
{
    const bool paysMana =
        ActorType == EActorType::PLAYER || ActorType == EActorType::HERO || ActorType == EActorType::WarBeast;
    // The order matters: other kinds of units and basic attacks pass before UseMP is asked,
    // however little mana there is.
    return !paysMana || BasicAttack::Is(skill.Id) || UseMP(skill.CostNum());
}

// For camp F the command stays as it is and only the wish is noted: with skill 5 on auto attack, a
// command for 7 sets changetSkillID to 7. For the selected hero a basic attack is itself replaced
// by the skill picked for him.
void Unit::RememberNextSkill(USCommand& cmd) const
{
    ZTInput& scene = ZTInput::Instance();
    if (Camp == EBattleCamp::F)
    {
        const bool isBlow = cmd.skillId == BasicAttack::reported || cmd.skillId == BasicAttack::ofCharacter;
        if (scene.autoAttackSkillID > 0 && !isBlow && cmd.skillId != scene.autoAttackSkillID)
            scene.changetSkillID = cmd.skillId;
    }
    else if (scene.selectHero.Get() != this || scene.clickSelectUnitId == 0)
        return; // the player is still aiming, or it is another's skill
    else if (scene.selectHeroSkillID > 0 && BasicAttack::Is(cmd.skillId) && cmd.skillId != scene.selectHeroSkillID)
    {
        // The exchange empties the pick, so it replaces one basic attack and not the following
        // ones too.
        cmd.skillId = std::exchange(scene.selectHeroSkillID, 0);
        cmd.isOwnChoice = false;
    }
}

ECommandReply Unit::CheckUseSkill(USCommand cmd)
{
    if (CannotControlSelf() || GetActorEffect(EActorEffect::IS_Stall)) return ECommandReply::N;
    // Has to run before the lookup, since it may put another skillId into this copy of the
    // command.
    if (skillStatus == SkillStatus::UseSkill) RememberNextSkill(cmd);
    const USkillTree* skill = FindAllowedSkill(cmd);
    if (!skill || !mUnitAnimation->IsPlaySkillFinish()) return ECommandReply::N;
    if (!CanPay(*skill)) return ECommandReply::N;

    if (Surroundings::IsCity())
    {
        // The server's report ends it sooner; but a refusal must not hold the player's character for so long.
        cmd.LastTime = Camp == EBattleCamp::F ? 3 : 100;
        return Enter(FSM_SKILL, cmd);
    }
    cmd.LastTime = skill->StateTime();
    StopPathFinding();
    OnUseSkill(cmd);
    return ECommandReply::Y;
}

void Unit::UseSkill(const USCommand& cmd)
{
    const USkillTree* skill = CannotControlSelf() ? nullptr : FindAllowedSkill(cmd);
    if (!skill) return;
    if (!CanPay(*skill))
        DialogManager::ShowTips("精力不足");
    else
        OnUseSkill(cmd);
}

void Unit::UseSkillAction(const USCommand& ev)
{
    USkillTree* skill = mActorSkill->GetSkill(ev);
    if (!skill || !SkillAim(*this, *skill, ev).Take()) return;
    if (skill->mSkillData.launch_mode != LaunchMode::OnlyBuff)
    {
        const auto getReady = [this]
        {
            // A character who is held can't stand ready, but his skill is over all the same.
            if (Camp != EBattleCamp::F || Command(PFWCommand{}) == ECommandReply::N) CombatBreak();
        };
        skillStatus = SkillStatus::UseSkill;
        skill->usCommand = ev;
        StopPathFinding();
        // With a LastTime of 3 the unit gets ready after 3.05 seconds. Without a duration no timer
        // is set, and the ready command goes out at once.
        if (ev.LastTime > 0)
            StartSkillTimer(ev.LastTime + 0.05f, getReady);
        else
            Command(PFWCommand{});
    }
    mActorSkill->UseSkill(skill->Id, ev);
}

void Unit::UnitUseSkill(const USCommand& ev)
{
    if (const SkillData data = ZTInput::GetOtherSkillData(ev.skillId, ev.lv); data.launch_mode == LaunchMode::OnlyBuff)
    {
        USCommand use = ev;
        return EffectManage::PlaySkill(use, data, this);
    }
    // A partner on the move keeps the report until later; a further one before then replaces it.
    if (ActorType == EActorType::PARTNER && !IsMoveFinish)
        usAction = [this, ev] { ShowSkillUse(ev); };
    else
        ShowSkillUse(ev);
}

// The command is taken by value because clearing usAction may destroy the closure that holds the
// original.
void Unit::ShowSkillUse(USCommand ev)
{
    usAction = nullptr;
    if (IsDead()) // a late report must not raise the body; what came of it still counts
        return ZTInput::Instance().ShowDamage(ev.tag, nullptr, this, nullptr);
    if (Camp == EBattleCamp::E || Camp == EBattleCamp::F)
        ShowOwnSkill(ev);
    else
        ShowOthersSkill(ev);
    const float switchTime = Camp == EBattleCamp::F ? 0.05f : 0.6f;
    // LastTime was filled in by the call above. A motion of 1.2 seconds ends after 1.25 for camp F
    // and after 1.8 for the others.
    if (!ev.isNoPlay) StartSkillTimer(ev.LastTime + switchTime, [this] { EndShownSkill(); });
}

void Unit::ShowOthersSkill(USCommand& ev)
{
    if (!UnitSkillDataDict.contains(ev.skillId))
        UnitSkillDataDict[ev.skillId] = ZTInput::GetOtherSkillData(ev.skillId, ev.lv);
    const SkillData& data = UnitSkillDataDict.at(ev.skillId);
    ev.LastTime = EffectManage::AnimatorEffectCDs(data.action, this);
    SetOrientation(mUser->dir);
    // Must come before PlaySkill: it may send the unit to idle, which would otherwise follow the
    // start of the new motion.
    CombatBreak();
    EffectManage::PlaySkill(ev, data, this);
}

void Unit::ShowOwnSkill(USCommand& ev)
{
    if (!mActorSkill->GetSkill(ev.skillId)) mActorSkill->AddSkill(ZTInput::GetOtherSkillData(ev.skillId, ev.lv));
    SkillData& data = mActorSkill->GetSkill(ev.skillId)->mSkillData;
    ev.LastTime = EffectManage::AnimatorEffectCDs(data.action, this);
    data.lv = ev.lv;
    // Otherwise the end of the previous skill could fall into this one.
    Cancel(mLastTimer);
    EffectManage::PlaySkill(ev, data, this);
    useskillendtime = Time::RealSeconds() + ev.LastTime;
}

void Unit::EndShownSkill()
{
    if (Camp != EBattleCamp::F)
    {
        SetOrientation(mUser->dir);
        // Camp F does not come this way: it has to be past useskillendtime as well, and then
        // stands ready instead of going idle.
        CombatBreak();
    }
    else if (Time::RealSeconds() > useskillendtime)
    {
        skillStatus = SkillStatus::None;
        Command(PFWCommand{});
    }
}

void Unit::StartSkillTimer(float seconds, std::function<void()> call)
{
    Cancel(mLastTimer);
    mLastTimer = After(seconds, std::move(call));
}

void Unit::CombatBreak()
{
    skillStatus = SkillStatus::None;
    SUType = SkillUseType::None;
    Cancel(mLastTimer);
    // Between two steps of an order, going idle would make it forget the order.
    if (IsStanding())
        Command(IDCommand{});
    else if (FSM() == FSM_IDLE)
        OnIdleAnim();
}

void Unit::BreakInSkill()
{
    if (skillStatus == SkillStatus::UseSkill) CombatBreak();
}

void Unit::QuitSkill()
{
    // SetTarget resets this only for camp F in the city, and only if there was a target to lose.
    ZTInput::Instance().autoAttackSkillID = 0;
    SetTarget(nullptr);
    CombatBreak();
}
