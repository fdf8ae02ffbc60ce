/*
 * Holds what a unit does as it enters a state: which animation it plays and for how long, whether
 * it cries out, and whether its way is broken off. Times come from mUnitData, from fixed values
 * or, through PlayByFrames, from the frames themselves. skillStatus tells a plain blow from a
 * skill, so OnWar sets it and OnWound asks for it. RebornReset undoes what death and Dispose have
 * left behind, before OnReborn lets the unit stand again.
 */
#include "battle/looks/card/UintBehaviour.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "config/DataManager.h"

namespace
{
void CryOut(const Unit& unit, UnitAnimationEnum anim)
{
    if (unit.ActorType == EActorType::MONSTER || unit.ActorType == EActorType::PARTNER)
        Unit::PlayMonsterSound(static_cast<int32_t>(anim), unit.Id);
}

/// At the pace of its frames. Gives the seconds for a pass.
float PlayByFrames(Unit& unit, UnitAnimationEnum anim, int playCount)
{
    const float seconds = unit.GetAnimFramsNumble(static_cast<int32_t>(anim));
    unit.mUnitAnimation->Play(anim, playCount, seconds);
    return seconds;
}
} // namespace

void Unit::PlayIdle() { mUnitAnimation->Play(UnitAnimationEnum::idle, -1, mUnitData.idle_cd); }

void Unit::PlayWalk()
{
    // The figures of troops make more than a pass for each cell.
    const bool isTroop = ActorType == EActorType::HERO || ActorType == EActorType::SOLDIER ||
                         ActorType == EActorType::SLGMon || ActorType == EActorType::WarBeast;
    // With the default walk_cd of 0.7 a pass takes about 0.48 s.
    mUnitAnimation->Play(UnitAnimationEnum::walk, -1, isTroop ? mUnitData.walk_cd / 1.46f : mUnitData.walk_cd);
}

void Unit::StandStill()
{
    PlayIdle();
    // This also puts the unit where its record says.
    StopPathFinding();
}

void Unit::OnBorn()
{
    CryOut(*this, UnitAnimationEnum::born);
    mUnitAnimation->Play(UnitAnimationEnum::born, 1, mUnitData.born_cd);
}

void Unit::OnIdleAnim()
{
    // During a step the walking animation goes on.
    if (IsMoveFinish) PlayIdle();
}

void Unit::OnWar(const PFWCommand&)
{
    skillStatus = SkillStatus::None;
    SUType = SkillUseType::None;
    // Otherwise the timer of the last blow could end this one early.
    Cancel(mLastTimer);
    if (FSM() == FSM_RUSHSTRIKE) return;
    mUnitAnimation->Play(UnitAnimationEnum::attack, 1, mUnitData.attack_cd);
    skillStatus = SkillStatus::War;
    StartSkillTimer(2,
                    [this]
                    {
                        if (FSM() != FSM_RUN) Command(IDCommand{}); // a walk that has begun since goes on
                    });
}

void Unit::OnWound(const WDCommand&)
{
    CryOut(*this, UnitAnimationEnum::attacked);
    mActorSkill->Clear();
    StopPathFinding();
    // A unit in the middle of a skill breaks that off instead of playing the flinch.
    if (skillStatus == SkillStatus::UseSkill) return CombatBreak();
    mUnitAnimation->Play(UnitAnimationEnum::attacked, 1, DataManager::Instance().beAttackCdInterval_ms);
}

void Unit::OnDeadAnim()
{
    BreakInSkill();
    StopPathFinding();
    // The flag is used up here. Without it the fall isn't played from its start: the animation is
    // set to its last page, and the unit simply lies there.
    const bool isSeenToFall = std::exchange(IsDie, false);
    if (ActorType == EActorType::HERO)
        mUnitAnimation->Play(UnitAnimationEnum::die, 1, 1);
    else if (mUser->action == static_cast<int32_t>(UnitAnimationEnum::digafter))
        PlayByFrames(*this, UnitAnimationEnum::digafter, 1);
    else
    {
        if (!isSeenToFall) mUnitAnimation->SettingPlayLastPage();
        PlayByFrames(*this, UnitAnimationEnum::die, 1);
    }
    if (Obj) ZCommonFunction::SetSpriteLayerSize(*Obj, 1, 0); // the living walk in front of it
}

void Unit::OnReborn(const RBCommand&)
{
    RebornReset();
    mUser->SetFSMState(E_MON_STATE_STANDBY);
    ChangeState(FSM_IDLE);
}

void Unit::RebornReset()
{
    // Update stops stepping the card and the animation once this has reached five seconds, so both
    // would stay frozen without the reset.
    deadTime = 0;
    isDispose = IsDie = waitDead = false;
    seenBuffBits = 0; // so that they are looked at anew
    // With true, health and mana are filled from the base as well; an ordinary update would leave
    // them as they were at death.
    InitAttr(true);
    mUnitCard->Reset();
    mUnitAnimation->Reset();
    // Dispose may have cleared its link to the unit.
    if (mBehaviour) mBehaviour->SetUnit(*this);
    if (Camp == EBattleCamp::F) ZTInput::Instance().autoAttackSkillID = 0;
    SetPos(MapManage::GetMovePosition(mUser->pos.Flat()));
    SetOrientation(mUser->dir);
}

void Unit::OnHide(const HIDECommand&)
{
    StopPathFinding();
    // For a pass of 0.8 s the body is hidden after 0.9 s, when the animation is over.
    After(PlayByFrames(*this, UnitAnimationEnum::hide, 1) + 0.1f,
          [this]
          {
              // The unit may have come into view again while the timer ran, so the record is asked
              // once more.
              if (mUser->monState == E_MON_STATE_NOVISION) UnitHideBody(true);
          });
}

void Unit::OnBlink(const BLINKCommand&)
{
    StopPathFinding();
    BreakInSkill();
}

void Unit::OnCutMeat()
{
    StopPathFinding();
    PlayByFrames(*this, UnitAnimationEnum::grub, -1);
}

void Unit::OnMomentAttack(const MATTCommand& ev)
{
    // This must come before SetPos: it snaps the unit to its record and would undo the new place.
    StopPathFinding();
    SetPos(ev.movePos);
    SetOrientation(ev.attackDir);
}

void Unit::OnPetrify()
{
    StopPathFinding();
    mUnitAnimation->Play(UnitAnimationEnum::born, 1, mUnitData.idle_cd);
    // Holds the born animation at its start page, so the figure looks rigid.
    mUnitAnimation->SettingPlayStartPage();
}
