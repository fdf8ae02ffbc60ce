#pragma once

#include "framework/ZUnitObject.h"

#include <functional>

class Collider;
class Unit;

/// Marks the area of a card by which its unit is picked.
class RaycetUnit final : public Component
{
public:
    std::function<void(bool isOver)> SetHovering; // lights the unit up; may be none
};

/// Lets the pointer pick a unit by the box around its picture.
class PlayerCollider2D final : public ZUnitObject
{
public:
    void SetInfo(Unit& owner, RaycetUnit* mRay);
    void OnUpdate() override;

private:
    bool IsUnderPointer() const;

    Handle<Unit> Owner;
    Handle<RaycetUnit> mMouseSecletUnitObj;
    bool isHovered = false, isPressed = false;
};
