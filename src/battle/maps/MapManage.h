#pragma once

#include "common/map/Orientation.h"
#include "engine/Geometry.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

// A new battlefield is a row in Map_Data.csv, a new tile map one in DB_MAPDB.csv; both have their plans in
// content/fields/.

/// The square cells of tile maps and battlefields. Cell (0, 0) is the north-west corner; x grows to the east, y to the
/// south. Orientations go clockwise from north, 0 to 7; angles go against the clock from north, in degrees.
namespace MapManage
{
inline constexpr float sizex = 0.6f, sizey = 0.6f; // of a cell, in world units

/// The step of each orientation, in cells.
inline constexpr std::array<Vector2, 8> allDirections = {
    {{0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}}};
/// Where a figure of each orientation looks, in the world. The diagonals are 3:2, as figures are drawn.
inline constexpr std::array<Vector2, 8> normalizeds = {{{0, 1},
                                                        {0.8320524f, 0.5546972f},
                                                        {1, 0},
                                                        {0.8320524f, -0.5546972f},
                                                        {0, -1},
                                                        {-0.8320524f, -0.5546972f},
                                                        {-1, 0},
                                                        {-0.8320524f, 0.5546972f}}};

// ---- Steering by hand: the joystick, or a button that is held
extern int32_t globalOrientation;
extern bool isMove; // running, not walking
extern bool isHandMove;
inline void SetGlobalOrientation(int32_t orien) { globalOrientation = orien; }
inline void SetGlobalIsMove(bool move) { isMove = move; }
inline void SetGlobalIsHand(bool isHand) { isHandMove = isHand; }

// ---- Cells and points
/// The cell of a point. What lies west or north of the map falls in its first column or row.
inline Vector2 ToTilePosition(Vector2 point)
{
    return {std::trunc(std::max(point.x, 0.0f) / sizex),
            std::trunc(std::abs((std::min(point.y, sizey) - sizey) / sizey))};
}
inline Vector2 WorldToCell(Vector2 world) { return ToTilePosition(world); }
/// The middle of a cell.
inline Vector2 GetMapTilePosition(float x, float y) { return {sizex * x + sizex / 2, sizey / 2 - sizey * y}; }
inline Vector2 CellToWorld(Vector2 cell) { return GetMapTilePosition(cell.x, cell.y); }
inline Vector2 CellToWorld(int32_t x, int32_t y) { return CellToWorld({static_cast<float>(x), static_cast<float>(y)}); }
inline Vector2 GetMapTileToWorld(const Vector3& cell) { return CellToWorld(cell.Flat()); }
/// The middle of the point's cell.
inline Vector2 GetMovePosition(Vector2 point) { return CellToWorld(ToTilePosition(point)); }
/// The middle of a picture of w by h pixels that stands on the cell.
Vector2 GetSpritePosition(float x, float y, float w, float h);

// ---- Distances
/// In steps, diagonal ones included.
inline int32_t DistanceUseCell(Vector2 a, Vector2 b)
{
    return static_cast<int32_t>(std::max(std::abs(std::nearbyint(b.x - a.x)), std::abs(std::nearbyint(b.y - a.y))));
}
/// The same between two points of the world.
inline int32_t Distance(Vector2 own, Vector2 target)
{
    return DistanceUseCell(ToTilePosition(own), ToTilePosition(target));
}
/// Of one step, in world units.
float GetOrientationDistance(int32_t orien);
inline float GetDiagonalLength(float x, float y) { return std::sqrt(x * x + y * y); }
inline float CalculateDiagonalLength(float side) { return GetDiagonalLength(side, side); }

// ---- Orientations and angles
/// Of a step whose y grows to the north; 0 for what is no step.
int32_t GetOrientation(int32_t x, int32_t y);
int32_t GetOrientation(float angle);
/// 0 to 15, clockwise from north.
int32_t Get16Orientation(float angle);
inline int32_t GetOrientationNegativeDirection(int32_t orien) { return orien < 4 ? orien + 4 : orien - 4; }
/// From the second point to the first.
float GetTwoPointAngle(Vector2 endPos, Vector2 startPos);
inline int32_t GetUnitPointOri(Vector2 start, Vector2 end) { return GetOrientation(GetTwoPointAngle(end, start)); }
inline int32_t TwoPointDir(Vector2 own, Vector2 target) { return GetUnitPointOri(own, target); }
/// Whether the target lies where a figure can look: its diagonals are 3:2.
bool IsTwoPointLineDir(Vector2 own, Vector2 target);
/// Whether the cells of two points share a row, a column or a diagonal.
bool IsOnCellLine(Vector2 own, Vector2 target);
/// Against the clock from east.
float GetDeltaPointAngle(Vector2 movingDirection);
/// From the middle of the screen to the pointer.
int32_t GetCurMouseOrientation();
/// Whether it is another one than that.
inline bool IsPlayerCurOrientation(int32_t orientation) { return orientation != GetCurMouseOrientation(); }

// ---- Along an orientation. All give cells, but for GetDirDictPosition.
Vector2 GetGridDirDictCell(Vector2 cell, int32_t orien, int32_t count);
inline Vector2 GetGridDirDictPosition(Vector2 world, int32_t orien, int32_t count)
{
    return GetGridDirDictCell(ToTilePosition(world), orien, count);
}
inline Vector2 GetUnitFrontTilePosition(Vector2 world, int32_t dir, int32_t count)
{
    return GetGridDirDictPosition(world, dir, count);
}
inline Vector2 GetDirDictPosition(Vector2 world, int32_t orien, int32_t count)
{
    return CellToWorld(GetGridDirDictPosition(world, orien, count));
}
/// The nearest first, without the point's own.
std::vector<Vector2> GetOrientationCells(Vector2 world, int32_t orien, int32_t count);
/// The same up to the first obstacle.
std::vector<Vector2> GetObsOrientationCells(Vector2 world, int32_t orien, int32_t count);
/// Appends the cell `dis` steps away in each orientation.
void LineDirPointList(Vector2 target, int32_t dis, std::vector<Vector2>& linePionts);

// ---- Cells around
/// The ring at that distance, clockwise; it ends with its north-west corner.
std::vector<Vector2> GetWorldToBorderCellPoints(Vector2 cell, int32_t d);
/// One of its sides: 0 west, 1 south, 2 east, 3 north.
std::vector<Vector2> GetWorldToBorderCellPoints(Vector2 cell, int32_t d, int32_t index);
inline std::vector<Vector2> GetBorderCellPoints(Vector2 target, int32_t d)
{
    return GetWorldToBorderCellPoints(ToTilePosition(target), d);
}
/// The whole square around a point's cell, column by column; none for a distance of 0.
std::vector<Vector2> GetAllCellPoints(Vector2 target, float d);
} // namespace MapManage
