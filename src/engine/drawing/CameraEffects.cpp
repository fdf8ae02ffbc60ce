#include "engine/drawing/CameraEffects.h"

#include <cmath>
#include <numbers>

COMPONENT(CameraEffects)

namespace
{
constexpr Colour warmth{1, 0.8f, 0.5f, 0.07f}, shade{0, 0, 0, 0.5f}, glow{1, 0.97f, 0.85f, 0.2f};
} // namespace

void CameraEffects::Draw(DrawList& list, const Rectangle& picture) const
{
    const auto cover = [&](const Colour& below, const Colour& above)
    {
        list.Quad(nullptr, {{{picture.Min(), below},
                             {{picture.x, picture.Max().y}, above},
                             {picture.Max(), above},
                             {{picture.Max().x, picture.y}, below}}});
    };
    if (curves) cover(warmth, warmth);
    if (bloom) cover(glow.WithAlpha(0), glow);
    if (!vignette) return;

    // An oval ring that is clear inside and meets the picture's corners.
    constexpr int parts = 48;
    constexpr float hole = 0.55f;
    const auto at = [&](int part, float radius)
    {
        const float angle = static_cast<float>(part) * 2 * std::numbers::pi_v<float> / parts;
        const Vector2 reach = picture.Size() * (radius * std::numbers::sqrt2_v<float> / 2);
        return picture.Centre() + Vector2{std::cos(angle) * reach.x, std::sin(angle) * reach.y};
    };
    for (int i = 0; i < parts; ++i)
        list.Quad(nullptr, {{{at(i, hole), shade.WithAlpha(0)},
                             {at(i, 1), shade},
                             {at(i + 1, 1), shade},
                             {at(i + 1, hole), shade.WithAlpha(0)}}});
}
