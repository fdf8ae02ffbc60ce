/*
 * Tests the cells under an object that is being placed and shows the result as tinted markers.
 * BeginSetValue writes each test into TileData, from which the base IsMeet gives its verdict.
 * RandomTile asks the grid instead, for the row currently selected in TileObjMgr, and then puts
 * down a random row from its own list.
 */
#include "city/scene/Tiles.h"

#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/TileObjMgr.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "ui/Layouts.h"

#include <algorithm>

COMPONENT(RandomTile)

void Tiles::BeginSetValue()
{
    TileData[TileNeighbour::Centre].isMet = IsCanUseGrid(TileNeighbour::Centre);
    for (const TileNeighbour direction : EightNeighbours) TileData[direction].isMet = IsCanUseGrid(direction);
    UpdatePosiont(TileNeighbour::Centre, TileData[TileNeighbour::Centre].isMet);
    for (const TileNeighbour direction : EightNeighbours) UpdatePosiont(direction, TileData[direction].isMet);
}

void Tiles::UpdatePosiont(TileNeighbour direction, bool isUse)
{
    Handle<SceneObject>& marker = CellBgs[direction];
    if (!marker)
        marker =
            CellMarkers::Add(GetNeighbourPosiont(direction, world()), ZCommonFunction::NewTileBgTransform(Object()));
    if (marker) CellMarkers::Tint(*marker, !isUse);
}

void Tiles::Clear()
{
    // Only the handles are dropped here; the next UpdatePosiont asks for new markers.
    CellBgs.clear();
    TileData = {};
}

Vector2 Tiles::world() const { return MapCommonMethod::WorldToOwnPos(Object().WorldPosition().Flat()); }

const buildingProperty* Tiles::Selected()
{
    return buildingAsset::Instance().Find(TileObjMgr::Instance().CurrentSelectedID);
}

void RandomTile::BeginSetValue()
{
    CellMarkers::ShowTileCell(TileObjMgr::Instance().CurrentSelectedID, world(),
                              ZCommonFunction::NewTileBgTransform(Object()));
    TileData[TileNeighbour::Centre].isMet = IsCanUseGrid(TileNeighbour::Centre);
}

bool RandomTile::IsCanUseGrid(TileNeighbour direction)
{
    const auto isThere = [this](int type)
    { return SceneEditorManager::Instance().GetUseGridPoint(GetTileUseState(type), world()) != nullptr; };
    // Any listed use that is already present at this cell rules it out.
    return direction == TileNeighbour::Centre && Selected() && std::ranges::none_of(Selected()->is_meet_puton, isThere);
}

bool RandomTile::IsMeet()
{
    // The inherited test would never pass, as this class fills in the centre alone and the other
    // eight sides stay false.
    return !SceneEditorManager::Instance().TileIsUse(TileObjMgr::Instance().CurrentSelectedID, world());
}

bool RandomTile::BenigCraterTile()
{
    QuicklyCreateTile(world());
    return true;
}

void RandomTile::QuicklyCreateTile(Vector2 at)
{
    if (CentreList.empty() || !Selected()) return;
    const auto& rows = buildingAsset::Instance().GetList(Selected()->type);
    const int32_t variant = CentreList[Random::Range(0, static_cast<int32_t>(CentreList.size()))];
    // Entries count from 1: a 3 takes rows[2], and with four rows a 5 places nothing.
    if (variant < 1 || variant > std::ssize(rows)) return;
    SceneEditorManager& grid = SceneEditorManager::Instance();
    // The grass goes only after the checks above, so a failed pick leaves the cell as it was.
    grid.ClearGridData(grid.GetUseGridPoint(TileUseState::Grass, at));
    grid.CreateBuild(rows[variant - 1]->ID32(), at);
}
