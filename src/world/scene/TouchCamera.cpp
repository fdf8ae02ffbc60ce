/*
 * Moves and resizes the camera beside it as its TouchInputController reports drags and pinches. A
 * drag goes through MoveBy, and its last speed stays in momentum, which OnUpdate spends as a glide
 * until it is slow, caught by a finger or overruled by another mover. Pinch and wheel both end in
 * SetSize, which keeps the limits.
 */
#include "world/scene/TouchCamera.h"

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "world/scene/TouchInputController.h"

#include <algorithm>

COMPONENT(TouchCamera)

void TouchCamera::OnCreate()
{
    // Must come before SetSize below, which clamps to these limits.
    if (Platform::Get().isMobile && farthestOnPhones > 0)
    {
        nearest = nearestOnPhones;
        farthest = farthestOnPhones;
    }
    SetSize(Object().Get<Camera>()->size);
    TouchInputController& fingers = *Object().Get<TouchInputController>();
    fingers.OnFingerDown.Add(this, [this](Vector2) { hasCaught = EndGlide(); });
    fingers.OnDragStart.Add(this, [this](Vector2, bool) { dragged = {}; });
    // The controller reports the whole way since the drag began, so only what is new is moved:
    // totals of 10 and then 25 pixels move it by 10 and then 15.
    fingers.OnDragUpdate.Add(this, [this](Vector2 from, Vector2 to, Vector2 offset)
                             { MoveBy(to - from + offset - std::exchange(dragged, to - from + offset)); });
    fingers.OnDragStop.Add(this,
                           [this](Vector2, Vector2 lastMove)
                           {
                               // Pixels a frame become pixels a second; the lower bound prevents a
                               // division by zero.
                               momentum = lastMove / std::max(Time::UnscaledDeltaSeconds(), 0.001f);
                               rested();
                           });
    fingers.OnPinchStart.Add(this,
                             [this](Vector2, float)
                             {
                                 EndGlide();
                                 sizeBeforePinch = Object().Get<Camera>()->size;
                             });
    fingers.OnPinchUpdate.Add(this, [this](Vector2, float distance, float first)
                              { SetSize(sizeBeforePinch * first / std::max(distance, 0.001f)); });
}

void TouchCamera::OnUpdate()
{
    if (Input::WheelSteps() != 0 && !PointerInput::IsOverControl())
        SetSize(Object().Get<Camera>()->size - 0.3f * Input::WheelSteps());
    if (momentum == Vector2{}) return;
    // Ends without calling rested.
    if (const bool wasTaken = (Object().WorldPosition().Flat() - ledTo).Length() > 0.01f; wasTaken)
        return void(momentum = {});
    MoveBy(momentum * Time::UnscaledDeltaSeconds());
    // The exponential makes the slowing independent of the frame rate: 1000 pixels a second fall
    // to 20 in about 0.65 seconds.
    momentum = momentum * std::exp(-6 * Time::UnscaledDeltaSeconds());
    if (momentum.Length() <= 20) EndGlide();
}

bool TouchCamera::EndGlide()
{
    if (std::exchange(momentum, {}) == Vector2{}) return false;
    rested();
    return true;
}

void TouchCamera::MoveBy(Vector2 pixels)
{
    const Camera& camera = *Object().Get<Camera>();
    const Vector3 from = Object().WorldPosition();
    // With size 5 and 1000 pixels of height, a pixel is 0.01 units. The minus moves the camera
    // against the finger, so the ground follows it.
    const Vector2 to = from.Flat() - pixels * (2 * camera.size / camera.Pixels().height);
    ledTo = {std::clamp(to.x, low.x, high.x), std::clamp(to.y, low.y, high.y)};
    Object().SetWorldPosition({ledTo, from.z});
}

void TouchCamera::SetSize(float size) { Object().Get<Camera>()->size = std::clamp(size, nearest, farthest); }
