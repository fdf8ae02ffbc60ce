/*
 * Gives a placed object its building record and brings it into the save. NewRecord picks the
 * record's type from the row, the ids are filled in, and the matching BuildingRules then take the
 * building through its placing. The order matters: the rules are chosen from the finished record,
 * and the building is among the owned ones before InitParent runs.
 */
#include "city/buildings/NewBuilding.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
using Kinds = DataHaveBuildingInfo;

/// None for a row that gets no building.
std::shared_ptr<Kinds::Building> NewRecord(const buildingProperty& row)
{
    // clang-format off
#define MAKE(CHILD_TYPE, KIND, RECORD, ...)                                                                            \
    if (row.Is(BuildingKind::KIND)) return std::make_shared<RECORD##File::Building>();
    // Expands to one test per kind, each returning at once. It must stand before the test for
    // Building below, which catches what is left of that type as Other.
    BUILDING_KINDS(MAKE)
#undef MAKE
    // clang-format on
    if (row.type == BuildingType::Building) return std::make_shared<Kinds::Other>();
    if (row.type == BuildingType::Store) return std::make_shared<Kinds::Store>();
    if (row.type == BuildingType::Ferry) return std::make_shared<Kinds::Ferry>();
    if (row.type == BuildingType::TradingPost) return std::make_shared<Kinds::TradingPost>();
    if (row.Is(CampKind::Infantry)) return std::make_shared<Kinds::InfantryCamp>();
    if (row.Is(CampKind::Archers)) return std::make_shared<Kinds::ArcherCamp>();
    if (row.Is(CampKind::Cavalry)) return std::make_shared<Kinds::CavalrymanCamp>();
    if (row.Is(CampKind::Chariots)) return std::make_shared<Kinds::ChariotCamp>();
    if (row.Is(CampKind::Catapults)) return std::make_shared<Kinds::CatapultCamp>();
    if (row.Is(CampKind::WallGuards)) return std::make_shared<Kinds::WallSoldierCamp>();
    return nullptr;
}
} // namespace

void AddNewBuilding(const GridPoint& point, const buildingProperty& row, Novelty novelty)
{
    std::shared_ptr<Kinds::Building> building = NewRecord(row);
    if (!building) return;
    building->id = point.id;
    building->build_id = point.buidlId;
    building->barracksId = CityManage::oldBarracksId;
    building->isunion = Site::IsUnionFarm();

    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // The server lists the buildings of the union's farm anew at every visit.
    const auto known = Site::IsUnionFarm() ? owned.GetBuilding(point.id) : nullptr;
    // The known record replaces the fresh one, so what it has gathered since isn't reset.
    if (known) building = known;
    const std::unique_ptr<BuildingRules> rules = BuildingRules::Of(*building);
    if (!known)
    {
        // The rules may refuse; then nothing has been added or saved.
        if (!rules->BeforePlacing(point)) return;
        owned.Add(building);
    }
    rules->InitParent(novelty);
    // A known building keeps the work it has under way.
    if (row.yield_time > 0 && !known) rules->InitWorkData();
    rules->AfterPlacing();
    rules->AddSaves();
}
