#pragma once

#include "records/saves/Map.h"

struct buildingProperty;

/// What objects do to the cells around them: greenery, water or dirt, which also count for the whole city, and the
/// beauty of gardens and wonders. The values are a layer of the map.
namespace Environment
{
/// An object has come to its place.
void SetData(const GridPoint& point);
/// It leaves it.
void RemoveData(const GridPoint& point);
/// Cities of older versions have wonders without beauty.
void AddUnknownWonders();

/// The two halves of SetData, for making the layer anew.
void SetIndex(const GridPoint& point, const buildingProperty& row);
void SetBeauty(const GridPoint& point, const buildingProperty& row);

/// The level of beauty of a cell, by its game vector.
int32_t GetEnvironmentValue(Vector2 cell);
int32_t GetContaminateValue();
} // namespace Environment
