#pragma once

#include "city/grid/GridPoint.h"
#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Garrisons.h"
#include "save/Record.h"

/// The soldiers on the gates.
class Garrisons final : public ZManagerTemplate<Garrisons>
{
public:
    GateWallSData& GetGateWallSData(int64_t id);
    /// None for what is no gate.
    GateWallSData* Of(const GridPoint& gate);
    /// Hires one more for gold, or tells why not.
    void AddSoldier(const GridPoint& gate);
    /// So many join or, below 0, have fallen.
    void Change(int64_t id, int32_t num);

private:
    /// Each gate has a guard again when the game begins.
    static void Refill(DataGarrisons& all);

    Record<DataGarrisons> garrisons{{.resume = Refill}};
};
