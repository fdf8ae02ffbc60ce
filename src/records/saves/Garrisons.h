#pragma once

#include "records/saves/Save_File.h"

/// How many soldiers guard a gate of the city's wall, or the great wall's.
struct GateWallSData
{
    static constexpr int32_t most = 10;

    int64_t id = 0; // of the gate; for the great wall's, of the wonder
    int32_t slodiernum = 1;

    MEMBERS(id, slodiernum)
};

/// The garrisons, which the player has paid for.
struct DataGarrisons final : Save_File
{
    OrderedMap<int64_t, GateWallSData> GateWallSDataList; // by gate

    MEMBERS(GateWallSDataList)
};
