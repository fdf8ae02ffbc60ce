#include "city/kinds/TradingPostRules.h"

#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/neighbours/Neighbour.h"
#include "framework/PlayerManager.h"
#include "records/tables/Buildings.h"
#include "save/Cargo.h"

BUILDING_RULES(TradingPost, TradingPostRules)

bool TradingPostRules::BeforePlacing(const GridPoint& point)
{
    own.cityId = std::exchange(Placement::mCityId, 0);
    const auto city = Neighbour::Find(own.cityId);
    if (!city || city->data.isBuild > 0)
    {
        Debuge::LogError(own.cityId == 0 ? "城市 id没给" : !city ? "找不到这个城市" : "这个城市已经建造了");
        return false;
    }
    if (Row().child_type == 2) own.waterPos = Site::LandingOfHarbour(point.world).value_or(Vector2{});
    city->data.isBuild = own.id;
    city->AddSaves();
    return true;
}

void TradingPostRules::BuildTaskEvent()
{
    BuildingRules::BuildTaskEvent();
    PlayerManager::Send("TradingPostTask", {own.cityId});
}

void TradingPostRules::InitBuildings()
{
    if (const auto city = Neighbour::Find(own.cityId))
        for (const auto* goods : {&city->data.buyItems, &city->data.sellItems})
            for (const auto& [id, num] : *goods) Cargo(own).PutInCargo(id, num);
}

void TradingPostRules::Clear()
{
    BuildingRules::Clear();
    if (const auto city = Neighbour::Find(own.cityId)) city->ClearTradePost();
}
