/*
 * Keeps the list of open windows and decides which of them close when another opens. Open takes an
 * active window, a hidden one or a newly made one, in that order, closes others if its type asks
 * for it, and runs the set-up. Close takes windows off the list and then hides or deletes them;
 * with WT_Back it also records how to open them again, which ResetWindos replays. These calls
 * share one state and can re-enter each other through window callbacks, so they work with handles
 * and copies.
 */
#include "framework/window/WindowStack.h"

#include "engine/Log.h"
#include "framework/events/ZEventManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"

#include <algorithm>
#include <map>

std::function<void(ZBasePlane&)> WindowStack::ShowWindosCall;

namespace
{
/// A closed window that comes back when the window of `keyWindosName` closes.
struct WindosUIData
{
    std::string keyWindosName, windosName;
    WinShowType showType = WT_Normal;
    Args arg;
    std::vector<WindosUIData> nextUIData; // closed by the same opening, from the front to the back
};

struct State
{
    std::vector<Handle<ZBasePlane>> active; // in opening order
    std::vector<WindosUIData> back;         // newest last
    std::map<std::string, Handle<ZBasePlane>, std::less<>> hidden;
} state;

void Delete(ZBasePlane& window)
{
    // CloseClear may already get rid of the window, so the handle is asked again before the object
    // is deleted.
    const Handle<ZBasePlane> still = &window;
    window.CloseClear();
    if (still) ZEngineManager::DeletObject(&window);
}

ZBasePlane* TakeHidden(const std::string& name)
{
    const auto found = state.hidden.find(name);
    if (found == state.hidden.end()) return nullptr;
    ZBasePlane* window = found->second.Get();
    state.hidden.erase(found);
    if (window) window->Object().SetActive(true);
    return window;
}

ZBasePlane* Make(const std::string& name)
{
    ZUnitObject* made = ZEngineManager::PoolObject(name, nullptr);
    if (!made) return nullptr;
    SceneObject& object = made->Object();
    ZBasePlane* window = object.Get<ZBasePlane>();
    if (!window)
    {
        Log::Error(name + "界面没有继承ZBasePlane");
        window = &object.Add<ZBasePlane>();
    }
    ZCMainCanvas::Instance().SetLayer(window->LayerType, object);
    window->IsPool = window->UsePool;
    return window;
}

void HideForReuse(ZBasePlane& window)
{
    window.BackPoolClear();
    window.Object().SetActive(false);
    state.hidden[window.PoolName] = &window;
}

/// The front normal window is closed and opened anew, keeping how it was shown.
void RenewFrontWindow()
{
    for (auto at = state.active.rbegin(); at != state.active.rend(); ++at)
    {
        ZBasePlane* window = at->Get();
        if (!window || window->nUiType != UI_NORMAL) continue;
        // These are copies, since Close may delete the window they come from.
        const auto [name, type, args] = std::tuple(window->PoolName, window->mWinShowType, window->mArgs);
        WindowStack::Close(window->HandleID, "", WT_Normal);
        // WT_NoClose keeps this opening from closing other windows; the earlier type is then
        // restored, because Close would record it for a way back.
        if (ZBasePlane* again = WindowStack::Open(name, WT_NoClose, args)) again->mWinShowType = type;
        return;
    }
}
} // namespace

ZBasePlane* WindowStack::Open(const std::string& name, WinShowType type, const Args& args)
{
    if (name.empty() || name == "null") return nullptr;

    ZBasePlane::OpenType kind = ZBasePlane::OT_Normal;
    ZBasePlane* window = GetActiveWindos(name);
    if (window)
    {
        // Overlying keeps OT_Normal, so the same window goes through openInit again; Refresh does
        // so as OT_Active, and None leaves the window untouched.
        switch (window->RefreshType)
        {
        case UIRefresh_Type::None:
            return window;
        case UIRefresh_Type::Refresh:
            kind = ZBasePlane::OT_Active;
            break;
        case UIRefresh_Type::Overlying:
            break;
        case UIRefresh_Type::Reset:
            window->CloseMySelf(false);
            // Asked for by its own set-up: it closes when that ends.
            if (GetActiveWindos(name)) return window;
            return Open(name, type, args);
        }
    }
    else
    {
        window = TakeHidden(name);
        if (window)
            kind = ZBasePlane::OT_BackPool;
        else
            window = Make(name);
        if (!window)
        {
            Log::Error("未找到窗口： " + name);
            return nullptr;
        }
        window->SetHandle(name);
        // The new window joins the list only after this call, which therefore can't close it.
        if (GetIsCloseOther(window->nUiType) && !IsHaveSameWinType(type, WT_NoClose)) Close("", name, type);
        state.active.emplace_back(window);
    }

    window->mWinShowType = type;
    if (ShowWindosCall) ShowWindosCall(*window);
    // The set-up may close or destroy the window, so it is checked through a handle, and the
    // caller gets null instead of a closed window.
    const Handle<ZBasePlane> opened = window;
    window->openInit(kind, args);
    return opened && !opened->GetIsClose() ? opened.Get() : nullptr;
}

void WindowStack::Close(const std::string& name, const std::string& openingName, WinShowType type)
{
    if (name.empty() && openingName.empty()) ClearBackWindos();

    bool recorded = false;
    const auto openWindows = state.active; // closing a window may open and close others
    for (auto at = openWindows.rbegin(); at != openWindows.rend(); ++at)
    {
        ZBasePlane* window = at->Get();
        const auto place = std::find(state.active.begin(), state.active.end(), *at);
        if (!window || place == state.active.end()) continue;
        if (name.empty() ? !GetAutoIsByClose(window->nUiType) : window->HandleID != name) continue;

        if (IsHaveSameWinType(type, WT_Back))
        {
            // Opening C with back and pool over A and then B puts B into state.back under the key
            // C, with A in its nextUIData, provided that both close automatically.
            WindosUIData record{openingName, window->PoolName, window->mWinShowType, window->mArgs, {}};
            if (!recorded)
                state.back.push_back(std::move(record));
            else if (!state.back.empty())
                state.back.back().nextUIData.push_back(std::move(record));
            recorded = true;
        }
        // The window leaves the list before its closing work runs, so calls made from that work
        // don't find it again.
        state.active.erase(place);

        const auto closeWork = [window = *at, type]
        {
            if (window && IsHaveSameWinType(type, WT_Pool))
                HideForReuse(*window);
            else if (window)
                Delete(*window);
            if (IsHaveSameWinType(type, WT_Reset)) RenewFrontWindow();
        };
        window->SetDelayEvent(closeWork, !name.empty());
        // Exactly WT_Back stops after the frontmost match, while back joined with another flag
        // goes on through the rest.
        if (type == WT_Back) break;
    }
    if (!name.empty()) ZEventManager::Instance().SendDelay("UpdateUILayer");
}

void WindowStack::ResetWindos(const std::string& keyName)
{
    if (state.back.empty()) return;
    if (state.back.back().keyWindosName == keyName)
    {
        // The record is taken out first because Open can add records of its own.
        const WindosUIData record = std::move(state.back.back());
        state.back.pop_back();
        // The nested records run from front to back, so they are walked in reverse: A opens before
        // B, and B ends up in front as before.
        for (auto next = record.nextUIData.rbegin(); next != record.nextUIData.rend(); ++next)
            Open(next->windosName, next->showType, next->arg);
        Open(record.windosName, record.showType, record.arg);
        return;
    }
    const ZBasePlane* window = GetActiveWindos(keyName);
    if (window && !GetIsCloseOther(window->nUiType)) ClearBackWindos();
}

void WindowStack::ClearBackWindos()
{
    state.back.clear();
    // The map is emptied before the deletions, so closing code that hides or takes windows can't
    // change what this loop walks.
    for (const auto& [name, window] : std::exchange(state.hidden, {}))
        if (window) Delete(*window);
}

bool WindowStack::CloseFrontWindos()
{
    // This goes from the newest down; windows of other types are passed over, and false means that
    // there was nothing to close.
    for (auto at = state.active.rbegin(); at != state.active.rend(); ++at)
        if (ZBasePlane* window = at->Get(); window && (window->nUiType == UI_NORMAL || window->nUiType == UI_TEMP))
        {
            window->CloseMySelf(false);
            return true;
        }
    return false;
}

ZBasePlane* WindowStack::GetActiveWindos(std::string_view name)
{
    for (const auto& window : state.active)
        if (window && window->HandleID == name) return window.Get();
    return nullptr;
}

bool WindowStack::IsActiveWindos(UIWIND_TYPE type)
{
    return std::any_of(state.active.begin(), state.active.end(),
                       [type](const auto& window) { return window && window->nUiType == type; });
}

std::vector<ZBasePlane*> WindowStack::All()
{
    std::vector<ZBasePlane*> windows;
    for (const auto& window : state.active)
        if (window) windows.push_back(window.Get());
    return windows;
}

// Only the list entry goes; the window itself is neither closed nor deleted here.
void WindowStack::Forget(ZBasePlane& window) { std::erase(state.active, Handle<ZBasePlane>(&window)); }
