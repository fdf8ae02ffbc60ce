#pragma once

#include "framework/managers/ZBaseController.h"
#include "records/online/RecordList.h"
#include "world/roles/RoleData.h"

/// The records of all who have been seen on the world map since it was entered.
class UnitManage final : public ZBaseController<UnitManage>
{
public:
    /// A new one when there is none.
    std::shared_ptr<RoleData> GetUser(int64_t entityId) { return RoleDataList.Get(entityId); }
    /// None when there is none.
    std::shared_ptr<RoleData> GetRoleEntity(int64_t entityId) const { return RoleDataList.Find(entityId); }
    void RemoveUser(int64_t entityId) { RoleDataList.Remove(entityId); }
    /// For somebody whom the server hasn't numbered.
    int64_t GetGUID() { return ++GUIDStart; }

    RecordList<RoleData, &RoleData::entityId> RoleDataList;

private:
    int64_t GUIDStart = 0;
};
