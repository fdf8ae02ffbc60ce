/*
 * Puts goods into the slots of a warehouse, mill or trading post and takes them out. Each
 * operation works out what is left of the requested amount and hands it to Moved, which marks the
 * building's record and sends its event only when something has moved.
 */
#include "save/Cargo.h"

#include "framework/PlayerManager.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <ranges>

namespace
{
constexpr int32_t roomOfSlot = 400;

int32_t Take(auto&& slots, int32_t id, int32_t num)
{
    for (DataHaveBuildingInfo::Item& slot : slots)
    {
        if (slot.id != id || slot.num <= 0) continue;
        const int32_t taken = std::clamp(num, 0, slot.num);
        slot.num -= taken;
        num -= taken;
    }
    return num;
}
} // namespace

Cargo::Cargo(DataHaveBuildingInfo::Warehouse& warehouse) : Cargo(warehouse, warehouse.Items, "PutInWarehouse") {}
Cargo::Cargo(DataHaveBuildingInfo::Mill& mill) : Cargo(mill, mill.Items, "PutInMill") {}
Cargo::Cargo(DataHaveBuildingInfo::TradingPost& post) : Cargo(post, post.Items, "PutInTradingPost") {}

int32_t Cargo::PutInCargo(int32_t id, int32_t num)
{
    int32_t left = num;
    const auto fill = [&](Item& slot)
    {
        // The inner max keeps the upper bound of clamp from falling below the lower one when a
        // slot holds more than 400.
        const int32_t put = std::clamp(left, 0, std::max(0, roomOfSlot - slot.num));
        slot.num += put;
        left -= put;
    };
    // Slots that already hold the kind come first, so empty ones are used only for the rest. Of
    // 1000 with one slot at 300, that slot takes 100, then three empty ones take 400, 400 and 100.
    for (Item& slot : slots)
        if (slot.id == id) fill(slot);
    for (Item& slot : slots)
    {
        if (left <= 0 || slot.num > 0) continue;
        slot = {.id = id};
        fill(slot);
    }
    return Moved(num, left);
}

int32_t Cargo::MinusCargo(int32_t id, int32_t num) { return Moved(num, Take(std::views::reverse(slots), id, num)); }
int32_t Cargo::MinusValue(int32_t id, int32_t num) { return Moved(num, Take(slots, id, num)); }

int32_t Cargo::Moved(int32_t num, int32_t left)
{
    if (left == num) return left;
    RoleManager::Instance().mHaveHouserInfo.AddSaves(building);
    PlayerManager::Send(event, {building.id});
    return left;
}
