#include "engine/drawing/DrawList.h"

#include <algorithm>

namespace
{
/// Writes each member where it belongs: to put a batch together first and move it takes longer than all the rest.
void Begin(std::vector<DrawList::Batch>& batches, const TexturePtr& texture, const Rectangle& clip, Material material,
           uint32_t firstIndex, uint32_t indexCount)
{
    DrawList::Batch& batch = batches.emplace_back();
    batch.texture = texture;
    batch.clip = clip;
    batch.material = material;
    batch.firstIndex = firstIndex;
    batch.indexCount = indexCount;
}
} // namespace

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
    Quads(texture, corners, material);
}

void DrawList::Quads(const TexturePtr& texture, std::span<const Vertex> corners, Material material)
{
    Batch* batch = corners.empty() ? nullptr : BatchFor(texture, material);
    if (!batch) return;
    auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.data(), corners.data() + corners.size());
    const size_t done = indices.size(), added = corners.size() / 4 * 6;
    indices.resize(done + added, boost::container::default_init);
    for (uint32_t* index = indices.data() + done; index != indices.data() + indices.size(); index += 6, first += 4)
    {
        index[0] = index[3] = first;
        index[1] = first + 1;
        index[2] = index[4] = first + 2;
        index[5] = first + 3;
    }
    batch->indexCount += static_cast<uint32_t>(added);
}

void DrawList::Triangle(const TexturePtr& texture, const std::array<Vertex, 3>& corners, Material material)
{
    Batch* batch = BatchFor(texture, material);
    if (!batch) return;
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    indices.insert(indices.end(), {first, first + 1, first + 2});
    batch->indexCount += 3;
}

DrawList::Batch* DrawList::BatchFor(const TexturePtr& texture, Material material)
{
    const Rectangle& clip = clips.back();
    if (clip.width <= 0 || clip.height <= 0) return nullptr;
    if (batches.empty() || !batches.back().LooksLike(texture, clip, material) ||
        batches.back().firstIndex + batches.back().indexCount != indices.size())
        Begin(batches, texture, clip, material, static_cast<uint32_t>(indices.size()), 0);
    return &batches.back();
}

void DrawList::Append(const DrawList& part, float alpha)
{
    const auto firstVertex = static_cast<uint32_t>(vertices.size()), firstIndex = static_cast<uint32_t>(indices.size());
    vertices.insert(vertices.end(), part.vertices.begin(), part.vertices.end());
    if (alpha != 1)
        for (size_t i = firstVertex; i < vertices.size(); ++i)
            vertices[i].colour.a = ScreenColour::Byte(static_cast<float>(vertices[i].colour.a) / 255 * alpha);
    indices.resize(firstIndex + part.indices.size(), boost::container::default_init);
    std::transform(part.indices.data(), part.indices.data() + part.indices.size(), indices.data() + firstIndex,
                   [=](uint32_t i) { return i + firstVertex; });

    for (const Batch& batch : part.batches)
    {
        const Rectangle clip = clips.back().Meet(batch.clip);
        if (clip.width <= 0 || clip.height <= 0) continue;
        const uint32_t first = firstIndex + batch.firstIndex;
        if (!batches.empty() && batches.back().firstIndex + batches.back().indexCount == first &&
            batches.back().LooksLike(batch.texture, clip, batch.material))
            batches.back().indexCount += batch.indexCount;
        else
            Begin(batches, batch.texture, clip, batch.material, first, batch.indexCount);
    }
}

void DrawList::PushClip(const Rectangle& area) { clips.push_back(clips.back().Meet(area)); }
void DrawList::PopClip() { clips.pop_back(); }
