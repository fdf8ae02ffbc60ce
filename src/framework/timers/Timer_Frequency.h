#pragma once

#include "framework/timers/TimerEvent.h"

#include <functional>

/// Calls back after a number of updates, whatever time they take.
class Timer_Frequency final : public TimerEvent
{
public:
    using TimerCall = std::function<void(Timer_Frequency&)>;
    /// Gives the number of updates to leave out before the next call; below 0 ends the timer.
    using TimerFun = std::function<int(Timer_Frequency&)>;

    Timer_Frequency(TimerFun call, int count, TimerOwner owner);
    /// Starts one that leaves out `count` updates and is called once.
    static std::shared_ptr<Timer_Frequency> SetTimer(TimerCall call, int count, TimerOwner owner = {});
    static std::shared_ptr<Timer_Frequency> SetTimerEx(TimerFun call, int count, TimerOwner owner = {});

    float PlayLogic(float timeDp) override;
    void ResetData() override;

private:
    TimerFun mFunBack;
    int mDelayValue;
    int mDelayFrequen;
};
