#pragma once

#include "engine/Geometry.h"

/// The city's map as the scene's main camera sees it. All but OrthographicSize throw when there is none.
namespace IsometricUtil
{
float ScreenWidth();
float ScreenHeight();
Vector2 ScreenToWorld(Vector2 pixel);
Vector2 WorldToScreen(Vector2 world);
/// What it sees, in world units.
Rectangle View();
/// Half the height of that; 0 without a camera.
float OrthographicSize();

// ---- The middle of the screen
Vector2 CameraCentrePoint();
Vector2Int CameraCentreCell();
Vector2 CameraCentreCellToWorld();
Vector2 GameCentrePoint();

// ---- Under the mouse
Vector2 GetMouseWorldPosition();
Vector2 GameMoustPoint();

/// Degrees from up, with the clock.
float GetTwoPointAngle(Vector2 start, Vector2 end);
} // namespace IsometricUtil

/// Points of the world on the rim of the view, which is widened the more the nearer the camera is.
namespace ViewPoint
{
/// In shares of the widened view, from its lower left corner.
Vector2 At(float x, float y);

// clang-format off
inline Vector2 left_top()          { return At(0, 1); }
inline Vector2 top_centre_left()   { return At(1 / 3.0f, 1); }
inline Vector2 top_centre_right()  { return At(2 / 3.0f, 1); }
inline Vector2 right_top()         { return At(1, 1); }
inline Vector2 centre_left()       { return At(0, 0.5f); }
inline Vector2 centre_left_top()   { return At(1 / 3.0f, 0.5f); }
inline Vector2 centre_right_top()  { return At(2 / 3.0f, 0.5f); }
inline Vector2 centre_right()      { return At(1, 0.5f); }
inline Vector2 left_down()         { return At(0, 0); }
inline Vector2 down_centre_left()  { return At(1 / 3.0f, 0); }
inline Vector2 down_centre_right() { return At(2 / 3.0f, 0); }
inline Vector2 right_down()        { return At(1, 0); }
// clang-format on
} // namespace ViewPoint
