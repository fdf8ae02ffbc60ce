#include "engine/scene/Collider.h"
#include "engine/scene/Scene.h"
#include "framework/events/MsgMesh.h"
#include "framework/timers/ZTimerController.h"

#include <benchmark/benchmark.h>
#include <chrono>

/// How long a scene takes to leave, against the time it took to fill it. Both do the same for each object, however many
/// there are; but when a large scene is left, its objects have to come back into the processor's caches.

namespace
{
/// Stands in every list that a scene keeps.
struct Walker final : Component
{
    MsgMesh mMsgMesh{this};

    static Routine Walk()
    {
        for (;;) co_await NextFrame();
    }
    void OnCreate() override
    {
        StartRoutine(Walk());
        mMsgMesh.RegEvent("SeasonChanged", [](const Args&) {});
        mMsgMesh.RegTimer([](Timer_Logic&) { return 1.0f; }, 1);
    }
    void OnUpdate() override {}
    void OnLateUpdate() override {}
};

double Seconds(const auto& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Compare(benchmark::State& state)
{
    const int64_t count = state.range(0);
    const auto fill = [count]
    {
        for (int64_t i = 0; i < count; ++i) SceneObject::Create("Walker").Add<Walker>().Object().Add<BoxCollider>();
    };
    const auto leave = []
    {
        Scene::Clear();
        Scene::Update();
        Scene::LateUpdate();
        Routines::Step();
        ZTimerController::Machine().Update();
    };
    double filling = 0, leaving = 0;
    for (auto _ : state)
    {
        filling += Seconds(fill);
        leaving += Seconds(leave);
    }
    const auto objects = static_cast<double>(state.iterations() * count);
    state.counters["ns to make"] = filling / objects * 1e9;
    state.counters["ns to leave"] = leaving / objects * 1e9;
    state.counters["leaving by making"] = leaving / filling;
}
BENCHMARK(Compare)->Name("Scene/objects")->Arg(2'500)->Arg(10'000)->Arg(40'000)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
