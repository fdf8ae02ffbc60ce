#pragma once

#include "city/tiling/ShapeTable.h"

/// How the pieces of one kind (walls, channels, rivers …) join: all in which the kinds differ. AutoTiler does the rest.
struct TileFamily
{
    struct Shape
    {
        TileNeighbour piece;
        bool isNew = false; // on the union's farm it is built anew, where others are changed under their id
    };

    const ShapeTable<Shape>& shapes;
    /// The column that says which piece a row is.
    int buildingProperty::* piece;
    /// The rows that may stand for each piece, or none. `given` came with the request to re-tile, and may be empty.
    const TileIndexTable* (*variants)(const buildingProperty& row, const TileIndexTable& given);

    bool isExclusive = false; // shares its layer with other things, which are no neighbours to it
    bool hasGates = false;    // over a road it becomes a gate
    bool hasDepth = false;    // far from the banks its centre pieces are deep

    /// None for a row that never changes by its neighbours, and for plain roads: see WayData.
    static const TileFamily* Of(const buildingProperty& row);
};

/// Types of the building table.
namespace TileType
{
constexpr int32_t road = 2, grass = 4, wall = 5, building = 6, loess = 8, river = 9, hill = 10, bridge = 14, field = 15,
                  ferry = 18, channel = 20, tradingPost = 21, garden = 23, corridor = 32, stand = 37;
constexpr int32_t riceKind = 9, boundingWallKind = 21; // child types of fields and of gardens
} // namespace TileType
