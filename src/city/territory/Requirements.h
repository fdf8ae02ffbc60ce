#pragma once

#include "records/Amounts.h"
#include "records/tables/Buildings.h"

#include <string>

/// What the territory's rows ask for. Each gives what the player reads about the first thing that lacks, or nothing.
namespace Requirements
{
/// One that he hasn't got at all is no obstacle.
std::string OfBuildings(const std::vector<Params>& levels);
std::string OfTechnologies(const std::vector<Params>& levels);
/// Only stone, clay and wood count.
std::string OfMaterials(const Amounts& goods);
} // namespace Requirements
