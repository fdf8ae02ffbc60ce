/*
 * Take passes a use through MayTarget, then Aim, then the turn, and the first refusal ends it. Aim
 * branches by launch mode and, for camp F, by mouse or finger; on the way it may set the unit's
 * target, end the fight or send the unit walking. In that last case Approach hangs the same
 * command on the end of the walk. Aim also leaves isAimedByPointer for FacingByMouse, so the turn
 * can't come before it.
 */
#include "battle/units/skills/SkillAim.h"

#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/USkillTree.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "common/DialogManager.h"
#include "framework/PlayerManager.h"

namespace
{
constexpr const char *noEnemyTip = "1942", *unitTooFarTip = "1943", *pointTooFarTip = "1944";

Vector2 PointedPlace() { return MapManage::GetMovePosition(WorldUnderPointer()); }
} // namespace

// The command, the skill and the unit are held by reference, and data points into the skill, so
// the object must not outlive any of them.
SkillAim::SkillAim(Unit& unit, const USkillTree& skill, const USCommand& ev)
    : unit(unit), scene(ZTInput::Instance()), skill(skill), data(skill.mSkillData), ev(ev)
{
}

bool SkillAim::Take()
{
    if (!MayTarget()) return false;
    // A use with isOwnChoice set is let through after the target check alone: no reach is tested
    // here and the unit isn't turned.
    if (ev.isOwnChoice) return true;
    if (!Aim()) return false;
    if (const auto facing = Surroundings::IsDesktop() ? FacingByMouse() : FacingByFinger())
    {
        unit.tempSkillOrientation = *facing;
        if (ev.orientation < 0) unit.SetOrientation(*facing); // else whoever gave the command has aimed
    }
    return true;
}

bool SkillAim::MayTarget()
{
    const Unit* target = unit.GetTarget();
    // Without a target, a set isdeadquit refuses just one use, because exchange clears the flag
    // while reading it. The next call passes.
    if (!target) return !std::exchange(unit.isdeadquit, false);
    if (data.addition != 0 || target->ActorType != EActorType::NPC) return true;
    unit.QuitSkill();
    return false;
}

bool SkillAim::Aim()
{
    if (data.launch_mode == LaunchMode::AtGroup) return AimAtGroup();
    if (data.launch_mode == LaunchMode::AtEnemy) return AimAtEnemy();
    if (data.launch_mode == LaunchMode::AtPickedUnit) return AimAtPickedUnit();
    // The three modes above are tested for each camp. In the others, only a unit of camp F still
    // has to find an enemy or come closer.
    if (unit.Camp != EBattleCamp::F) return true;
    return Surroundings::IsDesktop() ? AimCharacterByMouse() : AimCharacterByFinger();
}

bool SkillAim::AimCharacterByMouse()
{
    // During an auto attack the pointer is ignored, and the nearest enemy is taken and approached
    // instead.
    isAimedByPointer = !IsAutoAttacking();
    return isAimedByPointer || CloseInOnNearest();
}

bool SkillAim::AimCharacterByFinger()
{
    switch (data.launch_mode)
    {
    case LaunchMode::AtUnitOrPointer:
        // Finding no enemy is no refusal in this mode: the use goes on without a new target. With
        // best_pos 1 the unit must also stand well, so CloseIn may put the use off.
        if (Unit* enemy = data.best_pos == 1 ? unit.GetShortestEnemy(false) : unit.GetNearestEnemy(data.cast_distance))
            return TakeTarget(enemy) && (data.best_pos != 1 || CloseIn(*enemy));
        return true;
    case LaunchMode::AtPoint:
        if (!Surroundings::IsCity() || (data.addition != 0 && data.addition != 4)) return true;
        // TakeTarget has to run before IsWithinCells, since it is what rules out a null enemy. An
        // enemy out of range refuses the use here without a walk.
        if (Unit* enemy = unit.GetShortestEnemy(false); TakeTarget(enemy)) return IsWithinCells(*enemy);
        return false;
    case LaunchMode::AtUnitNearPointer:
        return CloseInOnNearest();
    default:
        return true;
    }
}

bool SkillAim::IsInReach(Vector2 place, const char* tip) const
{
    // This is the straight distance between positions, with the limit itself still in reach.
    // IsWithinCells counts cells instead, so the two can't be exchanged.
    if ((place - unit.Pos()).Length() <= skill.CastDistance) return true;
    DialogManager::ShowTips(tip);
    return false;
}

bool SkillAim::AimAtGroup() const
{
    if (scene.selectGroupHeroSkillID < 1 || !IsInReach(scene.mousePosition, pointTooFarTip)) return false;
    ZTTimer::Instance().Register(0.1, [] { PlayerManager::Send("RelieveSecletGroupHeroUnitEvent"); }, 1);
    return true;
}

bool SkillAim::AimAtEnemy() const
{
    const Unit* target = unit.GetTarget();
    if (target && target->Camp == EBattleCamp::B) return IsInReach(target->Pos(), unitTooFarTip);
    if (!Surroundings::IsDesktop()) DialogManager::ShowTips(noEnemyTip);
    return false;
}

bool SkillAim::AimAtPickedUnit() const
{
    const Unit* picked = scene.GetUnit(scene.clickSelectUnitId);
    if (!picked || !IsInReach(picked->Pos(), unitTooFarTip)) return false;
    // HeroSkillImplement reads clickSelectUnitId again when the skill starts, which is why this
    // event goes out 0.1 seconds later and not at once.
    ZTTimer::Instance().Register(0.1, [] { PlayerManager::Send("RelieveSecletHeroUnitEvent"); }, 1);
    return true;
}

// True comes back only for an enemy of camp B, who is then the target, so callers may use the
// pointer after it. No enemy quits the skill, and one of another camp breaks off the combat.
bool SkillAim::TakeTarget(Unit* enemy)
{
    if (!enemy)
        unit.QuitSkill();
    else if (enemy->Camp != EBattleCamp::B) // a player who has reached a safe area
        unit.CombatBreak();
    else
        unit.SetTarget(enemy);
    return enemy && enemy->Camp == EBattleCamp::B;
}

bool SkillAim::IsWithinCells(const Unit& enemy) const
{
    const int32_t cells = MapManage::Distance(unit.Pos(), enemy.Pos());
    // Sharing a cell counts as out of range, which makes CloseIn look for another place. With a
    // cast_distance of 1.5, a distance of 1 passes and 2 doesn't.
    return cells != 0 && static_cast<float>(cells) <= data.cast_distance;
}

bool SkillAim::IsAutoAttacking() const
{
    return scene.autoAttackSkillID >= 1 && !(scene.autoAttackSkillID == BasicAttack::ofCharacter && unit.IsMining());
}

bool SkillAim::CloseInOnNearest()
{
    Unit* enemy = unit.GetShortestEnemy(false);
    return TakeTarget(enemy) && CloseIn(*enemy);
}

bool SkillAim::CloseIn(const Unit& enemy)
{
    Vector2 goal = unit.Pos();
    // Out of range a goal is looked for near the enemy. In range GetNearAttackTargetPos may still
    // name a better cell, and if it names none the unit strikes at once.
    if (!IsWithinCells(enemy))
        goal = Unit::GetTargetShortestCellPosition(unit.Pos(), enemy.Pos(), data.cast_distance);
    else if (!unit.GetNearAttackTargetPos(skill, enemy.Pos(), MapManage::Distance(unit.Pos(), enemy.Pos()), goal))
        return true;
    if (goal.x <= 0) return true; // there is no free place: it strikes from here

    if (unit.moveType == UnitMoveType::UiPress)
        unit.CombatBreak(); // the player steers
    else if (unit.GetAttr(EAttr::Run) != 0 || unit.GetAttr(EAttr::Walk) != 0)
        Approach(goal);
    // Reached after a broken combat, after setting out, and also by a unit that can neither run
    // nor walk: in each case there is no use now.
    return false;
}

void SkillAim::Approach(Vector2 goal) const
{
    // The path arrives through a callback, perhaps after this object and its command are gone, so
    // the command is copied into use. The unit is only a raw pointer, hence WhileAlive below. An
    // empty path drops the target.
    const auto setOut = [walker = &unit, use = ev, goal](const Pathfinder::Path& path)
    {
        if (path.empty()) return walker->SetTarget(nullptr);
        walker->Command(RTCommand{.DestPosition = goal,
                                  .Callback = [walker, use] { walker->Command(use); },
                                  .mMoveType = UnitMoveType::SkillFindPath,
                                  .WayPoints = CellsOf(path)});
    };
    if (Pathfinder* finder = Pathfinder::FindInstance()) finder->FindPath(unit.Pos(), goal, WhileAlive(unit, setOut));
}

std::optional<int32_t> SkillAim::FacingByFinger() const
{
    switch (data.launch_mode)
    {
    case LaunchMode::AtTarget:
        if (data.addition != 1 || !unit.GetTarget()) return std::nullopt;
        return unit.LookAtEnemy();
    case LaunchMode::AtUnitOrPointer:
    case LaunchMode::AtUnitNearPointer:
        return unit.LookAtEnemy();
    case LaunchMode::AtGroup:
        unit.tempMousePosition = PointedPlace();
        [[fallthrough]];
    case LaunchMode::AtPoint:
        return MapManage::GetUnitPointOri(unit.Pos(), scene.mousePosition);
    default:
        return std::nullopt;
    }
}

std::optional<int32_t> SkillAim::FacingByMouse() const
{
    switch (data.launch_mode)
    {
    case LaunchMode::AtTarget:
        if (data.addition != 1 || !unit.GetTarget() || unit.GetTarget()->Camp != EBattleCamp::A) return std::nullopt;
        return unit.LookAtEnemy();
    case LaunchMode::Unaimed:
    case LaunchMode::AtUnitOrPointer:
    case LaunchMode::AtPickedUnit:
        unit.tempMousePosition = PointedPlace();
        return MapManage::GetUnitPointOri(unit.Pos(), unit.tempMousePosition);
    case LaunchMode::AtPoint:
        // The flag is false during an auto attack, and for camps other than F, which don't pass
        // through AimCharacterByMouse. These face their target and leave tempMousePosition as it
        // was.
        if (!isAimedByPointer) return unit.LookAtEnemy();
        unit.tempMousePosition = PointedPlace();
        return MapManage::GetUnitPointOri(unit.Pos(), unit.tempMousePosition);
    case LaunchMode::AtUnitNearPointer:
        if (!unit.GetMouseTarget()) return std::nullopt;
        return MapManage::GetUnitPointOri(unit.Pos(), unit.GetMouseTarget()->Pos());
    default:
        return std::nullopt;
    }
}
