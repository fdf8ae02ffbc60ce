/*
 * Moves made-up fingers over a touch controller and checks which gestures it reports. The
 * listeners append one word for each event to a shared string and add up turn and tilt, so a test
 * compares the order of events as text. The controller gets a step of the driver after each change
 * of the fingers.
 */
#include "app/Driver.h"
#include "engine/scene/SceneObject.h"
#include "world/scene/TouchInputController.h"

#include <gtest/gtest.h>

class TouchInputTest : public testing::Test
{
protected:
    TouchInputTest()
    {
        input.OnInputClick.Add(&input, [this](Vector2, bool isSecond, bool isLong)
                               { heard += isSecond ? "double "
                                          : isLong ? "long "
                                                   : "tap "; });
        input.OnDragStart.Add(&input, [this](Vector2, bool) { heard += "drag "; });
        input.OnDragStop.Add(&input, [this](Vector2, Vector2) { heard += "stop "; });
        input.OnPinchStart.Add(&input, [this](Vector2, float) { heard += "pinch "; });
        input.OnPinchStop.Add(&input, [this] { heard += "part "; });
        input.OnPinchUpdateExtended.Add(&input,
                                        [this](const PinchUpdateData& pinch)
                                        {
                                            turned += pinch.pinchAngleDelta;
                                            tilted += pinch.pinchTiltDelta;
                                        });
    }

    // The pause decides what the next press can be: after 0.2 seconds it still makes a double tap,
    // after 0.6 it starts afresh. What was heard is handed over and cleared.
    std::string Hold(float seconds, float pause = 0.6f)
    {
        Input::Press(0, {600, 300});
        driver.Step(seconds);
        Input::Release(0);
        driver.Step(pause);
        return std::exchange(heard, "");
    }

    Driver driver;
    TouchInputController& input = SceneObject::Create("Camera").Add<TouchInputController>();
    std::string heard;
    float turned = 0, tilted = 0;
};

TEST_F(TouchInputTest, OneFinger)
{
    EXPECT_EQ(Hold(0.3f, 0.2f), "tap ");
    EXPECT_EQ(Hold(0.1f), "double ");
    // A finger that rests for 0.8 seconds starts a drag, or gives a long tap once
    // longTapStartsDrag is off.
    EXPECT_EQ(Hold(0.8f), "drag stop ");
    input.longTapStartsDrag = false;
    EXPECT_EQ(Hold(0.8f), "long ");
    input.OnEventTriggerPointerDown();
    EXPECT_EQ(Hold(0.1f), "");
    EXPECT_EQ(Hold(0.1f), "tap ") << "the lock is for one press";
}

TEST_F(TouchInputTest, TwoFingersTiltTurnAndLeaveADrag)
{
    Input::Press(0, {500, 300});
    Input::Press(1, {700, 300});
    driver.Step(0.1f);
    // Both fingers move by the same 72 pixels, so their distance and angle stay and the tilt alone
    // changes.
    Input::Move(0, {500, 372});
    Input::Move(1, {700, 372});
    driver.Step(0.1f);
    EXPECT_NEAR(tilted, 0.1f, 0.001f);
    // Finger 1 goes from 200 pixels beside finger 0 to 200 along the other axis: a quarter turn at
    // the same distance.
    Input::Move(1, {500, 572});
    driver.Step(0.1f);
    EXPECT_NEAR(turned, 90, 0.1f);
    // The finger that remains goes on as a drag.
    Input::Release(1);
    driver.Step(0.1f);
    Input::Release(0);
    driver.Step(0.1f);
    EXPECT_EQ(heard, "pinch part drag stop ");
}

TEST_F(TouchInputTest, ADragEndsWhereAPinchBegins)
{
    Input::Press(0, {500, 300});
    driver.Step(0.1f);
    Input::Move(0, {700, 300});
    driver.Step(0.1f);
    Input::Press(1, {900, 300});
    driver.Step(0.1f);
    Input::Release(0);
    Input::Release(1);
    driver.Step(0.1f);
    EXPECT_EQ(heard, "drag stop pinch part ");
}
