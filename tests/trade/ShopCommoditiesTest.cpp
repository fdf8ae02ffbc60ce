/*
 * Checks how held goods are counted, dated and unlocked, with a small table and a clock set by
 * hand. Both tests write to state shared by the whole program, so each first sets what it reads.
 */
#include "trade/ShopCommodities.h"
#include "config/tables/ShopTables.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

TEST(ShopCommoditiesTest, CountsAndDatesWhatIsHeld)
{
    ShopDataAsset::ResetTables("people\nid,type,time\n1,1,\n2,2,60\n3,2,");
    PlayerManager::SetNetTime(5'000'000);
    shopCommodityList held;
    ShopCommodities::Add(held, 1, 3);
    ShopCommodities::Add(held, 2, 1);
    ShopCommodities::Add(held, 3, 1);
    ShopCommodities::Add(held, 1, 2);
    // The clock runs in milliseconds and the end is in seconds: 5000 + 60 = 5060, or 0 for goods
    // without a time. Adding id 1 again joins its first entry: 3 + 2 = 5.
    EXPECT_THAT(held.shopList, ElementsAre(FieldsAre(1, 0, 5, 0), FieldsAre(2, 1, 1, 5060), FieldsAre(3, 1, 1, 0)));

    // An entry that falls to zero is taken out, and id 9, which isn't held, changes nothing.
    ShopCommodities::Minus(held, 1, 4);
    ShopCommodities::Minus(held, 2, 1);
    ShopCommodities::Minus(held, 9, 1);
    EXPECT_THAT(held.shopList, ElementsAre(FieldsAre(1, 0, 1, 0), FieldsAre(3, 1, 1, 0)));
    ShopCommodities::Minus(held, 3, 1);
    ShopCommodities::Minus(held, 1, 1);
    EXPECT_THAT(held.shopList, IsEmpty());
}

TEST(ShopCommoditiesTest, UnlocksByFlagOrTime)
{
    PlayerManager::SetNetTime(5'000'000);
    CityManage::Instance().mShopCommodityList.dataList = {{.shopCommodityId = 1, .flag = 1},
                                                          {.shopCommodityId = 2},
                                                          {.shopCommodityId = 3, .timeend = 5001},
                                                          {.shopCommodityId = 4, .flag = 1, .timeend = 5000}};
    std::string unlocked;
    // 3 ends at 5001, a second ahead, and needs no flag; 4 has one, but its end at 5000 has come.
    // 5 isn't listed.
    for (const int id : {1, 2, 3, 4, 5}) unlocked += ShopCommodities::IsUnlock(id) ? "y" : "n";
    EXPECT_EQ(unlocked, "ynynn");
}
