#pragma once

#include "engine/drawing/Texture.h"
#include "framework/managers/ZBaseController.h"
#include "protocol/WorldMiracle.h"
#include "world/grid/WorldGrid.h"

#include <map>
#include <optional>

// Something new on the world map has its picture in scene/WorldSites and its label in scene/MapCanvases; what a tap
// opens is said in scene/SceneController.cpp, and its window stands in windows/world/. Who walks there has a record in
// roles/UnitManage and a Role in roles/ZRInput. The server shows it by a rule for `Surveyed`; a new kind of march has
// rules for `SettingOut` and `Arrived` (server/rules/world/Map.h). The land itself is made by content/chart.

/// What stands on a cell of the world map.
struct WorldCellMarks
{
    int32_t cityIcon = 0; // the site whose picture stands here, by its row
    bool isCity = false;  // taken by something that isn't a player's city
    int64_t cityUid = 0;  // whose city; 0: none
    int64_t templeId = 0;
};

struct WorldCellData : WorldCellMarks
{
    WorldLand land{};
};

/// The world map, for as long as its scene stands. Its land is read once and stays; WorldTiles and WorldSites show it.
class WorldManage final : public ZBaseController<WorldManage>
{
public:
    static constexpr int32_t columns = WorldCells::columns, rows = WorldCells::rows;
    static constexpr float mapx = WorldCells::mapx, mapy = WorldCells::mapy;

    /// The cell's centre.
    static Vector2 GetMapTileToWorld(Vector2Int cell) { return WorldCells::CentreOf(cell); }
    static Vector2 CellToWorld(int32_t x, int32_t y) { return GetMapTileToWorld({x, y}); }
    /// The cell that holds the point. It may lie off the map.
    static Vector2Int GetMapWorldToTile(Vector2 point);
    /// The pixel, and as z how far the camera is from the map, which is flat.
    static Vector3 UIToWorldMapDistance(Vector2 pixel);
    /// The rows of a nation's regions.
    static std::vector<int32_t> GetNationAreaIds(int32_t nationId);

    /// None off the map, and until it has been read.
    std::optional<WorldCellData> GetCellData(int32_t x, int32_t y) const;
    /// To change them; none off the map.
    WorldCellMarks* Marks(int32_t x, int32_t y);
    std::map<std::pair<int32_t, int32_t>, WorldCellMarks> marks; // of the cells that have had any

    /// A picture of the map around a point; none without the second camera.
    TexturePtr Snapshot(Vector2 centre, Vector2Int pixels) const;

    bool isreadmapfile = false; // the land is there, with its sites
    ZModel::WorldMiracle mWorldMiracle;

    Handle<SceneObject> LangCamera;
    MEMBERS(LangCamera)

    void Init() override;
    void OnStart() override { StartRoutine(ReadData()); }
    void End() override;

private:
    Routine ReadData();
    void ReadCityToMap();
};
