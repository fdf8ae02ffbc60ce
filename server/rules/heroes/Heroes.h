#pragma once

#include "heroes/HeroRules.h"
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

/// To a player whose hero waits or fights somewhere: who has him there says so. If nobody does, a file was lost, and he
/// comes home.
struct Missed
{
    int64_t hero;
    mutable bool isFound = false;
};

/// Refuses when he has no such hero.
inline ZModel::HeroData& HeroOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, id));
}

inline int32_t HeadsIn(const std::vector<ZModel::HeroSoldier>& troops)
{
    int32_t heads = 0;
    for (const auto& troop : troops) heads += troop.numble;
    return heads;
}
/// The room that they take, by which armies are compared: a rider counts for two, or nobody would lead any.
inline int32_t PeopleIn(const std::vector<ZModel::HeroSoldier>& troops)
{
    int32_t people = 0;
    for (const auto& troop : troops) people += static_cast<int32_t>(HeroRules::PeopleOf(troop));
    return people;
}

/// Those that he has spent, which costs an item; merchants' and bishops' too.
void ForgetPoints(auto& who)
{
    Require(who.addStrength + who.addCommand + who.addCorporeity + who.addIntelligence > 0, "还没有分配属性点。");
    who.addStrength = who.addCommand = who.addCorporeity = who.addIntelligence = 0;
}

/// Visits the heroes, of all lords, of whom that is true. The others are only read, which costs less.
void EachHero(Realm& realm, auto isMeant, auto visit)
{
    for (Player* lord : realm.Players())
        if (std::ranges::any_of(std::as_const(*lord).Get<Heroes>().heroes,
                                [&](const auto& hero) { return isMeant(*lord, hero); }))
            for (ZModel::HeroData& hero : lord->Get<Heroes>().heroes)
                if (isMeant(*lord, hero)) visit(*lord, hero);
}
} // namespace Server
