#include "framework/events/ZEventManager.h"

#include "engine/Guarded.h"
#include "framework/timers/Timer_Logic.h"

#include <algorithm>

namespace
{
thread_local bool isDelivering = false; // this thread is inside DelayUpdate
}

void ZEventManager::OnInit()
{
    const auto deliver = [this](Timer_Logic&)
    {
        DelayUpdate();
        return 0;
    };
    Timer_Logic::SetTimer(deliver, 0);
}

int64_t ZEventManager::Add(const std::string& name, Owner owner, AnyCallEvent listener)
{
    mImEvents[name].listeners.push_back({++lastId, std::move(owner), std::move(listener)});
    return lastId;
}

void ZEventManager::RemoveEvent(const std::string& name, int64_t id)
{
    const auto found = mImEvents.find(name);
    if (found == mImEvents.end()) return;
    HandleEvent& event = found->second;
    const auto listener = std::find_if(event.listeners.begin(), event.listeners.end(),
                                       [id](const Listener& each) { return each.id == id; });
    if (listener == event.listeners.end()) return;
    if (event.deliveries == 0)
    {
        event.listeners.erase(listener);
        return;
    }
    listener->id = 0; // it may be the one that runs
    event.hasRemoved = true;
}

void ZEventManager::Send(const std::string& name, const Args& args)
{
    if (onSend) onSend(name, args);
    const auto found = mImEvents.find(name);
    if (found == mImEvents.end()) return;
    HandleEvent& event = found->second;
    ++event.deliveries;
    const size_t count = event.listeners.size();
    for (size_t i = 0; i < count; ++i)
    {
        const Listener& listener = event.listeners[i];
        if (listener.id != 0 && !listener.owner.IsGone()) Guarded(found->first, [&] { listener.call(args); });
    }
    if (--event.deliveries > 0 || !event.hasRemoved) return;
    std::erase_if(event.listeners, [](const Listener& each) { return each.id == 0; });
    event.hasRemoved = false;
}

void ZEventManager::SendDelay(std::string name, Args args)
{
    if (isDelivering)
    {
        delivered.push_back({std::move(name), std::move(args)});
        return;
    }
    const std::lock_guard guard(inboxLock);
    inbox.push_back({std::move(name), std::move(args)});
}

void ZEventManager::DelayUpdate()
{
    {
        const std::lock_guard guard(inboxLock);
        delivered.swap(inbox);
    }
    isDelivering = true;
    for (; !delivered.empty(); delivered.pop_front()) Send(delivered.front().name, delivered.front().args);
    isDelivering = false;
}
