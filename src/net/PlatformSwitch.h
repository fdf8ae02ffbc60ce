#pragma once

#include "engine/files/Settings.h"
#include "framework/managers/ZManagerTemplate.h"

/// What the store's operator has switched off. The main screen reads it when it opens.
struct PlatformSwitch final : ZManagerTemplate<PlatformSwitch>
{
    static constexpr int32_t stopsPlay = 100;
    int32_t platform_versions_control = Settings::Number("platform.control"); // from 1 on nothing is sold
};
