#pragma once

#include "battle/siege/BattleManager.h"

/// Where soldiers come onto the field of a siege, and the places that they hold there. Where the scene lacks the marker
/// for it, that is logged and the answer is none.
namespace Places
{
/// So that they don't stand on one another.
Vector2 Jittered(Vector2 pos);
/// Of the attackers.
const SceneObject* AnyBornPoint();
/// Takes the place of the defenders' catapult of that number, and counts on.
std::optional<Vector2> NextEmplacement(size_t& cIndex);
std::optional<Vector2> OfReplacement(bool attacks, bool isCatapult);

/// A soldier has fallen who began at `pos`.
void Free(Ecs::ObjectKindEnum kind, bool attacks, bool isEnemy, Vector2 pos);
} // namespace Places
