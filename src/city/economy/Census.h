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
/// On the shown land, who works serves his cells, and nobody else does: for workers who came or went while the player
/// was elsewhere, and for records that have gone wrong.
void CatchUp();
/// The same, once it has dropped the records of buildings that have left the map.
void Houseerer();
/// Logs how many each house holds.
void PeopleCount();
} // namespace Census
