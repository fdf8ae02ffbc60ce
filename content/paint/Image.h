#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

/// Red, green and blue from 0 to 1, not multiplied by the opacity `a`.
struct Colour
{
    float r = 0, g = 0, b = 0, a = 1;

    Colour Lit(float factor) const { return {r * factor, g * factor, b * factor, a}; }
    Colour Faded(float factor) const { return {r, g, b, a * factor}; }
};

/// A colour written as 0xRRGGBB.
constexpr Colour Rgb(uint32_t code, float a = 1)
{
    return {(code >> 16 & 255) / 255.0f, (code >> 8 & 255) / 255.0f, (code & 255) / 255.0f, a};
}

/// From `from` at t = 0 to `to` at t = 1, held outside.
Colour Mix(Colour from, Colour to, float t);
float Smooth(float from, float to, float x);

/// The colour of each point.
using Paint = std::function<Colour(float x, float y)>;

class Path;

/// A picture in memory: what the drawing, cutting and rendering of this tool work on.
class Image
{
public:
    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height, Colour{0, 0, 0, 0}) {}
    static Image Load(const std::filesystem::path& file);
    void Save(const std::filesystem::path& file) const;

    int Width() const { return width; }
    int Height() const { return height; }
    /// Colours are kept multiplied by their opacity.
    Colour& At(int x, int y) { return pixels[size_t(y) * width + x]; }
    const Colour& At(int x, int y) const { return pixels[size_t(y) * width + x]; }

    void Fill(const Path& path, const Paint& paint);
    void Fill(const Path& path, Colour colour);
    /// A blurred copy of the path: a shadow below it, a glow around it.
    void Glow(const Path& path, float blur, Colour colour, float dx = 0, float dy = 0);
    /// The same along the inner edge: a hollow where the colour is dark, an edge of light where it is bright.
    void Rim(const Path& path, float blur, Colour colour, float dx = 0, float dy = 0);

    void Draw(const Image& image, int x, int y, float alpha = 1);
    Image Cut(int x, int y, int w, int h) const;
    /// Without the empty rows and columns around it.
    Image Trimmed() const;
    Image Scaled(int w, int h) const;
    /// Repaints each pixel that is not empty.
    Image Painted(const std::function<Colour(Colour, int x, int y)>& change) const;

private:
    void Put(Colour& below, Colour colour, float cover);

    int width = 0, height = 0;
    std::vector<Colour> pixels;
};
