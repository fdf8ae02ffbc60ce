/*
 * Checks the server's rules for rooms at a nest, where lords gather heroes to fight its boss
 * together. There are no windows here: guests send requests, Skip lets seconds pass, and the
 * answers, messages and the lords' own data are compared. Heroes have to stand at the nest before
 * a room is opened or joined, which GoToNest and MeetAtNest take care of. Join without a name
 * gives the same lord as 王安, who opens the rooms.
 */
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "protocol/G2C_SendShowTips.h"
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
    // Goes as cityId into a march and as x into the requests about rooms.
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
    // Returns the id of the first room listed, so it expects no older one at this nest. If none
    // was opened, at(0) throws and the test fails.
    int64_t OpenNestsRoom()
    {
        Join().Ask(C2F_MestBossCreateRoom{.x = nest});
        return Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    }
};

TEST_F(NestRulesTest, ANestIsStormedAgainWhileTheHeroesAreWell)
{
    Player& lord = Join().Player();
    Do([&] { Enrich(lord, 45); });
    // A reference, so the soldiers read at the end are those he has then.
    const auto& heroes = lord.Get<Heroes>().heroes;
    for (const auto& hero : heroes)
        Join().Ask(C2F_MarchPreciseMove{
            .heroId = hero.id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    const int64_t room = OpenNestsRoom();
    for (int i = 0; i < 2; ++i) Join().Ask(C2F_AddMestBossRoom{.roomId = room});
    const int32_t gold = lord.profile->gold, men = heroes[0].soldierList[0].numble;
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    // Stops in the minute in which the first spoils arrive, an hour at most, so that the reports
    // counted next belong to one fight.
    for (int minute = 0; minute < 60 && lord.profile->gold == gold; ++minute) Skip(60);
    EXPECT_EQ(Join().Take<S2C_SLGEventData>().size(), 1u) << "the report says what all his heroes have brought";
    // 1440 minutes, a whole day of fights that the room begins by itself.
    for (int minute = 0; minute < 24 * 60; ++minute) Skip(60);
    EXPECT_GT(lord.profile->gold, gold);
    // The division rounds down: of 1001 men at least 501 must be left.
    EXPECT_GT(heroes[0].soldierList[0].numble, men / 2) << "it ends before they are all lost";
}

TEST_F(NestRulesTest, ABattleInALostFileFreesItsRoom)
{
    GoToNest("王安");
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = OpenNestsRoom()}).error, 0);
    Stop();
    // Removing gives false when there was no such file, so this also proves that the battle had
    // been saved.
    ASSERT_TRUE(std::filesystem::remove(folder / "world/Battles.json"));
    Start();
    // The hero was saved as part of his lord and not of the battle. He must be back at the nest,
    // not stuck in a fight that no longer exists, or he couldn't open the next room.
    EXPECT_EQ(HeroState{Join().Player().Get<Heroes>().heroes[0].state}, HeroState::MassNestBoss);
    OpenNestsRoom();
}

TEST_F(NestRulesTest, CompanionsStayInTheirRoomForTheNextFight)
{
    const int64_t room = MeetAtNest();
    // Strong enough to win again and again, so that neither is wounded and keeps the room waiting.
    for (const char* name : {"王安", "李平"})
        Do([&] { Join(name).Player().Get<Heroes>().heroes[0].addStrength = 10'000; });
    // Comparing the message instead of the error code makes a failure show the server's own words.
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    for (int minute = 0; minute < 30; ++minute) Skip(60);
    // A second report shows that he took part in the next fight without joining again.
    EXPECT_GE(Join("李平").Take<S2C_SLGEventData>().size(), 2u);
    EXPECT_EQ(Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).count, 2);
}

TEST_F(NestRulesTest, ItsLeaderAndAWoundedHerosLordReadForWhomTheRoomWaits)
{
    const int64_t room = MeetAtNest();
    Guest &leader = Join(), &companion = Join("李平");
    Do(
        [&]
        {
            leader.Player().Get<Heroes>().heroes[0].addStrength = 10'000;
            // He joins with a single point of health, so the fight leaves him badly wounded while
            // the leader stays well.
            companion.Player().Get<Heroes>().heroes[0].curHp = 1;
        });
    ASSERT_EQ(companion.Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    ASSERT_EQ(leader.Ask(C2F_MestBossRoomBeginWar{.roomId = room}).message, "");
    // Set after the first fight was begun by hand, so it is the next one that has to wait for the
    // wounded hero.
    ASSERT_EQ(leader.Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    Skip(300);
    for (Guest* lord : {&leader, &companion})
        EXPECT_THAT(lord->Take<G2C_SendShowTips>().back().content, testing::StartsWith("{0}的英雄受了重伤"));
}

TEST_F(NestRulesTest, WhoIsNextLeadsTheRoomThatItsLeaderLeaves)
{
    const int64_t room = MeetAtNest();
    Guest& companion = Join("李平");
    ASSERT_EQ(companion.Ask(C2F_AddMestBossRoom{.roomId = room}).message, "");
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_QuitMestBossRoom{.roomId = room}).message, "");
    // Time enough for a fight to begin, had the room kept the setting of the leader who left.
    Skip(90);
    const auto rooms = companion.Ask(C2F_MestBossRooms{.x = nest}).items;
    ASSERT_EQ(rooms.size(), 1u);
    EXPECT_TRUE(rooms[0].isCaptain && !rooms[0].isWar) << "he would have fought alone";
    ASSERT_EQ(companion.Ask(C2F_QuitMestBossRoom{.roomId = room}).message, "");
    EXPECT_TRUE(Join().Ask(C2F_MestBossRooms{.x = nest}).items.empty());
}

TEST_F(NestRulesTest, WhoBeginsAFightReadsThatSomebodyHasJustLeft)
{
    const int64_t room = MeetAtNest();
    // The count is how many he believes are in the room. Both lords are at the nest, but only the
    // leader has entered, so 2 is refused and 1 begins the fight.
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room, .count = 2}).error, 0);
    EXPECT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room, .count = 1}).message, "");
}
} // namespace Server
