/*
 * Synthesises the sound effects from noise, filters and struck or plucked notes and hands them one
 * by one to the caller's `keep`. Some builders lay out a silent wave and mix short sounds into it
 * at given seconds. Others compute a wave sample by sample through Shape, with phase, filters and
 * drifting levels held in variables that the lambda changes as it goes, so samples depend on those
 * before them. Background sounds start from a bed of noise or a long shape, may have small sounds
 * strewn over it, and pass through Looped last. Seeds are constants or come from pitch and time,
 * and no state outlives a call.
 */
#include "Instruments.h"
#include "Sounds.h"

#include <algorithm>

using namespace Instruments;

namespace
{
// The length is cut down to whole samples.
Wave Silence(float seconds) { return Wave(size_t(seconds * kRate)); }

/// Noise through a band that moves from one frequency to another.
Wave Sweep(float seconds, float from, float to, float width, const std::function<float(float)>& loud, float seed = 3)
{
    // Noise and filter live outside the lambda because they carry state from one sample to the
    // next.
    Noise noise(seed);
    Filter band(from, width);
    return Shape(seconds,
                 [&](float s)
                 {
                     // The glide covers equal intervals in equal times: from 1500 to 6000 it
                     // passes 3000 at half time, not 3750. Both ends must be above zero.
                     band.Tune(from * std::pow(to / from, s / seconds), width);
                     return band.Band(noise()) * loud(s);
                 });
}

Wave Click()
{
    Wave wave = Silence(0.18f);
    Mix(wave, Block(1150), 0, 0.9f);
    Mix(wave, Block(1720), 0.028f, 0.5f);
    return wave;
}

Wave Coin()
{
    Wave wave = Silence(0.9f);
    const float times[] = {0, 0.07f, 0.12f, 0.20f};
    for (int i = 0; i < 4; ++i)
    {
        // i * 3 % 4 gives 0, 3, 2, 1, so the pitches are 3100, 4360, 3940 and 3520: a leap up,
        // then a fall. The overtones lie at uneven ratios, which sounds like metal and not like a
        // sung note.
        const float f = 3100 + 420 * float(i * 3 % 4);
        Mix(wave, Strike(0.6f, {{f, 0.09f, 0.5f}, {f * 1.47f, 0.07f, 0.4f}, {f * 2.09f, 0.04f, 0.3f}}), times[i],
            1 - 0.15f * float(i));
    }
    return wave;
}

/// Notes of the five-tone scale, one after the other.
Wave Run(std::initializer_list<float> notes, float step, float ring, bool bells)
{
    // The last note starts one step before `step * size`, so its ring fits with a step to spare.
    // For Card that is 4 * 0.055 + 0.9 = 1.12 s, while the last note ends at 1.065 s.
    Wave wave = Silence(step * float(notes.size()) + ring);
    float at = 0;
    for (const float note : notes)
    {
        // `ring` is the length of each note, not a gap; where it exceeds `step`, the notes
        // overlap.
        Mix(wave, bells ? Bell(note, ring) : Zither(note, ring, 0.2f), at, 0.8f);
        at += step;
    }
    return wave;
}

Wave Card()
{
    Wave wave = Run({587.3f, 740, 880, 1174.7f}, 0.055f, 0.9f, false);
    // The rising hiss lies under the first 0.22 s only, while the four plucks begin.
    Mix(wave, Sweep(0.22f, 1500, 6000, 0.8f, [](float s) { return Fade(s, 0.05f, 0.04f); }), 0, 0.8f);
    return wave;
}

Wave Upgrade()
{
    Wave wave = Run({293.7f, 329.6f, 370, 440, 493.9f, 587.3f, 659.3f, 740, 880}, 0.05f, 1.5f, false);
    // The nine plucks start 0.05 s apart, the last at 0.4 s, so the two bells at 0.45 and 0.55 s
    // carry the run on upwards. Both end before the wave does, at 1.95 s.
    Mix(wave, Bell(1174.7f, 1.4f), 0.45f, 0.7f);
    Mix(wave, Bell(1760, 1.2f), 0.55f, 0.4f);
    return wave;
}

Wave Knocks(float pitch, std::initializer_list<float> times, bool metal)
{
    // The last time sets the length, so `times` must not be empty and must ascend. The 0.7 s is
    // what the longer, metal strike needs: with a last knock at 1.35 s the wave lasts 2.05 s.
    Wave wave = Silence(*(times.end() - 1) + 0.7f);
    Noise noise(5);
    for (const float at : times)
    {
        // Each knock strays up to 5% in pitch and varies in loudness, so that a row of them does
        // not sound like one sample repeated.
        const float f = pitch * noise.Between(0.95f, 1.05f), loud = noise.Between(0.7f, 1);
        Mix(wave, Sweep(0.05f, 900, 500, 0.7f, [](float s) { return Fade(s, 0.001f, 0.008f); }), at, loud);
        Mix(wave,
            metal ? Strike(0.7f, {{f, 0.13f, 0.5f}, {f * 2.73f, 0.09f, 0.35f}, {f * 5.3f, 0.04f, 0.25f}})
                  : Strike(0.2f, {{f, 0.022f, 0.9f}, {f * 1.9f, 0.012f, 0.5f}, {f * 3.3f, 0.006f, 0.3f}}),
            at, loud);
    }
    return wave;
}

Wave Sword(float pitch)
{
    // The hiss makes the wave and gives it its length; the ringing blade is laid over it 4 ms
    // later. Only the ring follows `pitch`.
    Wave wave = Sweep(0.9f, 2400, 7000, 0.7f, [](float s) { return 0.9f * Fade(s, 0.004f, 0.035f); });
    Mix(wave,
        Strike(0.9f, {{pitch, 0.12f, 0.4f},
                      {pitch * 1.61f, 0.15f, 0.35f},
                      {pitch * 2.43f, 0.10f, 0.3f},
                      {pitch * 3.17f, 0.07f, 0.25f}}),
        0.004f);
    return wave;
}

Wave Arrow()
{
    // Three events in turn: the string is let go at 0, the flight hisses downwards from 0.03 to
    // 0.38 s, and the hit falls at 0.4 s.
    Wave wave = Silence(0.75f);
    Mix(wave, Lute(110, 0.2f), 0, 0.9f);
    // Half a sine over the sweep's own 0.35 s lets the hiss swell and die away without an edge;
    // change both numbers together.
    Mix(wave, Sweep(0.35f, 3800, 1300, 0.35f, [](float s) { return std::sin(3.14f * s / 0.35f); }), 0.03f, 0.8f);
    Mix(wave, Drum(150, 0.25f), 0.4f, 0.9f);
    return wave;
}

Wave Steps(std::initializer_list<float> times, float pitch, float hiss, float length)
{
    // The caller gives the length, so that the beat can go on when the sound is repeated.
    // Footfalls at 0.02 and 0.36 s are 0.34 s apart, and in 0.68 s the next round falls at 0.70 s,
    // again 0.34 s later.
    Wave wave = Silence(length);
    Noise noise(9);
    for (const float at : times)
    {
        Mix(wave, Drum(pitch * noise.Between(0.9f, 1.1f), 0.14f), at, 0.6f, true);
        // The start time serves as seed, 36 for a footfall at 0.36 s, so the hisses within one
        // sound differ.
        Mix(wave,
            Sweep(
                0.09f, hiss, hiss * 0.7f, 0.8f, [](float s) { return Fade(s, 0.006f, 0.016f); }, at * 100),
            at, 0.9f, true);
    }
    return wave;
}

Wave Neigh()
{
    // Counts the turns of the tone so far. As the frequency changes all the time, it has to be
    // summed up sample by sample; multiplying it by the time would make the pitch run wrong.
    float turn = 0;
    Filter nose(1700, 0.4f);
    return Shape(1.1f,
                 [&](float s)
                 {
                     // The pitch starts near 857, peaks at 1040 after about 0.3 s and sinks to
                     // about 300 at the end, with a tremble of 70 up and down, 13 times a second.
                     // The loudness below trembles at the same pace.
                     turn += (620 + 420 * std::sin(3.1f * s + 0.6f) + 70 * std::sin(kTurn * 13 * s)) / kRate;
                     const float saw = 2 * (turn - std::floor(turn)) - 1;
                     return nose.Band(saw) * (0.7f + 0.3f * std::sin(kTurn * 13 * s)) * std::min(1.0f, s / 0.08f) *
                            std::min(1.0f, (1.1f - s) / 0.5f);
                 });
}

Wave Voice(float pitch, float end, float seconds, float mouth, float rough)
{
    // Seeded by the pitch, so voices of different pitch also differ in their roughness.
    Noise noise(pitch);
    // Two bands, at `mouth` and at 2.3 times that, shape the buzz into something like a vowel.
    // They stay put while the pitch moves.
    Filter throat(mouth, 0.35f), nose(mouth * 2.3f, 0.35f);
    float turn = 0;
    return Shape(seconds,
                 [&](float s)
                 {
                     const float part = s / seconds;
                     // The pitch goes evenly from `pitch` to `end`. `rough` shakes it by noise
                     // and, below, also adds noise to the buzz itself; at 0 the tone is a plain
                     // saw.
                     turn += (pitch + (end - pitch) * part) * (1 + rough * 0.12f * noise()) / kRate;
                     const float saw = 2 * (turn - std::floor(turn)) - 1 + rough * noise();
                     // Fades in over 0.03 s and out over the last 45% of the time, which is about
                     // 0.2 s for a cry of 0.45 s.
                     return (throat.Band(saw) + 0.5f * nose.Band(saw)) * std::min(1.0f, s / 0.03f) *
                            std::min(1.0f, (seconds - s) / (0.45f * seconds));
                 });
}

Wave Thunder()
{
    // `swell` is a separate stream, so its rare draws leave the noise of the rumble alone.
    Noise noise(21), swell(4);
    Filter low(95, 0.9f), crack(800, 0.9f);
    float roll = 1, aim = 1;
    return Shape(5,
                 [&](float s)
                 {
                     // About every 2400 samples a new loudness is aimed at. `roll` closes 0.05% of
                     // the gap per sample, some 70% before the next draw, so the rumble rolls
                     // instead of jumping.
                     if (int(s * kRate) % 2400 == 0) aim = swell.Between(0.25f, 1);
                     roll += (aim - roll) * 0.0005f;
                     const float n = noise();
                     // The low part fades slowly and is led to silence over the fifth second; the
                     // crack is over soon after the start.
                     return 2.2f * low.Low(n) * roll * Fade(s, 0.05f, 1.1f) * std::min(1.0f, 5 - s) +
                            0.5f * crack.Band(n) * Fade(s, 0.01f, 0.09f);
                 });
}

/// Steady noise of two colours whose loudness drifts.
Wave Bed(float seconds, float low, float high, float drift, float seed)
{
    // `wind` needs another seed than `noise`, as it draws the loudness and not the sound.
    Noise noise(seed), wind(seed + 9);
    Filter bottom(low, 0.9f), top(high, 0.8f);
    float level = 0.7f, aim = 0.7f;
    return Shape(seconds,
                 [&](float s)
                 {
                     // With a drift of 0.75 the loudness wanders between 0.25 and 1; with 0 it
                     // would settle at 1. The small factor below spreads each change over
                     // thousands of samples.
                     if (int(s * kRate) % 12000 == 0) aim = wind.Between(1 - drift, 1);
                     level += (aim - level) * 0.00012f;
                     // One draw feeds both filters, so the two colours are parts of the same
                     // noise.
                     const float n = noise();
                     return level * (bottom.Low(n) + 0.45f * top.Band(n));
                 });
}

/// Short sounds strewn over a bed, so many a second.
Wave Strewn(Wave bed, float each, float seed, const std::function<Wave(Noise&)>& sound)
{
    // The sounds draw from this same stream, so one more draw inside `sound` shifts all that
    // follows.
    Noise noise(seed);
    const float length = float(bed.size()) / kRate;
    // Gaps run from 0.3 to 1.7 times 1 / each: for 42 a second that is 7 to 40 ms. Nothing starts
    // in the last 0.6 s, which leaves room for sounds up to that length.
    for (float at = 0.05f; at < length - 0.6f; at += noise.Between(0.3f, 1.7f) / each) Mix(bed, sound(noise), at);
    return bed;
}

// Works on its own copy and returns it, so it can wrap a sound in the middle of an expression.
Wave Quiet(Wave wave, float loud)
{
    for (float& value : wave) value *= loud;
    return wave;
}

Wave Chirp(float from, float to, float seconds, int times, float pause)
{
    Wave wave = Silence((seconds + pause) * float(times) + 0.05f);
    for (int i = 0; i < times; ++i)
    {
        // Each chirp starts its phase anew, so that it begins from silence.
        float turn = 0;
        Mix(wave,
            Shape(seconds,
                  [&](float s)
                  {
                      // Glides by equal intervals as Sweep does, with a flutter of 4%, 38 times a
                      // second.
                      turn += from * std::pow(to / from, s / seconds) * (1 + 0.04f * std::sin(kTurn * 38 * s)) / kRate;
                      return std::sin(kTurn * turn) * std::sin(3.14159f * s / seconds);
                  }),
            (seconds + pause) * float(i));
    }
    return wave;
}

Wave Rain()
{
    // The drops are pings of 0.03 s at random pitches, dense enough at 42 a second to blend with
    // the bed.
    return Looped(
        Strewn(Quiet(Bed(11, 700, 4200, 0.25f, 31), 0.5f), 42, 8, [](Noise& n)
               { return Quiet(Strike(0.03f, {{n.Between(1800, 5200), 0.004f, 1}}), n.Between(0.05f, 0.3f)); }),
        1);
}

Wave Fire()
{
    return Looped(
        Strewn(Quiet(Bed(9, 160, 900, 0.5f, 41), 0.8f), 16, 6,
               [](Noise& n)
               {
                   // Each crackle joins a high and a low ping, and the wide range of loudness
                   // makes some snaps stand out.
                   return Quiet(Strike(0.04f, {{n.Between(900, 3600), 0.004f, 1}, {n.Between(300, 800), 0.006f, 0.8f}}),
                                n.Between(0.1f, 0.9f));
               }),
        1);
}

Wave River()
{
    return Looped(Strewn(Quiet(Bed(11, 420, 1500, 0.35f, 51), 0.6f), 18, 7,
                         [](Noise& n)
                         {
                             // Drawn once and kept, because the bubble must rise from this pitch
                             // to one and a half times the same pitch.
                             const float f = n.Between(420, 1300);
                             return Quiet(Chirp(f, f * 1.5f, 0.05f, 1, 0), n.Between(0.05f, 0.25f));
                         }),
                  1);
}

Wave Birds()
{
    return Looped(Strewn(Quiet(Bed(13, 200, 2600, 0.5f, 61), 0.05f), 1.5f, 5,
                         [](Noise& n)
                         {
                             // The end lies between 0.75 and 1.35 times this, so some calls fall
                             // and others rise. The number of chirps is cut to a whole one: 4.7
                             // gives 4.
                             const float f = n.Between(2300, 4800);
                             return Quiet(Chirp(f, f * n.Between(0.75f, 1.35f), n.Between(0.05f, 0.14f),
                                                int(n.Between(2, 6)), n.Between(0.02f, 0.09f)),
                                          n.Between(0.15f, 0.6f));
                         }),
                  1);
}

Wave Insects(float pitch, float trill, float rest)
{
    Noise noise(71);
    return Looped(Shape(9,
                        [&](float s)
                        {
                            // The sine stays above -0.1 for about 53% of each `rest` seconds.
                            // Crickets at 1.6 thus sing some 0.85 s and hush for 0.75 s, though
                            // never entirely.
                            const float song = std::sin(kTurn * s / rest) > -0.1f ? 1.0f : 0.12f;
                            const float beat = 0.5f + 0.5f * std::sin(kTurn * trill * s);
                            // Squaring the beat narrows the pulses. The two tones lie 1.3% apart
                            // and rub against each other, about 56 times a second at 4300.
                            return song * beat * beat *
                                       (std::sin(kTurn * pitch * s) + 0.5f * std::sin(kTurn * pitch * 1.013f * s)) +
                                   0.02f * noise();
                        }),
                  1);
}

Wave Frogs()
{
    return Looped(Strewn(Quiet(Bed(11, 200, 900, 0.3f, 81), 0.06f), 2.4f, 4,
                         [](Noise& n)
                         {
                             Wave croak = Silence(0.5f);
                             // Pitch and loudness are drawn once for all seven pulses, so that
                             // they are heard as one croak. The last pulse ends at 0.32 s.
                             const float f = n.Between(240, 420), loud = n.Between(0.3f, 1);
                             for (int i = 0; i < 7; ++i)
                                 Mix(croak, Strike(0.05f, {{f, 0.010f, loud}, {f * 2.9f, 0.007f, loud * 0.5f}}),
                                     0.045f * float(i));
                             return croak;
                         }),
                  1);
}

Wave Market()
{
    // Strewn twice: first a murmur of 17 short voices a second over the bed, then, over the
    // result, about one knock or coin a second.
    return Looped(Strewn(Strewn(Quiet(Bed(13, 260, 700, 0.3f, 91), 0.14f), 17, 3,
                                [](Noise& n)
                                {
                                    const float pitch = n.Between(105, 250);
                                    return Quiet(Voice(pitch, pitch * n.Between(0.8f, 1.2f), n.Between(0.11f, 0.32f),
                                                       n.Between(420, 950), 0.15f),
                                                 n.Between(0.1f, 0.5f));
                                }),
                         0.9f, 2, [](Noise& n)
                         { return Quiet(n() > 0 ? Block(n.Between(700, 1300)) : Coin(), n.Between(0.05f, 0.2f)); }),
                  1);
}

Wave Waves()
{
    Noise noise(14);
    Filter wash(650, 0.8f);
    return Looped(Shape(13,
                        [&](float s)
                        {
                            // Squaring makes the calm between waves longer than the crest. 13 s
                            // hold two swells of 6 s and one second more.
                            const float swell = std::pow(0.5f + 0.5f * std::sin(kTurn * s / 6), 2.0f);
                            // The crest is brighter as well as louder: the filter moves from 350
                            // to 1250 while the loudness goes from 0.15 to 1.15.
                            wash.Tune(350 + 900 * swell, 0.8f);
                            return wash.Low(noise()) * (0.15f + swell);
                        }),
                  1);
}

Wave Victory()
{
    Wave wave = Silence(4.2f);
    // A drum roll that grows from 0.25 to 0.79 and ends just before the call begins at 0.9 s.
    for (int i = 0; i < 10; ++i) Mix(wave, Drum(95, 0.4f), 0.09f * float(i), 0.25f + 0.06f * float(i));
    const std::pair<float, float> call[] = {{587.3f, 0.9f}, {587.3f, 1.1f}, {740, 1.3f},
                                            {880, 1.55f},   {740, 1.95f},   {1174.7f, 2.2f}};
    for (const auto& [note, at] : call)
    {
        // Only the last note, at 2.2 s, is held. The gong starts with it and lasts 2 s, which
        // gives the 4.2 s of the wave.
        const float length = at > 2 ? 1.6f : 0.34f;
        Mix(wave, Fiddle(note, length, note * 0.94f), at, 0.8f);
        Mix(wave, Flute(note * 2, length), at, 0.3f);
        Mix(wave, Drum(120, 0.4f), at, 0.7f);
    }
    Mix(wave, Gong(150, 2), 2.2f, 0.5f);
    return wave;
}

Wave Defeat()
{
    Wave wave = Silence(4.6f);
    const std::pair<float, float> call[] = {{440, 0.2f}, {392, 1}, {329.6f, 1.7f}, {293.7f, 2.5f}};
    // The last of the falling notes, at 2.5 s, is held for 1.9 s and ends just inside the 4.6 s.
    for (const auto& [note, at] : call) Mix(wave, Flute(note, at > 2 ? 1.9f : 0.8f, 0.3f), at, 0.7f);
    for (const float at : {0.0f, 1.0f, 2.5f}) Mix(wave, Drum(62, 1.2f), at, 0.9f);
    return wave;
}
} // namespace

// Calls `keep` once for each effect, in this order, as soon as its wave is made.
void PlayEffects(const Shelf& keep)
{
    keep("click", Click(), 0.5f);
    keep("coin", Coin(), 0.6f);
    keep("card", Card(), 0.6f);
    keep("upgrade", Upgrade(), 0.7f);
    keep("chat", Run({880, 1174.7f}, 0.09f, 0.5f, true), 0.45f);
    keep("build", Knocks(420, {0, 0.24f, 0.47f, 0.9f, 1.13f, 1.35f}, false), 0.8f);
    keep("hammer", Knocks(760, {0, 0.42f, 0.83f}, true), 0.7f);
    // The same blow at three pitches, for variety.
    keep("sword-1", Sword(1250), 0.8f);
    keep("sword-2", Sword(1620), 0.8f);
    keep("sword-3", Sword(980), 0.8f);
    keep("arrow", Arrow(), 0.8f);
    keep("gallop", Steps({0.02f, 0.13f, 0.25f, 0.50f, 0.61f, 0.73f}, 130, 1400, 0.96f), 0.8f);
    keep("neigh", Neigh(), 0.6f);
    // The three grounds share their footfalls, so one can replace another in step; only thud and
    // hiss differ.
    keep("step-earth", Steps({0.02f, 0.36f}, 110, 900, 0.68f), 0.35f);
    keep("step-stone", Steps({0.02f, 0.36f}, 210, 2600, 0.68f), 0.35f);
    keep("step-water", Steps({0.02f, 0.36f}, 300, 1200, 0.68f), 0.4f);
    keep("cry-1", Voice(210, 120, 0.45f, 760, 0.5f), 0.7f);
    keep("cry-2", Voice(170, 90, 0.55f, 620, 0.6f), 0.7f);
    keep("cry-3", Voice(250, 140, 0.38f, 880, 0.5f), 0.7f);
    keep("roar", Voice(95, 58, 1.2f, 480, 1.1f), 0.85f);
    keep("drum", Drum(82, 1), 0.85f);
    keep("gong", Gong(118, 4), 0.8f);
    keep("crash", Sweep(1.2f, 1100, 160, 0.9f, [](float s) { return Fade(s, 0.004f, 0.13f); }), 0.9f);
    keep("magic", Run({1174.7f, 1480, 1760, 2349, 1760, 2349}, 0.07f, 1, true), 0.5f);
    keep("whoosh", Sweep(0.45f, 500, 2600, 0.6f, [](float s) { return std::sin(3.14f * s / 0.45f); }), 0.55f);
    keep("rumble", Sweep(1.4f, 260, 55, 0.9f, [](float s) { return Fade(s, 0.02f, 0.35f); }), 0.9f);
    keep("shatter", Run({3136, 2637, 3520, 2349, 2960}, 0.025f, 0.4f, true), 0.55f);
    keep("healing", Run({587.3f, 740, 880, 1174.7f}, 0.12f, 1.1f, true), 0.5f);
    keep("rain", Rain(), 0.5f);
    keep("thunder", Thunder(), 0.9f);
    keep("fire", Fire(), 0.6f);
    keep("river", River(), 0.5f);
    keep("waves", Waves(), 0.5f);
    // Nothing is strewn here: the large drift alone makes the gusts.
    keep("wind", Looped(Bed(11, 240, 620, 0.75f, 15), 1), 0.45f);
    keep("birds", Birds(), 0.5f);
    keep("crickets", Insects(4300, 31, 1.6f), 0.25f);
    keep("cicadas", Insects(5200, 88, 5), 0.22f);
    keep("frogs", Frogs(), 0.45f);
    keep("market", Market(), 0.5f);
    keep("victory", Victory(), 0.85f);
    keep("defeat", Defeat(), 0.8f);
}
