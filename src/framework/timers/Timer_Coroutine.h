#pragma once

#include "engine/scene/Routine.h"
#include "framework/timers/TimerEvent.h"

#include <any>
#include <functional>
#include <memory>
#include <vector>

/// A routine that can be paused and tells of its end. It is stepped once a frame; the first step runs inside SetTimer.
class Timer_Coroutine final : public TEvent, public std::enable_shared_from_this<Timer_Coroutine>
{
public:
    using TimerCall = std::function<void(Timer_Coroutine&)>;

    explicit Timer_Coroutine(Routine routine, TimerCall finish = {}, TimerOwner owner = {});
    static std::shared_ptr<Timer_Coroutine> SetTimer(Routine routine, TimerCall finish = {}, TimerOwner owner = {});
    /// Starts one that was made without SetTimer, once.
    void Start();

    /// Called whatever ends the routine: its last step, a stop, a failure or the end of its owner. The `finish`
    /// callback comes before it and only after the last step.
    void AddEndCallBack(TimerCall call) { mEndCallBack.push_back(std::move(call)); }
    /// Ends the routine now; StopTimer ends it at its next step.
    void StopDepthTimer();

    std::any result; ///< for those who use the routine

private:
    static Routine Run(std::shared_ptr<Timer_Coroutine> timer);
    void End();

    Routine mTor;
    TimerCall mFinishEvent;
    std::vector<TimerCall> mEndCallBack;
    RunningRoutine running;
    bool isFinished = false; // has run its last step
};
