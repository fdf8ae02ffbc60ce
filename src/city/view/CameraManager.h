#pragma once

#include "engine/Args.h"
#include "engine/input/Input.h"
#include "framework/managers/ZBaseController.h"

#include <map>

/// A component that hears what fingers do to its object's collider: "OnPress" and "OnSelect" with a bool, "OnClick",
/// "OnDoubleClick", "OnDragStart", "OnDrag" with the pixels moved, "OnDragEnd", and with a Handle of the dragged object
/// "OnDragOver", "OnDragOut", "OnDrop".
class SceneEventReceiver
{
public:
    virtual void OnSceneEvent(std::string_view name, const Arg& value) = 0;

protected:
    ~SceneEventReceiver() = default;
};

/// Finds out what the fingers on the city mean: a tap or a drag, on the ground or on something with a collider. The
/// mouse is one of them. Taps go to SceneGestures, presses and drags to the camera's rig.
class CameraManager final : public ZBaseController<CameraManager>
{
public:
    int32_t eventReceiverMask = -1; // bit n: layer n
    bool allowMultiTouch = true;
    float touchDragThreshold = 40, touchClickThreshold = 40; // pixels

    MEMBERS(eventReceiverMask, allowMultiTouch, touchDragThreshold, touchClickThreshold)

    std::function<void(Vector2 delta)> onNoObjDrag, onObjDrag;
    std::function<void(bool isPressed)> onNoObjPress, onObjPress;

    /// The nearest object at a pixel; none without one.
    SceneObject* Raycast(Vector2 pixel) const;
    bool IsPressed(const SceneObject& object) const;
    /// Whether a finger that is down would tap if it rose now.
    bool MayTap() const;

    void OnUpdate() override;

private:
    struct MouseOrTouch
    {
        Vector2 pos, delta, totalDelta; // pixels; the last since the press
        Handle<SceneObject> last, current, pressed;
        double pressTime = 0;
        bool isTap = true;   // false once it was part of a pinch, or broken off
        bool isClick = true; // false once it has dragged its object away
        bool dragStarted = false;
    };

    bool IsTap(const MouseOrTouch& finger) const;
    void Follow(const Touch& touch);
    void Press(MouseOrTouch& finger);
    void Move(MouseOrTouch& finger);
    void Release(MouseOrTouch& finger);
    void Click(const MouseOrTouch& finger);
    void BeginDrag(Vector2 delta);
    void Notify(const Handle<SceneObject>& object, std::string_view name, const Arg& value = {});

    std::map<int32_t, MouseOrTouch> mTouches; // by finger
    Handle<SceneObject> mCurrentSelection;    // clicked last
    double clickTime = -1;                    // of that
    bool isUiLayer = false;                   // the last finger came down on a control
    bool isBeginDrag = false;
};
