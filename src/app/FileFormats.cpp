/*
 * Converts encoded pictures and sounds held in memory to the engine's textures and clips, and
 * textures back to PNG. UseFileFormats installs these converters as hooks, so it must run before
 * anything loads or saves through pictureFormat or AudioClip::read. A picture is sorted by PngSize
 * to libpng or TurboJPEG and then passes through SpreadColours, while sounds go through SDL.
 * Failures that the converters detect are thrown as std::runtime_error.
 */
#include "app/FileFormats.h"

#include "engine/drawing/Texture.h"
#include "engine/painting/TextureLook.h"
#include "engine/scene/AudioSource.h"

#include <cstring>
#include <memory>
#include <png.h>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <turbojpeg.h>

namespace
{
Texture ReadPng(std::string_view file)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // Frees what libpng hangs on the image on every way out, throws included. The struct itself
    // stays on the stack.
    const std::unique_ptr<png_image, void (*)(png_image*)> owner(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) throw std::runtime_error(image.message);
    // Set only after the header is read, because that call stores the file's own format here.
    // Asking for RGBA makes libpng convert palettes, greys and missing alpha.
    image.format = PNG_FORMAT_RGBA;
    Texture texture = Transparent(static_cast<int32_t>(image.width), static_cast<int32_t>(image.height));
    if (!png_image_finish_read(&image, nullptr, texture.Pixels().data(), 0, nullptr))
        throw std::runtime_error(image.message);
    return texture;
}

Texture ReadJpeg(std::string_view file)
{
    const std::unique_ptr<void, int (*)(tjhandle)> reader(tjInitDecompress(), tjDestroy);
    const auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    int width = 0, height = 0, sampling, colours;
    // TurboJPEG also reports warnings as failures. Only fatal ones throw, so a slightly damaged
    // picture still loads.
    const auto check = [&](int result)
    {
        if (result != 0 && tjGetErrorCode(reader.get()) == TJERR_FATAL)
            throw std::runtime_error(tjGetErrorStr2(reader.get()));
    };
    check(tjDecompressHeader3(reader.get(), bytes, file.size(), &width, &height, &sampling, &colours));
    // Checked before the texture is allocated, so a header alone can't claim an enormous amount of
    // memory.
    if (std::min(width, height) < 1 || std::max(width, height) > longestSide)
        throw std::runtime_error("the picture is too large");
    Texture texture(width, height);
    check(tjDecompress2(reader.get(), bytes, file.size(), reinterpret_cast<uint8_t*>(texture.Pixels().data()), width, 0,
                        height, TJPF_RGBA, TJFLAG_LIMITSCANS));
    return texture;
}

Texture ReadPicture(std::string_view file)
{
    Texture texture = PngSize(file) ? ReadPng(file) : ReadJpeg(file);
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
    // An upper bound worked out from the width, height and format, which must therefore be set
    // first. The write then replaces it with the bytes really used, and the string is cut to that.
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
    SDL_RWops* const reading = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    if (!SDL_LoadWAV_RW(reading, 1, &from, &bytes, &length)) throw std::runtime_error(SDL_GetError());
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);

    AudioClip clip;
    clip.rate = from.freq;
    clip.channels = from.channels == 1 ? 1 : 2;
    SDL_AudioCVT change;
    // The rate is the same on both sides, so only the sample format and the channels change: six
    // channels become two, one stays one.
    if (SDL_BuildAudioCVT(&change, from.format, from.channels, from.freq, AUDIO_S16SYS,
                          static_cast<Uint8>(clip.channels), from.freq) < 0)
        throw std::runtime_error(SDL_GetError());
    std::vector<Uint8> buffer;
    if (change.needed)
    {
        // SDL converts in place, so the buffer needs room for the largest intermediate result.
        // 1,000 bytes of 8-bit mono end as 2,000 bytes, which is 1,000 samples.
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
