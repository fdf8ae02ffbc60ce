/*
 * Fills the lists that tell which rows can stand for each piece, once, when the manager is
 * constructed. Most tables go through From, which hands out piece numbers in sequence, so a list's
 * position decides its piece, and adding or dropping one shifts those after it. The families and
 * the land brushes read these tables.
 */
#include "city/tiling/TileManager.h"

namespace
{
/// The lists of the piece `first`, of the next one, and so on.
TileIndexTable From(TileNeighbour first, const std::vector<std::vector<int32_t>>& lists)
{
    TileIndexTable made;
    // Counted as an integer because a scoped enum has no ++. An empty list uses up a number too:
    // the {} in HillIndexs keeps {16} on DownAngle.
    auto piece = static_cast<int32_t>(first);
    for (const std::vector<int32_t>& list : lists) made[static_cast<TileNeighbour>(piece++)] = list;
    return made;
}
} // namespace

TileManager::TileManager()
{
    using enum TileNeighbour;
    // clang-format off
    // Centre; Top, Down, Left, Rigth; LeftTop, RigthTop, LeftDown, RigthDown; the four angles; the two tilted ones
    WallTileIndexs = From(Centre, {{34},
                                   {26}, {28}, {29}, {27},
                                   {31}, {32}, {30}, {33},
                                   {35}, {37}, {38}, {36},
                                   {39, 40}, {41, 42}});
    // Has to follow the assignment above, which replaces the whole table.
    WallTileIndexs[TileNeighbour{0}] = {25}; // it stands alone
    RiversIndexs = From(Centre, {{45, 46, 47},
                                 {8, 34, 35, 36}, {10, 41, 42, 43, 44}, {7, 30, 31, 32, 33}, {9, 37, 38, 39, 40},
                                 {4, 19, 20, 21, 22}, {5, 23, 24, 25}, {3, 15, 16, 17, 18}, {6, 26, 27, 28, 29},
                                 {12}, {14}, {11}, {13}});
    HillIndexs = From(Centre, {{53, 54, 55, 56, 57, 58, 59, 60, 61, 62},
                               {30}, {15, 17}, {22, 23}, {18, 20},
                               {6, 29}, {28, 26}, {8, 9, 10, 11}, {2, 3, 4, 5, 7},
                               {}, {16}});
    LoesslandIndexs = From(Centre, {{2, 13, 14, 15, 16},
                                    {10}, {12}, {9}, {11},
                                    {3}, {5}, {17}, {7},
                                    {4}, {8}, {18}, {6}});
    RiceTileIndexs = From(Numble0, {{18}, {64, 65}, {27}, {28}, {29}, {30}, {31}, {32}, {60}, {61}, {62}, {63}});
    // Each style takes a block of 16 places, so b runs 32, 48, 64, 80.
    for (int32_t b = 32; TileIndexTable& style : BoundingWallIndexs)
    {
        // The places do not rise with the pieces: in the second style, where b is 48, Numble3 is
        // 55 but Numble4 is 52. The last two lists belong to pieces that kBoundingWall never
        // yields.
        style = From(Numble0, {{18}, {b, b + 1}, {b + 2, b + 3}, {b + 7}, {b + 4}, {b + 5}, {b + 6},
                               {b + 9}, {b + 10}, {b + 11}, {b + 8}, {b + 12}, {b + 13}, {b + 14}});
        b += 16;
    }
    // clang-format on
    for (int32_t piece = 2; piece <= 17; ++piece) RacelineIndexs[static_cast<TileNeighbour>(piece)] = {piece};
}
