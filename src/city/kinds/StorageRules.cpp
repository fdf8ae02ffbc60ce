/*
 * Runs the mill's queue of batches and the slots of the warehouse. MeetTieldType chooses the
 * ingredients for a food, and UpdateFoodYield later takes a finished batch's goods from the Cargo
 * and hands out the food. Both buildings count goods twice over: Items are there, Caches are
 * announced and on their way. IsMeet looks at both before it asks for more, and PutInObjects turns
 * announced goods into stored ones.
 */
#include "city/kinds/StorageRules.h"

#include "city/kinds/Deliveries.h"
#include "common/ServerTime.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/Cargo.h"
#include "save/Holdings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

BUILDING_RULES(Mill, MillRules)
BUILDING_RULES(Warehouse, WarehouseRules)

namespace
{
using Ingredients = std::vector<BuildingGoods>;
const std::vector<int32_t> staple = {10001, 10002, 10003, 10004, 10005, 10006, 10017};

/// Adds so much of each of the first items that the player has enough of, until there are `count` ingredients.
void Pick(Ingredients& picked, std::vector<int32_t> items, int32_t amount, size_t count, bool isAtRandom = false)
{
    // At random the list is shuffled by swapping each place, from the last down, with one at or
    // before it. Otherwise the items the player has most of come first, and equal ones keep the
    // order of the list.
    if (isAtRandom)
        for (auto last = static_cast<int32_t>(items.size()) - 1; last > 0; --last)
            std::swap(items[last], items[Random::Range(0, last + 1)]);
    else
        std::ranges::stable_sort(items, std::greater(), Holdings::Free);
    // count is the total, with what earlier calls have picked. The lists used one after the other
    // share no item, so none is picked twice.
    for (const int32_t id : items)
        if (picked.size() < count && Holdings::Free(id) >= amount) picked.push_back({id, amount});
}
} // namespace

int32_t MillRules::MostPlentiful() { return std::ranges::max(staple, {}, Holdings::Free); }

std::vector<BuildingGoods> MillRules::MeetTieldType(int32_t food)
{
    const std::vector<int32_t> rare = {10014, 10008};
    std::vector<int32_t> any = staple;
    any.insert(any.end(), rare.begin(), rare.end());

    Ingredients picked;
    // All or nothing: with fewer than count ingredients the result is empty, which tells the
    // caller that the food can't be cooked.
    const auto complete = [&](const std::vector<int32_t>& items, int32_t amount, size_t count)
    {
        Pick(picked, items, amount, count, food == armyFood);
        return picked.size() == count ? picked : Ingredients();
    };
    switch (food)
    {
    case 10009:
        return complete(staple, 200, 1);
    // The rare item is preferred, not required: if neither reaches 200, two staples fill the
    // batch.
    case 10010:
        Pick(picked, rare, 200, 1);
        return complete(staple, 200, 2);
    case 10011:
        return complete(any, 200, 3);
    case 10012:
        return complete(any, 300, 4);
    // Up to two rare ones, then staples up to five. With one rare item at 400 or more, four
    // staples are needed.
    case 10013:
        Pick(picked, rare, 400, 2);
        return complete(staple, 400, 5);
    // Here a rare item is a must, and the choice is random instead of by plenty.
    case armyFood:
        Pick(picked, rare, 100, 1, true);
        return picked.empty() ? picked : complete(staple, 100, 2);
    default:
        return {};
    }
}

void MillRules::RemoveAtItemInfos(int32_t index)
{
    auto& queue = own.ItemInfos;
    if (index < 0 || index >= std::ssize(queue)) return;
    // startTime is the moment a batch is done, not when it begins. If the first is cancelled, the
    // second gets its full one_time from now; this has to come before the erase, while it is still
    // at index 1.
    if (index == 0 && queue.size() > 1) queue[1].startTime = ZCommonFunction::GetNetworkTime() + queue[1].one_time;
    queue.erase(queue.begin() + index);
    PlayerManager::Send("MillYeildFoodQueue", {own.id});
    AddSaves();
}

/// One on the union's land goes by others' decisions: he has back what he has put in.
void MillRules::Clear()
{
    BuildingRules::Clear();
    // The queue is read after the base has cleared, and only batches still in it are paid back.
    if (own.isunion)
        for (const auto& batch : own.ItemInfos)
            for (const auto [id, num] : batch.resItems) RoleManager::Instance().SetRoleResData(id, num);
}

void MillRules::UpdateFoodYield(int64_t now)
{
    // At most one batch is delivered per call, the first; later ones wait for the next call even
    // if their time is over.
    if (own.ItemInfos.empty() || now < own.ItemInfos.front().startTime) return;
    if (own.isunion && CityManage::Instance().mUserData.unionName.empty()) return; // they wait until he is back
    // A copy, because the entry is erased before its food is handed out.
    const auto batch = own.ItemInfos.front();
    // The ingredients leave the Cargo only now that the batch is done, not when it was queued.
    for (const BuildingGoods& ingredient : batch.resItems) Cargo(own).MinusCargo(ingredient.id, ingredient.num);
    own.ItemInfos.erase(own.ItemInfos.begin());
    PlayerManager::Send("MillYeildFoodQueue", {own.id});
    if (batch.id == armyFood)
        PlayerManager::Send("MillYeildArmyFoodQueue");
    else if (own.isunion)
        PlayerManager::Send("MillUnionYeild", {batch.id, batch.num, batch.resItems});
    else
        RoleManager::Instance().mDataBag.SetItemNumble(batch.id, batch.num);
    PlayerManager::Send("ProcessAssignCountFood", {batch.id, batch.num});
    AddSaves();
    PlayerManager::Send("MillYeildFood", {own.id});
}

void MillRules::AddFood(int32_t food, int32_t num)
{
    // A food not held before starts at 0. MinusFood comes through here with a negative num, so the
    // same event tells of both.
    own.Foods[food] += num;
    PlayerManager::Send("PutInMill", {own.id});
}

int32_t MillRules::GetTheoryResNumble(int32_t itemId) const
{
    return Deliveries::Count(own.Caches, itemId) + Deliveries::Count(own.Items, itemId);
}

bool MillRules::IsMeet(int32_t itemId) const
{
    if (!own.mCropSet.contains(itemId)) return false;
    const auto& setting = own.mCropSet.at(itemId);
    // Goods on their way count towards the wanted amount: with a count of 500, 300 stored and 200
    // announced, it asks for no more. Types 2 and 3 refuse deliveries whatever the amount.
    return GetTheoryResNumble(itemId) < setting.count && setting.type != 2 && setting.type != 3 &&
           Deliveries::HasRoom(own.Items, itemId);
}

int32_t MillRules::PutInObjects(int32_t itemId, int32_t num)
{
    // The whole load is struck off the announced goods, even if part of it finds no room and is
    // returned as left.
    Deliveries::MinusCacheValue(own.Caches, itemId, num);
    const int32_t left = Deliveries::Put(own.Items, itemId, num, false);
    if (left != num) PlayerManager::Send("PutInMill", {own.id});
    return left;
}

int32_t MillRules::MinusValue(int32_t itemId, int32_t num) { return Cargo(own).MinusValue(itemId, num); }

bool WarehouseRules::IsMeet(int32_t itemId, bool isOther)
{
    if (isOther) return Deliveries::Count(own.Items, itemId) > 0;
    // Room is sought in the slots as they will be, or several carriers could be sent for the same
    // space.
    return GetSettingState(itemId) != 2 && Deliveries::HasRoom(TheoryPosItems(), itemId);
}

int32_t WarehouseRules::GetSettingState(int32_t itemId)
{
    // Asking about an item for the first time creates its setting, which is why this isn't const
    // and may save.
    if (own.mSettings.try_emplace(itemId).second) AddSaves();
    return own.mSettings.at(itemId).type;
}

void WarehouseRules::SetSettingState(int32_t itemId)
{
    if (!own.mSettings.contains(itemId)) return;
    int32_t& type = own.mSettings.at(itemId).type;
    // Anything but 1 becomes 1, so a setting in some other state is switched to taking deliveries
    // first.
    type = type == 1 ? 2 : 1;
    AddSaves();
}

std::vector<BuildingGoods> WarehouseRules::TheoryPosItems() const
{
    std::vector<BuildingGoods> slots = own.Items;
    // Works on a copy of the slots, filled by the same capped rule as a real delivery. What
    // doesn't fit is dropped from the forecast.
    for (const BuildingGoods& announced : own.Caches) Deliveries::Put(slots, announced.id, announced.num, true);
    return slots;
}

std::vector<BuildingGoods> WarehouseRules::GetItems() const
{
    std::vector<BuildingGoods> kinds;
    for (const BuildingGoods& slot : own.Items)
        if (slot.num > 0) Deliveries::AddCacheValue(kinds, slot.id, slot.num);
    return kinds;
}

int32_t WarehouseRules::PutInObjects(int32_t itemId, int32_t num)
{
    Deliveries::MinusCacheValue(own.Caches, itemId, num);
    return Store(itemId, num, true);
}

// The way in for announced and unannounced goods alike. It returns what found no room, and sends
// the event only if something went in.
int32_t WarehouseRules::Store(int32_t itemId, int32_t num, bool isCapped)
{
    const int32_t left = Deliveries::Put(own.Items, itemId, num, isCapped);
    if (left != num) PlayerManager::Send("PutInWarehouse", {own.id});
    return left;
}

int32_t WarehouseRules::MinusValue(int32_t itemId, int32_t num) { return Cargo(own).MinusValue(itemId, num); }
