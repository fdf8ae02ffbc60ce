#pragma once

#include "battle/units/IUStateMachine.h"
#include "battle/units/UnitTypes.h"

class Unit;

/// What a unit has in mind. Not all have a state.
// clang-format off
enum EAIState : int32_t
{
    AI_NONE, AI_IDLE, AI_RUN, AI_FIGHT, AI_FOLLOW, AI_PATROL, AI_DEAD, AI_BACK, AI_CHASE, AI_FLEE, AI_ESCAPE, AI_BORN,
    AI_PLOT, AI_GLOBAL
};
// clang-format on

/// Lets a unit fight by itself: it looks for the nearest enemy, goes after him and strikes. It only gives commands.
class UnitAI
{
public:
    explicit UnitAI(Unit& owner);

    void Update();
    void ChangeAIState(EAIState pAIState);
    /// Hand stops it for good.
    void ChangeAIMode(EAIMode pMode);
    void Stop();
    void Clear() { AIStateMachine.Clear(); }
    float WARDIST() const;

    Unit* Owner;
    EAIState AIState = AI_IDLE;
    EAIMode AIMode = EAIMode::Auto;
    IUStateMachine<Unit, EAIState> AIStateMachine;

private:
    void Init();
};
