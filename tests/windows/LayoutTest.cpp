#include "app/Driver.h"
#include "app/LayoutDrafter.h"
#include "framework/Resources.h"
#include "framework/window/HotfixComponent.h"

#include <gtest/gtest.h>

/// Every window of the module has a layout with all the controls that its panel uses.
TEST(LayoutTest, HasEveryControl)
{
    const std::vector<std::string> ofTests = Panels::Names();
    const Driver driver; // loads the game's windows
    std::string missing;
    for (const std::string& panel : Panels::Names())
    {
        if (std::find(ofTests.begin(), ofTests.end(), panel) != ofTests.end()) continue;
        const SceneObject* layout = Resources::Template("UIPanel/QPH/" + panel);
        if (!layout)
        {
            missing += panel + " (./run --draft " + panel + " drafts one)\n";
            continue;
        }
        const auto made = Panels::Make(panel);
        for (const ControlBase* control : made->Controls())
            if (!control->IsIn(*layout)) missing += fmt::format("{}: {} {}\n", panel, control->Name(), control->Kind());
    }
    EXPECT_EQ(missing, "");
}

TEST(LayoutTest, IsDraftedFromTheControls)
{
    const Driver driver;
    EXPECT_EQ(DraftLayout("DllTest"), "DllTest anchor=fill UIBaseComponent mScriptName=DllTest ZUniversalPanel\n"
                                      "  Frame :CommonControl/WindowPaper\n"
                                      "    F_Test :CommonControl/Button anchor=top-left pos=50,-70\n"
                                      "    F_Coroutine :CommonControl/Button anchor=top-left pos=254,-70\n");
    EXPECT_THROW(DraftLayout("NoPanel"), std::invalid_argument);
}
