#pragma once

#include "protocol/Tavern.h"
#include "server/Rules.h"

namespace Server
{
/// A row's `type` in the tavern's table.
enum class Calling : int32_t
{
    Hero = 1,
    Bishop,
    Merchant
};

/// For whoever answers a request to recruit: charges the fee, and the candidate leaves the tavern.
ZModel::Tavern TakeCandidate(Player& player, int32_t id, Calling calling);
} // namespace Server
