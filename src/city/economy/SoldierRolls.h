#pragma once

#include <cstdint>

/// The soldiers that the city's camps have trained: those in the city, and those outside. No more leave a roll than
/// are on it.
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

/// Idle people become soldiers.
void Train(int32_t id, int32_t num, Roll roll);
/// Those in the city are idle again.
void Disband(int32_t id, int32_t num);
/// They go out of the city, or come back: nobody else is concerned.
void Transfer(int32_t id, int32_t num, Roll from, Roll to);
/// They have fallen, and leave their homes too. Says how many were on the roll.
int32_t Bury(int32_t id, int32_t num, Roll roll);
} // namespace SoldierRolls
