#pragma once

#include <cstdint>

/// How a tween's value runs from 0 to 1. Back and Elastic run past them on the way.
enum ZEaseMode : int32_t
{
    PM_Line,
    PM_EaseInQuad,
    PM_EaseOutQuad,
    PM_EaseInOutQuad,
    PM_EaseInCubic,
    PM_EaseInOutCubic,
    PM_EaseInQuart,
    PM_EaseOutQuart,
    PM_EaseInOutQuart,
    PM_EaseInQuint,
    PM_EaseOutQuint,
    PM_EaseInOutQuint,
    PM_EaseInSine,
    PM_EaseOutSine,
    PM_EaseInOutSine,
    PM_EaseInExpo,
    PM_EaseOutExpo,
    PM_EaseInOutExpo,
    PM_InCirc,
    PM_EaseOutCirc,
    PM_EaseInBounce,
    PM_EaseOutBounce,
    PM_EaseInOutBounce,
    PM_EaseInBack,
    PM_EaseOutBack,
    PM_EaseInOutBack,
    PM_EaseInElastic,
    PM_EaseOutElastic,
    PM_EaseInOutElastic,
};

/// The eased value of a share of the way. A mode that isn't listed runs straight.
float Ease(ZEaseMode mode, float t);
