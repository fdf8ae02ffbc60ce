#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

/// Shows a sprite in the scene, with its pivot where the object is.
class SpriteRenderer final : public SceneRenderer
{
public:
    SpritePtr sprite;
    Colour colour;
    Material material = Material::Default;
    bool flipX = false, flipY = false;

    MEMBERS_AND(SceneRenderer, sprite, colour, material, flipX, flipY)

    /// The sprite's rectangle in the object's own space.
    Rectangle Area() const;
    /// Whether a point of the object's own space lies on the sprite where that isn't transparent.
    bool Covers(Vector2 point) const;

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};
