#pragma once

#include "engine/Component.h"
#include "engine/DrawList.h"

/// What a camera lays over its picture.
class CameraEffects final : public Component
{
public:
    bool curves = false;   // warmer colours
    bool vignette = false; // dark edges
    bool bloom = false;    // a glow from the sky

    MEMBERS(curves, vignette, bloom)

    void Draw(DrawList& list, const Rectangle& picture) const;
};
