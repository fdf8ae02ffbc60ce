/*
 * Turns directions into cell positions and sums up the tests of nine cells.
 */
#include "city/scene/TilesData.h"

#include "common/map/MapCommonMethod.h"

#include <algorithm>

Vector2 GetNeighbourPosiont(TileNeighbour direction, Vector2 world)
{
    constexpr Vector2 steps[] = {{0, 0},        {0, 1},       {0, -1},        {-1, 0},      {1, 0},
                                 {-0.5f, 0.5f}, {0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}}; // in cells
    // LeftTop is 6 and so takes steps[5], (-0.5, 0.5). A value below 1 wraps to a huge index and
    // is turned away like TopAngle and those after it.
    const size_t index = static_cast<size_t>(direction) - 1;
    if (index >= std::size(steps)) return {};
    return MapCommonMethod::WorldToOwnPos(world) +
           Vector2{steps[index].x * MapCommonMethod::width, steps[index].y * MapCommonMethod::height};
}

bool TilesData::IsAllMet() const { return std::ranges::all_of(sides, &Side::isMet); }
