/*
 * Looks up a union building by type in the shared territory data.
 */
#include "records/online/UnionHalls.h"

#include "records/online/CityManage.h"

ZModel::UnionBuildData* UnionHall(int32_t type)
{
    F2C_GetUnionTerritoryData& land = CityManage::Instance().mGetUnionTerritoryData;
    const std::array halls{&land.dTLv, &land.nGLv, &land.cKLv, &land.jSLv, &land.sCLv, &land.sDLv};
    // Type 1 is halls[0], type 6 halls[5]; the range is checked before indexing.
    return type >= 1 && type <= std::ssize(halls) && *halls[type - 1] ? &**halls[type - 1] : nullptr;
}
