/*
 * Drives the repeating timers with a clock moved by hand, writing a letter for each call. Time
 * passes only through the helper step, which advances the clock, runs the timers and returns what
 * was written since the last time.
 */
#include "common/ZTTimer.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>
#include <string>

TEST(ZTTimerTest, CallsAfterRealSecondsUntilItIsOver)
{
    ManualClock clock;
    Time::Use(&clock);
    ZTTimer& timers = ZTTimer::Instance();
    std::string happened;
    const auto write = [&](const char* text) { return [&, text] { happened += text; }; };
    const auto step = [&](double seconds)
    {
        clock.Advance(seconds);
        timers.Step();
        return std::exchange(happened, {});
    };

    EXPECT_EQ(timers.Register(0, write("never")), nullptr);
    EXPECT_EQ(timers.Register(1, nullptr), nullptr);
    const auto endless = timers.Register(0.5, write("a"));
    // Adds a timer while the timers are running and then throws; neither may disturb the others,
    // and the throw still uses up one of its two calls.
    timers.Register(
        0.5,
        [&]
        {
            timers.Register(0.25, write("c"), 1);
            happened += 'b';
            throw std::runtime_error("broken");
        },
        2);
    EXPECT_EQ(step(0.25), "");
    EXPECT_EQ(endless->GetLeftTime(), 0.25);
    EXPECT_EQ(step(5), "ab") << "late by several times, called once";
    // c counts from the step that registered it.
    EXPECT_EQ(step(0.25), "c");
    EXPECT_EQ(step(0.25), "ab");
    timers.UnRegister(endless);
    // The removed timer is called once more, and b has used up its two calls.
    EXPECT_EQ(step(5), "ac") << "its last due call";

    timers.Register(1, write("d"));
    timers.Register(1, [&] { timers.Clear(); });
    timers.Register(1, write("e"));
    // Clear() takes effect at once: e was due in this same step and is dropped.
    EXPECT_EQ(step(1), "d") << "the scene has changed";
    EXPECT_EQ(step(1), "");
    // The clock is a local variable, so it must not stay in use.
    Time::Use(nullptr);
}
