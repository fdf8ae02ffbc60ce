/*
 * Draws on and reshapes a grid of float pixels whose colours are kept multiplied by their opacity.
 * Load multiplies the file's bytes on the way in, and Save divides the opacity out again. Fill,
 * Glow and Rim turn a path into a coverage mask and lay a plain colour through Put, while Draw
 * blends pixels that are multiplied already. Calls stack in order: a Glow goes before the Fill it
 * surrounds, a Rim after the Fill it shades.
 */
#include "Image.h"
#include "Path.h"

#include <algorithm>
#include <cmath>
#include <png.h>
#include <SDL_image.h>
#include <stdexcept>

Colour Mix(Colour a, Colour b, float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

float Smooth(float from, float to, float x)
{
    // `from` may be the larger one, which gives a falling curve, but the two must differ. From 10
    // to 0, an x of 2.5 gives t = 0.75 and returns 0.84.
    const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

Image Image::Load(const std::filesystem::path& file)
{
    SDL_Surface* const loaded = IMG_Load(file.c_str());
    if (!loaded) throw std::runtime_error(IMG_GetError());
    SDL_Surface* const surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(loaded);
    Image image(surface->w, surface->h);
    for (int y = 0; y < image.height; ++y)
    {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + ptrdiff_t(y) * surface->pitch;
        for (int x = 0; x < image.width; ++x, row += 4)
        {
            const float a = row[3] / 255.0f;
            image.At(x, y) = {row[0] / 255.0f * a, row[1] / 255.0f * a, row[2] / 255.0f * a, a};
        }
    }
    SDL_FreeSurface(surface);
    return image;
}

void Image::Save(const std::filesystem::path& file) const
{
    std::filesystem::create_directories(file.parent_path());
    std::vector<uint8_t> bytes;
    for (const Colour& c : pixels)
    {
        // A red of 0.25 at opacity 0.5 gets a scale of 510 and is stored as 128. Clear pixels have
        // no colour to recover and become zeros.
        const float scale = c.a > 0 ? 255 / c.a : 0;
        for (const float part : {c.r * scale, c.g * scale, c.b * scale, c.a * 255})
            bytes.push_back(uint8_t(std::clamp(part + 0.5f, 0.0f, 255.0f)));
    }
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = png_uint_32(width);
    picture.height = png_uint_32(height);
    picture.format = PNG_FORMAT_RGBA;
    picture.flags = PNG_IMAGE_FLAG_FAST; // it is read in half the time, too, and the player waits for that
    if (!png_image_write_to_file(&picture, file.c_str(), 0, bytes.data(), 0, nullptr))
        throw std::runtime_error(picture.message);
}

// `below` is already multiplied by its opacity, `colour` is not. White at opacity 0.5 under half
// cover gives a = 0.25, so opaque black turns to 0.25 grey and stays opaque.
void Image::Put(Colour& below, Colour colour, float cover)
{
    const float a = colour.a * cover;
    below = {colour.r * a + below.r * (1 - a), colour.g * a + below.g * (1 - a), colour.b * a + below.b * (1 - a),
             a + below.a * (1 - a)};
}

void Image::Fill(const Path& path, const Paint& paint)
{
    const Cover cover = path.Filled(width, height);
    // At checks no bounds, so the mask must stay within the size handed to Filled. The paint is
    // asked at pixel centres, and only where the path covers something.
    for (int y = cover.y; y < cover.y + cover.height; ++y)
        for (int x = cover.x; x < cover.x + cover.width; ++x)
            if (const float part = cover.At(x, y); part > 0)
                Put(At(x, y), paint(float(x) + 0.5f, float(y) + 0.5f), part);
}

void Image::Fill(const Path& path, Colour colour)
{
    Fill(path, [colour](float, float) { return colour; });
}

void Image::Glow(const Path& path, float blur, Colour colour, float dx, float dy)
{
    const Cover cover = path.Moved(dx, dy).Filled(width, height).Blurred(blur);
    for (int y = std::max(0, cover.y); y < std::min(height, cover.y + cover.height); ++y)
        for (int x = std::max(0, cover.x); x < std::min(width, cover.x + cover.width); ++x)
            Put(At(x, y), colour, cover.At(x, y));
}

void Image::Rim(const Path& path, float blur, Colour colour, float dx, float dy)
{
    // The colour goes where the moved, blurred copy leaves the path bare: none where both masks
    // are 1, half where the blur has fallen to 0.5. A positive dy moves the copy down and so
    // thickens the upper edge.
    const Cover cover = path.Filled(width, height);
    const Cover blurred = path.Moved(dx, dy).Filled(width, height).Blurred(blur);
    for (int y = cover.y; y < cover.y + cover.height; ++y)
        for (int x = cover.x; x < cover.x + cover.width; ++x)
            Put(At(x, y), colour, cover.At(x, y) * (1 - blurred.At(x, y)));
}

void Image::Draw(const Image& image, int left, int top, float alpha)
{
    for (int y = std::max(0, -top); y < std::min(image.height, height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(image.width, width - left); ++x)
        {
            const Colour& c = image.At(x, y);
            Colour& below = At(left + x, top + y);
            const float keep = 1 - c.a * alpha;
            below = {c.r * alpha + below.r * keep, c.g * alpha + below.g * keep, c.b * alpha + below.b * keep,
                     c.a * alpha + below.a * keep};
        }
}

Image Image::Cut(int left, int top, int w, int h) const
{
    Image cut(w, h);
    for (int y = std::max(0, -top); y < std::min(h, height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(w, width - left); ++x) cut.At(x, y) = At(left + x, top + y);
    return cut;
}

Image Image::Trimmed() const
{
    // The box starts inside out, and right and bottom lie one past the last pixel: a lone pixel at
    // (3, 5) gives 3 to 4 and 5 to 6. If nothing is found, a clear 1 by 1 picture comes back.
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (At(x, y).a > 0.02f)
            {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = y + 1;
            }
    return left < right ? Cut(left, top, right - left, bottom - top) : Image(1, 1);
}

namespace
{
/// How strongly a pixel at this distance counts: a soft filter when shrinking, a sharp one when growing.
float Weight(float distance)
{
    // The weight is 1 at 0, 0 at 1 and 2, and negative between those two: -0.0625 at 1.5. Sums can
    // therefore overshoot, which Scaled clamps.
    const float x = std::abs(distance);
    if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
    return x < 2 ? ((-0.5f * x + 2.5f) * x - 4) * x + 2 : 0;
}
} // namespace

Image Image::Scaled(int w, int h) const
{
    // Each pass resizes the width and swaps the axes, so the second one sets the picture upright:
    // 100 by 50 becomes 50 by 20, then 20 by 10.
    const auto scale = [](const Image& from, int size) { // the width; the result lies on its side
        Image to(from.height, size);
        const float step = float(from.width) / float(size), reach = std::max(1.0f, step);
        for (int x = 0; x < size; ++x)
        {
            // From 100 to 50 pixels, step and reach are 2, so result 0 is centred on 0.5 and
            // gathers source pixels -3 to 4. Those beyond the edge repeat the edge pixel.
            const float centre = (float(x) + 0.5f) * step - 0.5f;
            const int first = int(std::ceil(centre - 2 * reach)), last = int(std::floor(centre + 2 * reach));
            for (int y = 0; y < from.height; ++y)
            {
                Colour sum{0, 0, 0, 0};
                float total = 0;
                for (int i = first; i <= last; ++i)
                {
                    const float weight = Weight((float(i) - centre) / reach);
                    const Colour& c = from.At(std::clamp(i, 0, from.width - 1), y);
                    sum = {sum.r + c.r * weight, sum.g + c.g * weight, sum.b + c.b * weight, sum.a + c.a * weight};
                    total += weight;
                }
                // The weights add up to more as reach grows, hence the division by their total.
                // Colours are held at or below the opacity, or Save's division would take them
                // past 1.
                const float a = std::clamp(sum.a / total, 0.0f, 1.0f);
                to.At(y, x) = {std::clamp(sum.r / total, 0.0f, a), std::clamp(sum.g / total, 0.0f, a),
                               std::clamp(sum.b / total, 0.0f, a), a};
            }
        }
        return to;
    };
    return scale(scale(*this, w), h);
}

Image Image::Painted(const std::function<Colour(Colour, int, int)>& change) const
{
    // `change` gets and returns colours not multiplied by opacity, and may alter the opacity too.
    // Skipping clear pixels also avoids a division by zero.
    Image painted = *this;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (Colour& c = painted.At(x, y); c.a > 0)
            {
                const Colour made = change({c.r / c.a, c.g / c.a, c.b / c.a, c.a}, x, y);
                c = {made.r * made.a, made.g * made.a, made.b * made.a, made.a};
            }
    return painted;
}
