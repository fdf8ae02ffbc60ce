#include "app/Driver.h"
#include "common/Questions.h"
#include "framework/window/WindowStack.h"

#include <gtest/gtest.h>

namespace
{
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
    EXPECT_THROW(driver.Press(at("F_ConButton")), std::exception) << "only the button with the price shows";
}
