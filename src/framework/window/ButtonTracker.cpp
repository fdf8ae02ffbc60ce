#include "framework/window/ButtonTracker.h"

#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/time/Time.h"

namespace
{
constexpr float heldStill = 3; // pixels

/// The topmost control there, or the nearest one above, if it is a button that somebody listens to.
SceneObject* ButtonAt(Vector2 place)
{
    if (!PointerInput::IsOverControl()) return nullptr;
    SceneObject* button = PointerInput::Taker<TrackedButton>(Canvas::TopAt(place));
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

    Track(ButtonAt(place));
    const bool isPressed = isPress && (place - presspos).Length() <= heldStill;
    if (mHoveringBt) mHoveringBt->Get<TrackedButton>()->OnPress(HeldTime(), isPressed);
    if (mHoveringBt) mHoveringBt->Get<TrackedButton>()->OnHovering(true);
}
