#pragma once

#include "city/tiling/Cells.h"

#include <bitset>
#include <string>

/// Which of a cell's neighbours are alike, written as in a pattern: LeftTop, RigthTop, LeftDown, RigthDown, which share
/// an edge with it, then Top, Down, Left, Rigth.
using Neighbours = std::bitset<8>;

/// `isAlike` is asked with game vectors.
template <class IsAlike>
Neighbours NeighboursOf(Vector2 game, IsAlike isAlike)
{
    Neighbours alike;
    for (size_t i = 0; i < 8; ++i) alike[7 - (i + 4) % 8] = isAlike(Cells::Next(game, EightNeighbours[i]));
    return alike;
}

/// What a piece becomes among which neighbours. A pattern is "edges/corners" in the order of Neighbours, with 1 for a
/// neighbour that is alike, 0 for none and a dot for either: "1001/...." lies on a line from upper left to lower right.
template <class T>
class ShapeTable
{
public:
    struct Line
    {
        T shape;
        std::string_view patterns; // with a blank between them
    };

    ShapeTable(std::initializer_list<Line> all) : lines(all)
    {
        constexpr size_t kLength = 9;
        for (const Line& line : lines)
            for (size_t at = 0; at < line.patterns.size(); at += kLength + 1)
            {
                size_t asked = 0, wanted = 0;
                for (const char sign : line.patterns.substr(at, kLength))
                    if (sign != '/')
                    {
                        asked = 2 * asked + (sign != '.');
                        wanted = 2 * wanted + (sign == '1');
                    }
                for (size_t around = 0; around < shapes.size(); ++around)
                    if ((around & asked) == wanted) shapes[around] = &line.shape;
            }
    }
    ShapeTable(const ShapeTable&) = delete;

    /// None: the piece stays as it is.
    const T* Find(Neighbours around) const { return shapes[around.to_ulong()]; }

private:
    const std::vector<Line> lines;
    std::array<const T*, 256> shapes{};
};
