/*
 * Lays out a text when it is set and draws that layout in the world at a hundredth of its size.
 * OnCreate passes the text read from a template through SetText, since Bounds and Draw rely on the
 * finished layout.
 */
#include "engine/drawing/TextRenderer.h"

#include "engine/scene/SceneObject.h"

COMPONENT(TextRenderer)

void TextRenderer::SetText(std::string next)
{
    text = std::move(next);
    layout.Set(text, style, {});
}

Matrix TextRenderer::ToWorld() const { return Object().ToWorld() * Matrix::Of({}, 0, {0.01f, 0.01f}); }

Rectangle TextRenderer::Bounds() const
{
    const Vector2 size = layout.Size();
    const int anchor = static_cast<int>(style.anchor);
    // Anchors count in rows of three from the upper left. Number 4 gives a half both ways, so the
    // rectangle begins at minus half its width and height.
    const float right = static_cast<float>(anchor % 3) / 2, down = static_cast<float>(anchor / 3) / 2;
    return ToWorld().Around({-right * size.x, (down - 1) * size.y, size.x, size.y});
}

void TextRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    layout.Draw(list, worldToScreen * ToWorld(), {.colour = colour, .outline = outline, .outlineWidth = outlineWidth});
}
