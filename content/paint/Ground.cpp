#include "Artists.h"
#include "Materials.h"
#include "Parallel.h"

#include <cmath>

using Materials::Clouds;

namespace
{
/// Sides of a cell, added up where a neighbour is alike. Pieces of roads, walls and waters are numbered by that sum.
enum Side
{
    UpperLeft = 1,
    UpperRight = 2,
    LowerLeft = 4,
    LowerRight = 8
};

/// The colour of the ground at a place of the cell: x from -0.5 at the upper left side to 0.5 at the lower right one,
/// y from the upper right to the lower left.
using Floor = std::function<Colour(float x, float y)>;

/// A diamond, drawn a little over its edge so that no seam shows between neighbours, or by `spread` cells more.
Image Cell(int width, int height, const Floor& floor, float spread = 0)
{
    constexpr int kFiner = 2;
    const float over = 0.512f + spread;
    Image image(width + 4 + 2 * int(float(width) * spread), height + 4 + 2 * int(float(height) * spread));
    for (int y = 0; y < image.Height() * kFiner; ++y)
        for (int x = 0; x < image.Width() * kFiner; ++x)
        {
            const float across = ((float(x) + 0.5f) / kFiner - float(image.Width()) / 2) / float(width) * 2;
            const float down = ((float(y) + 0.5f) / kFiner - float(image.Height()) / 2) / float(height) * 2;
            const float cx = (down + across) / 2, cy = (down - across) / 2;
            if (std::abs(cx) > over || std::abs(cy) > over) continue;
            const Colour c = floor(cx, cy);
            const float part = c.a / (kFiner * kFiner);
            Colour& pixel = image.At(x / kFiner, y / kFiner);
            pixel = {pixel.r + c.r * part, pixel.g + c.g * part, pixel.b + c.b * part, pixel.a + part};
        }
    return image;
}

/// Clouds that go on without a seam in the next cell. Cells of another `kind` differ in their middle only.
/// `flat` draws them out across the screen, as waves are seen.
float Even(float x, float y, float size, int kind = 0, bool flat = false)
{
    const auto wrapped = [&](float shift)
    {
        const float u = x + 0.5f, v = y + 0.5f;
        const auto at = [&](float dx, float dy)
        {
            const float px = (x + dx) * 60 + 200, py = (y + dy) * 60 + 200;
            return flat ? Clouds((px - py) * 0.4f + 300 + shift, (px + py) * 1.6f, size) : Clouds(px + shift, py, size);
        };
        return (1 - u) * (1 - v) * at(0, 0) + u * (1 - v) * at(-1, 0) + (1 - u) * v * at(0, -1) + u * v * at(-1, -1);
    };
    const float border = Smooth(0.5f, 0.25f, std::max(std::abs(x), std::abs(y)));
    const float own = kind ? wrapped(float(kind) * 173) : 0, common = wrapped(0);
    return std::clamp(0.5f + ((kind ? common + (own - common) * border : common) - 0.5f) * 1.8f, 0.0f, 1.0f);
}

Floor Field(Colour dark, Colour light, int kind, float size = 22)
{
    return [=](float x, float y)
    { return Mix(dark, light, Even(x, y, size, kind)).Lit(0.92f + 0.16f * Even(x, y, 3.5f, kind)); };
}

const Colour kGrassDark = Rgb(0x6F8F3E), kGrassLight = Rgb(0x93AE55);
Colour Grass(float x, float y) { return Mix(kGrassDark, kGrassLight, Even(x, y, 22)); }

/// How far a place lies from the sides where `open` names no neighbour, rounded where two of them meet.
float Inside(float x, float y, int open, float round = 0.30f)
{
    const float left = open & UpperLeft ? 9 : x + 0.5f, right = open & LowerRight ? 9 : 0.5f - x;
    const float top = open & UpperRight ? 9 : y + 0.5f, bottom = open & LowerLeft ? 9 : 0.5f - y;
    const float dx = std::min(left, right), dy = std::min(top, bottom);
    if (dx < round && dy < round) return round - std::hypot(round - dx, round - dy);
    return std::min(dx, dy);
}

void Roads(Gallery& gallery, int sides)
{
    const auto slabs = [](float x, float y, float size)
    {
        const float row = (y + 0.5f) / size, shift = std::floor(row) * 0.5f, slab = (x + 0.5f) / size + shift;
        const float joint = std::min({row - std::floor(row), slab - std::floor(slab)});
        return joint < 0.13f ? 0.80f : 0.94f + 0.14f * Clouds(std::floor(slab) * 9, std::floor(row) * 9, 3);
    };
    // Tracks and pavements end just beyond their cell, so that they also run into one that lies alongside.
    const auto open = [&](const std::string& name, const Floor& top, float ragged)
    {
        const auto floor = [&](float x, float y)
        {
            const float u = x - std::round(x), v = y - std::round(y);
            return top(u, v).Faded(
                Smooth(-0.03f - ragged / 2, ragged / 2, Inside(x, y, sides) + ragged * (Even(u, v, 9) - 0.5f)));
        };
        gallery.Add(name + std::to_string(sides), Cell(80, 40, floor, 0.1f));
    };
    open("road/earth-", Field(Rgb(0xA5875A), Rgb(0xC4A878), 0, 12), 0.06f);
    open(
        "road/stone-",
        [&](float x, float y) { return Mix(Rgb(0x9A9384), Rgb(0xB3AC9B), Even(x, y, 8)).Lit(slabs(x, y, 0.2f)); }, 0);

    const auto marble = [&](float x, float y)
    {
        if (const float in = Inside(x, y, sides); in < 0.08f)
            return Rgb(0x9A5A44).Lit(0.9f + 0.2f * Even(x, y, 4)).Faded(Smooth(-0.03f, 0, in));
        return Mix(Rgb(0xBDB5A2), Rgb(0xD0C8B6), Even(x, y, 12)).Lit(slabs(x, y, 0.25f));
    };
    gallery.Add("road/marble-" + std::to_string(sides), Cell(80, 40, marble));
}

Colour Water(float x, float y, float depth, int kind = 0)
{
    const float wave = Even(x, y, 12, kind, true), crest = 1 - std::abs(2 * wave - 1);
    return Mix(Mix(Rgb(0x74B4B4), Rgb(0x37809A), depth), Rgb(0xB8DEDE), 0.30f * Smooth(0.80f, 1.0f, crest))
        .Lit(0.94f + 0.12f * Even(x, y, 16, kind));
}

constexpr float kDepth = 0.85f; // of open water

/// Grass, sand and water, `in` from the land.
Colour Bank(float x, float y, float in, float deep, Colour grass)
{
    const float edge = in + 0.06f * (Even(x, y, 8) - 0.5f);
    if (edge < 0.12f) return grass.Faded(Smooth(0.0f, 0.05f, edge));
    if (edge < 0.19f) return Mix(Rgb(0xB59A68), Rgb(0xD2BC8A), Even(x, y, 5));
    return Mix(Rgb(0xDCEEE8), Water(x, y, kDepth * Smooth(0.19f, deep, edge)),
               0.4f + 0.6f * Smooth(0.19f, 0.23f, edge));
}

/// The thirteen pieces of a river: centre, four outer corners, four banks and four inner corners.
void Rivers(Gallery& gallery)
{
    constexpr int all = UpperLeft | UpperRight | LowerLeft | LowerRight;
    constexpr int water[] = {all,
                             LowerLeft | LowerRight,
                             UpperLeft | UpperRight,
                             UpperRight | LowerRight,
                             UpperLeft | LowerLeft,
                             all - UpperLeft,
                             all - UpperRight,
                             all - LowerLeft,
                             all - LowerRight};
    for (int i = 0; i < 9; ++i)
        gallery.Add(
            "river/" + std::to_string(i + 1),
            Cell(80, 40, [&](float x, float y)
                 { return i ? Bank(x, y, Inside(x, y, water[i], 0.5f), 0.7f, Grass(x, y)) : Water(x, y, kDepth); }));
    constexpr float corners[][2] = {{-0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}, {0.5f, -0.5f}};
    for (int i = 0; i < 4; ++i)
        gallery.Add("river/" + std::to_string(10 + i),
                    Cell(80, 40, [&](float x, float y)
                         { return Bank(x, y, std::hypot(x - corners[i][0], y - corners[i][1]), 0.7f, Grass(x, y)); }));
    gallery.Add("river/14", Cell(80, 40, [](float x, float y) { return Water(x, y, kDepth, 1); }));
}

/// A ditch from the middle to the named sides.
void Canal(Gallery& gallery, int number, int sides)
{
    for (const bool wet : {false, true})
        gallery.Add(
            "canal/" + std::to_string(number + (wet ? 20 : 0)),
            Cell(80, 40,
                 [&](float x, float y)
                 {
                     float far = std::hypot(x, y);
                     if (sides & UpperLeft && x < 0) far = std::min(far, std::abs(y));
                     if (sides & LowerRight && x > 0) far = std::min(far, std::abs(y));
                     if (sides & UpperRight && y < 0) far = std::min(far, std::abs(x));
                     if (sides & LowerLeft && y > 0) far = std::min(far, std::abs(x));
                     if (far > 0.25f) return Colour{0, 0, 0, 0};
                     if (far > 0.17f) return Rgb(0xA89C86).Lit(0.86f + 0.3f * Even(x, y, 4));
                     const float shade = 0.7f + 0.3f * Smooth(0.17f, 0.10f, far);
                     return (wet ? Water(x, y, 0.5f) : Rgb(0x8A6C48).Lit(0.8f + 0.4f * Even(x, y, 5))).Lit(shade);
                 }));
}

/// Flooded ground with a dyke where no field goes on, and loess that ends there.
void Patches(Gallery& gallery, int sides)
{
    const auto paddy = [&](float x, float y)
    {
        if (Inside(x, y, sides, 0.1f) < 0.06f) return Rgb(0x9A7C50).Lit(0.85f + 0.3f * Even(x, y, 5));
        return Mix(Rgb(0x7A6848), Water(x, y, 0.2f), 0.62f);
    };
    gallery.Add("land/paddy-" + std::to_string(sides), Cell(80, 40, paddy));

    const Floor soil = Field(Rgb(0xC09A58), Rgb(0xDDBC7C), 0);
    const auto loess = [&](float x, float y)
    { return soil(x, y).Faded(Smooth(0.1f, 0.3f, Inside(x, y, sides, 0.5f) + 0.2f * (Even(x, y, 9) - 0.5f))); };
    gallery.Add("land/loess-edge-" + std::to_string(sides), Cell(80, 40, loess));
}

void Land(Gallery& gallery)
{
    const std::tuple<const char*, Colour, Colour> grounds[] = {
        {"grass", kGrassDark, kGrassLight},      {"meadow", Rgb(0x7C9A46), Rgb(0xA6BC62)},
        {"earth", Rgb(0x9A7E54), Rgb(0xBB9F70)}, {"loess", Rgb(0xC09A58), Rgb(0xDDBC7C)},
        {"sand", Rgb(0xCDB684), Rgb(0xE6D6A8)},  {"snow", Rgb(0xDDE6EC), Rgb(0xFAFCFD)}};
    for (const auto& [name, dark, light] : grounds)
        for (int kind = 1; kind <= 4; ++kind)
        {
            const Floor field = Field(dark, light, kind);
            gallery.Add(std::string("land/") + name + '-' + std::to_string(kind),
                        Cell(80, 40,
                             [&](float x, float y)
                             {
                                 const Colour c = field(x, y);
                                 const bool flower =
                                     std::string_view(name) == "meadow" && Even(x, y, 2.2f, kind) > 0.93f;
                                 return flower ? Mix(c, kind % 2 ? Rgb(0xF4E07A) : Rgb(0xF0F0F4), 0.85f) : c;
                             }));
        }

    const auto furrow = [](float x, float y)
    { return 0.8f + 0.2f * std::abs(std::sin(x * 20.4f)) + 0.14f * Even(x, y, 4); };
    gallery.Add("land/field", Cell(80, 40, [&](float x, float y) { return Rgb(0x9A7448).Lit(furrow(x, y)); }));

    // The world map's larger cells have its own numbers.
    for (int kind = 1; kind <= 9; ++kind)
    {
        gallery.Add("world/" + std::to_string(kind),
                    Cell(148, 81, [&](float x, float y) { return Water(x, y, kDepth, kind); }));
        gallery.Add("world/" + std::to_string(9 + kind), Cell(148, 81, Field(Rgb(0x869A50), Rgb(0xB3B36C), kind, 30)));
    }
}

/// The world map's shore, `in` from the land.
Colour Shore(float x, float y, float in)
{
    const Colour land = Mix(Rgb(0x869A50), Rgb(0xB3B36C), Even(x, y, 30)), bank = Bank(x, y, in, 0.8f, land);
    return Mix(land, {bank.r, bank.g, bank.b, 1}, bank.a);
}

/// Water that land touches in one corner: above, below, at the left, at the right.
void Capes(Gallery& gallery)
{
    constexpr float corners[][2] = {{-0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}, {0.5f, -0.5f}};
    for (int i = 0; i < 4; ++i)
        gallery.Add("world/" + std::to_string(35 + i),
                    Cell(148, 81, [&](float x, float y)
                         { return Shore(x, y, std::hypot(x - corners[i][0], y - corners[i][1])); }));
}
} // namespace

void PaintGround(Gallery& gallery)
{
    Land(gallery);
    Capes(gallery);
    Rivers(gallery);
    InParallel(16,
               [&](size_t sides)
               {
                   Roads(gallery, int(sides));
                   Patches(gallery, int(sides));
                   gallery.Add(
                       "world/" + std::to_string(19 + sides),
                       Cell(148, 81, [&](float x, float y) { return Shore(x, y, Inside(x, y, int(sides), 0.5f)); }));
               });
    // The number of each shape of a canal, and which neighbours it joins.
    constexpr int canals[] = {UpperLeft | LowerRight,
                              UpperRight | LowerLeft,
                              UpperRight | LowerRight,
                              LowerLeft | LowerRight,
                              UpperLeft | LowerLeft,
                              UpperLeft | UpperRight,
                              UpperRight,
                              LowerRight,
                              LowerLeft,
                              UpperLeft,
                              UpperRight | LowerLeft | LowerRight,
                              UpperLeft | LowerLeft | LowerRight,
                              UpperLeft | UpperRight | LowerLeft,
                              UpperLeft | UpperRight | LowerRight,
                              UpperLeft | UpperRight | LowerLeft | LowerRight,
                              0};
    for (int i = 0; i < 16; ++i) Canal(gallery, i + 2, canals[i]);
}
