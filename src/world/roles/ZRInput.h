#pragma once

#include "framework/managers/ZBaseController.h"
#include "world/roles/Role.h"

#include <map>

/// Makes the roles of the world map from their records in UnitManage, and steps them.
class ZRInput final : public ZBaseController<ZRInput>
{
public:
    // Nothing happens when he is there already, or has no record.
    void LoadHero(int64_t heroId);
    void LoadMiracle(int64_t merchantId); ///< a merchant
    void LoadBishop(int64_t bishopId);

    /// Shows that he falls upon somebody. What comes of it, the server tells.
    void StartHeroIntercept(int64_t heroId);

    /// None when he isn't on the map.
    Role* GetRole(int64_t entityId) const;
    void Remove(int64_t entityId);
    void DeleteAllRole();

    void OnUpdate() override;

private:
    Role* AddRole(int64_t entityId, RoleJob job);

    std::map<int64_t, std::shared_ptr<Role>> RoleDict;
};
