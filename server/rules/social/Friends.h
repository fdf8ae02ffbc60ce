#pragma once

#include "protocol/SLGGiftItem.h"
#include "server/Rules.h"

namespace Server
{
bool AreFriends(Player& one, int64_t other);
/// What friends have given him, the latest first.
const std::vector<ZModel::SLGGiftItem>& GiftsTo(Player& player);
} // namespace Server
