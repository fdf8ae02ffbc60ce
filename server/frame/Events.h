#pragma once

#include "records/online/States.h"
#include "server/frame/Keeper.h"

#include <typeinfo>

/// An event is a plain struct that happens to a player or to the realm. Features hear of each other by their own ones.
namespace Server
{
void Raise(Keeper& to, const std::type_info& type, const void* event);

/// Calls every rule that takes this event, and a Player or the Realm as `to` is.
template <class Event>
void Raise(Keeper& to, const Event& event)
{
    Raise(to, typeid(Event), &event);
}

void RaiseApart(Keeper& to, const std::type_info& type, std::string_view name, std::shared_ptr<const void> event);

/// The same for what nobody may hold up: each rule has a transaction of its own, right after this one and at the same
/// time. One that fails is logged and taken back alone. What is done for many is raised to each of them so.
template <class Event>
void RaiseApart(Keeper& to, const Event& event)
{
    RaiseApart(to, typeid(Event), TypeName<Event>(), std::make_shared<Event>(event));
}

// ---- To a player

/// He is new: give him what everybody begins with. The computer's lords too, who have their names by Enriched.
struct Created
{
};
/// Give him plenty of everything, as befits the level: the driver's `rich`, and each of the computer's lords. It may
/// come again.
struct Enriched
{
    int32_t level = 1;
};
/// At every login at the gate: tell him his lists. They follow the gate's reply.
struct LoggedIn
{
    bool isSameGame = false; // which goes on: only the line was cut
};
/// His client has been started and goes into the city: the login before was no mended line.
struct GameBegun
{
};
/// His last connection has ended.
struct LoggedOut
{
};
/// Something of his is to have a new name, which has been checked. Who keeps it pushes it and sets `isDone`.
struct Rename
{
    Renamed::Kind kind;
    int64_t id;
    std::string name;
    mutable bool isDone = false;
};

// ---- To the realm

/// Once, when the world is new. The computer's lords are there by then.
struct Founded
{
};
/// At every start of the server.
struct Opened
{
};
/// For what goes on all the time, as a battle does. Who wants the next one calls Realm::KeepBeating.
struct Beat
{
};

// ---- To both

/// Midnight: first to the realm, then to each player but the computer's lords, also for days on which the server was
/// down.
struct NewDay
{
};
/// A piece of work has used the record, and may have changed it: compare, and push the difference. It goes out before
/// the reply. A rule that is asked again in the same work, since another has changed the record too, gets `before` as
/// it left it.
template <class Record>
struct Changed
{
    const Record& before;
};
} // namespace Server
