#include "framework/events/ZEventManager.h"

#include <benchmark/benchmark.h>
#include <boost/signals2.hpp>
#include <chrono>

/// How long an event takes to reach its listeners, and the same with Boost.Signals2. Each run measures both, in turns,
/// and shows how many times faster the event is.

namespace
{
struct Listener : Trackable
{
    MsgMesh mMsgMesh{this};
};

double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 1000; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Compare(benchmark::State& state)
{
    const auto count = static_cast<size_t>(state.range(0));
    int64_t heard = 0;
    const auto listener = [&heard](const Args& args) { heard += args.Get<int32_t>(0); };

    // Both look at whether each listener's owner is still there.
    std::vector<Listener> owners(count);
    boost::signals2::signal<void(const Args&)> signal;
    std::vector<std::shared_ptr<int>> tracked(count);
    for (size_t i = 0; i < count; ++i)
    {
        owners[i].mMsgMesh.RegEvent("Renamed", listener);
        tracked[i] = std::make_shared<int>();
        signal.connect(decltype(signal)::slot_type(listener).track_foreign(tracked[i]));
    }

    ZEventManager& bus = ZEventManager::Instance();
    double ours = 0, theirs = 0;
    for (auto _ : state)
    {
        ours += Seconds([&] { bus.Send("Renamed", {1}); });
        theirs += Seconds([&] { signal({1}); });
    }
    benchmark::DoNotOptimize(heard);
    const auto events = static_cast<double>(state.iterations()) * 1000;
    state.counters["ns"] = ours / events * 1e9;
    state.counters["ns Signals2"] = theirs / events * 1e9;
    state.counters["times faster"] = theirs / ours;
}
BENCHMARK(Compare)->Name("Event/listeners")->Arg(1)->Arg(10)->Arg(300)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
