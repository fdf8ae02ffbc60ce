/*
 * Keeps two indexes over the records of all kinds, by id and by the two types of the table row,
 * and changes them together with the records. They are built on first use: mAllBuilding fills them
 * while isIndexed is false, and Clear makes that necessary again. A building's place in byType
 * follows from its build_id, so it has to be unlisted before that id changes and listed again
 * afterwards.
 */
#include "save/OwnedBuildings.h"

#include "config/tables/BuildingTables.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/RoleManager.h"

#include <algorithm>

std::vector<OwnedBuildings::Kind*> OwnedBuildings::Kind::made;

// The records have entered themselves in made by now. Taking the list away leaves it empty, so
// another object doesn't get these pointers too.
OwnedBuildings::OwnedBuildings() : kinds(std::exchange(Kind::made, {})) {}

const BuildingMap& OwnedBuildings::mAllBuilding()
{
    CheckPlayer();
    if (!isIndexed) InitBuildData();
    return byId;
}

std::shared_ptr<OwnedBuildings::Building> OwnedBuildings::GetBuilding(int64_t id)
{
    const BuildingMap& all = mAllBuilding();
    const auto found = all.find(id);
    return found == all.end() ? nullptr : found->second;
}

const std::vector<std::shared_ptr<OwnedBuildings::Building>>& OwnedBuildings::GetBuildingList(int32_t type,
                                                                                              int32_t child_type)
{
    static const std::vector<std::shared_ptr<Building>> none;
    // Called for its effect, to have the indexes ready. The result refers into them, so don't add
    // or remove buildings while walking through it.
    mAllBuilding();
    const auto ofType = byType.find(type);
    if (ofType == byType.end()) return none;
    const auto found = ofType->second.find(child_type);
    return found == ofType->second.end() ? none : found->second;
}

void OwnedBuildings::InitBuildData()
{
    Debuge::Log("初始化建筑");
    CheckPlayer();
    Clear();
    // Set before the loop, so that a lookup from within buildOnMap doesn't start another rebuild.
    isIndexed = true;
    for (Kind* kind : kinds)
        for (const auto& [id, building] : kind->File().Buildings())
        {
            // Must come before AddBuildData, which files the building under the types of its row.
            // 0 leaves the row as it is.
            if (const int32_t row = buildOnMap(*building); row != 0 && row != building->build_id)
            {
                building->build_id = row;
                AddSaves(*building);
            }
            AddBuildData(building);
        }
}

void OwnedBuildings::AddBuildData(const std::shared_ptr<Building>& building)
{
    // Without this, a replaced building would stay in byType beside the new one. A building
    // without a row in the table is found by its id alone.
    if (const auto known = byId.find(building->id); known != byId.end()) Unlist(*known->second);
    byId[building->id] = building;
    if (const buildingProperty* row = buildingAsset::Instance().Find(building->build_id))
        byType[row->type][row->child_type].push_back(building);
}

void OwnedBuildings::Unlist(const Building& building)
{
    // Looks under the row that the building has now and removes this very object, not others with
    // the same id.
    if (const buildingProperty* row = buildingAsset::Instance().Find(building.build_id))
        std::erase_if(byType[row->type][row->child_type], [&](const auto& other) { return other.get() == &building; });
}

void OwnedBuildings::Add(const std::shared_ptr<Building>& building)
{
    // Clears the old one from its record as well, which may be of another kind than the new one.
    Remove(building->id);
    AddBuildData(building);
    Kind* kind = KindOf(*building);
    if (!kind) return;
    kind->File().Buildings()[building->id] = building;
    BataManager::AddSaves(kind->File());
}

void OwnedBuildings::Remove(int64_t id)
{
    // Holds the building until the end, as the indexes and the record let go of it below.
    const std::shared_ptr<Building> building = GetBuilding(id);
    if (!building) return;
    Unlist(*building);
    byId.erase(id);
    for (Kind* kind : kinds)
        if (kind->File().Buildings().erase(id)) BataManager::AddSaves(kind->File());
}

void OwnedBuildings::AddChangeBuild(int32_t buildId, Building& building)
{
    const std::shared_ptr<Building> owned = GetBuilding(building.id);
    if (!owned || !buildingAsset::Instance().Find(buildId)) return;
    Unlist(*owned);
    // Changes the object in the indexes, found by its id; the one passed in may be another.
    owned->build_id = buildId;
    AddBuildData(owned);
    AddSaves(*owned);
}

OwnedBuildings::Kind* OwnedBuildings::KindOf(const Building& building) const
{
    // typeid gives the type of the actual object and must match exactly; a class derived from it
    // would not be found.
    const auto found = std::ranges::find_if(kinds, [&](const Kind* kind) { return kind->Type() == typeid(building); });
    return found == kinds.end() ? nullptr : *found;
}

void OwnedBuildings::Clear()
{
    isIndexed = false;
    byId.clear();
    byType.clear();
}

void OwnedBuildings::AddSaves(const Building& building)
{
    if (Kind* kind = KindOf(building)) BataManager::AddSaves(kind->File());
}

void OwnedBuildings::WorkersChanged(Building& building)
{
    BeginInformOtherBuild(building);
    AddSaves(building);
}

bool OwnedBuildings::IsAllMeet(const Building& building)
{
    return building.isWorker && building.isHaveWay && (IsProtected(building) || IsFreeBuild());
}

bool OwnedBuildings::IsServed(const Building& building) { return building.isHaveWay && IsProtected(building); }

bool OwnedBuildings::IsProtected(const Building& building)
{
    return building.isNeedTower && building.isNeedWatchtower && building.isNeedPharmacy;
}

bool OwnedBuildings::IsFreeBuild()
{
    return CityManage::Instance().mUserData.Iszybj && RoleManager::Instance().mSettingLibertybuild->state == 0;
}

int32_t OwnedBuildings::GetWarehouseCount()
{
    int32_t count = 0;
    for (const auto& [id, warehouse] : *mWarehouses)
    {
        const buildingProperty* row = buildingAsset::Instance().Find(warehouse->build_id);
        // A warehouse without a row in the table needs no workers, but still road and protection.
        count += warehouse->workers >= (row ? row->need_worker : 0) && IsServed(*warehouse);
    }
    return count;
}

int32_t OwnedBuildings::GetWarehouseWorkingCount()
{
    constexpr int32_t roomOfExpansion = 200'000;
    // A warehouseIndex of 1 and three working warehouses give 200'000 + 36'000 = 236'000.
    return CityManage::Instance().mUserData.warehouseIndex * roomOfExpansion + GetWarehouseCount() * roomOfWarehouse;
}
