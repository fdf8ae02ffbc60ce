/*
 * Makes sounds as plain sample arrays at kRate and writes them out as 16-bit WAV files. Shape and
 * Strike make a wave, Mix adds one into another, Looped joins the end to the start, and Room adds
 * an echo that Echo computes for the two sides separately. Loudness has no bound on the way:
 * samples may go beyond 1, since Write divides by the loudest one before it turns them into
 * integers.
 */
#include "Wave.h"

#include <algorithm>
#include <fstream>

Wave Shape(float seconds, const std::function<float(float)>& value)
{
    Wave wave(size_t(seconds * kRate));
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = value(float(i) / kRate);
    return wave;
}

float Fade(float second, float attack, float half)
{
    // The floor of 1e-4 lets an attack of 0 work without a division by zero. With attack 0.1 and
    // half 0.5, second 0.05 gives 0.5 on the way up, and second 0.6 gives 0.5 again, one half-life
    // after the peak. `half` must be above 0.
    return std::min(1.0f, second / std::max(attack, 1e-4f)) * std::exp2(-std::max(0.0f, second - attack) / half);
}

Wave Strike(float seconds, const std::vector<Mode>& modes)
{
    return Shape(seconds,
                 [&](float s)
                 {
                     float sum = 0;
                     for (const Mode& mode : modes)
                         sum += mode.loud * std::exp2(-s / mode.half) * std::sin(kTurn * mode.frequency * s);
                     // Full for three quarters of the length, then straight down: at seven eighths
                     // the factor is 0.5.
                     return sum * std::min(1.0f, 4 * (1 - s / seconds)); // no click at the end
                 });
}

void Mix(Wave& wave, const Wave& part, float second, float loud, bool round)
{
    size_t at = size_t(second * kRate);
    for (const float value : part)
    {
        if (at >= wave.size())
        {
            // The check comes before each write, so a part may begin beyond the end or be longer
            // than the whole wave. In a round wave of 10 samples, 4 samples from place 8 land on
            // 8, 9, 0 and 1.
            if (!round) return;
            at %= wave.size();
        }
        wave[at++] += value * loud;
    }
}

Wave Looped(const Wave& wave, float seconds)
{
    // The blend may take at most half of the wave, since the loop below writes that many samples
    // into what is left.
    const size_t blend = size_t(seconds * kRate), length = wave.size() - blend;
    Wave looped(wave.begin(), wave.begin() + ptrdiff_t(length));
    for (size_t i = 0; i < blend; ++i)
    {
        const float part = float(i) / float(blend);
        // At i = 0 this is wave[length] alone, the very sample that followed the last one kept, so
        // the seam is smooth. The squares of both weights add up to 1, which keeps the loudness of
        // unrelated sounds even.
        looped[i] = wave[i] * std::sqrt(part) + wave[length + i] * std::sqrt(1 - part);
    }
    return looped;
}

namespace
{
/// Eight combs and four all-pass filters in a row: a hall.
Wave Echo(const Wave& dry, float length, int shift, bool round)
{
    constexpr int combs[] = {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617}, passes[] = {556, 441, 341, 225};
    struct Line
    {
        std::vector<float> values;
        size_t at = 0;
        float dull = 0;
    };
    std::vector<Line> comb, pass;
    // Sizes are given for 44100 samples a second and are scaled to kRate: 1116 becomes 789 here,
    // with the combs a further 1.3 times longer.
    for (const int size : combs)
        comb.push_back({std::vector<float>(size_t(float(size + shift) * kRate / 44100 * 1.3f)), 0, 0});
    for (const int size : passes)
        pass.push_back({std::vector<float>(size_t(float(size + shift) * kRate / 44100)), 0, 0});

    Wave wet(dry.size());
    for (int lap = round ? 0 : 1; lap < 2; ++lap) // the first lap only fills the room with what comes before the start
        for (size_t i = 0; i < dry.size(); ++i)
        {
            float sum = 0;
            for (Line& line : comb)
            {
                // The oldest value in the ring is read before it is overwritten, so the delay is
                // the size of the line.
                float& value = line.values[line.at];
                sum += value;
                line.dull += 0.62f * (value - line.dull);
                // `dull` follows the value slowly, so high tones die sooner than low ones.
                // `length` is the share that goes round again and must stay below 1, or the echo
                // would never fade.
                value = dry[i] * 0.03f + line.dull * length;
                line.at = (line.at + 1) % line.values.size();
            }
            for (Line& line : pass)
            {
                float& value = line.values[line.at];
                const float out = value - sum;
                value = sum + value * 0.5f;
                sum = out;
                line.at = (line.at + 1) % line.values.size();
            }
            // The second lap overwrites what the first one wrote, while the lines keep their
            // contents.
            wet[i] = sum;
        }
    return wet;
}
} // namespace

Stereo Room(const Stereo& dry, float wet, float length, bool round)
{
    // The shift makes the right side's lines longer, so the two echoes differ. Both sides of `dry`
    // must have the same number of samples.
    const Wave left = Echo(dry.left, length, 0, round), right = Echo(dry.right, length, 23, round);
    Stereo room = dry;
    for (size_t i = 0; i < left.size(); ++i)
    {
        room.left[i] += wet * (left[i] * 0.8f + right[i] * 0.2f);
        room.right[i] += wet * (right[i] * 0.8f + left[i] * 0.2f);
    }
    return room;
}

namespace
{
void Write(const std::filesystem::path& file, const std::vector<const Wave*>& channels, float peak)
{
    // Not 0, so that silence can be divided by it.
    float loudest = 1e-6f;
    for (const Wave* wave : channels)
        for (const float value : *wave) loudest = std::max(loudest, std::abs(value));

    std::vector<int16_t> samples;
    // Samples of the channels alternate, as WAV wants them. The loudest becomes peak * 32767,
    // 22937 for a peak of 0.7; a peak above 1 would not fit into 16 bits.
    for (size_t i = 0; i < channels[0]->size(); ++i)
        for (const Wave* wave : channels) samples.push_back(int16_t(std::lround((*wave)[i] / loudest * peak * 32767)));

    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    // Takes the first bytes in memory, which are the low ones on a little-endian machine, the
    // order that WAV uses.
    const auto number = [](uint32_t value, size_t bytes)
    { return std::string(reinterpret_cast<const char*>(&value), bytes); };
    const uint32_t size = uint32_t(samples.size() * 2), count = uint32_t(channels.size());
    // 36 is what follows the size field before the samples: 4 for "WAVE", 24 for the format chunk
    // and 8 for the head of the data chunk.
    out << "RIFF" << number(36 + size, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(count, 2)
        << number(uint32_t(kRate), 4) << number(uint32_t(kRate) * 2 * count, 4) << number(2 * count, 2) << number(16, 2)
        << "data" << number(size, 4);
    out.write(reinterpret_cast<const char*>(samples.data()), size);
    // A failed open or write leaves the stream in a failed state, so this one check reports both.
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
}
} // namespace

void Save(const std::filesystem::path& file, const Stereo& sound, float peak)
{
    Write(file, {&sound.left, &sound.right}, peak);
}
void Save(const std::filesystem::path& file, const Wave& sound, float peak) { Write(file, {&sound}, peak); }
