#pragma once

#include "framework/managers/ZManagerTemplate.h"

/// What the store's operator has switched off. The main screen reads it when it opens.
struct PlatformSwitch final : ZManagerTemplate<PlatformSwitch>
{
    static constexpr int32_t stopsPlay = 100;
    int32_t platform_versions_control = 0; // from 1 on nothing is sold
};
