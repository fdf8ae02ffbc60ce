#pragma once

#include <cstdint>

/// Brings the losses and the outcome of a siege home, and empties its record.
namespace Settlement
{
/// The argument of CombatEndPanel.
inline constexpr int32_t won = 1, lost = 2;

// ---- One that was fought to its end
/// The player's dead leave their houses; others will move in.
void EmptyHouses();
/// Soldiers, camps, the neighbours' garrisons and relations; or, against a player, the report to the server.
void SaveData(int32_t outcome);

/// For one that was left, if there is one. It counts as lost.
void BattleSettlement();

/// A camp of that soldier's kind holds one less. False when none has any.
bool UpdateSoldierData(int32_t soldierId);
} // namespace Settlement
