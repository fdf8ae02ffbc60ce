/*
 * Chooses how much a batch's texture should be shrunk and tinted, and makes that copy. LookOf
 * measures the batch's first triangle and yields a TextureLook; CopyOf turns a texture and such a
 * look into new pixels by halving, then spreading colours, then tinting. LookOf reads the batch's
 * texture and three indices unchecked, so a batch must have both. Pixels hold red in the lowest
 * byte, then green, blue and opacity.
 */
#include "engine/painting/TextureLook.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr int mostHalvings = 4;

// The weights add up to 1000, so white stays 255 and nothing overflows its byte; pure red gives
// 255 * 299 / 1000 = 76. Opacity is kept.
uint32_t Grey(uint32_t pixel)
{
    const uint32_t light = ((pixel & 0xFF) * 299 + (pixel >> 8 & 0xFF) * 587 + (pixel >> 16 & 0xFF) * 114) / 1000;
    return (pixel & 0xFF000000) | light << 16 | light << 8 | light;
}

/// A quarter of the way to white.
uint32_t Brighter(uint32_t pixel) { return pixel + (~pixel >> 2 & 0x003F3F3F); }

/// Each pixel is the mean of four; what is transparent lends no colour.
Texture Halved(const Texture& texture)
{
    // Rounded up so that an odd last column or row isn't lost: a width of 5 gives 3, and 1 stays
    // 1.
    Texture half((texture.width + 1) / 2, (texture.height + 1) / 2);
    const std::vector<uint32_t>& pixels = texture.Pixels();
    for (int32_t y = 0; y < half.height; ++y)
        for (int32_t x = 0; x < half.width; ++x)
        {
            uint32_t sums[4] = {}; // of red, green and blue times opacity, and of opacity
            for (const auto& [right, down] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}})
            {
                // In an odd size the last pixel has no neighbour, so the edge is read twice
                // instead of reading past it.
                const int32_t column = std::min(2 * x + right, texture.width - 1);
                const int32_t row = std::min(2 * y + down, texture.height - 1);
                const uint32_t pixel = pixels[static_cast<size_t>(row) * texture.width + column];
                const uint32_t opacity = pixel >> 24;
                for (int part = 0; part < 3; ++part) sums[part] += (pixel >> 8 * part & 0xFF) * opacity;
                sums[3] += opacity;
            }
            uint32_t& mean = half.Pixels()[static_cast<size_t>(y) * half.width + x];
            // Opacity is the rounded mean of four, colour is weighted by opacity. One opaque red
            // pixel among three transparent ones gives (255 + 2) / 4 = 64 with full red, not a
            // darkened one.
            mean = (sums[3] + 2) / 4 << 24;
            // Four transparent pixels would divide by zero; they stay 0, which SpreadColours fills
            // in later where it can.
            if (sums[3] > 0)
                for (int part = 0; part < 3; ++part) mean |= sums[part] / sums[3] << 8 * part;
        }
    return half;
}
/// Of the pixels beside it that aren't transparent, of which there is one.
uint32_t MeanAround(const Texture& texture, int32_t x, int32_t y)
{
    // The caller must make sure that a neighbour isn't transparent, or count stays 0 and the
    // division fails.
    uint32_t sums[3] = {}, count = 0;
    for (int32_t row = std::max(0, y - 1); row <= std::min(texture.height - 1, y + 1); ++row)
        for (int32_t column = std::max(0, x - 1); column <= std::min(texture.width - 1, x + 1); ++column)
        {
            const uint32_t beside = texture.Pixels()[static_cast<size_t>(row) * texture.width + column];
            if (beside >> 24 == 0) continue;
            for (int part = 0; part < 3; ++part) sums[part] += beside >> 8 * part & 0xFF;
            ++count;
        }
    return sums[0] / count | sums[1] / count << 8 | sums[2] / count << 16;
}
} // namespace

void ReadTextures(const DrawList& list)
{
    std::vector<const Texture*> textures;
    for (const DrawList::Batch& batch : list.Batches())
        if (batch.texture) textures.push_back(batch.texture.get());
    Texture::ReadAll(std::move(textures));
}

TextureLook LookOf(const DrawList& list, const DrawList::Batch& batch)
{
    const auto corner = [&](uint32_t i)
    { return list.Vertices()[batch.firstVertex + list.Indices()[batch.firstIndex + i]]; };
    const DrawList::Vertex a = corner(0), b = corner(1), c = corner(2);
    // Twice the area of a triangle; the factor cancels out in the ratio below.
    const auto area = [](Vector2 p, Vector2 q) { return std::fabs(p.x * q.y - p.y * q.x); };
    const float pixels = area(b.position - a.position, c.position - a.position);
    const float texels = area({b.u - a.u, b.v - a.v}, {c.u - a.u, c.v - a.v}) *
                         static_cast<float>(batch.texture->width) * static_cast<float>(batch.texture->height);
    // A triangle without area on the screen counts as not shrunk.
    const float smaller = pixels > 0 ? texels / pixels : 0;
    // The ratio is one of areas, so half its logarithm is that of the sides: 256 x 256 texels
    // shown on 64 x 64 pixels give 16, log2 is 4, and so 2 halvings.
    const float halvings = smaller > 1 ? std::min(std::round(std::log2(smaller) / 2), float{mostHalvings}) : 0;
    // Additive needs no pixels of its own, so it shares the look of Default.
    return {batch.material == Material::Additive ? Material::Default : batch.material, static_cast<int>(halvings)};
}

Texture Transparent(int32_t width, int32_t height) { return {width, height}; }

void SpreadColours(Texture& texture)
{
    const int32_t width = texture.width, height = texture.height;
    const auto rowAt = [&](int32_t y)
    { return &texture.Pixels()[static_cast<size_t>(std::clamp(y, 0, height - 1)) * width]; };
    for (int32_t y = 0; width > 0 && y < height; ++y)
    {
        uint32_t* const rows[] = {rowAt(y - 1), rowAt(y), rowAt(y + 1)};
        // Most transparent pixels lie among others like them: three columns tell it, each looked at once.
        const auto opacity = [&](int32_t x) { return x < width ? (rows[0][x] | rows[1][x] | rows[2][x]) >> 24 : 0; };
        uint32_t left = 0, middle = opacity(0);
        for (int32_t x = 0; x < width; ++x)
        {
            const uint32_t right = opacity(x + 1);
            // Filled pixels keep opacity 0, so they don't count as neighbours of later ones, and
            // working in place doesn't let colours creep further than one pixel. The test covers
            // the same rows and columns as MeanAround, which thus finds at least one.
            if (rows[1][x] >> 24 == 0 && (left | middle | right) > 0) rows[1][x] = MeanAround(texture, x, y);
            left = std::exchange(middle, right);
        }
    }
}

Texture CopyOf(const Texture& texture, const TextureLook& look)
{
    texture.Pixels(); // read for all copies
    Texture copy = look.halvings > 0 ? Halved(texture) : texture;
    for (int i = 1; i < look.halvings; ++i) copy = Halved(copy);
    if (look.halvings > 0) SpreadColours(copy);
    // Tinting comes last so that the spread colours get it too. Any material but Default and Grey
    // is brightened: a part of 100 gains 155 / 4 = 38.
    if (look.material != Material::Default)
        std::ranges::transform(copy.Pixels(), copy.Pixels().begin(), look.material == Material::Grey ? Grey : Brighter);
    return copy;
}
