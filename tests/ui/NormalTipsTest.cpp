/*
 * Runs the game through its driver and reads which short messages are on the screen after given
 * times. One test covers tips that are shown at once, which still appear one after the other; the
 * other covers news that waits until nothing is in its way. The steps between the checks matter,
 * because each expectation belongs to a moment in the life of a tip.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "battle/entry/FightScreen.h"
#include "common/DialogManager.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "framework/window/WindowStack.h"

#include <gtest/gtest.h>

static std::string Shown()
{
    // Stays empty both when the window is closed and when it is open without an active label.
    std::string texts;
    if (const ZBasePlane* window = WindowStack::GetActiveWindos("CommonControl/NormalTips"))
        for (const ZCText* label : window->Object().GetAll<ZCText>())
            if (label->Object().IsActive()) texts += label->Text() + ";";
    return texts;
}

/// Of the tips that show, the earliest first.
static std::vector<Rectangle> Places()
{
    std::vector<Rectangle> places;
    for (const ZCText* label : WindowStack::GetActiveWindos("CommonControl/NormalTips")->Object().GetAll<ZCText>())
        if (label->Object().IsActive()) places.push_back(Canvas::AreaOnScreen(*label->Object().Parent()));
    return places;
}

TEST(NormalTipsTest, FollowOneAnotherAndGo)
{
    Driver driver;
    DialogManager::ShowTips("first");
    DialogManager::ShowTips("{0} more", {2});
    driver.Step(0.1f);
    // The second tip was asked for in the same moment but holds back, and joins the first within
    // the next 0.4 seconds.
    EXPECT_EQ(Shown(), "first;");
    driver.Step(0.4f);
    EXPECT_EQ(Shown(), "first;2 more;");
    driver.Step(0.3f);
    const std::vector<Rectangle> places = Places();
    EXPECT_FALSE(places.at(0).Touches(places.at(1))) << "both can be read";
    driver.Step(3);
    EXPECT_EQ(WindowStack::GetActiveWindos("CommonControl/NormalTips"), nullptr);

    std::string article;
    while (article.size() < 140) article += "a few words ";
    DialogManager::ShowTips(article);
    driver.Step(6);
    // Short tips are gone after 3 more seconds, while this text of 144 characters still stands
    // after 6.
    EXPECT_EQ(Shown(), article + ";") << "four lines take their time";
    DialogManager::ShowTips("first");
    driver.Step(0.5f);
    EXPECT_EQ(Shown(), "first;");
    driver.Step(3);

    for (const char* tip : {"first", "second"}) DialogManager::ShowTips(tip);
    PlayerManager::Send("MoveSceneClearEvent");
    driver.Step(0.1f);
    EXPECT_EQ(Shown(), "") << "what belongs to a scene stays in it";
}

TEST(NormalTipsTest, NewsWaitForFightsWindowsAndEachOther)
{
    Driver driver;
    driver.EnterCity();
    DriverCommands::Run(driver, "defend 111");
    driver.WaitFor("PlaceInSoldierPanel");
    for (const char* news : {"first", "second"}) DialogManager::TellLater(news);
    driver.Step(5);
    // Five seconds would be enough for both if the siege didn't hold them back. Next the fight
    // ends, but an open window holds them just as well.
    EXPECT_EQ(Shown(), "") << "in a siege";
    FightScreen::Show(Fight::None);
    driver.Open("SettingPanel");
    driver.Step(1);
    EXPECT_EQ(Shown(), "") << "under a window";
    driver.Press(Key::Escape);
    driver.Step(0.5f);
    EXPECT_EQ(Shown(), "first;");
    driver.Step(3.5f);
    // The second comes only once the first has gone, not beside it as tips do.
    EXPECT_EQ(Shown(), "second;");
}
