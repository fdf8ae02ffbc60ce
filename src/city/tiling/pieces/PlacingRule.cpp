/*
 * Supplies the checks, markers and placing that the concrete rules are built from. A rule's Test
 * combines the checks and hands the verdict to Show, which draws it and returns it unchanged;
 * BenigCraterTile later calls Place for the selected row.
 */
#include "city/tiling/pieces/PlacingRule.h"

#include "city/scene/CellMarkers.h"
#include "city/tiling/AutoTiler.h"
#include "ui/Layouts.h"

void PlacingRule::StartInit()
{
    if (SceneObject* goods = Object().Find("China_StorNDist")) goods->SetActive(false);
}

bool PlacingRule::BenigCraterTile()
{
    const buildingProperty* row = Selected();
    // The verdict of the last Test isn't consulted here; the result only tells whether a row was
    // selected.
    if (row) Place(*row);
    return row != nullptr;
}

void PlacingRule::Place(const buildingProperty& row) { Cells::Grid().CreateBuild(row.ID32(), world()); }

bool PlacingRule::IsBlocked(const buildingProperty& row, Vector2 at)
{
    // One hit is enough to block; a row with an empty list is never blocked.
    return std::ranges::any_of(row.is_meet_puton, [&](int type)
                               { return Cells::Grid().GetUseGridPoint(GetTileUseState(type), at) != nullptr; });
}

bool PlacingRule::IsAlike(const buildingProperty& row, TileNeighbour direction) const
{
    return Cells::At(Cells::LayerOf(row), Cells::Next(Cells::GameOf(world()), direction)) != nullptr;
}

bool PlacingRule::IsCellFree(const buildingProperty& row) const { return !Cells::Grid().IsTaken(row.ID32(), world()); }

void PlacingRule::ShowCells(const std::vector<OneTileState>& cells)
{
    if (hasMarkers) CellMarkers::ShowOneTileCell(cells, ZCommonFunction::NewTileBgTransform(Object()));
}

bool PlacingRule::Show(int32_t x, int32_t y, bool isAllowed)
{
    if (!hasMarkers) return isAllowed;
    std::vector<OneTileState> cells;
    // A cell outside the map is marked red even if the verdict is good.
    for (const Vector2 cell : MapCommonMethod::GetCells(x, y, world()))
        cells.push_back({!isAllowed || !MapCommonMethod::IsInMap(cell), cell});
    ShowCells(cells);
    return isAllowed;
}

void PlacingRule::PlaceAny(int32_t type, const std::vector<int32_t>& places, Vector2 at)
{
    if (const buildingProperty* row = AutoTiler::Draw(type, places)) Cells::Grid().CreateBuild(row->ID32(), at);
}

std::vector<int32_t> PlacesLike(const buildingProperty& row, int buildingProperty::* column)
{
    std::vector<int32_t> places;
    // Counts rows that don't match as well, since PlaceAny needs places in the full list. If the
    // column reads 4, 7, 4, a row with 4 gives {1, 3}.
    for (int32_t place = 1; const buildingProperty* other : buildingAsset::Instance().GetList(row.type))
    {
        if (other->*column == row.*column) places.push_back(place);
        ++place;
    }
    return places;
}
