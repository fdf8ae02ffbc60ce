#pragma once

#include "battle/units/ai/UnitAI.h"
#include "battle/units/Unit.h"

class UnitAIBaseState : public IUState<Unit, EAIState>
{
public:
    void Enter() override {}
    void Execute() override {}
    void Exit() override {}

protected:
    UnitAI& AI() const { return *Owner->mActorAI; }
    /// Its target while he is worth going after; else it gives him up and goes back.
    Unit* KeepTarget() const;
    /// In cells; around the city in world units.
    float DistanceTo(const Unit& target) const;
    bool IsInReach(const Unit& target) const { return DistanceTo(target) <= Owner->AttackDistance(&target); }
    /// Uses what a hero has learnt, as the referee does for one whose lord is away, and stands until that is done. By
    /// hand, the player does.
    bool UseLearnt(const Unit& target) const;
};

struct UnitAIIdleState final : UnitAIBaseState
{
    void Enter() override { Owner->Command(IDCommand{}); }
};

struct UnitAIBackState final : UnitAIBaseState
{
    void Enter() override { AI().ChangeAIState(AI_IDLE); }
};

using UnitAIDeadState = UnitAIBaseState;

/// Runs beside the others while a battle is on: steps the unit's orders, and looks for the nearest enemy.
class UnitAIGlobalState final : public UnitAIBaseState
{
public:
    void Execute() override;

private:
    void FindEnemy() const;

    float FindEnemyTimer = 0; // seconds since it looked
};

/// Goes after its target until it can reach him.
class UnitAIChaseState final : public UnitAIBaseState
{
public:
    void Enter() override { mEnemyTimer = 0; }
    void Execute() override;
    /// Takes a step to a cell as if the server had told of it.
    void SendOtherMove(int32_t x, int32_t y, int32_t Orientation) const;

private:
    bool MayGoAfter(const Unit& target) const;
    void IntervalEnemyPos(const Unit& target);
    void StepStraightTo(const Unit& target) const;

    float mEnemyTimer = 0; // seconds until it seeks a path again
    Vector2 soughtCell;    // where its path leads: the target's at the time
};

/// Strikes its target while he is in reach.
class UnitAIFightState final : public UnitAIBaseState
{
public:
    void Enter() override;
    void Execute() override;
    /// Uses a skill on its target as if the server had told of it.
    void SendMonSkill(const USCommand& ev) const;

private:
    bool IsBusy() const;
    void Fight(const Unit& target);

    float useskiltime = 0; // seconds since it chose a skill
};

/// Keeps behind its host.
class UnitAIFollowState final : public UnitAIBaseState
{
public:
    void Enter() override { mEnemyTimer = 0; }
    void Execute() override;

private:
    void FollowHostMove(const Unit& host);

    double runWaitTime = 0; // when it last arrived
    float mEnemyTimer = 0;  // seconds until it looks again
};
