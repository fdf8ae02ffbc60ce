/*
 * Counts updates down and calls back when none are left to skip. The machine plays it in the
 * skipped updates too, so its frequency counts them as well. The callback's result becomes the new
 * count, and a negative one ends the timer.
 */
#include "framework/timers/Timer_Frequency.h"

#include "framework/timers/ZTimerController.h"

Timer_Frequency::Timer_Frequency(TimerFun call, int count, TimerOwner owner)
    : mFunBack(std::move(call)), mDelayValue(count), mDelayFrequen(count)
{
    SetBody(std::move(owner));
}

std::shared_ptr<Timer_Frequency> Timer_Frequency::SetTimerEx(TimerFun call, int count, TimerOwner owner)
{
    return ZTimerController::SetTimer(std::make_shared<Timer_Frequency>(std::move(call), count, std::move(owner)));
}

std::shared_ptr<Timer_Frequency> Timer_Frequency::SetTimer(TimerCall call, int count, TimerOwner owner)
{
    const auto once = [call = std::move(call)](Timer_Frequency& timer)
    {
        call(timer);
        return -1;
    };
    return SetTimerEx(once, count, std::move(owner));
}

float Timer_Frequency::PlayLogic(float)
{
    // With a count of 2 the first two updates turn it to 1 and 0, and the third calls back.
    if (mDelayFrequen-- > 0) return 0;
    mDelayFrequen = mFunBack(*this);
    return mDelayFrequen < 0 ? -1 : 0;
}

void Timer_Frequency::ResetData()
{
    mDelayFrequen = mDelayValue;
    SetNextTime(0);
    TimerEvent::ResetData();
}
