#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InterceptHero.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_DissolveUnion.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InterceptHero.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_UnionRankingAwardList.h"
#include "protocol/G2C_RequestEnterBattleground.h"
#include "protocol/UnionRankingData.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
using WorldServerTest = ServerFixture;

TEST_F(WorldServerTest, BadMarchesAreRefusedAndAGoodOneOutlastsARestart)
{
    using enum MarchType;
    Do([&lord = Join().Player()] { Enrich(lord, 5); });
    const auto hero = [this]() -> const ZModel::HeroData& { return Join().Player().Get<Heroes>().heroes[0]; };
    const int32_t gold = Join().Player().profile.gold;
    const struct
    {
        const char* what;
        MarchType type;
        int32_t x = 103, carried = 0;
        int64_t target = 0, lord = 0;
    } cases[] = {{"off the map", WorldMarch, 4001},
                 {"with debts", WorldMarch, 103, -5},
                 {"overladen", WorldMarch, 103, 500'001},
                 {"no such kind", MarchType{21}},
                 {"too strong a monster", WorldAttMon, 0, 0, 30},
                 {"a monster is no mine", ResGather, 0, 0, 1},
                 {"a closed post house", Expedition, 0, 0, 1007},
                 {"a miracle of nobody", MassDefenseMiracle, 0, 0, 1051},
                 {"a town is no miracle", MassAttackMiracle, 0, 0, 1001},
                 {"no such lord", Plunder, 0, 0, 0, 404},
                 {"himself", Plunder, 0, 0, 0, Join().Player().id},
                 {"a barracks in a castle", BuildBarracks, 100}};
    for (const auto& [what, type, x, carried, target, lord] : cases)
    {
        const C2F_HeroMoveTargetPos order{.heroId = hero().id,
                                          .x = x,
                                          .y = 100,
                                          .inputFood = carried,
                                          .type = static_cast<int32_t>(type),
                                          .cityId = target,
                                          .playerUid = lord};
        EXPECT_NE(Join().Ask(order).error, 0) << what;
    }
    EXPECT_EQ(Join().Player().profile.gold, gold);

    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero().id, .x = 103, .y = 100, .type = 2}).error, 0);
    Restart(60);
    Skip(1);
    EXPECT_EQ(hero().x, 103);
}

TEST_F(WorldServerTest, AWarOnAFarMiracleWaitsForTheTroops)
{
    constexpr int32_t miracle = 1051, attack = 0;
    Do([&lord = Join().Player()] { Enrich(lord, 45); });
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    ASSERT_EQ(Join().Ask(C2F_CreateUnion{.name = "青云会"}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error, 0);
    for (const auto& hero : heroes)
        ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero.id, .type = 5, .cityId = miracle}).error, 0);
    const auto wars = Join().Ask(C2F_NationMiracleWarList{}).infos;
    ASSERT_EQ(wars.size(), 1u);
    EXPECT_TRUE(wars[0].type == attack && wars[0].nation == 0 && wars[0].byNation == Join().Player().profile.nationId);

    Skip(heroes[0].endTime - Now() + 1);
    const int32_t left = Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time;
    EXPECT_GT(left, 500);
    EXPECT_EQ(Join().Ask(C2F_MassAttackMiracleHeros{.cityId = miracle}).heros.size(), heroes.size());
    EXPECT_NE(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(left + 1);
    EXPECT_EQ(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "青云会");
    const auto ranking = [this] { return Join().Ask(C2F_UnionRankingAwardList{}).unions.at(0); };
    EXPECT_TRUE(ranking().name == "青云会" && ranking().miracleCount == 1);
    Skip(7 * 86400);
    EXPECT_EQ(ranking().miracleCount, 0) << "it was taken last week";
    ASSERT_EQ(Join().Ask(C2F_DissolveUnion{}).error, 0);
    const auto held = Join().Ask(C2F_MiracleInfo{.cityId = miracle});
    EXPECT_TRUE(held.uniionName.empty() && held.nation == Join().Player().profile.nationId);
}

TEST_F(WorldServerTest, AnInterceptedMarchGoesOnAfterItsVictoryAlsoOverARestart)
{
    constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch);
    const auto hero = [this](const char* lord) -> const ZModel::HeroData&
    { return Join(lord).Player().Get<Heroes>().heroes[0]; };
    Do([&, &strong = Join().Player(), &weak = Join("李平").Player()]
       { Enrich(strong, 45), Enrich(weak, 1), weak.profile.nationId = strong.profile.nationId + 1; });
    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero("王安").id, .x = 104, .y = 100, .type = walk}).error, 0);
    ASSERT_EQ(
        Join("李平").Ask(C2F_MarchPreciseMove{.heroId = hero("李平").id, .x = 103, .y = 102, .type = walk}).error, 0);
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

TEST_F(WorldServerTest, RaidsMeetTheBestAtHomeAndSpareBeginnersAndWhoIsAway)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 45), Enrich(lord, 9); });
    const auto raid = [&](size_t hero)
    {
        return Join().Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[hero].id,
                                               .type = static_cast<int32_t>(MarchType::Plunder),
                                               .playerUid = lord.id});
    };
    EXPECT_NE(raid(0).error, 0) << "a beginner";

    lord.profile.lv = 10;
    const auto& heroes = lord.Get<Heroes>().heroes;
    const int32_t gold = lord.profile.gold, men = heroes[0].soldierList[0].numble;
    ASSERT_EQ(raid(0).error, 0);
    ASSERT_EQ(raid(1).error, 0);
    Skip(1);
    EXPECT_EQ(RunningBattles(server->realm).size(), 2u) << "he who fights the first also stands against the second";
    Leave("李平");
    Skip(300);
    EXPECT_LT(lord.profile.gold, gold);
    EXPECT_LT(heroes[0].soldierList[0].numble, men);
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::InCityIdle);

    const int32_t left = heroes[0].soldierList[0].numble;
    ASSERT_EQ(raid(2).error, 0);
    Skip(300);
    EXPECT_EQ(heroes[0].soldierList[0].numble, left) << "only his likeness has fought";
}
} // namespace Server
