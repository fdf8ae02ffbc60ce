#pragma once

#include "framework/window/ZBasePlane.h"

#include <string>
#include <vector>

/// The open windows and what their openings replaced. A window is named by its template's path, "UIPanel/QPH/" and its
/// panel's class. Features open windows through SceneManager, which guards the opening.
class WindowStack
{
public:
    /// The window, or none when there is no such template or it closed itself while opening.
    static ZBasePlane* Open(const std::string& name, WinShowType type, const Args& args);

    /// Closes the windows of that name, or with an empty name all that an opening closes. `openingName` is the window
    /// whose opening asks for it.
    static void Close(const std::string& name, const std::string& openingName, WinShowType type);

    /// Opens again what the opening of `keyName` had closed with WT_Back.
    static void ResetWindos(const std::string& keyName);
    /// Forgets what would be opened again, and deletes the windows hidden for reuse.
    static void ClearBackWindos();
    /// Closes the front window that can be closed; false when there is none.
    static bool CloseFrontWindos();

    static ZBasePlane* GetActiveWindos(std::string_view name);
    static bool IsOpen(const ZBasePlane& window) { return GetActiveWindos(window.HandleID) == &window; }
    static bool IsActiveWindos(UIWIND_TYPE type);
    /// From the back to the front.
    static std::vector<ZBasePlane*> All();

    static bool GetIsCloseOther(UIWIND_TYPE type) { return type != UI_TEMP && type != UI_SOLF; }
    static bool GetAutoIsByClose(UIWIND_TYPE type) { return type != UI_SOLID && type != UI_SOLF; }

    /// Runs on every window just before its set-up.
    static std::function<void(ZBasePlane&)> ShowWindosCall;

private:
    friend class ZBasePlane;
    /// A window that was destroyed from outside.
    static void Forget(ZBasePlane& window);
};
