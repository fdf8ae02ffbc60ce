#pragma once

#include <cstdint>

/// The city lives in many records, which can drift apart. These bring them back into line with the map that is shown;
/// the people are counted in economy/Census.h.
namespace Repairs
{
/// All that the player's repair button does, and the save.
void TheProblemToRepair();

/// Fields, farms, channels, crop times and the fixed objects of the main city.
void CheckBuild();
/// Makes the environment anew from the objects, and links every road. With `isLogged` it logs the roads at fault.
void DataEnvironmentalIndex(bool isLogged = false);
/// The same for beauty; it follows the above.
void RegionEnvironment();
/// Wets the dry channels beside a source. Says whether there was one.
bool FloodChannels();
/// The fine towers and wells serve their cells anew.
void UpdateSafetyMeasure();
/// Binds the stores that their bazaar has forgotten, and has all serve anew, and nobody else's cells.
void CheckBazaars();
/// The camps of that kind of soldier count none.
void UpdateSoldierData(int32_t sId);
} // namespace Repairs
