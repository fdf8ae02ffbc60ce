#pragma once

#include "battle/units/IUStateMachine.h"
#include "battle/units/Unit.h"

/// What all states of a unit's body have: a timer that ends them.
class UnitBaseFSM : public IUState<Unit, FSMState>
{
public:
    void Enter() override {}
    void Execute() override {}
    void Exit() override { Unit::Cancel(mLastTimer); }
    /// It is over.
    virtual void Break() { Owner->SendStateMessage(FSM_EMPTY); }

protected:
    /// Never for 0 seconds, nor once the state has been left.
    void BreakAfter(float seconds)
    {
        mLastTimer = Owner->After(seconds, [this] { Break(); });
    }

    template <class T>
    bool Has() const
    {
        return Cmd.type() == typeid(T);
    }
    /// A blank one when it was entered without. A copy, because a hook may enter the state anew.
    template <class T>
    T CommandAs() const
    {
        return Has<T>() ? std::any_cast<T>(Cmd) : T{};
    }

private:
    std::shared_ptr<ZTTimer::Timer> mLastTimer;
};

/// Lasts as long as its command says, and leaves the rest to a hook of the unit.
template <class T, auto hook>
class TimedState : public UnitBaseFSM
{
public:
    void Enter() override
    {
        const T command = CommandAs<T>();
        BreakAfter(command.LastTime);
        if constexpr (std::is_invocable_v<decltype(hook), Unit*>)
            (Owner->*hook)();
        else
            (Owner->*hook)(command);
    }
};
