#include "engine/DrawList.h"

void DrawList::Reset(Vector2 screen)
{
    vertices.clear();
    indices.clear();
    batches.clear();
    clips.assign(1, {0, 0, screen.x, screen.y});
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
    if (batches.empty() || batches.back().texture != texture || batches.back().grey != grey ||
        !(batches.back().clip == clip))
        batches.push_back({texture, clip, grey, static_cast<uint32_t>(indices.size()), 0});

    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners, corners + count);
    for (uint32_t i = 2; i < count; ++i)
    {
        indices.insert(indices.end(), {first, first + i - 1, first + i});
        batches.back().indexCount += 3;
    }
}

void DrawList::PushClip(const Rectangle& area) { clips.push_back(clips.back().Meet(area)); }
void DrawList::PopClip() { clips.pop_back(); }
