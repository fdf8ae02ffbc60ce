/*
 * Checks that a number picker keeps its buttons, text field, slider and label in step, and that a
 * field tied to a range corrects what is typed. Stage builds the controls from an indented
 * description, and the fixture collects the numbers that the picker's callback gets. Told() hands
 * that record over and empties it, so an expectation on it covers the changes since the last call.
 */
#include "tests/engine/Stage.h"

#include "ui/controls/GreyItem.h"
#include "ui/controls/InputData.h"
#include "ui/controls/ZSwitchPage.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace
{
class SwitchPageTest : public testing::Test
{
protected:
    SwitchPageTest()
    {
        picker.CallBack.Set({}, [this](int32_t value) { told += std::to_string(value) + " "; });
    }
    std::string Told() { return std::exchange(told, {}); }
    std::string Shown() { return stage.Get<ZCText>("Shown").Text(); }
    /// Other buttons refuse clicks for a moment.
    void Click(const char* name)
    {
        stage.Click(name);
        stage.Step(15);
    }

    Stage stage{"  Picker size=300,100 ZSwitchPage nReduce=Less nPlus=More nMaxNumBtn=All nInput=Field nSlider=Slider"
                " nShowText=Shown\n"
                "    Less anchor=top-left size=40,40 ZCImage ZCButton ZCommonBt\n"
                "    More anchor=top-right size=40,40 ZCImage ZCButton ZCommonBt\n"
                "    All anchor=top size=40,40 ZCImage ZCButton ZCommonBt\n"
                "    Field active=false ZCInputField label=Text\n      Text ZCText\n"
                "    Slider anchor=bottom size=200,20 ZCImage ZCSlider handle=Knob\n      Knob size=2,20\n"
                "    Shown ZCText\n"};
    // Refers into stage, so it must stay declared after it: members are built in this order.
    ZSwitchPage& picker = stage.Get<ZSwitchPage>("Picker");
    std::string told;
};
} // namespace

TEST_F(SwitchPageTest, IsMovedByButtonsFieldAndSlider)
{
    EXPECT_EQ(Shown(), "1/30");
    Click("Less");
    EXPECT_FALSE(stage.Get<ZCButton>("Less").IsInteractable());
    // The value is already 0, so this click tells nothing: the record reads 0 30, not 0 0 30.
    Click("Less");
    Click("All");
    EXPECT_FALSE(stage.Get<ZCButton>("More").IsInteractable());
    EXPECT_EQ(stage.Get<LockReason>("More").Reason(), "现在不能再多了。");
    EXPECT_EQ(stage.Get<LockReason>("Less").Reason(), "");
    EXPECT_EQ(Told(), "0 30 ");

    auto& field = stage.Get<ZCInputField>("Field");
    // 7 is taken, letters change nothing, and 40 comes down to the maximum of 30.
    for (const char* typed : {"7", "seven", "40"}) field.SetText(typed);
    EXPECT_EQ(Told(), "7 30 ");
    EXPECT_EQ(field.Text(), "30");

    picker.SetInfo(0, 10, -1);
    // A quarter of 10 is 2.5, which is told as 3; the leading 10 of the record comes from SetInfo.
    for (const float share : {0.25f, 0.0f, 1.0f}) stage.Get<ZCSlider>("Slider").SetValue(share);
    EXPECT_EQ(Told(), "10 3 0 10 ");
    // With a maximum of 3 below the minimum of 5, the minimum wins and the slider stands full.
    picker.SetInfo(5, 3, 4);
    EXPECT_EQ(Shown(), "5/5");
    EXPECT_EQ(stage.Get<ZCSlider>("Slider").Value(), 1);
}

TEST(InputDataTest, KeepsTheNumberInItsRange)
{
    const Stage stage("  Field ZCInputField label=Text\n    Text ZCText\n");
    auto& field = stage.Get<ZCInputField>("Field");
    InputData data(&field);
    data.SetData(1, 5, 3);
    // An emptied field falls back to the minimum of 1.
    for (const auto& [typed, number] : {std::pair("", 1), {"9", 5}, {"4", 4}})
    {
        field.SetText(typed);
        EXPECT_EQ(data.scelcetNum, number);
        EXPECT_EQ(field.Text(), std::to_string(number));
    }
}
