#include "world/Temples.h"

#include "config/tables/UnitTables.h"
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

Temples::Worship Temples::WorshipOf(const std::function<int32_t(int32_t skillId)>& levelOf)
{
    constexpr int32_t piety = 27, thrift = 28, mission = 29;
    const auto gain = [&](int32_t skillId)
    {
        const TechnologyProperty* row = TechnologyAsset::Instance().GetTech(skillId, levelOf(skillId));
        return row ? row->get_item : 0;
    };
    Worship worship;
    worship.price = static_cast<int32_t>(static_cast<float>(worship.price) * (1 - gain(thrift) / 100));
    worship.yield += static_cast<int32_t>(gain(piety));
    worship.range += static_cast<int32_t>(gain(mission));
    return worship;
}
