#pragma once

#include "records/saves/Buildings.h"

/// One of the player's lands, as the records of his buildings name it.
struct Land
{
    int64_t barracksId = 0; // 0: the main city
    bool isunion = false;   // his share of the union's farm

    static Land Of(const DataHaveBuildingInfo::Building& building) { return {building.barracksId, building.isunion}; }
    bool operator==(const Land&) const = default;
};
