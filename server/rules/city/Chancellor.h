#pragma once

#include "server/Rules.h"

namespace Server
{
/// What a lord may leave to his chancellor, by its place in the window. Nests and trade routes have settings of their
/// own, which hold without him.
enum class Chore : int32_t
{
    Repair = 1,
    Discard,
    Sell,
    Salvage,
    Refill,
    Arena,
    Battleground
};
/// He has chosen it, and somebody serves him.
bool IsDelegated(Player& player, Chore chore);
} // namespace Server
