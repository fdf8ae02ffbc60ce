/*
 * Groups landscape rows by type, as pointers into ProList, and looks up a city region by its
 * colour.
 */
#include "config/tables/WorldTables.h"

#include "config/TableList.h"

#include <cstdlib>

ASSET_TABLE(landscapeAsset)
ASSET_TABLE(city_mapAsset)
CSV_TABLE(City_MapsAsset)
CSV_TABLE(City_TradeAsset)
ASSET_TABLE(pathAsset)
ASSET_TABLE(resourceAsset)

void landscapeAsset::InitData()
{
    constexpr int kFirstBuilt = 101000;
    for (const landscapeProperty& row : ProList)
    {
        (row.ID32() < kFirstBuilt ? mDict : mBuildDict)[row.type].push_back(&row);
        // A row with an entity_sort is listed here besides its group.
        if (row.entity_sort != 0) scenePrefabs.push_back(&row);
    }
}

const City_MapsProperty* City_MapsAsset::GetMapPro(Colour colour) const
{
    const auto isNear = [](float a, float b) { // pictures lose some steps of 255 when they are compressed
        // Both sides are cut to whole steps and may then differ by 6: 0.5 becomes 127 and matches
        // 121 to 133.
        return std::abs(static_cast<int>(a * 255) - static_cast<int>(b * 255)) <= 6;
    };
    return First([&](const auto& row)
                 { return isNear(row.r, colour.r) && isNear(row.g, colour.g) && isNear(row.b, colour.b); });
}
