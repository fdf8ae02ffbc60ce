/*
 * Builds small models of street things and trees out of boxes, cones, quads and roofs, and adds
 * them to a Solid at a given place. Put finds a name in one of several tables and calls the
 * function behind it with the model and the place. Those functions measure in model units with z
 * upwards, offset their parts from the place and keep no state between calls. Stacked parts rest
 * on heights written out as numbers, so a change to one part has to be carried on to those above
 * it.
 */
#include "Props.h"
#include "Timber.h"

#include <stdexcept>

using namespace Timber;

namespace
{
const Material kClay = Plain(Rgb(0xB06A3E)), kStone = Brick(Rgb(0xA8A296)), kPlank = Plain(Rgb(0xB08350));

// Two cones end to end form the belly: the widest ring, 0.09, lies at height 0.07, and the pot
// ends at 0.15.
void Pot(Solid& m, Vec at)
{
    m.Cone(at, 0.05f, 0.09f, 0.07f, kClay, 8);
    m.Cone(at + Vec{0, 0, 0.07f}, 0.09f, 0.05f, 0.08f, kClay, 8);
}

void Jars(Solid& m, Vec at)
{
    // The first pair fixes the element type of the list and the bare braces after it are converted
    // to that type, so the first has to stay spelled out.
    for (const auto& [x, y] : {std::pair(0.0f, 0.0f), {0.2f, 0.02f}, {0.1f, 0.18f}, {-0.1f, 0.2f}})
        Pot(m, at + Vec{x, y, 0});
}

void Sacks(Solid& m, Vec at)
{
    const Material cloth = Plain(Rgb(0xD8C08C));
    // Four sacks stand in a square and the fifth lies over their middle. A sack is 0.07 + 0.06 =
    // 0.13 high, so starting the fifth at 0.12 sinks it slightly and leaves no gap.
    for (const auto& [x, y, z] : {Vec{0, 0, 0}, {0.17f, 0, 0}, {0, 0.17f, 0}, {0.17f, 0.17f, 0}, {0.08f, 0.08f, 0.12f}})
    {
        m.Cone(at + Vec{x, y, z}, 0.08f, 0.09f, 0.07f, cloth, 8);
        m.Cone(at + Vec{x, y, z + 0.07f}, 0.09f, 0.03f, 0.06f, cloth, 8);
    }
}

void Barrels(Solid& m, Vec at)
{
    for (const auto& [x, y] : {std::pair(0.0f, 0.0f), {0.2f, 0.05f}, {0.08f, 0.2f}})
    {
        // The lower half widens to 0.09 and the upper one narrows from it; both need the same
        // radius where they meet at 0.1, or a step shows.
        m.Cone(at + Vec{x, y, 0}, 0.07f, 0.09f, 0.1f, kPlank, 10);
        m.Cone(at + Vec{x, y, 0.1f}, 0.09f, 0.07f, 0.1f, Plain(Rgb(0x96693E)), 10);
    }
}

void Well(Solid& m, Vec at)
{
    m.Cone(at, 0.26f, 0.26f, 0.2f, kStone, 12);
    // Cone closes its top, so the well is a full drum; the water is a thin disc laid over that lid
    // at 0.2 and leaves a stone rim from 0.18 outwards.
    m.Cone(at + Vec{0, 0, 0.2f}, 0.18f, 0.02f, 0.005f, Plain(Rgb(0x2A4A58)), 12);
    Posts(m, at, 0.5f, 0.02f, 0.62f, kRed);
    Roof(m, at + Vec{-0.42f, -0.36f, 0.6f}, at + Vec{0.42f, 0.36f, 0}, 0.24f, Shape::Gable, Tiles());
    Beam(m, at + Vec{-0.25f, 0, 0.46f}, at + Vec{0.25f, 0, 0.46f}, 0.05f, kPlank);
}

void Drum(Solid& m, Vec at)
{
    Posts(m, at, 0.24f, 0.16f, 0.2f);
    m.Cone(at + Vec{0, 0, 0.18f}, 0.13f, 0.16f, 0.1f, Plain(Rgb(0xB8301E)), 12);
    m.Cone(at + Vec{0, 0, 0.28f}, 0.16f, 0.13f, 0.1f, Plain(Rgb(0xB8301E)), 12);
    // The body ends at 0.28 + 0.1 = 0.38. The skin starts 0.001 higher, because at equal depth the
    // renderer keeps the face drawn first, which would be the red lid.
    m.Cone(at + Vec{0, 0, 0.381f}, 0.12f, 0.01f, 0.005f, Plain(Rgb(0xF0DDB0)), 12);
}

void Censer(Solid& m, Vec at)
{
    const Material bronze = Plain(Rgb(0x8A7A44));
    m.Cone(at, 0.10f, 0.05f, 0.1f, bronze, 8);
    m.Cone(at + Vec{0, 0, 0.1f}, 0.08f, 0.16f, 0.1f, bronze, 10);
    m.Cone(at + Vec{0, 0, 0.2f}, 0.16f, 0.05f, 0.02f, Plain(Rgb(0xC8B890)), 10);
    // The sticks start at 0.2, inside the lid that rises to 0.22, so their feet are hidden.
    for (const float x : {-0.05f, 0.0f, 0.05f})
        Beam(m, at + Vec{x, 0, 0.2f}, at + Vec{x, 0, 0.34f}, 0.014f, Plain(Rgb(0xE0503A)));
}

void Bell(Solid& m, Vec at)
{
    Posts(m, at, 0.4f, 0.02f, 0.55f, kRed);
    Beam(m, at + Vec{-0.26f, 0, 0.55f}, at + Vec{0.26f, 0, 0.55f}, 0.06f, Plain(kRed));
    // Cone makes no underside, which leaves the bell open below.
    m.Cone(at + Vec{0, 0, 0.2f}, 0.14f, 0.10f, 0.25f, Plain(Rgb(0x9A8440)), 12);
    m.Cone(at + Vec{0, 0, 0.45f}, 0.10f, 0.02f, 0.06f, Plain(Rgb(0x9A8440)), 12);
}

void Lanterns(Solid& m, Vec at)
{
    Beam(m, at, at + Vec{0, 0, 0.62f}, 0.035f, Plain(kDarkWood));
    Beam(m, at + Vec{-0.14f, 0, 0.58f}, at + Vec{0.14f, 0, 0.58f}, 0.03f, Plain(kDarkWood));
    for (const float x : {-0.12f, 0.12f}) Lantern(m, at + Vec{x, 0, 0.44f});
}

void Banner(Solid& m, Vec at)
{
    Beam(m, at, at + Vec{0, 0, 1.1f}, 0.035f, Plain(kDarkWood));
    Beam(m, at + Vec{-0.02f, 0, 1.05f}, at + Vec{0.22f, 0, 1.05f}, 0.025f, Plain(kDarkWood));
    // A single sheet is enough for the cloth: the renderer turns the normal round where a back is
    // seen, so both sides are shaded properly.
    m.Quad(at + Vec{0.03f, 0.01f, 1.04f}, at + Vec{0.21f, 0.01f, 1.04f}, at + Vec{0.21f, 0.01f, 0.5f},
           at + Vec{0.03f, 0.01f, 0.5f}, Plain(Rgb(0xC23A22)));
    m.Cone(at + Vec{0, 0, 1.1f}, 0.03f, 0, 0.08f, Plain(kGold), 6);
}

void Hay(Solid& m, Vec at)
{
    m.Cone(at, 0.24f, 0.22f, 0.16f, Thatch(), 10);
    m.Cone(at + Vec{0, 0, 0.16f}, 0.25f, 0.02f, 0.28f, Thatch(), 10);
}

void Stall(Solid& m, Vec at)
{
    // The place picks the colour, so neighbouring stalls differ and a stall keeps its cloth from
    // run to run. At (1, 0.5) the sum is 3 + 2.5 + 40 = 45.5, floored to 45, and 45 % 4 gives
    // colour 1. The index must not be negative, so 3x + 5y has to be at least -40.
    const int tone = int(std::floor(at.x * 3 + at.y * 5 + 40)) % 4;
    constexpr uint32_t cloths[] = {0xC83A28, 0xE0A436, 0x3C7E9C, 0x4E8A4A};
    Posts(m, at, 0.62f, 0.44f, 0.5f, kWood);
    m.Box(at + Vec{-0.30f, -0.02f, 0}, at + Vec{0.30f, 0.22f, 0.18f}, kPlank);
    for (int i = 0; i < 5; ++i)
        m.Cone(at + Vec{-0.22f + 0.11f * float(i), 0.1f, 0.18f}, 0.045f, 0.02f, 0.05f,
               Plain(Rgb(cloths[(tone + i) % 4]).Lit(1.15f)), 7);
    // Six strips of 0.127 make the awning, the even ones in the stall's colour and the odd ones
    // cream. Sheet hands the function model coordinates and ignores the z of its corners, hence
    // the y - at.y and the added at.z. The cloth hangs from 0.66 in the middle to about 0.48 at
    // the edges, where 0.34 to the power 1.4 is 0.22.
    for (int i = 0; i < 6; ++i)
    {
        const float x = at.x - 0.38f + 0.127f * float(i);
        m.Sheet(
            {x, at.y - 0.34f, 0}, {x + 0.127f, at.y + 0.34f, 0}, 1, 6,
            [=](float, float y) { return at.z + 0.66f - 0.8f * std::pow(std::abs(y - at.y), 1.4f); },
            Plain(i % 2 ? Rgb(0xF4E6C6) : Rgb(cloths[tone])));
    }
}

void Stage(Solid& m, Vec at)
{
    m.Box(at + Vec{-0.75f, -0.6f, 0}, at + Vec{0.75f, 0.6f, 0.28f}, Brick(Rgb(0xB0A490)));
    m.Box(at + Vec{-0.74f, -0.59f, 0.28f}, at + Vec{0.74f, 0.59f, 0.30f}, Plain(Rgb(0xB0603C)));
    // The back wall stands at negative y, the far side in the map view, where nearness grows with
    // x + y; the front stays open.
    m.Box(at + Vec{-0.6f, -0.5f, 0.3f}, at + Vec{0.6f, -0.44f, 0.85f}, Plain(Rgb(0xA82C20)));
    Body(m, at + Vec{-0.62f, -0.48f, 0.3f}, at + Vec{0.62f, 0.48f, 0.88f}, {2, kRed, true, false});
    Roof(m, at + Vec{-0.9f, -0.76f, 0.88f}, at + Vec{0.9f, 0.76f, 0}, 0.55f, Shape::HipGable, Tiles(kGoldTiles));
}

void Stele(Solid& m, Vec at)
{
    m.Box(at + Vec{-0.16f, -0.1f, 0}, at + Vec{0.16f, 0.1f, 0.12f}, kStone);
    m.Box(at + Vec{-0.11f, -0.04f, 0.12f}, at + Vec{0.11f, 0.04f, 0.62f}, Plain(Rgb(0x8C887E)));
    m.Box(at + Vec{-0.13f, -0.05f, 0.62f}, at + Vec{0.13f, 0.05f, 0.7f}, Plain(Rgb(0xA49E90)));
}

void Lion(Solid& m, Vec at)
{
    const Material stone = Plain(Rgb(0xC9C2B2));
    m.Box(at + Vec{-0.09f, -0.09f, 0}, at + Vec{0.09f, 0.09f, 0.12f}, kStone);
    m.Cone(at + Vec{0, 0, 0.12f}, 0.08f, 0.05f, 0.14f, stone, 8);
    // The head starts at 0.24, below the body's top at 0.26, and is moved a little towards the
    // viewer.
    m.Cone(at + Vec{0.01f, 0.02f, 0.24f}, 0.075f, 0.03f, 0.1f, stone, 8);
}

void Pond(Solid& m, Vec at)
{
    m.Cone(at, 0.46f, 0.43f, 0.05f, kStone, 14);
    // Layers are lifted by hair's breadths so that none ties in depth with the one below: the
    // basin's lid is at 0.05, the water runs from 0.051 to 0.053 and the leaves start at 0.054.
    m.Cone(at + Vec{0, 0, 0.051f}, 0.38f, 0.01f, 0.002f, Water(), 14);
    for (const auto& [x, y] : {std::pair(0.12f, 0.1f), {-0.16f, 0.06f}, {0.02f, -0.2f}})
        m.Cone(at + Vec{x, y, 0.054f}, 0.07f, 0.01f, 0.008f, Ground(Rgb(0x5E9A52)), 8);
    m.Cone(at + Vec{0.12f, 0.1f, 0.06f}, 0.02f, 0.045f, 0.05f, Plain(Rgb(0xF3A8BC)), 7);
}

void Bamboo(Solid& m, Vec at)
{
    for (int i = 0; i < 9; ++i)
    {
        // Nine stems in three rows, with 0.03 more shift per row. The remainders by 2 and 4 vary
        // lean and height without chance: stem 5 stands at (0.21, 0.1), leans 0.03 and is 0.65 +
        // 0.08 = 0.73 high.
        const float x = 0.09f * float(i % 3) + 0.03f * float(i / 3), y = 0.1f * float(i / 3);
        const Vec foot = at + Vec{x, y, 0}, top = foot + Vec{0.03f * float(i % 2), 0.02f, 0.65f + 0.08f * float(i % 4)};
        Beam(m, foot, top, 0.02f, Plain(Rgb(0x8CA850)));
        // Tufts sit at shares of the stem from foot to top, so they follow its lean.
        for (const float part : {0.5f, 0.72f, 0.94f})
            m.Cone(foot + (top - foot) * part, 0.09f, 0, 0.09f, Ground(Rgb(0x6E9C46)), 5);
    }
}

void Flower(Solid& m, Vec at)
{
    m.Cone(at, 0.16f, 0.14f, 0.05f, Ground(Rgb(0x6A9A4A)), 9);
    constexpr uint32_t petals[] = {0xE85A6A, 0xF6D060, 0xF2F0F4, 0xC070D0};
    // A turn of 2.4 radians, about 137.5 degrees, spreads seven blossoms round the ring at uneven
    // gaps of 32.5 to 85 degrees, which looks grown rather than planted.
    for (int i = 0; i < 7; ++i)
        m.Cone(at + Vec{0.1f * std::cos(float(i) * 2.4f), 0.1f * std::sin(float(i) * 2.4f), 0.05f}, 0.025f, 0.035f,
               0.04f, Plain(Rgb(petals[i % 4])), 6);
}

void Gate(Solid& m, Vec at) // a memorial archway
{
    for (const float x : {-0.62f, -0.26f, 0.26f, 0.62f})
    {
        // The posts at 0.26 rise to 0.95, where the middle roof is set, and those at 0.62 stop at
        // 0.72, the height of the side roofs. Change these together.
        const float tall = std::abs(x) < 0.4f ? 0.95f : 0.72f;
        m.Box(at + Vec{x - 0.07f, -0.08f, 0}, at + Vec{x + 0.07f, 0.08f, 0.12f}, kStone);
        Beam(m, at + Vec{x, 0, 0}, at + Vec{x, 0, tall}, 0.08f, Plain(kRed));
    }
    m.Box(at + Vec{-0.3f, -0.04f, 0.74f}, at + Vec{0.3f, 0.04f, 0.9f}, Plain(Rgb(0x2F6FA0)));
    // The gold plate reaches to 0.055, past the blue beam's face at 0.04, so it stands out in
    // front.
    m.Box(at + Vec{-0.16f, 0.03f, 0.77f}, at + Vec{0.16f, 0.055f, 0.87f}, Plain(kGold));
    Roof(m, at + Vec{-0.42f, -0.2f, 0.95f}, at + Vec{0.42f, 0.2f, 0}, 0.22f, Shape::Hip, Tiles(kGreenTiles));
    for (const float x : {-0.46f, 0.46f})
    {
        m.Box(at + Vec{x - 0.18f, -0.035f, 0.56f}, at + Vec{x + 0.18f, 0.035f, 0.68f}, Plain(Rgb(0x2F6FA0)));
        Roof(m, at + Vec{x - 0.26f, -0.17f, 0.72f}, at + Vec{x + 0.26f, 0.17f, 0}, 0.16f, Shape::Hip,
             Tiles(kGreenTiles));
    }
}

void Washing(Solid& m, Vec at)
{
    constexpr uint32_t cloths[] = {0xF2EEE2, 0x4A78A4, 0xE6DCC4, 0xA85040};
    for (const float x : {-0.42f, 0.42f}) Beam(m, at + Vec{x, 0, 0}, at + Vec{x, 0, 0.46f}, 0.03f, kPlank);
    Beam(m, at + Vec{-0.42f, 0, 0.44f}, at + Vec{0.42f, 0, 0.44f}, 0.012f, kPlank);
    for (int i = 0; i < 4; ++i)
    {
        const Vec left = at + Vec{0.19f * float(i) - 0.36f, 0.01f, 0.44f}, right = left + Vec{0.15f, 0, 0};
        const Vec down{0, 0, -0.16f - 0.05f * float(i % 2)};
        // The corners run round the cloth's edge, as Quad needs. The loop uses i directly as the
        // colour index, so its count must not exceed the list.
        m.Quad(left, right, right + down, left + down, Plain(Rgb(cloths[i])));
    }
}

void Fence(Solid& m, Vec at)
{
    for (int i = 0; i < 5; ++i)
        Beam(m, at + Vec{0.2f * float(i) - 0.4f, 0, 0}, at + Vec{0.2f * float(i) - 0.4f, 0, 0.24f}, 0.03f, kPlank);
    for (const float z : {0.09f, 0.19f}) Beam(m, at + Vec{-0.42f, 0, z}, at + Vec{0.42f, 0, z}, 0.02f, kPlank);
}

// This and the other tables are filled while the program starts, in an order that is not fixed
// between source files, so Put must not be called from another static initialiser.
const std::map<std::string, Props::Prop*> kStreet = {
    {"pot", Pot},        {"jars", Jars},     {"sacks", Sacks},   {"barrels", Barrels},   {"well", Well},
    {"drum", Drum},      {"censer", Censer}, {"bell", Bell},     {"lanterns", Lanterns}, {"banner", Banner},
    {"hay", Hay},        {"stall", Stall},   {"stage", Stage},   {"stele", Stele},       {"lion", Lion},
    {"pond", Pond},      {"bamboo", Bamboo}, {"flower", Flower}, {"gate", Gate},         {"fence", Fence},
    {"washing", Washing}};

/// How tall, and which leaves.
const std::map<std::string, std::pair<float, int>> kTrees = {
    {"leafy", {1, 0}}, {"pine", {1.1f, 1}}, {"plum", {0.9f, 2}}, {"maple", {1, 3}}, {"willow", {1.1f, 4}}};
} // namespace

// The tables are tried in a fixed order and the first match wins, so a name in an earlier table
// hides the same name in a later one. "pine", for instance, becomes Tree with height 1.1 and
// leaves 1. An unknown name throws before anything is added to the model.
void Props::Put(Solid& model, const std::string& name, Vec at)
{
    if (const auto tree = kTrees.find(name); tree != kTrees.end())
        Tree(model, at, tree->second.first, tree->second.second);
    else if (const auto thing = kStreet.find(name); thing != kStreet.end())
        thing->second(model, at);
    else if (const auto craft = kCrafts.find(name); craft != kCrafts.end())
        craft->second(model, at);
    else if (const auto monument = kMonuments.find(name); monument != kMonuments.end())
        monument->second(model, at);
    else
        throw std::invalid_argument("no such thing to build: " + name);
}
