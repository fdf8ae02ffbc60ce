#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <vector>

/// Tells how many of certain cells lie in a block, however large that is.
class CellSums
{
public:
    explicit CellSums(const std::vector<Vector2Int>& cells)
    {
        if (cells.empty()) return;
        const auto [left, right] = std::ranges::minmax(cells, {}, &Vector2Int::x);
        const auto [low, high] = std::ranges::minmax(cells, {}, &Vector2Int::y);
        first = {left.x, low.y};
        size = {right.x - left.x + 1, high.y - low.y + 1};
        before.resize(static_cast<size_t>(size.x + 1) * static_cast<size_t>(size.y + 1));
        for (const Vector2Int cell : cells) ++before[At(cell.x - first.x + 1, cell.y - first.y + 1)];
        for (int32_t x = 1; x <= size.x; ++x)
            for (int32_t y = 1; y <= size.y; ++y)
                before[At(x, y)] += before[At(x - 1, y)] + before[At(x, y - 1)] - before[At(x - 1, y - 1)];
    }

    /// In the square that begins with that cell.
    int32_t Count(Vector2Int from, int32_t side) const
    {
        if (before.empty()) return 0;
        const auto clamped = [this](Vector2Int cell)
        { return Vector2Int{std::clamp(cell.x - first.x, 0, size.x), std::clamp(cell.y - first.y, 0, size.y)}; };
        const Vector2Int begin = clamped(from), end = clamped(from + Vector2Int{side, side});
        return before[At(end.x, end.y)] - before[At(begin.x, end.y)] - before[At(end.x, begin.y)] +
               before[At(begin.x, begin.y)];
    }

private:
    size_t At(int32_t x, int32_t y) const { return static_cast<size_t>(x * (size.y + 1) + y); }

    Vector2Int first, size;
    std::vector<int32_t> before; // how many there are with a smaller x and a smaller y
};
