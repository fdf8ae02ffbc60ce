#include "engine/files/Settings.h"
#include "engine/scene/SceneObject.h"

/// Hides its object in a build without recharging, adverts and a chat group. In a layout:
///
///     F_VideoBtn :CommonControl/ButtonBrown PlatformOffer
class PlatformOffer final : public Component
{
    void OnCreate() override
    {
        if (!Settings::Flag("platform.offers")) Object().SetActive(false);
    }
};
COMPONENT(PlatformOffer)
