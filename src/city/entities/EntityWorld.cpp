/*
 * Drives the entities of a map. Each frame one Step, with the entity manager, the command buffer
 * and the frame's seconds, goes through the map's own systems and then through the common list,
 * whose order matters.
 */
#include "city/entities/EntityWorld.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/AnimationManager.h"
#include "city/entities/Systems.h"
#include "city/people/WalkerSystems.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"

COMPONENT(EntityWorld)

namespace Ecs
{
namespace
{
// Systems queue changes in atEnd while they iterate, as PathForcedMoveSystem does to drop
// ForcedMove. They take effect here, so DeadSystem already sees them in the same frame.
void PlayBackCommands(const Step& step) { step.atEnd.Playback(step.entities); }

// clang-format off
constexpr System kSystems[] = {
    PathForcedMoveSystem, PathMoveSystem, UnitMoveSystem,
    WorkerSystem, WorkingTimerSystem, WorkerMoveEndSystem,
    SummonWorkerSystem, SummonWorkingTimerSystem, SummonWorkerMoveEndSystem,
    BoatmanSystem,
    SpriteSheetAnimationSystem, SpriteSheetRenderer,
    PlayAnimationSystem, // after the drawing: a new clip has no frame until it is stepped
    PlayBackCommands,
    DeadSystem,
};
// clang-format on
} // namespace
} // namespace Ecs

void EntityWorld::Update(float seconds)
{
    const Ecs::Step step{AddEntityManager::entityManager, atEnd, seconds};
    for (const auto systems : {first, std::span<const Ecs::System>(Ecs::kSystems)})
        for (const Ecs::System system : systems) Guarded("a system of entities", [&] { system(step); });
}

void EntityWorld::OnUpdate() { Update(Time::DeltaSeconds()); }

void EntityWorld::End()
{
    AddEntityManager::Clear();
    AnimationManager::Clear();
}
