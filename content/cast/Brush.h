#pragma once

#include "../paint/Image.h"

#include <algorithm>
#include <cmath>

/// The strokes that effects are painted with.
namespace Brush
{
constexpr float kTurn = 6.2831853f;
constexpr int kHalf = 160, kGround = 250; // pixels from the left and from the top to where it stands

/// From 0 to 1, the same for the same numbers.
inline float Chance(int i, int kind)
{
    uint32_t mixed = uint32_t(i * 7919 + kind * 104729 + 1) * 2654435761u;
    mixed = (mixed ^ mixed >> 15) * 2246822519u;
    return float((mixed ^ mixed >> 13) % 1000) / 1000;
}

/// Rises from 0 to 1 and falls again.
inline float Swell(float t) { return std::sin(t * kTurn / 2); }

/// A soft spot; y counts upwards from the ground.
inline void Puff(Image& image, float x, float y, float radius, Colour colour)
{
    x += kHalf;
    y = kGround - y;
    for (int py = std::max(0, int(y - radius)); py < std::min(image.Height(), int(y + radius) + 2); ++py)
        for (int px = std::max(0, int(x - radius)); px < std::min(image.Width(), int(x + radius) + 2); ++px)
        {
            const float a = colour.a * Smooth(radius, radius * 0.2f, std::hypot(float(px) - x, float(py) - y));
            Colour& below = image.At(px, py);
            below = Mix(below, {colour.r, colour.g, colour.b, 1}, a);
        }
}

inline void Streak(Image& image, float x0, float y0, float x1, float y1, float from, float to, Colour colour)
{
    const int steps = int(std::hypot(x1 - x0, y1 - y0)) + 1;
    for (int i = 0; i <= steps; ++i)
    {
        const float t = float(i) / float(steps);
        Puff(image, std::lerp(x0, x1, t), std::lerp(y0, y1, t), std::lerp(from, to, t), colour);
    }
}

inline void RingOnGround(Image& image, float radius, float width, Colour colour)
{
    for (float angle = 0; angle < kTurn; angle += 1.5f / (radius + 1))
        Puff(image, radius * std::cos(angle), radius / 2 * std::sin(angle), width, colour);
}

/// Calls for each of many specks that come and go: its age from 0 to 1, and a chance of its own from -1 to 1.
template <class Draw>
void Swarm(int count, float t, const Draw& draw)
{
    for (int i = 0; i < count; ++i) draw(std::fmod(t + Chance(i, 1), 1.0f), 2 * Chance(i, 2) - 1);
}
} // namespace Brush
