#include "engine/drawing/SceneRenderer.h"
#include "engine/scene/SceneObject.h"

/// Gives whatever its object draws in the scene a place in the drawing order.
class SetSpriteSorting final : public Component
{
public:
    int32_t sortingLayer = 0, sortingOrder = 0;
    MEMBERS(sortingLayer, sortingOrder)

    void OnCreate() override
    {
        auto* renderer = Object().Get<SceneRenderer>();
        if (!renderer) return;
        renderer->sortingLayer = sortingLayer;
        renderer->sortingOrder = sortingOrder;
    }
};
COMPONENT(SetSpriteSorting)
