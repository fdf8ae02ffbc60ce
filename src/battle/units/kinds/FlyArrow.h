#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"

class Unit;

/// An arrow of a raid. It follows its target, and wounds him when it arrives.
class FlyArrow final : public Component
{
public:
    static void Shoot(const Unit& own, Unit& target);
    void SetData(Unit& target);

    void OnUpdate() override { MoveByDir(); }
    void OnDisable() override { mTarget = nullptr; }

private:
    void MoveByDir();

    Handle<Unit> mTarget;
    Vector2 forwardDir, targetpos;
    float time = 0; // seconds of flight
};
