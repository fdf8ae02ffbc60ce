/*
 * Starts queued routines while fewer than the limit are in progress. A Timer_Logic calls PlayFun
 * in each update, and a routine that ends later than its first step calls it at once to fill the
 * free place. Playing is over when neither queued nor running routines are left.
 */
#include "framework/timers/Timer_Mix.h"

void Timer_Mix::AddTimer(std::shared_ptr<Timer_Coroutine> timer)
{
    mTimers.push_back(std::move(timer));
    ++MaxNum;
}

void Timer_Mix::Play()
{
    // While it plays, a second timer would call PlayFun twice per update.
    if (!IsOver && mTimerLogic) return;
    IsOver = false;
    mTimerLogic = Timer_Logic::SetTimer([this](Timer_Logic&) { return PlayFun(); }, 0, this);
}

Routine Timer_Mix::WaitPlay()
{
    Play();
    co_await Until([this] { return IsOver; });
}

/// Starts the next routine if there is room for it.
float Timer_Mix::PlayFun()
{
    do
    {
        if (mProgressTimers.size() >= mMaxUse) return 0;
        if (mTimers.empty())
        {
            if (!mProgressTimers.empty()) return 0;
            IsOver = true;
            return -1;
        }
        const auto timer = mTimers.front();
        mTimers.pop_front();
        mProgressTimers.push_back(timer);
        // Added before Start, since the routine may end in its first step.
        timer->AddEndCallBack(WhileAlive(this, [this](Timer_Coroutine& ended) { FinishEvent(ended); }));
        isStarting = true;
        hasEnded = false;
        timer->Start();
        isStarting = false;
    } while (hasEnded);
    return 0;
}

void Timer_Mix::FinishEvent(const Timer_Coroutine& timer)
{
    std::erase_if(mProgressTimers, [&](const auto& each) { return each.get() == &timer; });
    ++CurNum;
    if (mUpdateAction) mUpdateAction(*this);
    if (isStarting)
        hasEnded = true; // PlayFun goes on by itself: calling it here would go one call deeper with every routine
    else
        PlayFun();
}

void Timer_Mix::Clear()
{
    if (mTimerLogic) mTimerLogic->StopTimer();
    IsOver = true;
    mTimers.clear();
    for (const auto& timer : std::exchange(mProgressTimers, {})) timer->StopTimer();
}

void Timer_Mix::Reset()
{
    Clear();
    // Play does nothing while a timer is held and IsOver is false.
    mTimerLogic = nullptr;
    IsOver = false;
    MaxNum = CurNum = 0;
}
