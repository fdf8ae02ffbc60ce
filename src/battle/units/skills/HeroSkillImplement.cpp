/*
 * A use takes one of three ways: a local unit only turns and swings, a plain blow goes out as an
 * attack request, and another skill is reduced to a place and a target id for a cast request.
 * Nothing of the aim is kept between uses.
 */
#include "battle/units/skills/HeroSkillImplement.h"

#include "battle/looks/UnitAnimation.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/SkillRequests.h"
#include "battle/units/skills/USkillTree.h"
#include "framework/PlayerManager.h"

namespace
{
/// No server will tell it to. The shot itself is UnitSkillFSM's.
void SwingByItself(Unit& caster, const USCommand& ev)
{
    constexpr float seconds = 2.8f;
    caster.SetOrientation(SkillRequests::Direction(caster, ev));
    caster.mUnitAnimation->Play(UnitAnimationEnum::pattack, 1, seconds);
}
} // namespace

void HeroSkillImplement::Start(const USCommand& ev)
{
    Unit& caster = *mTree.Owner;
    if (caster.isLocal) return SwingByItself(caster, ev);
    if (mTree.Id == BasicAttack::ofHero || mTree.Id == BasicAttack::reported)
    {
        caster.iswaitsendskillfinish = false;
        return SkillRequests::Attack(caster, ev);
    }

    const ZTInput& scene = ZTInput::Instance();
    const int32_t mode = mTree.mSkillData.launch_mode;
    // A use with isOwnChoice set passes over both the picked unit and the pointer, and falls back
    // on the unit's own target.
    const bool isPicked = mode == LaunchMode::AtPickedUnit && !ev.isOwnChoice;
    const Unit* target = mode == LaunchMode::OnlyBuff ? nullptr
                         : isPicked                   ? scene.GetUnit(scene.clickSelectUnitId)
                                                      : caster.GetTarget();
    // AtGroup sends the pointer's place with id 0 even when the caster has a target, so it must be
    // asked first.
    if (mode == LaunchMode::AtGroup && !ev.isOwnChoice)
        SkillRequests::Cast(caster, mTree.Id, scene.mousePosition, 0);
    else if (target)
        SkillRequests::Cast(caster, mTree.Id, target->CenterPos(), target->GUID);
    else
        SkillRequests::Cast(caster, mTree.Id, caster.CenterPos(), 0);
    PlayerManager::Send("UseSkillSucceedEvent", {mTree.Id});
}
