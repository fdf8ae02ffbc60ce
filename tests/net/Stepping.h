#pragma once

#include "engine/time/Time.h"
#include "net/transports/OneThreadSynchronizationContext.h"

#include <chrono>

/// The game's time while it exists. In a fixture it comes before whatever looks at the time.
class SteppedClock
{
public:
    SteppedClock() { Time::Use(&clock); }
    ~SteppedClock() { Time::Use(nullptr); }
    void Advance(double seconds) { clock.Advance(seconds); }
    /// Only the calendar is set forward, or back.
    void SetCalendar(int64_t seconds) { clock.SetCalendar(seconds * 1000); }

private:
    ManualClock clock;
};

/// Runs frames until the condition holds; false when it takes longer than any sound run, however busy the machine is.
template <class Done, class Frame>
bool StepUntil(Done done, Frame frame)
{
    const auto start = std::chrono::steady_clock::now();
    while (!done())
    {
        if (std::chrono::steady_clock::now() - start > std::chrono::minutes(5)) return false;
        OneThreadSynchronizationContext::Instance().UpdateAfter(1);
        frame();
    }
    return true;
}
