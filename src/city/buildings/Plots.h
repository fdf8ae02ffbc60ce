#pragma once

#include "city/grid/GridPoint.h"

/// The fields of farms, and the woods and veins of the buildings that work the same way.
namespace Plots
{
/// Gives a new one to the farm that reaches it; the first of a crop is sown.
void Add(const GridPoint& point, const buildingProperty& row, Novelty novelty);
void Remove(const GridPoint& point, const buildingProperty& row);
} // namespace Plots
