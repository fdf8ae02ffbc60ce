#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_DissolveUnion.h"
#include "protocol/F2C_HeroInSituRemain.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_MomentBackCity.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_RecallHero.h"
#include "protocol/F2C_SlgMailDatas.h"
#include "protocol/F2C_UnionRankingAwardList.h"
#include "protocol/G2C_RequestEnterBattleground.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "protocol/S2C_SLGEventDatas.h"
#include "protocol/W2C_StartReadyBattle.h"
#include "server/frame/Calendar.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Assaults.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class MiracleRulesTest : public ServerFixture
{
protected:
    ZModel::HeroData HeroOf(const char* lord) { return Join(lord).Player().Get<Heroes>().heroes[0]; }
    /// One of his heroes, who is there at once. Gives why he can't.
    std::string Sends(const char* lord, size_t hero, MarchType type, int32_t miracle = 1051)
    {
        return Join(lord)
            .Ask(C2F_MarchPreciseMove{.heroId = Join(lord).Player().Get<Heroes>().heroes.at(hero).id,
                                      .type = static_cast<int32_t>(type),
                                      .cityId = miracle})
            .message;
    }
    std::string Attacks(const char* lord, int32_t miracle = 1051)
    {
        return Sends(lord, 0, MarchType::MassAttackMiracle, miracle);
    }
    std::string SendsAll(const char* lord, MarchType type = MarchType::MassAttackMiracle)
    {
        std::string refusals;
        for (size_t hero = 0; hero < Join(lord).Player().Get<Heroes>().heroes.size(); ++hero)
            refusals += Sends(lord, hero, type);
        return refusals;
    }
    /// So he fights its holders for it from now on.
    void HasTaken(const char* lord, int32_t miracle = 1051)
    {
        const Player& player = Join(lord).Player();
        Do([&] { NoteFight(server->realm, miracle, {{player.id, player.profile->unionName, 100}}); });
    }
    /// The unions that have won something this week.
    std::set<std::string> Takers()
    {
        std::set<std::string> names;
        for (const auto& one : Join().Ask(C2F_UnionRankingAwardList{}).unions)
            if (one.miracleCount > 0) names.insert(one.name);
        return names;
    }
    /// An assault that has begun.
    void Lose(const char* lord)
    {
        Do(
            [&]
            {
                for (ZModel::HeroData& hero : server->realm.FindByName(lord)->Get<Heroes>().heroes)
                    hero.soldierList = {{20001, 300, 1}};
            });
        Restart(); // they are mustered anew
    }
};

TEST_F(MiracleRulesTest, AWarOnAFarMiracleWaitsForTheTroops)
{
    constexpr int32_t miracle = 1051, attack = 0;
    Do([&lord = Join().Player()] { Enrich(lord, 45); });
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    ASSERT_EQ(Join().Ask(C2F_CreateUnion{.name = "青云会"}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error, 0);
    for (const auto& hero : heroes)
        ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero.id, .type = 5, .cityId = miracle}).error, 0);
    Do([&, &other = Join("李平").Player()] { Enrich(other, 45), other.profile->nationId = 4; });
    const int64_t late = Join("李平").Player().Get<Heroes>().heroes[0].id;
    const auto wars = Join().Ask(C2F_NationMiracleWarList{}).infos;
    ASSERT_EQ(wars.size(), 1u);
    EXPECT_TRUE(wars[0].type == attack && wars[0].nation == 0 && wars[0].byNation == Join().Player().profile->nationId);

    Skip(heroes[0].endTime - Now() + 1);
    const int32_t left = Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time;
    EXPECT_GT(left, 500);
    EXPECT_EQ(Join().Ask(C2F_MassAttackMiracleHeros{.cityId = miracle}).heros.size(), heroes.size());
    EXPECT_NE(Join("李平").Ask(C2F_HeroMoveTargetPos{.heroId = late, .type = 5, .cityId = miracle}).error, 0)
        << "he could only watch";
    EXPECT_NE(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(left + 1);
    EXPECT_EQ(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "青云会");
    const auto flown = Join().Ask(C2F_InformWorldBuildins{.x = 841, .y = 640}).miracle;
    ASSERT_TRUE(flown);
    EXPECT_EQ(std::pair(flown->proId, flown->flagId), std::pair(miracle, UnionOf(Join().Player()).info.flagId));
    const auto ranking = [this] { return Join().Ask(C2F_UnionRankingAwardList{}).unions.at(0); };
    EXPECT_TRUE(ranking().name == "青云会" && ranking().miracleCount == 1);
    Skip(7 * 86400);
    EXPECT_EQ(ranking().miracleCount, 0) << "it was taken last week";
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).nation, 0) << "his nation could never take one again";
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::InCityIdle);
}

TEST_F(MiracleRulesTest, WhoseWarNobodyCameToDeclaresNoOtherForADay)
{
    const auto declares = [this](const std::string& lord)
    { return Join(lord).Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error == 0; };
    Do([&lord = Join().Player(), &other = Join("李平").Player()]
       { Enrich(lord, 1), FoundUnion(lord, "桃园", ""), FoundUnion(other, "青云会", ""); });
    EXPECT_FALSE(declares("李平")) << "he has just come: some such lords would have all miracles in turn";
    Do([&other = Join("李平").Player()] { Enrich(other, 1); });
    EXPECT_TRUE(declares("王安"));
    Skip(4 * 3600);
    EXPECT_FALSE(declares("王安"));
    EXPECT_NE(Join().Take<G2C_SendShowTips>().back().content.find("\n" + RowOf<City_TradeAsset>(1051).name),
              std::string::npos)
        << "he hears of it, and reads the miracle's name in his language";
    EXPECT_TRUE(declares("李平"));
    Skip(24 * 3600);
    EXPECT_TRUE(declares("王安"));
}

TEST_F(MiracleRulesTest, WhoBringsADeclaredWarForwardAndLeavesDoesntEndIt)
{
    for (const char* name : {"王安", "李平"})
        Do([&, &lord = Join(name).Player()] { Enrich(lord, 45), FoundUnion(lord, name, ""); });
    ASSERT_EQ(Join("李平").Ask(C2F_DeclareWarMiracle{.cityId = 1051}).message, "");
    EXPECT_EQ(Attacks("王安"), "");
    EXPECT_EQ(Join().Ask(C2F_MomentBackCity{.heroId = HeroOf("王安").id}).message, "") << "nobody else is there";
    Skip(620);
    EXPECT_GT(Join("李平").Ask(C2F_MiracleInfo{.cityId = 1051}).time, 3600) << "his army may still be on its way";

    EXPECT_EQ(Attacks("王安"), "");
    Skip(602);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    Skip(25);
    Join().Ask(C2F_MarchPreciseMove{.heroId = Join().Player().Get<Heroes>().heroes[1].id,
                                    .type = static_cast<int32_t>(MarchType::MassAttackMiracle),
                                    .cityId = 1051});
    Skip(1);
    const War& next = StrongholdOf(server->realm, 1051).wars.at(Join().Player().profile->nationId);
    EXPECT_NEAR(next.time - Now(), 600, 5) << "one after the other, he'd leave nobody else a turn";
}

TEST_F(MiracleRulesTest, WhoComesJustBeforeADeclaredAssaultHasHisOwn)
{
    const int32_t nation = Join().Player().profile->nationId;
    for (const char* name : {"王安", "张飞", "李平"})
        Do([&, &lord = Join(name).Player()]
           { Enrich(lord, 45), FoundUnion(lord, name, ""), lord.profile->nationId = nation; });
    const auto time = [&] { return Join().Ask(C2F_MiracleInfo{.cityId = 1051}).time; };
    ASSERT_EQ(Join("李平").Ask(C2F_DeclareWarMiracle{.cityId = 1051}).message, "");
    for (const auto& [name, before] : {std::pair("王安", 1230), {"张飞", 640}, {"李平", 200}})
    {
        const int64_t announced = StrongholdOf(server->realm, 1051).wars.at(nation).announced;
        Skip(announced - Now() - before);
        ASSERT_EQ(Attacks(name), "");
    }
    Skip(175);
    S2C_GetSLGEventDataMsg lost;
    for (const char* name : {"王安", "张飞"}) lost.heroDatas.push_back({.heroId = HeroOf(name).id});
    Do([&] { RaiseApart(server->realm, BattleEnded{RunningBattles(server->realm).at(0), 2, {}, lost, {}}); });
    Skip(40);
    EXPECT_GT(time(), 0) << "the first two have fought, and he'd stand there for ever";
    Skip(610);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    EXPECT_EQ(RunningBattles(server->realm)[0].armies.back().lord, Join("李平").Player().id);
}

TEST_F(MiracleRulesTest, WhoeverIsThereFirstWithAnArmyBeginsTheWar)
{
    for (const auto& [miracle, isOfOneNation] : {std::pair(1051, true), {1052, false}})
    {
        SCOPED_TRACE(isOfOneNation);
        Player &walker = Join("李平").Player(), &lord = Join().Player();
        Do(
            [&]
            {
                for (Player* each : {&walker, &lord}) Enrich(*each, 45);
                if (!isOfOneNation) lord.profile->nationId = walker.profile->nationId % 4 + 1;
                if (isOfOneNation) FoundUnion(walker, "青云会", ""), FoundUnion(lord, "桃园", "");
                for (auto& hero : lord.Get<Heroes>().heroes) PutHome(lord, hero);
            });
        const auto time = [&] { return Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time; };
        ASSERT_EQ(Join("李平").Ask(C2F_DeclareWarMiracle{.cityId = miracle}).message, "");
        EXPECT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error == 0, !isOfOneNation)
            << "nobody stands there yet";
        for (const auto& hero : walker.Get<Heroes>().heroes)
            Join("李平").Ask(C2F_HeroMoveTargetPos{.heroId = hero.id, .type = 5, .cityId = miracle});
        Skip(700);
        EXPECT_EQ(Attacks("王安", miracle), "") << "the other's army may walk for hours";
        Skip(1);
        EXPECT_NEAR(time(), 600, 1);
        Skip(900);
    }
}

TEST_F(MiracleRulesTest, ArmiesWaitForEachOtherButNobodyIsHeldByACrowdOrFightsBeforeHisOthersCome)
{
    const int32_t nation = Join().Player().profile->nationId;
    for (const char* name : {"李平", "王安", "张飞"})
        Do(
            [&, &lord = Join(name).Player()]
            {
                Enrich(lord, 45), FoundUnion(lord, name, ""), lord.profile->nationId = nation;
                for (auto& hero : lord.Get<Heroes>().heroes) hero.soldierList = {{20001, 100, 1}};
            });
    const auto send = [&](const char* name, size_t hero)
    {
        Sends(name, hero, MarchType::MassAttackMiracle);
        Skip(10);
        return Join().Ask(C2F_MiracleInfo{.cityId = 1051}).time;
    };
    send("王安", 0), Skip(580);
    EXPECT_NEAR(send("李平", 0), 590, 1) << "he came ten minutes after the first";
    EXPECT_NEAR(send("李平", 1), 590, 1) << "for the rest of his army";
    Skip(400);
    EXPECT_NEAR(send("张飞", 0), 180, 1) << "each of a crowd would put it off by ten minutes more";
    EXPECT_NE(Join().Ask(C2F_MomentBackCity{.heroId = HeroOf("王安").id}).error, 0) << "others count on him";
    Skip(181);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    EXPECT_EQ(RunningBattles(server->realm)[0].armies.size(), 4u) << "two lords and the guards";
    Skip(400);
    EXPECT_GT(Join().Ask(C2F_MiracleInfo{.cityId = 1051}).time, 0) << "the third has his own assault";
}

TEST_F(MiracleRulesTest, WhoComesTooLateForAnAssaultOnItsHoldersDoesntTurnItOnItsGuards)
{
    Do(
        [&, &lord = Join().Player(), &late = Join("李平").Player()]
        {
            for (Player* each : {&lord, &late}) Enrich(*each, 45), FoundUnion(*each, each->profile->userName, "");
            late.profile->nationId = lord.profile->nationId;
            StrongholdOf(server->realm, 1051).nation = lord.profile->nationId % 4 + 1;
        });
    HasTaken("王安");
    for (const size_t hero : {0, 1}) Sends("王安", hero, MarchType::MassAttackMiracle), Skip(595);
    EXPECT_EQ(Attacks("李平"), "");
    Skip(15), Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = 1051}).uniionName, "王安");
    EXPECT_GT(Join().Ask(C2F_MiracleInfo{.cityId = 1051}).time, 0) << "he has yet to take it himself";
}

TEST_F(MiracleRulesTest, NobodyLeavesAnAssaultOnWhomOthersCount)
{
    for (const auto& [lord, men] : {std::pair("王安", 300), {"李平", 300}})
    {
        Do(
            [&, &each = Join(lord).Player()]
            {
                Enrich(each, 20), FoundUnion(each, std::string(lord) + "盟", ""),
                    each.Get<Heroes>().heroes[0].soldierList = {{20001, men, 1}};
            });
        EXPECT_EQ(Attacks(lord), "");
    }
    Do(
        [&, &newcomer = Join("张飞").Player()]
        {
            newcomer.Get<Heroes>().heroes = {HeroOf("王安")},
            SetState(newcomer.Get<Heroes>().heroes[0], HeroState::InCityIdle);
        });
    EXPECT_NE(Attacks("张飞"), "") << "a crowd made up for it would take all miracles";
    Skip(590);
    EXPECT_NE(Join("李平").Ask(C2F_MomentBackCity{.heroId = HeroOf("李平").id}).error, 0);
    Skip(20);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MassAttackMiracleHeros{.cityId = 1051}).heros.size(), 0u) << "the way is free for others";
}

TEST_F(MiracleRulesTest, AMiracleIsTakenByWhoFightsForItNotByWhoLooksOn)
{
    constexpr int32_t miracle = 1051;
    for (const auto& [name, level] : {std::pair("王安", 44), {"李平", 45}})
    {
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, level), FoundUnion(lord, std::string(name) + "盟", ""); });
        SendsAll(name);
    }
    Skip(601);
    Join("李平").Ask(C2G_RequestEnterBattleground{.miracle = miracle}), Join("李平").Ask(C2W_StartReadyBattle{});
    Skip(1);
    Do(
        [&, &idler = Join("李平").Player()]
        {
            Combat& combat = *WatchedBy(idler);
            for (size_t army = 0; army < combat.battle.armies.size(); ++army)
                if (combat.battle.armies[army].lord == idler.id) combat.Withdraw(army);
        });
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "王安盟");
}

TEST_F(MiracleRulesTest, GuardsGoHomeFromWhatIsNobodysAnyMore)
{
    constexpr int32_t miracle = 1051;
    const auto& guards = Join().Player().Get<Heroes>().heroes;
    Do(
        [&, &lord = Join().Player(), &foe = Join("李平").Player()]
        {
            Enrich(lord, 45), Enrich(foe, 45), FoundUnion(foe, "青云会", "");
            foe.profile->nationId = lord.profile->nationId % 4 + 1;
            foe.Get<Heroes>().heroes[0].soldierList = {{20001, 100, 1}};
            StrongholdOf(server->realm, miracle).nation = lord.profile->nationId;
        });
    Sends("王安", 0, MarchType::MassDefenseMiracle);
    HasTaken("李平");
    EXPECT_EQ(Attacks("李平"), "");
    Skip(595);
    Join().Ask(C2F_HeroMoveTargetPos{
        .heroId = guards[1].id, .type = static_cast<int32_t>(MarchType::MassDefenseMiracle), .cityId = miracle});
    Skip(10);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    Do([&] { FreeStrongholds(server->realm); });
    Skip(300), Skip(12 * 3600);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).nation, 0);
    for (const size_t guard : {0, 1}) EXPECT_EQ(HeroState{guards[guard].state}, HeroState::InCityIdle) << guard;
    EXPECT_EQ(HeroState{HeroOf("李平").state}, HeroState::InCityIdle);
}

TEST_F(MiracleRulesTest, NobodyTakesAMiracleForTheNewWeekInTheLastFightOfTheOld)
{
    Do(
        [&lord = Join().Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", ""),
                lord.Get<Heroes>().heroes[0].soldierList = {{20001, 9000, 1}};
        });
    Do([&late = Join("李平").Player()] { Enrich(late, 45); });
    EXPECT_EQ(Attacks("王安"), "");
    Skip(605);
    EXPECT_NE(Join("李平").Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error, 0) << "he has no union";
    Do([&] { FreeStrongholds(server->realm); });
    EXPECT_EQ(Attacks("李平"), "");
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = 1051}).nation, 0);
    EXPECT_TRUE(Join().Take<G2C_SendShowTips>().back().content.starts_with("新的一周")) << "though he has won";
    EXPECT_EQ(HeroState{HeroOf("李平").state}, HeroState::MassAttackMiracle) << "he has come for the new week";
}

TEST_F(MiracleRulesTest, WhoComesByHalfPastElevenOnSundayFightsInThatWeekWhoeverWasThereBefore)
{
    for (const auto& [name, men] : {std::pair("王安", 101), {"李平", 9000}, {"张飞", 101}})
        Do(
            [&, &lord = Join(name).Player()]
            {
                Enrich(lord, 45), FoundUnion(lord, name, ""),
                    lord.Get<Heroes>().heroes[0].soldierList = {{20001, men, 1}};
            });
    Do([&] { Join("李平").Player().profile->nationId = Join("王安").Player().profile->nationId % 4 + 1; });
    const int64_t midnight = EndOfWeek(Now());
    Skip(midnight - 1810 - Now());
    EXPECT_EQ(Attacks("王安"), "");
    Skip(9);
    EXPECT_EQ(Attacks("李平"), "");
    Skip(602);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    EXPECT_EQ(RunningBattles(server->realm)[0].armies.back().lord, Join("王安").Player().id);
    Skip(midnight - 300 - Now());
    EXPECT_EQ(Join("李平").Ask(C2F_MiracleInfo{.cityId = 1051}).uniionName, "李平");
    Do([&] { StrongholdOf(server->realm, 1052).nation = Join("张飞").Player().profile->nationId; });
    EXPECT_EQ(Attacks("张飞", 1052), "") << "it is nobody's by then";
    Skip(302);
    EXPECT_NEAR(Join("张飞").Ask(C2F_MiracleInfo{.cityId = 1052}).time, 599, 1) << "at midnight he would go home";
}

TEST_F(MiracleRulesTest, WhoeverHoldsAMiracleOthersTakeItFromItsGuardsOnceAWeek)
{
    constexpr int32_t miracle = 1051;
    const std::vector<std::pair<const char*, int32_t>> lords{{"王安", 50'000}, {"李平", 9000}, {"张飞", 9000}};
    for (int32_t nation = 1; const auto& [name, men] : lords)
    {
        Do(
            [&, &lord = Join(name).Player()]
            {
                Enrich(lord, 45), FoundUnion(lord, name, ""), lord.profile->nationId = nation++;
                for (ZModel::HeroData& hero : lord.Get<Heroes>().heroes) hero.soldierList = {{20001, men, 1}};
            });
        if (nation == 4) Skip(1000); // the last one comes when the first has it
        EXPECT_EQ(SendsAll(name), "");
    }
    EXPECT_EQ(HeroState{HeroOf("李平").state}, HeroState::Moveing) << "he goes home after his victory";
    Skip(1000);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "王安");
    EXPECT_EQ(HeroState{HeroOf("王安").state}, HeroState::MassDefenseMiracle);
    EXPECT_EQ(Takers(), (std::set<std::string>{"王安", "李平", "张飞"}));
}

TEST_F(MiracleRulesTest, EachUnionOfANationTakesAMiracleOnceAWeek)
{
    std::set<std::string> expected;
    for (const char* name : {"王安", "李平"})
    {
        Do(
            [&, &lord = Join(name).Player()]
            {
                Enrich(lord, 45), FoundUnion(lord, name, ""), lord.profile->nationId = 1;
                lord.Get<Heroes>().heroes[0].soldierList = {{20001, 9000, 1}};
            });
        EXPECT_EQ(Attacks(name), "");
        Skip(602), Skip(300);
        expected.insert(name);
        EXPECT_EQ(Takers(), expected);
        EXPECT_EQ(Join(name).Ask(C2F_MiracleInfo{.cityId = 1051}).uniionName, "王安") << "who was there first holds it";
    }
    EXPECT_EQ(HeroState{HeroOf("王安").state}, HeroState::MassDefenseMiracle);
    Skip(12 * 3600);
    EXPECT_NE(Attacks("李平"), "") << "it counts once";
}

TEST_F(MiracleRulesTest, WhoWouldComeInSundaysLastHalfHourIsThereAsTheWeekBegins)
{
    const int64_t midnight = EndOfWeek(Now());
    for (const auto& [time, arrival] : {std::pair(-1800, -1800), {-1799, 1}, {0, 1}, {1, 1}, {2, 2}})
        EXPECT_EQ(ArrivalFor(MarchType::MassAttackMiracle, midnight + time), midnight + arrival) << time;
    EXPECT_EQ(ArrivalFor(MarchType::MassDefenseMiracle, midnight - 60), midnight - 60) << "he defends it at once";
}

TEST_F(MiracleRulesTest, WhoeverWaitsThereWhenTheServerIsUpdatedFightsInTheEnd)
{
    int32_t nation = 0;
    for (const auto& [name, men] : {std::pair("王安", 101), {"李平", 9000}})
    {
        Do(
            [&, &lord = Join(name).Player()]
            {
                Enrich(lord, 45), FoundUnion(lord, name, ""), lord.profile->nationId = ++nation;
                lord.Get<Heroes>().heroes[0].soldierList = {{20001, men, 1}};
            });
        EXPECT_EQ(Attacks(name), "");
        Skip(5);
    }
    Skip(597);
    ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
    Do([&] { StrongholdOf(server->realm, 1051).wars.clear(); }); // as an earlier version left it
    Restart();
    EXPECT_GT(Join("李平").Ask(C2F_MiracleInfo{.cityId = 1051}).time, 0);
    Skip(602), Skip(300);
    EXPECT_EQ(Join("李平").Ask(C2F_MiracleInfo{.cityId = 1051}).uniionName, "李平");
}

TEST_F(MiracleRulesTest, WhoComesAndGoesDoesntCallTheHoldersEachTime)
{
    Do(
        [&, &lord = Join().Player(), &holder = Join("李平").Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", ""), FoundUnion(holder, "青云会", "");
            Stronghold& hold = StrongholdOf(server->realm, 1051);
            hold.nation = holder.profile->nationId = lord.profile->nationId % 4 + 1, hold.holder = "青云会";
        });
    HasTaken("王安");
    const int64_t hero = HeroOf("王安").id;
    EXPECT_EQ(Attacks("王安"), "");
    for (int i = 0; i < 5; ++i)
    {
        Skip(1);
        EXPECT_EQ(Join().Ask(C2F_RecallHero{.heroId = hero}).message, "");
        EXPECT_EQ(Join().Ask(C2F_HeroInSituRemain{.heroId = hero}).message, "");
        EXPECT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero, .type = 5, .cityId = 1051}).message, "");
    }
    EXPECT_EQ(Join("李平").Take<G2C_SendShowTips>().size(), 1u);
}

TEST_F(MiracleRulesTest, AHeroWithFewerThanAHundredMenDoesntFight)
{
    constexpr int32_t miracle = 1051;
    const auto leads = [&](int32_t men)
    { Do([&] { Join().Player().Get<Heroes>().heroes[0].soldierList = {{20001, men, 1}}; }); };
    Do([&lord = Join().Player()] { Enrich(lord, 45), FoundUnion(lord, "桃园", ""); });
    leads(99);
    EXPECT_NE(Attacks("王安"), "");
    leads(100);
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    Join().Ask(C2F_HeroMoveTargetPos{.heroId = heroes[0].id, .type = 5, .cityId = miracle});
    const int64_t arrival = heroes[0].endTime;
    ASSERT_GT(arrival, Now());
    leads(99); // he has sent one home
    Skip(arrival + 1 - Now());
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::Moveing);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time, 0);
}

TEST_F(MiracleRulesTest, WhoFoundNoRoomInALostAssaultBeginsTheNext)
{
    constexpr int32_t miracle = 1051;
    Do(
        [&, &lord = Join().Player(), &crowd = Join("李贺").Player(), &holder = Join("李平").Player()]
        {
            for (Player* each : {&lord, &crowd, &holder}) Enrich(*each, 45);
            FoundUnion(lord, "桃园", ""), FoundUnion(crowd, "离骚", "");
            crowd.profile->nationId = lord.profile->nationId;
            holder.profile->nationId = lord.profile->nationId % 4 + 1;
            StrongholdOf(server->realm, miracle).nation = holder.profile->nationId;
            lord.Get<Heroes>().heroes.resize(1);
            for (const auto& [who, men] : {std::pair(&lord, 100), {&crowd, 101}, {&holder, 50'000}})
                for (auto& hero : who->Get<Heroes>().heroes) hero.soldierList = {{20001, men, 1}};
            auto& heroes = crowd.Get<Heroes>().heroes;
            heroes[0].curHp = 1, heroes.resize(1);
            while (heroes.size() < 30) heroes.emplace_back(heroes[0]).id = server->realm.NewId();
        });
    HasTaken("王安"), HasTaken("李贺");
    EXPECT_EQ(SendsAll("李平", MarchType::MassDefenseMiracle), "");
    for (const char* lord : {"李贺", "王安"}) EXPECT_EQ(SendsAll(lord), "");
    Skip(602), Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).nation, Join("李平").Player().profile->nationId);
    EXPECT_GT(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time, 0) << "nobody would call him home";
}

TEST_F(MiracleRulesTest, WhoHoldsAMiracleIsToldOfHisVictoryAsTheFirstSide)
{
    Do(
        [&lord = Join().Player(), &late = Join("李平").Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", "");
            Enrich(late, 45), FoundUnion(late, "青云会", ""), late.profile->nationId = 4;
            for (auto& hero : late.Get<Heroes>().heroes) hero.soldierList[0].numble *= 9;
        });
    HasTaken("李平");
    int32_t before = 0;
    const auto men = [&]
    {
        int32_t all = 0;
        for (const auto& hero : Join().Player().Get<Heroes>().heroes) all += hero.soldierList[0].numble;
        return all;
    };
    for (const char* lord : {"王安", "李平"})
    {
        before = men(), Leave();
        SendsAll(lord);
        Leave(lord);
        Skip(602);
        if (std::string_view(lord) == "李平") Lose(lord);
        Skip(300);
    }
    EXPECT_EQ(men(), before) << "only his heroes' likenesses have fought";
    EXPECT_EQ(Join().Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 3u) << "he reads of both, and of the war to come";
    const auto report = Join().Take<S2C_SLGEventDatas>().back().datas.back();
    EXPECT_EQ(EContestState{report.contest}, EContestState::Win);
    const auto heroes = Join().Ask(C2S_GetSLGEventDataMsg{.id = report.id}).heroDatas;
    EXPECT_EQ(FindIn(heroes, &ZModel::SLGHeroData::uid, Join().Player().id)->camp, 0);
}

TEST_F(MiracleRulesTest, AttackersWhoTakeTurnsDontHoldItsGuardsThere)
{
    int32_t nation = Join().Player().profile->nationId;
    for (const char* lord : {"王安", "李平", "李贺"})
        Do(
            [&, &each = Join(lord).Player()]
            {
                Enrich(each, 45), FoundUnion(each, std::string(lord) + "盟", ""), each.profile->nationId = nation;
                nation = nation % 4 + 1;
            });
    Do(
        [&] // he holds it
        {
            for (auto& hero : Join().Player().Get<Heroes>().heroes) hero.soldierList[0].numble *= 9;
        });
    EXPECT_EQ(SendsAll("王安"), "");
    Skip(602), Skip(300);
    for (const char* lord : {"李平", "李贺"})
    {
        HasTaken(lord);
        EXPECT_EQ(SendsAll(lord), "");
    }
    const auto leaves = [&] { return Join().Ask(C2F_MomentBackCity{.heroId = HeroOf("王安").id}).error == 0; };
    Skip(602);
    EXPECT_FALSE(leaves()) << "he fights";
    const auto& battles = RunningBattles(server->realm);
    const int64_t first = battles.at(0).armies.at(0).lord;
    for (int second = 0; second < 300 && (battles.empty() || battles[0].armies[0].lord == first); ++second) Skip(1);
    ASSERT_EQ(battles.size(), 1u);
    EXPECT_TRUE(leaves()) << "the next ones come at once";
}

TEST_F(MiracleRulesTest, WhoDefendsAMiracleLosesOnlyMenWhomHeHasLedIfOnlyBeforeAStop)
{
    constexpr int32_t miracle = 1051;
    const auto heroes = [this](const char* lord) -> std::vector<ZModel::HeroData>&
    { return Join(lord).Player().Get<Heroes>().heroes; };
    const auto storm = [&](const char* lord)
    {
        EXPECT_EQ(SendsAll(lord), "");
        Skip(602);
    };
    const auto men = [&]
    {
        int32_t all = 0;
        for (const auto& hero : heroes("王安"))
            for (const auto& stack : hero.soldierList) all += stack.numble;
        return all;
    };
    Do(
        [&lord = Join().Player(), &foe = Join("李平").Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", "");
            Enrich(foe, 45), FoundUnion(foe, "青云会", ""), foe.profile->nationId = 4;
            for (auto& hero : foe.Get<Heroes>().heroes) hero.soldierList[0].numble *= 9;
        });
    HasTaken("李平");
    const std::vector<ZModel::HeroData> rested = heroes("李平");
    storm("王安");
    Skip(300);
    for (const bool leads : {false, true})
    {
        const int32_t before = men();
        heroes("李平");
        Do([&] { heroes("李平") = rested; });
        storm("李平");
        if (leads) Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}), Join().Ask(C2W_StartReadyBattle{});
        Lose("李平");
        Skip(300);
        EXPECT_EQ(men() < before, leads) << leads;
    }
}
} // namespace Server
