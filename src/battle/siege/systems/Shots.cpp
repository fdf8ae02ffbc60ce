/*
 * Carries a shot from its release to the harm it does. A release waits out its skill's delay, then
 * a copy of the effect's entity flies to a fixed place, not after the man. On landing it is marked
 * with Harm, then gets the list of those it hit, then hurts them and is destroyed. The marks are
 * added through `step.atEnd`, and the harm systems run before the flight, so landing, finding and
 * hurting fall in successive frames.
 */
#include "assets/PoolManager.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/systems/Damage.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "city/entities/AddEntityManager.h"
#include "city/entities/SoldierEntity.h"
#include "common/Sprites.h"

#include <numbers>

namespace Ecs
{
namespace
{
// Lifts a position to the height of the body. It is added where a shot starts and again to each
// foe when the distance is measured.
constexpr Vector2 kToBody{0, AddEntityManager::SoldierPositionOffect};

/// Every other shot at a man behind the battlements goes astray.
Vector3 AimOf(const SkillRelease& release)
{
    Xorshift& dice = BattleManager::Instance().dice.release;
    // The die is cast only for targets on the wall. A stray shot lands up to 1.5 off on each axis;
    // a Frac of 0.25 gives -0.75.
    if (release.targetKindEnum != ObjectKindEnum::WallSoldier || dice.Below(2) == 0) return release.targetPosition;
    return release.targetPosition + Vector3{-1.5f + 3 * dice.Frac(), -1.5f + 3 * dice.Frac()};
}

// The stone is an object of the scene that follows the shot. Without a pool or a follower the shot
// still flies and hurts, only unseen.
void ShowStone(Entity shot)
{
    PoolManager* pool = PoolManager::FindInstance();
    if (SceneObject* stone = pool ? pool->GetPool("Scene/Model/Effect/Stone") : nullptr)
        if (auto* follower = stone->Get<UpdateEntityPosition>()) follower->SetEntity(shot);
}

void Shoot(EntityManager& entities, Entity shooter, const SkillData& skill, const SkillRelease& release)
{
    constexpr int32_t stone = 3;
    const Entity original = AddEntityManager::GetEffectEntity(skill.effect);
    // Without the effect's entity there is no shot, and the release is used up all the same.
    if (!entities.Exists(original)) return;
    const Vector3 from = entities.Get<Position>(shooter), aim = AimOf(release), way = aim - from;
    const QuadrantEntity& who = entities.Get<QuadrantEntity>(shooter);

    const Entity shot = entities.Instantiate(original);
    if (skill.effect == stone) ShowStone(shot);
    entities.Add(shot, Position{from + kToBody});
    entities.Add(shot, Rotation{std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
    // The values are copied into the shot, so it strikes with the strength its shooter had at that
    // moment, even if he has died since. The shooter himself is kept for the life he may steal.
    const CombatValues& values = entities.Get<Unit>(shooter);
    entities.Add(shot, Kunai{values,
                             shooter,
                             who.typeEnum,
                             who.objectKindEnum,
                             who.soldierTypeEnum,
                             aim,
                             skill.effectSpeed,
                             skill.attact,
                             skill.attWall,
                             skill.attCount,
                             skill.attRange,
                             {}});
}

/// Only in the square in which it has come down, and one piece of the wall at the most.
DynamicBuffer<HarmCalculate> HitsOf(const Kunai& shot, Vector2 at)
{
    using enum ObjectKindEnum;
    DynamicBuffer<HarmCalculate> hits;
    // Foes across the border of a square are missed, however near. A shot that lands at x 14.9
    // looks in the first square, and a man at 15.1 stands in the next.
    const auto* foes = SiegeSystems::Instance().quadrants.FoesOf(shot.typeEnum, Quadrants::GetPositionHashMapKey(at));
    if (!foes) return hits;
    // Only these two kinds harm the wall. The distance is tested first, so a piece out of range
    // doesn't use up the one that may be hit.
    bool hurtsWall = shot.kindEnum == Mauler || shot.kindEnum == Catapult;
    for (const Quadrants::QuadrantData& foe : foes->members)
    {
        if ((foe.position + kToBody - shot.position).Length() > shot.attRange) continue;
        if (foe.objectKindEnum == CityWall && !std::exchange(hurtsWall, false)) continue;
        hits.push_back({foe.entity});
        // Counted after adding, so one is hit even with an `attCount` of 0.
        if (std::ssize(hits) >= shot.attCount) break;
    }
    return hits;
}
} // namespace

void SkillReleaseSystem(const Step& step)
{
    step.entities.Each<DynamicBuffer<SkillRelease>, DynamicBuffer<SkillData>>(
        Without<ForcedMove, Dead>(),
        [&](Entity entity, DynamicBuffer<SkillRelease>& releases, const auto& skills)
        {
            // With a delay of 0.5 and steps of 0.25 the shot leaves in the second frame. Those
            // under ForcedMove aren't visited, so their releases wait.
            const auto isDue = [&](const SkillRelease& release)
            { return skills[release.bufferIndex].delayTime <= release.currUseTime; };
            for (SkillRelease& release : releases)
            {
                release.currUseTime += step.dt;
                // A release that falls due while its owner has no target is dropped without a
                // shot.
                if (isDue(release) && step.entities.Has<HasTarget>(entity))
                    Shoot(step.entities, entity, skills[release.bufferIndex], release);
            }
            // Nothing changes the times after the loop, so this removes exactly those that were
            // due in it, and none is shot twice.
            std::erase_if(releases, isDue);
        });
}

void KunaiMoveSystem(const Step& step)
{
    constexpr float nearEnough = 0.1f, aboveAll = -10;
    step.entities.Each<Kunai, Position>(
        Without<Harm>(),
        [&](Entity entity, Kunai& shot, Position& position)
        {
            const Vector2 from = position.Flat(), aim = shot.targetPosition.Flat();
            const Vector2 stride = (aim - from).Normalized() * shot.speed * step.dt;
            const float distance = (aim - from).Length();
            // Keeps a fast shot from flying past: with 0.5 to go and a stride of 1 it is put on
            // the aim itself.
            const bool reachesAim = stride.Length() >= distance;
            position = {
                Vector3(reachesAim ? aim : from + stride, ZCommonFunction::GetPositionLayerSize(stride, aboveAll, 0))};
            if (distance >= nearEnough && !reachesAim) return;
            // The point from which HitsOf measures its range.
            shot.position = distance < nearEnough ? from : aim;
            step.atEnd.Add<Harm>(entity);
        });
}

// An empty list is added too. HarmCalculateSystem finds its shots by that list, so one that hit
// nobody is still cleared away.
void HarmSystem(const Step& step)
{
    step.entities.Each<Kunai, Position>(With<Harm>() | Without<DynamicBuffer<HarmCalculate>>(),
                                        [&](Entity entity, const Kunai& shot, const Position& at)
                                        { step.atEnd.Add(entity, HitsOf(shot, at.Flat())); });
}

void HarmCalculateSystem(const Step& step)
{
    if (!SiegeRecord::IsRunning()) return;
    step.entities.Each<DynamicBuffer<HarmCalculate>, Kunai>(
        [&](Entity entity, const auto& hits, const Kunai& shot)
        {
            // A target may have fallen or vanished since the list was made; Deal passes over
            // those.
            for (const HarmCalculate& hit : hits)
                Damage::Deal(step.entities, BattleManager::Instance().dice.harm,
                             {shot, shot.attact, shot.attWall, shot.unitEntity, -1}, hit.targetEntity);
            // Comes last, because `hits` and `shot` belong to this entity.
            step.entities.DestroyEntity(entity);
        });
}
} // namespace Ecs
