/*
 * Compares the records of the city with the objects on the shown map and mends what is absent,
 * doubled or dangling. TheProblemToRepair runs the whole chain: the houses, CheckBuild, the task
 * events, the environment, beauty, and at the end the save. Within CheckBuild bad plots go before
 * new records are given, and channels are flooded after that, as each of these steps leans on the
 * one before. The walks over the map go through EachObject, which does nothing while no city is
 * shown. The last three functions start from the owned buildings, not from the map.
 */
#include "city/repair/Repairs.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Environment.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/Census.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/BazaarRules.h"
#include "city/kinds/HouseRules.h"
#include "city/kinds/WorkshopRules.h"
#include "city/tiling/Networks.h"
#include "common/ServerTime.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Coverage.h"
#include "records/saves/Roads.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace Repairs
{
namespace
{
OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
GridDataHandler& Map() { return *BuildGridManager::Instance().mQuadTree; }
// Map() dereferences mQuadTree unasked, so Site::IsShown() has to come first.
bool HasBuildings() { return Site::IsShown() && Map().builds; }

/// Each object of the map that has a row; the map may change meanwhile.
void EachObject(const std::function<void(const GridPoint&, const buildingProperty&)>& visit)
{
    if (!HasBuildings()) return;
    for (const auto& [id, point] : OrderedMap(Map().builds->mBuildDatas))
        if (const buildingProperty* row = BuildingRow(*point)) visit(*point, *row);
}

void DropBadPlots(bool isMapEmpty)
{
    // One set serves all kinds: a plot id that turns up again under another kind is a duplicate
    // too.
    std::set<int64_t> seen;
    const auto isOrphan = [](const CropData::CropInfo& plot)
    {
        if (plot.id != 0 && Owned().mCrops->contains(plot.parent_id) && buildingAsset::Instance().Find(plot.build_id))
            return false;
        Debuge::LogError(
            fmt::format("{} 运鼠相辅相成parent_id={} build_id={}", plot.id, plot.parent_id, plot.build_id));
        return true;
    };
    // On an empty map the orphan test is off, and only duplicates go. Going backwards, an erase
    // shifts only plots already checked, and the last of several equal ids stays: of 5, 7, 5 the
    // first 5 is erased.
    for (auto& [kind, plots] : Map().ChangeCrops().mCrops)
        for (auto i = std::ssize(plots) - 1; i >= 0; --i)
            if (!seen.insert(plots[i].id).second || (!isMapEmpty && isOrphan(plots[i]))) plots.erase(plots.begin() + i);
}

void GiveRecord(const GridPoint& point, const buildingProperty& row)
{
    // No trading posts: nobody knows any more which neighbour they were for.
    constexpr int32_t buildingTypes[] = {BuildingType::Building, BuildingType::Store, BuildingType::Ferry,
                                         BuildingType::Camp};
    if (std::ranges::count(buildingTypes, row.type) && !Owned().GetBuilding(point.id))
        Placement::AddSceneObjectAndData(point, Novelty::Known);
    // try_emplace leaves a known channel as it is, and only a new one asks for a save.
    if (auto& channels = RoleManager::Instance().mRacelines;
        row.type == BuildingType::Channel &&
        channels->mRacelines.try_emplace(point.id, DataRaceline::Raceline{point.id, point.buidlId}).second)
        channels.AddSaves();
    if (row.type != BuildingType::Field) return;
    // A field is whole when its plot exists and the farm lists it. The farm is dereferenced
    // unasked: DropBadPlots has removed the plots whose farm is gone, and on an empty map, where
    // it keeps them, no object comes here.
    const CropData::CropInfo* plot = Map().mDataCrop.GetCropItem(row.child_type, point.id);
    if (plot && std::ranges::count(Owned().mCrops->Get(plot->parent_id)->HaveCrops, point.id)) return;
    Map().ChangeCrops().Remove(row.child_type, point.id); // or it would be there twice
    Placement::AddSceneObjectAndData(point, Novelty::Known);
}

/// What was sown in the future keeps its length and begins now.
void CheckCropTimes()
{
    const int64_t now = ZCommonFunction::GetNetworkTime();
    for (int32_t kind = 1; DataCropGrowUp* growth = Crops::Instance().OfKind(kind); ++kind)
    {
        // All six times move by the same amount. With now at 400, a start of 1000 is 600 ahead, so
        // it becomes 400 and an end of 1600 becomes 1000. A start at or before now is left alone.
        const int64_t ahead = growth->start_time - now;
        if (ahead < 1) continue;
        for (int64_t* time :
             {&growth->start_time, &growth->time1, &growth->time2, &growth->time3, &growth->time4, &growth->end_time})
            *time -= ahead;
        BataManager::SaveNow(*growth);
    }
}

void PlaceGreatWall()
{
    constexpr struct
    {
        int64_t id;
        int32_t row;
        float x, y;
    } pieces[] = {{4623, 31029, -60.8f, 29.4f}, {4624, 31025, -62.4f, 28.6f}, {4832, 31025, -58.8f, 30.4f}};
    for (const auto& piece : pieces)
    {
        // The ids are fixed, so a second run finds the pieces and adds nothing.
        if (Map().BGet(piece.id)) continue;
        const auto point = std::make_shared<GridPoint>();
        point->id = piece.id;
        point->buidlId = piece.row;
        point->world = {piece.x, piece.y};
        BuildGridManager::Instance().Insert(point);
        SceneEditorManager::Instance().AddGridData(point);
        BataManager::isBuildSave = true;
    }
}

void LinkRoad(const GridPoint& point, bool isLogged)
{
    const WayData& roads = Map().mWayData;
    const Vector2 game = MapCommonMethod::WroldToGameVector(point.world);
    const WayData::Way* known = roads.Find(game);
    if (known && !known->isOff) return;
    if (isLogged)
        Debuge::Log(fmt::format("{}({:.1f}, {:.1f})", known ? "路的数据是断开的" : "False没有路的数据", point.world.x,
                                point.world.y));
    // A road that is off is added afresh just like an absent one. AddData must come first, since
    // the result of Find is dereferenced at once.
    Map().ChangeWays().AddData({game, point.id, point.buidlId});
    Map().ChangeWays().Find(game)->BeginSetData(false);
}
} // namespace

void TheProblemToRepair()
{
    Census::LoadHouse(true);
    CheckBuild();
    for (const taskProperty* task : taskAsset::Instance().GetLvTaskList(CityManage::Instance().mUserData.lv))
    {
        if (task->init_one != 1) continue; // it counts what the player does, and he did nothing
        Debuge::Log("刷一下任务");
        PlayerManager::Send(task->event_method);
    }
    DataEnvironmentalIndex(true);
    RegionEnvironment();
    RoleManager::Instance().mRoleInfo.AddSaves();
    BataManager::Instance().BeginImmediatelySaveData();
}

void CheckBuild()
{
    if (!HasBuildings()) return;
    DropBadPlots(Map().builds->mBuildDatas.empty());
    EachObject(GiveRecord);
    // Only channels with a record are wetted, so GiveRecord has to have run.
    FloodChannels();
    Owned().InitBuildData();
    CheckCropTimes();
    if (ZLoadSceneManager::Instance().mCurGameProgress == GP_City) PlaceGreatWall();
}

void DataEnvironmentalIndex(bool isLogged)
{
    if (!Site::IsShown()) return;
    // Emptied before the walk over the objects, so that nothing of a building since removed stays
    // behind. If the map has no builds, it stays empty.
    Map().ChangeEnvironment() = {};
    EachObject(
        [&](const GridPoint& point, const buildingProperty& row)
        {
            if (row.type == BuildingType::Road) LinkRoad(point, isLogged);
            Environment::SetIndex(point, row);
        });
    RoleManager::Instance().mDataEnvironmentalIndex.AddSaves();
}

void RegionEnvironment()
{
    if (!HasBuildings()) return;
    EachObject(Environment::SetBeauty);
    BataManager::SaveNow(*RoleManager::Instance().mDataRegionEnvironment);
}

bool FloodChannels()
{
    auto& channels = RoleManager::Instance().mRacelines;
    bool wasDry = false;
    if (channels->mRacelines.empty()) return false;
    EachObject(
        [&](const GridPoint& point, const buildingProperty& row)
        {
            // A channel beside two wheels is wetted for the first; for the second IsWet holds it
            // back.
            if (!row.Is(BuildingKind::WaterWheel)) return;
            for (const GridPointPtr& channel : SceneEditorManager::Instance().FindWantPeripheryObjcetData(
                     point.buidlId, point.world, TileUseState::Raceline))
                if (channels->mRacelines.contains(channel->id) && !Channels::IsWet(channel->id))
                {
                    Channels::SetData(channel->id);
                    wasDry = true;
                }
        });
    if (wasDry) channels.AddSaves();
    return wasDry;
}

void UpdateSafetyMeasure()
{
    for (const auto& [id, building] : Owned().mAllBuilding())
        if (building->build_id == 6074 || building->build_id == 6072 || building->build_id == 6017)
            Coverage::OfCity().SetData(id, building->build_id, true);
}

void CheckBazaars()
{
    Owned().mStores->Each(
        [](const DataHaveBuildingInfo::Store& store)
        {
            const auto bazaar = Owned().mBazaars->Get(store.bazaarId);
            // A bazaar keeps its stores in one list per kind. A store counts as forgotten when no
            // list has its id, and it stays unbound if its bazaarId finds no bazaar.
            const auto lists = [&](const auto& kind) { return std::ranges::count(kind.second, store.id) > 0; };
            if (bazaar && std::ranges::none_of(bazaar->Stores, lists))
                BazaarRules(*bazaar).AddStare(store.build_id, store.id);
        });
    // Runs once the stores are bound, so that each bazaar works from full lists.
    Owned().mBazaars->Each([](DataHaveBuildingInfo::Bazaar& bazaar) { BazaarRules(bazaar).SetBuildingData(); });
    Census::CatchUp();
}

void UpdateSoldierData(int32_t sId)
{
    constexpr int32_t firstSoldier = 20001, lastSoldier = 20006, firstCamp = 22001;
    // Soldiers and camps are numbered in step: 20003 gives row 22001 + 20003 - 20001 = 22003. The
    // range is checked below, before the row is used.
    const buildingProperty* row = buildingAsset::Instance().Find(firstCamp + sId - firstSoldier);
    if (sId < firstSoldier || sId > lastSoldier || !row) return;
    // A camp with 8 soldiers recruits -8, which leaves it none; empty camps are passed over.
    for (const auto& building : Owned().GetBuildingList(row->type, row->child_type))
        if (auto* camp = dynamic_cast<DataHaveBuildingInfo::Camp*>(building.get()); camp && camp->currSoldierNum > 0)
            CampRules(*camp).RecruitSoldier(-camp->currSoldierNum);
}
} // namespace Repairs
