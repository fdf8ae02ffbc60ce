/*
 * Turns sprites into textured quads and triangles. DrawSprite splits the area into spans along
 * both axes, or into a fan of triangles for a radial filling, and sends each piece with its
 * matching piece of the picture. Positions in both are shares from the lower left corner until the
 * last step, where the matrix places them on the screen and OnTexture finds their texels.
 */
#include "engine/drawing/Sprite.h"

#include <algorithm>
#include <stdexcept>

// Until the program sets its own, no sprite is found, and FromText throws for every path that
// isn't empty.
std::function<SpritePtr(std::string_view path)> Sprite::find = [](std::string_view) { return SpritePtr(); };

Sprite::Sprite(std::string name, TexturePtr picture) : name(std::move(name)), texture(std::move(picture))
{
    // The whole picture; the texture must not be null.
    part = {0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)};
}

Vector2 Sprite::OnTexture(Vector2 share) const
{
    // Shares count up from the lower edge, the part down from the upper one. With a part at y 10,
    // 20 high, on a texture of 40, a share of 1 gives 0.25 and a share of 0 gives 0.75.
    return {(part.x + share.x * part.width) / static_cast<float>(texture->width),
            (part.y + (1 - share.y) * part.height) / static_cast<float>(texture->height)};
}

void FromText(std::string_view path, SpritePtr& sprite)
{
    // An empty path clears the sprite. A missing one has cleared it too by the time this throws.
    sprite = path.empty() ? nullptr : Sprite::find(path);
    if (!sprite && !path.empty()) throw std::invalid_argument("no sprite " + std::string(path));
}

namespace
{
/// A stretch of one axis and the part of the sprite that covers it, both in shares of the whole.
struct Span
{
    float from, to, sourceFrom, sourceTo;
};

constexpr int mostTiles = 200; // along one axis; what would take more is stretched

/// Lengths are in units of the area; low and high are the borders.
std::vector<Span> Spans(float length, float own, float low, float high, bool tiled)
{
    if (length <= 0 || own <= 0) return {};
    // Taken before the borders shrink, so that a shrunken border still shows its whole picture,
    // only smaller.
    const float sourceLow = low / own, sourceHigh = 1 - high / own;
    if (low + high > length) // the borders shrink when they meet
    {
        // Borders of 30 and 10 on a length of 20 become 15 and 5, and nothing is left for the
        // middle.
        const float shrunk = length / (low + high);
        low *= shrunk;
        high *= shrunk;
    }

    std::vector<Span> spans;
    if (low > 0) spans.push_back({0, low / length, 0, sourceLow});
    const float end = length - high, ownMiddle = (sourceHigh - sourceLow) * own;
    // Stretching is the same as one tile as long as the whole middle. A middle without any length
    // of its own also ends up here, as its quotient isn't within the limit.
    const float tile = tiled && (end - low) / ownMiddle <= mostTiles ? ownMiddle : end - low;
    // The loop stops a thousandth of a tile early, or rounding could add a sliver at the end.
    if (tile > 0)
        for (float at = low; at < end - tile * 0.001f; at += tile)
        {
            // The last tile is cut, not squeezed: a middle of 25 with tiles of 10 shows 1, 1 and
            // 0.5 of the tile, and the source is cut by the same share.
            const float shown = std::min(tile, end - at) / tile;
            spans.push_back(
                {at / length, (at + shown * tile) / length, sourceLow, sourceLow + shown * (sourceHigh - sourceLow)});
        }
    if (high > 0) spans.push_back({end / length, 1, sourceHigh, 1});
    return spans;
}

/// The corners of the pie piece that begins at the top of a unit square and turns clockwise.
std::vector<Vector2> PiePiece(float amount)
{
    // The share of a full turn at which the edge of the piece passes each corner, clockwise from
    // the upper right.
    static const std::pair<float, Vector2> corners[] = {
        {0.125f, {1, 1}}, {0.375f, {1, 0}}, {0.625f, {0, 0}}, {0.875f, {0, 1}}};
    std::vector<Vector2> points{{0.5f, 1}};
    for (const auto& [share, corner] : corners)
        if (share < amount) points.push_back(corner);
    // The angle runs clockwise from the top, so the sine goes to x. An amount of 0.25 ends at {1,
    // 0.5}, after the upper right corner.
    const float angle = amount * 2 * 3.14159265f, x = std::sin(angle), y = std::cos(angle);
    // Lengthens the direction until it meets the square's side. The larger of the two is at least
    // about 0.7, so this never divides by zero.
    const float reach = 0.5f / std::max(std::fabs(x), std::fabs(y));
    points.push_back({0.5f + x * reach, 0.5f + y * reach});
    return points;
}
} // namespace

static Rectangle Centred(Vector2 size, const Rectangle& area)
{
    const Vector2 centre = area.Centre();
    return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}
Rectangle FitInside(Vector2 shape, const Rectangle& area)
{
    // The smaller scale fits both sides: a shape of 2 by 1 in an area of 10 by 10 becomes 10 by 5.
    // FitAround takes the larger one and gets 20 by 10.
    return Centred(shape * std::min(area.width / shape.x, area.height / shape.y), area);
}
Rectangle FitAround(Vector2 shape, const Rectangle& area)
{
    return Centred(shape * std::max(area.width / shape.x, area.height / shape.y), area);
}

void DrawSprite(DrawList& list, const SpritePtr& sprite, const Rectangle& area, const Matrix& toScreen,
                const Colour& colour, const SpriteStyle& style, Material material)
{
    const TexturePtr texture = sprite ? sprite->texture : nullptr;
    const ScreenColour shown = sprite ? colour * sprite->tint : colour;
    // Both points are shares from the lower left corner, of the area and of the sprite.
    const auto vertex = [&](Vector2 at, Vector2 source) -> DrawList::Vertex
    {
        const Vector2 place = toScreen * Vector2{area.x + at.x * area.width, area.y + at.y * area.height};
        if (!sprite) return {place, shown, 0, 0};
        const Vector2 texel = sprite->OnTexture(source);
        return {place, shown, texel.x, texel.y};
    };

    const float amount = std::clamp(style.fillAmount, 0.0f, 1.0f);
    if (style.type == ImageType::Filled && amount == 0) return;
    // A full pie needs no triangles and goes on below as one quad.
    if (style.type == ImageType::Filled && style.fillMethod == FillMethod::Radial && amount < 1)
    {
        std::vector<Vector2> points = PiePiece(amount);
        if (style.fillReversed)
            for (Vector2& point : points) point.x = 1 - point.x;
        const Vector2 centre{0.5f, 0.5f};
        // A fan around the centre. Area and sprite get the same points, so the filling uncovers
        // the picture without bending it, and reversing it doesn't mirror the picture.
        for (size_t i = 1; i < points.size(); ++i)
            list.Triangle(texture,
                          {vertex(centre, centre), vertex(points[i - 1], points[i - 1]), vertex(points[i], points[i])},
                          material);
        return;
    }

    // One span over everything, which stays as it is for simple sprites and for a plain colour
    // that asks for borders or tiles.
    std::vector<Span> columns{{0, 1, 0, 1}}, rows = columns;
    if (style.type == ImageType::Filled && style.fillMethod != FillMethod::Radial)
    {
        // Cuts area and picture alike: 0.3 reversed shows the share from 0.7 to 1 of both.
        const Span filled = style.fillReversed ? Span{1 - amount, 1, 1 - amount, 1} : Span{0, amount, 0, amount};
        (style.fillMethod == FillMethod::Horizontal ? columns : rows) = {filled};
    }
    else if (sprite && (style.type == ImageType::Sliced || style.type == ImageType::Tiled))
    {
        const bool tiled = style.type == ImageType::Tiled;
        // With a density of 2 a pixel takes half a unit, and with a detail of 2 as well, a
        // quarter.
        const float units = 1 / (sprite->density * style.detail); // of the area, for a pixel
        const auto& [left, top, right, bottom] = sprite->border;
        columns = Spans(area.width, sprite->part.width * units, left * units, right * units, tiled);
        // Rows count from the bottom, so the bottom border is the low one.
        rows = Spans(area.height, sprite->part.height * units, bottom * units, top * units, tiled);
    }
    // Sliced sprites have up to three spans on each axis, so up to nine quads. If either axis has
    // none, nothing is drawn.
    for (const Span& row : rows)
        for (const Span& column : columns)
            list.Quad(texture,
                      {vertex({column.from, row.from}, {column.sourceFrom, row.sourceFrom}),
                       vertex({column.from, row.to}, {column.sourceFrom, row.sourceTo}),
                       vertex({column.to, row.to}, {column.sourceTo, row.sourceTo}),
                       vertex({column.to, row.from}, {column.sourceTo, row.sourceFrom})},
                      material);
}
