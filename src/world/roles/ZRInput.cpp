#include "world/roles/ZRInput.h"

#include "engine/scene/SceneObject.h"
#include "framework/Resources.h"

COMPONENT(ZRInput)

void ZRInput::AddRole(RoleData data)
{
    const SceneObject* model = Resources::Template("Model/Unit/Role");
    if (model && !GetRole(data.entityId)) model->Clone(&Object()).Get<Role>()->Load(std::move(data));
}

Role* ZRInput::GetRole(int64_t entityId) const
{
    for (Role* role : Roles())
        if (role->Data().entityId == entityId) return role;
    return nullptr;
}

std::vector<Role*> ZRInput::Roles() const
{
    std::vector<Role*> roles;
    for (const SceneObject* child : Object().Children())
        if (child->IsAlive()) roles.push_back(child->Get<Role>());
    return roles;
}

void ZRInput::DeleteAllRole()
{
    for (Role* role : Roles()) role->Object().Destroy();
}
