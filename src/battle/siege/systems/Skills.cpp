/*
 * Chooses skills, times them and lands the blows. FightSystem looks for fighters within reach of
 * their target and UseSkill starts the cooldowns, then queues either a blow or a shot.
 * CloseCombatSystem counts the blows down and lands them; shots wait in their own queue for
 * SkillReleaseSystem. Queued entries name their skill by index, so a soldier's skills must keep
 * their order while one is waiting.
 */
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/systems/Damage.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "city/entities/ECSAnimation.h"
#include "framework/PlayerManager.h"

namespace Ecs
{
namespace
{
// An attacking catapult. It throws at the gate or the flag, whatever its target is.
bool Bombards(const QuadrantEntity& who)
{
    return who.objectKindEnum == ObjectKindEnum::Catapult && who.battleType == BattleType::Offensive;
}

/// The ready one with the shortest reach that will do; -1 for none.
int32_t ChooseSkill(const DynamicBuffer<SkillData>& skills, const QuadrantEntity& who, float distance,
                    ObjectKindEnum target)
{
    using enum AnimatoinStatueEnum;
    // Binds only the Mauler, who has one animation for the wall and another for everything else.
    const AnimatoinStatueEnum ofInfantry = target == ObjectKindEnum::CityWall ? SKILL2 : SKILL1;
    int32_t choice = -1;
    float best = std::numeric_limits<float>::max();
    for (auto index = static_cast<int32_t>(skills.size()) - 1; index >= 0; --index)
    {
        const SkillData& skill = skills[index];
        if (skill.coolingTime > 0) continue;
        const bool reaches = distance >= skill.disMin && distance <= skill.disMax;
        const bool suits =
            who.objectKindEnum != ObjectKindEnum::Mauler || AnimatoinStatueEnum{skill.skillAnim} == ofInfantry;
        // An attacking catapult may throw although its target is out of the skill's range, because
        // it doesn't aim at that target.
        if (!reaches && Bombards(who)) choice = index;
        // With reaches of 3 and 8 both ready, a target at 2 gets the first and one at 5 the
        // second. Of two equal reaches the one later in the list wins, as the loop runs backwards.
        if (!reaches || !suits || skill.disMax >= best) continue;
        choice = index;
        best = skill.disMax;
    }
    return choice;
}

Vector3 Scattered(const Vector3& at, float from, float to)
{
    Xorshift& dice = BattleManager::Instance().dice.places;
    // Drawn on its own so that x comes before y; the same dice then give the same place.
    const float right = dice.Between(from, to);
    return at + Vector3{right, dice.Between(from, to)};
}

/// Catapults throw at places rather than at men.
Vector3 AimOf(const QuadrantEntity& who, const Vector3& target)
{
    BattleManager& battle = BattleManager::Instance();
    if (who.objectKindEnum != ObjectKindEnum::Catapult) return target;
    if (!Bombards(who))
    {
        const Vector3 nearTarget = Scattered(target.Flat(), -2, 2);
        // One throw in four goes to a place of the attackers' catapults, if there is one. The
        // scattered place is drawn beforehand either way, so both cases use up those dice.
        return battle.dice.places.Below(4) != 0 ? nearTarget : battle.GetCatapultMovePositions().value_or(nearTarget);
    }
    // Scattered unevenly around the gate: with the gate at (10, 20) the stone comes down between 9
    // and 15, and between 19 and 25.
    if (battle.cityWallHealth > 0) return Scattered(battle.cityWallGatePosition, -1, 5);
    return battle.StrongholdFlagHealth > 0 ? Scattered(battle.StrongholdFlagPosition, -1, 1) : target;
}

void UseSkill(EntityManager& entities, Entity entity, int32_t index, Entity target)
{
    constexpr float pause = 5; // seconds between any two skills
    QuadrantEntity& who = entities.Get<QuadrantEntity>(entity);
    SkillData& skill = entities.Get<DynamicBuffer<SkillData>>(entity)[index];
    // Ends his walk, so that he stands while he strikes.
    entities.Get<PathFollow>(entity).pathIndex = -1;
    skill.coolingTime = skill.cd;
    // Holds back all his skills, so one with a `cd` of 3 still waits 5 seconds.
    who.commonSkillCD = pause;

    const Vector3 there = entities.Get<Position>(target);
    const Vector3 faced = Bombards(who) ? BattleManager::Instance().cityWallGatePosition : there;
    CPlayAnimation& play = entities.Get<CPlayAnimation>(entity);
    PlayerManager::Send("BattleSoundEvent", {play.animationEnum, skill.skillAnim});
    play.PlayAnimForced(AnimatoinStatueEnum{skill.skillAnim},
                        ECSAnimation::GetAnimDir(faced - entities.Get<Position>(entity)));

    // A skill without an effect is a blow and stays bound to its target. A shot has its aim fixed
    // here, so the target can walk away from it.
    if (skill.effect == 0) return entities.Get<DynamicBuffer<CloseCombat>>(entity).push_back({target, index});
    entities.Get<DynamicBuffer<SkillRelease>>(entity).push_back(
        {target, index, 0, AimOf(who, there), entities.Get<QuadrantEntity>(target).objectKindEnum});
}

void LandBlow(EntityManager& entities, Entity attacker, const SkillData& skill, Entity target)
{
    // Damage::Deal does nothing to a wall whose health is below 1, so such a wall has to be
    // brought down here. The exchange on `isWallEnd` lets that happen once.
    BattleManager& battle = BattleManager::Instance();
    // A wall that began without health falls at the first blow.
    if (entities.Has<CCityWall>(target) && battle.cityWallHealth < 1 &&
        !std::exchange(SiegeRecord::Info().isWallEnd, true))
        BattleManager::WallFalls();
    Damage::Deal(entities, battle.dice.closeCombat,
                 {entities.Get<Unit>(attacker), skill.attact, skill.attWall, attacker, -3}, target);
}
} // namespace

void FightSystem(const Step& step)
{
    if (!IsSiegeOn()) return;
    // A skill would end the walk of one who follows an order, and he would wait to arrive for good.
    step.entities.Each<DynamicBuffer<SkillData>, QuadrantEntity, HasTarget, Position>(
        With<CPlayAnimation, PathFollow>() | Without<Dead, ForcedMove>(),
        [&](Entity entity, const auto& skills, const QuadrantEntity& who, HasTarget has, const Position& at)
        {
            if (who.aiEnum != AIEnum::AI_FIGHT || who.commonSkillCD > 0) return;
            const Position* there = step.entities.Find<Position>(has.targetEntity);
            // The 0 only fills in for a target that has vanished, which the next line turns away.
            // `attactDis` is the outer limit; ChooseSkill then checks each skill's own range.
            const float distance = there ? (there->Flat() - at.Flat()).Length() : 0;
            if (!there || distance > who.attactDis) return;
            const ObjectKindEnum kind = step.entities.Get<QuadrantEntity>(has.targetEntity).objectKindEnum;
            if (const int32_t skill = ChooseSkill(skills, who, distance, kind); skill >= 0)
                UseSkill(step.entities, entity, skill, has.targetEntity);
        });
}

// Runs after FightSystem in the same frame, so a blow without delay lands at once. Without a
// target, or under orders, the blows aren't counted on but wait.
void CloseCombatSystem(const Step& step)
{
    step.entities.Each<DynamicBuffer<CloseCombat>, DynamicBuffer<SkillData>, Unit>(
        With<HasTarget>() | Without<ForcedMove, Dead>(),
        [&](Entity entity, DynamicBuffer<CloseCombat>& blows, const auto& skills, const Unit& unit)
        {
            if (unit.HP <= 0) return;
            const auto isDue = [&](const CloseCombat& blow)
            { return skills[blow.bufferIndex].delayTime <= blow.currUseTime; };
            for (CloseCombat& blow : blows)
            {
                blow.currUseTime += step.dt;
                // The distance isn't measured again: a blow once begun lands even if its target
                // has stepped back.
                if (isDue(blow)) LandBlow(step.entities, entity, skills[blow.bufferIndex], blow.target);
            }
            std::erase_if(blows, isDue);
        });
}

void SkillSystem(const Step& step)
{
    step.entities.Each<DynamicBuffer<SkillData>, QuadrantEntity>(
        Without<Dead>(),
        [&](Entity, DynamicBuffer<SkillData>& skills, QuadrantEntity& who)
        {
            // May end a little below 0, which is why readiness is tested as not above 0. Those who
            // march under orders are counted down too.
            if (who.commonSkillCD > 0) who.commonSkillCD -= step.dt;
            for (SkillData& skill : skills)
                if (skill.coolingTime > 0) skill.coolingTime -= step.dt;
        });
}
} // namespace Ecs
