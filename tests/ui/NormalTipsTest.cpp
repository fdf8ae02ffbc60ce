#include "app/Driver.h"
#include "common/DialogManager.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "framework/window/WindowStack.h"

#include <gtest/gtest.h>

TEST(NormalTipsTest, FollowOneAnotherAndGo)
{
    Driver driver;
    DialogManager::ShowTips("first");
    DialogManager::ShowTips("{0} more", {2});
    const auto shown = []
    {
        std::string texts;
        if (const ZBasePlane* window = WindowStack::GetActiveWindos("CommonControl/NormalTips"))
            for (const ZCText* label : window->Object().GetAll<ZCText>())
                if (label->Object().IsActive()) texts += label->Text() + ";";
        return texts;
    };
    driver.Step(0.1f);
    EXPECT_EQ(shown(), "first;");
    driver.Step(0.4f);
    EXPECT_EQ(shown(), "first;2 more;");
    driver.Step(3);
    EXPECT_EQ(WindowStack::GetActiveWindos("CommonControl/NormalTips"), nullptr);

    for (const char* tip : {"first", "second"}) DialogManager::ShowTips(tip);
    PlayerManager::Send("MoveSceneClearEvent");
    driver.Step(0.1f);
    EXPECT_EQ(shown(), "") << "what belongs to a scene stays in it";
}
