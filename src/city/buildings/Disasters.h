#pragma once

#include "city/buildings/BuildingRules.h"

/// The fires, thieves and plagues that threaten the buildings.
namespace Disasters
{
/// With `isHave` one begins to threaten, unless it does already; without, it is called off.
void SetFire(int64_t id, Disaster kind, bool isHave);
/// All of a building that is gone.
void Remove(int64_t id);
/// The tip that says what has broken out in a building; none if nothing has.
const char* TipFor(const DataHaveBuildingInfo::Building& building);

/// A step of the city scene's clock. In each new second the disasters come one nearer to their outbreak, or their end.
void UpdateCityDebuff(int64_t now, bool isNewSecond);
} // namespace Disasters
