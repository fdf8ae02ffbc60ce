#pragma once

#include "city/grid/GridPoint.h"

#include <array>
#include <map>

/// The first nine are cells around one; all of them name a shape of a piece that joins its neighbours.
enum class TileNeighbour : int32_t
{
    Centre = 1,
    Top, // these four touch it at a corner
    Down,
    Left,
    Rigth,
    LeftTop, // these four share an edge with it
    RigthTop,
    LeftDown,
    RigthDown,
    TopAngle,
    DownAngle,
    LeftAngle,
    RigthAngle,
    Tilted1,
    Tilted2,
    // clang-format off
    Numble0 = 20, Numble1, Numble2, Numble3, Numble4, Numble5, Numble6, Numble7,
    Numble8, Numble9, Numble10, Numble11, Numble12, Numble13, Numble14, Numble15,
    // clang-format on
};

inline constexpr std::array EightNeighbours{TileNeighbour::Top,      TileNeighbour::Down,     TileNeighbour::Left,
                                            TileNeighbour::Rigth,    TileNeighbour::LeftTop,  TileNeighbour::RigthTop,
                                            TileNeighbour::LeftDown, TileNeighbour::RigthDown};

/// The centre of the cell in that direction from the one that holds `world`; (0, 0) for what is no direction.
Vector2 GetNeighbourPosiont(TileNeighbour direction, Vector2 world);

/// For each shape the rows that have it, counted from 1 among those of the piece's type. Any of them will do.
using TileIndexTable = std::map<TileNeighbour, std::vector<int32_t>>;

/// What was last found in a cell and the eight around it.
class TilesData
{
public:
    struct Side
    {
        bool isMet = false; // the owner's test has passed
        GridPointPtr point;
    };

    Side& operator[](TileNeighbour direction) { return sides.at(static_cast<size_t>(direction) - 1); }
    bool IsAllMet() const;

private:
    std::array<Side, 9> sides;
};
