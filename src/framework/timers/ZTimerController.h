#pragma once

#include "framework/managers/ZBaseController.h"
#include "framework/timers/TimerEvent.h"

#include <memory>
#include <vector>

/// Calls the timers that are due, once a frame. Of those due together the one placed last comes first. Timers placed
/// during an update wait for the next one.
class TimerMachine
{
public:
    void Place(std::shared_ptr<TimerEvent> timer);
    /// At the start of the next update: for timers that are resumed or reset.
    void PlaceLater(std::shared_ptr<TimerEvent> timer);
    void Update();
    void Clear();

private:
    bool Play(TimerEvent& timer, float passed) const;

    std::vector<std::shared_ptr<TimerEvent>> running; // one that leaves during an update leaves a hole
    std::vector<std::shared_ptr<TimerEvent>> waiting;
    double time = 0; // ms, of the current or last update
};

/// Steps all timers of the game; stands on the entry object.
class ZTimerController final : public ZBaseController<ZTimerController>
{
public:
    static TimerMachine& Machine();

    /// Starts a timer made by hand; the usual ones have a SetTimer of their own.
    template <class T>
    static std::shared_ptr<T> SetTimer(std::shared_ptr<T> timer)
    {
        Machine().Place(timer);
        return timer;
    }

    void OnUpdate() override { Machine().Update(); }
    void End() override { Machine().Clear(); }
};
