/*
 * Runs a function on its own thread and brings its results back to the main thread. The worker
 * adds them to a list under a lock, and Deliver takes them out and calls back. Working keeps a
 * timer alive until its thread is over and its last results are delivered.
 */
#include "framework/timers/Timer_Thread.h"

#include "engine/Guarded.h"

namespace
{
/// Those that run or have results to deliver. Those left at the end of the program are stopped and waited for.
std::vector<std::shared_ptr<Timer_Thread>>& Working()
{
    static std::vector<std::shared_ptr<Timer_Thread>> working;
    return working;
}
} // namespace

std::shared_ptr<Timer_Thread> Timer_Thread::SetTimer(ThreadCall call, TimerOwner owner)
{
    const auto timer = std::make_shared<Timer_Thread>();
    timer->SetBody(std::move(owner));
    timer->mThreadCallBack = std::move(call);
    // Started after the owner and the function are set, as Run reads both at once.
    timer->mThread = std::jthread([self = timer.get()](const std::stop_token& stop) { self->Run(stop); });
    Working().push_back(timer);
    return timer;
}

void Timer_Thread::StopTimer()
{
    TEvent::StopTimer();
    mThread.request_stop();
}

void Timer_Thread::Run(const std::stop_token& stop)
{
    float next = 0;
    while (next >= 0 && !stop.stop_requested() && !body.owner.IsGone())
    {
        ThreadResult result;
        if (!Guarded(body.name, [&] { next = mThreadCallBack(*this, result); })) next = -1;
        if (!result.callBack) continue;
        const std::lock_guard guard(resultLock);
        results.push_back(std::move(result));
    }
    // Set after the last result is stored, so a Deliver that reads true finds them all.
    isOver = true;
}

void Timer_Thread::Deliver()
{
    // A copy, as callbacks may start threads and finished ones are erased below.
    for (const auto& timer : std::vector(Working()))
    {
        const bool isLast = timer->isOver; // read first: what comes in meanwhile is for the next time
        std::vector<ThreadResult> results;
        {
            const std::lock_guard guard(timer->resultLock);
            // Taken out under the lock but called without it, so the thread need not wait for the
            // callbacks.
            results.swap(timer->results);
        }
        for (ThreadResult& result : results)
            if (!timer->body.owner.IsGone()) Guarded(timer->body.name, [&] { result.callBack(*timer, result.value); });
        if (!isLast) continue;
        timer->state = ES_Stop;
        std::erase(Working(), timer);
    }
}
