/*
 * Plays the due timers in one pass per frame. Update first delivers thread results, then places
 * resumed and reset timers, then walks the running list from back to front. A timer that leaves
 * during the walk is replaced by null, so the indexes hold; the holes are removed at the end.
 */
#include "framework/timers/ZTimerController.h"

#include "engine/Guarded.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/timers/Timer_Thread.h"

#include <algorithm>

void TimerMachine::Place(std::shared_ptr<TimerEvent> timer)
{
    size_t& place = timer->runningPlace;
    // The stored place may be out of date, so the pointer is compared too.
    if (place < running.size() && running[place] == timer) running[place] = nullptr;
    if (timer->state == TEvent::ES_Pause) return;
    place = running.size();
    running.push_back(std::move(timer));
}

void TimerMachine::PlaceLater(std::shared_ptr<TimerEvent> timer)
{
    size_t& place = timer->waitingPlace;
    if (place < waiting.size() && waiting[place] == timer) return;
    place = waiting.size();
    waiting.push_back(std::move(timer));
}

void TimerMachine::Update()
{
    Timer_Thread::Deliver();
    const auto now = static_cast<double>(ScriptsTime::GetTimes());
    const auto passed = static_cast<float>((now - time) / 1000);
    time = now;

    const auto placed = std::exchange(waiting, {});
    // Backwards, since the walk below starts at the back: the one asked for first is played first.
    for (auto timer = placed.rbegin(); timer != placed.rend(); ++timer)
    {
        if ((*timer)->state == TEvent::ES_Reset) (*timer)->ResetData();
        Place(*timer);
    }

    for (size_t i = running.size(); i-- > 0;)
    {
        const std::shared_ptr<TimerEvent> timer = running[i];
        // The call may have placed the timer anew or cleared the list, so its old place is checked
        // again.
        if (timer && !Play(*timer, passed) && running[i] == timer) running[i] = nullptr;
    }
    if (std::erase(running, nullptr) == 0) return;
    for (size_t i = 0; i < running.size(); ++i) running[i]->runningPlace = i;
}

/// False when the timer leaves the running ones.
bool TimerMachine::Play(TimerEvent& timer, float passed) const
{
    if (!timer.IsValid())
    {
        timer.StopTimer();
        return false;
    }
    // Paused or resetting: PlaceLater brings it back.
    if (timer.state != TEvent::ES_Normal) return false;
    if (timer.nextTime > time) return true;
    // Stays negative if PlayLogic throws, which ends the timer.
    float wait = -1;
    ++timer.frequency;
    Guarded(timer.body.name, [&] { wait = timer.PlayLogic(passed); });
    if (wait < 0)
        timer.StopTimer();
    else
        timer.SetNextTime(wait);
    return wait >= 0;
}

void TimerMachine::Clear()
{
    std::fill(running.begin(), running.end(), nullptr); // an update may be under way
    waiting.clear();
}

TimerMachine& ZTimerController::Machine()
{
    static TimerMachine& machine = *new TimerMachine; // never destroyed: timers are stopped until the very end
    return machine;
}
