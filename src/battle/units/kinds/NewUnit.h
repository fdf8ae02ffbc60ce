#pragma once

#include "battle/units/UnitTypes.h"

#include <memory>

class Unit;

/// A unit of the class that belongs to its kind, not loaded yet; none for a kind that has none.
std::shared_ptr<Unit> NewUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);
