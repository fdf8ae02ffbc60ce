#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A picture's pixels. The screen keeps a copy of its own and renews it when `version` has grown.
struct Texture
{
    int32_t width = 0, height = 0;
    std::vector<uint32_t> pixels; // rows from the top; bytes red, green, blue, opacity
    uint32_t version = 0;

    Texture() = default;
    Texture(int32_t width, int32_t height, uint32_t pixel = 0)
        : width(width), height(height), pixels(static_cast<size_t>(width) * height, pixel)
    {
    }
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
