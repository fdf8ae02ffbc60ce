#pragma once

#include "battle/effects/flight/EffectBase.h"

// Those that are only seen: on the caster, at the target, and on an item that has been dropped.
struct SelfEffectImplement final : EffectBranch
{
    using EffectBranch::EffectBranch;
};
struct EffectImplement final : EffectBranch
{
    using EffectBranch::EffectBranch;
};
struct DropOutItemAtCombatEffect final : EffectBranch
{
    using EffectBranch::EffectBranch;
};

/// A missile: it ends at the first unit that it touches.
class CourseEffectImplement final : public EffectBranch
{
public:
    using EffectBranch::EffectBranch;
    void OnTriggerEnter(User& other) override;
};

/// A cell that burns, and hurts the enemies on it once a second.
class EffectFireWall final : public EffectBranch
{
public:
    using EffectBranch::EffectBranch;
    void Start() override;
    void Step() override;
    void Clear() override { MarkCell(false); }

private:
    void MarkCell(bool isBurning) const;

    Vector2Int damages; // the least and the most
    float time = 0;     // since it hurt last
};
