#include "server/frame/Calendar.h"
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

void AwaitMidnight(Realm& realm, const Opened&)
{
    int64_t time = StartOfDay(DayOf(Now()) + 1);
    if (time <= Now()) time = Now() + 3600; // where summer time begins at midnight, there is none
    Schedule(realm, time, Midnight{time});
}

/// Nothing of the computer's lords goes by the day, and a server that was down has many days to catch up.
void BeginDay(Realm& realm, const Midnight&)
{
    AwaitMidnight(realm, {});
    Raise(realm, NewDay{});
    for (Player* player : realm.Players())
        if (!player->IsComputer()) Raise(*player, NewDay{});
}

const Rules kRules = {AwaitMidnight, BeginDay};
} // namespace
} // namespace Server
