#pragma once

#include "common/Colours.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "records/tables/BaseAssetProperty.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/Asking.h"
#include "windows/Words.h"
#include "world/Journeys.h"
#include "world/MarchType.h"

/// What the windows of the world map share.
namespace MapWindows
{
using Words::Labelled, Words::MessageIn, Words::Say, Words::Tip;

inline const UserData& Me() { return CityManage::Instance().mUserData; }
inline std::string Number(int64_t value) { return std::to_string(value); }
inline std::string Duration(int64_t seconds) { return ZCommonFunction::GetTimeString(seconds, 3); }
/// Of rows that name troops.
inline int64_t StrengthOf(const std::vector<Params>& troops)
{
    int64_t soldiers = 0;
    for (const Params& troop : troops) soldiers += troop.param_1;
    return soldiers;
}
inline std::string CellText(int32_t x, int32_t y) { return fmt::format("X:{},Y:{}", x, y); }

/// Over the windows that are open.
inline void Open(const char* window, const Args& args = {})
{
    SceneManager::Instance().ShowWindos(window, WT_NoClose, args);
}
inline void CloseAll() { SceneManager::Instance().CloseWindos("", true); }
inline void March(MarchType type, int64_t target, int32_t x = 0, int32_t y = 0)
{
    Open("UIPanel/QPH/MarchPanel", {type, target, x, y});
}
/// Shows the world map there.
void GoToCell(int32_t x, int32_t y);
using Journeys::GoToCity;

/// The map around a point, as long as the world map stands.
void ShowSnapshot(ZCRawImage& image, Vector2 centre);
void ShowPortrait(ZCImage& image, int32_t proId);
/// An empty text takes it away.
void SetHint(Owner owner, ZCommonBt& button, std::function<std::string()> text);

/// A copy with the best first.
template <class Records>
auto ByQuality(const Records& records)
{
    std::vector sorted(records.begin(), records.end());
    std::ranges::stable_sort(sorted, std::greater(), [](const auto& who) { return who->quality; });
    return sorted;
}
/// Where he stands in a list that was made anew; the first place if he is gone.
template <class Records>
int32_t PlaceOf(const Records& records, int64_t id)
{
    const auto place = std::ranges::find_if(records, [id](const auto& who) { return who->id == id; });
    return place == records.end() ? 0 : static_cast<int32_t>(place - records.begin());
}

/// A button as a window offers it now.
struct Action
{
    const char* text; // its key
    std::function<void()> run;
    bool isShown = true;
    std::string refusal{}; // why it can't be done now, as the player reads it: it is grey and says so
    const char* hint = "";
};

/// Copies of a button, one for each action that is shown.
class ActionList final : public List<ZCommonBt>
{
public:
    ActionList(HotfixComponent* panel, std::string name)
        : List(panel, std::move(name), static_cast<void (HotfixComponent::*)(int32_t, ZCommonBt&)>(nullptr))
    {
        fill = [this](int32_t index, ZCommonBt& button) { Fill(actions.at(index), button); };
    }
    void Offer(std::vector<Action> next);

private:
    void Fill(const Action& action, ZCommonBt& button) const;

    std::vector<Action> actions;
};

/// The same as a menu that pops up.
void ShowMenu(Owner owner, std::vector<Action> actions);
} // namespace MapWindows
