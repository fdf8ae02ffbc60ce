/*
 * Maps a share of the way, meant to lie from 0 to 1, to an eased share, computed afresh on each
 * call without any state. In-out curves join two halves at 0.5. Nothing is clamped here, so
 * callers keep t in range: PM_InCirc, for one, would take the root of a negative number beyond 1.
 */
#include "ui/tween/Ease.h"

#include <cmath>

namespace
{
constexpr float pi = 3.1415927f;
constexpr float back = 1.70158f, backBoth = 2.5949094f; // how far it runs past the end
constexpr float period = 0.3f, shift = 0.075f;          // of the elastic swings

// n has to be at least 1, or the recursion misses its end.
float Power(float t, int n) { return n == 1 ? t : t * Power(t, n - 1); }

float Bounce(float t)
{
    constexpr float factor = 7.5625f;
    const auto arc = [t](float middle, float lift) { return factor * (t - middle) * (t - middle) + lift; };
    if (t < 4 / 11.0f) return arc(0, 0);
    if (t < 8 / 11.0f) return arc(6 / 11.0f, 0.75f);
    if (t < 10 / 11.0) return arc(9 / 11.0f, 0.9375f);
    return arc(21 / 22.0f, 0.984375f);
}

// The shift is a quarter of the period, so the swing stands at -1 for u = 0, which brings the
// elastic curves to their end value there.
float Swing(float u) { return std::sin((u - shift) * 2 * pi / period); }

/// The first half of an in-out curve is its in curve, the second half the same upside down.
float BothWays(float t, int n) { return t < 0.5f ? Power(2 * t, n) / 2 : 1 - Power(2 - 2 * t, n) / 2; }
} // namespace

float Ease(ZEaseMode mode, float t)
{
    const float u = t - 1, v = 2 * t, w = v - 2;
    switch (mode)
    {
    case PM_Line:
        return t;
    case PM_EaseInQuad:
        return t * t;
    case PM_EaseOutQuad:
        return -(t - 2) * t;
    case PM_EaseInOutQuad:
        return BothWays(t, 2);
    case PM_EaseInCubic:
        return Power(t, 3);
    case PM_EaseInOutCubic:
        return BothWays(t, 3);
    case PM_EaseInQuart:
        return Power(t, 4);
    case PM_EaseOutQuart:
        // u runs from -1 to 0. Its even power is positive and gets subtracted, while the odd one
        // of the quint mode is negative and gets added.
        return 1 - Power(u, 4);
    case PM_EaseInOutQuart:
        return BothWays(t, 4);
    case PM_EaseInQuint:
        return Power(t, 5);
    case PM_EaseOutQuint:
        return Power(u, 5) + 1;
    case PM_EaseInOutQuint:
        return BothWays(t, 5);
    case PM_EaseInSine:
        return 1 - std::cos(t * pi / 2);
    case PM_EaseOutSine:
        return std::sin(t * pi / 2);
    case PM_EaseInOutSine:
        return -0.5f * (std::cos(pi * t) - 1);
    case PM_EaseInExpo:
        return std::exp2(10 * u);
    case PM_EaseOutExpo:
        return 1 - std::exp2(-10 * t);
    case PM_EaseInOutExpo:
        return v < 1 ? 0.5f * std::exp2(10 * (v - 1)) : 0.5f * (2 - std::exp2(-10 * (v - 1)));
    case PM_InCirc:
        return -(std::sqrt(1 - t * t) - 1);
    case PM_EaseOutCirc:
        return std::sqrt(1 - u * u);
    case PM_EaseInBounce:
        return 1 - Bounce(1 - t);
    case PM_EaseOutBounce:
        return Bounce(t);
    case PM_EaseInOutBounce:
        return t < 0.5f ? 0.5f * (1 - Bounce(1 - v)) : 0.5f * Bounce(v - 1) + 0.5f;
    case PM_EaseInBack:
        // Below 0 until t passes back / (back + 1), about 0.63: t = 0.5 gives 0.25 * (1.35 -
        // 1.70), about -0.09.
        return t * t * ((back + 1) * t - back);
    case PM_EaseOutBack:
        return u * u * ((back + 1) * u + back) + 1;
    case PM_EaseInOutBack:
        return v < 1 ? 0.5f * v * v * ((backBoth + 1) * v - backBoth)
                     : 0.5f * (w * w * ((backBoth + 1) * w + backBoth) + 2);
    case PM_EaseInElastic:
        // The formula would leave about -0.0005 at t = 0, as 2^-10 is not 0, so the ends are
        // returned as they are.
        if (t == 0 || t == 1) return t;
        return -std::exp2(10 * u) * Swing(u);
    case PM_EaseOutElastic:
        if (t == 0 || t == 1) return t;
        return std::exp2(-10 * t) * Swing(t) + 1;
    case PM_EaseInOutElastic:
        if (t == 0 || t == 1) return t;
        return v < 1 ? -0.5f * std::exp2(10 * (v - 1)) * Swing(v - 1)
                     : 0.5f * std::exp2(-10 * (v - 1)) * Swing(v - 1) + 1;
    }
    return t;
}
