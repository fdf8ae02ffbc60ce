#include "city/grid/CityGrid.h"

#include "config/tables/BuildingTables.h"

#include <algorithm>

namespace
{
Vector2 Game(Vector2 at, bool isGame) { return isGame ? at : MapCommonMethod::WroldToGameVector(at); }

GridPointPtr At(const CityGrid::Layer& layer, Vector2 game)
{
    const auto found = layer.find(game);
    return found == layer.end() ? nullptr : found->second;
}

bool IsAmong(TileUseState state, std::initializer_list<TileUseState> states)
{
    return std::ranges::find(states, state) != states.end();
}

/// Whether there is nothing, or one thing of a type that troops pass.
bool IsPassed(const CityGrid::Points& points, std::initializer_list<TileUseState> passed)
{
    const auto isPassed = [&](const GridPointPtr& point)
    {
        const auto kind = GridKind::Of(*point);
        return kind && IsAmong(GetTileUseState(kind->type), passed);
    };
    return points.empty() || std::ranges::any_of(points, isPassed);
}

/// A row lists the types that keep it off a cell, with 0 for bare ground.
bool IsBlocked(const CityGrid& grid, const buildingProperty& row, Vector2 cell)
{
    const auto blocks = [&](int type)
    {
        if (type == 0) return grid.IsNullSoil(cell) || !MapCommonMethod::IsInMap(cell);
        const TileUseState layer = GetTileUseState(type);
        return grid.GetUseGridDitc().contains(layer) &&
               (!MapCommonMethod::IsInMap(cell) || grid.GetUseGridPoint(layer, cell));
    };
    return std::ranges::any_of(row.is_meet_puton, blocks);
}
} // namespace

void CityGrid::AddGridData(const GridPointPtr& point)
{
    const auto kind = point ? GridKind::Of(*point) : std::nullopt;
    if (!kind) return;
    for (const Vector2 cell : NeedCellList(kind->size_x, kind->size_y, point->world))
    {
        const Vector2 game = MapCommonMethod::WorldToGamePosition(cell);
        UseGridDitc[kind->Layer()].try_emplace(game, point);
        if (point->id > 0) CellChanged(game);
    }
}

void CityGrid::DelectGridData(const GridPoint& point)
{
    const auto kind = GridKind::Of(point);
    if (point.id < 1 || !kind || !UseGridDitc.contains(kind->Layer())) return;
    for (const Vector2 cell : NeedCellList(kind->size_x, kind->size_y, point.world))
    {
        const Vector2 game = MapCommonMethod::WorldToGamePosition(cell);
        UseGridDitc.at(kind->Layer()).erase(game);
        CellChanged(game);
    }
}

CityGrid::Positions CityGrid::NeedCellList(const GridPoint& point)
{
    const auto kind = GridKind::Of(point);
    return kind ? NeedCellList(kind->size_x, kind->size_y, point.world) : Positions();
}

CityGrid::Positions CityGrid::Footprint(int32_t buildId, Vector2 world)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row ? NeedCellList(row->size_x, row->size_y, world) : Positions();
}

CityGrid::Points CityGrid::FindOneCellData(Vector2 at, bool isGame) const
{
    const Vector2 game = Game(at, isGame);
    Points points;
    for (const auto& [state, layer] : UseGridDitc)
        if (GridPointPtr point = At(layer, game)) points.push_back(std::move(point));
    return points;
}

GridPointPtr CityGrid::FindCellData(Vector2 at, bool isGame) const
{
    const Vector2 game = Game(at, isGame);
    for (const auto& [state, layer] : UseGridDitc)
        if (GridPointPtr point = At(layer, game)) return point;
    return nullptr;
}

GridPointPtr CityGrid::GetUseGridPoint(TileUseState state, Vector2 at, bool isGame) const
{
    const auto layer = UseGridDitc.find(state);
    return layer == UseGridDitc.end() ? nullptr : At(layer->second, Game(at, isGame));
}

GridPointPtr CityGrid::GetUseGridPoint(TileUseState state, int32_t buildId, Vector2 at, bool isGame) const
{
    const GridPointPtr point = GetUseGridPoint(state, at, isGame);
    if (!point) return nullptr;
    const buildingAsset& table = buildingAsset::Instance();
    const buildingProperty *found = table.Find(point->buidlId), *wanted = table.Find(buildId);
    return found && wanted && found->type == wanted->type && found->child_type == wanted->child_type ? point : nullptr;
}

GridPointPtr CityGrid::GetCurrUseGridPoint(TileUseState state, Vector2 at, bool isGame) const
{
    const GridPointPtr point = GetUseGridPoint(state, at, isGame);
    return point && Game(point->world, false) == Game(at, isGame) ? point : nullptr;
}

bool CityGrid::IsObstacle(Vector2 at, bool isGame) const
{
    const Vector2 game = Game(at, isGame);
    return std::ranges::any_of(std::array{Stone, Wall, Build, Rivers, Hill, Iron, GoldOre},
                               [&](TileUseState layer) { return GetUseGridPoint(layer, game, true) != nullptr; });
}

bool CityGrid::IsHandRange(TileUseState layer)
{
    return IsAmong(layer, {Way, Wall, Build, Rivers, Bridge, Animal, GreatWall});
}

bool CityGrid::TileOneIsWant(TileUseState state, Vector2 world) const
{
    if (state == None) return IsNullSoil(world);
    if (state == Animal && GetUseGridPoint(Rivers, world)) return false; // the birds there are the fishermen's
    return MapCommonMethod::IsInMap(world) && GetUseGridPoint(state, world);
}

bool CityGrid::IsCanMarchPoint(Vector2 world) const
{
    return IsPassed(FindOneCellData(world), {Tree, Way, Grass, Salt, Bridge, Crop, Animal});
}

bool CityGrid::IsBackCanMarchPoint(Vector2 world) const
{
    return IsCanMarchPoint(world) || IsPassed(FindOneCellData(world), {Barracks});
}

bool CityGrid::TileIsUse(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row && std::ranges::any_of(NeedCellList(row->size_x, row->size_y, world),
                                      [&](Vector2 cell) { return IsBlocked(*this, *row, cell); });
}

bool CityGrid::IsTaken(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row &&
           (IsBlocked(*this, *row, world) || GetUseGridPoint(GetTileUseState(row->type, row->child_type), world));
}

GridPointPtr CityGrid::FindObstacle(int32_t buildId, Vector2 world) const
{
    for (const Vector2 cell : Footprint(buildId, world))
        for (const int type : buildingAsset::Instance().Find(buildId)->is_meet_puton)
            if (GridPointPtr point = type == 0 ? nullptr : GetUseGridPoint(GetTileUseState(type), cell)) return point;
    return nullptr;
}

bool CityGrid::TileOneIsUse(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row && IsBlocked(*this, *row, world);
}
