/*
 * Plays one-to-one duels through the real windows against the real server. A test signs up, which
 * leaves a running duel on the server and an invitation on the screen, may then change that duel
 * through Rig, and enters the scene. From there it lets time pass, breaks the line or pushes
 * messages, and compares what the windows show and what the client has sent. Rig and EnterDuel
 * both rely on the duel that SignUp starts. In the driver's lines step counts seconds and skip
 * counts hours, so "skip 0.02" is 72 seconds.
 */
#include "server/rules/contests/Duel.h"
#include "battle/contests/DuelBlows.h"
#include "battle/scene/Users.h"
#include "common/Requests.h"
#include "engine/controls/ZCImage.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2M_HeroUseSkill.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_InformPlayerEnterChallenge.h"
#include "protocol/F2C_InformPlayerSkillAttData.h"
#include "protocol/W2C_InformHeroUseHpMpEffect.h"
#include "tests/contests/ContestFixture.h"

namespace
{
class DuelTest : public ContestFixture
{
protected:
    // Returns with the invitation open. By then the duel is among the server's running ones, so
    // Rig may follow at once.
    void SignUp()
    {
        Play({"arm", "open ChallengeMatchingPanel"});
        Press("ChallengeMatchingPanel/F_SignUpButton");
        Play({"wait BeginChallengePanel"});
    }

    // Needs the invitation on the screen, and waits for the bars so that Scene can read their
    // texts straight away.
    void EnterDuel()
    {
        Press("BeginChallengePanel/F_OkButton");
        Play({"wait ChallengeScenePanel/F_Bars", "step 0.5"});
    }

    /// His second hero meets a monster.
    void InviteToABattle()
    {
        Realm().Do(
            [&]
            {
                const auto& hero = driver.Player().Get<Server::Heroes>().heroes.at(1);
                OpenBattle(Realm(), {.type = WarState::Monster,
                                     .monId = 30,
                                     .armies = {{.lord = driver.Player().id, .hero = hero.id},
                                                Server::ArmyOfRow(WarState::Monster, 30)}});
            });
    }

    /// The duel that runs, to be changed.
    void Rig(const std::function<void(Server::Duel&)>& change)
    {
        // With no duel running at(0) throws, so this comes after SignUp. It also serves tests that
        // only read the duel.
        Realm().Do([&] { change(Realm().Get<Server::Duels>().running.at(0)); });
    }

    static std::string Scene(const std::string& control) { return Text("ChallengeScenePanel/" + control); }
};

struct DuelCase
{
    const char* name;
    int32_t ownHp, otherHp;
    const char *result, *value;
};

class DuelEndTest : public DuelTest, public testing::WithParamInterface<DuelCase>
{
};

// Who has this much doesn't fall while a test lasts, and even twice as much, 1.8 billion, still
// fits an int32_t.
constexpr int32_t tough = 900'000'000;
// The last figure is the lord's whole balance after a single duel that he began with no points:
// 20, 5 or 10.
INSTANTIATE_TEST_SUITE_P(Ends, DuelEndTest,
                         testing::Values(DuelCase{"Won", tough, 1, "胜利", "20"},
                                         DuelCase{"Lost", 1, tough, "失败", "5"},
                                         DuelCase{"Draw", tough, tough, "平局", "10"}),
                         [](const auto& info) { return info.param.name; });

TEST_P(DuelEndTest, ShowsTheResultAndLeadsHome)
{
    SignUp();
    // Side 0 is whoever applied first, here the player. The change is made before he enters, so
    // the scene starts with it.
    Rig([](Server::Duel& duel)
        { std::tie(duel.sides[0].hp, duel.sides[1].hp) = std::pair{GetParam().ownHp, GetParam().otherHp}; });
    EnterDuel();
    Play({"step 12"});
    // Between two equals nobody falls, so the duel has to run out of time, which takes these 72
    // seconds more.
    if (GetParam().ownHp == GetParam().otherHp) Play({"skip 0.02"});

    Play({"wait ChallengeScenePanel/F_State"});
    EXPECT_EQ(Scene("F_StateText"), GetParam().result);
    Play({"wait MainUIPanel", "step 1", "open ChallengeMatchingPanel", "step 1"});
    EXPECT_EQ(Text("ChallengeMatchingPanel/F_JinFengText"), std::string("拥有单挑值:") + GetParam().value);
    // Won, lost or drawn, a duel spends one attempt of the ten.
    EXPECT_EQ(Text("ChallengeMatchingPanel/F_CountText"), "9/10");
}

TEST_F(DuelTest, AHeroWithoutTroopsMeetsOneOfAboutHisLevel)
{
    Realm().Do(
        [&]
        {
            // All his heroes are changed, so it doesn't matter which one signs up. With a
            // tolerance of 4, opponents from level 28 to 36 pass.
            for (ZModel::HeroData& hero : driver.Player().Get<Server::Heroes>().heroes)
            {
                hero.lv = 32;
                hero.soldierList.clear();
            }
        });
    SignUp();
    Rig([](const Server::Duel& duel) { EXPECT_NEAR(duel.sides[1].hero.lv, 32, 4); });
}

TEST_F(DuelTest, AnInvitationThatIsAcceptedWithoutALineStays)
{
    SignUp();
    // A cut line comes back by itself, without a "server up". The first press falls into the gap,
    // so the window has to stay for the second one in EnterDuel.
    Play({"server cut", "step 0.1"});
    Press("BeginChallengePanel/F_OkButton");
    EXPECT_TRUE(WindowControls::IsShown("BeginChallengePanel"));
    Play({"step 3"});
    EnterDuel();
}

struct BrokenLine
{
    const char* name;
    std::vector<std::string> lines; // from the invitation on
};

class BrokenLineTest : public DuelTest, public testing::WithParamInterface<BrokenLine>
{
};

// "server down" lasts until "server up", while "server cut" mends by itself. The line breaks as he
// leaves, as the result shows, and while the scene loads, where the delay of 1 keeps the answers
// back long enough for the cut to come first.
INSTANTIATE_TEST_SUITE_P(
    Lines, BrokenLineTest,
    testing::Values(BrokenLine{"BeforeHeLeaves",
                               {"press BeginChallengePanel/F_OkButton", "wait ChallengeScenePanel/F_Bars", "step 0.5",
                                "server down", "press ChallengeScenePanel/F_CloseButton", "step 3", "server up"}},
                    BrokenLine{"AsTheDuelEnds",
                               {"press BeginChallengePanel/F_OkButton", "wait ChallengeScenePanel/F_Bars", "skip 0.03",
                                "wait ChallengeScenePanel/F_State", "server down", "step 6", "server up"}},
                    BrokenLine{"BeforeHeSeesTheHeroes",
                               {"server delay 1", "press BeginChallengePanel/F_OkButton", "wait MainCobatPanel",
                                "server cut", "server delay 0", "wait ChallengeScenePanel/F_Bars", "step 0.5",
                                "press ChallengeScenePanel/F_CloseButton"}}),
    [](const auto& info) { return info.param.name; });

TEST_P(BrokenLineTest, DoesNotKeepHimOnTheField)
{
    SignUp();
    // The lines below press without the pauses that Press makes, so the invitation gets its time
    // to settle here.
    driver.Step(0.5f);
    for (const std::string& line : GetParam().lines) Play({line});
    EXPECT_TRUE(Until([] { return WindowControls::IsShown("MainUIPanel"); }, 20));
}

TEST_F(DuelTest, ABattleThatIsEnteredMeanwhileTakesTheScreenAndKeepsIt)
{
    SignUp();
    EnterDuel();
    InviteToABattle();
    Press("CombatInfoPanel/F_SafariBtn");
    // The duel's end arrives when he is already in the battle. It may neither bring the duel's
    // screen back nor make the client ask to quit the battle.
    Play({"wait MainCobatPanel/F_Selection", R"(push F2C_InformPlayerChallengeEnd {"win":1})", "step 10"});
    EXPECT_FALSE(WindowControls::IsShown("ChallengeScenePanel"));
    EXPECT_TRUE(WindowControls::IsShown("MainCobatPanel"));
    EXPECT_EQ(Sent("C2G_RequestQuitBalltefield"), 0);
}

class LateEntryTest : public DuelTest, public testing::WithParamInterface<bool>
{
};

INSTANTIATE_TEST_SUITE_P(Answers, LateEntryTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Refused" : "Granted"; });

TEST_P(LateEntryTest, ADuelThatClosesMeanwhileLeadsHomeOnlyWhenHeIsRefusedTheBattle)
{
    const bool isRefused = GetParam();
    SignUp();
    EnterDuel();
    InviteToABattle();
    // The result is on the screen before he accepts the battle. The delay of 3 then leaves his
    // request unanswered through the 2 seconds after the press, so the duel closes while nobody
    // knows yet where he will be.
    Play({"wait CombatInfoPanel", "step 0.6", R"(push F2C_InformPlayerChallengeEnd {"win":1})",
          "wait ChallengeScenePanel/F_State", "step 4", "server delay 3"});
    if (isRefused) Play({"server refuse C2G_RequestEnterBattleground"});
    // Forgets the requests made so far, so that only what follows the press is counted below.
    driver.TakeRequests();
    Play({"press CombatInfoPanel/F_SafariBtn", "step 2", "server delay 0", "step 10"});
    EXPECT_EQ(WindowControls::IsShown("MainUIPanel"), isRefused);
    // The bool counts as a number here: one request to quit when he is refused, none when he is
    // let in.
    EXPECT_EQ(Sent("C2G_RequestQuitBalltefield"), isRefused);
}

TEST_F(DuelTest, HeIsInvitedAgainAfterEachStartUntilTheDuelIsOver)
{
    SignUp();
    Play({"restart", "enter", "wait BeginChallengePanel", "step 0.5"});
    EnterDuel();
    // Having entered once doesn't end the invitations. The 6 minutes skipped here outlast the
    // duel, and the window must then close without him.
    Play({"restart", "enter", "wait BeginChallengePanel", "skip 0.1", "step 0.5"});
    EXPECT_FALSE(WindowControls::IsShown("BeginChallengePanel"));
}

TEST_F(DuelTest, TwoLordsOfOneNameMeetAndEachCommandsHisOwnHero)
{
    const int64_t rivalHero = Rival("白景行");
    Guest& rival = driver.Other("白景行");
    // With equal names the sides can only be told apart by their ids.
    Realm().Do([&] { rival.Player().profile->userName = driver.Player().profile->userName; });
    ASSERT_EQ(rival.Ask(C2F_ChallengeApply{.id = rivalHero}).error, 0);
    SignUp();
    EXPECT_EQ(rival.Take<F2C_InformPlayerEnterChallenge>().size(), 1u);
    rival.Ask(C2G_RequestEnterBattleground{.heroId = rivalHero});
    int64_t ownEntity = 0;
    Rig(
        [&](Server::Duel& duel)
        {
            // The rival applied first and is side 0, so the player is side 1. Unequal amounts show
            // whose bar is whose: his own must read 7000 and the other 9000. Both fields are set
            // so that the two halves of the text agree.
            duel.sides[0].hp = duel.sides[0].hero.totalHp = 9000;
            duel.sides[1].hp = duel.sides[1].hero.totalHp = 7000;
            ownEntity = duel.sides[1].entity;
        });
    EnterDuel();
    EXPECT_EQ(Scene("F_WoData/S_HpText"), "7000/7000");
    EXPECT_EQ(Scene("F_DiData/S_HpText"), "9000/9000");

    Play({"step 10", "press ChallengeScenePanel/F_SkillObj[0]/S_Button", "step 0.6"});
    const auto casts = rival.Take<F2C_InformPlayerSkillAttData>();
    // The rival hears of exactly one cast, and it names the entity of the player's side.
    ASSERT_EQ(casts.size(), 1u);
    EXPECT_EQ(casts[0].entityId, ownEntity);
    EXPECT_TRUE(WindowControls::IsShown("ChallengeScenePanel/F_DiData/F_BuffItem[0]"));
    EXPECT_NE(Scene("F_SkillObj[0]/S_CdText"), "");
    // Here the rival names the player's entity as the one to act, which the server has to refuse.
    EXPECT_NE(rival.Ask(C2M_HeroUseSkill{.skillId = 2, .entityId = ownEntity}).error, 0);

    Play({"press ChallengeScenePanel/F_ConsumableObj[0]/S_Button", "step 0.6"});
    EXPECT_EQ(rival.Take<W2C_InformHeroUseHpMpEffect>().size(), 1u);
    EXPECT_NE(Scene("F_ConsumableObj[0]/S_CdText"), "");
}

TEST_F(DuelTest, WhoLeavesHisHeroToItHearsHowItWent)
{
    SignUp();
    Rig([](Server::Duel& duel) { duel.sides[1].hp = 1; });
    // Closing the invitation doesn't give the duel up: the tip says that he can still join. The
    // matching window stays open throughout, so its points must change without being opened again.
    Play({"close BeginChallengePanel", "wait NormalTips/F_Item[0]", "step 0.1",
          "expect NormalTips/F_Item[0]/S_Text 仍可加入", "step 5", "skip 0.02", "step 0.5"});
    EXPECT_EQ(Text("ChallengeMatchingPanel/F_JinFengText"), "拥有单挑值:20");
    Play({"close ChallengeMatchingPanel", "wait NormalTips/F_Item[0]"});
    EXPECT_EQ(Text("NormalTips/F_Item[0]/S_Text"), "单挑: 胜利, 单挑值+20");
}

TEST_F(DuelTest, BlowsThatAreLeftOverGoWithTheScreen)
{
    SignUp();
    EnterDuel();
    auto& blows = DuelBlows::Instance().PlayerChallengeAttAnimDataList;
    // Makes sure that something is waiting when the screen closes. The list belongs to a single
    // shared instance and would outlive the screen.
    blows.resize(3);
    Play({"press ChallengeScenePanel/F_CloseButton", "wait MainUIPanel", "step 15"});
    EXPECT_TRUE(DuelBlows::Instance().PlayerChallengeAttAnimDataList.empty());
}

TEST_F(DuelTest, BlowsThatComeTooLateToBeActedOutStillShowOnTheBars)
{
    SignUp();
    EnterDuel();
    const std::string unhurt = Scene("F_WoData/S_HpText");
    Play({"server delay 3", "step 20"});
    for (const char* side : {"F_WoData", "F_DiData"}) EXPECT_NE(Scene(std::string(side) + "/S_HpText"), unhurt);
}

TEST_F(DuelTest, OneThatEndsWhileHisSceneLoadsShowsItsResultAndLeadsHome)
{
    SignUp();
    // Sent directly instead of through the invitation, so that the frames below can be counted
    // from the request on.
    ZCommonFunction::Send(
        C2G_RequestEnterBattleground{.heroId = Realm().Get<Server::Duels>().running.at(0).sides[0].hero.id});
    // Small frames, 2 seconds at most, stop as soon as the server counts him as a watcher. The
    // next check proves that his scene hasn't reported itself ready by then.
    for (int frame = 0; frame < 100 && !Server::DuelWatchedBy(driver.Player()).first; ++frame) driver.Step(0.02f);
    ASSERT_EQ(Sent("C2W_StartReadyBattle"), 0);
    Play({"skip 0.03", "wait ChallengeScenePanel/F_State", "wait MainUIPanel"});
}

TEST_F(DuelTest, OneThatEndsWhileHisLineIsCutShowsItsResultAndLeadsHome)
{
    SignUp();
    EnterDuel();
    Play({"server cut", "skip 0.03", "wait ChallengeScenePanel/F_State", "wait MainUIPanel"});
}

TEST_F(DuelTest, WhoWaitsForTheOtherLordStillSeesTheHeroesWalkUp)
{
    const int64_t rivalHero = Rival("白景行");
    Guest& rival = driver.Other("白景行");
    rival.Ask(C2F_ChallengeApply{.id = rivalHero});
    SignUp();
    EnterDuel();
    SceneObject& stage = WindowControls::Find("ChallengeScenePanel/F_Stage");
    // Adds up both poses of his own figure, so the sum grows whichever of them is moved to the
    // right.
    const auto places = [&]
    { return stage.Find("F_wowujang")->WorldPosition().x + stage.Find("F_wowujangni")->WorldPosition().x; };
    const float before = places();

    // Only now is the rival there and ready, long after the player's scene was built.
    rival.Ask(C2G_RequestEnterBattleground{.heroId = rivalHero});
    rival.Ask(C2W_StartReadyBattle{});
    Play({"step 7"});
    EXPECT_GT(places(), before);
}

TEST_F(DuelTest, NobodyVanishesBetweenTwoPoses)
{
    SignUp();
    EnterDuel();
    const auto standing = []
    {
        int count = 0;
        for (const char* name : {"F_wowujang", "F_wowujangni", "F_diwujang", "F_diwujangni"})
        {
            const SceneObject& figure = *WindowControls::Find("ChallengeScenePanel/F_Stage").Find(name);
            // A figure counts only when it is active and has a sprite, since an active one without
            // a sprite can't be seen either.
            count += figure.IsActiveSelf() && figure.Find("EffectSprite")->Get<ZCImage>()->GetSprite();
        }
        return count;
    };
    ASSERT_TRUE(Until([&] { return standing() == 2; }, 5));
    // Four figures, two poses for each hero, and two of them must be visible in each of 600
    // frames, which make 12 seconds.
    for (int frame = 0; frame < 600; ++frame)
    {
        driver.Step(0.02f);
        ASSERT_EQ(standing(), 2) << "in frame " << frame;
    }
}

TEST_F(DuelTest, OnlyHeroesAreBound)
{
    SignUp();
    EnterDuel();
    const std::string before = Scene("F_DiData/S_HpText");
    // The event names a user who exists but is a monster, so the other hero's bar has to keep its
    // text.
    Users::Instance().AddUser(4711)->ActorType = EActorType::MONSTER;
    PlayerManager::Send("ChallengeHeroEvent", {int64_t{4711}});
    Play({"step 0.5"});
    EXPECT_EQ(Scene("F_DiData/S_HpText"), before);
}
} // namespace
