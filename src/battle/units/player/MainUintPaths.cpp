/*
 * Turns orders to go somewhere into a path of cells. OnPursue takes a move command: with no step
 * under way it follows the given cells or has Pathfinder seek some; during a step it leaves the
 * command to FollowAfterStep, which decides anew from the cell then reached. Both lead to
 * SetDestPosition, which stores the path and tries its first step. A held direction comes in
 * through MoveByHand when the character stands, and through AddHandMovementPoint between two
 * steps. Ready cells must begin at the cell of the record in mUser, not where the sprite is drawn.
 */
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "framework/PlayerManager.h"

namespace
{
Vector2Int StepOf(int32_t direction)
{
    const Vector2 step = MapManage::allDirections.at(static_cast<size_t>(direction));
    return {static_cast<int32_t>(step.x), static_cast<int32_t>(step.y)};
}

bool IsTaken(Vector2Int cell) { return Pathfinder::Instance().IsObstacle(cell.x, cell.y); }
Vector2 MiddleOf(Vector2Int cell) { return MapManage::CellToWorld(cell.x, cell.y); }
} // namespace

Vector2Int MainUint::RecordCell() const
{
    return {static_cast<int32_t>(mUser->cell.x), static_cast<int32_t>(mUser->cell.y)};
}

void MainUint::OnPursue(const RTCommand& command)
{
    if ((skillStatus == SkillStatus::ReadySkill || skillStatus == SkillStatus::UseSkill) && !paths.empty()) return;
    MusicMsg::Instance().MainPlayerStatusSound(FSM());
    ChangeMoveStatue(command.mMoveType);
    IsMoveAndRun = command.IsMoveAndRun;
    DataManager::silent = false;
    // Kept so that OnIdle can take up a long way again after an interruption.
    if (moveType == UnitMoveType::FingPath) findPathTarget = command.DestPosition.Flat();

    if (!IsMoveFinish) return ChagenFindWay([this, command] { FollowAfterStep(command); });
    ForgetPath();
    GoIdleSoon(0.5f); // should no step come of it
    // Given cells that begin anywhere but at the record's cell are not followed here.
    if (command.WayPoints.empty())
        Seek(command.DestPosition.Flat(), command);
    else if (command.WayPoints.front() == RecordCell())
        SetDestPosition(command.WayPoints, command.Callback);
}

// Runs once the step is over and the old path forgotten. The record may have moved since the
// command came, so its cells are compared again; if they no longer fit, a way to their last cell
// is sought instead.
void MainUint::FollowAfterStep(const RTCommand& command)
{
    GoIdleSoon(0.5f);
    if (!command.WayPoints.empty() && command.WayPoints.front() == RecordCell())
        SetDestPosition(command.WayPoints, command.Callback);
    else if (const std::optional<Vector2> goal = GoalOf(command))
        Seek(*goal, command);
}

std::optional<Vector2> MainUint::GoalOf(const RTCommand& command) const
{
    if (!command.WayPoints.empty()) return MiddleOf(command.WayPoints.back()); // they begin where it no longer is
    switch (command.mMoveType)
    {
    // For a held or clicked direction the goal is worked out from the place and direction of this
    // moment, not from those of the command.
    case UnitMoveType::Press:
        return ZTInput::MovePosition(Pos(), 5, MapManage::GetCurMouseOrientation());
    case UnitMoveType::ClickRun:
        return ZTInput::MovePosition(Pos(), 2, MapManage::GetCurMouseOrientation());
    case UnitMoveType::UiPress:
        return ZTInput::MovePosition(Pos(), 5, MapManage::globalOrientation);
    case UnitMoveType::ClickWalk:
    case UnitMoveType::FingPath:
        return command.DestPosition.Flat();
    default:
        return std::nullopt;
    }
}

void MainUint::Seek(Vector2 goal, const RTCommand& command)
{
    // The command is copied for the time when the path is found. IsMoveAndRun is set from it
    // again, because another command may have changed it by then.
    const auto follow = [this, command](const Pathfinder::Path& path)
    {
        IsMoveAndRun = command.IsMoveAndRun;
        SetDestPosition(CellsOf(path), command.Callback);
    };
    Pathfinder::Instance().FindPath(Pos(), goal, WhileAlive(this, follow));
}

void MainUint::SetDestPosition(Path path, UnitCallback callback)
{
    if (isBeginWaitMove || !IsMoveFinish || IsDead()) return;
    // The first cell is the one it stands on, so a single cell means there is nowhere to go. The
    // callback is not called then.
    if (path.size() < 2)
    {
        Command(IDCommand{});
        return;
    }
    // The event gets a copy, as the path itself is moved away below.
    if (moveType == UnitMoveType::FingPath) PlayerManager::Send("FindPathingEvent", {std::make_shared<Path>(path)});
    if (skillStatus == SkillStatus::UseSkill) return;
    mOnFinished = std::move(callback);
    paths = std::move(path);
    isStop = isWait = false;
    // Index 0 is the cell where it stands. If MoveState can't begin yet, Walk tries again.
    nextIndex = 1;
    MoveState();
}

void MainUint::ChagenFindWay(UnitCallback action)
{
    // EndStep sees this and goes to FindWayFinish, which runs the action. A later action replaces
    // an earlier one.
    isWait = true;
    mFindWayAction = std::move(action);
}

void MainUint::StopFindingPath()
{
    ChangeMoveStatue(UnitMoveType::None);
    StopPathFinding();
}

void MainUint::SceneRandomMove(const Vector3& pos)
{
    // Otherwise Walk would go on pulling it from the new place towards the old Destination.
    ForgetPath();
    Unit::SceneRandomMove(pos);
}

bool MainUint::IsCantFingPath(bool isRun) const
{
    // Running covers two cells in run_cd. With 0.5 seconds a cell takes 0.25, so one cell left is
    // within the 0.3 and two are not. The minimum below keeps the unsigned difference from
    // wrapping when nextIndex is past the end.
    const float perCell = isRun ? mUnitData.run_cd / 2 : mUnitData.walk_cd;
    const auto cellsLeft = static_cast<float>(paths.size() - std::min(nextIndex, paths.size()));
    return perCell * cellsLeft <= 0.3f || SecondsSinceAnswer() >= perCell;
}

// A short way ends before the first blocked cell: of two cells with the second blocked, it gives
// the first. A long way takes the last open cell: of five with only the third blocked, it gives
// the fifth.
Vector2 MainUint::MovePosition(int32_t steps, int32_t direction, Vector2 from)
{
    const bool isShort = steps < 3; // a long way may lead past what is blocked
    Vector2 place = isShort ? from : MapManage::GetMovePosition(from);
    for (const Vector2 cell : MapManage::GetOrientationCells(from, direction, steps))
    {
        const NodeType ground =
            Pathfinder::Instance().GetNodeType(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y));
        if (isShort && HasAny(ground, NodeType::Blocked)) break;
        if (isShort || ground == NodeType::Open) place = MapManage::CellToWorld(cell);
    }
    return place;
}

MainUint::Path MainUint::HandPath() const
{
    const Vector2Int step = StepOf(MapManage::globalOrientation), next = RecordCell() + step;
    if (IsTaken(next)) return {};
    // From (10, 10) with a step of (1, 0) this gives (10, 10), (11, 10), (12, 10), the two cells
    // ahead that a run needs.
    if (MapManage::isMove && !IsTaken(next + step)) return {RecordCell(), next, next + step};
    return {RecordCell(), next};
}

void MainUint::MoveByHand(UnitMoveType type)
{
    if (!MapManage::isHandMove) return;
    // Noted even when a step is under way, for AddHandMovementPoint reads it at the end of that
    // step.
    mTempMoveType = type;
    if (!IsMoveFinish || nextIndex < paths.size()) return;
    ZTInput& scene = ZTInput::Instance();
    scene.autoAttackSkillID = 0;
    if (Command(RTCommand{.isEstimate = true}) == ECommandReply::N || BeginMove(type)) return;
    // The very next cell is taken, so a free place further along the same direction is tried.
    if (const std::optional<Vector2> free = ZTInput::MovePosition(mUser->pos.Flat(), 5, MapManage::globalOrientation))
        scene.HandMove(*free, MapManage::isMove, type);
}

bool MainUint::BeginMove(UnitMoveType type)
{
    const Path path = HandPath();
    if (path.empty()) return false;
    // One hold gives one path of two cells at most; the flag must be set again for more.
    MapManage::isHandMove = false;
    Command(RTCommand{.DestPosition = MiddleOf(path.back()),
                      .IsMoveAndRun = MapManage::isMove,
                      .mMoveType = type,
                      .WayPoints = path});
    return true;
}

void MainUint::AddHandMovementPoint()
{
    if (!std::exchange(MapManage::isHandMove, false)) return;
    IsMoveAndRun = MapManage::isMove;
    Path path = HandPath();
    if (path.empty()) return;
    paths = std::move(path);
    // GoOn raises the index right after this, to 1, the first cell ahead.
    nextIndex = 0;
    if (moveType == mTempMoveType) return;
    if (moveType == UnitMoveType::SkillFindPath) ZTInput::Instance().autoAttackSkillID = 0;
    ChangeMoveStatue(mTempMoveType);
}
