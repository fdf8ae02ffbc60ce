#pragma once

#include "records/Amounts.h"

/// What friends send each other. The server moves the gold; goods leave one city and enter the other when it says so.
namespace Gifts
{
constexpr int32_t AmountOf(int32_t itemId) { return itemId == GoldItem ? 10'000 : 500; }
} // namespace Gifts
