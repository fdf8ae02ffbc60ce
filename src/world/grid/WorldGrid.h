#pragma once

#include "engine/Geometry.h"

#include <array>
#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

/// What never changes of a cell of the world map, byte for byte as its file has it.
struct [[gnu::packed]] WorldLand
{
    uint8_t mapId = 0;       // its region; 0: sea, 255: land of none
    uint8_t icon = 0;        // 1 to 9 sea, 10 to 18 land, 19 to 65 coast, then mountains; 0: nothing is drawn
    uint16_t objectIcon = 0; // what stands on the ground
    uint8_t unit = 0;        // a wild unit's mark

    bool IsWater() const { return icon >= 1 && icon <= 9; }
    /// By which it is named and described.
    int32_t Kind() const { return objectIcon != 0 ? objectIcon : icon; }
};

/// The land of the world, column after column.
class WorldGrid
{
public:
    WorldGrid(int32_t columns, int32_t rows) : columns(columns), rows(rows), cells(static_cast<size_t>(columns) * rows)
    {
    }
    /// Throws when the file is missing or too short. For any thread.
    static WorldGrid Read(const std::filesystem::path& file, int32_t columns, int32_t rows);
    std::string_view Bytes() const;

    /// None off the map.
    const WorldLand* Find(Vector2Int cell) const
    {
        if (cell.x < 0 || cell.x >= columns || cell.y < 0 || cell.y >= rows) return nullptr;
        return &cells[static_cast<size_t>(cell.x) * rows + cell.y];
    }
    WorldLand* Find(Vector2Int cell) { return const_cast<WorldLand*>(static_cast<const WorldGrid*>(this)->Find(cell)); }

    const int32_t columns, rows;

private:
    std::vector<WorldLand> cells;
};

/// Cells are diamonds in rows that go down from the world's origin; odd rows are shifted half a cell to the right.
namespace WorldCells
{
inline constexpr int32_t columns = 4001, rows = 2001;
inline constexpr float mapx = 0.74f, mapy = 0.405f; // half a cell, in world units

/// The steps to a cell's neighbours: up-left, up, up-right, and on with the clock.
inline const std::array<Vector2Int, 8>& Get8Cells(int32_t y)
{
    static constexpr std::array<Vector2Int, 8> even{
        {{-1, -1}, {0, -2}, {0, -1}, {1, 0}, {0, 1}, {0, 2}, {-1, 1}, {-1, 0}}};
    static constexpr std::array<Vector2Int, 8> odd{
        {{0, -1}, {0, -2}, {1, -1}, {1, 0}, {1, 1}, {0, 2}, {0, 1}, {-1, 0}}};
    return y & 1 ? odd : even;
}
/// Those on the map.
std::vector<Vector2Int> Get8NeighborPoint(Vector2Int cell);

// ---- Blocks reach `size_x` cells down to the left of their top and `size_y` down to the right, also off the map.
std::vector<Vector2Int> GetAreaList(Vector2Int top, int32_t size_x, int32_t size_y);
std::vector<Vector2Int> GetAraeRangeGrids(Vector2Int top, int32_t size_x, int32_t size_y); ///< its outline
std::vector<Vector2Int> GetAllAraeRangeGrids(Vector2Int centre, int32_t layer);
std::vector<Vector2Int> GetAraeRangeGrids(Vector2Int centre, int32_t layer); ///< its outline

/// To the next cell in an orientation: 0 is up, and they go on with the clock.
float GetOrientationDistance(int32_t orien);

/// The cell's centre.
inline Vector2 CentreOf(Vector2Int cell)
{
    return {static_cast<float>(cell.x) * (2 * mapx) + (cell.y & 1 ? mapx : 0),
            -(static_cast<float>(cell.y) * mapy + mapy)};
}

/// The point of the line through `a` and `b` that is nearest to `point`.
Vector2 GetLinePos(Vector2 a, Vector2 b, Vector2 point);

/// Centres of the cells on a walk that keeps close to the straight line; the last is the target, if it is reached. At
/// most `count` of them, when that is above 0.
std::vector<Vector2> FindPathPoints(Vector2Int from, Vector2 target, int32_t count = 0);
} // namespace WorldCells
