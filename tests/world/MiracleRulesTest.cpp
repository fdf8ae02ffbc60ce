/*
 * Plays out wars over one miracle on a test server: lords found unions, declare war or march, the
 * clock is skipped ahead, and the tests read back who holds the place and what the heroes are
 * doing. Lead must come before Send, since it gives a lord his union, nation and men; Send then
 * puts his heroes at the miracle without a walk, and Fight lets the countdown and the battle pass.
 * Info and StateOf show the outcome. Direct changes to the realm go through Do, while a lord's own
 * moves are asked as messages.
 */
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_SLGEventDatas.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Strongholds.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class MiracleRulesTest : public ServerFixture
{
protected:
    /// He leads a union, and each of his heroes so many men.
    Player& Lead(const char* name, int32_t nation, int32_t men)
    {
        Player& lord = Join(name).Player();
        Do(
            [&]
            {
                Enrich(lord, 45);
                FoundUnion(lord, std::string(name) + "盟", "");
                lord.profile->nationId = nation;
                // This replaces whatever a hero had with a single entry, so 3000 men means 3000
                // for each hero, not for the lord as a whole.
                for (auto& hero : lord.Get<Heroes>().heroes) hero.soldierList = {{20001, men, 1}};
            });
        return lord;
    }
    /// All his heroes, who are there at once. Gives why they can't.
    std::string Send(const char* name, MarchType type = MarchType::MassAttackMiracle)
    {
        // The loop below runs over a copy, so that what a march changes in the lord's own list
        // can't disturb it. The messages are strung together, so an empty result means that no
        // hero was refused.
        std::string refusals;
        for (const auto& hero : std::vector(std::as_const(Join(name).Player()).Get<Heroes>().heroes))
            refusals +=
                Join(name)
                    .Ask(C2F_MarchPreciseMove{.heroId = hero.id, .type = static_cast<int32_t>(type), .cityId = miracle})
                    .message;
        return refusals;
    }
    F2C_MiracleInfo Info() { return Join().Ask(C2F_MiracleInfo{.cityId = miracle}); }
    HeroState StateOf(const char* name)
    {
        return HeroState{std::as_const(Join(name).Player()).Get<Heroes>().heroes[0].state};
    }
    void Fight()
    {
        // The first skip passes the ten minutes before an attack with 2 seconds to spare, which
        // leaves the battle running; the second sees it to its end. Tests that need to look at the
        // running battle make these two skips themselves.
        Skip(602);
        Skip(300);
    }
    int32_t MenOf(int64_t lord)
    {
        // The lord is found by id in the realm and not by name through Join, so one who has left
        // needn't come back to be counted.
        int32_t all = 0;
        for (const auto& hero : std::as_const(*server->realm.Find(lord)).Get<Heroes>().heroes)
            all += HeadsIn(hero.soldierList);
        return all;
    }

    static constexpr int32_t miracle = 1051;
};

TEST_F(MiracleRulesTest, AWarOnAFarMiracleWaitsForTheTroops)
{
    // The value by which the war list marks an attack.
    constexpr int32_t attack = 0;
    Do([&lord = Join().Player()] { Enrich(lord, 45); });
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    ASSERT_EQ(Join().Ask(C2F_CreateUnion{.name = "青云会"}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error, 0);
    // Unlike Send, this message makes the heroes walk, so they have an endTime that must pass
    // before anything can begin.
    for (const auto& hero : heroes)
        ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero.id, .type = 5, .cityId = miracle}).error, 0);
    const auto wars = Join().Ask(C2F_NationMiracleWarList{}).infos;
    ASSERT_EQ(wars.size(), 1u);
    EXPECT_TRUE(wars[0].type == attack && wars[0].nation == 0 && wars[0].byNation == Join().Player().profile->nationId);

    // One second past the first hero's arrival. That more than 500 seconds are still left then
    // shows that the countdown waits for the troops and doesn't start with the declaration.
    Skip(heroes[0].endTime - Now() + 1);
    const int32_t left = Info().time;
    EXPECT_GT(left, 500);
    EXPECT_EQ(Join().Ask(C2F_MassAttackMiracleHeros{.cityId = miracle}).heros.size(), heroes.size());
    Lead("李平", 4, 100);
    EXPECT_NE(Send("李平"), "") << "he could only watch";
    EXPECT_NE(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    // The same request that was refused above is granted one second after the countdown has run
    // out. The remaining time was read earlier, and no skip lies in between, so it still holds.
    Skip(left + 1);
    EXPECT_EQ(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(300);
    EXPECT_EQ(Info().uniionName, "青云会");
    EXPECT_GT(Join().Player().Get<WeeklyWins>().miracles, 0) << "his share in the week's prize";
    const auto flown = Join().Ask(C2F_InformWorldBuildins{.x = 841, .y = 640}).miracle;
    ASSERT_TRUE(flown);
    EXPECT_EQ(std::pair(flown->proId, flown->flagId), std::pair(miracle, UnionOf(Join().Player()).info.flagId));
    // Asks the server anew at each call, so that the count can be checked both before and after
    // the week has turned.
    const auto ranking = [this] { return Join().Ask(C2F_UnionRankingAwardList{}).unions.at(0); };
    EXPECT_TRUE(ranking().name == "青云会" && ranking().miracleCount == 1);
    // Seven days cross the start of a week whatever day the clock stands on, so the miracle must
    // have been freed by then. The twelve hours further down give the heroes time to walk home.
    Skip(7 * 86400);
    EXPECT_EQ(ranking().miracleCount, 0) << "it was taken last week";
    EXPECT_EQ(Info().nation, 0) << "his nation could never take one again";
    Skip(12 * 3600);
    EXPECT_EQ(StateOf("王安"), HeroState::InCityIdle);
}

// Neither lord sends a hero. The second is refused while the first one's war stands, and four
// hours later the first is told that nobody came, after which the second may declare.
TEST_F(MiracleRulesTest, AWarToWhichNobodyComesMakesRoomForTheNext)
{
    const auto declares = [this](const char* lord)
    { return Join(lord).Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error == 0; };
    Lead("王安", 1, 100);
    Lead("李平", 4, 100);
    EXPECT_TRUE(declares("王安"));
    EXPECT_FALSE(declares("李平")) << "one nation after the other";
    Skip(4 * 3600);
    EXPECT_TRUE(Join("王安").Take<G2C_SendShowTips>().back().content.starts_with("没有人来攻打{0}。"));
    EXPECT_TRUE(declares("李平"));
}

TEST_F(MiracleRulesTest, TheFirstWhoAreThereAttackTenMinutesLaterWhoeverHasDeclaredIt)
{
    Lead("王安", 1, 100);
    Lead("李平", 4, 100);
    // 王安 declares in both rounds and only the one who arrives first changes. In the first round 李平
    // comes first, so the war goes under his union's name although he never declared it, and 王安's
    // heroes are refused.
    for (const auto& [first, other] : {std::pair("李平", "王安"), {"王安", "李平"}})
    {
        SCOPED_TRACE(first);
        ASSERT_EQ(Join("王安").Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error, 0);
        EXPECT_EQ(Send(first), "");
        EXPECT_EQ(Info().dUniionName, std::string(first) + "盟");
        EXPECT_NE(Send(other), "") << "it is the next one's turn";
        Skip(602);
        EXPECT_EQ(RunningBattles(server->realm).size(), 1u) << "those who walk would need hours";
        // Leaves time for this round's war to end, since 王安 could not declare the next one while
        // it lasts.
        Skip(4 * 3600);
    }
}

TEST_F(MiracleRulesTest, AUnionsWarCallsThoseWhoMayJoinIt)
{
    Lead("王安", 1, 100);
    for (const auto& [name, nation] : {std::pair("李平", 1), {"李贺", 2}})
        Do(
            [&, &member = Join(name).Player()]
            {
                Enrich(member, 45);
                Admit(UnionOf(Join("王安").Player()), member);
                member.profile->nationId = nation;
            });
    // Drops what the two were sent while they were being admitted, so that a tip found later can
    // only come from the declaration.
    for (const char* name : {"李平", "李贺"}) Join(name).received.clear();
    ASSERT_EQ(Join("王安").Ask(C2F_DeclareWarMiracle{.cityId = miracle}).message, "");
    // Being called and being let in must agree. With a tip, the left side is false and Send must
    // give an empty text; without one, it is true and Send must give a refusal.
    for (const char* name : {"李平", "李贺"})
        EXPECT_EQ(Join(name).Take<G2C_SendShowTips>().empty(), !Send(name).empty()) << name;
}

TEST_F(MiracleRulesTest, WhoeverAttacksAMiracleFightsItsHoldersAndTheWinnersStay)
{
    Lead("王安", 1, 3000);
    Lead("李平", 2, 200);
    Lead("李贺", 3, 50'000);
    EXPECT_EQ(Send("王安"), "");
    Fight();
    // 王安 has already taken the miracle with 3000 men a hero. 李平 comes with 200 and fails, so 王安 is
    // still the holder; 李贺 comes with 50,000 and becomes the holder himself.
    for (const auto& [attacker, holder] : {std::pair("李平", "王安"), {"李贺", "李贺"}})
    {
        SCOPED_TRACE(attacker);
        EXPECT_EQ(Send(attacker), "");
        Skip(602);
        ASSERT_EQ(RunningBattles(server->realm).size(), 1u);
        // Camp 1 is the attacker's. The other armies must be 王安's in both rounds, as he still
        // holds the miracle when the second battle starts.
        for (const Army& army : RunningBattles(server->realm)[0].armies)
            EXPECT_EQ(army.lord, Join(army.camp == 1 ? attacker : "王安").Player().id);
        Skip(300);
        EXPECT_EQ(Info().uniionName, std::string(holder) + "盟");
        EXPECT_EQ(StateOf(holder), HeroState::MassDefenseMiracle);
        EXPECT_EQ(Info().dNation, 0) << "it is the next one's turn";
    }
    EXPECT_EQ(StateOf("李平"), HeroState::Moveing) << "who has lost goes home";
    EXPECT_EQ(StateOf("王安"), HeroState::Moveing);
    ASSERT_EQ(Join("李贺").Ask(C2F_DissolveUnion{}).error, 0);
    EXPECT_TRUE(Info().uniionName.empty() && Info().nation == 3) << "it stays his nation's";
}

TEST_F(MiracleRulesTest, ABattleInALostFileKeepsNobodyAndEndsTheWar)
{
    Lead("王安", 1, 3000);
    Send("王安");
    Skip(602);
    // The battle is running at this point. Its file is taken away while the server is down, so on
    // the next start the heroes are marked as fighting in a battle that no longer exists, and they
    // must be sent home.
    Stop();
    ASSERT_TRUE(std::filesystem::remove(folder / "world/Battles.json"));
    Start();
    EXPECT_EQ(StateOf("王安"), HeroState::Moveing);
    EXPECT_EQ(Info().dNation, 0);
}

TEST_F(MiracleRulesTest, WhoFindsThatItHasChangedHandsStaysAsItsGuardOrGoesHome)
{
    const auto sendsOut = [&](const char* name, MarchType type)
    {
        const int64_t hero = Join(name).Player().Get<Heroes>().heroes[0].id;
        return Join(name)
            .Ask(C2F_HeroMoveTargetPos{.heroId = hero, .type = static_cast<int32_t>(type), .cityId = miracle})
            .message;
    };
    // Only the first hero of each lord walks. While nation 1 holds the miracle, 王安 sets out to
    // guard it and 李平 to storm it; it then passes to nation 2 on their way, so 李平 arrives as a
    // guard and 王安 must not turn into an attacker.
    Lead("王安", 1, 100);
    Lead("李平", 2, 100);
    Do([&] { StrongholdOf(server->realm, miracle).nation = 1; });
    EXPECT_EQ(sendsOut("王安", MarchType::MassDefenseMiracle) + sendsOut("李平", MarchType::MassAttackMiracle), "");
    Do([&] { StrongholdOf(server->realm, miracle).nation = 2; });
    for (const char* name : {"王安", "李平"})
        Skip(std::max<int64_t>(Join(name).Player().Get<Heroes>().heroes[0].endTime + 1 - Now(), 0));
    // Both have arrived by now: the skip is held at 0 or above, because the wait for the first may
    // already have covered the second.
    EXPECT_NE(StateOf("王安"), HeroState::MassAttackMiracle) << "he would storm it alone";
    EXPECT_EQ(StateOf("李平"), HeroState::MassDefenseMiracle);
}

TEST_F(MiracleRulesTest, AFightThatGoesOnAsTheWeekBeginsIsForTheNewOne)
{
    Lead("王安", 1, 9000);
    EXPECT_EQ(Send("王安"), "");
    Skip(602);
    // Frees the strongholds in the middle of the battle, as the turn of the week would. The
    // victory that follows must still count.
    Do([&] { FreeStrongholds(server->realm); });
    Skip(300);
    EXPECT_EQ(Info().nation, 1);
    EXPECT_EQ(StateOf("王安"), HeroState::MassDefenseMiracle);
}

TEST_F(MiracleRulesTest, WhoHoldsAMiracleIsToldOfHisVictoryAsTheFirstSide)
{
    const int64_t holder = Lead("王安", 1, 3000).id;
    Lead("李平", 4, 100);
    int32_t before = 0;
    for (const char* lord : {"王安", "李平"})
    {
        // Counted at the start of each round, so after the loop it holds 王安's men from before 李平's
        // attack. They must be as many afterwards, which means that a holder gets back those he
        // lost.
        before = MenOf(holder);
        Send(lord);
        Leave(lord);
        Fight();
    }
    EXPECT_EQ(MenOf(holder), before) << "he is attacked";
    EXPECT_EQ(Join().Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 3u) << "he reads of both, and of the war to come";
    // The newest report is that of the last battle, in which 王安 was the one attacked. He must
    // still appear as camp 0 and as the winner.
    const auto report = Join().Take<S2C_SLGEventDatas>().back().datas.back();
    EXPECT_EQ(EContestState{report.contest}, EContestState::Win);
    const auto heroes = Join().Ask(C2S_GetSLGEventDataMsg{.id = report.id}).heroDatas;
    const auto of = [&](const char* lord)
    { return *FindIn(heroes, &ZModel::SLGHeroData::uid, Join(lord).Player().id); };
    EXPECT_EQ(of("王安").camp, 0);
    EXPECT_TRUE(of("王安").recovers && !of("李平").recovers);
}
} // namespace Server
