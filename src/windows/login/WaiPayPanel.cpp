#include "common/ServerTime.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"

/// Covers the game while it waits for the network or for a payment.
class WaiPayPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_Back{this, "F_Back", &WaiPayPanel::Close};

    bool AddResEvent() override
    {
        On("WaitPayEvent", &WaiPayPanel::End);
        return true;
    }

    void Close()
    {
        if (ZCommonFunction::GetNetworkTime() >= time) End();
    }
    void End() { CloseMySelf(); }

    const int64_t time = ZCommonFunction::GetNetworkTime() + 20; // before it the player can't close the cover
};
PANEL(WaiPayPanel)
