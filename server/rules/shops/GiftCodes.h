#pragma once

#include "server/Rules.h"

namespace Server
{
/// The codes that operators have made. Each can be redeemed by one player.
struct IssuedCodes
{
    std::map<std::string, std::vector<IdNum>> gifts;
    MEMBERS(gifts)
};
} // namespace Server
