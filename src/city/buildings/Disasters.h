#pragma once

#include "city/buildings/BuildingRules.h"

/// The fires, thieves and plagues that threaten the buildings.
namespace Disasters
{
/// With `isHave` one begins to threaten, unless it does already; without, it is called off.
void SetFire(int64_t id, Disaster kind, bool isHave);
/// All of a building that is gone.
void Remove(int64_t id);
} // namespace Disasters
