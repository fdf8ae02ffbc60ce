/*
 * Places a unit in the world, moves it towards a goal and settles what has to wait for the end of
 * a step. MoveTowards is the single move that UnitPathFinding repeats each frame; at a reached
 * point that class calls RunWhatWaited, and at the end of the way GoIdleSoon. EndSteps then counts
 * down to idling. IsMoveFinish ties these together: while it is false, hits are put off. The
 * record in mUser is where SnapToRecord returns the unit, and IsCheckPos tells whether
 * CompareServicerPos may do so.
 */
#include "battle/units/UnitMovement.h"

#include "battle/control/UnitControl.h"
#include "battle/looks/card/UintBehaviour.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/User.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "battle/units/UnitPathFinding.h"
#include "common/Sprites.h"
#include "common/Values.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"

namespace
{
/// Those who fight around the city stand before its walls, or on them.
float DepthOfJob(EJobType job)
{
    using enum EJobType;
    if (job == WallSoldier) return -0.7f;
    if (job == GateWallSoldier) return -1.5f;
    const bool isRaider = job == WildAnimal || job == Cavalryman || job == Shieldman || job == Archer;
    return isRaider || job == StoneThrower ? -0.3f : 0;
}
} // namespace

Vector2 UnitMovement::Pos() const
{
    const SceneObject* object = mUnit.Obj.Get();
    return object ? object->WorldPosition().Flat() : Vector2{};
}

Vector2 UnitMovement::CenterPos() const
{
    // Without a body node the place of the feet has to do.
    const SceneObject* body = mUnit.Obj ? mUnit.F_AnimRootNode.Get() : nullptr;
    return body ? body->WorldPosition().Flat() : Pos();
}

Vector2 UnitMovement::Cell() const { return MapManage::ToTilePosition(Pos()); }
// Throws for an orientation outside the table.
Vector2 UnitMovement::Forward() const { return MapManage::normalizeds.at(static_cast<size_t>(mUnit.orientation)); }

void UnitMovement::SetPos(const Vector3& pos)
{
    if (!mUnit.Obj) return;
    // The depth is worked out anew from the place and the job at each call; the z of pos isn't
    // used.
    const float depth = ZCommonFunction::GetPositionLayerSize(pos.Flat(), 0, DepthOfJob(mUnit.mUser->JobType));
    mUnit.Obj->SetWorldPosition({pos.Flat(), depth});
}

void UnitMovement::SetLayer()
{
    if (mUnit.mBehaviour) mUnit.mBehaviour->SetLayer(0);
}

void UnitMovement::SetAngle(float a) { mUnit.orientation = MapManage::GetOrientation(a); }
void UnitMovement::SetOrientation(int32_t o) { mUnit.orientation = o; }

void UnitMovement::StopMove() { mUnit.mUnitPathFinding->Stop(); }

void UnitMovement::StopPathFinding()
{
    if (mUnit.mUnitPathFinding) mUnit.mUnitPathFinding->StopPathFinding();
}

void UnitMovement::Displace(UnitAnimationEnum anim)
{
    mUnit.mUnitAnimation->Play(anim, -1, 0.6f);
    // Read first, because StopPathFinding snaps the unit to its record.
    const Vector2 from = Pos();
    StopPathFinding();
    if (!IsCheckPos) SetPos(from); // its record is already where the way ends
}

float UnitMovement::MoveTowards(Vector2 goal, float distance)
{
    const Vector2 reached = ZCommonFunction::GetLarpVectorTimes(Pos(), goal, distance).Flat();
    SetPos(reached);
    // Without this a later snap would carry such a unit back to where it had set out.
    if (mUnit.isLocal) // nobody else keeps its record
    {
        mUnit.mUser->CityPos(reached.x, reached.y);
        mUnit.mUser->dir = mUnit.orientation;
    }
    return (goal - reached).Length();
}

void UnitMovement::SnapToRecord()
{
    SetPos(mUnit.mUser->pos);
    SetOrientation(mUnit.mUser->dir);
}

void UnitMovement::UnitMomentMove(const Vector3& pos)
{
    ChangeMoveStatue(UnitMoveType::None);
    IsMoveFinish = true;
    mUnit.Command(IDCommand{});
    // Set last, so that nothing done on going idle can move the unit away from here.
    SetPos(pos);
}

void UnitMovement::SceneRandomMove(const Vector3& pos)
{
    UnitMomentMove(pos);
    // Destory clears mMsgMesh, the holder of this timer.
    mUnit.mMsgMesh.RegTimer(Timer_Logic::Once([this] { BodyEffects::PlayArrival(mUnit); }), 0.1f);
}

void UnitMovement::ChangeMoveStatue(UnitMoveType eEnum)
{
    constexpr int32_t show = 1, hide = 3;
    moveType = eEnum;
    if (mUnit.Camp != EBattleCamp::F) return;
    const bool wasShown = std::exchange(isFWeffect, eEnum == UnitMoveType::FingPath);
    // Leaving FingPath sends 3 once; a change between two other kinds sends nothing.
    if (isFWeffect || wasShown) PlayerManager::Send("AutoEffectSelect", {isFWeffect ? show : hide});
}

void UnitMovement::CompareServicerPos()
{
    if (Surroundings::IsCity() || !mUnit.Obj) return;
    const Vector2 apart = mUnit.mUser->cell.Flat() - Cell();
    // A tenth of a cell is tolerated on each axis: 11.95 against 12 passes, 11.8 doesn't.
    if (std::abs(apart.x) <= 0.1f && std::abs(apart.y) <= 0.1f) return;

    // After SetCheckPos(false) at second 10, the unit isn't snapped until second 12 has passed.
    if (Time::RealSeconds() - checkPosTimer > 2) IsCheckPos = true;
    if (IsCheckPos)
    {
        checkPosTimer = Time::RealSeconds();
        Log::Info(fmt::format("{} is {}, {} cells off", mUnit.actorName, apart.x, apart.y));
        SnapToRecord();
    }
    // This happens even when the unit may not be snapped yet.
    mUnit.ChangeState(FSM_IDLE);
    StopFindingPath();
}

void UnitMovement::SetCheckPos(bool isbool)
{
    checkPosTimer = Time::RealSeconds();
    IsCheckPos = isbool;
}

// A hit during a step stores this same call for later. Another hit in that step replaces it, so
// the unit flinches once.
void UnitMovement::OnHitAction()
{
    if (IsMoveFinish)
        mUnit.Command(WDCommand{});
    else
        mHitAction = [this] { OnHitAction(); };
}

void UnitMovement::RunWhatWaited()
{
    // Death goes before a hit. A hit that is left over then is dropped by ForgetWhatWaited.
    if (!waitDead && !mHitAction) return;
    // Between two steps of a way it counts as standing, or both would be put off again.
    IsMoveFinish = true;
    if (waitDead)
        mUnit.Command(DECommand{});
    else
        std::exchange(mHitAction, nullptr)();
}

void UnitMovement::ForgetWhatWaited()
{
    waitDead = false;
    mHitAction = nullptr;
}

bool UnitMovement::IsStanding() const { return mUnit.mUnitControl ? mUnit.mUnitControl->IsReady() : IsMoveFinish; }

void UnitMovement::EndSteps()
{
    if (IsMoveFinish) RunWhatWaited(); // also after a step that was broken off
    if (!idleIn) return;
    // A new step, or another state, calls off the idling.
    if (!IsMoveFinish || mUnit.FSM() != FSM_RUN) return idleIn.reset();
    *idleIn -= Time::DeltaSeconds();
    // Going idle would make it forget its order, or cut its blow short.
    if (*idleIn > 0 || !IsStanding() || !mUnit.mUnitAnimation->IsPlaySkillFinish()) return;
    // Until the conditions above hold, idleIn stays at or below zero and they are tested again in
    // each frame.
    idleIn.reset();
    mUnit.ChangeState(FSM_IDLE);
}
