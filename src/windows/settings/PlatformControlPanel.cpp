#include "framework/window/HotfixComponent.h"

/// Covers the game for good. Opened with any argument, it blames the network.
class PlatformControlPanel final : public HotfixComponent
{
    Control<ZCText> F_HintText{this, "F_HintText"};

    bool AddAction() override
    {
        F_HintText->SetKey(mUiPlane->mArgs.Count() > 0 ? "网络出现问题，请重新入进游戏" : "游戏维护中，请稍后再来。");
        return true;
    }
};
PANEL(PlatformControlPanel)
