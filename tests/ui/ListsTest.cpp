/*
 * Drives item groups and scrolling lists and compares which indices were filled, in which order
 * and where the items stand. The fill callbacks write each index into a record, and reading that
 * record empties it, so an expectation covers just what happened since the last reading. The
 * scrolling tests move the content by hand or by a simulated drag and then step the stage, which
 * gives the list its chance to react.
 */
#include "tests/engine/Stage.h"

#include "engine/controls/ZCText.h"
#include "ui/lists/ZCScrollRect.h"
#include "ui/lists/ZVHScrollRect.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace
{
/// Items written as their names and places.
std::string Written(const SceneObject& parent)
{
    std::string text;
    for (const SceneObject* child : parent.Children())
        if (const auto* label = child->Get<ZCText>(); label && child->IsActive())
            text += fmt::format("{}@{} ", label->Text(), child->Position().x);
    return text;
}

// A group that copies Item into List, each copy 10 to the right of the last. Every fill writes a
// new letter, so a letter tells when an item was last filled, and its place tells the index.
class GroupTest : public testing::Test
{
protected:
    GroupTest()
    {
        auto steps = std::make_shared<GLayPosition>(10.0f, 0.0f);
        group.Init(
            stage.Find("Item"),
            [this](int32_t index, ZCText& item)
            {
                filled.push_back(index);
                item.SetText(std::string(1, next++));
            },
            0, steps);
    }
    // Taking the record also empties it. Calling this without using the result is the way to
    // forget what came before.
    std::string Told() { return fmt::format("{}", fmt::join(std::exchange(filled, {}), "")); }

    Stage stage{"  List anchor=bottom-left pivot=0,0 size=100,100\n    Item anchor=bottom-left pivot=0,0 ZCText\n"};
    SceneObject& list = stage.Find("List");
    ZGroup<ZCText> group;
    std::vector<int32_t> filled;
    char next = 'A';
};
} // namespace

TEST_F(GroupTest, ShowsAsManyAsAsked)
{
    group.Refurbish(3);
    EXPECT_EQ(Told(), "012");
    EXPECT_EQ(Written(list), "A@0 B@10 C@20 ");
    group.Refurbish(1);
    EXPECT_EQ(group.Last(), group[0]);
    EXPECT_EQ(group.GetValue(1), nullptr);
    group.Refurbish(3);
    // The first 0 is from the call for one item, the rest from the call for three. Four children
    // are the source and three copies, so nothing was made anew.
    EXPECT_EQ(Told(), "0012");
    EXPECT_EQ(list.ChildCount(), 4u) << "hidden ones are used again";
    group.SetAlias(1, "second");
    group.ReplaceByAlias("second");
    // No item has this alias, so nothing is filled and the record holds only the 1 of the second
    // item.
    group.ReplaceByAlias("third");
    EXPECT_EQ(Told(), "1");
}

TEST_F(GroupTest, AddsAndRemovesInPlace)
{
    group.Refurbish(3);
    Told();
    // Two items go in at index 1 and get the letters D and E. B and C move from 10 and 20 to 30
    // and 40 without being filled again.
    group.Add(2, 1);
    EXPECT_EQ(Told(), "12");
    EXPECT_EQ(Written(list), "A@0 D@10 E@20 B@30 C@40 ") << "directly before what they displace";
    group.Remove(1, 0);
    EXPECT_EQ(Written(list), "D@0 E@10 B@20 C@30 ");
    // This takes E and B away for good, where the other calls only hide. Of the source and five
    // copies, the source, D and the hidden A and C are left.
    group.Remove(2, 1, true);
    group.Remove();
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(Written(list), "D@0 ");
    EXPECT_EQ(list.ChildCount(), 4u) << "two wait for reuse";
    group.Add();
    EXPECT_EQ(Told(), "1");
}

TEST(ChildrenTest, AreTheItems)
{
    Stage stage("  List ZCText\n    A ZCText\n      Below ZCText\n    Picture ZCImage\n    B ZCText\n");
    std::string names;
    const auto name = [&](int32_t index, ZCText& item) { names += std::to_string(index) + item.Object().Name(); };
    ZGroup<ZCText> group;
    group.Adopt(stage.Find("List"), name);
    // Only direct children with the wanted control count, so Picture takes no index and Below is
    // passed over. With false the search goes deeper and meets Below between A and B, but still
    // not the list itself.
    EXPECT_EQ(std::exchange(names, ""), "0A1B");
    EXPECT_THROW(group.Refurbish(3), std::out_of_range) << "there is nothing to copy";

    ZGroup<ZCText> all;
    all.Adopt(stage.Find("List"), name, false);
    EXPECT_EQ(names, "0A1B0A1Below2B");
}

TEST(GroupToolTest, CountsLinesBeforeTheFirst)
{
    const Stage stage("  Item\n");
    FGLayPosition lines;
    lines.m_SpaceDis = 100;
    lines.m_GroupDis = 50;
    lines.m_GroupNum = 3;
    SceneObject& item = stage.Find("Item");
    const std::tuple<int32_t, Vector3> cases[] = {{4, {50, -100}}, {-1, {100, 100}}, {-3, {0, 100}}};
    for (const auto& [index, place] : cases)
    {
        lines.HandTool(index, item);
        EXPECT_EQ(item.Position(), place) << index;
    }
}

// ---- Lists that scroll

namespace
{
/// A view of 250 units with items 60 high.
class ScrollRectTest : public testing::Test
{
protected:
    ScrollRectTest()
    {
        list.UpdateEvent.Set({}, [this](ZCScrollRect::ScrollItem& item) { filled.push_back(item.m_Index); });
    }
    void Show(int32_t count, int32_t perLine, ZCScrollRect::ScrollType mode = ZCScrollRect::Repeat)
    {
        list.SetMode(mode).SetGroup(perLine).SetCount(count);
        stage.Step();
    }
    void Scroll(float distance)
    {
        // The view is 250 high around its middle, so the top of the content lies at 125 when
        // nothing is scrolled.
        view.Content()->SetPosition({0, 125 + distance});
        stage.Step();
    }
    std::string Filled() { return fmt::format("{}", fmt::join(std::exchange(filled, {}), " ")); }

    Stage stage{"  List size=200,250 ZCImage ZCScrollView content=Content ZCScrollRect\n"
                "    View anchor=fill Mask\n"
                "      Content anchor=fill-top pivot=0.5,1 size=0,0\n"
                "        Item anchor=top-left size=50,60 ZCText\n"};
    ZCScrollRect& list = stage.Get<ZCScrollRect>("List");
    ZCScrollView& view = stage.Get<ZCScrollView>("List");
    std::vector<int32_t> filled;
};
} // namespace

TEST_F(ScrollRectTest, FillsOnlyLinesThatComeIntoView)
{
    view.movement = ScrollMovement::Unrestricted;
    Show(10'000, 1);
    // 250 units touch at most six lines of 60 when the first is cut off, so six items serve ten
    // thousand entries.
    EXPECT_EQ(Filled(), "0 1 2 3 4 5");
    EXPECT_EQ(view.Content()->Area().height, 600'000);
    Scroll(60 * 3.6f);
    Filled();
    Scroll(60 * 4.6f);
    EXPECT_EQ(Filled(), "9");
    Scroll(60 * 3.6f);
    EXPECT_EQ(Filled(), "3");
    Scroll(60 * 13.6f);
    EXPECT_EQ(Filled(), "13 14 15 16 17 18");
    EXPECT_EQ(list.GetAllItem().size(), 6u);

    Show(7, 2);
    EXPECT_EQ(Filled(), "0 1 2 3 4 5 6");
    EXPECT_EQ(list.GetAllItem()[3].m_GameObject->Position() - list.Source()->Position(), Vector3(50, -60));
    for (const auto mode : {ZCScrollRect::Repeat, ZCScrollRect::Circle, ZCScrollRect::Asy})
    {
        Show(0, 1, mode);
        EXPECT_EQ(Filled(), "") << "a list of nothing shows none";
    }
}

TEST_F(ScrollRectTest, GoesRound)
{
    list.SetMode(ZCScrollRect::Circle).SetGroup(3).SetCount(5, -1);
    stage.Step();
    EXPECT_EQ(Filled(), "4 0 1 2 3 4 0 1 2 3 4 0 1 2 3 4 0 1") << "line -1 shows 2, 3 and 4";
}

TEST_F(ScrollRectTest, MakesRowsAsItGrows)
{
    Show(100, 1, ZCScrollRect::Asy);
    EXPECT_EQ(Filled(), "0 1 2 3 4 5 6");
    Scroll(60 * 2.6f);
    // The view ends within row 6 here, and rows are made up to two beyond it, as they were at the
    // start with 4 and 6. Scrolling back makes and fills none.
    EXPECT_EQ(Filled(), "6 7 8");
    Scroll(0);
    EXPECT_EQ(Filled(), "");
    EXPECT_EQ(list.GetAllItem().size(), 9u);
    list.SelectGroup(-1, true);
    // Selecting the last entry needs every row before it, so all hundred are made at once.
    EXPECT_EQ(list.GetAllItem().size(), 100u);
}

TEST_F(ScrollRectTest, TellsWhenItsEndIsInView)
{
    std::string told;
    list.NoItem.Set({}, [&](bool isOver) { told += isOver ? "over " : "back "; });
    Show(20, 1);
    list.SelectGroup(17, false);
    stage.Step(60);
    EXPECT_FLOAT_EQ(view.Position().y, 0) << "it glides no further than to its end";
    // Twenty lines are 1200 high, so the content can move 950 at most. That is 15.8 lines, and 15
    // is the first in view although 17 was asked for.
    EXPECT_EQ(list.GetSelectGroup()->m_Index, 15);
    list.SelectGroup(0, true);
    EXPECT_EQ(told, "over back ");
}

TEST_F(ScrollRectTest, ComesToRestOnALine)
{
    std::string told;
    list.CenterEvent.Set({}, [&](const ZCScrollRect::ScrollItem& item) { told += std::to_string(item.m_Index) + " "; });
    Show(20, 1, ZCScrollRect::Circle);
    stage.Step(30);
    EXPECT_EQ(told, "0 ");
    const auto drag = [this](float distance)
    {
        stage.Press({200, 150});
        for (int i = 1; i <= 5; ++i) stage.Move({200, 150 + distance * static_cast<float>(i) / 5});
        // The finger rests for 20 steps before it lets go.
        stage.Step(20);
        stage.Release();
        stage.Step(60);
    };
    drag(40);
    EXPECT_EQ(told, "0 1 ") << "a short drag goes on to the next line";
    drag(12);
    // 40 of 60 units are nearer to the next line, but 12 are nearer to the old one. The list falls
    // back, and as the line in the middle is the same, nothing is told.
    EXPECT_EQ(told, "0 1 ");
    list.MoveToNext(-3);
    stage.Step(60);
    // Three back from 1 is -2, which is 18 in a ring of twenty.
    EXPECT_EQ(told, "0 1 18 ");
    EXPECT_EQ(list.GetSelectGroup()->m_Index, 18);
}

TEST(NestedScrollTest, HandsDragsAcrossToTheOuterView)
{
    Stage stage(
        "  Outer size=200,200 ZCImage ZCScrollView content=Wide horizontal=true vertical=false inertia=false\n"
        "    Wide anchor=fill-left size=600,0\n"
        "      Inner anchor=fill ZCImage ZCScrollView content=High inertia=false ZVHScrollRect ParentScroll=Outer\n"
        "        High anchor=fill-top size=0,600\n");
    const auto drag = [&stage](Vector2 way)
    {
        const Vector3 wide = stage.Find("Wide").Position(), high = stage.Find("High").Position();
        stage.Press({200, 150});
        for (int i = 1; i <= 5; ++i) stage.Move(Vector2{200, 150} + way * (static_cast<float>(i) / 5));
        stage.Release();
        // First whether the outer view moved, then the inner one. Neither has inertia, so what
        // moved did so by the drag alone.
        return std::pair(!(stage.Find("Wide").Position() == wide), !(stage.Find("High").Position() == high));
    };
    // The larger part of the way decides: 60 across and 20 up belong to the outer view, the
    // reverse to the inner one, and never to both.
    EXPECT_EQ(drag({-60, 20}), std::pair(true, false));
    EXPECT_EQ(drag({-20, 60}), std::pair(false, true));
}
