#pragma once

#include "server/Rules.h"

/// What lords may do to one another: nobody attacks a lord below level 10 or below half of his own level, nobody is
/// attacked more than three times a day, and who was attacked may strike back once in any case. The computer's lords
/// bear it all.
namespace Server
{
/// Refuses what isn't fair. It counts as soon as somebody sets out for it, so that nobody goes there in vain.
void Attack(Player& by, Player& lord);
} // namespace Server
