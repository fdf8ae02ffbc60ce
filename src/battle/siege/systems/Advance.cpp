/*
 * Sends those on their way who have nothing to do. Each system picks a goal, hands it to
 * FSMManager and sets AI_RUN, which keeps the same walk from being ordered again in the next
 * frame. Where attackers go follows from the wall's health in BattleManager: first the wall, then
 * the flag.
 */
#include "battle/siege/BattleManager.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/systems/SiegeSystems.h"

namespace Ecs
{
namespace
{
/// Those who have nothing to do, and of whom the player wants nothing.
EntityFilter Unemployed() { return With<Unit>() | Without<HasTarget, CCatapult, UnitSelected, ForcedMove, Dead>(); }

// Without a flag the answer is `from`, so he is sent to where he already stands.
Vector2 NearestFlag(EntityManager& entities, Vector2 from)
{
    std::optional<Vector2> nearest;
    entities.Each<Position>(With<CStrongholdFlag>(),
                            [&](Entity, const Position& flag)
                            {
                                if (!nearest || (flag.Flat() - from).Length() < (*nearest - from).Length())
                                    nearest = flag.Flat();
                            });
    return nearest.value_or(from);
}

// Each call draws its own piece of the wall, which spreads the attackers along it. There is no
// goal when the wall stands but has no place outside, or when both wall and flag have fallen.
std::optional<Vector2> GoalOfAttack(EntityManager& entities, Vector2 from)
{
    BattleManager& battle = BattleManager::Instance();
    const std::vector<Vector2>& wall = battle.cityWallOutPosList;
    if (battle.cityWallHealth > 0 && !wall.empty()) return wall[battle.dice.offensive.Below(wall.size())];
    if (battle.cityWallHealth < 1 && battle.StrongholdFlagHealth > 0) return NearestFlag(entities, from);
    return std::nullopt;
}

/// The nearest free one, or else the first.
Vector2 ReserveEmplacement(Vector2 from)
{
    // Needs at least one place, because the fallback is index 0. CatapultMoveSystem sees to that
    // before it calls.
    BattleManager& battle = BattleManager::Instance();
    const size_t choice = battle.NearestCatapultPlace(from, false).value_or(0);
    battle.catapultMoveUsePositions[choice] = true;
    return battle.catapultMovePositions[choice];
}
} // namespace

void CatapultMoveSystem(const Step& step)
{
    const Grid<GridNode>* grid = PathfindingGridSetup::FindGrid();
    if (!grid || BattleManager::Instance().catapultMovePositions.empty()) return;
    step.entities.Each<QuadrantEntity, Position>(
        With<Offensive, CCatapult>() | Without<CatapultMoveing, Dead>(),
        [&](Entity entity, QuadrantEntity& who, const Position& at)
        {
            // The exchange sets AI_RUN and tells whether it was set before, so a place is reserved
            // once per catapult. CatapultMoveing then keeps it out of this query, even if its
            // aiEnum changes later.
            if (std::exchange(who.aiEnum, AIEnum::AI_RUN) == AIEnum::AI_RUN) return;
            FSMManager::UintToForcedWalk(entity, grid->CellOf(at.Flat()), grid->CellOf(ReserveEmplacement(at.Flat())));
            step.entities.Add<CatapultMoveing>(entity);
        });
}

void OffensiveSystem(const Step& step)
{
    const bool isWallDown = BattleManager::Instance().cityWallHealth < 1;
    step.entities.Each<QuadrantEntity, CPlayAnimation, Position>(
        With<Offensive>() | Unemployed(),
        [&](Entity entity, QuadrantEntity& who, const CPlayAnimation& play, const Position& at)
        {
            if (who.aiEnum == AIEnum::AI_RUN)
            {
                // Those who arrived at the wall still count as running. Once it is down, the ones
                // standing idle are released here and get the flag as their goal in the next
                // frame.
                if (isWallDown && play.animatoinStatueEnum == AnimatoinStatueEnum::IDLE) who.aiEnum = AIEnum::AI_IDLE;
                return;
            }
            const std::optional<Vector2> goal = GoalOfAttack(step.entities, at.Flat());
            // If no walk comes about, aiEnum stays as it is and the next frame tries again.
            if (goal && FSMManager::UintToWalk(entity, *goal)) who.aiEnum = AIEnum::AI_RUN;
        });
}

void DefendersSystem(const Step& step)
{
    // Men on the wall are left out and keep their posts; catapults are left out by Unemployed.
    const Vector2 goal = BattleManager::Instance().mDefendMovePoint.Flat();
    step.entities.Each<QuadrantEntity>(With<Defenders, Position>() | Without<CWallSoldier>() | Unemployed(),
                                       [&](Entity entity, QuadrantEntity& who)
                                       {
                                           if (who.aiEnum != AIEnum::AI_RUN && FSMManager::UintToWalk(entity, goal))
                                               who.aiEnum = AIEnum::AI_RUN;
                                       });
}
} // namespace Ecs
