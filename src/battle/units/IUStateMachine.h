#pragma once

#include <any>
#include <map>
#include <memory>

/// One state of a T's machine. Enter and Exit may change the state themselves.
template <class T, class FSMID>
class IUState
{
public:
    virtual ~IUState() = default;
    virtual void Enter() = 0;
    virtual void Execute() = 0;
    virtual void Exit() = 0;

    void SetCommand(std::any cmd) { Cmd = std::move(cmd); }
    void SetFSMID(FSMID id) { Fsm = id; }

    T* Owner = nullptr;
    FSMID Fsm{};
    std::any Cmd; // what it was last entered with; may be empty
};

/// Has a present state, and may have a global one that runs beside it.
template <class T, class F>
class IUStateMachine
{
public:
    using State = IUState<T, F>;

    explicit IUStateMachine(T& owner) : Owner(&owner) {}

    /// The first one for an id stays.
    void AddState(F id, std::unique_ptr<State> state)
    {
        if (Contains(id)) return;
        state->SetFSMID(id);
        state->Owner = Owner;
        mStates[id] = std::move(state);
    }
    bool Contains(F id) const { return mStates.contains(id); }
    State* GetState(F id) const { return Contains(id) ? mStates.at(id).get() : nullptr; }

    /// Also into the present one. An id without a state is ignored, and so is any while the machine is stopped.
    void ChangeState(F id)
    {
        if (State* state = GetState(id); state && mCurrState) ChangeState(*state);
    }
    void ChangeState(State& state)
    {
        // A change that Exit asks for gives way to the one that is under way.
        if (isLeaving) return;
        mPrevState = mCurrState;
        Leave(*mCurrState);
        mCurrState = &state;
        state.Enter();
    }

    // ---- Without Enter and Exit
    void SetCurrState(State* state) { mCurrState = state; }
    void SetPrevState(State* state) { mPrevState = state; }
    void SetGlobalState(State* state) { mGlobalState = state; }

    F GetCurrStateID() const { return mCurrState ? mCurrState->Fsm : F{}; }
    F GetPrevStateID() const { return mPrevState ? mPrevState->Fsm : F{}; }

    void Start() { ForBoth(&State::Enter); }
    void Step() { ForBoth(&State::Execute); }
    void Clear()
    {
        ForBoth(&State::Exit);
        mCurrState = mGlobalState = nullptr;
        cleared.merge(mStates);
    }

    T* Owner;

private:
    void ForBoth(void (State::*call)())
    {
        if (mCurrState) (mCurrState->*call)();
        if (mGlobalState) (mGlobalState->*call)();
    }
    void Leave(State& state)
    {
        struct Leaving
        {
            bool& flag;
            ~Leaving() { flag = false; }
        } leaving{isLeaving = true};
        state.Exit();
    }

    std::map<F, std::unique_ptr<State>> mStates;
    std::multimap<F, std::unique_ptr<State>> cleared; // one may still be running, or be the previous one
    State *mCurrState = nullptr, *mPrevState = nullptr, *mGlobalState = nullptr;
    bool isLeaving = false;
};
