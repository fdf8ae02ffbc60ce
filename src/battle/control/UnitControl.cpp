/*
 * Walks a unit cell by cell, with the server's consent for each step. `Paths` is the planned way,
 * whose steps Update requests one at a time outside the joystick; `paths` holds the point the unit
 * is walking to already, ahead of the answer. SendMove notes what was asked, then MoveSucceed
 * moves the plan on or MoveLose puts the unit back. While an answer is due, IsReady is false and
 * no new step is requested. The target and the selection mark are kept here too.
 */
#include "battle/control/UnitControl.h"

#include "assets/PoolManager.h"
#include "battle/control/BattleManage.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "common/Requests.h"
#include "engine/time/Time.h"
#include "protocol/C2M_AIMove.h"

namespace
{
/// Skills during which a unit must stand.
bool IsRootedBySkill(const Unit& unit)
{
    const USkillTree* skill = unit.GetActorSkill() ? unit.GetActorSkill()->GetCurrSkill() : nullptr;
    return unit.skillStatus == SkillStatus::UseSkill && skill && skill->Id >= 7000 && skill->Id <= 7100;
}
} // namespace

void UnitControl::Update()
{
    // A request without an answer counts as refused; otherwise IsWaitMoveOrder would stay set and
    // block further steps.
    if (IsWaitMoveOrder && moveRequest.IsLost()) MoveLose();
    // Likewise for a lost blow: while this flag is false, SetDestination turns each step down.
    if (!owner.iswaitsendskillfinish && owner.blowRequest.IsLost()) owner.iswaitsendskillfinish = true;
    // Comes before the joystick's return, as steps from SetDestination have to be walked in both
    // modes.
    if (!paths.empty()) TakeLocalStep();
    if (BattleMapManage::IsUseJoy() || owner.IsDead()) return;
    if (isForceMove && Paths.empty() && IsReady()) ForceMove();
    // findPathTime is the time of the last refusal, or lies a step ahead after SetDestination, so
    // a second passes before the next request.
    if (!Paths.empty() && !IsWaitMoveOrder && owner.IsMoveFinish && Time::RealSeconds() - findPathTime > 1)
        RequestNextStep();
}

void UnitControl::TakeLocalStep()
{
    // A step takes walk_cd seconds whatever its direction: a distance of 1 with a walk_cd of 0.5
    // gives a speed of 2.
    const float speed = MapManage::GetOrientationDistance(owner.orientation) / owner.mUnitData.walk_cd;
    owner.PlayWalk();
    // MoveTowards returns the distance left; up to 0.01 counts as arrived.
    if (owner.MoveTowards(paths.front(), speed * Time::DeltaSeconds()) > 0.01f) return;
    paths.pop_front();
    if (paths.empty())
    {
        owner.IsMoveFinish = true;
        // The hero under a held joystick doesn't go idle, as his next step follows.
        if (!MapManage::isHandMove || &owner != ZTInput::Instance().selectHero.Get()) owner.GoIdleSoon(0.06f);
        ClearPaths();
    }
    owner.RunWhatWaited();
}

void UnitControl::ForceMove()
{
    const Pathfinder& finder = Pathfinder::Instance();
    // Returns with isForceMove still set, so the unit tries again later. Only a missing end cell,
    // below, calls the order off.
    if (!CanLeave() || !finder.IsAnyFree(MapManage::GetAllCellPoints(MapManage::CellToWorld(movePoint), 2))) return;
    const std::optional<Vector2> end = FreeCellAt(movePoint, 2);
    if (!end) return CancelMove();
    SetPaths(PathTo(*end));
}

/// Another of the player's units has asked for that cell and has no answer yet. Who asks too is refused, and then
/// stands for a second.
bool UnitControl::IsPromised(Vector2 cell) const
{
    return std::ranges::any_of(ZTInput::Instance().GetUnitList(EBattleCamp::E),
                               [&](const Unit* unit)
                               {
                                   const UnitControl* other = unit->GetUnitControl();
                                   return other && other != this && !unit->IsDown() && other->IsWaitMoveOrder &&
                                          other->askedFor == cell;
                               });
}

void UnitControl::RequestNextStep()
{
    const Node next = Paths.front();
    // Only the plan goes. A forced move keeps its goal, and Update has ForceMove look for another
    // way.
    if (Pathfinder::Instance().IsObstacle(next.Cell())) return Paths.clear();
    // The plan is kept, and the cell is asked for once the other unit has its answer.
    if (IsPromised(next.Cell())) return;
    if (IsRootedBySkill(owner)) return CancelMove();
    // The step leaves `Paths` when MoveSucceed confirms it, not here.
    SendMove(MapManage::GetUnitPointOri(owner.mUser->pos.Flat(), next.World()));
}

void UnitControl::SetForceMovePoint(Vector2 cell)
{
    if (!BattleManage::IsStartCombat()) return;
    isForceMove = true;
    movePoint = cell;
    // Also empties `Paths`, which makes Update plan a way to the new point.
    CancelAttEnemy();
}

void UnitControl::Attack(Unit* enemy)
{
    if (!enemy) return;
    // Must come first, since it clears attEnemy and would otherwise wipe the new target.
    CancelCurrMove();
    attEnemy = enemy;
    owner.SetTarget(enemy);
}

Unit* UnitControl::GetEnemy() const { return attEnemy && !attEnemy->IsDead() ? attEnemy.Get() : nullptr; }

void UnitControl::CancelAttEnemy()
{
    Paths.clear();
    attEnemy = nullptr;
}

void UnitControl::CancelCurrMove()
{
    isUseMove = true;
    CancelMove();
    CancelAttEnemy();
}

void UnitControl::CancelMove()
{
    Paths.clear();
    isForceMove = false;
}

void UnitControl::ClearPaths()
{
    paths.clear();
    CancelMove();
}

void UnitControl::SetPaths(const std::vector<Node>& nodes)
{
    // Outside the joystick the whole way is kept. Under it only the first node is used, and only
    // by a unit that may fight on and isn't walking.
    if (!BattleMapManage::IsUseJoy())
        Paths.assign(nodes.begin(), nodes.end());
    else if (isattackmove && paths.empty() && !nodes.empty())
        SetDestination(nodes.front().World());
}

void UnitControl::SetDestination(Vector2 point)
{
    if (!owner.GetUnitAnimation()->IsPlaySkillFinish() || !owner.iswaitsendskillfinish || owner.IsDead()) return;
    const int32_t orientation = MapManage::GetUnitPointOri(owner.mUser->pos.Flat(), point);
    owner.SendStateMessage(FSM_RUN); // first: leaving another state may clear its paths
    Paths.clear();
    isForceMove = true;
    owner.SetOrientation(orientation);
    SendMove(orientation);
    // The unit sets off without waiting for the answer; MoveLose takes it back if the server
    // refuses.
    paths.push_back(point);
    owner.IsMoveFinish = false;
    // Lies in the future: set at 10 s with a walk_cd of 0.5, it holds IsCantFindPathTime false
    // until 10.5.
    findPathTime = Time::RealSeconds() + owner.mUnitData.walk_cd;
    owner.PlayWalk();
}

void UnitControl::SendMove(int32_t orientation)
{
    IsWaitMoveOrder = true;
    moveRequest = SentRequest(ZCommonFunction::Send(C2M_AIMove{.entityId = owner.GUID, .orientation = orientation}));
    askedAt = Time::RealSeconds();
    // Counted from the recorded cell. IsPromised keeps other units off it, and MoveSucceed
    // compares it with the plan.
    askedFor = MapManage::GetGridDirDictCell(owner.mUser->cell.Flat(), orientation, 1);
}

void UnitControl::MoveSucceed()
{
    IsWaitMoveOrder = false;
    // The lower limit keeps the division below from being by zero.
    const float step = std::max(owner.mUnitData.walk_cd, 0.001f);
    const auto waited = static_cast<float>(Time::RealSeconds() - askedAt);
    // Makes up for the wait, at most twofold: with a step of 0.5 s, a wait of 0.1 gives 0.5 / 0.4
    // = 1.25, and a wait of 0.4 gives 0.5 / 0.25 = 2.
    hurry = step / std::max(step - waited, step / 2);
    if (Paths.empty() || Paths.front().Cell() != askedFor) return; // it has got another way meanwhile
    Paths.pop_front();
    // The last step done, the forced move is over too; otherwise Update would plan it again.
    if (Paths.empty()) CancelMove();
}

void UnitControl::MoveLose()
{
    owner.SnapToRecord();
    ClearPaths();
    // Starts the one-second pause before Update requests another step.
    findPathTime = Time::RealSeconds();
    IsWaitMoveOrder = false;
    owner.IsMoveFinish = true;
    // Runs after both flags are reset, so that what waited finds the unit ready.
    owner.RunWhatWaited();
    if (owner.FSM() != FSM_IDLE) owner.SendStateMessage(FSM_IDLE);
}

bool UnitControl::CanLeave() const
{
    return Pathfinder::Instance().IsAnyFree(MapManage::GetWorldToBorderCellPoints(owner.mUser->cell.Flat(), 1));
}

std::optional<Vector2> UnitControl::FreeCellAt(Vector2 cell, float around) const
{
    const Pathfinder& finder = Pathfinder::Instance();
    const Vector2 point = MapManage::CellToWorld(cell);
    // A free cell is its own answer. Otherwise something within `around` must be free before the
    // dearer search for the nearest place is made.
    if (!finder.IsObstacle(cell)) return cell;
    if (!finder.IsAnyFree(MapManage::GetAllCellPoints(point, around))) return std::nullopt;
    const std::optional<Vector2> nearest = ZTInput::FindPathFindMinPos(owner.mUser->pos.Flat(), point);
    return nearest ? std::optional(MapManage::WorldToCell(*nearest)) : std::nullopt;
}

std::vector<Node> UnitControl::PathTo(Vector2 cell, bool orNearby)
{
    Pathfinder& finder = Pathfinder::Instance();
    // A cell without a node, or the unit's own, gives an empty way. So does each call within 0.3 s
    // of a failure, whatever its goal.
    const Node *start = finder.GetNode(owner.mUser->cell.Flat()), *end = finder.GetNode(cell);
    // To find that there is no way takes the longest.
    if (!start || !end || start == end || Time::RealSeconds() - noWayTime < 0.3) return {};
    std::vector<Node> path = finder.Search(*start, *end, orNearby);
    // Fewer than two nodes means that no step leads away from the start.
    if (path.size() < 2) noWayTime = Time::RealSeconds();
    // Drops the start, so that the front is the next step for all callers.
    if (!path.empty()) path.erase(path.begin());
    return path;
}

bool UnitControl::IsReady() const { return owner.IsMoveFinish && !IsWaitMoveOrder; }
bool UnitControl::IsCantFindPathTime() const { return Time::RealSeconds() > findPathTime; }

void UnitControl::SelectUnitEffect()
{
    // Takes off an earlier mark first, so that a unit doesn't carry two.
    CancelSelectUnitEffect();
    // The node is remembered because the check on removal needs the one the mark was put on.
    markedNode = owner.F_Effect;
    if (markedNode) selectUnitObje = PoolManager::Instance().GetPool("Model/Prefab/TriangleEffect", markedNode.Get());
    if (selectUnitObje) selectUnitObje->SetPosition({0, 0.37f});
}

void UnitControl::CancelSelectUnitEffect()
{
    // The handle is emptied whatever follows, so a second call finds nothing to give back.
    SceneObject* mark = std::exchange(selectUnitObje, nullptr).Get();
    PoolManager* pool = PoolManager::FindInstance();
    // A unit that goes gives back all that plays on it, and then the mark may be another's.
    if (mark && pool && mark->IsActiveSelf() && mark->Parent() == markedNode.Get()) pool->ReleasePool(mark);
}
