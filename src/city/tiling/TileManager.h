#pragma once

#include "city/scene/TilesData.h"
#include "framework/managers/ZManagerTemplate.h"

#include <array>

/// The rows that may stand for each piece, by their places among the rows of their type, from 1. The building table
/// must agree: a row in the list of a piece is that piece.
class TileManager final : public ZManagerTemplate<TileManager>
{
public:
    TileManager();

    TileIndexTable WallTileIndexs, RiversIndexs, RiceTileIndexs, RacelineIndexs, HillIndexs, LoesslandIndexs;
    std::array<TileIndexTable, 4> BoundingWallIndexs; ///< by style
    /// Empty while the better roads take their rows from the road network, as the plain ones do.
    TileIndexTable MiddleRankWayTileIndexs, HighGradeWayTileIndexs;
};
