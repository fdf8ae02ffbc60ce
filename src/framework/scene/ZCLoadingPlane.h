#pragma once

#include "framework/scene/LoadMode.h"
#include "framework/scene/LoadPercent.h"
#include "framework/window/ZBasePlane.h"

class ZCLoadingPlane;

/// What the player sees during a switch. Its hooks run one after the other, in this order; the switch waits for each.
class ZBaseLoad : public ZUnitObject
{
public:
    Handle<ZCLoadingPlane> mMainPlane; // its mLoadPercent tells how far the switch is
    std::shared_ptr<const LoadMode> mTool;

    /// Says whether the view is kept for the next switch.
    virtual bool Init() { return false; }
    virtual Routine PlayStart() { co_await NextFrame(); }
    virtual Routine LoadVersions() { co_await NextFrame(); } ///< in the first switch only
    virtual Routine DownloadUrl() { co_await NextFrame(); }  ///< in the first switch only
    virtual Routine PlayResoureOver() { co_await NextFrame(); }
    virtual Routine PlayEnd() { co_await NextFrame(); }
};

/// Covers everything during a switch and carries it out.
class ZCLoadingPlane final : public ZBasePlane
{
public:
    void Init(const Args& args) override;
    void OnDestroy() override;

    LoadPercent mLoadPercent;

private:
    Routine Switch();
    Routine ChangeScene();
    /// A view that fails doesn't stop the switch.
    Routine PlayView(Routine (ZBaseLoad::*hook)());
    Routine FirstLoad(ZBaseLoad& view);
    void Tell(LoadType stage);

    std::shared_ptr<const LoadMode> mCurLoadMode, mLastLoadMode;
    Handle<ZBaseLoad> view;
    Handle<class ZLoadSceneManager> worksFor; // until the switch is over
};
