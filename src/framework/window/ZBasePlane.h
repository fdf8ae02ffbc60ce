#pragma once

#include "engine/Args.h"
#include "engine/Listeners.h"
#include "framework/events/MsgMesh.h"
#include "framework/events/ResEventMesh.h"
#include "framework/window/WindowTypes.h"
#include "framework/window/ZCUniversalPanel.h"

#include <functional>

/// A window, as the window stack opens and closes it.
class ZBasePlane : public ZUnitObject
{
public:
    enum OpenType : int32_t
    {
        OT_Normal = 0, // the first opening: Init
        OT_Active = 1, // again while open; this and all below: openPool
        OT_Pool = 2,
        OT_BackPool = 3, // taken back from the hidden windows
        OT_None = 4,
    };

    // Set by the template
    UIWIND_TYPE nUiType = UI_NORMAL;
    UIRefresh_Type RefreshType = UIRefresh_Type::None;
    ::LayerType LayerType = LT_Normal;
    bool UsePool = false;       // its object is kept for the next opening
    std::string StarAnimation;  // played when it opens
    std::string CloseAnimation; // played before it goes, when it is closed by name
    std::string mScriptName;    // class of the panel that gives it its behaviour
    MEMBERS(nUiType, RefreshType, LayerType, UsePool, StarAnimation, CloseAnimation, mScriptName)

    /// Called once when the window closes.
    Listeners<ZBasePlane&> nClosePlaneEvent{this};
    WinShowType mWinShowType = WT_Normal; // of the current opening
    Args mArgs;                           // of the current opening
    std::string HandleID;                 // equal to its name in the window stack
    ZCUniversalPanel* mMainPlane = nullptr;
    MsgMesh mMsgMesh{this};
    ResEventMesh mResMesh;

    virtual void openPool(OpenType, const Args&) {}
    virtual void Init(const Args&) {}
    virtual void Click(const std::string&) {}
    virtual void BackPoolClear() {} ///< before it is hidden for reuse

    /// The window's side of an opening; for the window stack only.
    void openInit(OpenType type, Args args);
    /// The window's close work; runs once for each opening.
    void CloseClear();

    /// Closes the window; while it is still opening, right after that. `clearBack` forgets the windows it would bring
    /// back. Does nothing once it is closed.
    void CloseMySelf(bool clearBack);
    /// Closes the window and opens it anew, with the same arguments, at the same place.
    void ResetMySelf();

    /// Runs the close work now, or at the end of the closing animation.
    void SetDelayEvent(std::function<void()> call, bool isDelayClose);
    void PlayDelayCloseEvent();

    void SetHandle(const std::string& poolName) { PoolName = HandleID = poolName; }
    bool GetIsClose() const { return mIsClose; }

    void OnDestroy() override;

private:
    void SetUp(OpenType type);
    Routine UpdateUILayer();
    Routine PlayAndClose();

    bool mIsClose = false;
    bool mInitOver = false;
    std::function<void()> mInitDelayAction; // a close or reset asked for while opening
    std::function<void()> mCloseDelayEvent;
};
