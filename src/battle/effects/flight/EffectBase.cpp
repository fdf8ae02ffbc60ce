/*
 * Runs one effect from its first frame to its last. Load takes the object, sets place and angle,
 * and picks a branch for the extra behaviour. From then on each Update lets the branch act, tests
 * for the end, moves, and looks for contact with the target. A contact goes to the branch first
 * and may then stop the flight. Every end passes through Destory, which gives the object back;
 * Clear also tells the branch.
 */
#include "battle/effects/flight/EffectBase.h"

#include "battle/effects/flight/EffectBranches.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "engine/time/Time.h"

void EffectBase::Load(SceneObject& obj)
{
    object = &obj;
    if (mData.Parent) obj.SetParent(mData.Parent.Get());
    SetAngle(mData.birthEuler);
    PutAt(mData.birthPos);
    mStartPos = mData.birthPos;
    // The unit is looked up once by its id; Goal follows it for as long as it exists.
    if (mData.Target) mUintTarget = ZTInput::FindUnit(mData.Target->entityId);
    seeksTarget = mUintTarget && mData.effectAtt.affect != EffectAttribute::touchesNobody;
    // Set before InitClass, because a branch may end the effect in its Start; set afterwards, this
    // would bring it back to life.
    State = EEffectState::Update;
    // Needs mStartPos, from which bows and throws are worked out.
    InitFlyState();
    InitClass();
}

// A fire wall or a dropped item is chosen by the class asked for; for the rest the clip's type
// decides, 0 for self and 1 for a missile.
void EffectBase::InitClass()
{
    const AnimatorModePtr clip = Animator() ? Animator()->GetAnimatorMode() : nullptr;
    if (mData.effectClassEnum == EffectClass::EffectFireWall)
        mEB = std::make_unique<EffectFireWall>(*this);
    else if (mData.effectClassEnum == EffectClass::DropOutItemAtCombatEffect)
        mEB = std::make_unique<DropOutItemAtCombatEffect>(*this);
    else if (clip && clip->type == 0)
        mEB = std::make_unique<SelfEffectImplement>(*this);
    else if (clip && clip->type == 1)
        mEB = std::make_unique<CourseEffectImplement>(*this);
    else
        mEB = std::make_unique<EffectImplement>(*this);
    // mEB is already set, so a Clear from within Start still reaches the branch.
    mEB->Start();
}

Vector2 EffectBase::Position() const { return Obj() ? Obj()->WorldPosition().Flat() : lastPosition; }

void EffectBase::SetAngle(float a)
{
    if (!Obj()) return;
    // The picture turns about its own middle, and stays as high over the ground as it is.
    SpriteRenderer* picture = Animator() ? Animator()->GetSpriteRenderer() : nullptr;
    // Read before the turn and written back after it, since turning the parent would swing the
    // picture round.
    const Vector3 place = picture ? picture->Object().WorldPosition() : Vector3();
    Obj()->SetRotation(a);
    if (picture) picture->Object().SetWorldPosition(place);
}

void EffectBase::PutAt(Vector2 place)
{
    // Kept beside the object, so that Position still answers when the object has gone.
    lastPosition = place;
    if (Obj()) Obj()->SetWorldPosition({place, ZCommonFunction::GetPositionLayerSize(place, mData.m_floorHeight, 0)});
}

// ---- A frame

void EffectBase::Update()
{
    if (State != EEffectState::Update) return;
    if (!Obj()) return Clear();                                       // it has gone with its unit
    if (Animator() && !Animator()->GetAnimatorMode()) return Clear(); // its frames can't be had
    mEB->Step();
    // The branch may have ended the effect in its own step.
    if (State == EEffectState::Update) Step();
}

void EffectBase::Step()
{
    if (HasReachedEnd()) return SwitchState(EEffectState::Dead);
    const EFlyType fly = mData.effectAtt.fly;
    const bool canStop =
        fly == EFlyType::LINE || fly == EFlyType::THROW || fly == EFlyType::BEZIER || fly == EFlyType::NoTargetLINE;
    // The other ways of flying go on moving after StopMove. A stopped effect also tests no more
    // contacts.
    if (isEnd && canStop) return;
    Move();
    // No contact is tested in the first 0.1 seconds; after that it is tested in every frame that
    // gets here.
    if ((waitFindTargetTime += Time::DeltaSeconds()) > 0.1f) LeaveTriggerUnit();
}

bool EffectBase::HasReachedEnd()
{
    const EffectAttribute& rules = mData.effectAtt;
    // With None neither time, distance nor end point counts.
    if (rules.dead == EFlyObjDeadType::None) return false;
    // Tested before this frame's time is added: with last_time 1 and frames of 0.25 seconds, the
    // fifth step ends it.
    if (rules.last_time >= 1 && mUpdateTime >= static_cast<float>(rules.last_time)) return true;
    mUpdateTime += Time::DeltaSeconds();
    // Measured straight from the start, not along the path.
    if (rules.fly_dis > 0 && (Position() - mStartPos).Length() > rules.fly_dis) return true;
    if (rules.targetPos == Vector2{} || (Position() - rules.targetPos).Length() > nearEnough) return false;
    // A last contact for a target standing at the end point, even within the first 0.1 seconds.
    LeaveTriggerUnit();
    return true;
}

// ---- Its target

Vector2 EffectBase::Goal() const
{
    // Once the unit is gone, the place held in its User serves instead. Callers make sure that
    // mData.Target is set.
    return mUintTarget && !mUintTarget->isDispose ? mUintTarget->Pos() : mData.Target->pos.Flat();
}

void EffectBase::LeaveTriggerUnit()
{
    if (seeksTarget && State == EEffectState::Update && (Goal() - Position()).Length() <= nearEnough)
        OnTriggerEnter(*mData.Target);
}

void EffectBase::OnTriggerEnter(User& other)
{
    if (mEB) mEB->OnTriggerEnter(other);
    const EFlyObjDeadType rule = mData.effectAtt.dead;
    const bool isTarget = mData.Target && mData.Target->entityId == other.entityId;
    // UntilColliderTar stops at whichever unit is touched, OnlyUntilColliderTar just at its own
    // target.
    if (rule == EFlyObjDeadType::UntilColliderTar || (rule == EFlyObjDeadType::OnlyUntilColliderTar && isTarget))
        StopMove();
}

void EffectBase::OnTriggerExit(User& other)
{
    if (mEB) mEB->OnTriggerExit(other);
}

void EffectBase::OnTriggerStay(User& other)
{
    stayTime += Time::DeltaSeconds();
    if (mEB) mEB->OnTriggerStay(other);
}

bool EffectBase::GetAttackDistance(const User& other, float radiu) const
{
    return Obj() && (other.pos.Flat() - Position()).Length() <= radiu;
}

// ---- Its end

void EffectBase::StopMove()
{
    isEnd = true;
    // Uses up the time to live at once: with last_time 20 the next HasReachedEnd finds 20 >= 20.
    mUpdateTime = static_cast<float>(mData.effectAtt.last_time);
}

void EffectBase::SwitchState(EEffectState state)
{
    // Clear must come before State changes, or it would take the effect for dead and keep the
    // object.
    if (state == EEffectState::Dead) Clear();
    State = state;
}

void EffectBase::Clear()
{
    if (State == EEffectState::Dead) return;
    // The object is gone and State is Dead before the branch hears of it, so a branch that calls
    // Clear again does no harm.
    Destory();
    if (mEB) mEB->Clear();
}

void EffectBase::Destory()
{
    // Saved while the object is still there to be asked.
    lastPosition = Position();
    isEnd = true;
    State = EEffectState::Dead;
    if (Animator()) Animator()->GetSpriteRenderer()->SetEnabled(true); // a throw begins unseen
    // The turn is undone before Release, as afterwards SetAngle finds no object.
    SetAngle(0);
    object.Release();
}
