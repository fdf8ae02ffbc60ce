/*
 * Tells how much of an item is there and how much of it is still free to spend. Of picks the store
 * by the id, Promised adds up the price of requests without an answer, and Free takes the one from
 * the other. Nothing is kept between calls, so the answers follow the stores and the open
 * requests. GoldLeft may itself call Promised, so Promised must not ask Free for gold.
 */
#include "save/Holdings.h"

#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "records/Amounts.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

int32_t Holdings::Of(int32_t itemId)
{
    const CityManage& city = CityManage::Instance();
    if (itemId == GoldItem) return city.GetCityGold();
    if (itemId == CrystalItem) return city.mUserData.crystal;
    if (itemId == ConchItem) return city.mUserData.conch;
    if (itemId == AvaItem) return city.mUserData.ava;
    return itemAsset::Instance().Find(itemId) ? RoleManager::Instance().mDataBag.GetItemNumble(itemId) : InBag(itemId);
}

int32_t Holdings::Free(int32_t itemId)
{
    // Gold and crystals go through HotManage, because debts and payments on their way count
    // against them too.
    const int64_t left = itemId == GoldItem      ? HotManage::Instance().GoldLeft(CityManage::oldBarracksId)
                         : itemId == CrystalItem ? HotManage::Instance().CrystalLeft()
                                                 : Of(itemId) - Promised(itemId);
    // With 50 in store and 80 promised, 0 is free. The comparison is made in 64 bits, before the
    // value is narrowed.
    return static_cast<int32_t>(std::max<int64_t>(0, left));
}

int64_t Holdings::Promised(int32_t itemId)
{
    int64_t promised = 0;
    // Gold joins the other goods of the price, so one comparison of ids serves both. A row that
    // isn't found costs nothing. 20 soldiers at 150 each add 3000.
    const auto add = [&](const auto* row, int32_t times = 1)
    {
        if (!row) return;
        const Amounts price = Amounts(row->need_res).And(GoldItem, row->gold);
        for (const auto [id, num] : price)
            if (id == itemId) promised += int64_t{num} * times;
    };
    const CityManage& city = CityManage::Instance();
    Unanswered& orders = Unanswered::Instance();
    orders.Each<C2F_DrillSoldier>([&](const auto& drill)
                                  { add(Soldier_DrillAsset::Instance().Find(drill.proId), drill.num); });
    orders.Each<C2F_UpLevelTechnology>(
        [&](const auto& study)
        {
            // Priced by the row of the level already known, 0 for a new study; a building below is
            // priced by the level it rises to, so from 3 by row 4.
            const auto known = city.GetTechnologyNull(study.proId);
            add(TechnologyAsset::Instance().GetTech(study.proId, known ? known->level : 0));
        });
    orders.Each<C2F_UpLevelBuildins>(
        [&](const auto& upgrade)
        {
            const int32_t kind = BuildingDataAsset::Instance().GetProperty(upgrade.proId).build_type;
            const auto building = city.GetSceneBuilding(upgrade.proId);
            add(BuildingLvAsset::Instance().GetBuild(kind, building ? building->level + 1 : 1));
        });
    orders.Each<C2F_SendFriendsResources>([&](const auto& gift)
                                          { promised += gift.itemid == itemId ? Gifts::AmountOf(itemId) : 0; });
    return promised;
}

int32_t Holdings::InBag(int32_t itemId)
{
    const auto stack = CityManage::Instance().GetFeifBagItem(itemId);
    return stack ? stack->num : 0;
}
