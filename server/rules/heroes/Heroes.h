#pragma once

#include "protocol/HeroData.h"
#include "server/Rules.h"

namespace Server
{
/// A player's heroes.
struct Heroes
{
    std::vector<ZModel::HeroData> heroes;

    MEMBERS(heroes)
};

/// Refuses when he has no such hero.
inline ZModel::HeroData& HeroOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, id));
}
} // namespace Server
