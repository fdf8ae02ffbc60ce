#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

constexpr float kRate = 24000; // samples a second
constexpr float kTurn = 6.2831853f;

/// A sound in memory: one number a sample, loud at 1.
using Wave = std::vector<float>;

/// Repeatable noise from -1 to 1.
class Noise
{
public:
    explicit Noise(float seed = 1) : state(uint32_t(seed) * 2654435761u + 12345u) {}
    float operator()()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(int32_t(state)) / 2147483648.0f;
    }
    /// From `low` to `high`.
    float Between(float low, float high) { return low + (high - low) * (0.5f + 0.5f * (*this)()); }

private:
    uint32_t state;
};

/// Lets through what lies around a frequency (Band), below it (Low) or above it (High).
class Filter
{
public:
    explicit Filter(float frequency, float width = 0.7f) { Tune(frequency, width); }
    void Tune(float frequency, float width)
    {
        const float most = 0.9f * (std::sqrt(width * width + 4) - width); // beyond it would howl
        pace = std::min(2 * std::sin(3.14159265f * std::min(frequency / kRate, 0.25f)), most);
        damping = width;
    }
    float Low(float in) { return Step(in).low; }
    float Band(float in) { return Step(in).band; }
    float High(float in) { return Step(in).high; }

private:
    const Filter& Step(float in)
    {
        low += pace * band;
        high = in - low - damping * band;
        band += pace * high;
        return *this;
    }
    float pace = 0, damping = 1, low = 0, band = 0, high = 0;
};

/// The value at each second of a length.
Wave Shape(float seconds, const std::function<float(float second)>& value);
/// Fades: up within `attack` seconds, then down by half every `half` seconds.
float Fade(float second, float attack, float half);

struct Mode
{
    float frequency, half, loud; // hertz, seconds until half as loud
};
/// A struck body: bell, blade, board.
Wave Strike(float seconds, const std::vector<Mode>& modes);

/// Adds `part`, beginning at a second. What runs over the end is lost, or goes on from the start.
void Mix(Wave& wave, const Wave& part, float second, float loud = 1, bool round = false);
/// So that the end leads into the start: the last `seconds` are blended into the first ones and cut off.
Wave Looped(const Wave& wave, float seconds);
/// A room around the sound; `round` for one that repeats, whose last echoes sound at its start.
struct Stereo
{
    Wave left, right;
};
Stereo Room(const Stereo& dry, float wet, float length, bool round);

/// Writes 16-bit samples, the loudest at `peak`.
void Save(const std::filesystem::path& file, const Stereo& sound, float peak);
void Save(const std::filesystem::path& file, const Wave& sound, float peak);
