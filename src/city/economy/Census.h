#pragma once

#include <cstdint>

/// Keeps the count of the people in step with the houses, the workplaces and the soldiers.
namespace Census
{
/// So many leave a house, or for a workplace the last house that is lived in. False when it hasn't as many.
bool MuinePeople(int64_t id, int32_t num);

/// Whether the homes, the workplaces, the army, the player's record and the server agree on how many there are.
bool CheckHouse();
/// Counts everybody anew and spreads the workers. With `isLogged` it logs the sums of the houses.
void LoadHouse(bool isLogged = false);
/// Those of the shown land that won or lost workers while the player was elsewhere serve their cells, or no longer.
void CatchUp();
/// Drops the records of buildings that have left the map, and has the others serve their cells.
void Houseerer();
/// Logs how many each house holds.
void PeopleCount();
} // namespace Census
