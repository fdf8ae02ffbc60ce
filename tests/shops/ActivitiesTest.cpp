/*
 * Checks the server's rules for payments, sign-ins, cards and privileges by sending requests as a
 * player and comparing the answers, mails and profile that follow. Join() without a name gives the
 * same player throughout a test, so later requests build on what earlier ones left behind.
 * Profiles are prepared inside Do, and Skip moves the clock on, which is how the tests reach new
 * days, month ends and expiry dates. The two tests about paying with real money set
 * platform.offers first, since the answers depend on it.
 */
#include "config/tables/ActivityTables.h"
#include "config/tables/ShopTables.h"
#include "engine/files/Settings.h"
#include "protocol/C2F_activity_mall.h"
#include "protocol/C2F_ArenaAdAddCount.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_FeifTasks.h"
#include "protocol/C2F_GetAdTimerAward.h"
#include "protocol/C2F_GetFeifTask.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_GetVipItem.h"
#include "protocol/C2F_OpenMonthCard.h"
#include "protocol/C2F_Shopping_mall.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "protocol/C2G_SteamRecharge.h"
#include "protocol/C2G_SteamRechargeQueryTxn.h"
#include "protocol/F2C_LimitActivityAward.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/Purpose.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/shops/Points.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
// Adds nothing to ServerFixture; a type of its own gives these tests their suite name.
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
    // The payments add up to 499, 500 and 1600. A stage fills to 500 before the next one begins,
    // so 1600 reads 500, 500, 500, 100 and has earned three mails. The mails are counted from the
    // start of the test: the last step expects 3, of which 2 are new.
    for (const auto& payment : payments)
    {
        Do([&] { CountPayment(Join().Player(), payment.money); });
        EXPECT_EQ(mails(), before + payment.rewards);
        EXPECT_EQ(Join().Take<F2C_LimitActivityAward>().at(0).moneyList, payment.progress);
    }
}

TEST_F(ActivitiesTest, APackageAndTheSameAmountForAnotherPlayerBringTheCouponsThatAreShown)
{
    Settings::Set("platform.offers=true");
    const auto pay = [this](Player& receiver, int32_t money)
    {
        // The default player places the order but uid names the receiver, so the gain is read from
        // the receiver's profile, and only after the query for that order has been answered.
        const int32_t before = receiver.profile->ava;
        const int64_t order = Join().Ask(C2G_SteamRecharge{.uid = receiver.id, .money = money, .steamId = 1}).transid;
        EXPECT_EQ(Join().Ask(C2G_SteamRechargeQueryTxn{.transid = order}).error, 0);
        return receiver.profile->ava - before;
    };
    EXPECT_EQ(pay(Join("李平").Player(), 6), 6 * 70);
    // A row's id is also its price. Paying that sum for oneself brings the row's own ava, while
    // the 6 paid for another player above went by the plain rate of 70 each, which makes 420.
    for (const recharge_avaProperty& package : recharge_avaAsset::Instance().ProList)
    {
        EXPECT_EQ(pay(Join().Player(), package.ID32()), package.ava);
        EXPECT_EQ(package.count, package.ID32()); // the price that the store's players see
    }
}

TEST_F(ActivitiesTest, WhereNothingIsOfferedNobodyIsPaidForHisWordThatHeHasPaidOrWatched)
{
    Settings::Set("platform.offers=false");
    constexpr int32_t watchedForGold = 7;
    Guest& cheat = Join();
    EXPECT_NE(cheat.Ask(C2G_SteamRecharge{.uid = cheat.Player().id, .money = 100, .steamId = 1}).error, 0);
    EXPECT_NE(cheat.Ask(C2F_GetAdTimerAward{.state = watchedForGold}).error, 0);
    EXPECT_NE(cheat.Ask(C2F_WildMonsterAdAddCount{}).error, 0);
    EXPECT_NE(cheat.Ask(C2F_ArenaAdAddCount{}).error, 0);
}

TEST_F(ActivitiesTest, ADayBeginsWhereThePlayerIs)
{
    // Holds a time zone for the length of the test. tzset makes the C library read TZ again, and
    // the destructor calls it too, so that the zone does not reach into later tests. In POSIX
    // notation the sign is reversed: CST-8 is eight hours ahead of UTC.
    const struct Zone
    {
        explicit Zone(const char* name)
        {
            setenv("TZ", name, 1);
            tzset();
        }
        ~Zone()
        {
            unsetenv("TZ");
            tzset();
        }
    } zone("CST-8"); // the clock begins at 22:13 in UTC, which is 6:13 on the 15th
    // Has to follow the change of zone, so that the server starts under it.
    Restart();
    const auto signIn = [this] { return Join().Ask(C2F_GetSignEveryDay{}).error; };
    const auto drill = [this] { return Join().Ask(C2F_DillWarBeast{.heroId = 5}).error; };
    Do([&lord = Join().Player()] { lord.Get<Beasts>().beasts = {{.id = 5, .proId = 1}}; });
    EXPECT_EQ(signIn(), 0);
    EXPECT_NE(signIn(), 0);
    // This makes it 22:13 on the 15th. Two hours more lead to 0:13 on the 16th, while in UTC it is
    // still 16:13 on the 15th, so the last sign-in and drill succeed only if days are counted in
    // local time.
    Skip(16 * 3600);
    EXPECT_EQ(drill(), 0);
    EXPECT_NE(drill(), 0);
    Skip(2 * 3600);
    EXPECT_EQ(signIn(), 0);
    EXPECT_EQ(drill(), 0);
    EXPECT_EQ(Join().Ask(C2F_SignEveryDayData{}).items, (std::vector{15, 16}));
}

TEST_F(ActivitiesTest, WhoSignsInForTheFirstTimeGetsTheNewcomersPackOnAnyDay)
{
    constexpr int32_t armourOfThePack = 16215, day = 24 * 3600;
    // It is the same player each time, so a count that stays at 1 means that the pack came with
    // the first sign-in and was not repeated. Forty days are longer than any month, so a change of
    // month is included.
    for (int32_t days = 0; days < 40; ++days, Skip(day))
    {
        EXPECT_EQ(Join().Ask(C2F_GetSignEveryDay{}).error, 0);
        Do([&lord = Join().Player()] { EXPECT_EQ(Owned(lord, armourOfThePack), 1); });
    }
}

TEST_F(ActivitiesTest, WhatSignInsHaveEarnedAndNobodyClaimedComesByMailAsTheMonthEnds)
{
    constexpr int32_t day = 24 * 3600;
    for (int32_t days = 0; days < 3; ++days, Skip(day)) EXPECT_EQ(Join().Ask(C2F_GetSignEveryDay{}).error, 0);
    // No month is longer than 31 days, so this lands in a later month whatever the date was.
    Skip(31 * day);
    EXPECT_EQ(Join().Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 1u);
}

TEST_F(ActivitiesTest, WhoseCardRunsOutHearsOfItOnce)
{
    constexpr int32_t monthCard = 1, day = 24 * 3600;
    Do([&lord = Join().Player()] { lord.profile->remainingSum = 100; });
    ASSERT_EQ(Join().Ask(C2F_OpenMonthCard{.state = monthCard}).error, 0);
    // Takes away the tips that came with the purchase, which would otherwise be counted below.
    Join().Take<G2C_SendShowTips>();
    // The days add up to 29, 31 and 36 since the purchase: still running, just run out, and long
    // over.
    for (const auto& [days, news] : {std::pair{29, 0}, {2, 1}, {5, 0}})
    {
        Skip(days * day);
        EXPECT_EQ(std::ssize(Join().Take<G2C_SendShowTips>()), news);
    }
}

TEST_F(ActivitiesTest, ThePrivilegeOfMoreGoldRaisesTheDaysLimit)
{
    constexpr int32_t moreGold = 7;
    Player& player = Join().Player();
    Do([&] { player.profile->remainingSum = 100; });
    EXPECT_EQ(Join().Ask(C2G_GetTodayAddGold{}).maxNum, 5'000'000);
    EXPECT_EQ(Join().Ask(C2F_OpenMonthCard{.state = moreGold}).error, 0);
    // More than the plain limit of 5,000,000, so the result depends on the raised one.
    Join().Ask(C2G_AddGold{.gold = 6'000'000, .state = Purpose::Ordinary});
    EXPECT_EQ(Join().Ask(C2G_GetTodayAddGold{}).num, 500'000);
}

TEST_F(ActivitiesTest, PrivilegesCanBeEarnedAndNoOfferBringsAFortune)
{
    constexpr int32_t firstPrivilege = 3, moreCamps = 6, lastPack = 10, goldForCrystal = 30;
    Player& lord = Join().Player();
    const auto gainOfBuyingAll = [&]
    {
        // Crystals are converted to gold, so that an offer that swaps one for the other shows up
        // as a gain only if it pays more than it costs.
        const auto worth = [&] { return lord.profile->gold + goldForCrystal * lord.profile->crystal; };
        const int32_t before = worth();
        // The answers are ignored on purpose, as only the difference in worth matters.
        for (int32_t offer = firstPrivilege; offer <= lastPack; ++offer) Join().Ask(C2F_OpenMonthCard{.state = offer});
        for (const int32_t isDaily : {0, 1}) Join().Ask(C2F_GetVipItem{.vip = 1, .state = isDaily});
        for (const mallProperty& row : mallAsset::Instance().ProList)
            Join().Ask(C2F_Shopping_mall{.proId = row.ID32()});
        for (const activityProperty& row : activityAsset::Instance().ProList)
            Join().Ask(C2F_activity_mall{.itemid = row.ID32()});
        return worth() - before;
    };
    EXPECT_LT(gainOfBuyingAll(), 1500) << "what a newcomer earns in an hour";

    Do(
        [&]
        {
            lord.profile->lv = 10;
            lord.profile->maxPeople = 120;
            lord.profile->reputation = 200;
        });
    // No points are handed out in this test, so the privilege bought next has to be paid for from
    // what the player has gained by playing, these rewards included.
    for (const auto& task : Join().Ask(C2F_FeifTasks{}).tasks) Join().Ask(C2F_GetFeifTask{.proId = task.proId});
    EXPECT_EQ(Join().Ask(C2F_OpenMonthCard{.state = moreCamps}).error, 0);
    Do([&] { lord.profile->conch = 100; }); // if he had spent them on nothing yet
    EXPECT_LT(gainOfBuyingAll(), 18'000);
}

TEST_F(ActivitiesTest, AYearCardBringsItsGiftsByItself)
{
    Player& player = Join().Player();
    Do([&] { GrantYearCard(player); });
    // Read after the card is granted, so that only the daily gifts count: 50 on each of two days,
    // with no request sent for them.
    const int32_t coupons = player.profile->ava;
    Skip(2 * kDay);
    EXPECT_EQ(player.profile->ava, coupons + 2 * 50);
}
} // namespace Server
