/*
 * Keeps timers in a list and calls those that are due, once per step at most. Ending a timer just
 * sets a flag; the step removes it after its loop, so callbacks can register or end timers
 * meanwhile.
 */
#include "common/ZTTimer.h"

#include "engine/Guarded.h"
#include "engine/time/Time.h"

std::shared_ptr<ZTTimer::Timer> ZTTimer::Register(double callTime, std::function<void()> callback, int tick,
                                                  Owner owner)
{
    if (callTime <= 0 || !callback) return nullptr;
    const double now = Time::RealSeconds();
    return mTimers.emplace_back(
        std::make_shared<Timer>(Timer{callTime, std::move(callback), tick, std::move(owner), now, now}));
}

void ZTTimer::UnRegister(const std::shared_ptr<Timer>& timer)
{
    if (timer) timer->pause = true;
}

void ZTTimer::Step()
{
    const size_t count = mTimers.size(); // those registered meanwhile wait for the next step
    for (size_t i = 0; i < count; ++i)
    {
        // A copy of the pointer, since a callback that registers a timer can move the list's
        // storage.
        const std::shared_ptr<Timer> timer = mTimers[i];
        if (timer->owner.IsGone()) timer->isOver = true;
        timer->currTime = Time::RealSeconds();
        if (timer->isOver || timer->GetLeftTime() < timer->callTime) continue;
        Guarded("ZTTimer", timer->callback);
        // Counts anew from the end of the call, so lost time isn't made up.
        timer->startTime = Time::RealSeconds();
        if (timer->tick > 0 && --timer->tick == 0) timer->isOver = true;
    }
    std::erase_if(mTimers, [](const auto& timer) { return timer->isOver || timer->pause; });
}

void ZTTimer::OnClear()
{
    for (const auto& timer : mTimers) timer->isOver = true;
}
