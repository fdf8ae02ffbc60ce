/*
 * Answers where things are on the screen and in the world, looking up the main camera anew on each
 * call, so a change of camera takes effect at once. Results in cells or game vectors come from
 * passing a world point on to MapCommonMethod.
 */
#include "common/map/IsometricUtil.h"

#include "common/map/MapCommonMethod.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/Platform.h"

namespace
{
const Camera& MainCamera()
{
    if (const Camera* camera = Camera::Main()) return *camera;
    throw std::logic_error("the scene has no camera");
}
} // namespace

namespace IsometricUtil
{
float ScreenWidth() { return static_cast<float>(Platform::Get().screen.x); }
float ScreenHeight() { return static_cast<float>(Platform::Get().screen.y); }
Vector2 ScreenToWorld(Vector2 pixel) { return MainCamera().ScreenToWorld(pixel); }
Vector2 WorldToScreen(Vector2 world) { return MainCamera().WorldToScreen(world); }
Rectangle View() { return MainCamera().View(); }
float OrthographicSize() { return Camera::Main() ? Camera::Main()->size : 0; }

Vector2 CameraCentrePoint() { return ScreenToWorld({std::floor(ScreenWidth() / 2), std::floor(ScreenHeight() / 2)}); }
Vector2Int CameraCentreCell() { return MapCommonMethod::WroldToCell(CameraCentrePoint()); }
Vector2 CameraCentreCellToWorld() { return MapCommonMethod::WorldToOwnPos(CameraCentrePoint()); }
Vector2 GameCentrePoint() { return MapCommonMethod::WroldToGameVector(CameraCentrePoint()); }

Vector2 GetMouseWorldPosition() { return ScreenToWorld(Input::PointerPosition()); }
Vector2 GameMoustPoint() { return MapCommonMethod::WroldToGameVector(GetMouseWorldPosition()); }

float GetTwoPointAngle(Vector2 start, Vector2 end)
{
    // With x as the first argument, 0 is up and angles grow clockwise: an end to the right gives
    // 90, one to the left -90, which becomes 270.
    const float angle = std::atan2(end.x - start.x, end.y - start.y) * 180 / 3.1415927f;
    return angle < 0 ? angle + 360 : angle;
}
} // namespace IsometricUtil

Vector2 ViewPoint::At(float x, float y)
{
    using namespace IsometricUtil;
    // The size is cut to a whole number, and one below 1 gives no margin instead of a division by
    // zero. Size 5.4 counts as 5 and gives 160 pixels.
    const auto size = static_cast<int32_t>(OrthographicSize());
    const auto margin = static_cast<float>(size == 0 ? 0 : 800 / size); // pixels
    // On a screen 1920 wide with margin 160, x = 0 gives pixel -160 and x = 1 gives 2080.
    return ScreenToWorld({x * (ScreenWidth() + 2 * margin) - margin, y * (ScreenHeight() + 2 * margin) - margin});
}
