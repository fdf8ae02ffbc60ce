/*
 * Steers a unit through states that hand over to each other. The global state looks for an
 * opponent about every half second and starts the chase; chase and fight then alternate as the
 * target leaves or enters reach, and either goes to AI_BACK once he is lost or too far. Local
 * units walk straight ahead, the others along paths of cells that their UnitControl holds.
 * Following a host runs on its own timers.
 */
#include "battle/units/ai/AIStates.h"

#include "battle/control/BattleManage.h"
#include "battle/control/UnitControl.h"
#include "battle/effects/SkillEffects.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "battle/units/UnitPathFinding.h"
#include "engine/Random.h"
#include "engine/time/Time.h"
#include "protocol/M2C_UseMagicSkill.h"

namespace
{
/// None in the city, whatever battle the player was in before.
const CombatAIState* Combat()
{
    return Surroundings::IsCity() ? nullptr : BattleManage::Instance().mCombatAIState.get();
}
// Without a battle this is false, so units in the city are not held back by it.
bool IsCombatOver() { return Combat() && Combat()->IsEndCombat; }

/// A hero or a beast who has lost all that a remedy gives back.
bool NeedsRemedy(const Unit& unit)
{
    // With a Maxhp of 900 and a healedPart of 3, the need begins at 600 Hp.
    return unit.ActorType != EActorType::SOLDIER && unit.GetAttr(EAttr::Maxhp) - unit.GetAttr(EAttr::Hp) >=
                                                        unit.GetAttr(EAttr::Maxhp) / SkillForMany::healedPart;
}
} // namespace

float UnitAIBaseState::DistanceTo(const Unit& target) const
{
    // Its own place comes from the record, not from the screen. The result is in world units for a
    // local unit and in cells for the others, and WARDIST is compared with either.
    const Vector2 own = Owner->mUser->pos.Flat();
    return Owner->isLocal ? (target.Pos() - own).Length() : static_cast<float>(MapManage::Distance(own, target.Pos()));
}

// More than a query: on null the state has already been changed, so the caller must return at
// once.
Unit* UnitAIBaseState::KeepTarget() const
{
    if (Unit* target = Owner->GetTarget(); target && DistanceTo(*target) <= AI().WARDIST()) return target;
    Owner->SetTarget(nullptr);
    AI().ChangeAIState(AI_BACK);
    return nullptr;
}

bool UnitAIBaseState::UseLearnt(const Unit& target) const
{
    if (Owner->ActorType != EActorType::HERO || !Combat() || Combat()->AIMode != EAIMode::Auto) return false;
    const auto isOfUse = [&](const USkillTree& skill)
    {
        // A skill with addition 1 is judged by whether a friend nearby needs it; the distance to
        // the enemy does not matter.
        if (skill.mSkillData.addition != 1) return DistanceTo(target) <= skill.CastDistance;
        return std::ranges::any_of(Owner->GetNearestEnemys(Owner->Pos(), EAffect::Ally, SkillForMany::spread),
                                   [](const Unit* friendly) { return NeedsRemedy(*friendly); });
    };
    const auto& skills = Owner->GetActorSkill()->Skills;
    // True here means wait: while the common cooldown runs, the caller must not fill the gap with
    // a basic attack or a step.
    if (std::ranges::any_of(skills, [](const auto& skill) { return skill->GetCommonCd() > 0; })) return true;
    // The first suitable skill in the list is tried. If its command is refused the answer is
    // false, and later skills are not tried in this call.
    for (const auto& skill : skills)
        if (!BasicAttack::Is(skill->Id) && skill->GetCDTime() <= 0 && Owner->CanPay(*skill) && isOfUse(*skill))
            return Owner->Command(USCommand{.skillId = skill->Id,
                                            .orientation = MapManage::GetUnitPointOri(Owner->Pos(), target.Pos()),
                                            .isOwnChoice = true}) == ECommandReply::Y;
    return false;
}

void UnitAIGlobalState::Execute()
{
    if (Owner->IsDead()) return AI().ChangeAIState(AI_DEAD);
    const CombatAIState* combat = Combat();
    if (!combat || !combat->IsStartCombat || combat->IsEndCombat) return;
    // Runs on each call during the battle; only the search below is spaced out.
    if (Owner->mUnitControl) Owner->mUnitControl->Update();
    FindEnemyTimer += Time::DeltaSeconds();
    // At 0.2 seconds a frame the search comes every third frame, and the surplus is dropped.
    if (FindEnemyTimer < 0.5f) return;
    FindEnemyTimer = 0;
    FindEnemy();
}

void UnitAIGlobalState::FindEnemy() const
{
    // One that the player has named stays the target, also when the unit had nothing in mind then.
    Unit* enemy = Owner->mUnitControl ? Owner->mUnitControl->GetEnemy() : nullptr;
    if (!enemy) enemy = Owner->GetOpponent();
    const bool isEngaged = AI().AIState == AI_FIGHT || AI().AIState == AI_CHASE;
    // Without this the same enemy would throw a fighting unit back into the chase at every search.
    // In other states he does start it, even if he is the target already.
    if (!enemy || (isEngaged && enemy == Owner->GetTarget())) return;
    Owner->SetTarget(enemy);
    AI().ChangeAIState(AI_CHASE);
}

void UnitAIChaseState::Execute()
{
    const Unit* target = KeepTarget();
    if (!target) return;
    // In reach but still moving, it neither fights nor seeks a new path until the step is done.
    if (IsInReach(*target))
    {
        if (Owner->IsMoveFinish) AI().ChangeAIState(AI_FIGHT);
    }
    else if (Owner->isLocal)
        StepStraightTo(*target);
    else if (Owner->IsMoveFinish && UseLearnt(*target))
        return;
    else if (MayGoAfter(*target))
        IntervalEnemyPos(*target);
}

bool UnitAIChaseState::MayGoAfter(const Unit& target) const
{
    const UnitControl* control = Owner->GetUnitControl();
    // Also guards the last line, which uses the battle unchecked.
    if (!control || control->isForceMove || !Combat() || IsCombatOver()) return false;
    if (BattleMapManage::IsUseJoy()) return DistanceTo(target) < 9;
    // In hand mode it pursues only an enemy that the player has named.
    return control->GetEnemy() || Combat()->AIMode != EAIMode::Hand;
}

// Relies on MayGoAfter having been asked first, as mUnitControl is used here without a test.
void UnitAIChaseState::IntervalEnemyPos(const Unit& target)
{
    UnitControl& control = *Owner->mUnitControl;
    // A set isUseMove skips the wait once and is cleared by the reading.
    if (!std::exchange(control.isUseMove, false) && mEnemyTimer > 0)
    {
        mEnemyTimer -= Time::DeltaSeconds();
        return;
    }
    const Vector2 there = target.mUser->cell.Flat();
    // Still on the way to the same cell, so the path stays good.
    if (!control.GetPaths().empty() && there == soughtCell) return;
    const std::optional<Vector2> goal = control.CanLeave() ? control.FreeCellAt(there, 3) : std::nullopt;
    if (!goal) return;
    // Set before the search, so that a search without a result also waits 0.2 seconds before the
    // next.
    mEnemyTimer = 0.2f;
    const std::vector<Node> path = control.PathTo(*goal, true); // in a throng the others may stand in its way
    if (path.empty()) return;
    control.SetPaths(path);
    // Noted only once the path is accepted; after a failure the cell counts as not yet sought.
    soughtCell = there;
}

void UnitAIChaseState::StepStraightTo(const Unit& target) const
{
    // The land around the city has no grid. It leaves its route only at the end of it.
    if (!Owner->IsMoveFinish || Owner->FSM() == FSM_SKILL) return;
    // Goes one sizex at a time and takes the direction anew after each, which lets it follow a
    // target that moves.
    const Vector2 next = Owner->Pos() + (target.Pos() - Owner->Pos()).Normalized() * MapManage::sizex;
    Owner->mUnitPathFinding->SetDestination(next.x, next.y);
}

void UnitAIChaseState::SendOtherMove(int32_t x, int32_t y, int32_t Orientation) const
{
    const UserPtr record = Users::Instance().GetUnitUser(Owner->GUID);
    if (!record) return;
    // The record comes first, since the walk is then started from it.
    Users::Instance().UpdateUserPosition(*record, x, y, Orientation);
    ZTInput::Instance().UintWalkToTargetPoint(*record);
}

void UnitAIFightState::Enter()
{
    // Drops what is left of the chase's path, so that it does not walk on while it strikes.
    if (Owner->mUnitControl) Owner->mUnitControl->CancelMove();
}

void UnitAIFightState::Execute()
{
    const Unit* target = KeepTarget();
    if (!target) return;
    // Reach is tested before IsBusy, so a target who slips away starts the chase even during a
    // swing.
    if (!IsInReach(*target))
        AI().ChangeAIState(AI_CHASE);
    else if (!IsBusy() && !IsCombatOver())
        Fight(*target);
}

bool UnitAIFightState::IsBusy() const
{
    const UnitControl* control = Owner->GetUnitControl();
    if (!Owner->mUnitAnimation->IsPlaySkillFinish() || (control && control->IsWaitMoveOrder)) return true;
    if (Owner->isLocal) return Owner->FSM() == FSM_SKILL; // a new swing would begin the count to its shot anew
    // With the joystick only the selected hero is held back by hand movement; the others keep
    // fighting.
    if (BattleMapManage::IsUseJoy()) return MapManage::isHandMove && ZTInput::Instance().selectHero.Get() == Owner;
    return control && control->isForceMove;
}

void UnitAIFightState::Fight(const Unit& target)
{
    if (UseLearnt(target)) return;
    int32_t skillId = BasicAttack::ofHero;
    if (Owner->ActorType != EActorType::HERO)
    {
        useskiltime += Time::DeltaSeconds();
        // Units other than heroes look for a skill at most every 0.1 seconds. If none fits, the
        // count has already begun again.
        if (useskiltime < 0.1f) return;
        useskiltime = 0;
        const USkillTree* skill =
            Owner->mActorSkill->FindNextSkillByDist(Owner->AttackDistance(nullptr), target.RangeUnitDistance());
        if (!skill) return;
        skillId = skill->Id;
    }
    Owner->Command(USCommand{.skillId = skillId,
                             .orientation = MapManage::GetUnitPointOri(Owner->Pos(), target.Pos()),
                             .isOwnChoice = true});
}

void UnitAIFightState::SendMonSkill(const USCommand& ev) const
{
    const Unit* target = Owner->GetTarget();
    if (!target) return;
    // Stored before the request is built, which reads the direction from the record.
    Owner->mUser->dir = ZTInput::CheckedDirection(ev.orientation);
    ZTInput::Instance().CheckPlayerSkillAttack({.entityId = Owner->GUID,
                                                .targetId = target->GUID,
                                                .magicId = ev.skillId,
                                                .centerPosX = ev.centerPosX,
                                                .centerPosY = ev.centerPosY,
                                                .dir = Owner->mUser->dir,
                                                .skillLv = ev.lv,
                                                .tag = ZTInput::GetGameTag(),
                                                .mp = static_cast<int32_t>(Owner->GetAttr(EAttr::Mp)),
                                                .isPlay = true});
    const int32_t damage = Owner->GetSkillDamage(ev.skillId, target);
    // A result below 1 is replaced by a small random amount.
    Owner->Damage(damage < 1 ? Random::Range(1, 3) : damage, target->GUID, ev.tag,
                  EffectManage::GetSkillMotion(ev.skillId));
}

void UnitAIFollowState::Execute()
{
    const Unit* host = Owner->GetHost();
    if (host && mEnemyTimer > 0)
        mEnemyTimer -= Time::DeltaSeconds();
    else if (host)
        FollowHostMove(*host);
}

void UnitAIFollowState::FollowHostMove(const Unit& host)
{
    const int32_t behind = MapManage::GetOrientationNegativeDirection(host.orientation);
    const std::vector<Vector2> cells = MapManage::GetObsOrientationCells(host.Pos(), behind, 1);
    // Returning here leaves the timer run out, so the next call looks again at once.
    if (cells.empty()) return;
    const Vector2 spot = MapManage::CellToWorld(cells.front());
    // Close enough: without this tolerance it would keep setting off for tiny corrections.
    if ((spot - Owner->Pos()).Length() < 0.2f) return;
    const auto arrive = [this]
    {
        Owner->Command(IDCommand{});
        runWaitTime = Time::RealSeconds();
    };
    // The pause counts from the last arrival: having arrived at second 20, it sets off again only
    // after 21. While it is still running, a new spot can be given at each check, every half
    // second.
    if (Time::RealSeconds() - runWaitTime > 1) Owner->Command(RTCommand{.DestPosition = spot, .Callback = arrive});
    mEnemyTimer = 0.5f;
}
