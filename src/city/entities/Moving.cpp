/*
 * Moves entities, either cell by cell along a path or straight to a point, and picks the walking
 * or idle clip to match. Both path systems share FollowCells and differ by the ForcedMove tag, so
 * an entity is moved by one of them in a frame, not both.
 */
#include "city/entities/Moving.h"

#include "city/entities/ECSAnimation.h"
#include "city/entities/SiegeComponents.h"
#include "city/entities/Systems.h"

namespace Ecs
{
namespace
{
void FollowCells(const Step& step, bool isForced)
{
    using enum AnimatoinStatueEnum;
    step.entities.Each<DynamicBuffer<PathPosition>, Position, PathFollow, MoveSpeed, CPlayAnimation>(
        Without<Dead>() | (isForced ? With<ForcedMove>() : Without<ForcedMove>()),
        [&](Entity entity, const auto& path, Position& position, PathFollow& follow, MoveSpeed pace,
            CPlayAnimation& play)
        {
            // Paths are walked from the back: the index falls to 0, the last cell, and then to -1,
            // which means arrived. An empty path also ends here.
            if (follow.pathIndex < 0 || follow.pathIndex >= std::ssize(path)) return;
            const Vector2Int cell = path[follow.pathIndex].position;
            // Cells are 0.2 wide and the target is a cell's centre: cell (100, 50) lies at (0.1,
            // 0.1).
            const Vector3 target{cell.x * 0.2f - 19.9f, cell.y * 0.2f - 9.9f}, direction = Towards(position, target);
            const bool stays = cell == Vector2Int(), isLast = follow.pathIndex == 0;
            if (!stays) position += direction * StrideTo(position, target, pace.speed * step.dt);
            // A cell of (0, 0) never moves anyone. It is passed at once on a forced march or as
            // the last cell; otherwise the entity waits on it.
            if (!HasReached(position, target, follow.pathIndex) && !(stays && (isLast || isForced))) return;
            --follow.pathIndex;
            if (!isLast) return play.PlayAnim(WALK, direction);
            if (!isForced) return play.PlayAnim(IDLE, direction);
            play.PlayAnim(IDLE, direction, {true, play.animationEnum, IDLE, ECSAnimation::GetAnimDir(direction)});
            // The tag lasts until the playback, so PathMoveSystem, which comes next, still leaves
            // this entity alone.
            step.atEnd.Remove<ForcedMove>(entity);
        });
}
} // namespace

void PathMoveSystem(const Step& step) { FollowCells(step, false); }
void PathForcedMoveSystem(const Step& step) { FollowCells(step, true); }

void UnitMoveSystem(const Step& step)
{
    step.entities.Each<MoveTo, Position, CPlayAnimation>(
        [&](Entity, MoveTo& order, Position& position, CPlayAnimation& play)
        {
            if (!order.move) return;
            order.move = (order.position - position).Length() > 0.1f;
            if (!order.move) return play.PlayAnim(order.statueEnum, order.lastMoveDir);
            order.lastMoveDir = Towards(position, order.position);
            position += order.lastMoveDir * order.moveSpeed * step.dt;
            play.PlayAnim(AnimatoinStatueEnum::WALK, order.lastMoveDir);
        });
}

void PathMoveCompleteSystem(const Step& step)
{
    step.entities.Each<CPlayAnimation>(With<ForcedMove>(),
                                       [&](Entity entity, CPlayAnimation& play)
                                       {
                                           if (!play.onComplete.hasOnComplete) return;
                                           step.entities.Remove<ForcedMove>(entity);
                                           play.onComplete = {false, play.animationEnum, AnimatoinStatueEnum::IDLE,
                                                              AnimatoinDirEnum::Up};
                                       });
}
} // namespace Ecs
