#pragma once

#include "assets/frames/FrameAnimatorModes.h"

/// Plays the look of a hero or the portrait of a beast; 0 is the usual hero.
inline void ShowFigure(FrameAnimatorModes& figure, int32_t look)
{
    if (look < 1) look = 51001;
    const std::string name = std::to_string(look);
    if (figure.IsPlay(name)) return;
    figure.InitSetting(look, name, -1, 0);
    figure.SetAnimator(0, name, 0, -1, 1);
    figure.UseFrameSpeed(0.12f);
}
