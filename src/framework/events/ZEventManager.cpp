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
    const auto listener = std::ranges::lower_bound(event.listeners, id, {}, &Listener::id);
    if (listener == event.listeners.end() || listener->id != id || std::exchange(listener->isRemoved, true)) return;
    ++event.removed;
    // What it holds is let go once the list is in order, but not while it may be the one that runs.
    const AnyCallEvent call = event.deliveries == 0 ? std::exchange(listener->call, nullptr) : nullptr;
    if (event.removed * 2 > event.listeners.size()) event.Tidy();
}

void ZEventManager::HandleEvent::Tidy()
{
    if (deliveries > 0 || std::exchange(removed, 0) == 0) return;
    std::erase_if(listeners, [](const Listener& each) { return each.isRemoved; });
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
        if (!listener.isRemoved && !listener.owner.IsGone()) Guarded(found->first, [&] { listener.call(args); });
    }
    --event.deliveries;
    event.Tidy();
}

bool ZEventManager::AddGetEvent(const std::string& name, Owner owner, GetEvent answer)
{
    auto& [holder, present] = mGetEvents[name];
    if (present && !holder.IsGone())
    {
        Log::Error(name + "唯一ToolGetEvent已经被注册了,无法重新注册");
        return false;
    }
    holder = std::move(owner);
    present = std::move(answer);
    return true;
}

std::optional<Arg> ZEventManager::GetTEvent(const std::string& name, const Args& args)
{
    const auto found = mGetEvents.find(name);
    if (found == mGetEvents.end() || found->second.first.IsGone()) return std::nullopt;
    const GetEvent answer = found->second.second; // it may remove itself
    return std::optional<Arg>(std::in_place, answer(args));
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

int32_t ZEventManager::CountWaiting(const std::string& name)
{
    const std::lock_guard guard(inboxLock);
    return static_cast<int32_t>(std::ranges::count(inbox, name, &Posted::name) +
                                std::ranges::count(delivered, name, &Posted::name));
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
