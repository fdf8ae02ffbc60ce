#include "app/FileFormats.h"

#include "engine/drawing/Texture.h"
#include "engine/painting/TextureLook.h"
#include "engine/scene/AudioSource.h"

#include <cstring>
#include <memory>
#include <optional>
#include <png.h>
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

/// Straight into the texture, as nearly all of the game's pictures are PNG. None when the file is something else. A
/// damaged one mustn't reach the other reader, which goes on for ever at its end.
std::optional<Texture> ReadPng(std::string_view file)
{
    constexpr size_t signature = 8;
    if (file.size() < signature || png_sig_cmp(reinterpret_cast<png_const_bytep>(file.data()), 0, signature) != 0)
        return std::nullopt;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, void (*)(png_image*)> owner(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) throw std::runtime_error(image.message);
    constexpr uint64_t mostPixels = 1 << 28;
    if (uint64_t{image.width} * image.height > mostPixels) throw std::runtime_error("the picture is too large");
    image.format = PNG_FORMAT_RGBA;
    Texture texture = Transparent(static_cast<int32_t>(image.width), static_cast<int32_t>(image.height));
    if (!png_image_finish_read(&image, nullptr, texture.Pixels().data(), 0, nullptr))
        throw std::runtime_error(image.message);
    return texture;
}

Texture ReadBySurface(std::string_view file)
{
    const Surface read = Checked(IMG_Load_RW(Reading(file), 1));
    const Surface picture = Checked(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    Texture texture(picture->w, picture->h);
    for (int y = 0; y < picture->h; ++y)
        std::memcpy(&texture.Pixels()[static_cast<size_t>(y) * picture->w],
                    static_cast<const char*>(picture->pixels) + static_cast<std::ptrdiff_t>(y) * picture->pitch,
                    static_cast<size_t>(picture->w) * 4);
    return texture;
}

Texture ReadPicture(std::string_view file)
{
    auto picture = ReadPng(file);
    Texture texture = picture ? *std::move(picture) : ReadBySurface(file);
    SpreadColours(texture);
    return texture;
}

std::string WritePicture(const Texture& picture)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, void (*)(png_image*)> owner(&image, png_image_free);
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST; // a smaller file takes several times as long
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, 0);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.Pixels().data(), 0, nullptr))
        throw std::runtime_error(image.message);
    file.resize(size);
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
