/*
 * Draws a line through its points as one quad for each piece, joined at the corners. The edges are
 * worked out in the object's own space and turned into pixels last, so the width scales with the
 * object. Bounds leaves room for the longest corner that Draw can make.
 */
#include "engine/drawing/LineRenderer.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

COMPONENT(LineRenderer)

namespace
{
constexpr float longestCorner = 2; // in widths from the point; sharper ones are cut short

Vector2 LeftOf(Vector2 way) { return Vector2{-way.y, way.x}.Normalized(); }
} // namespace

Rectangle LineRenderer::Bounds() const
{
    return Object().ToWorld().Around(Rectangle::Around(points, width * longestCorner));
}

void LineRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    const size_t count = points.size();
    if (count < 2) return;
    // From a point to the line's left edge. Two pieces share it, so that they neither gape nor overlap.
    const auto toEdge = [&](size_t i)
    {
        // The ends of an open line lack a neighbour, and the zero vector leaves the other side to
        // decide alone.
        const Vector2 before = i > 0 || loop ? LeftOf(points[i] - points[(i + count - 1) % count]) : Vector2();
        const Vector2 after = i + 1 < count || loop ? LeftOf(points[(i + 1) % count] - points[i]) : Vector2();
        const Vector2 side = after == Vector2() ? before : after;
        // Where the line turns straight back, both sides cancel out and have no middle.
        const Vector2 middle = before + after == Vector2() ? side : (before + after).Normalized();
        // The sharper the turn, the farther the corner: a right angle puts it 0.71 widths from the
        // point. The lower limit of 0.25 stops it at 2 widths.
        return middle * (width / 2 / std::max(middle.x * side.x + middle.y * side.y, 0.5f / longestCorner));
    };
    const Matrix toScreen = worldToScreen * Object().ToWorld();
    const auto corner = [&](Vector2 place) { return DrawList::Vertex{toScreen * place, colour}; };
    for (size_t i = 0; i < (loop ? count : count - 1); ++i)
    {
        const size_t next = (i + 1) % count;
        const Vector2 from = points[i], to = points[next], fromEdge = toEdge(i), toItsEdge = toEdge(next);
        list.Quad(nullptr,
                  {corner(from - fromEdge), corner(from + fromEdge), corner(to + toItsEdge), corner(to - toItsEdge)},
                  material);
    }
}
