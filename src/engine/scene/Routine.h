#pragma once

#include "engine/scene/Handle.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>

/// Work that goes on over many frames, written as one function:
///
///     Routine Blink()
///     {
///         Show(true);
///         co_await Seconds(0.5f);
///         Show(false);
///         co_await NextFrame();
///         co_await FadeOut();                        // another routine, to its end
///         co_await Until([this] { return loaded; });
///     }
///     StartRoutine(Blink());                          // in a component, which then owns it
///
/// The first step runs inside the start call. What must happen at the end belongs into a local object's destructor
/// (`AtEnd`): it runs after a failure and after a stop too. A lambda that captures must outlive its routine: pass
/// what it needs as parameters instead.
class Routine
{
public:
    struct promise_type
    {
        std::function<bool()> ready; // what the routine waits for; none: the next step
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine()
    {
        if (handle) handle.destroy();
    }

    /// Goes on when what it waits for has come. False once it has ended. Throws what the routine throws.
    bool Step();

    // A routine that waits for another one steps it along.
    bool await_ready() { return !Step(); }
    void await_suspend(std::coroutine_handle<promise_type> waiting)
    {
        waiting.promise().ready = [this]
        {
            try
            {
                return !Step();
            }
            catch (...)
            {
                failure = std::current_exception();
                return true;
            }
        };
    }
    void await_resume()
    {
        if (failure) std::rethrow_exception(failure);
    }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
    std::exception_ptr failure; // for the routine that waits for this one
};

/// What a routine may wait for: it goes on at the first step that finds `ready`.
struct Until
{
    std::function<bool()> ready; // none: the next step

    explicit Until(std::function<bool()> ready) : ready(std::move(ready)) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> waiting)
    {
        waiting.promise().ready = std::move(ready);
    }
    void await_resume() const {}
};

inline Until NextFrame() { return Until(nullptr); }
/// Seconds of scaled game time.
Until Seconds(float seconds);
Until RealSeconds(float seconds);

/// Runs its callback when the block or the routine that holds it ends, however it ends.
class AtEnd
{
public:
    explicit AtEnd(std::function<void()> call) : call(std::move(call)) {}
    AtEnd(const AtEnd&) = delete;
    AtEnd& operator=(const AtEnd&) = delete;
    ~AtEnd() { call(); }

private:
    std::function<void()> call;
};

/// A started routine. Copies mean the same one; an empty one is not running.
class RunningRoutine
{
public:
    bool IsRunning() const;
    /// It takes no further step; a routine may stop itself. Its end work has run when this returns, or, when it stops
    /// itself, when its step ends.
    void Stop();

private:
    friend class Routines;
    std::weak_ptr<struct RoutineState> state;
};

/// Steps all started routines once a frame.
class Routines
{
public:
    /// A routine ends with its owner. A failure is logged with `name` and ends it.
    static RunningRoutine Start(Owner owner, Routine routine, std::string name = "routine");
    static void StopAll(const Trackable* owner);
    static void Step();
};
