#pragma once

#include "server/Rules.h"

namespace Server
{
/// What stands beside a lord's name on the map: rows of the table of titles, 0 for none.
struct Badges
{
    int32_t vip = 0, title = 0;
};
Badges BadgesOf(const Player& lord);
} // namespace Server
