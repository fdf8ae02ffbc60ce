#pragma once

#include "engine/Geometry.h"

#include <algorithm>

namespace Ecs
{
/// Of length 1; zero when they are the same.
inline Vector3 Towards(const Vector3& from, const Vector3& to)
{
    const float length = (to - from).Length();
    return length > 0 ? (to - from) * (1 / length) : Vector3();
}

/// Never past the point: in long frames a rider would jump to and fro over it.
inline float StrideTo(const Vector3& from, const Vector3& to, float distance)
{
    return std::min(distance, (to - from).Length());
}

/// Whether one has come near enough to a point of his path, of which 0 is the last.
inline bool HasReached(const Vector3& position, const Vector3& point, int32_t pathIndex)
{
    return (point - position).Length() < (pathIndex == 0 ? 0.05f : 0.1f);
}
} // namespace Ecs
