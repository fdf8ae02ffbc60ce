/*
 * Draws drifting clouds over the view, each made of four soft ovals. Nothing is stored between
 * frames: places follow from the cloud's number and the time, and wrap around the view's edges.
 */
#include "city/view/CloudOverlay.h"

#include "common/map/IsometricUtil.h"
#include "engine/drawing/DrawList.h"
#include "engine/time/Time.h"

#include <numbers>

COMPONENT(CloudOverlay)

namespace
{
/// A white oval that fades towards its rim.
void DrawPuff(DrawList& list, const Matrix& toScreen, Vector2 centre, float radius)
{
    constexpr int parts = 20;
    const auto rim = [&](int part)
    {
        const float angle = static_cast<float>(part) * 2 * std::numbers::pi_v<float> / parts;
        return DrawList::Vertex{toScreen * (centre + Vector2{std::cos(angle), std::sin(angle) / 2} * radius),
                                Colour{1, 1, 1, 0}};
    };
    // The last part ends at a full turn, where the first began, so the fan closes.
    for (int i = 0; i < parts; ++i)
        list.Triangle(nullptr, {{{toScreen * centre, Colour{1, 1, 1, 0.4f}}, rim(i), rim(i + 1)}});
}
} // namespace

Rectangle CloudOverlay::Bounds() const { return IsometricUtil::View(); }

void CloudOverlay::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    if (!isShown) return;
    constexpr int clouds = 14, puffs = 4;
    constexpr float wind = 0.25f, rim = 6; // world units in a second; around the view
    const Rectangle view = Bounds();
    // Brings a value into the range from from up to from + length: 25 with -10 and 30 becomes -5.
    const auto wrap = [](float at, float from, float length) { return at - std::floor((at - from) / length) * length; };
    for (int i = 0; i < clouds; ++i)
    {
        const auto n = static_cast<float>(i);
        // A puff reaches at most 1.6 + 3.6 = 5.2 units sideways, less than the rim of 6, so clouds
        // change sides out of sight.
        const Vector2 place{
            wrap(n * 17.3f + static_cast<float>(Time::Seconds()) * wind, view.x - rim, view.width + 2 * rim),
            wrap(n * n * 3.7f, view.y - rim, view.height + 2 * rim)};
        for (int k = 0; k < puffs; ++k)
        {
            const float turn = n + static_cast<float>(k) * 1.9f;
            DrawPuff(list, worldToScreen, place + Vector2{1.6f * std::cos(turn), 0.4f * std::sin(turn)},
                     2.6f + std::sin(turn * 3));
        }
    }
}
