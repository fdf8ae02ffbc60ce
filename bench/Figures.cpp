// A frame's work for 200 and for 2,000 playing animators, and how often it allocates.
#include "assets/frames/AnimatorUtility.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

namespace
{
size_t allocations = 0;
}
// Replaces the global operator for the whole program, so allocations inside the engine and the
// libraries count too. It has to stand outside the unnamed namespace to do so.
void* operator new(size_t size)
{
    ++allocations;
    return std::malloc(size);
}
// The memory comes from malloc, so both forms of delete must hand it to free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace
{
void Playing(benchmark::State& state)
{
    ManualClock clock;
    Time::Use(&clock);
    Frames frames;
    for (int i = 0; i < 8; ++i)
        frames.push_back(std::make_shared<SpriteData>(SpriteData{
            .sprite = std::make_shared<Sprite>("step", std::make_shared<Texture>(64, 64)), .scale = {1, 1}}));
    // All figures share this one set of eight pictures.
    const auto atlas = std::make_shared<Animationble>(frames);
    atlas->speed = 0.8f;
    for (int i = 0; i < state.range(); ++i)
    {
        auto& figure = SceneObject::Create("figure", &Scene::Active()).Add<FrameAnimatorModes>();
        figure.AddAnimator(std::make_shared<AnimatorMode>(AnimatorMode{"walk", atlas}));
        figure.SetAnimator(i % 8, "walk", 0, -1, 1);
    }
    const auto frame = [&]
    {
        // Time moves by exactly a sixtieth of a second a frame, however long the frame really
        // takes.
        clock.Advance(1.0 / 60);
        Time::NextFrame();
        Scene::Update();
    };
    // One frame runs before the count is read, so what is allocated only at the first one isn't
    // included.
    frame();
    const size_t before = allocations;
    for (auto _ : state) frame();
    // Divided by the iterations: 600 allocations in 300 frames show as 2.
    state.counters["allocations"] = benchmark::Counter(allocations - before, benchmark::Counter::kAvgIterations);
    Scene::Clear();
    // The clock is a local variable, so Time must let go of it before the function returns.
    Time::Use(nullptr);
}
BENCHMARK(Playing)->Arg(200)->Arg(2000);
} // namespace

BENCHMARK_MAIN();
