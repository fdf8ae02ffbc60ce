#pragma once

#include "city/grid/GridPoint.h"

class CityGrid;

/// What the small map shows of the city.
struct ZSmallMap
{
    int32_t xmin = 0, xmax = 0, ymin = 0, ymax = 0; // game vectors
    OrderedMap<Vector2, GridPointPtr> Items;        // by their place in the world

    /// Takes what has an icon within `numble` of that game vector.
    void GetSmallMapBuilding(const CityGrid& grid, int32_t numble, Vector2 centre);
};
