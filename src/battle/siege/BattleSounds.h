#pragma once

#include "city/entities/AnimatoinEnum.h"

/// What is heard of a siege's soldiers.
namespace BattleSounds
{
void Strike(AnimatoinEnum soldier, AnimatoinStatueEnum action);
void Death(AnimatoinEnum soldier);
} // namespace BattleSounds
