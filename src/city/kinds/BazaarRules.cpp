/*
 * Keeps a bazaar's stock and its list of stores, grouped by their row. A store finds its bazaar
 * while it is being placed and enters itself there; from then on the number of stores of a row
 * sets how much of their goods the bazaar may hold. Coverage is reported store by store, but by
 * the bazaar, since it depends on the needs of both. When a store is cleared it takes itself off
 * the list again.
 */
#include "city/kinds/BazaarRules.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Disasters.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/kinds/Deliveries.h"
#include "framework/PlayerManager.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

BUILDING_RULES(Bazaar, BazaarRules)
BUILDING_RULES(Store, StoreRules)

namespace
{
auto BazaarOf(int64_t id) { return RoleManager::Instance().mHaveHouserInfo.mBazaars->Get(id); }

bool IsMeal(int32_t itemId) { return itemId >= 10009 && itemId <= 10013; }

/// The row of the stores that sell an item; 0 for none.
int32_t StoreFor(int32_t itemId)
{
    constexpr std::pair<int32_t, int32_t> stores[] = {
        {10023, 16002}, {10015, 16003}, {10016, 16004}, {10020, 16005}, {10018, 16006}};
    for (const auto& [item, store] : stores)
        if (item == itemId) return store;
    return IsMeal(itemId) ? 16001 : 0;
}
} // namespace

void BazaarRules::AddStare(int32_t buildId, int64_t store)
{
    own.Stores[buildId].push_back(store);
    AddSaves();
}

void BazaarRules::RemoveStore(int32_t buildId, int64_t store)
{
    // The row is looked up first because operator[] would add an empty entry for an unknown one.
    // Nothing is saved when the id was not listed.
    if (!own.Stores.contains(buildId) || !std::erase(own.Stores[buildId], store)) return;
    AddSaves();
    if (!own.Stores[buildId].empty()) return;
    ServerRange();
    Debuge::LogError("删掉店铺");
}

int32_t BazaarRules::GoodsMaxLimit(int32_t itemId) const
{
    const int32_t store = StoreFor(itemId);
    // Two stores of the row give 2 * 1000 = 2000. A row whose last store has gone may keep its
    // empty list, which gives 0 just as a missing row does.
    return own.Stores.contains(store) ? 1000 * static_cast<int32_t>(own.Stores.at(store).size()) : 0;
}

int32_t BazaarRules::LackNumble(int32_t itemId) const
{
    // With a limit of 2000, 300 announced and 1200 in stock, 500 is lacking. The result can be
    // negative, as the stock is not cut when a store goes.
    return GoodsMaxLimit(itemId) - Deliveries::Count(own.Caches, itemId) - GetResNumble(itemId);
}

bool BazaarRules::IsLack(int32_t itemId) const
{
    const bool isUnwanted = own.mBazaarSet.contains(itemId) && own.mBazaarSet.at(itemId) == 2;
    // Goods are asked for from 100 missing pieces on. Meals skip that threshold and need only a
    // store that sells them.
    return !isUnwanted && GoodsMaxLimit(itemId) > 0 && (LackNumble(itemId) > 99 || IsMeal(itemId));
}

int32_t BazaarRules::PutInObjects(int32_t itemId, int32_t num)
{
    Deliveries::MinusCacheValue(own.Caches, itemId, num);
    own.Items[itemId] += num;
    if (num > 0) PlayerManager::Send("PutInBazaar", {own.id});
    return num;
}

int32_t BazaarRules::MinusValue(int32_t itemId, int32_t num)
{
    if (!own.Items.contains(itemId)) return 0;
    PlayerManager::Send("PutInBazaar", {own.id});
    return own.Items[itemId] = std::max(own.Items[itemId] - num, 0);
}

void BazaarRules::SetBuildingData()
{
    if (!Point()) return; // on another map all its stores would seem gone
    // Both loops walk a copy, because RemoveStore erases from own.Stores on the way.
    for (const auto& [buildId, stores] : OrderedMap(own.Stores))
        for (const int64_t store : stores)
        {
            const bool stands = BuildGridManager::Instance().GetShown(store) != nullptr;
            // A store that no longer stands is reported as not serving before it is taken off the
            // list.
            Coverage::OfCity().SetBazaarData(own.id, store, buildId, stands && IsAllMeet());
            if (stands) continue;
            Debuge::LogError(fmt::format("{}有残留{}", store, buildId));
            RemoveStore(buildId, store);
        }
    ServerRange();
}

void BazaarRules::Clear()
{
    BuildingRules::Clear();
    if (!Site::IsShown(own)) return;
    for (const auto& [buildId, stores] : OrderedMap(own.Stores))
        for (const int64_t store : stores) Site::Demolish(store);
    ServerRange();
}

bool StoreRules::BeforePlacing(const GridPoint& point)
{
    for (const int64_t id : Site::ObjectsAround(point.world, 1))
        if (const auto bazaar = BazaarOf(id))
        {
            BazaarRules(*bazaar).AddStare(own.build_id, own.id);
            own.bazaarId = id;
        }
    return true;
}

void StoreRules::InitBuildings()
{
    // The store leaves its coverage to the bazaar, which goes through all of its stores again.
    if (const auto bazaar = BazaarOf(own.bazaarId)) BazaarRules(*bazaar).SetBuildingData();
}

void StoreRules::Clear()
{
    Disasters::Remove(own.id);
    Coverage::ForgetStore(own.id, own.build_id);
    if (const auto bazaar = BazaarOf(own.bazaarId)) BazaarRules(*bazaar).RemoveStore(own.build_id, own.id);
    DismissWorkers();
}
