/*
 * Keeps a queue of points and walks the unit to the first of them, frame by frame. SetDestination
 * appends a point and starts the walk; Approach moves the unit, drops a point once reached and
 * heads for the next. Update and Update1 then run what waited for the end of the step. When the
 * queue is empty, a waiting skill is shown and the unit goes idle.
 */
#include "battle/units/UnitPathFinding.h"

#include "battle/control/UnitControl.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "engine/time/Time.h"

namespace
{
constexpr float waitForNextStep = 0.1f; // seconds
}

void UnitPathFinding::ReadyMove(int32_t orientation, bool isRun, const Vector3& position)
{
    mUnit.SetOrientation(orientation);
    mUnit.IsMoveAndRun = isRun;
    // A pace of 0 bars walking only; the unit has turned by now, and a run still goes ahead.
    if (!isRun && mUnit.pace == 0) return;
    // A run covers two cells, hence half its time for each: 0.55 s gives 275 ms.
    mUnit.mCurrAttr.Update(EAttr::Speed, isRun ? static_cast<int32_t>(mUnit.mUnitData.run_cd * 500) : GetMoveSpeed());
    SetDestination(position.x, position.y);
}

void UnitPathFinding::SetDestination(float x, float y)
{
    if (mUnit.IsDead()) return; // it would get up and tread on the spot
    paths.push_back({x, y});
    // Later points wait, or the unit would cut the corner.
    if (paths.size() == 1) HeadForFirst();
    mUnit.IsMoveFinish = false;
    mUnit.SendStateMessage(FSM_RUN);
    if (mUnit.IsMoveAndRun)
        mUnit.mUnitAnimation->Play(UnitAnimationEnum::run, -1, mUnit.mUnitData.run_cd);
    else
        mUnit.PlayWalk();
}

int32_t UnitPathFinding::GetMoveSpeed() const { return static_cast<int32_t>(mUnit.mUnitData.walk_cd * 1000); }

void UnitPathFinding::HeadForFirst()
{
    if (paths.empty()) return;
    Destination = paths.front();
    // The others are turned by the server.
    if (mUnit.isLocal && Destination != mUnit.Pos())
        mUnit.SetOrientation(MapManage::GetUnitPointOri(mUnit.Pos(), Destination));
}

bool UnitPathFinding::Approach(float speed)
{
    // Keeps a walk_cd of 0 from dividing by zero.
    const float secondsPerCell = std::max(mUnit.mUnitData.walk_cd, 0.001f);
    // Sideways with a walk_cd of 0.6 this is 0.48 / 0.6 = 0.8 units a second, or 0.016 in a frame
    // of 0.02 s.
    const float way = MapManage::GetOrientationDistance(mUnit.orientation) / secondsPerCell * Time::DeltaSeconds();
    if (mUnit.MoveTowards(Destination, way * speed) >= 0.01f) return false;
    paths.pop_front();
    HeadForFirst();
    return true;
}

void UnitPathFinding::Update()
{
    if (paths.empty() || mUnit.IsDead()) return;
    mUnit.PlayWalk();
    const float hurry = mUnit.mUnitControl ? mUnit.mUnitControl->Hurry() : 1;
    // With three points left it goes three times as fast.
    if (!Approach(hurry * static_cast<float>(paths.size()))) return;
    mUnit.RunWhatWaited();
    // Set again, because RunWhatWaited may have made it true, and what it ran may have emptied the
    // queue.
    mUnit.IsMoveFinish = paths.empty();
    if (!paths.empty()) return;
    mUnit.GoIdleSoon(waitForNextStep);
    ShowWaitingSkill();
}

void UnitPathFinding::Update1()
{
    if (mUnit.Camp == EBattleCamp::F || mUnit.IsDead()) return;
    if (paths.empty()) mUnit.IsMoveFinish = true;
    if (paths.empty() || mUnit.FSM() == FSM_WOUND || !Approach(1)) return;
    if (OnGridFinished) OnGridFinished();
    if (paths.empty()) MoveFinished();
    mUnit.RunWhatWaited();
    mUnit.IsMoveFinish = paths.empty();
}

void UnitPathFinding::MoveFinished()
{
    paths.clear();
    mUnit.IsMoveFinish = true;
    ShowWaitingSkill();
    // In battle the next step may arrive at any moment, so idling waits 0.1 s and the walk isn't
    // interrupted.
    if (Surroundings::IsBattle())
        mUnit.GoIdleSoon(waitForNextStep);
    else
        mUnit.Command(IDCommand{});
    mUnit.CompareServicerPos();
}

void UnitPathFinding::ShowWaitingSkill() const
{
    // Emptied before the call, so the skill can't be shown twice and may itself leave another one
    // waiting.
    if (const auto use = std::exchange(mUnit.usAction, nullptr)) use();
}

void UnitPathFinding::Stop()
{
    mUnit.SnapToRecord();
    mUnit.IsMoveFinish = true;
    paths.clear();
    // The points that mUnitControl still holds must go too.
    if (mUnit.mUnitControl) mUnit.mUnitControl->ClearPaths();
}
