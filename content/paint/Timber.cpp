/*
 * Colours surfaces and builds the parts that houses and trees are made of. A skin works out its
 * colour from the place, the outward direction and the material's tone, so patterns need no
 * textures and carry on across neighbouring faces. The builders keep no state of their own: they
 * append shapes to the Solid they are given, the larger ones by way of Beam and the materials
 * here. In Roof a single height function shapes the cloth, the eaves and the ridges, so a change
 * to it moves them together.
 */
#include "Timber.h"
#include "Materials.h"

namespace Timber
{
namespace
{
using Materials::Clouds;

/// The place along a wall or across a slope.
float Along(Vec at, Vec normal) { return std::abs(normal.x) > std::abs(normal.y) ? at.y : at.x; }
// Counts up from the next lower whole number, so patterns run on unbroken below zero: Part(-0.25)
// is 0.75, where fmod would give -0.25.
float Part(float x) { return x - std::floor(x); }
float Noise(Vec at, float size) { return Clouds(at.x * 60 + 500, (at.y * 1.3f + at.z) * 60 + 500, size); }

Colour TileSkin(Vec at, Vec normal, Colour tone)
{
    // A row is shaded as a half round: the sine is 0 at its edges and 1 in its middle, so the
    // light goes from 0.62 to 1.17. Along stays the same down a slope, so rows run from ridge to
    // eaves.
    const float row = Part(Along(at, normal) / 0.085f), round = std::sin(row * 3.14159f);
    const float course = Part(at.z / 0.075f) < 0.22f ? 0.86f : 1;
    return tone.Lit((0.62f + 0.55f * round) * course * (0.9f + 0.25f * Noise(at, 9)));
}

Colour ThatchSkin(Vec at, Vec normal, Colour tone)
{
    // The noise changes 6.5 times as fast along the eaves as with height (260 against 40), which
    // draws its spots out into straws lying down the slope.
    const float straw = Clouds(Along(at, normal) * 260, at.z * 40, 5);
    return tone.Lit(0.6f + 0.75f * straw);
}

Colour PlasterSkin(Vec at, Vec, Colour tone)
{
    // The last factor darkens the foot of a wall, from 0.84 at z = 0 to 1 at z = 0.25. It goes by
    // at.z, so a wall that starts higher up has no dark foot.
    return tone.Lit((0.90f + 0.16f * Noise(at, 14)) * (0.84f + 0.16f * Smooth(0, 0.25f, at.z)));
}

Colour BrickSkin(Vec at, Vec normal, Colour tone)
{
    // On faces that look up, z hardly changes and courses by height would fail, so these are paved
    // with squares instead.
    if (normal.z > 0.7f)
    {
        const bool joint = Part(at.x / 0.16f) < 0.1f || Part(at.y / 0.16f) < 0.1f;
        return tone.Lit((joint ? 0.8f : 1.06f) * (0.88f + 0.24f * Noise(at, 7)));
    }
    // Odd courses move by half a brick, so that upright joints don't line up. At z = 0.10 the
    // course is 1.43 and the shift 0.5, which puts a joint at 0.075 along the wall; in course 0 it
    // is at 0.
    const float course = at.z / 0.07f, shift = std::floor(course) * 0.5f;
    const bool joint = Part(course) < 0.16f || Part(Along(at, normal) / 0.15f + shift) < 0.09f;
    return tone.Lit((joint ? 0.76f : 1) * (0.86f + 0.28f * Noise(at, 6)));
}

Colour PlainSkin(Vec at, Vec, Colour tone) { return tone.Lit(0.92f + 0.16f * Noise(at, 6)); }

Colour LatticeSkin(Vec at, Vec normal, Colour tone)
{
    const float u = Part(Along(at, normal) / 0.075f), v = Part(at.z / 0.075f);
    const bool bar = u < 0.26f || v < 0.26f;
    return bar ? Rgb(0x6A2A1C) : tone;
}

Colour GroundSkin(Vec at, Vec, Colour tone) { return tone.Lit(0.82f + 0.34f * Noise(at, 18)); }

Colour LeafSkin(Vec at, Vec normal, Colour tone) { return tone.Lit(0.62f + 0.62f * Noise(at, 5) + 0.12f * normal.z); }

Colour SlopeSkin(Vec at, Vec normal, Colour tone)
{
    // The limits run from high to low, so rock grows with steepness: none at 0.80 (a slope of
    // about 37 degrees), full at 0.62 (about 52). The noise frays the border.
    const float rock = Smooth(0.80f, 0.62f, normal.z + 0.14f * (Noise(at, 8) - 0.5f));
    // A product, so snow needs both height and a hold: a face with normal.z below 0.2 stays bare
    // however high it is.
    const float snow = Smooth(0.95f, 1.15f, at.z + 0.25f * Noise(at, 10)) * Smooth(0.2f, 0.5f, normal.z);
    const Colour grass = tone.Lit(0.78f + 0.42f * Noise(at, 16));
    return Mix(Mix(grass, Rgb(0x9A8F80).Lit(0.6f + 0.75f * Noise(at, 9)), rock), Rgb(0xF2F6F8), snow);
}

Colour WaterSkin(Vec at, Vec, Colour tone)
{
    // The crest is 1 where the wave is 0.5, and the pale tint starts above 0.84, so it shows as
    // thin lines where the wave lies between 0.42 and 0.58.
    const float wave = Clouds((at.x + at.y * 0.2f) * 26 + 900, at.y * 110 + 900, 16),
                crest = 1 - std::abs(2 * wave - 1);
    return Mix(tone.Lit(0.88f + 0.24f * wave), Rgb(0xC4E2E0), 0.22f * Smooth(0.84f, 1, crest));
}
} // namespace

// A skin is a plain function pointer and can't capture anything, so what differs between two
// materials of one skin has to go through the tone.
Material Tiles(Colour tone) { return {TileSkin, tone}; }
Material Thatch(Colour tone) { return {ThatchSkin, tone}; }
Material Plaster(Colour tone) { return {PlasterSkin, tone}; }
Material Brick(Colour tone) { return {BrickSkin, tone}; }
Material Plain(Colour tone) { return {PlainSkin, tone}; }
Material Lattice() { return {LatticeSkin, Rgb(0xF3DFA6)}; }
Material Ground(Colour tone) { return {GroundSkin, tone}; }
Material Slope(Colour grass) { return {SlopeSkin, grass}; }
Material Water() { return {WaterSkin, Rgb(0x3B7F90)}; }

void Beam(Solid& model, Vec from, Vec to, float width, const Material& material)
{
    const Vec along = Unit(to - from);
    // The cross product with z vanishes for an upright bar, so steep ones take x as the helper
    // instead.
    const Vec side = Unit(Cross(along, std::abs(along.z) > 0.9f ? Vec{1, 0, 0} : Vec{0, 0, 1})) * (width / 2);
    const Vec up = Unit(Cross(side, along)) * (width / 2);
    const Vec ring[] = {side + up, up - side, (side + up) * -1, side - up};
    for (int i = 0; i < 4; ++i)
    {
        const Vec a = ring[i], b = ring[(i + 1) % 4];
        model.Quad(from + a, from + b, to + b, to + a, material);
    }
    // The two caps go through the ring in opposite orders, so that they and the sides all turn the
    // same way as seen from outside.
    model.Quad(to + ring[0], to + ring[1], to + ring[2], to + ring[3], material);
    model.Quad(from + ring[3], from + ring[2], from + ring[1], from + ring[0], material);
}

void Posts(Solid& model, Vec at, float wide, float deep, float tall, Colour tone)
{
    for (const float x : {-wide / 2, wide / 2})
        for (const float y : {-deep / 2, deep / 2})
            Beam(model, at + Vec{x, y, 0}, at + Vec{x, y, tall}, 0.045f, Plain(tone));
}

// The eaves lie at `low.z` and the ridge `rise` above them. A Tent has the same slopes as a Hip,
// so it comes to one point only over a square.
void Roof(Solid& model, Vec low, Vec high, float rise, Shape shape, const Material& tiles)
{
    const float wide = high.x - low.x, deep = high.y - low.y;
    const bool alongX = wide >= deep; // the ridge follows the longer side
    const float half = std::min(wide, deep) / 2, gable = half * 0.5f;
    const float lift = shape == Shape::Gable ? 0.03f : 0.16f * std::min(1.0f, half);
    const auto height = [=](float x, float y)
    {
        const float dx = std::min(x - low.x, high.x - x), dy = std::min(y - low.y, high.y - y);
        const float end = std::max(0.0f, alongX ? dx : dy), side = std::max(0.0f, alongX ? dy : dx);
        float t = side / half;
        // Near its ends a HipGable slopes on four sides, further in on two. At the ridge line t
        // jumps from 0.5 to 1 where `end` reaches `gable`, which makes the upright gable.
        if (shape == Shape::Hip || shape == Shape::Tent || (shape == Shape::HipGable && end < gable))
            t = std::min(end, side) / half;
        const float corner = std::max(0.0f, 1 - std::hypot(end, side * 0.8f) / (0.9f * half));
        // The square term makes the slope hollow: halfway up, t = 0.5 gives 0.405 of the rise. The
        // lift is full at a corner and gone 0.9 * half along the eaves.
        return low.z + rise * (0.62f * t + 0.38f * t * t) + lift * corner * corner;
    };
    const auto at = [&](float x, float y) { return Vec{x, y, height(x, y)}; };
    const int across = std::max(8, int(wide * 14)), along = std::max(8, int(deep * 14));
    model.Sheet(low, high, across, along, height, tiles);

    const Material edge = Plain(tiles.tone.Lit(0.62f)), beam = Plain(tiles.tone.Lit(0.78f)), board = Plain(kDarkWood);
    // Follows `at`, so the strip bends up with the corners. The z of `from` and `to` is ignored.
    const auto rim = [&](Vec from, Vec to, int steps) { // the eaves' thickness, and the boards below
        for (int i = 0; i < steps; ++i)
        {
            const Vec a = from + (to - from) * (float(i) / float(steps));
            const Vec b = from + (to - from) * (float(i + 1) / float(steps));
            const Vec p = at(a.x, a.y), q = at(b.x, b.y), drop{0, 0, -0.045f};
            model.Quad(p, q, q + drop, p + drop, edge);
            const Vec centre{(low.x + high.x) / 2, (low.y + high.y) / 2, low.z - 0.04f};
            model.Triangle(p + drop, q + drop, centre, board);
        }
    };
    rim({low.x, low.y, 0}, {high.x, low.y, 0}, across);
    rim({high.x, low.y, 0}, {high.x, high.y, 0}, along);
    rim({high.x, high.y, 0}, {low.x, high.y, 0}, across);
    rim({low.x, high.y, 0}, {low.x, low.y, 0}, along);

    const float width = 0.055f + 0.02f * half;
    // Cut into short bars because one straight bar would leave the hollow slope.
    const auto ridge = [&](Vec from, Vec to)
    {
        constexpr int kSteps = 7;
        for (int i = 0; i < kSteps; ++i)
        {
            const Vec a = from + (to - from) * (float(i) / kSteps), b = from + (to - from) * (float(i + 1) / kSteps);
            const Vec up{0, 0, 0.02f};
            Beam(model, at(a.x, a.y) + up, at(b.x, b.y) + up, width, beam);
        }
    };
    const Vec middle{(low.x + high.x) / 2, (low.y + high.y) / 2, 0};
    // A HipGable's ridge starts 0.01 past the gable line, since before it the height is that of
    // the lower slopes.
    const float inset = shape == Shape::Gable ? 0.02f : shape == Shape::HipGable ? gable + 0.01f : half;
    const Vec one = alongX ? Vec{low.x + inset, middle.y, 0} : Vec{middle.x, low.y + inset, 0};
    const Vec two = alongX ? Vec{high.x - inset, middle.y, 0} : Vec{middle.x, high.y - inset, 0};
    if (shape != Shape::Tent)
    {
        ridge(one, two);
        for (const auto& [end, other] : {std::pair(one, two), std::pair(two, one)}) // the ridge's raised ends
        {
            const Vec out = Unit(end - other) * 0.05f, top = at(end.x, end.y);
            Beam(model, top, top + out + Vec{0, 0, 0.13f}, width * 1.1f, beam);
        }
    }
    else
        model.Cone(at(middle.x, middle.y) - Vec{0, 0, 0.02f}, 0.07f, 0.02f, 0.24f, Plain(kGold), 8);
    for (const float x : {low.x, high.x})
        for (const float y : {low.y, high.y})
        {
            const float sx = x < middle.x ? 1.0f : -1.0f, sy = y < middle.y ? 1.0f : -1.0f;
            const Vec corner{x + sx * 0.01f, y + sy * 0.01f, 0};
            if (shape == Shape::Gable)
                ridge(corner, alongX ? Vec{corner.x, middle.y, 0} : Vec{middle.x, corner.y, 0});
            else
            {
                const float reach = shape == Shape::HipGable ? gable : half;
                const Vec inner{x + sx * reach, y + sy * reach, 0};
                ridge(corner, inner);
                // Climbs the gable's edge to the ridge, 0.02 further in, so that `at` reads the
                // upper slope and not the hip.
                if (shape == Shape::HipGable)
                    ridge(alongX ? Vec{inner.x + sx * 0.02f, inner.y, 0} : Vec{inner.x, inner.y + sy * 0.02f, 0},
                          alongX ? Vec{inner.x + sx * 0.02f, middle.y, 0} : Vec{middle.x, inner.y + sy * 0.02f, 0});
            }
        }
}

void Body(Solid& model, Vec low, Vec high, const Walls& walls)
{
    const Material pillar = Plain(walls.pillars), wall = Plaster(walls.plaster), beam = Plain(walls.pillars.Lit(0.75f));
    const float thick = 0.045f, tall = high.z - low.z;
    if (!walls.open) model.Box(low + Vec{thick, thick, 0}, high - Vec{thick, thick, 0}, wall);
    const auto side = [&](Vec from, Vec to, Vec out)
    {
        const float length = std::hypot(to.x - from.x, to.y - from.y);
        // The longer side gets `walls.bays`, the other its share, at least one: with 3 bays on 2
        // by 1, the short side has 1.5, rounded to 2.
        const int bays =
            std::max(1, int(std::lround(float(walls.bays) * length / std::max(high.x - low.x, high.y - low.y))));
        for (int i = 0; i <= bays; ++i)
        {
            const Vec foot = from + (to - from) * (float(i) / float(bays));
            model.Cone(foot, thick, thick, tall, pillar, 8);
            if (i == bays || walls.open || !walls.lattice) continue;
            const Vec next = from + (to - from) * (float(i + 1) / float(bays));
            // Set 0.02 behind the pillars' line, which is 0.025 in front of the plaster box, so
            // the panel isn't buried in it.
            const Vec a = foot + (next - foot) * 0.14f - out * 0.02f, b = foot + (next - foot) * 0.86f - out * 0.02f;
            // The middle bay's lattice reaches almost to the floor like a door; the others stand
            // on a wooden board.
            const Vec sill{0, 0, tall * (i == bays / 2 ? 0.02f : 0.34f)}, top{0, 0, tall * 0.80f};
            model.Quad(a + sill, b + sill, b + top, a + top, Lattice());
            if (i != bays / 2) model.Quad(a, b, b + sill, a + sill, Plain(walls.pillars.Lit(0.85f)));
        }
        const Vec up{0, 0, tall - 0.03f};
        Beam(model, from + up, to + up, 0.07f, beam);
    };
    side({low.x, low.y, low.z}, {high.x, low.y, low.z}, {0, -1, 0});
    side({high.x, low.y, low.z}, {high.x, high.y, low.z}, {1, 0, 0});
    side({high.x, high.y, low.z}, {low.x, high.y, low.z}, {0, 1, 0});
    side({low.x, high.y, low.z}, {low.x, low.y, low.z}, {-1, 0, 0});
}

// `kind` has to be zero or more, as its remainder by 5 is an index. Kinds 0 and 5 share a leaf
// colour, but their crowns are turned differently.
void Tree(Solid& model, Vec at, float size, int kind)
{
    constexpr uint32_t leaves[] = {0x5C8A3A, 0x3F7040, 0xE79DB0, 0xCC7430, 0x86A448};
    const Material leaf{LeafSkin, Rgb(leaves[kind % 5])};
    model.Cone(at, 0.05f * size, 0.03f * size, 0.5f * size, Plain(Rgb(0x6A4A32)), 6);
    if (kind % 5 == 1) // a pine in tiers
    {
        // Tiers rise by 0.18 but are 0.30 tall, so each covers the tip of the one below.
        for (int tier = 0; tier < 5; ++tier)
            model.Cone(at + Vec{0, 0, size * (0.24f + 0.18f * float(tier))}, size * (0.29f - 0.05f * float(tier)), 0,
                       size * 0.30f, leaf, 11);
        return;
    }
    // Tufts on the shell of a crown, each a rough ball.
    constexpr int kTufts = 26;
    for (int i = 0; i < kTufts; ++i)
    {
        // `up` falls from 0.97 to -0.72, which leaves the underside open for the trunk. Turning by
        // the golden angle spreads the tufts without visible rows.
        const float up = 1 - 1.75f * (float(i) + 0.5f) / kTufts, turn = float(i) * 2.39996f + float(kind);
        const float far = std::sqrt(std::max(0.0f, 1 - up * up)), r = size * (0.075f + 0.02f * float(i * 7 % 5) / 4);
        const Vec centre = at + Vec{0.21f * size * far * std::cos(turn), 0.21f * size * far * std::sin(turn),
                                    size * (0.64f + 0.19f * up)};
        for (int ring = 0; ring < 3; ++ring)
        {
            // Three bands of 60 degrees from pole to pole make the ball: radii go 0, 0.87, 0.87, 0
            // times r.
            const float a = float(ring) * 1.0472f - 1.5708f, b = a + 1.0472f;
            model.Cone(centre + Vec{0, 0, r * std::sin(a)}, r * std::cos(a), r * std::cos(b),
                       r * (std::sin(b) - std::sin(a)), leaf, 7);
        }
    }
}

void Lantern(Solid& model, Vec at)
{
    model.Cone(at, 0.02f, 0.05f, 0.03f, Plain(Rgb(0xE03A20)), 8);
    model.Cone(at + Vec{0, 0, 0.03f}, 0.05f, 0.05f, 0.04f, Plain(Rgb(0xF0542A)), 8);
    model.Cone(at + Vec{0, 0, 0.07f}, 0.05f, 0.02f, 0.03f, Plain(Rgb(0xE03A20)), 8);
}

void Flag(Solid& model, Vec at, float height, Colour colour)
{
    Beam(model, at, at + Vec{0, 0, height}, 0.03f, Plain(kDarkWood));
    const Vec top = at + Vec{0, 0, height - 0.02f};
    model.Quad(top, top + Vec{0.1f, -0.12f, -0.04f}, top + Vec{0.1f, -0.12f, -0.22f}, top + Vec{0, 0, -0.26f},
               Plain(colour));
    // Shares two corners with the first piece, so the cloth has no gap; the lighter tone shows the
    // fold.
    model.Quad(top + Vec{0.1f, -0.12f, -0.04f}, top + Vec{0.22f, -0.20f, -0.02f}, top + Vec{0.22f, -0.20f, -0.14f},
               top + Vec{0.1f, -0.12f, -0.22f}, Plain(colour.Lit(1.1f)));
}
} // namespace Timber
