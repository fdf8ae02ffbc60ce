#pragma once

#include "framework/managers/ZBaseController.h"
#include "world/roles/Role.h"

/// Has all who walk on the world map below its object.
class ZRInput final : public ZBaseController<ZRInput>
{
public:
    /// Unless he is there already.
    void AddRole(RoleData data);
    /// None when he isn't on the map.
    Role* GetRole(int64_t entityId) const;
    std::vector<Role*> Roles() const;
    void DeleteAllRole();
};
