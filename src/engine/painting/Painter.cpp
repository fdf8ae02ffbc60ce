/*
 * Paints a draw list into a picture on the processor, only within the areas given. Painter::Paint
 * gathers in `sheets` a texture for each batch that has one, then splits the picture's rows into
 * bands, one for each thread, and PaintHere clears and paints a band in the order of the list. A
 * shape goes to Brush::UprightQuad or, as one or two triangles, to Brush::Triangle; both work out
 * colours by column and hand them to Row, which mixes them in with Blend. The threads share the
 * sheets and the picture, but each writes rows of its own.
 */
#include "engine/painting/Painter.h"

#include "engine/drawing/Contrast.h"
#include "engine/painting/Shapes.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <thread>

// Two neighbouring pixels are painted at once, and everything about a pixel follows from its place alone: so a part of
// a picture comes out as it does in the whole.

namespace
{
/// Red, green, blue and opacity from 0 to 255, of two pixels.
using Two = uint16_t __attribute__((vector_size(16)));
using Signed = int16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(8)));
using Floats = float __attribute__((vector_size(32)));

constexpr uint64_t opaque = 0xFF000000FF000000;

uint64_t Load(const uint32_t* pixels)
{
    uint64_t two;
    std::memcpy(&two, pixels, sizeof two);
    return two;
}
Two ToColours(uint64_t pixels) { return __builtin_convertvector(std::bit_cast<Bytes>(pixels), Two); }
// The factor repeats the 32 bits of the colour in the upper half, once for each pixel.
Two ToColours(ScreenColour colour) { return ToColours(std::bit_cast<uint32_t>(colour) * 0x100000001u); }
Two Both(uint16_t first, uint16_t second) { return {first, first, first, first, second, second, second, second}; }

// The conversion cuts the fraction off, so callers add 0.5 first to have it rounded.
Two ToTwo(const Floats& colours)
{
    return __builtin_convertvector(colours < 0 ? Floats{} : colours > 255 ? Floats{} + 255 : colours, Two);
}

/// A product of two parts that go up to 255.
Two Over255(Two product)
{
    // Rounds product / 255 without a division: 255 * 128 = 32640 gives 128. The largest product,
    // 255 * 255, grows to 65407 in the sum, which still fits in 16 bits.
    product += 128;
    return (product + (product >> 8)) >> 8;
}

void Blend(uint32_t* pixels, Two over, Material material)
{
    // Parts 3 and 7 are the two opacities. Where just one of them is 0, that pixel goes through
    // the mixing and keeps its colour.
    if ((over[3] | over[7]) == 0) return;
    const Two behind = ToColours(Load(pixels)), opacity = __builtin_shufflevector(over, over, 3, 3, 3, 3, 7, 7, 7, 7);
    Two blended;
    if (material == Material::Additive)
    {
        // Both terms go up to 255, so the sum is at most 510 and fits before it is cut back to
        // 255.
        blended = behind + Over255(over * opacity);
        blended = blended > 255 ? Two{} + 255 : blended;
    }
    else if (material == kContrast)
    {
        // Signed, and in steps that fit: twice the distance from the middle grey, and 128 for full opacity.
        const Signed value = __builtin_convertvector(behind, Signed);
        const Signed spread =
            value + (((2 * value - 255) * __builtin_convertvector(Over255(opacity * 128), Signed) + 128) >> 8);
        blended = __builtin_convertvector(spread < 0 ? Signed{} : spread > 255 ? Signed{} + 255 : spread, Two);
    }
    else
        blended = Over255(over * opacity + behind * (255 - opacity));
    // Whatever the mixing made of the opacity, the picture itself stays opaque.
    const uint64_t result = std::bit_cast<uint64_t>(__builtin_convertvector(blended, Bytes)) | opaque;
    std::memcpy(pixels, &result, sizeof result);
}

/// Between which pixels of a row or column something lies: the first of them, and the second one's share of 256.
struct Between
{
    int32_t first = 0;
    uint16_t share = 0;

    /// `place` in pixels; at the ends it stays on the last one, and on the first where there is no number. There are
    /// at least two.
    static Between Of(float place, int32_t count)
    {
        // Limited before the conversion, as a huge place would not fit in an integer. The
        // comparison is false for NaN, which so becomes 0.
        const float within = place > 0 ? std::min(place, static_cast<float>(count)) : 0;
        // Pixel centres lie at halves, hence the 128: place 2.75 of 8 gives 704 - 128 = 576, which
        // is pixel 2 with a share of 64 for pixel 3.
        const auto parts = static_cast<int32_t>(within * 256 + 0.5f) - 128;
        if (parts <= 0) return {0, 0};
        // Not {count - 1, 0}: the pixel after `first` is read as well, even with a share of 0, and
        // must exist.
        if (parts >= (count - 1) * 256) return {count - 2, 256};
        return {parts >> 8, static_cast<uint16_t>(parts & 255)};
    }
};

/// Two rows of a texture, and what lies between them.
struct Rows
{
    const uint32_t *above, *below;
    uint16_t down; // the lower one's share of 256

    Rows(const Texture& texture, const Between& y)
        : above(&texture.Pixels()[static_cast<size_t>(y.first) * texture.width]), below(above + texture.width),
          down(y.share)
    {
    }
    Two Mixed(uint64_t upper, uint64_t lower) const
    {
        // The two shares add up to 256, so the sum is at most 255 * 256 + 128 = 65408 and fits in
        // 16 bits.
        return (ToColours(upper) * static_cast<uint16_t>(256 - down) + ToColours(lower) * down + 128) >> 8;
    }
};

/// The colours at two places of a texture; without colour where no pixel around has one.
Two ColoursAt(const Rows& rows, const Between& x, const Rows& nextRows, const Between& nextX)
{
    // Each Load takes the pixel at `first` and its right neighbour, so eight pixels are read for
    // the two places.
    const uint64_t upper = Load(rows.above + x.first), lower = Load(rows.below + x.first);
    const uint64_t nextUpper = Load(nextRows.above + nextX.first), nextLower = Load(nextRows.below + nextX.first);
    if (((upper | lower | nextUpper | nextLower) & opaque) == 0) return Two{};
    const Two a = rows.Mixed(upper, lower), b = nextRows.Mixed(nextUpper, nextLower);
    const Two right = Both(x.share, nextX.share);
    // `a` and `b` each hold a left and a right pixel. The shuffles bring the two left ones
    // together, and the two right ones, so that both places are mixed at once.
    return (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) * (256 - right) +
            __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15) * right + 128) >>
           8;
}

struct Corner
{
    Vector2 place;
    ScreenColour colour;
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

    /// `colours` gives those of a column and the next.
    template <class Colours>
    void Row(int32_t row, int32_t left, int32_t right, Colours colours) const
    {
        uint32_t* const pixels = &picture.Pixels()[static_cast<size_t>(row) * picture.width];
        for (; left + 1 < right; left += 2) Blend(pixels + left, colours(left), material);
        if (left >= right) return;
        // An odd last pixel is painted in a pair of its own, since the one to its right is outside
        // the area and perhaps outside the picture. `colours` still works out both columns.
        uint32_t last[2] = {pixels[left], 0};
        Blend(last, colours(left), material);
        pixels[left] = last[0];
    }
    void Triangle(std::array<Corner, 3> corners, const PixelArea& area) const;
    void UprightQuad(const Corner& first, const Corner& opposite, const PixelArea& area) const;
};

void Brush::Triangle(std::array<Corner, 3> corners, const PixelArea& area) const
{
    // From here on, the side from `top` to `bottom` spans all the rows, and the other one bends at
    // `middle`.
    std::sort(corners.begin(), corners.end(), [](const Corner& a, const Corner& b) { return a.place.y < b.place.y; });
    const auto& [top, middle, bottom] = corners;
    const Vector2 first = middle.place - top.place, second = bottom.place - top.place;
    const float size = first.x * second.y - second.x * first.y;
    // `size` is twice the area, with a sign. It is 0 when the corners are in one line, and the
    // steps below divide by it.
    if (size == 0 || !std::isfinite(size)) return;
    // How a value changes with each pixel to the right and down.
    const auto across = [&](const auto& a, const auto& b, const auto& c)
    { return ((b - a) * second.y - (c - a) * first.y) * (1 / size); };
    // With corners at (0,0), (10,0) and (0,10) that have the values 0, 50 and 100, `size` is 100,
    // and a value grows by 5 for each pixel across and by 10 for each one down.
    const auto down = [&](const auto& a, const auto& b, const auto& c)
    { return ((c - a) * first.x - (b - a) * second.x) * (1 / size); };
    const auto floats = [](const Corner& corner) { return __builtin_convertvector(ToColours(corner.colour), Floats); };
    const Floats a = floats(top), b = floats(middle), c = floats(bottom);
    const Floats colourAcross = across(a, b, c), colourDown = down(a, b, c);
    const Vector2 texelAcross = across(top.texel, middle.texel, bottom.texel);
    const Vector2 texelDown = down(top.texel, middle.texel, bottom.texel);

    const auto xAt = [](const Corner& from, const Corner& to, float y)
    { return from.place.x + (to.place.x - from.place.x) * ((y - from.place.y) / (to.place.y - from.place.y)); };
    const int32_t lastRow = FirstWithin(bottom.place.y, area.top, area.bottom);
    for (int32_t row = FirstWithin(top.place.y, area.top, area.bottom); row < lastRow; ++row)
    {
        const float y = static_cast<float>(row) + 0.5f, below = y - top.place.y;
        // This can't divide by zero: if top and bottom were at one height, so would be the middle,
        // and `size` would have been 0.
        const float oneSide = xAt(top, bottom, y);
        const float otherSide = y < middle.place.y ? xAt(top, middle, y) : xAt(middle, bottom, y);
        const Floats colourLeft = a + colourDown * below + 0.5f;
        const Vector2 texelLeft = top.texel + texelDown * below;
        const auto coloursAt = [&](int32_t column)
        {
            const float right = static_cast<float>(column) + 0.5f - top.place.x;
            const float next = static_cast<float>(column) + 1.5f - top.place.x; // not `right + 1`, which rounds twice
            const Floats exact = colourLeft + colourAcross * Floats{right, right, right, right, next, next, next, next};
            const Two colours = ToTwo(exact);
            if (!texture) return colours;
            const Vector2 texel = texelLeft + texelAcross * right, nextTexel = texelLeft + texelAcross * next;
            const auto rows = [&](Vector2 place) { return Rows(*texture, Between::Of(place.y, texture->height)); };
            return Over255(colours * ColoursAt(rows(texel), Between::Of(texel.x, texture->width), rows(nextTexel),
                                               Between::Of(nextTexel.x, texture->width)));
        };
        // The long side can be the left or the right one. Start and end are rounded by the same
        // rule, so two triangles that share an edge neither both paint a pixel on it nor leave one
        // out.
        Row(row, FirstWithin(std::min(oneSide, otherSide), area.left, area.right),
            FirstWithin(std::max(oneSide, otherSide), area.left, area.right), coloursAt);
    }
}

/// Neither turned nor skewed, and each row of one colour, as most of a picture is.
void Brush::UprightQuad(const Corner& first, const Corner& opposite, const PixelArea& area) const
{
    // How far the pixel's centre is on the way from a to b: pixel 2 between 0 and 10 gives 0.25.
    // With the ends swapped it gives 0.75, so mirrored quads work, too.
    const auto wayTo = [](int32_t pixel, float a, float b) { return (static_cast<float>(pixel) + 0.5f - a) / (b - a); };
    const auto between = [](float a, float b, float way, int32_t count)
    { return Between::Of(a + (b - a) * way, count); };
    // Each thread has its own, since bands are painted at the same time.
    static thread_local std::vector<Between> columns; // keeps its memory
    columns.clear();
    // Goes one column past the area, because Row asks for pairs: for three columns it asks at 0
    // and 2, and the latter also needs entry 3.
    for (int32_t column = area.left; texture && column <= area.right; ++column)
        columns.push_back(
            between(first.texel.x, opposite.texel.x, wayTo(column, first.place.x, opposite.place.x), texture->width));

    const Floats from = __builtin_convertvector(ToColours(first.colour), Floats);
    const Floats change = __builtin_convertvector(ToColours(opposite.colour), Floats) - from;
    const auto bits = [](const Corner& corner) { return std::bit_cast<uint32_t>(corner.colour); };
    // When all bits are set in both corners, the tint is 255 in every part of every row.
    // Multiplying by that changes nothing, so it is left out.
    const bool isTinted = (bits(first) & bits(opposite)) != 0xFFFFFFFF;
    for (int32_t row = area.top; row < area.bottom; ++row)
    {
        const float way = wayTo(row, first.place.y, opposite.place.y);
        // Two opposite corners are enough, as the colour changes only from row to row.
        const Two tint = ToTwo(from + change * way + 0.5f);
        if (!texture)
        {
            Row(row, area.left, area.right, [&](int32_t) { return tint; });
            continue;
        }
        const Rows rows(*texture, between(first.texel.y, opposite.texel.y, way, texture->height));
        const auto colours = [&](int32_t column)
        {
            const Between* const x = &columns[static_cast<size_t>(column - area.left)];
            return ColoursAt(rows, x[0], rows, x[1]);
        };
        if (isTinted)
            Row(row, area.left, area.right, [&](int32_t column) { return Over255(colours(column) * tint); });
        else
            Row(row, area.left, area.right, colours);
    }
}

/// The same picture, with its pixels doubled where it has only one; transparent if it has none.
Texture TwoPixelsEachWay(const Texture& texture)
{
    // A texture of 1 by 5 becomes 2 by 5, and dividing by `across` takes both new columns from
    // column 0. Load reads two neighbours and Rows two rows, so a single one would be overrun.
    const int32_t across = texture.width < 2 ? 2 : 1, down = texture.height < 2 ? 2 : 1;
    if (across * down == 1) return texture;
    Texture wide(std::max(2, texture.width * across), std::max(2, texture.height * down));
    if (texture.Pixels().empty()) return wide;
    for (int32_t y = 0; y < wide.height; ++y)
        for (int32_t x = 0; x < wide.width; ++x)
            wide.Pixels()[static_cast<size_t>(y) * wide.width + x] =
                texture.Pixels()[static_cast<size_t>(y / down) * texture.width + x / across];
    return wide;
}

/// Whether two triangles are an upright rectangle, and each row is of one colour.
bool IsUprightQuad(const std::array<Corner, 4>& corners)
{
    // Asks for a to b upright and b to c level, in the texture as well as in the picture. A
    // texture turned on its side therefore goes to the triangles.
    const auto isUpright = [](const Corner& a, const Corner& b, const Corner& c, const Corner& d)
    {
        const auto alike = [&](Vector2 Corner::* what)
        {
            return (a.*what).x == (b.*what).x && (c.*what).x == (d.*what).x && (b.*what).y == (c.*what).y &&
                   (d.*what).y == (a.*what).y;
        };
        const auto isOneRow = [](const Corner& left, const Corner& right)
        { return std::bit_cast<uint32_t>(left.colour) == std::bit_cast<uint32_t>(right.colour); };
        return alike(&Corner::place) && alike(&Corner::texel) && isOneRow(b, c) && isOneRow(d, a);
    };
    const auto& [a, b, c, d] = corners;
    // The second try is for shapes whose first side is level. Either way a and c are opposite
    // corners, on which the call of UprightQuad relies.
    return isUpright(a, b, c, d) || isUpright(b, c, d, a);
}
} // namespace

void Painter::Paint(const DrawList& list, std::span<const PixelArea> areas)
{
    ReadTextures(list);
    sheets.clear();
    for (const DrawList::Batch& batch : list.Batches())
    {
        // Also adds an entry for a batch without a texture, as PaintHere finds the sheet by the
        // batch's index.
        sheets.push_back(batch.texture ? &Find(batch.texture, LookOf(list, batch)) : nullptr);
        if (batch.texture) sheets.back()->Pixels(); // read before several threads need them
    }

    int32_t pixels = 0;
    for (const PixelArea& area : areas) pixels += (area.right - area.left) * (area.bottom - area.top);
    constexpr int32_t worthAThread = 200'000;
    // A million pixels make five bands if the machine has as many threads. Their number can be
    // reported as 0, which `max` turns into 1 to keep the limits in order.
    const int32_t bands =
        std::clamp<int32_t>(pixels / worthAThread, 1, std::max(1u, std::thread::hardware_concurrency()));
    const auto paintBand = [&](int32_t band)
    {
        std::vector<PixelArea> parts;
        // A band ends where the next one begins, so no row is missed or written by two threads:
        // 1080 rows in 7 bands give 0 to 154, then 154 to 308.
        for (const PixelArea& area : areas)
            if (const PixelArea part =
                    area.Meet({0, picture.height * band / bands, picture.width, picture.height * (band + 1) / bands});
                !part.IsEmpty())
                parts.push_back(part);
        PaintHere(list, parts);
    };
    {
        // The end of this block joins the threads, which use the locals above by reference.
        std::vector<std::jthread> others;
        for (int32_t band = 1; band < bands; ++band) others.emplace_back(paintBand, band);
        paintBand(0);
    }
    // Not earlier, as the threads paint from textures that `copies.Find` gave.
    copies.Tidy();
}

// The areas must not overlap: a shape is blended once for each area it meets, so a
// half-transparent one would count twice in a shared pixel.
void Painter::PaintHere(const DrawList& list, std::span<const PixelArea> areas)
{
    // Blend mixes with what is there, so the last picture has to be wiped out before the first
    // shape.
    for (const PixelArea& area : areas)
        for (int32_t row = area.top; row < area.bottom; ++row)
            std::fill_n(&picture.Pixels()[static_cast<size_t>(row) * picture.width] + area.left, area.right - area.left,
                        0xFF000000);
    for (size_t i = 0; i < sheets.size(); ++i)
    {
        const DrawList::Batch& batch = list.Batches()[i];
        // u and v are shares of the width and height. They are taken of the sheet, which can
        // differ in size from the batch's texture: on one doubled from 1 pixel to 2, u = 1 is
        // texel 2.
        const Vector2 texels = sheets[i] ? Vector2(sheets[i]->width, sheets[i]->height) : Vector2();
        const Brush brush{picture, sheets[i], batch.material};
        EachShape(list, batch, {picture.width, picture.height},
                  [&](std::span<const DrawList::Vertex> vertices, const PixelArea& around)
                  {
                      if (std::ranges::none_of(areas, [&](const PixelArea& o) { return !around.Meet(o).IsEmpty(); }))
                          return;
                      std::array<Corner, 4> corners;
                      // A triangle leaves the fourth corner unset, so d may be used only when
                      // `isQuad` is true.
                      for (size_t k = 0; k < vertices.size(); ++k)
                          corners[k] = {vertices[k].position,
                                        vertices[k].colour,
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
    // With the default look and enough pixels, the texture itself is painted from and no copy is
    // made.
    if (look == TextureLook() && !isThin) return *texture;
    return copies.Find(texture, look, [](const Texture& copy) { return TwoPixelsEachWay(copy); });
}

Texture Paint(const DrawList& list, Vector2Int size)
{
    // This painter ends with the call, so its `copies` serve one picture only.
    Painter painter(size);
    const PixelArea whole = painter.Whole();
    painter.Paint(list, {&whole, 1});
    return painter.Picture();
}
