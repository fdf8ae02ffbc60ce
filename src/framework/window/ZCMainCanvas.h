#pragma once

#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "framework/managers/ZBaseController.h"
#include "framework/window/WindowTypes.h"

#include <array>

/// The root of all windows: one camera, one canvas, and a plane for each layer. It outlives every scene.
class ZCMainCanvas final : public ZBaseController<ZCMainCanvas>
{
public:
    static constexpr int32_t N_UI = 8; ///< the render layer of marks that the windows' camera shows over the scene

    void Init() override;
    void OnUpdate() override;

    /// Puts the object on that layer, above what stands there.
    void SetLayer(LayerType layer, SceneObject& object);
    /// The layer's plane, shown from now on.
    SceneObject* GetLayer(LayerType type);
    /// The drawing order of the layer's plane; -1 for the low plane.
    int32_t GetParentOrder(int32_t layer) const;
    /// Places a canvas of a window within its layer.
    void GetBasePlaneLayer(LayerType type, int32_t planelayer, Canvas& canvas) const;
    /// Shows or hides what lies on that render layer.
    void ShowLayer(bool isShow, int32_t renderLayer);

    Camera& GetMianCamera() const { return *mUICamera; }
    Canvas& GetCanvas() const { return *mCanvas; }

    Vector2Int UISize; // of the screen in the windows' units
    Vector2 UIUint;    // units per screen pixel

private:
    void FitScreen();

    Vector2Int screen; // that it fits
    static constexpr int32_t planeCount = 12, planeStep = 1000, windowStep = 20, mostWindows = 50;

    Handle<Camera> mUICamera;
    Handle<Canvas> mCanvas;
    Handle<SceneObject> mLowPlane, HigPlane; // below and above all layers; hidden until something stands there
    std::array<Handle<SceneObject>, planeCount> mOtherPlane;
};
