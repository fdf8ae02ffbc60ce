#include "tests/engine/Stage.h"

#include "engine/ZCText.h"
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
    EXPECT_EQ(Told(), "0012");
    EXPECT_EQ(list.ChildCount(), 4u) << "hidden ones are used again";
    group.SetAlias(1, "second");
    group.ReplaceByAlias("second");
    group.ReplaceByAlias("third");
    EXPECT_EQ(Told(), "1");
}

TEST_F(GroupTest, AddsAndRemovesInPlace)
{
    group.Refurbish(3);
    Told();
    group.Add(2, 1);
    EXPECT_EQ(Told(), "12");
    EXPECT_EQ(Written(list), "A@0 D@10 E@20 B@30 C@40 ") << "directly before what they displace";
    group.Remove(1, 0);
    EXPECT_EQ(Written(list), "D@0 E@10 B@20 C@30 ");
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
    void Scroll(float distance) { view.Content()->SetPosition({0, 125 + distance}), stage.Step(); }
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

TEST_F(ScrollRectTest, GoesRoundOrGrows)
{
    list.SelectGroup(-1, true);
    list.SetMode(ZCScrollRect::Circle).SetGroup(3).SetCount(5, -1);
    stage.Step();
    EXPECT_EQ(Filled(), "4 0 1 2 3 4 0 1 2 3 4 0 1 2 3 4 0 1");
}
