#include "engine/painting/Painter.h"

#include "engine/drawing/Contrast.h"
#include "engine/painting/TextureLook.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <map>

namespace
{
/// Red, green, blue and opacity. The compiler works on all four at once.
using Four = float __attribute__((vector_size(16)));
using FourBytes = uint8_t __attribute__((vector_size(4)));

Four ToFour(uint32_t pixel) { return __builtin_convertvector(std::bit_cast<FourBytes>(pixel), Four); }

struct Corner
{
    Vector2 place; // y counts down
    Four colour;   // from 0 to 1
    Vector2 texel;
};

/// The colour between four pixels, from 0 to 255.
Four Sample(const Texture& texture, Vector2 texel)
{
    const auto x = static_cast<int32_t>(texel.x + 0.5f) - 1, y = static_cast<int32_t>(texel.y + 0.5f) - 1;
    const float right = texel.x - 0.5f - static_cast<float>(x), down = texel.y - 0.5f - static_cast<float>(y);
    const std::vector<uint32_t>& pixels = texture.Pixels();
    const auto pixel = [&](int32_t column, int32_t row)
    {
        column = std::clamp(column, 0, texture.width - 1);
        row = std::clamp(row, 0, texture.height - 1);
        return ToFour(pixels[static_cast<size_t>(row) * texture.width + column]);
    };
    const Four above = pixel(x, y) * (1 - right) + pixel(x + 1, y) * right;
    const Four below = pixel(x, y + 1) * (1 - right) + pixel(x + 1, y + 1) * right;
    return above * (1 - down) + below * down;
}

/// `over` goes from 0 to 255.
void Blend(uint32_t& pixel, Four over, Material material)
{
    const float opacity = over[3] / 255;
    if (opacity == 0) return;
    const bool adds = material == Material::Additive, spreads = material == kContrast;
    const Four behind = ToFour(pixel);
    Four blended = behind + (spreads ? behind - 127.5f : adds ? over : over - behind) * opacity + 0.5f;
    if (adds || spreads)
        for (int part = 0; part < 3; ++part) blended[part] = std::clamp<float>(blended[part], 0, 255);
    blended[3] = 255;
    pixel = std::bit_cast<uint32_t>(__builtin_convertvector(blended, FourBytes));
}

/// Pixels whose middle lies in the triangle; of two that share an edge, one has the pixels on it.
void Fill(Texture& picture, const Rectangle& clip, std::array<Corner, 3> corners, const Texture* texture,
          Material material)
{
    std::sort(corners.begin(), corners.end(), [](const Corner& a, const Corner& b) { return a.place.y < b.place.y; });
    const auto& [top, middle, bottom] = corners;
    const Vector2 first = middle.place - top.place, second = bottom.place - top.place;
    const float area = first.x * second.y - second.x * first.y;
    if (area == 0 || !std::isfinite(area)) return;
    // How a value changes with each pixel to the right and down.
    const auto across = [&](const auto& a, const auto& b, const auto& c)
    { return ((b - a) * second.y - (c - a) * first.y) * (1 / area); };
    const auto down = [&](const auto& a, const auto& b, const auto& c)
    { return ((c - a) * first.x - (b - a) * second.x) * (1 / area); };
    const Four colourAcross = across(top.colour, middle.colour, bottom.colour);
    const Four colourDown = down(top.colour, middle.colour, bottom.colour);
    const Vector2 texelAcross = across(top.texel, middle.texel, bottom.texel);
    const Vector2 texelDown = down(top.texel, middle.texel, bottom.texel);

    const auto firstFrom = [](float edge) { return static_cast<int32_t>(std::ceil(edge - 0.5f)); };
    const auto xAt = [](const Corner& from, const Corner& to, float y)
    { return from.place.x + (to.place.x - from.place.x) * ((y - from.place.y) / (to.place.y - from.place.y)); };
    const int32_t lastRow = firstFrom(std::min(bottom.place.y, clip.y + clip.height));
    for (int32_t row = firstFrom(std::max(top.place.y, clip.y)); row < lastRow; ++row)
    {
        const float y = static_cast<float>(row) + 0.5f;
        const float oneSide = xAt(top, bottom, y);
        const float otherSide = y < middle.place.y ? xAt(top, middle, y) : xAt(middle, bottom, y);
        const int32_t start = firstFrom(std::max(std::min(oneSide, otherSide), clip.x));
        const int32_t end = firstFrom(std::min(std::max(oneSide, otherSide), clip.x + clip.width));
        const float right = static_cast<float>(start) + 0.5f - top.place.x, below = y - top.place.y;
        Four colour = top.colour + colourAcross * right + colourDown * below;
        Vector2 texel = top.texel + texelAcross * right + texelDown * below;
        uint32_t* pixel = &picture.Pixels()[static_cast<size_t>(row) * picture.width] + start;
        for (int32_t column = start; column < end; ++column, ++pixel, colour += colourAcross, texel += texelAcross)
            Blend(*pixel, texture ? Sample(*texture, texel) * colour : colour * 255, material);
    }
}
} // namespace

Texture Paint(const DrawList& list, Vector2Int size)
{
    Texture picture(size.x, size.y, 0xFF000000);
    const auto height = static_cast<float>(size.y);
    std::map<std::pair<TexturePtr, TextureLook>, Texture> copies;
    for (const DrawList::Batch& batch : list.Batches())
    {
        const Texture* texture = batch.texture.get();
        if (texture)
            if (const TextureLook look = LookOf(list, batch); look != TextureLook())
            {
                const auto [copy, isNew] = copies.try_emplace({batch.texture, look});
                if (isNew) copy->second = CopyOf(*texture, look);
                texture = &copy->second;
            }
        const Rectangle whole{0, 0, static_cast<float>(size.x), height};
        const Rectangle clip =
            whole.Meet({std::round(batch.clip.x), height - std::round(batch.clip.y + batch.clip.height),
                        std::round(batch.clip.x + batch.clip.width) - std::round(batch.clip.x),
                        std::round(batch.clip.y + batch.clip.height) - std::round(batch.clip.y)});

        std::array<Corner, 3> corners;
        for (uint32_t i = 0; i < batch.indexCount; ++i)
        {
            const DrawList::Vertex& vertex = list.Vertices()[list.Indices()[batch.firstIndex + i]];
            const Colour colour = ColourOf(vertex, batch);
            const Vector2Int texels = texture ? Vector2Int{texture->width, texture->height} : Vector2Int();
            corners[i % 3] = {{vertex.position.x, height - vertex.position.y},
                              Four{colour.r, colour.g, colour.b, colour.a},
                              {vertex.u * static_cast<float>(texels.x), vertex.v * static_cast<float>(texels.y)}};
            if (i % 3 == 2) Fill(picture, clip, corners, texture, batch.material);
        }
    }
    return picture;
}
