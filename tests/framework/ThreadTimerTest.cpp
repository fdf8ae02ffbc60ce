/*
 * Runs timer passes on a worker thread while the test thread plays the main loop by updating the
 * timer machine. A pass fills in a value and a callback, and the callback is run later on the main
 * thread. The tests also check that a timer stops when its owner ends or its pass throws.
 */
#include "framework/timers/Timer_Thread.h"
#include "framework/timers/ZTimerController.h"

#include <gtest/gtest.h>

namespace
{
void FramesUntil(const std::function<bool()>& done)
{
    // A turn sleeps at least a millisecond, so a timer that never ends is given up after 5 s or
    // more, and the expectations after the call fail.
    for (int i = 0; i < 5000 && !done(); ++i)
    {
        ZTimerController::Machine().Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
} // namespace

TEST(ThreadTimerTest, BringsResultsToTheMainThread)
{
    const auto mainThread = std::this_thread::get_id();
    std::string results;
    std::thread::id worker;
    int passes = 0;
    const auto timer = Timer_Thread::SetTimer(
        [&](Timer_Thread&, Timer_Thread::ThreadResult& result)
        {
            worker = std::this_thread::get_id();
            result.value = ++passes;
            result.callBack = [&](Timer_Thread&, std::any& value)
            {
                EXPECT_EQ(std::this_thread::get_id(), mainThread);
                results += std::to_string(std::any_cast<int>(value)) + " ";
            };
            // Zero asks for another pass and a negative number ends the timer, so 0, 0, -1 give
            // the results 1, 2 and 3.
            return passes < 3 ? 0.0f : -1.0f;
        });
    FramesUntil([&] { return !timer->IsValid(); });
    EXPECT_EQ(results, "1 2 3 ");
    EXPECT_NE(worker, mainThread);
}

TEST(ThreadTimerTest, EndsWithItsOwnerAndAfterAFailure)
{
    struct Unit : Trackable
    {
        using Trackable::EndLife;
    } unit;
    const auto pass = [](Timer_Thread&, Timer_Thread::ThreadResult& result)
    {
        result.callBack = [](Timer_Thread&, std::any&) { FAIL() << "its owner is gone"; };
        return 0.0f;
    };
    const auto owned = Timer_Thread::SetTimer(pass, &unit);
    // The owner ends before the first Update here, so even a pass already made may not bring its
    // callback.
    unit.EndLife();
    const auto broken = Timer_Thread::SetTimer([](Timer_Thread&, Timer_Thread::ThreadResult&) -> float
                                               { throw std::runtime_error("broken"); });
    FramesUntil([&] { return owned->State() == TEvent::ES_Stop && broken->State() == TEvent::ES_Stop; });
    EXPECT_EQ(owned->State(), TEvent::ES_Stop);
    EXPECT_EQ(broken->State(), TEvent::ES_Stop);
}
