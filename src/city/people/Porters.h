#pragma once

#include "city/entities/Components.h"
#include "engine/OrderedMap.h"

/// Shows goods on their way between a building and any warehouse that works: on a porter's back or on a train of carts,
/// as the item's row says. The caller books them, whether or not anybody sets out.
namespace Porters
{
void FindPathToWarehouse(int64_t startId, int32_t itemId, int32_t numble);
void FindPathWarehouseToBuild(int64_t id, int32_t itemId, int32_t numble);
/// A harvest, by the buildings that it comes from.
void TransportCrop(const OrderedMap<int64_t, int32_t>& amounts, int32_t itemId);

/// One walker from a warehouse.
void WarehouseTransport(int64_t id, int32_t num, int32_t itemId, AnimatoinEnum animType,
                        Ecs::WorkerMoveType::MoveType moveEnum);
/// The same, if there is anything to carry.
void WarehouseTransportCrop(int64_t id, int32_t num, int32_t itemId, AnimatoinEnum animType,
                            Ecs::WorkerMoveType::MoveType moveEnum);
} // namespace Porters
