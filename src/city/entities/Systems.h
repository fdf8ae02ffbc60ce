#pragma once

#include "engine/entities/EntityManager.h"

namespace Ecs
{
/// What a system works with in one frame.
struct Step
{
    EntityManager& entities;
    EntityCommandBuffer& atEnd; // played back when all have moved and are drawn
    float dt;                   // seconds
};
using System = void (*)(const Step&);

// ---- Moving.cpp
void PathMoveSystem(const Step& step);       ///< soldiers, along their cells
void PathForcedMoveSystem(const Step& step); ///< the same under an order, which ends at the goal
void UnitMoveSystem(const Step& step);       ///< whoever has a MoveTo
/// Not in the order of EntityWorld.
void PathMoveCompleteSystem(const Step& step);

// ---- ECSAnimation.cpp
void SpriteSheetAnimationSystem(const Step& step); ///< goes on to the next frames
void PlayAnimationSystem(const Step& step);        ///< begins the clips that are asked for

// ---- EntityDrawing.cpp
void SpriteSheetRenderer(const Step& step); ///< hands those in view to their objects

// ---- AddEntityManager.cpp
void DeadSystem(const Step& step);
} // namespace Ecs
