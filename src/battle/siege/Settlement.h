#pragma once

#include <cstdint>

/// Brings the losses and the outcome of a siege home, and empties its record.
namespace Settlement
{
/// The argument of CombatEndPanel.
inline constexpr int32_t won = 1, lost = 2;

/// For one that was fought to its end: soldiers, camps, houses, the neighbours' garrisons and relations; or, against a
/// player, the report to the server.
void SaveData(int32_t outcome);

/// For one that was left, if there is one. It counts as lost.
void BattleSettlement();

/// The player's dead leave their houses, and others will move in. Where too few were idle, jobs become free.
void EmptyHouses(int64_t dead);
/// A camp of that soldier's kind holds one less. False when none has any.
bool UpdateSoldierData(int32_t soldierId);
} // namespace Settlement
