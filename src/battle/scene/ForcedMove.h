#pragma once

#include <cstdint>

class Unit;
struct Prot11009;

/// Shows how a skill moves a unit: at once, in a rush, or knocked back. A caster who rushes leaves afterimages.
void ShowForcedMove(Unit& unit, const Prot11009& move, int32_t skillId, bool isCaster);
/// A copy of its figure that stays where it is now, and fades.
void LeaveAfterimage(const Unit& unit);
