#pragma once

#include "battle/units/Commands.h"

#include <optional>

class USkillTree;
class ZTInput;
struct SkillData;

/// What comes before one use of a skill: finding its target, testing its reach, and turning to it. The rules differ by
/// the skill's LaunchMode, and between mouse and finger.
class SkillAim
{
public:
    SkillAim(Unit& unit, const USkillTree& skill, const USCommand& ev);

    /// Whether the skill is to be used now. If not, the player may have been told why, or the character walks into
    /// reach and gets the command again there.
    bool Take();

private:
    // ---- Each says whether the use goes on
    bool MayTarget();
    bool Aim();
    bool AimCharacterByMouse();
    bool AimCharacterByFinger();
    bool IsInReach(Vector2 place, const char* tip) const;
    bool AimAtGroup() const;
    bool AimAtEnemy() const;
    bool AimAtPickedUnit() const;
    /// Makes him the target. Without one the fight ends.
    bool TakeTarget(Unit* enemy);
    bool CloseInOnNearest();
    bool CloseIn(const Unit& enemy);

    bool IsWithinCells(const Unit& enemy) const;
    bool IsAutoAttacking() const;
    void Approach(Vector2 goal) const;
    std::optional<int32_t> FacingByMouse() const;
    std::optional<int32_t> FacingByFinger() const;

    Unit& unit;
    ZTInput& scene;
    const USkillTree& skill;
    const SkillData& data;
    const USCommand& ev;
    bool isAimedByPointer = false;
};
