#pragma once

#include <cstdint>
#include <string>

struct DB_MONSTERDBProperty;

/// What a soldier or monster can do.
namespace UnitStats
{
/// One of his properties; 0 when he lacks it.
int32_t GetAtt(const DB_MONSTERDBProperty& row, int32_t att);

struct Strength
{
    std::string life, attack, defence;
};
/// Of the player's soldiers in the city, with what has been studied for them: "33 +3".
Strength OwnStrength(const DB_MONSTERDBProperty& row);

/// All that a player wants to know, a line for each. With `isother` he is somebody else's; the player's own soldiers
/// show the gifts that they have under that hero or, for 0, in the city.
std::string GetUnitAtt(int32_t proId, bool isother, int64_t heroId);
} // namespace UnitStats
