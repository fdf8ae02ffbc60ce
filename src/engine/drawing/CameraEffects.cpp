/*
 * Lays weather, light and dark edges over a picture as shapes that let it show through. Draw goes
 * through the switches in a fixed order, and later layers cover earlier ones, with the vignette
 * last. Rain and snow keep no state between frames: EachFalling works out each place from the time
 * and hands it to DrawRain or DrawSnow.
 */
#include "engine/drawing/CameraEffects.h"

#include "engine/drawing/Contrast.h"
#include "engine/time/Time.h"

#include <cmath>
#include <numbers>
#include <random>

COMPONENT(CameraEffects)

namespace
{
constexpr Colour warmth{1, 0.8f, 0.5f, 0.07f}, shade{0, 0, 0, 0.5f}, glow{1, 0.97f, 0.85f, 0.2f};
constexpr Colour spread{1, 1, 1, 0.12f};
constexpr Colour overcast{0.1f, 0.14f, 0.22f, 0.2f}, frost{0.9f, 0.94f, 1, 0.26f};

/// Where drops or flakes are now, in pixels, and how near from 0.4 to 1. They follow from the time alone. `speed` is
/// that of the nearest, in pictures a second.
void EachFalling(const Rectangle& picture, int count, Vector2 speed, const auto& draw)
{
    std::minstd_rand numbers; // the same in every frame
    const auto next = [&] { return static_cast<float>(numbers() % 10000) / 10000; };
    for (int i = 0; i < count; ++i)
    {
        // Three numbers for each, drawn from left to right, so that the same drop gets the same
        // start and nearness in every frame and moves instead of jumping.
        const float x = next(), y = next(), near = 0.4f + 0.6f * next();
        const auto moved = [&](float start, float pace)
        {
            const double share = start + Time::Seconds() * pace * near;
            // Keeps only the fraction, so what leaves at one edge comes back at the opposite one.
            // Rounding down also suits the negative speeds: -0.3 becomes 0.7.
            return static_cast<float>(share - std::floor(share));
        };
        draw(picture.Min() + Vector2{moved(x, speed.x) * picture.width, moved(y, speed.y) * picture.height}, near);
    }
}

void DrawRain(DrawList& list, const Rectangle& picture)
{
    EachFalling(picture, 420, {-0.16f, -1.5f},
                [&](Vector2 at, float near)
                {
                    const float length = near * picture.height / 20;
                    const Colour water{0.85f, 0.92f, 1, 0.7f * near};
                    // The tail points back along the fall, up and to the right. In a picture 16 by
                    // 9, drops move 0.16 * 16 / 9 / 1.5, about 0.19, across for each unit down,
                    // which is the tail's slope.
                    const Vector2 tail = at + Vector2{0.19f, 1} * length, width{length / 20, 0};
                    list.Triangle(nullptr, {{{at - width, water}, {tail, water.WithAlpha(0)}, {at + width, water}}});
                });
}

void DrawSnow(DrawList& list, const Rectangle& picture)
{
    EachFalling(picture, 520, {0.015f, -0.13f},
                [&](Vector2 at, float near)
                {
                    // Squared, so that far flakes shrink faster than they slow down. At a height
                    // of 1020 the nearest reach 6 pixels from their middle, the farthest 0.16 of
                    // that, about 1.
                    const float size = near * near * picture.height / 170;
                    // The sway follows from the height and repeats after about 314 pixels of fall;
                    // the nearness sets the flakes out of step.
                    at.x += 3 * size * std::sin(at.y / 50 + 90 * near);
                    const Vector2 across{size, 0}, up{0, size};
                    const Colour white{1, 1, 1, 0.9f};
                    list.Quad(nullptr,
                              {{{at - across, white}, {at + up, white}, {at + across, white}, {at - up, white}}});
                });
}
} // namespace

void CameraEffects::Draw(DrawList& list, const Rectangle& picture) const
{
    const auto cover = [&](const Colour& below, const Colour& above, Material material = Material::Default)
    {
        list.Quad(nullptr,
                  {{{picture.Min(), below},
                    {{picture.x, picture.Max().y}, above},
                    {picture.Max(), above},
                    {{picture.Max().x, picture.y}, below}}},
                  material);
    };
    // At an opacity of 0.12, a shade 0.2 away from the middle grey ends up 0.224 away.
    if (contrast) cover(spread, spread, kContrast);
    if (curves) cover(warmth, warmth);
    if (bloom) cover(glow.WithAlpha(0), glow);
    if (rain)
    {
        cover(overcast, overcast);
        DrawRain(list, picture);
    }
    if (snow)
    {
        cover(frost, frost);
        DrawSnow(list, picture);
    }
    if (!vignette) return;

    // An oval ring that is clear inside and meets the picture's corners.
    constexpr int parts = 48;
    constexpr float hole = 0.55f;
    const auto at = [&](int part, float radius)
    {
        const float angle = static_cast<float>(part) * 2 * std::numbers::pi_v<float> / parts;
        // At 45 degrees the cosine times this factor is one half, so the oval of radius 1 goes
        // through the corners. That angle is the sixth of the 48 parts; a count that is no
        // multiple of 8 would have no point there and cut the corners off.
        const Vector2 reach = picture.Size() * (radius * std::numbers::sqrt2_v<float> / 2);
        return picture.Centre() + Vector2{std::cos(angle) * reach.x, std::sin(angle) * reach.y};
    };
    for (int i = 0; i < parts; ++i)
        list.Quad(nullptr, {{{at(i, hole), shade.WithAlpha(0)},
                             {at(i, 1), shade},
                             {at(i + 1, 1), shade},
                             {at(i + 1, hole), shade.WithAlpha(0)}}});
}
