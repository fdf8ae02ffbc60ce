#pragma once

#include "protocol/C2F_FriendsResources.h"
#include "records/Amounts.h"

#include <vector>

/// What friends send each other. The server moves the gold; goods leave one city and enter the other when it says so.
namespace Gifts
{
constexpr int32_t AmountOf(int32_t itemId) { return itemId == GoldItem ? 10'000 : 500; }

/// Those of which no screen has told him yet. They may come in a battle.
std::vector<C2F_FriendsResources>& Untold();
} // namespace Gifts
