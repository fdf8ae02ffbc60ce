/*
 * Passes each change of the map on to the code that keeps records for that kind of object. Adding
 * looks up the point's row, updates the environment and hands over by type; removing goes the same
 * way back. A move comes in two calls, one while the object is still at its old place and one at
 * the new. A row that isn't in the table ends the call before any record changes. Connect gives
 * the player's records two callbacks, through which they reach the map and the rules.
 */
#include "city/buildings/Placement.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Environment.h"
#include "city/buildings/NewBuilding.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/kinds/SceneResources.h"
#include "city/kinds/Wonders.h"
#include "city/tiling/Networks.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
/// Whether a building of the first row becomes one of the second by rising in level.
bool IsRaisedTo(int32_t from, int32_t to)
{
    const auto& rows = buildingAsset::Instance();
    // Follows up_level from row to row. It goes on only while the next id is higher than the row's
    // own, so a chain can't run in a circle and 0 ends it. With 10 -> 11 -> 12, from 10 to 12 is
    // true; from 12 to 10, or from 10 to 10, is false.
    for (const buildingProperty* row = rows.Find(from); row && row->up_level > row->ID32();
         row = rows.Find(row->up_level))
        if (row->up_level == to) return true;
    return false;
}

void TellOfGarden(const buildingProperty& row)
{
    PlayerManager::Send("PlantPlumTreeTask", {row.child_type});
    if (row.is_continuous)
        PlayerManager::Send("BuildCourtyardTask", {row.ID32()});
    else
        PlayerManager::Send("BuildEnvironmentCountTask", {row.child_type});
}
} // namespace

void Placement::AddSceneObjectAndData(const GridPoint& point, Novelty novelty)
{
    const buildingProperty* row = buildingAsset::Instance().Find(point.buidlId);
    if (!row) return;
    // Stands before the choice of type because the branches below return, and kinds without a
    // branch, such as rivers, need it too.
    Environment::SetData(point);
    if (row->type == BuildingType::Wall) return CityWalls::Add(point, novelty);
    if (row->type == BuildingType::Garden) return novelty == Novelty::New ? TellOfGarden(*row) : void();
    if (!row->is_continuous && row->type == BuildingType::Wonder) return Wonders::Begin(point, *row);
    if (!row->is_continuous && row->type == BuildingType::Bridge) return Bridges::Add(point, novelty);
    // Takes whatever isn't continuous and had no branch above, so the lines after this block see
    // continuous rows only.
    if (!row->is_continuous)
    {
        // The record has to exist before ShareOut, which looks up the farm's record to give it
        // plots. ShareOut returns at once for a row that is no farm.
        AddNewBuilding(point, *row, novelty);
        // A union's farm is told of in any order, fields before what tends them, too.
        return novelty == Novelty::New || Site::IsUnionFarm() ? Plots::ShareOut(*row) : void();
    }
    if (row->type == BuildingType::Road) return Roads::Add(point, novelty);
    if (row->type == BuildingType::Channel) return Channels::Add(point, novelty);
    if (row->type == BuildingType::Field || row->type == BuildingType::Deposit) return Plots::Add(point, *row, novelty);
    if (row->type == BuildingType::Wild) return SceneResources::Add(point, *row);
}

void Placement::ChangeSceneObjectOldData(int64_t id, int32_t build_id)
{
    const buildingProperty* row = buildingAsset::Instance().Find(build_id);
    if (!row) return;
    // Has to run before the move, since the point still tells the old place, whose effect is taken
    // back here.
    if (const std::shared_ptr<GridPoint> point = BuildGridManager::Instance().GetShown(id))
        Environment::RemoveData(*point);
    if (const auto building = Site::RecordOf(id); building && row->grid_count > 0)
        BuildingRules::Of(*building)->ChangeCellData(false);
}

void Placement::ChangeSceneObjectAndData(const GridPoint& point)
{
    Debuge::Log(fmt::format("{}--{}", point.buidlId, point.id));
    if (!buildingAsset::Instance().Find(point.buidlId)) return;
    Environment::SetData(point);
    // Objects without a building record on the shown land, a garden for instance, end here with
    // their environment set.
    const auto record = Site::RecordOf(point.id);
    if (!record) return;
    const auto moved = BuildingRules::Of(*record);
    Debuge::Log(fmt::format("什么={}--{}", moved->building.build_id, point.id));
    moved->MoveBuildins();
    // A farm that moved may reach other plots now, so they are dealt out anew after the move is
    // done.
    if (const buildingProperty* row = BuildingRow(point)) Plots::ShareOut(*row);
    BuildingRules::SendCoverageTasks();
}

void Placement::ClearSceneObjectAndData(const GridPoint& point)
{
    const buildingProperty* row = buildingAsset::Instance().Find(point.buidlId);
    if (!row) return;
    Environment::RemoveData(point);
    if (Site::RecordOf(point.id)) BuildingRules::Drop(point.id);
    // Kinds whose removal puts their cells on NeedUpdate. Each cell goes in once, even when
    // several removed pieces need the same one.
    constexpr int32_t joining[] = {BuildingType::Wall,    BuildingType::River,   BuildingType::Field,
                                   BuildingType::Channel, BuildingType::Deposit, BuildingType::Garden,
                                   BuildingType::Wild};
    if (std::ranges::count(joining, row->type))
        for (const Vector2 cell : CityGrid::NeedCellList(point))
            if (!std::ranges::count(NeedUpdate, cell)) NeedUpdate.push_back(cell);

    // A type fits one of these branches at most, so their order is free. A garden or an ordinary
    // building fits none and is finished by now.
    if (row->type == BuildingType::Road) return Roads::Remove(point);
    if (row->type == BuildingType::Wall) return CityWalls::Remove(point);
    if (row->type == BuildingType::Bridge) return Bridges::Remove(point);
    if (row->type == BuildingType::Channel) return Channels::Remove(point);
    if (row->type == BuildingType::Waterway) return WaterWays::Remove(point.world);
    if (row->type == BuildingType::Field || row->type == BuildingType::Deposit) return Plots::Remove(point, *row);
    if (row->type == BuildingType::Wonder) return Wonders::Remove(point.id);
    if (row->type == BuildingType::Wild) return SceneResources::Remove(point, *row);
}

void Placement::Connect()
{
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // Answers with the row id that the map has for a building, or 0 when its land isn't shown or
    // the map has no such object.
    owned.buildOnMap = [](const BuildingRules::Building& building)
    {
        // The land is compared before the id is looked up, because on another land the same id may
        // be a different object.
        const bool isHere = BuildGridManager::ShownLand() == Land::Of(building);
        const std::shared_ptr<GridPoint> point = isHere ? BuildGridManager::Instance().GetShown(building.id) : nullptr;
        if (!point) return 0;
        // Houses that were raised from elsewhere once left their object behind. What was paid for stays.
        if (IsRaisedTo(point->buidlId, building.build_id)) point->buidlId = building.build_id;
        // If the map has 10 and the record 12, with 10 -> 11 -> 12, the map was just set to 12. If
        // the map has 12 and the record 10, the answer is 12 and the map stays as it is.
        return point->buidlId;
    };
    owned.BeginInformOtherBuild = [](BuildingRules::Building& building)
    { BuildingRules::Of(building)->BeginInformOtherBuild(); };
}
