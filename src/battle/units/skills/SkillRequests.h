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
    return ev.orientation < 0 ? caster.orientation : ev.orientation;
}

inline void Attack(Unit& caster, const USCommand& ev)
{
    const C2W_AttackUnit request{.entityId = caster.GUID, .orientation = Direction(caster, ev)};
    caster.blowRequest = SentRequest(ZCommonFunction::Send(request));
}

inline void Cast(const Unit& caster, int32_t skillId, Vector2 point, int64_t targetId)
{
    const Vector2 cell = MapManage::WorldToCell(point);
    ZCommonFunction::Send(C2M_UseSkill{.magicId = skillId,
                                       .targetX = static_cast<int32_t>(cell.x),
                                       .targetY = static_cast<int32_t>(cell.y),
                                       .targetId = targetId,
                                       .entityId = caster.GUID});
}
} // namespace SkillRequests
