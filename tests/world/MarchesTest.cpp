/*
 * Plays the marches of heroes on the world map: how they are ordered, seen, halted, fought and
 * reported, and how the march window behaves while the world changes around it. Most tests tap a
 * cell or open a window, choose a hero, set out, and then let time pass before they compare the
 * client's records, the server's data and the texts on the screen. Other players act through
 * connections of their own, and changes to the server's data are made inside realm.Do. Several
 * tests place an answer or another player's deed between two presses, so the order and length of
 * their waits matter.
 */
#include "common/CodeNames.h"
#include "common/ServerTime.h"
#include "protocol/C2F_HeroMoveInfo.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_PlayerCloseDeal.h"
#include "protocol/C2F_PlayerUseDeal.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"
#include "tests/world/WorldFixture.h"
#include "world/MarchType.h"
#include "world/roles/ZRInput.h"

using testing::HasSubstr;

class MarchesTest : public WorldFixture
{
protected:
    // Needs the march window to be open, and sends the hero who is chosen in it.
    void SetOut() { Play({"press MarchPanel/F_SafariBtn"}); }
    void MarchTo(const std::string& cell)
    {
        Play({"tapworld " + cell, "press LandInfoPanel/F_TypeBtn[0]"});
        SetOut();
    }
    /// From the main screen's list.
    void OrderHero(int row)
    {
        // The list is opened only if it isn't out yet, so orders can follow one another in a test.
        if (!IsShown("MainUIPanel/F_RoleObjImage")) Play({"press MainUIPanel/F_RoleOpenButton"});
        Play({"press MainUIPanel/F_RoleItem[0]/S_Button",
              fmt::format("press BtnHintPanel/F_ItemBtnType[{}]/S_Button", row)});
    }
    // The newest report stands at the end of the list, which must not be empty.
    const ZModel::SLGEventData& LastReport() const { return *city.eventDataList[city.eventDataList.size() - 1]; }
};

TEST_F(MarchesTest, IsSeenByAnotherPlayerHaltedAndRecalled)
{
    Guest& other = driver.Other("王安");
    // The other player looks at this region before anybody marches; afterwards the same question
    // has to name the hero and his goal.
    EXPECT_TRUE(other.Ask(C2F_InformWorldBuildins{.x = 100, .y = 100}).heros.empty());
    MarchTo("103 101");
    driver.Step(1);
    EXPECT_FALSE(other.Take<F2C_SendMapPosUpdate>().empty());
    EXPECT_EQ(other.Ask(C2F_InformWorldBuildins{.x = 100, .y = 100}).heros.at(0).tX, 103);
    const float start = ZRInput::Instance().GetRole(Hero().id)->Pos().x;
    driver.Step(2);
    // A tenth of a cell a second in x: two seconds make 0.2, with a tolerance of 0.02.
    EXPECT_NEAR(ZRInput::Instance().GetRole(Hero().id)->Pos().x - start, 0.2f, 0.02f) << "as fast as on the server";

    // Twenty-five seconds, written in hours. At a tenth of a cell a second he gets 2.5 further,
    // which leaves him short of 103, so the halt finds him on the way.
    driver.SkipHours(25.0 / 3600);
    OrderHero(2);
    Play({"skip 1"});
    EXPECT_EQ(State(), HeroState::OutCityIdle);
    EXPECT_LT(Hero().x, 103);
    // The same menu's next row calls him home, and once he is there his figure leaves the map.
    OrderHero(3);
    Play({"skip 1"});
    EXPECT_EQ(State(), HeroState::InCityIdle);
    EXPECT_FALSE(ZRInput::Instance().GetRole(Hero().id));
}

TEST_F(MarchesTest, TheWindowTellsOfTheArrivalAndWhoIsMissing)
{
    Play({"tapworld 103 101", "press LandInfoPanel/F_TypeBtn[0]"});
    EXPECT_FALSE(IsShown("MarchPanel/F_NoSoldiers"));
    // Read before he sets out. The end time is fixed a moment later by the order, so a difference
    // of one second is allowed below.
    const std::string arrival = Read("MarchPanel/F_GoTimeText");
    SetOut();
    const auto at = [&](int64_t second) { return HasSubstr(ZCommonFunction::StampToTimesFormats(second)); };
    EXPECT_THAT(arrival, testing::AnyOf(at(Hero().endTime), at(Hero().endTime - 1)));

    // The first hero is on the march, so this one, now without soldiers, is offered in the next
    // window.
    city.mHeroInfoList[1]->Soldiers.clear();
    Play({"tapworld 97 99", "press LandInfoPanel/F_TypeBtn[0]"});
    EXPECT_TRUE(IsShown("MarchPanel/F_NoSoldiers"));

    // With everybody busy, both the button that adds soldiers and the one that sets out have to
    // explain why nothing happens.
    for (const auto& hero : city.mHeroInfoList) hero->state = static_cast<int32_t>(HeroState::Arena);
    Play({"close MarchPanel", "tapworld 97 99", "press LandInfoPanel/F_TypeBtn[0]"});
    for (const std::string button : {"F_AddButton", "F_SafariBtn"})
    {
        Play({"press MarchPanel/" + button});
        EXPECT_TRUE(WasTipped("英雄们都在忙。看看部下里他们在做什么。")) << button;
    }
}

TEST_F(MarchesTest, WhoIsStrongEnoughForThePreyIsOfferedFirst)
{
    constexpr int32_t fifth = 5;
    const auto offered = [&](int32_t prey)
    {
        // Prey is counted from 1 and rows from 0, so the fifth prey is in row 4.
        Play({"open WildMonsterPanel", fmt::format("press WildMonsterPanel/F_MonsterItem[{}]/S_ZaoButton", prey - 1)});
        const std::string name = Read("MarchPanel/F_Hero[0]");
        Play({"close MarchPanel", "close WildMonsterPanel"});
        return name;
    };
    const std::string best = offered(fifth);
    // The row's text is searched for each name instead of being compared with it, since it may
    // hold more than the name. Whoever was the best falls to level 1.
    for (const auto& hero : city.mHeroInfoList)
        if (best.find(hero->name) != best.npos) hero->lv = 1;
    // At level 1 he is still enough for the first prey and comes first there; for the fifth,
    // somebody stronger has to take his place.
    EXPECT_EQ(offered(1), best);
    EXPECT_NE(offered(fifth), best);
}

TEST_F(MarchesTest, OneHerosAnswerLeavesTheWindowOfTheNextOneOpen)
{
    const auto open = [this] { driver.Open("MarchPanel", {MarchType::WorldMarch, int64_t{0}, 103, 101}); };
    open();
    const std::string next = Read("MarchPanel/F_Hero[1]");
    // The order leaves from the first window, but its answer comes two seconds later, when a
    // second window stands open.
    Play({"server delay 2", "press MarchPanel/F_SafariBtn", "close MarchPanel"});
    open();
    // The second hero is chosen before the answer arrives. His row moves up when the first hero
    // drops out, and the choice has to move with him.
    Play({"press MarchPanel/F_Hero[1]", "step 2"});
    EXPECT_EQ(State(), HeroState::Moveing);
    ASSERT_TRUE(IsShown("MarchPanel"));
    EXPECT_EQ(Read("MarchPanel/F_Hero[0]"), next) << "who has set out isn't offered again";
    // Half a second more than the delay, so that this order's own answer has come and closed the
    // window.
    Play({"press MarchPanel/F_SafariBtn", "step 2.5"});
    EXPECT_FALSE(IsShown("MarchPanel"));
    // The window shows names but no ids, so the hero who set out is found by the name in the row's
    // text.
    for (const auto& hero : city.mHeroInfoList)
        if (next.find(hero->name) != next.npos)
            EXPECT_EQ(HeroState{hero->state}, HeroState::Moveing) << "the chosen one";
}

TEST_F(MarchesTest, GatheringAndHuntingBringGoodsAndReports)
{
    for (const std::string window : {"WildMonsterPanel", "GatherPanel"})
    {
        const int32_t gold = city.mUserData.gold;
        // The hero takes 700 gold along. It leaves the purse when he sets out and has to come back
        // with the spoils, so that there is more than before at the end.
        Play({"open " + window, "press " + window + "/F_MonsterItem[0]/S_ZaoButton",
              "type MarchPanel/F_GoleInputField 700"});
        SetOut();
        EXPECT_EQ(city.mUserData.gold, gold - 700);
        // How long he is away depends on the target, so he is given up to three skips and the
        // waiting stops as soon as he is home.
        for (int i = 0; i < 3 && State() != HeroState::InCityIdle; ++i) Play({"skip 0.2"});
        EXPECT_EQ(State(), HeroState::InCityIdle);
        EXPECT_GT(city.mUserData.gold, gold);
        EXPECT_EQ(EContestState{LastReport().contest}, EContestState::Win);
        Play({"step 5"}); // after the other tips
        EXPECT_TRUE(WasTipped("{0}：{1}")) << "nobody has watched";
    }

    // An answer with an error and a refused request are both tried; neither may open a window of
    // spoils.
    Play({R"(push S2C_GetSLGEventDataMsg {"id":77,"error":1})", "server refuse C2S_GetSLGEventDataMsg",
          "open SlgEventInfoPanel", "press SlgEventInfoPanel/F_EventListObj[0]/S_Button"});
    EXPECT_FALSE(IsShown("GatherGetItemPanel"));
    // With a last report of id 5 the message reads {"error":1,"ids":[5]}. Because of the error
    // nothing may be deleted: the two reports of the hunt and the gathering remain.
    Play({R"(push S2C_DelectSLGEvent {"error":1,"ids":[)" + std::to_string(LastReport().id) + "]}"});
    EXPECT_EQ(city.eventDataList.size(), 2u);
    EXPECT_FALSE(WasTipped("1891"));
    Play({"press SlgEventInfoPanel/F_AllBtn", "press SlgEventInfoPanel/F_DeleteBtn"});
    EXPECT_TRUE(city.eventDataList.empty() && WasTipped("1891"));
    // The report and its contents arrive in two messages with the same id, and the second one
    // brings up the window that fits the report's state.
    Play({R"(push S2C_SLGEventData {"data":{"id":78,"eState":8}})",
          R"(push S2C_GetSLGEventDataMsg {"id":78,"hinttxt":"山水城"})",
          "expect CityReconnoitrePanel/F_CityInfoText 山水城", "close CityReconnoitrePanel"});

    // Two separate reasons to stay: heroes who are too weak for the second prey, and no heroes at
    // all. Each has its own tip, and the march window stays closed.
    for (const auto& hero : city.mHeroInfoList) hero->lv = 1;
    Play({"open WildMonsterPanel", "press WildMonsterPanel/F_MonsterItem[1]/S_ZaoButton"});
    EXPECT_FALSE(IsShown("MarchPanel"));
    EXPECT_TRUE(WasTipped("需要{0}级的英雄。"));
    city.mHeroInfoList.clear();
    Play({"press WildMonsterPanel/F_MonsterItem[0]/S_ZaoButton"});
    EXPECT_TRUE(WasTipped("没有可以出发的英雄")) << "a beginner is told where heroes are";

    // The same message is pushed with an error and without one; success may be announced for the
    // second alone.
    Play({"open GatherPanel", R"(push F2C_AddGatherCount {"error":1})"});
    EXPECT_FALSE(WasTipped("增加英雄采集数上限成功"));
    Play({"push F2C_AddGatherCount"});
    EXPECT_TRUE(WasTipped("增加英雄采集数上限成功"));

    // One hunt has been used up above, hence 19 of 20. The offer gives it back and the open window
    // shows the new count.
    Play({"set platform.offers=true", "open WildMonsterPanel", "expect WildMonsterPanel/F_CountText 19/20",
          "press WildMonsterPanel/F_DuiHangJiangKaButton"});
    city.mUserData.maxnoadcount = 1;
    Play({"press SeeOrNoAdPanel/F_CountBtn", "step 0.3", "expect WildMonsterPanel/F_CountText 20/20"});
}

TEST_F(MarchesTest, AnOpenGatheringWindowCountsWhoHasComeHome)
{
    Play({"open GatherPanel", "press GatherPanel/F_MonsterItem[0]/S_ZaoButton"});
    SetOut();
    // The window isn't opened again between the two counts, so it has to follow the hero's return
    // by itself.
    Play({"open GatherPanel", "expect GatherPanel/F_CountText 1/2", "skip 0.2", "expect GatherPanel/F_CountText 0/2"});
}

TEST_F(MarchesTest, AnotherNationsCastleGetsAlmsIsReconnoitredAndPlundered)
{
    Server::Player& lord = *driver.Server().realm.Find(9003);
    // A copy of the number, while lord stays a reference to the server's data and shows later
    // changes.
    const int32_t support = lord.profile->humanHeart;
    // Both rounds expect the same support + 1: the first alms raise it, the second on the same day
    // add nothing.
    for (int i = 0; i < 2; ++i)
        Play({"tapworld 107 108", "press PlayerCastleInfoPanel/F_ShiSeButton",
              "press SecondTimeConfirmPanel/F_ConButton",
              fmt::format("expect PlayerCastleInfoPanel/F_MingXingText {}/100", support + 1),
              "close PlayerCastleInfoPanel"});
    EXPECT_EQ(lord.profile->humanHeart, support + 1) << "once a day";

    // Both purses are read before the raid, so that the gain of one can be compared with the loss
    // of the other.
    const int32_t his = lord.profile->gold, own = city.mUserData.gold;
    Play({"tapworld 107 108", "press PlayerCastleInfoPanel/F_BtyeBtn[1]"});
    PickItem();
    EXPECT_THAT(Read("ReconnoitreCityPanel/F_HaveText"), HasSubstr(ZCommonFunction::ToCommaNumber(int64_t{his})));
    EXPECT_TRUE(IsShown("ReconnoitreCityPanel/F_Hero[0]"));

    Play({"close ReconnoitreCityPanel", "press PlayerCastleInfoPanel/F_BtyeBtn[0]"});
    SetOut();
    Play({"skip 1"});
    EXPECT_EQ(EventState{LastReport().eState}, EventState::Plunder);
    const int32_t left = lord.profile->gold;
    EXPECT_LT(left, his);
    // Gold moves from one purse to the other without remainder: what he lost is what was brought
    // home.
    EXPECT_EQ(city.mUserData.gold - own, his - left);
    EXPECT_EQ(lord.profile->humanHeart, support) << "as much as alms had brought";

    Play({"tapworld 107 108", "press PlayerCastleInfoPanel/F_SuSoButton", "press AddFriendCallPanel/F_OkBtn"});
    EXPECT_FALSE(IsShown("PlayerCastleInfoPanel/F_SuSoButton")) << "he is a friend already";
}

TEST_F(MarchesTest, TheWindowsOfARefusedOrderStay)
{
    Play({"server refuse C2F_MarchPreciseMove", "tapworld 107 108", "press PlayerCastleInfoPanel/F_BtyeBtn[0]"});
    // The first round meets the refusal and both windows stay; after it the server is set right
    // again, so the second round uses the same windows and closes them.
    for (const bool isRefused : {true, false})
    {
        Play({"press MarchPanel/F_JingQeiDaoDaBtn"});
        PickItem();
        EXPECT_EQ(IsShown("MarchPanel"), isRefused);
        EXPECT_EQ(IsShown("PlayerCastleInfoPanel"), isRefused);
        Play({"server well"});
    }
    EXPECT_TRUE(IsShown("CombatInfoPanel")) << "the fight's came together with the answer";
}

TEST_F(MarchesTest, AHerosCardTellsHowLongHeWalksAndFollowsHim)
{
    MarchTo("103 101");
    // Asked for directly, without a tap on the moving figure, whose place on the screen changes.
    ZCommonFunction::Send(C2F_HeroMoveInfo{.uid = city.mUserData.uid, .heroId = Hero().id});
    driver.WaitFor("HeroMoveInfoPanel");
    EXPECT_THAT(Read("HeroMoveInfoPanel/F_Head/Note"), HasSubstr("剩余时间"));
    EXPECT_EQ(Read("HeroMoveInfoPanel/F_InfoBtnType[0]"), "就地驻扎");
    // The card remains open while he arrives, and its first button turns from halting him into
    // calling him back.
    driver.SkipHours(1);
    EXPECT_EQ(Read("HeroMoveInfoPanel/F_InfoBtnType[0]"), "召回英雄") << "he has arrived";
}

TEST_F(MarchesTest, AHeroInterceptsOneOfAnotherNation)
{
    Guest& other = driver.Other("王安");
    // The other lord is moved to nation 1, since heroes of the same nation would be no targets for
    // an interception.
    driver.Server().realm.Do([&] { other.Player().profile->nationId = 1; });
    driver.Server().realm.Do([&] { Server::Enrich(other.Player(), 25); });
    // A reference to the server's heroes, so that the loser's state at the end is the current one.
    const auto& foes = other.Player().Get<Server::Heroes>().heroes;
    ASSERT_EQ(other.Ask(C2F_HeroMoveTargetPos{.heroId = foes[0].id, .x = 104, .y = 103, .type = 2}).error, 0);
    MarchTo("103 101");
    // An hour is enough for the hero to arrive; he is then tapped where he stands, and the third
    // button lists who can be intercepted.
    Play({"skip 1", "tapworld 103 101", "press HeroMoveInfoPanel/F_InfoBtnType[2]"});
    EXPECT_EQ(Read("InterceptHeroItemPanel/F_TroopsItem[0]/Level"), "") << "the map doesn't tell it";
    Play({"press InterceptHeroItemPanel/F_TroopsItem[0]"});
    EXPECT_EQ(State(), HeroState::Intercept);
    Play({"skip 0.1"});
    EXPECT_EQ(EventState{LastReport().eState}, EventState::Intercept);
    EXPECT_EQ(HeroState{foes[0].state}, HeroState::InCityIdle) << "the loser goes home";
}

TEST_F(MarchesTest, AnothersRaidIsSeenFoughtAndReported)
{
    Guest& raider = driver.Other("王安");
    driver.Server().realm.Do([&] { Server::Enrich(raider.Player(), 30); });
    const int64_t hero = raider.Player().Get<Server::Heroes>().heroes[0].id;
    constexpr auto plunder = static_cast<int32_t>(MarchType::Plunder);
    // The raider marches straight at the player's id, without a cell. A second later the fight is
    // already under way.
    ASSERT_EQ(raider.Ask(C2F_MarchPreciseMove{.heroId = hero, .type = plunder, .playerUid = city.mUserData.uid}).error,
              0);
    Play({"step 1"});
    EXPECT_EQ(State(), HeroState::DePlunder) << "the best at home stands against him";
    EXPECT_TRUE(IsShown("CombatInfoPanel"));
    EXPECT_TRUE(IsShown("MainUIPanel/F_AttHeadImage"));
    EXPECT_TRUE(city.GetMapCity(city.mUserData.uid)->isPlunder);

    // merit refers to the server's number and changes with it; before is a copy from the time
    // ahead of the fight's end.
    const int32_t& merit = driver.Server().realm.Find(city.mUserData.uid)->profile->exploit;
    const int32_t before = merit;
    Play({"skip 0.1", "step 1"});
    EXPECT_EQ(State(), HeroState::InCityIdle);
    EXPECT_FALSE(IsShown("MainUIPanel/F_AttHeadImage"));
    EXPECT_GT(merit, before);
    EXPECT_EQ(EventState{LastReport().eState}, EventState::DePlunder);
    EXPECT_EQ(EContestState{LastReport().contest}, EContestState::Win);
    ZCommonFunction::Send(C2S_GetSLGEventDataMsg{.id = LastReport().id});
    Play({"wait CombatResultInfoPanel"});
    EXPECT_EQ(Read("CombatResultInfoPanel/F_FallenText"), "倒下的士兵都会归队。");
}

TEST_F(MarchesTest, ANestOnTheMapIsMarkedWhileAHeroBesiegesIt)
{
    // The id under which the nest's mark is looked up; the tap below finds the same nest by its
    // cell.
    constexpr int32_t wolves = 51;
    Play({"tapworld 120 189", "press NestBossPanel/F_MarchButton", "expect MarchPanel/F_PointText X:120,Y:189"});
    EXPECT_FALSE(Read("MarchPanel/F_GoTimeText").empty());
    // Checked before the march as well, so that the mark seen later is known to come from the
    // hero.
    EXPECT_FALSE(HasMark(wolves, "F_OwnHeroImage"));
    SetOut();
    Play({"skip 2", "step 1"});
    EXPECT_TRUE(HasMark(wolves, "F_OwnHeroImage"));
    Play({"tapworld 120 189", "press NestBossPanel/F_MarchButton"});
    EXPECT_FALSE(IsShown("MarchPanel/F_Hero[2]")) << "he is there already";
    // His row in the list of those at the nest offers the way back, which costs an item. Once it
    // is used the row is gone.
    Play({"close MarchPanel", "press NestBossPanel/F_RecallButton",
          "press NestBossHeroBackPanel/F_RoomListObj[0]/S_Button2"});
    PickItem();
    EXPECT_FALSE(IsShown("NestBossHeroBackPanel/F_RoomListObj[0]"));
}

TEST_F(MarchesTest, APostHouseIsOpenedAndTravelledTo)
{
    // Another player of high level opens the house while its window is already open here, and the
    // window has to show his name without being opened again.
    Play({"other 王安", "rich 45 王安", "open PostHousePanel 1008",
          R"(other 王安 C2F_OpenPostHouse {"proId": 1008, "state": 1})"});
    EXPECT_EQ(Read("PostHousePanel/F_OpenUnion"), "王安") << "an open window follows what others do";
    Play({"close PostHousePanel", "tapworld 700 560", "press PostHousePanel/F_OpenBtn"});
    PickItem();
    // The house stays open for two hours. The pattern accepts 02:00 and 01:59, as a few seconds
    // may have passed.
    EXPECT_THAT(Read("PostHousePanel/F_Time"), testing::ContainsRegex("0(1:59|2:00):")) << "with its hours";
    Play({"close PostHousePanel", "open MiraclePanel 1051", "press MiraclePanel/F_BtnType[2]",
          "press MiracleMassPanel/F_BtnType[0]"});
    const std::string storm = Read("MarchPanel/F_PurposeText");
    // Goes through the world map and back to the march window, so the target of an army can be
    // changed repeatedly before it sets out.
    const auto choose = [this](const std::string& site)
    { Play({"press MarchPanel/F_SceletButton", "press WorldMapPanel/" + site + "/S_Button"}); };
    choose("F_CityItem[6]");
    EXPECT_EQ(Read("MarchPanel/F_TargetText"), "玉门驿") << "it is open on the map, too";
    // Going back to a miracle must bring back the earlier purpose, which shows that nothing of the
    // post house is left over.
    choose("F_MiracleItem[1]");
    EXPECT_EQ(Read("MarchPanel/F_PurposeText"), storm);
    choose("F_CityItem[6]");
    SetOut();
    // The tap hits the cell where both the house and the hero stand; the house has to win.
    Play({"step 1", "tapworld 700 560", "step 1"});
    EXPECT_TRUE(ZRInput::Instance().GetRole(Hero().id));
    EXPECT_TRUE(IsShown("PostHousePanel"));
    EXPECT_FALSE(IsShown("HeroMoveInfoPanel")) << "he stands beside it";
}

TEST_F(MarchesTest, AMiracleIsTakenHeldAndLeft)
{
    // The union comes first, because the war on the miracle is declared for it in the loop below.
    driver.Server().realm.Do([&] { Server::FoundUnion(driver.Player(), "桃园", ""); });
    // Three heroes go one after another, each brought there at once by an item. The first uses the
    // button that declares war; for the others it is already declared.
    for (int hero = 0; hero < 3; ++hero)
    {
        const char* attack = hero == 0 ? "press MiraclePanel/F_BtnType[2]" : "press MiraclePanel/F_BtnType[1]";
        Play({"tapworld 840 640", attack, "press MiracleMassPanel/F_BtnType[0]", // war is declared by the first
              "press MarchPanel/F_JingQeiDaoDaBtn"});
        PickItem();
    }
    EXPECT_EQ(State(), HeroState::MassAttackMiracle);
    Play({"tapworld 840 640", "press MiraclePanel/F_BtnType[1]", "skip 1"});
    EXPECT_EQ(State(), HeroState::MassDefenseMiracle);
    EXPECT_FALSE(IsShown("MiracleMassPanel")) << "it would list the guard as those who attack";
    EXPECT_EQ(Read("MiraclePanel/F_GuoJiaText"), ZCommonFunction::GetNationName(city.mUserData.nationId));

    Play({"press MiraclePanel/F_BtnType[1]", "press MiracleMassPanel/F_HeroObj[1]/S_Button"});
    EXPECT_EQ(Read("MiracleMassPanel/F_HeroObj[0]/S_StateText"), "准备中");
    // The text begins with the row's number, which is cut off: "3X" becomes "X". When the two
    // heroes before him are gone, the same hero has to appear as "1X".
    const std::string last = Read("MiracleMassPanel/F_HeroObj[2]/S_NameText").substr(1);
    // The first hero is moved away in the server's data only, so the client still lists him when
    // the order to leave is given for the second.
    driver.Server().realm.Do([&] { driver.Player().Get<Server::Heroes>().heroes[0].x = 0; });
    Play({"press MiracleMassPanel/F_BtnType[1]"});
    EXPECT_TRUE(WasTipped("1884"));
    EXPECT_EQ(Read("MiracleMassPanel/F_HeroObj[0]/S_NameText"), "1" + last) << "he was chosen, though another has left";
    EXPECT_FALSE(IsShown("MiracleMassPanel/F_HeroObj[1]"));
    // Nothing is selected anew here: the hero who moved up has to be the chosen one by himself.
    Play({"press MiracleMassPanel/F_BtnType[1]"});
    EXPECT_FALSE(IsShown("MiracleMassPanel/F_HeroObj[0]")) << "the next one is chosen then";
}

TEST_F(MarchesTest, AnotherMiracleIsChosenOnTheMap)
{
    Play({"open MiraclePanel 1051", "press MiraclePanel/F_BtnType[2]", "press MiracleMassPanel/F_BtnType[0]",
          "press MarchPanel/F_SceletButton", "press WorldMapPanel/F_CityItem[0]/S_Button"});
    // A town is refused with a tip, and the map stays open for another choice.
    EXPECT_EQ(Read("NormalTips/F_Item[0]/S_Text"), "请选择本国占领的奇迹或本国已开启的驿站!")
        << "no army goes to a town";
    Play({"press WorldMapPanel/F_MiracleItem[1]/S_Button"});
    EXPECT_FALSE(IsShown("WorldMapPanel"));
    EXPECT_EQ(Read("MarchPanel/F_TargetWhoText"), "空中花园");
    EXPECT_EQ(Read("MarchPanel/F_PointText"), "X:430,Y:560");

    Server::Player& rival = driver.Other("曹操").Player();
    // The rival is given means before he founds a union, and he needs the union to declare war on
    // the miracle.
    driver.Server().realm.Do([&] { Server::Enrich(rival, 1); });
    driver.Server().realm.Do([&] { Server::FoundUnion(rival, "铜雀台", ""); });
    // The windows in front are closed, but the miracle's own stays open and has to show the
    // attacker's union when the news comes.
    Play({"close MarchPanel", "close MiracleMassPanel", R"(other 曹操 C2F_DeclareWarMiracle {"cityId": 1051})"});
    EXPECT_EQ(Read("MiraclePanel/F_XiangZhangUnionText"), "铜雀台") << "an open window follows what others do";
}

TEST_F(MarchesTest, ABarracksIsBuiltAndTheCityMovesWithItsLand)
{
    Play({"tapworld 103 101", "press LandInfoPanel/F_TypeBtn[4]"});
    SetOut();
    Play({"skip 1"});
    EXPECT_EQ(State(), HeroState::AtBarracks);
    EXPECT_FALSE(ZRInput::Instance().GetRole(Hero().id)) << "he would cover his city";
    // The main city and the new barracks must both be in the records and have an object on the
    // map.
    for (const int64_t own : {city.mUserData.uid, city.mInformBarracksList.cityList.at(0).id})
        EXPECT_TRUE(city.GetMapCity(own) && city.GetMapCity(own)->go) << own;
    // From the barracks the way home goes through the march window, so he has to set out as well;
    // a hero halted in the open is called home by this row directly.
    OrderHero(3);
    SetOut();
    Play({"skip 1", "press MainUIPanel/F_RoleCloseButton"});
    EXPECT_EQ(State(), HeroState::InCityIdle);

    Play({"tapworld 98 98", "press LandInfoPanel/F_TypeBtn[1]", "press RelocationCityListPanel/F_Item[0]/S_Button"});
    PickItem();
    EXPECT_EQ(city.GetMapCity(city.mUserData.uid)->x, 98);
    // The land moves with the city: the new cell belongs to it, and the old one no longer does.
    EXPECT_TRUE(city.IsOwnTerritory(98, 98) && !city.IsOwnTerritory(100, 100));
}

TEST_F(MarchesTest, TheWindowOfABarracksSendsThereAndRenamesIt)
{
    Server::Player& lord = driver.Other("李平").Player();
    auto& own = driver.Player().Get<Server::BarracksCities>().cities;
    // The foreign barracks gets the player's own nation, so that its window offers a visit and
    // help instead of a raid. Its id, 71, is what the orders have to carry.
    driver.Server().realm.Do(
        [&]
        {
            lord.profile->nationId = driver.Player().profile->nationId;
            lord.Get<Server::BarracksCities>().cities = {{.id = 71, .x = 104, .y = 104, .cityName = "北营"}};
            own = {{.id = 72, .x = 95, .y = 95, .cityName = "南营"}};
        });
    driver.Step(1);
    for (const char* button : {"F_BaiFangButton", "F_BtyeBtn[1]"})
    {
        Play({"tapworld 104 104", std::string("press PlayerCastleInfoPanel/") + button});
        EXPECT_EQ(Read("MarchPanel/F_TargetWhoText"), "北营");
        // Old requests are dropped, so that the one found below belongs to this button.
        driver.TakeRequests();
        SetOut();
        EXPECT_THAT(driver.TakeRequests(), testing::Contains(HasSubstr("\"cityId\":71"))) << button;
    }
    // The view is moved first, so that the own barracks can be tapped. Its new name has to reach
    // the server and then the window that is still open.
    Play({"world 95 95", "tapworld 95 95", "press PlayerCastleInfoPanel/F_XiouJianButton"});
    PickItem();
    Play({"type HeroRenamePanel/F_BenameInputField 新营", "press HeroRenamePanel/F_BenameYesButton"});
    EXPECT_EQ(own.at(0).cityName, "新营");
    Play({"step 1", "expect PlayerCastleInfoPanel/F_NameText 新营"});
}

TEST_F(MarchesTest, TheOpenListOfCitiesFollowsTheirNamesAndPlaces)
{
    Play({"press MainUIPanel/F_RoleOpenButton", "press MainUIPanel/F_HeroTypeBtnObj[0]"});
    driver.Server().realm.Do([this] { driver.Player().profile->cityName = "新城"; });
    driver.Step(1.5f);
    EXPECT_EQ(city.GetMapCity(city.mUserData.uid)->cityName, "新城");
    // The reference is kept across the push below, so the row that is already there has to show
    // the new place.
    const SceneObject& first = WindowControls::Find("MainUIPanel/F_RoleItem[0]/S_Button");
    EXPECT_THAT(WindowControls::Read(*first.Find("Name")), HasSubstr("新城"));
    Play({R"(push F2C_SendCityPos {"x":98,"y":97})"});
    EXPECT_EQ(WindowControls::Read(*first.Find("Note")), "X:98,Y:97");
}

TEST_F(MarchesTest, TheChosenRowFallsBackWhenTheListShrinks)
{
    Play({"tapworld 103 101", "press LandInfoPanel/F_TypeBtn[0]", "press MarchPanel/F_Hero[2]"});
    // The chosen hero becomes busy behind the window's back. The pushed message has nothing to do
    // with heroes and serves to make the window look at its list again.
    city.mHeroInfoList[2]->state = static_cast<int32_t>(HeroState::Arena);
    Play({"push F2C_HayDeliveryAddGold"});
    // A refresh follows each of the two states: in the first the chosen hero is missing from the
    // list, in the second he is back, and the choice has to return to him.
    SetOut();
    EXPECT_EQ(State(), HeroState::Moveing);
}

TEST_F(MarchesTest, WhoComesBackFromARaidIsStillTheChosenOne)
{
    Play({"tapworld 103 101", "press LandInfoPanel/F_TypeBtn[0]", "press MarchPanel/F_Hero[2]"});
    for (const HeroState state : {HeroState::DePlunder, HeroState::InCityIdle})
    {
        city.mHeroInfoList[2]->state = static_cast<int32_t>(state);
        Play({"push F2C_HayDeliveryAddGold"});
    }
    SetOut();
    EXPECT_EQ(State(), HeroState::InCityIdle) << "the first one stays";
}

TEST_F(MarchesTest, AShelterShowsInTheListAndSoldiersAreDismissed)
{
    MarchTo("103 101");
    Play({"skip 0.1", "tapworld 103 101", "press HeroMoveInfoPanel/F_HeroBtnType[0]"});
    // The shelter is paid for with an item; afterwards its sign may appear in the first hero's row
    // and not in the second's.
    PickItem();
    Play({"close HeroMoveInfoPanel", "press MainUIPanel/F_RoleOpenButton"});
    EXPECT_TRUE(IsShown("MainUIPanel/F_RoleItem[0]/S_BuffBtn[0]"));
    EXPECT_FALSE(IsShown("MainUIPanel/F_RoleItem[1]/S_BuffBtn[0]"));

    const int32_t soldiers = city.mSoldierList[0]->numble;
    // The number window is confirmed as it opens, which dismisses a single soldier.
    Play({"press MainUIPanel/F_RoleCloseButton", "press MainUIPanel/F_SbButton", "press MainUIPanel/F_SBItem[0]",
          "press BtnHintPanel/F_ItemBtnType[0]/S_Button", "press UseItemNumblePanel/F_YesBtn"});
    EXPECT_EQ(city.mSoldierList[0]->numble, soldiers - 1);
}

TEST_F(MarchesTest, APressThatWasMeantForAnEndedDealSendsNobodyOut)
{
    Guest& partner = driver.Other("王安");
    driver.Open("MarchPanel", {MarchType::ApeBoss, int64_t{76}, 112, 106});
    ASSERT_EQ(partner.Ask(C2F_PlayerUseDeal{.uid = city.mUserData.uid}).message, "");
    Play({"step 1", "press DealHintPanel/F_YesButton", "step 1"});
    // The place of the button is remembered while the deal's window is open. Once it has closed,
    // the same point lies over the march window behind it.
    const Vector2 agree = driver.Reach(WindowControls::Find("DealPanel/F_JiaoYiButton"));
    partner.Ask(C2F_PlayerCloseDeal{});
    // Just long enough for the deal to vanish. A tap so soon afterwards was still meant for it and
    // has to be ignored; a second later the same tap counts.
    driver.Step(0.2f);
    ASSERT_FALSE(IsShown("DealPanel"));
    driver.Tap(agree);
    driver.Step(1);
    EXPECT_EQ(State(), HeroState::InCityIdle);

    driver.Tap(agree);
    driver.Step(1);
    EXPECT_EQ(State(), HeroState::Moveing) << "now he means what he sees";
}

TEST_F(MarchesTest, NobodyElseSetsOutWhenTheChosenHeroDefendsHisCityMeanwhile)
{
    Guest& raider = driver.Other("王安");
    const auto heroesOf = [](Server::Player& lord) -> auto& { return lord.Get<Server::Heroes>().heroes; };
    driver.Server().realm.Do(
        [&]
        {
            for (Server::Player* lord : {&driver.Player(), &raider.Player()}) Server::Enrich(*lord, 40);
            // 2400 soldiers against 1300, so that the defender is clearly the stronger one.
            heroesOf(driver.Player())[0].soldierList = {{20001, 2400, 1}};
            heroesOf(raider.Player())[0].soldierList = {{20001, 1300, 1}};
        });
    driver.Step(1);
    driver.Open("MarchPanel", {MarchType::ApeBoss, int64_t{76}, 112, 106});
    driver.Step(0.5f);
    // This opens the choice of an item, and the order isn't sent until one is picked. The raid
    // falls into this gap.
    driver.Press("MarchPanel/F_JingQeiDaoDaBtn");

    ASSERT_EQ(raider
                  .Ask(C2F_MarchPreciseMove{.heroId = heroesOf(raider.Player())[0].id,
                                            .type = static_cast<int32_t>(MarchType::Plunder),
                                            .playerUid = city.mUserData.uid})
                  .message,
              "");
    Play({"step 1", "close CombatInfoPanel", "skip 0.1", "step 1"});
    // The old order is now completed, although its hero has fought in the meantime. It may not
    // pass to one of the other two, who must both still be at home.
    PickItem();
    driver.Step(1);
    for (const size_t other : {1, 2})
        EXPECT_EQ(HeroState{heroesOf(driver.Player())[other].state}, HeroState::InCityIdle);
}
