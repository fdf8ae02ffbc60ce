/*
 * Makes the soldiers and animals that live around the city, and gives guards and raiders their
 * common moves: walking a path, picking a fight, killing residents and clearing away the fallen.
 * Path points are stored relative to the path's object, so PointOf and RouteTo turn them into
 * world positions before a unit gets them.
 */
#include "battle/raids/CitySoldiers.h"

#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/Unit.h"
#include "battle/units/UnitPathFinding.h"
#include "city/economy/Census.h"
#include "city/grid/SceneEditorManager.h"
#include "city/paths/ZPathPoint.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"

namespace CitySoldiers
{
Unit& LoadWallSolider(int32_t modid, EBattleCamp camp, EJobType job, const ZPathPoint& path)
{
    constexpr int32_t life = 1000, stepTime = 2000, blowTime = 3000;
    const Vector2 place = PointOf(path, 0);
    const UserPtr user = Users::Instance().AddUser(ZTInput::GetGUID());
    user->ActorType = EActorType::SOLDIER;
    user->JobType = job;
    user->CityPos(place.x, place.y);
    user->monsterId = modid;
    user->camp = camp;
    user->SetHp(life, 0);
    user->SetAttValue(EAttr::Walk, stepTime);
    user->SetAttValue(EAttr::AttackInterval, blowTime);
    user->SetAttValue(EAttr::Maxhp, life);
    user->SetFSMState(E_MON_STATE_STANDBY);

    // The record must be complete by now, since the loader gets only its id.
    Unit& unit = *Handle<Unit>(ZTInput::Instance().LoadSoldierUnit(user->entityId));
    if (job == EJobType::WildAnimal) return unit;
    // A shieldman notices enemies within 5 and strikes at 1. The others notice and strike at 10,
    // so they needn't close in first. Wild animals left above with the distances they had.
    unit.warDistance = job == EJobType::Shieldman ? 5 : sight;
    unit.attackDistance = job == EJobType::Shieldman ? 1 : 10;
    unit.defattspeed = blowTime;
    return unit;
}

Vector2 PointOf(const ZPathPoint& path, int32_t index)
{
    return path.Object().ToWorld() * path.GetPathById(index).pos.Flat();
}

std::vector<Vector2> RouteTo(const Unit& unit, const ZPathPoint& path, int32_t end)
{
    const auto distance = [&](int32_t index) { return (PointOf(path, index) - unit.Pos()).Length(); };
    int32_t nearest = 0;
    // Nearest in a straight line; of two equally near points the lower index wins.
    for (int32_t index = 1; index < std::ssize(path.pathData); ++index)
        if (distance(index) < distance(nearest)) nearest = index;
    std::vector<Vector2> route = path.FindWayPoints(nearest, end);
    for (Vector2& point : route) point = path.Object().ToWorld() * point;
    return route;
}

void Follow(Unit& unit, const std::vector<Vector2>& route)
{
    for (const Vector2 point : route) unit.GetUnitPathFinding()->SetDestination(point.x, point.y);
}

void WalkAStretch(Unit& unit, const ZPathPoint& path)
{
    const auto points = static_cast<int32_t>(path.pathData.size());
    // The upper bound is excluded: with 4 points the goal is 1, 2 or 3, never the entrance at 0. A
    // path of one point offers no goal, hence the test above.
    if (points > 1 && unit.GetUnitPathFinding()->paths.empty())
        Follow(unit, RouteTo(unit, path, Random::Range(1, points)));
}

bool Engage(Unit& unit)
{
    Unit* enemy = unit.GetCityNearestEnemy(unit.WarDistance());
    // Set even when null, so that an enemy who is gone or out of range is forgotten.
    unit.SetTarget(enemy);
    if (enemy) unit.GetActorAI()->ChangeAIState(AI_FIGHT);
    return enemy != nullptr;
}

void KillResident(const Unit& unit, const char* event)
{
    constexpr int32_t side = 6; // cells
    for (const GridPointPtr& point : SceneEditorManager::Instance().GetRangeCellGridPoint(unit.Pos(), side, side))
        if (Census::MuinePeople(point->id, 1)) return PlayerManager::Send(event, {point->id});
}

int32_t Bury(std::vector<Handle<Unit>>& units)
{
    // Empty handles are removed and counted along with the dead, and must be tested first.
    return static_cast<int32_t>(std::erase_if(units, [](const Handle<Unit>& unit) { return !unit || unit->IsDead(); }));
}
} // namespace CitySoldiers
