#pragma once

#include <array>
#include <cstddef>

/// A unit faces one of eight orientations: 0 is up, and they go on clockwise.
namespace MapManage
{
inline constexpr std::array<float, 8> directionAngleList = {0, 315, 270, 225, 180, 135, 90, 45};

/// Degrees against the clock from up. Throws for a number that is no orientation.
inline float GetOrientationAngle(int orientation) { return directionAngleList.at(static_cast<size_t>(orientation)); }
} // namespace MapManage
