#pragma once

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"

/// The point of the scene under a pixel, as the main camera sees it.
inline Vector2 WorldUnder(Vector2 pixel)
{
    const Camera* camera = Camera::Main();
    return camera ? camera->ScreenToWorld(pixel) : Vector2{};
}
inline Vector2 WorldUnderPointer() { return WorldUnder(Input::PointerPosition()); }

inline Vector2 PixelOf(Vector2 world)
{
    const Camera* camera = Camera::Main();
    return camera ? camera->WorldToScreen(world) : Vector2{};
}
