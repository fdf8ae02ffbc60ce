#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <cstdint>
#include <vector>

/// The neighbours of a cell of the city map, as seen on the screen.
enum class TileNeighbour : int32_t
{
    Centre = 1,
    Top,
    Down,
    Left,
    Rigth,
    LeftTop,
    RigthTop,
    LeftDown,
    RigthDown,
};

/// Small sums that features share: movement, angles, curves, chances, bags. Angles are degrees.
namespace ZCommonFunction
{
// ---- Towards a goal, never past it. `speed` is for a second; a frame counts for `maxTimeDp` seconds at the most.
float GetLarpF(float current, float next, float speed);
Vector3 GetLarpVector(const Vector3& current, const Vector3& next, float speed, float maxTimeDp);
Vector3 GetLarpVectorTimes(const Vector3& current, const Vector3& next, float step); ///< `step` at once

/// From one direction to another on the screen; clockwise is positive.
float Get2DAngle(const Vector3& from, const Vector3& to);
/// How far something that points up is turned to point there.
float Get2DEuler(const Vector3& direction);
/// The turn between two directions, at t from 0 to 1.
float Lerp2DQuaternion(const Vector3& from, const Vector3& to, float t);

// ---- Places
inline Vector3 RelativeExcept(const Vector3& a, const Vector3& b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }
inline Vector3 RelativeCross(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
/// The world's point under a pixel, where a collider of the ground (layers 3 and 4) lies; zero elsewhere.
Vector3 GetRayTerrainPoint(Vector2 pixel);
Vector2Int WorldPosToMap(const Vector3& world, Vector2 cellSize);
/// The centre of the cell that holds the point, or of its neighbour; (0, 0) for other values.
Vector2 GetNeighbourPosiont(TileNeighbour state, Vector2 world);
bool IsPointInPolygon(Vector2 point, const std::vector<Vector2>& corners);
/// Points along a bow, without its start and with its end.
std::vector<Vector3> Get2DBeizerList(Vector2 start, Vector2 control, Vector2 end, int32_t count);
Vector3 CalculateCubicBezierPoint(float t, const Vector3& start, const Vector3& control, const Vector3& end);

// ---- Tests
inline bool BitCheck(int32_t value, int32_t bit) { return (static_cast<uint32_t>(value) >> (bit & 31)) & 1; }
/// Shares a bit; the sign alone doesn't count.
inline bool IsContainSameType(int64_t main, int64_t use) { return (main & use) > 0; }
inline bool IsContainSameType(int32_t main, int32_t use) { return (main & use) > 0; }
inline bool IsContainSameType(uint64_t main, uint64_t use) { return (main & use) != 0; }
inline bool JudgeTwoValueRange(int32_t current, int32_t min, int32_t max) { return min < current && current < max; }
inline bool IsNull(int64_t id) { return id == -1; }
/// Draws with that many percent.
bool IsUseProbability(float percent);
/// The bag's size after as many pages as it takes to hold the items.
int32_t GetBagNeedMax(int32_t maxCount, int32_t itemCount, int32_t pageSize);
/// Whether heroes wear items of that type.
bool IsRoleEquipType(int32_t type);

/// Cut into lists of `count`, the last one shorter.
template <class T>
std::vector<std::vector<T>> ListSeparations(const std::vector<T>& list, int32_t count)
{
    std::vector<std::vector<T>> parts;
    const auto size = static_cast<size_t>(count < 1 ? 1 : count);
    for (size_t at = 0; at < list.size(); at += size)
        parts.emplace_back(list.begin() + static_cast<std::ptrdiff_t>(at),
                           list.begin() + static_cast<std::ptrdiff_t>(std::min(at + size, list.size())));
    return parts;
}
} // namespace ZCommonFunction
