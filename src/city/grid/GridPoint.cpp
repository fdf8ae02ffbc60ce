/*
 * Finds the table row behind an object, and from it the size and layer that the grid works with.
 * The sign of the id chooses the table: above 0 the building table, otherwise the landscape table.
 */
#include "city/grid/GridPoint.h"

#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"

TileUseState GetTileUseState(int32_t type, int32_t child_type)
{
    using enum TileUseState;
    switch (type)
    {
    case BuildingType::Building:
    case BuildingType::TradingPost:
    case BuildingType::Garden:
    case BuildingType::Wonder:
    case BuildingType::UnionHall:
        return Build;
    case BuildingType::Land:
        return Land;
    case BuildingType::Corridor:
        return Way;
    case BuildingType::Wild:
        return child_type == WildKind::IronOre     ? Iron
               : child_type == WildKind::CopperOre ? GoldOre
               : child_type == WildKind::Game      ? Animal
                                                   : None;
    default: // the other layers have their type's number
        // Only reached by types that no case above takes: there 14 becomes Bridge, while 0, 17, 27
        // and 35 become None.
        return type < 1 || type > 34 || type == 17 || (type >= 26 && type <= 29) ? None
                                                                                 : static_cast<TileUseState>(type);
    }
}

const buildingProperty* BuildingRow(const GridPoint& point)
{
    return point.id > 0 ? buildingAsset::Instance().Find(point.buidlId) : nullptr;
}

const landscapeProperty* LandscapeRow(const GridPoint& point)
{
    return point.id > 0 ? nullptr : landscapeAsset::Instance().Find(point.buidlId);
}

std::optional<GridKind> GridKind::Of(const GridPoint& point)
{
    // A built object has its row's size as it stands; `rotate` isn't looked at.
    if (const auto* row = BuildingRow(point)) return GridKind{row->type, row->child_type, row->size_x, row->size_y};
    const auto* row = LandscapeRow(point);
    if (!row) return std::nullopt;
    GridKind kind{row->type, row->child_type, row->size_x, row->size_y};
    // Landscape rows are meant for a turned object: with `rotate` 0 a row of 2 by 3 covers 3 by 2
    // cells.
    if (point.rotate < 1) std::swap(kind.size_x, kind.size_y);
    return kind;
}
