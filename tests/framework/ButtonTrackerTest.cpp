/*
 * Moves a pointer over buttons on a stage and compares what they are told, written as text such as
 * "A:0.02! A:over ". The number is the time since the press, and "!" marks that it still counts as
 * one. Each call of step advances stage and tracker together and empties the shared text, so an
 * expectation covers one step only.
 */
#include "framework/window/ButtonTracker.h"
#include "tests/engine/Stage.h"
#include "tests/Happened.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{

class TellingButton final : public Component, public TrackedButton
{
public:
    bool isTracked = true;
    MEMBERS(isTracked)

    bool IsTracked() const override { return isTracked; }
    bool HasPress() const override { return Object().Name() == "B"; }
    void OnHovering(bool isOver) override { happened += Object().Name() + (isOver ? ":over " : ":left "); }
    void OnPress(float seconds, bool isPressed) override
    {
        happened += fmt::format("{}:{:.2f}{} ", Object().Name(), seconds, isPressed ? "!" : "");
    }
};
COMPONENT(TellingButton)
} // namespace

TEST(ButtonTrackerTest, TellsTheButtonUnderThePointer)
{
    // The label fills A and lies on top of it, so the pointer meets a child and the tracker has to
    // find the button above it.
    Stage stage("  A anchor=bottom-left pivot=0,0 pos=0,0 size=100,50 ZCImage TellingButton\n"
                "    Label anchor=fill ZCImage\n"
                "  B anchor=bottom-left pivot=0,0 pos=100,0 size=100,50 ZCImage TellingButton\n"
                "  Plain anchor=bottom-left pivot=0,0 pos=200,0 size=100,50 ZCImage TellingButton isTracked=false\n");
    ButtonTracker tracker;
    const auto step = [&]
    {
        stage.Step();
        tracker.Step();
        return Happened();
    };

    Input::Press(0, {10, 10});
    EXPECT_EQ(step(), "A:0.00! A:over ");
    EXPECT_EQ(step(), "A:0.02! A:over ");
    Input::Move(0, {13, 10});
    EXPECT_EQ(step(), "A:0.04! A:over ");
    // Three pixels from the place of the press were still allowed, four are too many.
    Input::Move(0, {14, 10});
    EXPECT_EQ(step(), "A:0.06 A:over ") << "moved too far";
    Input::Move(0, {110, 10});
    EXPECT_EQ(step(), "A:left A:0.08 B:0.08 B:over ");
    // Back at that place the press counts again, and its time has run on: five steps of 0.02
    // seconds make 0.10.
    Input::Move(0, {10, 10});
    EXPECT_EQ(step(), "B:left A:0.10! A:over ");
    Input::Move(0, {110, 10});
    step();
    Input::Release(0);
    EXPECT_NE(step().find("B:over"), std::string::npos);
    Input::Move(0, {210, 10});
    EXPECT_EQ(step().substr(0, 7), "B:left ") << "nobody listens to that button";
    Input::Move(0, {390, 290});
    EXPECT_EQ(step(), "");

    Input::Move(0, {10, 10});
    step();
    // The pointer still rests where A was; a destroyed button must not be told anything, not even
    // that it was left.
    stage.Find("A").Destroy();
    EXPECT_EQ(step(), "");
}
