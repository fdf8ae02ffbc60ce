/*
 * Checks helpers that place, measure and align scene objects. The first four tests describe a
 * small tree as text, call one helper on it and compare the numbers it leaves behind. The last
 * goes through the window manager, since the drawing order of a part comes from a live window.
 */
#include "tests/engine/Stage.h"
#include "tests/WindowFixture.h"

#include "common/Texts.h"
#include "engine/controls/ZCText.h"
#include "framework/window/ZBasePlane.h"
#include "ui/Layouts.h"

using namespace ZCommonFunction;

TEST(LayoutsTest, PopUpsStayOnTheScreen)
{
    const Stage stage("  Screen size=400,300\n    Tip size=100,40\n");
    SceneObject& tip = stage.Find("Tip");
    const std::tuple<float, float> cases[] = {{30, 30}, {-190, -150}, {500, 150}};
    for (const auto& [x, shown] : cases)
    {
        // The screen reaches 200 to each side and the tip is 100 wide, so its middle may go no
        // further than 150: -190 becomes -150.
        ResetDialogPos(tip, stage.Find("Screen"), {200 + x, 0}, {0, 1.5f});
        EXPECT_EQ(tip.Position().x, shown);
    }
    EXPECT_EQ(tip.Position().y, 4.5f) << "it rises each time";
}

TEST(LayoutsTest, WrapsWhatShows)
{
    const Stage stage("  Box size=10,10\n"
                      "    A anchor=top-left pos=5,-5 size=40,20\n      Wide size=60,10\n"
                      "    B anchor=top-left pos=5,-30 size=40,20\n"
                      "    C anchor=top-left size=900,900 active=false\n");
    SceneObject& box = stage.Find("Box");
    EXPECT_EQ(UpdateWrapBound(box), Vector2(60, 45));
    // The span from the top of A to the bottom of B is 45 with the gap of 5, while this gives the
    // bare 20 + 20. Wide sets both widths, and the inactive C counts for neither.
    EXPECT_EQ(ReCalculateRectHeight(box), Vector2(60, 40));
}

TEST(LayoutsTest, ACompanionStandsAtTheEndOfAText)
{
    Stage stage("  Label size=300,30 ZCText\n  Icon size=20,20\n");
    ZCommonFunction::ToTextPos(stage.Find("Icon"), stage.Get<ZCText>("Label"), 100, "rice", true);
    const float width = stage.Find("Label").Area().width;
    EXPECT_LT(width, 100);
    EXPECT_FLOAT_EQ(stage.Find("Label").Position().x, 100 - width / 2);
    // The label shrinks to its text and ends at 100. The icon, 20 wide, touches its left edge, so
    // its middle lies 10 further left.
    EXPECT_FLOAT_EQ(stage.Find("Icon").Position().x, 90 - width);
}

TEST(LayoutsTest, TakesOverPlaceTurnAndSize)
{
    const Stage stage(
        "  Large scale=2,3 rotation=30\n    From pos=10,20 scale=2,2\n  Small scale=0.5,0.5\n    To scale=4,4\n");
    SceneObject& to = stage.Find("To");
    CopyInfo(to, stage.Find("From"));
    EXPECT_NEAR((to.WorldPosition() - stage.Find("From").WorldPosition()).Length(), 0, 0.001f);
    EXPECT_NEAR(to.Rotation(), 30, 0.001f);
    // From has a scale of 2 x 2 in the world, which takes 8 under a parent of 0.5.
    EXPECT_NEAR(to.Scale().x, 8, 0.001f);
    EXPECT_NEAR(to.Scale().y, 12, 0.001f);
}

/// A part of a window keeps its distance to it in the drawing order.
TEST_F(WindowFixture, PartsFollowTheirWindow)
{
    Write("Window",
          "Window ZBasePlane Canvas sortingOrder=3000\n  Part Canvas sortingOrder=5 GraphicRaycasterEditor\n");
    const SceneObject& window = *ZEngineManager::Create("Window", nullptr);
    const auto& part = *window.Find("Part")->Get<Canvas>();
    Frame();
    EXPECT_EQ(part.SortingOrder(), 3005);
    window.Get<Canvas>()->SetSortingOrder(4000);
    // The part moves along on this event. Its own 5 is added to the new 4000, not to the 3005 it
    // had.
    ZEventManager::Instance().Send("UpdateChildUILayer");
    EXPECT_EQ(part.SortingOrder(), 4005);
}
