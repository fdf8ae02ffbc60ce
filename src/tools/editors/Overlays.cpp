/*
 * Supplies the grid overlays with cells and colours from three sources: the running battle, the
 * battlefield editor and the scene editor. The base class calls LoadCell for the cells around the
 * view, and each override adds squares to obstacleList. The two editor overlays also log the cell
 * under the pointer when the left or right button goes down.
 */
#include "tools/editors/Overlays.h"

#include "battle/maps/BattleMapManage.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "common/Colours.h"
#include "engine/input/Input.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "tools/editors/BattleMapEditor.h"
#include "tools/editors/Editors.h"
#include "tools/editors/Map3DEditor.h"

COMPONENT(BattleGridGL)
COMPONENT(BattleGridGLEditor)
COMPONENT(Battle3DGridGLEditor)

namespace
{
bool IsPressed() { return Input::PointerDown() || Input::IsDown(Key::RightMouseButton); }
} // namespace

Vector2Int BattleOverlay::ToTilePosition(Vector2 point)
{
    const Vector2 cell = MapManage::WorldToCell(point);
    // The cast cuts towards zero, so -0.5 would become 0. BattleMapEditor turns away points left
    // of or above the map before it calls this.
    return {static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)};
}

Vector2 BattleOverlay::CellSize() const { return {MapManage::sizex, MapManage::sizey}; }
Vector2 BattleOverlay::MiddleOf(Vector2Int cell) const { return MapManage::CellToWorld(cell.x, cell.y); }

void BattleGridGL::LoadCell(Vector2Int cell)
{
    // Obstacles come from the map and units from the pathfinder, so one cell can give two squares.
    // They lie in separate layers, with the unit's sorted after the obstacle's.
    const BattleMapData* ground = BattleMapManage::Instance().GetBattleCell(cell.x, cell.y);
    const Node* node = Pathfinder::Instance().GetNode(cell.x, cell.y);
    if (ground && ground->obstacle == 1) obstacleList.push_back({Obstacle, MiddleOf(cell)});
    // The node's type is a set of flags, so its bit is tested rather than the whole value.
    if (node && (static_cast<int32_t>(node->nodeType) & static_cast<int32_t>(NodeType::Placeholder)))
        obstacleList.push_back({Placeholder, MiddleOf(cell)});
}

bool BattleGridGL::IsRebuildDue(const Rectangle&)
{
    // Units move while the camera rests, so time decides here and not the view. With frames of
    // 0.06 seconds the fourth one, at 0.24, lists the squares again.
    if ((waittime += Time::DeltaSeconds()) <= 0.2f) return false;
    waittime = 0;
    return true;
}

void BattleGridGLEditor::OnUpdate()
{
    if (!showOnRender || !IsPressed()) return;
    const Vector2Int cell = CellAt(Editors::PointerInScene());
    Log::Error(fmt::format("x={} y={}", cell.x, cell.y));
}

void BattleGridGLEditor::LoadCell(Vector2Int cell)
{
    const BattleMapData* ground = BattleMapEditor::Instance().GetBattleCell(cell.x, cell.y);
    if (ground && ground->obstacle == 1) obstacleList.push_back({Obstacle, MiddleOf(cell)});
}

void Battle3DGridGLEditor::OnUpdate()
{
    if (!showOnRender || !IsPressed()) return;
    // Going to the cell and back gives its middle, so a pointer at 4.3 is logged as 4. The y of
    // this pair is the ground's z.
    const Vector2 cell = MiddleOf(CellAt(Editors::PointerInScene()));
    const float height = ZCommonFunction::GetTerrainHeight({cell.x, Map3DEditor::groundLevel, cell.y});
    Log::Error(fmt::format("x={} h={} z={}", cell.x, height, cell.y));
}

Vector2Int Battle3DGridGLEditor::CellAt(Vector2 point) const { return Map3DEditor::CellAt(point); }

void Battle3DGridGLEditor::LoadCell(Vector2Int cell)
{
    const BattleMapData* ground = Map3DEditor::Instance().GetBattleCell(cell.x, cell.y);
    // Here the obstacle value is the type of ground, which serves as colour number and layer at
    // once; 0 means unpainted.
    if (ground && ground->obstacle != 0) obstacleList.push_back({ground->obstacle, MiddleOf(cell)});
}

Colour Battle3DGridGLEditor::ColourOf(int32_t tiletype) const
{
    using ZCommonFunction::HexToColor;
    const Colour colours[] = {{1, 0, 0, 1},          {0.5f, 1, 0, 1},       {1, 0.5f, 0, 1},
                              HexToColor("#00838E"), HexToColor("#596F00"), HexToColor("#465A6F")};
    // Type 3 takes the third colour, at index 2. Types outside 1 to 6 take the second colour, so
    // they still show.
    return colours[tiletype >= 1 && tiletype <= std::ssize(colours) ? tiletype - 1 : 1];
}
