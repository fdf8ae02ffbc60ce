/*
 * Holds one store for each of the player's cities in `cities` and points `mQuadTree` at the one on
 * show, which may also be a store outside that list. CityMap makes a city's store on first request
 * and fills it in a fixed order: the map, the starter files if needed, then the objects and the
 * layers. A change to the shown map sets BataManager::isBuildSave and waits for a later save,
 * while one to another map is written at once.
 */
#include "city/grid/BuildGridManager.h"

#include "city/grid/GridDataHandler.h"
#include "common/map/MapCommonMethod.h"
#include "engine/files/Files.h"
#include "engine/files/Together.h"
#include "engine/Platform.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Roads.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

COMPONENT(GridManager)

namespace
{
/// Gives a player without a city the one to begin with.
void CopyStarterMap(const GridDataHandler& city)
{
    const std::filesystem::path builds = city.PlayerFile("BuildsFile");
    if (Files::Read(builds) == "") Files::SetAside(builds, "the map is empty, though no city is without its rivers");
    // BuildsFile alone decides whether there is a city already. It is also the last one copied
    // below.
    if (!Files::IsMissing(builds)) return;
    Log::Info("第一次游戏=isStartGame");
    const auto copy = [](const std::string& name, const std::filesystem::path& to)
    {
        const auto bytes = GridDataHandler::ReadPackaged(name);
        if (!bytes) return false;
        Save_File::fetched.erase(to);
        Files::WriteLater(to, *bytes);
        Log::Info("文件复制成功: " + to.string());
        return true;
    };
    const Files::Together together(Platform::Get().writableFolder); // whoever has its buildings has it all
    RoleManager& role = RoleManager::Instance();
    const int64_t last = role.mBuildIdId->id; // who has lost his map still has the buildings' records
    if (copy("DataBuildId", role.mBuildIdId->GetLocalPath()))
    {
        role.mBuildIdId.Clear();
        // The counter must not fall back, or ids of recorded buildings would be given out again:
        // with 350 before and 200 in the packaged file it stays at 350.
        role.mBuildIdId->id = std::max<int64_t>(role.mBuildIdId->id, last);
        BataManager::SaveNow(*role.mBuildIdId);
    }
    if (copy("DataHillWall", role.mDataHillWall->GetLocalPath()))
    {
        role.mDataHillWall.Clear();
        role.mDataHillWall->uid = CityManage::Instance().mUserData.uid;
        BataManager::SaveNow(*role.mDataHillWall);
    }
    for (const std::string name : {"EnvironmentalFile", "WayFile", "BuildsFile"})
        copy("City/" + name + ".map", city.PlayerFile(name));
}
} // namespace

void BuildGridManager::InitData()
{
    const ZLoadSceneManager& scenes = ZLoadSceneManager::Instance();
    if (scenes.IsInCity())
        mQuadTree = CityMap(CityManage::oldBarracksId);
    else
    {
        // This store is not entered in `cities`, so the next visit builds a new one.
        mQuadTree = std::make_shared<GridDataHandler>(ZLoadSceneManager::GetSceneName(scenes.mCurGameProgress));
        mQuadTree->GetMapAllData();
    }

    BataManager::Instance().SaveBuilds = [] { Instance().Save(); };
    BataManager::Instance().SaveMapData = [] { Instance().SaveLayers(); };
}

std::shared_ptr<GridDataHandler> BuildGridManager::CityMap(int64_t barracksId)
{
    // This comes before the reference is taken, as `map` points into `cities`, which Clear
    // empties.
    CheckPlayer();
    auto& map = cities[barracksId];
    if (map) return map;
    map = std::make_shared<GridDataHandler>(ZLoadSceneManager::GetSceneName(barracksId ? GP_Barracks : GP_City),
                                            barracksId);
    map->GetMapAllData();
    // The starter files have to be in place before GetBuildDatas and ReadLayers. Only the main
    // city, 0, gets them.
    if (barracksId == 0) CopyStarterMap(*map);
    map->GetBuildDatas();
    map->ReadLayers();
    return map;
}

std::shared_ptr<GridDataHandler> BuildGridManager::MapOf(Land land)
{
    if (ShownLand() == land) return mQuadTree;
    return land.isunion ? nullptr : CityMap(land.barracksId);
}

std::vector<std::shared_ptr<GridDataHandler>> BuildGridManager::FieldMaps()
{
    if (ShownLand() && ShownLand()->isunion) return {mQuadTree};
    // The main city takes part even without buildings. Buildings in barracks 3, 3 and 5 give the
    // maps of 0, 3 and 5, each once.
    std::set<int64_t> built{0};
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (!building->isunion) built.insert(building->barracksId);
    std::vector<std::shared_ptr<GridDataHandler>> maps;
    for (const int64_t barracks : built) maps.push_back(MapOf({barracks}));
    return maps;
}

void BuildGridManager::Changed(GridDataHandler& map) const
{
    if (&map == mQuadTree.get())
    {
        BataManager::isBuildSave = true;
        return;
    }
    // Save writes the objects of the shown map only, so those of another one would be lost if they
    // waited for it.
    map.SaveData();
}

void BuildGridManager::SaveLayers() const
{
    if (mQuadTree) mQuadTree->SaveFile();
    // The shown map may be missing from `cities`, so it is written first and skipped here.
    for (const auto& [barracks, map] : cities)
        if (map != mQuadTree) map->SaveFile();
}

/// Another player's files, or those of an archive, take the place of what the stores hold.
void BuildGridManager::Clear()
{
    if (!Save_File::IsQuit())
    {
        // The flag is taken back along with the question, so that the next player's map does not
        // start with a change that is not its own.
        if (mQuadTree && std::exchange(BataManager::isBuildSave, false)) mQuadTree->SaveData();
        SaveLayers();
    }
    mQuadTree = nullptr;
    cities.clear();
}

std::optional<Land> BuildGridManager::ShownLand()
{
    const auto& map = Instance().mQuadTree;
    return map ? map->land : std::nullopt;
}

GridPointPtr BuildGridManager::GetShown(int64_t id) const { return mQuadTree ? mQuadTree->BGet(id) : nullptr; }

void BuildGridManager::Insert(const GridPointPtr& point)
{
    if (!mQuadTree) throw std::logic_error("no map is loaded");
    mQuadTree->BInsert(point);
    BataManager::isBuildSave = true;
}

void BuildGridManager::Remeove(int64_t id)
{
    if (!mQuadTree) return;
    mQuadTree->BRemeove(id);
    BataManager::isBuildSave = true;
}

int64_t BuildGridManager::NextId() const
{
    // After 2,100,000,000, or from a negative value, counting goes on at 200,001. An id that is on
    // the shown map is passed over: with 41 stored and 42 standing there, the answer is 43. The
    // reference moves the player's record itself, so each call uses up an id.
    constexpr int64_t last = 2'100'000'000, again = 200'001;
    int64_t& id = RoleManager::Instance().mBuildIdId->id;
    do id = id >= last || id < 0 ? again : id + 1;
    while (GetShown(id));
    return id;
}

void BuildGridManager::Save()
{
    if (!mQuadTree || ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm) return;
    mQuadTree->SaveData();
    BataManager::SaveNow(*RoleManager::Instance().mBuildIdId);
}

void GridManager::Init() { MapCommonMethod::InitMapBound(row, column); }
