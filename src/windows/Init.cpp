#include "framework/hotfix/Hotfix.h"

/// The entry of this module: hands back what the program shall run for it.
extern "C" void ZHotfixStart(Hotfix& hotfix)
{
    hotfix.Update = [] {};
    hotfix.LateUpdate = [] {};
    hotfix.OnApplicationQuit = [] { Game::Close(); };
}
