/*
 * Attack and Cast build their messages and hand them to SendBlow, which numbers each one and puts
 * it on the first session. Only Attack keeps the number, in the caster's blowRequest.
 */
#pragma once

#include "battle/maps/MapManage.h"
#include "battle/units/Unit.h"
#include "common/Requests.h"
#include "protocol/C2M_UseSkill.h"
#include "protocol/C2W_AttackUnit.h"

/// What both scripts tell the server.
namespace SkillRequests
{
inline int32_t Direction(const Unit& caster, const USCommand& ev)
{
    // A negative orientation in the command means that none was given: -1 with a caster facing 3
    // yields 3, while 0 is a real direction and stays 0.
    return ev.orientation < 0 ? caster.orientation : ev.orientation;
}

/// A blow like the last one is another one, although that is still unanswered.
template <IsMessage Request>
int32_t SendBlow(Request request)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    request.rpcId = Session::NextRpcId();
    // 0 tells the caller that nothing went out, for want of a session or because Send failed.
    return session && session->Send(request) ? request.rpcId : 0;
}

inline void Attack(Unit& caster, const USCommand& ev)
{
    const C2W_AttackUnit request{.entityId = caster.GUID, .orientation = Direction(caster, ev)};
    caster.blowRequest = SentRequest(SendBlow(request));
}

inline void Cast(const Unit& caster, int32_t skillId, Vector2 point, int64_t targetId)
{
    const Vector2 cell = MapManage::WorldToCell(point);
    SendBlow(C2M_UseSkill{.magicId = skillId,
                          .targetX = static_cast<int32_t>(cell.x),
                          .targetY = static_cast<int32_t>(cell.y),
                          .targetId = targetId,
                          .entityId = caster.GUID});
}
} // namespace SkillRequests
