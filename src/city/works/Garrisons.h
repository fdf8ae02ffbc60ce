#pragma once

#include "city/grid/GridPoint.h"
#include "framework/managers/ZManagerTemplate.h"

#include <map>

/// How many soldiers guard a gate of the city's wall, or the great wall's. It isn't saved.
struct GateWallSData
{
    static constexpr int32_t most = 10;

    int64_t id = 0; // of the gate; for the great wall's, of the wonder
    int32_t slodiernum = 1;
};

class Garrisons final : public ZManagerTemplate<Garrisons>
{
public:
    GateWallSData& GetGateWallSData(int64_t id);
    /// None for what is no gate.
    GateWallSData* Of(const GridPoint& gate);
    /// Hires one more for gold, or tells why not.
    void AddSoldier(const GridPoint& gate);

private:
    std::map<int64_t, GateWallSData> GateWallSDataList;
};
