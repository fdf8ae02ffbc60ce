/*
 * Builds small scenes from text layouts, has all canvases draw into a fresh DrawList and compares
 * the rectangles that remain visible with a string. The entries stand in drawing order, so a wrong
 * order fails just as a wrong place does. The tests change the scene between calls of Drawn(),
 * which shows whether the canvases pick up each change or go on drawing what was there before.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/ZCImage.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{
/// The rectangles of plain colour that are drawn, by their red parts: "50 at 0,0 10x10".
std::string Drawn()
{
    DrawList list;
    list.Reset({400, 300});
    Canvas::DrawAll(list);
    std::string drawn;
    for (const DrawList::Batch& batch : list.Batches())
        for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indexCount; i += 6)
        {
            // Six indices make one quad of two triangles: the first is its lower left corner and
            // the third the opposite one. In the list y runs downwards, so 300 - y turns it round
            // before it meets the clip: corners at y 300 and 290 give y 0 and height 10.
            const auto& low = list.Vertices()[batch.firstVertex + list.Indices()[i]];
            const auto& high = list.Vertices()[batch.firstVertex + list.Indices()[i + 2]];
            const Rectangle seen =
                batch.clip.Meet({low.position.x, 300 - low.position.y, high.position.x - low.position.x,
                                 low.position.y - high.position.y});
            drawn += fmt::format("{}{} at {:.0f},{:.0f} {:.0f}x{:.0f}, ", low.colour.r, low.colour.a < 255 ? "~" : "",
                                 seen.x, seen.y, seen.width, seen.height);
        }
    return drawn;
}
} // namespace

TEST(CanvasTest, DrawsWhatIsThereNow)
{
    // C comes last in the tree but is drawn first because of its order -1. B would reach from 50
    // to 150, and the mask of A cuts it at 100, hence 50x50.
    Stage stage("  A anchor=bottom-left pivot=0,0 size=100,100 ZCImage colour=#010000 Mask\n"
                "    B anchor=bottom-left pivot=0,0 pos=50,50 size=100,100 CanvasGroup ZCImage colour=#020000\n"
                "  C anchor=bottom-left pivot=0,0 size=10,10 Canvas ownSorting=true sortingOrder=-1 ZCImage "
                "colour=#030000\n");
    EXPECT_EQ(Drawn(), "3 at 0,0 10x10, 1 at 0,0 100x100, 2 at 50,50 50x50, ");
    // B and the mask move along with A, so the visible part of B keeps its size.
    stage.Find("A").SetPosition(stage.Find("A").Position() + Vector3(10, 0));
    EXPECT_EQ(Drawn(), "3 at 0,0 10x10, 1 at 10,0 100x100, 2 at 60,50 50x50, ");
    stage.Get<CanvasGroup>("B").SetAlpha(0.5f);
    EXPECT_EQ(Drawn(), "3 at 0,0 10x10, 1 at 10,0 100x100, 2~ at 60,50 50x50, ");
    stage.Get<ZCImage>("B").SetColour({4 / 255.0f, 0, 0, 1});
    stage.Find("C").SetActive(false);
    EXPECT_EQ(Drawn(), "1 at 10,0 100x100, 4~ at 60,50 50x50, ");
    // B keeps its position relative to its parent, not its place on the screen: 60,50 under A
    // becomes 50,50 under the root.
    stage.Find("B").SetParent(stage.root);
    stage.Get<ZCImage>("A").SetEnabled(false);
    EXPECT_EQ(Drawn(), "4~ at 50,50 100x100, ") << "out of the mask";
    stage.Find("B").Destroy();
    EXPECT_EQ(Drawn(), "");
}

TEST(CanvasTest, KeepsTheOrderWhileSomeChangeInEveryFrame)
{
    constexpr int count = 20;
    std::string layout;
    for (int i = 0; i < count; ++i)
        layout += fmt::format("  Image{0} anchor=bottom-left pivot=0,0 pos={0},0 size=1,1 ZCImage colour=#010000\n", i);
    Stage stage(layout.c_str());
    std::vector<int> reds(count, 1);
    // Each inner list holds the images that change before one frame. It goes from one that changes
    // repeatedly to others, to the first and last together, and to frames without any change.
    const std::vector<int> changing[] = {{3}, {3}, {3}, {3, 4}, {3, 4}, {19}, {0, 19}, {0, 19}, {}, {3}, {}};
    for (const std::vector<int>& these : changing)
    {
        for (const int i : these)
            stage.Get<ZCImage>(fmt::format("Image{}", i)).SetColour({static_cast<float>(++reds[i]) / 255, 0, 0, 1});
        std::string expected;
        for (int i = 0; i < count; ++i) expected += fmt::format("{} at {},0 1x1, ", reds[i], i);
        EXPECT_EQ(Drawn(), expected);
    }
}

TEST(CanvasTest, FitsTheScreenAndItsCamera)
{
    Stage stage("  Corner anchor=bottom-left pivot=0,0 size=10,10 ZCImage colour=#010000\n");
    auto& canvas = *stage.root->Get<Canvas>();
    // With match 1 the height stays 300 units, with match 0 the width stays 400. A screen of
    // 800x300 with match 0 thus has a scale of 2: 400x150 units, and 10 units cover 20 pixels.
    const std::tuple<Vector2Int, float, Vector2, const char*> screens[] = {
        {{400, 300}, 1, {400, 300}, "1 at 0,0 10x10, "},
        {{800, 300}, 1, {800, 300}, "1 at 0,0 10x10, "},
        {{800, 300}, 0, {400, 150}, "1 at 0,0 20x20, "},
        {{400, 600}, 1, {200, 300}, "1 at 0,0 20x20, "},
    };
    SceneObject& eye = SceneObject::Create("Eye");
    eye.SetPosition({0, 5000});
    auto& camera = eye.Add<Camera>();
    for (const bool throughCamera : {false, true})
        for (const auto& [screen, match, units, drawn] : screens)
        {
            canvas.camera = throughCamera ? &camera : nullptr;
            canvas.match = match;
            Platform::Get().screen = screen;
            EXPECT_EQ(Drawn(), drawn);
            EXPECT_NEAR(stage.root->Area().width, units.x, 0.01f);
            EXPECT_NEAR(stage.root->Area().height, units.y, 0.01f);
        }
    // The last round of the loop has left the camera on the canvas. ~1 clears bit 0 alone.
    camera.cullingMask = ~1;
    EXPECT_EQ(Drawn(), "") << "the camera doesn't show layer 0";
}
