/*
 * Plays contests from the windows inwards: a script opens panels and waits for them, presses go to
 * controls by path, and the texts that appear are compared with what the server must have done.
 * The client's copy of the player's state is read from city, while driver reaches the server's
 * players and the second lords, who send their requests without any window. Some tests set up the
 * server's state directly before they play. Time moves only as far as the scripts ask, so a fight
 * or march has to be skipped through before its outcome is read.
 */
#include "common/Requests.h"
#include "engine/controls/Canvas.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MGMonthHaoHuaCard.h"
#include "server/rules/battle/Combat.h"
#include "tests/contests/ContestFixture.h"

namespace
{
using ArenasTest = ContestFixture;

TEST_F(ArenasTest, AVictoryInTheArenaMovesTheRanking)
{
    // Opens the panel anew on each call, so that the name is read from a fresh ranking and not
    // from what was shown before the fight. It also leaves the panel open, which the last check of
    // this test relies on.
    const auto leader = [this]
    {
        Play({"open RankingAwardPanel"});
        Press("RankingAwardPanel/F_InfoBtn[1]");
        return Text("RankingAwardPanel/F_item[0]/S_NameText");
    };
    // Without this the check after the fight would also pass for a player who had led from the
    // start.
    EXPECT_NE(leader(), city.mUserData.userName);
    Reinforce(driver.Player());
    Server::Player& chief = driver.Other("王安").Player();
    // The rank is changed on the server itself and must be in place before the other lord asks for
    // the cards in the next step.
    Realm().Do([&] { chief.profile->eGM = 4; });
    // Three months at 20 points each give the 60 that the shop shows further down.
    driver.Other("王安").Ask(C2F_MGMonthHaoHuaCard{.uid = city.mUserData.uid, .count = 3});
    Play({"open ArenaPanel"});
    Press("ArenaPanel/F_SignUpButton");
    Play({"wait CombatInfoPanel", "close CombatInfoPanel", "skip 0.1", "wait CombatResultInfoPanel",
          "close CombatResultInfoPanel"});
    Press("ArenaPanel/F_ShopButton");
    EXPECT_EQ(Text("ArenaAwardPanel/F_Text1"), "竞技点数:60") << "20 for each month of his luxury card";

    EXPECT_EQ(leader(), city.mUserData.userName);
    // Reads the window that leader() has just opened, so it has to come after that call.
    EXPECT_EQ(Text("RankingAwardPanel/F_item[0]/S_GoldText"), "竞技场胜利次数:1");
}

TEST_F(ArenasTest, OnlyWhoHasNoHeroIsSentToTheTavern)
{
    // With no hero free, the hint depends on what the heroes are doing. The loop then changes only
    // the first one, so a single waiting or garrisoned hero is enough to outweigh the busy rest.
    for (const auto& hero : city.mHeroInfoList) hero->state = static_cast<int32_t>(HeroState::Moveing);
    for (const auto& [state, why] :
         {std::pair(HeroState::OutCityIdle, "有英雄在城外待命。在部下里点他，再点召回英雄。"),
          {HeroState::MassDefenseMiracleTower, "有英雄在城外待命。在部下里点他，再点召回英雄。"},
          {HeroState::CityDefence, "有英雄在驻防。在部下里点他，再点解除驻防。"},
          {HeroState::Moveing, "英雄们都在忙。看看部下里他们在做什么。"}})
    {
        city.mHeroInfoList[0]->state = static_cast<int32_t>(state);
        Play({"open ExtremityPanel"});
        EXPECT_EQ(Text("ExtremityPanel/F_NoHero"), why);
        // The panel is closed so that the next round opens it again and works out the hint for the
        // new state.
        Play({"close ExtremityPanel"});
    }
    // An empty list is the one case that names the tavern; in the rounds above there were heroes,
    // only none to send.
    city.mHeroInfoList.clear();
    Play({"open ExtremityPanel"});
    EXPECT_EQ(Text("ExtremityPanel/F_NoHero"), "还没有英雄，可在内政的酒馆招募");
}

TEST_F(ArenasTest, AFlagThatIsTakenInABattlegroundEarnsHonour)
{
    Play({"open BattlegroundPanel"});
    Press("BattlegroundPanel/F_AttExtremityBtn1");
    Play({"wait BattlegroundPanel/F_BattlegroundItem[0]", "step 0.5"});
    EXPECT_EQ(Text("BattlegroundPanel/F_BattlegroundItem[0]/S_Text"), "1/5");
    Enter();
    // There is a combat to watch only once Enter() has gone in, so this cannot move further up.
    Server::Combat& combat = *Server::WatchedBy(driver.Player());
    for (Server::Fighter& other : combat.fighters)
        if (other.army != 0) other.stepTime = 1'000'000; // the others leave the flags to him
    BattleDriver(driver).TapCell({13, 8});
    // Both conditions matter: the hero may already count as being on the cell while his last step
    // is still running. The flag at {14, 8} is the neighbouring cell.
    ASSERT_TRUE(Until([] { return Hero().Cell() == Vector2{13, 8} && Hero().IsMoveFinish; }, 20));
    driver.Tap(Canvas::AreaOnScreen(*FlagAt({14, 8}).Find("F_SelectButton")).Centre());
    // Index 0 is the player's own army, the one the loop above left free to move.
    ASSERT_TRUE(Until([&] { return combat.tallies[0].flags > 0; }, 12));

    Play({"skip 0.1", "wait BattlegroundRankingPanel", "step 0.5"});
    EXPECT_EQ(Text("BattlegroundRankingPanel/F_Texts3"), city.mUserData.userName);
    // The amount is kept as text before the window closes, and the other panel must show the same
    // one. The test thus holds whatever the fight was worth.
    const std::string honour = Text("BattlegroundRankingPanel/F_RoomListObj[0]/S_Text6");
    Play({"close BattlegroundRankingPanel", "open BattlegroundPanel", "step 1"});
    EXPECT_EQ(Text("BattlegroundPanel/F_YongExtremityTexts1"), "拥有荣誉点:" + honour);
}

TEST_F(ArenasTest, AStageOfTheGloryDoorPaysItsRewardAndLeadsToTheNext)
{
    Reinforce(driver.Player());
    ZCommonFunction::Send(C2F_GloryDoorInfo{});
    Press("GloryDoorPanel/F_CuiHoButton");
    Press("DoorAwardDoublePanel/F_BeiContent[1]");
    const auto& heroes = city.mHeroInfoList;
    // Quality decides first and level only between equals: a hero of quality 3 and level 1 comes
    // before one of quality 2 and level 50.
    const auto best =
        *std::ranges::max_element(heroes, {}, [](const auto& hero) { return std::pair{hero->quality, hero->lv}; });
    Press("DoorAwardDoublePanel/F_OpenBtn");
    EXPECT_THAT(Text("SelectHeroPanel/F_TranHero[0]"), testing::HasSubstr(best->name));
    Press("SelectHeroPanel/F_AttackBtn");
    Press("HeroGloryDoorPanel/F_AttackBtn");
    // Read after the choices in the windows and right before the fight, so that the difference
    // below is the reward alone.
    const int32_t gold = city.mUserData.gold;
    Enter();

    Play({"press MainCobatPanel/F_BtnList[1]", "wait MainUIPanel", "wait HeroGloryDoorPanel",
          "wait CombatResultInfoPanel"});
    EXPECT_EQ(Text("HeroGloryDoorPanel/F_MNamesText"), "第2关怪物");
    // The 300 of the stage counts twice because of the choice made in DoorAwardDoublePanel: 1000
    // gold before would be 1600 now.
    EXPECT_EQ(city.mUserData.gold, gold + 2 * 300);

    Play({"close CombatResultInfoPanel"});
    // The second stage is fought without Enter(): the combat window is closed and the time
    // skipped.
    Press("HeroGloryDoorPanel/F_AttackBtn");
    Play({"wait CombatInfoPanel", "close CombatInfoPanel", "skip 0.1", "step 1"});
    EXPECT_EQ(Text("HeroGloryDoorPanel/F_MNamesText"), "第3关怪物") << "also when he leaves it to his hero";
}

TEST_F(ArenasTest, TheTenthExtraAttemptCanBeUsed)
{
    // No attempt is left here, so the press may neither send a request nor ask for confirmation.
    // Below, dayExtCount stays at 10 and only count rises to 1, which shows that count alone
    // decides.
    Play({"open ExtremityPanel", "step 1", R"(push F2C_ExtremityInfo {"count": 0, "dayExtCount": 10})"});
    Press("ExtremityPanel/F_AttExtremityBtn");
    EXPECT_EQ(Sent("C2F_AttackExtremity"), 0);
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel"));

    Reinforce(driver.Player());
    Play({R"(push F2C_ExtremityInfo {"count": 1, "dayExtCount": 10})"});
    Press("ExtremityPanel/F_AttExtremityBtn");
    Play({"wait CombatInfoPanel", "skip 0.1", "step 1"});
    EXPECT_EQ(Text("ExtremityPanel/F_YongExtremityText1"), "无畏点:5");
}

TEST_F(ArenasTest, RefusedExtraFightsAreNotToldAsASuccess)
{
    Play({"open ArenaPanel", "step 1"});
    // Takes away what opening the panel has sent, so that the zero at the end speaks only of the
    // time after the push.
    driver.TakeRequests();
    Play({R"(push F2C_ArenaAdAddCount {"error": 1})", "step 0.5"});
    EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[0]"));
    EXPECT_EQ(Sent("C2F_UsserArenaInfo"), 0);
}

TEST_F(ArenasTest, AHeroIsSetOnceTheSettingHasComeAndFightsOnceAChancellorSeesToIt)
{
    // With the answer held back for 5, the button is pressed before the setting is there, and
    // nothing may be sent.
    Play({"server delay 5", "open SettingAutoArenaPanel 0"});
    Press("SettingAutoArenaPanel/F_OkButton");
    EXPECT_EQ(Sent("C2F_SettingHeroAutoArena"), 0);

    // Stepping 6 outlasts the delay of 5, so the late answer is in before the panel is opened
    // again.
    Play({"server delay 0", "step 6", "open SettingAutoArenaPanel 0"});
    Press("SettingAutoArenaPanel/F_RoomListObj[0]/S_AutoToggle");
    Press("SettingAutoArenaPanel/F_OkButton");
    const auto stateAfter = [this](const char* hours)
    {
        Play({"skip " + std::string(hours), "step 1"});
        return HeroState{city.mHeroInfoList.begin()->get()->state};
    };
    // The setting alone does not send the hero out, even after 0.2 hours, which is 12 minutes.
    EXPECT_EQ(stateAfter("0.2"), HeroState::InCityIdle);
    Play({"open AuxiliarySystemPanel"});
    Press("AuxiliarySystemPanel/F_BuyButton");
    Press("TempBagShopPanel/F_ItemObj[2]");
    Press("TempBagShopPanel/F_YesButton");
    Press("AuxiliarySystemPanel/F_FunObj[6]/S_AutoToggle");
    Press("AuxiliarySystemPanel/F_OkButton");
    EXPECT_EQ(stateAfter("0.153"), HeroState::Arena); // before it can be over
    EXPECT_FALSE(WindowControls::IsShown("CombatInfoPanel")) << "his lord has other things to do";
}

TEST_F(ArenasTest, TheChosenHeroStaysChosenWhenAnotherOneLeaves)
{
    // Tells the client of a hero's new state as if the server had sent it. The doubled braces are
    // fmt's way of writing single ones in the JSON.
    const auto leave = [this](const auto& hero)
    {
        Play({fmt::format(R"(push F2C_UpdatePlayerHeroState {{"heroId": {}, "heroState": 3}})", hero->id), "step 0.5"});
    };
    const auto shown = [] { return WindowControls::Read("ExtremityPanel/F_TranHead"); };
    Play({"open ExtremityPanel"});
    Press("ExtremityPanel/F_TranHero[1]");
    const std::string chosen = shown();
    // A copy of the list, so that the loop below runs over the same heroes whatever the pushes do
    // to the original.
    const std::vector heroes(city.mHeroInfoList.begin(), city.mHeroInfoList.end());
    leave(heroes.at(0));
    // The hero was chosen in row 1 and moves up when the one before him goes. A choice remembered
    // by row number would now show somebody else.
    EXPECT_EQ(shown(), chosen);
    EXPECT_FALSE(WindowControls::IsShown("ExtremityPanel/F_TranHero[2]"));
    // The first hero is reported a second time here, which must do no harm. Afterwards nobody is
    // left to send, so the attack stays unsent.
    for (const auto& hero : heroes) leave(hero);
    Press("ExtremityPanel/F_AttExtremityBtn");
    EXPECT_EQ(Sent("C2F_AttackExtremity"), 0);
}

TEST_F(ArenasTest, TheBeastChallengeTakesTheFirstHeroWhenTheChosenRowIsGone)
{
    Reinforce(driver.Player());
    Play({"open WarBeastChallengePanel"});
    const std::string first = Text("WarBeastChallengePanel/F_HeroHpText");
    const auto last = std::ranges::distance(city.mHeroInfoList) - 1;
    // With a single hero the last row would also be the first, and the fallback could not be told
    // from the choice.
    ASSERT_GT(last, 0);
    Press(fmt::format("WarBeastChallengePanel/F_TranHero[{}]", last));
    Press("WarBeastChallengePanel/F_ExtImageMon[0]/S_Image");
    Press("WarBeastChallengePanel/F_AttackBtn");
    Play({"wait CombatInfoPanel", "close CombatInfoPanel", "step 0.5"});
    // The chosen hero is away fighting and his row is gone, so the panel falls back to row 0 and
    // shows that hero's health.
    EXPECT_EQ(Text("WarBeastChallengePanel/F_HeroHpText"), first);
    EXPECT_TRUE(WindowControls::IsShown("WarBeastChallengePanel/F_TranHero[0]/Chosen"));

    Play({"skip 0.1", "step 0.5"});
    EXPECT_TRUE(WindowControls::IsShown(fmt::format("WarBeastChallengePanel/F_TranHero[{}]/Chosen", last)))
        << "he is back, and the player's choice";
    EXPECT_EQ(Text("WarBeastChallengePanel/F_ExtImageMon[0]/S_Text"), "冒险") << "the next difficulty";
    Press("WarBeastChallengePanel/F_DeiExtremityBtn");
    Play({"step 0.5"});
    EXPECT_EQ(Text("WarBeastAwardPanel/F_ResItem[0]/S_Text"), "10");
}

TEST_F(ArenasTest, TheLeaderOfANestsRoomSendsAMemberOut)
{
    constexpr int32_t nest = 51;
    const int64_t guestsHero = Rival("白景行");
    Guest& guest = driver.Other("白景行");
    // An empty message means that the server has accepted the request. The guest's hero has to be
    // sent to the nest before his lord can join the room.
    ASSERT_EQ(guest.Ask(C2F_HeroMoveTargetPos{.heroId = guestsHero, .type = 10, .cityId = nest}).message, "");
    OpenNestRoom();
    const int64_t room = guest.Ask(C2F_MestBossRooms{.x = nest, .y = nest}).items.at(0).roomId;
    ASSERT_EQ(guest.Ask(C2F_AddMestBossRoom{.roomId = room, .x = nest, .y = nest}).message, "");

    Press("NestBossPanel/F_RoomListObj[0]/S_Button1");
    EXPECT_EQ(Text("LookNestBossRoomPanel/F_ZebiaoText"), "2/3");
    // Row 0 is the leader himself and row 1 the guest, so the count drops from 2/3 to 1/3.
    Press("LookNestBossRoomPanel/F_RoomListObj[1]/S_Button1");
    EXPECT_EQ(Text("LookNestBossRoomPanel/F_ZebiaoText"), "1/3");
    EXPECT_EQ(guest.Ask(C2F_AddMestBossRoom{.roomId = room, .x = nest, .y = nest}).message, "")
        << "he still waits there";
}

// The other way round from the test before: here the other lord opens the room, with a password,
// and the player joins through the windows.
TEST_F(ArenasTest, TwoLordsShareTheRoomOfANest)
{
    constexpr int32_t nest = 51;
    const int64_t hostsHero = Rival("白景行");
    Guest& host = driver.Other("白景行");
    Reinforce(host.Player());
    ASSERT_EQ(host.Ask(C2F_HeroMoveTargetPos{.heroId = hostsHero, .type = 10, .cityId = nest}).message, "");
    Play({"open NestBossPanel 51"});
    Press("NestBossPanel/F_MarchButton");
    Press("MarchPanel/F_SafariBtn");
    // Lets the march end before the room is created and joined.
    Play({"skip 12"});
    ASSERT_EQ(host.Ask(C2F_MestBossCreateRoom{.password = "open", .x = nest, .y = nest}).message, "");
    Play({"open NestBossPanel 51"});

    Press("NestBossPanel/F_RoomListObj[0]/S_Button2");
    for (const std::string password : {"shut", "open"}) // the window stays after a wrong one, and takes another at once
        Play({"step 0.3", "type MestBossRoomPasswordPanel/F_NameInputField " + password,
              "press MestBossRoomPasswordPanel/F_OkBtn", "step 1"});
    Play({"step 5"}); // the server takes its time over passwords
    // The list is asked for again, since the count has to include the player who has just come in.
    Press("NestBossPanel/F_RefreshButton");
    EXPECT_EQ(Text("NestBossPanel/F_RoomListObj[0]/S_Text4"), "2/3");

    const int64_t room = host.Ask(C2F_MestBossRooms{.x = nest, .y = nest}).items.at(0).roomId;
    const C2F_MestBossRoomBeginWar begin{.roomId = room, .x = nest, .y = nest};
    Realm().Do(
        [this]
        {
            // One point of health is as wounded as a living hero can be; the fight has to start
            // all the same.
            for (auto& own : driver.Player().Get<Server::Heroes>().heroes) own.curHp = 1;
        });
    const int32_t gold = city.mUserData.gold;
    // The hero is held by reference and his experience by value, so the later check compares the
    // new figure with the old one.
    const auto& hero = *city.mHeroInfoList[0];
    const int64_t experience = hero.exp;
    ASSERT_EQ(host.Ask(begin).message, "") << "who stays fights on, though he is wounded";
    Play({"wait CombatInfoPanel", "skip 0.06", "step 1"});
    EXPECT_GT(city.mUserData.gold, gold);
    EXPECT_EQ(hero.exp, experience + 1000);
    // After the fight the room is waiting again with both lords still in it, so the next start is
    // refused for the heroes' rest and not for want of a room.
    EXPECT_EQ(Text("NestBossPanel/F_RoomListObj[0]/S_Text3"), "准备中");
    EXPECT_EQ(Text("NestBossPanel/F_RoomListObj[0]/S_Text4"), "2/3");
    // The message arrives as a template with its places unfilled, hence the literal {0} and {1}.
    EXPECT_THAT(host.Ask(begin).message, testing::StartsWith("{0}的英雄还要休整{1}"));
    Play({"open SlgEventInfoPanel"});
    Press("SlgEventInfoPanel/F_EventListObj[0]/S_Button");
    // The host began the fight, yet the report opened from the player's own events names the
    // player on the near side.
    EXPECT_EQ(Text("CombatResultInfoPanel/F_OwnNameText"), city.mUserData.userName);
    EXPECT_TRUE(WindowControls::IsShown("CombatResultInfoPanel/F_TroopsItem[0]")) << "what he has brought";
}
} // namespace
