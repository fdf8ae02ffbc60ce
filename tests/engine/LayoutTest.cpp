/*
 * Lets layouts arrange small items and compares the places they get, then checks that a box
 * follows its content. Areas are asked for right after a change, without a Step between, so the
 * layout has to be up to date whenever someone asks.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/Layout.h"
#include "engine/controls/ZCText.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{
struct LayoutCase
{
    const char* name;
    const char* members; // of the object that arranges three items of 10x10, 20x10 and 30x20
    const char* places;  // from the upper left corner of its 100x100
};
class LayoutTest : public testing::TestWithParam<LayoutCase>
{
};
} // namespace

// In "Row" the padding puts the first item at 1,4; the next starts at 1 + 10 + 5 = 16, the third
// at 16 + 20 + 5 = 41. In "ExpandedColumn" the items need 40 of 100, and each gets a third of the
// other 60: 30, 30 and 40 high.
INSTANTIATE_TEST_SUITE_P(
    Kinds, LayoutTest,
    testing::Values(
        LayoutCase{"Row", "StackLayout spacing=5,5 padding=1,2,3,4", "1,4 10x10, 16,4 20x10, 41,4 30x20, "},
        LayoutCase{"RowAtTheLowerRight", "StackLayout align=1,0", "40,90 10x10, 50,90 20x10, 70,80 30x20, "},
        LayoutCase{"Column", "StackLayout vertical=true align=0.5,1", "45,0 10x10, 40,10 20x10, 35,20 30x20, "},
        LayoutCase{"ExpandedColumn", "StackLayout vertical=true expandWidth=true expandHeight=true",
                   "0,0 100x30, 0,30 100x30, 0,60 100x40, "},
        LayoutCase{"Grid", "GridLayout cell=40,30 spacing=10,5", "0,0 40x30, 50,0 40x30, 0,35 40x30, "},
        LayoutCase{"OneColumn", "GridLayout cell=40,30 columns=1 align=1,1", "60,0 40x30, 60,30 40x30, 60,60 40x30, "}),
    [](const auto& info) { return info.param.name; });

TEST_P(LayoutTest, PlacesItems)
{
    // Hidden is inactive and Apart asks to be ignored: neither may take up room or spacing among
    // the three.
    Stage stage("  Group anchor=top-left size=100,100 " + std::string(GetParam().members) +
                "\n    A size=10,10\n    Hidden active=false size=50,50\n    B size=20,10\n"
                "    Apart size=7,7 LayoutItem ignored=true\n    C size=30,20\n");
    std::string places;
    for (const char* name : {"A", "B", "C"})
    {
        const Rectangle area = Canvas::AreaOnScreen(stage.Find(name));
        // On the screen y runs upwards from the bottom of 300; here it is counted down from the
        // top.
        places += fmt::format("{:.0f},{:.0f} {:.0f}x{:.0f}, ", area.x, 300 - area.Max().y, area.width, area.height);
    }
    EXPECT_EQ(places, GetParam().places);
}

TEST(FitToContentTest, FollowsATextThatGrows)
{
    Stage stage("  Box anchor=top-left size=100,10 StackLayout vertical=true fitHeight=true expandWidth=true "
                "padding=10,10,10,10 FitToContent\n"
                "    Label ZCText size=20 text=one\n"
                "  Beside anchor=top-left size=100,10 FitToContent\n"
                "    Child size=50,50\n");
    const auto height = [&] { return Canvas::AreaOnScreen(stage.Find("Box")).height; };
    const float oneLine = height();
    // Above and below are 10 of padding each, and the line of size 20 needs more than its 20.
    EXPECT_GT(oneLine, 40);
    stage.Get<ZCText>("Label").SetText("words that need a second and a third line");
    // The padding leaves 80 of width, so the text breaks into at least two more lines.
    EXPECT_GT(height(), oneLine + 40);
    stage.Get<ZCText>("Label").SetText("one");
    EXPECT_EQ(height(), oneLine);
    stage.Find("Label").SetActive(false);
    // Only the padding is left, 10 + 10.
    EXPECT_EQ(height(), 20);
}
