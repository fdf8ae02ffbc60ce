#include "world/scene/TouchInputController.h"

#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"

#include <algorithm>

COMPONENT(TouchInputController)

namespace
{
float ShareOfScreen(Vector2 way)
{
    const Vector2Int screen = Platform::Get().screen;
    return std::hypot(way.x / static_cast<float>(screen.x), way.y / static_cast<float>(screen.y));
}
} // namespace

void TouchInputController::OnUpdate()
{
    std::vector<Vector2> fingers;
    bool isOnControl = false;
    for (const Touch& touch : Input::Touches())
    {
        isOnControl |= PointerInput::IsOverControl(touch.finger);
        if (!touch.IsOver()) fingers.push_back(touch.position);
    }
    if (isOnControl && gesture <= Gesture::Press) gesture = Gesture::Ignored;

    if (fingers.empty())
        Lift();
    else if (gesture == Gesture::Ignored)
        uiwaitclick = Time::RealSeconds();
    else if (fingers.size() >= 2)
        Pinch(fingers);
    else
        Press(fingers[0]);
}

void TouchInputController::Pinch(const std::vector<Vector2>& fingers)
{
    if (fingers.size() > 2) return;
    const Vector2 centre = (fingers[0] + fingers[1]) / 2;
    const float distance = ShareOfScreen(fingers[1] - fingers[0]);
    if (std::exchange(gesture, Gesture::Pinch) == Gesture::Pinch)
        OnPinchUpdate(centre, distance, pinchStartDistance);
    else
        OnPinchStart(centre, pinchStartDistance = distance);
}

void TouchInputController::Press(Vector2 finger)
{
    const double held = Time::RealSeconds() - lastFingerDownTimeReal;
    if (gesture == Gesture::None)
    {
        gesture = Gesture::Press;
        lastFingerDownTimeReal = Time::RealSeconds();
        OnFingerDown(dragStartPos = finger);
    }
    else if (gesture == Gesture::Pinch)
    {
        OnPinchStop();
        dragStartPos = lastFinger0DownPos = finger;
        StartDrag(finger, false);
    }
    else if (gesture == Gesture::Press)
    {
        const bool isLong = held > clickDurationThreshold;
        const bool hasMoved =
            held >= 0.01 && ShareOfScreen(finger - dragStartPos) >= dragStartDistanceThresholdRelative;
        if (hasMoved || (longTapStartsDrag && isLong)) StartDrag(lastFinger0DownPos, isLong);
    }

    if (gesture == Gesture::Drag)
    {
        timeSinceDragStart += Time::UnscaledDeltaSeconds();
        OnDragUpdate(dragStartPos, finger, dragStartOffset * std::min(1.0f, timeSinceDragStart * 10));
        DragFinalMomentumVector.push_back(finger - lastFinger0DownPos);
        if (DragFinalMomentumVector.size() > 5) DragFinalMomentumVector.pop_front();
    }
    lastFinger0DownPos = finger;
}

void TouchInputController::StartDrag(Vector2 at, bool isLongTap)
{
    gesture = Gesture::Drag;
    dragStartOffset = at - std::exchange(dragStartPos, at);
    timeSinceDragStart = 0;
    DragFinalMomentumVector.clear();
    OnDragStart(at, isLongTap);
}

void TouchInputController::Lift()
{
    const double now = Time::RealSeconds();
    const Gesture ended = std::exchange(gesture, Gesture::None);
    if (ended == Gesture::None || ended == Gesture::Ignored) return;
    if (ended == Gesture::Pinch) OnPinchStop();
    if (ended == Gesture::Drag)
    {
        Vector2 momentum;
        for (const Vector2 move : DragFinalMomentumVector)
            momentum += move / static_cast<float>(DragFinalMomentumVector.size());
        OnDragStop(lastFinger0DownPos, momentum);
    }
    if (ended == Gesture::Press)
    {
        const bool isSecond = now - std::exchange(lastClickTimeReal, now) < doubleclickDurationThreshold;
        if (now - uiwaitclick > 0.2)
        {
            uiwaitclick = now;
            OnInputClick(lastFinger0DownPos, isSecond, now - lastFingerDownTimeReal > clickDurationThreshold);
        }
    }
    OnFingerUp();
}
