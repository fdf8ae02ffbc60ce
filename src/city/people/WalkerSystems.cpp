/*
 * Moves walkers and gatherers along their paths and decides what each does on arrival. Walking and
 * working both end by putting the tag WorkerStatue on the entity through step.atEnd; the end
 * systems then take the tag off and choose the next leg by moveEnum. Ordinary walkers bear
 * WorkerMoveType and gatherers SummonWorkerMoveType, and both share WalkOn, WorkOn and EachDue.
 * Boats have no errand and copy the position of their walker.
 */
#include "city/people/WalkerSystems.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/entities/Moving.h"
#include "city/entities/SoldierEntity.h"
#include "city/kinds/SceneResources.h"
#include "city/people/Gatherers.h"
#include "framework/Debuge.h"
#include "framework/timers/Timer_Logic.h"

namespace Ecs
{
namespace
{
template <class Errand>
void WalkOn(const Step& step, AnimatoinStatueEnum (*gait)(const Errand&))
{
    // The path is walked from its highest index down to 0, and a pathIndex below 0 means standing
    // still.
    step.entities.Each<DynamicBuffer<PathPoint>, Position, PathFollow, MoveSpeed, CPlayAnimation, Errand>(
        [&](Entity entity, const auto& path, Position& position, PathFollow& follow, MoveSpeed pace,
            CPlayAnimation& play, Errand& errand)
        {
            if (follow.pathIndex < 0) return;
            const Vector3 target = path.at(follow.pathIndex).position, direction = Towards(position, target);
            play.PlayAnim(gait(errand), direction);
            position += direction * StrideTo(position, target, pace.speed * step.dt);
            // The index drops only when a point is reached. From index 1 the first arrival leaves
            // 0 and he walks on; the second leaves -1, and only then do the lines below run, once
            // for each path.
            if (!HasReached(position, target, follow.pathIndex) || --follow.pathIndex >= 0) return;
            play.PlayAnim(AnimatoinStatueEnum::IDLE, direction);
            // The end systems have no path to read a direction from, so the last one is kept for
            // the pose he stands or works in.
            errand.direction = direction;
            step.atEnd.Add<WorkerStatue>(entity);
        });
}

/// Says whether the work is over.
bool WorkOn(const Step& step, Entity entity, WorkingTimerStatue& timer)
{
    timer.currTime += step.dt;
    if (timer.currTime < timer.totalTime) return false;
    step.atEnd.Add<WorkerStatue>(entity);
    step.atEnd.Remove<WorkingTimerStatue>(entity);
    return true;
}

/// He looks out over the wall for a moment and goes back.
void KeepWatch(Entity entity, CPlayAnimation& play, Vector2 at, Vector3 direction)
{
    using enum AnimatoinDirEnum;
    // The entry is the number of the walking direction less one, so GetAnimDir must give 1 to 8
    // here; 1 takes the first, Up.
    constexpr AnimatoinDirEnum outward[] = {Up, UpRight, UpRight, UpLeft, Down, DownLeft, Down, Down};
    play.PlayAnim(AnimatoinStatueEnum::WORK1, outward[static_cast<int32_t>(ECSAnimation::GetAnimDir(direction)) - 1]);
    Timer_Logic::SetTimer(Timer_Logic::Once([=] { AddEntityManager::OnGateWallPathReturn(entity, at); }), 3);
}

void EndWalk(const Step& step, Entity entity, CPlayAnimation& play, Vector2 at, const WorkerMoveType walk)
{
    using enum WorkerMoveType::MoveType;
    constexpr float fieldSeconds = 40, fishingSeconds = 30, nearHome = 0.2f;
    switch (walk.moveEnum)
    {
    case Once:
        return AddEntityManager::EntityDead(entity);
    // Once is handed on for the way back, so the next arrival ends in EntityDead. A Stop1 walker
    // thus works for 40, is set to Return by WorkingTimerSystem, goes home and is gone.
    case Return:
        if (SoldierEntity* object = AddEntityManager::GetSoldierEntity(entity)) object->SetCargoNumble(0, 0);
        return AddEntityManager::WorkerBeginReturn(entity, walk.index, at, walk.start, walk.nodetype, Once);
    case Loop:
        // A Loop walker swings between two ends: within 0.2 of start he gets a new way out,
        // anywhere else he turns back, and Loop is handed on both times. Index 0 ends it.
        if (walk.index == 0) return AddEntityManager::EntityDead(entity);
        if ((at - walk.start).Length() < nearHome)
            return AddEntityManager::GetWayPath(entity, walk.start, walk.index, Loop);
        return AddEntityManager::WorkerBeginReturn(entity, walk.index, at, walk.start, walk.nodetype, Loop);
    case Stop:
        return play.PlayAnim(AnimatoinStatueEnum::IDLE, walk.direction);
    case Stop1:
    case Fisher:
        step.entities.Add(entity, WorkingTimerStatue{walk.moveEnum == Stop1 ? fieldSeconds : fishingSeconds});
        return play.PlayAnim(AnimatoinStatueEnum::WORK1, walk.direction);
    case Wall:
        return KeepWatch(entity, play, at, walk.direction);
    }
}

void EndTrip(const Step& step, Entity entity, CPlayAnimation& play, Vector2 at, SummonWorkerMoveType& trip)
{
    using enum SummonWorkerMoveType::MoveType;
    using enum AnimatoinStatueEnum;
    if (trip.moveEnum == Return) Debuge::Log("进来了了");
    if (trip.moveEnum == Work1)
    {
        step.entities.Add(entity,
                          WorkingTimerStatue{static_cast<float>(SceneResources::GetTime(trip.id, trip.buildId))});
        trip.moveEnum = Work2;
        return play.PlayAnim(WORK1, trip.direction);
    }
    if (trip.moveEnum != Work2 && trip.moveEnum != Finish) return;

    // The state goes back to Work1 whatever it was, so a gatherer arriving under Finish goes out
    // to work again, while one who has worked is set to Finish below.
    const bool hasWorked = std::exchange(trip.moveEnum, Work1) == Work2;
    trip.anStEnum = WALK;
    trip.haveNum = 0;
    if (SceneResources::GetNumble(trip.id) < 1) return Gatherers::RetureSummonWorker(trip.buildId, at, entity);
    if (hasWorked)
    {
        constexpr int32_t game = 10003; // is no load to be seen
        trip.moveEnum = Finish;
        trip.anStEnum = trip.itemId == game ? WALK : WORK2;
        play.PlayAnim(trip.anStEnum, trip.direction);
    }
    // The two ends change places: at (9, 4) with end (3, 1) he sets out for (3, 1), and end
    // becomes (9, 4) for the leg after.
    Gatherers::SummonWorkerBeginReturn(entity, at, std::exchange(trip.end, at), trip.nodetype);
    if (hasWorked) trip.haveNum = SceneResources::MinusNumble(trip.id, trip.buildId);
}

template <class Errand>
void EachDue(const Step& step, const auto& end)
{
    step.entities.Each<CPlayAnimation, Position, Errand>(
        With<WorkerStatue>() | Without<Dead>(),
        [&](Entity entity, CPlayAnimation& play, const Position& position, Errand& errand)
        {
            step.entities.Remove<WorkerStatue>(entity);
            end(step, entity, play, position.Flat(), errand);
        });
}
} // namespace

void WorkerSystem(const Step& step)
{
    WalkOn<WorkerMoveType>(step, [](const auto&) { return AnimatoinStatueEnum::WALK; });
}

void WorkingTimerSystem(const Step& step)
{
    step.entities.Each<WorkingTimerStatue, WorkerMoveType>(
        [&](Entity entity, WorkingTimerStatue& timer, WorkerMoveType& walk)
        {
            // WorkerMoveEndSystem must find Return; with Stop1 or Fisher still there it would
            // start the work over.
            if (WorkOn(step, entity, timer)) walk.moveEnum = WorkerMoveType::MoveType::Return;
        });
}

void WorkerMoveEndSystem(const Step& step) { EachDue<WorkerMoveType>(step, EndWalk); }

void SummonWorkerSystem(const Step& step)
{
    WalkOn<SummonWorkerMoveType>(step, [](const auto& trip) { return trip.anStEnum; });
}

void SummonWorkingTimerSystem(const Step& step)
{
    // moveEnum is left alone here, since EndTrip set it to Work2 when the work began.
    step.entities.Each<WorkingTimerStatue>(With<SummonWorkerMoveType>(), [&](Entity entity, WorkingTimerStatue& timer)
                                           { WorkOn(step, entity, timer); });
}

void SummonWorkerMoveEndSystem(const Step& step) { EachDue<SummonWorkerMoveType>(step, EndTrip); }

void BoatmanSystem(const Step& step)
{
    step.entities.Each<Boatman, Position, CPlayAnimation>(
        [&](Entity entity, Boatman& boat, Position& position, CPlayAnimation& play)
        {
            const Position* walker = step.entities.Find<Position>(boat.workerEntity);
            if (!walker) return AddEntityManager::DestroyEntity(entity);
            boat.position = *walker;
            // The direction is taken before the boat is moved; afterwards both positions are equal
            // and there would be none.
            play.PlayAnim(AnimatoinStatueEnum::WALK, Towards(position, *walker));
            position = *walker;
        });
}
} // namespace Ecs
