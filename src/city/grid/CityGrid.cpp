/*
 * Keeps each occupied cell twice: `UseGridDitc` finds the object by layer and game vector, and
 * `held` has one bit for each layer on the cell. AddGridData and DelectGridData change both
 * together and drop the cached `counts`. Questions look at the bits first and go to the
 * dictionaries only where a bit is set, so a bit without an entry would make `at` throw. Whether a
 * building may stand somewhere is decided in IsBlocked, from the bits and the list in the
 * building's row.
 */
#include "city/grid/CityGrid.h"

#include "config/tables/BuildingTables.h"

#include <algorithm>

namespace
{
Vector2 Game(Vector2 at, bool isGame) { return isGame ? at : MapCommonMethod::WroldToGameVector(at); }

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
    // One passable thing is enough, whatever else lies on the cell: a bridge lets troops across
    // although the river is still in its own layer.
    return points.empty() || std::ranges::any_of(points, isPassed);
}
} // namespace

void CityGrid::AddGridData(const GridPointPtr& point)
{
    const auto kind = point ? GridKind::Of(*point) : std::nullopt;
    if (!kind) return;
    for (const Vector2 cell : NeedCellList(kind->size_x, kind->size_y, point->world))
    {
        const Vector2 game = MapCommonMethod::WorldToGamePosition(cell);
        // The bit below is right even if nothing was entered, since the earlier object holds the
        // cell.
        UseGridDitc[kind->Layer()].try_emplace(game, point);
        held.At(game) |= CellLayers::Bit(kind->Layer());
        if (point->id > 0) CellChanged(game);
    }
    // The sums of all layers go, not just of this one: what counts as Animal also depends on
    // Rivers.
    counts.clear();
}

void CityGrid::DelectGridData(const GridPoint& point)
{
    const auto kind = GridKind::Of(point);
    if (point.id < 1 || !kind || !UseGridDitc.contains(kind->Layer())) return;
    // The cells are worked out anew from the position, so an object has to be taken out before its
    // `world` changes. Otherwise its old cells would stay held.
    for (const Vector2 cell : NeedCellList(kind->size_x, kind->size_y, point.world))
    {
        const Vector2 game = MapCommonMethod::WorldToGamePosition(cell);
        UseGridDitc.at(kind->Layer()).erase(game);
        held.At(game) &= ~CellLayers::Bit(kind->Layer());
        CellChanged(game);
    }
    counts.clear();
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
    // A bare cell is done after one look at the bits. Otherwise the objects come in the order in
    // which the layers were first used, which also decides what FindCellData returns.
    if (const uint64_t layers = held.Of(game))
        for (const auto& [state, layer] : UseGridDitc)
            if (layers & CellLayers::Bit(state)) points.push_back(layer.at(game));
    return points;
}

GridPointPtr CityGrid::FindCellData(Vector2 at, bool isGame) const
{
    const Points points = FindOneCellData(at, isGame);
    return points.empty() ? nullptr : points.front();
}

GridPointPtr CityGrid::GetUseGridPoint(TileUseState state, Vector2 at, bool isGame) const
{
    const Vector2 game = Game(at, isGame);
    return held.Of(game) & CellLayers::Bit(state) ? UseGridDitc.at(state).at(game) : nullptr;
}

GridPointPtr CityGrid::GetUseGridPoint(TileUseState state, int32_t buildId, Vector2 at, bool isGame) const
{
    const GridPointPtr point = GetUseGridPoint(state, at, isGame);
    if (!point) return nullptr;
    const buildingAsset& table = buildingAsset::Instance();
    const buildingProperty *found = table.Find(point->buidlId), *wanted = table.Find(buildId);
    // The two ids may differ as long as both rows agree in type and child type. An object without
    // a row in the building table never matches.
    return found && wanted && found->type == wanted->type && found->child_type == wanted->child_type ? point : nullptr;
}

GridPointPtr CityGrid::GetCurrUseGridPoint(TileUseState state, Vector2 at, bool isGame) const
{
    const GridPointPtr point = GetUseGridPoint(state, at, isGame);
    // Of the nine cells of a 3 by 3 building, at most one answers; the others yield none.
    return point && Game(point->world, false) == Game(at, isGame) ? point : nullptr;
}

bool CityGrid::IsNullSoil(Vector2 at, bool isGame) const { return held.Of(Game(at, isGame)) == 0; }

bool CityGrid::IsObstacle(Vector2 at, bool isGame) const
{
    // Converted once here, hence the `true` below. Unlike in the march questions, a bridge does
    // not help: the cell stays an obstacle while Rivers holds it.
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
    // This comes before the map check, so a cell beyond the edge counts as bare, too.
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

bool CityGrid::IsBlocked(const buildingProperty& row, const Positions& cells) const
{
    // A row lists the types that keep it off a cell, with 0 for bare ground.
    uint64_t unwanted = 0;
    // The 0 is no layer and gets no bit; `shunsBare` stands for it. A list of 0 and one type thus
    // blocks bare cells and those in that type's layer, but not a cell that holds only something
    // else.
    for (const int type : row.is_meet_puton)
        if (type != 0) unwanted |= CellLayers::Bit(GetTileUseState(type));
    const auto isBlocked = [&, shunsBare = std::ranges::count(row.is_meet_puton, 0) > 0](Vector2 cell)
    {
        const uint64_t layers = held.Of(MapCommonMethod::WorldToGamePosition(cell));
        return !MapCommonMethod::IsInMap(cell) || (layers & unwanted) != 0 || (shunsBare && layers == 0);
    };
    // An empty list blocks nothing, not even cells outside the map.
    return !row.is_meet_puton.empty() && std::ranges::any_of(cells, isBlocked);
}

bool CityGrid::TileIsUse(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // Without a row the answer is false, the same as for a free place.
    return row && IsBlocked(*row, NeedCellList(row->size_x, row->size_y, world));
}

bool CityGrid::IsTaken(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // The row's list need not name the building's own layer, so that is asked separately.
    // AddGridData would keep the earlier object there.
    return row && (IsBlocked(*row, NeedCellList(1, 1, world)) ||
                   GetUseGridPoint(GetTileUseState(row->type, row->child_type), world));
}

GridPointPtr CityGrid::FindObstacle(int32_t buildId, Vector2 world) const
{
    // Without a row the footprint is empty, so the lookup in the inner loop always finds one. None
    // as an answer does not mean that the place is free: bare ground and the map's edge can block
    // as well, but have no object to return.
    for (const Vector2 cell : Footprint(buildId, world))
        for (const int type : buildingAsset::Instance().Find(buildId)->is_meet_puton)
            if (GridPointPtr point = type == 0 ? nullptr : GetUseGridPoint(GetTileUseState(type), cell)) return point;
    return nullptr;
}

bool CityGrid::TileOneIsUse(int32_t buildId, Vector2 world) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row && IsBlocked(*row, NeedCellList(1, 1, world));
}
