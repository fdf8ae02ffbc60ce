#include "engine/controls/Canvas.h"
#include "framework/window/ZBasePlane.h"

/// Keeps a part of a window so many steps before the rest of it, wherever the window is among the others.
class GraphicRaycasterEditor final : public ZUnitObject
{
public:
    int32_t layer = 0; // steps; a canvas of its own has them already
    MEMBERS(layer)

    void OnStart() override
    {
        if (const auto* canvas = Object().Get<Canvas>()) layer = canvas->SortingOrder();
        UpdateUILayer();
        mMsgMesh.RegEvent("UpdateChildUILayer", [this](const Args&) { UpdateUILayer(); });
    }

private:
    void UpdateUILayer()
    {
        const auto* window = Object().GetInParents<ZBasePlane>();
        if (!window) return;
        const auto* base = window->Object().Get<Canvas>();
        Object().GetOrAdd<Canvas>().SetSortingOrder((base ? base->SortingOrder() : 0) + layer);
    }

    MsgMesh mMsgMesh{this};
};
COMPONENT(GraphicRaycasterEditor)
