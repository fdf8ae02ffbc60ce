#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/scene/Component.h"

class Camera;

/// What the cameras see of an object in the scene: a sprite, a line. The one drawn later covers the others.
class SceneRenderer : public Component
{
public:
    // ---- The drawing order: by layer, then by order, then from the far (a large z) to the near.
    int32_t sortingLayer = 0;
    int32_t sortingOrder = 0;

    MEMBERS(sortingLayer, sortingOrder)

    /// The upright rectangle around it, in the world.
    virtual Rectangle Bounds() const = 0;
    virtual void Draw(DrawList& list, const Matrix& worldToScreen) const = 0;

    /// Draws what the enabled cameras show on the screen, one camera after the other.
    static void DrawAll(DrawList& list);
    static void DrawView(DrawList& list, const Camera& camera);

    void OnEnable() override;
    void OnDisable() override;

private:
    size_t place = 0;      // in the list of all
    uint64_t sequence = 0; // of those that are equal otherwise, the later one is drawn over the earlier
};
