#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/scene/Component.h"

/// Keeps the ground under the finger, glides on after it, and zooms by pinch or wheel. It stands beside a Camera and a
/// TouchInputController.
class TouchCamera final : public Component
{
public:
    float nearest = 3, farthest = 5; // the camera's size
    float nearestOnPhones = 1.5f, farthestOnPhones = 3;
    Vector2 low, high; // of what its middle can be over
    MEMBERS(nearest, farthest, nearestOnPhones, farthestOnPhones, low, high)

    Listeners<> rested{this}; // after a drag, and again after its glide

    void OnCreate() override;
    void OnUpdate() override;

private:
    void MoveBy(Vector2 pixels);
    void SetSize(float size);

    Vector2 dragged;  // pixels of this drag that it has followed
    Vector2 momentum; // pixels a second
    float sizeBeforePinch = 0;
};
