/*
 * Lays a text out once, when it is set, and draws it from that layout at a hundredth of its size.
 */
#include "engine/TextRenderer.h"

#include "engine/SceneObject.h"

COMPONENT(TextRenderer)

void TextRenderer::SetText(std::string next)
{
    text = std::move(next);
    // One line anchored in its middle: Bounds() counts on the text lying evenly around the origin.
    style.wrap = false;
    style.anchor = TextAnchor::MiddleCentre;
    layout = TextLayout(text, style, {});
}

Matrix TextRenderer::ToWorld() const { return Object().ToWorld() * Matrix::Of({}, 0, {0.01f, 0.01f}); }

Rectangle TextRenderer::Bounds() const
{
    const Vector2 size = layout.Size();
    return ToWorld().Around({-size.x / 2, -size.y / 2, size.x, size.y});
}

void TextRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    layout.Draw(list, worldToScreen * ToWorld(), {.colour = colour, .outline = outline, .outlineWidth = outlineWidth});
}
