/*
 * Carries the character along its path step by step, a step being one cell, or two when running.
 * Walk starts a step through MoveState and MoveTargetPosition, slides the sprite towards
 * Destination, and calls EndStep on arrival. The server's answer comes in between through
 * MovementState, which lets the step stand or has MoveLose put the character back to its record.
 * isBeginWaitMove marks a step without an answer, IsMoveFinish one that is over on the screen, and
 * Walk begins no new step until both permit it. Orders that waited are run after the path is
 * forgotten, so that they can start a new one.
 */
#include "battle/buffs/UnitBuff.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "common/Requests.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "protocol/C2M_Move.h"

namespace
{
void RunOnce(UnitCallback& action)
{
    // Emptied before the call, so that the action may store a new one in the same place.
    if (const UnitCallback call = std::exchange(action, nullptr)) call();
}
} // namespace

double MainUint::SecondsSinceAnswer() const { return Time::RealSeconds() - moveSucceedTime; }

void MainUint::Walk()
{
    // A lost request counts as refused; without this the step would wait for its answer forever.
    if (isBeginWaitMove && moveRequest.IsLost()) MovementState(false);
    if (nextIndex >= paths.size()) return;
    if (IsMoveFinish)
    {
        // It has arrived before the answer, so it stands idle until that comes.
        if (isBeginWaitMove)
            Command(IDCommand{});
        else if (isStop)
            MoveFinished();
        else
            MoveState();
    }
    // Asked again, since the calls above may have begun a step or dropped the path.
    if (IsMoveFinish || !Destination) return;

    mUnitAnimation->Play(currIsRun ? UnitAnimationEnum::run : UnitAnimationEnum::walk, -1, StepSeconds(currIsRun));
    // A little slower than its steps, so that the answer has come when it arrives.
    const float secondsPerCell = StepSeconds(currIsRun) / (currIsRun ? 2 : 1) / 0.9f;
    // With a run_cd of 0.54 a cell takes 0.54 / 2 / 0.9 = 0.3 seconds, so the two cells take 0.6.
    // The maximum prevents a division by zero.
    const float speed = MapManage::GetOrientationDistance(mOrientation) / std::max(secondsPerCell, 0.001f);
    const bool hasArrived = MoveTowards(*Destination, speed * Time::DeltaSeconds()) < 0.001f;
    if (hasArrived && SecondsSinceAnswer() > StepSeconds(currIsRun)) EndStep();
}

// What can't begin now is tried again in the next frame.
void MainUint::MoveState()
{
    if (FSM() == FSM_WOUND || !mActorSkill->IsCantMoveCd()) return;
    const bool isRun = MayRunOn();
    // A run skips a cell: from nextIndex 1 it makes straight for paths[2].
    MoveTargetPosition(nextIndex + (isRun ? 1 : 0), isRun);
}

bool MainUint::MayRunOn() const
{
    if (!IsMoveAndRun || nextIndex + 1 >= paths.size()) return false;
    if (GetAttr(EAttr::Hp) < DataManager::Instance().bloodLimit_NoRunning) return false;
    if (mActorBuff->FindBuff(ATT_PLAYTIMESTAMP_SPIDERWEB)) return false;
    // From (5, 5) over (6, 5) to (7, 5) it may run; if the third cell is (7, 6), it walks.
    const Vector2Int next = paths[nextIndex];
    return paths[nextIndex + 1] - next == next - RecordCell(); // straight ahead
}

void MainUint::MoveTargetPosition(size_t index, bool isRun)
{
    if (SecondsSinceAnswer() <= StepSeconds(isRun)) return;
    // A way of (1, -1) is one cell; (0, 0) or (2, 0) means that path and record have parted, and
    // the path is given up.
    const Vector2Int cell = paths[index], first = paths[nextIndex], way = first - RecordCell();
    const Pathfinder& finder = Pathfinder::Instance();
    // The server hears only a direction, so the cell must be one beside its record's.
    if (std::max(std::abs(way.x), std::abs(way.y)) != 1 || finder.IsObstacle(first.x, first.y) ||
        finder.IsObstacle(cell.x, cell.y))
    {
        ForgetPath();
        return ChangeState(FSM_IDLE);
    }
    nextIndex = index;
    Destination = MapManage::CellToWorld(cell.x, cell.y);
    mOrientation = MapManage::GetUnitPointOri(mUser->pos.Flat(), *Destination);
    SetOrientation(mOrientation);
    currIsRun = isRun;
    IsMoveFinish = false;
    // Milliseconds for one cell: 0.5 seconds give 250 when running, as that time covers two cells,
    // and 500 when walking.
    mCurrAttr.Update(EAttr::Speed, static_cast<int32_t>(StepSeconds(isRun) * (isRun ? 500 : 1000)));
    SendMovePro(isRun);
    if (FSM() != FSM_RUN) ChangeState(FSM_RUN);
}

void MainUint::SendMovePro(bool isRun)
{
    if (Surroundings::IsTemple()) return AdvanceRecord(); // no answer will
    moveRequest = SentRequest(ZCommonFunction::Send(C2M_Move{.orientation = mOrientation, .iswalk = !isRun}));
    isBeginWaitMove = true;
    moveSucceedTime = Time::RealSeconds();
}

void MainUint::MovementState(bool ok)
{
    isBeginWaitMove = false;
    // Measured from the request, before the clock is set to the answer. A grant that comes later
    // than one step's time is treated like a refusal.
    const bool isLate = SecondsSinceAnswer() > StepSeconds(currIsRun);
    if (ok && !isLate) moveSucceedTime = Time::RealSeconds();
    if (!ok || isLate || !Destination) MoveLose();
}

void MainUint::MovementState1(bool ok)
{
    // The record goes first, so that if the answer is late, MoveLose snaps to the granted cell.
    if (ok) AdvanceRecord();
    MovementState(ok);
}

void MainUint::AdvanceRecord() const
{
    mUser->Pos(MapManage::GetGridDirDictCell(mUser->cell.Flat(), mOrientation, currIsRun ? 2 : 1));
    mUser->dir = mOrientation;
}

void MainUint::MoveLose()
{
    SnapToRecord();
    ForgetPath();
    isBeginWaitMove = false;
    // Dropped before RunWhatWaited, so that neither the waiting way nor the waiting skill starts
    // from a failed step.
    mFindWayAction = WaitUseSkillAction = nullptr;
    RunWhatWaited();
    if (FSM() != FSM_IDLE) ChangeState(FSM_IDLE);
}

void MainUint::EndStep()
{
    // The count starts at 0, so the event goes out at the first step, the fourth, the seventh and
    // so on.
    if (--npcIndex <= 0)
    {
        npcIndex = 3;
        PlayerManager::Send("MainPlayerMoveFinishEvent");
    }
    IsMoveFinish = true;
    RunWhatWaited();
    // What has just run may have killed it.
    if (IsDead()) return;
    if (isStop)
        MoveFinished();
    else if (isWait)
        FindWayFinish();
    else
        GoOn();
}

void MainUint::GoOn()
{
    // Read first, because AddHandMovementPoint clears the flag.
    const bool isHeld = MapManage::isHandMove;
    AddHandMovementPoint();
    if (++nextIndex < paths.size()) return;
    if (!isHeld) return FinishPath();
    // The held direction gave no further cell. The short delay lets a new hold carry on without
    // idling in between, and the check leaves a path begun meanwhile alone.
    After(0.1f,
          [this]
          {
              if (!paths.empty() && nextIndex >= paths.size()) FinishPath();
          });
}

void MainUint::FinishPath()
{
    // Taken out first, since orders run by MoveFinished may set a callback for a path of their
    // own.
    UnitCallback arrived = std::exchange(mOnFinished, nullptr);
    MoveFinished();
    RunOnce(arrived);
}

void MainUint::FindWayFinish()
{
    // With no new way waiting the walk ends in full. With one, the idle command is left out and it
    // goes straight on.
    if (!mFindWayAction) return MoveFinished();
    ForgetPath();
    RunOnce(mFindWayAction);
    UseSkillAction();
}

void MainUint::MoveFinished()
{
    ForgetPath();
    UseSkillAction();
    // Comes before the new way and the mining, so that it doesn't end what they start.
    Command(IDCommand{});
    CompareServicerPos();
    RunOnce(mFindWayAction);
    RunOnce(MiningCallBack);
}

void MainUint::ForgetPath()
{
    paths.clear();
    nextIndex = 0;
    Destination.reset();
    // Otherwise later orders would wait for the end of a step that no longer exists.
    IsMoveFinish = true;
}

void MainUint::UseSkillAction() { RunOnce(WaitUseSkillAction); }
