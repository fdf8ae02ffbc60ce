#pragma once

#include "city/buildings/BuildingRules.h"

/// What comes of a disaster that has run its course, by the id of its building; and of a finished great wall.
namespace Incidents
{
/// A fire leaves ruins, in whichever city it is. False: nothing has burnt down.
bool Collapse(int64_t id, Disaster kind);
/// Gives the gold that its city has lost, which nothing shows: there may be dozens of thieves. What a watch house costs
/// is left.
int32_t Pilfer(int64_t id);
/// Gives the number of the dead. Whoever works is spared, as unguarded buildings would burn; so are as many idle people
/// as make up a third of the city, who can staff a pharmacy.
int32_t PlagueDeaths(int64_t id);
void FinishGreatWall(int64_t id);

/// On each cell of such a building.
void LoadRuinsBuild(int32_t buildId, Vector2 world);
} // namespace Incidents
