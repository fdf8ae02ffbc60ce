/*
 * Builds famous monuments out of boxes, cones and quads, with brick, tiles and plaster from the
 * shared building parts. Each builder adds its pieces to the Solid it is given, placed relative to
 * `at`, and a table at the end makes the builders reachable by name. Several of them count on
 * being seen from the side of positive x and y: doors, trees and open sides are put there. Sizes
 * are computed from loop counters alone, so a monument comes out the same every time.
 */
#include "Props.h"
#include "Timber.h"

using namespace Timber;

namespace
{
const Colour kSand = Rgb(0xD8BC84), kTravertine = Rgb(0xD2BFA0);

void Pyramid(Solid& m, Vec at, float half)
{
    constexpr int steps = 17;
    for (int i = 0; i < steps; ++i)
    {
        // Moving in by `in` raises the step by 1.25 times as much, so the steps touch and the
        // whole is 1.25 * half high: 2.5 for a half of 2. The last step is brighter, as a
        // capstone.
        const float in = half * float(i) / steps, z = at.z + 1.25f * in;
        m.Box({at.x - half + in, at.y - half + in, z}, {at.x + half - in, at.y + half - in, z + 1.25f * half / steps},
              Plain(kSand.Lit(i == steps - 1 ? 1.2f : 0.96f + 0.06f * float(i % 3))));
    }
}

void Pyramids(Solid& m, Vec at)
{
    Pyramid(m, at + Vec{-1, -1, 0}, 2);
    Pyramid(m, at + Vec{2.1f, 0.5f, 0}, 1.2f);
    Pyramid(m, at + Vec{0.2f, 2.4f, 0}, 0.8f);
}

/// Rows of arches around the sand; the wall towards the viewer has lost the highest.
void Arena(Solid& m, Vec at)
{
    constexpr int arches = 40;
    constexpr float turn = 6.2832f / arches, floorHeight = 0.62f;
    m.Cone(at + Vec{0, 0, 0.02f}, 1.6f, 0.01f, 0.01f, Ground(Rgb(0xDCC490)), 30);
    for (int i = 0; i < arches; ++i)
    {
        // 0.7854 is an eighth of a turn, the direction of the viewer, so `towards` is largest for
        // the nearest part of the wall. With 40 arches, 18 pass the test and get two floors, which
        // opens the view onto the seats.
        const float a = float(i) * turn, b = a + turn, towards = std::cos(a + turn / 2 - 0.7854f);
        const int floors = towards > 0.1f ? 2 : 3;
        const auto on = [&](float angle, float far, float z)
        { return at + Vec{far * std::cos(angle), far * std::sin(angle), z}; };
        const float tall = float(floors) * floorHeight;
        m.Quad(on(a, 3.2f, 0), on(b, 3.2f, 0), on(b, 3.2f, tall), on(a, 3.2f, tall), Plaster(kTravertine));
        m.Quad(on(a, 3.2f, tall), on(b, 3.2f, tall), on(b, 2.9f, tall), on(a, 2.9f, tall),
               Plain(kTravertine.Lit(1.1f)));
        m.Quad(on(a, 2.9f, 0), on(b, 2.9f, 0), on(b, 2.9f, tall), on(a, 2.9f, tall), Plaster(kTravertine.Lit(0.9f)));
        for (int row = 0; row < 6; ++row) // the seats
        {
            // Six rows of 0.22 lead from the inner wall at 2.9 down to 1.58, just inside the
            // sand's radius of 1.6, so no gap shows. The second quad of a row closes its front
            // down to the ground.
            const float from = 2.9f - 0.22f * float(row), z = std::min(tall, 1.2f) * (1 - float(row) / 6.5f);
            m.Quad(on(a, from, z), on(b, from, z), on(b, from - 0.22f, z), on(a, from - 0.22f, z),
                   Plain(kTravertine.Lit(row % 2 ? 0.86f : 1)));
            m.Quad(on(a, from - 0.22f, z), on(b, from - 0.22f, z), on(b, from - 0.22f, 0), on(a, from - 0.22f, 0),
                   Plain(kTravertine.Lit(0.74f)));
        }
        for (int floor = 0; floor < floors; ++floor)
        {
            const float z = floorHeight * float(floor), side = 0.24f * turn;
            // `part` runs from 0 to 1 across one segment. The radius is a little more than the
            // wall's 3.2, or the dark openings would lie in the same surface as the plaster.
            const auto arch = [&](float part, float height) { return on(a + turn * part, 3.215f, z + height); };
            m.Quad(arch(0.24f, 0.06f), arch(0.76f, 0.06f), arch(0.76f, 0.36f), arch(0.24f, 0.36f),
                   Plain(Rgb(0x4A3828)));
            m.Quad(arch(0.24f, 0.36f), arch(0.76f, 0.36f), arch(0.62f, 0.47f), arch(0.38f, 0.47f),
                   Plain(Rgb(0x4A3828)));
            // Starting a little before the segment makes neighbouring beams overlap at the
            // corners.
            Beam(m, on(a - side, 3.23f, z + floorHeight - 0.04f), on(b, 3.23f, z + floorHeight - 0.04f), 0.07f,
                 Plain(kTravertine.Lit(1.08f)));
        }
    }
}

/// Terraces full of trees, with water that falls from one to the next.
void HangingGardens(Solid& m, Vec at)
{
    constexpr int terraces = 4;
    for (int i = 0; i < terraces; ++i)
    {
        const float half = 3.3f - 0.78f * float(i), z = 0.75f * float(i);
        // Each terrace also moves back by 0.25, which widens the planted ledges in view: the
        // lowest is 1.03 deep there and 0.53 at the back.
        const Vec middle = at + Vec{-0.25f * float(i), -0.25f * float(i), z};
        m.Box(middle - Vec{half, half, 0}, middle + Vec{half, half, 0.75f}, Brick(Rgb(0xC49A68)));
        m.Box(middle + Vec{-half + 0.12f, -half + 0.12f, 0.75f}, middle + Vec{half - 0.12f, half - 0.12f, 0.78f},
              Ground(Rgb(0x7C9C48)));
        for (int k = 0; k < 5 * (terraces - i); ++k) // along the two sides in view
        {
            // Trees come in pairs, one for each side, as k / 2 drops the remainder. On the lowest
            // terrace the ten pairs run from 0.83 to -0.79 of `half`.
            const float along = half * (0.92f - 1.8f * (float(k / 2) + 0.5f) / (2.5f * float(terraces - i)));
            const Vec edge = k % 2 ? Vec{half - 0.32f, along, 0.78f} : Vec{along, half - 0.32f, 0.78f};
            Tree(m, middle + edge, 0.75f + 0.12f * float(k % 3), (k * 3 + i) % 5);
            m.Cone(middle + edge + (k % 2 ? Vec{0.3f, 0.2f, -0.35f} : Vec{0.2f, 0.3f, -0.35f}), 0.02f, 0.14f, 0.36f,
                   Ground(Rgb(0x6A9A4A)), 7);
        }
        const Vec fall = middle + Vec{half + 0.01f, 0, 0};
        // The water stands 0.03 out from the wall and 0.02 above the lawn, so it shows on both.
        m.Box(fall + Vec{-0.4f, -0.22f, 0}, fall + Vec{0.02f, 0.22f, 0.8f}, Plain(Rgb(0x9ED4E4)));
    }
    Body(m, at + Vec{-1.3f, -1.3f, 3.03f}, at + Vec{-0.3f, -0.3f, 3.6f}, {3, Rgb(0x3F6E96), true});
    Roof(m, at + Vec{-1.5f, -1.5f, 3.6f}, at + Vec{-0.1f, -0.1f, 0}, 0.5f, Shape::Tent, Tiles(Rgb(0x3F7AA8)));
}

Solid ClaySoldier(int kind)
{
    Solid m;
    // Every third kind is darker; ClayArmy passes file plus rank, which turns these into
    // diagonals.
    const Material coat = Plain(Rgb(kind % 3 ? 0xC49878 : 0xB08468));
    m.Cone({}, 0.14f, 0.14f, 0.36f, Plain(Rgb(0x8E6A54)), 8);
    m.Cone({0, 0, 0.32f}, 0.22f, 0.15f, 0.26f, coat, 8);
    m.Cone({0, 0, 0.58f}, 0.15f, 0.22f, 0.26f, coat, 8);
    m.Cone({0, 0, 0.84f}, 0.22f, 0.07f, 0.06f, coat, 8);
    m.Cone({0, 0, 0.9f}, 0.1f, 0.13f, 0.16f, Plain(Rgb(0xDCB696)), 8);
    m.Cone({0, 0, 1.06f}, 0.13f, 0.05f, 0.12f, Plain(Rgb(0x5E4438)), 8);
    return m;
}

/// In ranks between walls of earth.
void ClayArmy(Solid& m, Vec at)
{
    constexpr int ranks = 4, files = 9;
    constexpr float apart = 1.7f;
    const Material earth = Ground(Rgb(0xA88658));
    // One more wall than ranks, so that each rank stands between two. The inner loop skips the
    // extra round, and the end towards positive x stays open.
    for (int rank = 0; rank <= ranks; ++rank)
    {
        const float y = apart * (float(rank) - 0.5f * ranks);
        m.Box(at + Vec{-3.6f, y - 0.16f, 0}, at + Vec{3.5f, y + 0.16f, 0.4f}, earth);
        for (int i = 0; i < files && rank < ranks; ++i)
            m.Add(ClaySoldier(i + rank), at + Vec{0.74f * float(i) - 2.8f, y + apart / 2, 0});
    }
    m.Box(at + Vec{-3.6f, -2 * apart, 0}, at + Vec{-3.3f, 2 * apart, 0.4f}, earth);
}

/// Round as heaven: three blue roofs above three terraces of marble.
void RoundTemple(Solid& m, Vec at)
{
    constexpr int sides = 32;
    for (int i = 0; i < 3; ++i)
    {
        const float radius = 3.5f - 0.55f * float(i), z = 0.28f * float(i);
        m.Cone(at + Vec{0, 0, z}, radius, radius, 0.28f, Plain(Rgb(0xD8D2C4)), sides);
        for (int post = 0; post < 2 * sides; ++post) // the balustrade
        {
            const float turn = float(post) * 3.14159f / sides;
            m.Cone(at + Vec{(radius - 0.06f) * std::cos(turn), (radius - 0.06f) * std::sin(turn), z + 0.28f}, 0.035f,
                   0.035f, 0.14f, Plain(Rgb(0xF2EEE4)), 5);
        }
    }
    const Material tiles = Tiles(Rgb(0x2F5F96));
    for (int floor = 0; floor < 3; ++floor)
    {
        const float radius = 1.75f - 0.45f * float(floor), z = 0.84f + 1.15f * float(floor), top = z + 0.72f;
        // A roof is two cones that meet at `bend`, halfway in. Its neck of 1.3 on the first floor
        // fits round the next wall of 1.25, and its top at z + 1.24 passes the next floor's start
        // at z + 1.15, so the joint is closed.
        const float eaves = radius + 0.42f, neck = floor < 2 ? radius - 0.45f : 0.12f, bend = 0.5f * (radius + neck);
        m.Cone(at + Vec{0, 0, z}, radius - 0.05f, radius - 0.05f, 0.72f, Plain(Rgb(floor ? 0x3E7AA0 : 0xC08A50)),
               sides);
        for (int pillar = 0; pillar < 16; ++pillar)
        {
            const float turn = float(pillar) * 0.3927f;
            m.Cone(at + Vec{radius * std::cos(turn), radius * std::sin(turn), z}, 0.07f, 0.07f, 0.72f, Plain(kRed), 7);
        }
        m.Cone(at + Vec{0, 0, top - 0.03f}, eaves, eaves, 0.05f, Plain(Rgb(0x2C4A6A)), sides);
        m.Cone(at + Vec{0, 0, top + 0.02f}, eaves, bend, 0.3f, tiles, sides);
        m.Cone(at + Vec{0, 0, top + 0.32f}, bend, neck, floor < 2 ? 0.2f : 0.75f, tiles, sides);
    }
    m.Cone(at + Vec{0, 0, 4.9f}, 0.16f, 0.2f, 0.16f, Plain(kGold), 10);
    m.Cone(at + Vec{0, 0, 5.06f}, 0.2f, 0, 0.3f, Plain(kGold), 10);
}

/// Of bare brick, narrower from floor to floor.
void BrickPagoda(Solid& m, Vec at)
{
    const Material brick = Brick(Rgb(0xC0A078));
    m.Box(at + Vec{-1.8f, -1.8f, 0}, at + Vec{1.8f, 1.8f, 0.4f}, Brick(Rgb(0xA89478)));
    float z = 0.4f;
    for (int floor = 0; floor < 7; ++floor)
    {
        const float half = 1.35f - 0.13f * float(floor), tall = 0.82f - 0.06f * float(floor);
        m.Box(at + Vec{-half, -half, z}, at + Vec{half, half, z + tall}, brick);
        for (int ledge = 0; ledge < 3; ++ledge)
        {
            // Three ledges of 0.05 step outwards; their total of 0.15 is added to z below and must
            // change with them.
            const float out = half + 0.05f + 0.05f * float(ledge), from = z + tall + 0.05f * float(ledge);
            m.Box(at + Vec{-out, -out, from}, at + Vec{out, out, from + 0.05f},
                  Plain(Rgb(0x9C7E58).Lit(1 + 0.1f * float(ledge))));
        }
        const float door = 0.16f, top = z + 0.62f * tall; // on the two sides in view
        m.Box(at + Vec{half, -door, z + 0.04f}, at + Vec{half + 0.01f, door, top}, Plain(Rgb(0x4A2E20)));
        m.Box(at + Vec{-door, half, z + 0.04f}, at + Vec{door, half + 0.01f, top}, Plain(Rgb(0x4A2E20)));
        z += tall + 0.15f;
    }
    // The roof's half width of 0.72 equals the reach of the seventh floor's topmost ledge.
    Roof(m, at + Vec{-0.72f, -0.72f, z}, at + Vec{0.72f, 0.72f, 0}, 0.5f, Shape::Tent, Tiles(Rgb(0x6A6450)));
}
} // namespace

// The builders are local to this file, so a new one can be found only once it has an entry here.
// Keys must differ: a map keeps the first of two equal ones.
const std::map<std::string, Props::Prop*> Props::kMonuments = {{"pyramids", Pyramids},
                                                               {"arena", Arena},
                                                               {"hanging-gardens", HangingGardens},
                                                               {"clay-army", ClayArmy},
                                                               {"round-temple", RoundTemple},
                                                               {"brick-pagoda", BrickPagoda}};
