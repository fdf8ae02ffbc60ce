#include "city/kinds/BazaarRules.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Disasters.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

BUILDING_RULES(Bazaar, BazaarRules)
BUILDING_RULES(Store, StoreRules)

namespace
{
auto BazaarOf(int64_t id) { return RoleManager::Instance().mHaveHouserInfo.mBazaars->Get(id); }
} // namespace

void BazaarRules::AddStare(int32_t buildId, int64_t store)
{
    own.Stores[buildId].push_back(store);
    AddSaves();
}

void BazaarRules::RemoveStore(int32_t buildId, int64_t store)
{
    if (!own.Stores.contains(buildId) || !std::erase(own.Stores[buildId], store)) return;
    AddSaves();
    if (!own.Stores[buildId].empty()) return;
    ServerRange();
    Debuge::LogError("删掉店铺");
}

void BazaarRules::SetBuildingData()
{
    if (!Point()) return; // on another map all its stores would seem gone
    for (const auto& [buildId, stores] : OrderedMap(own.Stores))
        for (const int64_t store : stores)
        {
            const bool stands = BuildGridManager::Instance().Get(store) != nullptr;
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
    for (const auto& [buildId, stores] : OrderedMap(own.Stores))
        for (const int64_t store : stores) Site::Demolish(store);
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
    if (const auto bazaar = BazaarOf(own.bazaarId)) BazaarRules(*bazaar).SetBuildingData();
}

void StoreRules::Clear()
{
    Disasters::Remove(own.id);
    if (const auto bazaar = BazaarOf(own.bazaarId))
    {
        Coverage::OfCity().SetBazaarData(own.bazaarId, own.id, own.build_id, false);
        BazaarRules(*bazaar).RemoveStore(own.build_id, own.id);
    }
    DismissWorkers();
}
