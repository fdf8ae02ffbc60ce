/*
 * Models walls, gates, bridges, crops, hills, rocks and woods as Solids and puts their pictures
 * into the gallery. The functions that build models work in cells, mostly around the middle of the
 * piece, and vary by arithmetic on a kind or number, so the same arguments give the same shape
 * each time. BuildPieces mainly collects names with functions that make the pictures, and runs
 * them in parallel at its end; a few pictures are made at once on the calling thread. The soils
 * under crops and blossoms are read from the gallery, so they must be there beforehand.
 */
#include "Artists.h"
#include "Materials.h"
#include "Parallel.h"
#include "Props.h"
#include "Timber.h"

using namespace Timber;

namespace
{
/// Towards each neighbour, in the order of the sides' numbers 1, 2, 4, 8.
constexpr Vec kWays[] = {{-1, 0, 0}, {0, -1, 0}, {0, 1, 0}, {1, 0, 0}};

/// A box from the middle of the cell, or from `from` on, towards a neighbour.
void Arm(Solid& model, Vec way, float from, float to, float half, float low, float high, const Material& material)
{
    // Half the thickness, laid across the way. Towards +x with half 0.1, from 0.3 to 0.5, the
    // corners are (0.3, -0.1) and (0.5, 0.1). For negative ways they come out in the wrong order,
    // so the min and max below sort them.
    const Vec side{std::abs(way.y) * half, std::abs(way.x) * half, 0};
    const Vec a = way * from - side, b = way * to + side;
    model.Box({std::min(a.x, b.x), std::min(a.y, b.y), low}, {std::max(a.x, b.x), std::max(a.y, b.y), high}, material);
}

/// The city's wall with its battlements.
Solid Rampart(int sides)
{
    constexpr float kHalf = 0.3f, kTop = 0.85f;
    const Material brick = Brick(Rgb(0x8E8778)), edge = Brick(Rgb(0x7C7568));
    Solid model;
    model.Box({-kHalf, -kHalf, 0}, {kHalf, kHalf, kTop}, brick);
    const auto merlons = [&](Vec from, Vec to)
    {
        // Puts three blocks at 1/6, 1/2 and 5/6 of the stretch. From -0.3 to 0.3 that is -0.2, 0
        // and 0.2, so stretches that meet keep an even gap between their blocks.
        for (int i = 0; i < 3; ++i)
        {
            const Vec p = from + (to - from) * ((float(i) + 0.5f) / 3);
            model.Box({p.x - 0.045f, p.y - 0.045f, kTop}, {p.x + 0.045f, p.y + 0.045f, kTop + 0.13f}, edge);
        }
    };
    for (int i = 0; i < 4; ++i)
    {
        const Vec way = kWays[i], across{way.y, way.x, 0};
        // Moves the row in by half a block, so that the blocks' outer faces are flush with the
        // wall.
        const float rim = kHalf - 0.045f;
        // Bit i of `sides` says whether the wall goes on towards kWays[i]. An open side gets an
        // arm to the cell's border with battlements along both rims; a closed one gets battlements
        // across. With sides 9, bits 0 and 3, the wall runs along x.
        if (sides >> i & 1)
        {
            Arm(model, way, kHalf, 0.5f, kHalf, 0, kTop, brick);
            for (const float side : {-rim, rim}) merlons(way * 0.28f + across * side, way * 0.5f + across * side);
        }
        else
            merlons(way * rim - across * kHalf, way * rim + across * kHalf);
    }
    return model;
}

/// What walls around courts and gardens are made of.
struct Court
{
    const char* name;
    Material wall, cap;
    bool open = false; // a fence
};
// The names become part of the pictures' names, as in wall/brick-3. BuildPieces keeps references
// to these entries until its parallel run is over.
const Court kCourts[] = {{"fence", Plain(Rgb(0xA88A4C)), Plain(Rgb(0x8E7440)), true},
                         {"brick", Brick(Rgb(0x8A867C)), Tiles()},
                         {"white", Plaster(), Tiles()},
                         {"palace", Plaster(Rgb(0xB0463A)), Tiles(kGoldTiles)}};

Solid CourtWall(const Court& court, int sides)
{
    Solid model;
    model.Box({-0.09f, -0.09f, 0}, {0.09f, 0.09f, 0.46f}, court.wall);
    model.Cone({0, 0, 0.46f}, 0.18f, 0, 0.13f, court.cap, 4);
    for (int i = 0; i < 4; ++i)
    {
        if (!(sides >> i & 1)) continue;
        // Reach of the cap to either side, 0.13. It is wider than the wall's 0.06, so the eaves
        // stand out.
        const Vec way = kWays[i], side{std::abs(way.y) * 0.13f, std::abs(way.x) * 0.13f, 0};
        if (court.open)
        {
            for (const float z : {0.12f, 0.3f})
                Beam(model, way * 0.05f + Vec{0, 0, z}, way * 0.5f + Vec{0, 0, z}, 0.035f, court.cap);
            // Five pickets for each arm, at 0.14, 0.215, 0.29, 0.365 and 0.44. The next would be
            // at 0.515, in the neighbour's cell.
            for (float at = 0.14f; at < 0.5f; at += 0.075f)
                Beam(model, way * at, way * at + Vec{0, 0, 0.38f}, 0.03f, court.wall);
            continue;
        }
        Arm(model, way, 0.08f, 0.5f, 0.06f, 0, 0.38f, court.wall);
        // The foot is 0.005 thicker than the wall on each side, so its faces lie in front of the
        // wall's and not in the same plane.
        Arm(model, way, 0.08f, 0.5f, 0.065f, 0, 0.07f, Brick());
        const Vec up{0, 0, 0.48f}, eaves{0, 0, 0.37f};
        // One slope for each side, from the ridge at 0.48 down to the eaves at 0.37. Where the
        // wall's face is, 0.06 out, the slope is still about 0.43 high and clears the wall's top
        // at 0.38.
        for (const float s : {-1.0f, 1.0f})
            model.Quad(way * 0.08f + up, way * 0.5f + up, way * 0.5f + side * s + eaves, way * 0.08f + side * s + eaves,
                       court.cap);
    }
    return model;
}

/// A small gate in such a wall; it stands along x.
Solid CourtGate(const Court& court)
{
    Solid model;
    for (const float side : {-1.0f, 1.0f})
    {
        Arm(model, {side, 0, 0}, 0.3f, 0.5f, 0.08f, 0, 0.55f, court.wall);
        Beam(model, {side * 0.28f, 0, 0}, {side * 0.28f, 0, 0.6f}, 0.07f, Plain(kRed));
    }
    Beam(model, {-0.32f, 0, 0.58f}, {0.32f, 0, 0.58f}, 0.08f, Plain(kRed));
    Roof(model, {-0.56f, -0.22f, 0.62f}, {0.56f, 0.22f, 0}, 0.24f, Shape::Gable, court.open ? Thatch() : court.cap);
    return model;
}

/// Four cells of the long wall in the north, with a watch-tower.
Solid GreatWall(int kind)
{
    Solid model;
    const Material stone = Brick(Rgb(0xA0937C));
    const float drop = kind % 2 ? 0.35f : 0;
    for (int i = 0; i < 16; ++i)
    {
        // For odd kinds the top follows a wave: 1.1 at slice 0, about 1.45 at slice 4 and 0.75 at
        // slice 12. Sixteen slices make up nearly one full wave, so the wall ends close to the 1.1
        // it began with. Even kinds stay level.
        const float x = -2 + 0.25f * float(i), top = 1.1f + drop * std::sin(float(i) * 0.4f);
        // Slices are 0.25 apart but 0.251 wide; the overlap leaves no gap between them.
        model.Box({x, -0.34f, 0}, {x + 0.251f, 0.34f, top}, stone);
        for (const float y : {-0.3f, 0.3f})
            model.Box({x + 0.03f, y - 0.04f, top}, {x + 0.16f, y + 0.04f, top + 0.16f}, stone);
    }
    model.Box({-0.6f, -0.6f, 0}, {0.6f, 0.6f, 1.9f}, stone);
    // Kinds 1 and 2 have a roof, the others an open platform. The roof starts at 2.1, just where
    // the blocks set below it end.
    if (kind < 3) Roof(model, {-0.75f, -0.75f, 2.1f}, {0.75f, 0.75f, 0}, 0.6f, Shape::HipGable, Tiles());
    for (const float x : {-0.52f, 0.0f, 0.52f})
        for (const float y : {-0.52f, 0.52f})
            model.Box({x - 0.08f, y - 0.08f, 1.9f}, {x + 0.08f, y + 0.08f, 2.1f}, stone);
    return model;
}

/// The long wall's gate, from a breach in the ruin to its last stage, 5. The road runs half a cell from its middle, and
/// one end fills the gap to the next piece.
Solid GreatGate(int stage)
{
    constexpr float kRoad = -0.5f, kInner = 0.42f, kOuter = 1.05f, kWalls[] = {0, 0.6f, 0.85f, 1.1f, 1.1f},
                    kTowers[] = {0, 0.8f, 1.3f, 1.9f, 1.9f};
    const Material stone = Brick(Rgb(0xA0937C));
    Solid model;
    for (float x = -2; x < 2.99f; x += 0.25f)
    {
        // Distance from the slice's middle to the road's middle.
        const float far = std::abs(x + 0.125f - kRoad);
        // Leaves a breach in stage 1, and room for the towers later. The slice at x -1.75 has
        // distance 1.125 and stays; it reaches to -1.5, a little into the tower that begins at
        // -1.55. The next, at 0.875, is dropped.
        if (far < (stage == 1 ? kInner + 0.1f : kOuter)) continue;
        // The ruin rises away from the breach: about 0.33 at distance 0.625 and 1.05 at 2.625,
        // with up to 0.16 more or less from the sine. The next line caps it at the finished wall's
        // 1.1.
        const float broken = 0.1f + 0.36f * far + 0.16f * std::sin(x * 7);
        const float top = stage == 1 ? std::min(broken, 1.1f) : kWalls[stage - 1];
        model.Box({x, -0.34f, 0}, {x + 0.251f, 0.34f, top}, stone);
        for (const float y : {-0.3f, 0.3f})
            if (stage > 3) model.Box({x + 0.03f, y - 0.04f, top}, {x + 0.16f, y + 0.04f, top + 0.16f}, stone);
    }
    if (stage == 1)
    {
        // The ruin ends here, before the towers, for which kTowers has height 0 in this stage.
        for (const Vec at : {Vec{0.25f, 0.65f}, Vec{-1.3f, 0.7f}, Vec{0.5f, -0.7f}}) Props::Put(model, "stones", at);
        return model;
    }
    const float tower = kTowers[stage - 1];
    for (const float side : {-1.0f, 1.0f})
        model.Box({kRoad + std::min(side * kInner, side * kOuter), -0.55f, 0},
                  {kRoad + std::max(side * kInner, side * kOuter), 0.55f, tower}, stone);
    if (stage < 4) Props::Put(model, "logs", {1.4f, 0.75f});
    // Closes the passage above 1.2. This needs towers higher than that, which is so from stage 3
    // on; the span itself comes with stage 4.
    if (stage > 3) model.Box({kRoad - kInner, -0.5f, 1.2f}, {kRoad + kInner, 0.5f, tower}, stone);
    if (stage < 5) return model;
    Body(model, {kRoad - 0.85f, -0.4f, tower}, {kRoad + 0.85f, 0.4f, tower + 0.5f}, {4});
    Roof(model, {kRoad - 1.15f, -0.7f, tower + 0.5f}, {kRoad + 1.15f, 0.7f, 0}, 0.6f, Shape::HipGable, Tiles());
    for (const float x : {-1.75f, 1.1f}) Flag(model, {x, 0.2f, 1.1f}, 0.9f, Rgb(0xC8321E));
    return model;
}

/// Weeds or flowers.
Solid Plants(int kind, bool flowers)
{
    constexpr uint32_t petals[] = {0xE85A6A, 0xF6D060, 0xF2F0F4, 0xB070D8};
    Solid model;
    for (int i = 0; i < 11; ++i)
    {
        // Each plant is 2.4 radians further round than the last, close to the golden angle, so
        // they don't line up in spokes. The square root keeps them evenly dense out to 0.32, and
        // `kind` turns the whole pattern.
        const float turn = float(i) * 2.4f + float(kind), far = 0.1f * std::sqrt(float(i));
        const Vec at{far * std::cos(turn), far * std::sin(turn), 0};
        model.Cone(at, 0.045f, 0, 0.12f + 0.03f * float((i + kind) % 3), Ground(Rgb(0x6E9844)), 4);
        // The cone widens upwards like a cup. It sits at 0.12, the height of the shortest stalks.
        if (flowers) model.Cone(at + Vec{0, 0, 0.12f}, 0.02f, 0.05f, 0.04f, Plain(Rgb(petals[(i + kind) % 4])), 6);
    }
    return model;
}

/// Small flowers that a meadow has here and there.
Solid Blossoms(int kind)
{
    constexpr uint32_t petals[] = {0xF0B0BC, 0xF0EBDC, 0xF2D468};
    Solid model;
    for (int i = 0; i < 8; ++i)
    {
        const float turn = float(i) * 2.4f + float(kind) * 2, far = 0.13f * std::sqrt(float(i) + 0.5f);
        const Vec at{far * std::cos(turn), far * std::sin(turn), 0.01f};
        // The first six flowers have one colour and the last two the next in the list: kind 1 has
        // six of petals[1] and two of petals[2].
        model.Cone(at, 0.03f, 0.02f, 0.02f, Plain(Rgb(petals[(kind + i / 6) % 3])), 6);
    }
    return model;
}

/// A gate tower three cells long; it stands along x.
Solid WallGate()
{
    Solid model;
    const Material brick = Brick(Rgb(0x8E8778));
    for (const float side : {-1.0f, 1.0f}) // reaches a wall that ends in the next cell
        Arm(model, {side, 0, 0}, 1.5f, 1.7f, 0.3f, 0, 0.85f, brick);
    model.Box({-1.5f, -0.42f, 0}, {-0.3f, 0.42f, 0.95f}, brick);
    model.Box({0.3f, -0.42f, 0}, {1.5f, 0.42f, 0.95f}, brick);
    // The lintel over a passage 0.6 wide and high. It goes 0.01 into both blocks to leave no gap.
    model.Box({-0.31f, -0.42f, 0.6f}, {0.31f, 0.42f, 0.95f}, brick);
    // Two closed leaves, 0.28 wide with a gap of 0.02 between them. They stand on the +y side
    // only, set slightly back from the wall's face at 0.42.
    for (const float x : {-0.15f, 0.15f})
        model.Box({x - 0.14f, 0.36f, 0}, {x + 0.14f, 0.40f, 0.6f}, Plain(Rgb(0x8A2A20)));
    Body(model, {-1.0f, -0.3f, 0.95f}, {1.0f, 0.3f, 1.38f}, {5});
    Roof(model, {-1.25f, -0.56f, 1.38f}, {1.25f, 0.56f, 0}, 0.24f, Shape::Hip, Tiles());
    Body(model, {-0.85f, -0.2f, 1.5f}, {0.85f, 0.2f, 1.85f}, {5});
    Roof(model, {-1.1f, -0.45f, 1.85f}, {1.1f, 0.45f, 0}, 0.42f, Shape::HipGable, Tiles());
    for (const float x : {-1.35f, 1.35f}) Flag(model, {x, 0.2f, 0.95f}, 0.8f, Rgb(0xC8321E));
    return model;
}

/// On two by two cells.
Solid WallTower()
{
    Solid model;
    model.Box({-1, -1, 0}, {1, 1, 1.05f}, Brick(Rgb(0x8E8778)));
    for (int i = 0; i < 4; ++i)
        for (float along = -0.93f; along < 1; along += 0.31f)
        {
            // Seven blocks for each side, from -0.93 to 0.93 in steps of 0.31. At 0.93, half a
            // block of 0.07 reaches exactly to the edge of the tower.
            const Vec p = kWays[i] * 0.93f + Vec{kWays[i].y, kWays[i].x, 0} * along;
            model.Box({p.x - 0.07f, p.y - 0.07f, 1.05f}, {p.x + 0.07f, p.y + 0.07f, 1.2f}, Brick(Rgb(0x7C7568)));
        }
    Body(model, {-0.55f, -0.55f, 1.05f}, {0.55f, 0.55f, 1.6f}, {3});
    Roof(model, {-0.85f, -0.85f, 1.6f}, {0.85f, 0.85f, 0}, 0.6f, Shape::Tent, Tiles());
    return model;
}

/// Props up the tower where no wall meets it.
Solid Buttress()
{
    Solid model;
    model.Cone({0, 0, 0}, 0.17f, 0.06f, 0.6f, Brick(Rgb(0x7C7568)), 8);
    return model;
}

/// Steps up to the height of the wall.
Solid Ramp()
{
    Solid model;
    // Boxes inside one another, all from x -0.5 on, each shorter and higher than the last. The
    // first is 0.121 high over the full cell, the seventh 0.847 high and ends at -0.28, so one
    // climbs towards -x to about the wall's 0.85.
    for (int i = 0; i < 7; ++i)
        model.Box({-0.5f, -0.3f, 0}, {0.5f - 0.13f * float(i), 0.3f, 0.121f * float(i + 1)}, Brick(Rgb(0x8E8778)));
    return model;
}

/// A stone bridge along x, with an arch for each two cells.
Solid Bridge(int cells)
{
    Solid model;
    const float half = float(cells) / 2;
    const float rise = std::min(0.62f, 0.16f * float(cells)); // as high as walkers go over it
    // A parabola, 0.08 high at both ends. One cell rises by 0.16 and three by 0.48; from four
    // cells on the limit of 0.62 holds.
    const auto deck = [=](float x) { return 0.08f + rise * (1 - x * x / (half * half)); };
    const Material stone = Brick(Rgb(0xA8A090));
    model.Sheet({-half, -0.36f, 0}, {half, 0.36f, 0}, cells * 6, 2, [=](float x, float) { return deck(x); }, stone);
    const int steps = cells * 8;
    for (int i = 0; i < steps; ++i)
    {
        const float a = half * (2 * float(i) / float(steps) - 1), b = half * (2 * float(i + 1) / float(steps) - 1);
        const auto arch = [=](float x)
        {
            // Runs from -1 to 1 over each stretch of 1.6 along x, with 0 in the middle of the
            // bridge, so an arch always stands there.
            const float t = 2 * (x / 1.6f + 0.5f - std::floor(x / 1.6f + 0.5f)) - 1;
            // Up to 0.42 high, but 0.12 below the deck at least, which keeps short bridges from
            // being cut through. The root's inside is negative where t is beyond about 0.82; there
            // the height is 0 and a pier remains.
            return std::max(0.0f, std::min(deck(x) - 0.12f, 0.42f * std::sqrt(std::max(0.0f, 1 - 1.5f * t * t))));
        };
        for (const float y : {-0.36f, 0.36f})
        {
            model.Quad({a, y, arch(a)}, {b, y, arch(b)}, {b, y, deck(b)}, {a, y, deck(a)}, stone);
            model.Quad({a, y, deck(a)}, {b, y, deck(b)}, {b, y, deck(b) + 0.11f}, {a, y, deck(a) + 0.11f},
                       Plain(Rgb(0xC4BCAC)));
            if (i % 4 == 0)
                model.Box({a - 0.03f, y - 0.03f, deck(a)}, {a + 0.03f, y + 0.03f, deck(a) + 0.18f},
                          Plain(Rgb(0xD2CABA)));
        }
    }
    return model;
}

// Gives a piece that runs along x its counterpart along y, so that gates, bridges and walls are
// modelled only once.
Solid Turned(const Solid& model)
{
    Solid turned;
    turned.Add(model, {}, 1);
    return turned;
}

// Chooses how Sown builds a plant: a bush from cones, a tree through Tree, or a grain through
// Tuft.
enum class Habit
{
    Bush,
    Tree,
    Grain
};

/// One crop in its field.
struct Crop
{
    const char* name;
    // Plants along each side of the field, so wheat with 10 has 100 tufts and lacquer with 2 has
    // four trees.
    int rows;
    float height, breadth;
    uint32_t young, ripe, fruit; // fruit 0: none
    Habit habit = Habit::Bush;
    float nod = 0; // how far the ears of a grain hang
};

// Two things depend on these entries besides their names: kRice takes the one at index 8, and Sown
// knows lacquer by its young colour. Keep both in step when the table changes.
constexpr Crop kCrops[] = {{"wheat", 10, 0.27f, 0.020f, 0x86B04A, 0xD8B24E, 0xF0CE6A, Habit::Grain, 0.2f},
                           {"ramie", 5, 0.42f, 0.07f, 0x5E9440, 0x4A7E38, 0},
                           {"cabbage", 4, 0.11f, 0.10f, 0x86B050, 0xA6CC6E, 0xD6E8A4},
                           {"soya", 5, 0.22f, 0.08f, 0x6A9A3E, 0xA09A48, 0xC8B860},
                           {"lacquer", 2, 0.70f, 0.17f, 0x6E9A46, 0x55803A, 0xB04A2C, Habit::Tree},
                           {"tea", 4, 0.20f, 0.11f, 0x4F8440, 0x3E7436, 0xB8D27A},
                           {"mulberry", 2, 0.62f, 0.18f, 0x7CA846, 0x5E9038, 0x5A2A4A, Habit::Tree},
                           {"millet", 7, 0.36f, 0.034f, 0x7FA644, 0xA8A048, 0xA87838, Habit::Grain, 0.9f},
                           {"rice", 8, 0.22f, 0.022f, 0x6FAE4C, 0xC8B450, 0xE6CE7A, Habit::Grain, 0.8f}};

constexpr const Crop& kRice = kCrops[8];

Image OnSoil(const Image& soil, const Image& plants)
{
    // Large enough for both pictures, each drawn in its middle with the soil first. Plants that
    // are higher than the soil's picture therefore extend it equally above and below.
    Image image(std::max(soil.Width(), plants.Width()), std::max(soil.Height(), plants.Height()));
    for (const Image* layer : {&soil, &plants})
        image.Draw(*layer, (image.Width() - layer->Width()) / 2, (image.Height() - layer->Height()) / 2);
    return image;
}

/// A tuft of thin stalks; `ripeness` from 0, without ears, to 1.
void Tuft(Solid& model, const Crop& crop, Vec at, float height, Colour leaf, float ripeness, int number)
{
    for (int i = 0; i < 3; ++i)
    {
        const float turn = float(number) * 1.7f + float(i) * 2.1f;
        const Vec out{std::cos(turn), std::sin(turn), 0};
        // Leans outwards by 0.16 of the height and reaches 0.8 to 1 of it, depending on the turn.
        const Vec top = at + out * (0.16f * height) + Vec{0, 0, height * (0.9f + 0.1f * std::sin(turn * 3))};
        Beam(model, at, top, 0.011f, Ground(leaf.Lit(0.9f + 0.12f * float(i))));
        if (ripeness <= 0) continue;
        const float length = (0.06f + crop.breadth) * ripeness;
        // Places the ear's tip. Wheat, with nod 0.2, still goes up by 0.7 of the length; millet,
        // with 0.9, goes far out and 0.35 of the length down, so it hangs.
        const Vec ear = top + out * (length * crop.nod) + Vec{0, 0, length * (1 - 1.5f * crop.nod)};
        Beam(model, top, ear, crop.breadth, Plain(Mix(leaf, Rgb(crop.fruit), ripeness).Lit(0.94f + 0.06f * float(i))));
    }
}

Solid Sown(const Crop& crop, int stage)
{
    Solid model;
    // Stage 5 is full growth. Plants don't start from nothing: at stage 1 the height is 0.36 of
    // the full one and the breadth 0.56.
    const float growth = float(stage) / 5;
    const Colour leaf = Mix(Rgb(crop.young), Rgb(crop.ripe), Smooth(0.5f, 1, growth));
    const float height = crop.height * (0.2f + 0.8f * growth), breadth = crop.breadth * (0.45f + 0.55f * growth);
    for (int i = 0; stage > 0 && i < crop.rows * crop.rows; ++i)
    {
        // Plants stand in a grid and are shifted by at most an eighth of a step each way. The
        // shift comes from the number i, so a field looks the same in each run. With 4 rows a step
        // is 0.23 and the shift up to 0.029.
        const float step = 0.92f / float(crop.rows), wild = 0.25f * step;
        const Vec at{-0.46f + step * (float(i % crop.rows) + 0.5f) + wild * (float(i * 7 % 5) / 4 - 0.5f),
                     -0.46f + step * (float(i / crop.rows) + 0.5f) + wild * (float(i * 3 % 5) / 4 - 0.5f), 0};
        // The young colour tells lacquer, which gets tree kind 0, from mulberry, which gets 4. A
        // new colour for lacquer in kCrops has to be entered here as well.
        if (crop.habit == Habit::Tree) Tree(model, at, height * 1.15f, crop.young == 0x6E9A46 ? 0 : 4);
        if (crop.habit == Habit::Grain) Tuft(model, crop, at, height, leaf, Smooth(0.4f, 1, growth), i);
        if (crop.habit != Habit::Bush) continue;
        // A bush is two cones, one that widens over the lower 0.55 of the height and one that
        // narrows above it. Both have the full breadth where they meet.
        model.Cone(at, breadth * 0.5f, breadth, height * 0.55f, Ground(leaf), 6);
        model.Cone(at + Vec{0, 0, height * 0.55f}, breadth, breadth * 0.2f, height * 0.45f, Ground(leaf.Lit(1.08f)), 6);
        if (stage >= 4 && crop.fruit)
            model.Cone(at + Vec{0, 0, height * 0.8f}, breadth * 0.55f, 0, height * 0.35f, Plain(Rgb(crop.fruit)), 5);
    }
    // Nothing is sown at stage 0, and this tiny cone keeps the model from being empty.
    if (stage == 0) model.Cone({0, 0, 0}, 0.01f, 0, 0.01f, Ground(leaf), 3);
    return model;
}

/// Ground that rises to a crest; `cells` wide.
Solid Hill(float cells, float height, int kind, const Material& slope = Slope())
{
    Solid model;
    const float half = cells / 2;
    const int steps = int(cells * 18);
    // Shifts the pattern by 61 for each kind, so that hills differ, and by 300 so that the
    // coordinates stay positive at these sizes.
    const auto clouds = [=](float x, float y, float size)
    { return Materials::Clouds(x * 40 + 300 + float(kind) * 61, y * 40 + 300, size); };
    model.Sheet(
        {-half, -half, 0}, {half, half, 0}, steps, steps,
        [=](float x, float y)
        {
            // 1 at the crest, falling outwards and reaching 0 at a distance that the clouds vary,
            // which gives an uneven foot. Beyond it the ground dips below 0; both formulas give 0
            // at the foot, so there is no step.
            const float rise = 1 - std::hypot(x, y) / half * (0.85f + 0.35f * clouds(x, y, 50));
            if (rise < 0) return rise * height;
            // Highest where the clouds are at 0.5 and 0 where they are at 0 or 1, which draws
            // narrow crests. Swapping x and y keeps this pattern apart from the others.
            const float ridge = 1 - std::abs(2 * clouds(y, x, 36) - 1);
            return height * rise * (0.55f + 0.45f * rise) * (0.35f + 0.5f * clouds(x, y, 20) + 0.9f * ridge * ridge);
        },
        slope);
    return model;
}

Solid Rocks(uint32_t tone, uint32_t vein, int kind)
{
    Solid model;
    for (int i = 0; i < 7; ++i)
    {
        const float turn = float(i) * 2.4f + float(kind), far = i ? 0.27f : 0;
        // Stone 0 is the large one in the middle; the six others stand around it at 0.27 and have
        // half the size. Sizes vary from 0.8 to 1.2 of that with the number.
        const float size = (i ? 0.11f : 0.22f) * (0.8f + 0.1f * float((i + kind) * 3 % 5));
        const Vec at{far * std::cos(turn), far * std::sin(turn), 0};
        model.Cone(at, size, size * 0.72f, size * 0.7f, Ground(Rgb(tone)), 6);
        // Continues the lower cone from its upper radius. The vein's colour goes on the tops of
        // stones 1, 3 and 5; with vein 0 they keep the rock's tone.
        model.Cone(at + Vec{0, 0, size * 0.7f}, size * 0.72f, size * 0.1f, size * 0.4f,
                   Ground(Rgb(i % 2 && vein ? vein : tone)), 5);
    }
    return model;
}

/// A white crust that joins its neighbours, with a few crystals.
Solid SaltFlat(int kind)
{
    Solid model;
    // Covers the cell from border to border, so neighbouring flats meet without a seam of ground.
    model.Box({-0.5f, -0.5f, 0}, {0.5f, 0.5f, 0.004f}, Ground(Rgb(0xC4BAA2)));
    for (int i = 0; i < 5; ++i)
    {
        const float turn = float(i) * 2.4f + float(kind) * 1.3f, far = 0.16f + 0.05f * float(i);
        const Vec at{far * std::cos(turn), far * std::sin(turn), 0.004f};
        model.Cone(at, 0.1f + 0.02f * float((i + kind) % 3), 0.01f, 0.12f + 0.03f * float(i % 3), Plain(Rgb(0xF6F6F2)),
                   6);
    }
    return model;
}

Solid Grove(int kind, int trees)
{
    Solid model;
    for (int i = 0; i < trees; ++i)
    {
        const float turn = float(i) * 2.4f + float(kind), far = 0.34f * std::sqrt(float(i) / float(trees));
        Tree(model, {far * std::cos(turn), far * std::sin(turn), 0}, 0.75f + 0.1f * float(i * 3 % 4), kind);
    }
    return model;
}

/// Spreads so many things over a cell of the world map.
Solid Wilds(int kind, int things, const std::function<void(Solid&, Vec at, int number)>& put)
{
    Solid model;
    for (int i = 0; i < things; ++i)
    {
        const float turn = float(i) * 2.39996f + float(kind) * 1.3f;
        // The square root gives each thing about the same area. With four things the distances go
        // from 0.29 to 0.77, and none stands right in the middle.
        const float far = 0.82f * std::sqrt((float(i) + 0.5f) / float(things));
        put(model, {far * std::cos(turn), far * std::sin(turn), 0}, i);
    }
    return model;
}

/// Mostly of one kind.
Solid Forest(int kind)
{
    return Wilds(kind, 22,
                 [=](Solid& model, Vec at, int i)
                 {
                     // The kind picks the main tree; each sixth one is of kind 3 instead. In
                     // forest 1 these are numbers 1, 7, 13 and 19.
                     constexpr int leaves[] = {0, 1, 4};
                     Tree(model, at, 0.62f + 0.08f * float((i * 3 + kind) % 5),
                          i % 6 == kind % 6 ? 3 : leaves[kind % 3]);
                 });
}

Solid Copse(int kind)
{
    // Four to six trees, the first three of one kind and the rest of the next: copse 1 has three
    // of kind 1 and two of kind 2.
    return Wilds(kind, 4 + kind % 3, [=](Solid& model, Vec at, int i)
                 { Tree(model, at, 0.7f + 0.1f * float((i + kind) % 4), kind + i / 3); });
}

Solid Heath(int kind)
{
    return Wilds(kind, 9,
                 [=](Solid& model, Vec at, int i)
                 {
                     // Each fourth spot has a small tree, the others weeds, or flowers where the
                     // number and kind add up to a multiple of 5.
                     if (i % 4 == kind % 4) return Tree(model, at, 0.34f + 0.05f * float(i % 3), kind % 2 ? 0 : 4);
                     model.Add(Plants(kind + i, (i + kind) % 5 == 0), at);
                 });
}

/// Boulders on stony ground.
Solid Crags(int kind)
{
    Solid model = Hill(2.1f, 0.1f, kind, Ground(Rgb(0x82885A)));
    // Four groups of rocks on a very low hill. Odd kinds take turns between the sizes 0.9 and 1.5,
    // even ones between 0.6 and 1.2.
    model.Add(Wilds(kind, 4, [=](Solid& ground, Vec at, int i)
                    { ground.Add(Rocks(0x9A968C, 0, kind + i), at, i % 4, 0.6f + 0.3f * float((i * 2 + kind) % 4)); }),
              {});
    return model;
}
} // namespace

void BuildPieces(Gallery& gallery)
{
    // Only a list of work: nothing in it is built before the call of InParallel at the end. What
    // the functions capture must still exist then.
    std::vector<std::pair<std::string, std::function<Image()>>> pieces;
    // The inner function holds copies of the name and the model's function, since the arguments
    // are often temporaries. Names that begin with wall/ get true as OnMap's second argument.
    const auto add = [&](const std::string& name, const std::function<Solid()>& model)
    { pieces.emplace_back(name, [=] { return model().OnMap(1, name.starts_with("wall/")); }); };
    for (int sides = 0; sides < 16; ++sides)
    {
        add("wall/city-" + std::to_string(sides), [=] { return Rampart(sides); });
        // The pictures' functions take `sides` by value, because the loop variable is gone when
        // they run. A reference to the court is enough, as kCourts lasts.
        for (const Court& court : kCourts)
            add(std::string("wall/") + court.name + '-' + std::to_string(sides),
                [=, &court] { return CourtWall(court, sides); });
    }
    add("wall/gate-1", WallGate);
    add("wall/gate-2", [] { return Turned(WallGate()); });
    add("wall/tower", WallTower);
    add("wall/buttress", Buttress);
    add("wall/ramp", Ramp);
    for (const Court& court : kCourts)
    {
        add(std::string("wall/") + court.name + "-gate-1", [&] { return CourtGate(court); });
        add(std::string("wall/") + court.name + "-gate-2", [&] { return Turned(CourtGate(court)); });
    }
    for (const int cells : {1, 2, 3, 4, 5, 6, 8})
    {
        add("bridge/1-" + std::to_string(cells), [=] { return Bridge(cells); });
        add("bridge/2-" + std::to_string(cells), [=] { return Turned(Bridge(cells)); });
    }
    for (const Crop& crop : kCrops)
        for (int stage = 0; stage <= 5; ++stage)
            pieces.emplace_back(std::string("crop/") + crop.name + '-' + std::to_string(stage),
                                [=, &gallery]
                                {
                                    // Rice stands in the paddy without neighbours, the other crops
                                    // on the field. These functions read the gallery while other
                                    // threads add to it, so Gallery has to allow both at once.
                                    const char* soil =
                                        std::string_view(crop.name) == kRice.name ? "land/paddy-0" : "land/field";
                                    return OnSoil(gallery[soil], Sown(crop, stage).OnMap());
                                });
    // Rice joins its neighbours, and its grown plants are pictures of their own.
    const Image seedlings = Sown(kRice, 1).OnMap();
    // Made at once, not in the list. One picture of seedlings, drawn once, goes onto all sixteen
    // paddies.
    for (int sides = 0; sides < 16; ++sides)
        gallery.Add("crop/seedlings-" + std::to_string(sides),
                    OnSoil(gallery["land/paddy-" + std::to_string(sides)], seedlings));
    for (int kind = 1; kind <= 3; ++kind)
    {
        const std::string number = std::to_string(kind);
        gallery.Add("land/blossoms-" + number, OnSoil(gallery["land/meadow-" + number], Blossoms(kind).OnMap(1, true)));
    }
    // These two are without soil; the stages are 3 and 5 of the same rice as above.
    add("crop/rice-green", [] { return Sown(kRice, 3); });
    add("crop/rice-ripe", [] { return Sown(kRice, 5); });
    for (int kind = 1; kind <= 8; ++kind)
    {
        const std::string number = std::to_string(kind);
        // Odd kinds are small hills, 1.2 cells wide and 0.4 high; even ones are 2 wide and 0.7
        // high.
        add("hill/" + number, [=] { return Hill(kind % 2 ? 1.2f : 2, kind % 2 ? 0.4f : 0.7f, kind); });
        add("tree/" + number, [=] { return Grove(kind, 1 + kind % 3); });
        // On the world map a mountain is higher than a city, and its foothills join it.
        const Material slope = Slope(Rgb(0x74813E));
        // Kinds 1 to 4 become world/66 to world/69, and kinds 5 to 8 become world/102 to
        // world/105.
        pieces.emplace_back("world/" + std::to_string(kind <= 4 ? 65 + kind : 97 + kind),
                            [=] { return Hill(2.6f, 1.6f, kind, slope).OnMap(1.5f); });
        pieces.emplace_back("foothill/" + number, [=] { return Hill(2.2f, 0.7f, kind, slope).OnMap(1.4f); });
        pieces.emplace_back("forest/" + number, [=] { return Forest(kind).OnMap(1.25f); });
        pieces.emplace_back("copse/" + number, [=] { return Copse(kind).OnMap(1.25f); });
        pieces.emplace_back("heath/" + number, [=] { return Heath(kind).OnMap(1.25f); });
        pieces.emplace_back("crag/" + number, [=] { return Crags(kind).OnMap(1.25f); });
    }
    for (int stage = 1; stage <= 5; ++stage)
        add("wall/gate-great-" + std::to_string(stage), [=] { return Turned(GreatGate(stage)); });
    for (int kind = 1; kind <= 4; ++kind)
    {
        const std::string number = std::to_string(kind);
        // Odd kinds run along x with a wavy top, even ones along y with a level top.
        add("wall/great-" + number, [=] { return kind % 2 ? GreatWall(kind) : Turned(GreatWall(kind)); });
        add("plant/weeds-" + number, [=] { return Plants(kind, false); });
        add("plant/flowers-" + number, [=] { return Plants(kind, true); });
        add("rock/stone-" + number, [=] { return Rocks(0x9A968C, 0, kind); });
        add("rock/iron-" + number, [=] { return Rocks(0x7A6A60, 0xA0522E, kind); });
        add("rock/gold-" + number, [=] { return Rocks(0x8A8274, 0xE8B83A, kind); });
        add("rock/salt-" + number, [=] { return SaltFlat(kind); });
        add("rock/copper-" + number, [=] { return Rocks(0x8A7A6A, 0x3E9A84, kind); });
    }
    // Each entry runs once, on whichever thread is free, so the order in which pictures are added
    // isn't fixed. If one throws, its thread takes no more work, the others go on, and the
    // exception comes out here after all have ended.
    InParallel(pieces.size(), [&](size_t i) { gallery.Add(pieces[i].first, pieces[i].second()); });
}
