#pragma once

#include "engine/Geometry.h"

/// The city map's cells are diamonds, twice as wide as high. Cell (0, 0) has its lower corner in the world's origin;
/// the next in i lies to the upper right, the next in j to the upper left.
class MapCommonMethod
{
public:
    static inline float width = 0.8f, height = 0.4f; // of a cell, in world units

    static Vector2Int WroldToCell(Vector2 world);
    /// The cell's centre.
    static Vector2 CellToWrold(Vector2Int cell);
    /// The centre of the cell that holds the point.
    static Vector2 WorldToOwnPos(Vector2 world) { return CellToWrold(WroldToCell(world)); }
};
