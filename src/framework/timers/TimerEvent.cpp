/*
 * Keeps the state and times of a timer through pause, resume and reset. A paused or stopped timer
 * stays in the machine's list until the next update drops it. Resuming and resetting put it on the
 * waiting list, for which a shared_ptr must already own it.
 */
#include "framework/timers/TimerEvent.h"

#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/timers/ZTimerController.h"

TimerOwner::TimerOwner(const Component* component) : owner(component)
{
    if (component) name = component->Object().Name();
}

TEvent::TEvent() : startTime(Now()) {}

double TEvent::Now() { return static_cast<double>(ScriptsTime::GetTimes()); }
float TEvent::TotalTime() const { return static_cast<float>((Now() - startTime) / 1000); }

void TEvent::PauseTimer(bool isPause)
{
    // A stopped or resetting timer keeps its state.
    if (state == (isPause ? ES_Normal : ES_Pause)) state = isPause ? ES_Pause : ES_Normal;
}

bool TEvent::ResetTimer()
{
    if (body.owner.IsGone())
    {
        Log::Error(body.name + ":定时器实体已删除,无法重置");
        return false;
    }
    state = ES_Reset;
    return true;
}

void TEvent::ResetData()
{
    startTime = Now();
    state = ES_Normal;
}

void TimerEvent::PauseTimer(bool next)
{
    isPause = next;
    const EventState before = state;
    TEvent::PauseTimer(next);
    if (state == before) return;
    if (state == ES_Pause)
    {
        pauseTime = Now();
        return;
    }
    // Both times move on by the length of the pause: due at 5000, paused at 2000 and resumed at
    // 9000, it is due at 12000, still 3000 ms away.
    const double paused = Now() - pauseTime;
    startTime += paused;
    nextTime += paused;
    ZTimerController::Machine().PlaceLater(shared_from_this());
}

bool TimerEvent::ResetTimer()
{
    if (!TEvent::ResetTimer()) return false;
    // Drops an older pause; one asked for after this is kept for ResetData.
    isPause = false;
    ZTimerController::Machine().PlaceLater(shared_from_this());
    return true;
}

void TimerEvent::ResetData()
{
    frequency = 0;
    TEvent::ResetData();
    if (!isPause) return; // asked for while the reset was on its way
    state = ES_Pause;
    pauseTime = Now();
}
