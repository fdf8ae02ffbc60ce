/*
 * Drives the gallery panel by the paths of its controls and reads back what they show: lists,
 * pickers, dragging, costs and a countdown. The fixture opens the panel over sample tables for
 * each of its tests, while the editor test brings a driver of its own. Within a test the presses
 * build on each other, so their order matters: a row has to be loaded before it can be read,
 * changed or removed.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "tests/SampleTables.h"
#include "ui/blocks/CostLine.h"

#include <gtest/gtest.h>

using WindowControls::Read;

namespace
{
class GalleryTest : public testing::Test
{
protected:
    // The driver is a member and exists before this body runs. The tables have to be in place
    // before the panel opens, as its lists are filled from them.
    GalleryTest()
    {
        LoadSampleTables();
        driver.Open("GalleryPanel");
    }
    static bool IsOpen(const std::string& panel) { return WindowStack::GetActiveWindos("UIPanel/QPH/" + panel); }
    void Press(std::initializer_list<const char*> controls)
    {
        for (const char* control : controls) driver.Press(control);
    }

    Driver driver;
};
} // namespace

TEST_F(GalleryTest, ListsKnowTheirRows)
{
    Press({"GalleryPanel/F_Things[9000]/S_Frame", "GalleryPanel/F_Load", "GalleryPanel/F_Things[10]/S_Frame",
           "GalleryPanel/F_Load", "GalleryPanel/F_Things[2]/S_Frame", "GalleryPanel/F_Load"});
    const std::string first = Read("GalleryPanel/F_Loads[0]/S_Name"), last = Read("GalleryPanel/F_Loads[2]/S_Name");
    EXPECT_EQ(first, Read("GalleryPanel/F_Name") + " ×1");
    // Three rows are loaded. Removing row 1 moves the last one from index 2 to 1, and removing row
    // 1 again leaves just row 0, so reading row 1 must then throw.
    Press({"GalleryPanel/F_Loads[1]/S_Remove"});
    EXPECT_EQ(Read("GalleryPanel/F_Loads[1]/S_Name"), last);
    Press({"GalleryPanel/F_Loads[1]/S_Remove"});
    EXPECT_EQ(Read("GalleryPanel/F_Loads[0]/S_Name"), first);
    EXPECT_THROW(Read("GalleryPanel/F_Loads[1]"), std::exception);
    EXPECT_THROW(Read("GalleryPanel/F_Things[10000]"), std::exception);
}

TEST_F(GalleryTest, PickersCallWhoAsked)
{
    const auto openMenu = [this](const char* item) { Press({"GalleryPanel/F_More", item}); };
    openMenu("BtnHintPanel/F_ItemBtnType[0]/S_Button");
    EXPECT_FALSE(IsOpen("BtnHintPanel"));
    // An amount of 0 is refused and the picker stays open, which lets the same picker take the 7
    // afterwards.
    driver.Type("BarToolPanel/Input", "0");
    Press({"BarToolPanel/F_YesBtn"});
    EXPECT_TRUE(IsOpen("BarToolPanel")) << "nothing is no answer";
    driver.Type("BarToolPanel/Input", "7");
    Press({"BarToolPanel/F_YesBtn"});
    EXPECT_FALSE(IsOpen("BarToolPanel"));
    EXPECT_EQ(Read("GalleryPanel/F_Loads[0]/S_Name"), "小麦 ×7");

    openMenu("BtnHintPanel/F_ItemBtnType[1]/S_Button");
    Press({"UseItemNumblePanel/F_MaxBtn", "UseItemNumblePanel/F_YesBtn"});
    EXPECT_EQ(Read("GalleryPanel/F_Loads[0]/S_Name"), "小麦 ×99");

    Press({"GalleryPanel/F_More"});
    driver.Tap({5, 5});
    EXPECT_FALSE(IsOpen("BtnHintPanel"));
    openMenu("BtnHintPanel/F_ItemBtnType[1]/S_Button");
    // The gallery closes while the picker it opened is still up. Confirming must close the picker
    // even though the panel that would take the amount no longer exists.
    SceneManager::Instance().CloseWindos("UIPanel/QPH/GalleryPanel");
    Press({"UseItemNumblePanel/F_MaxBtn", "UseItemNumblePanel/F_YesBtn"});
    EXPECT_FALSE(IsOpen("UseItemNumblePanel")) << "who asked is gone";
}

TEST_F(GalleryTest, HeroesAreDraggedToTheirPosts)
{
    Press({"GalleryPanel/F_Pages[1]", "GalleryPanel/F_Right"});
    driver.Step(1);
    EXPECT_EQ(Read("GalleryPanel/F_Name"), "花木兰");
    driver.DragTo("GalleryPanel/F_Wheel[1]/S_Face", "GalleryPanel/F_Posts[1]/S_Place");
    EXPECT_EQ(Read("GalleryPanel/F_Posts[1]/S_Picture"), Read("GalleryPanel/F_Wheel[1]/S_Picture"));
    // The same face is dragged again, but mostly sideways (180 against 20) and not onto a post.
    // That must turn the wheel, which shows in the changed name.
    driver.Drag("GalleryPanel/F_Wheel[1]/S_Face", {-180, 20});
    driver.Step(1);
    EXPECT_EQ(Read("GalleryPanel/F_Name"), "诸葛亮") << "along the wheel a drag turns it";
}

TEST(NoviceEditorTest, MeasuresFromTheChosenAnchor)
{
    Driver driver;
    driver.Open("NoviceEditor");
    // Draws a rectangle with one finger and gives the text that describes it. The step after each
    // input lets the editor see press, move and release in separate updates.
    const auto draw = [&driver](Vector2 from, Vector2 to)
    {
        Input::Press(0, from);
        driver.Step(0.1f);
        Input::Move(0, to);
        driver.Step(0.1f);
        Input::Release(0);
        driver.Step(0.1f);
        return Read("NoviceEditor/F_Text");
    };
    // The first rectangle spans 740 to 940 and 410 to 460, so it is 200 by 50 around (840, 435).
    // An offset of 200 and 75 puts anchor 0 at (640, 360). With anchor 7 the centre (200, 75) is
    // itself the offset, so that anchor lies at the origin.
    EXPECT_EQ(draw({740, 460}, {940, 410}), "位置类型: 0\n位置： X: 200Y: 75\n大小： SizeX: 200SizeY: 50\n");
    driver.Press("NoviceEditor/F_Panel[7]");
    EXPECT_EQ(draw({100, 100}, {300, 50}), "位置类型: 7\n位置： X: 200Y: 75\n大小： SizeX: 200SizeY: 50\n");
}

TEST_F(GalleryTest, WhatCostsTwiceIsAddedUpAndACellShowsThePointer)
{
    Press({"GalleryPanel/F_Pages[4]"});
    // Five are held. Each cost of 3 could be met alone, but together they need 6, so the item must
    // be reported as lacking.
    CityManage::Instance().feifBagItemList.Set({.itemId = 16301, .num = 5, .id = 1});
    auto& costs = *WindowControls::Find("GalleryPanel/F_Costs").Get<CostLine>();
    costs.Show({{16301, 3}, {16301, 3}});
    EXPECT_EQ(costs.Lacking(), 16301);

    driver.Step(0.1f);
    EXPECT_FALSE(WindowControls::IsShown("GalleryPanel/F_Costs[0]/S_SelectImage"));
    driver.Touch("GalleryPanel/F_Costs[0]/Cell");
    driver.Step(1);
    EXPECT_TRUE(WindowControls::IsShown("GalleryPanel/F_Costs[0]/S_SelectImage"));
}

TEST_F(GalleryTest, BlocksFollowMeansAndTime)
{
    Press({"GalleryPanel/F_Pages[4]", "GalleryPanel/F_March"});
    EXPECT_EQ(Read("GalleryPanel/F_Costs[1]/Amount"), "<color=#E0301E>0</color>/5");
    EXPECT_EQ(Read("GalleryPanel/F_Time"), "") << "it doesn't begin while something lacks";
    // With 5 in the bag the second cost is met: the red 0/5 gives way to a plain 5, and the next
    // press starts the countdown.
    CityManage::Instance().feifBagItemList.Set({.itemId = 16301, .num = 5, .id = 1});
    Press({"GalleryPanel/F_March"});
    EXPECT_EQ(Read("GalleryPanel/F_Costs[1]/Amount"), "5");
    // Twelve seconds take the countdown to its end. The counter in RedDot must stand at 1, so an
    // end reported on every later update would be noticed.
    driver.Step(12);
    EXPECT_EQ(Read("GalleryPanel/F_Time"), "剩余时间：00:00:00");
    EXPECT_EQ(Read("GalleryPanel/F_March/RedDot"), "1") << "the end is reported once";

    Press({"GalleryPanel/F_Heroes[1]"});
    EXPECT_EQ(Read("GalleryPanel/F_Troops[7]/Count"), "8");
    EXPECT_FALSE(WindowControls::IsShown("GalleryPanel/F_Troops[0]/Icon"));
    EXPECT_FALSE(WindowControls::IsShown("GalleryPanel/F_Rewards[4]/Icon"));
    Press({"GalleryPanel/F_Tabs[1]"});
    EXPECT_FALSE(WindowControls::IsShown("GalleryPanel/F_Troops"));
}
