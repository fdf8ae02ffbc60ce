/*
 * Fixes the order in which a siege's systems run in each frame, and tells whether a siege is on.
 */
#include "battle/siege/systems/SiegeSystems.h"

#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/SiegeRecord.h"

COMPONENT(SiegeSystems)

bool Ecs::IsSiegeOn() { return PathfindingGridSetup::FindGrid() && SiegeRecord::IsRunning(); }

// Squares are noted first, since later systems search them. The table is static, so the span stays
// valid after the return.
std::span<const Ecs::System> SiegeSystems::InOrder()
{
    using namespace Ecs;
    // clang-format off
    static constexpr System systems[] = {
        QuadrantSystem, FindTargetJobSystem, HarmSystem, HarmCalculateSystem,
        FortressPositionSystem, GlobalSystem,
        FightSystem, CloseCombatSystem, SkillSystem, SkillReleaseSystem, KunaiMoveSystem,
        CatapultMoveSystem, OffensiveSystem, DefendersSystem,
        [](const Step& step) { Instance().control.Update(step); },
        Pathfinding,
    };
    // clang-format on
    return systems;
}
