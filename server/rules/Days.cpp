#include "server/Rules.h"

// Raises NewDay.

namespace Server
{
namespace
{
struct Midnight
{
    int64_t time = 0;

    MEMBERS(time)
};

void AwaitMidnight(Realm& realm)
{
    int64_t time = StartOfDay(DayOf(Now()) + 1);
    if (time <= Now()) time = Now() + 3600; // where summer time begins at midnight, there is none
    Schedule(realm, time, Midnight{time});
}

void BeginCounting(Realm& realm, const Opened&) { AwaitMidnight(realm); }

/// Nothing of the computer's lords goes by the day, and a server that was down has many days to catch up.
void BeginDay(Realm& realm, const Midnight&)
{
    AwaitMidnight(realm);
    RaiseApart(realm, NewDay{});
    for (Player* player : realm.Players())
        if (!player->IsComputer()) RaiseApart(*player, NewDay{});
}

const Rules kRules = {BeginCounting, BeginDay};
} // namespace
} // namespace Server
