#pragma once

#include "city/tiling/ShapeTable.h"

/// How the pieces of one kind (walls, channels, rivers …) join: all in which the kinds differ. AutoTiler does the rest.
///
/// A new kind has its patterns and its family in TileFamily.cpp, and the places of its rows in TileManager.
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
