#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/packs/Members.h"

#include <vector>

/// The corners of a quad on its texture, in pixels.
struct UVVectors
{
    Vector2 Vector_1, Vector_2, Vector_3, Vector_4;
    MEMBERS(Vector_1, Vector_2, Vector_3, Vector_4)

    /// In shares of a texture of that size, as a mesh takes them.
    std::vector<Vector2> OnTexture(Vector2 size) const
    {
        const auto share = [size](Vector2 corner) { return Vector2{corner.x / size.x, corner.y / size.y}; };
        return {share(Vector_1), share(Vector_2), share(Vector_3), share(Vector_4)};
    }
};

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
