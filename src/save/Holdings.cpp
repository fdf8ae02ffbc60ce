#include "save/Holdings.h"

#include "config/tables/ItemTables.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

int32_t Holdings::Of(int32_t itemId)
{
    const CityManage& city = CityManage::Instance();
    if (itemId == GoldItem) return city.GetCityGold();
    if (itemId == CrystalItem) return city.mUserData.crystal;
    if (itemId == ConchItem) return city.mUserData.conch;
    if (itemId == AvaItem) return city.mUserData.ava;
    return itemAsset::Instance().Find(itemId) ? RoleManager::Instance().mDataBag.GetItemNumble(itemId) : InBag(itemId);
}

int32_t Holdings::InBag(int32_t itemId)
{
    const auto stack = CityManage::Instance().GetFeifBagItem(itemId);
    return stack ? stack->num : 0;
}
