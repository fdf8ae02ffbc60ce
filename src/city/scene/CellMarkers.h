#pragma once

#include "city/grid/GridPoint.h"

class SceneObject;

/// Marks on the map's cells. They come from the scene's pool, and move with their parent.
namespace CellMarkers
{
/// A white one; none when the pool has none.
SceneObject* Add(Vector2 world, SceneObject& parent);
void Tint(SceneObject& marker, bool isRed);
/// Gives all children back to the pool.
void ReleaseGridIcon(SceneObject& parent);

// ---- Of something that is being placed: made while the parent is empty, and red where it can't stand
void ShowTileCell(int32_t buildId, Vector2 world, SceneObject& parent);
void ShowOneTileCell(const std::vector<OneTileState>& cells, SceneObject& parent);
void ShowOneTileCell(Vector2 world, SceneObject& parent, bool isBlocked);

// ---- Each in place of the last ones
/// Where a road or wall may go on.
void ShowTileCellBg(const std::vector<Vector2>& cells);
/// The cells of a building.
void SecletTileShowCell(const GridPoint& point);
/// The outline of what a building reaches. It hangs under LineObjsParent, which is put at `world`.
void ShowServerCellLine(int32_t buildId, Vector2 world);
/// Takes that away.
void ReLine();
} // namespace CellMarkers
