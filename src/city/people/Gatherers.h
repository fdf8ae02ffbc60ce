#pragma once

#include "city/entities/Components.h"
#include "records/saves/Map.h"

/// A building whose row has `have_worker` can call one gatherer, who clears what grows or lives wild around it.
namespace Gatherers
{
/// One of the nearest with stock left; none when there is none at all.
std::optional<DataSceneRes::ResItem> FindSceneNeedRes(int32_t itemId, Vector2 world);

/// Tells whether he has set out; for a building without a road it tells nothing.
void SummonWorker(int64_t id, int32_t buildId, Ecs::SummonWorkerMoveType::MoveType moveEnum, NodeType nodeType,
                  std::function<void(bool)> callback);
bool IsOut(int64_t id);
/// By his building, or by himself.
void RecycleWorker(int64_t id);
void RecycleWorker(Entity entity);

// ---- For his trips
/// Sends him from `start` to another resource; without one he goes.
void RetureSummonWorker(int32_t buildId, Vector2 start, Entity entity);
/// He goes when there is no path.
void SummonWorkerBeginReturn(Entity entity, Vector2 start, Vector2 end, NodeType nodeType);
} // namespace Gatherers
