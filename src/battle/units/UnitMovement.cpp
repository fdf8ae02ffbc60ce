#include "battle/control/UnitControl.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/User.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "battle/units/UnitPathFinding.h"
#include "common/Values.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"

Vector2 Unit::Pos() const
{
    const SceneObject* object = Obj.Get();
    return object ? object->WorldPosition().Flat() : Vector2{};
}

Vector2 Unit::CenterPos() const { return Obj && F_AnimRootNode ? F_AnimRootNode->WorldPosition().Flat() : Pos(); }
Vector2 Unit::Cell() const { return MapManage::ToTilePosition(Pos()); }
Vector2 Unit::Forward() const { return MapManage::normalizeds.at(static_cast<size_t>(orientation)); }

void Unit::StopMove() { mUnitPathFinding->Stop(); }

void Unit::StopPathFinding()
{
    if (mUnitPathFinding) mUnitPathFinding->StopPathFinding();
}

float Unit::MoveTowards(Vector2 goal, float distance)
{
    const Vector2 reached = ZCommonFunction::GetLarpVectorTimes(Pos(), goal, distance).Flat();
    SetPos(reached);
    if (isLocal) // nobody else keeps its record
    {
        mUser->CityPos(reached.x, reached.y);
        mUser->dir = orientation;
    }
    return (goal - reached).Length();
}

void Unit::SnapToRecord()
{
    SetPos(mUser->pos);
    SetOrientation(mUser->dir);
}

void Unit::UnitMomentMove(const Vector3& pos)
{
    ChangeMoveStatue(UnitMoveType::None);
    IsMoveFinish = true;
    Command(IDCommand{});
    SetPos(pos);
}

void Unit::SceneRandomMove(const Vector3& pos)
{
    UnitMomentMove(pos);
    mMsgMesh.RegTimer([this](Timer_Logic&) { return BodyEffects::PlayArrival(*this), -1.0f; }, 0.1f);
}

void Unit::ChangeMoveStatue(UnitMoveType eEnum)
{
    constexpr int32_t show = 1, hide = 3;
    moveType = eEnum;
    if (Camp != EBattleCamp::F) return;
    const bool wasShown = std::exchange(isFWeffect, eEnum == UnitMoveType::FingPath);
    if (isFWeffect || wasShown) PlayerManager::Send("AutoEffectSelect", {isFWeffect ? show : hide});
}

void Unit::CompareServicerPos()
{
    if (Surroundings::IsCity() || !Obj) return;
    const Vector2 apart = mUser->cell.Flat() - Cell();
    if (std::abs(apart.x) <= 0.1f && std::abs(apart.y) <= 0.1f) return;

    if (Time::RealSeconds() - checkPosTimer > 2) IsCheckPos = true;
    if (IsCheckPos)
    {
        checkPosTimer = Time::RealSeconds();
        Log::Info(fmt::format("{} is {}, {} cells off", actorName, apart.x, apart.y));
        SnapToRecord();
    }
    ChangeState(FSM_IDLE);
    StopFindingPath();
}

void Unit::SetCheckPos(bool isbool)
{
    checkPosTimer = Time::RealSeconds();
    IsCheckPos = isbool;
}

void Unit::RunWhatWaited()
{
    if (!waitDead && !mHitAction) return;
    // Between two steps of a way it counts as standing, or both would be put off again.
    IsMoveFinish = true;
    if (waitDead)
        Command(DECommand{});
    else
        std::exchange(mHitAction, nullptr)();
}

bool Unit::IsAskingForStep() const
{
    return mUnitControl && mUnitControl->IsWaitMoveOrder;
}

void Unit::CountDownToIdle()
{
    if (!idleIn) return;
    if (!IsMoveFinish || FSM() != FSM_RUN) return idleIn.reset();
    *idleIn -= Time::DeltaSeconds();
    // Going idle would make it forget its order, or cut its blow short.
    if (*idleIn > 0 || IsAskingForStep() || !mUnitAnimation->IsPlaySkillFinish()) return;
    idleIn.reset();
    ChangeState(FSM_IDLE);
}
