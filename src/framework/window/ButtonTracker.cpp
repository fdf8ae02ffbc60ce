#include "framework/window/ButtonTracker.h"

#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/time/Time.h"

namespace
{
constexpr float heldStill = 3; // pixels

/// The control under the pointer, or the nearest one above, if it is a button that somebody listens to.
SceneObject* ButtonUnderPointer()
{
    SceneObject* button = PointerInput::Taker<TrackedButton>(PointerInput::Over());
    return button && button->Get<TrackedButton>()->IsTracked() ? button : nullptr;
}
} // namespace

float ButtonTracker::HeldTime() const { return static_cast<float>(Time::RealSeconds() - mPressTime); }

void ButtonTracker::Track(SceneObject* next)
{
    if (mHoveringBt.Get() == next) return;
    // A handler may close the window that the button stands in, hence the tests.
    const auto left = std::exchange(mHoveringBt, next);
    if (left) left->Get<TrackedButton>()->OnHovering(false); // or its tooltip would stay
    // On a button that only wants to know who hovers over it, a press goes on.
    const bool endsPress = !next || next->Get<TrackedButton>()->HasPress();
    if (left && endsPress) left->Get<TrackedButton>()->OnPress(HeldTime(), false);
}

void ButtonTracker::Step()
{
    const Vector2 place = Input::PointerPosition();
    if (Input::PointerDown())
    {
        isPress = true;
        mPressTime = Time::RealSeconds();
        presspos = place;
    }
    if (Input::PointerUp())
    {
        isPress = false;
        mPressTime = 0;
    }

    Track(ButtonUnderPointer());
    const bool isPressed = isPress && (place - presspos).Length() <= heldStill;
    if (mHoveringBt) mHoveringBt->Get<TrackedButton>()->OnPress(HeldTime(), isPressed);
    if (mHoveringBt) mHoveringBt->Get<TrackedButton>()->OnHovering(true);
}
