#pragma once

#include "protocol/MerchantData.h"
#include "server/Rules.h"

namespace Server
{
/// Those whom a player has hired in his tavern.
struct Merchants
{
    std::vector<ZModel::MerchantData> hired;

    MEMBERS(hired)
};
} // namespace Server
