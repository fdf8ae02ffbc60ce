/*
 * Steps a routine once per update until it has no more steps, then calls a finish callback. The
 * machine drives it: 0 asks for the next update, -1 ends the timer. If the owner goes or a step
 * throws, the callback is not run.
 */
#pragma once

#include "engine/scene/Routine.h"
#include "framework/timers/ZTimerController.h"

#include <functional>

/// A routine that is stepped with the timers, from their next update on.
class Timer_CYield final : public TimerEvent
{
public:
    Timer_CYield(Routine routine, std::function<void()> finish, TimerOwner owner)
        : mTor(std::move(routine)), mFinishEvent(std::move(finish))
    {
        SetBody(std::move(owner));
    }
    static std::shared_ptr<Timer_CYield> SetTimer(Routine routine, std::function<void()> finish = {},
                                                  TimerOwner owner = {})
    {
        return ZTimerController::SetTimer(
            std::make_shared<Timer_CYield>(std::move(routine), std::move(finish), std::move(owner)));
    }

    float PlayLogic(float) override
    {
        if (mTor.Step()) return 0;
        // Taken out of the member before the call, so it runs once at most.
        if (const auto finish = std::exchange(mFinishEvent, {})) finish();
        return -1;
    }

private:
    Routine mTor;
    std::function<void()> mFinishEvent; // after its last step
};
