#pragma once

#include "engine/Geometry.h"

#include <algorithm>
#include <cmath>

/// The square cells of tile maps. Cell (0, 0) is the north-west corner; x grows to the east, y to the south.
class MapManage
{
public:
    static constexpr float sizex = 0.6f, sizey = 0.6f; // of a cell, in world units

    /// The cell of a point. What lies west or north of the map falls in its first column or row.
    static Vector2 ToTilePosition(Vector2 point)
    {
        return {std::trunc(std::max(point.x, 0.0f) / sizex),
                std::trunc(std::abs((std::min(point.y, sizey) - sizey) / sizey))};
    }
    /// The middle of a cell.
    static Vector2 GetMapTilePosition(float x, float y) { return {sizex * x + sizex / 2, sizey / 2 - sizey * y}; }
    /// In steps, diagonal ones included.
    static int32_t DistanceUseCell(Vector2 a, Vector2 b)
    {
        return static_cast<int32_t>(std::max(std::abs(std::nearbyint(b.x - a.x)), std::abs(std::nearbyint(b.y - a.y))));
    }
    /// The same between two points of the world.
    static int32_t Distance(Vector2 own, Vector2 target)
    {
        return DistanceUseCell(ToTilePosition(own), ToTilePosition(target));
    }
};
