/*
 * Reads the world map's land in the background, marks the cells that sites take, and answers what
 * lies at a cell or under a point. The land is kept outside the class and outlives the scene,
 * while the marks belong to the manager. Entering the scene starts ReadData, which asks for the
 * map's items once the land is read and the scene stands.
 */
#include "world/WorldManage.h"

#include "common/Values.h"
#include "config/tables/WorldTables.h"
#include "engine/Background.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/scene/SceneObject.h"
#include "framework/Debuge.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "world/MarchType.h"
#include "world/scene/WorldTiles.h"
#include "world/WorldObjects.h"

#include <algorithm>
#include <cmath>

COMPONENT(WorldManage)

namespace
{
std::shared_ptr<const WorldGrid> worldMapCells; // none until all of it has been read
std::filesystem::path worldMapSource;           // the file that it was read from

/// A downloaded one counts before the one that came with the game.
std::filesystem::path WorldMapFile()
{
    constexpr const char* name = "MapData/Map/world.map";
    const std::filesystem::path downloaded = Files::Under(SceneManager::ZAssetbundlePath(), name);
    return Files::IsMissing(downloaded) ? Files::Under(Platform::Get().packagedFolder, name) : downloaded;
}

/// On the pool.
std::shared_ptr<WorldGrid> ReadLand(const std::filesystem::path& file)
{
    Debuge::LogError("后台读取地图的时间");
    auto land = std::make_shared<WorldGrid>(WorldGrid::Read(file, WorldCells::columns, WorldCells::rows));
    Debuge::LogError("后台读取地图完成");
    return land;
}
} // namespace

Vector2Int WorldManage::GetMapWorldToTile(Vector2 point)
{
    // Lines through the cells' centres cut the map into boxes. Each has a centre in two opposite corners.
    constexpr float farOut = 1e6f; // cells; whoever types a place may mean one beyond every number
    // Clamped before the cast, because turning a float that doesn't fit into an int32_t is
    // undefined. The map extends right and downwards, so y is 0 or negative.
    const auto column = static_cast<int32_t>(std::clamp(point.x / mapx, 0.0f, farOut));
    const auto line = static_cast<int32_t>(std::clamp(point.y / mapy, -farOut, 0.0f));
    const float left = mapx * static_cast<float>(column), top = mapy * static_cast<float>(line), bottom = top - mapy;
    const bool rises = (column & 1) == (line & 1);
    const Vector2 a{left, rises ? bottom : top}, b{left + mapx, rises ? top : bottom};

    // Tests the diamond around b; a point outside it is given to a.
    const bool isInB = ZCommonFunction::IsPointInPolygon(
        point, {{b.x, b.y + mapy}, {b.x + mapx, b.y}, {b.x, b.y - mapy}, {b.x - mapx, b.y}});
    const Vector2 centre = isInB ? b : a;
    // Every other row is shifted by half a cell, and the 0.1 makes those halves round down: a
    // centre at 3 * mapx gives 1.5 - 0.1 = 1.4, column 1, and one at 2 * mapx gives 0.9, also
    // column 1.
    return {static_cast<int32_t>(std::lround(centre.x / (2 * mapx) - 0.1f)),
            static_cast<int32_t>(std::lround(-centre.y / mapy)) - 1};
}

std::vector<int32_t> WorldManage::GetNationAreaIds(int32_t nationId)
{
    std::vector<int32_t> ids;
    for (const City_MapsProperty& region : City_MapsAsset::Instance().ProList)
        if (region.nation == nationId) ids.push_back(region.ID32());
    return ids;
}

std::optional<WorldCellData> WorldManage::GetCellData(int32_t x, int32_t y) const
{
    // The flag is tested first, as worldMapCells may still be null before the first reading ends.
    const WorldLand* land = isreadmapfile ? worldMapCells->Find({x, y}) : nullptr;
    if (!land) return std::nullopt;
    const auto found = marks.find({x, y});
    return WorldCellData{found == marks.end() ? WorldCellMarks{} : found->second, *land};
}

WorldCellMarks* WorldManage::Marks(int32_t x, int32_t y)
{
    // Asking creates an empty entry for a cell that had none, unlike GetCellData, which just
    // looks.
    return x >= 0 && x < columns && y >= 0 && y < rows ? &marks[{x, y}] : nullptr;
}

// ReadData waits for this flag, which Journeys sets once the world scene is reached.
void WorldManage::Init() { CityManage::isInitSceneFinish = false; }

Routine WorldManage::ReadData()
{
    Debuge::LogError("开始读==世界地图文件");
    // A later visit with the same file skips the reading; a newly downloaded map has another path
    // and is read.
    if (const std::filesystem::path file = WorldMapFile(); file != worldMapSource)
    {
        Debuge::LogError("读取地图的时间..");
        Background reading([file] { return ReadLand(file); });
        worldMapCells = co_await reading;
        // Noted after the reading, so one that was broken off is started again next time.
        worldMapSource = file;
        Debuge::LogError("读取地图完成.....");
        Debuge::LogError("读取地图的时间读取世界地图文件完成" + std::to_string(columns * rows));
    }
    ReadCityToMap();
    // Set after the sites are marked, so GetCellData never shows land without them.
    isreadmapfile = true;
    while (!CityManage::isInitSceneFinish) co_await NextFrame();
    // Journeys makes the same call on arrival, which may come before the land is read; this one
    // follows both.
    WorldObjects::SendInformWorldItems();
}

void WorldManage::ReadCityToMap()
{
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
    {
        if (site.type > kMiracleTower) continue;
        // The picture belongs to one cell, but the whole area is marked as taken. Cells off the
        // map are passed over.
        if (WorldCellMarks* anchor = Marks(site.x, site.y)) anchor->cityIcon = site.ID32();
        for (const Vector2Int cell : WorldCells::GetAreaList({site.x, site.y}, site.size_x, site.size_y))
            if (WorldCellMarks* taken = Marks(cell.x, cell.y)) taken->isCity = true;
    }
}

Vector3 WorldManage::UIToWorldMapDistance(Vector2 pixel)
{
    return {pixel, Camera::Main() ? std::abs(Camera::Main()->Object().WorldPosition().z) : 0};
}

TexturePtr WorldManage::Snapshot(Vector2 centre, Vector2Int pixels) const
{
    if (!LangCamera) return nullptr;
    Camera& camera = *LangCamera->Get<Camera>();
    camera.targetTexture = std::make_shared<Texture>(pixels.x, pixels.y);
    LangCamera->SetWorldPosition({centre, -1000});
    // The tiles are laid for this camera's view before it renders.
    if (WorldTiles* land = WorldTiles::FindInstance()) land->UpdateMap(camera.View());
    camera.Render();
    // Hands the picture over and leaves the camera without a target, so a later rendering can't
    // draw over it.
    return std::exchange(camera.targetTexture, nullptr);
}

void WorldManage::End()
{
    WorldObjects::RemoveMapCity();
    WorldObjects::RemoveMapTemple();
}
