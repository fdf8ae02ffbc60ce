#pragma once

#include "battle/maps/Node.h"
#include "battle/units/SentRequest.h"
#include "engine/scene/Handle.h"

#include <deque>
#include <optional>
#include <vector>

class SceneObject;
class Unit;

/// The orders of one of the player's units in a battle. It asks the server for one step at a time; under the joystick
/// the unit takes the step while the request is on its way.
class UnitControl final : public Trackable
{
public:
    explicit UnitControl(Unit& owner) : owner(owner) {}
    ~UnitControl() { CancelSelectUnitEffect(); }

    /// Once a frame while the battle runs.
    void Update();

    // ---- Orders
    void SetForceMovePoint(Vector2 cell);
    void Attack(Unit* enemy);
    /// That it was ordered to attack, while he lives.
    Unit* GetEnemy() const;
    void CancelAttEnemy();
    void CancelCurrMove(); ///< both orders
    void CancelMove();
    void ClearPaths(); ///< also the step that it is taking under the joystick

    // ---- Steps
    /// The cells to go, without its own.
    void SetPaths(const std::vector<Node>& nodes);
    const std::deque<Node>& GetPaths() const { return Paths; }
    /// Takes a step to a point of the world at once.
    void SetDestination(Vector2 point);
    void SendMove(int32_t orientation);
    void MoveSucceed();
    /// So much faster does it walk, as the server counts the step from when it has heard of it.
    float Hurry() const { return hurry; }
    void MoveLose();
    /// Whether a cell beside it is free.
    bool CanLeave() const;
    /// That cell or, when it is taken, a free one on its way there. None when all within `around` cells are taken.
    std::optional<Vector2> FreeCellAt(Vector2 cell, float around) const;
    /// The cells from its own one, without that; none when there is no way. At once: in an army that waits for turns
    /// most would stand.
    /// `orNearby`: without a way it goes as near as it can.
    std::vector<Node> PathTo(Vector2 cell, bool orNearby = false);
    /// It stands, and doesn't wait for the server.
    bool IsReady() const;
    bool IsCantFindPathTime() const;

    bool isForceMove = false;     // it is on its way to where the player sent it
    bool IsWaitMoveOrder = false; // a step's request has no answer yet
    SentRequest moveRequest;
    bool isUseMove = false;    // its AI is to look for an enemy at once
    bool isattackmove = false; // under the joystick: it stays with its fight

    // ---- The mark of a selected unit
    void SelectUnitEffect();
    void CancelSelectUnitEffect();

private:
    void TakeLocalStep();
    void ForceMove();
    bool IsPromised(Vector2 cell) const;
    void RequestNextStep();

    Unit& owner;
    Vector2 movePoint; // a cell
    std::deque<Node> Paths;
    std::deque<Vector2> paths;                // points that it walks to by itself
    double findPathTime = -1, noWayTime = -1; // real seconds
    Vector2 askedFor;                         // the cell of the last request
    double askedAt = 0;                       // real seconds
    float hurry = 1;
    Handle<Unit> attEnemy;
    Handle<SceneObject> selectUnitObje, markedNode;
};
