#pragma once

#include "battle/looks/UnitAnimation.h"
#include "battle/units/states/UnitBaseFSM.h"

// The states of a body that do more than wait for their end.

/// The command's function moves the unit.
template <class T, auto hook>
class DisplacedState final : public TimedState<T, hook>
{
public:
    void Enter() override
    {
        ev = std::make_shared<T>(this->template CommandAs<T>());
        TimedState<T, hook>::Enter();
    }
    void Execute() override
    {
        const std::shared_ptr<T> command = ev;
        if (!command->OnUpdate) return;
        this->Owner->mUnitAnimation->Play(command->isWalk, -1, 0.6f);
        if (command->OnUpdate()) this->Break();
    }
    void Exit() override
    {
        TimedState<T, hook>::Exit();
        this->Owner->SetCheckPos(true);
        this->Owner->CompareServicerPos();
    }

private:
    std::shared_ptr<T> ev; // its function may enter the state anew
};
using UnitBeatBackFSM = DisplacedState<BBCommand, &Unit::OnBeatBack>;
using UnitBarbaricDashFSM = DisplacedState<BBDCommand, &Unit::OnBarbaricDash>;

/// Slides to where its record is.
class UnitPushAwayFSM final : public UnitBaseFSM
{
public:
    void Enter() override;
    void Execute() override;

private:
    Vector2 Destination;
    float speed = 0; // world units in a second
    bool isEnd = false;
};

/// Dashes five cells ahead, and leaves its image on each.
class UnitRushStrikeFSM final : public UnitBaseFSM
{
public:
    void Enter() override;
    void Execute() override;

private:
    std::vector<Vector2> paths; // cells
    size_t nextIndex = 0;
    float speed = 0;
};

/// Strikes the rock beside it that lies most nearly towards the chosen one.
class UnitMiningFSM final : public UnitBaseFSM
{
public:
    void Enter() override;
};

/// Uses a skill. The soldiers around the city deal their damage themselves.
class UnitSkillFSM final : public UnitBaseFSM
{
public:
    void Enter() override;
    void Execute() override;
    void Break() override { Owner->SendStateMessage(FSM_IDLE); }

private:
    void Shoot() const;

    float t = 0;          // seconds in the state
    bool isevent = false; // it has shot
};
