#include "world/WorldManage.h"

#include "common/Values.h"
#include "world/WorldObjects.h"

#include <algorithm>
#include <cmath>

COMPONENT(WorldManage)

Vector2 WorldManage::GetMapTileToWorld(Vector2Int cell)
{
    return {static_cast<float>(cell.x) * (2 * mapx) + (cell.y & 1 ? mapx : 0),
            -(static_cast<float>(cell.y) * mapy + mapy)};
}

Vector2Int WorldManage::GetMapWorldToTile(Vector2 point)
{
    // Lines through the cells' centres cut the map into boxes. Each has a centre in two opposite corners.
    const int32_t column = std::max(0, static_cast<int32_t>(point.x / mapx));
    const int32_t line = std::min(0, static_cast<int32_t>(point.y / mapy));
    const float left = mapx * static_cast<float>(column), top = mapy * static_cast<float>(line), bottom = top - mapy;
    const bool rises = (column & 1) == (line & 1);
    const Vector2 a{left, rises ? bottom : top}, b{left + mapx, rises ? top : bottom};

    const bool isInB = ZCommonFunction::IsPointInPolygon(
        point, {{b.x, b.y + mapy}, {b.x + mapx, b.y}, {b.x, b.y - mapy}, {b.x - mapx, b.y}});
    const Vector2 centre = isInB ? b : a;
    return {static_cast<int32_t>(std::lround(centre.x / (2 * mapx) - 0.1f)),
            static_cast<int32_t>(std::lround(-centre.y / mapy)) - 1};
}

WorldCellData* WorldManage::GetCellData(int32_t x, int32_t y)
{
    return x >= 0 && x < columns && y >= 0 && y < rows ? &cells[{x, y}] : nullptr;
}

void WorldManage::End() { WorldObjects::RemoveMapCity(); }
