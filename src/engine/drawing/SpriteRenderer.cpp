/*
 * Places a sprite in its object's space so that its pivot lies on the origin, and draws it or
 * tests a point against it there. Area gives the rectangle that Bounds, Covers and Draw all start
 * from, so they agree about flips.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "engine/scene/SceneObject.h"

COMPONENT(SpriteRenderer)

Rectangle SpriteRenderer::Area() const
{
    if (!sprite) return {};
    const Vector2 size = sprite->Size() / 100, pivot = sprite->pivot;
    // A flip mirrors around the pivot: with a pivot of 0.2 and a width of 1 the rectangle begins
    // at -0.2, flipped at -0.8.
    return {-(flipX ? 1 - pivot.x : pivot.x) * size.x, -(flipY ? 1 - pivot.y : pivot.y) * size.y, size.x, size.y};
}

bool SpriteRenderer::Covers(Vector2 point) const
{
    const Rectangle area = Area();
    if (!area.Contains(point)) return false;
    // y is turned over, as the texture's rows count from the top.
    float x = (point.x - area.x) / area.width, y = (area.y + area.height - point.y) / area.height;
    if (flipX) x = 1 - x;
    if (flipY) y = 1 - y;
    const Texture& texture = *sprite->texture;
    // A point right on the far edge would otherwise fall one column past the texture.
    const int column = std::min(static_cast<int>(sprite->part.x + x * sprite->part.width), texture.width - 1);
    const int row = std::min(static_cast<int>(sprite->part.y + y * sprite->part.height), texture.height - 1);
    // The top byte is the opacity; fainter pixels than 32 of 255 let the point through.
    return texture.Pixels()[static_cast<size_t>(row) * texture.width + column] >> 24 >= 0x20;
}

Rectangle SpriteRenderer::Bounds() const { return Object().ToWorld().Around(Area()); }

void SpriteRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    if (!sprite) return;
    const Rectangle area = Area();
    const Vector2 centre = area.Centre();
    // Turns x into twice the centre less x, so the area lands on itself and only the picture is
    // mirrored.
    const Matrix mirror = Matrix::Of({flipX ? 2 * centre.x : 0, flipY ? 2 * centre.y : 0}, 0,
                                     {flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f});
    DrawSprite(list, sprite, area, worldToScreen * Object().ToWorld() * mirror, colour, {}, material);
}
