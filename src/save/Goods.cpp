/*
 * Books gains and losses of goods in both counts. SetRoleResData offers a gain to the warehouses
 * and then passes the full amount to the bag; MinusRoleResData takes a loss from both in the same
 * order. Gold and crystal branch off in SetResToBag, as role data holds them and not a stack in
 * the bag. A caller that uses SetResToBag, MinusResToBag or MinusWarehouseGoods directly changes
 * one count and has to see to the other itself.
 */
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/Cargo.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>

// Goods are counted twice: the bag has the total of what the player owns, and the warehouses hold the same goods as far
// as they have room.

namespace
{
constexpr int32_t gold = 10035;    // belongs to the player's profile
constexpr int32_t crystal = 10043; // lies in the warehouses only

/// Some goods lie in no warehouse.
bool IsStored(int32_t id)
{
    constexpr int32_t others[] = {gold, 10009, 10010, 10011, 10012, 10013, 10025, 10034, 10042};
    // Both ends of the range belong to it: 20001 and 20006 are kept out, 20007 is stored.
    return std::ranges::find(others, id) == std::end(others) && (id < 20001 || id > 20006);
}

void TakeFromWarehouses(int32_t id, int32_t num, int32_t (Cargo::*take)(int32_t id, int32_t num))
{
    // What one call returns is what the next warehouse is asked for: if 100 are wanted and the
    // first returns 40, the second is asked for 40. At 0 the rest are skipped, and what is still
    // missing after the last one is not reported.
    RoleManager::Instance().mHaveHouserInfo.mWarehouses->Each(
        [&](DataHaveBuildingInfo::Warehouse& warehouse)
        {
            if (num > 0) num = (Cargo(warehouse).*take)(id, num);
        });
}
} // namespace

int32_t BagRecord::GetItemNumble(int32_t id)
{
    if (id == gold) return CityManage::Instance().mUserData.gold;
    const DataBag::BagItem* item = Find(id);
    return item ? item->num : 0;
}

int32_t BagRecord::GetAllItemNumble()
{
    int32_t count = 0;
    for (const DataBag::BagItem& item : (*this)->Bags) count += item.num;
    return count;
}

// Adds to the stack; num is not the new total. PayOwed comes first, so the event and the stack see
// what it leaves of the amount.
void BagRecord::SetItemNumble(int32_t id, int32_t num)
{
    if (id == gold) return;
    num = RoleManager::Instance().mArchiveDataList.PayOwed(id, num);
    PlayerManager::Send("SendBagItemEvent", {id, num, true});
    if (DataBag::BagItem* item = Find(id))
        item->num += num;
    else
        (*this)->Bags.push_back({id, num});
    AddSaves();
}

void BagRecord::MinusItem(int32_t id, int32_t num)
{
    PlayerManager::Send("SendBagItemEvent", {id, num, false});
    DataBag::BagItem* item = Find(id);
    if (!item) return;
    // A stack of 30 that loses 50 stays in the list with 0.
    item->num = std::max(0, item->num - num);
    AddSaves();
}

// The pointer leads into the vector, so it must not be used after a push_back.
DataBag::BagItem* BagRecord::Find(int32_t id)
{
    auto& items = (*this)->Bags;
    const auto found = std::ranges::find(items, id, &DataBag::BagItem::id);
    return found == items.end() ? nullptr : &*found;
}

void RoleManager::SetRoleResData(int32_t id, int32_t num)
{
    if (num == 0) return;
    int32_t left = IsStored(id) ? num : 0;
    mHaveHouserInfo.mWarehouses->Each(
        [&](DataHaveBuildingInfo::Warehouse& warehouse)
        {
            // PutInCargo returns what found no room. Of 500 with room for 300, left ends at 200,
            // yet the bag still gets 500.
            if (left > 0 && OwnedBuildings::IsAllMeet(warehouse)) left = Cargo(warehouse).PutInCargo(id, left);
        });
    SetResToBag(id, num);
}

void RoleManager::SetResToBag(int32_t id, int32_t num)
{
    if (id == crystal) return SetRoleData(CrystalChange, num, false);
    if (id != gold) return mDataBag.SetItemNumble(id, num);
    PlayerManager::Send("UseAddGoldChangeEvent", {num, true});
    SetRoleData(GoldChange, num, false);
}

void RoleManager::MinusRoleResData(int32_t id, int32_t num)
{
    if (IsStored(id)) TakeFromWarehouses(id, num, &Cargo::MinusCargo);
    MinusResToBag(id, num);
}

void RoleManager::MinusResToBag(int32_t id, int32_t num)
{
    if (id == crystal) return;
    if (id == gold) PlayerManager::Send("UseAddGoldChangeEvent", {num, false});
    mDataBag.MinusItem(id, num);
}

void RoleManager::MinusWarehouseGoods(int32_t id, int32_t num) { TakeFromWarehouses(id, num, &Cargo::MinusValue); }

std::vector<DataHaveBuildingInfo::Item> RoleManager::GetAllWarehouseGoods()
{
    OrderedMap<int32_t, int32_t> goods;
    mHaveHouserInfo.mWarehouses->Each(
        [&](const DataHaveBuildingInfo::Warehouse& warehouse)
        {
            for (const DataHaveBuildingInfo::Item& item : warehouse.Items)
                if (item.num > 0) goods[item.id] += item.num;
        });
    std::vector<DataHaveBuildingInfo::Item> list;
    for (const auto& [id, num] : goods) list.push_back({id, num});
    return list;
}

int32_t RoleManager::GetBagCantUseCount()
{
    // Falls below 0 when warehouses stop working: two of them without an expansion hold 24'000, so
    // 30'000 goods give -6'000.
    return mHaveHouserInfo.GetWarehouseWorkingCount() - mDataBag.GetAllItemNumble();
}
