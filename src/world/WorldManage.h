#pragma once

#include "engine/Geometry.h"
#include "framework/managers/ZBaseController.h"

#include <map>

/// What stands on a cell of the world map.
struct WorldCellData
{
    bool isCity = false; // taken by something that isn't a player's city
    int64_t cityUid = 0; // whose city; 0: none
    int64_t templeId = 0;
};

/// The world map, for as long as its scene stands. Its cells are diamonds in rows that go down from the world's origin;
/// odd rows are shifted half a cell to the right.
class WorldManage final : public ZBaseController<WorldManage>
{
public:
    static constexpr int32_t columns = 4001, rows = 2001;
    static constexpr float mapx = 0.74f, mapy = 0.405f; // half a cell, in world units

    /// The cell's centre.
    static Vector2 GetMapTileToWorld(Vector2Int cell);
    /// The cell that holds the point. It may lie off the map.
    static Vector2Int GetMapWorldToTile(Vector2 point);

    /// None off the map.
    WorldCellData* GetCellData(int32_t x, int32_t y);
    std::map<std::pair<int32_t, int32_t>, WorldCellData> cells; // those that were asked for; the others are empty

    void End() override;
};
