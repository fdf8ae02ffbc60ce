#pragma once

#include "engine/Geometry.h"

#include <vector>

/// The city map's cells are diamonds, twice as wide as high. A place is told in one of three ways:
///
/// - *world*: units of the scene. The map is a rectangle around the origin.
/// - *cell* (i, j): cell (0, 0) has its lower corner in the origin; the next in i lies to the upper right, the next in
/// j
///   to the upper left.
/// - *game vector*: whole half cells from the map's lower left corner, the key of layers and files. The centres of
/// cells
///   are those whose x and y are both even or both odd.
class MapCommonMethod
{
public:
    static inline float width = 0.8f, height = 0.4f; // of a cell, in world units
    static inline int32_t row = 0, column = 0;       // cells along x and along y; their sum is even
    static inline float minX = 0, maxX = 0, minY = 0, maxY = 0;

    static void InitMapBound(int32_t rows, int32_t columns);
    /// Its edges belong to it.
    static bool IsInMap(Vector2 at) { return at.x >= minX && at.x <= maxX && at.y >= minY && at.y <= maxY; }

    static Vector2Int WroldToCell(Vector2 world);
    /// The cell's centre.
    static Vector2 CellToWrold(Vector2Int cell);
    /// The centre of the cell that holds the point.
    static Vector2 WorldToOwnPos(Vector2 world) { return CellToWrold(WroldToCell(world)); }
    /// The same for a pixel of the main camera.
    static Vector2 ScreenToOwnPos(Vector2 pixel);

    static Vector2 GameVectorToWrold(Vector2 game);
    /// Of the cell that holds the point.
    static Vector2 WroldToGameVector(Vector2 world) { return WorldToGamePosition(WorldToOwnPos(world)); }
    /// The nearest one, which may be a corner between cells.
    static Vector2 WorldToGamePosition(Vector2 world);
    /// Whether it is the centre of a cell.
    static bool GamePosiontIsCanUse(Vector2 game) { return std::fmod(game.x, 2.0f) == std::fmod(game.y, 2.0f); }

    // ---- A block of x by y cells around one. Of an even number, that one lies just past the middle.
    static std::vector<Vector2Int> NeedCells(int32_t x, int32_t y, Vector2Int cell);
    /// Their centres.
    static std::vector<Vector2> NeedCellList(int32_t x, int32_t y, Vector2Int cell);
    static std::vector<Vector2> GetCells(int32_t x, int32_t y, Vector2 world);
    static bool IsInCellList(int32_t x, int32_t y, Vector2Int cell, Vector2Int needcell);

    // ---- Directions
    /// 0 is up, and so on with the clock to 7.
    static int32_t GetUnitPointOri(Vector2 start, Vector2 end) { return GetOrientation(GetTwoPointAngle(end, start)); }
    static int32_t GetOrientation(float angle);
    /// Degrees from up, against the clock.
    static float GetTwoPointAngle(Vector2 endPos, Vector2 startPos);
};
