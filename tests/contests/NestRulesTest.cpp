#include "engine/Random.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2F_TroopDeploymentOrderHero.h"
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_AllocationSoldiert.h"
#include "protocol/F2C_DischargeHeroSoldiert.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossRoomBeginWar.h"
#include "protocol/F2C_MestBossRooms.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "protocol/F2C_QuitMestBossRoom.h"
#include "protocol/F2C_RecallHero.h"
#include "protocol/F2C_TroopDeploymentOrderHero.h"
#include "protocol/S2C_SLGEventData.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class NestRulesTest : public ServerFixture
{
protected:
    static constexpr int32_t nest = 51;

    /// Where a hero of his and one of 李平 have gathered.
    int64_t MeetAtNest()
    {
        for (const char* name : {"王安", "李平"}) GoToNest(name);
        return OpenNestsRoom();
    }
    void GoToNest(const char* name)
    {
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, 25); });
        Join(name).Ask(C2F_MarchPreciseMove{.heroId = lord.Get<Heroes>().heroes[0].id,
                                            .type = static_cast<int32_t>(MarchType::MassNestBoss),
                                            .cityId = nest});
        Skip(1);
    }
    int64_t OpenNestsRoom()
    {
        Join().Ask(C2F_MestBossCreateRoom{.x = nest});
        return Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    }

    /// By an order, as his hero isn't in the city.
    void Regroup(const char* name, int32_t by)
    {
        const int64_t hero = Join(name).Player().Get<Heroes>().heroes[0].id;
        EXPECT_EQ(Join(name).Ask(C2F_TroopDeploymentOrderHero{.heroId = hero}).message, "");
        EXPECT_EQ(
            by > 0 ? Join(name).Ask(C2F_AllocationSoldiert{.heroId = hero, .pos = 1, .proId = 20001, .num = by}).message
                   : Join(name).Ask(C2F_DischargeHeroSoldiert{.heroId = hero, .pos = 1, .num = -by}).message,
            "");
    }
};

TEST_F(NestRulesTest, ANestIsStormedAgainWhileTheHeroesAreWell)
{
    Player& lord = Join().Player();
    Do([&] { Enrich(lord, 45); });
    const auto& heroes = lord.Get<Heroes>().heroes;
    for (const auto& hero : heroes)
        Join().Ask(C2F_MarchPreciseMove{
            .heroId = hero.id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    const int64_t room = OpenNestsRoom();
    for (int i = 0; i < 2; ++i) Join().Ask(C2F_AddMestBossRoom{.roomId = room});
    const int32_t gold = lord.profile->gold, men = heroes[0].soldierList[0].numble;
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    for (int minute = 0; minute < 60 && lord.profile->gold == gold; ++minute) Skip(60);
    EXPECT_EQ(Join().Take<S2C_SLGEventData>().size(), 1u) << "the report says what all his heroes have brought";
    for (int minute = 0; minute < 24 * 60; ++minute) Skip(60);
    EXPECT_GT(lord.profile->gold, gold);
    EXPECT_GT(heroes[0].soldierList[0].numble, men / 2) << "it ends before they are all lost";
}

TEST_F(NestRulesTest, WhoWasBeatenAtANestCanBeRecalled)
{
    GoToNest("王安");
    Player& lord = Join().Player();
    Do([&] { lord.Get<Heroes>().heroes[0].soldierList = {{20001, 9, 1}}; });
    const int64_t hero = lord.Get<Heroes>().heroes[0].id, room = OpenNestsRoom();
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0);
    EXPECT_NE(Join().Ask(C2F_RecallHero{.heroId = hero}).error, 0) << "he fights";
    Skip(600);
    EXPECT_EQ(Join().Ask(C2F_RecallHero{.heroId = hero}).error, 0);
    EXPECT_TRUE(Join().Ask(C2F_MestBossRooms{.x = nest}).items.empty());
}

TEST_F(NestRulesTest, WhoLeadsANestsRoomDoesntLeaveItsFightToACompanion)
{
    int64_t room = MeetAtNest();
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    const ZModel::HeroData own = Join().Player().Get<Heroes>().heroes[0];
    ASSERT_EQ(Join().Ask(C2F_TroopDeploymentOrderHero{.heroId = own.id}).message, "");
    for (const auto& stack : own.soldierList)
        Join().Ask(C2F_DischargeHeroSoldiert{.heroId = own.id, .pos = stack.pos, .num = stack.numble});
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "all his men are at home";
    Join().Ask(C2F_QuitMestBossRoom{.roomId = room});
    room = OpenNestsRoom();
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "he has come without any";
    Join("李平").Ask(C2F_QuitMestBossRoom{.roomId = room});
    EXPECT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).message, "");
}

TEST_F(NestRulesTest, WhoIsSentOutOfANestsRoomDoesntKeepItsLeaderFromTheFight)
{
    const int64_t room = MeetAtNest();
    const auto comes = [&] { return Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error == 0; };
    ZModel::HeroData& wounded = Join("李平").Player().Get<Heroes>().heroes[0];
    Do([&] { wounded.curHp = 1; });
    ASSERT_TRUE(comes());
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_QuitMestBossRoom{.roomId = room, .heroId = wounded.id}).message, "");
    EXPECT_FALSE(comes());
    Skip(61);
    EXPECT_TRUE(comes()) << "he may have healed him";
}

TEST_F(NestRulesTest, WhoTakesOneOfTwoHeroesOutOfHisRoomStillLeadsIt)
{
    const int64_t room = MeetAtNest();
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    Join().Ask(C2F_MarchPreciseMove{
        .heroId = heroes.at(1).id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    for (const char* name : {"李平", "王安"})
        ASSERT_EQ(Join(name).Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    EXPECT_EQ(Join().Ask(C2F_QuitMestBossRoom{.roomId = room, .heroId = heroes[0].id}).message, "");
    EXPECT_TRUE(Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).isCaptain);
}

TEST_F(NestRulesTest, ACompanionAgreesToEachFight)
{
    const int64_t room = MeetAtNest();
    const auto count = [&] { return Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).count; };
    const auto joins = [&] { return Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).message; };
    ASSERT_EQ(joins(), "");
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).message, "");
    Do([&] { RaiseApart(server->realm, BattleEnded{RunningBattles(server->realm).at(0), 1, {}, {}, {}}); });
    EXPECT_EQ(count(), 1) << "its leader could begin the next fight while he's away";
}

TEST_F(NestRulesTest, ARoomThatFightsByItselfTakesItsLeadersHeroesAlone)
{
    const int64_t room = MeetAtNest();
    GoToNest("张飞");
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true});
    EXPECT_NE(Join("张飞").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    Skip(61);
    EXPECT_EQ(RunningBattles(server->realm).at(0).armies.size(), 2u) << "the leader's and the nest's";
}

TEST_F(NestRulesTest, NobodyGoesToANestBeforeHeHasSeenWhoHasLeft)
{
    const int64_t room = MeetAtNest();
    const auto men = [this](const char* name)
    { return HeadsIn(Join(name).Player().Get<Heroes>().heroes[0].soldierList); };
    const int32_t seen = men("王安");
    Regroup("王安", -seen / 2);
    const auto comes = [&](int32_t soldiers)
    { return Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room, .soldiers = soldiers}).error == 0; };
    EXPECT_FALSE(comes(seen));
    Regroup("王安", seen / 2);
    EXPECT_TRUE(comes(seen));
    const C2F_MestBossRoomBeginWar begin{.roomId = room, .soldiers = men("李平")};
    Regroup("王安", -seen / 2);
    EXPECT_NE(Join().Ask(begin).error, 0) << "his companion has come along with more";
    Regroup("王安", seen / 2);
    Regroup("李平", -begin.soldiers / 2);
    EXPECT_NE(Join().Ask(begin).error, 0);
}

TEST_F(NestRulesTest, ACompanionFightsBesideTheHeroesWhomHeHasJoined)
{
    const int64_t room = MeetAtNest();
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    Do([&] { Join().Player().Get<Heroes>().heroes.at(1).soldierList = heroes[0].soldierList; });
    Join().Ask(C2F_MarchPreciseMove{
        .heroId = heroes.at(1).id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    ASSERT_EQ(Join().Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    ASSERT_EQ(Join().Ask(C2F_QuitMestBossRoom{.roomId = room, .heroId = heroes[0].id}).message, "");
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "as many men, but whose?";
}
} // namespace Server
