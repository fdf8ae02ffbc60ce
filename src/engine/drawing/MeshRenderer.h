#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

#include <vector>

/// Draws triangles in its object's own space: plain, or cut out of a sprite.
class MeshRenderer final : public SceneRenderer
{
public:
    SpritePtr sprite;
    Colour colour;
    Material material = Material::Default;

    MEMBERS_AND(SceneRenderer, sprite, colour, material)

    /// Every three of `triangles` are the numbers of one triangle's vertices. `uv` is empty, or says for each vertex
    /// where it lies on the sprite, in shares from its lower left corner. Throws when they don't fit together.
    void SetMesh(std::vector<Vector2> vertices, std::vector<int32_t> triangles, std::vector<Vector2> uv = {});
    const std::vector<Vector2>& Vertices() const { return vertices; }

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;

private:
    std::vector<Vector2> vertices, uv;
    std::vector<int32_t> triangles;
    Rectangle area;
};
