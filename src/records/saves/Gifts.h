#pragma once

#include "records/saves/Save_File.h"

/// The last of the friends' gifts whose goods lie in the bag. The server tells the latest ones again at each login.
struct GiftsInBag final : Save_File
{
    int64_t last = 0; // in all worlds, as an earlier version kept it
    OrderedMap<int32_t, int64_t> byWorld;

    MEMBERS(last, byWorld)
};
