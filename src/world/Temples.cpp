/*
 * Stores temple records and works out reach, price and yield from civilization and studies.
 */
#include "world/Temples.h"

#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

void Temples::SetTemple(const ZModel::TempleData& data)
{
    CityManage& city = CityManage::Instance();
    city.mTempleInfoList.Set(data);
    // A temple elsewhere ends here; the one at (0, 0) also sets the player's own figures.
    if (data.x != 0 || data.y != 0) return;
    city.mUserData.civilization = data.curCivilization;
    city.mUserData.territory = data.territory;
    PlayerManager::Send("UpdateUserResEvent");
}

int32_t Temples::ReachOf(const ZModel::TempleData& temple, int32_t most)
{
    constexpr int32_t cultureForCell = 300;
    const int32_t least = temple.x == 0 ? 2 : 1; // the city covers its own nearest cells
    // With 1500 civilization away from home, 1 + 5 = 6 is cut to a `most` of 5. The inner max
    // keeps the least reach even when `most` is 0.
    return std::min(least + temple.curCivilization / cultureForCell, std::max(least, most));
}

Temples::Worship Temples::WorshipOf(const Studies::LevelOf& levelOf)
{
    using enum Studies::Gain;
    Worship worship;
    // The gain is a percentage: 10 takes 200 off 2000. Yield and range gain plain amounts.
    worship.price -=
        static_cast<int32_t>(static_cast<float>(worship.price) * Studies::Of(TempleThrift, 0, levelOf) / 100);
    worship.yield += static_cast<int32_t>(Studies::Of(TempleYield, 0, levelOf));
    worship.range += static_cast<int32_t>(Studies::Of(TempleRange, 0, levelOf));
    return worship;
}
