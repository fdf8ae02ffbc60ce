#pragma once

#include "engine/drawing/Material.h"
#include "engine/drawing/Texture.h"
#include "engine/Geometry.h"

#include <algorithm>
#include <array>
#include <boost/container/vector.hpp>
#include <cstdint>
#include <span>
#include <vector>

/// A colour as screens take it: a byte for each part, as there are thousands of them in a frame.
struct ScreenColour
{
    uint8_t r = 255, g = 255, b = 255, a = 255;

    ScreenColour() = default;
    ScreenColour(const Colour& colour) : r(Byte(colour.r)), g(Byte(colour.g)), b(Byte(colour.b)), a(Byte(colour.a)) {}
    operator Colour() const
    {
        constexpr float share = 1 / 255.0f;
        return {static_cast<float>(r) * share, static_cast<float>(g) * share, static_cast<float>(b) * share,
                static_cast<float>(a) * share};
    }
    static uint8_t Byte(float share) { return static_cast<uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }
};

/// What a frame looks like, as triangles in drawing order: all that the screen needs to know of the game.
/// Positions are given in screen pixels with y pointing up; u and v run from the texture's upper left corner (0, 0) to
/// (1, 1). They are kept as graphics cards take them: there y counts down from the top, and colours have their look.
class DrawList
{
public:
    struct Vertex
    {
        Vector2 position;
        ScreenColour colour;
        float u = 0, v = 0;
    };
    /// Triangles with the same texture, clip and look.
    struct Batch
    {
        TexturePtr texture; // none: plain colour
        Rectangle clip;     // as it was given, with y pointing up
        Material material = Material::Default;
        uint32_t firstVertex = 0, vertexCount = 0, firstIndex = 0, indexCount = 0;

        bool LooksLike(const TexturePtr& otherTexture, const Rectangle& otherClip, Material otherMaterial) const
        {
            return texture == otherTexture && material == otherMaterial && clip == otherClip;
        }
    };

    /// Begins a new frame of that size.
    void Reset(Vector2 screen);
    /// Begins a part for other lists, without limits.
    void ResetPart();

    /// The standard library's would copy them one by one, and clear what is then written.
    using VertexList = boost::container::vector<Vertex>;
    using IndexList = boost::container::vector<uint32_t>;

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
    const IndexList& Indices() const { return indices; } ///< counted from the batch's first vertex
    const std::vector<Batch>& Batches() const { return batches; }

private:
    /// None when the clip lets nothing through.
    Batch* BatchFor(const TexturePtr& texture, Material material);
    /// Gives the number of the first in the batch.
    uint32_t Add(Batch& batch, std::span<const Vertex> corners);

    float height = 0; // of the screen; a part has none, so that its positions are below zero
    VertexList vertices;
    IndexList indices;
    std::vector<Batch> batches;
    std::vector<Rectangle> clips{{}};
};
