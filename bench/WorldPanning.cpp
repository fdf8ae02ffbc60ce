// A frame of panning over the world map, with its drawing list, at the far corner against one at the start; and the
// memory after crossing the map ten times against that after once.
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "bench/PanFrames.h"
#include "engine/drawing/Camera.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "world/scene/WorldTiles.h"
#include "world/WorldManage.h"

#include <cstdio>
#include <malloc.h>

namespace
{
/// The camera goes from one cell to another in so many frames.
double Pan(ManualClock& clock, Vector2Int from, Vector2Int to, int frames)
{
    const Vector2 start = WorldManage::GetMapTileToWorld(from), way = WorldManage::GetMapTileToWorld(to) - start;
    return PanFrames(clock, frames,
                     [&](float done) { Camera::Main()->Object().SetWorldPosition({start + way * done, -1000}); });
}

double MegabytesInUse()
{
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}
} // namespace

int main()
{
    Log::Enable(false);
    ManualClock clock;
    Driver driver;
    driver.EnterCity();
    DriverCommands::Run(driver, "world 100 100");
    Time::Use(&clock);

    double near = 1e9, far = 1e9;
    for (int round = 0; round < 3; ++round)
    {
        near = std::min(near, Pan(clock, {6, 14}, {106, 14}, 1'500));
        far = std::min(far, Pan(clock, {3894, 1986}, {3994, 1986}, 1'500));
    }
    std::printf("a frame at the start: %.0f µs, at the far corner: %.0f µs (%.2f times)\n", near, far, far / near);

    std::printf("with %zu sprites, shown or waiting\n", WorldTiles::Instance().SpriteCount());

    double once = 0;
    for (int crossing = 1; crossing <= 10; ++crossing)
    {
        Pan(clock, {6, 14}, {3994, 1986}, 250); // faster than a view a frame
        if (crossing == 1) once = MegabytesInUse();
    }
    std::printf("memory after one crossing: %.1f MB, after ten: %.1f MB (%.3f times)\n", once, MegabytesInUse(),
                MegabytesInUse() / once);
}
