#pragma once

#include "assets/frames/UnitAnimator.h"
#include "battle/looks/UnitLooks.h"

#include <optional>

class Unit;

/// The effects that play along with what a unit wears: a glowing blade, sparks around a cape.
class WornEffects
{
public:
    enum Pace
    {
        OwnClock = 0,
        WithBody = 1, // frame by frame
    };

    explicit WornEffects(Unit& unit) : mUnit(unit) {}

    /// Those of the atlas take the place of the layer's; with `isSilent` none begins.
    void LoadOtherEffect(UnitLayer layer, const Animationble* atlas, bool isSilent);
    /// What rides on the motion of a skill.
    void SetWeaponSkillEffect(const Animationble& body, const std::optional<Animationble::AnimationEffectData>& entry);
    void GetEffectAnims(int direction);
    void UpdateOtherAnimators(Pace pace, int orientation, int bodyIndex);
    void Clear();

private:
    using UnitAnimatorPtr = std::shared_ptr<UnitAnimator>;

    UnitAnimatorPtr GetUnitAnimator(const std::string& key) const;
    static UnitAnimatorPtr NewGroup(const Animationble& atlas);
    void Add(UnitAnimator& group, const Animationble::AnimationEffectData& entry, UnitAnimator::EquipTypeEnum kind);
    void Restart(UnitAnimator& group);

    Unit& mUnit;
    std::array<UnitAnimatorPtr, 7> playing;                   // for each layer that has effects, and for the skill
    std::map<std::string, UnitAnimatorPtr> mUnitAnimatorDict; // by their atlases, to be started again
};
