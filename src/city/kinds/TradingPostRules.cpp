#include "city/kinds/TradingPostRules.h"

#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "framework/PlayerManager.h"
#include "records/tables/Buildings.h"
#include "save/Cargo.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

BUILDING_RULES(TradingPost, TradingPostRules)

namespace
{
DataCitys::City* NeighbourOf(int32_t cityId)
{
    const auto& cities = RoleManager::Instance().mCitys->Citys;
    return cities.contains(cityId) ? cities.at(cityId).get() : nullptr;
}
} // namespace

bool TradingPostRules::BeforePlacing(const GridPoint& point)
{
    own.cityId = std::exchange(Placement::mCityId, 0);
    DataCitys::City* city = NeighbourOf(own.cityId);
    if (!city || city->isBuild > 0)
    {
        Debuge::LogError(own.cityId == 0 ? "城市 id没给" : !city ? "找不到这个城市" : "这个城市已经建造了");
        return false;
    }
    if (Row().child_type == 2) own.waterPos = Site::LandingOfHarbour(point.world).value_or(Vector2{});
    city->isBuild = own.id;
    RoleManager::Instance().mCitys.AddSaves();
    return true;
}

void TradingPostRules::BuildTaskEvent()
{
    BuildingRules::BuildTaskEvent();
    PlayerManager::Send("TradingPostTask", {own.cityId});
}

void TradingPostRules::InitBuildings()
{
    if (const DataCitys::City* city = NeighbourOf(own.cityId))
        for (const auto* goods : {&city->buyItems, &city->sellItems})
            for (const auto& [id, num] : *goods) Cargo(own).PutInCargo(id, num);
}

void TradingPostRules::Clear()
{
    BuildingRules::Clear();
    DataCitys::City* city = NeighbourOf(own.cityId);
    if (!city) return;
    city->isBuild = 0;
    RoleManager::Instance().mCitys.AddSaves();
}
