#pragma once

#include "engine/drawing/SceneRenderer.h"

/// Clouds that drift between the main camera and the city.
class CloudOverlay final : public SceneRenderer
{
public:
    bool isShown = false;

    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};
