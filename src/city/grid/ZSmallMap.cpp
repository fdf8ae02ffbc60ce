/*
 * Collects the objects with a map icon around a point, for the small map.
 */
#include "city/grid/ZSmallMap.h"

#include "city/grid/CityGrid.h"
#include "records/tables/Buildings.h"
#include "records/tables/World.h"

void ZSmallMap::GetSmallMapBuilding(const CityGrid& grid, int32_t numble, Vector2 centre)
{
    const auto hasIcon = [](const auto* row) { return row && !row->map_icon.empty(); };
    const auto reach = static_cast<float>(numble);
    // Cut to the map: centre 10 and reach 25 give 0 to 35.
    xmin = std::max(0, static_cast<int32_t>(centre.x - reach));
    xmax = std::min(2 * MapCommonMethod::row, static_cast<int32_t>(centre.x + reach));
    ymin = std::max(0, static_cast<int32_t>(centre.y - reach));
    ymax = std::min(2 * MapCommonMethod::column, static_cast<int32_t>(centre.y + reach));
    Items.clear();
    // Only pairs with an even sum are visited: for x 3 and ymin 4, y starts at 5. Items is keyed
    // by position, so an object found in several cells is listed once.
    for (int32_t x = xmin; x <= xmax; ++x)
        for (int32_t y = ymin + (x + ymin) % 2; y <= ymax; y += 2)
            for (const GridPointPtr& point : grid.FindOneCellData({static_cast<float>(x), static_cast<float>(y)}, true))
                if (hasIcon(BuildingRow(*point)) || hasIcon(LandscapeRow(*point)))
                    Items.try_emplace(point->world, point);
}
