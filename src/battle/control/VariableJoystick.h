#pragma once

#include "engine/input/PointerEvent.h"
#include "ui/tween/ZTween.h"

#include <optional>

enum class JoystickType : int32_t
{
    Fixed,
    Floating, // its background fades, and springs back after a press
    Dynamic   // and follows a thumb that leaves it
};

/// A joystick on the screen. Its object takes the finger; below it stands an image "Background" with a "Handle".
class VariableJoystick final : public Component, public PressHandler, public DragHandler
{
public:
    JoystickType joystickType = JoystickType::Fixed;
    float HandleRange = 1;             // in radii of the background
    bool SnapX = false, SnapY = false; // the direction is one of eight
    MEMBERS(joystickType, HandleRange, SnapX, SnapY)

    std::function<void()> OnUiPointerDown, OnUiPointerUp;

    /// Up to length 1, or with -1, 0 or 1 on an axis that snaps; y is up. Zero while it is let go.
    Vector2 Direction() const;

    void SetMode(JoystickType type);
    void SetJoystickType(JoystickType type) { joystickType = type; }
    float MoveThreshold() const { return moveThreshold; }
    void SetMoveThreshold(float radii) { moveThreshold = std::abs(radii); }
    SceneObject& GetBackground() const;
    /// Where the background is now becomes its resting place.
    void SetBackgroundPos();
    void SetBackgroundTan(float alpha);

    void OnStart() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

private:
    void SetInput(Vector2 next);
    void LetGo();

    float moveThreshold = 1;
    Vector2 fixedPosition; // in the joystick's own space
    Vector2 input;
    bool isHeld = false;
    std::optional<ZTweenTool> backDo;
};
