#pragma once

#include "city/grid/GridPoint.h"

#include <array>
#include <unordered_map>

/// Which layers hold a cell, as bits. Most questions are about many cells, so neighbours lie together.
class CellLayers
{
public:
    static constexpr uint64_t Bit(TileUseState layer) { return uint64_t{1} << static_cast<int32_t>(layer); }

    uint64_t Of(Vector2 game) const
    {
        const auto [square, place] = Find(game);
        const auto found = squares.find(square);
        return found == squares.end() ? 0 : found->second[place];
    }
    uint64_t& At(Vector2 game)
    {
        const auto [square, place] = Find(game);
        return squares[square][place];
    }

private:
    /// The square that it lies in, and its place there.
    static std::pair<int64_t, size_t> Find(Vector2 game)
    {
        const auto x = static_cast<int64_t>(game.x), y = static_cast<int64_t>(game.y);
        return {(x >> 5 << 32) + (y >> 5), static_cast<size_t>((x & 31) * 32 + (y & 31))};
    }

    std::unordered_map<int64_t, std::array<uint64_t, 32 * 32>> squares;
};
