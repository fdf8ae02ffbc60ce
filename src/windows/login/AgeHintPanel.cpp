/*
 * Shows a notice that takes no input but closing, to which its three buttons lead.
 */
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"

/// Says for which age the game is.
class AgeHintPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_BackButton{this, "F_BackButton", &AgeHintPanel::Close};
    Control<ZCommonBt> mBack{this, "F_Back", &AgeHintPanel::Close};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &AgeHintPanel::Close};

    void Close() { CloseMySelf(); }
};
PANEL(AgeHintPanel)
