/*
 * Works the controls as a player does, with presses, moves and the wheel on a Stage, and checks
 * what they report and where their parts end up. The handlers append to one string, told, and
 * Told() hands it over and empties it, so each check sees just what has happened since the last
 * one. The string is shared by the tests, so what one leaves there would turn up in the next. The
 * Stage is 400x300 with its origin at the lower left, and an object without an anchor lies around
 * 200,150.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"

#include <gtest/gtest.h>

namespace
{
std::string told;
std::string Told() { return std::exchange(told, {}); }
} // namespace

TEST(ButtonTest, RefusesPressesWhileLocked)
{
    Stage stage("  Group CanvasGroup\n    Button size=100,40 ZCImage ZCButton disabledTint=#808080\n");
    auto& button = stage.Get<ZCButton>("Button");
    const auto& look = *stage.Find("Button").Get<ZCImage>();
    Handle<SceneObject> owner = &SceneObject::Create("Owner");
    button.clicked.Add(owner.Get(), [] { told += "owner "; });
    // An action that throws must not keep those after it from running: "first1" is still expected.
    button.clicked.Add({}, [] { throw std::runtime_error("no rice"); });
    // It replaces itself, as actions often do.
    button.clicked.Add({},
                       [&, count = 0]() mutable
                       {
                           // Set drops the action that is running right now, and the next line
                           // still uses its count. So the event has to keep an action alive until
                           // it returns, even if it has been replaced meanwhile.
                           button.clicked.Set({}, [] { told += "next "; });
                           told += "first" + std::to_string(++count) + " ";
                       });
    stage.Click("Button");
    EXPECT_EQ(Told(), "owner first1 ");
    stage.Click("Button");
    EXPECT_EQ(Told(), "next ");

    // An action added with an owner ends with that owner; those added with {} have none.
    button.clicked.Set(owner.Get(), [] { told += "owner "; });
    owner->Destroy();
    stage.Click("Button");
    EXPECT_EQ(Told(), "") << "the owner is gone";

    button.clicked.Set({}, [] { told += "pressed "; });
    // The group locks the button from above, SetInteractable below locks the button itself. Either
    // is enough: one click is made under each lock and neither is reported. 0x80 is 128 of 255,
    // about 0.5.
    stage.Get<CanvasGroup>("Group").SetInteractable(false);
    EXPECT_NEAR(look.Tint().r, 0.5f, 0.01f);
    stage.Click("Button");
    stage.Get<CanvasGroup>("Group").SetInteractable(true);
    button.SetInteractable(false);
    stage.Click("Button");
    EXPECT_EQ(Told(), "");
    button.SetInteractable(true);
    EXPECT_EQ(look.Tint().r, 0.94f) << "the mouse is still over it";
    stage.Click("Button");
    EXPECT_EQ(Told(), "pressed ");
}

TEST(ToggleTest, TheOneGoingOffReportsFirst)
{
    Stage stage("  Group size=200,100 ZCToggleGroup\n"
                "    A anchor=left size=50,50 ZCImage ZCToggle group=Group isOn=true mark=MarkA\n      MarkA\n"
                "    B anchor=right size=50,50 ZCImage ZCToggle group=Group mark=MarkB\n      MarkB\n");
    for (const char* name : {"A", "B"})
        stage.Get<ZCToggle>(name).changed.Add({}, [name](bool on) { told += name + std::string(on ? "+ " : "- "); });
    EXPECT_TRUE(stage.Find("MarkA").IsActive());

    stage.Get<ZCToggle>("A").SetOn(true);
    EXPECT_EQ(Told(), "") << "nothing has changed";
    stage.Click("B");
    // The click is on B, yet A reports first, so a listener that keeps the last report ends with
    // the one that is on.
    EXPECT_EQ(Told(), "A- B+ ");
    EXPECT_FALSE(stage.Find("MarkA").IsActive());
    EXPECT_TRUE(stage.Find("MarkB").IsActive());
    stage.Click("B");
    EXPECT_EQ(Told(), "") << "one of them stays on";
    stage.Get<ZCToggle>("A").SetOn(true);
    EXPECT_EQ(Told(), "B- A+ ");
    // With this set, a click on the toggle that is on may switch it off and leave none.
    stage.Get<ZCToggleGroup>("Group").allowsNone = true;
    stage.Click("A");
    EXPECT_EQ(Told(), "A- ");
}

TEST(SliderTest, FollowsTheFingerAndReportsChangesOnly)
{
    // The slider reaches from x 150 to 250 for the values 0 to 10, so a value is (x - 150) / 10,
    // rounded.
    Stage stage("  Slider size=100,20 ZCImage ZCSlider maxValue=10 wholeNumbers=true handle=Handle fill=Fill\n"
                "    Fill\n    Handle anchor=left pivot=0.5,0.5 size=10,20 ZCImage\n");
    auto& slider = stage.Get<ZCSlider>("Slider");
    slider.changed.Add({}, [](float value) { told += std::to_string(static_cast<int>(value)) + " "; });
    // 3.2 is rounded to 3, the 3 after it is no change, and 99 stops at 10: three calls, two
    // reports.
    slider.SetValue(3.2f);
    slider.SetValue(3);
    slider.SetValue(99);
    EXPECT_EQ(Told(), "3 10 ");
    EXPECT_EQ(Canvas::AreaOnScreen(stage.Find("Fill")).width, 100);

    stage.Press({250, 150}); // the handle's right end
    // 212 gives 6.2 and 211 gives 6.1, both 6, so there is one report. The press itself at 250 is
    // the 10 it already had.
    stage.Move({212, 150});
    stage.Move({211, 150});
    stage.Release();
    EXPECT_EQ(Told(), "6 ");
    stage.Click({171, 150});
    EXPECT_EQ(Told(), "2 ");
    // The handle stands at the rounded value, 150 + 2 * 10, not under the finger at 171.
    EXPECT_EQ(Canvas::AreaOnScreen(stage.Find("Handle")).Centre().x, 170);
    // The value 2 lies below the new range and is raised to 5, which counts as a change.
    slider.SetRange(5, 8);
    EXPECT_EQ(Told(), "5 ");
}

TEST(ScrollViewTest, ScrollsByFingerWheelAndBar)
{
    Stage stage("  View size=100,100 Mask ZCImage ZCScrollView content=Content verticalBar=Bar\n"
                "    Content anchor=fill-top size=0,300 StackLayout vertical=true\n"
                "      Row size=100,300 ZCImage ZCButton\n"
                "  Bar anchor=right size=20,100 ZCImage ZCScrollBar vertical=true reversed=true handle=Grip\n"
                "    Grip ZCImage\n");
    auto& view = stage.Get<ZCScrollView>("View");
    // How far the content's upper edge has gone above that of the view, which is at y 200. With
    // 300 of content in a view of 100 it runs from 0 to 200.
    const auto top = [&] { return std::lround(Canvas::AreaOnScreen(stage.Find("Content")).Max().y - 200); };
    const auto& bar = stage.Get<ZCScrollBar>("Bar");
    EXPECT_EQ(top(), 0);
    EXPECT_NEAR(bar.Size(), 1 / 3.0f, 0.001f);

    stage.Get<ZCButton>("Row").clicked.Add({}, [] { told += "clicked "; });
    const auto drag = [&]
    {
        stage.Press({200, 150});
        // These first 5 units only start the drag and don't scroll; from 155 to 195 the content
        // follows by 40.
        stage.Move({200, 155}); // from here on it is a drag
        stage.Move({200, 175});
        stage.Move({200, 195});
    };
    drag();
    EXPECT_EQ(top(), 40);
    stage.Release();
    EXPECT_EQ(Told(), "") << "a row that is scrolled is not clicked";
    stage.Step(5);
    EXPECT_GT(top(), 60) << "it goes on by itself";
    stage.Step(400);
    EXPECT_EQ(view.Velocity(), Vector2());

    // Position 0 is the lower end, so the content is scrolled by the full 200.
    view.SetPosition({0, 0});
    EXPECT_EQ(top(), 200);
    // The same drag of 40, now beyond the end, moves the content by less than 40.
    drag();
    EXPECT_GT(top(), 200) << "it gives way at the end";
    EXPECT_LT(top(), 240);
    stage.Release();
    stage.Step(100);
    EXPECT_EQ(top(), 200) << "and comes back";
    EXPECT_NEAR(bar.Value(), 1, 0.001f);

    Input::Wheel(1);
    stage.Step(2);
    EXPECT_EQ(top(), 100);
    // The grip is a third of the bar, about 33 high, so its middle can't get up to 190; the value
    // stops at the end and the content at its top.
    stage.Click({390, 190}); // the bar's upper end
    EXPECT_EQ(top(), 0);
}

TEST(DropdownTest, OpensOverEverythingAndCloses)
{
    Stage stage("  Other anchor=bottom size=100,40 ZCImage ZCButton\n"
                "  Choice anchor=bottom pos=0,40 size=100,40 ZCImage ZCDropdown options=rice,fish,tea caption=Caption "
                "list=List item=Item\n"
                "    Caption ZCText\n"
                "    List anchor=fill-bottom pivot=0.5,1 pos=0,0 size=0,90 ZCImage StackLayout vertical=true\n"
                "      Item size=100,30 ZCImage ZCToggle\n        Name ZCText\n");
    auto& choice = stage.Get<ZCDropdown>("Choice");
    choice.changed.Add({}, [](int32_t value) { told += std::to_string(value) + " "; });
    stage.Get<ZCButton>("Other").clicked.Add({}, [] { told += "other "; });
    EXPECT_EQ(stage.Get<ZCText>("Caption").Text(), "rice");

    stage.Click("Choice");
    ASSERT_TRUE(choice.IsOpen());
    // The choice covers y 40 to 80. A list of 90 below it would reach down to -50, so it opens
    // upwards from 80 to 170.
    EXPECT_EQ(Canvas::AreaOnScreen(stage.Find("List")), Rectangle(150, 80, 100, 90)) << "there is no room below";
    stage.Click("Other");
    EXPECT_EQ(Told(), "") << "a press beside the list only closes it";
    EXPECT_FALSE(choice.IsOpen());

    stage.Click("Choice");
    // The rows are 30 high and start at 170: rice to 140, fish to 110, tea to 80. So 95 is the
    // third, value 2.
    stage.Click({200, 95});
    EXPECT_EQ(Told(), "2 ");
    EXPECT_FALSE(choice.IsOpen());
    EXPECT_EQ(stage.Get<ZCText>("Caption").Text(), "tea");
    // Value 2 doesn't exist in the new options, so the choice falls back to the first.
    choice.SetOptions({"salt"});
    EXPECT_EQ(stage.Get<ZCText>("Caption").Text(), "salt");
    EXPECT_EQ(choice.Value(), 0);
}
