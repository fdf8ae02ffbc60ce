#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <array>
#include <deque>

/// What two fingers have done in this frame. Lengths are shares of the screen.
struct PinchUpdateData
{
    Vector2 pinchCenter; // pixels
    float pinchDistance = 0, pinchStartDistance = 0;
    float pinchAngleDelta = 0;           // degrees, against the clock
    float pinchAngleDeltaNormalized = 0; // for each pixel by which they have parted or neared
    float pinchTiltDelta = 0;            // both have moved up or down, side by side
    float pinchTotalFingerMovement = 0;  // since the pinch began
};

/// Turns the fingers on a scene into taps, drags and pinches. Positions are pixels; distances are shares of the screen.
class TouchInputController final : public Component
{
public:
    float clickDurationThreshold = 0.7f;       // seconds: longer is a long tap
    float doubleclickDurationThreshold = 0.5f; // seconds
    float dragStartDistanceThresholdRelative = 0.05f;
    bool longTapStartsDrag = true;
    float tiltMoveDotTreshold = 0.7f;        // how upright both fingers must move to tilt
    float tiltHorizontalDotThreshold = 0.5f; // and how level they must lie
    MEMBERS(clickDurationThreshold, doubleclickDurationThreshold, dragStartDistanceThresholdRelative, longTapStartsDrag,
            tiltMoveDotTreshold, tiltHorizontalDotThreshold)

    bool stopSlide = false;           // nothing is heard while it is set
    bool IsInputOnLockedArea = false; // nothing is heard until the fingers have left the screen
    void OnEventTriggerPointerDown() { IsInputOnLockedArea = true; }
    /// After the camera was moved by code: a finger that is down goes on as a drag from where it is.
    void UpdateInputCamera();

    Listeners<Vector2> OnFingerDown{this};
    Listeners<> OnFingerUp{this};
    Listeners<Vector2, bool, bool> OnInputClick{this};       // where; whether it is a second one; whether a long one
    Listeners<float> OnLongTapProgress{this};                // from 0 to 1
    Listeners<Vector2, bool> OnDragStart{this};              // where; whether by a long tap
    Listeners<Vector2, Vector2, Vector2> OnDragUpdate{this}; // from; to; the way before it counted, easing in
    Listeners<Vector2, Vector2> OnDragStop{this};            // where; pixels a frame at the end
    Listeners<Vector2, float> OnPinchStart{this};            // centre; distance
    Listeners<Vector2, float, float> OnPinchUpdate{this};    // centre; distance; the first distance
    Listeners<PinchUpdateData> OnPinchUpdateExtended{this};
    Listeners<> OnPinchStop{this};

    void OnUpdate() override;

private:
    using Pair = std::array<Vector2, 2>;

    void StartPinch(const Pair& fingers);
    void UpdatePinch(const Pair& fingers);
    float TiltOf(const Pair& moves, Vector2 between) const;
    void Press(Vector2 finger);
    void Lift();
    void StartDrag(Vector2 at, bool isLongTap);
    void GoOnAsDrag(Vector2 finger);

    enum class Gesture
    {
        None,
        Press,
        Drag,
        Pinch,
        Ignored // began on a control
    } gesture = Gesture::None;
    Vector2 lastFinger0DownPos, dragStartPos, dragStartOffset;
    std::deque<Vector2> DragFinalMomentumVector; // the last moves
    double lastFingerDownTimeReal = 0, lastClickTimeReal = -1, uiwaitclick = -1;
    Pair touchPositionLastFrame;
    float pinchStartDistance = 1, totalFingerMovement = 0, timeSinceDragStart = 0;
};
