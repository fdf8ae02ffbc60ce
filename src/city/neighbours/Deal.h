#pragma once

#include "engine/packs/Members.h"

#include <cstdint>

/// Goods for gold, between the player and a neighbour, at the trading post that he has built for it. "GoodsTraded"
/// tells that stock and market have changed.
struct Deal
{
    int64_t postId = 0;
    int32_t cityId = 0, itemId = 0, num = 0;

    MEMBERS(postId, cityId, itemId, num)

    int32_t Gold() const;

    /// He gets the goods once the server has taken the gold.
    void Import() const;
    /// They leave at once, but not without a connection, and come back if the server refuses to pay.
    void Export() const;
};
