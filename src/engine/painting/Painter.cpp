#include "engine/painting/Painter.h"

#include "engine/drawing/Contrast.h"
#include "engine/painting/Shapes.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <thread>

// Colours are mixed as whole numbers, four or eight at once, and everything about a pixel follows from its place alone:
// so a part of a picture comes out as it does in the whole.

namespace
{
using FourBytes = uint8_t __attribute__((vector_size(4)));
using EightBytes = uint8_t __attribute__((vector_size(8)));
using FourWords = uint16_t __attribute__((vector_size(8)));
using EightWords = uint16_t __attribute__((vector_size(16)));
using Four = float __attribute__((vector_size(16)));

/// Red, green, blue and opacity from 0 to 255.
FourWords ToWords(uint32_t pixel) { return __builtin_convertvector(std::bit_cast<FourBytes>(pixel), FourWords); }
uint32_t ToPixel(FourWords colour) { return std::bit_cast<uint32_t>(__builtin_convertvector(colour, FourBytes)); }

/// A product of two parts that go up to 255.
FourWords Over255(FourWords product)
{
    product += 128;
    return (product + (product >> 8)) >> 8;
}

void Blend(uint32_t& pixel, FourWords over, Material material)
{
    constexpr uint32_t opaque = 0xFF000000;
    const uint16_t opacity = over[3];
    if (opacity == 0) return;
    const FourWords behind = ToWords(pixel);
    if (material == Material::Additive)
    {
        const FourWords sum = behind + Over255(over * opacity);
        pixel = ToPixel(sum > 255 ? FourWords{} + 255 : sum) | opaque;
    }
    else if (material == kContrast)
    {
        for (int part = 0; part < 3; ++part)
        {
            const float value = behind[part], spread = value + (value - 127.5f) * (static_cast<float>(opacity) / 255);
            pixel = (pixel & ~(0xFFu << 8 * part)) | static_cast<uint32_t>(std::clamp(spread + 0.5f, 0.0f, 255.0f))
                                                         << 8 * part;
        }
    }
    else if (opacity == 255)
        pixel = ToPixel(over);
    else
        pixel = ToPixel(Over255(over * opacity + behind * static_cast<uint16_t>(255 - opacity))) | opaque;
}

/// Between which pixels of a row or column something lies: the first of them, and the second one's share of 256.
struct Between
{
    int32_t first = 0;
    uint16_t share = 0;

    /// `place` in pixels; at the ends it stays on the last one. There are at least two.
    static Between Of(float place, int32_t count)
    {
        const auto parts = static_cast<int32_t>(std::clamp(place, 0.0f, static_cast<float>(count)) * 256 + 0.5f) - 128;
        if (parts <= 0) return {0, 0};
        if (parts >= (count - 1) * 256) return {count - 2, 256};
        return {parts >> 8, static_cast<uint16_t>(parts & 255)};
    }
};

/// The colour between four pixels; without colour where none of them has one.
FourWords Mix(const uint32_t* above, const uint32_t* below, uint16_t down, uint16_t right)
{
    uint64_t upper, lower;
    std::memcpy(&upper, above, sizeof upper);
    std::memcpy(&lower, below, sizeof lower);
    if (((upper | lower) & 0xFF000000FF000000) == 0) return FourWords{};
    const auto words = [](uint64_t two) { return __builtin_convertvector(std::bit_cast<EightBytes>(two), EightWords); };
    const EightWords both = (words(upper) * static_cast<uint16_t>(256 - down) + words(lower) * down + 128) >> 8;
    const auto left = static_cast<uint16_t>(256 - right);
    const EightWords shares = both * EightWords{left, left, left, left, right, right, right, right};
    return (__builtin_shufflevector(shares, shares, 0, 1, 2, 3) + __builtin_shufflevector(shares, shares, 4, 5, 6, 7) +
            128) >>
           8;
}

struct Corner
{
    Vector2 place; // y counts down
    FourWords colour;
    Vector2 texel;
};

/// Within an area.
int32_t FirstWithin(float edge, int32_t low, int32_t high) { return std::clamp(FirstFrom(edge), low, high); }

/// What is painted with, and where.
struct Brush
{
    Texture& picture;
    const Texture* texture; // none: plain colour. It has two pixels at least each way.
    Material material;

    uint32_t* Row(int32_t y) const { return &picture.Pixels()[static_cast<size_t>(y) * picture.width]; }
    const uint32_t* TexelRow(int32_t y) const { return &texture->Pixels()[static_cast<size_t>(y) * texture->width]; }

    void Triangle(std::array<Corner, 3> corners, const PixelArea& area) const;
    void UprightQuad(const Corner& first, const Corner& opposite, const PixelArea& area) const;
};

void Brush::Triangle(std::array<Corner, 3> corners, const PixelArea& area) const
{
    std::sort(corners.begin(), corners.end(), [](const Corner& a, const Corner& b) { return a.place.y < b.place.y; });
    const auto& [top, middle, bottom] = corners;
    const Vector2 first = middle.place - top.place, second = bottom.place - top.place;
    const float size = first.x * second.y - second.x * first.y;
    if (size == 0 || !std::isfinite(size)) return;
    // How a value changes with each pixel to the right and down.
    const auto across = [&](const auto& a, const auto& b, const auto& c)
    { return ((b - a) * second.y - (c - a) * first.y) * (1 / size); };
    const auto down = [&](const auto& a, const auto& b, const auto& c)
    { return ((c - a) * first.x - (b - a) * second.x) * (1 / size); };
    const auto floats = [](const Corner& corner) { return __builtin_convertvector(corner.colour, Four); };
    const Four a = floats(top), b = floats(middle), c = floats(bottom);
    const Four colourAcross = across(a, b, c), colourDown = down(a, b, c);
    const Vector2 texelAcross = across(top.texel, middle.texel, bottom.texel);
    const Vector2 texelDown = down(top.texel, middle.texel, bottom.texel);

    const auto xAt = [](const Corner& from, const Corner& to, float y)
    { return from.place.x + (to.place.x - from.place.x) * ((y - from.place.y) / (to.place.y - from.place.y)); };
    const int32_t lastRow = FirstWithin(bottom.place.y, area.top, area.bottom);
    for (int32_t row = FirstWithin(top.place.y, area.top, area.bottom); row < lastRow; ++row)
    {
        const float y = static_cast<float>(row) + 0.5f, below = y - top.place.y;
        const float oneSide = xAt(top, bottom, y);
        const float otherSide = y < middle.place.y ? xAt(top, middle, y) : xAt(middle, bottom, y);
        const int32_t end = FirstWithin(std::max(oneSide, otherSide), area.left, area.right);
        const Four colourLeft = a + colourDown * below;
        const Vector2 texelLeft = top.texel + texelDown * below;
        uint32_t* const pixels = Row(row);
        for (int32_t column = FirstWithin(std::min(oneSide, otherSide), area.left, area.right); column < end; ++column)
        {
            const float right = static_cast<float>(column) + 0.5f - top.place.x;
            const Four exact = colourLeft + colourAcross * right + 0.5f;
            FourWords colour = __builtin_convertvector(exact < 0     ? Four{}
                                                       : exact > 255 ? Four{} + 255
                                                                     : exact,
                                                       FourWords);
            if (texture)
            {
                const Vector2 texel = texelLeft + texelAcross * right;
                const Between x = Between::Of(texel.x, texture->width), y = Between::Of(texel.y, texture->height);
                colour = Over255(colour *
                                 Mix(TexelRow(y.first) + x.first, TexelRow(y.first + 1) + x.first, y.share, x.share));
            }
            Blend(pixels[column], colour, material);
        }
    }
}

/// Of one colour, and neither turned nor skewed, as most of a picture is.
void Brush::UprightQuad(const Corner& first, const Corner& opposite, const PixelArea& area) const
{
    const auto edges = [](float a, float b, int32_t low, int32_t high)
    { return std::pair(FirstWithin(std::min(a, b), low, high), FirstWithin(std::max(a, b), low, high)); };
    const auto [left, right] = edges(first.place.x, opposite.place.x, area.left, area.right);
    const auto [top, bottom] = edges(first.place.y, opposite.place.y, area.top, area.bottom);
    if (left >= right || top >= bottom) return;
    if (!texture)
    {
        for (int32_t row = top; row < bottom; ++row)
            for (uint32_t& pixel : std::span(Row(row) + left, Row(row) + right)) Blend(pixel, first.colour, material);
        return;
    }

    const auto between = [](int32_t pixel, float a, float b, float texelA, float texelB, int32_t count)
    {
        const float way = (static_cast<float>(pixel) + 0.5f - a) / (b - a);
        return Between::Of(texelA + (texelB - texelA) * way, count);
    };
    static thread_local std::vector<Between> columns; // keeps its memory
    columns.clear();
    for (int32_t column = left; column < right; ++column)
        columns.push_back(
            between(column, first.place.x, opposite.place.x, first.texel.x, opposite.texel.x, texture->width));
    const bool isTinted = ToPixel(first.colour) != 0xFFFFFFFF;
    for (int32_t row = top; row < bottom; ++row)
    {
        const Between y =
            between(row, first.place.y, opposite.place.y, first.texel.y, opposite.texel.y, texture->height);
        const uint32_t *above = TexelRow(y.first), *below = TexelRow(y.first + 1);
        uint32_t* pixel = Row(row) + left;
        for (const Between& x : columns)
        {
            const FourWords texel = Mix(above + x.first, below + x.first, y.share, x.share);
            Blend(*pixel++, isTinted ? Over255(texel * first.colour) : texel, material);
        }
    }
}

/// The same picture, with its pixels doubled where it has only one.
Texture TwoPixelsEachWay(const Texture& texture)
{
    const int32_t across = texture.width < 2 ? 2 : 1, down = texture.height < 2 ? 2 : 1;
    if (across * down == 1) return texture;
    Texture wide(texture.width * across, texture.height * down);
    for (int32_t y = 0; y < wide.height; ++y)
        for (int32_t x = 0; x < wide.width; ++x)
            wide.Pixels()[static_cast<size_t>(y) * wide.width + x] =
                texture.Pixels()[static_cast<size_t>(y / down) * texture.width + x / across];
    return wide;
}

/// Two triangles that are an upright rectangle of one colour.
bool IsUprightQuad(const std::array<Corner, 4>& corners)
{
    const auto& [a, b, c, d] = corners;
    const auto alike = [](Vector2 Corner::*what, const Corner& a, const Corner& b, const Corner& c, const Corner& d)
    {
        return (a.*what).x == (b.*what).x && (c.*what).x == (d.*what).x && (b.*what).y == (c.*what).y &&
               (d.*what).y == (a.*what).y;
    };
    const auto isUpright = [&](const Corner& a, const Corner& b, const Corner& c, const Corner& d)
    { return alike(&Corner::place, a, b, c, d) && alike(&Corner::texel, a, b, c, d); };
    const uint32_t colour = ToPixel(a.colour);
    return colour == ToPixel(b.colour) && colour == ToPixel(c.colour) && colour == ToPixel(d.colour) &&
           (isUpright(a, b, c, d) || isUpright(b, c, d, a));
}
} // namespace

void Painter::Paint(const DrawList& list, std::span<const PixelArea> areas)
{
    sheets.clear();
    for (const DrawList::Batch& batch : list.Batches())
    {
        sheets.push_back(batch.texture ? &Find(batch.texture, LookOf(list, batch)) : nullptr);
        if (batch.texture) sheets.back()->Pixels(); // read before several threads need them
    }

    int32_t pixels = 0;
    for (const PixelArea& area : areas) pixels += (area.right - area.left) * (area.bottom - area.top);
    constexpr int32_t worthAThread = 200'000;
    const int32_t bands =
        std::clamp<int32_t>(pixels / worthAThread, 1, std::max(1u, std::thread::hardware_concurrency()));
    const auto paintBand = [&](int32_t band)
    {
        std::vector<PixelArea> parts;
        for (const PixelArea& area : areas)
            if (const PixelArea part =
                    area.Meet({0, picture.height * band / bands, picture.width, picture.height * (band + 1) / bands});
                !part.IsEmpty())
                parts.push_back(part);
        PaintHere(list, parts);
    };
    {
        std::vector<std::jthread> others;
        for (int32_t band = 1; band < bands; ++band) others.emplace_back(paintBand, band);
        paintBand(0);
    }
    copies.Tidy();
}

void Painter::PaintHere(const DrawList& list, std::span<const PixelArea> areas)
{
    const auto height = static_cast<float>(picture.height);
    for (const PixelArea& area : areas)
        for (int32_t row = area.top; row < area.bottom; ++row)
            std::fill_n(&picture.Pixels()[static_cast<size_t>(row) * picture.width] + area.left, area.right - area.left,
                        0xFF000000);
    for (size_t i = 0; i < sheets.size(); ++i)
    {
        const DrawList::Batch& batch = list.Batches()[i];
        const Vector2 texels = sheets[i] ? Vector2(sheets[i]->width, sheets[i]->height) : Vector2();
        const Brush brush{picture, sheets[i], batch.material};
        EachShape(list, batch, {picture.width, picture.height},
                  [&](std::span<const DrawList::Vertex> vertices, const PixelArea& around)
                  {
                      if (std::ranges::none_of(areas, [&](const PixelArea& o) { return !around.Meet(o).IsEmpty(); }))
                          return;
                      std::array<Corner, 4> corners;
                      for (size_t k = 0; k < vertices.size(); ++k)
                          corners[k] = {{vertices[k].position.x, height - vertices[k].position.y},
                                        ToWords(std::bit_cast<uint32_t>(ColourOf(vertices[k], batch))),
                                        {vertices[k].u * texels.x, vertices[k].v * texels.y}};
                      const auto& [a, b, c, d] = corners;
                      const bool isQuad = vertices.size() == 4, isUpright = isQuad && IsUprightQuad(corners);
                      for (const PixelArea& area : areas)
                      {
                          const PixelArea part = around.Meet(area);
                          if (part.IsEmpty()) continue;
                          if (isUpright) brush.UprightQuad(a, c, part);
                          if (!isUpright) brush.Triangle({a, b, c}, part);
                          if (!isUpright && isQuad) brush.Triangle({a, c, d}, part);
                      }
                  });
    }
}

const Texture& Painter::Find(const TexturePtr& texture, const TextureLook& look)
{
    const bool isThin = std::min(texture->width, texture->height) < 2;
    if (look == TextureLook() && !isThin) return *texture;
    return copies.Find(texture, look, [](const Texture& copy) { return TwoPixelsEachWay(copy); });
}

Texture Paint(const DrawList& list, Vector2Int size)
{
    Painter painter(size);
    const PixelArea whole = painter.Whole();
    painter.Paint(list, {&whole, 1});
    return painter.Picture();
}
