/*
 * Ties a trading post to a neighbour from both sides: the post keeps the cityId, the city keeps
 * the post's id in isBuild. Open makes the tie and Clear has the city drop it.
 */
#include "city/kinds/TradingPostRules.h"

#include "city/buildings/Site.h"
#include "city/neighbours/Neighbour.h"
#include "framework/PlayerManager.h"
#include "records/tables/Buildings.h"
#include "save/Cargo.h"

BUILDING_RULES(TradingPost, TradingPostRules)

void TradingPostRules::Open(int32_t neighbour)
{
    const auto city = Neighbour::Find(neighbour);
    // isBuild above 0 means another post has this city; then nothing is changed.
    if (!city || city->data.isBuild > 0)
        return Debuge::LogError(neighbour == 0 ? "城市 id没给" : !city ? "找不到这个城市" : "这个城市已经建造了");
    own.cityId = neighbour;
    if (Row().Is(TradingPostKind::AtWater)) own.waterPos = Site::LandingOfHarbour(Point()->world).value_or(Vector2{});
    city->data.isBuild = own.id;
    city->AddSaves();
    for (const auto* goods : {&city->data.buyItems, &city->data.sellItems})
        for (const auto& [id, num] : *goods) Cargo(own).PutInCargo(id, num);
    AddSaves();
    PlayerManager::Send("TradingPostTask", {neighbour});
}

void TradingPostRules::Clear()
{
    BuildingRules::Clear();
    if (const auto city = Neighbour::Find(own.cityId)) city->ClearTradePost();
}
