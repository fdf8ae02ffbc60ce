#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <array>
#include <vector>

/// What game and server both reckon of a union's farm. It is cut into plots of 30 by 30 cells. Places are game vectors;
/// a plot is known by that of its middle.
namespace UnionLand
{
inline constexpr int32_t side = 30;
inline constexpr int32_t rows = 500, columns = 1000; // as in Scenes/UnionFarm.layout
inline constexpr int32_t unionItemType = 14;         // of the union's own buildings, in the table of buildings

/// Of the coins for a gift.
constexpr int32_t PercentWithAltar(int32_t level) { return 100 + 5 * level; }

/// Those of the union itself, on which only its leader builds.
inline constexpr std::array<Vector2Int, 4> UnionLangCellList{{{510, 990}, {480, 1020}, {450, 990}, {480, 960}}};

inline bool IsInUnionLang(Vector2Int plot) { return std::ranges::count(UnionLangCellList, plot) > 0; }

/// Whether the map has such a plot.
inline bool IsPlot(Vector2Int plot)
{
    const auto fits = [](int32_t at, int32_t cells) { return at > 0 && at % side == 0 && at + at % 60 < 2 * cells; };
    return fits(plot.x, rows) && fits(plot.y, columns) && plot.x % 60 == plot.y % 60;
}

/// The one that holds a cell, whether the map has it or not.
inline Vector2Int PlotOf(Vector2Int cell)
{
    const auto middle = [](int32_t along)
    {
        const int32_t from = along + side / 2;
        return from - (from % side + side) % side;
    };
    const int32_t i = middle((cell.y + cell.x) / 2), j = middle((cell.y - cell.x) / 2);
    return {i - j, i + j};
}

/// The cells that a building of that size covers.
inline std::vector<Vector2Int> Footprint(Vector2Int cell, int32_t sizeX, int32_t sizeY)
{
    std::vector<Vector2Int> cells;
    for (int32_t i = -sizeX / 2; i < sizeX - sizeX / 2; ++i)
        for (int32_t j = -sizeY / 2; j < sizeY - sizeY / 2; ++j) cells.push_back({cell.x + i - j, cell.y + i + j});
    return cells;
}
} // namespace UnionLand
