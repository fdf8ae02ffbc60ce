/*
 * Runs coroutines frame by frame on a clock set by hand and compares the text they leave behind.
 * Frame moves the clock, begins the next frame and then steps the routines, so that they see the
 * new time. The fixture itself can own routines, which lets a test end their owner.
 */
#include "engine/scene/Routine.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>

namespace
{
class RoutineTest : public testing::Test, public Trackable
{
protected:
    RoutineTest() { Time::Use(&clock); }
    // The clock is a member and goes with the fixture, so Time must let go of it first.
    ~RoutineTest() override { Time::Use(nullptr); }

    void Frame(double seconds = 0.1)
    {
        clock.Advance(seconds);
        Time::NextFrame();
        Routines::Step();
    }
    Routine Inner(bool fail)
    {
        done += "inner ";
        co_await NextFrame();
        if (fail) throw std::runtime_error("broken");
        done += "over ";
    }
    Routine Outer(bool fail)
    {
        // Writes "end" whenever the routine's frame is destroyed, whether it ran through or was
        // stopped halfway.
        const AtEnd atEnd([this] { done += "end"; });
        try
        {
            co_await Inner(fail);
        }
        catch (const std::exception& failure)
        {
            done += failure.what() + std::string(" ");
        }
        // Stands after the handler because C++ allows no co_await inside a catch block.
        co_await Seconds(0.25f);
        done += "later ";
    }

    ManualClock clock;
    std::string done;
};
} // namespace

TEST_F(RoutineTest, WaitsForFramesRoutinesAndSeconds)
{
    const RunningRoutine running = Routines::Start(this, Outer(false));
    // Start runs the routine at once up to its first wait, before any frame.
    EXPECT_EQ(done, "inner ");
    Frame();
    EXPECT_EQ(done, "inner over ");
    Frame();
    Frame();
    EXPECT_TRUE(running.IsRunning());
    // The wait for 0.25 seconds begins in the first frame. The next two bring it to 0.2, and this
    // one to 0.3.
    Frame();
    EXPECT_EQ(done, "inner over later end");
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(RoutineTest, HandsFailuresToWhoWaits)
{
    Routines::Start(this, Outer(true));
    Frame();
    // The failure reaches the outer routine's handler. "end" is missing because that routine is
    // still waiting for its seconds.
    EXPECT_EQ(done, "inner broken ");
}

TEST_F(RoutineTest, EndsWithItsOwnerAndWhenStopped)
{
    Routines::Start(this, Outer(false));
    EndLife();
    Frame();
    EXPECT_EQ(done, "inner end");

    done.clear();
    RunningRoutine running = Routines::Start({}, Outer(false));
    // Takes effect at once, with no frame in between.
    running.Stop();
    EXPECT_EQ(done, "inner end");

    done.clear();
    const auto stopSelf = [](RunningRoutine& self, std::string& done) -> Routine
    {
        // The first wait lets Start return and the handle be assigned; before that, self would
        // still refer to the earlier routine.
        co_await NextFrame();
        self.Stop();
        // Stopping itself does not cut a routine off in mid-step. It runs on to its next wait and
        // is not resumed from there.
        done += "rest of the step";
        co_await NextFrame();
        done += "never";
    };
    running = Routines::Start({}, stopSelf(running, done));
    Frame();
    Frame();
    EXPECT_EQ(done, "rest of the step");
}

TEST_F(RoutineTest, WhatItWaitsForMayHoldObjects)
{
    const auto waitFor = [](std::shared_ptr<bool> sign) -> Routine { co_await Until([sign] { return *sign; }); };
    const auto sign = std::make_shared<bool>(false);
    const RunningRoutine running = Routines::Start(this, waitFor(sign));
    Frame();
    EXPECT_TRUE(running.IsRunning());
    *sign = true;
    Frame();
    EXPECT_FALSE(running.IsRunning());
    // The routine's parameter and the condition's capture each held a share, and both are gone
    // once the routine ends.
    EXPECT_EQ(sign.use_count(), 1);
}
