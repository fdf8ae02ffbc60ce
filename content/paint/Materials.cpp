/*
 * Makes the colour functions that fill shapes, most of them roughened by one repeating noise. A
 * fixed table of grains is blended by Soft, layered by Clouds, and stretched or bent by the
 * materials, whose lambdas hold their settings by value. Nothing changes after start, so a place
 * always gets the same colour.
 */
#include "Materials.h"

#include <array>
#include <cmath>

namespace Materials
{
namespace
{
// Must stay a power of two, because Grain wraps with a mask; this also serves negative places, as
// -1 & 127 is 127.
constexpr int kGrains = 128; // after so many steps the clouds repeat
constexpr std::array<float, kGrains * kGrains> kGrain = []
{
    std::array<float, kGrains * kGrains> made{};
    uint32_t state = 1;
    for (float& grain : made)
    {
        state = state * 1664525u + 1013904223u;
        // Dropping 8 bits leaves 24, which a float holds exactly, so a grain stays below 1.
        grain = float(state >> 8) / 16777216;
    }
    return made;
}();
float Grain(int x, int y) { return kGrain[size_t((y & (kGrains - 1)) * kGrains + (x & (kGrains - 1)))]; }

float Soft(float x, float y)
{
    // The cast cuts towards zero, so negatives need one less: -0.3 gives -1 and dx = 0.7.
    const int ix = int(x) - (x < 0), iy = int(y) - (y < 0); // much faster than std::floor
    const float dx = x - float(ix), dy = y - float(iy), u = dx * dx * (3 - 2 * dx), v = dy * dy * (3 - 2 * dy);
    const float top = Grain(ix, iy) * (1 - u) + Grain(ix + 1, iy) * u;
    const float bottom = Grain(ix, iy + 1) * (1 - u) + Grain(ix + 1, iy + 1) * u;
    return top * (1 - v) + bottom * v;
}
} // namespace

float Clouds(float x, float y, float size)
{
    float sum = 0, weight = 0.5f;
    float scale = 1 / size;
    for (int octave = 0; octave < 4; ++octave, weight /= 2, scale *= 2)
        sum += weight * Soft(x * scale + float(octave) * 17, y * scale + float(octave) * 31);
    // The four weights, 0.5 to 0.0625, add up to 0.9375.
    return sum / 0.9375f;
}

Colour Down(float y, float top, float bottom, std::initializer_list<Colour> colours)
{
    // Stopping short of 1 keeps at[1] inside the list: six colours give at most 4.9995. At least
    // two are needed.
    const float place = std::clamp((y - top) / (bottom - top), 0.0f, 0.9999f) * float(colours.size() - 1);
    const Colour* const at = colours.begin() + int(place);
    return Mix(at[0], at[1], place - std::floor(place));
}

Paint Gradient(float top, float bottom, Colour from, Colour to)
{
    return [=](float, float y) { return Mix(from, to, (y - top) / (bottom - top)); };
}

Paint Paper(float shade)
{
    return [=](float x, float y)
    {
        const Colour base = Mix(Rgb(0xD8C08F), Rgb(0xF3E6C6), 0.25f + 0.9f * Clouds(x, y, 90));
        const float fibre = Clouds(x * 0.18f, y * 1.7f, 6) + Clouds(x * 1.7f + 70, y * 0.18f, 6);
        return base.Lit(shade * (0.955f + 0.05f * fibre));
    };
}

Paint Gold(float top, float bottom)
{
    return [=](float x, float y)
    {
        const Colour c = Down(
            y, top, bottom, {Rgb(0xFFF2C0), Rgb(0xE9C063), Rgb(0xB98030), Rgb(0xF2D27E), Rgb(0xC08A38), Rgb(0x7E5119)});
        return c.Lit(0.97f + 0.06f * Clouds(x, y, 8));
    };
}

Paint Wood(Colour tone)
{
    return [=](float x, float y)
    {
        // A second cloud shifts y by up to 6, so the rings wander.
        const float rings = Clouds(x * 0.06f, y + 6 * Clouds(x * 0.3f, y, 60), 14);
        return tone.Lit(0.7f + 0.55f * rings + 0.08f * Clouds(x * 0.1f, y * 2, 3));
    };
}

Paint Lacquer(float top, float bottom, Colour tone)
{
    return [=](float x, float y)
    {
        const float place = (y - top) / (bottom - top);
        const float shine = 0.34f * Smooth(0.55f, 0.0f, place) + 0.10f * Smooth(0.75f, 1.0f, place);
        const Colour c = tone.Lit(1.08f - 0.32f * place + 0.05f * Clouds(x * 0.3f, y, 12));
        return Mix(c, Rgb(0xFFD9A8), shine * 0.55f);
    };
}
} // namespace Materials
