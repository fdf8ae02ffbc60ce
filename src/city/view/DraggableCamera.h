#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"

/// Pulls its object to a place, quickly at first, and then switches itself off.
class SpringPosition final : public Component
{
public:
    Vector3 target;
    float strength = 10; // thousandths of the way in each millisecond
    bool worldSpace = false, ignoreTimeScale = false;
    std::function<void()> onFinished;

    static SpringPosition& Begin(SceneObject& object, const Vector3& target, float strength);

    void OnUpdate() override;

private:
    float mThreshold = 0; // so near counts as there
};

enum class DragEffect : int32_t
{
    None,
    Momentum,
    MomentumAndSpring
};

/// A rig that moves the camera below it so that the ground stays under the finger, glides on after it, and keeps the
/// view within bounds.
class DraggableCamera : public Component
{
public:
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Vector2 scale{1, 1};
    float momentumAmount = 35; // percent
    Rectangle mBounds{-4999.5f, -4999.5f, 9999, 9999};

    MEMBERS(dragEffect, scale, momentumAmount, mBounds)

    /// Brings the view back, at once or by a spring. False when it is within.
    bool ConstrainToBounds(bool immediate);

    void OnUpdate() override;

protected:
    void Press(bool isPressed);
    void Drag(Vector2 pixels);
    class Camera& mCam() const;
    /// Nothing carries or pulls it any more.
    void Halt();

    bool mPressed = false;

private:
    void StopSpring();

    mutable Handle<Camera> camera; // on its object or below it
    Vector2 mMomentum;
    bool mDragStarted = false;
};
