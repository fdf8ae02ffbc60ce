/*
 * Fights battles on a test server and checks the messages, losses and records they leave. Some
 * tests open a battle in the realm, let time pass with Skip and read with Take what the players
 * were sent. Others build a Combat of their own and drive it with RunUntil, so that no client or
 * running battle is involved. Two lords with heroes and troops are there from the start.
 */
#include "battle/entry/Opponents.h"
#include "common/UnitStats.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "engine/files/Files.h"
#include "protocol/C2F_ChangeHeroSoldiertPos.h"
#include "protocol/C2F_PlayerUpLine.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "protocol/C2M_AIMove.h"
#include "protocol/C2M_UseSkill.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/C2W_AttackUnit.h"
#include "protocol/C2W_BattlegroundOccupyFlag.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "protocol/F2C_InformPlayerBattlegroundEnd.h"
#include "protocol/F2C_InformPlayerEnterBattleground.h"
#include "protocol/M2C_Hero.h"
#include "protocol/M2C_OtherMove.h"
#include "protocol/M2C_Soldier.h"
#include "protocol/M2C_UnitDead.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/W2C_InformSoldierAtt.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/city/Chancellor.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "tests/server/ServerFixture.h"

#include <regex>

namespace Server
{
class RefereeTest : public ServerFixture
{
protected:
    RefereeTest()
    {
        // Join runs in the capture, before Do is called, so the lord is already there when the
        // work begins.
        for (const char* name : {"王安", "李平"}) Do([&, &lord = Join(name).Player()] { Enrich(lord, 5); });
    }

    // Goes through Join, which brings back a lord who has left. A test that needs him away must
    // ask for his hero or army before Leave.
    ZModel::HeroData& Hero(const char* name = "王安") { return Join(name).Player().Get<Heroes>().heroes[0]; }
    Army ArmyOf(const char* name, int32_t camp) { return {camp, Join(name).Player().id, Hero(name).id}; }
    // A Refusal from OpenBattle comes through Do to the caller; the tests rely on it.
    void Open(Battle battle)
    {
        Do([&] { OpenBattle(server->realm, battle); });
    }
    void Hunt(int32_t monster)
    {
        Open({.type = WarState::Monster,
              .monId = monster,
              .armies = {ArmyOf("王安", 1), ArmyOfRow(WarState::Monster, monster)}});
    }
    // Entering comes first, then the report that he is ready. The answer says when the battle
    // starts.
    W2C_StartReadyBattle Enter(const char* name = "王安")
    {
        EXPECT_EQ(Join(name).Ask(C2G_RequestEnterBattleground{.heroId = Hero(name).id}).error, 0);
        return Join(name).Ask(C2W_StartReadyBattle{});
    }
    // Needs a lord who watches a battle with his hero in it, so call Enter first. The reference
    // points to the live fighter and changes as time passes.
    Fighter& FighterOf(const char* name = "王安")
    {
        return *FindIn(WatchedBy(Join(name).Player())->fighters, &Fighter::source, Hero(name).id);
    }
    /// Of one of his infantry, and of one of his bowmen.
    std::pair<int32_t, int32_t> AttacksOfHisTroops(const std::vector<ZModel::EquipItem>& worn = {})
    {
        std::pair<int32_t, int32_t> attacks;
        Do(
            [&]
            {
                Hero().equipItemList = worn;
                const Combat combat(server->realm, {.armies = {ArmyOf("王安", 1)}});
                attacks = {combat.fighters.at(1).attack, combat.fighters.at(2).attack};
            });
        return attacks;
    }
};

TEST_F(RefereeTest, AHuntThatNobodyWatchesEndsWithItsLossesAlsoOverARestart)
{
    const auto strength = [&] { return Hero().curHp + Hero().soldierList[0].numble; };
    // The hero beats monster 5 and falls to monster 56; other tests use the two for a sure victory
    // and a sure defeat.
    for (const auto& [monster, outcome] : {std::pair{5, EContestState::Win}, {56, EContestState::Lose}})
    {
        const int32_t before = strength(), gold = Join().Player().profile->gold;
        Hunt(monster);
        EXPECT_EQ(Join().Take<F2C_InformPlayerEnterBattleground>().back().monId, monster);
        EXPECT_THROW(Hunt(monster), Refusal);
        EXPECT_NE(Join().Ask(C2F_ChangeHeroSoldiertPos{.heroId = Hero().id, .pos = 1, .num = 1, .targetPos = 5}).error,
                  0)
            << "nobody slips out of the line";
        // The restart comes in the midst of the battle. 35 and 200 seconds together are enough for
        // it to end.
        Skip(35);
        Restart();
        Join();
        Skip(200);
        EXPECT_EQ(EContestState{Join().Take<S2C_SLGEventData>().at(0).data->contest}, outcome);
        // Gold must grow after the victory and must not after the defeat.
        EXPECT_EQ(Join().Player().profile->gold > gold, outcome == EContestState::Win);
        EXPECT_LT(strength(), before);
        EXPECT_EQ(HeroState{Hero().state}, HeroState::InCityIdle);
    }
    EXPECT_NE(Join().Ask(C2G_RequestEnterBattleground{.heroId = Hero().id}).error, 0);
}

TEST_F(RefereeTest, WhoWasAwayWhenHisHeroMetTheEnemyIsInvitedAtHisLogin)
{
    // Taken before Leave, because ArmyOf would bring him back.
    const Army own = ArmyOf("王安", 1);
    Leave();
    Open({.type = WarState::Monster, .monId = 5, .armies = {own, ArmyOfRow(WarState::Monster, 5)}});
    EXPECT_EQ(Join().Take<F2C_InformPlayerEnterBattleground>().at(0).heroId, own.hero);
    Enter();
    Join().Ask(C2F_PlayerUpLine{}); // he has started the game anew
    // Take hands out only what came since the last one, so this is the one new invitation.
    EXPECT_EQ(Join().Take<F2C_InformPlayerEnterBattleground>().size(), 1U);
    Leave();
    Skip(235);
    EXPECT_TRUE(Join().Take<F2C_InformPlayerEnterBattleground>().empty());
}

TEST_F(RefereeTest, WhoHasSeveralHeroesInABattleSeesOneInvitation)
{
    // The second hero is the neighbour of the first in the lord's list, which must therefore hold
    // at least two.
    const Army first = ArmyOf("王安", 1), second{.camp = 1, .lord = first.lord, .hero = (&Hero())[1].id};
    Open({.type = WarState::Monster, .monId = 5, .armies = {first, second, ArmyOfRow(WarState::Monster, 5)}});
    const auto invitations = Join().Take<F2C_InformPlayerEnterBattleground>();
    ASSERT_EQ(invitations.size(), 2u);
    // Both heroes are announced, but the second message is marked as hidden.
    EXPECT_EQ(std::pair(invitations[0].isHide, invitations[1].isHide), std::pair(false, true));
}

TEST_F(RefereeTest, WhoIsAttackedReadsHowBadlyTheRaiderIsWounded)
{
    const Army raider = ArmyOf("李平", 1), own = ArmyOf("王安", 2);
    Do([&] { Hero("李平").curHp = 7; });
    Open({.type = WarState::Plunder, .armies = {raider, own}});
    // The raider's present health travels in the field totalHp.
    EXPECT_EQ(Join().Take<F2C_InformPlayerEnterBattleground>().at(0).hero->totalHp, 7);
}

TEST_F(RefereeTest, AHuntAtOnesOwnLevelCostsSoldiersButIsWon)
{
    int32_t lostInAll = 0;
    for (const int32_t level : {1, 5, 9, 10, 20, 30})
    {
        // At level 5 that is 150 and 75 men, and fewer than 150 of these 225 may fall.
        const int32_t troop = 20 * level + 50; // not all that he can lead
        Do(
            [&]
            {
                Hero().lv = level;
                Hero().curHp = Hero().totalHp;
                // The losses of the level before are made up for here, so each hunt starts with
                // full ranks.
                Hero().soldierList = {{20001, troop, 1}, {20002, troop / 2, 2}};
            });
        Hunt(level);
        Skip(240);
        const auto report = *Join().Take<S2C_SLGEventData>().at(0).data;
        EXPECT_EQ(EContestState{report.contest}, EContestState::Win) << level;
        const int32_t lost = troop + troop / 2 - Hero().soldierList[0].numble - Hero().soldierList[1].numble;
        lostInAll += lost;
        EXPECT_LT(lost, troop) << level;
        // The report that is fetched afterwards must name the same losses as the hero's own list.
        EXPECT_EQ(Join().Ask(C2S_GetSLGEventDataMsg{.id = report.id}).heroDatas.at(0).fallen, lost) << level;
    }
    EXPECT_GT(lostInAll, 0) << "the weakest prey may kill nobody";
}

TEST_F(RefereeTest, EachPreyIsStrongerThanTheOneBeforeIt)
{
    constexpr int32_t wild = 1, nest = 3;
    for (const auto& [kind, type] : {std::pair{wild, WarState::Monster}, {nest, WarState::NestBoss}})
    {
        // Starts at zero for each kind, so nests are not compared with wild monsters.
        std::pair<double, double> before; // what it takes, and what it deals
        for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
        {
            if (row.type != kind) continue;
            std::pair<double, double> strength;
            const auto muster = [&]
            {
                const Combat combat(server->realm, {.type = type, .armies = {ArmyOfRow(type, row.ID32())}});
                for (const Fighter& each : combat.fighters)
                {
                    // Defence counts as additional health in percent: 100 health with 50 defence
                    // count as 150.
                    strength.first += each.hp * (1 + each.defence / 100.0);
                    // Harm over time: the attack of all heads, divided by the time between two
                    // blows.
                    strength.second += 1.0 * each.attack * each.Heads() / combat.BlowTime(each);
                }
            };
            Do(muster);
            EXPECT_TRUE(strength.first > before.first && strength.second > before.second) << row.ID32();
            before = strength;
        }
    }
}

TEST_F(RefereeTest, OfEqualArmiesEitherWinsAboutAsOften)
{
    const std::vector<ZModel::HeroSoldier> troops{{20001, 500, 1}, {20002, 300, 2}};
    int32_t won = 0;
    for (int32_t fight = 0; fight < 100; ++fight)
        Do(
            [&]
            {
                // Neither army has a lord or a hero, so nothing but the side and chance can make a
                // difference.
                Combat combat(server->realm,
                              {.armies = {{.camp = 1, .troops = troops}, {.camp = 2, .troops = troops}}});
                combat.RunUntil(300'000);
                won += combat.winner == 1;
            });
    // A fair fight won 50 times in 100 on average has a standard deviation of 5, so the 30 allowed
    // are six of them.
    EXPECT_NEAR(won, 50, 30) << "so far off by chance once in a billion times";
}

TEST_F(RefereeTest, EachLairFallsToGrownHeroesOfItsLevel)
{
    constexpr int32_t nest = 3, worldBoss = 5;
    Player& lord = Join().Player();
    auto& heroes = lord.Get<Heroes>().heroes;
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
    {
        if (row.type != nest && row.type != worldBoss) continue;
        const WarState type = row.type == nest ? WarState::NestBoss : WarState::ApeBoss;
        Battle battle{.type = type, .monId = row.ID32(), .armies = {ArmyOfRow(type, row.ID32())}};
        Do(
            [&]
            {
                for (ZModel::HeroData& hero : heroes)
                {
                    hero.lv = row.level;
                    // At a nest with the points of their levels. The ape also falls to who hasn't spent any.
                    hero.addStrength = hero.addCommand = hero.addCorporeity = row.type == nest ? 2 * hero.lv : 0;
                    // Has to come after level and points are set and before totalHp and
                    // troopsNumble are read below.
                    Reckon(lord, hero);
                    hero.curHp = hero.totalHp;
                    hero.soldierList = {{20001, hero.troopsNumble * 2 / 3, 1}, {20002, hero.troopsNumble / 3, 2}};
                    // A nest is attacked by all of his heroes, the world boss by the first one
                    // alone.
                    if (row.type == nest || &hero == &heroes[0])
                        battle.armies.push_back({.lord = lord.id, .hero = hero.id});
                }
            });
        Open(battle);
        Skip(150);
        // The battle must be over with men of the first troop still standing, which tells a
        // victory from a defeat.
        EXPECT_TRUE(RunningBattles(server->realm).empty() && heroes[0].soldierList[0].numble > 0) << row.ID32();
    }
}

TEST_F(RefereeTest, ManyArmiesFindRoomOnTheField)
{
    Battle crowd{.type = WarState::Monster, .monId = 5, .armies = {ArmyOf("王安", 1)}};
    // The first army stays and twenty copies of the monster are added.
    crowd.armies.resize(21, ArmyOfRow(WarState::Monster, 5));
    Open(crowd);
    Skip(235);
    EXPECT_TRUE(RunningBattles(server->realm).empty());
}

TEST_F(RefereeTest, TheFieldHasRoomForTheThirtyLargestArmies)
{
    Battle battle{.type = WarState::Plunder, .armies = {ArmyOf("李平", 1)}};
    Do(
        [&]
        {
            for (int i = 0; i < 90; ++i)
            {
                // A copy, because the push below may move the heroes in memory.
                ZModel::HeroData hero = Hero();
                hero.id = server->realm.NewId();
                hero.soldierList.clear();
                for (int32_t place = 1; place <= 8; ++place) hero.soldierList.push_back({20001, 1, place});
                Join().Player().Get<Heroes>().heroes.push_back(hero);
                // The newcomers are put in front, so the army of 李平 is the last of 91. It must
                // still be among the 30 that are kept, as each newcomer leads just eight men.
                battle.armies.insert(battle.armies.begin(), {.lord = Join().Player().id, .hero = hero.id});
            }
        });
    Open(battle);
    const Battle& opened = RunningBattles(server->realm).at(0);
    EXPECT_EQ(opened.armies.size(), 30u);
    EXPECT_TRUE(FindIn(opened.armies, &Army::hero, Hero("李平").id));
    // Building the combat finds a place for everyone and would throw if the field were too small.
    EXPECT_NO_THROW(Do([&] { Combat(server->realm, opened); }));
}

TEST_F(RefereeTest, ABeastThatFellLosesItsLoyaltyAndThenStaysAtHome)
{
    auto& beasts = Join().Player().Get<Beasts>().beasts;
    Do(
        [&]
        {
            beasts = {{.id = 77, .proId = 1, .curHp = 100, .lv = 1, .heroId = Hero().id, .fidelity = 55}};
            Hero().warBeastId = 77;
        });
    Hunt(56);
    Skip(235);
    // One defeat costs ten points: 55 becomes 45.
    EXPECT_EQ(beasts.at(0).fidelity, 45);

    Hunt(56);
    Enter();
    EXPECT_EQ(std::ranges::count(WatchedBy(Join().Player())->fighters, Fighter::Beast, &Fighter::kind), 0);
}

TEST_F(RefereeTest, AWarSoulStrengthensTheTroopsOfItsArmsWhileItHasEnergy)
{
    constexpr int32_t foot = 1, wolves = 5;
    // Looks the list up anew each time, so no reference has to outlast the battle.
    const auto souls = [&]() -> auto& { return Join().Player().Get<Souls>().souls; };
    Do([&] { souls() = {{.heroId = Hero().id, .att = 7, .def = 6, .hp = 40, .arms = foot, .energy = 1, .id = 77}}; });
    EXPECT_EQ(Join().Take<W2C_InformSoldierAtt>().back().datas.size(), 3u) << "what their card shows";
    EXPECT_EQ(AttacksOfHisTroops(), std::pair(30 + 7, 28)) << "the bowmen have none";
    Hunt(wolves);
    Skip(235);
    // The battle uses up the only point of energy, and the 7 are missing from the attack right
    // after.
    EXPECT_EQ(souls().at(0).energy, 0);
    EXPECT_EQ(AttacksOfHisTroops(), std::pair(30, 28));
}

TEST_F(RefereeTest, WhatAHeroWearsStrengthensHisTroopsToo)
{
    constexpr int32_t crown = 16235; // 4 for all arms
    EXPECT_EQ(AttacksOfHisTroops({{.itemId = crown, .currDura = 100}}), std::pair(30 + 4, 28 + 4));
}

TEST_F(RefereeTest, ARuneProtectsFromTheBlowsOfOneArm)
{
    constexpr int32_t againstBlades = 16868, foot = 20001, bows = 20002; // 8% each
    const ZModel::EquipItem rune = {.currDura = 100, .fuWengItemId = againstBlades, .fuWengEndTime = Now() + 1000};
    const auto loss = [&](int32_t soldiers)
    {
        Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), {.camp = 2, .troops = {{soldiers, 5, 1}}}}});
        Fighter &hero = combat.fighters.front(), &foe = combat.fighters.back();
        // Both kinds get the same attack, so only the arm they belong to can make a difference.
        foe.attack = 2000;
        // Without a shot the blow lands at once. An arrow would still be under way when the loss
        // is read.
        foe.shot = 0;
        combat.Strike(foe, hero);
        return hero.maxHp - hero.hp;
    };
    Do(
        [&]
        {
            Hero().equipItemList.assign(10, rune);
            EXPECT_LT(2 * loss(foot), loss(bows));
        });
}

TEST_F(RefereeTest, TwoLordsSeeEachOtherAndCommandOnlyTheirOwn)
{
    Open({.type = WarState::Arena, .armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
    const int64_t late = Enter().start;
    // The battle starts earlier once both are there than it would have with one of them missing.
    EXPECT_LT(Enter("李平").start, late);
    // Two troops of each lord.
    EXPECT_EQ(Join("李平").Take<M2C_Soldier>().size(), 4u);
    const auto heroes = Join("李平").Take<M2C_Hero>();
    // Camps are told from the viewer's side: 李平 fights in camp 2 but reads 0 for himself and 1 for
    // the other.
    EXPECT_EQ(std::pair(heroes.at(0).camp, heroes.at(1).camp), std::pair(1, 0));

    const int64_t own = FighterOf().id, other = FighterOf("李平").id;
    const auto step = [&](int64_t unit, int32_t direction)
    { return Join().Ask(C2M_AIMove{.entityId = unit, .orientation = direction}); };
    EXPECT_NE(step(own, 0).error, 0) << "before the start";
    Skip(5);
    // Refused are another lord's unit, the directions 8 and -1, which lie outside 0 to 7, and a
    // unit that doesn't exist. The answer still names the unit that was asked for.
    for (const auto& [unit, direction] : {std::pair{other, 0}, {own, 8}, {own, -1}, {int64_t{7}, 0}})
    {
        const M2C_AIMove refusal = step(unit, direction);
        EXPECT_NE(refusal.error, 0);
        EXPECT_EQ(refusal.entityId, unit);
    }
    EXPECT_EQ(step(own, 2).x, heroes[0].x + 1);
    EXPECT_NE(step(own, 2).error, 0) << "his troop stands there";
    EXPECT_NE(Join().Ask(C2W_AttackUnit{.entityId = own, .orientation = 2}).error, 0) << "out of reach";
    // Only the step that succeeded is told to the other lord.
    EXPECT_EQ(Join("李平").Take<M2C_OtherMove>().size(), 1u);

    // The referee takes over from who leaves, and beats him who does nothing. It was only an exercise.
    const ZModel::HeroData before = Hero();
    Join("李平").Ask(C2G_RequestQuitBalltefield{});
    // In small steps, so that he counts as present and idle. One long jump would have his army led
    // for him, as WhoseMachineHasSleptFindsHisArmyLedMeanwhile shows.
    for (int32_t seconds = 0; seconds < 170; seconds += 5) Skip(5);
    // The number is that of the winning camp.
    EXPECT_EQ(Join().Take<F2C_InformPlayerBattlegroundEnd>().at(0).win, 2);
    EXPECT_TRUE(Join("李平").Take<F2C_InformPlayerBattlegroundEnd>().empty());
    // An arena battle leaves the troops as they were.
    EXPECT_EQ(Hero().soldierList, before.soldierList);
}

TEST_F(RefereeTest, StepsSkillsAndBlowsMayComeEarlyButNotMoreOften)
{
    Do([&] { Hero().skillIds = {16541}; });
    Open({.type = WarState::Arena, .armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
    Enter();
    Skip(30);
    for (Fighter& fighter : WatchedBy(Join().Player())->fighters) fighter.hp = 1'000'000'000; // nobody falls meanwhile
    const int32_t stepTime = FighterOf().stepTime;
    // Counts the steps that are granted when two are asked for at every pause. The directions 0
    // and 4 are opposite, so the hero walks to and fro and never runs into anything.
    const auto walk = [&](double seconds, double pause)
    {
        int32_t steps = 0;
        for (double time = 0; time < seconds; time += pause, Skip(pause))
            for (const int32_t direction : {0, 4})
                steps += Join().Ask(C2M_AIMove{.entityId = FighterOf().id, .orientation = direction}).error == 0;
        return steps;
    };
    EXPECT_EQ(walk(0.1, 0.1), 2);
    // Asking far too often must gain nothing: with a step time of 500 ms, ten seconds would allow
    // 20 steps, give or take the two that may come early.
    EXPECT_NEAR(walk(10, 0.1), 10'000 / stepTime, 2);
    // The rest lets the allowance for early steps fill up again before the exact count.
    Skip(5);
    EXPECT_EQ(walk(10, 2 * stepTime / 1000.0), 10'000 / stepTime) << "two at a time";

    Fighter& hero = FighterOf();
    ZModel::SkillInfo& skill = hero.skills.at(0).info;
    // One cast a second makes ten in the ten seconds below, although a hundred are asked for.
    skill.skillcd = 1000;
    hero.mp = 1'000'000;
    int32_t casts = 0;
    for (int32_t tenths = 0; tenths < 100; ++tenths, Skip(0.1))
        casts += Join()
                     .Ask(C2M_UseSkill{
                         .magicId = skill.skillId, .targetX = hero.cell.x, .targetY = hero.cell.y, .entityId = hero.id})
                     .error == 0;
    EXPECT_NEAR(casts, 10, 1);

    Skip(10);
    for (const double pause : {0.1, 0.6})
    {
        // struckAt changes with each blow that is carried out, so the number of different values
        // is the number of blows.
        std::set<int64_t> blows;
        for (double time = 0; time < 10; time += pause, Skip(pause), blows.insert(hero.struckAt))
            Join().Ask(C2W_AttackUnit{.entityId = hero.id, .orientation = hero.direction});
        EXPECT_NEAR(blows.size(), 10'000 / WatchedBy(Join().Player())->BlowTime(hero), 2) << pause;
    }
}

TEST_F(RefereeTest, ASkillReachesThoseOfWhomItsBookSpeaks)
{
    // With the hero that makes four enemies, the number expected of a skill that strikes all
    // around.
    Do([&] { Hero("李平").soldierList = {{20001, 300, 1}, {20001, 300, 2}, {20001, 300, 3}}; });
    double harm = 0; // to the troop that is aimed at
    const auto countStruck = [&](const DB_ITEMDBProperty& book)
    {
        Hero().skillIds = {book.ID32()};
        Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
        for (Fighter& fighter : combat.fighters)
        {
            // Everyone stands on one cell, so whoever is spared is spared by the skill's rule and
            // not by distance.
            fighter.cell = combat.fighters[0].cell;
            fighter.struckAt = INT64_MAX / 2; // they only stand there
            fighter.fortune = 100;
        }
        Fighter &hero = combat.fighters[0], &foe = combat.fighters.back();
        combat.Cast(hero, hero.skills.at(0), foe.cell, &foe); // the client always names somebody
        combat.RunUntil(1);
        combat.RunUntil(2000);
        harm = foe.maxHp - foe.hp;
        // Healing leaves everyone at full health, hence the 0 expected for it.
        return std::ranges::count_if(combat.fighters, [](const Fighter& each) { return each.hp < each.maxHp; });
    };
    double onePercent = 0;
    for (const DB_ITEMDBProperty& book : DB_ITEMDBAsset::Instance().ProList)
        if (book.N2_WEIGHT == ItemClass::SkillBook || book.N2_WEIGHT == ItemClass::BeastSkill)
            Do(
                [&]
                {
                    const bool heals = book.att_desc == "治疗周围的友军。",
                               isForOne = book.att_desc == "对一名敌军生效。";
                    EXPECT_EQ(countStruck(book), heals ? 0 : isForOne ? 1 : 4) << book.S16_NAME;
                    // A healing book does no harm, and its 0 can't be compared with the others.
                    if (heals) return;
                    const double part = harm / RowOf<DB_MAGICDBAsset>(book.skill_id).N1_POWER;
                    // The first harmful book sets the measure. If it does 2 for each point of
                    // N1_POWER, the others must do between 1.5 and 2.5.
                    if (onePercent == 0) onePercent = part;
                    EXPECT_NEAR(part / onePercent, 1, 0.25) << "as hard as its tooltip says: " << book.S16_NAME;
                });
}

TEST_F(RefereeTest, AHeroWhomNobodyLeadsHealsHimself)
{
    constexpr int32_t spring = 16544;
    Hero().skillIds = {spring};
    Do(
        [&]
        {
            Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
            Fighter& hero = combat.fighters[0];
            // At full health there would be nothing to heal and nothing to see.
            hero.hp = hero.maxHp / 2;
            combat.RunUntil(1);
            combat.RunUntil(2000);
            EXPECT_GT(hero.hp, hero.maxHp / 2);
        });
}

TEST_F(RefereeTest, SoldiersStrikeAsOftenAsTheirTrainingWindowSays)
{
    constexpr int32_t infantry = 20001, archers = 20002, catapults = 20005, blowsAMinute = 22;
    const auto countBlows = [&](int32_t kind)
    {
        Hero().soldierList = {{kind, 100, 1}};
        Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
        Fighter &troop = combat.fighters.at(1), &foe = combat.fighters.back();
        for (Fighter& fighter : combat.fighters)
        {
            fighter.hp = 1'000'000'000;
            // Their last blow lies so far ahead that none falls due. Half of the maximum leaves
            // room to add a blow's time without overflow.
            if (&fighter != &troop) fighter.struckAt = INT64_MAX / 2; // only it moves
        }
        // On the same cell, so that no time is lost on the way.
        troop.cell = foe.cell;
        std::set<int64_t> blows;
        // A minute in steps of 100 ms. Two blows within one step would count as one.
        for (int64_t time = 0; time < 60'000; time += 100)
        {
            combat.RunUntil(time);
            blows.insert(troop.struckAt);
        }
        return static_cast<double>(blows.size() - 1); // the first is that it hasn't struck
    };
    for (const int32_t kind : {infantry, archers, catapults})
        Do([&] { EXPECT_NEAR(countBlows(kind), UnitStats::GetAtt(RowOf<DB_MONSTERDBAsset>(kind), blowsAMinute), 2); });
}

TEST_F(RefereeTest, TroopsWithoutAHeroHaveTheMoraleThatTheInvitationShows)
{
    for (const auto& [type, row] : {std::pair{WarState::ExtremityChallenge, 1}, {WarState::GloryDoorWaring, 1}})
        Do(
            [&]
            {
                Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), ArmyOfRow(type, row)}});
                // Armies line up in the order given, so the last fighter belongs to the row.
                EXPECT_EQ(combat.fighters.back().morale, OpponentOf(type, row).morale);
            });
}

TEST_F(RefereeTest, WhoseMachineHasSleptFindsHisArmyLedMeanwhile)
{
    constexpr int32_t weak = 5;
    Hunt(weak);
    Enter();
    // One long jump without a word from him: his army must be led meanwhile and beat the weak
    // monster.
    Skip(200);
    EXPECT_EQ(Join().Take<F2C_InformPlayerBattlegroundEnd>().at(0).win, 1);
}

TEST_F(RefereeTest, MedicinesAndSkillsCostAndCoolDownAndSmokeEndsTheBattle)
{
    Do(
        [&]
        {
            Hero().curHp = 100;
            Hero().skillIds = {16541};
            // The entries read itemId, number, id and heroId; `take` below goes by the id.
            Hero().consItemList = {{16111, 2, 1, Hero().id}, {16113, 1, 2, Hero().id}, {16112, 1, 3, Hero().id}};
        });
    Hunt(1);
    Enter();
    Skip(4.5);
    const Fighter& hero = FighterOf();
    const auto take = [&](int64_t id)
    { return Join().Ask(C2W_WarUseMedicament{.id = id, .heroId = Hero().id, .entityId = hero.id}); };
    EXPECT_EQ(take(1).num, 1);
    // The medicine gives 300 on top of the 100 he started with.
    EXPECT_EQ(hero.hp, 400);
    EXPECT_NE(take(1).error, 0);
    // The refused second dose must not be used up.
    EXPECT_EQ(Hero().consItemList[0].num, 1);
    EXPECT_EQ(take(3).message, "不需要恢复。") << "he has all his energy";

    // This column lies off the field; the refusal must cost neither energy nor waiting time, since
    // the same cast succeeds right after.
    C2M_UseSkill cast{.magicId = hero.skills.at(0).info.skillId, .targetX = 255, .entityId = hero.id};
    EXPECT_EQ(Join().Ask(cast).message, "1943");
    cast.targetX = hero.cell.x;
    cast.targetY = hero.cell.y;
    EXPECT_EQ(Join().Ask(cast).error, 0);
    EXPECT_NE(Join().Ask(cast).error, 0);
    // Paid once, although three casts were asked for.
    EXPECT_EQ(hero.mp, hero.maxMp - hero.skills[0].info.needMp);

    // Medicine 2 is the smoke: he leaves the battle and camp 2 wins.
    take(2);
    Skip(0.2);
    EXPECT_EQ(Join().Take<F2C_InformPlayerBattlegroundEnd>().at(0).win, 2);
    EXPECT_EQ(Hero().soldierList[0].numble, 150) << "who flees in time loses nobody";
}

TEST_F(RefereeTest, BesideAFriendEachLeadsHisOwnTroopsAndMayLeave)
{
    Do([&] { Hero().consItemList = {{16113, 1, 2, Hero().id}}; });
    Open({.type = WarState::NestBoss,
          .armies = {ArmyOf("王安", 1), ArmyOf("李平", 1), ArmyOfRow(WarState::Monster, 56)}});
    Enter();
    Skip(31);
    const Fighter& hero = FighterOf();
    // A copy, because `hero` goes on changing with the battle.
    const MapCell before = hero.cell;
    Skip(5);
    EXPECT_EQ(hero.cell, before) << "he waits for his lord's word";
    constexpr int32_t west = 6;
    EXPECT_EQ(Join().Ask(C2M_AIMove{.entityId = hero.id, .orientation = west}).x, before.x - 1);
    const C2W_WarUseMedicament flee{.id = 2, .heroId = Hero().id, .entityId = hero.id};
    EXPECT_EQ(Join().Ask(flee).message, "");
    Skip(0.2);
    EXPECT_EQ(RunningBattles(server->realm).size(), 1u) << "his friend fights on";
}

TEST_F(RefereeTest, AChancellorMakesUpForTheLosses)
{
    constexpr int32_t steward = 16036, chancellor = 16087;
    Player& lord = Join().Player();
    const auto hire = [&](int32_t assistant)
    {
        Do([&] { Grant(lord, assistant, 1); });
        const auto& items = lord.Get<Inventory>().items;
        // The item is used by its own id, which Grant chose, so it is looked up by kind first.
        const int64_t order = std::ranges::find(items, assistant, &ZModel::BagItem::itemId)->id;
        EXPECT_EQ(Join().Ask(C2S_SLGUseBagItem{.id = order, .num = 1}).error, 0);
    };
    EXPECT_NE(Join().Ask(C2F_SettingAutoOk{.indexList = {1, 5}}).error, 0) << "nobody serves him yet";
    hire(chancellor);
    EXPECT_EQ(Join().Ask(C2F_SettingAutoOk{.indexList = {1, 5}}).error, 0);
    const int32_t soldier = Hero().soldierList[0].soldierId, troop = Hero().soldierList[0].numble;
    // Puts as many men in reserve as the troop has, enough to replace even a total loss.
    Do([&] { ChangeSoldiers(lord, soldier, troop); });
    const int32_t atHome = SoldiersOf(lord, soldier);
    Hunt(56);
    Skip(240);
    // The troop is full again after a defeat, and the men came from the reserve.
    EXPECT_EQ(Hero().soldierList[0].numble, troop);
    EXPECT_LT(SoldiersOf(lord, soldier), atHome);

    Skip(8 * 24 * 3600);
    hire(steward);
    EXPECT_TRUE(IsDelegated(lord, Chore::Repair));
    // The chancellor had seen to this before, but after the eight days and the new hire it must be
    // over.
    EXPECT_FALSE(IsDelegated(lord, Chore::Refill)) << "he sees to one thing only";
}

TEST_F(RefereeTest, ABattleWhoseConsequencesFailEndsAllTheSame)
{
    constexpr int32_t unknown = 999;
    // No table knows this monster, so settling the result fails. The battle must still be removed
    // and the heroes set free.
    Open({.type = WarState::Monster, .monId = unknown, .armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
    Skip(240);
    EXPECT_TRUE(RunningBattles(server->realm).empty());
    EXPECT_EQ(HeroState{Hero().state}, HeroState::InCityIdle);
}

TEST_F(RefereeTest, ABattleThatCantBeFoughtFreesItsHeroesAndHoldsUpNoOther)
{
    for (const char* lord : {"王安", "李平"})
        Open({.type = WarState::Monster,
              .monId = 1,
              .armies = {ArmyOf(lord, 1), ArmyOfRow(WarState::Monster, 1)},
              .seconds = 600});
    Stop();
    const auto file = folder / "world/Battles.json";
    const std::string text = Files::Read(file).value(); // the first one's map isn't in the tables any more
    // Changes the first battle only and leaves the second fit to go on. The optional space matches
    // either way of writing the file.
    Files::Write(file, std::regex_replace(text, std::regex("\"map\": ?1"), "\"map\":999",
                                          std::regex_constants::format_first_only));
    Start();
    Join();
    Skip(200);
    Skip(1);
    // The broken battle is gone, while the other still has most of its 600 seconds to go.
    EXPECT_EQ(RunningBattles(server->realm).size(), 1u);
    Skip(600);
    EXPECT_TRUE(RunningBattles(server->realm).empty());
    for (const char* lord : {"王安", "李平"}) EXPECT_EQ(HeroState{Hero(lord).state}, HeroState::InCityIdle) << lord;
}

TEST_F(RefereeTest, AnArrowHurtsNobodyBeforeItArrives)
{
    Hunt(5);
    Enter();
    Skip(4.5);
    Combat& combat = *WatchedBy(Join().Player());
    // Someone on the field must shoot, as the result is used without a check.
    Fighter& archer = *std::ranges::find_if(combat.fighters, [](const Fighter& each) { return each.shot != 0; });
    Fighter& foe = *combat.NearestFoe(archer);
    Do([&] { combat.Strike(archer, foe); });
    EXPECT_EQ(foe.hp, foe.maxHp);
    Skip(2);
    EXPECT_LT(foe.hp, foe.maxHp);
}

TEST_F(RefereeTest, ATroopStrikesBackAtWhoReachesIt)
{
    Do(
        [&]
        {
            // Without troops the lord's hero is the last fighter, which back() below relies on.
            Hero("李平").soldierList.clear();
            Combat combat(server->realm, {.armies = {ArmyOf("王安", 1), ArmyOf("李平", 2)}});
            Fighter &troop = combat.fighters.at(1), &hero = combat.fighters.back();
            // Exactly as far away as the hero's reach and the troop's girth allow. WayTo must then
            // be 0, which means he needn't come closer.
            hero.cell = {troop.cell.x + hero.reach + troop.girth, troop.cell.y};
            ASSERT_EQ(WayTo(hero, troop), 0);
            combat.clock = 10'000;
            combat.StrikeAsOrdered(troop);
            EXPECT_LT(hero.hp, hero.maxHp);
        });
}

TEST_F(RefereeTest, FlagsDecideABattleInWhichTheFallenRiseAgain)
{
    Army rival = ArmyOf("李平", 2);
    // Only a double fights, so the hero himself stays idle in the city.
    rival.isDouble = true;
    Open({.type = WarState::Battlegroundwaring,
          .map = 2,
          .armies = {ArmyOf("王安", 1), rival},
          .isHeroesOnly = true,
          .reviveSeconds = 10,
          .flags = {{34, 11}}});
    EXPECT_EQ(HeroState{Hero("李平").state}, HeroState::InCityIdle);
    Enter();
    Skip(20);
    // A flag can't be claimed just by naming it in a message.
    EXPECT_NE(Join().Ask(C2W_BattlegroundOccupyFlag{.x = 34, .y = 11, .entityId = FighterOf().id}).error, 0);
    Skip(150);
    // More than one death is possible only because the fallen come back after ten seconds.
    EXPECT_GT(WatchedBy(Join().Player())->tallies[0].deaths, 1);
    Skip(20);
    EXPECT_EQ(Join().Take<F2C_InformPlayerBattlegroundEnd>().at(0).win, 2);
}

TEST_F(RefereeTest, WhoFledWhileALineWasCutLeavesThatScreenToo)
{
    Open({.type = WarState::NestBoss,
          .armies = {ArmyOf("王安", 1), ArmyOf("李平", 1), ArmyOfRow(WarState::Monster, 5)}});
    Enter();
    Combat& combat = *WatchedBy(Join().Player());
    Do([&] { combat.Withdraw(1); });
    EXPECT_EQ(Join().Take<M2C_UnitDead>().size(), 1u);
    // A client whose line was cut has missed the first message, so catching up must send it again.
    Do([&] { combat.CatchUp(Join().Player()); });
    EXPECT_EQ(Join().Take<M2C_UnitDead>().size(), 1u);
}
} // namespace Server
