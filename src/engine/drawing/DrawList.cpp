/*
 * Gathers a frame's triangles in one array of vertices and one of indices, divided into batches.
 * Quads and Triangle get a batch from BatchFor and pass their corners through Add, which turns y
 * over and gives colours their look. The last batch grows for as long as texture, clip and
 * material stay the same. Append joins a part that was built in another list. Reset or ResetPart
 * must come first, as it sets the height and the clip that the other methods work with.
 */
#include "engine/drawing/DrawList.h"

#include <algorithm>
#include <utility>

namespace
{
/// Writes each member where it belongs: to put a batch together first and move it takes longer than all the rest.
void Begin(std::vector<DrawList::Batch>& batches, const TexturePtr& texture, const Rectangle& clip, Material material,
           uint32_t firstVertex, uint32_t firstIndex)
{
    DrawList::Batch& batch = batches.emplace_back();
    batch.texture = texture;
    batch.clip = clip;
    batch.material = material;
    batch.firstVertex = firstVertex;
    batch.firstIndex = firstIndex;
}

/// From 0 to 1, also of what is no number.
float Share(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }

/// Textures get their look when they are copied.
ScreenColour Looking(ScreenColour colour, Material material, bool isPlain)
{
    const bool isGrey = material == Material::Grey;
    if (!isGrey && (material != Material::Highlight || !isPlain)) return colour;
    const Colour own = colour;
    // Highlight goes a quarter of the way to white: 0.2 becomes 0.4.
    return isGrey ? own.Grey() : Colour{(1 + 3 * own.r) / 4, (1 + 3 * own.g) / 4, (1 + 3 * own.b) / 4, own.a};
}
} // namespace

void DrawList::Reset(Vector2 screen)
{
    ResetPart();
    height = screen.y;
    clips.assign(1, {0, 0, screen.x, screen.y});
}

void DrawList::ResetPart()
{
    vertices.clear();
    indices.clear();
    batches.clear();
    // Add then stores a plain -y, and Append can move the part to any height.
    height = 0;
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
    uint32_t first = Add(*batch, corners);
    // Eight corners make 8 / 4 * 6 = 12 indices. Corners left over from a multiple of four would
    // be stored but not drawn.
    const size_t done = indices.size(), added = corners.size() / 4 * 6;
    indices.resize(done + added, boost::container::default_init);
    // Two triangles share the diagonal between the first and third corner: for first = 4 the
    // indices are 4, 5, 6, 4, 6, 7.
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
    const uint32_t first = Add(*batch, corners);
    indices.insert(indices.end(), {first, first + 1, first + 2});
    batch->indexCount += 3;
}

uint32_t DrawList::Add(Batch& batch, std::span<const Vertex> corners)
{
    const size_t done = vertices.size();
    // The array may move here, so `corners` must not point into this list's own vertices, and
    // `next` is taken only afterwards.
    vertices.resize(done + corners.size(), boost::container::default_init);
    Vertex* next = vertices.data() + done;
    for (const Vertex& corner : corners)
    {
        next->position.x = corner.position.x;
        next->position.y = height - corner.position.y;
        next->colour = Looking(corner.colour, batch.material, !batch.texture);
        next->u = Share(corner.u);
        next->v = Share(corner.v);
        ++next;
    }
    // The count before these corners is the first one's number within the batch, which the callers
    // build their indices on.
    return std::exchange(batch.vertexCount, batch.vertexCount + static_cast<uint32_t>(corners.size()));
}

DrawList::Batch* DrawList::BatchFor(const TexturePtr& texture, Material material)
{
    const Rectangle& clip = clips.back();
    if (clip.width <= 0 || clip.height <= 0) return nullptr;
    // A batch covers one unbroken run of indices. When Append has left out a clipped batch, its
    // indices still lie at the end, so the last batch cannot grow past them even if it looks
    // alike.
    if (batches.empty() || !batches.back().LooksLike(texture, clip, material) ||
        batches.back().firstIndex + batches.back().indexCount != indices.size())
        Begin(batches, texture, clip, material, static_cast<uint32_t>(vertices.size()),
              static_cast<uint32_t>(indices.size()));
    return &batches.back();
}

void DrawList::Append(const DrawList& part, float alpha)
{
    const auto firstVertex = static_cast<uint32_t>(vertices.size()), firstIndex = static_cast<uint32_t>(indices.size());
    // Copies everything at once, also what the clip will leave out, so that the batches' places in
    // the part need only an offset. The part must be another list.
    vertices.insert(vertices.end(), part.vertices.begin(), part.vertices.end());
    // A corner at y = 30 is kept as -30 in a part; in a frame 600 high it becomes 570, just what
    // Add would have stored.
    const float down = height - part.height;
    for (Vertex* vertex = vertices.data() + firstVertex; vertex != vertices.data() + vertices.size(); ++vertex)
        vertex->position.y += down;
    if (alpha != 1)
        for (size_t i = firstVertex; i < vertices.size(); ++i)
            vertices[i].colour.a = ScreenColour::Byte(static_cast<float>(vertices[i].colour.a) / 255 * alpha);
    indices.insert(indices.end(), part.indices.begin(), part.indices.end());

    for (const Batch& batch : part.batches)
    {
        const Rectangle clip = clips.back().Meet(batch.clip);
        if (clip.width <= 0 || clip.height <= 0) continue;
        const uint32_t first = firstIndex + batch.firstIndex;
        if (batches.empty() || batches.back().firstIndex + batches.back().indexCount != first ||
            !batches.back().LooksLike(batch.texture, clip, batch.material))
            Begin(batches, batch.texture, clip, batch.material, firstVertex + batch.firstVertex, first);
        Batch& whole = batches.back();
        // A batch that joins an earlier one has indices that count from its own first vertex. They
        // move past the vertices already there: behind 4 of them, index 0 becomes 4. A batch just
        // begun has none yet and needs no change.
        if (whole.vertexCount > 0)
            for (uint32_t* index = indices.data() + first; index != indices.data() + first + batch.indexCount; ++index)
                *index += whole.vertexCount;
        whole.vertexCount += batch.vertexCount;
        whole.indexCount += batch.indexCount;
    }
}

// Meeting the current clip keeps an inner area from reaching outside the outer one.
void DrawList::PushClip(const Rectangle& area) { clips.push_back(clips.back().Meet(area)); }
// Only after a matching push: the lowest clip has to stay, as BatchFor reads the last one for each
// shape.
void DrawList::PopClip() { clips.pop_back(); }
