#pragma once

#include "framework/timers/TimerEvent.h"

#include <functional>

/// Calls back after a time, again and again:
///
///     Timer_Logic::SetTimer([this](Timer_Logic&) { Blink(); return 0.5f; }, 2, this);
class Timer_Logic final : public TimerEvent
{
public:
    /// Gives the seconds until the next call: 0 for the next update, below 0 for never.
    using TimerCall = std::function<float(Timer_Logic&)>;

    Timer_Logic(TimerCall call, float wait, TimerOwner owner);
    /// Starts one that is first called after `wait` seconds.
    static std::shared_ptr<Timer_Logic> SetTimer(TimerCall call, float wait, TimerOwner owner = {});
    /// For what is called a single time: `SetTimer(Once([this] { Blink(); }), 2, this)`.
    static TimerCall Once(std::function<void()> call);

    float PlayLogic(float timeDp) override;
    void ResetData() override;

    float delayTime = 0; ///< seconds since the update before this call

private:
    TimerCall mCallBack;
    float mWaitTime;
};
