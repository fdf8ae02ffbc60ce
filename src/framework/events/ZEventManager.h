#pragma once

#include "engine/Args.h"
#include "engine/scene/Handle.h"
#include "framework/events/MsgMesh.h"
#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>

/// The event bus: parts of the game tell each other by name what has happened. Most events go out with
/// `PlayerManager::Send` and come in through a MsgMesh.
///
/// The listeners of an event run in the order in which they registered; a failure in one is logged with the event's
/// name and the others go on. One that is removed is not called any more, one that is added hears the next event.
class ZEventManager final : public ZManagerTemplate<ZEventManager>
{
public:
    /// Gives the number by which to remove the listener. It is not called once its owner is gone.
    int64_t Add(const std::string& name, Owner owner, AnyCallEvent listener);
    void RemoveEvent(const std::string& name, int64_t id);

    /// Reaches the listeners inside the call.
    void Send(const std::string& name, const Args& args = {});
    /// From any thread: reaches the listeners on the main thread, at the next update of the timers. What a listener
    /// sends meanwhile still belongs to the same update.
    void SendDelay(std::string name, Args args = {});
    /// How many of that name were sent with a delay and have not been delivered yet.
    int32_t CountWaiting(const std::string& name);

    // ---- Questions. One answers those of a name.
    /// A second one is refused, with a line in the log, while the first one's owner is there.
    bool AddGetEvent(const std::string& name, Owner owner, GetEvent answer);
    void RemoveGetEvent(const std::string& name) { mGetEvents.erase(name); }
    /// None when nobody answers.
    std::optional<Arg> GetTEvent(const std::string& name, const Args& args = {});

    /// Told of every event before its listeners: for the driver.
    static inline std::function<void(const std::string& name, const Args& args)> onSend;

private:
    struct Listener
    {
        int64_t id;
        Owner owner;
        AnyCallEvent call;
        bool isRemoved = false; // it leaves the list later, together with others
    };
    struct HandleEvent
    {
        std::deque<Listener> listeners; // a deque leaves those that run where they are when others join
        int deliveries = 0;             // under way
        size_t removed = 0;

        void Tidy();
    };
    struct Posted
    {
        std::string name;
        Args args;
    };

    void OnInit() override;
    void DelayUpdate();

    std::unordered_map<std::string, HandleEvent> mImEvents;
    std::unordered_map<std::string, std::pair<Owner, GetEvent>> mGetEvents;
    static inline int64_t lastId = 0; // a listener of an earlier bus is never taken for another one

    std::mutex inboxLock; // held for the moment of putting in or taking out, never while listeners run
    std::deque<Posted> inbox;
    std::deque<Posted> delivered; // what the present update still has to deliver; for the main thread
};
