#pragma once

#include "battle/units/IUStateMachine.h"
#include "battle/units/UnitTypes.h"

class Unit;

/// Gives a machine the states that every kind of unit has.
void AddBodyStates(IUStateMachine<Unit, FSMState>& machine);
