/*
 * Puts off decoding PNG files until their pixels are needed, and can decode many at once on
 * several threads. OfFile takes only the size from the header and keeps the file's bytes; Read
 * decodes them once, called by Pixels or by ReadAll. A non-empty `unread` is the sign that this is
 * still to be done.
 */
#include "engine/drawing/Texture.h"

#include "engine/Failures.h"

#include <algorithm>
#include <atomic>
#include <functional>
#include <thread>
#include <utility>

Texture Texture::OfFile(std::string file, std::string_view name)
{
    const auto size = PngSize(file);
    // Whatever PngSize turns down is decoded at once, so here a failure is thrown to the caller.
    if (!size) return pictureFormat.read(file);
    Texture texture;
    texture.width = size->x;
    texture.height = size->y;
    texture.unread = std::move(file);
    texture.name = name;
    return texture;
}

void Texture::ReadAll(std::vector<const Texture*> textures)
{
    std::erase_if(textures, [](const Texture* texture) { return texture->unread.empty(); });
    std::ranges::sort(textures);
    // A texture listed twice could be read by two threads at the same time. `unique` only finds
    // neighbours, hence the sorting before it.
    textures.erase(std::unique(textures.begin(), textures.end()), textures.end());
    // The largest come first, so that no thread is left with a long one at the end.
    std::ranges::sort(textures, std::greater(), [](const Texture* texture) { return texture->unread.size(); });

    std::atomic<size_t> next = 0;
    const auto read = [&]
    {
        // The atomic counter hands each index to one thread only.
        for (size_t i; (i = next++) < textures.size();) textures[i]->Read();
    };
    size_t bytes = 0;
    for (const Texture* texture : textures) bytes += texture->unread.size();
    constexpr size_t worthAThread = 20'000;
    const size_t cores = std::thread::hardware_concurrency();
    // This thread counts as one: 50,000 bytes in several pictures allow two, so one more is
    // started. At 0 or 1 this thread reads them all alone.
    const size_t threads = std::min({bytes / worthAThread, textures.size(), cores});
    // Declared last, so they are joined before the counter and the list they use are gone.
    std::vector<std::jthread> others;
    for (size_t i = 1; i < threads; ++i) others.emplace_back(read);
    read();
}

void Texture::Read() const
{
    // Emptied before decoding, so a file that fails isn't tried again.
    const std::string file = std::exchange(unread, {});
    try
    {
        pixels = std::move(pictureFormat.read(file).pixels);
    }
    catch (const std::exception& failure)
    {
        Failures::Report("picture " + name + ": " + failure.what());
    }
    // After a failure this fills the picture with transparent pixels. The count always fits width
    // and height, which those who index by them rely on.
    pixels.resize(static_cast<size_t>(width) * height);
}

std::optional<Vector2Int> PngSize(std::string_view file)
{
    using namespace std::string_view_literals;
    // These 16 bytes are followed by width and height with four bytes each, hence 24. The `sv`
    // keeps the zeros, at which a plain C string would end.
    if (!file.starts_with("\x89PNG\r\n\x1a\n\0\0\0\rIHDR"sv) || file.size() < 24) return std::nullopt;
    const auto bigEndian = [&](size_t at)
    {
        uint32_t number = 0;
        for (const char byte : file.substr(at, 4)) number = number << 8 | static_cast<uint8_t>(byte);
        return number;
    };
    const uint32_t width = bigEndian(16), height = bigEndian(20);
    // Compared without a sign, so a size beyond the range of int32_t counts as too large and not
    // as negative.
    if (std::min(width, height) == 0 || std::max(width, height) > uint32_t{longestSide}) return std::nullopt;
    return Vector2Int{static_cast<int32_t>(width), static_cast<int32_t>(height)};
}
