#include "framework/window/HotfixComponent.h"

/// What surrounds the player in every scene.
class MainUIPanel final : public HotfixComponent
{
};
PANEL(MainUIPanel)
