/*
 * Reads the touches once a frame and carries one gesture from None through Press to Drag or Pinch,
 * calling the listeners at each change. OnUpdate chooses the step by how many fingers are down and
 * by the gesture so far. Fingers can join or leave midway: a drag is stopped before a pinch
 * starts, and a pinch that loses a finger goes on as a drag through GoOnAsDrag. Lift ends whatever
 * was running once no finger is left.
 */
#include "world/scene/TouchInputController.h"

#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <numbers>

COMPONENT(TouchInputController)

namespace
{
Vector2 InShares(Vector2 pixels)
{
    // Each axis is measured by its own side: on a screen of 1000 by 500, 100 pixels across are
    // 0.1, but 100 pixels up are 0.2.
    const Vector2Int screen = Platform::Get().screen;
    return {pixels.x / static_cast<float>(screen.x), pixels.y / static_cast<float>(screen.y)};
}

float ShareOfScreen(Vector2 way) { return InShares(way).Length(); }

/// Against the clock.
float DegreesBetween(Vector2 from, Vector2 to)
{
    const float cross = from.x * to.y - from.y * to.x, dot = from.x * to.x + from.y * to.y;
    return std::atan2(cross, dot) * 180 / std::numbers::pi_v<float>;
}
} // namespace

void TouchInputController::OnUpdate()
{
    // The gesture stays as it was, so it goes on from there when the flag is cleared.
    if (stopSlide) return;
    std::vector<Vector2> fingers;
    bool isOnControl = false;
    for (const Touch& touch : Input::Touches())
    {
        isOnControl |= PointerInput::IsOverControl(touch.finger) || PointerInput::IsMeantForControl(touch.finger);
        // Touches that have just ended are left out, so an empty list means that the last finger
        // has gone.
        if (!touch.IsOver()) fingers.push_back(touch.position);
    }
    // Relies on None and Press standing first in the enum. A drag or pinch under way is not
    // ignored for crossing a control.
    if (gesture <= Gesture::Press && (isOnControl || IsInputOnLockedArea)) gesture = Gesture::Ignored;

    // Stands before the test for the locked area, because Lift is what unlocks it. While a gesture
    // is ignored, uiwaitclick is kept at the present time, which holds back a tap that follows at
    // once.
    if (fingers.empty())
        Lift();
    else if (gesture == Gesture::Ignored)
        uiwaitclick = Time::RealSeconds();
    else if (IsInputOnLockedArea || fingers.size() > 2)
        return;
    else if (fingers.size() == 1 || (gesture == Gesture::Drag && isOnControl)) // the other one presses a button
        Press(fingers[0]);
    else if (gesture == Gesture::Pinch)
        UpdatePinch({fingers[0], fingers[1]});
    else
        StartPinch({fingers[0], fingers[1]});
}

void TouchInputController::UpdateInputCamera()
{
    // The lock is cleared even when one of the returns below is taken.
    const bool wasLocked = std::exchange(IsInputOnLockedArea, false);
    const auto finger = std::ranges::find_if_not(Input::Touches(), &Touch::IsOver);
    if (finger == Input::Touches().end() || PointerInput::IsOverControl(finger->finger)) return;
    // A drag already follows the finger. An ignored gesture is taken up only if the area was
    // locked, not if it merely began on a control.
    if (gesture == Gesture::Drag || (gesture == Gesture::Ignored && !wasLocked)) return;
    GoOnAsDrag(finger->position);
}

void TouchInputController::GoOnAsDrag(Vector2 finger)
{
    if (gesture == Gesture::Pinch) OnPinchStop();
    // With both positions at the finger, StartDrag finds an offset of zero, so nothing jumps.
    dragStartPos = lastFinger0DownPos = finger;
    StartDrag(finger, false);
}

void TouchInputController::StartPinch(const Pair& fingers)
{
    // The drag ends with zero momentum, so that its listeners start no glide under the pinch.
    if (std::exchange(gesture, Gesture::Pinch) == Gesture::Drag) OnDragStop(lastFinger0DownPos, {});
    touchPositionLastFrame = fingers;
    totalFingerMovement = 0;
    pinchStartDistance = ShareOfScreen(fingers[1] - fingers[0]);
    OnPinchStart((fingers[0] + fingers[1]) / 2, pinchStartDistance);
}

void TouchInputController::UpdatePinch(const Pair& fingers)
{
    const Pair before = std::exchange(touchPositionLastFrame, fingers);
    const Pair moves{InShares(fingers[0] - before[0]), InShares(fingers[1] - before[1])};
    const Vector2 between = fingers[1] - fingers[0], earlier = before[1] - before[0];
    // Turn and spread are measured from the last frame, not from the start of the pinch.
    const float turn = DegreesBetween(earlier, between), spread = std::abs(earlier.Length() - between.Length());
    totalFingerMovement += moves[0].Length() + moves[1].Length();

    // A turn of 6 degrees while the fingers part by 3 pixels is normalized to 2. With hardly any
    // spread it is 0, which avoids dividing by almost nothing.
    const PinchUpdateData pinch{.pinchCenter = (fingers[0] + fingers[1]) / 2,
                                .pinchDistance = ShareOfScreen(between),
                                .pinchStartDistance = pinchStartDistance,
                                .pinchAngleDelta = turn,
                                .pinchAngleDeltaNormalized = spread < 0.001f ? 0 : turn / spread,
                                .pinchTiltDelta = TiltOf(moves, between),
                                .pinchTotalFingerMovement = totalFingerMovement};
    OnPinchUpdate(pinch.pinchCenter, pinch.pinchDistance, pinchStartDistance);
    OnPinchUpdateExtended(pinch);
}

float TouchInputController::TiltOf(const Pair& moves, Vector2 between) const
{
    // At 0.7 a move of (3, 4) is upright, since 4 exceeds 0.7 * 5. A finger at rest never is, as 0
    // is not above 0, so both must move.
    const auto isUpright = [this](Vector2 move) { return std::abs(move.y) > tiltMoveDotTreshold * move.Length(); };
    const bool areLevel = std::abs(between.x) >= tiltHorizontalDotThreshold * between.Length();
    // A positive product means that both went the same way, up or down.
    const bool tilts = areLevel && moves[0].y * moves[1].y > 0 && std::ranges::all_of(moves, isUpright);
    return tilts ? (moves[0].y + moves[1].y) / 2 : 0;
}

void TouchInputController::Press(Vector2 finger)
{
    // Means something only after the first frame of a press, which sets the time it is counted
    // from.
    const double held = Time::RealSeconds() - lastFingerDownTimeReal;
    if (gesture == Gesture::None)
    {
        gesture = Gesture::Press;
        lastFingerDownTimeReal = Time::RealSeconds();
        OnFingerDown(dragStartPos = finger);
    }
    else if (gesture == Gesture::Pinch)
        GoOnAsDrag(finger);
    else if (gesture == Gesture::Press)
    {
        // With a threshold of 0.7, 0.35 seconds give 0.5. A threshold of zero reports 0 instead of
        // dividing by it.
        const float progress = clickDurationThreshold > 0 ? static_cast<float>(held) / clickDurationThreshold : 0;
        OnLongTapProgress(std::min(progress, 1.0f));
        const bool isLong = held > clickDurationThreshold;
        // Movement in the first hundredth of a second does not count yet.
        const bool hasMoved =
            held >= 0.01 && ShareOfScreen(finger - dragStartPos) >= dragStartDistanceThresholdRelative;
        // Starts at the finger's place in the frame before; the way from the press to there
        // becomes dragStartOffset.
        if (hasMoved || (longTapStartsDrag && isLong)) StartDrag(lastFinger0DownPos, isLong);
    }

    // Not an else: a drag begun just above, also one out of a pinch, gets its first update in the
    // same frame.
    if (gesture == Gesture::Drag)
    {
        timeSinceDragStart += Time::UnscaledDeltaSeconds();
        // The offset is let in over a tenth of a second. If the finger had gone 60 pixels before
        // the drag counted, 30 of them are added after 0.05 seconds.
        OnDragUpdate(dragStartPos, finger, dragStartOffset * std::min(1.0f, timeSinceDragStart * 10));
        DragFinalMomentumVector.push_back(finger - lastFinger0DownPos);
        // Only the last five moves decide the momentum, so an earlier swing does not count.
        if (DragFinalMomentumVector.size() > 5) DragFinalMomentumVector.pop_front();
    }
    lastFinger0DownPos = finger;
}

void TouchInputController::StartDrag(Vector2 at, bool isLongTap)
{
    gesture = Gesture::Drag;
    // The exchange yields the old start while storing the new one, so the offset is the way
    // between them.
    dragStartOffset = at - std::exchange(dragStartPos, at);
    timeSinceDragStart = 0;
    DragFinalMomentumVector.clear();
    OnDragStart(at, isLongTap);
}

void TouchInputController::Lift()
{
    const double now = Time::RealSeconds();
    IsInputOnLockedArea = false;
    // The gesture is reset before any listener runs, so a listener finds the controller ready for
    // the next one.
    const Gesture ended = std::exchange(gesture, Gesture::None);
    // An ignored gesture ends silently, without OnFingerUp.
    if (ended == Gesture::None || ended == Gesture::Ignored) return;
    if (ended == Gesture::Pinch) OnPinchStop();
    if (ended == Gesture::Drag)
    {
        Vector2 momentum;
        // The mean of the last moves: 2, 4 and 6 pixels give 4 a frame. If there are none, the
        // loop does not run and nothing is divided by zero.
        for (const Vector2 move : DragFinalMomentumVector)
            momentum += move / static_cast<float>(DragFinalMomentumVector.size());
        OnDragStop(lastFinger0DownPos, momentum);
    }
    if (ended == Gesture::Press)
    {
        // The time is stored even if the tap is held back below. A third quick tap counts as a
        // second one again.
        const bool isSecond = now - std::exchange(lastClickTimeReal, now) < doubleclickDurationThreshold;
        // Holds back a tap that ends within 0.2 seconds of an ignored gesture or of the last tap
        // reported.
        if (now - uiwaitclick > 0.2)
        {
            uiwaitclick = now;
            OnInputClick(lastFinger0DownPos, isSecond, now - lastFingerDownTimeReal > clickDurationThreshold);
        }
    }
    OnFingerUp();
}
