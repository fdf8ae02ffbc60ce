// A frame of panning, with its drawing list, over a city of 20,000 objects against one of 200. The same 200 are in
// view.
#include "app/Driver.h"
#include "bench/PanFrames.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/view/CameraMoveController.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

#include <cstdio>

namespace
{
/// The camera goes to and fro over 60 units, so that cells come and go all the time.
double Pan(ManualClock& clock)
{
    return PanFrames(clock, 1'800, [](float done)
                     { CameraMoveController::current()->CameraToSelectPoint({std::abs(done - 0.5f) * 120 - 30, 0}); });
}

/// Leaves the map with so many wells, and without the landscape.
void Found(int objects)
{
    SceneEditorManager::Instance().Object().Destroy();
    for (SceneObject* object : Scene::Active().Children())
        if (object->Name() == "TileParent") object->Destroy();
    const auto store = BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("Bench");
    for (int n = 0; n < objects; ++n)
    {
        const Vector2 place = n < 200 ? Vector2{float(n % 50) * 1.6f - 40, float(n / 50) * 2 - 3.8f}
                                      : Vector2{float(n % 400) * 0.8f - 160, float(n / 400) * 0.4f + 12.2f};
        store->BInsert(std::make_shared<GridPoint>(GridPoint{n + 1, 6017, place, 0, {}}));
    }
    SceneObject::Create("SceneRoot").Add<SceneEditorManager>().InitData();
}
} // namespace

int main()
{
    Log::Enable(false);
    ManualClock clock;
    Driver driver;
    driver.EnterCity();
    Time::Use(&clock);
    double best[2] = {1e9, 1e9};
    for (int round = 0; round < 6; ++round)
    {
        Found(round % 2 ? 20'000 : 200);
        best[round % 2] = std::min(best[round % 2], Pan(clock));
    }
    std::printf("a frame over 200 objects: %.0f µs, over 20,000: %.0f µs (%.2f times)\n", best[0], best[1],
                best[1] / best[0]);
}
