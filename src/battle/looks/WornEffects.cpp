/*
 * Starts, advances and ends the effects tied to a unit's worn layers and to its skill. Each place
 * in playing holds one group at most, and a new atlas ends the old group before anything else is
 * decided. Groups other than the body's also stay in mUnitAnimatorDict, so that wearing the thing
 * again restarts their animators instead of building them. UpdateOtherAnimators moves only the
 * animators of the pace it is given. Clear ends what plays and forgets the kept groups.
 */
#include "battle/looks/WornEffects.h"

#include "battle/units/Unit.h"
#include "engine/EnumName.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

namespace
{
using Equip = UnitAnimator::EquipTypeEnum;

struct Wearing
{
    Equip kind;
    const char* word; // in the log
};
// In the order of UnitLayer; the place after them is the skill's.
constexpr Wearing wearings[] = {{Equip::Clothing, "衣服"}, {Equip::Weapon, "武器"}, {Equip::Wing, "Wing"},
                                {Equip::Hair, "Hair"},     {Equip::Cap, "Cap"},     {Equip::Shield, "Shield"}};
constexpr size_t skillPlace = std::size(wearings);

// The slot is empty before Quit runs, and the temporary keeps the group alive until it returns.
void EndGroup(std::shared_ptr<UnitAnimator>& group)
{
    if (group) std::exchange(group, nullptr)->Quit();
}
} // namespace

void WornEffects::LoadOtherEffect(UnitLayer layer, const Animationble* atlas, bool isSilent)
{
    const auto place = static_cast<size_t>(layer);
    // WeaponEffect is 6, the same as skillPlace, so without this test it would end and replace the
    // skill's group.
    if (place >= skillPlace) return; // the layers that are effects have none of their own
    UnitAnimatorPtr& group = playing[place];
    EndGroup(group);
    if (!atlas || atlas->eventList.empty() || isSilent || !mUnit.F_Effect) return;

    const auto& [kind, word] = wearings[place];
    if ((group = GetUnitAnimator(atlas->unitAnimKey)))
    {
        for (const auto& animator : group->CacheAnimators)
            Debuge::LogError(fmt::format("已有{}包含特效={}", word, animator->effectId));
        return Restart(*group);
    }
    group = NewGroup(*atlas);
    for (const Animationble::AnimationEffectData& entry : atlas->eventList)
    {
        const std::string said = fmt::format("{}包含特效={}", word, entry.effectPro->Only_id);
        const bool isBody = kind == Equip::Clothing;
        Debuge::LogError(isBody ? fmt::format("{} {} FSM={}", mUnit.actorName, said, EnumName(mUnit.FSM())) : said);
        Add(*group, entry, kind);
    }
    // The body's group isn't stored for a restart; it lives only in its place in playing.
    if (kind != Equip::Clothing) mUnitAnimatorDict[atlas->unitAnimKey] = group;
}

void WornEffects::SetWeaponSkillEffect(const Animationble& body,
                                       const std::optional<Animationble::AnimationEffectData>& entry)
{
    UnitAnimatorPtr& group = playing[skillPlace];
    EndGroup(group);
    if (!entry || !entry->animation || !mUnit.F_Effect) return;

    // The suffix keeps this group apart from one that a layer stores under the plain key of the
    // same atlas.
    const std::string key = entry->animation->unitAnimKey + "_skill";
    if ((group = GetUnitAnimator(key))) return Restart(*group);
    mUnitAnimatorDict[key] = group = NewGroup(body);
    Add(*group, *entry, Equip::Weapon);
}

WornEffects::UnitAnimatorPtr WornEffects::GetUnitAnimator(const std::string& key) const
{
    const auto found = mUnitAnimatorDict.find(key);
    return found == mUnitAnimatorDict.end() ? nullptr : found->second;
}

WornEffects::UnitAnimatorPtr WornEffects::NewGroup(const Animationble& atlas)
{
    const auto group = std::make_shared<UnitAnimator>();
    group->effectId = atlas.effectId;
    group->animIndex = atlas.animType;
    return group;
}

// Both lists share the animator: CurrAnimators loses it once it ends, CacheAnimators keeps it for
// Restart. F_Effect must be there, which both callers test first.
void WornEffects::Add(UnitAnimator& group, const Animationble::AnimationEffectData& entry, Equip kind)
{
    const auto animator = std::make_shared<UnitAnimator::Animator>();
    animator->InitEfect(entry, *mUnit.F_Effect, kind);
    group.CacheAnimators.push_back(animator);
    group.CurrAnimators.push_back(animator);
}

void WornEffects::Restart(UnitAnimator& group)
{
    group.CurrAnimators = group.CacheAnimators;
    for (const auto& animator : group.CurrAnimators) animator->ResetEffect(*mUnit.F_Effect);
}

void WornEffects::GetEffectAnims(int direction)
{
    for (const UnitAnimatorPtr& group : playing)
        if (group) group->GetEffectAnims(direction);
}

void WornEffects::UpdateOtherAnimators(Pace pace, int orientation, int bodyIndex)
{
    for (const UnitAnimatorPtr& group : playing)
    {
        if (!group) continue;
        for (const auto& animator : group->CurrAnimators)
            if (animator->mAnimItem.otherEffectData.animType == pace) animator->Update(orientation, bodyIndex);
        // This waits until the loop is done, as erasing inside it would break the iteration. Ended
        // animators go whatever their pace.
        std::erase_if(group->CurrAnimators, [](const auto& animator) { return animator->isEnd; });
    }
}

void WornEffects::Clear()
{
    for (UnitAnimatorPtr& group : playing) EndGroup(group);
    mUnitAnimatorDict.clear();
}
