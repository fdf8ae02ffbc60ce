#pragma once

#include "protocol/BuffData.h"
#include "protocol/HeroData.h"
#include "server/rules/battle/Combat.h"

/// A duel: two heroes who strike in turn. It has no field, so it needs no referee.
namespace Server
{
struct Duellist
{
    Army army;
    int64_t entity = 0;
    int32_t hp = 0, mp = 0;
    ZModel::HeroData hero;              // as he came
    bool isWatching = false;            // his lord has entered
    std::map<int32_t, int64_t> readyAt; // milliseconds, by skill, or by the kind of medicine below 0
    ZModel::BuffData wound;             // of the last skill that hit him: it hurts with every blow while it lasts

    MEMBERS(army, entity, hp, mp, hero, isWatching, readyAt, wound)
};

struct Duel
{
    static constexpr int32_t seconds = 60; // then it is a draw

    int64_t key = 0, start = 0;
    int32_t blows = 0;
    std::vector<Duellist> sides; // two

    Duellist& FoeOf(const Duellist& one) { return sides[&one == &sides[0] ? 1 : 0]; }
    bool IsDecided() const { return sides[0].hp < 1 || sides[1].hp < 1; }
    /// Those who watch.
    void Tell(Realm& realm, MessageRef message) const;

    MEMBERS(key, start, blows, sides)
};

/// Of the realm.
struct Duels
{
    std::vector<Duel> running;

    MEMBERS(running)
};

/// The next blow is due, or the end.
struct DuelGoesOn
{
    int64_t key = 0;

    MEMBERS(key)
};

/// The duel that he has entered, and his hero there; none when there is none.
std::pair<Duel*, Duellist*> DuelWatchedBy(Player& player);
/// The one whose turn it is strikes. Gives the milliseconds that it takes. (DuelBlows.cpp)
int32_t StrikeInTurn(Realm& realm, Duel& duel);
} // namespace Server
