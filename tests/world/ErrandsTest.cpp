/*
 * Asks the server for one errand after another on behalf of a lord, lets the time run on, and
 * checks that the order was accepted, that whoever was sent is free again and that the lord has
 * heard of it. A second lord must hear of an errand exactly when it concerns him. The errands
 * stand in tables and run in order on the same server, so some rows need what an earlier row has
 * left behind. An empty message in an answer means that the order was accepted.
 */
#include "config/tables/WorldTables.h"
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_CityOutHeroWork.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_GetPlayerSuburbDatas.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_OpenPostHouse.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_ShelterReelHero.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/F2C_SendCardItemData.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/unions/Unions.h"
#include "tests/server/ServerFixture.h"
#include "trade/TradeRoutes.h"
#include "world/HeroOrders.h"

namespace Server
{
namespace
{
/// Each order has an end that its lord hears of, and from which the way leads on.
class ErrandsTest : public ServerFixture
{
protected:
    ErrandsTest()
    {
        for (const char* name : {"王安", "李平"}) Do([&, &lord = Join(name).Player()] { Enrich(lord, 45); });
    }

    int32_t OwnPostHouse()
    {
        // The post house is looked up by the lord's own nation instead of being a fixed id, so the
        // tests hold for whichever nation he was given.
        const int32_t nation = Join().Player().profile->nationId;
        return std::ranges::find_if(City_TradeAsset::Instance().ProList, [&](const City_TradeProperty& site)
                                    { return site.type == kPostHouse && site.nation == nation; })
            ->ID32();
    }
    Player& Other() { return Join("李平").Player(); }
    // Drops whatever both lords have received so far, so that news of an earlier step can't pass
    // for news of the next one.
    void Forget()
    {
        for (const char* name : {"王安", "李平"}) Join(name).received.clear();
    }
    // A tip or a report will do as news. Asking takes it out of what was received.
    bool HasHeard(const char* name = "王安")
    {
        return !Join(name).Take<G2C_SendShowTips>().empty() || !Join(name).Take<S2C_SLGEventData>().empty();
    }
    /// Within half a day.
    template <class Test>
    bool Comes(Test test)
    {
        // At most 720 steps of 60 seconds, which is 12 hours. The test is asked before each step,
        // so what is true at the start costs no time, and once more after the last.
        for (int minute = 0; minute < 720 && !test(); ++minute) Skip(60);
        return test();
    }
};
} // namespace

TEST_F(ErrandsTest, OfHeroes)
{
    using enum MarchType;
    constexpr int32_t miracle = 1051;
    const int32_t postHouse = OwnPostHouse();
    ASSERT_EQ(Join().Ask(C2F_OpenPostHouse{.proId = postHouse, .state = 1}).message, "");
    Do([&] { FoundUnion(Join().Player(), "桃园", ""); });
    ASSERT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).message, "");
    const auto hero = [&]() -> ZModel::HeroData& { return Join().Player().Get<Heroes>().heroes.at(0); };
    // A copy, not a reference: the hero is set back to it between errands, which undoes wounds,
    // places and states.
    const ZModel::HeroData rested = std::as_const(Join().Player()).Get<Heroes>().heroes.at(0);
    // The target becomes the order's cityId; where it is left at 0, the cell or the other lord's
    // id in the same order has to do. The last three rows must keep their order: one builds the
    // camp, the next goes to it by its id, and the last starts from there.
    const struct
    {
        const char* what;
        MarchType type;
        int64_t target = 0;
        bool concernsOther = false;
    } errands[] = {{"a post house", Expedition, postHouse},
                   {"open land", WorldMarch},
                   {"a hunt", WorldAttMon, 1},
                   {"a miracle", MassAttackMiracle, miracle},
                   {"a nest", MassNestBoss, 51},
                   {"a visit", PayAVisit},
                   {"a mine", ResGather, 61},
                   {"a raid", Plunder, 0, true},
                   {"help", HelpCityDefence, 0, true},
                   {"the world's boss", ApeBoss, 76},
                   {"a tower", MassAttackMiracleTower, 1061},
                   {"a new camp", BuildBarracks},
                   {"the same camp", SummonBarracks},
                   {"from there to the city", BarracksMoveCity}};
    for (const auto& [what, type, target, concernsOther] : errands)
    {
        SCOPED_TRACE(what);
        // The last errand starts from the camp, so the hero must stay as the errand before has
        // left him.
        if (type != BarracksMoveCity) Do([&] { hero() = rested; });
        // Set after the reset above, which would otherwise bring the old level back.
        if (type == ApeBoss) Do([&] { hero().lv = 1; }); // also a beginner's may go there
        const auto& camps = std::as_const(Join().Player()).Get<BarracksCities>().cities;
        Forget();
        // The camp's id comes into being during the test, so it is read here and not written in
        // the table; camps.at(0) is evaluated for that one errand alone.
        ASSERT_EQ(Join()
                      .Ask(C2F_HeroMoveTargetPos{.heroId = rested.id,
                                                 .x = 104,
                                                 .y = 100,
                                                 .type = static_cast<int32_t>(type),
                                                 .cityId = type == SummonBarracks ? camps.at(0).id : target,
                                                 .playerUid = Other().id})
                      .message,
                  "");
        // Free means idle at home, or in a state from which he can be ordered home or out of the
        // barracks. A hero who stays at his goal counts, too, as long as he can be called away.
        const auto isFree = [&]
        {
            const HeroState state{hero().state};
            return state == HeroState::InCityIdle || Takes(state, HeroOrder::ComeHome) ||
                   Takes(state, HeroOrder::LeaveBarracks);
        };
        EXPECT_TRUE(Comes(isFree)) << hero().state;
        EXPECT_TRUE(HasHeard());
        EXPECT_EQ(HasHeard("李平"), concernsOther);
    }
}

TEST_F(ErrandsTest, EndInTime)
{
    constexpr int32_t hour = 3600;
    // The card to explore with has to be bought first. Its id arrives in a message of its own, not
    // in the answer to the purchase.
    const auto explore = [&]
    {
        Join().Ask(C2F_SendBuyUserCard{.proId = Join().Ask(C2F_SendUserCards{}).cards.at(0).proid});
        return Join().Ask(C2F_WuJiangExplore{.id = Join().Take<F2C_SendCardItemData>().at(0).cardItem->id}).message;
    };
    const int64_t hero = Join().Player().Get<Heroes>().heroes.at(0).id;
    // The second hero is made a guard of the city before he is given the job, and the same hero is
    // named in both orders.
    const auto work = [&]
    {
        const int64_t guard = Join().Player().Get<Heroes>().heroes.at(1).id;
        Join().Ask(C2F_CityDefenseSetting{.heroId = guard});
        const int64_t granary = Join().Ask(C2F_GetPlayerSuburbDatas{}).datas.at(0).id;
        return Join().Ask(C2F_CityOutHeroWork{.id = granary, .state = 1, .heroId = guard}).message;
    };
    const struct
    {
        const char* what;
        std::function<std::string()> begin;
        int32_t seconds;
    } works[] = {{"a post house",
                  [&] { return Join().Ask(C2F_OpenPostHouse{.proId = OwnPostHouse(), .state = 1}).message; }, 2 * hour},
                 {"a consecration", [&] { return Join().Ask(C2F_ConsecrateTemple{}).message; }, 12 * hour},
                 {"a job outside the walls", work, hour / 2},
                 {"a shelter", [&] { return Join().Ask(C2F_ShelterReelHero{.heroId = hero}).message; }, hour},
                 {"an exploration", explore, hour / 4}};
    for (const auto& [what, begin, seconds] : works)
    {
        SCOPED_TRACE(what);
        ASSERT_EQ(begin(), "");
        // News has to come within a minute of the due time. For the half hour: 1740 seconds pass,
        // what came until then is dropped, and 120 more lead to 1860, a minute past 1800. News
        // that came too early is thus lost and fails the test.
        Skip(seconds - 60);
        Forget();
        Skip(120);
        EXPECT_TRUE(HasHeard());
    }
}

TEST_F(ErrandsTest, OfMerchants)
{
    // A reference into the server's data, so that the waiting below sees the merchant as he
    // travels.
    Merchant& merchant = Join().Player().Get<Merchants>().hired.at(0);
    const auto& sites = City_TradeAsset::Instance().ProList;
    for (const City_TradeProperty& site : sites)
    {
        if (!TradeRoutes::IsStop(site)) continue;
        SCOPED_TRACE(site.name);
        // The merchant is put down at a neighbouring stop, so that the site is one leg away and
        // can be ordered as a single stop.
        const auto before =
            std::ranges::find_if(sites, [&](const City_TradeProperty& other)
                                 { return TradeRoutes::IsStop(other) && TradeRoutes::AreNeighbours(other, site); });
        ASSERT_NE(before, sites.end());
        Do([&] { merchant.targetProId = before->ID32(); });
        // First to the site, then home: 0 stands for home, and the order for it is an empty list
        // of stops.
        for (const int32_t stop : {site.ID32(), 0})
        {
            Forget();
            const C2F_MerchantDepart order{.mid = merchant.id,
                                           .proIds = stop == 0 ? std::vector<int32_t>{} : std::vector{stop}};
            ASSERT_EQ(Join().Ask(order).message, "");
            EXPECT_TRUE(Comes([&] { return TradeRoutes::IsIdleAt(merchant, stop); }));
            EXPECT_TRUE(HasHeard());
        }
    }
}

TEST_F(ErrandsTest, OfBishops)
{
    std::map<int64_t, ZModel::BishopData> bishops; // as they were last told of
    // Takes in the news about a lord's bishops, later news replacing earlier, and returns the
    // lowest id, since a map is sorted by its keys.
    const auto first = [&](const char* lord)
    {
        for (const auto& told : Join(lord).Take<W2C_InformBishopData>()) bishops[told.data->id] = *told.data;
        return bishops.begin()->first;
    };
    const int64_t own = first("王安");
    // Without this the lowest id could still be one of the first lord's bishops.
    bishops.clear();
    const int64_t his = first("李平"), rival = Other().id;
    // Evaluated when the last errand is sent and not before, because the temple is built by the
    // errand ahead of it.
    const auto newTemple = [&] { return Join().Take<W2C_InformTempleDatas>().back().datas.back().templeId; };
    // The rival's bishop must be out at work, or there would be nobody to drive away.
    ASSERT_EQ(Join("李平").Ask(C2F_BishopPropagate{.x = 114, .y = 100, .bId = his}).message, "");
    Skip(120);
    const struct
    {
        const char* what;
        std::function<std::string()> send;
        bool concernsOther = false;
    } errands[] = {
        {"drives one away",
         [&] { return Join().Ask(C2F_BishopDrive{.bId = own, .uid = rival, .targetBishopId = his}).message; }, true},
        {"slanders", [&] { return Join().Ask(C2F_BishopSlander{.bId = own, .uid = rival}).message; }, true},
        {"preaches", [&] { return Join().Ask(C2F_BishopPropagate{.x = 104, .y = 100, .bId = own}).message; }},
        {"builds", [&] { return Join().Ask(C2F_BuildTemple{.x = 102, .y = 100, .bId = own}).message; }},
        {"serves", [&] { return Join().Ask(C2F_SettimgBishop{.bishopId = own, .templeId = newTemple()}).message; }}};
    for (const auto& [what, send, concernsOther] : errands)
    {
        SCOPED_TRACE(what);
        // Called to use up old tips and reports. Forget would also drop the temple data from which
        // the last errand reads its templeId.
        for (const char* name : {"王安", "李平"}) HasHeard(name);
        ASSERT_EQ(send(), "");
        const auto isFree = [&]
        {
            first("王安");
            const EBishopState state{bishops[own].state};
            return state == EBishopState::Idle || state == EBishopState::None;
        };
        EXPECT_TRUE(Comes(isFree));
        EXPECT_TRUE(HasHeard());
        EXPECT_EQ(HasHeard("李平"), concernsOther);
    }
}
} // namespace Server
