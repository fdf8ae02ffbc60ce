#pragma once

#include "framework/timers/Timer_Coroutine.h"
#include "framework/timers/Timer_Logic.h"

#include <deque>
#include <functional>
#include <memory>
#include <vector>

/// Runs many routines, at most some of them at once, and tells how far it is.
class Timer_Mix final : public Trackable
{
public:
    explicit Timer_Mix(int max) : mMaxUse(static_cast<size_t>(max)) {}
    ~Timer_Mix() { Clear(); }

    /// Adds a routine that has not been started.
    void AddTimer(std::shared_ptr<Timer_Coroutine> timer);
    void Play();
    /// Plays and waits until all have ended.
    Routine WaitPlay();
    /// Called after the end of each routine.
    void OnUpdate(std::function<void(Timer_Mix&)> call) { mUpdateAction = std::move(call); }
    /// Stops those that run and forgets the others.
    void Clear();
    /// The same, and counts from the beginning.
    void Reset();

    bool IsOver = false;
    int MaxNum = 0; ///< added since the last reset
    int CurNum = 0; ///< ended since the last reset

private:
    float PlayFun();
    void FinishEvent(const Timer_Coroutine& timer);

    size_t mMaxUse;
    std::deque<std::shared_ptr<Timer_Coroutine>> mTimers;
    std::vector<std::shared_ptr<Timer_Coroutine>> mProgressTimers;
    std::shared_ptr<Timer_Logic> mTimerLogic;
    std::function<void(Timer_Mix&)> mUpdateAction;
    bool isStarting = false; // a routine is taking its first step
    bool hasEnded = false;   // it ended with it
};
