/*
 * Presses Escape in many situations and checks what is foremost after each stroke. Each EscapeCase
 * holds the commands that lead to its situation and the windows or questions expected then. One
 * test body plays them all, so a new situation needs only another case in the list.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "engine/files/Settings.h"
#include "framework/window/WindowStack.h"

#include <gtest/gtest.h>
#include <sstream>

namespace
{
/// What the player sees foremost: the question that he is asked, or the name of a window.
std::string Foremost()
{
    // An open question goes before the windows, and its text is returned, so that a case can tell
    // which question was asked.
    if (WindowControls::IsShown("SecondTimeConfirmPanel"))
        return WindowControls::Read("SecondTimeConfirmPanel/F_DescText");
    std::string name;
    // The last window of the stack wins; the tips are passed over, since they may lie on top
    // without being what the player is dealing with.
    for (const ZBasePlane* window : WindowStack::All())
        if (window->PoolName != "CommonControl/NormalTips") name = window->PoolName;
    // Cuts off the folders: "UIPanel/QPH/DllTest" becomes "DllTest". Without a slash rfind gives
    // npos, npos + 1 is 0, and the whole name stays.
    return name.substr(name.rfind('/') + 1);
}
} // namespace

struct EscapeCase
{
    const char *name, *before;
    std::vector<std::string> foremost; // after each stroke of the key
    std::string afterYes{};            // to the last question
};
class EscapeTest : public testing::TestWithParam<EscapeCase>
{
};

// The questions are compared word for word with the Chinese texts on the screen, so a change of
// those texts has to be made here too.
const std::string quit = "确定退出游戏吗？", giveUp = "现在离开就等于放弃攻城，确定吗？", city = "MainUIPanel";

// {quit, city} means that the first stroke asks whether to quit and the second takes the question
// away again. In ASiege the strokes ask, go back and ask again, and the yes then leads to
// CombatEndPanel.
INSTANTIATE_TEST_SUITE_P(
    Over, EscapeTest,
    testing::Values(
        EscapeCase{"TheLoadingScreen", "step 1", {"ZLoadingPlane"}}, EscapeCase{"TheCity", "enter", {quit, city}},
        EscapeCase{"TheListOfHeroes", "enter\npress MainUIPanel/F_RoleOpenButton", {city, quit}},
        EscapeCase{
            "AQuestionInAWindow",
            "set platform.offers=true\nenter\nrich 20\nopen ActivityDatatPanel\npress ActivityDatatPanel/F_InfoBtn[2]\n"
            "press ActivityDatatPanel/F_MonthImage1/S_GetButton2",
            {"ActivityDatatPanel", city, quit}},
        EscapeCase{"AnInputField",
                   "enter\nopen HeroRenamePanel 3 0L\ntype HeroRenamePanel/F_BenameInputField abc",
                   {"HeroRenamePanel", city}},
        EscapeCase{"ABuildingThatIsPlaced",
                   "enter\nrich 30\npress MainUIPanel/F_BuildBtn\n"
                   "press BuildingItemPanel/F_BtnGroup[2]/S_SelectTypeBtn\npress BuildingItemPanel/F_Item[0]/S_Button",
                   {"BuildingItemPanel", city}},
        EscapeCase{"TheGuideAtAWayOut",
                   "newcomer\nopen ChapterPanel 2\npress ChapterPanel/F_Back\nwait NovicePlane/F_MaskButton\n"
                   "press NovicePlane/F_MaskButton\nwait NovicePlane/F_MaskPit",
                   {"NovicePlane", quit}},
        EscapeCase{
            "ASiege", "enter\nbesiege 111 300\nstep 12", {giveUp, "PlaceInSoldierPanel", giveUp}, "CombatEndPanel"},
        EscapeCase{"AServerThatStaysAway", "enter\nserver down\nstep 40", {city, quit}},
        EscapeCase{"APlannedRun",
                   "enter\nrich 30\nopen MerchantRunSettingsPanel\n"
                   "press MerchantRunSettingsPanel/F_RoleItem[0]/S_EndButton",
                   {"WorldMapPanel"}}),
    [](const auto& info) { return info.param.name; });

TEST_P(EscapeTest, ClosesWhatIsForemostOrAsks)
{
    Settings::Set("platform.offers=true"); // the card's question
    Driver driver;
    driver.Begin();
    std::istringstream before(GetParam().before);
    std::ostringstream answers;
    // A command that fails would leave the game in another situation than the case means, so the
    // test stops here and shows the answers.
    ASSERT_TRUE(DriverCommands::RunAll(driver, before, answers)) << answers.str();
    for (const std::string& expected : GetParam().foremost)
    {
        driver.Press(Key::Escape);
        // Gives windows half a second to open or close before the foremost is read.
        driver.Step(0.5f);
        // In none of these cases may Escape end the game by itself.
        ASSERT_FALSE(driver.HasEnded());
        EXPECT_EQ(Foremost(), expected);
    }
    if (GetParam().afterYes.empty()) return;
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    EXPECT_EQ(Foremost(), GetParam().afterYes);
}
