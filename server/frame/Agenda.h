#pragma once

#include "server/frame/Keeper.h"

/// Events that happen later. They are saved, so they need a MEMBERS line, and caught up in their order after a stop.
namespace Server
{
/// Seconds since 1970. While an event that was due is handled, it is the time at which it was due. It never goes back.
int64_t Now();
int64_t NowMilliseconds();

/// In milliseconds; none cancels.
void Appoint(Keeper& to, std::optional<int64_t> time, const RecordType& type, const void* event);

/// Raises the event at that time. An equal one that waits for him is moved, so speeding up is scheduling again.
template <class Event>
void Schedule(Keeper& to, int64_t time, const Event& event)
{
    Appoint(to, time * 1000, recordType<Event>, &event);
}
template <class Event>
void ScheduleIn(Keeper& to, double seconds, const Event& event)
{
    Appoint(to, NowMilliseconds() + static_cast<int64_t>(seconds * 1000), recordType<Event>, &event);
}
/// Takes back the equal one, if there is one.
template <class Event>
void Cancel(Keeper& to, const Event& event)
{
    Appoint(to, std::nullopt, recordType<Event>, &event);
}

// ---- For the realm

/// How many milliseconds the game's time is ahead of the machine's calendar, where that was set back.
inline int64_t ahead = 0;

/// While it lives, Now() is that time.
struct Backdated
{
    explicit Backdated(int64_t milliseconds);
    ~Backdated();
    Backdated(const Backdated&) = delete;
};

struct Appointment
{
    int64_t time = 0;   // milliseconds
    int64_t player = 0; // 0: the realm
    std::string event, members;

    MEMBERS(time, player, event, members)
};
/// Before anything else at a start: its file may have been lost.
void RecoverAgenda(Realm& realm);
std::optional<Appointment> FirstDue(Realm& realm);
/// Strikes it off and raises its event.
void Keep(Realm& realm, const Appointment& due);
/// In an hour. What has failed may succeed later: else a hero would be on the road for ever.
void PutOff(Realm& realm, Appointment failed);
} // namespace Server
