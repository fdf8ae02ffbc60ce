/*
 * Shows the ground of one battlefield and lets the mouse paint its cells. The start takes the
 * name, a first grid and the pictures from the map's table row, then reads the saved grid over it.
 * After that the shared mouse handling runs in each frame and asks this class for the cell under
 * the pointer and its place.
 */
#include "tools/editors/BattleMapEditor.h"

#include "battle/maps/BattlePictures.h"
#include "battle/maps/MapManage.h"
#include "config/tables/MapTables.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "tools/editors/Editors.h"
#include "tools/editors/Overlays.h"

COMPONENT(BattleMapEditor)

void BattleMapEditor::OnStart()
{
    gridGl = Object().Get<BattleGridGLEditor>();
    // Must come before ReadMapData, which builds the file's path from mapName and leaves this grid
    // in place when there is no file.
    LoadFormData(Map_DataAsset::Instance().GetProperty(Settings::Number("editor.map")));
    ReadMapData();
}

void BattleMapEditor::LoadFormData(const Map_DataProperty& map)
{
    mapName = map.image;
    grid = BattleGrid::Of(map);
    BattlePictures::ShowGround(*MapImage, *SpriteParent, map, MapManage::sizey);
}

Vector2Int BattleMapEditor::CellUnderPointer() const
{
    // What lies west or north of the map would fall in its first column or row.
    const Vector2 point = Editors::PointerInScene();
    return point.x < 0 || point.y > MapManage::sizey ? Vector2Int{-1, -1} : BattleOverlay::ToTilePosition(point);
}
Vector2 BattleMapEditor::PlaceOf(Vector2Int cell) const { return MapManage::CellToWorld(cell.x, cell.y); }
void BattleMapEditor::LogCell(Vector2Int cell) const { Log::Error(fmt::format("x={} y={}", cell.x, cell.y)); }
