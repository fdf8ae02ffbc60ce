#pragma once

#include <cstdint>

class Driver;

/// Short cuts into a siege, past the map of the neighbours and the days of marching. Both wait for the siege's screen.
namespace SiegeDriver
{
/// Trains so many foot soldiers, half as many archers and riders, and a catapult for every fifty, and takes them all.
void Attack(Driver& driver, int32_t cityId, int32_t infantry);
void Defend(Driver& driver, int32_t cityId);
} // namespace SiegeDriver
