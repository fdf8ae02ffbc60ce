#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "framework/window/WindowStack.h"

#include <string>

/// How the game opens, finds and closes its windows.
///
///     SceneManager::Instance().ShowWindos("UIPanel/QPH/SettingPanel[back]", {heroId});
class SceneManager final : public ZManagerTemplate<SceneManager>
{
public:
    static constexpr const char* GameName = "VOK";

    /// The window, or none when it can't be opened, which is logged. Words in square brackets behind the path say how
    /// it treats the others: nc, pool, back, reset.
    ZBasePlane* ShowWindos(const std::string& name, const Args& args = {});
    ZBasePlane* ShowWindos(const std::string& name, WinShowType type, const Args& args = {});

    void CloseWindos(ZBasePlane* window);
    /// An empty name closes all windows; with `isAuto` the solid ones stay.
    void CloseWindos(const std::string& name, bool isAuto = true);

    ZBasePlane* GetActiveWindos(std::string_view name) const { return WindowStack::GetActiveWindos(name); }
    bool IsActiveWindos(UIWIND_TYPE type) const { return WindowStack::IsActiveWindos(type); }

    /// Moves an open window out of sight, or back.
    void ShowLayer(bool isShow, std::string_view name);

    int32_t isExtraHight = -1; // what tall screens cut off of full windows at the top and the bottom
    std::string ResServerPath; // where pictures and tables are downloaded from

private:
    void OnInit() override;
};
