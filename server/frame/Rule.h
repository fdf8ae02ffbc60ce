#pragma once

#include "server/frame/Events.h"
#include "server/frame/Realm.h"

class LocalServer;

namespace Server
{
/// One connection, for the few answers that are given before the login.
struct Visit
{
    LocalServer& server;
    Player* player = nullptr;        // who has logged in at the gate
    std::optional<uint32_t> address; // of another machine
    std::string localDevice;         // where he sits
    bool isKickedOff = false;        // his account is open on another device
};

/// An event before each of a player's requests. Who refuses it, refuses the request.
struct Asking
{
    const MessageType& request;
};

/// Who keeps some kinds of item for the players, as the bag does. Charge and Grant go through him.
struct Holder
{
    bool (*holds)(int32_t itemId);
    int64_t (*count)(Player& player, int32_t itemId);
    /// Adds or takes, never more than he has, and pushes the change. It may refuse, as when there is no room.
    void (*change)(Player& player, int32_t itemId, int32_t by);
};

/// A function of a feature. Its parameters say when it is called:
///
///     void Drill(Player& player, const C2F_DrillSoldier& request, F2C_DrillSoldier& reply); // the one answer
///     void TellDrills(Player& player, const LoggedIn&);                                     // an event of a player
///     void PlaceMonsters(Realm& realm, const Founded&);                                     // one of the realm
///
/// Of the rules for one event, those of a lower order come first: {TellEquipment, 1}.
struct Rule
{
    template <class Who, IsMessage Request>
    Rule(void (*function)(Who&, const Request&, typename Request::Reply&))
        : request(&Request::Type), needsPlayer(std::is_same_v<Who, Player>),
          answer(
              [function](void* who, const void* request, void* reply)
              {
                  function(*static_cast<Who*>(who), *static_cast<const Request*>(request),
                           *static_cast<typename Request::Reply*>(reply));
              })
    {
        static_assert(std::is_same_v<Who, Player> || std::is_same_v<Who, Visit>);
    }

    template <class Who, class Event>
    Rule(void (*function)(Who&, const Event&), int order = 0)
        : event(&typeid(Event)), needsPlayer(std::is_same_v<Who, Player>), order(order),
          handle([function](Keeper& who, const void* event)
                 { function(static_cast<Who&>(who), *static_cast<const Event*>(event)); })
    {
        if constexpr (HasMembers<Event>) saved = &recordType<Event>;
    }

    template <class Who, class Record>
    Rule(void (*function)(Who&, const Changed<Record>&))
        : watched(&recordType<Record>), needsPlayer(std::is_same_v<Who, Player>),
          handle([function](Keeper& who, const void* before)
                 { function(static_cast<Who&>(who), {*static_cast<const Record*>(before)}); })
    {
    }

    Rule(Holder holder) : holder(holder) {}

    /// Whether it takes such events of him: a player, or the realm.
    bool IsFor(Keeper& who) const { return needsPlayer == (who.AsPlayer() != nullptr); }

    // One of these three, or a holder
    const MessageType* request = nullptr;
    bool isLasting = false; // its answer does
    const std::type_info* event = nullptr;
    const RecordType* watched = nullptr;

    const RecordType* saved = nullptr; // the event's, when it can be scheduled
    bool needsPlayer = false;
    int order = 0;
    std::function<void(void* who, const void* request, void* reply)> answer;
    std::function<void(Keeper& who, const void* event)> handle;
    Holder holder{};
};

/// For an answer that only lists how things stand: {Lasting(ShowSignIns), SignIn}. Who has asked is told again, behind
/// the reply, whenever the answer is another one: whoever has changed the records that it reads, at midnight, and when
/// his line was cut. It is asked whenever that may be, so it does nothing else.
inline Rule Lasting(Rule answer)
{
    answer.isLasting = true;
    return answer;
}

/// The answer to a request that needs no more than a yes: Accept<C2F_SaveData>.
template <IsMessage Request>
void Accept(Player&, const Request&, typename Request::Reply&)
{
}

/// Lists a file's rules: `const Rules kRules = {Drill, EndDrill, TellDrills};` at its end is all it takes.
struct Rules
{
    Rules(std::initializer_list<Rule> rules);
};

/// By their order.
std::span<const Rule> AllRules();
/// Visits those that take this event of him.
void EachRule(Keeper& to, const std::type_info& event, const std::function<void(const Rule&)>& visit);
} // namespace Server
