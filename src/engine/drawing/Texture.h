#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A picture's pixels. The screen keeps a copy of its own and renews it when `version` has grown.
class Texture
{
public:
    int32_t width = 0, height = 0;
    uint32_t version = 0;

    Texture() = default;
    Texture(int32_t width, int32_t height, uint32_t pixel = 0)
        : width(width), height(height), pixels(static_cast<size_t>(width) * height, pixel)
    {
    }
    /// Of a picture file that came with the game. A PNG is read when its pixels are first asked for: much of what
    /// windows and scenes hold is never shown. It is transparent if that fails, and the log tells its name.
    static Texture OfFile(std::string file, std::string_view name = {});
    /// Reads these now, several at once: the game waits for what a new window or scene shows.
    static void ReadAll(std::vector<const Texture*> textures);

    /// Rows from the top; bytes red, green, blue, opacity.
    const std::vector<uint32_t>& Pixels() const
    {
        if (!unread.empty()) Read();
        return pixels;
    }
    std::vector<uint32_t>& Pixels()
    {
        if (!unread.empty()) Read();
        return pixels;
    }

private:
    void Read() const;

    mutable std::vector<uint32_t> pixels;
    mutable std::string unread; // the file
    std::string name;
};
using TexturePtr = std::shared_ptr<const Texture>;

/// How the content of picture files is read (PNG, JPEG) and written (PNG). The program puts its library here; both
/// throw when they fail.
struct PictureFormat
{
    Texture (*read)(std::string_view file) = nullptr;
    std::string (*write)(const Texture& picture) = nullptr;
};
inline PictureFormat pictureFormat;

/// Pixels of a picture's longer side: a small file can claim so many that it takes all memory.
constexpr int32_t longestSide = 4096;
/// The size that a PNG file claims. None when it is no such file or too large.
std::optional<Vector2Int> PngSize(std::string_view file);
