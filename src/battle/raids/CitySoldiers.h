#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/scene/Handle.h"

class Unit;
class ZPathPoint;

/// Those who fight around the city. The client makes them up, and the server never hears of them.
namespace CitySoldiers
{
inline constexpr int32_t sight = 10; // of guards and raiders, in world units

/// At the entrance of the path. `modid` is a row of DB_MONSTERDB.
Unit& LoadWallSolider(int32_t modid, EBattleCamp camp, EJobType job, const ZPathPoint& path);

/// In the world.
Vector2 PointOf(const ZPathPoint& path, int32_t index);
/// From the point that is nearest to him; in the world.
std::vector<Vector2> RouteTo(const Unit& unit, const ZPathPoint& path, int32_t end);
void Follow(Unit& unit, const std::vector<Vector2>& route);
/// To any point of the path, unless he is still on his way.
void WalkAStretch(Unit& unit, const ZPathPoint& path);

/// Whether an enemy is near, whom he now fights.
bool Engage(Unit& unit);
/// One who lives or works where he stands dies. The event tells of the building.
void KillResident(const Unit& unit, const char* event);
/// Takes the fallen out of the list. Gives how many they were.
int32_t Bury(std::vector<Handle<Unit>>& units);
} // namespace CitySoldiers
