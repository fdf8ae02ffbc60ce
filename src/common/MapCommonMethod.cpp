/*
 * Converts between world positions and diamond cells.
 */
#include "common/MapCommonMethod.h"

Vector2Int MapCommonMethod::WroldToCell(Vector2 world)
{
    const float x = world.x / width, y = world.y / height;
    // Floors because a plain cast would put -0.5 into cell 0 instead of -1.
    return {static_cast<int32_t>(std::floor(x + y)), static_cast<int32_t>(std::floor(y - x))};
}

Vector2 MapCommonMethod::CellToWrold(Vector2Int cell)
{
    // Cell (1, 0) has its centre at (0.4, 0.4).
    return {static_cast<float>(cell.x - cell.y) * width / 2, static_cast<float>(cell.x + cell.y + 1) * height / 2};
}
