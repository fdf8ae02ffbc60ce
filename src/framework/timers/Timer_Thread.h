#pragma once

#include "framework/timers/TimerEvent.h"

#include <any>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

/// Calls a function on a thread of its own, again and again until it gives a value below 0, is stopped or its owner is
/// gone. The function sets its own pace; it touches nothing of the game and hands its results to the main thread.
class Timer_Thread final : public TEvent
{
public:
    struct ThreadResult
    {
        std::function<void(Timer_Thread&, std::any& value)> callBack; ///< runs on the main thread at its next update
        std::any value;
    };
    using ThreadCall = std::function<float(Timer_Thread&, ThreadResult&)>;

    static std::shared_ptr<Timer_Thread> SetTimer(ThreadCall call, TimerOwner owner = {});
    void StopTimer() override;

    /// Runs the callbacks of all results that have come in. The timers' machine calls it at each update.
    static void Deliver();

private:
    void Run(const std::stop_token& stop);

    ThreadCall mThreadCallBack;
    std::mutex resultLock;
    std::vector<ThreadResult> results;
    std::atomic<bool> isOver = false;
    std::jthread mThread; // the last member: it ends before the others go
};
