#pragma once

#include "battle/siege/Xorshift.h"
#include "city/entities/SiegeComponents.h"

/// What blows, shots and the player's strikes do to whom they hit.
namespace Ecs::Damage
{
/// One blow or shot.
struct Hit
{
    const CombatValues& values;
    int32_t attact, attWall; // of its skill
    Entity striker;          // steals life, if he still has his own
    float bloodDepth;
};

/// 0 when it is dodged.
int32_t Roll(Xorshift& dice, const CombatValues& attacker, int32_t attact, const CombatValues& target);
/// On a soldier, the wall or the flag. One that is gone or has fallen takes nothing.
void Deal(EntityManager& entities, Xorshift& dice, const Hit& hit, Entity target);
/// He falls, and the siege is told.
void Kill(EntityManager& entities, Entity soldier);
} // namespace Ecs::Damage
