/*
 * Moves a role through a queue of points at constant speed, one straight leg at a time. Each
 * Update goes one step towards the front point; reaching it removes it, and then he either turns
 * to the next or his arrival callback runs.
 */
#include "world/roles/PathFinding.h"

#include "engine/Listeners.h"
#include "engine/time/Time.h"
#include "world/roles/Role.h"

#include <numbers>

void PathFinding::SetDestination(std::deque<Vector2> points, Callback arrived)
{
    paths = std::move(points);
    OnFinished = std::move(arrived);
    hasTurned = false;
    paths.empty() ? MoveFinished() : FaceDestination();
}

void PathFinding::SetDestination(Vector2 point, Callback arrived)
{
    paths.push_back(point);
    OnFinished = std::move(arrived);
    FaceDestination();
}

void PathFinding::Update()
{
    constexpr float stride = 0.45f; // world units in the role's walk_cd
    if (paths.empty()) return;
    const Vector2 way = paths.front() - mOwner.Pos();
    const float step = stride / mOwner.walk_cd * Time::DeltaSeconds();
    if (way.Length() >= step + 0.01f)
    {
        FaceDestination();
        return mOwner.SetPos(mOwner.Pos() + way.Normalized() * step);
    }
    mOwner.SetPos(paths.front());
    paths.pop_front();
    hasTurned = true;
    paths.empty() ? MoveFinished() : FaceDestination();
}

void PathFinding::FaceDestination()
{
    const Vector2 way = paths.front() - mOwner.Pos();
    if (way == Vector2{}) return;
    // Counts eighths of a turn clockwise from up, and & 7 wraps the negative half: a way of (-1,
    // -1) gives -3, which becomes 5.
    const int32_t facing = static_cast<int32_t>(std::lround(std::atan2(way.x, way.y) * 4 / std::numbers::pi)) & 7;
    // After a corner, these figures' pictures lag behind by one.
    const bool lags = hasTurned && mOwner.Data().effectId >= 50001 && mOwner.Data().effectId <= 50004;
    mOwner.SetOrientation(lags ? std::min(facing + 1, 7) : facing);
}

// Emptied before the call, so a callback that sends him on a new walk can store its own.
void PathFinding::MoveFinished() { CallIfSet(std::exchange(OnFinished, nullptr)); }
