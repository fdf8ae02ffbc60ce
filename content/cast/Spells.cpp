// The effects of skills and buffs.

#include "Brush.h"
#include "Effects.h"

namespace
{
using namespace Brush;

constexpr float kChest = 34; // pixels over the ground
constexpr Colour kWhite = Rgb(0xFFFFFF), kIce = Rgb(0x9CDCFF), kDust = Rgb(0x9A8060);

// ---- On one unit

void Glow(Image& image, float t)
{
    Puff(image, 0, kChest, 20 + 18 * Swell(t), Rgb(0xFFE8A0, 0.45f * Swell(t + 0.05f)));
    for (int i = 0; i < 12; ++i)
    {
        // Twelve rays, 30 degrees apart, turn by one radian in a pass while they slide in from 48
        // pixels to the middle.
        const float angle = float(i) * kTurn / 12 + t, x = std::cos(angle), y = std::sin(angle), far = 48 * (1 - t);
        Streak(image, x * (far + 10), kChest + y * (far + 10), x * far, kChest + y * far, 0.8f, 2.4f,
               Rgb(0xFFF4C8, 0.6f * Swell(t + 0.05f)));
    }
}

void Claws(Image& image, float t)
{
    // The head arrives at t = 0.35 and the tail sets off just before, at 0.31, so for a moment the
    // whole scratch is seen.
    const float head = std::min(1.0f, 0.3f + 2 * t), tail = std::max(0.0f, 1.6f * t - 0.5f);
    for (const float side : {-13.0f, 0.0f, 13.0f})
        for (const auto& [width, tone] : {std::pair{5.0f, 0xE03020u}, {2.2f, 0xFFFFFFu}})
            Streak(image, side + 24 - 48 * tail, 64 - 56 * tail, side + 24 - 48 * head, 64 - 56 * head, 1, width,
                   Rgb(tone, 0.6f * (1 - t)));
}

/// Around the swordsman, frame by frame with his blow.
void Trail(Image& image, float t)
{
    // Sweeps 8 radians, more than a full turn, from the upper right down across the front. The
    // oval is flatter than it is wide, as a level circle looks from above.
    const float head = -1 + 8 * t;
    for (float behind = 0; behind < 2.6f; behind += 0.03f)
        Puff(image, 46 * std::cos(head - behind), kChest - 22 * std::sin(head - behind), 7 - 2.3f * behind,
             Rgb(0xD8F0FF, 0.35f * Swell(1.15f * t)));
}

void Lightning(Image& image, float t)
{
    // Five flashes in a pass, each with a bolt of its own. Steps of 20 keep their numbers apart,
    // as a bolt has only 9 pieces.
    const int flash = int(t * 5);
    // Full until 0.6, then down to nothing at the end; 0.8 gives half.
    const float strength = t < 0.6f ? 1 : (1 - t) / 0.4f;
    Puff(image, 0, 14, 40, Rgb(0xB8C8FF, 0.55f * strength));
    RingOnGround(image, 12 + 40 * t, 3, Rgb(0xD8E0FF, 0.4f * (1 - t)));
    // Both rounds ask for the same chances, so the white core runs inside the glow.
    for (const auto& [width, tone] : {std::pair{8.0f, Rgb(0x7080FF, 0.12f)}, {2.6f, kWhite}})
    {
        float x = 0;
        for (int i = 0; i < 9; ++i)
        {
            const float next = 34 * Chance(i + 20 * flash, 9) - 17;
            Streak(image, x, 10 + 24 * float(i), next, 34 + 24 * float(i), width, width, tone.Faded(strength));
            // Each piece starts where the last one ended, from the middle at height 10 up to 226.
            x = next;
        }
    }
}

void Blast(Image& image, float t)
{
    // The 0.08 gives the first frame a ball of fire already, 0.28 of its reach; the root makes it
    // grow fast and then slow down.
    const float grown = std::sqrt(t + 0.08f);
    for (int i = 0; i < 26; ++i)
    {
        const float angle = Chance(i, 3) * kTurn, far = 42 * Chance(i, 4) * grown;
        // Yellow near the middle and red further out; smoke starts to mix in at t = 0.35 and has
        // taken over by 0.85.
        const Colour tone = Mix(Mix(Rgb(0xFFD040), Rgb(0xE04010), far / 30), Rgb(0x40362F), 2 * t - 0.7f);
        Puff(image, far * std::cos(angle), kChest + 0.8f * far * std::sin(angle) + 18 * t * t, 10 + 12 * grown,
             tone.Faded(0.8f * Smooth(1, 0.5f, t)));
    }
    Puff(image, 0, kChest, 26 * (1 - t), Rgb(0xFFFBE0, 1 - t));
}

void Ice(Image& image, float t)
{
    Puff(image, 0, 28, 40, kIce.Faded(0.35f));
    for (int i = 0; i < 7; ++i)
    {
        // The middle spike is the tallest, and each step outwards takes 11 off. The tips are at
        // 1.4 times x, so the spikes spread like a fan.
        const float x = 8 * float(i - 3), high = 70 - 11 * std::abs(float(i - 3)) - 14 * Chance(i, 2);
        Streak(image, x, 2, 1.4f * x, high, 9, 1.5f, kIce.Faded(0.09f));
        Streak(image, x - 3, 4, 1.4f * x, high, 1.4f, 0.9f, kWhite.Faded(0.4f));
        // Each tip twinkles at its own moment; fmod wraps the time, so the end of the pass meets
        // its start.
        Puff(image, 1.4f * x, high, 4, kWhite.Faded(Swell(std::fmod(t + Chance(i, 1), 1.0f))));
    }
}

void Shatter(Image& image, float t)
{
    Puff(image, 0, kChest, 16 + 24 * t, kIce.Faded(0.7f * (1 - t)));
    for (int i = 0; i < 16; ++i)
    {
        // Chance has to give the same number for the same arguments, as a splinter's way is worked
        // out anew in every frame.
        const float angle = Chance(i, 3) * kTurn, far = (22 + 28 * Chance(i, 4)) * std::sqrt(t + 0.1f);
        const float x = far * std::cos(angle), y = far * std::sin(angle) - 20 * t * t;
        // Drawn from 0.7 of the way out to the full way, so each splinter points away from the
        // middle.
        Streak(image, 0.7f * x, kChest + 0.7f * y, x, kChest + y, 3.5f, 1,
               Mix(kIce, kWhite, Chance(i, 5)).Faded(1 - t));
    }
}

void Net(Image& image, float t)
{
    // A knot's place: share 0 is the top, at height 72, and share 1 the hem, at -6 in the middle
    // and 4 at the sides. Spokes 0 to 6 go from left to right.
    const auto knot = [&](int spoke, float share)
    {
        const float side = float(spoke - 3) / 3;
        return std::pair{34 * side * std::sqrt(share) + Swell(t) * share, 72 - share * (78 - 10 * side * side)};
    };
    for (int spoke = 0; spoke < 7; ++spoke)
        for (float share = 0.2f; share < 1.1f; share += 0.2f)
        {
            const auto [x, y] = knot(spoke, share);
            // Ties each knot to the one above and to the next spoke; the last spoke has no next
            // and gets itself.
            for (const auto& [toX, toY] :
                 {knot(spoke, std::max(0.0f, share - 0.2f)), knot(std::min(spoke + 1, 6), share)})
                Streak(image, x, y, toX, toY, 1.2f, 1.2f, Rgb(0xF0ECDC, 0.6f));
        }
}

void Bubble(Image& image, float t)
{
    Puff(image, 0, kChest, 46, Rgb(0xFFE080, 0.12f));
    for (float angle = 0; angle < kTurn; angle += 0.04f)
        Puff(image, 36 * std::cos(angle), kChest + 42 * std::sin(angle), 3,
             Rgb(0xFFE9A0, 0.22f + 0.18f * std::sin(2 * angle + kTurn * t)));
}

void Drain(Image& image, float t)
{
    Swarm(24, t,
          [&](float age, float side)
          {
              // Drops come in from 52 pixels and curve by two radians over their age.
              const float angle = side * kTurn / 2 + 2 * age, far = 52 * (1 - age);
              Puff(image, far * std::cos(angle), kChest + 0.7f * far * std::sin(angle), 3 + 3 * age,
                   Rgb(0xC81838, Swell(age) * Swell(t + 0.05f)));
          });
}

void Vanish(Image& image, float t)
{
    for (int i = 0; i < 18; ++i)
        Puff(image, (2 * Chance(i, 2) - 1) * (16 + 22 * t), 6 + 58 * Chance(i, 3) + 16 * t, 12 + 10 * t,
             Rgb(0xE8E8F0, 0.7f * Swell(0.1f + 0.95f * t)));
}

/// Marks a cell on the border of a safe area.
void Wisp(Image& image, float t)
{
    Puff(image, 0, 0, 13, Rgb(0xFFF0B0, 0.3f));
    Swarm(4, t, [&](float age, float side) { Puff(image, 12 * side, 30 * age, 3, Rgb(0xFFF8D8, Swell(age))); });
}

// ---- Over several cells

void Shockwave(Image& image, float t)
{
    // The root makes it burst out and then slow down: 14 at first, 79 at a quarter of the pass and
    // 144 at the end.
    const float radius = 14 + 130 * std::sqrt(t);
    RingOnGround(image, radius - 8, 12, Rgb(0xFFC860, 0.08f * (1 - t)));
    RingOnGround(image, radius, 4, Rgb(0xFFF4D0, 0.5f * (1 - t)));
    RingOnGround(image, 0.6f * radius, 3, Rgb(0xFFF4D0, 0.3f * (1 - t)));
}

void Quake(Image& image, float t)
{
    const float strength = Smooth(1, 0.7f, t);
    for (int crack = 0; crack < 9; ++crack)
    {
        float x = 0, y = 0;
        // Cracks grow piece by piece: one at t = 0, and all six soon after 0.18.
        for (int piece = 0; piece < 6 && float(piece) < 1 + 22 * t; ++piece)
        {
            // Each piece strays up to 0.65 radians from the crack's own direction, not from the
            // piece before, so a crack can't curl back.
            const float angle = float(crack) * kTurn / 9 + 1.3f * Chance(crack * 6 + piece, 3) - 0.65f;
            const float toX = x + 22 * std::cos(angle), toY = y + 14 * std::sin(angle), wide = 5 - 0.7f * float(piece);
            // Ends 0.7 thinner than it began, which is just how wide the next piece starts.
            Streak(image, x, y, toX, toY, wide, wide - 0.7f, Rgb(0x2A1A10, 0.8f * strength));
            Streak(image, x, y, toX, toY, wide / 2.5f, wide / 3, Rgb(0xFF8A30, 0.5f * Swell(t)));
            Puff(image, toX, toY + 30 * t, 8 + 14 * t, kDust.Faded(0.35f * Swell(t)));
            x = toX;
            y = toY;
        }
    }
}

void Whirlwind(Image& image, float t)
{
    for (float high = 0; high < 1; high += 0.11f)
        for (float behind = 0; behind < 3.6f; behind += 0.04f)
        {
            // Three whole turns in a pass, so the swirl is back in place at the end; higher rings
            // are wider and twisted further round.
            const float angle = 3 * kTurn * t + 9 * high - behind, radius = 16 + 52 * high;
            Puff(image, radius * std::cos(angle) + 7 * std::sin(6 * high + kTurn * t),
                 100 * high + 0.3f * radius * std::sin(angle), 4.5f - behind, Rgb(0xE4F0E0, 0.3f * Swell(t + 0.05f)));
        }
}

/// Calls for each of many things that come down at a slant: where it lands, and its way there from 0 to 1, and on to 2.
template <class Draw>
void Downpour(int count, float t, const Draw& draw)
{
    for (int i = 0; i < count; ++i)
    {
        // The root spreads the landings evenly over the disc; without it they would crowd in the
        // middle.
        const float angle = Chance(i, 2) * kTurn, far = 105 * std::sqrt(Chance(i, 3)),
                    way = 4 * (t - 0.5f * Chance(i, 1));
        if (way >= 0 && way < 2) draw(far * std::cos(angle), 0.55f * far * std::sin(angle), way);
    }
}

void Hail(Image& image, float t)
{
    Downpour(46, t,
             [&](float x, float y, float way)
             {
                 // From 1 on it has landed and is only a puff that widens from 8 to 24 as it
                 // fades.
                 if (way >= 1) return Puff(image, x, y, 16 * way - 8, kIce.Faded(0.8f * (2 - way)));
                 x += 40 * (1 - way);
                 y += 150 * (1 - way);
                 // The tail leans by 7 to 26, close to the 40 to 150 of the fall, so it lies along
                 // the way.
                 Streak(image, x + 7, y + 26, x, y, 1, 4.5f, kIce.Faded(0.4f));
                 Puff(image, x, y, 4.5f, kWhite);
             });
}

void Meteors(Image& image, float t)
{
    Downpour(16, t,
             [&](float x, float y, float way)
             {
                 if (way >= 1)
                 {
                     Puff(image, x, y + 8, 26 * way - 6, Rgb(0xF05818, 0.85f * (2 - way)));
                     return Puff(image, x, y + 8, 16, Rgb(0xFFE070, 2 - way));
                 }
                 x += 40 * (1 - way);
                 y += 140 * (1 - way);
                 Streak(image, x + 12, y + 42, x, y, 2, 10, Rgb(0xFF6A18, 0.16f));
                 Puff(image, x, y, 8, Rgb(0xFFF0B0));
             });
}

void ArrowRain(Image& image, float t)
{
    Downpour(44, t,
             [&](float x, float y, float way)
             {
                 // Held at 0 after landing, so the arrow stays stuck in the ground; it is fully
                 // seen until 1.5 and then fades out by 2.
                 const float up = std::max(0.0f, 1 - way), seen = std::min(1.0f, 2 * (2 - way));
                 x += 40 * up;
                 y += 150 * up;
                 Streak(image, x + 7, y + 26, x, y, 1.4f, 1.4f, Rgb(0x4A3018, seen));
                 Streak(image, x + 7, y + 26, x + 5, y + 20, 2.6f, 2, Rgb(0xF0E8D8, seen));
             });
}

// ---- What flies or points, about its middle

void Lance(Image& image, float t)
{
    // The point starts at -56 and reaches 120 at t = 0.32; after that the beam only fades.
    const float head = -100 + 220 * std::min(1.0f, 0.2f + 2.5f * t);
    Streak(image, -100, 0, head, 0, 5, 15, Rgb(0xFFB030, 0.07f * (1 - t)));
    Streak(image, -100, 0, head, 0, 1.5f, 5, Rgb(0xFFFBE0, 0.7f * (1 - t)));
}

void FrostBolt(Image& image, float t)
{
    // The trail goes first, as the bolt has to lie over it.
    Swarm(20, t,
          [&](float age, float side) { Puff(image, -50 * age, 9 * side * age, 7 - 5 * age, kIce.Faded(1 - age)); });
    Streak(image, -8, 0, 18, 0, 7, 1, kIce);
    Streak(image, -6, 0, 16, 0, 3.5f, 1, kWhite);
}

void Stone(Image& image, float t)
{
    for (int i = 0; i < 4; ++i) Puff(image, -10 - 8 * float(i), 0, 7 - float(i), kDust.Faded(0.3f - 0.06f * float(i)));
    for (int i = 0; i < 6; ++i)
    {
        // Six lumps make one whole turn in a pass, so the stone can roll on without a jump.
        const float angle = kTurn * (t + float(i) / 6);
        Puff(image, 4 * std::cos(angle), 4 * std::sin(angle), 7, Mix(Rgb(0x4C4842), Rgb(0x948C80), Chance(i, 2)));
    }
}

void Talisman(Image& image, float t)
{
    // Only the tail end sways, by 3 pixels each way, while the front keeps to its line.
    const float sway = 3 * std::sin(kTurn * t);
    Puff(image, 0, 0, 22, Rgb(0xFFC040, 0.4f));
    Streak(image, -14, sway, 12, 0, 6, 6, Rgb(0xF4D860));
    Streak(image, -11, sway, 9, 0, 1.6f, 1.6f, Rgb(0xC02818));
}
} // namespace

std::vector<EffectPainter> SpellPainters()
{
    // Those without a number get the 10 frames of EffectPainter. The trail has 6 because the
    // attack clip has 6, and the two must keep step.
    return {{"glow", Glow},         {"slash", Claws},   {"trail", Trail, 6},       {"lightning", Lightning},
            {"blast", Blast},       {"ice", Ice},       {"shatter", Shatter},      {"net", Net},
            {"bubble", Bubble},     {"drain", Drain},   {"vanish", Vanish},        {"shockwave", Shockwave},
            {"quake", Quake, 14},   {"hail", Hail, 16}, {"whirlwind", Whirlwind},  {"meteors", Meteors, 16},
            {"lance", Lance},       {"stone", Stone},   {"frost-bolt", FrostBolt}, {"arrow-rain", ArrowRain, 16},
            {"talisman", Talisman}, {"wisp", Wisp}};
}
