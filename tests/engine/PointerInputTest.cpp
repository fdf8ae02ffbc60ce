/*
 * Drives simulated pointers over a small scene written as text and compares the events that its
 * controls receive, in order. Pressed and Dragged append each event to a shared record, and
 * Happened hands over what has gathered since it was last asked. That is why the tests call it
 * once after setting the stage, to drop earlier entries. Other tests ask directly which objects
 * lie under a point, or whether a press belongs to a control.
 */
#include "tests/engine/Stage.h"
#include "tests/Happened.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/ZCImage.h"

#include <gtest/gtest.h>

namespace
{

/// Takes the kinds of events that a subclass names and writes them down.
class Teller : public Component
{
protected:
    void Tell(const char* what) { happened += Object().Name() + ":" + what + " "; }
};

// Takes presses, clicks and hovering but neither drags nor the wheel, so those pass on to a parent
// that does.
class Pressed final : public Teller, public PressHandler, public ClickHandler, public HoverHandler
{
    void OnPointerDown(PointerEvent&) override { Tell("down"); }
    void OnPointerUp(PointerEvent&) override { Tell("up"); }
    void OnPointerClick(PointerEvent&) override { Tell("click"); }
    void OnPointerEnter(PointerEvent&) override { Tell("enter"); }
    void OnPointerExit(PointerEvent&) override { Tell("exit"); }
};
COMPONENT(Pressed)

class Dragged final : public Teller, public DragHandler, public DropHandler, public ScrollHandler
{
    void OnPotentialDrag(PointerEvent&) override { Tell("maybe"); }
    void OnBeginDrag(PointerEvent&) override { Tell("begin"); }
    void OnDrag(PointerEvent&) override { Tell("drag"); }
    void OnEndDrag(PointerEvent&) override { Tell("end"); }
    // The joined string is a temporary that lives until the whole call is over, so the pointer
    // stays valid while Tell reads it.
    void OnDrop(PointerEvent& event) override { Tell(("drop of " + event.dragged->Name()).c_str()); }
    void OnScroll(PointerEvent&) override { Tell("scroll"); }
};
COMPONENT(Dragged)

// A list of two rows; the second reaches out of it. The row's picture has no component of its own.
constexpr const char* list = "  List anchor=bottom-left pos=0,0 pivot=0,0 size=200,100 Dragged Mask ZCImage\n"
                             "    A anchor=bottom-left pivot=0,0 pos=0,0 size=200,40 Pressed ZCImage\n"
                             "      Picture size=20,20 ZCImage\n"
                             "    B anchor=bottom-left pivot=0,0 pos=0,80 size=200,40 Pressed ZCImage\n"
                             "  Box anchor=bottom-left pivot=0,0 pos=300,0 size=100,100 Dragged ZCImage\n";
} // namespace

TEST(PointerInputTest, EventsGoToTheNearestControlThatTakesThem)
{
    Stage stage(list);
    Happened();
    stage.Press({100, 20});
    // The row takes the press, and the list around it is told that a drag may follow.
    EXPECT_EQ(Happened(), "A:enter A:down List:maybe ");
    // A move of two units each way is too short for a drag, so it still counts as a click.
    stage.Move({102, 22});
    stage.Release();
    EXPECT_EQ(Happened(), "A:up A:click ");

    stage.Press({100, 20});
    stage.Move({330, 20});
    // The point lies on Box, far enough away to begin the drag. The row gets its up but no click.
    EXPECT_EQ(Happened(), "A:down List:maybe A:exit A:up List:begin List:drag ") << "a dragged list releases its row";
    stage.Release();
    // The target hears of the drop before the dragged list hears that the drag has ended.
    EXPECT_EQ(Happened(), "Box:drop of List List:end ");

    stage.Move({50, 90});
    Input::Wheel(1);
    stage.Step();
    // Row B spans 80 to 120 and is seen up to 100, so 90 touches it. It does not take the wheel,
    // hence the list scrolls.
    EXPECT_EQ(Happened(), "B:enter List:scroll ");
}

TEST(PointerInputTest, WhatIsCoveredHiddenOrLockedIsNotTouched)
{
    Stage stage(std::string(list) + "  Cover active=false anchor=bottom-left pivot=0,0 size=50,50 CanvasGroup ZCImage\n"
                                    "  Back Canvas sortingOrder=-1 ownSorting=true\n"
                                    "    C anchor=bottom-left pivot=0,0 size=400,200 Pressed ZCImage\n");
    // Lists the names from front to back, so the first is the one nearest to the viewer.
    const auto touched = [&](Vector2 place)
    {
        std::string names;
        for (const SceneObject* object : Canvas::FindAt(place)) names += object->Name() + " ";
        return names;
    };
    EXPECT_EQ(touched({20, 20}), "A List C ") << "the later sibling is in front, the lowest canvas behind";
    EXPECT_EQ(touched({20, 90}), "B List C ");
    // Row B reaches up to 120, but the list's mask cuts it off at 100.
    EXPECT_EQ(touched({20, 110}), "C ") << "the mask ends there";
    stage.Find("Cover").SetActive(true);
    EXPECT_EQ(touched({20, 20}), "Cover A List C ");
    stage.Get<CanvasGroup>("Cover").SetTakesPointer(false);
    // The group lets the pointer through, although its picture is still active.
    EXPECT_EQ(touched({20, 20}), "A List C ");
    stage.Get<Canvas>("Back").SetSortingOrder(5);
    // The whole canvas moves in front, and the order within the other one stays.
    EXPECT_EQ(touched({20, 20}), "C A List ");
    stage.Get<Canvas>("Back").raycaster = false;
    EXPECT_EQ(touched({20, 20}), "A List ");
    stage.Find("A").SetScale({0, 0});
    EXPECT_EQ(touched({20, 20}), "List ") << "scaled to nothing, it is nowhere";
}

TEST(PointerInputTest, FingersAreApart)
{
    Stage stage(list);
    Happened();
    Input::Press(1, {10, 10});
    Input::Press(2, {10, 90});
    stage.Step();
    Input::Release(1);
    stage.Step();
    // The second argument makes this release a cancelled one: B gets its up without a click.
    Input::Release(2, true);
    stage.Step();
    // Finger 1 clicks while finger 2 is still down. A's exit follows only in the step after its
    // release.
    EXPECT_EQ(Happened(), "A:enter A:down List:maybe B:enter B:down List:maybe A:up A:click B:up A:exit ");
}

TEST(PointerInputTest, TheSecondPressOfADoubleClickIsMeantForTheControlThatTheFirstHasClosed)
{
    Stage stage(list);
    stage.Click({100, 20});
    stage.Find("List").SetActive(false);
    stage.Press({100, 20});
    // Nothing lies under the second press any more, but it follows the click on the closed list
    // closely enough to still count as meant for it.
    EXPECT_TRUE(PointerInput::IsMeantForControl(0));
    stage.Release();
    stage.Step(20);
    stage.Press({100, 20});
    // After twenty more steps, the same press in the same place is an ordinary one.
    EXPECT_FALSE(PointerInput::IsMeantForControl(0));
}
