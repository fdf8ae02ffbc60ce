#pragma once

#include "battle/siege/systems/Quadrants.h"
#include "battle/siege/systems/UnitControlSystem.h"
#include "city/entities/Systems.h"
#include "framework/managers/ZBaseController.h"

#include <span>

/// Stands in a siege's scene, and keeps what the siege's systems carry from one to the other.
class SiegeSystems final : public ZBaseController<SiegeSystems>
{
public:
    /// They run before those that every map has.
    static std::span<const Ecs::System> InOrder();

    Quadrants quadrants;
    UnitControlSystem control;
};

namespace Ecs
{
/// The grid is there, and the record says that a siege is fought.
bool IsSiegeOn();

// ---- Targets.cpp
void QuadrantSystem(const Step& step);         ///< notes where everybody stands
void FindTargetJobSystem(const Step& step);    ///< gives those a target who have none
void FortressPositionSystem(const Step& step); ///< marks the defenders whom the wall shelters
void GlobalSystem(const Step& step);           ///< fights the target, chases it, or lets it go

// ---- Skills.cpp
void FightSystem(const Step& step);       ///< begins a blow or a shot
void CloseCombatSystem(const Step& step); ///< lands the blows
void SkillSystem(const Step& step);       ///< counts the cooldowns down

// ---- Shots.cpp
void SkillReleaseSystem(const Step& step);  ///< lets the shots leave
void KunaiMoveSystem(const Step& step);     ///< flies them
void HarmSystem(const Step& step);          ///< finds whom they hit
void HarmCalculateSystem(const Step& step); ///< hurts those, a frame later

// ---- Advance.cpp
void CatapultMoveSystem(const Step& step); ///< sends each attacking catapult to a place of its own
void OffensiveSystem(const Step& step);    ///< sends idle attackers to the wall, later to the flag
void DefendersSystem(const Step& step);    ///< sends idle defenders to where they gather

// ---- These are not in the order.
void UnitMoveToTargetSystem(const Step& step); ///< straight at the target, which vanishes when it is reached
void UnitMoveOrderSystem(const Step& step);    ///< everybody walks to where the player presses
} // namespace Ecs
