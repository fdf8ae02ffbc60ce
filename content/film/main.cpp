// Makes the sample city's film from its pictures and its music: film RESOURCES FILE
//
// A scroll is drawn past the viewer: the mountains, then the city, and at its end the seal.

#include "Riff.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <memory>
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <string>
#include <vector>

namespace fs = std::filesystem;
using Riff::Bytes, Riff::Chunk, Riff::List;

namespace
{
constexpr int kWidth = 384, kHeight = 512, kRate = 12; // pictures a second
// The fade lies within a scene's seconds, so three scenes last 12 seconds in all.
constexpr int kSceneSeconds = 4, kFadeSeconds = 1;

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// Takes ownership of the surface. SDL's null for a failure becomes an exception, so callers need
// no check of their own.
Surface Checked(SDL_Surface* surface)
{
    if (!surface) throw std::runtime_error(SDL_GetError());
    return {surface, SDL_FreeSurface};
}

Surface Load(const fs::path& file)
{
    const Surface read = Checked(IMG_Load(file.c_str()));
    // View stretches from this surface into one of its own, and SDL's linear stretch needs the
    // same 32-bit format on both sides.
    return Checked(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGB888, 0));
}

/// The part of a scene that shows at a share of its time: it moves from the left edge to the right one.
Surface View(SDL_Surface* scene, float share)
{
    // As wide as the film's proportions ask at the scene's full height: 768 for a height of 1024.
    // The scene must be at least this wide, or the part would begin left of it.
    const int width = scene->h * kWidth / kHeight;
    const SDL_Rect part{static_cast<int>(static_cast<float>(scene->w - width) * share), 0, width, scene->h};
    Surface view = Checked(SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_RGB888));
    if (SDL_SoftStretchLinear(scene, &part, view.get(), nullptr) != 0) throw std::runtime_error(SDL_GetError());
    return view;
}

std::string Jpeg(SDL_Surface* picture)
{
    // A fixed buffer of 4 bytes a pixel, 786432 in all. SDL writes into it directly, so it must
    // not be resized before the writing is done.
    std::string file(static_cast<size_t>(kWidth) * kHeight * 4, 0);
    SDL_RWops* writing = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    const bool written = IMG_SaveJPG_RW(picture, writing, 0, 82) == 0;
    // The position tells how much was written, and has to be read before closing frees the stream.
    // The error is thrown only after that, so the stream is released either way.
    file.resize(static_cast<size_t>(SDL_RWtell(writing)));
    SDL_RWclose(writing);
    if (!written) throw std::runtime_error(SDL_GetError());
    return file;
}

std::vector<std::string> Paint(const fs::path& pictures)
{
    std::vector<Surface> scenes;
    for (const char* name : {"loading", "login", "splash"})
        scenes.push_back(Load(pictures / "scene" / (std::string(name) + ".png")));
    std::vector<std::string> frames;
    const int count = static_cast<int>(scenes.size()) * kSceneSeconds * kRate;
    for (int i = 0; i < count; ++i)
    {
        const int step = kSceneSeconds * kRate, fade = kFadeSeconds * kRate;
        // `at` counts the pictures since the scene first showed, including those in which it was
        // still fading in. That is why a moving scene's way is divided into step + fade parts, 60
        // here.
        const auto show = [&](int scene, int at)
        {
            const bool stands = scene + 1 == static_cast<int>(scenes.size()); // the seal is in its middle
            return View(scenes[static_cast<size_t>(scene)].get(),
                        stands ? 0.5f : static_cast<float>(at) / static_cast<float>(step + fade));
        };
        // Every scene but the first has already moved for the length of a fade. At picture 47 the
        // second scene is drawn at 11 as the next one, and at picture 48 at 12 as the main one, so
        // it doesn't jump.
        Surface frame = show(i / step, i % step + (i < step ? 0 : fade));
        // True in the last 12 pictures of a scene, except for the last scene, which has none after
        // it.
        if (const int left = step - i % step; left <= fade && i + left < count)
        {
            const Surface next = show(i / step + 1, fade - left);
            SDL_SetSurfaceBlendMode(next.get(), SDL_BLENDMODE_BLEND);
            // Grows from 0 with 12 pictures left to 233 with 1 left; the next picture then shows
            // the new scene alone. Without the blend mode above, the alpha would have no effect.
            SDL_SetSurfaceAlphaMod(next.get(), static_cast<Uint8>(255 * (fade - left) / fade));
            SDL_BlitSurface(next.get(), nullptr, frame.get(), nullptr);
        }
        frames.push_back(Jpeg(frame.get()));
    }
    return frames;
}

// Samples of the channels alternate, and `spec` tells how many channels there are and how fast
// they run.
struct Music
{
    SDL_AudioSpec spec{};
    std::vector<int16_t> samples;
};

Music Play(const fs::path& file, int seconds)
{
    Music music;
    Uint8* bytes = nullptr;
    Uint32 length = 0;
    if (!SDL_LoadWAV(file.c_str(), &music.spec, &bytes, &length)) throw std::runtime_error(SDL_GetError());
    // The file must hold 16-bit samples, since its bytes are read as such without a look at the
    // format.
    const auto* first = reinterpret_cast<const int16_t*>(bytes);
    const size_t wanted = static_cast<size_t>(music.spec.freq) * music.spec.channels * static_cast<size_t>(seconds);
    // Copied, because the loaded bytes are freed next. Music shorter than the film stays short and
    // is not repeated.
    music.samples.assign(first, first + std::min(wanted, length / sizeof(int16_t)));
    SDL_FreeWAV(bytes);
    const size_t fade = std::min(music.samples.size(), wanted / static_cast<size_t>(seconds)); // the last second
    // Counts back from the end: the very last sample becomes 0, and the factor grows towards 1 a
    // second earlier.
    for (size_t i = 0; i < fade; ++i)
    {
        int16_t& sample = music.samples[music.samples.size() - 1 - i];
        sample = static_cast<int16_t>(static_cast<float>(sample) * static_cast<float>(i) / static_cast<float>(fade));
    }
    return music;
}

std::string Film(const std::vector<std::string>& frames, const Music& music)
{
    const auto count = static_cast<uint32_t>(frames.size());
    const uint32_t rate = static_cast<uint32_t>(music.spec.freq), block = music.spec.channels * 2u;
    const uint32_t none = 0;
    // Bytes writes each number in the size of its type, so the types here and below fix the layout
    // of the headers. Speed is a fraction, 12 over 1 for the pictures.
    const std::string picture = "vidsMJPG" + Bytes(none, none, none, 1u, static_cast<uint32_t>(kRate), none, count,
                                                   none, none, none, none, none);
    // Counted in blocks, one sample of each channel: rate * block over block gives the samples a
    // second, and the length is the number of blocks.
    const std::string sound = std::string("auds") + Bytes(none, none, none, none, block, rate * block, none,
                                                          static_cast<uint32_t>(music.samples.size() * 2 / block), none,
                                                          none, block, none, none);
    const std::string head =
        Chunk("avih", Bytes(1'000'000u / kRate, none, none, 0x100u, count, none, 2u, none,
                            static_cast<uint32_t>(kWidth), static_cast<uint32_t>(kHeight), none, none, none, none));
    const std::string pictureFormat =
        Chunk("strf", Bytes(40u, kWidth, kHeight, uint16_t{1}, uint16_t{24}) + "MJPG" +
                          Bytes(static_cast<uint32_t>(kWidth * kHeight * 3), none, none, none, none));
    const std::string soundFormat = Chunk("strf", Bytes(uint16_t{1}, static_cast<uint16_t>(music.spec.channels), rate,
                                                        rate * block, static_cast<uint16_t>(block), uint16_t{16}));

    std::string movie; // each second's sound before its pictures
    const size_t second = rate * music.spec.channels;
    for (size_t i = 0; i < frames.size(); ++i)
    {
        // For stereo at 24000, a second is 48000 values, so picture 24 comes after the sound that
        // begins at 96000. The last piece may be shorter, and once the music is over only pictures
        // follow.
        const size_t from = i / kRate * second;
        if (i % kRate == 0 && from < music.samples.size())
            movie += Chunk("01wb", std::string(reinterpret_cast<const char*>(&music.samples[from]),
                                               std::min(second, music.samples.size() - from) * 2));
        movie += Chunk("00dc", frames[i]);
    }
    // The order counts: pictures are stream 0 and sound is stream 1, as the "00dc" and "01wb" of
    // the chunks say.
    const std::string streams =
        List("strl", Chunk("strh", picture) + pictureFormat) + List("strl", Chunk("strh", sound) + soundFormat);
    return Chunk("RIFF", "AVI " + List("hdrl", head + streams) + List("movi", movie));
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("usage: film RESOURCES FILE");
    const fs::path resources = arguments[1], file = arguments[2];
    const std::vector<std::string> frames = Paint(resources / "pictures");
    // The music's length follows from the number of pictures, so the scenes have to be painted
    // first.
    const Music music = Play(resources / "sounds/music/login.wav", static_cast<int>(frames.size()) / kRate);
    fs::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << Film(frames, music);
}
catch (const std::exception& failure)
{
    std::cerr << "film: " << failure.what() << '\n';
    return 1;
}
