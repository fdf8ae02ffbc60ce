#pragma once

#include "records/saves/Buildings.h"

#include <cstdint>
#include <vector>

/// The goods in a building: up to 400 of one kind in each slot. A change is told to whoever shows the building, and
/// marks its record changed.
///
///     const int32_t left = Cargo(warehouse).PutInCargo(10001, 1000);
class Cargo
{
public:
    explicit Cargo(DataHaveBuildingInfo::Warehouse& warehouse);
    explicit Cargo(DataHaveBuildingInfo::Mill& mill);
    explicit Cargo(DataHaveBuildingInfo::TradingPost& post);

    /// Gives what found no room.
    int32_t PutInCargo(int32_t id, int32_t num);
    /// Takes from the last slot on. Gives what was missing.
    int32_t MinusCargo(int32_t id, int32_t num);
    /// The same from the first slot on.
    int32_t MinusValue(int32_t id, int32_t num);

private:
    using Item = DataHaveBuildingInfo::Item;

    Cargo(DataHaveBuildingInfo::Building& building, std::vector<Item>& slots, const char* event)
        : building(building), slots(slots), event(event)
    {
    }
    /// Tells of a change from `num` to `left`, and gives `left`.
    int32_t Moved(int32_t num, int32_t left);

    DataHaveBuildingInfo::Building& building;
    std::vector<Item>& slots;
    const char* event;
};
