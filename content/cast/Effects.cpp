/*
 * Paints the pictures of the effects by calculation, frame by frame. PaintEffects goes through a
 * table of names and painters and hands each painter an image and a time t from 0 to just below 1.
 * The painters keep nothing between frames: their irregularity comes from Chance, which repeats
 * its numbers, so a speck follows one course from frame to frame. What Swarm draws can run in a
 * circle, while bursts and blood run once from beginning to end.
 */
#include "Effects.h"

#include "Brush.h"

namespace
{
using namespace Brush;

void Spell(Image& image, float t, Colour tone)
{
    RingOnGround(image, 34, 4, tone.Faded(0.3f));
    RingOnGround(image, 8 + 34 * t, 3, Mix(tone, Rgb(0xFFFFFF), 0.5f).Faded(0.5f * (1 - t)));
    Swarm(26, t,
          [&](float age, float side)
          {
              // Specks rise by 85 pixels and draw together: one that starts 32 from the middle
              // ends at 19.2. Swell is 0 at both ages' ends, which hides the jump from the top
              // back to the ground.
              const float x = 32 * side * (1 - 0.4f * age), y = 85 * age;
              Streak(image, x, y - 12, x, y, 1.2f, 3, tone.Faded(0.3f * Swell(age)));
              Puff(image, x, y, 2.2f, Rgb(0xFFFFFF, Swell(age)));
          });
}

void Fire(Image& image, float t)
{
    Puff(image, 0, 16, 38, Rgb(0xFF5010, 0.3f));
    // From the large red layer to the small pale one, as later ones cover earlier ones. All three
    // get the same chances from Swarm, so the bright core moves with its flame.
    for (const auto& [tone, size] : {std::pair{0xE03C10u, 1.0f}, {0xFF9A20u, 0.72f}, {0xFFF0A0u, 0.42f}})
        Swarm(30, t,
              [&](float age, float side)
              {
                  Puff(image, (22 * side * (1 - age) + 4 * std::sin(9 * age + 5 * side)) * size, 6 + 74 * age * size,
                       (3 + 13 * (1 - age)) * size, Rgb(tone, 0.85f * Smooth(0, 0.12f, age) * (1 - age * age)));
              });
}

void Cloud(Image& image, float t, Colour dark, Colour light, float wide, float high)
{
    Swarm(22, t,
          [&](float age, float side)
          {
              Puff(image, wide * side * (0.4f + 0.6f * age) + 14 * age * age, 10 + high * age, 9 + 14 * age,
                   Mix(dark, light, age + 0.3f * side).Faded(0.55f * Swell(age)));
          });
}

void Burst(Image& image, float t)
{
    Puff(image, 0, 34, 14 + 22 * t, Rgb(0xFFB040, 0.8f * (1 - t)));
    // Every ray stays within its own eleventh of the circle, so they look irregular but never
    // gather on one side.
    for (int i = 0; i < 11; ++i)
    {
        const float angle = (float(i) + Chance(i, 3)) * kTurn / 11,
                    reach = (24 + 22 * Chance(i, 4)) * std::sqrt(t + 0.1f);
        const float x = reach * std::cos(angle), y = reach * std::sin(angle);
        // The tail starts at the centre and follows the head, at t = 0.5 halfway out, so the ray
        // shortens towards the end.
        Streak(image, x * t, 34 + y * t, x, 34 + y, 3.2f, 1, Rgb(0xFFE9A8, 0.7f * (1 - t)));
    }
    Puff(image, 0, 34, 14 * (1 - t) + 1, Rgb(0xFFFFFF, 1 - t));
}

void Blood(Image& image, float t)
{
    for (int i = 0; i < 22; ++i)
    {
        // Thrown up and pulled down again. With a chance of 0.5 the height is 36 + 30t - 95t²,
        // which reaches the ground at about t = 0.79.
        const float x = (2 * Chance(i, 5) - 1) * 34 * (t + 0.1f), y = 36 + 60 * Chance(i, 6) * t - 95 * t * t;
        // The lower limit, between -4 and 4, lets drops lie scattered on the ground instead of
        // falling through it.
        Puff(image, x, std::max(y, 8 * Chance(i, 7) - 4), 2 + 2.5f * Chance(i, 8),
             Rgb(0xA01414, Smooth(1.05f, 0.7f, t)));
    }
}

void Bolt(Image& image, float t)
{
    Swarm(24, t,
          [&](float age, float side)
          {
              Puff(image, -52 * age, 7 * side * age, 10 - 8 * age,
                   Mix(Rgb(0xFFB030), Rgb(0xD02808), age).Faded(1 - age));
          });
    // Painted last, so that the bright head covers the beginning of its trail.
    Puff(image, 0, 0, 9, Rgb(0xFFF6D0));
}

void Arrow(Image& image, float t)
{
    Streak(image, -46 - 8 * Swell(t), 0, -20, 0, 1, 2.5f, Rgb(0xFFFFFF, 0.1f));
    Streak(image, -22, 0, 12, 0, 1.4f, 1.4f, Rgb(0x6A4828));
    Streak(image, 11, 0, 20, 0, 3, 0.8f, Rgb(0xD8DCE0));
    for (const float y : {-3.0f, 3.0f}) Streak(image, -24, y, -16, 0, 1.5f, 1.5f, Rgb(0xF0E8D8));
}

void Marker(Image& image, float t)
{
    // Starts at 0.1 because Swell(0) would leave the ring invisible in the first frame.
    RingOnGround(image, 26 - 20 * t, 2.5f, Rgb(0x9CF080, 0.6f * Swell(0.1f + 0.85f * t)));
    Puff(image, 0, 0, 5, Rgb(0xE0FFD0, t));
}
} // namespace

std::map<std::string, std::vector<Shot>> PaintEffects()
{
    std::vector<EffectPainter> effects = {
        {"cast", [](Image& image, float t) { Spell(image, t, Rgb(0x58A8FF)); }},
        {"blessing", [](Image& image, float t) { Spell(image, t, Rgb(0xFFC840)); }},
        {"healing", [](Image& image, float t) { Spell(image, t, Rgb(0x60E070)); }},
        {"fire-cast", [](Image& image, float t) { Spell(image, t, Rgb(0xFF7020)); }},
        {"frost-cast", [](Image& image, float t) { Spell(image, t, Rgb(0xA8E8FF)); }},
        {"smoke", [](Image& image, float t) { Cloud(image, t, Rgb(0x38342F), Rgb(0xA8A49C), 16, 88); }},
        {"plague", [](Image& image, float t) { Cloud(image, t, Rgb(0x4A2C5C, 0.4f), Rgb(0xA878B8, 0.4f), 40, 40); }},
        {"fire", Fire},
        {"hit", Burst},
        {"blood", Blood},
        {"bolt", Bolt},
        {"arrow", Arrow},
        {"marker", Marker},
        {"nothing", [](Image&, float) {}}};
    // Names must differ from those above, or the frames would be added to the other effect's.
    for (const EffectPainter& spell : SpellPainters()) effects.push_back(spell);

    std::map<std::string, std::vector<Shot>> painted;
    for (const auto& [name, paint, frames] : effects)
        for (int frame = 0; frame < frames; ++frame)
        {
            // The offsets put pixel (160, 250) of the canvas, where Brush has its origin, on the
            // point where the effect stands. 90 rows remain below it.
            Shot shot{"idle", 0, Image(2 * kHalf, kGround + 90), -kHalf, -kGround};
            // With 8 frames t goes from 0 to 0.875. It never gets to 1, which in a circle would
            // show the first picture twice.
            paint(shot.image, float(frame) / float(frames));
            shot.Trim();
            painted[name].push_back(std::move(shot));
        }
    return painted;
}
