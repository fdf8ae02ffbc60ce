#pragma once

#include "server/Rules.h"

namespace Server
{
bool AreFriends(Player& one, int64_t other);
} // namespace Server
