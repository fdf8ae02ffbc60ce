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
    /// Hides the main window and what the windows' camera shows over the scene, or brings both back.
    void ShowSceneLayer(bool isShow);

    int32_t isExtraHight = -1; // what tall screens cut off of full windows at the top and the bottom

    // ---- Places. More of them: ZEngineManager.
    static inline std::string ResServerPath; // where pictures are downloaded from
    static std::string GameName();           ///< a folder in the paths of resources
    static std::string PersistentDataPath(); ///< the writable folder, without a slash at its end
    static std::string ZAssetbundlePath();
    static std::string PcCacheAssetsPath(); ///< made when it is missing

private:
    void OnInit() override;
};
