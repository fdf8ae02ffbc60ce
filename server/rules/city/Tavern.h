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

/// His record at level 1, with the gifts that he brings.
template <class Person>
Person NewRecruit(Player& player, const ZModel::Tavern& who)
{
    Person recruit;
    recruit.id = player.realm.NewId();
    recruit.proId = who.proId;
    recruit.name = who.name;
    recruit.baseStrength = who.strength;
    recruit.baseCommand = who.command;
    recruit.baseCorporeity = who.corporeity;
    recruit.baseIntelligence = who.intelligence;
    recruit.quality = who.quality;
    recruit.lv = 1;
    return recruit;
}
} // namespace Server
