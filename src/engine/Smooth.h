#pragma once

#include <algorithm>

/// Brings `value` to `target` in about `seconds` without overshooting, as if a spring pulled it. `velocity` is kept
/// between the calls.
inline float SmoothDamp(float value, float target, float& velocity, float seconds, float deltaSeconds)
{
    if (deltaSeconds <= 0) return value;
    const float pull = 2 / std::max(0.0001f, seconds), x = pull * deltaSeconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float distance = value - target, step = (velocity + pull * distance) * deltaSeconds;
    velocity = (velocity - pull * step) * decay;
    const float next = target + (distance + step) * decay;
    if ((next > target) != (value > target) && value != target)
    {
        velocity = 0;
        return target;
    }
    return next;
}
