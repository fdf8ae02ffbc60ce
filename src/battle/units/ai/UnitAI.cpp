/*
 * Gives one unit a state machine and steps it. The constructor registers a state object under each
 * key used here, then Init starts the machine with the idle state and with the global state beside
 * it. Update stops stepping once the unit is dead, disposed of or played by hand.
 */
#include "battle/units/ai/UnitAI.h"

#include "battle/units/ai/AIStates.h"

UnitAI::UnitAI(Unit& owner) : Owner(&owner), AIStateMachine(owner)
{
    AIStateMachine.AddState(AI_IDLE, std::make_unique<UnitAIIdleState>());
    AIStateMachine.AddState(AI_BACK, std::make_unique<UnitAIBackState>());
    AIStateMachine.AddState(AI_FIGHT, std::make_unique<UnitAIFightState>());
    AIStateMachine.AddState(AI_DEAD, std::make_unique<UnitAIDeadState>());
    AIStateMachine.AddState(AI_CHASE, std::make_unique<UnitAIChaseState>());
    AIStateMachine.AddState(AI_FOLLOW, std::make_unique<UnitAIFollowState>());
    AIStateMachine.AddState(AI_GLOBAL, std::make_unique<UnitAIGlobalState>());
    Init();
}

void UnitAI::Init()
{
    if (Owner->IsDead()) return;
    AIStateMachine.SetCurrState(AIStateMachine.GetState(AIState));
    AIStateMachine.SetGlobalState(AIStateMachine.GetState(AI_GLOBAL));
    AIStateMachine.Start();
}

void UnitAI::Update()
{
    if (AIMode != EAIMode::Hand && !Owner->IsDead() && !Owner->isDispose) AIStateMachine.Step();
}

// Records the new state before entering it, so a state may change again from its own Enter, as the
// back state does to reach idle. Asking for the current state does nothing and doesn't enter it
// anew.
void UnitAI::ChangeAIState(EAIState pAIState)
{
    if (std::exchange(AIState, pAIState) != pAIState) AIStateMachine.ChangeState(pAIState);
}

void UnitAI::ChangeAIMode(EAIMode pMode)
{
    if (std::exchange(AIMode, pMode) != pMode && pMode == EAIMode::Hand) Stop();
}

void UnitAI::Stop()
{
    AIStateMachine.SetCurrState(nullptr);
    AIStateMachine.SetGlobalState(nullptr);
}

float UnitAI::WARDIST() const { return Owner->WarDistance(); }
