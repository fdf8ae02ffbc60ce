/*
 * Turns raw touches into presses, drags, drops, clicks and taps. Each frame OnUpdate drops the
 * fingers that are lost or belong to a control and passes the others to Follow, which finds the
 * object under the finger and goes on to Press or Move, and to Release when the finger rises. What
 * a finger has done so far is kept in its entry of mTouches, from which IsPressed and MayTap
 * answer. Objects hear of it through Notify, the camera's rig and SceneGestures through callbacks.
 */
#include "city/view/CameraManager.h"

#include "engine/drawing/Camera.h"
#include "engine/input/PointerInput.h"
#include "engine/scene/Collider.h"
#include "engine/time/Time.h"
#include "framework/scene/RefreshScene.h"

#include <algorithm>

COMPONENT(CameraManager)

namespace
{
template <class Value>
void Report(std::function<void(Value)> call, Value value)
{
    if (call) call(value);
}
} // namespace

SceneObject* CameraManager::Raycast(Vector2 pixel) const
{
    const Camera* camera = Object().Get<Camera>();
    if (!camera || !camera->Pixels().Contains(pixel)) return nullptr;
    const auto found = Collider::FindAt(camera->ScreenToWorld(pixel), camera->cullingMask & eventReceiverMask);
    return found.empty() ? nullptr : &found.front()->Object();
}

bool CameraManager::IsPressed(const SceneObject& object) const
{
    return std::ranges::any_of(mTouches, [&](const auto& finger) { return finger.second.pressed.Get() == &object; });
}

// The distance is measured straight from the press, so a finger that wandered off and came back
// can still tap.
bool CameraManager::IsTap(const MouseOrTouch& finger) const
{
    return finger.isTap && finger.totalDelta.Length() < touchDragThreshold;
}

bool CameraManager::MayTap() const
{
    return std::ranges::any_of(mTouches, [this](const auto& finger) { return IsTap(finger.second); });
}

void CameraManager::OnUpdate()
{
    const std::vector<Touch> touches = Input::Touches();
    // The answer holds until another finger comes down: a finger that began on a control keeps the
    // scene deaf for its whole stay.
    for (const Touch& touch : touches)
        if (touch.phase == TouchPhase::Began) isUiLayer = PointerInput::IsMeantForControl(touch.finger);

    // A finger that is gone without a word (the window lost the focus) lets go, but hasn't tapped.
    for (auto& [id, finger] : std::map(mTouches))
        if (isUiLayer || !Input::FindTouch(id))
        {
            mTouches.erase(id);
            finger.isTap = false;
            Release(finger);
        }
    if (isUiLayer) return;
    for (const Touch& touch : touches)
        if (allowMultiTouch || &touch == &touches.front()) Follow(touch);
}

void CameraManager::Follow(const Touch& touch)
{
    const bool isNew = touch.phase == TouchPhase::Began;
    if (!isNew && !mTouches.contains(touch.finger)) return; // it came down on a control
    MouseOrTouch& finger = mTouches[touch.finger];
    if (isNew) finger = {};
    // A second finger spoils the tap for good; lifting it again doesn't restore it.
    if (Input::Touches().size() > 1 || touch.phase == TouchPhase::Cancelled) finger.isTap = false;
    finger.delta = isNew ? Vector2() : touch.position - finger.pos;
    finger.pos = touch.position;
    finger.last = std::exchange(finger.current, Raycast(touch.position));
    isNew ? Press(finger) : Move(finger);
    if (!touch.IsOver()) return;
    MouseOrTouch lifted = finger;
    mTouches.erase(touch.finger);
    Release(lifted);
}

void CameraManager::Press(MouseOrTouch& finger)
{
    finger.pressed = finger.current;
    finger.pressTime = Time::Seconds();
    Notify(finger.pressed, "OnPress", true);
    Report(finger.pressed ? onObjPress : onNoObjPress, true);
}

void CameraManager::Move(MouseOrTouch& finger)
{
    // A finger at rest still matters if it pressed an object and what lies under it has changed.
    if (finger.delta == Vector2() && (!finger.pressed || finger.current == finger.last)) return;
    finger.totalDelta += finger.delta;
    if (!finger.pressed)
    {
        BeginDrag(finger.delta);
        return Report(onNoObjDrag, finger.delta);
    }

    const float moved = finger.totalDelta.Length();
    if (!finger.dragStarted)
    {
        // The drag waits for more than touchDragThreshold pixels, or for the finger to leave for
        // another object. Drags on the ground are reported from the first pixel.
        if (moved <= touchDragThreshold && finger.current == finger.last) return;
        finger.dragStarted = true;
        // Hands over the pixels held back so far: after 30 and then 15 the first drag reports all
        // 45, so the object doesn't lag behind the finger.
        finger.delta = finger.totalDelta;
        Notify(finger.pressed, "OnDragStart");
        Notify(finger.last, "OnDragOver", finger.pressed);
    }
    if (finger.current != finger.last)
    {
        Notify(finger.last, "OnDragOut", finger.pressed);
        Notify(finger.current, "OnDragOver", finger.pressed);
    }
    BeginDrag(finger.delta);
    Report(onObjDrag, finger.delta);
    Notify(finger.pressed, "OnDrag", finger.delta);
    if (moved > touchClickThreshold) finger.isClick = false;
}

void CameraManager::BeginDrag(Vector2 delta)
{
    // Reports just the first movement; Release arms it again.
    if (!std::exchange(isBeginDrag, true)) Report(SceneGestures::Instance().onBeginDrag, delta);
}

void CameraManager::Release(MouseOrTouch& finger)
{
    isBeginDrag = false;
    const bool isTap = IsTap(finger);
    const bool isOnObject = static_cast<bool>(finger.pressed); // the tap may destroy it
    if (isTap) Report(SceneGestures::Instance().onClickUp, finger.pos);
    if (!isOnObject)
    {
        if (isTap) Report(SceneGestures::Instance().onNoObjClick, finger.pos);
        return Report(onNoObjPress, false);
    }

    if (finger.dragStarted)
    {
        Notify(finger.current, "OnDragOut", finger.pressed);
        Notify(finger.pressed, "OnDragEnd");
    }
    Notify(finger.pressed, "OnPress", false);
    Report(onObjPress, false);
    // A tap that slid off its object, say by 30 pixels, still gets here, but Click then only
    // selects and sends no "OnClick".
    if (finger.pressed == finger.current || (isTap && finger.isClick))
        Click(finger);
    else if (finger.dragStarted)
        Notify(finger.current, "OnDrop", finger.pressed);
}

void CameraManager::Click(const MouseOrTouch& finger)
{
    constexpr double longest = 0.4, twice = 0.35; // seconds
    const bool isAgain = std::exchange(mCurrentSelection, finger.pressed) == finger.pressed;
    if (!isAgain) Notify(finger.pressed, "OnSelect", true);
    if (!finger.isTap || !finger.isClick || finger.pressed != finger.current) return;
    if (Time::Seconds() - finger.pressTime <= longest)
    {
        Notify(finger.pressed, "OnClick");
        Report(SceneGestures::Instance().onObjClickUp, finger.pos);
    }
    const double now = Time::RealSeconds();
    // The time is exchanged before isAgain is looked at, so a click on another object restarts the
    // wait too. Clicks on one object at 10.0 and 10.3 seconds make a double click, as 10.3 is
    // below 10.35.
    if (now < std::exchange(clickTime, now) + twice && isAgain) Notify(finger.pressed, "OnDoubleClick");
}

void CameraManager::Notify(const Handle<SceneObject>& object, std::string_view name, const Arg& value)
{
    if (object && object->IsActive())
        PointerInput::Deliver(object.Get(), &SceneEventReceiver::OnSceneEvent, name, value);
}
