#pragma once

#include "city/grid/GridPoint.h"

/// Makes the record of a new object, of the kind that its row stands for, gives it to the player and starts it. Does
/// nothing for a row that is no building.
void AddNewBuilding(const GridPoint& point, const buildingProperty& row, Novelty novelty);
