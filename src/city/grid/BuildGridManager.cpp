#include "city/grid/BuildGridManager.h"

#include "city/grid/GridDataHandler.h"
#include "common/map/MapCommonMethod.h"
#include "engine/files/Files.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Roads.h"
#include "save/CosManager.h"
#include "save/RoleManager.h"

COMPONENT(GridManager)

namespace
{
/// Gives a player without a city the one to begin with. Its buildings come last: whoever has them has it all.
void CopyStarterMap(const GridDataHandler& city)
{
    if (!Files::IsMissing(city.PlayerFile("BuildsFile"))) return;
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
    RoleManager& role = RoleManager::Instance();
    if (copy("DataBuildId", role.mBuildIdId->GetLocalPath())) role.mBuildIdId.Clear();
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
    CheckPlayer();
    const GameProgress scene = ZLoadSceneManager::Instance().mCurGameProgress;
    if (scene == GP_City && mCityQuadTree)
    {
        mQuadTree = mCityQuadTree;
        return;
    }
    mQuadTree = std::make_shared<GridDataHandler>(ZLoadSceneManager::GetSceneName(scene));
    mQuadTree->GetMapAllData();
    if (scene == GP_City)
    {
        mCityQuadTree = mQuadTree;
        CopyStarterMap(*mQuadTree);
    }

    BataManager::Instance().SaveBuilds = [] { Instance().Save(); };
    BataManager::Instance().SaveMapData = []
    {
        if (const auto& store = Instance().mQuadTree) store->SaveFile();
    };
}

/// Another player's files, or those of an archive, take the place of what the stores hold.
void BuildGridManager::Clear()
{
    if (mQuadTree && !CosManager::isquit)
    {
        if (std::exchange(BataManager::isBuildSave, false)) mQuadTree->SaveData();
        mQuadTree->SaveFile();
    }
    mQuadTree = mCityQuadTree = nullptr;
}

std::optional<Land> BuildGridManager::ShownLand()
{
    const auto& map = Instance().mQuadTree;
    return map ? map->land : std::nullopt;
}

GridPointPtr BuildGridManager::Get(int64_t id) const { return mQuadTree ? mQuadTree->BGet(id) : nullptr; }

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
    constexpr int64_t last = 2'100'000'000, again = 200'001;
    int64_t& id = RoleManager::Instance().mBuildIdId->id;
    do id = id >= last || id < 0 ? again : id + 1;
    while (Get(id));
    return id;
}

void BuildGridManager::Save()
{
    if (!mQuadTree || ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm) return;
    mQuadTree->SaveData();
    BataManager::SaveNow(*RoleManager::Instance().mBuildIdId);
}

void GridManager::Init() { MapCommonMethod::InitMapBound(row, column); }
