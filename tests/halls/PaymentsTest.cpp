/*
 * Puts every kind of payment into one list and runs it against slow, late and broken answers, to
 * see that nothing is paid twice, paid for nothing or forgotten. A Payment tells how the player
 * pays, how many of two presses count, and how to measure what he got. Payments that shorten a
 * wait can also begin one, and two of the tests run on those alone. Asked empties the requests as
 * it counts them, so calling it before a press sets the count to zero.
 */
#include "city/buildings/BuildingRules.h"
#include "city/kinds/TradingPostRules.h"
#include "city/neighbours/Deal.h"
#include "city/neighbours/Diplomacy.h"
#include "city/works/Expedite.h"
#include "city/works/Garrisons.h"
#include "city/works/MillOrders.h"
#include "common/ServerTime.h"
#include "engine/files/Settings.h"
#include "framework/PlayerManager.h"
#include "records/saves/Settings.h"
#include "save/HotManage.h"
#include "tests/halls/Town.h"

using ZCommonFunction::GetNetworkTime;

/// A line on which each answer takes three seconds.
class PaymentsTest : public Town
{
protected:
    /// Whatever has a deed, and each deed has one.
    struct Payment
    {
        std::string deed;
        std::function<void()> pay; // as the player does it
        int32_t times = 1;         // that two presses pay
        // Left at 0 together with each, the check of what was bought holds trivially, and the
        // number of requests alone decides.
        std::function<int64_t()> bought = [] { return 0; };
        int64_t each = 0;                        // of it, for one payment
        std::function<void(int64_t end)> wait{}; // begins what the payment ends
    };

    PaymentsTest()
    {
        TradingPostRules(*Owned().mTradingPosts->Get(post)).Open(changAn);
        Neighbour::Find(changAn)->data.isTrade = 1;
        Neighbour::Find(changAn)->data.sellItems[grain] = 100;
        driver.Give(grain, 5000);
        // Two studies run for 9000 seconds, longer than the clock moves within a test, so they
        // don't end by themselves unless wait gives one an earlier end.
        for (const int32_t skill : {study, study + 1})
            research->mTimerDict[skill] = {skill, 0, GetNetworkTime() + 9000};
        Settings::Set("platform.offers=true"); // reports can be sent
        driver.Step(1);
    }

    void PayIn(const std::string& window, const std::string& button)
    {
        if (!IsShown(window)) driver.Open(window);
        // On a second press the button may be gone while the first payment is under way; returning
        // here lets pay be called twice all the same.
        if (!IsShown(window + "/" + button)) return; // it isn't offered again
        Press(window, {button});
        Pay();
    }
    /// How many the server was asked for.
    int64_t Asked()
    {
        int64_t count = 0;
        // The requests are taken once, before the loop, because taking them empties the list and
        // the second kind would find nothing.
        for (const auto requests = driver.TakeRequests();
             const char* kind : {"C2F_ConsumeCrystal", "C2G_MinusGold", "C2G_AddGold"})
            count += CountOf(requests, kind);
        return count;
    }

    static constexpr int32_t changAn = 102, gate = 5001, study = 101, meal = 10009;
    // These members are set up before the constructor's body runs, which relies on the post being
    // in place.
    const std::shared_ptr<DataHaveBuildingInfo::Building> kilnWork = Owned().GetBuilding(map.Place(kiln, {-5, -2}));
    const std::shared_ptr<MillOrders::Mill> ownMill = Owned().mMills->Get(map.Place(mill, {-9, -2}));
    const int64_t post = map.Place(21001, {4, -2});
    ResearchRecord& research = RoleManager::Instance().mDataResearchSkills;

    // Deeds with 2 are paid at each press; those with 1 hold back the second press until the
    // answer is there. A negative amount is one that leaves the lord, such as the 5 grain of an
    // export.
    const std::vector<Payment> payments = {
        {"Income", [] { HotManage::Instance().AddGold(0, 5, Purpose::Ordinary); }, 2},
        {"CrystalDebt", [] { HotManage::Instance().ConsumeCrystal(1, Purpose::Building); }, 2},
        {"Paid", [] { PlayerManager::Send("GoldChangeEvent", {10001, false}); }, 2},
        {"BuildingPaid", [] { PlayerManager::Send("GoldResChangeEvent", {hut}); }, 2},
        {"GoodsPaid", [] { Deal{0, changAn, grain, 5}.Import(); }, 2, [] { return Holdings::Of(grain); }, 5},
        {"GoodsSold", [this] { Deal{post, changAn, grain, 5}.Export(); }, 2, [] { return Holdings::Of(grain); }, -5},
        {"NeighbourPaid", [] { Diplomacy::PayTribute(changAn); }, 1,
         [] { return Neighbour::Find(changAn)->data.relationValue; }, 3},
        {"GuardHired", [] { Garrisons::Instance().AddSoldier({.id = 77, .buidlId = gate}); }, 1,
         [] { return Garrisons::Instance().GetGateWallSData(77).slodiernum; }, 1},
        {"MillPlacePaid",
         [this]
         {
             MillOrders::OfferPlace({}, ownMill);
             Pay();
         },
         1, [this] { return ownMill->millListcount; }, 1},
        {"StudyPlacePaid", [this] { PayIn("TechnologyPanel", "F_TimeItem[2]/S_AddButton"); }, 1,
         [] { return RoleManager::Instance().common_type->skillListcount; }, 1},
        {"TaskPaid", [this] { PayIn("LvTaskPanel", "F_TaskItem[0]/S_AdsButton"); }, 1,
         [] { return RoleManager::Instance().mDataTask.FinishTaskNumble(); }, 1},
        {"GiftPackPaid",
         [this]
         {
             driver.Open("ShopPanel");
             Press("ShopPanel", {"F_ScrollView[41]/S_Button", "F_ConfirmButton"});
         },
         2, [] { return Holdings::Of(CrystalItem); }, -955},
        {"ReportPaid", [this] { PayIn("ArchivePanel", "F_BugButton"); }},
        {"WaitPaid",
         [this]
         {
             Expedite::OfWork(*kilnWork).Offer({});
             Pay();
         },
         1, [this] { return kilnWork->startTime == 1; }, 1,
         [this](int64_t end)
         {
             BuildingRules::Of(kilnWork->id)->BeginWorkble();
             // Shifts the start back so that the work ends at the given time: a work of 1000
             // seconds due in 600 began 400 seconds ago. Once paid for, its startTime is 1, which
             // bought looks for.
             kilnWork->startTime = end - kilnWork->totalTime;
         }},
        {"MillBatchPaid",
         [this]
         {
             MillOrders::OfferSpeedUp({}, ownMill);
             Pay();
         },
         1, [this] { return ownMill->ItemInfos.empty() || ownMill->ItemInfos[0].startTime == 0; }, 1,
         [this](int64_t end) { ownMill->ItemInfos = {{.id = meal, .num = 100, .one_time = 300, .startTime = end}}; }},
        {"StudyPaid", [this] { PayIn("TechnologyPanel", "F_TimeItem[0]/S_SpeedButton"); }, 1,
         [this] { return research.IsFinish(study); }, 1,
         [this](int64_t end) { research->mTimerDict[study] = {study, GetNetworkTime(), end}; }},
    };
};

TEST_F(PaymentsTest, EachIsMadeOnceThoughHePressesAgainBeforeTheAnswer)
{
    std::set<std::string> made{"UnionMeals"}; // nobody presses for these
    driver.Server().SetDelay(3);
    for (const Payment& payment : payments)
    {
        SCOPED_TRACE(payment.deed);
        made.insert(payment.deed);
        // Ten minutes are far more than the steps of one round, so the work can't end before the
        // payment does.
        if (payment.wait) payment.wait(GetNetworkTime() + 600);
        Asked();
        const int64_t before = payment.bought();
        payment.pay();
        payment.pay();
        if (payment.times == 1) EXPECT_EQ(payment.bought(), before) << "the answer isn't there yet";
        // Long enough for the answers to both presses, which take three seconds each.
        driver.Step(8);
        EXPECT_EQ(Asked(), payment.times);
        // Two imports of 5 grain have to give 10 more, while two presses for one guard give a
        // single guard.
        EXPECT_EQ(payment.bought(), before + payment.times * payment.each);
    }
    // Fails as soon as a deed exists that no payment in the list has tried.
    EXPECT_EQ(made, Deed::Names()) << "a new kind of deed belongs in the list";
}

TEST_F(PaymentsTest, ALateAnswerEndsNoOtherWait)
{
    driver.Server().SetDelay(3);
    for (const Payment& payment : payments)
    {
        if (!payment.wait) continue;
        SCOPED_TRACE(payment.deed);
        payment.wait(GetNetworkTime() + 2);
        Asked();
        payment.pay();
        // The first wait ends by itself after two seconds, one second before the answer to its
        // payment can arrive.
        driver.Step(2);
        // Begins a second wait of the same kind. The late answer falls into the three seconds
        // below and must leave it running.
        payment.wait(GetNetworkTime() + 600);
        const int64_t before = payment.bought();
        driver.Step(3);
        EXPECT_EQ(Asked(), 1);
        EXPECT_EQ(payment.bought(), before);
    }
}

/// The line breaks before the payment has left, and the batch is ready when it is back.
TEST_F(PaymentsTest, WhatHasEndedByItselfCostsNothing)
{
    for (const Payment& payment : payments)
    {
        if (!payment.wait) continue;
        SCOPED_TRACE(payment.deed);
        const int32_t crystals = Holdings::Of(CrystalItem);
        payment.wait(GetNetworkTime() + 600);
        // The server no longer hears what is sent, so the payment stays open on the client's side
        // when the line is cut.
        driver.Server().SetDeaf();
        payment.pay();
        driver.Step(0.5f);
        driver.Server().Stop();
        // 720 seconds pass without a server, more than the 600 of the wait, so the work is
        // finished when the line returns.
        driver.SkipHours(0.2);
        driver.Server().Recover();
        driver.Step(10);
        EXPECT_EQ(Holdings::Of(CrystalItem), crystals);
        EXPECT_EQ(HotManage::Instance().CrystalLeft(), crystals) << "the answer has come";
    }
}

/// He has spent his gold elsewhere, and builds before he hears of it.
TEST_F(PaymentsTest, WhatStandsAlreadyIsOwedUntilThereIsMoney)
{
    const auto purse = []() -> HotManage& { return HotManage::Instance(); }; // each start has its own
    driver.Server().SetDelay(1);
    driver.Server().realm.Do([&] { driver.Player().profile->gold = driver.Player().profile->crystal = 50; });
    for (int i = 0; i < 2; ++i) purse().ConsumeGold(0, 180, Purpose::Ordinary); // houses
    PlayerManager::Send("GoldResChangeEvent", {hut});                           // a road
    purse().ConsumeCrystal(300, Purpose::Building);
    driver.Step(3);
    driver.Server().Recover();
    // What is owed must survive the restart, or the houses and the road would have been free.
    driver.Restart();
    driver.EnterCity();
    const auto left = [&] { return std::pair(purse().GoldLeft(0), purse().CrystalLeft()); };
    const auto had = [] { return std::pair<int64_t, int64_t>(Holdings::Of(GoldItem), Holdings::Of(CrystalItem)); };
    // Gold comes to -320 and crystals to -250: the debts are counted in full against the 50 he
    // had.
    const std::pair<int64_t, int64_t> owing{50 - 180 - 180 - 10, 50 - 300};
    EXPECT_EQ(left(), owing);
    // While he owes gold, even a single piece can't be spent.
    EXPECT_FALSE(purse().ConsumeGold(0, 1, Purpose::Ordinary));
    ChangeProfile([](auto& lord) { lord.gold += 1000; });
    ChangeProfile([](auto& lord) { lord.crystal += 1000; });
    driver.Step(1);
    EXPECT_EQ(had(), std::pair(owing.first + 1000, owing.second + 1000));
    // With 1000 more of both he holds 680 gold and 750 crystals. Equal pairs mean that no debt is
    // left open.
    EXPECT_EQ(left(), had());
}
