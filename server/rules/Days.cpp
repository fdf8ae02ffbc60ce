#include "server/Rules.h"

// Raises NewDay.

namespace Server
{
namespace
{
constexpr int64_t day = 24 * 60 * 60;

struct Midnight
{
    int64_t time = 0;

    MEMBERS(time)
};

void AwaitMidnight(Realm& realm, const Opened&)
{
    const int64_t time = (Now() / day + 1) * day;
    Schedule(realm, time, Midnight{time});
}

void BeginDay(Realm& realm, const Midnight&)
{
    AwaitMidnight(realm, {});
    Raise(realm, NewDay{});
    for (Player* player : realm.Players()) Raise(*player, NewDay{});
}

const Rules kRules = {AwaitMidnight, BeginDay};
} // namespace
} // namespace Server
