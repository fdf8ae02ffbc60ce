#pragma once

#include "city/grid/GridPoint.h"

/// The fields of farms, and the woods and veins of the buildings that work the same way.
namespace Plots
{
/// Gives a new one to the farm that reaches it; the first of a crop is sown.
void Add(const GridPoint& point, const buildingProperty& row, Novelty novelty);
void Remove(const GridPoint& point, const buildingProperty& row);
/// A farm has come to its place, or one of the union's has gone: plots that theirs doesn't reach go to one that does,
/// and those of the union's farms to his own.
void ShareOut(const buildingProperty& farm);
/// The row of the farm, or of what works the same way, within whose reach such a plot lies; 0 for what is no plot.
int32_t FarmOf(const buildingProperty& row);
/// Whether the row is of a farm, or of what works the same way.
bool IsFarm(const buildingProperty& row);
/// Whether it has crops around it, which channels water.
bool GrowsCrops(const buildingProperty& row);
} // namespace Plots
