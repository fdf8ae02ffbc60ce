#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Handle.h"

class SceneObject;

/// A button that wants to know whether the pointer rests on it or how long it is held: ZCommonBt.
struct TrackedButton
{
    virtual ~TrackedButton() = default;
    /// Whether somebody listens to either.
    virtual bool IsTracked() const = 0;
    virtual bool HasPress() const = 0; ///< to how long it is held
    virtual void OnHovering(bool isOver) = 0;
    /// In each frame on the button. `isPressed` ends when the pointer is released or has moved.
    virtual void OnPress(float seconds, bool isPressed) = 0;
};

/// Follows the pointer from button to button and tells the one it is on.
class ButtonTracker
{
public:
    /// Once a frame.
    void Step();

private:
    void Track(SceneObject* button);
    float HeldTime() const;

    Handle<SceneObject> mHoveringBt;
    double mPressTime = 0; // seconds since start-up; 0 while it is released
    bool isPress = false;
    Vector2 presspos;
};
