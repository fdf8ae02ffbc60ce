/*
 * Sends raids, interceptions, bishops and a scout between a few lords on a server and checks who
 * may be attacked, who defends and what it costs. The fixture turns lord names and hero indices
 * into march orders and returns the server's message, so an empty string means that the order was
 * accepted. Tests change the server's records inside Do, let game seconds pass with Skip and then
 * read the records again. They call Join with the same name repeatedly and count on getting the
 * same player; Join without a name stands for 王安 here.
 */
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InterceptHero.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_ReconnoitreCityInfo.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/W2C_InformBishopData.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Defences.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class RaidRulesTest : public ServerFixture
{
protected:
    /// A rich one of that level.
    Player& Lord(const char* name, int32_t level)
    {
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, level); });
        return lord;
    }
    /// One of his heroes, who is there at once. Gives why he can't.
    std::string Sends(const char* lord, MarchType type, const Player& to, size_t hero = 0, int64_t city = 0)
    {
        return Orders(lord, hero, {.type = static_cast<int32_t>(type), .cityId = city, .playerUid = to.id});
    }
    std::string Raids(const char* lord, const Player& other, size_t hero = 0, int64_t city = 0)
    {
        return Sends(lord, MarchType::Plunder, other, hero, city);
    }
    std::string Leaps(const char* lord, size_t hero, int32_t x, int32_t y)
    {
        return Orders(lord, hero, {.x = x, .y = y, .type = static_cast<int32_t>(MarchType::WorldMarch)});
    }

private:
    // Takes the order by value, as the hero's id is filled in here from his place in the lord's
    // list. A place beyond the list throws, so no order goes out with a wrong id.
    std::string Orders(const char* lord, size_t hero, C2F_MarchPreciseMove order)
    {
        order.heroId = Join(lord).Player().Get<Heroes>().heroes.at(hero).id;
        return Join(lord).Ask(order).message;
    }
};

// One hero walks to column 104 while the other is set down near the end of his way and told to
// intercept him after 20 seconds. The restart falls into the interception, so both the fight and
// the rest of the walk must survive in what the server saved.
TEST_F(RaidRulesTest, AnInterceptedMarchGoesOnAfterItsVictoryAlsoOverARestart)
{
    constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch);
    // Looks the hero up anew at each call, so it can still be used after Restart; strong and weak
    // aren't touched from then on.
    const auto hero = [this](const char* lord) -> const ZModel::HeroData&
    { return Join(lord).Player().Get<Heroes>().heroes[0]; };
    Player &strong = Lord("王安", 45), &weak = Lord("李平", 23);
    Do([&] { weak.profile->nationId = strong.profile->nationId + 1; });
    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero("王安").id, .x = 104, .y = 100, .type = walk}).error, 0);
    ASSERT_EQ(Leaps("李平", 0, 103, 102), "");
    Skip(20);
    ASSERT_EQ(Join("李平")
                  .Ask(C2F_InterceptHero{
                      .othUid = Join().Player().id, .othHeroId = hero("王安").id, .heroId = hero("李平").id})
                  .error,
              0);
    Skip(32);
    EXPECT_EQ(HeroState{hero("王安").state}, HeroState::Intercept);
    Restart();
    Skip(300);
    EXPECT_EQ(hero("王安").x, 104);
    EXPECT_EQ(HeroState{hero("李平").state}, HeroState::InCityIdle);
}

TEST_F(RaidRulesTest, TheWeakAreSparedAndNobodyIsAttackedMoreThanThreeTimesADay)
{
    Player &robber = Lord("王安", 45), &lord = Lord("李平", 9);
    Do([&] { lord.profile->nationId = robber.profile->nationId + 1; });
    const int64_t own = robber.Get<Heroes>().heroes[0].id, other = lord.Get<Heroes>().heroes[0].id;
    const int64_t bishop = Join().Take<W2C_InformBishopData>().front().data->id,
                  preacher = Join("李平").Take<W2C_InformBishopData>().back().data->id;
    // Each deed returns the refusal, empty if it was allowed. The last two first set their scene:
    // the preacher gets 60 seconds at a cell near his lord's city, and the two heroes are put two
    // cells apart, at rows 103 and 101.
    const std::pair<const char*, std::function<std::string()>> deeds[] = {
        {"raid", [&] { return Raids("王安", lord); }},
        {"slander", [&] { return Join().Ask(C2F_BishopSlander{.bId = bishop, .uid = lord.id}).message; }},
        {"drive",
         [&]
         {
             Join("李平").Ask(C2F_BishopPropagate{.x = lord.profile->x + 3, .y = lord.profile->y, .bId = preacher});
             Skip(60);
             return Join().Ask(C2F_BishopDrive{.bId = bishop, .uid = lord.id, .targetBishopId = preacher}).message;
         }},
        {"ambush", [&]
         {
             Leaps("王安", 0, lord.profile->x + 3, 103);
             Leaps("李平", 0, lord.profile->x + 3, 101);
             Skip(1);
             return Join().Ask(C2F_InterceptHero{.othUid = lord.id, .othHeroId = other, .heroId = own}).message;
         }}};
    // Health and men are restored before each try, so that losses from an earlier one can't be the
    // reason for a refusal.
    const auto arm = [&]
    {
        ZModel::HeroData& strong = robber.Get<Heroes>().heroes[0];
        strong.curHp = strong.totalHp;
        strong.soldierList = {{20001, 900, 1}};
    };
    Skip(8 * 3600);                           // to the morning
    Join("李平").Ask(C2F_ConsecrateTemple{}); // else there is nothing to slander
    for (const auto& [what, deed] : deeds)
    {
        // A try takes at least 2060 seconds. Six tries of one kind last about three and a half
        // hours, so, counted from the eight hours skipped above, the fourth kind ends some 22
        // hours into its day and no kind runs past midnight.
        const auto succeeds = [&]
        {
            Do(arm);
            const std::string refusal = deed();
            Skip(60);
            Skip(2000);
            return refusal.empty();
        };
        // Level 9 is spared although it is half of 18. Level 22 is spared because its double, 44,
        // is below 45, while 23 gives 46 and passes below. A level 10 lord is raided by one of
        // level 20 in a later test.
        for (const auto& [level, his] : {std::pair{18, 9}, {45, 22}})
        {
            // Inside this lambda own is the level, not the hero's id of the same name outside.
            Do([&, own = level] { robber.profile->lv = own; });
            Do([&, weak = his] { lord.profile->lv = weak; });
            EXPECT_FALSE(succeeds()) << what << ": level " << his;
        }
        // The two refused tries came first, yet three more succeed from here, so a refusal doesn't
        // use up one of the three.
        Do([&] { lord.profile->lv = 23; });
        for (const bool isAllowed : {true, true, true, false}) EXPECT_EQ(succeeds(), isAllowed) << what;
        // Each kind of deed starts on a new day, so the test doesn't depend on whether the kinds
        // share one count.
        Skip(86400);
    }
}

TEST_F(RaidRulesTest, WhoWasRaidedMayStrikeBackOnceInAnyCase)
{
    Player &robber = Lord("王安", 45), &lord = Lord("李平", 45);
    // Level 9 is spared, so the first raid on him is refused. Once he has raided, the same lord
    // may be struck in spite of his level, but one time. Each try uses another hero, so the last
    // refusal can't come from a hero who is still away.
    Do([&] { robber.profile->lv = 9; });
    EXPECT_NE(Raids("李平", robber), "");
    EXPECT_EQ(Raids("王安", lord), "");
    Skip(1);
    EXPECT_EQ(Raids("李平", robber, 1), "");
    Skip(1);
    EXPECT_NE(Raids("李平", robber, 2), "");
}

TEST_F(RaidRulesTest, WhoWouldComeAfterThreeOthersDoesntSetOut)
{
    for (const char* raider : {"王安", "赵云"}) Lord(raider, 45);
    Player& lord = Lord("李平", 23);
    const auto walks = [&](const char* name, size_t hero)
    {
        return Join(name)
                   .Ask(C2F_HeroMoveTargetPos{.heroId = Join(name).Player().Get<Heroes>().heroes[hero].id,
                                              .type = static_cast<int32_t>(MarchType::Plunder),
                                              .playerUid = lord.id})
                   .error == 0;
    };
    // No time is skipped between the orders, so raiders who are still walking must already count
    // towards the three.
    for (size_t hero = 0; hero < 3; ++hero) EXPECT_TRUE(walks("王安", hero)) << hero;
    EXPECT_FALSE(walks("赵云", 0));
}

TEST_F(RaidRulesTest, RaidsMeetTheBestAtHomeAndCostHimNoMen)
{
    Player &raider = Lord("王安", 20), &lord = Lord("李平", 10);
    Do([&] { lord.profile->nationId = raider.profile->nationId + 1; });
    const auto& heroes = lord.Get<Heroes>().heroes;
    // Adds up the first troop of each hero, which means that each must keep at least one entry in
    // his list.
    const auto men = [&]
    {
        int32_t all = 0;
        for (const auto& hero : heroes) all += hero.soldierList[0].numble;
        return all;
    };
    const int32_t gold = lord.profile->gold, before = men();
    ASSERT_EQ(Raids("王安", lord), "");
    ASSERT_EQ(Raids("王安", lord, 1), "");
    Skip(1);
    EXPECT_EQ(RunningBattles(server->realm).size(), 2u) << "each meets a hero";
    // Hero 2 leaves the city now and stays outside for the interception in the second half.
    ASSERT_EQ(Leaps("李平", 2, 114, 100), "");
    // The lord enters the battle of his first hero himself, starts it and goes offline. It must
    // still end without him, and having led it must not make his losses real.
    ASSERT_EQ(Join("李平").Ask(C2G_RequestEnterBattleground{.heroId = heroes[0].id}).error, 0);
    Join("李平").Ask(C2W_StartReadyBattle{});
    Leave("李平");
    Skip(300);
    EXPECT_LT(lord.profile->gold, gold);
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::InCityIdle);
    EXPECT_EQ(men(), before) << "though he led them";

    Skip(24 * 3600);
    const int64_t robber = raider.Get<Heroes>().heroes[0].id;
    ASSERT_EQ(Leaps("王安", 0, 114, 100), "");
    Skip(1);
    // Now the raider's hero stands on the same cell as hero 2 and attacks him there. Together with
    // the two raids that makes the three reports counted at the end.
    ASSERT_EQ(Join().Ask(C2F_InterceptHero{.othUid = lord.id, .othHeroId = heroes[2].id, .heroId = robber}).error, 0);
    Skip(300);
    EXPECT_EQ(men(), before) << "nor those who stand outside";
    EXPECT_EQ(Join("李平").Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 3u) << "he reads of what he wasn't told";
}

TEST_F(RaidRulesTest, HelpersAndGuardsDefendACityOrTheBestAtHomeAsAScoutSees)
{
    Lord("王安", 20);
    Player &helper = Lord("赵云", 20), &lord = Lord("李平", 20);
    const auto& own = lord.Get<Heroes>().heroes;
    // Asks as the scouting lord, so it yields the heroes that a scout is shown. A set is used
    // because their order doesn't matter.
    const auto defenders = [&]
    {
        std::set<int64_t> seen;
        for (const auto& hero : Join().Ask(C2F_ReconnoitreCityInfo{.uid = lord.id}).heroDatas) seen.insert(hero.heroId);
        return seen;
    };
    const int64_t friends = helper.Get<Heroes>().heroes[0].id;
    EXPECT_EQ(Sends("赵云", MarchType::HelpCityDefence, lord), "");
    Skip(1);
    EXPECT_EQ(defenders(), (std::set{friends, own[0].id}));
    // Naming a guard replaces the best at home: own[2] takes the place of own[0], and the helper
    // stays.
    Join("李平").Ask(C2F_CityDefenseSetting{.heroId = own[2].id});
    EXPECT_EQ(defenders(), (std::set{friends, own[2].id}));
    ASSERT_EQ(Raids("王安", lord), "");
    Skip(1);
    // One raid occupies both the helper and the guard, so the next attacker would meet own[0]
    // again.
    EXPECT_EQ(defenders(), std::set{own[0].id}) << "the others are busy";
}

TEST_F(RaidRulesTest, TwoGuardsHoldACityAgainstWhoeverMayRaidIt)
{
    Player &raider = Lord("王安", 45), &lord = Lord("李平", 22);
    // The order matters: level and added points are set before Reckon, and health and men are
    // taken from its results afterwards. A lord of level 22 gets heroes of level 14 with 28 added
    // points each, and 1000 men would be split into 666 and 333.
    const auto arm = [](Player& who, int32_t level)
    {
        who.profile->lv = level;
        for (ZModel::HeroData& hero : who.Get<Heroes>().heroes)
        {
            hero.lv = level * 2 / 3; // as lords of that level have them
            hero.addStrength = hero.addCommand = hero.addCorporeity = 2 * hero.lv;
            Reckon(who, hero);
            hero.curHp = hero.totalHp;
            hero.soldierList = {{20001, hero.troopsNumble * 2 / 3, 1}, {20002, hero.troopsNumble / 3, 2}};
        }
    };
    for (size_t guard = 0; guard < 2; ++guard)
        Join("李平").Ask(C2F_CityDefenseSetting{.heroId = lord.Get<Heroes>().heroes[guard].id});
    const int32_t gold = lord.profile->gold;
    for (const int32_t level : {10, 15, 22})
    {
        // Twice the lord's level is the most that a raider may have, for example 44 against 22.
        Do([&] { arm(raider, 2 * level); });
        Do([&] { arm(lord, level); });
        for (size_t hero = 0; hero < 2; ++hero, Skip(300)) ASSERT_EQ(Raids("王安", lord, hero), "") << level;
        // Six raids are made in all; without a day between the levels the fourth would be refused
        // as one too many.
        Skip(24 * 3600);
    }
    EXPECT_GT(lord.profile->gold, gold - gold / 50) << "one raid in a hundred gets through by luck";
}

TEST_F(RaidRulesTest, TheBetterAllIsOutsideTheWallsTheLessARaiderTakes)
{
    Player &raider = Lord("王安", 45), &lord = Join("李平").Player();
    Do([&] { lord.profile->lv = 23; });
    // Sets the gold and each facility to the given percentage of its full values, raids once and
    // returns the gold lost.
    const auto booty = [&](int32_t percent)
    {
        Do(
            [&]
            {
                lord.profile->gold = 1'000'000;
                for (Facility& facility : FacilitiesOf(lord))
                {
                    const auto& row = RowOf<Facility_DataAsset>(facility.data.proid);
                    facility.food = row.food * percent / 100;
                    facility.data.naiJiu = row.naijiu * percent / 100;
                    facility.data.shiQi = percent;
                }
            });
        EXPECT_EQ(Raids("王安", lord), "");
        Skip(300);
        return 1'000'000 - lord.profile->gold;
    };
    // The arguments may be evaluated in any order, which does no harm because each call sets gold
    // and facilities anew. A raid takes 5 percent of a million at 0, and half of that at 100.
    EXPECT_EQ(std::tuple(booty(0), booty(50), booty(100)), std::tuple(50'000, 37'500, 25'000));
    Skip(24 * 60 * 60);
    // A hundred men bring home 10,000, that is 100 each, though 25,000 would be there to take.
    Do([&] { raider.Get<Heroes>().heroes[0].soldierList = {{.soldierId = 20001, .numble = 100, .pos = 1}}; });
    EXPECT_EQ(booty(100), 10'000) << "no more than his men can carry";
    EXPECT_DOUBLE_EQ(ReadinessOf(lord), 0.9) << "each raid costs a tenth";
    EXPECT_EQ(Join("李平").Take<G2C_SendShowTips>().size(), 4u) << "he hears of each";
    const int64_t report = Join("李平").Take<S2C_SLGEventData>().back().data->id;
    EXPECT_EQ(Join("李平").Ask(C2S_GetSLGEventDataMsg{.id = report}).heroDatas.at(0).camp, 1) << "the other side's";
}
} // namespace Server
