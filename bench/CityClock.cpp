// A pass of the city's clock over 5,000 buildings against 500: half of them houses, half kilns at work.
#include "city/economy/CityClock.h"
#include "common/ServerTime.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/events/ZEventManager.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>

namespace
{
// Only the passes in the last loop are timed. Google Benchmark may call this function several
// times for one argument, and the buildings stay in the record between calls.
void Pass(benchmark::State& state)
{
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // Starts at what is there already, two buildings for each house: after the run with 500, the
    // 250 houses give 500, and the next pair gets ids 501 and 502. As nothing is removed, the
    // smaller argument has to run first.
    for (auto id = std::ssize(*owned.mHouses) * 2; id < state.range(); id += 2)
    {
        const auto house = std::make_shared<DataHaveBuildingInfo::House>();
        const auto kiln = std::make_shared<DataHaveBuildingInfo::Kiln>();
        house->id = id + 1;
        kiln->id = id + 2;
        house->people_count = kiln->isWork = 1;
        house->startTime = kiln->startTime = ZCommonFunction::GetNetworkTime();
        house->taxesNeedTime = kiln->totalTime = 3600;
        owned.Add(house);
        owned.Add(kiln);
    }
    for (auto _ : state) CityClock::CityThread();
}
BENCHMARK(Pass)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
} // namespace

int main(int count, char** arguments)
{
    // Declared first, so the folder outlasts everything else in main.
    const TempFolder folder;
    Log::Enable(false);
    Platform::Get().writableFolder = folder.path;
    ZEventManager::Instance().Init();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
