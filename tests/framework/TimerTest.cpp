/*
 * Drives timers by hand: the manual clock is moved, the machine is updated once, and calls add
 * letters to a string that the test then takes. Timer_Logic counts seconds and takes its next
 * delay from what the call returns, a negative number ending it; Timer_Frequency counts updates.
 * Timers due in the same update are called from the last placed to the first.
 */
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/timers/Timer_Frequency.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/timers/ZTimerController.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>
#include <string>

namespace
{
class TimerTest : public testing::Test, public Trackable
{
protected:
    TimerTest() { Time::Use(&clock); }
    // The clock is a member, so Time must let go of it before it is destroyed.
    ~TimerTest() override { Time::Use(nullptr); }

    void Frame(double seconds = 0.1)
    {
        clock.Advance(seconds);
        ZTimerController::Machine().Update();
    }
    /// Adds its letter at each call.
    Timer_Logic::TimerCall Write(char letter, float next)
    {
        return [this, letter, next](Timer_Logic&)
        {
            happened += letter;
            return next;
        };
    }
    std::string Happened() { return std::exchange(happened, {}); }

    ManualClock clock;
    std::string happened;
};
} // namespace

TEST_F(TimerTest, CallsWhatIsDueLastPlacedFirst)
{
    const auto everyFrame = Timer_Logic::SetTimer(Write('a', 0), 0);
    Timer_Logic::SetTimer(Write('b', 0.2f), 0.3f);
    Timer_Logic::SetTimer(
        [&](Timer_Logic&)
        {
            Timer_Logic::SetTimer(Write('d', -1), 0);
            happened += 'c';
            return -1.0f;
        },
        0);

    Frame();
    EXPECT_EQ(Happened(), "ca") << "a timer made during an update waits for the next";
    EXPECT_FLOAT_EQ(everyFrame->delayTime, 0.1f);
    Frame();
    EXPECT_EQ(Happened(), "da");
    // b is called at 0.3 s and asks for 0.2 s more, so again at 0.5 s; a is called in each frame:
    // ba, a, ba, a.
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(Happened(), "baabaa") << "due after 0.3 s, then counted from the call";
}

TEST_F(TimerTest, PausesStopsAndBeginsAnew)
{
    // Long runs must not make the clock coarse.
    clock.Advance(40 * 24 * 3600);
    const auto timer = Timer_Logic::SetTimer(Write('x', -1), 10);
    Frame(4);
    timer->PauseTimer(true);
    Frame(20);
    timer->PauseTimer(false);
    // Paused time does not count: 4 + 5.999 = 9.999 s of the 10. At forty days, or 3,456,000 s, a
    // float moves in steps of 0.25 s and would lose the last 0.001 s.
    Frame(5.999);
    EXPECT_EQ(Happened(), "");
    Frame(0.001);
    EXPECT_EQ(Happened(), "x");

    EXPECT_TRUE(timer->ResetTimer());
    timer->PauseTimer(true); // before the reset has taken place
    Frame();
    Frame(100);
    timer->PauseTimer(false);
    Frame(9.999);
    EXPECT_EQ(Happened(), "");
    Frame(0.001);
    EXPECT_EQ(Happened(), "x");

    timer->ResetTimer();
    timer->StopTimer();
    Frame(100);
    EXPECT_EQ(Happened(), "");
}

TEST_F(TimerTest, EndsWithItsOwnerAndAfterAFailure)
{
    LogLines lines;
    SceneObject& object = SceneObject::Create("Lamp");
    Component& owner = object.Add<ZTimerController>();
    const auto owned = Timer_Logic::SetTimer(Write('o', 0), 0, &owner);
    Timer_Logic::SetTimer(Write('x', 0), 0);
    Timer_Logic::SetTimer([](Timer_Logic&) -> float { throw std::runtime_error("broken"); }, 0, &owner);
    Frame();
    Frame();
    // The throwing timer, placed last, is called first, yet the others get their turn. It is
    // logged once in two frames, so it was not called again.
    EXPECT_EQ(Happened(), "xoxo");
    EXPECT_EQ(lines.Take(), "E FAILURE Lamp: broken\n");

    EndLife();
    object.Destroy();
    Frame();
    EXPECT_EQ(Happened(), "");
    EXPECT_FALSE(owned->ResetTimer());
    EXPECT_EQ(lines.Take(), "E Lamp:定时器实体已删除,无法重置\n");
}

TEST_F(TimerTest, CountsUpdates)
{
    std::string calls;
    int frame = 0;
    const auto note = [&](char letter) { calls += letter + std::to_string(frame) + " "; };
    Timer_Frequency::SetTimer([&](Timer_Frequency&) { note('a'); }, 0);
    Timer_Frequency::SetTimer([&](Timer_Frequency&) { note('b'); }, 3);
    const auto noteTwice = [&](Timer_Frequency&)
    {
        note('c');
        return frame < 4 ? 2 : -1;
    };
    Timer_Frequency::SetTimerEx(noteTwice, 0);
    while (++frame < 10) Frame();
    // The number is how many updates are let pass: 0 calls at 1, 3 calls at 4, and c, asking for 2
    // at 1, skips 2 and 3.
    EXPECT_EQ(calls, "c1 a1 c4 b4 ");
}
