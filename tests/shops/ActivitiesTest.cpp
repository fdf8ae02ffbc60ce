#include "config/tables/ShopTables.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_OpenMonthCard.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "protocol/C2G_SteamRecharge.h"
#include "protocol/C2G_SteamRechargeQueryTxn.h"
#include "protocol/F2C_DillWarBeast.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "protocol/F2C_GetSignEveryDay.h"
#include "protocol/F2C_LimitActivityAward.h"
#include "protocol/F2C_OpenMonthCard.h"
#include "protocol/F2C_SignEveryDayData.h"
#include "protocol/F2C_SlgMailDatas.h"
#include "protocol/G2C_AddGold.h"
#include "protocol/G2C_GetTodayAddGold.h"
#include "protocol/G2C_SteamRecharge.h"
#include "protocol/G2C_SteamRechargeQueryTxn.h"
#include "records/Purpose.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/shops/Points.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
class ActivitiesTest : public ServerFixture
{
};

TEST_F(ActivitiesTest, WhatIsRechargedInALimitedActivityIsRewardedOnceByMail)
{
    const auto mails = [this] { return std::ssize(Join().Ask(C2F_SlgMailDatas{.index = 1}).datas); };
    const auto before = mails();
    const struct
    {
        int32_t money;
        int64_t rewards;
        std::vector<int32_t> progress;
    } payments[] = {{499, 0, {499, 0, 0, 0}}, {1, 1, {500, 0, 0, 0}}, {1100, 3, {500, 500, 500, 100}}};
    for (const auto& payment : payments)
    {
        Do([&] { CountPayment(Join().Player(), payment.money); });
        EXPECT_EQ(mails(), before + payment.rewards);
        EXPECT_EQ(Join().Take<F2C_LimitActivityAward>().at(0).moneyList, payment.progress);
    }
}

TEST_F(ActivitiesTest, APackageAndTheSameAmountForAnotherPlayerBringTheCouponsThatAreShown)
{
    const auto pay = [this](Player& receiver, int32_t money)
    {
        const int32_t before = receiver.profile->ava;
        const int64_t order = Join().Ask(C2G_SteamRecharge{.uid = receiver.id, .money = money, .steamId = 1}).transid;
        EXPECT_EQ(Join().Ask(C2G_SteamRechargeQueryTxn{.transid = order}).error, 0);
        return receiver.profile->ava - before;
    };
    EXPECT_EQ(pay(Join("李平").Player(), 6), 6 * 70);
    for (const recharge_avaProperty& package : recharge_avaAsset::Instance().ProList)
    {
        EXPECT_EQ(pay(Join().Player(), package.ID32()), package.ava);
        EXPECT_EQ(package.count, package.ID32()); // the price that the store's players see
    }
}

TEST_F(ActivitiesTest, ADayBeginsWhereThePlayerIs)
{
    const struct Zone
    {
        explicit Zone(const char* name) { setenv("TZ", name, 1), tzset(); }
        ~Zone() { unsetenv("TZ"), tzset(); }
    } zone("CST-8"); // the clock begins at 22:13 in UTC, which is 6:13 on the 15th
    Restart();
    const auto signIn = [this] { return Join().Ask(C2F_GetSignEveryDay{}).error; };
    const auto drill = [this] { return Join().Ask(C2F_DillWarBeast{.heroId = 5}).error; };
    Do([&lord = Join().Player()] { lord.Get<Beasts>().beasts = {{.id = 5, .proId = 1}}; });
    EXPECT_EQ(signIn(), 0);
    EXPECT_NE(signIn(), 0);
    Skip(16 * 3600);
    EXPECT_EQ(drill(), 0);
    EXPECT_NE(drill(), 0);
    Skip(2 * 3600);
    EXPECT_EQ(signIn(), 0);
    EXPECT_EQ(drill(), 0);
    EXPECT_EQ(Join().Ask(C2F_SignEveryDayData{}).items, (std::vector{15, 16}));
}

TEST_F(ActivitiesTest, ThePrivilegeOfMoreGoldRaisesTheDaysLimit)
{
    constexpr int32_t moreGold = 7;
    Player& player = Join().Player();
    Do([&] { player.profile->remainingSum = 100; });
    EXPECT_EQ(Join().Ask(C2G_GetTodayAddGold{}).maxNum, 5'000'000);
    EXPECT_EQ(Join().Ask(C2F_OpenMonthCard{.state = moreGold}).error, 0);
    Join().Ask(C2G_AddGold{.gold = 6'000'000, .state = Purpose::Ordinary});
    EXPECT_EQ(Join().Ask(C2G_GetTodayAddGold{}).num, 500'000);
}

TEST_F(ActivitiesTest, AYearCardBringsItsGiftsByItself)
{
    EXPECT_EQ(Join().Ask(C2F_GetGiftPackAward{.key = "YEARCARD"}).error, 0);
    const int32_t coupons = Join().Player().profile->ava;
    Skip(2 * kDay);
    EXPECT_EQ(Join().Player().profile->ava, coupons + 2 * 50);
}
} // namespace Server
