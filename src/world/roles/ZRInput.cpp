/*
 * Keeps the roles on the map by id and makes them from their records. Each Load method goes
 * through AddRole and then sets the new role walking or working, as his record tells. Removal
 * takes a role out of the table before clearing him.
 */
#include "world/roles/ZRInput.h"

#include "assets/PoolManager.h"
#include "engine/scene/SceneObject.h"
#include "records/online/States.h"
#include "world/roles/UnitManage.h"
#include "world/WorldManage.h"

COMPONENT(ZRInput)
COMPONENT(UnitManage)

namespace
{
/// There he stands until the server tells more.
void SendToTarget(Role& role)
{
    // The reference holds because the callback is kept in the path of this same role.
    role.RunTo({WorldManage::GetMapTileToWorld(role.Data().targetPos)},
               [&role] { role.ChangeState(Role::State::Idle); });
}
} // namespace

Role* ZRInput::AddRole(int64_t entityId, RoleJob job)
{
    const auto record = UnitManage::Instance().GetRoleEntity(entityId);
    if (!record || GetRole(entityId)) return nullptr;
    SceneObject* object = PoolManager::Instance().GetPool("Model/Unit/Role", &Object());
    return object ? (RoleDict[entityId] = std::make_shared<Role>(record, job, *object)).get() : nullptr;
}

void ZRInput::LoadHero(int64_t heroId)
{
    Role* hero = AddRole(heroId, RoleJob::Hero);
    if (hero && HeroState{hero->Data().statue} == HeroState::Moveing) SendToTarget(*hero);
}

void ZRInput::LoadMiracle(int64_t merchantId)
{
    if (Role* merchant = AddRole(merchantId, RoleJob::Merchant)) SendToTarget(*merchant);
}

void ZRInput::LoadBishop(int64_t bishopId)
{
    Role* bishop = AddRole(bishopId, RoleJob::Bishop);
    if (!bishop) return;
    if (bishop->Data().ismove) return SendToTarget(*bishop);
    const EBishopState task = bishop->Data().BState;
    // The Skill state doesn't touch his direction, so the two tasks below can turn him; with
    // others he keeps the one from his making.
    if (task != EBishopState::Idle) bishop->ChangeState(Role::State::Skill);
    if (task == EBishopState::Propagate) bishop->SetOrientation(3);
    if (task == EBishopState::Drive) bishop->SetOrientation(2);
}

void ZRInput::StartHeroIntercept(int64_t heroId)
{
    if (Role* hero = GetRole(heroId)) hero->Strike();
}

Role* ZRInput::GetRole(int64_t entityId) const
{
    const auto found = RoleDict.find(entityId);
    return found == RoleDict.end() ? nullptr : found->second.get();
}

void ZRInput::Remove(int64_t entityId)
{
    if (const auto entry = RoleDict.extract(entityId)) entry.mapped()->Clear();
}

void ZRInput::DeleteAllRole()
{
    for (const auto& [id, role] : std::exchange(RoleDict, {})) role->Clear();
}

void ZRInput::OnUpdate()
{
    // The copy shares ownership: a role removed by another's arrival lives until the loop ends,
    // and his Update returns because his object is gone.
    for (const auto& [id, role] : std::map(RoleDict)) role->Update(); // some may leave meanwhile
}
