/*
 * Checks that the layouts of windows hold the controls their panels declare and that the controls
 * can be reached on several screen sizes. One suite opens the panels of the game and gathers all
 * faults into one text, so a single run reports every panel. The other tests draft layouts from
 * declared controls, with a small panel of lists that exists just for them.
 */
#include "app/Driver.h"
#include "app/LayoutDrafter.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/CanvasGroup.h"
#include "engine/controls/Pressable.h"
#include "engine/controls/ZCDropdown.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "framework/Resources.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "tests/LogLines.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <regex>

namespace
{
/// A panel with lists of each kind and a block.
class Lists final : public HotfixComponent
{
public:
    struct Item final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"};
        Control<SceneObject> S_Mark{this, "S_Mark"};
    };
    List<Item> F_Items{this, "F_Items", &Lists::Show};
    ScrollList<Item> F_All{this, "F_All", &Lists::Show};
    Children<ZCommonBt> F_Tabs{this, "F_Tabs", &Lists::ShowTab};

    Control<ZCDropdown> F_Kind{this, "F_Kind", &Lists::ChooseKind};
    Control<ItemGrid> F_Rewards{this, "F_Rewards"};
    Control<SceneObject> F_Mark{this, "F_Mark"};

    // Runs at each opening. Asking for two rows here is what lets the last test tell reused rows
    // from added ones.
    bool AddAction() override
    {
        F_Rewards->Show({{GoldItem, 5}});
        F_Items->Refurbish(2);
        return true;
    }
    // These do nothing; the lists and the dropdown need a method to be bound to.
    void Show(int32_t, Item&) {}
    void ShowTab(int32_t, ZCommonBt&) {}
    void ChooseKind(int32_t) {}
};

/// The panels of the game: a driver loads them, those of tests are there before.
std::vector<std::string> GamePanels(const std::vector<std::string>& ofTests)
{
    std::vector<std::string> panels = Panels::Names();
    std::erase_if(panels, [&](const std::string& panel)
                  { return std::find(ofTests.begin(), ofTests.end(), panel) != ofTests.end(); });
    return panels;
}

/// What can be pressed but lies off the screen. Lists may be scrolled there.
std::string OutOfReach(const SceneObject& window)
{
    const Vector2Int screen = Platform::Get().screen;
    const Rectangle seen{0, 0, static_cast<float>(screen.x), static_cast<float>(screen.y)};
    std::string names;
    for (const Pressable* control : window.GetAll<Pressable>())
    {
        const SceneObject& object = control->Object();
        // The centre decides, so a control that is partly cut off still passes: on a screen 1280
        // wide, a centre at 1300 is reported and one at 1270 is not. Whatever lies under a Mask is
        // left out because scrolling can bring it in.
        if (object.IsActive() && !object.GetInParents<Mask>() && !seen.Contains(Canvas::AreaOnScreen(object).Centre()))
            names += object.Path() + " is off the screen\n";
    }
    return names;
}

class EveryWindowTest : public testing::TestWithParam<Vector2Int>
{
};
} // namespace

// GoogleTest allows just letters, digits and underscores in these names, hence 1280x720 with a
// plain x.
INSTANTIATE_TEST_SUITE_P(On, EveryWindowTest,
                         testing::Values(Vector2Int{1280, 720}, Vector2Int{1920, 1080}, Vector2Int{2340, 1080},
                                         Vector2Int{2048, 1536}),
                         [](const auto& info) { return fmt::format("{}x{}", info.param.x, info.param.y); });

/// Opens every window there is. Most want arguments and stop at once without them, so their layouts are compared with
/// what their panels declare, too.
TEST_P(EveryWindowTest, HasAllControlsWithinReach)
{
    // Must be taken before the driver is built. Afterwards the names of the game's panels would be
    // in it too, and GamePanels would drop them all.
    const std::vector<std::string> ofTests = Panels::Names();
    Driver driver({}, GetParam());
    LogLines log;
    std::string faults;
    for (const std::string& panel : GamePanels(ofTests))
    {
        const std::string path = "UIPanel/QPH/" + panel;
        const SceneObject* layout = Resources::Template(path);
        if (!layout)
        {
            faults += panel + " has no layout (./run --draft " + panel + " drafts one)\n";
            continue;
        }
        // The panel is made without being opened, so its controls can be compared with the layout
        // even when the window would stop for want of arguments.
        const auto made = Panels::Make(panel);
        for (const ControlBase* control : made->Controls())
            if (const std::string missing = control->MissingIn(*layout); !missing.empty())
                faults += panel + " lacks " + missing;

        // Empties the log, so that the lines taken below come from this panel alone.
        log.Take();
        ZBasePlane* window = SceneManager::Instance().ShowWindos(path, WT_NoClose);
        driver.Step(0.3f);
        if (const std::string lines = log.Take(); lines.find("the window lacks") != lines.npos) faults += lines;
        // The window may have closed itself during the step, which would leave the old pointer
        // stale. It is looked up again before its controls are visited.
        if (window && (window = WindowStack::GetActiveWindos(path))) faults += OutOfReach(window->Object());
        SceneManager::Instance().CloseWindos(path);
    }
    EXPECT_EQ(faults, "");
}

TEST(LayoutTest, IsDraftedFromTheControls)
{
    const Driver driver;
    // Two declared controls become two buttons in one frame, at the same height and 204 apart (50
    // and 254).
    EXPECT_EQ(DraftLayout("DllTest"), "DllTest anchor=fill UIBaseComponent mScriptName=DllTest ZUniversalPanel\n"
                                      "  Frame :CommonControl/WindowPaper\n"
                                      "    F_Test :CommonControl/Button anchor=top-left pos=50,-70\n"
                                      "    F_Coroutine :CommonControl/Button anchor=top-left pos=254,-70\n");
    EXPECT_THROW(DraftLayout("NoPanel"), std::invalid_argument);
}

TEST(LayoutTest, HasTheRowsOfLists)
{
    const Driver driver;
    // DraftLayout finds a panel by its name, so this one has to be registered first.
    Panels::Register("Lists", []() -> std::shared_ptr<HotfixComponent> { return std::make_shared<Lists>(); });
    const auto read = [](const std::string& text)
    {
        return Template("Lists", text, [](std::string_view path)
                        { return Resources::Read(fmt::format("templates/{}.layout", path)).value(); });
    };
    const auto missing = [](const Template& layout)
    {
        std::string names;
        const Lists panel;
        for (const ControlBase* control : panel.Controls()) names += control->MissingIn(layout.Prototype());
        return names;
    };
    const std::string draft = DraftLayout("Lists");
    const Template layout = read(draft);
    EXPECT_EQ(missing(layout), "");
    // Renaming S_Mark takes it from the rows of both F_Items and F_All, and F_Tabs is lost as a
    // whole, which makes three lines. F_Mark doesn't match the pattern and stays.
    EXPECT_EQ(missing(read(std::regex_replace(draft, std::regex("S_Mark|F_Tabs"), "Other"))),
              "F_Items/S_Mark SceneObject\nF_All/S_Mark SceneObject\nF_Tabs ZCommonBt\n");

    const SceneObject& window = layout.Prototype().Clone(&Scene::Active());
    // The same window is opened twice, and each opening asks for two rows. The count below must be
    // 2 and not 4, so the second panel has to take over the rows of the first.
    for (int opening = 0; opening < 2; ++opening) window.Get<UIBaseComponent>()->openInit(ZBasePlane::OT_Normal, {});
    const std::vector<SceneObject*> rows = window.Find("F_Items")->Parent()->Children();
    EXPECT_EQ(std::ranges::count_if(rows, &SceneObject::IsActive), 2) << "a window's next panel takes over";
}
