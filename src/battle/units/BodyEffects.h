#pragma once

#include "battle/effects/LentEffect.h"
#include "engine/Geometry.h"

class Unit;

/// Effects that play on a unit, and go where it goes.
namespace BodyEffects
{
/// Gives itself back at its end. None when there is no such effect.
FrameAnimatorModes* PlayOnce(const Unit& unit, int32_t effectId, Vector2 place);
void PlayArrival(const Unit& unit);
/// As a row of DB_UISETUP describes it: type#effect#scale#x#y#sound#seconds.
void PlayLevelUp(const Unit& unit, int32_t row);
/// Goes on until it is given back.
LentEffect PlayCutMeat(const Unit& unit);
/// In the place of a figure that is made of particles.
void PlayAsBody(const Unit& unit);
} // namespace BodyEffects
