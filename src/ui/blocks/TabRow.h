#pragma once

#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

/// Tabs, of which one is chosen, at first the first. `:CommonControl/TabRow` stands above a page, `TabColumn` beside
/// it, `TabChips` within it. The layout can name the tabs and the objects that are their pages:
///
///     F_Tabs :CommonControl/TabRow TabRow names=锻造,合成 pages=F_Forging,F_Merging
///
///     Control<TabRow> F_Tabs{this, "F_Tabs", &ForgePanel::Refresh};
///     … F_Tabs->Index()
class TabRow final : public Component
{
public:
    Listeners<int32_t> changed{this}; // the player has chosen another one

    int32_t Index() const { return index; }
    /// Chooses one without reporting it.
    void Select(int32_t next);
    /// Other tabs, by the keys of their texts. The chosen one stays if it is still there.
    void SetNames(std::vector<std::string> keys);
    /// To hide one, or for a RedDot.
    SceneObject& Tab(int32_t which) const;

    MEMBERS(names, pages)

    void OnCreate() override { SetNames(names); }

private:
    std::vector<std::string> names, pages;
    int32_t index = 0;
};
