/*
 * Calls back when its time has come and hands the answer to the machine as the next wait. The
 * first wait runs from construction, not from the first update. A reset begins that same wait
 * anew.
 */
#include "framework/timers/Timer_Logic.h"

#include "framework/timers/ZTimerController.h"

Timer_Logic::Timer_Logic(TimerCall call, float wait, TimerOwner owner) : mCallBack(std::move(call)), mWaitTime(wait)
{
    SetBody(std::move(owner));
    SetNextTime(wait);
}

std::shared_ptr<Timer_Logic> Timer_Logic::SetTimer(TimerCall call, float wait, TimerOwner owner)
{
    return ZTimerController::SetTimer(std::make_shared<Timer_Logic>(std::move(call), wait, std::move(owner)));
}

Timer_Logic::TimerCall Timer_Logic::Once(std::function<void()> call)
{
    return [call = std::move(call)](Timer_Logic&)
    {
        call();
        return -1.0f;
    };
}

float Timer_Logic::PlayLogic(float timeDp)
{
    delayTime = timeDp;
    // The next wait counts from the end of this call: due at 1000 ms but run at 1016, an answer of
    // 0.5 gives 1516.
    return mCallBack(*this);
}

void Timer_Logic::ResetData()
{
    SetNextTime(mWaitTime);
    TimerEvent::ResetData();
}
