#pragma once

#include "city/tiling/Cells.h"

#include <span>

/// Lets pieces take the rows that fit their neighbours. A piece that changes is replaced by a new object and has its
/// neighbours look again, depth first, until all fit. This works on the grid's records: the pieces needn't be in view,
/// and no scene object has to outlive its own replacement.
namespace AutoTiler
{
/// The pieces of a layer on these game vectors, in their order. `table` is for the kinds that have no lists of their
/// own.
void Retile(TileUseState layer, const std::vector<Vector2>& cells, const TileIndexTable& table);
/// The piece at a place of the world, then the eight around it.
void RetileAround(TileUseState layer, Vector2 world, const TileIndexTable& table);

/// The row at one of these places among the rows of a type, by chance. None for an empty list; a place beyond the rows
/// is logged and gives none too.
const buildingProperty* Draw(int32_t type, std::span<const int32_t> places);
} // namespace AutoTiler
