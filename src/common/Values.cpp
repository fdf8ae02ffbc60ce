/*
 * Does the arithmetic for movement, screen angles, map places, curves and bag sizes. Nothing is
 * remembered between calls; frame time, camera, colliders and chance are read when needed. The
 * movers take one step per call, so a caller repeats them until the goal is reached. The turning
 * functions rest on one signed angle and flip its sign, so a change there reaches them all.
 */
#include "common/Values.h"

#include "common/map/MapCommonMethod.h"
#include "engine/drawing/Camera.h"
#include "engine/Random.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

namespace ZCommonFunction
{
namespace
{
constexpr float degrees = 57.29578f;
}

float GetLarpF(float current, float next, float speed)
{
    const float step = speed * Time::DeltaSeconds();
    // Lands exactly on the goal once it is within a step, instead of swinging around it. From 0 to
    // 10 at speed 5, a frame of 0.1 s gives 0.5.
    return std::fabs(next - current) > step ? current + std::copysign(step, next - current) : next;
}

Vector3 GetLarpVector(const Vector3& current, const Vector3& next, float speed, float maxTimeDp)
{
    // The cap keeps a long frame from causing a leap: at speed 10 and a cap of 0.1, a frame of 0.5
    // s moves by 1, not 5.
    return GetLarpVectorTimes(current, next, speed * std::min(Time::DeltaSeconds(), maxTimeDp));
}

Vector3 GetLarpVectorTimes(const Vector3& current, const Vector3& next, float step)
{
    const Vector3 way = next - current;
    const float distance = way.Length();
    // For steps of 0 or more, the comparison also keeps a distance of 0 out of the division.
    return distance > step ? current + way * (step / distance) : next;
}

float Get2DAngle(const Vector3& from, const Vector3& to)
{
    const float lengths = std::sqrt((from.x * from.x + from.y * from.y) * (to.x * to.x + to.y * to.y));
    // A vector without length has no direction, and dividing by it would give no number.
    if (lengths < 1e-15f) return 0;
    // Rounding can push the quotient just past 1, where acos gives NaN; hence the clamp.
    const float angle = std::acos(std::clamp((from.x * to.x + from.y * to.y) / lengths, -1.0f, 1.0f)) * degrees;
    // The cross product tells the side: from up to right it is -1, which gives 90; from up to left
    // it is 1, which gives -90.
    return from.x * to.y - from.y * to.x > 0 ? -angle : angle;
}

float Get2DEuler(const Vector3& direction) { return -Get2DAngle({0, 1, 0}, direction); }

float Lerp2DQuaternion(const Vector3& from, const Vector3& to, float t)
{
    // Takes the shorter way round: from up to right, half way is -45. The result isn't wrapped, so
    // it can pass -180 or 180.
    return Get2DEuler(from) - Get2DAngle(from, to) * t;
}

Vector3 GetRayTerrainPoint(Vector2 pixel)
{
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Vector2 point = camera->ScreenToWorld(pixel);
    const auto ground = Collider::FindAt(point, 1 << 3 | 1 << 4);
    return ground.empty() ? Vector3() : Vector3(point, ground.front()->Object().WorldPosition().z);
}

Vector2Int WorldPosToMap(const Vector3& world, Vector2 cellSize)
{
    // With cells of 4 by 2, the point (9, 4.5) gives u = 2 and v = 2, so cell (4, 0). The 0.001
    // makes up for sums that rounding leaves just below a whole number.
    const float u = (world.x - cellSize.x / 4) / cellSize.x, v = (world.y - cellSize.y / 4) / cellSize.y;
    return {static_cast<int32_t>(u + v + 0.001f), static_cast<int32_t>(u - v + 0.001f)};
}

Vector2 GetNeighbourPosiont(TileNeighbour state, Vector2 world)
{
    static constexpr Vector2 steps[] = {{0, 0},        {0, 1},       {0, -1},        {-1, 0},      {1, 0},
                                        {-0.5f, 0.5f}, {0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}};
    // The steps stand in the order of TileNeighbour, which starts at 1. A state below 1 wraps to a
    // huge index, so the one check below covers both ends.
    const auto i = static_cast<size_t>(static_cast<int32_t>(state) - 1);
    if (i >= std::size(steps)) return {};
    return MapCommonMethod::WorldToOwnPos(world) +
           Vector2{steps[i].x * MapCommonMethod::width, steps[i].y * MapCommonMethod::height};
}

bool IsPointInPolygon(Vector2 point, const std::vector<Vector2>& corners)
{
    bool isInside = false;
    for (size_t i = 0; i < corners.size(); ++i)
    {
        const Vector2 a = corners[i], b = corners[(i + 1) % corners.size()];
        // Each edge crossed to the right of the point flips the answer. Counting just one end of
        // an edge keeps a shared corner from counting twice and leaves out level edges, which
        // would divide by zero.
        const bool isBetween = (a.y <= point.y && point.y < b.y) || (b.y <= point.y && point.y < a.y);
        if (isBetween && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside;
}

std::vector<Vector3> Get2DBeizerList(Vector2 start, Vector2 control, Vector2 end, int32_t count)
{
    std::vector<Vector3> points;
    for (int32_t i = 1; i <= count; ++i)
        points.push_back(
            CalculateCubicBezierPoint(static_cast<float>(i) / static_cast<float>(count), start, control, end));
    return points;
}

Vector3 CalculateCubicBezierPoint(float t, const Vector3& start, const Vector3& control, const Vector3& end)
{
    // A quadratic curve with a single control point; at t = 0.5 the weights are 0.25, 0.5 and
    // 0.25.
    return start * ((1 - t) * (1 - t)) + control * (2 * (1 - t) * t) + end * (t * t);
}

bool IsUseProbability(float percent) { return static_cast<float>(Random::Range(0, 100)) < percent; }

int32_t GetBagNeedMax(int32_t maxCount, int32_t itemCount, int32_t pageSize)
{
    if (maxCount >= itemCount || pageSize <= 0) return maxCount;
    // Rounds the missing places up to full pages: 20 places, 33 items and pages of 10 lack 13, so
    // two pages make 40.
    return maxCount + (itemCount - maxCount + pageSize - 1) / pageSize * pageSize;
}

bool IsRoleEquipType(int32_t type)
{
    static constexpr int32_t worn[] = {5, 7, 10, 11, 15, 16, 18, 19, 20, 21, 22, 23, 24, 25, 26, 30, 48, 52, 54, 65};
    return (type >= 1001 && type <= 1010) || std::find(std::begin(worn), std::end(worn), type) != std::end(worn);
}
} // namespace ZCommonFunction
