#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/painting/PixelArea.h"

/// The first pixel whose middle lies beyond an edge: of two shapes that share it, only one has the pixels on it.
inline int32_t FirstFrom(float edge)
{
    constexpr float farthest = 1e6f; // also where there is no number
    const float from = edge > -farthest ? std::min(edge, farthest) - 0.5f : -farthest;
    const auto whole = static_cast<int32_t>(from);
    return whole + (from > static_cast<float>(whole));
}

/// The pixels that a batch may cover in a picture of that size.
inline PixelArea ClipOf(const DrawList::Batch& batch, Vector2Int size)
{
    const auto pixel = [](float edge) { return FirstFrom(std::round(edge)); };
    const auto height = static_cast<float>(size.y);
    const Vector2 low = batch.clip.Min(), high = batch.clip.Max();
    return PixelArea{pixel(low.x), pixel(height - high.y), pixel(high.x), pixel(height - low.y)}.Meet(
        {0, 0, size.x, size.y});
}

/// Calls `draw` for the triangles of a batch, in turn, with their three corners, or for two that make up a quad with
/// its four; and with the pixels around them. Those that cover none are left out.
template <class Draw>
void EachShape(const DrawList& list, const DrawList::Batch& batch, Vector2Int size, Draw draw)
{
    const PixelArea clip = ClipOf(batch, size);
    if (clip.IsEmpty()) return;
    const DrawList::Vertex* const vertices = list.Vertices().data() + batch.firstVertex;
    const uint32_t* index = list.Indices().data() + batch.firstIndex;
    for (const uint32_t* const end = index + batch.indexCount; index != end;)
    {
        const uint32_t a = index[0];
        const bool isQuad = end - index >= 6 && index[1] == a + 1 && index[2] == a + 2 && index[3] == a &&
                            index[4] == a + 2 && index[5] == a + 3;
        const std::array<DrawList::Vertex, 4> corners{vertices[a], vertices[index[1]], vertices[index[2]],
                                                      vertices[isQuad ? index[5] : a]};
        index += isQuad ? 6 : 3;
        Vector2 low = corners[0].position, high = low;
        uint32_t opacity = 0;
        for (const DrawList::Vertex& corner : corners)
        {
            low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
            high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
            opacity |= corner.colour.a;
        }
        const PixelArea around =
            PixelArea{FirstFrom(low.x), FirstFrom(low.y), FirstFrom(high.x), FirstFrom(high.y)}.Meet(clip);
        if (opacity != 0 && !around.IsEmpty()) draw(std::span(corners.data(), isQuad ? 4 : 3), around);
    }
}
