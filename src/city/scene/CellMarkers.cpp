/*
 * Lays pooled marker tiles over map cells: white and red ones for a building being placed, white
 * ones for chosen cells, and outline pieces around the cells a building reaches. The parent's
 * children are the only list of what is shown, so replacing, updating and clearing all work
 * through them.
 */
#include "city/scene/CellMarkers.h"

#include "assets/PoolManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/TileObjMgr.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/SpriteRenderer.h"

namespace
{
void Replace(const std::vector<Vector2>& cells, SceneObject& parent)
{
    CellMarkers::ReleaseGridIcon(parent);
    for (const Vector2 cell : cells) CellMarkers::Add(cell, parent);
}

/// By the sides of a cell that lie outside, as bits in the order of CityGrid::FourAngles.
const std::map<int, const char*> outlines = {
    {1, "leftup"},      {2, "rightup"},        {4, "leftdown"},      {8, "rightdown"},
    {1 | 2, "leftup2"}, {4 | 8, "rightdown2"}, {1 | 4, "leftdown2"}, {2 | 8, "rightup2"},
};
} // namespace

namespace CellMarkers
{
SceneObject* Add(Vector2 world, SceneObject& parent)
{
    SceneObject* marker = PoolManager::Instance().GetPool("Scene/Model/gridico", &parent);
    if (!marker) return nullptr;
    marker->SetWorldPosition({world, ZCommonFunction::GetPositionLayerSize(world, -1, 0)});
    // A marker from the pool may still be red from its last use.
    Tint(*marker, false);
    return marker;
}

void Tint(SceneObject& marker, bool isRed)
{
    if (auto* sprite = marker.Get<SpriteRenderer>()) ZCommonFunction::SpriteColor(*sprite, isRed);
}

void ReleaseGridIcon(SceneObject& parent)
{
    // Takes every child, whatever it is, so such a parent should hold markers only.
    for (SceneObject* child : parent.Children()) PoolManager::Instance().ReleasePool(child);
}

void ShowTileCell(int32_t buildId, Vector2 world, SceneObject& parent)
{
    std::vector<OneTileState> cells;
    for (const Vector2 cell : CityGrid::Footprint(buildId, world))
        cells.push_back(
            {!MapCommonMethod::IsInMap(cell) || SceneEditorManager::Instance().TileOneIsUse(buildId, cell), cell});
    ShowOneTileCell(cells, parent);
}

void ShowOneTileCell(const std::vector<OneTileState>& cells, SceneObject& parent)
{
    // Markers are made once and then only moved. A later list of 6 cells over 4 markers updates
    // just 4, so the parent has to be emptied before a building of another size is shown.
    if (parent.ChildCount() == 0)
        for (const OneTileState& cell : cells) Add(cell.world, parent);
    for (size_t i = 0; i < std::min(cells.size(), parent.ChildCount()); ++i)
    {
        // A white one lies under the building, a red one shows through it.
        parent.Child(i).SetWorldPosition({cells[i].world, parent.WorldPosition().z + (cells[i].isUse ? -10.0f : 0.1f)});
        Tint(parent.Child(i), cells[i].isUse);
    }
}

void ShowOneTileCell(Vector2 world, SceneObject& parent, bool isBlocked)
{
    ShowOneTileCell({{isBlocked || !MapCommonMethod::IsInMap(world), world}}, parent);
}

void ShowTileCellBg(const std::vector<Vector2>& cells) { Replace(cells, TileObjMgr::Instance().WayObjsParent()); }

void SecletTileShowCell(const GridPoint& point)
{
    // An id of 0 or less gives no cells, which merely clears the old ones.
    Replace(point.id > 0 ? CityGrid::NeedCellList(point) : std::vector<Vector2>(),
            TileObjMgr::Instance().MoustSelectTileParent());
}

void ShowServerCellLine(int32_t buildId, Vector2 world)
{
    // Comes before the checks, so the old outline goes even when this building gets none.
    ReLine();
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    if (!row || row->type == BuildingType::Garden || row->type == BuildingType::Wild) return;
    SceneObject& parent = TileObjMgr::Instance().LineObjsParent();
    parent.SetPosition(world);
    const int32_t reach = row->grid_count;
    // The outline never lies at a z above 0: 3 becomes 0, while -2 stays.
    const float z = std::min(ZCommonFunction::GetPositionLayerSize(world, -5, 0), 0.0f);
    for (const Vector2 cell : MapCommonMethod::GetCells(reach, reach, world))
    {
        // Bit n is set when the neighbour on side n is out of reach. A corner with sides 0 and 1
        // outside gets 1 | 2 = 3 and the picture leftup2; an inner cell stays 0 and takes no
        // piece.
        int outside = 0;
        for (size_t side = 0; side < CityGrid::FourAngles.size(); ++side)
            if (!MapCommonMethod::IsInCellList(reach, reach, MapCommonMethod::WroldToCell(world),
                                               MapCommonMethod::WroldToCell(cell + CityGrid::FourAngles[side])))
                outside |= 1 << side;
        SceneObject* line =
            outside ? PoolManager::Instance().GetPool("Scene/Model/Entity/ServerLine", &parent) : nullptr;
        if (!line) continue;
        line->SetWorldPosition({cell, z});
        // Opposite sides, such as 1 | 8, and three or more have no picture here; the piece then
        // keeps the one it has.
        if (const auto outline = outlines.find(outside); outline != outlines.end())
            ZCommonFunction::SwitchSprite(line->GetOrAdd<SpriteRenderer>(),
                                          std::string("UI2/Com/line_") + outline->second);
    }
}

void ReLine() { ReleaseGridIcon(TileObjMgr::Instance().LineObjsParent()); }
} // namespace CellMarkers
