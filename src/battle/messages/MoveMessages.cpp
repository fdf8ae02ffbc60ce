/*
 * Carries the server's word on steps, states and deaths into the unit records, and from there into
 * the scene. A granted step first moves the record through UpdateUserPosition, and then the scene
 * walks or runs the unit to the point the record holds. Refused steps leave the position alone and
 * only tell the scene that the step was lost.
 */
#include "battle/control/UnitControl.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "framework/Debuge.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/M2C_AIMove.h"
#include "protocol/M2C_MonsterUnitStatue.h"
#include "protocol/M2C_Move.h"
#include "protocol/M2C_OtherMove.h"
#include "protocol/M2C_UnitDead.h"

namespace
{
void OnUnitDead(Users& users, const M2C_UnitDead& msg)
{
    const UserPtr user = users.GetUser(msg.entityId);
    // For other kinds of unit this message changes nothing; their death comes as a state in
    // OnUnitState.
    if (user->ActorType == EActorType::PLAYER || user->ActorType == EActorType::HERO)
        user->SetFSMState(E_MON_STATE_DEAD2);
}

void OnUnitState(Users& users, const M2C_MonsterUnitStatue& msg)
{
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    user->SetFSMState(static_cast<E_MON_STATE>(msg.curState));
    // The test reads the state set just above. A dead unit gives up its cell here, which is why
    // Announce doesn't free the cell of a dead one again.
    if (user->IsStateDead()) Users::SetGridBlocked(*user, -1);
    if (ZTInput* scene = ZTInput::FindInstance()) scene->ChagentMonsterState(msg.entityId, msg.curState);
}

void OnOtherMove(Users& users, const M2C_OtherMove& msg)
{
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return Debuge::LogError(fmt::format("找不到单位，无法移动={}", msg.entityId));
    users.UpdateUserPosition(*user, msg.x, msg.y, ZTInput::CheckedDirection(msg.orientation));
    if (ZTInput* scene = ZTInput::FindInstance())
        msg.isMove ? scene->UintRunToTargetPoint(*user) : scene->UintWalkToTargetPoint(*user);
}

/// A refusal may name nobody: it is then for the unit that has asked.
int64_t WhoAsked(const ZTInput& scene, const M2C_AIMove& refusal)
{
    // Some units have no control, so that is tested before its request. If nobody's request
    // matches, the result is 0, as the refusal had it.
    for (const auto& [entityId, unit] : scene.UIDUnitDict)
        if (refusal.entityId == 0 && unit->mUnitControl && unit->mUnitControl->moveRequest.IsAnsweredBy(refusal.rpcId))
            return entityId;
    return refusal.entityId;
}

void OnTroopStep(Users& users, const M2C_AIMove& msg)
{
    ZTInput* scene = ZTInput::FindInstance();
    if (!scene) return;
    // This must come before the record lookup, because a refusal may carry no usable entityId.
    if (msg.error >= 1) return scene->UnitMoveLose(WhoAsked(*scene, msg));
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    scene->UnitMoveSucceed(msg.entityId);
    users.UpdateUserPosition(*user, msg.x, msg.y, ZTInput::CheckedDirection(msg.orientation));
    // While IsUseJoy holds, the record still takes the new position, but no walk is started from
    // here.
    if (!BattleMapManage::IsUseJoy()) scene->UintWalkToTargetPoint(*user);
}

void OnOwnStep(Users& users, const M2C_Move& msg)
{
    // An error of 0 or below counts as granted, 1 and above as refused.
    const bool isGranted = msg.error < 1;
    if (isGranted) users.UpdateUserPosition(*users.mUser(), msg.x, msg.y, ZTInput::CheckedDirection(msg.orientation));
    if (ZTInput* scene = ZTInput::FindInstance())
        isGranted ? scene->PlayerMovePositionSucceed() : scene->PlayerMovePositionLose();
}

const MessageTable kMoveMessages = {
    Row<M2C_UnitDead>(OnUnitDead),
    Row<M2C_MonsterUnitStatue>(OnUnitState),
    Row<M2C_OtherMove>(OnOtherMove),
    Row<M2C_AIMove>(OnTroopStep).WhateverError(),
    Row<M2C_Move>(OnOwnStep).WhateverError(),
};
} // namespace
