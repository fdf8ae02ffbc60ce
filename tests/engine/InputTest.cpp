/*
 * Queues more events for two fingers than one frame may show and checks how NextFrame spreads them
 * out.
 */
#include "engine/input/Input.h"

#include "engine/time/Time.h"

#include <gtest/gtest.h>

TEST(InputTest, NoFingerBeginsMovesAndEndsInOneFrame)
{
    ManualClock clock;
    Time::Use(&clock);
    Input::Press(1, {50, 50});
    Input::Press(0, {10, 10});
    Input::Move(0, {20, 10});
    Input::Move(0, {30, 10});
    Input::Release(0);
    Input::Press(0, {25, 10});

    std::string seen;
    for (int frame = 0; frame < 5; ++frame)
    {
        Input::NextFrame();
        for (const Touch& touch : Input::Touches())
            seen += std::to_string(touch.finger) + "BMSEC"[static_cast<size_t>(touch.phase)] +
                    std::to_string(static_cast<int>(touch.delta.x)) + "x" + std::to_string(touch.tapCount) + " ";
        seen += "| ";
    }
    // Finger 0 begins in the first frame; its two moves and the release join into one end with a
    // delta of 20. The new press waits for the third frame and counts as the second tap.
    EXPECT_EQ(seen, "1B0x1 0B0x1 | 1S0x1 0E20x1 | 1S0x1 0B0x2 | 1S0x1 0S0x2 | 1S0x1 0S0x2 | ");
    EXPECT_TRUE(Input::PointerHeld());
    EXPECT_EQ(Input::PointerPosition(), Vector2(25, 10));
    Input::Reset();
}
