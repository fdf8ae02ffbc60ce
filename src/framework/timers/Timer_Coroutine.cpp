/*
 * Wraps a routine in a second one, Run, that steps it each frame, leaves it alone while paused and
 * reports its end. Run holds the timer by shared_ptr and so keeps it alive. However Run ends, its
 * AtEnd guard calls End.
 */
#include "framework/timers/Timer_Coroutine.h"

#include "engine/Guarded.h"

Timer_Coroutine::Timer_Coroutine(Routine routine, TimerCall finish, TimerOwner owner)
    : mTor(std::move(routine)), mFinishEvent(std::move(finish))
{
    SetBody(std::move(owner));
}

std::shared_ptr<Timer_Coroutine> Timer_Coroutine::SetTimer(Routine routine, TimerCall finish, TimerOwner owner)
{
    const auto timer = std::make_shared<Timer_Coroutine>(std::move(routine), std::move(finish), std::move(owner));
    timer->Start();
    return timer;
}

void Timer_Coroutine::Start() { running = Routines::Start(body.owner, Run(shared_from_this()), body.name); }

void Timer_Coroutine::StopDepthTimer()
{
    // The state comes first: End runs inside Stop and would otherwise log that the owner is gone.
    StopTimer();
    running.Stop();
}

Routine Timer_Coroutine::Run(std::shared_ptr<Timer_Coroutine> timer)
{
    const AtEnd atEnd([&timer] { timer->End(); });
    while (timer->state != ES_Stop)
    {
        if (timer->state != ES_Pause)
        {
            bool goesOn = false;
            // A failure leaves goesOn false, which also counts as finished; the stopped state is
            // what keeps End from calling finish.
            if (!Guarded(timer->body.name, [&] { goesOn = timer->mTor.Step(); })) timer->StopTimer();
            timer->isFinished = !goesOn;
            if (!goesOn) co_return;
        }
        co_await NextFrame();
    }
}

void Timer_Coroutine::End()
{
    mTor = {}; // runs what the routine itself does at its end
    if (!isFinished && state != ES_Stop)
        Log::Info("<color=#660000>" + body.name + ":实体已删除,但是定时器没有清空....</color>");
    if (isFinished && IsValid() && mFinishEvent) Guarded(body.name, [this] { mFinishEvent(*this); });
    for (size_t i = 0; i < mEndCallBack.size(); ++i) Guarded(body.name, [&] { mEndCallBack[i](*this); });
}
