/*
 * Makes single notes as waves, in three ways. Plucked strings share one model, a loop of noise
 * that is filtered on each round; flute, fiddle and drum run an oscillator through Shape, sample
 * by sample; bell, block and gong are lists of modes for Strike. Each call builds its own noise
 * and filters, so notes do not affect each other.
 */
#include "Instruments.h"

#include <algorithm>

namespace Instruments
{
namespace
{
/// A string is a burst of noise that runs round a loop as long as its note and loses its highs on the way.
Wave String(float frequency, float seconds, float soft, float dull, float half)
{
    // One period in samples, less the delay of the filter: with dull at 0.28 that is 0.39 of a
    // sample. Left in, it would make high notes flat. `dull` must stay below 1.
    const float length = kRate / frequency - dull / (1 - dull); // the softening below takes its time, too
    std::vector<float> loop(size_t(std::ceil(length)));
    // A loop has whole samples, a period does not. For 99.6 the loop holds 100 and `part` is 0.4;
    // reading 0.4 of a sample ahead brings the period back to 99.6.
    const float part = float(loop.size()) - length;
    Noise noise(frequency * 7);
    // From 0.65 for a nail to 0.20 for a fingertip; the smaller, the duller the burst.
    const float bright = 0.20f + 0.45f * (1 - soft);
    float smooth = 0;
    for (int lap = 0; lap < 2; ++lap) // the second begins where the first ends, so that the loop has no edge
        for (float& value : loop) value = smooth += bright * ((lap ? value : noise()) - smooth);
    const float pick = 0.13f + 0.2f * soft; // plucked at this part of its length, some overtones are missing
    std::vector<float> plucked = loop;
    // Reads from `loop` and writes to a copy, as the shifted value must be the one before the
    // change.
    for (size_t i = 0; i < loop.size(); ++i) plucked[i] -= loop[(i + size_t(pick * float(loop.size()))) % loop.size()];
    loop = plucked;

    // Loss per round, so that the tone halves in `half` seconds: at 440 and 0.75 s it takes 330
    // rounds. The filter takes more from the highs.
    const float keep = std::exp2(-1 / (frequency * half));
    Wave wave(size_t(seconds * kRate));
    float last = 0;
    size_t at = 0;
    for (size_t i = 0; i < wave.size(); ++i)
    {
        const size_t next = (at + 1) % loop.size();
        const float value = loop[at] * (1 - part) + loop[next] * part;
        last = value * (1 - dull) + last * dull;
        wave[i] = 2.2f * value * std::min(1.0f, float(i) / 30);
        // Replaces the sample just read, while the next one is still from the round before.
        loop[at] = last * keep;
        at = next;
    }
    // A wave shorter than 0.05 s fades over its whole length.
    const size_t end = std::min(wave.size(), size_t(0.05f * kRate)); // lets go without a click
    for (size_t i = 0; i < end; ++i) wave[wave.size() - 1 - i] *= float(i) / float(end);
    return wave;
}

float Soft(float x)
{
    // Flat at both ends and held at 0 and 1 outside, so callers can pass times before or after the
    // ramp.
    return std::clamp(x, 0.0f, 1.0f) * std::clamp(x, 0.0f, 1.0f) * (3 - 2 * std::clamp(x, 0.0f, 1.0f));
}
} // namespace

Wave Zither(float frequency, float seconds, float soft) { return String(frequency, seconds, soft, 0.28f, 0.75f); }
Wave Lute(float frequency, float seconds) { return String(frequency, seconds, 0.3f, 0.36f, 0.28f); }

Wave Flute(float frequency, float seconds, float breath)
{
    Noise noise(frequency * 3);
    Filter air(frequency * 2, 0.5f);
    float turn = 0;
    return Shape(seconds,
                 [&](float s)
                 {
                     const float swell =
                         Soft(s / 0.09f) * Soft((seconds - s) / 0.12f) * (0.86f + 0.14f * Soft(s / 0.5f));
                     // Nothing before 0.35 s, full at 0.85 s.
                     const float waver = std::sin(kTurn * 5.1f * s) * Soft((s - 0.35f) / 0.5f);
                     // Starts 1.8% low; the gap halves every 0.03 s.
                     const float scoop = 1 - 0.018f * std::exp2(-s / 0.03f);
                     turn += frequency * scoop * (1 + 0.0045f * waver) / kRate;
                     const float tone = std::sin(kTurn * turn) + 0.34f * std::sin(kTurn * 2 * turn) +
                                        0.12f * std::sin(kTurn * 3 * turn) + 0.05f * std::sin(kTurn * 4 * turn);
                     // The breath is three times as strong at the start.
                     return swell * (tone * (0.55f + 0.05f * waver) +
                                     breath * air.Band(noise()) * (1 + 2 * std::exp2(-s / 0.03f)));
                 });
}

Wave Fiddle(float frequency, float seconds, float from)
{
    // Fixed frequencies, whatever the note, as the body of an instrument does not change with it.
    Filter body(1150, 0.9f), nose(2600, 0.5f);
    Noise noise(frequency * 5);
    float turn = 0;
    return Shape(seconds,
                 [&](float s)
                 {
                     const float slide = Soft(s / 0.11f), swell = Soft(s / 0.10f) * Soft((seconds - s) / 0.14f);
                     const float waver = std::sin(kTurn * 5.8f * s) * Soft((s - 0.2f) / 0.4f);
                     turn += (from + (frequency - from) * slide) * (1 + 0.007f * waver) / kRate;
                     const float saw = 2 * (turn - std::floor(turn)) - 1 + 0.06f * noise();
                     return swell * (0.5f * body.Low(saw) + 0.32f * nose.Band(saw));
                 });
}

Wave Bell(float f, float seconds)
{
    return Strike(seconds,
                  {{f, 0.9f, 0.6f}, {f * 2.01f, 0.55f, 0.32f}, {f * 2.76f, 0.34f, 0.22f}, {f * 5.4f, 0.12f, 0.12f}});
}

Wave Drum(float f, float seconds)
{
    Noise noise(f);
    Filter skin(f * 9, 0.9f);
    float turn = 0;
    return Shape(seconds,
                 [&](float s)
                 {
                     // The skin starts 1.7 times too high and drops at once to `f`, which gives
                     // the thump.
                     turn += f * (1 + 0.7f * std::exp2(-s / 0.02f)) / kRate;
                     // Lower drums ring longer: 0.11 at 90, half of that at 360.
                     return std::sin(kTurn * turn) * Fade(s, 0.002f, 0.11f * std::sqrt(90 / f)) +
                            0.6f * skin.Band(noise()) * Fade(s, 0.001f, 0.02f);
                 });
}

Wave Gong(float f, float seconds)
{
    std::vector<Mode> modes;
    Noise noise(77);
    for (int i = 0; i < 22; ++i)
    {
        // The fixed seed gives every gong the same uneven ratios, so that only the pitch differs.
        const float ratio = 1 + 0.53f * float(i) + noise.Between(-0.1f, 0.1f);
        modes.push_back({f * ratio, 1.3f / (1 + 0.09f * float(i)), 0.5f / (1 + 0.22f * float(i))});
    }
    Wave wave = Strike(seconds, modes);
    // Swells over 0.03 s instead of striking hard, and fades over the last 0.2 s.
    for (size_t i = 0; i < wave.size(); ++i)
        wave[i] *= std::min(1.0f, float(i) / (0.03f * kRate)) * std::min(1.0f, float(wave.size() - i) / (0.2f * kRate));
    return wave;
}

Wave Block(float f) { return Strike(0.16f, {{f, 0.014f, 0.8f}, {f * 1.52f, 0.010f, 0.5f}, {f * 2.6f, 0.005f, 0.3f}}); }
} // namespace Instruments
