#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/scene/Component.h"

/// What a camera lays over its picture.
class CameraEffects final : public Component
{
public:
    bool contrast = false; // darker shades and brighter lights
    bool curves = false;   // warmer colours
    bool vignette = false; // dark edges
    bool bloom = false;    // a glow from the sky
    bool rain = false, snow = false;

    MEMBERS(contrast, curves, vignette, bloom, rain, snow)

    void Draw(DrawList& list, const Rectangle& picture) const;
};
