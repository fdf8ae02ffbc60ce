#pragma once

#include "engine/controls/ZCImage.h"
#include "ui/tween/ZTween.h"

/// Lets a hidden light flicker over what has just been obtained.
inline void Flash(ZCImage& light, float from = 0.4f)
{
    light.Object().SetActive(true);
    ZTween::ZOFade(light, from, 1)
        .SetDuration(0.2f)
        .SetMode(TM_YoYo, 4)
        .SetOnComplete(&light, [&light](int32_t) { light.Object().SetActive(false); });
}
