/*
 * A module with a DllTest window of its own, which logs a line when TestEvent comes, and an entry
 * point that sets an empty Update.
 */
#include "engine/Log.h"
#include "framework/hotfix/Hotfix.h"
#include "framework/window/HotfixComponent.h"

/// Takes the place of the game's own DllTest.
class DllTest final : public HotfixComponent
{
    bool AddResEvent() override
    {
        On("TestEvent", &DllTest::Report);
        return true;
    }
    void Report() { Log::Info("the newer DllTest has heard it"); }
};
PANEL(DllTest)

extern "C" void ZHotfixStart(Hotfix& hotfix)
{
    hotfix.Update = [] {};
}
