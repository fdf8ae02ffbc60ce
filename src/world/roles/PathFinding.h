#pragma once

#include "engine/Geometry.h"

#include <deque>
#include <functional>

class Role;

/// Walks a role from point to point in straight lines, and turns him to each. It searches for nothing.
class PathFinding
{
public:
    using Callback = std::function<void()>;

    explicit PathFinding(Role& owner) : mOwner(owner) {}

    /// Instead of the walk that he is on. Without points he has arrived at once.
    void SetDestination(std::deque<Vector2> points, Callback arrived);
    /// After the points that he has.
    void SetDestination(Vector2 point, Callback arrived);
    /// He stays where he is, and nobody is called.
    void StopPathFinding() { paths.clear(); }

    void Update();

private:
    void FaceDestination();
    void MoveFinished();

    Role& mOwner;
    std::deque<Vector2> paths; // in world units; he is on his way to the first
    Callback OnFinished;
    bool hasTurned = false; // he has passed a point of this walk
};
