#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

/// Where the sample world has land and where water, for its map and for the pictures of it.
namespace Land
{
inline constexpr int32_t columns = 4001, rows = 2001;
/// A cell belongs to the region with the nearest capital. That without one lies around here.
inline constexpr int32_t wildX = 1900, wildY = 1000;

/// Smooth, from -1 to 1, with hills about `size` world units wide.
inline float Noise(int32_t column, int32_t row, float size)
{
    const float right = static_cast<float>(column) * (2 * 0.74f) + (row & 1 ? 0.74f : 0);
    const float down = static_cast<float>(row) * 0.405f + 0.405f;
    const float u = right / size, v = 2 * down / size; // the ground is seen at a slant
    const auto x = static_cast<uint32_t>(u), y = static_cast<uint32_t>(v);
    const auto corner = [](uint32_t i, uint32_t j)
    {
        uint32_t mixed = i * 374761393 + j * 668265263;
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return static_cast<float>(mixed >> 16) / 32768 - 1;
    };
    const auto mix = [](float a, float b, float t) { return a + (b - a) * t * t * (3 - 2 * t); };
    const float across = u - static_cast<float>(x);
    return mix(mix(corner(x, y), corner(x + 1, y), across), mix(corner(x, y + 1), corner(x + 1, y + 1), across),
               v - static_cast<float>(y));
}

inline bool IsLand(int32_t x, int32_t y)
{
    const int32_t toEdge = std::min({4 * x, y, 4 * (columns - x), rows - y});
    const float settled = std::clamp(static_cast<float>(std::min(1300 - x, 800 - y)) / 200, 0.0f, 0.8f);
    const float rim = std::max(0.0f, static_cast<float>(80 - toEdge) / 25), ripple = Noise(x, y, 9);
    const bool isRiver = std::abs(Noise(x, y, 110) + 0.03f * ripple) < 0.012f;
    return !isRiver && 0.25f + settled - rim + Noise(x, y, 420) + 0.3f * Noise(x, y, 60) + 0.05f * ripple > 0;
}

/// What covers the steppe, the region without a capital. Elsewhere the land changes with each step.
enum class Cover
{
    Grass,
    Woods,
    Marsh,
    Mountains
};
inline Cover CoverOfSteppe(int32_t x, int32_t y)
{
    constexpr int32_t other = 5000; // where the same noise is another
    const float ripple = 0.1f * Noise(x, y, 20);
    if (std::abs(Noise(x + other, y, 260) + ripple) < 0.07f) return Cover::Mountains; // in ranges, as rivers run
    const float wet = Noise(x, y + other, 130) + ripple;
    return wet > 0.45f ? Cover::Woods : wet < -0.62f ? Cover::Marsh : Cover::Grass;
}
} // namespace Land
