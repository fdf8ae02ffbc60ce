#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <deque>

/// Turns the fingers on a scene into taps, drags and pinches. Positions are pixels; distances are shares of the screen.
class TouchInputController final : public Component
{
public:
    float clickDurationThreshold = 0.7f;       // seconds: longer is a long tap
    float doubleclickDurationThreshold = 0.5f; // seconds
    float dragStartDistanceThresholdRelative = 0.05f;
    bool longTapStartsDrag = true;
    MEMBERS(clickDurationThreshold, doubleclickDurationThreshold, dragStartDistanceThresholdRelative, longTapStartsDrag)

    Listeners<Vector2> OnFingerDown{this};
    Listeners<> OnFingerUp{this};
    Listeners<Vector2, bool, bool> OnInputClick{this};       // where; whether it is a second one; whether a long one
    Listeners<Vector2, bool> OnDragStart{this};              // where; whether by a long tap
    Listeners<Vector2, Vector2, Vector2> OnDragUpdate{this}; // from; to; the way before it counted, easing in
    Listeners<Vector2, Vector2> OnDragStop{this};            // where; pixels a frame at the end
    Listeners<Vector2, float> OnPinchStart{this};            // centre; distance
    Listeners<Vector2, float, float> OnPinchUpdate{this};    // centre; distance; the first distance
    Listeners<> OnPinchStop{this};

    void OnUpdate() override;

private:
    void Pinch(const std::vector<Vector2>& fingers);
    void Press(Vector2 finger);
    void Lift();
    void StartDrag(Vector2 at, bool isLongTap);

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
    float pinchStartDistance = 1, timeSinceDragStart = 0;
};
