/*
 * Checks the places where gold waits to be taken, and makes a hint out of those that have some; it
 * only reads the records and collects nothing.
 */
#include "city/economy/ReadyGold.h"

#include "city/economy/Yields.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ShopTables.h"
#include "engine/time/LocalTime.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
/// On some days, and for a newcomer's first time.
bool IsForSigningIn()
{
    const F2C_SignEveryDayData& month = CityManage::Instance().mSignEveryDayData;
    const SigninDataProperty* today = SigninDataAsset::Instance().Find(LocalTime().tm_mday);
    return !month.isGet && (month.items.empty() || (today && today->task_awarde == GoldItem));
}

bool IsInHouses()
{
    bool isDue = false;
    // `isDue` is tested first, so once a house is found the others cost no further checks.
    RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
        [&](Yields::House& house)
        { isDue = isDue || (house.isTaxes && Yields::MayBeTaxed(house) && Yields::TaxOf(house).hasGoods); });
    return isDue;
}
} // namespace

bool ReadyGold::IsInChest()
{
    constexpr int64_t worthAWalk = 200; // seconds; 600 gold
    const UserData& lord = CityManage::Instance().mUserData;
    // With a total of 100 the chest counts after 100 seconds, with 3600 after 200; a total of 0
    // never does.
    return lord.guajitotaltime > 0 && ZCommonFunction::GetNetworkTime() - lord.guajistarttime >=
                                          std::min<int64_t>(lord.guajitotaltime, worthAWalk);
}

std::string ReadyGold::Hint()
{
    std::string hint;
    // Each sentence brings its own leading space, so the hint can follow other text; it is empty
    // when nothing waits.
    for (const auto& [isThere, key] : {std::pair{IsForSigningIn(), "点右上角的“签到”。"},
                                       {IsInChest(), "点左下角的挂机奖励。"},
                                       {IsInHouses(), "点房顶的铜钱收税。"}})
        if (isThere) hint += " " + ZCommonFunction::TranslationString(key);
    return hint;
}
