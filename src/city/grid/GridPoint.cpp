#include "city/grid/GridPoint.h"

#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"

TileUseState GetTileUseState(int32_t type, int32_t child_type)
{
    using enum TileUseState;
    if (type < 1 || type > 36 || type == 17 || (type >= 26 && type <= 29)) return None;
    if (type == 6 || type == 21 || type == 23 || type == 25 || type == 36) return Build;
    if (type == 7) return Land;
    if (type == 32) return Way;
    if (type == 35) return child_type == 5 ? Iron : child_type == 6 ? GoldOre : child_type == 7 ? Animal : None;
    return static_cast<TileUseState>(type);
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
    if (const auto* row = BuildingRow(point)) return GridKind{row->type, row->child_type, row->size_x, row->size_y};
    const auto* row = LandscapeRow(point);
    if (!row) return std::nullopt;
    GridKind kind{row->type, row->child_type, row->size_x, row->size_y};
    if (point.rotate < 1) std::swap(kind.size_x, kind.size_y);
    return kind;
}
