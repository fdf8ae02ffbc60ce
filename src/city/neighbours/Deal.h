#pragma once

#include <cstdint>
#include <functional>

/// Goods for gold, between the player and a neighbour, at the trading post that he has built for it.
struct Deal
{
    int64_t postId = 0;
    int32_t cityId = 0, itemId = 0, num = 0;

    int32_t Gold() const;

    // `changed` is called whenever stock and market have changed.
    /// He gets the goods once the server has taken the gold.
    void Import(std::function<void()> changed) const;
    /// They leave at once, but not without a connection, and come back if the server refuses to pay.
    void Export(std::function<void()> changed) const;
};
