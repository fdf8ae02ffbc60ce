// A query and a step for 2,000 walkers, a tenth of them dead, against the same loop over a plain vector.
#include "city/entities/Components.h"
#include "city/entities/Moving.h"

#include <benchmark/benchmark.h>

namespace
{
using namespace Ecs;
constexpr int kWalkers = 2000;

struct Walker
{
    Position position;
    MoveTo order;
    bool isDead;
};

// Walkers stand in rows of 50: number 123 is at 23, 2 and alive. Every tenth is dead, which leaves
// 1,800 of the 2,000 to move.
Walker WalkerNumber(int i)
{
    return {{Vector3(float(i % 50), float(i / 50))},
            {.move = true, .position = {900, 900}, .moveSpeed = 0.4f},
            i % 10 == 0};
}

// Both benchmarks share this step, so they differ only in how they reach the walkers. What Towards
// gives is scaled by 0.4 × 0.016 = 0.0064.
void Walk(Position& position, const MoveTo& order)
{
    position += Towards(position, order.position) * order.moveSpeed * 0.016f;
}

void ByQuery(benchmark::State& state)
{
    EntityManager entities;
    for (int i = 0; i < kWalkers; ++i)
    {
        const Walker walker = WalkerNumber(i);
        const Entity entity = entities.CreateEntity(walker.position, walker.order);
        // Here death is a component of its own, not a flag, and the query leaves out the entities
        // that have it.
        if (walker.isDead) entities.Add<Dead>(entity);
    }
    for (auto _ : state)
    {
        entities.Each<Position, MoveTo>(Without<Dead>(),
                                        [](Entity, Position& at, const MoveTo& order) { Walk(at, order); });
        // Makes the compiler take the written positions as read, so that it can't drop the work.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(ByQuery);

void ByPlainVector(benchmark::State& state)
{
    std::vector<Walker> walkers;
    for (int i = 0; i < kWalkers; ++i) walkers.push_back(WalkerNumber(i));
    // Lets the vector's memory count as known outside; otherwise ClobberMemory needn't cover it.
    benchmark::DoNotOptimize(walkers.data());
    for (auto _ : state)
    {
        for (Walker& walker : walkers)
            if (!walker.isDead) Walk(walker.position, walker.order);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(ByPlainVector);
} // namespace

BENCHMARK_MAIN();
