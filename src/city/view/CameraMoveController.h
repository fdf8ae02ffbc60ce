#pragma once

#include "city/view/DraggableCamera.h"

#include <optional>

enum class CameraMoveMode : int32_t
{
    HandSlide,
    Follow,
    Stop // a finger doesn't move it; pinching and gliding still do
};

/// The rig of the city's camera: one finger pans, two zoom, and panels send it to places.
class CameraMoveController final : public DraggableCamera
{
public:
    float mSize = 5;                       // half the height of the view that it is heading for
    float minH = 3, maxH = 8;              // where that comes to rest
    float scrollmin = 0.3f, scrollmax = 1; // how far a pinch goes beyond
    float move_speed = 5;                  // when it follows something

    MEMBERS_AND(DraggableCamera, mSize, minH, maxH, scrollmin, scrollmax, move_speed)

    CameraMoveMode mCamVoveMode = CameraMoveMode::HandSlide;

    /// The scene's; none without one.
    static CameraMoveController* current();

    /// Jumps there.
    void CameraToSelectPoint(Vector2 world);
    void MessageJumpPos(Vector2 game);
    /// Glides there in a second, instead of where the last call sent it. A finger on the ground stops it.
    void MoveToSelectPoint(Vector2 world);
    /// Glides there whatever comes, and then calls.
    void MoveTargetPoint(Vector2 world, std::function<void()> action);
    void SetFollowTarget(SceneObject& target);
    /// Back to the finger.
    void SetCameraFollowMode();
    void SetH(float h, bool isAdd);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void Return();
    void FindBounds();
    void OnPress(bool isPressed);
    void OnGroundDrag(Vector2 pixels);
    void OnDrag(Vector2 pixels);
    void Pinch();
    void Zoom();
    void MoveTowards(Vector2 world, float share);
    Routine MoveTarget(Vector2 world, std::function<void()> action);

    Handle<SceneObject> mFollowTarget;
    RunningRoutine coroutime;
    std::optional<float> spread; // pixels between two fingers in the frame before
    float velocityH = 0;
    bool isHand = false; // a finger is on the scene
    std::string viewKey; // under which the device keeps what he saw of his city last; empty elsewhere
};
