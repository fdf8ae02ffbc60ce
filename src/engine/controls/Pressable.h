#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/Geometry.h"
#include "engine/input/PointerEvent.h"
#include "engine/scene/Component.h"

/// A control that can be pressed, and shows whether it can be and whether it is.
class Pressable : public Component, public PressHandler, public HoverHandler, public FocusHandler
{
public:
    /// By itself and by all groups above it.
    bool IsInteractable() const;
    void SetInteractable(bool next);
    /// Its own switch only.
    bool IsSwitchedOn() const { return interactable; }

    /// Brings the look up to date after something above it has changed.
    void ShowState();

    MEMBERS(interactable, target, hoverTint, pressedTint, disabledTint, pressedSprite, disabledSprite, pressedScale)

    void OnEnable() override { ShowState(); }
    void OnDisable() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnSelect() override {}
    void OnDeselect() override {}

private:
    void SetPressed(bool next);

    bool interactable = true;
    Handle<SceneObject> target; // whose graphic shows it; none: the own one
    Colour hoverTint{0.94f, 0.94f, 0.94f, 1}, pressedTint{0.75f, 0.75f, 0.75f, 1}, disabledTint{0.6f, 0.6f, 0.6f, 0.8f};
    SpritePtr pressedSprite, disabledSprite; // instead of the tint
    float pressedScale = 1;

    bool isHovered = false, isPressed = false;
    Vector2 restingScale;
};
