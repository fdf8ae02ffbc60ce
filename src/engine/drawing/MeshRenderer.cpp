/*
 * Holds a triangle mesh in its object's own space and draws it through the camera's matrix.
 * SetMesh checks all three lists before it takes any, so a mesh that is refused leaves the old one
 * whole, and Draw can index without checks of its own. The rectangle around the vertices is worked
 * out once there; Bounds only carries it into the world.
 */
#include "engine/drawing/MeshRenderer.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <stdexcept>

COMPONENT(MeshRenderer)

void MeshRenderer::SetMesh(std::vector<Vector2> nextVertices, std::vector<int32_t> nextTriangles,
                           std::vector<Vector2> nextUv)
{
    // A negative number turns into a huge size_t here, so it counts as missing too.
    const auto isMissing = [&](int32_t vertex) { return static_cast<size_t>(vertex) >= nextVertices.size(); };
    if (nextTriangles.size() % 3 != 0 || std::ranges::any_of(nextTriangles, isMissing) ||
        (!nextUv.empty() && nextUv.size() != nextVertices.size()))
        throw std::invalid_argument("the mesh's lists don't fit its vertices");
    vertices = std::move(nextVertices);
    triangles = std::move(nextTriangles);
    uv = std::move(nextUv);
    area = Rectangle::Around(vertices);
}

Rectangle MeshRenderer::Bounds() const { return Object().ToWorld().Around(area); }

void MeshRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    const Matrix toScreen = worldToScreen * Object().ToWorld();
    // Without uv the mesh is drawn in its plain colour, even if it has a sprite.
    const TexturePtr texture = sprite && !uv.empty() ? sprite->texture : nullptr;
    const auto corner = [&](size_t i) -> DrawList::Vertex
    {
        const Vector2 place = toScreen * vertices[triangles[i]];
        if (!texture) return {place, colour};
        const Vector2 texel = sprite->OnTexture(uv[triangles[i]]);
        return {place, colour * sprite->tint, texel.x, texel.y};
    };
    for (size_t i = 0; i < triangles.size(); i += 3)
        list.Triangle(texture, {corner(i), corner(i + 1), corner(i + 2)}, material);
}
