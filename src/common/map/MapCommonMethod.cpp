/*
 * Converts between world points, cells and game vectors, and handles blocks of cells and
 * directions. World and cell convert into each other by the cell's size alone, but game vectors
 * count from the map's corner, so InitMapBound must run before they are used. NeedCells and
 * IsInCellList share one rule for where a block lies and must change together.
 */
#include "common/map/MapCommonMethod.h"

#include "common/map/IsometricUtil.h"

#include <algorithm>

void MapCommonMethod::InitMapBound(int32_t rows, int32_t columns)
{
    row = rows;
    column = columns;
    // Rows count along x: 10 rows and 20 columns reach from -4 to 4 both ways.
    maxX = width * static_cast<float>(rows) * 0.5f;
    maxY = height * static_cast<float>(columns) * 0.5f;
    minX = -maxX;
    minY = -maxY;
}

Vector2Int MapCommonMethod::WroldToCell(Vector2 world)
{
    constexpr float farthest = 1e9f; // a server may name any place
    const float x = world.x / width, y = world.y / height;
    // Casting a float outside the range of int32_t is undefined, hence the limits. The order of
    // the arguments matters: with -farthest first, std::max turns NaN into -farthest.
    const auto cell = [&](float place)
    { return static_cast<int32_t>(std::floor(std::min(std::max(-farthest, place), farthest))); };
    return {cell(x + y), cell(y - x)};
}

Vector2 MapCommonMethod::CellToWrold(Vector2Int cell)
{
    // Cell (1, 0) has its centre at (0.4, 0.4), which WroldToCell turns back into (1, 0).
    return {static_cast<float>(cell.x - cell.y) * width / 2, static_cast<float>(cell.x + cell.y + 1) * height / 2};
}

Vector2 MapCommonMethod::ScreenToOwnPos(Vector2 pixel) { return WorldToOwnPos(IsometricUtil::ScreenToWorld(pixel)); }

Vector2 MapCommonMethod::GameVectorToWrold(Vector2 game)
{
    return {minX + game.x * (width * 0.5f), game.y * (height * 0.5f) + (minY + height * 0.5f)};
}

Vector2 MapCommonMethod::WorldToGamePosition(Vector2 world)
{
    // Undoes GameVectorToWrold. On a map of 10 by 20, the centre of cell (0, 0) at (0, 0.2)
    // becomes (10, 20).
    return {std::nearbyint((world.x - minX) / (width * 0.5f)),
            std::nearbyint((world.y - (minY + height * 0.5f)) / (height * 0.5f))};
}

std::vector<Vector2Int> MapCommonMethod::NeedCells(int32_t x, int32_t y, Vector2Int cell)
{
    std::vector<Vector2Int> cells;
    // A negative size counts as 0; cast as it is, it would become a huge number.
    cells.reserve(static_cast<size_t>(std::max(x, 0)) * static_cast<size_t>(std::max(y, 0)));
    for (int32_t a = 0; a < x; ++a)
        for (int32_t b = 0; b < y; ++b) cells.push_back({cell.x - x / 2 + a, cell.y - y / 2 + b});
    return cells;
}

std::vector<Vector2> MapCommonMethod::NeedCellList(int32_t x, int32_t y, Vector2Int cell)
{
    const std::vector<Vector2Int> cells = NeedCells(x, y, cell);
    std::vector<Vector2> centres(cells.size());
    std::ranges::transform(cells, centres.begin(), CellToWrold);
    return centres;
}

std::vector<Vector2> MapCommonMethod::GetCells(int32_t x, int32_t y, Vector2 world)
{
    return NeedCellList(x, y, WroldToCell(world));
}

bool MapCommonMethod::IsInCellList(int32_t x, int32_t y, Vector2Int cell, Vector2Int needcell)
{
    const Vector2Int inside = needcell - cell + Vector2Int{x / 2, y / 2};
    return inside.x >= 0 && inside.x < x && inside.y >= 0 && inside.y < y;
}

int32_t MapCommonMethod::GetOrientation(float angle)
{
    // Written as a negation so that NaN gives 0 as well.
    if (!(angle > 22.5f && angle <= 337.5f)) return 0;
    // The angle runs against the clock, orientations with it: 90 gives 8 - 2 = 6, which is left.
    return 8 - static_cast<int32_t>(std::ceil((angle - 22.5f) / 45));
}

float MapCommonMethod::GetTwoPointAngle(Vector2 endPos, Vector2 startPos)
{
    // The result before the correction lies between -360 and 0. An end to the right of the start
    // gives -90, so 270.
    const float angle = std::atan2(startPos.x - endPos.x, startPos.y - endPos.y) * -57.295776f - 180;
    return angle < 0 ? angle + 360 : angle;
}
