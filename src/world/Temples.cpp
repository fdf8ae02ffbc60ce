#include "world/Temples.h"

#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

void Temples::SetTemple(const ZModel::TempleData& data)
{
    CityManage& city = CityManage::Instance();
    city.mTempleInfoList.Set(data);
    if (data.x != 0 || data.y != 0) return;
    city.mUserData.civilization = data.curCivilization;
    city.mUserData.territory = data.territory;
    PlayerManager::Send("UpdateUserResEvent");
}
