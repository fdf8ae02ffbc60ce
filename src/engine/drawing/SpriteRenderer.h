#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

/// Shows a sprite in the scene, with its pivot where the object is.
class SpriteRenderer final : public SceneRenderer
{
public:
    SpritePtr sprite;
    Colour colour;
    bool flipX = false, flipY = false;
    bool grey = false;

    MEMBERS_AND(SceneRenderer, sprite, colour, flipX, flipY, grey)

    /// The sprite's rectangle in the object's own space.
    Rectangle Area() const;
    /// Whether a point of the object's own space lies on the sprite where that isn't transparent.
    bool Covers(Vector2 point) const;

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};
