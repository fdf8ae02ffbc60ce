#pragma once

#include "records/saves/Buildings.h"

/// Schools send their artists to the stages and bazaars of their city.
namespace Artists
{
enum class Kind
{
    Musicians = 1,
    Acrobats,
    Actors
};
/// Whether a school of theirs works in the city of that building.
bool Teach(Kind kind, const DataHaveBuildingInfo::Building& near);
/// Begins and ends what is due on stages and bazaars. Called by the city's clock.
void Perform(int64_t now);
} // namespace Artists
