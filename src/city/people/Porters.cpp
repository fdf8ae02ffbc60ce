/*
 * Turns a movement of goods into walkers between a building and a working warehouse. SendTrain
 * decides from the item's row who walks and when, and calls back for each walker; the callback
 * then starts him through Routes with his share of the load. Nothing here changes a stock, and if
 * no warehouse works or a path is missing, simply nobody is seen.
 */
#include "city/people/Porters.h"

#include "city/buildings/Site.h"
#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "config/tables/ItemTables.h"
#include "engine/Random.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
/// On the shown land. 0 when none works there, or the scene has no people.
int64_t AnyWarehouse()
{
    if (!PeopleManager::FindInstance()) return 0;
    std::vector<int64_t> working;
    for (const auto& [id, warehouse] : *RoleManager::Instance().mHaveHouserInfo.mWarehouses)
        if (Site::IsShown(*warehouse) && OwnedBuildings::IsAllMeet(*warehouse)) working.push_back(id);
    // The callers take 0 for "none", so it must not be the id of a real warehouse.
    return working.empty() ? 0 : working[Random::Range(0, static_cast<int32_t>(working.size()))];
}

/// Calls for each walker of the item's train when it is his turn. The last one has the load.
void SendTrain(int32_t itemId, int32_t numble, const std::function<void(AnimatoinEnum, int32_t load)>& send)
{
    using enum AnimatoinEnum;
    constexpr int32_t porter = 12003, oxCarts = 12013, horseCarts = 12015;
    const itemProperty* item = itemAsset::Instance().Find(itemId);
    PeopleManager* people = PeopleManager::FindInstance();
    if (!item || !people) return;
    if (item->carry_model == porter) send(WORKER12003, numble);
    // Items with another `carry_model` than these three show nobody.
    if (item->carry_model != oxCarts && item->carry_model != horseCarts) return;
    const bool byOxen = item->carry_model == oxCarts;
    send(WORKER12011, 0);
    // The delayed calls hold their own copy of `send`, which outlives this function. For 40 pieces
    // on ox carts, WORKER12011 and WORKER12012 walk with 0 and WORKER12013 with 40.
    people->After(0.8f, [=] { send(byOxen ? WORKER12012 : WORKER12014, 0); });
    people->After(1.6f, [=] { send(byOxen ? WORKER12013 : WORKER12015, numble); });
}
} // namespace

void Porters::FindPathToWarehouse(int64_t startId, int32_t itemId, int32_t numble)
{
    // Drawn once, so that the whole train heads for the same warehouse.
    if (const int64_t warehouse = AnyWarehouse())
        SendTrain(itemId, numble,
                  [=](AnimatoinEnum kind, int32_t load)
                  {
                      Routes::PeopleFindPathBuildMoveToBuild(startId, warehouse, kind, Routes::MoveType::Return, itemId,
                                                             load);
                  });
}

void Porters::FindPathWarehouseToBuild(int64_t id, int32_t itemId, int32_t numble)
{
    // Here the draw happens inside WarehouseTransport, anew for each walker at the moment he is
    // due.
    SendTrain(itemId, numble, [=](AnimatoinEnum kind, int32_t load)
              { WarehouseTransport(id, load, itemId, kind, Routes::MoveType::Return); });
}

void Porters::TransportCrop(const OrderedMap<int64_t, int32_t>& amounts, int32_t itemId)
{
    for (const auto& [id, amount] : amounts)
        if (amount > 0) FindPathToWarehouse(id, itemId, amount);
}

void Porters::WarehouseTransport(int64_t id, int32_t num, int32_t itemId, AnimatoinEnum animType,
                                 Routes::MoveType moveEnum)
{
    if (const int64_t warehouse = AnyWarehouse())
        Routes::PeopleFindPathBuildMoveToBuild(warehouse, id, animType, moveEnum, itemId, num);
}

void Porters::WarehouseTransportCrop(int64_t id, int32_t num, int32_t itemId, AnimatoinEnum animType,
                                     Routes::MoveType moveEnum)
{
    if (num > 0) WarehouseTransport(id, num, itemId, animType, moveEnum);
}
