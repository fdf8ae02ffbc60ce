#pragma once

#include "engine/drawing/Material.h"
#include "engine/drawing/Texture.h"
#include "engine/Geometry.h"

#include <array>
#include <boost/container/vector.hpp>
#include <cstdint>
#include <span>
#include <vector>

/// What a frame looks like, as triangles in drawing order: all that the screen needs to know of the game.
/// Positions are screen pixels with y pointing up; u and v run from the texture's upper left corner (0, 0) to (1, 1).
class DrawList
{
public:
    struct Vertex
    {
        Vector2 position;
        Colour colour;
        float u = 0, v = 0;
    };
    /// Triangles with the same texture, clip and look.
    struct Batch
    {
        TexturePtr texture; // none: plain colour
        Rectangle clip;
        Material material = Material::Default;
        uint32_t firstIndex = 0, indexCount = 0;

        bool LooksLike(const TexturePtr& otherTexture, const Rectangle& otherClip, Material otherMaterial) const
        {
            return texture == otherTexture && material == otherMaterial && clip == otherClip;
        }
    };

    /// Begins a new frame of that size.
    void Reset(Vector2 screen);
    /// Begins a part for other lists, without limits.
    void ResetPart();

    /// The standard library's would copy them one by one.
    using VertexList = boost::container::vector<Vertex>;

    /// Corners in turn, around the shape.
    void Quad(const TexturePtr& texture, const std::array<Vertex, 4>& corners, Material material = Material::Default);
    /// Many of them, four corners each.
    void Quads(const TexturePtr& texture, std::span<const Vertex> corners, Material material = Material::Default);
    void Triangle(const TexturePtr& texture, const std::array<Vertex, 3>& corners,
                  Material material = Material::Default);

    /// Adds what another list holds, within both clips.
    void Append(const DrawList& part, float alpha = 1);

    /// Nothing is drawn outside of `area` until the matching PopClip.
    void PushClip(const Rectangle& area);
    void PopClip();
    const Rectangle& Clip() const { return clips.back(); }

    const VertexList& Vertices() const { return vertices; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    const std::vector<Batch>& Batches() const { return batches; }

private:
    /// None when the clip lets nothing through.
    Batch* BatchFor(const TexturePtr& texture, Material material);

    VertexList vertices;
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;
    std::vector<Rectangle> clips{{}};
};
