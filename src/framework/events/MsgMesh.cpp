#include "framework/events/MsgMesh.h"

#include "framework/events/ZEventManager.h"
#include "framework/timers/Timer_CYield.h"

#include <stdexcept>

static constexpr int64_t answersQuestions = -1; // in the place of a listener's number

void MsgMesh::RegEvent(const std::string& name, AnyCallEvent listener)
{
    const auto [entry, isNew] = mEvents.try_emplace(name);
    if (!isNew) throw std::invalid_argument("there is a listener for " + name + " already");
    entry->second = ZEventManager::Instance().Add(name, mOwner.owner, std::move(listener));
}

void MsgMesh::RegGetEvent(const std::string& name, GetEvent answer)
{
    if (mEvents.contains(name)) throw std::invalid_argument("there is a listener for " + name + " already");
    if (ZEventManager::Instance().AddGetEvent(name, mOwner.owner, std::move(answer))) mEvents[name] = answersQuestions;
}

void MsgMesh::ClearEvent(const std::string& name)
{
    const auto entry = mEvents.extract(name);
    if (!entry) return;
    if (entry.mapped() != answersQuestions)
        ZEventManager::Instance().RemoveEvent(name, entry.mapped());
    else if (!mOwner.owner.IsGone()) // else another one may answer by now
        ZEventManager::Instance().RemoveGetEvent(name);
}

void MsgMesh::ClearAllEvent()
{
    while (!mEvents.empty()) ClearEvent(std::string(mEvents.begin()->first));
}

template <class T>
std::shared_ptr<T> MsgMesh::Keep(std::shared_ptr<T> timer)
{
    std::erase_if(mTimers, [](const auto& each) { return each.expired(); });
    mTimers.push_back(timer);
    return timer;
}

std::shared_ptr<Timer_Logic> MsgMesh::RegTimer(Timer_Logic::TimerCall call, float wait, std::optional<TimerOwner> owner)
{
    return Keep(Timer_Logic::SetTimer(std::move(call), wait, owner.value_or(mOwner)));
}

std::shared_ptr<Timer_Frequency> MsgMesh::RegFrequency(Timer_Frequency::TimerCall call, int count,
                                                       std::optional<TimerOwner> owner)
{
    return Keep(Timer_Frequency::SetTimer(std::move(call), count, owner.value_or(mOwner)));
}

std::shared_ptr<Timer_Coroutine> MsgMesh::RegCoroutine(Routine routine, Timer_Coroutine::TimerCall finish,
                                                       std::optional<TimerOwner> owner)
{
    return Keep(Timer_Coroutine::SetTimer(std::move(routine), std::move(finish), owner.value_or(mOwner)));
}

std::shared_ptr<TEvent> MsgMesh::RegCYield(Routine routine, std::function<void()> finish)
{
    return Keep(Timer_CYield::SetTimer(std::move(routine), std::move(finish), mOwner));
}

void MsgMesh::Clear()
{
    ClearAllEvent();
    for (const auto& each : std::exchange(mTimers, {}))
        if (const auto timer = each.lock()) timer->StopTimer();
}
