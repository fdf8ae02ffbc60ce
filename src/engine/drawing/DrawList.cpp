#include "engine/drawing/DrawList.h"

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
    clips.assign(1, {-1e9f, -1e9f, 2e9f, 2e9f});
}

void DrawList::Quad(const TexturePtr& texture, const std::array<Vertex, 4>& corners, Material material)
{
    Add(texture, corners.data(), 4, material);
}

void DrawList::Triangle(const TexturePtr& texture, const std::array<Vertex, 3>& corners, Material material)
{
    Add(texture, corners.data(), 3, material);
}

void DrawList::Add(const TexturePtr& texture, const Vertex* corners, uint32_t count, Material material)
{
    const Rectangle& clip = clips.back();
    if (clip.width <= 0 || clip.height <= 0) return;
    if (batches.empty() || !batches.back().LooksLike(texture, clip, material) ||
        batches.back().firstIndex + batches.back().indexCount != indices.size())
        batches.push_back({texture, clip, material, static_cast<uint32_t>(indices.size()), 0});

    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners, corners + count);
    for (uint32_t i = 2; i < count; ++i)
    {
        indices.insert(indices.end(), {first, first + i - 1, first + i});
        batches.back().indexCount += 3;
    }
}

void DrawList::Append(const DrawList& part, float alpha)
{
    const auto firstVertex = static_cast<uint32_t>(vertices.size()), firstIndex = static_cast<uint32_t>(indices.size());
    vertices.insert(vertices.end(), part.vertices.begin(), part.vertices.end());
    if (alpha != 1)
        for (size_t i = firstVertex; i < vertices.size(); ++i) vertices[i].colour.a *= alpha;
    indices.insert(indices.end(), part.indices.begin(), part.indices.end());
    for (size_t i = firstIndex; i < indices.size(); ++i) indices[i] += firstVertex;

    for (const Batch& batch : part.batches)
    {
        const Rectangle clip = clips.back().Meet(batch.clip);
        if (clip.width <= 0 || clip.height <= 0) continue;
        const uint32_t first = firstIndex + batch.firstIndex;
        if (!batches.empty() && batches.back().firstIndex + batches.back().indexCount == first &&
            batches.back().LooksLike(batch.texture, clip, batch.material))
            batches.back().indexCount += batch.indexCount;
        else
            batches.push_back({batch.texture, clip, batch.material, first, batch.indexCount});
    }
}

void DrawList::PushClip(const Rectangle& area) { clips.push_back(clips.back().Meet(area)); }
void DrawList::PopClip() { clips.pop_back(); }
