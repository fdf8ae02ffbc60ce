/*
 * Decides whether a unit takes a command and which state it leads to. AddCommands ties each
 * command type to its check; a check that accepts mostly goes on through Enter or EnterIfFree to
 * ChangeState, which gives the command to the new state and switches the machine. InitFSM has to
 * come first, since without a machine no state can change.
 */
#include "battle/scene/User.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/states/BodyStates.h"
#include "battle/units/Unit.h"
#include "config/DataManager.h"
#include "engine/Log.h"

namespace
{
bool IsOneOf(FSMState state, std::initializer_list<FSMState> states)
{
    return std::ranges::find(states, state) != states.end();
}
} // namespace

ECommandReply IUCommandReceiver::RefuseMismatch(std::string_view type, EUCommand kind)
{
    Log::Error(fmt::format("command {} is handled for another class than {}", static_cast<int>(kind), type));
    return ECommandReply::N;
}

void Unit::InitFSM()
{
    // The machine and its states are made once; a later call only picks the first state again and
    // starts it.
    if (!mMachine)
    {
        mMachine = std::make_unique<IUStateMachine<Unit, FSMState>>(*this);
        AddBodyStates(*mMachine);
    }
    // The later tests win: a record that is both stone and dead starts in FSM_DEAD.
    FSMState first = isBronAnim ? FSM_BORN : FSM_IDLE;
    if (mUser->monState == E_MON_STATE_STONE) first = FSM_PETRIFY;
    if (mUser->IsStateDead()) first = FSM_DEAD;
    mMachine->SetCurrState(mMachine->GetState(first));
    mMachine->Start();
}

void Unit::AddCommands()
{
    // T is deduced from the parameter of the check, so the command type needn't be named again.
    // The call goes through a member pointer, so overrides of the virtual checks are reached.
    const auto add = [this]<class T>(ECommandReply (Unit::*check)(T))
    { Receiver.AddCommand<T>([this, check](T cmd) { return (this->*check)(std::move(cmd)); }); };
    add(&Unit::CheckIdle);
    add(&Unit::CheckRunTo);
    add(&Unit::CheckUseSkill);
    add(&Unit::CheckDead);
    add(&Unit::CheckMoveTo);
    add(&Unit::CheckWound);
    add(&Unit::CheckReborn);
    add(&Unit::CheckBlink);
    add(&Unit::CheckFixBody);
    add(&Unit::CheckBeatBack);
    add(&Unit::CheckLockFoot);
    add(&Unit::CheckSteallth);
    add(&Unit::CheckWar);
    add(&Unit::CheckRushStrike);
    add(&Unit::CheckPushAway);
    add(&Unit::CheckPetrify);
    add(&Unit::CheckCutMeat);
    add(&Unit::CheckParalysis);
    add(&Unit::CheckMomentAttack);
    add(&Unit::CheckHide);
    add(&Unit::CheckMining);
    add(&Unit::CheckDash);
}

// Without a machine it reads as FSM_BORN, so IsDead is false until InitFSM has run.
FSMState Unit::FSM() const { return mMachine ? mMachine->GetCurrStateID() : FSM_BORN; }

bool Unit::IsDown() const { return IsDead() || mUser->IsStateDead(); }

void Unit::ChangeState(FSMState fsm, std::any ev)
{
    if (!mMachine || isDestroyed || (IsDead() && fsm != FSM_REBORN)) return;
    auto* state = mMachine->GetState(fsm);
    if (!state) return;
    // The command is stored before the switch, so that the state already has it when it becomes
    // the current one.
    state->SetCommand(std::move(ev));
    mMachine->ChangeState(*state);
}

bool Unit::CannotControlSelf() const
{
    // FSM_LOCKFOOT, FSM_STEALTH, FSM_PETRIFY and FSM_RUSHSTRIKE aren't in this list, so a check
    // that must refuse in them has to name them itself, as CheckIdle does.
    return IsOneOf(FSM(), {FSM_DEAD,  FSM_REBORN, FSM_WOUND,   FSM_BEATBACK,  FSM_BEATDOWN, FSM_BEATFLY, FSM_FLOATING,
                           FSM_FROST, FSM_STUN,   FSM_FIXBODY, FSM_VARIATION, FSM_FEAR,     FSM_SLEEP,   FSM_PARALY,
                           FSM_BLIND, FSM_DROP,   FSM_HOOK,    FSM_GRAB,      FSM_JUMP,     FSM_PUSHAWAY});
}

bool Unit::CannotDeBuffSelf() const
{
    // Asks the bits of the record, not the state machine, so the answer doesn't depend on the
    // current state.
    return HasBuffBit(ATT_PLAYTIMESTAMP_Paralysis) || HasBuffBit(ATT_PLAYTIMESTAMP_Frozenice) ||
           HasBuffBit(ATT_PLAYTIMESTAMP_Petrifaction);
}

ECommandReply Unit::Enter(FSMState fsm, std::any cmd)
{
    ChangeState(fsm, std::move(cmd));
    // Y says that the command was taken; whether the state has changed is told only by FSM().
    return ECommandReply::Y;
}

ECommandReply Unit::EnterIfFree(FSMState fsm, std::any cmd)
{
    return CannotControlSelf() ? ECommandReply::N : Enter(fsm, std::move(cmd));
}

ECommandReply Unit::CheckIdle(IDCommand cmd)
{
    if (CannotControlSelf() || IsOneOf(FSM(), {FSM_HIDE, FSM_MOMENTATT, FSM_CUTMEAT})) return ECommandReply::N;
    if (IsOneOf(FSM(), {FSM_LOCKFOOT, FSM_STEALTH, FSM_PETRIFY}))
    {
        // These states stay as they are: only the picture turns to idle, hence the N.
        PlayIdle();
        return ECommandReply::N;
    }
    if (FSM() == FSM_RUSHSTRIKE || skillStatus == SkillStatus::UseSkill) return ECommandReply::N;
    // Idle is entered at once only when no step is under way. Otherwise the path is dropped, and
    // the answer is N because this call doesn't enter the state.
    if (IsMoveFinish) return Enter(FSM_IDLE, cmd);
    StopPathFinding();
    GoIdleSoon(0); // else it would tread on the spot
    return ECommandReply::N;
}

ECommandReply Unit::CheckRunTo(RTCommand cmd)
{
    if (IsOneOf(FSM(), {FSM_WOUND, FSM_BORN, FSM_LOCKFOOT, FSM_RUSHSTRIKE, FSM_PUSHAWAY, FSM_PETRIFY, FSM_BEATBACK}))
        return ECommandReply::N;
    if (skillStatus == SkillStatus::UseSkill)
    {
        StopOwnSound();
        return ECommandReply::N;
    }
    if (GetActorEffect(EActorEffect::IS_Stall) || !GetAIFeature(EAIFeatureType::CAN_MOVE)) return ECommandReply::N;
    // An estimate only asks whether it could run. It is answered before the distance is looked at,
    // and the state stays.
    if (cmd.isEstimate) return ECommandReply::Y;
    // A goal 0.03 away is refused as reached, one 0.1 away starts a run.
    if ((cmd.DestPosition.Flat() - Pos()).Length() <= 0.05f)
    {
        Log::Info(actorName + " is there already");
        return ECommandReply::N;
    }
    return Enter(FSM_RUN, std::move(cmd));
}

ECommandReply Unit::CheckMoveTo(MVCommand cmd)
{
    if (CannotControlSelf()) return ECommandReply::N;
    // Unlike in CheckRunTo, a skill under way stops the move only if SUType is set.
    if (skillStatus == SkillStatus::UseSkill && SUType != SkillUseType::None)
    {
        StopOwnSound();
        return ECommandReply::N;
    }
    if (!GetAIFeature(EAIFeatureType::CAN_MOVE) || Camp != EBattleCamp::F) return ECommandReply::N;
    if (mActorAI) mActorAI->AIMode = EAIMode::Hand;
    return Enter(FSM_RUN, cmd);
}

ECommandReply Unit::CheckDead(DECommand cmd)
{
    // Set before the state changes, so that FSM_DEAD finds it on entry.
    IsDie = true;
    // Around the city a step is a whole stretch of a route, and no cell has to be reached.
    if (IsMoveFinish || isLocal) return Enter(FSM_DEAD, cmd);
    // In the middle of a step death is put off: waitDead notes it, the state stays, and the
    // command still counts as taken.
    waitDead = true;
    return ECommandReply::Y;
}

ECommandReply Unit::CheckWound(WDCommand cmd)
{
    // FSM_WOUND is itself a state without control, so it needs this exception for a second wound
    // to be accepted.
    if (CannotControlSelf() && FSM() != FSM_WOUND) return ECommandReply::N;
    cmd.LastTime = DataManager::Instance().beAttackCdInterval_ms;
    return Enter(FSM_WOUND, cmd);
}

ECommandReply Unit::CheckReborn(RBCommand cmd)
{
    cmd.LastTime = 0.3f;
    // Must not be EnterIfFree: FSM_DEAD counts as being without control, so the dead could never
    // rise.
    return Enter(FSM_REBORN, cmd);
}

ECommandReply Unit::CheckBlink(BLINKCommand cmd)
{
    cmd.LastTime = 0.1f;
    return GetAIFeature(EAIFeatureType::CAN_MOVE) ? EnterIfFree(FSM_BLINK, cmd) : ECommandReply::N;
}

ECommandReply Unit::CheckBeatBack(BBCommand cmd)
{
    return GetAIFeature(EAIFeatureType::CAN_MOVE) ? EnterIfFree(FSM_BEATBACK, std::move(cmd)) : ECommandReply::N;
}

ECommandReply Unit::CheckWar(PFWCommand cmd)
{
    if (CannotControlSelf()) return ECommandReply::N;
    // Calls the hook directly, without a change of state.
    OnWar(cmd);
    return ECommandReply::Y;
}

ECommandReply Unit::CheckCutMeat(CUMCommand cmd)
{
    // FSM_CUTMEAT leaves the unit in control, so EnterIfFree alone would let it enter the same
    // state again.
    return FSM() == FSM_CUTMEAT ? ECommandReply::N : EnterIfFree(FSM_CUTMEAT, cmd);
}

ECommandReply Unit::CheckMomentAttack(MATTCommand cmd)
{
    cmd.LastTime = 1;
    return Enter(FSM_MOMENTATT, cmd);
}
