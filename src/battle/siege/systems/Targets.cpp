/*
 * Decides whom the soldiers of a siege fight and when they let a foe go. QuadrantSystem files the
 * living by place, FindTargetJobSystem draws a foe from there and hands out HasTarget at the end
 * of the step, and GlobalSystem turns that target into fighting, chasing or standing idle.
 * FortressPositionSystem writes the positionType by which both the search and the chase tell who
 * stands outside. The search sees only what was filed last, so the quadrants have to be filled
 * before it.
 */
#include "battle/siege/BattleManager.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "city/entities/Moving.h"
#include "common/Values.h"

namespace Ecs
{
namespace
{
/// Whom a soldier may take for his target.
struct Sight
{
    // With these defaults nobody is taken, since no distance is as small as -1.
    float nearest = 0, farthest = -1;
    bool isOutsideOnly = false;
    // Left empty it equals no kind, so nobody is spared.
    std::optional<ObjectKindEnum> spared{};

    // Both ends of the range count. The difference in x alone already rules out many before a root
    // has to be taken.
    bool Takes(const Quadrants::QuadrantData& other, Vector2 from) const
    {
        if (isOutsideOnly && other.positionType != FortressPositionType::FortressOut) return false;
        if (other.objectKindEnum == spared || std::abs(other.position.x - from.x) > farthest) return false;
        const float distance = (other.position - from).Length();
        return distance >= nearest && distance <= farthest;
    }
};

// Outside, a Mauler or a mounted or shooting soldier sees only foes who are outside too. Inside,
// the Mauler keeps his chase range, while the others reach no farther than they can strike.
Sight SightOf(const QuadrantEntity& who)
{
    using enum ObjectKindEnum;
    const bool isOutside = who.positionType == FortressPositionType::FortressOut;
    const Sight chase{who.chaseMinDis, who.chaseDis}, attack{0, who.attactDis};
    switch (who.objectKindEnum)
    {
    case Mauler:
        return isOutside ? Sight{chase.nearest, chase.farthest, true, WallSoldier} : chase;
    case Archer:
    case Cavalry:
    case Chariot:
        return isOutside ? Sight{chase.nearest, chase.farthest, true, CityWall} : attack;
    case Catapult:
        return attack;
    case WallSoldier:
        return chase;
    default:
        return {};
    }
}

void ListCandidates(Vector2 at, const QuadrantEntity& who, std::vector<Entity>& candidates)
{
    const Quadrants& quadrants = SiegeSystems::Instance().quadrants;
    const Sight sight = SightOf(who);
    const int32_t key = Quadrants::GetPositionHashMapKey(at);
    candidates.clear();
    // His own quadrant and the eight around it: a step of 1 goes along one axis, a step of 1000
    // along the other. Foes beyond these nine aren't found, however far he sees. The order also
    // settles the order of the candidates, and with it who is drawn.
    for (const int32_t beside : {0, 1, -1, 1000, -1000, 1001, 999, -999, -1001})
        if (const auto* foes = quadrants.FoesOf(who.typeEnum, key + beside); foes && foes->Touches(at, sight.farthest))
            for (const Quadrants::QuadrantData& foe : foes->members)
                if (sight.Takes(foe, at)) candidates.push_back(foe.entity);
}

/// He has walked to where his foe was, and the foe is there no more.
bool IsLeftBehind(EntityManager& entities, Entity entity, Vector2 foe)
{
    // The path is kept with its goal in front, so the first entry is compared with the foe's cell.
    // An empty path counts as left behind.
    const auto& path = entities.Get<DynamicBuffer<PathPosition>>(entity);
    return entities.Get<PathFollow>(entity).pathIndex < 0 &&
           (path.empty() || path.front().position != PathfindingGridSetup::FindGrid()->CellOf(foe));
}

/// Says whether he has nothing to do now.
bool KeepTarget(EntityManager& entities, Entity entity, Vector2 at, QuadrantEntity& who, Entity target)
{
    using enum AIEnum;
    // True makes GlobalSystem put him to idle with the matching animation; false leaves his
    // animation as it is.
    const auto letGo = [&](bool isIdle)
    {
        entities.Remove<HasTarget>(entity);
        return isIdle;
    };
    if (!entities.Exists(target)) return letGo(true);
    // He keeps his state for now. If he has no new target at the next pass, GlobalSystem idles him
    // then.
    if (entities.Has<Dead>(target)) return letGo(false);

    const Vector2 there = entities.Get<Position>(target).Flat();
    const float distance = (there - at).Length();
    // With attactDis 1 and chaseDis 5 he fights at 0.8, chases at 3 and gives up at 6. A chase
    // asks for a new walk only when it begins or when he has been left behind, not in each frame.
    if (distance <= who.attactDis)
        who.aiEnum = AI_FIGHT;
    else if (distance > who.chaseDis)
        return letGo(true);
    else if (entities.Get<QuadrantEntity>(target).positionType != FortressPositionType::FortressOut)
    {
        who.aiEnum = AI_IDLE;
        return letGo(false);
    }
    else if (std::exchange(who.aiEnum, AI_CHASE) != AI_CHASE || IsLeftBehind(entities, entity, there))
        FSMManager::UintToWalk(entity, there);
    return false;
}
} // namespace

void QuadrantSystem(const Step& step)
{
    if (!IsSiegeOn()) return;
    Quadrants& quadrants = SiegeSystems::Instance().quadrants;
    quadrants.Clear();
    step.entities.Each<Position, QuadrantEntity>(Without<Dead>(),
                                                 [&](Entity entity, const Position& at, const QuadrantEntity& who)
                                                 { quadrants.Add(entity, at.Flat(), who); });
}

void FindTargetJobSystem(const Step& step)
{
    // The generator starts afresh from this seed for each soldier, so the draw depends on nothing
    // but the number of candidates.
    constexpr uint32_t pick = 1'883'388'652; // a little before the middle of them
    if (!IsSiegeOn()) return;
    std::vector<Entity> candidates;
    step.entities.Each<Position, QuadrantEntity>(
        With<InitiativeActtcter>() | Without<HasTarget, ForcedMove, Dead>(),
        [&](Entity entity, const Position& at, const QuadrantEntity& who)
        {
            ListCandidates(at.Flat(), who, candidates);
            if (!candidates.empty())
                step.atEnd.Add(entity, HasTarget{candidates[Xorshift{pick}.Below(candidates.size())]});
        });
}

void FortressPositionSystem(const Step& step)
{
    const BattleManager& battle = BattleManager::Instance();
    // Once the wall has fallen, positionType stays as it was last written.
    if (battle.cityWallHealth < 1) return;
    step.entities.Each<Position, QuadrantEntity>(
        With<Defenders, InitiativeActtcter>() | Without<CWallSoldier>(),
        [&](Entity, const Position& at, QuadrantEntity& who)
        {
            const bool isInside = ZCommonFunction::IsPointInPolygon(at.Flat(), battle.fortressPositionRanges);
            who.positionType = isInside ? FortressPositionType::FortressIn : FortressPositionType::FortressOut;
        });
}

void GlobalSystem(const Step& step)
{
    if (!IsSiegeOn()) return;
    // A target that was found in the frame of an order must not take him off his way.
    step.entities.Each<Position, QuadrantEntity, CPlayAnimation>(
        With<MoveSpeed>() | Without<Dead, ForcedMove>(),
        [&](Entity entity, const Position& at, QuadrantEntity& who, CPlayAnimation& play)
        {
            // KeepTarget may remove the component to which this points, so it gets the target by
            // value.
            const HasTarget* has = step.entities.Find<HasTarget>(entity);
            const bool stops = has ? KeepTarget(step.entities, entity, at.Flat(), who, has->targetEntity)
                                   : who.aiEnum != AIEnum::AI_IDLE && who.aiEnum != AIEnum::AI_RUN;
            if (!stops) return;
            who.aiEnum = AIEnum::AI_IDLE;
            play.PlayAnim(AnimatoinStatueEnum::IDLE, play.animatoinDirEnum);
        });
}

void UnitMoveToTargetSystem(const Step& step)
{
    if (!IsSiegeOn()) return;
    step.entities.Each<HasTarget, Position>(
        [&](Entity entity, HasTarget has, Position& position)
        {
            if (const Position* target = step.entities.Find<Position>(has.targetEntity))
            {
                position += Towards(position, *target) * step.dt;
                // Squared, so he has arrived within about 0.22: at 0.2 it is 0.04, at 0.25 it is
                // 0.0625 and he goes on.
                if (std::pow((*target - position).Length(), 2) >= 0.05f) return;
                step.atEnd.DestroyEntity(has.targetEntity);
            }
            step.atEnd.Remove<HasTarget>(entity);
        });
}
} // namespace Ecs
