#pragma once

#include "engine/Geometry.h"
#include "protocol/HeroShowData.h"
#include "records/online/States.h"

#include <optional>

/// Where the flags of a battleground stand.
inline constexpr Vector2Int battlegroundFlags[] = {{34, 11}, {27, 28}, {23, 17}, {14, 8}, {10, 26}};

/// Who waits in a battle against no other lord: the name, the morale and the troops of the row that the kind of battle
/// reads. A city that a union holds has no garrison of its own.
ZModel::HeroShowData OpponentOf(WarState type, int32_t monId, bool isUnion = false);

/// The same soldier as the player sees him on the other side. Not every kind has such a double.
int32_t InEnemyColours(int32_t soldierId);

/// Whether heroes bring their wounds, and the wounds, the fallen and the wear of gear last beyond it. In contests all
/// are whole, before and after.
bool LeavesWounds(WarState type);

/// What a hero does while he is in such a battle; none when it leaves his state alone.
std::optional<HeroState> StateInBattle(WarState type);
