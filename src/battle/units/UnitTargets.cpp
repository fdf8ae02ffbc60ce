#include "assets/frames/FrameAnimatorModes.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"

namespace
{
bool IsOnPlayersSide(EBattleCamp camp)
{
    return camp == EBattleCamp::A || camp == EBattleCamp::E || camp == EBattleCamp::F;
}

const std::vector<Handle<Unit>>& EnemiesOf(EBattleCamp camp)
{
    static const std::vector<Handle<Unit>> none;
    if (IsOnPlayersSide(camp)) return ZTInput::Instance().EnemyUnitList;
    return camp == EBattleCamp::B ? ZTInput::Instance().OwnerUnitList : none;
}

/// The nearest living one within the radius; of equals the last.
template <class Measure>
Unit* NearestLiving(const std::vector<Handle<Unit>>& units, float radius, Measure distanceTo)
{
    Unit* nearest = nullptr;
    for (const Handle<Unit>& handle : units)
    {
        Unit* unit = handle.Get();
        if (!unit) continue;
        const float distance = distanceTo(unit->Pos());
        if (distance > radius || unit->IsDown()) continue;
        nearest = unit;
        radius = distance;
    }
    return nearest;
}

/// Whether the modes of two players let the first attack the second.
bool MayAttackPlayer(const User& own, const User& other)
{
    constexpr int32_t peace = 0, byNation = 1, byUnion = 2;
    if (own.attackModel == peace) return false;
    if (own.attackModel != byNation && own.attackModel != byUnion) return true;
    if (other.attackModel == peace) return false;
    if (other.attackModel != byNation && other.attackModel != byUnion) return true;
    if (own.attackModel == byNation && other.attackModel == byNation && own.nation == other.nation) return false;
    return own.UniionName.empty() || own.UniionName != other.UniionName;
}

/// Keeps the nearest of those that it is shown, and apart from him the last who stands on the very spot.
struct EnemyChoice
{
    float reach;
    Unit *nearest = nullptr, *onSpot = nullptr;

    void Consider(Unit* unit, float distance)
    {
        if (distance == 0) onSpot = unit;
        if (distance == 0 || distance >= reach) return;
        nearest = unit;
        reach = distance;
    }
};

/// The middle of the free cell that is nearest to a point.
std::optional<Vector2> NearestFreePlace(const std::vector<Vector2>& cells, Vector2 point)
{
    std::optional<Vector2> nearest;
    const Pathfinder* finder = Pathfinder::FindInstance();
    for (const Vector2 cell : cells)
    {
        if (!finder || finder->IsObstacle(cell)) continue;
        const Vector2 place = MapManage::CellToWorld(cell);
        if (!nearest || (place - point).Length() < (*nearest - point).Length()) nearest = place;
    }
    return nearest;
}
} // namespace

bool Unit::IsDown() const { return IsDead() || mUser->IsStateDead(); }

void Unit::SetTarget(Unit* unit)
{
    const Unit* last = std::exchange(mTarget, unit).Get();
    if ((!unit && !last) || Camp != EBattleCamp::F || !Surroundings::IsCity()) return;

    ZTInput& scene = ZTInput::Instance();
    if (!unit) scene.autoAttackSkillID = 0;
    if (!unit || (last && last->IsDown())) scene.CancelSelectUnitEffect();
    if (!unit || !unit->F_Effect) return;
    const bool isCorpse = unit->ActorType != EActorType::PLAYER && unit->IsDead() && unit->mUser->IsStateDead();
    if (!isCorpse) scene.SelectUnitEffect(*unit->F_Effect, unit->ActorType);
}

Unit* Unit::GetTarget()
{
    if (const Unit* target = mTarget.Get(); target && (target->isDispose || target->IsDown())) mTarget = nullptr;
    return mTarget.Get();
}

std::vector<Unit*> Unit::GetAttackTarget()
{
    if (Unit* target = GetTarget()) return {target};
    return {};
}

Unit* Unit::GettempMouseTargetTarget()
{
    if (tempMouseTarget && tempMouseTarget->IsDead()) tempMouseTarget = nullptr;
    return tempMouseTarget.Get();
}

std::vector<Unit*> Unit::GetAllEnemy() const
{
    std::vector<Unit*> enemies;
    for (const Handle<Unit>& enemy : EnemiesOf(Camp))
        if (enemy) enemies.push_back(enemy.Get());
    return enemies;
}

std::vector<Unit*> Unit::GetAllAlly() const
{
    const ZTInput& scene = ZTInput::Instance();
    if (Camp == EBattleCamp::B) return scene.GetUnitList(Camp);
    std::vector<Unit*> allies;
    if (IsOnPlayersSide(Camp))
        for (const EBattleCamp camp : {EBattleCamp::F, EBattleCamp::A, EBattleCamp::E})
            std::ranges::copy(scene.GetUnitList(camp), std::back_inserter(allies));
    return allies;
}

std::vector<Unit*> Unit::GetActorsByAffectType(EAffect type)
{
    if (type == EAffect::Self) return {this};
    if (type == EAffect::Enem || type == EAffect::Host) return GetAllEnemy();
    if (type == EAffect::Ally) return GetAllAlly();
    return {};
}

bool Unit::IsFindNoAttack(const Unit* actor)
{
    return !actor || actor->IsDown() || actor->mUser->monState == E_MON_STATE_NOVISION ||
           actor->mUser->monState == E_MON_STATE_STATIC;
}

bool Unit::IsAutoFindNoAttack(const Unit* actor) { return IsFindNoAttack(actor) || actor->Camp != EBattleCamp::B; }

Unit* Unit::GetShortestEnemy(bool isGJ)
{
    const auto reach = static_cast<float>(attackMaxDis);
    if (Unit* target = GetTarget(); !IsAutoFindNoAttack(target) && (target->Pos() - Pos()).Length() <= reach)
    {
        const bool isFairGame = target->ActorType == EActorType::MONSTER && target->isGJCantFight;
        if (!isGJ || isFairGame || target->ActorType == EActorType::PLAYER) return target;
    }

    EnemyChoice monsters{reach}, others{reach};
    for (Unit* enemy : GetAllEnemy())
    {
        const EActorType kind = enemy->ActorType;
        if (IsAutoFindNoAttack(enemy)) continue;
        if (isGJ && (!enemy->isGJCantFight || kind == EActorType::PLAYER || kind == EActorType::PET)) continue;
        (kind == EActorType::MONSTER ? monsters : others).Consider(enemy, (enemy->Pos() - Pos()).Length());
    }
    for (Unit* choice : {monsters.onSpot, monsters.nearest, others.nearest})
        if (choice) return choice;
    return others.onSpot;
}

Unit* Unit::GetNearestEnemy(float radiu) const
{
    const auto cellsTo = [cell = Cell()](Vector2 place)
    {
        const Vector2 apart = MapManage::ToTilePosition(place) - cell;
        return std::max(std::abs(apart.x), std::abs(apart.y));
    };
    return NearestLiving(EnemiesOf(Camp), radiu, cellsTo);
}

Unit* Unit::GetCityNearestEnemy(float radiu)
{
    const auto wayTo = [own = Pos()](Vector2 place) { return (place - own).Length(); };
    if (Unit* target = GetTarget(); target && wayTo(target->Pos()) <= radiu) return target;
    return NearestLiving(EnemiesOf(Camp), radiu, wayTo);
}

std::vector<Unit*> Unit::GetNearestEnemys(Vector2 pos, EAffect eaffect, float radiu)
{
    std::vector<Unit*> found = GetActorsByAffectType(eaffect);
    std::erase_if(found,
                  [&](const Unit* unit)
                  {
                      if (unit->ActorType == EActorType::PLAYER && !MayAttackPlayer(*mUser, *unit->mUser)) return true;
                      return unit->IsDead() || static_cast<float>(MapManage::Distance(pos, unit->Pos())) > radiu;
                  });
    return found;
}

Vector2 Unit::GetTargetShortestCellPosition(Vector2 own, Vector2 target, float dict)
{
    const std::vector<Vector2> ring =
        MapManage::GetBorderCellPoints(target, static_cast<int32_t>(std::nearbyint(dict)));
    return NearestFreePlace(ring, own).value_or(Vector2{-1000, 0});
}

bool Unit::GetNearAttackTargetPos(const USkillTree& skill, Vector2 targetPos, int32_t dist, Vector2& needPiont) const
{
    const SkillData& data = skill.mSkillData;
    const bool isThrust = data.action == 0 && dist > 1 && data.cast_distance > 1;
    if (!data.is_meet_use || (data.ack_target != 2 && !isThrust)) return false;
    if (MapManage::IsOnCellLine(Pos(), targetPos)) return false;

    std::vector<Vector2> cells;
    for (int32_t away = 2; static_cast<float>(away) <= data.cast_distance; ++away)
        MapManage::LineDirPointList(targetPos, away, cells);
    needPiont = NearestFreePlace(cells, Pos()).value_or(needPiont);
    return true;
}

float Unit::GetTargetUnitDistance(const Unit& target) const
{
    if (target.ActorType == EActorType::BASECAMP) return (target.Pos() - Pos()).Length(); // it covers several cells
    return static_cast<float>(MapManage::Distance(Pos(), target.Pos()));
}

bool Unit::IsFindTargetRang(const Unit& unit, float minDis, float& dis) const
{
    dis = static_cast<float>(MapManage::Distance(Pos(), unit.Pos()));
    return dis != 0 && dis <= minDis + 1;
}

float Unit::AttackDistance(const Unit*) const
{
    float reach = 0;
    for (const auto& skill : mActorSkill->Skills)
        if (skill->GetCDTime() <= 0) reach = skill->CastDistance;
    return reach > 0 ? reach : 1;
}

float Unit::LookTargetPos()
{
    const Unit* target = GetTarget();
    return target ? MapManage::GetTwoPointAngle(target->Pos(), Pos()) : angle;
}

int32_t Unit::LookAtEnemy() { return MapManage::GetOrientation(LookTargetPos()); }

int32_t Unit::LookAtOtherEnemy() const
{
    const Unit* picked = ZTInput::FindUnit(ZTInput::Instance().clickSelectUnitId);
    return picked ? MapManage::GetUnitPointOri(Pos(), picked->Pos()) : 0;
}
