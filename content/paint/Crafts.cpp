/*
 * Builds the props of workshops, camps and stables out of boxes, beams, cones and sheets. Each
 * function adds its parts to the given solid as offsets from one place on the ground, with z
 * upwards, so a prop can stand anywhere and several can share a solid. Where one part lies on
 * another, the upper one often stands out by a few thousandths, so that both do not end in the
 * same plane. The table at the end gives each function the word by which it is found.
 */
#include "Props.h"
#include "Timber.h"

using namespace Timber;

namespace
{
const Material kStone = Brick(Rgb(0xA8A296)), kPlank = Plain(Rgb(0xB08350));

// Rows of 4, 3 and 2 logs. Half a spacing sideways per row lays each log in the dip between two
// others, and a rise of 0.09 at a thickness of 0.11 lets the rows sink into each other.
void Logs(Solid& m, Vec at)
{
    const Material bark = Plain(Rgb(0x8A5E3A));
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 4 - row; ++i)
        {
            const float y = 0.11f * (float(i) + 0.5f * float(row)) - 0.16f, z = 0.05f + 0.09f * float(row);
            Beam(m, at + Vec{-0.35f, y, z}, at + Vec{0.35f, y, z}, 0.11f, bark);
        }
}

void Chimney(Solid& m, Vec at)
{
    m.Box(at - Vec{0.13f, 0.13f, 0}, at + Vec{0.13f, 0.13f, 1.25f}, Brick(Rgb(0xA0664A)));
    m.Box(at + Vec{-0.16f, -0.16f, 1.25f}, at + Vec{0.16f, 0.16f, 1.33f}, Brick(Rgb(0x7E5A48)));
    // The dark opening ends at 1.335, just above the rim's 1.33; at equal height the two faces
    // would coincide.
    m.Box(at + Vec{-0.09f, -0.09f, 1.3f}, at + Vec{0.09f, 0.09f, 1.335f}, Plain(Rgb(0x241A16)));
}

// The upper cone starts with the radius of 0.24 at which the lower one ends, so the outline has no
// step. The glow rises from 0.845 to 0.865, through the top at 0.85, and the fire in the mouth
// stands 0.015 in front of its frame.
void Furnace(Solid& m, Vec at)
{
    m.Cone(at, 0.36f, 0.24f, 0.6f, Brick(Rgb(0xA8704E)), 12);
    m.Cone(at + Vec{0, 0, 0.6f}, 0.24f, 0.17f, 0.25f, Brick(Rgb(0x8A5A42)), 12);
    m.Cone(at + Vec{0, 0, 0.845f}, 0.15f, 0.05f, 0.02f, Plain(Rgb(0xFF9A30)), 10);
    m.Box(at + Vec{-0.12f, 0.25f, 0}, at + Vec{0.12f, 0.37f, 0.24f}, Brick(Rgb(0x6E4636)));
    m.Box(at + Vec{-0.07f, 0.3f, 0.02f}, at + Vec{0.07f, 0.385f, 0.17f}, Plain(Rgb(0xFFA63A)));
}

void Kiln(Solid& m, Vec at)
{
    for (int i = 0; i < 4; ++i) // a dragon kiln climbing backwards
    {
        // The chambers go back from y = 0.45 to -0.57, each 0.07 higher. Their spacing of 0.34 is
        // less than twice the radius of 0.30, so they merge into one long body.
        const Vec step = at + Vec{0, 0.45f - 0.34f * float(i), 0.07f * float(i)};
        m.Cone(step, 0.30f, 0.26f, 0.22f, Brick(Rgb(0xB8825C)), 12);
        m.Cone(step + Vec{0, 0, 0.22f}, 0.26f, 0.08f, 0.14f, Brick(Rgb(0xA87250)), 12);
    }
    // The fire belongs to the lowest chamber, whose front lies at 0.45 + 0.30 = 0.75; at 0.755 it
    // just shows.
    m.Box(at + Vec{-0.08f, 0.66f, 0}, at + Vec{0.08f, 0.755f, 0.17f}, Plain(Rgb(0xFF9836)));
}

void Anvil(Solid& m, Vec at)
{
    m.Cone(at, 0.09f, 0.08f, 0.13f, kPlank, 8);
    m.Box(at + Vec{-0.14f, -0.05f, 0.13f}, at + Vec{0.10f, 0.05f, 0.20f}, Plain(Rgb(0x50565C)));
}

void Cart(Solid& m, Vec at)
{
    m.Box(at + Vec{-0.25f, -0.14f, 0.12f}, at + Vec{0.2f, 0.14f, 0.17f}, kPlank);
    m.Box(at + Vec{-0.2f, -0.1f, 0.17f}, at + Vec{0.14f, 0.1f, 0.3f}, Plain(Rgb(0xC8A868)));
    for (const float y : {-0.16f, 0.16f})
        for (int i = 0; i < 6; ++i)
        {
            // 1.047 is a sixth of a full turn, so six spokes go once around the hub. The wheel has
            // no rim.
            const float a = float(i) * 1.047f;
            Beam(m, at + Vec{0, y, 0.13f}, at + Vec{0.12f * std::cos(a), y, 0.13f + 0.12f * std::sin(a)}, 0.035f,
                 Plain(kDarkWood));
        }
    for (const float y : {-0.1f, 0.1f}) Beam(m, at + Vec{0.2f, y, 0.14f}, at + Vec{0.48f, y, 0.06f}, 0.03f, kPlank);
}

void Cloths(Solid& m, Vec at)
{
    constexpr uint32_t dyes[] = {0xC8402E, 0xE0A83C, 0x3E7FA8, 0x7A4A90};
    for (int i = 0; i < 4; ++i)
    {
        const float y = 0.2f * float(i) - 0.3f;
        for (const float x : {-0.34f, 0.34f}) Beam(m, at + Vec{x, y, 0}, at + Vec{x, y, 0.5f}, 0.03f, kPlank);
        // The cloth hangs over its line as a sharp ridge: 0.5 high in the middle and 0.5 - 7 *
        // 0.05 = 0.15 at both edges. Two cells across put a row of points right on the ridge,
        // which an odd number would miss. Heights and cy are absolute, hence at.z and at.y.
        m.Sheet(
            at + Vec{-0.32f, y - 0.05f, 0}, at + Vec{0.32f, y + 0.05f, 0}, 8, 2,
            [=](float, float cy) { return at.z + 0.5f - 7 * std::abs(cy - at.y - y); }, Plain(Rgb(dyes[i])));
    }
}

void Hides(Solid& m, Vec at)
{
    for (const float y : {0.0f, 0.24f})
    {
        for (const float x : {-0.16f, 0.16f}) Beam(m, at + Vec{x, y, 0}, at + Vec{x, y, 0.42f}, 0.03f, kPlank);
        // The corners are uneven by about 0.02 and stay inside the posts at 0.16, so the hide
        // looks stretched and not like a board.
        m.Quad(at + Vec{-0.13f, y, 0.1f}, at + Vec{0.13f, y, 0.08f}, at + Vec{0.11f, y, 0.4f},
               at + Vec{-0.12f, y, 0.38f}, Plain(Rgb(0xA8764A)));
    }
}

// Boards 0.028 thick lie 0.035 apart, which leaves a seam of 0.007 between them. One end is
// shortened by 0, 0.03 and 0.06 in turn and one side steps in by 0.01 per board, so the stack
// looks loosely laid.
void Planks(Solid& m, Vec at)
{
    for (int i = 0; i < 5; ++i)
        m.Box(at + Vec{-0.34f, -0.12f + 0.01f * float(i), 0.035f * float(i)},
              at + Vec{0.34f - 0.03f * float(i % 3), 0.12f, 0.035f * float(i) + 0.028f}, kPlank);
}

void Stones(Solid& m, Vec at)
{
    // The third number is the block's length, not a height: 0.26 gives a block 0.26 long and 0.208
    // deep and high.
    for (const auto& [x, y, s] : {Vec{0, 0, 0.26f}, {0.3f, 0.05f, 0.18f}, {0.05f, 0.3f, 0.2f}, {0.04f, 0.02f, 0.2f}})
        m.Box(at + Vec{x, y, 0}, at + Vec{x + s, y + s * 0.8f, s * 0.8f}, Brick(Rgb(0xC4BEB0)));
}

void Clay(Solid& m, Vec at)
{
    m.Cone(at, 0.42f, 0.30f, 0.04f, Ground(Rgb(0x9A5E3A)), 12);
    // The negative height makes this cone sink from the bank's top at 0.04 to 0.025, which forms a
    // shallow pit. Its radius of 0.30 has to match the upper radius of the bank.
    m.Cone(at + Vec{0, 0, 0.04f}, 0.30f, 0.02f, -0.015f, Ground(Rgb(0x7A4830)), 12);
    m.Cone(at + Vec{0.34f, 0.30f, 0}, 0.16f, 0.02f, 0.16f, Ground(Rgb(0xB87048)), 9);
}

// Four basins 0.54 wide at a spacing of 0.6 leave paths of 0.06 between them. The pale filling
// ends 0.005 above the basin's edge so that it is seen, and one basin carries a heap of salt.
void SaltPan(Solid& m, Vec at)
{
    for (const float x : {-0.3f, 0.3f})
        for (const float y : {-0.3f, 0.3f})
        {
            m.Box(at + Vec{x - 0.27f, y - 0.27f, 0}, at + Vec{x + 0.27f, y + 0.27f, 0.05f}, Plain(Rgb(0xA89678)));
            m.Box(at + Vec{x - 0.22f, y - 0.22f, 0.045f}, at + Vec{x + 0.22f, y + 0.22f, 0.055f}, Plain(Rgb(0xE8F0F0)));
        }
    m.Cone(at + Vec{0.3f, 0.3f, 0.05f}, 0.13f, 0.01f, 0.16f, Plain(Rgb(0xFBFBF8)), 9);
}

void Vats(Solid& m, Vec at)
{
    constexpr uint32_t contents[] = {0xA0281C, 0x2A1A18, 0xD8A23A};
    for (int i = 0; i < 3; ++i)
    {
        const Vec p = at + Vec{0.32f * float(i) - 0.32f, 0.06f * float(i % 2), 0};
        m.Cone(p, 0.13f, 0.15f, 0.17f, kPlank, 10);
        // The filling starts at 0.171, just above the vat's top at 0.17, so it is not hidden. Its
        // radius of 0.13 inside 0.15 leaves a rim of wood.
        m.Cone(p + Vec{0, 0, 0.171f}, 0.13f, 0.01f, 0.004f, Plain(Rgb(contents[i])), 10);
    }
}

void Paper(Solid& m, Vec at)
{
    for (int i = 0; i < 4; ++i)
    {
        const Vec p = at + Vec{0.24f * float(i) - 0.36f, 0, 0};
        // Each sheet leans: its upper edge hangs between the two posts, and its lower edge lies
        // 0.15 further along x. The posts at 0.17 stand just outside its half width of 0.16.
        m.Quad(p + Vec{0, -0.16f, 0.32f}, p + Vec{0, 0.16f, 0.32f}, p + Vec{0.15f, 0.16f, 0.02f},
               p + Vec{0.15f, -0.16f, 0.02f}, Plain(Rgb(0xF7F0DC)));
        Beam(m, p + Vec{0, -0.17f, 0}, p + Vec{0, -0.17f, 0.33f}, 0.025f, kPlank);
        Beam(m, p + Vec{0, 0.17f, 0}, p + Vec{0, 0.17f, 0.33f}, 0.025f, kPlank);
    }
}

void Coins(Solid& m, Vec at)
{
    m.Box(at + Vec{-0.18f, -0.11f, 0}, at + Vec{0.18f, 0.11f, 0.13f}, Plain(kRed));
    m.Cone(at + Vec{0, 0, 0.13f}, 0.15f, 0.03f, 0.07f, Plain(kGold), 10);
    for (int i = 0; i < 3; ++i)
        m.Cone(at + Vec{0.28f, 0.12f * float(i) - 0.1f, 0}, 0.05f, 0.05f, 0.06f + 0.04f * float(i), Plain(kGold), 8);
}

void Jade(Solid& m, Vec at)
{
    const Material green = Plain(Rgb(0x6CB890));
    m.Box(at + Vec{-0.24f, -0.12f, 0}, at + Vec{0.24f, 0.12f, 0.12f}, Plain(kDarkWood));
    m.Cone(at + Vec{-0.12f, 0, 0.12f}, 0.06f, 0.08f, 0.12f, green, 8);
    m.Cone(at + Vec{0.1f, 0, 0.12f}, 0.09f, 0.02f, 0.14f, green, 6);
}

void Target(Solid& m, Vec at)
{
    Beam(m, at + Vec{-0.1f, 0, 0}, at + Vec{0, 0, 0.3f}, 0.03f, kPlank);
    Beam(m, at + Vec{0.1f, 0, 0}, at + Vec{0, 0, 0.3f}, 0.03f, kPlank);
    constexpr std::pair<float, uint32_t> rings[] = {{0.17f, 0xF2E8D0}, {0.11f, 0xC83A28}, {0.05f, 0xF0C040}};
    // Each ring lies 0.012 in front of the one before, at 0.02, 0.032 and 0.044. The rings must go
    // from large to small, or a larger one would cover those behind it.
    float y = 0.02f;
    for (const auto& [radius, tone] : rings)
    {
        for (int i = 0; i < 10; ++i)
        {
            // 0.6283 is a tenth of a full turn, so ten triangles around the centre close the disc.
            const float a = float(i) * 0.6283f, b = a + 0.6283f;
            const Vec centre = at + Vec{0, y, 0.3f};
            m.Triangle(centre, centre + Vec{radius * std::cos(a), 0, radius * std::sin(a)},
                       centre + Vec{radius * std::cos(b), 0, radius * std::sin(b)}, Plain(Rgb(tone)));
        }
        y += 0.012f;
    }
}

void Yurt(Solid& m, Vec at)
{
    const Material cloth = Plain(Rgb(0xE4D6B4));
    m.Cone(at, 0.38f, 0.36f, 0.26f, cloth, 10);
    // The roof starts at a radius of 0.42 over walls that end at 0.36, which makes the eaves. Its
    // tip is at 0.62, so the flag set at 0.6 begins inside it and does not float.
    m.Cone(at + Vec{0, 0, 0.26f}, 0.42f, 0.02f, 0.36f, Plain(Rgb(0xC8523A)), 10);
    m.Box(at + Vec{-0.08f, 0.30f, 0}, at + Vec{0.08f, 0.375f, 0.22f}, Plain(Rgb(0x4A3222)));
    Flag(m, at + Vec{0, 0, 0.6f}, 0.3f, Rgb(0xD8A030));
}

void Spears(Solid& m, Vec at)
{
    for (const float x : {-0.24f, 0.24f}) Beam(m, at + Vec{x, 0, 0}, at + Vec{x, 0, 0.34f}, 0.04f, Plain(kRed));
    Beam(m, at + Vec{-0.26f, 0, 0.3f}, at + Vec{0.26f, 0, 0.3f}, 0.04f, Plain(kRed));
    for (int i = 0; i < 5; ++i)
    {
        // The spears lean on the rail. At its height of 0.3 a shaft is at y = 0.08 - 0.11 * 0.3 /
        // 0.58 = 0.023, right at the face of a rail 0.04 thick around y = 0.
        const Vec foot = at + Vec{0.1f * float(i) - 0.2f, 0.08f, 0}, tip = foot + Vec{0, -0.11f, 0.58f};
        Beam(m, foot, tip, 0.022f, kPlank);
        m.Cone(tip, 0.022f, 0, 0.11f, Plain(Rgb(0xD8DCE0)), 5);
    }
}

// The horse looks along x: its head ends at 0.35 and its tail at -0.28. Chariot relies on this
// direction. The legs go up to 0.2, into a body that starts at 0.18, so no gap shows.
void Horse(Solid& m, Vec at)
{
    const Material coat = Plain(Rgb(0x8A5636)), mane = Plain(Rgb(0x33211A));
    m.Box(at + Vec{-0.2f, -0.06f, 0.18f}, at + Vec{0.16f, 0.06f, 0.33f}, coat);
    for (const float x : {-0.17f, 0.13f})
        for (const float y : {-0.045f, 0.045f}) Beam(m, at + Vec{x, y, 0}, at + Vec{x, y, 0.2f}, 0.035f, coat);
    Beam(m, at + Vec{0.13f, 0, 0.3f}, at + Vec{0.24f, 0, 0.47f}, 0.08f, coat);
    Beam(m, at + Vec{0.21f, 0, 0.47f}, at + Vec{0.35f, 0, 0.42f}, 0.07f, coat);
    Beam(m, at + Vec{0.09f, 0, 0.36f}, at + Vec{0.2f, 0, 0.53f}, 0.035f, mane);
    Beam(m, at + Vec{-0.2f, 0, 0.31f}, at + Vec{-0.28f, 0, 0.14f}, 0.035f, mane);
}

void Catapult(Solid& m, Vec at)
{
    m.Box(at + Vec{-0.36f, -0.18f, 0.08f}, at + Vec{0.36f, 0.18f, 0.14f}, kPlank);
    for (const float y : {-0.15f, 0.15f})
    {
        Beam(m, at + Vec{-0.2f, y, 0.12f}, at + Vec{0, y, 0.5f}, 0.05f, Plain(kDarkWood));
        Beam(m, at + Vec{0.2f, y, 0.12f}, at + Vec{0, y, 0.5f}, 0.05f, Plain(kDarkWood));
        // A wheel is a short beam as thick as the wheel is tall: 0.16 around a height of 0.08, so
        // it touches the ground. Multiplying the signed y puts both wheels outside the frame, from
        // 0.195 to 0.2325.
        for (const float x : {-0.25f, 0.25f})
            Beam(m, at + Vec{x, y * 1.3f, 0.08f}, at + Vec{x, y * 1.55f, 0.08f}, 0.16f, Plain(kDarkWood));
    }
    // Above the trestle, at x = 0, the arm is 0.22 + 0.62 * 0.42 / 0.82 = 0.54 high, so it rests
    // on the struts that meet at 0.5. The stone box encloses its low end.
    Beam(m, at + Vec{-0.42f, 0, 0.22f}, at + Vec{0.4f, 0, 0.84f}, 0.045f, kPlank);
    m.Box(at + Vec{-0.5f, -0.08f, 0.12f}, at + Vec{-0.36f, 0.08f, 0.28f}, kStone);
}

void Chariot(Solid& m, Vec at)
{
    // Moved back by 0.1, the cart has its shafts end at x = 0.38, alongside the horse's body,
    // which starts at 0.3.
    Cart(m, at - Vec{0.1f, 0, 0});
    Horse(m, at + Vec{0.5f, 0, 0});
    // Subtracting a negative z lifts the flag by 0.2, into the load of the cart.
    Flag(m, at - Vec{0.2f, 0, -0.2f}, 0.6f, Rgb(0xC8321E));
}

// This prop is not centred: it begins at its place and runs 0.975 along y, the side on which a
// shore has its water. Planks of 0.095 at a spacing of 0.11 leave gaps of 0.015, and the posts
// reach 0.1 below the given height.
void Pier(Solid& m, Vec at)
{
    for (int i = 0; i < 9; ++i)
        m.Box(at + Vec{-0.2f, 0.11f * float(i), 0.08f}, at + Vec{0.2f, 0.11f * float(i) + 0.095f, 0.11f}, kPlank);
    for (const float y : {0.05f, 0.5f, 0.95f})
        for (const float x : {-0.19f, 0.19f})
            Beam(m, at + Vec{x, y, -0.1f}, at + Vec{x, y, 0.2f}, 0.05f, Plain(kDarkWood));
}

void Wheel(Solid& m, Vec at)
{
    const float radius = 0.62f;
    // The hub is one radius up, so the circle of the rim just touches the ground.
    const Vec hub = at + Vec{0, 0, radius};
    const auto rim = [&](float a, float y) { return hub + Vec{radius * std::cos(a), y, radius * std::sin(a)}; };
    for (int i = 0; i < 14; ++i)
    {
        // 0.4488 is a fourteenth of a full turn, so 14 pieces close the rim. Each second one
        // carries a spoke, 7 on each side, and the paddles reach past both rims, to 0.12 against
        // 0.09.
        const float a = float(i) * 0.44880f, b = a + 0.44880f;
        for (const float y : {-0.09f, 0.09f})
        {
            Beam(m, rim(a, y), rim(b, y), 0.05f, kPlank);
            if (i % 2 == 0) Beam(m, hub + Vec{0, y, 0}, rim(a, y), 0.035f, Plain(kWood));
        }
        Beam(m, rim(a, -0.12f), rim(a, 0.12f), 0.06f, Plain(kDarkWood));
    }
    for (const float y : {-0.2f, 0.2f})
        for (const float x : {-0.24f, 0.24f}) Beam(m, at + Vec{x, y, 0}, hub + Vec{0, y, 0}, 0.06f, Plain(kDarkWood));
}

void Millstone(Solid& m, Vec at)
{
    m.Cone(at, 0.30f, 0.30f, 0.14f, kStone, 14);
    m.Cone(at + Vec{0, 0, 0.14f}, 0.2f, 0.2f, 0.12f, Brick(Rgb(0xBDB6A8)), 12);
    // The handle sits at half the height of the upper stone, which reaches from 0.14 to 0.26.
    Beam(m, at + Vec{0, 0, 0.2f}, at + Vec{0.46f, 0, 0.2f}, 0.035f, kPlank);
}

// The trays start at 0.14, the same height that Posts is given. With a radius of 0.13 and a
// spacing of 0.27 they stay 0.01 apart.
void Herbs(Solid& m, Vec at)
{
    for (int i = 0; i < 3; ++i)
    {
        m.Cone(at + Vec{0.27f * float(i) - 0.27f, 0, 0.14f}, 0.12f, 0.13f, 0.03f, Plain(Rgb(0xC8A066)), 10);
        m.Cone(at + Vec{0.27f * float(i) - 0.27f, 0, 0.17f}, 0.10f, 0.02f, 0.04f,
               Ground(Rgb(i == 1 ? 0xB0583A : 0x6E9448)), 8);
        Posts(m, at + Vec{0.27f * float(i) - 0.27f, 0, 0}, 0.12f, 0.12f, 0.14f);
    }
}
} // namespace

// A new prop needs an entry here besides its function, which must take a solid and a place like
// the others.
const std::map<std::string, Props::Prop*> Props::kCrafts = {
    {"logs", Logs},         {"chimney", Chimney}, {"furnace", Furnace}, {"kiln", Kiln},     {"anvil", Anvil},
    {"cart", Cart},         {"cloths", Cloths},   {"hides", Hides},     {"planks", Planks}, {"stones", Stones},
    {"clay", Clay},         {"saltpan", SaltPan}, {"vats", Vats},       {"paper", Paper},   {"coins", Coins},
    {"jade", Jade},         {"target", Target},   {"yurt", Yurt},       {"spears", Spears}, {"horse", Horse},
    {"catapult", Catapult}, {"chariot", Chariot}, {"pier", Pier},       {"wheel", Wheel},   {"millstone", Millstone},
    {"herbs", Herbs}};
