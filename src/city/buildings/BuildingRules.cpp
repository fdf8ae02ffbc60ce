/*
 * Finds the rules that fit a building's record and takes the building through its start, growth,
 * moves and removal. Of looks up the type of the record in a registry that Register fills, and
 * falls back on the plain BuildingRules. InitParent, MoveBuildins and Drop each bring workers,
 * conditions and coverage into line, and the order of their steps matters. A change of service
 * goes through ChangeCellData, which writes the coverage first and then has the houses in range
 * look at their own conditions.
 */
#include "city/buildings/BuildingRules.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Disasters.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <map>
#include <typeindex>

// Finding a kind's rules, and a building's coming, moving, serving and going. Its conditions and its work have files of
// their own.

namespace
{
std::map<std::type_index, BuildingRules::Make>& Makers()
{
    // Made on first use, because BUILDING_RULES registers while statics of other files are being
    // set up, in no fixed order.
    static std::map<std::type_index, BuildingRules::Make> makers;
    return makers;
}
} // namespace

bool BuildingRules::Register(const std::type_info& kind, Make make)
{
    // A second entry would be ignored by emplace, so it throws instead. From a BUILDING_RULES
    // static that ends the program at its start.
    if (!Makers().emplace(kind, make).second) throw std::logic_error(fmt::format("{} has rules twice", kind.name()));
    return true;
}

std::unique_ptr<BuildingRules> BuildingRules::Of(Building& building)
{
    // The lookup goes by the exact dynamic type: a record derived from a registered kind isn't
    // found under its base and gets the plain rules.
    const auto found = Makers().find(typeid(building));
    return found == Makers().end() ? std::make_unique<BuildingRules>(building) : found->second(building);
}

std::unique_ptr<BuildingRules> BuildingRules::Of(int64_t id)
{
    std::shared_ptr<Building> building = RoleManager::Instance().mHaveHouserInfo.GetBuilding(id);
    if (!building) return nullptr;
    std::unique_ptr<BuildingRules> rules = Of(*building);
    // The rules hold a bare reference to the record. This pointer keeps it alive even after the
    // player's list lets go of it, which Drop relies on.
    rules->kept = std::move(building);
    return rules;
}

const buildingProperty& BuildingRules::Row() const
{
    if (const buildingProperty* row = buildingAsset::Instance().Find(building.build_id)) return *row;
    throw std::out_of_range(fmt::format("the building table has no row {}", building.build_id));
}

std::shared_ptr<GridPoint> BuildingRules::Point() const
{
    return Site::IsShown(building) ? BuildGridManager::Instance().GetShown(building.id) : nullptr;
}

void BuildingRules::Become(int32_t row)
{
    RoleManager::Instance().mHaveHouserInfo.AddChangeBuild(row, building);
    BuildGridManager& maps = BuildGridManager::Instance();
    // Looks for the map of the building's own land, not the one that is shown, so a building can
    // change while the player is elsewhere.
    const auto map = maps.MapOf(Land::Of(building));
    const GridPointPtr point = map ? map->BGet(building.id) : nullptr;
    if (!point) return;
    // Copied after the record has changed, so that map and record name the same row.
    point->buidlId = building.build_id;
    maps.Changed(*map);
}

void BuildingRules::AddSaves() const { RoleManager::Instance().mHaveHouserInfo.AddSaves(building); }

void BuildingRules::InitParent(Novelty novelty)
{
    if (novelty == Novelty::New) BuildTaskEvent();
    // Workers go first, since InitBuildData compares them with the need. In the other order a new
    // building that needs 5 would be judged with 0 and start as idle.
    SetBeginBuildWorker();
    InitBuildData();
}

void BuildingRules::BuildTaskEvent()
{
    for (const char* task : {"BuildBuildingsTask", "BuildBuildingsTask1", "BuildBuildingsTask2", "BuildBuildingsTask3",
                             "BuildBuildingsCountTask", "BuildBuildingsCountTask1"})
        PlayerManager::Send(task, {building.build_id});
    for (const char* task :
         {"DrugstoreCoverageTask", "WaterCoverageHouseTask", "WatchtowerCoverageTask", "SkookumHouseCoverageTask",
          "FaneCoverageTask", "RamieShopCoverageTask", "AcupunctureCoverageTask", "PorcelainShopCoverageTask"})
        PlayerManager::Send(task);
    PlayerManager::Send("BuildBuildingsTypeTask", {building.build_id});
    PlayerManager::Send("DaoistShrineCoverageTask");
    PlayerManager::Send("AcrobaticsCoverageTask");
}

void BuildingRules::SendCoverageTasks()
{
    for (const char* task :
         {"WaterCoverageHouseTask", "DrugstoreCoverageTask", "WatchtowerCoverageTask", "SkookumHouseCoverageTask",
          "FaneCoverageTask", "RamieShopCoverageTask", "AcupunctureCoverageTask", "PorcelainShopCoverageTask",
          "DaoistShrineCoverageTask", "AcrobaticsCoverageTask", "AllHouseUpLevelTask"})
        PlayerManager::Send(task);
}

void BuildingRules::SetBeginBuildWorker()
{
    const int32_t needed = Row().need_worker;
    if (needed < 1) return;
    building.workers = needed;
    // Workers of a union building don't come from the player's people. DismissWorkers makes the
    // same exception, so the two stay in balance.
    if (!building.isunion)
        RoleManager::Instance().MovePeople(needed, RoleManager::Place::Idle, RoleManager::Place::Work);
    AddSaves();
}

void BuildingRules::DismissWorkers()
{
    // Setting the number to 0 in the same step means that a second call moves nobody.
    const int32_t workers = std::exchange(building.workers, 0);
    if (!building.isunion)
        RoleManager::Instance().MovePeople(workers, RoleManager::Place::Work, RoleManager::Place::Idle);
}

void BuildingRules::Drop(int64_t id)
{
    // Fetched before the removal, as the id finds nothing afterwards.
    const auto rules = Of(id);
    if (!rules) return;
    RoleManager::Instance().mHaveHouserInfo.Remove(id); // first, or those who lose their work there would find it again
    // Clear asks for Row(), which throws for a building whose row is gone from the table.
    if (buildingAsset::Instance().Find(rules->building.build_id)) rules->Clear();
}

void BuildingRules::MoveBuildins()
{
    RefreshConditions();
    building.isAllMeet = IsAllMeet(); // or the next change of a condition might pass for none
    if (!building.isAllMeet) EndWork();
    // Writes the service for the new place, or withdraws it if the conditions are lost there.
    SetBuildingData();
    ChengeEnvironmentToBuild();
    AddSaves();
}

void BuildingRules::Clear()
{
    DismissWorkers();
    Disasters::Remove(building.id);
    // The service is withdrawn whether or not the conditions were met. The tasks come after it, so
    // that they count without this building.
    if (Row().grid_count > 0) ChangeCellData(false);
    SendCoverageTasks();
}

void BuildingRules::SetBuildingData()
{
    if (Row().grid_count > 0) ChangeCellData(IsAllMeet());
}

void BuildingRules::ChangeCellData(bool add)
{
    // Must go before ServerRange: the houses told there ask this coverage and would otherwise see
    // the old state.
    Coverage::OfCity().SetData(building.id, building.build_id, add);
    ServerRange();
}

void BuildingRules::ServerRange()
{
    // Find is used instead of Row() because a missing row should end this quietly and not throw.
    const buildingProperty* row = buildingAsset::Instance().Find(building.build_id);
    if (!row || row->grid_count < 1) return;
    const std::shared_ptr<GridPoint> point = Point();
    if (!point) return Debuge::Log("------有脏数据" + std::to_string(building.build_id));
    InformInRange(*point, [](const Building& other) { return typeid(other) == typeid(DataHaveBuildingInfo::House); });
}

void BuildingRules::InformInRange(const GridPoint& point, bool (*isConcerned)(const Building&))
{
    // Skips the building itself and objects that aren't buildings of the player, for which Of
    // gives none. A building told here may tell others in turn, but with the plain rules that goes
    // on just while an isAllMeet changes.
    for (const int64_t id : Site::ObjectsAround(point.world, Row().grid_count))
        if (const auto other = id == building.id ? nullptr : Of(id); other && isConcerned(other->building))
            other->BeginInformOtherBuild();
}
