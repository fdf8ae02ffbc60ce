#pragma once

#include "engine/Geometry.h"

#include <deque>
#include <functional>

class Unit;

/// Walks a unit along the places that the server, or the city, has given it.
class UnitPathFinding
{
public:
    explicit UnitPathFinding(Unit& unit) : mUnit(unit) {}

    /// A step that the server has made.
    void ReadyMove(int32_t orientation, bool isRun, const Vector3& position);
    /// Appends a point of the world.
    void SetDestination(float x, float y);
    /// Milliseconds for a cell.
    int32_t GetMoveSpeed() const;

    /// In each frame. The more steps it is behind, the faster it goes.
    void Update();
    /// Forgets the way, and is where its record says.
    void Stop();
    void StopPathFinding() { Stop(); }

    Vector2 Destination;
    std::deque<Vector2> paths; // the first is Destination

private:
    /// Whether it has arrived.
    bool Approach(float speed);
    void HeadForFirst();
    void ShowWaitingSkill() const;

    Unit& mUnit;

public:
    /// As Update, but at an even pace, with a call at each cell.
    void Update1();
    std::function<void()> OnGridFinished;
    void MoveFinished();
};
