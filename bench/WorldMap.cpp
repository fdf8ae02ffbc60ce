// Loading the world's land, against reading its file's bytes.

#include "engine/files/Files.h"
#include "world/grid/WorldGrid.h"

#include <benchmark/benchmark.h>

namespace
{
const std::filesystem::path file = BUILD_DIR "/content/MapData/Map/world.map";

// The lower bound for LoadGrid. A missing file makes value() throw, so that no empty read is
// timed.
void ReadBytes(benchmark::State& state)
{
    for (auto _ : state) benchmark::DoNotOptimize(Files::Read(file).value().size());
}
BENCHMARK(ReadBytes)->Unit(benchmark::kMillisecond);

// Asking for the size of the finished grid keeps the compiler from dropping the work.
void LoadGrid(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(WorldGrid::Read(file, WorldCells::columns, WorldCells::rows).Bytes().size());
}
BENCHMARK(LoadGrid)->Unit(benchmark::kMillisecond);
} // namespace

BENCHMARK_MAIN();
