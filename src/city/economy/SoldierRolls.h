#pragma once

#include <cstdint>

/// The soldiers that the city's camps have trained: those in the city, and those outside. They come from the idle
/// people and go back to them, unless `isbool` says that they only change their place.
namespace SoldierRolls
{
enum Roll : int32_t
{
    InCity,
    OutCity
};
inline constexpr int32_t mostSoldiers = 25'000; ///< with more than these, some ways of collecting refuse

/// How many of that kind.
int32_t GetUserSoldier(int32_t id, Roll roll);
/// Of all kinds on both rolls.
int32_t Count();

void AddInCity(int32_t id, int32_t num);
void AddOutCity(int32_t id, int32_t num);
// ---- No more than there are
void MinusInSoldier(int32_t soldierId, int32_t num, bool isbool);
void MinusOutSoldier(int32_t soldierId, int32_t num, bool isbool);
// ---- They have fallen.
void MinusWarInSoldier(int32_t soldierId, int32_t num, bool isbool);
void MinusWarOutSoldier(int32_t soldierId, int32_t num, bool isbool);
} // namespace SoldierRolls
