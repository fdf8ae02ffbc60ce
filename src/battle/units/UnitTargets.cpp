/*
 * Holds whom a unit has chosen and searches the scene's camp lists for others. The choice sits in
 * handles that are checked again on reading, so a target who has gone down is dropped at the next
 * GetTarget. Searches differ in their measure: some count cells, some take the straight line in
 * world units, and GetOpponent uses the positions in the server's records. For the player's
 * character in the city, a change of target also moves the selection effect.
 */
#include "battle/units/UnitTargets.h"

#include "assets/frames/FrameAnimatorModes.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Nearest.h"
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
    // Static because a reference is returned; camps without foes get this empty list.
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
        // The radius shrinks to each one taken. With a radius of 5 and distances 4, 6, 2, 2, the
        // first is taken, 6 is skipped, and both at 2 pass, so the later one stays.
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
    // Decided before the other's mode is looked at, so in such a mode even a peaceful player may
    // be attacked.
    if (own.attackModel != byNation && own.attackModel != byUnion) return true;
    if (other.attackModel == peace) return false;
    if (other.attackModel != byNation && other.attackModel != byUnion) return true;
    // Nations count only if both are in that mode. If one goes by nation and the other by union,
    // two of the same nation can still fight, unless they share a union.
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
        // The reach itself is excluded, and of equals the first stays. One on the spot leaves the
        // reach alone, so he does not shut out the rest.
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
        // Without a pathfinder no cell counts as free, and the result is empty.
        if (!finder || finder->IsObstacle(cell)) continue;
        const Vector2 place = MapManage::CellToWorld(cell);
        if (!nearest || (place - point).Length() < (*nearest - point).Length()) nearest = place;
    }
    return nearest;
}
} // namespace

void UnitTargets::SetTarget(Unit* unit)
{
    // The target is replaced before any return, so this holds for every unit; what follows is
    // display and auto attack for camp F in the city.
    const Unit* last = std::exchange(mTarget, unit).Get();
    if ((!unit && !last) || mUnit.Camp != EBattleCamp::F || !Surroundings::IsCity()) return;

    ZTInput& scene = ZTInput::Instance();
    if (!unit) scene.autoAttackSkillID = 0;
    if (!unit || (last && last->IsDown())) scene.CancelSelectUnitEffect();
    if (!unit || !unit->F_Effect) return;
    // A dead player still gets the effect. Others lose it only when both the unit and its record
    // say dead.
    const bool isCorpse = unit->ActorType != EActorType::PLAYER && unit->IsDead() && unit->mUser->IsStateDead();
    if (!isCorpse) scene.SelectUnitEffect(*unit->F_Effect, unit->ActorType);
}

void UnitTargets::GiveUp(Unit& slain)
{
    // Puts him back first, for SetTarget would return early if there were neither an old nor a new
    // target, and auto attack and the selection effect would stay on.
    mTarget = &slain;
    SetTarget(nullptr);
}

Unit* UnitTargets::GetTarget()
{
    // Clears the handle directly, without SetTarget, so the selection effect and the auto attack
    // are left as they are.
    if (const Unit* target = mTarget.Get(); target && (target->isDispose || target->IsDown())) mTarget = nullptr;
    return mTarget.Get();
}

std::vector<Unit*> UnitTargets::GetAttackTarget()
{
    if (Unit* target = GetTarget()) return {target};
    return {};
}

void UnitTargets::SetMouseTarget(Unit* unit) { mouseTarget = tempMouseTarget = unit; }

Unit* UnitTargets::GettempMouseTargetTarget()
{
    // Only this copy forgets the dead; mouseTarget keeps him.
    if (tempMouseTarget && tempMouseTarget->IsDead()) tempMouseTarget = nullptr;
    return tempMouseTarget.Get();
}

void UnitTargets::SetHost(Unit* host) { mHostUnit = host; }

std::vector<Unit*> UnitTargets::GetAllEnemy() const
{
    std::vector<Unit*> enemies;
    for (const Handle<Unit>& enemy : EnemiesOf(mUnit.Camp))
        if (enemy) enemies.push_back(enemy.Get());
    return enemies;
}

std::vector<Unit*> UnitTargets::GetAllAlly() const
{
    const ZTInput& scene = ZTInput::Instance();
    if (mUnit.Camp == EBattleCamp::B) return scene.GetUnitList(mUnit.Camp);
    std::vector<Unit*> allies;
    if (IsOnPlayersSide(mUnit.Camp))
        for (const EBattleCamp camp : {EBattleCamp::F, EBattleCamp::A, EBattleCamp::E})
            std::ranges::copy(scene.GetUnitList(camp), std::back_inserter(allies));
    return allies;
}

std::vector<Unit*> UnitTargets::GetActorsByAffectType(EAffect type)
{
    if (type == EAffect::Self) return {&mUnit};
    // Host yields the enemies too, not the unit set by SetHost.
    if (type == EAffect::Enem || type == EAffect::Host) return GetAllEnemy();
    if (type == EAffect::Ally) return GetAllAlly();
    return {};
}

bool UnitTargets::IsFindNoAttack(const Unit* actor)
{
    // The null test has to stand first, as the rest reads the unit and its record.
    return !actor || actor->IsDown() || actor->mUser->monState == E_MON_STATE_NOVISION ||
           actor->mUser->monState == E_MON_STATE_STATIC;
}

bool UnitTargets::IsAutoFindNoAttack(const Unit* actor)
{
    return IsFindNoAttack(actor) || actor->Camp != EBattleCamp::B;
}

Unit* UnitTargets::GetShortestEnemy(bool isGJ)
{
    const auto reach = static_cast<float>(attackMaxDis);
    // A missing target needs no test of its own, because IsAutoFindNoAttack is true for null. The
    // present target is kept at exactly the reach, where a new one would be refused.
    if (Unit* target = GetTarget(); !IsAutoFindNoAttack(target) && (target->Pos() - mUnit.Pos()).Length() <= reach)
    {
        const bool isFairGame = target->ActorType == EActorType::MONSTER && target->isGJCantFight;
        if (!isGJ || isFairGame || target->ActorType == EActorType::PLAYER) return target;
    }

    // Monsters are gathered apart so that they win over closer others: with a reach of 10, a
    // monster at 9 is chosen before a boss at 2.
    EnemyChoice monsters{reach}, others{reach};
    for (Unit* enemy : GetAllEnemy())
    {
        const EActorType kind = enemy->ActorType;
        if (IsAutoFindNoAttack(enemy)) continue;
        // Players are not newly picked while the player is away, though one who is already the
        // target was kept above.
        if (isGJ && (!enemy->isGJCantFight || kind == EActorType::PLAYER || kind == EActorType::PET)) continue;
        (kind == EActorType::MONSTER ? monsters : others).Consider(enemy, (enemy->Pos() - mUnit.Pos()).Length());
    }
    // A monster on the very spot goes first, but any other kind standing there comes last of all.
    for (Unit* choice : {monsters.onSpot, monsters.nearest, others.nearest})
        if (choice) return choice;
    return others.onSpot;
}

Unit* UnitTargets::GetNearestEnemy(float radiu) const
{
    const auto cellsTo = [cell = mUnit.Cell()](Vector2 place)
    {
        const Vector2 apart = MapManage::ToTilePosition(place) - cell;
        // The larger axis counts, so a diagonal step is one cell: 3 across and 2 down are 3 cells
        // apart.
        return std::max(std::abs(apart.x), std::abs(apart.y));
    };
    return NearestLiving(EnemiesOf(mUnit.Camp), radiu, cellsTo);
}

Unit* UnitTargets::GetOpponent() const
{
    // From where the server says that they are: on the screen they come later.
    const auto cellsTo = [own = mUnit.mUser->pos.Flat()](const Handle<Unit>& enemy)
    { return enemy && !enemy->IsDown() ? MapManage::Distance(own, enemy->mUser->pos.Flat()) : -1; };
    const auto& enemies = EnemiesOf(mUnit.Camp);
    const auto nearest = Nearest(enemies, cellsTo);
    return nearest == enemies.end() ? nullptr : nearest->Get();
}

Unit* UnitTargets::GetCityNearestEnemy(float radiu)
{
    const auto wayTo = [own = mUnit.Pos()](Vector2 place) { return (place - own).Length(); };
    // A target within the radius is kept even if another is closer: with a radius of 8, one at 7
    // stays although somebody stands at 2.
    if (Unit* target = GetTarget(); target && wayTo(target->Pos()) <= radiu) return target;
    return NearestLiving(EnemiesOf(mUnit.Camp), radiu, wayTo);
}

std::vector<Unit*> UnitTargets::GetNearestEnemys(Vector2 pos, EAffect eaffect, float radiu)
{
    std::vector<Unit*> found = GetActorsByAffectType(eaffect);
    std::erase_if(found,
                  [&](const Unit* unit)
                  {
                      if (unit->ActorType == EActorType::PLAYER && !MayAttackPlayer(*mUnit.mUser, *unit->mUser))
                          return true;
                      // Measured from the given place, which need not be the unit's own.
                      return unit->IsDead() || static_cast<float>(MapManage::Distance(pos, unit->Pos())) > radiu;
                  });
    return found;
}

Vector2 UnitTargets::GetTargetShortestCellPosition(Vector2 own, Vector2 target, float dict)
{
    const std::vector<Vector2> ring =
        MapManage::GetBorderCellPoints(target, static_cast<int32_t>(std::nearbyint(dict)));
    return NearestFreePlace(ring, own).value_or(Vector2{-1000, 0});
}

bool UnitTargets::GetNearAttackTargetPos(const USkillTree& skill, Vector2 targetPos, int32_t dist,
                                         Vector2& needPiont) const
{
    const SkillData& data = skill.mSkillData;
    const bool isThrust = data.action == 0 && dist > 1 && data.cast_distance > 1;
    if (!data.is_meet_use || (data.ack_target != 2 && !isThrust)) return false;
    // Already in line with the target, so it can cast from where it stands.
    if (MapManage::IsOnCellLine(mUnit.Pos(), targetPos)) return false;

    std::vector<Vector2> cells;
    // Begins two cells away. A cast_distance of 3 collects the cells at 2 and 3.
    for (int32_t away = 2; static_cast<float>(away) <= data.cast_distance; ++away)
        MapManage::LineDirPointList(targetPos, away, cells);
    // If all those cells are blocked, the caller's value stays and the answer is still true, so
    // needPiont must hold something usable beforehand.
    needPiont = NearestFreePlace(cells, mUnit.Pos()).value_or(needPiont);
    return true;
}

float UnitTargets::GetTargetUnitDistance(const Unit& target) const
{
    if (target.ActorType == EActorType::BASECAMP)
        return (target.Pos() - mUnit.Pos()).Length(); // it covers several cells
    return static_cast<float>(MapManage::Distance(mUnit.Pos(), target.Pos()));
}

bool UnitTargets::IsFindTargetRang(const Unit& unit, float minDis, float& dis) const
{
    dis = static_cast<float>(MapManage::Distance(mUnit.Pos(), unit.Pos()));
    // The distance is handed out even when the answer is false. With a minDis of 1, cells 1 and 2
    // pass, while 0 and 3 do not.
    return dis != 0 && dis <= minDis + 1;
}

Vector2 UnitTargets::GetHitPoint() const { return mUnit.Pos(); }

float UnitTargets::AttackDistance(const Unit*) const
{
    float reach = 0;
    // The last ready skill in the list decides, not the one that reaches farthest: ready ones of 3
    // and then 1 give 1. With none ready the result is 1.
    for (const auto& skill : mUnit.mActorSkill->Skills)
        if (skill->GetCDTime() <= 0) reach = skill->CastDistance;
    return reach > 0 ? reach : 1;
}

float UnitTargets::LookTargetPos()
{
    const Unit* target = GetTarget();
    return target ? MapManage::GetTwoPointAngle(target->Pos(), mUnit.Pos()) : angle;
}

void UnitTargets::LookAtEnemy(float) { mUnit.SetAngle(LookTargetPos()); }
int32_t UnitTargets::LookAtEnemy() { return MapManage::GetOrientation(LookTargetPos()); }

int32_t UnitTargets::LookAtOtherEnemy() const
{
    const Unit* picked = ZTInput::FindUnit(ZTInput::Instance().clickSelectUnitId);
    return picked ? MapManage::GetUnitPointOri(mUnit.Pos(), picked->Pos()) : 0;
}
