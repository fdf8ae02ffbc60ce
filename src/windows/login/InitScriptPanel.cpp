#include "framework/window/HotfixComponent.h"

/// An empty window: newer windows may do something here before the login.
class InitScriptPanel final : public HotfixComponent
{
};
PANEL(InitScriptPanel)
