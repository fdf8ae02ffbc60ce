#pragma once

#include "server/Rules.h"

/// What lords may do to one another: nobody attacks a lord below level 10 or below half of his own level, nobody is
/// attacked more than three times a day, and who was attacked may strike back once in any case. The computer's lords
/// bear it all.
namespace Server
{
/// Refuses what one may not do to the other.
void RequireFair(const Player& by, const Player& lord);
/// He does it now, if it is still fair.
void Attack(Player& by, Player& lord);
} // namespace Server
