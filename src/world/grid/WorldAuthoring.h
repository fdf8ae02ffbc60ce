#pragma once

#include "world/grid/WorldGrid.h"

class Texture;

/// Makes the world's land, step by step in this order. The game never does: content/chart is who calls it.
namespace WorldAuthoring
{
/// Sea and regions from a picture that has each region in its colour, and is see-through at sea.
void WriteWorldMapData(WorldGrid& grid, const Texture& td);
/// The regions anew; only where the picture has land, or everywhere.
void WriteChangeWorldMapData(WorldGrid& grid, const Texture& td);
void RepairWorldMapData(WorldGrid& grid, const Texture& td);

void EditorCoast(WorldGrid& grid);
/// Mountains, woods and the like, in groups of nine cells.
void EditorObject(WorldGrid& grid);
/// One group around that cell, if there is room, of any of these kinds: 0 and 1 mountains, 2 marsh, 3 and 4 woods,
/// 5 rocks, 6 copses.
void PutScenery(WorldGrid& grid, Vector2Int centre, int32_t firstKind, int32_t lastKind);

// ---- Marks of wild units
void EditorMonUnitObject(WorldGrid& grid);
void EditorUnitObject(WorldGrid& grid);
void WriteWorldMiracleMonMapData(WorldGrid& grid);
void ClearMapMonNearbyObj(WorldGrid& grid);
void ClearMapCityNearbyObj(WorldGrid& grid);
} // namespace WorldAuthoring
