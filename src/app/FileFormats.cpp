#include "app/FileFormats.h"

#include "engine/drawing/Texture.h"
#include "engine/painting/TextureLook.h"
#include "engine/scene/AudioSource.h"

#include <cstring>
#include <memory>
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <stdexcept>

namespace
{
using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

Surface Checked(SDL_Surface* surface)
{
    if (!surface) throw std::runtime_error(SDL_GetError());
    return {surface, SDL_FreeSurface};
}

SDL_RWops* Reading(std::string_view file) { return SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())); }

Texture ReadPicture(std::string_view file)
{
    const Surface read = Checked(IMG_Load_RW(Reading(file), 1));
    const Surface changed = read->format->format == SDL_PIXELFORMAT_RGBA32
                                ? Surface(nullptr, SDL_FreeSurface)
                                : Checked(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    const SDL_Surface& picture = changed ? *changed : *read;
    Texture texture;
    texture.width = picture.w;
    texture.height = picture.h;
    texture.pixels.reserve(static_cast<size_t>(picture.w) * picture.h);
    for (int y = 0; y < picture.h; ++y)
    {
        const auto* row = reinterpret_cast<const uint32_t*>(static_cast<const char*>(picture.pixels) +
                                                            static_cast<std::ptrdiff_t>(y) * picture.pitch);
        texture.pixels.insert(texture.pixels.end(), row, row + picture.w);
    }
    SpreadColours(texture);
    return texture;
}

std::string WritePicture(const Texture& picture)
{
    const Surface surface =
        Checked(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(picture.pixels.data()), picture.width,
                                                   picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32));
    std::string file(picture.pixels.size() * 4 + 100'000, 0); // no PNG is larger than its pixels by more than that
    SDL_RWops* writing = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    const bool written = IMG_SavePNG_RW(surface.get(), writing, 0) == 0;
    file.resize(static_cast<size_t>(SDL_RWtell(writing)));
    SDL_RWclose(writing);
    if (!written) throw std::runtime_error(SDL_GetError());
    return file;
}

AudioClip ReadSound(std::string_view file)
{
    SDL_AudioSpec from{};
    Uint8* bytes = nullptr;
    Uint32 length = 0;
    if (!SDL_LoadWAV_RW(Reading(file), 1, &from, &bytes, &length)) throw std::runtime_error(SDL_GetError());
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);

    AudioClip clip;
    clip.rate = from.freq;
    clip.channels = from.channels == 1 ? 1 : 2;
    SDL_AudioCVT change;
    if (SDL_BuildAudioCVT(&change, from.format, from.channels, from.freq, AUDIO_S16SYS,
                          static_cast<Uint8>(clip.channels), from.freq) < 0)
        throw std::runtime_error(SDL_GetError());
    std::vector<Uint8> buffer;
    if (change.needed)
    {
        buffer.resize(static_cast<size_t>(length) * change.len_mult);
        std::memcpy(buffer.data(), bytes, length);
        change.buf = buffer.data();
        change.len = static_cast<int>(length);
        SDL_ConvertAudio(&change);
        length = static_cast<Uint32>(change.len_cvt);
    }
    const auto* samples = reinterpret_cast<const int16_t*>(change.needed ? buffer.data() : bytes);
    clip.samples = std::make_shared<const std::vector<int16_t>>(samples, samples + length / sizeof(int16_t));
    return clip;
}
} // namespace

void UseFileFormats()
{
    pictureFormat = {ReadPicture, WritePicture};
    AudioClip::read = ReadSound;
}
