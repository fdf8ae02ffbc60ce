/*
 * Collects triangles in one vertex and one index list, cut into batches that share a texture, a
 * clip and greyness. A whole list can be appended to another, which clips it again and shifts its
 * indices.
 */
#include "engine/DrawList.h"

void DrawList::Reset(Vector2 screen)
{
    ResetPart();
    clips.assign(1, {0, 0, screen.x, screen.y});
}

void DrawList::ResetPart()
{
    vertices.clear();
    indices.clear();
    batches.clear();
    // Practically without bounds: a part is clipped when Append adds it to another list.
    clips.assign(1, {-1e9f, -1e9f, 2e9f, 2e9f});
}

void DrawList::Quad(const TexturePtr& texture, const std::array<Vertex, 4>& corners, bool grey)
{
    Add(texture, corners.data(), 4, grey);
}

void DrawList::Triangle(const TexturePtr& texture, const std::array<Vertex, 3>& corners, bool grey)
{
    Add(texture, corners.data(), 3, grey);
}

void DrawList::Add(const TexturePtr& texture, const Vertex* corners, uint32_t count, bool grey)
{
    const Rectangle& clip = clips.back();
    if (clip.width <= 0 || clip.height <= 0) return;
    // Comes before the indices are added, since a new batch starts at their present end.
    Batch& batch = BatchFor(texture, clip, grey);
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners, corners + count);
    // A fan around the first corner: a quad gives 0, 1, 2 and 0, 2, 3.
    for (uint32_t i = 2; i < count; ++i)
    {
        indices.insert(indices.end(), {first, first + i - 1, first + i});
        batch.indexCount += 3;
    }
}

DrawList::Batch& DrawList::BatchFor(const TexturePtr& texture, const Rectangle& clip, bool grey)
{
    // Only the last batch can grow. Joining an earlier one would change what is drawn over what.
    if (batches.empty() || batches.back().texture != texture || batches.back().grey != grey ||
        !(batches.back().clip == clip))
        batches.push_back({texture, clip, grey, static_cast<uint32_t>(indices.size()), 0});
    return batches.back();
}

void DrawList::Append(const DrawList& part, float alpha)
{
    const auto firstVertex = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), part.vertices.begin(), part.vertices.end());
    if (alpha != 1)
        for (size_t i = firstVertex; i < vertices.size(); ++i) vertices[i].colour.a *= alpha;
    for (const Batch& source : part.batches)
    {
        const Rectangle clip = clips.back().Meet(source.clip);
        if (clip.width <= 0 || clip.height <= 0) continue;
        BatchFor(source.texture, clip, source.grey).indexCount += source.indexCount;
        const size_t firstIndex = indices.size();
        indices.resize(firstIndex + source.indexCount);
        // The part counts from its own first vertex: behind 100 vertices its index 2 becomes 102.
        for (uint32_t i = 0; i < source.indexCount; ++i)
            indices[firstIndex + i] = part.indices[source.firstIndex + i] + firstVertex;
    }
}

void DrawList::PushClip(const Rectangle& area) { clips.push_back(clips.back().Meet(area)); }
void DrawList::PopClip() { clips.pop_back(); }
