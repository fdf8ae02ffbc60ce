#pragma once

#include "engine/drawing/SceneRenderer.h"

#include <vector>

/// Draws a line through points of its object's own space.
class LineRenderer final : public SceneRenderer
{
public:
    float width = 0.05f;
    bool loop = false; // and back to the first point
    Colour colour;
    Material material = Material::Default;

    MEMBERS_AND(SceneRenderer, width, loop, colour, material)

    const std::vector<Vector2>& Points() const { return points; }
    void SetPoints(std::vector<Vector2> next) { points = std::move(next); }

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;

private:
    std::vector<Vector2> points;
};
