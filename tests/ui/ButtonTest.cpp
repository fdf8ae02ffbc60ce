/*
 * Clicks, holds and hovers over controls on a small stage and collects in told what their
 * listeners hear. The fixture replaces the sound and gives A and B a listener that writes the name
 * and mClipType; Told hands the text over and empties it, so each check sees only what is new.
 * Wait runs the stage and the timers together, since pauses, cooling and holding need frames to
 * pass.
 */
#include "tests/engine/Stage.h"

#include "engine/Log.h"
#include "framework/timers/ZTimerController.h"
#include "ui/controls/UIEvent.h"
#include "ui/controls/ZCommonBt.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{
// Anchors and pivots at the bottom left make these screen coordinates: A covers 0 to 100 and B 100
// to 200, so 50,25 is the middle of A.
constexpr const char* controls =
    "  A anchor=bottom-left pivot=0,0 size=100,50 ZCImage ZCButton ZCommonBt nText=Label timeCd=0.25\n"
    "    Label ZCText text=A colour=#ffcc00\n"
    "  B anchor=bottom-left pivot=0,0 pos=100,0 size=100,50 ZCImage ZCButton ZCommonBt\n";

class CommonButtonTest : public testing::Test
{
protected:
    CommonButtonTest()
    {
        ZCommonBt::playSound = [this](const AudioClipPtr&, std::string_view, float) { ++sounds; };
        for (const char* name : {"A", "B"})
            stage.Get<ZCommonBt>(name).nBtEvent.Set(
                {}, [this](ZCommonBt* button)
                { told += button->Object().Name() + std::to_string(button->mClipType) + " "; });
    }
    // The hook is static and holds this, so it must not outlive the test.
    ~CommonButtonTest() override { ZCommonBt::playSound = nullptr; }

    /// So long with the timers of the game.
    void Wait(double seconds)
    {
        // Rounded, not cut: 0.3 / 0.02 may come out just below 15 and would lose a frame.
        for (int frames = static_cast<int>(std::lround(seconds / 0.02)); frames > 0; --frames)
        {
            stage.Step();
            ZTimerController::Machine().Update();
        }
    }
    std::string Told() { return std::exchange(told, {}); }

    Stage stage{controls};
    std::string told;
    int sounds = 0;
};
} // namespace

TEST_F(CommonButtonTest, AllButtonsPauseAfterAClick)
{
    stage.Click("A");
    stage.Click("B");
    EXPECT_EQ(Told(), "A0 ");
    EXPECT_EQ(sounds, 2) << "the click that does nothing is heard too";
    // Outlasts the pause of 0.25 that A started for both.
    Wait(0.3);
    stage.Click("B");
    EXPECT_EQ(Told(), "B0 ");
    Wait(0.3);
    stage.Get<ZCommonBt>("A").AutoClick();
    EXPECT_EQ(Told(), "A0 ");
    // The three clicks make three sounds, so AutoClick makes two.
    EXPECT_EQ(sounds, 5);
}

TEST_F(CommonButtonTest, CoolsDown)
{
    auto& button = stage.Get<ZCommonBt>("A");
    button.nBtType = BT_CLIP;
    button.nClipImage = stage.Find("B").Get<ZCImage>();
    stage.Click("A");
    Wait(1);
    // Half is left after one second of two. A click meanwhile is told as 1 and doesn't begin the
    // cooling again, so its end, told as 2, comes one second later.
    EXPECT_NEAR(button.nClipImage->FillAmount(), 0.5f, 0.03f);
    stage.Click("A");
    EXPECT_EQ(Told(), "A0 A1 ") << "it goes on cooling";
    Wait(1);
    EXPECT_EQ(Told(), "A2 ");
    EXPECT_EQ(button.nClipImage->FillAmount(), 0);

    Wait(0.3);
    stage.Click("A");
    Wait(0.3);
    // Ends the cooling early: only about 0.3 of its two seconds have passed, and yet 2 is told.
    button.isMastRest = true;
    Wait(0.04);
    EXPECT_EQ(Told(), "A0 A2 ");
}

TEST_F(CommonButtonTest, FollowsThePointerOnlyWhileSomebodyListens)
{
    const auto tint = [this](Vector2 pointer)
    {
        Input::Move(0, pointer);
        stage.Step();
        return stage.Get<ZCImage>("A").Tint().r;
    };
    EXPECT_LT(tint({50, 25}), 1);
    tint({300, 25});
    stage.Get<ZCommonBt>("A").nBtEvent.Clear();
    EXPECT_EQ(tint({50, 25}), 1);
}

TEST_F(CommonButtonTest, HoveringAndHoldingAreNotToldToWhoIsGone)
{
    auto& button = stage.Get<ZCommonBt>("A");
    SceneObject& owner = SceneObject::Create("Owner");
    button.onHovering.Set(owner, [this](bool) { told += "hover "; });
    button.SetPress(0.1f, true, owner, [this](double, bool) { told += "held "; });
    button.OnHovering(true);
    Input::Press(0, {50, 25});
    // Long enough for the report at 0.1 but not for the next at 0.2.
    Wait(0.16);
    EXPECT_EQ(Told(), "hover held ");
    owner.Destroy();
    button.OnHovering(false);
    // The pointer is still down, so holding would be told again if the owner were still there.
    Wait(0.5);
    EXPECT_EQ(Told(), "");
}

TEST_F(CommonButtonTest, WhatThePointerRestsOnTellsOfItsOwnEnd)
{
    for (const bool isDestroyed : {false, true})
    {
        const char* name = isDestroyed ? "B" : "A";
        auto& button = stage.Get<ZCommonBt>(name);
        button.onHovering.Set(button, [this](bool isOver) { told += isOver ? "over " : "left "; });
        button.OnHovering(true);
        // The listener belongs to the button itself, so the leaving must be told before the button
        // counts as gone.
        isDestroyed ? stage.Find(name).Destroy() : stage.Find(name).SetActive(false);
        EXPECT_EQ(Told(), "over left ");
    }
}

TEST_F(CommonButtonTest, ReportsHowLongItIsHeld)
{
    auto& button = stage.Get<ZCommonBt>("A");
    const auto report = [this](double seconds, bool isHeld)
    { told += fmt::format("{:.1f}{} ", seconds, isHeld ? "!" : ""); };
    // Time, whether it repeats, how long it is held, and what is told. Without repeating there is
    // one report at the time and one at the release; a hold of 0.1 ends before 0.2 and gets only
    // the last.
    const std::tuple<float, bool, double, const char*> cases[] = {
        {0.2f, false, 1, "0.2! 1.0 "},
        {0.2f, false, 0.1, "0.1 "},
        {0.5f, true, 2.2, "0.5! 1.0! 1.5! 2.0! 2.2 "},
    };
    for (const auto& [time, cycle, held, reports] : cases)
    {
        button.SetPress(time, cycle, {}, report);
        Input::Press(0, {50, 25});
        Wait(held);
        Input::Release(0);
        Wait(0.02);
        // Only the beginning is compared, because the button's own listener may add a click after
        // the release.
        EXPECT_EQ(Told().substr(0, std::string_view(reports).size()), reports);
        Wait(0.3);
    }

    button.SetIsActive(false);
    EXPECT_EQ(button.nText->GetColour(), Colour({0.5f, 0.5f, 0.5f, 1}));
    Told();
    Input::Press(0, {50, 25});
    Wait(1);
    Input::Release(0);
    Wait(0.02);
    EXPECT_EQ(Told(), "");
    button.SetIsActive(true);
    EXPECT_EQ(button.nText->GetColour().b, 0);
}

TEST(UIEventTest, HandsEventsToListenersAndToTheControlBelow)
{
    Stage stage("  Below size=100,50 ZCImage UIEvent\n  Above size=100,50 ZCImage UIEvent\n");
    std::string told;
    for (const char* name : {"Below", "Above"})
    {
        UIEvent& events = UIEvent::GetListener(stage.Find(name));
        const auto tell = [&told](const char* what)
        { return [&told, what](SceneObject& object, PointerEvent&) { told += object.Name() + what; }; };
        events.onPointerDown.Add({}, tell(":down "));
        events.onPointerClick.Add({}, tell(":click "));
        events.onDrag.Add({}, tell(":drag "));
    }
    stage.Click("Above");
    EXPECT_EQ(std::exchange(told, {}), "Above:down Above:click ");
    UIEvent& above = stage.Get<UIEvent>("Above");
    // Above covers Below and keeps events to itself until this lets them through. Both then hear
    // the press before either hears the click.
    above.SetSwallowTouches(false);
    stage.Click("Above");
    EXPECT_EQ(std::exchange(told, {}), "Above:down Below:down Above:click Below:click ");

    std::string errors;
    Log::Listen([&](Log::Level level, std::string_view line) { errors += level == Log::Level::Error ? line : ""; });
    above.SetSwallowTouches(true);
    // This point lies on both controls. Moving 10 from here makes a drag, so the release is logged
    // as an error instead of being told as a click.
    stage.Press({200, 150});
    stage.Move({210, 150});
    stage.Release();
    Log::Listen(nullptr);
    EXPECT_EQ(told, "Above:down Above:drag ");
    EXPECT_TRUE(errors.ends_with("onDraging cannot OnPointerClick Above")) << errors;
}
