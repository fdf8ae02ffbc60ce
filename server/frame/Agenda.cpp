#include "server/frame/Agenda.h"

#include "engine/time/Time.h"
#include "server/frame/Calendar.h"
#include "server/frame/Realm.h"
#include "server/frame/Rule.h"

#include <algorithm>

namespace Server
{
namespace
{
struct Agenda
{
    std::vector<Appointment> appointments; // by time

    MEMBERS(appointments)
};
/// The same in a second file: without both, heroes would be on the road for ever.
struct AgendaCopy
{
    std::vector<Appointment> appointments;

    MEMBERS(appointments)
};

std::optional<int64_t> dueTime; // of the event that is being handled

/// One that takes the events of this name; none when an update has dropped them.
const Rule* RuleFor(const std::string& event)
{
    for (const Rule& rule : AllRules())
        if (rule.saved && rule.saved->name == event) return &rule;
    return nullptr;
}

void Strike(Realm& realm, const Appointment& appointment)
{
    std::erase_if(realm.Get<Agenda>().appointments,
                  [&](const Appointment& other)
                  {
                      return other.player == appointment.player && other.event == appointment.event &&
                             other.members == appointment.members;
                  });
}

void Enter(Realm& realm, const Appointment& appointment)
{
    auto& list = realm.Get<Agenda>().appointments;
    list.insert(std::ranges::upper_bound(list, appointment.time, {}, &Appointment::time), appointment);
}

void Copy(Realm& realm, const Changed<Agenda>&)
{
    realm.Get<AgendaCopy>().appointments = std::as_const(realm).Get<Agenda>().appointments;
}

const Rules kRules = {Copy};
} // namespace

void RecoverAgenda(Realm& realm)
{
    auto& list = realm.Get<Agenda>().appointments;
    if (list.empty()) list = std::as_const(realm).Get<AgendaCopy>().appointments;
}

int64_t NowMilliseconds() { return dueTime.value_or(Time::UnixMilliseconds() + ahead); }
int64_t Now() { return NowMilliseconds() / 1000; }

Backdated::Backdated(int64_t milliseconds) { dueTime = milliseconds; }
Backdated::~Backdated() { dueTime.reset(); }

void Appoint(Keeper& to, std::optional<int64_t> time, const RecordType& type, const void* event)
{
    const std::string name(type.name);
    const Rule* rule = RuleFor(name);
    if (!rule || rule->saved != &type) throw std::logic_error("no rule takes it, or two events are named " + name);
    // One for the past happens now, so that time never goes back for a rule.
    const Appointment appointment{std::max(time.value_or(0), NowMilliseconds()), to.AsPlayer() ? to.AsPlayer()->id : 0,
                                  name, type.Write(event)};
    Strike(to.realm, appointment);
    if (time) Enter(to.realm, appointment);
}

std::optional<Appointment> FirstDue(Realm& realm)
{
    // Nobody is answered while a stop is caught up. What was due before its last year happens as that begins, so that
    // what goes on by itself, such as days and biddings, passes over the time before.
    constexpr int64_t mostCaughtUp = 365 * kDay * 1000;
    const auto& list = realm.Get<Agenda>().appointments;
    const int64_t now = NowMilliseconds();
    if (list.empty() || list.front().time > now) return std::nullopt;
    Appointment due = list.front();
    due.time = std::max(due.time, now - mostCaughtUp);
    return due;
}

void Keep(Realm& realm, const Appointment& due)
{
    Strike(realm, due);
    Keeper* to = due.player == 0 ? static_cast<Keeper*>(&realm) : realm.Find(due.player);
    const Rule* rule = RuleFor(due.event);
    if (!to || !rule) return;
    const Backdated backdated(due.time);
    Raise(*to, *rule->event, rule->saved->Read(due.members).get());
}

void PutOff(Realm& realm, Appointment failed)
{
    constexpr int64_t hour = 3'600'000;
    Strike(realm, failed);
    failed.time += hour;
    Enter(realm, failed);
}
} // namespace Server
