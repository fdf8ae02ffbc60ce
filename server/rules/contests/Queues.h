#pragma once

#include "protocol/HeroData.h"
#include "server/rules/battle/Referee.h"

/// Waiting for an opponent: in the arena, for a duel, for a battleground.
namespace Server
{
struct Entrant
{
    WarState contest{};
    int64_t lord = 0, hero = 0;
    bool isRegular = false; // he has signed up by himself

    MEMBERS(contest, lord, hero, isRegular)
};

/// Of the realm.
struct Queues
{
    std::vector<Entrant> waiting;

    MEMBERS(waiting)
};

/// To the realm: two camps of equal size stand, filled up with the likenesses of the computer's heroes.
struct Matched
{
    WarState contest;
    std::vector<Army> armies;
    bool isQuiet = false; // nobody's lord waits for it
};

/// Refuses one who is not idle in the city.
ZModel::HeroData& IdleHero(Player& player, int64_t id);
/// A lord waits with one hero for each contest.
void Enqueue(Player& player, WarState contest, int64_t hero, bool isRegular = false);
void Dequeue(Player& player, WarState contest);
bool IsQueued(Player& player, WarState contest);

/// What the arena's shop takes.
int32_t& ArenaPointsOf(Player& player);

inline constexpr const char* kNoAttempts = "今天的次数已用完。";

/// Takes that many of a contest's points, or refuses.
inline void Spend(int32_t& points, int32_t price, const char* refusal = "点数不足。")
{
    Require(price >= 0 && points >= price, refusal);
    points -= price;
}
} // namespace Server
