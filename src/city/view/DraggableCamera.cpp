/*
 * Pans a rig under a finger, lets it glide on and keeps its camera's view within bounds. Drag
 * moves it and gathers momentum, which OnUpdate spends once the finger is up. ConstrainToBounds
 * corrects the place at once or leaves it to a SpringPosition on the same object; a press stops
 * both glide and spring.
 */
#include "city/view/DraggableCamera.h"

#include "common/map/IsometricUtil.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

COMPONENT(SpringPosition)

namespace
{
/// What is left after a frame of something that loses so many thousandths in each millisecond.
float LeftAfter(float seconds, float strength)
{
    return std::pow(1 - strength * 0.001f, std::round(std::min(seconds, 1.0f) * 1000));
}

/// How far a stretch must move to lie within bounds; a longer one stays over them.
float WayBack(float from, float length, float boundsFrom, float boundsLength)
{
    const float slack = boundsLength - length;
    // A view of 4 at 8 in bounds from 0 to 10 must go back by 2. A view of 14 may start between -4
    // and 0, which keeps the bounds covered.
    return std::clamp(from, boundsFrom + std::min(slack, 0.0f), boundsFrom + std::max(slack, 0.0f)) - from;
}
} // namespace

SpringPosition& SpringPosition::Begin(SceneObject& object, const Vector3& target, float strength)
{
    auto& spring = object.GetOrAdd<SpringPosition>();
    spring.target = target;
    spring.strength = strength;
    spring.onFinished = nullptr;
    // A spring that is already running keeps its threshold, as ConstrainToBounds may begin it anew
    // in every frame with less way to go.
    if (!spring.IsEnabled()) spring.mThreshold = 0;
    spring.SetEnabled(true);
    return spring;
}

void SpringPosition::OnUpdate()
{
    const Vector3 way = target - (worldSpace ? Object().WorldPosition() : Object().Position());
    // About 3.2 percent of the first distance in world space, 0.32 percent otherwise.
    if (mThreshold == 0) mThreshold = way.Length() * std::sqrt(worldSpace ? 0.001f : 0.00001f);
    const Vector3 left =
        way * LeftAfter(ignoreTimeScale ? Time::UnscaledDeltaSeconds() : Time::DeltaSeconds(), strength);
    const bool isThere = left.Length() <= mThreshold;
    const Vector3 next = isThere ? target : target - left;
    worldSpace ? Object().SetWorldPosition(next) : Object().SetPosition(next);
    if (!isThere) return;
    SetEnabled(false);
    // Calls a copy, since the callback may call Begin, which clears onFinished. Switching off
    // comes first, so that such a new start lasts.
    if (const auto call = onFinished) call();
}

Camera& DraggableCamera::mCam() const
{
    if (!camera) camera = Object().GetAll<Camera>().at(0);
    return *camera;
}

bool DraggableCamera::ConstrainToBounds(bool immediate)
{
    const Rectangle view = mCam().View();
    const Vector2 way{WayBack(view.x, view.width, mBounds.x, mBounds.width),
                      WayBack(view.y, view.height, mBounds.y, mBounds.height)};
    if (way.Length() < 1e-4f) return false;
    const Vector3 target = Object().WorldPosition() + way;
    if (immediate)
        Object().SetWorldPosition(target);
    else
    {
        SpringPosition& spring = SpringPosition::Begin(Object(), target, 13);
        spring.worldSpace = spring.ignoreTimeScale = true;
    }
    return true;
}

void DraggableCamera::StopSpring()
{
    if (auto* spring = Object().Get<SpringPosition>()) spring->SetEnabled(false);
}

void DraggableCamera::Halt()
{
    mMomentum = {};
    StopSpring();
}

void DraggableCamera::Press(bool isPressed)
{
    mPressed = isPressed;
    if (isPressed)
    {
        mDragStarted = false;
        Halt();
    }
    else if (dragEffect == DragEffect::MomentumAndSpring)
        ConstrainToBounds(false);
}

void DraggableCamera::Drag(Vector2 pixels)
{
    if (!std::exchange(mDragStarted, true)) return; // a tap that slips moves nothing
    // At a size of 5 and a screen 1000 pixels high, one pixel is 0.01 units.
    const float perPixel = mCam().size / std::floor(IsometricUtil::ScreenHeight() / 2);
    const Vector2 way = Vector2{pixels.x * scale.x, pixels.y * scale.y} * -perPixel;
    Object().SetPosition(Object().Position() + way);
    mMomentum += way * (0.67f * momentumAmount * 0.01f);
    if (dragEffect != DragEffect::MomentumAndSpring && ConstrainToBounds(true)) mMomentum = {};
}

void DraggableCamera::OnUpdate()
{
    if (mPressed)
    {
        StopSpring();
        // A finger that rests before it lifts loses its momentum and throws nothing.
        mMomentum = mMomentum * 0.75f;
    }
    else if (mMomentum.Length() > 0.01f)
    {
        constexpr float friction = 9;
        const float left = LeftAfter(Time::UnscaledDeltaSeconds(), friction);
        // Sums up the fading speed over the milliseconds of the frame: in 16 of them a momentum of
        // 1 moves the rig by about 0.89 and 0.87 of it is left.
        Object().SetPosition(Object().Position() + mMomentum * ((left - 1) / std::log(1 - friction * 0.001f) * 0.06f));
        mMomentum = mMomentum * left;
        // Back within bounds, a spring would only pull against the glide.
        if (!ConstrainToBounds(dragEffect == DragEffect::None)) StopSpring();
        return;
    }
    ConstrainToBounds(dragEffect != DragEffect::MomentumAndSpring);
}
