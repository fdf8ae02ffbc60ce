/*
 * Measures what each way of earning brings a lord and holds it within bounds, so that tables or
 * rules which make one errand worthless or far too good are noticed. The fixture turns a lord's
 * belongings into gold with Wealth and carries out errands while the clock moves. The heroes'
 * errands all go through Rested, which makes the heroes fit again and adds the cost to losses;
 * EarnedBy takes that cost off the gain. Two tests compare tables alone, without a server; the
 * others follow merchants along their roads or try every errand at each stage.
 */
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_AttackGloryDoor.h"
#include "protocol/C2F_BeginAttGloryDoor.h"
#include "protocol/C2F_BuyArenaItem.h"
#include "protocol/C2F_CancelAutoTrading.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/C2F_SettingAutoTrading.h"
#include "server/frame/Calendar.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/world/Map.h"
#include "tests/SampleTables.h"
#include "tests/server/ServerFixture.h"
#include "trade/TradeRoutes.h"
#include "world/MarchType.h"

namespace Server
{
namespace
{
class EarningsTest : public ServerFixture
{
protected:
    /// In gold, also what his merchants have with them. What the territory's shop sells counts as what its coupons
    /// would buy.
    static int64_t Wealth(Player& player)
    {
        constexpr int32_t goldForOne = 36; // coupon, crystal or shell
        int64_t wealth = player.profile->gold;
        for (const int32_t money : {kCoupon, kCrystal, kConch}) wealth += goldForOne * Owned(player, money);
        // Two pieces of a ware with a price of 5 count as 36 * 5 * 2 = 360 gold.
        for (const SLGShopDataProperty& ware : SLGShopDataAsset::Instance().ProList)
            wealth += goldForOne * ware.price * Owned(player, ware.item_id);
        // Only his gold counts, not the goods he carries, so a merchant on the road with a full
        // load makes his lord look poorer until he has sold it.
        for (const Merchant& merchant : player.Get<Merchants>().hired) wealth += merchant.gold;
        return wealth;
    }
    /// Without what new men and the heroes' wounds cost.
    int64_t EarnedBy(const std::function<void()>& errand, Player& player, int32_t heroLevel)
    {
        // The order matters. The first Rested brings the heroes to the level wanted, and its cost
        // is dropped by setting losses to 0 afterwards. The second adds what the errand itself has
        // not yet paid for. A lord with 50,000 more gold and 12,000 of losses has earned 38,000.
        Rested(player, heroLevel);
        losses = 0;
        const int64_t before = Wealth(player);
        errand();
        Rested(player, heroLevel);
        return Wealth(player) - before - losses;
    }

    /// Those who are idle, in good health and with all their men.
    std::vector<ZModel::HeroData> Rested(Player& player, int32_t heroLevel)
    {
        constexpr int32_t goldForAMan = 10;
        using enum HeroState;
        std::vector<ZModel::HeroData> idle;
        Do(
            [&]
            {
                for (ZModel::HeroData& hero : player.Get<Heroes>().heroes)
                {
                    const HeroState state{hero.state};
                    // Heroes who wait in a nest's room are made fit too, which RaidNest needs for
                    // its hour of fights. Those in other states are neither healed nor paid for
                    // until a later call finds them back.
                    if (state != InCityIdle && state != NestBossRoom) continue;
                    hero.lv = heroLevel;
                    // Stands between the new level and the use of totalHp and troopsNumble, which
                    // would otherwise be read before the hero is reckoned anew.
                    Reckon(player, hero);
                    // A point of health costs one gold and a man ten. A hero who lacks 30 health
                    // and has 940 of 1000 men adds 30 + 10,000 - 9,400 = 630. exchange heals him
                    // and gives back the health he had.
                    losses += hero.totalHp - std::exchange(hero.curHp, hero.totalHp);
                    losses += goldForAMan * hero.troopsNumble;
                    for (const auto& stack : hero.soldierList) losses -= goldForAMan * stack.numble;
                    // Only now may the old stacks go, since the loop above has counted them.
                    hero.soldierList = {{20001, hero.troopsNumble, 1}};
                    // A copy: callers read the id and level from it, but changing it would not
                    // change the hero.
                    idle.push_back(hero);
                }
            });
        return idle;
    }

    /// The best prey, site or nest of that level.
    static int32_t BestRow(int32_t type, int32_t level)
    {
        // The last row that fits wins, so it is the best only while the rows of a type stand in
        // rising level. Stays 0 if none fits.
        int32_t best = 0;
        for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
            if (row.type == type && row.level <= level) best = row.ID32();
        return best;
    }
    static C2F_HeroMoveTargetPos OrderFor(Player& player, const ZModel::HeroData& hero, MarchType errand)
    {
        constexpr int32_t prey = 1, site = 4;
        constexpr int32_t poor = 20'000; // a raid takes a twentieth, and the hero's wounds cost half of that
        C2F_HeroMoveTargetPos order{.heroId = hero.id, .type = static_cast<int32_t>(errand)};
        if (errand != MarchType::Plunder)
            order.cityId = BestRow(errand == MarchType::ResGather ? site : prey, hero.lv);
        else
            for (int32_t most = poor; Player * lord : player.realm.Players())
                if (const int32_t gold = lord->profile->gold;
                    lord->IsComputer() && lord->profile->lv <= hero.lv && gold > most)
                {
                    order.playerUid = lord->id;
                    most = gold;
                }
        return order;
    }
    /// For an hour. They set out again as soon as they are back.
    void SendHeroes(Guest& guest, int32_t heroLevel, MarchType errand)
    {
        // 360 rounds of ten seconds. Rested leaves out whoever is still away, so a hero waits ten
        // seconds at most before his next order.
        for (int seconds = 0; seconds < 3600; seconds += 10, Skip(10))
            for (const auto& hero : Rested(guest.Player(), heroLevel))
                guest.Ask(OrderFor(guest.Player(), hero, errand));
    }

    void RaidNest(Guest& guest, int32_t heroLevel)
    {
        constexpr int32_t nestType = 3;
        const int32_t nest = BestRow(nestType, heroLevel);
        for (const auto& hero : Rested(guest.Player(), heroLevel))
            guest.Ask(C2F_MarchPreciseMove{
                .heroId = hero.id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
        // The heroes march first, then the room is opened at the same nest. Its id is learnt only
        // from the list, where the lord's own room is taken to be the last, and the orders after
        // that need it.
        Skip(1);
        guest.Ask(C2F_MestBossCreateRoom{.x = nest});
        const int64_t room = guest.Ask(C2F_MestBossRooms{.x = nest}).items.back().roomId;
        for (int i = 0; i < 2; ++i) guest.Ask(C2F_AddMestBossRoom{.roomId = room});
        guest.Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true});
        // No more orders are given in this hour; each round only makes the heroes fit again and
        // adds to losses.
        for (int seconds = 0; seconds < 3600; seconds += 10, Skip(10)) Rested(guest.Player(), heroLevel);
    }

    /// His points buy stones.
    void FightInTheArena(Guest& guest, int32_t heroLevel)
    {
        for (int seconds = 0; seconds < 3600; seconds += 10, Skip(10))
            if (const auto idle = Rested(guest.Player(), heroLevel); !idle.empty())
                guest.Ask(C2F_ArenaApply{.id = idle[0].id});
        // Wealth has no entry for arena points, so they are spent here, before EarnedBy counts
        // again. The first refusal ends the loop.
        while (guest.Ask(C2F_BuyArenaItem{.proId = 1}).error == 0)
        {
        }
    }

    /// With one hero, until he fails.
    void PassTheGate(Guest& guest, int32_t heroLevel)
    {
        // Nothing here heals him between fights; EarnedBy counts his wounds and lost men at the
        // end. The answers below are not read, so the orders simply go on after he has failed.
        guest.Ask(C2F_AttackGloryDoor{.heroId = Rested(guest.Player(), heroLevel).at(0).id});
        for (int seconds = 0; seconds < 3600; seconds += 10, Skip(10)) guest.Ask(C2F_BeginAttGloryDoor{});
    }

    /// Over as few stops as possible.
    static std::vector<int32_t> WayBetween(int32_t start, int32_t end)
    {
        // Searches in widening circles. ways holds one way for each stop reached, those with fewer
        // stops first, and i walks along it while it grows. From A with the neighbours B and C it
        // holds {A}, {A, B}, {A, C}, and then the ways that go on from B. A start that is also the
        // end gives {start}. The end must be reachable, since nothing else stops i.
        std::vector<std::vector<int32_t>> ways{{start}}; // to each stop that was reached
        for (size_t i = 0; ways[i].back() != end; ++i)
            for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
                if (TradeRoutes::IsStop(site) &&
                    TradeRoutes::AreNeighbours(RowOf<City_TradeAsset>(ways[i].back()), site) &&
                    std::ranges::none_of(ways, [&](const auto& way) { return way.back() == site.ID32(); }))
                {
                    ways.push_back(ways[i]);
                    ways.back().push_back(site.ID32());
                }
        return *std::ranges::find(ways, end, [](const auto& way) { return way.back(); });
    }
    /// In small steps, or a merchant would reach a single town.
    void Travel(int hours)
    {
        // 24 hours make 288 steps. 0 hours make none, so that SendMerchant can give an order
        // without waiting.
        for (int minutes = 0; minutes < hours * 60; minutes += 5) Skip(300);
    }
    /// With the first goods of either end, or with all. He goes on until he is called back.
    void SendMerchant(Guest& guest, int32_t start, int32_t end, size_t mostGoods, int hours, int32_t gold = 5000)
    {
        const auto goodsOf = [&](int32_t townId)
        {
            std::vector<int32_t> goods;
            for (const auto& ware : RowOf<City_TradeAsset>(townId).goods_value) goods.push_back(ware.itemId);
            // min keeps resize from adding goods with the id 0 where a town has fewer than
            // mostGoods.
            goods.resize(std::min(goods.size(), mostGoods));
            return goods;
        };
        // Sends the first merchant hired, so the lord must have one, or at(0) throws. The answer
        // is not read; whether the order was taken shows in the merchant's isAuto.
        guest.Ask(C2F_SettingAutoTrading{.datas = {{.startProId = start,
                                                    .endProId = end,
                                                    .startItemList = goodsOf(start),
                                                    .endItemList = goodsOf(end),
                                                    .wayPaths = WayBetween(start, end),
                                                    .mid = guest.Player().Get<Merchants>().hired.at(0).id,
                                                    .gold = gold}}});
        Travel(hours);
    }

private:
    // Raised by each Rested and set to 0 only by EarnedBy, so runs outside EarnedBy don't weigh on
    // its result.
    int64_t losses = 0;
};

/// Of a lord's life: the level of his best hero by then, and his taxes, in thousands an hour.
struct Stage
{
    int32_t level, hero, taxes;
};
// Must stay sorted by level, because ErasTest does a binary search in it. {20, 13, 55} is a lord
// of level 20 whose best hero has level 13 and whose taxes are 55,000 an hour.
constexpr Stage stages[] = {{5, 3, 11},   {10, 7, 17},   {15, 10, 37},  {20, 13, 55}, {25, 16, 98},
                            {30, 20, 85}, {35, 24, 111}, {40, 26, 135}, {45, 28, 169}};

TEST(ErasTest, WantHeroesWhomTheirLordHasByThen)
{
    LoadSampleTables();
    // An era between two stages is held against the later one: at level 12 the stage of 15 counts,
    // so it may want heroes of level 10 at most. The stages must reach as far as the eras do, or
    // the search finds none.
    for (const EraEvolutionDataProperty& era : EraEvolutionDataAsset::Instance().ProList)
        EXPECT_LE(era.hero_lv, std::ranges::lower_bound(stages, era.player_lv, {}, &Stage::level)->hero) << era.ID32();
}

TEST(ExchangeTest, GivesAboutAsMuchInEachMoney)
{
    LoadSampleTables();
    constexpr int32_t goldForOne = 36;
    // For 100 coupons, worth 3600 gold, a pack must give between 3240 and 5400. Where nothing is
    // paid, nothing may be given.
    const auto near = [](int32_t given, int32_t paid) { return given >= 0.9 * paid && given <= 1.5 * paid; };
    for (const activityProperty& pack : activityAsset::Instance().ProList)
        EXPECT_TRUE(near(goldForOne * pack.crystal + pack.gold, goldForOne * pack.coupon)) << pack.ID32();
    for (const mallProperty& row : mallAsset::Instance().ProList)
        if (constexpr int32_t lastForShells = 2; row.type <= lastForShells)
            EXPECT_TRUE(near(row.get_num, row.coupon)) << row.ID32();
    for (const ShopDataProperty& ware : ShopDataAsset::Instance().ProList)
        if (ware.item_id == kGold) EXPECT_TRUE(near(ware.numble, goldForOne * ware.crystal)) << ware.ID32();
}

constexpr int32_t luoyang = 1001, rome = 1041; // the ends of the road that pays best

TEST_F(EarningsTest, EachRoadPaysItsMerchantAndNoneTooMuch)
{
    Guest& lord = Join();
    Do([&] { Enrich(lord.Player(), 10); });
    const auto earn = [&](int32_t start, int32_t end, size_t mostGoods)
    {
        // A road takes eight hours and one more to wind up, less than a day, so this gives each
        // road a day of its own.
        Skip(static_cast<double>(StartOfDay(DayOf(Now()) + 1) - Now()) + 1); // the towns have all their goods
        const int64_t before = Wealth(lord.Player());
        SendMerchant(lord, start, end, mostGoods, 8);
        lord.Ask(C2F_CancelAutoTrading{.mid = lord.Player().Get<Merchants>().hired.at(0).id});
        Skip(3600);
        return Wealth(lord.Player()) - before;
    };
    struct Road
    {
        int32_t start, end;
        int64_t gold; // a day
    };
    std::vector<Road> roads;
    // A start below the end takes each pair of cities once and leaves out roads from a city to
    // itself.
    for (const City_TradeProperty& start : City_TradeAsset::Instance().ProList)
        for (const City_TradeProperty& end : City_TradeAsset::Instance().ProList)
            if (TradeRoutes::IsCity(start) && TradeRoutes::IsCity(end) && start.ID32() < end.ID32())
            {
                roads.push_back({start.ID32(), end.ID32(), earn(start.ID32(), end.ID32(), 5)});
                EXPECT_GE(roads.back().gold, 4000) << start.name << end.name;
            }
    // Refers into roads, which must not grow from here on.
    const Road& best = *std::ranges::max_element(roads, {}, &Road::gold);
    EXPECT_EQ(std::pair(best.start, best.end), std::pair(luoyang, rome));
    EXPECT_LE(best.gold, 35'000);
    EXPECT_GE(earn(luoyang, rome, 1), best.gold / 2) << "with the goods that the window picks by itself";

    // The most that three merchants could bring at once without sharing a town. Six different ends
    // also rule out taking the same road twice.
    int64_t ofThree = 0;
    for (const Road& a : roads)
        for (const Road& b : roads)
            for (const Road& c : roads)
                if (std::set{a.start, a.end, b.start, b.end, c.start, c.end}.size() == 6)
                    ofThree = std::max(ofThree, a.gold + b.gold + c.gold);
    EXPECT_LE(ofThree, 65'000);
}

/// Runs go on for years, over other tables.
TEST_F(EarningsTest, AMerchantBuysWhatHisTownsHaveComeToMake)
{
    constexpr int32_t hangzhou = 1003, naples = 1042;
    Guest& lord = Join();
    Do([&] { Enrich(lord.Player(), 10); });
    SendMerchant(lord, luoyang, rome, 5, 24);
    // Changes the loaded tables in place, while the merchant's standing order still names the
    // goods of before. A second call undoes the first.
    const auto swapGoods = [&]
    {
        const auto goodsOf = [](int32_t town) -> auto&
        { return const_cast<City_TradeProperty&>(RowOf<City_TradeAsset>(town)).goods_value; };
        std::swap(goodsOf(luoyang), goodsOf(hangzhou));
        std::swap(goodsOf(rome), goodsOf(naples));
    };
    swapGoods();
    Skip(24 * 3600); // what he has with him is sold
    const int64_t before = Wealth(lord.Player());
    Travel(24);
    // EXPECT lets the test go on after a failure, so the tables are swapped back in either case.
    EXPECT_GE(Wealth(lord.Player()) - before, 5000);
    swapGoods();
}

TEST_F(EarningsTest, WhoseMerchantComesLaterFindsAsManyGoods)
{
    Guest &first = Join(), &second = Join("李平");
    for (Guest* lord : {&first, &second})
    {
        Do([&] { Enrich(lord->Player(), 10); });
        // The day that passes in here puts the second merchant a whole day behind the first.
        SendMerchant(*lord, luoyang, rome, 5, 24);
    }
    const std::pair before{Wealth(first.Player()), Wealth(second.Player())};
    Travel(24);
    // Otherwise two merchants who both earned nothing would pass the next check.
    EXPECT_GT(Wealth(first.Player()), before.first);
    EXPECT_EQ(Wealth(second.Player()) - before.second, Wealth(first.Player()) - before.first);
}

TEST_F(EarningsTest, WhoSetsOutWithLittleGrowsRichOrIsRefused)
{
    constexpr int32_t hangzhou = 1003, chengdu = 1004; // with a village between them
    Guest& lord = Join();
    Do([&] { Enrich(lord.Player(), 10); });
    // With 0 hours the order can be judged at once. 500 gold is too little for this road, while
    // 600 below is enough.
    SendMerchant(lord, chengdu, hangzhou, 5, 0, 500);
    EXPECT_FALSE(lord.Player().Get<Merchants>().hired.at(0).isAuto) << "the village would take all that he earns";
    SendMerchant(lord, chengdu, hangzhou, 5, 24, 600);
    const int64_t before = Wealth(lord.Player());
    Travel(24);
    EXPECT_GE(Wealth(lord.Player()) - before, 4000);
}

class StageTest : public EarningsTest, public testing::WithParamInterface<Stage>
{
};
INSTANTIATE_TEST_SUITE_P(Lords, StageTest, testing::ValuesIn(stages),
                         [](const auto& info) { return fmt::format("Level{}", info.param.level); });

/// Or nobody would build a city, or do anything else. What costs no men may bring less, never more. The table that this
/// prints stands in docs/balance.md.
TEST_P(StageTest, AnHourOfEachErrandIsWorthAboutItsTaxes)
{
    const auto& [level, hero, taxes] = GetParam();
    Guest* lord = nullptr;
    // errand is copied, as the parameter is gone by the time the function runs. lord is taken by
    // reference: it is null here and set in the loop before go is called, so the same functions
    // serve one lord after another.
    const auto sends = [&](MarchType errand) { return [&, errand] { SendHeroes(*lord, hero, errand); }; };
    // With taxes of 55, hunts must bring between 27.5 and 137.5 thousand. A negative least allows
    // a loss. The merchant travels for 24 hours, yet he too is measured by one hour's taxes.
    const struct
    {
        const char* name;
        std::function<void()> go;
        double least, most; // of the hour's taxes
        int32_t fromHero = 1;
        bool isDaily = false; // what it brings the next day counts: the first was spent on new stages, or full coffers
    } errands[] = {{"hunts", sends(MarchType::WorldAttMon), 0.5, 2.5},
                   {"nests", [&] { RaidNest(*lord, hero); }, 0.5, 2.5, 10},
                   {"raids", sends(MarchType::Plunder), 0.3, 2.5, 7, true},
                   {"gathering", sends(MarchType::ResGather), 0, 1},
                   {"the arena", [&] { FightInTheArena(*lord, hero); }, -1, 1}, // a beginner may lose
                   {"the gate of glory", [&] { PassTheGate(*lord, hero); }, 0.1, 1.5, 1, true},
                   {"a merchant", [&] { SendMerchant(*lord, luoyang, rome, 5, 24); }, 0.1, 2, 7, true}};
    Skip(8 * 3600); // so that no new day's hunts begin meanwhile
    std::string line = fmt::format("| {} | {} | {} |", level, hero, taxes);
    for (const auto& [name, go, least, most, fromHero, isDaily] : errands)
    {
        // Each errand has a lord of its own, named after it, so that none profits from what
        // another brought.
        lord = &Join(name);
        Do([&] { Enrich(lord->Player(), level); });
        Do([&] { lord->Player().profile->x = 100; }); // among the others
        // The empty cell keeps the columns in place. At the first stage, with a hero of level 3,
        // this leaves out nests, raids and the merchant.
        if (hero < fromHero)
        {
            line += " |";
            continue;
        }
        // A daily errand is run three times, a day apart: once uncounted, then twice measured, of
        // which the lesser gain counts.
        if (isDaily)
        {
            go();
            Skip(24 * 3600);
        }
        int64_t gold = EarnedBy(go, lord->Player(), hero);
        if (isDaily)
        {
            Skip(24 * 3600);
            gold = std::min(gold, EarnedBy(go, lord->Player(), hero)); // by luck a new stage
        }
        const double earned = static_cast<double>(gold) / 1000;
        line += fmt::format(" {:.0f} |", earned);
        EXPECT_GE(earned, least * taxes) << name;
        EXPECT_LE(earned, most * taxes) << name;
    }
    fmt::print("{}\n", line);
}
} // namespace
} // namespace Server
