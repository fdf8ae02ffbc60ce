#include "framework/window/ZBasePlane.h"

/// The window of a film; takes its name. No build has a decoder yet, so it ends as after any error of playback.
class ViewScreenPlane final : public ZBasePlane
{
public:
    void Init(const Args& args) override
    {
        Log::Error(fmt::format("the film {} can't be played: there is no decoder", args.Get<std::string>(0)));
        CloseMySelf(false);
    }
};
COMPONENT(ViewScreenPlane)
