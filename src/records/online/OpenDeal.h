#pragma once

#include "protocol/C2F_BeginPlayerDeal.h"
#include "protocol/C2F_HavePlayerDeal.h"
#include "protocol/C2F_SendPlayerDealItem.h"
#include "protocol/DealItemData.h"

#include <optional>
#include <vector>

/// What the server has said of a deal with another player. It may begin where no screen can show it.
struct OpenDeal
{
    static OpenDeal& Instance();

    std::vector<C2F_HavePlayerDeal> asked; // who would like one, the first first
    std::optional<C2F_BeginPlayerDeal> begun;
    std::vector<ZModel::DealItemData> own; // offer
    C2F_SendPlayerDealItem his;
};
