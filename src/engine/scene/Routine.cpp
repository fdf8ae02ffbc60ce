/*
 * Runs coroutines a step at a time, from their start until they end, fail, are stopped or lose
 * their owner. Start takes the first step at once and puts what is not over into Running, which
 * Routines::Step walks. Owned lists the same states by owner, so that StopAll finds them without a
 * search. A state that is over gives up its coroutine at once but stays in Running until the next
 * Routines::Step clears it out.
 */
#include "engine/scene/Routine.h"

#include "engine/Failures.h"
#include "engine/time/Time.h"

#include <unordered_map>
#include <vector>

bool Routine::Step()
{
    if (!handle || handle.done()) return false;
    promise_type& promise = handle.promise();
    if (promise.ready)
    {
        if (!promise.ready()) return true;
        // Dropped before resuming: the condition may point to an awaited routine, which is gone
        // once this one has moved on.
        promise.ready = nullptr;
    }
    handle.resume();
    if (promise.failure && handle.done()) std::rethrow_exception(std::exchange(promise.failure, nullptr));
    return !handle.done();
}

Until Seconds(float seconds)
{
    // The time is fixed when this is called: at 10 s, Seconds(0.5f) is due at 10.5 s and ends at
    // the first step that finds this reached.
    return Until([due = Time::Seconds() + seconds] { return Time::Seconds() >= due; });
}

Until RealSeconds(float seconds)
{
    return Until([due = Time::RealSeconds() + seconds] { return Time::RealSeconds() >= due; });
}

struct RoutineState
{
    Owner owner;
    Routine routine;
    std::string name;
    bool stepping = false;
    bool over = false;

    void Step()
    {
        // A coroutine must not be resumed while it runs, which `stepping` prevents when its own
        // code leads back here.
        if (over || stepping) return;
        stepping = true;
        try
        {
            // The owner is asked first, so no code of the routine is resumed after he is gone.
            if (owner.IsGone() || !routine.Step()) over = true;
        }
        catch (const std::exception& failure)
        {
            over = true;
            Failures::Report(name + ": " + failure.what());
        }
        stepping = false;
        // Destroys the coroutine and so runs its end work. The assignment swaps, so `routine` is
        // already empty while that work runs.
        if (over) routine = {};
    }
    void Stop()
    {
        over = true;
        // A coroutine that stops itself is still running and cannot be destroyed here; Step does
        // it once control is back.
        if (!stepping) routine = {};
    }
};

namespace
{
std::vector<std::shared_ptr<RoutineState>>& Running()
{
    // Never destroyed: at the end of the program nothing is left that a routine's end work could use.
    static auto& running = *new std::vector<std::shared_ptr<RoutineState>>;
    return running;
}

/// The same by their owners, from before their first step.
std::unordered_map<const void*, std::vector<std::shared_ptr<RoutineState>>>& Owned()
{
    static auto& owned = *new std::unordered_map<const void*, std::vector<std::shared_ptr<RoutineState>>>;
    return owned;
}

void ForgetEnded(const void* owner)
{
    const auto found = Owned().find(owner);
    if (found == Owned().end()) return;
    std::erase_if(found->second, [](const auto& state) { return state->over; });
    if (found->second.empty()) Owned().erase(found);
}
} // namespace

bool RunningRoutine::IsRunning() const
{
    const auto running = state.lock();
    return running && !running->over;
}

void RunningRoutine::Stop()
{
    if (const auto running = state.lock()) running->Stop();
}

RunningRoutine Routines::Start(Owner owner, Routine routine, std::string name)
{
    const auto state =
        std::make_shared<RoutineState>(RoutineState{std::move(owner), std::move(routine), std::move(name)});
    RunningRoutine started;
    started.state = state;
    const void* address = state->owner.Address();
    // Before the first step, so that a StopAll called from within that step finds the routine.
    if (address) Owned()[address].push_back(state);
    state->Step();
    if (state->over)
        ForgetEnded(address);
    else
        Running().push_back(state);
    return started;
}

void Routines::StopAll(const Trackable* owner)
{
    // Takes the list out of the map first, as the end work of a routine may start others and
    // change the map during the loop.
    if (const auto owned = Owned().extract(owner))
        for (const auto& state : owned.mapped()) state->Stop();
}

void Routines::Step()
{
    const size_t count = Running().size(); // those started meanwhile have had their first step
    // Goes by index and holds its own shared_ptr, because a step may start routines and so make
    // the vector move its contents. With three running, a fourth started on the way waits for the
    // next call.
    for (size_t i = 0; i < count; ++i) std::shared_ptr(Running()[i])->Step();
    for (const auto& state : Running())
        if (state->over) ForgetEnded(state->owner.Address());
    std::erase_if(Running(), [](const auto& state) { return state->over; });
}
