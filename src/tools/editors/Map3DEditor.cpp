/*
 * Lets the mouse paint ground types in a scene seen from above and saves them under the scene's
 * name when P is released. Cells travel as pairs whose y holds the ground's z, and only the
 * rounding goes through three dimensions.
 */
#include "tools/editors/Map3DEditor.h"

#include "engine/files/Settings.h"
#include "engine/input/Input.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "tools/editors/Editors.h"
#include "tools/editors/Overlays.h"

COMPONENT(Map3DEditor)

void Map3DEditor::OnStart()
{
    if (!Settings::Flag("build.editor")) return Object().SetActive(false);
    gridGl = Object().Get<Battle3DGridGLEditor>();
    mapName = Scene::Active().Name();
    // The size used when no file can be read, so it must be set before ReadMapData.
    grid = {180, 150};
    ReadMapData();
}

void Map3DEditor::OnUpdate()
{
    if (Input::IsUp(Key{'p'})) SaveData();
    TakeMouse();
}

void Map3DEditor::SaveData()
{
    Log::Error("path=" + SourceFile().string());
    CellEditor::SaveData();
}

Vector2Int Map3DEditor::CellAt(Vector2 point)
{
    // Rounds to the nearest whole cell: the point (2.5, 3.5) falls in cell (2, 4).
    const Vector3 cell = WorldToCell({point.x, groundLevel, point.y});
    return {static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.z)};
}

Vector2Int Map3DEditor::CellUnderPointer() const { return CellAt(Editors::PointerInScene()); }
void Map3DEditor::LogCell(Vector2Int cell) const { Log::Error(fmt::format("x={} z={}", cell.x, cell.y)); }
