// Laying the 2,000th piece of a network of streets, against the 20th. Each is taken up again outside the measured time.
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/paths/PathFinder.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "save/RoleManager.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace
{
/// Streets of 60 cells, which wind to and fro with two cells between them.
Vector2 PlaceOf(int piece)
{
    // Of 62 pieces, 60 make a street and the last two lead to the next one. Piece 61 lies at (29,
    // -48): `i` stays at 59, and `along - i` is 2. Piece 62 follows at (29, -47) and starts street
    // 1, which runs back.
    const int street = piece / 62, along = piece % 62, i = std::min(along, 59);
    return MapCommonMethod::CellToWrold({street % 2 ? 29 - i : i - 30, 3 * street + along - i - 50});
}

void LayPiece(benchmark::State& state)
{
    constexpr int32_t kRoad = 2001;
    RoleManager::Instance().mBuildIdId->id = 0;
    MapCommonMethod::InitMapBound(200, 200);
    BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("Bench");
    auto& grid = SceneObject::Create("Grid").Add<SceneEditorManager>();
    grid.InitData();
    grid.Object().Add<PathFinder>().InitMap();
    // For 20, pieces 0 to 18 are laid beforehand, and piece 19 is the one measured.
    const int last = int(state.range()) - 1;
    for (int piece = 0; piece < last; ++piece) grid.CreateBuild(kRoad, PlaceOf(piece));

    for (auto _ : state)
    {
        // Only the laying counts, as the benchmark takes its time from SetIterationTime.
        const auto began = std::chrono::steady_clock::now();
        const GridPointPtr road = grid.CreatBuildData(kRoad, PlaceOf(last));
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
        // Taking the piece up again lets the next iteration lay it on the same network, which
        // would otherwise already have it.
        grid.ClearGridData(road);
        ZTimerController::Machine().Update();
    }
    Scene::Clear();
}
BENCHMARK(LayPiece)->Arg(20)->Arg(2000)->UseManualTime()->Iterations(20'000)->Unit(benchmark::kMicrosecond);
} // namespace

int main(int count, char** arguments)
{
    // The folder has to last until the benchmarks are done, so it belongs to main. They run last,
    // once the tables are loaded.
    const TempFolder folder;
    Log::Enable(false);
    Platform::Get().writableFolder = folder.path;
    CsvProvider::Instance().Load(CsvPacker::FromFile(Files::Read(BUILD_DIR "/served/korvale/CsvPacked.file").value()));
    ZEventManager::Instance().Init();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
