/*
 * Asks questions through HintData and BarItemBtn, answers them by driving the panels that appear,
 * and checks which callbacks ran and which windows remain. Each test has its own driver and steps
 * it, so that panels get time to open or close between the asking, the answer and the check.
 */
#include "app/Driver.h"
#include "common/Questions.h"
#include "engine/scene/Scene.h"
#include "framework/window/SceneManager.h"
#include "framework/window/WindowStack.h"

#include <gtest/gtest.h>

namespace
{
// The callbacks must have left exactly the text in called. closes is the expected outcome and also
// picks the input: a named press when true, a tap near the corner when false.
struct ConfirmCase
{
    const char* button;
    const char* called;
    bool closes;
};
} // namespace

TEST(ConfirmTest, CallsBackByButton)
{
    Driver driver;
    const auto at = [](const char* button) { return std::string("SecondTimeConfirmPanel/") + button; };
    const ConfirmCase cases[] = {{"F_ConCrButton", "confirmed", true},
                                 {"F_CenelButton", "cancelled", true},
                                 {"F_BackBtn", "", true},
                                 {"F_Back", "", false}};
    for (const auto& [button, expected, closes] : cases)
    {
        std::string called;
        HintData::Ask({}, {.describe = "花费 20 水晶？",
                           .mConfirm = [&] { called += "confirmed"; },
                           .crystal = 20,
                           .isnobgbtn = true,
                           .mCloseAction = [&](int32_t) { called += "cancelled"; }});
        driver.Step(0.5f);
        if (!closes)
            driver.Tap({20, 20});
        else
            driver.Press(at(button));
        driver.Step(0.5f);
        EXPECT_EQ(called, expected) << button;
        EXPECT_EQ(WindowStack::GetActiveWindos("UIPanel/QPH/SecondTimeConfirmPanel") == nullptr, closes) << button;
    }
    // The last row left its question open, and that question has a price of 20. F_ConButton is
    // therefore looked for while the panel still shows.
    EXPECT_THROW(driver.Press(at("F_ConButton")), std::exception) << "only the button with the price shows";
}

TEST(ConfirmTest, QuestionsWaitForTheirTurn)
{
    Driver driver;
    std::string agreed;
    const auto ask = [&](Owner owner, std::string name)
    { HintData::Ask(owner, {.mConfirm = [&agreed, name] { agreed += name; }}); };
    // Confirming this one adds nothing to agreed but asks again, behind the questions already
    // waiting. The orphan drops out with its owner, so the three presses answer this one, second
    // and follow-up, in that order.
    HintData::Ask({}, {.mConfirm = [&] { ask({}, "follow-up "); }});
    ask(SceneObject::Create("Asker"), "orphan ");
    ask({}, "second ");
    Scene::Active().Find("Asker")->Destroy();
    for (int i = 0; i < 3; ++i)
    {
        driver.Step(0.5f);
        driver.Press("SecondTimeConfirmPanel/F_ConButton");
    }
    driver.Step(0.5f);
    EXPECT_EQ(agreed, "second follow-up ");
    EXPECT_TRUE(WindowStack::All().empty());

    // Here the question already shows when its owner is destroyed, so the open window has to go
    // without a press.
    ask(SceneObject::Create("Asker"), "orphan ");
    driver.Step(0.5f);
    EXPECT_EQ(WindowStack::All().size(), 1u);
    Scene::Active().Find("Asker")->Destroy();
    driver.Step(0.5f);
    EXPECT_TRUE(WindowStack::All().empty()) << "nobody wants the answer";
}

TEST(ConfirmTest, AMenuMayOpenTheNextOne)
{
    Driver driver;
    const auto next = [](int32_t, ZCommonBt&) { BarItemBtn::Ask({}, {.TextList = {"卖出"}}); };
    BarItemBtn::Ask({}, {.mAction = next, .TextList = {"更多"}});
    // The first press still leaves one window because its callback asks anew. The second menu has
    // no callback, so its press leaves none.
    for (const size_t open : {1u, 0u})
    {
        driver.Step(0.5f);
        driver.Press("BtnHintPanel/S_Button");
        EXPECT_EQ(WindowStack::All().size(), open);
    }
}

TEST(ConfirmTest, NoWindowKeepsThePlayerWhenItsRecordIsMissing)
{
    Driver driver;
    for (const std::string panel : {"SecondTimeConfirmPanel", "BtnHintPanel"})
        EXPECT_FALSE(SceneManager::Instance().ShowWindos("UIPanel/QPH/" + panel)) << panel;
    driver.Open("UseItemNumblePanel", {"no record"});
    driver.Step(0.5f);
    driver.Press("UseItemNumblePanel/WayOut");
    EXPECT_TRUE(WindowStack::All().empty());
}
