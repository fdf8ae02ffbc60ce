/*
 * Steers the hero by joystick, one cell at a time, and keeps the selected units near him. Each
 * frame the hero moves first, then the others are checked against his position. Steps end in
 * UnitControl::SetDestination, which asks the server and starts walking at once. Ways are searched
 * anew for each step, since the field changes meanwhile.
 */
#include "battle/control/BattleManage.h"
#include "battle/control/UnitControl.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "engine/Random.h"
#include "engine/time/Time.h"

namespace
{
/// Takes the first step of the way there.
void StepTowards(UnitControl& control, Vector2 cell)
{
    // PathTo leaves out the cell the unit stands on, so the front is the next cell.
    if (const std::vector<Node> way = control.PathTo(cell); !way.empty()) control.SetDestination(way.front().World());
}

void ForceMove(const Unit& unit, Vector2 cell)
{
    UnitControl& control = *unit.GetUnitControl();
    // The unit must have finished its last step, have its answer, be past its pause and have a
    // free cell beside it.
    if (!control.IsReady() || !control.IsCantFindPathTime() || !control.CanLeave()) return;
    if (const std::optional<Vector2> end = control.FreeCellAt(cell, 3)) StepTowards(control, *end);
}

/// A friend who stands there goes to any free cell beside him.
void MakeRoomAt(Vector2 cell)
{
    std::vector<Vector2> free = MapManage::GetWorldToBorderCellPoints(cell, 1);
    std::erase_if(free, [](Vector2 beside) { return Pathfinder::Instance().IsObstacle(beside); });
    if (free.empty()) return;
    // The first living friend found on the cell is sent off, and the search ends with him.
    for (const Unit* unit : ZTInput::Instance().GetUnitList(EBattleCamp::E))
        if (unit->mUser->cell.Flat() == cell && unit->GetUnitControl() && !unit->IsDead())
            return ForceMove(*unit, free[Random::Range(0, static_cast<int32_t>(free.size()))]);
}

/// A skill that is still counted as under way gives way to the joystick.
bool MayWalk(Unit& unit)
{
    RTCommand probe;
    probe.isEstimate = true;
    if (unit.Command(probe) == ECommandReply::Y) return true;
    // A refusal stands unless the unit is merely marked as using a skill. FindWay has checked
    // before that the skill's animation is over.
    if (unit.skillStatus != SkillStatus::UseSkill) return false;
    unit.skillStatus = SkillStatus::None;
    return true;
}

void FindWay(Unit& unit, int32_t orientation)
{
    UnitControl& control = *unit.GetUnitControl();
    // MayWalk comes last because it can reset the skill status, which must not happen when another
    // check forbids the step.
    if (!control.IsReady() || !unit.GetUnitAnimation()->IsPlaySkillFinish() || !MayWalk(unit)) return;
    const Vector2 next = MapManage::GetGridDirDictCell(unit.mUser->cell.Flat(), orientation, 1);
    if (!Pathfinder::Instance().IsObstacle(next)) return control.SetDestination(MapManage::CellToWorld(next));
    // Shut in on all sides, the hero stays where he is this time and a friend ahead is moved
    // instead.
    if (!control.CanLeave()) return MakeRoomAt(next);
    // Something blocks the cell ahead but another is free, so he takes the first step of a way
    // round.
    if (const std::optional<Vector2> beyond = ZTInput::MovePosition(unit.mUser->pos.Flat(), 10, orientation))
        StepTowards(control, MapManage::WorldToCell(*beyond));
}

/// How many cells from the hero its enemy may be for it to go on fighting.
int32_t LeashOf(const Unit& unit)
{
    using enum ETroopsType;
    const bool isLeader = unit.ActorType == EActorType::HERO || unit.ActorType == EActorType::WarBeast;
    const ETroopsType arm = unit.mETroopsType;
    return isLeader || arm == Shieldman || arm == Pikeman || arm == Cavalryman ? 4 : 10;
}

void Regroup(Unit& unit, const User& hero)
{
    // Whoever is within 1.3 of the hero is left alone, fighting or not.
    if ((unit.mUser->pos - hero.pos).Length() <= 1.3f) return;
    const Unit* enemy = unit.GetTarget();
    // Measured from the hero to the enemy, not from the unit: with the enemy 5 cells from him, a
    // cavalryman (4) breaks off, while an arm with 10 fights on.
    const bool staysInFight = enemy && MapManage::Distance(hero.pos.Flat(), enemy->Pos()) <= LeashOf(unit);
    // UnitControl::SetPaths reads this; under the joystick it takes no step unless it is set.
    unit.GetUnitControl()->isattackmove = staysInFight;
    if (!staysInFight) ForceMove(unit, hero.cell.Flat());
}
} // namespace

void CombatAIState::Update()
{
    Unit* hero = ZTInput::Instance().selectHero.Get();
    if (!IsStartCombat || IsEndCombat || !hero || !hero->GetUnitControl()) return;
    if (MapManage::isHandMove && Time::RealSeconds() > BattleManage::Instance().mUseSkillTime)
        FindWay(*hero, MapManage::globalOrientation);
    if (!IsSelectAll) return;
    for (Unit* unit : Selected())
    {
        if (unit == hero) continue;
        // A dead unit ends this round, and the rest have their turn in the next frame.
        if (unit->IsDead()) return RemoveSelect(unit->GUID);
        Regroup(*unit, *hero->mUser);
    }
}
