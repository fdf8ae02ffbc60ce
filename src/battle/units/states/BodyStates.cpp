/*
 * Defines the body states that need little code and registers them, together with the larger ones,
 * in a unit's state machine. A plain state is a TimedState made of a command type and a hook; the
 * structs change how such a state begins, runs or ends. The default Break leads to the empty
 * state, which passes on to idle at once. Idle, dead and run set no timer and last until the unit
 * is sent elsewhere.
 */
#include "battle/units/states/BodyStates.h"

#include "battle/buffs/UnitBuff.h"
#include "battle/units/states/ActiveStates.h"

namespace
{
using UnitRebornFSM = TimedState<RBCommand, &Unit::OnReborn>;
using UnitBlinkFSM = TimedState<BLINKCommand, &Unit::OnBlink>;
using UnitHideFSM = TimedState<HIDECommand, &Unit::OnHide>;
using UnitLockFootFSM = TimedState<LFTCommand, &Unit::OnLockFoot>;
using UnitParalysisFSM = TimedState<MBCommand, &Unit::OnParalysis>;
using UnitPetrifyFSM = TimedState<PETCommand, &Unit::OnPetrify>;

/// What has ended passes through here.
struct UnitEmptyFSM final : UnitBaseFSM
{
    // UnitSkillFSM doesn't come through here, since its own Break goes straight to idle.
    void Enter() override { Owner->SendStateMessage(FSM_IDLE); }
};

struct UnitIdleFSM final : UnitBaseFSM
{
    void Enter() override
    {
        Owner->OnIdle();
        Owner->OnIdleAnim();
    }
};

struct UnitBornFSM final : UnitBaseFSM
{
    void Enter() override
    {
        // The extra 0.1 also matters for a born_cd of 0: a timer of 0 seconds would never fire,
        // and the unit would stay in this state.
        BreakAfter(Owner->mUnitData.born_cd + 0.1f);
        Owner->OnBorn();
    }
};

struct UnitDeadFSM final : UnitBaseFSM
{
    void Enter() override
    {
        // Comes before the hooks, so that it can't drop anything they put off themselves.
        Owner->ForgetWhatWaited();
        Owner->OnDead(CommandAs<DECommand>());
        Owner->OnDeadAnim();
    }
};

/// Whoever moves the unit ends it.
struct UnitRunFSM final : UnitBaseFSM
{
    void Enter() override
    {
        // The type of the command decides between pursuit and a plain move. Entered with neither,
        // the unit gets a blank MVCommand.
        if (Has<RTCommand>())
            Owner->OnPursue(CommandAs<RTCommand>());
        else
            Owner->OnForceToMove(CommandAs<MVCommand>());
    }
};

struct UnitWoundFSM final : TimedState<WDCommand, &Unit::OnWound>
{
    void Enter() override
    {
        // Read before the hook runs, because the hook may enter the state anew and so change the
        // command.
        const bool lasts = CommandAs<WDCommand>().LastTime > 0;
        TimedState::Enter();
        // A timer of 0 seconds never fires, so a wound without duration has to be ended by hand.
        if (!lasts) Break();
    }
};

struct UnitFixBodyFSM final : TimedState<FBCommand, &Unit::OnFixBody>
{
    /// One who was caught walking doesn't tread on the spot.
    void Execute() override
    {
        // Asked in every frame, so that the skill animation can play out before the idle one takes
        // its place.
        if (Owner->mUnitAnimation->IsPlaySkillFinish()) Owner->OnIdleAnim();
    }
};

struct UnitCutMeatFSM final : TimedState<CUMCommand, &Unit::OnCutMeat>
{
    // The timer from TimedState still runs out and calls this, but it no longer ends the state.
    void Break() override {} // until it is told something else
};

struct UnitSilkFishingNetFSM final : TimedState<SFNCommand, &Unit::OnSilkFishingNet>
{
    void Exit() override
    {
        // Done in Exit rather than Break, so it also happens when another state cuts this one
        // short.
        Owner->SnapToRecord();
        TimedState::Exit();
    }
};

struct UnitMomentAttackFSM final : UnitBaseFSM
{
    void Enter() override
    {
        if (!Has<MATTCommand>()) return;
        const auto command = CommandAs<MATTCommand>();
        // A LastTime of 0.4 gives 0.5 seconds, and one of 0 still ends the state after 0.1.
        BreakAfter(command.LastTime + 0.1f);
        Owner->OnMomentAttack(command);
    }
    void Exit() override
    {
        Owner->SnapToRecord();
        UnitBaseFSM::Exit();
    }
};

struct UnitStealthFSM final : TimedState<YSCommand, &Unit::OnStealth>
{
    void Exit() override
    {
        // This timer belongs to the unit and not to BreakAfter, so the Exit below doesn't cancel
        // it. It calls back into this object, which the machine keeps after the state is left.
        Owner->After(0.5f, [this] { Reappear(); });
        TimedState::Exit();
    }
    void Reappear() const
    {
        constexpr E_PlayAttTimestamp web = ATT_PLAYTIMESTAMP_SPIDERWEB;
        // Asked again after the half second, in which the unit may have died or been caught in a
        // web; then its transparency isn't touched.
        if (!Owner->IsDead() && !Owner->HasBuffBit(web) && !Owner->mActorBuff->FindBuff(web))
            Owner->ImageTransparency(1);
    }
};
} // namespace

void AddBodyStates(IUStateMachine<Unit, FSMState>& machine)
{
    // A machine holds one object for each state and enters it again and again, so whatever a state
    // remembers must be reset in its Enter. The empty and idle states are needed by the others,
    // whose Break leads there.
    machine.AddState(FSM_BORN, std::make_unique<UnitBornFSM>());
    machine.AddState(FSM_EMPTY, std::make_unique<UnitEmptyFSM>());
    machine.AddState(FSM_IDLE, std::make_unique<UnitIdleFSM>());
    machine.AddState(FSM_RUN, std::make_unique<UnitRunFSM>());
    machine.AddState(FSM_SKILL, std::make_unique<UnitSkillFSM>());
    machine.AddState(FSM_DEAD, std::make_unique<UnitDeadFSM>());
    machine.AddState(FSM_WOUND, std::make_unique<UnitWoundFSM>());
    machine.AddState(FSM_REBORN, std::make_unique<UnitRebornFSM>());
    machine.AddState(FSM_BLINK, std::make_unique<UnitBlinkFSM>());
    machine.AddState(FSM_FIXBODY, std::make_unique<UnitFixBodyFSM>());
    machine.AddState(FSM_BEATBACK, std::make_unique<UnitBeatBackFSM>());
    machine.AddState(FSM_LOCKFOOT, std::make_unique<UnitLockFootFSM>());
    machine.AddState(FSM_STEALTH, std::make_unique<UnitStealthFSM>());
    machine.AddState(FSM_RUSHSTRIKE, std::make_unique<UnitRushStrikeFSM>());
    machine.AddState(FSM_PUSHAWAY, std::make_unique<UnitPushAwayFSM>());
    machine.AddState(FSM_PETRIFY, std::make_unique<UnitPetrifyFSM>());
    machine.AddState(FSM_CUTMEAT, std::make_unique<UnitCutMeatFSM>());
    machine.AddState(FSM_PARALY, std::make_unique<UnitParalysisFSM>());
    machine.AddState(FSM_MOMENTATT, std::make_unique<UnitMomentAttackFSM>());
    machine.AddState(FSM_SPIDERWEB, std::make_unique<UnitSilkFishingNetFSM>());
    machine.AddState(FSM_HIDE, std::make_unique<UnitHideFSM>());
    machine.AddState(FSM_MIN, std::make_unique<UnitMiningFSM>());
    machine.AddState(FSM_BARBARICDASH, std::make_unique<UnitBarbaricDashFSM>());
}
