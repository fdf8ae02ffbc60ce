#include "framework/window/ZBasePlane.h"
#include "ui/controls/ZCommonBt.h"

/// Makes a button close the window that it stands in, so that the panel needs no line for it. A panel that declares a
/// handler for the button takes its place.
class ClosesWindow final : public Component
{
public:
    void OnCreate() override
    {
        Object().Get<ZCommonBt>()->nBtEvent.Add(this, [this](ZCommonBt*)
                                                { Object().GetInParents<ZBasePlane>()->CloseMySelf(false); });
    }
};
COMPONENT(ClosesWindow)
