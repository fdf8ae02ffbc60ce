/*
 * Checks what a press turns into: a click, a drag told in phases, an item carried to a drop place,
 * a scrolled list or a moved panel. The phase cases share one parameterised test, whose handlers
 * write what they get into a string. The drop test builds a window with a list and a place, then
 * sends a press, a path and a release through the input, one frame at a time.
 */
#include "tests/engine/Stage.h"
#include "tests/WindowFixture.h"

#include "framework/window/ZCMainCanvas.h"
#include "ui/drag/ZDrag.h"
#include "ui/drag/ZDragUI.h"
#include "ui/drag/ZMovePanel.h"

namespace
{
struct DragCase
{
    const char* name;
    int accepted; // movements; -1: there is no handler
    int movements;
    const char* told;
};
class DragTest : public testing::TestWithParam<DragCase>
{
};
} // namespace

INSTANTIATE_TEST_SUITE_P(Presses, DragTest,
                         testing::Values(DragCase{"Click", 9, 0, "click "},
                                         DragCase{"ToTheEnd", 9, 3, "first on on end "},
                                         DragCase{"RefusedLater", 1, 3, "first on end "},
                                         DragCase{"RefusedAtOnce", 0, 3, "first end "},
                                         DragCase{"NoHandler", -1, 2, ""}),
                         [](const auto& info) { return info.param.name; });

TEST_P(DragTest, IsToldInPhases)
{
    Stage stage("  Thing size=400,300 ZCImage ZDrag\n");
    auto& drag = stage.Get<ZDrag>("Thing");
    std::string told;
    int left = GetParam().accepted;
    drag.CallEvent = [&](PointerEvent&) { told += "click "; };
    // Without a DragEvent the two movements tell nothing, and the release after them is no click
    // either.
    if (left >= 0)
        drag.DragEvent = [&](PointerEvent&, ZDrag::DragType type)
        {
            told += type == ZDrag::DT_First ? "first " : type == ZDrag::DT_Normal ? "on " : "end ";
            // Refuses once the accepted movements are used up. With accepted = 1, "first" returns
            // true, the next "on" returns false, the third movement isn't told, and "end" still
            // comes.
            return left-- > 0;
        };
    stage.Press({100, 100});
    for (int i = 1; i <= GetParam().movements; ++i) stage.Move({100.0f + 20 * static_cast<float>(i), 100});
    stage.Release();
    EXPECT_EQ(told, GetParam().told);
}

/// A list that scrolls sideways, and a place above it to drop its items.
class DropTest : public WindowFixture
{
protected:
    DropTest()
    {
        Platform::Get().screen = {1280, 720};
        Write("Things",
              "Things size=400,400 Canvas\n"
              "  Place anchor=top size=400,100 ZCImage ZDropUI\n"
              "  List anchor=bottom size=400,100 ZCImage ZCScrollView content=Row horizontal=true vertical=false\n"
              "    Row anchor=fill-left size=900,0\n"
              "      Thing anchor=fill-left size=900,0 ZCImage ZDragUI\n");
        things = ZEngineManager::Create("Things", ZCMainCanvas::Instance().GetLayer(LT_Normal));
        things->Find("Thing")->Get<ZDragUI>()->mObject = "sword";
        things->Find("Place")->Get<ZDropUI>()->mAction.Set({}, [this](const Arg& what) { told += what.Text(); });
    }
    ~DropTest() override
    {
        // These are static and outlive the fixture, so a held finger or a leftover object would
        // reach the next test.
        Scene::Clear();
        PointerInput::Reset();
        Input::Reset();
    }
    void Step()
    {
        Input::NextFrame();
        PointerInput::Step();
        Frame(0.02);
    }
    void Drag(Vector2 from, const std::vector<Vector2>& way)
    {
        Input::Press(0, from);
        Step();
        for (const Vector2 to : way)
        {
            Input::Move(0, to);
            Step();
        }
        Input::Release(0);
        Step();
    }

    SceneObject* things;
    std::string told;
};

TEST_F(DropTest, SwipesAlongTheListScrollAndOthersTakeTheItem)
{
    const float before = things->Find("Row")->Position().x;
    // The first movement decides: 40 sideways and 40 up is a tie, which goes to the list, so
    // ending over the place at y 510 drops nothing.
    Drag({640, 210}, {{600, 250}, {640, 510}});
    EXPECT_EQ(told, "") << "it began as much along the list as across";
    EXPECT_NE(things->Find("Row")->Position().x, before);

    // Straight up from the same point, the item is taken instead.
    Drag({640, 210}, {{640, 250}, {640, 510}});
    EXPECT_EQ(told, "sword");
    EXPECT_EQ(ZCMainCanvas::Instance().GetLayer(LT_Hig)->ChildCount(), 0u) << "the copy is gone";
}

TEST(MovePanelTest, FollowsTheFinger)
{
    Stage stage("  Note anchor=bottom-left pivot=0,0 size=100,100 ZMovePanel zbt=Pin\n"
                "    Pin anchor=fill ZCImage ZCButton ZCommonBt\n");
    stage.Press({50, 50});
    stage.Move({60, 50});
    stage.Move({90, 70});
    stage.Move({160, 90});
    stage.Release();
    // Counted from (60, 50), not from the press: (160, 90) less (60, 50) is (100, 40).
    EXPECT_EQ(Canvas::AreaOnScreen(stage.Find("Note")).Min(), Vector2(100, 40))
        << "from where the drag was known as one";
}
