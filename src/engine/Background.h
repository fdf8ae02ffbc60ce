#pragma once

#include "engine/scene/Routine.h"

#include <atomic>
#include <future>
#include <memory>
#include <thread>

/// How much of it is under way, so that whoever moves the clock by hand gives it time.
class BackgroundCount
{
public:
    BackgroundCount() { ++underWay; }
    ~BackgroundCount() { --underWay; }
    BackgroundCount(const BackgroundCount&) = delete;

    static bool AnyUnderWay() { return underWay > 0; }

private:
    inline static std::atomic<int> underWay = 0;
};

/// Work on another thread that a routine waits for. It only moves bytes: reads, unzips, digests. It touches nothing of
/// the game.
///
///     Background reading([file] { return Files::Read(file); });
///     const auto bytes = co_await reading;  // throws what the work throws
///
/// It can't be broken off: whoever drops it waits for its end.
template <class Work>
class [[nodiscard]] Background
{
public:
    explicit Background(Work work)
    {
        std::packaged_task<std::invoke_result_t<Work&>()> task(std::move(work));
        result = task.get_future();
        // It counts until its result can be seen.
        thread = std::jthread(
            [task = std::move(task), count = std::make_unique<BackgroundCount>()]() mutable
            {
                task();
                count.reset();
            });
    }

    bool IsOver() const { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

    struct Wait
    {
        Background& work;
        bool await_ready() const { return work.IsOver(); }
        void await_suspend(std::coroutine_handle<Routine::promise_type> waiting) const
        {
            waiting.promise().ready = [&work = work] { return work.IsOver(); };
        }
        auto await_resume() const
        {
            work.thread.join(); // its stack isn't kept while the routine goes on
            return work.result.get();
        }
    };
    Wait operator co_await() & { return {*this}; }
    Wait operator co_await() && = delete; // the compiler destroys what a temporary has captured twice

private:
    std::future<std::invoke_result_t<Work&>> result;
    std::jthread thread;
};
