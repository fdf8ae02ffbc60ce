#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/scene/Component.h"

/// Keeps the ground under the finger, glides on after it, and zooms by pinch or wheel. It stands beside a Camera and a
/// TouchInputController.
class TouchCamera final : public Component
{
public:
    float nearest = 3, farthest = 5;                 // the camera's size
    float nearestOnPhones = 0, farthestOnPhones = 0; // 0: as elsewhere
    Vector2 low, high;                               // of what its middle can be over
    MEMBERS(nearest, farthest, nearestOnPhones, farthestOnPhones, low, high)

    Listeners<> rested{this}; // after a drag, and again after its glide
    bool hasCaught = false;   // the last finger that came down stopped a glide, and meant nothing else

    void OnCreate() override;
    void OnUpdate() override;

private:
    void MoveBy(Vector2 pixels);
    bool EndGlide(); // says whether there was one
    void SetSize(float size);

    Vector2 dragged;  // pixels of this drag that it has followed
    Vector2 momentum; // pixels a second
    Vector2 ledTo;    // where it has taken the camera: a glide ends when somebody else takes that elsewhere
    float sizeBeforePinch = 0;
};
