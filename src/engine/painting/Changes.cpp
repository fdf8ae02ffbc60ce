/*
 * Finds which parts of a picture must be painted again, without painting it. Find lays squares of
 * `side` pixels over the picture and stirs each shape into a number for every square it touches.
 * Those numbers are compared with the ones of the call before, and Add joins differing squares
 * into larger areas. The result is the member `areas`, so it holds only until the next call.
 */
#include "engine/painting/Changes.h"

#include "engine/painting/Shapes.h"

#include <bit>
#include <cstring>

namespace
{
constexpr int32_t side = 32; // of a square, in pixels

uint64_t Stirred(uint64_t sum, uint64_t next)
{
    // Each step can be undone, so sums that differ stay different when the same `next` is stirred
    // in. The order of the values counts, too.
    sum = (std::rotl(sum, 23) ^ next) * 0x9E3779B97F4A7C15;
    return sum ^ sum >> 32;
}

template <class Value>
uint64_t Stirred(uint64_t sum, const Value& value)
{
    static_assert(sizeof(Value) % 4 == 0 && std::is_trivially_copyable_v<Value>);
    // A value of 12 bytes fills three of four parts, and the last stays 0. The type must have no
    // padding, whose stray bytes could make equal values differ.
    std::array<uint32_t, (sizeof(Value) + 7) / 8 * 2> parts{};
    std::memcpy(parts.data(), &value, sizeof value);
    for (size_t i = 0; i < parts.size(); i += 2) sum = Stirred(sum, parts[i] | uint64_t{parts[i + 1]} << 32);
    return sum;
}

/// What the shapes of a batch have in common, but for the clip.
uint64_t SumOf(const DrawList& list, const DrawList::Batch& batch)
{
    const uint64_t material = static_cast<uint32_t>(batch.material);
    if (!batch.texture) return Stirred(1, material);
    // A texture counts by its address and `version`, not by its pixels, so a change in them shows
    // only together with a new version.
    const auto halvings = static_cast<uint64_t>(LookOf(list, batch).halvings);
    return Stirred(Stirred(reinterpret_cast<uintptr_t>(batch.texture.get()), uint64_t{batch.texture->version}),
                   material | halvings << 32);
}
} // namespace

const std::vector<PixelArea>& Changes::Find(const DrawList& list, Vector2Int newSize)
{
    const int32_t columns = (newSize.x + side - 1) / side, rows = (newSize.y + side - 1) / side;
    // After a change of size the two differ in length, but then Find returns before it compares
    // them.
    std::swap(squares, before);
    squares.assign(static_cast<size_t>(columns) * rows, 0);
    std::vector<TexturePtr> textures;
    textures.reserve(list.Batches().size());
    for (const DrawList::Batch& batch : list.Batches())
    {
        textures.push_back(batch.texture);
        const uint64_t common = SumOf(list, batch);
        EachShape(list, batch, newSize,
                  [&](std::span<const DrawList::Vertex> corners, const PixelArea& around)
                  {
                      uint64_t sum = Stirred(common, around); // which the clip may have cut
                      for (const DrawList::Vertex& corner : corners) sum = Stirred(sum, corner);
                      // `bottom` and `right` lie just outside: an area from 30 to 64 touches
                      // squares 0 and 1, not 2.
                      for (int32_t row = around.top / side; row <= (around.bottom - 1) / side; ++row)
                          for (int32_t column = around.left / side; column <= (around.right - 1) / side; ++column)
                          {
                              uint64_t& square = squares[static_cast<size_t>(row) * columns + column];
                              square = Stirred(square, sum);
                          }
                  });
    }
    shown = std::move(textures);

    areas.clear();
    if (newSize != size)
    {
        size = newSize;
        areas.push_back({0, 0, size.x, size.y});
        return areas;
    }
    for (int32_t row = 0; row < rows; ++row)
        for (int32_t column = 0; column < columns; ++column)
        {
            const auto differs = [&]
            {
                const size_t square = static_cast<size_t>(row) * columns + column;
                return column < columns && squares[square] != before[square];
            };
            const int32_t start = column;
            while (differs()) ++column;
            // `column` now stands on an unchanged square or at the row's end, so the outer step
            // over it loses nothing.
            if (column > start) Add(PixelArea{start, row, column, row + 1});
        }
    return areas;
}

void Changes::Add(const PixelArea& run)
{
    const PixelArea area =
        PixelArea{run.left * side, run.top * side, run.right * side, run.bottom * side}.Meet({0, 0, size.x, size.y});
    // Rows come from the top down, so a run right below an area of the same width makes it taller:
    // two squares on each of three rows become one area of 64 by 96.
    const auto above =
        std::ranges::find_if(areas, [&](const PixelArea& o)
                             { return o.bottom == area.top && o.left == area.left && o.right == area.right; });
    above != areas.end() ? void(above->bottom = area.bottom) : areas.push_back(area);
}
