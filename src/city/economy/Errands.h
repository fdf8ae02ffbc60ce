#pragma once

#include "engine/OrderedMap.h"

/// The walks that show what the economy does. Nothing depends on them, and outside the city nobody walks.
namespace Errands
{
void CarryToWarehouse(int64_t building, int32_t itemId, int32_t num);
/// From each farm what its porter shows.
void CarryCrops(const OrderedMap<int64_t, int32_t>& byFarm, int32_t itemId);
/// Somebody comes from the edge of the map to a house, or leaves a building for there.
void MoveIn(int64_t house);
void MoveOut(int64_t building);
} // namespace Errands
