#pragma once

#include <cstdint>

/// Work that takes its time.
namespace TimedWork
{
/// What can be finished at once.
enum SpeedType : int32_t
{
    Ttaxes = 1,
    Wonder,
    Grop, // crops
    Industrial,
};

/// The price in crystals for `time` seconds, for each of `count` that wait; 100 for any other kind.
int32_t TimeToCrystal(int32_t time, int32_t kind, int32_t count);

/// Lets the player choose items that shorten a work. `type` 1 or 2: building, 3: training, 4: research.
void SendBuildUpLv(int32_t type, int64_t proid);
/// Whether he has any for that type.
bool HasItemFor(int32_t type);

/// Once a second: the buildings' workers bring their goods.
void UpdateCityWorker();
} // namespace TimedWork
