#pragma once

#include "city/entities/Components.h"

#include <optional>

/// Sends one walker on his way. Nobody sets out where a road or a path is lacking, or in a scene without people. A
/// walker changes no record: he only shows what his sender has booked.
namespace Routes
{
using MoveType = Ecs::WorkerMoveType::MoveType;

/// Where visitors enter the map, 1 to 4: the first by land. Throws for others.
Vector2 merchantPoints(int32_t key);
/// Where a building's walkers leave it; none without a road.
std::optional<Vector2> IsBuildHaveWay(int64_t id);

// ---- By road
/// A stroll from a building, as long as the unit's row says.
void PeopleFindPathAtBuild(int64_t id, int32_t heroId, AnimatoinEnum animType, MoveType moveEnum);
void PeopleFindPathMoveToBuild(Vector2 start, int64_t id, AnimatoinEnum animType, MoveType moveEnum);
void PeopleFindPathBuildMoveToPoint(int64_t id, Vector2 end, AnimatoinEnum animType, MoveType moveEnum);
void PeopleFindPathBuildMoveToBuild(int64_t startId, int64_t endId, AnimatoinEnum animType, MoveType moveEnum,
                                    int32_t itemId, int32_t numble);

// ---- Over other ground
void PeopleFindPathToGarget(Vector2 start, Vector2 end, AnimatoinEnum animType, MoveType moveEnum, NodeType state);
/// From a farm to one of these fields.
void BeginMoveToLabour(int64_t farm, const std::vector<int64_t>& fields, AnimatoinEnum animType, MoveType moveType);

/// Anywhere in the circle of that radius.
Vector2 Near(Vector2 centre, float radius);
} // namespace Routes
