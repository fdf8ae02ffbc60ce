/*
 * Plays battles through the client's screen and compares it with the server's fighters: selection,
 * skills, movement, flags, falling, leaving, and invitations at awkward moments. Most tests open a
 * battle by script and enter it through the invitation window. They then press controls, or change
 * the server's figures directly to bring about a rare situation at once. Delayed replies force a
 * certain order of events. A press takes effect on the other side only as the driver steps, so a
 * step or a wait comes before the expectation.
 */
#include "assets/PoolManager.h"
#include "battle/entry/FightScreen.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/maps/Pathfinder.h"
#include "common/Requests.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Settings.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/W2C_StartReadyBattle.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/heroes/Figures.h"
#include "tests/battles/BattleFixture.h"
#include "ui/controls/ZCommonBt.h"

class BattleScreenTest : public BattleFixture
{
protected:
    BattleScreenTest() { Play({"enter", "rich 5", "arm"}); }

    // The text goes to the battle command: in 2 1 the first number is the battle type and the
    // second the monId. A failed assertion in Enter() leaves only Enter(), and the test itself
    // goes on.
    void Fight(const std::string& battle)
    {
        Play({"battle " + battle});
        Enter();
    }
    // The server's fighter with the unit's GUID. A change made here counts for the fight at once,
    // while the client learns of it only as the driver steps. The player must be watching a battle
    // that has this unit.
    Server::Fighter& OnServer(const Unit& unit) { return *Server::WatchedBy(driver.Player())->Find(unit.GUID); }
};

// The start must be noticed as a moment that has passed. If a frame had to meet it exactly,
// jumping over it would leave the fight waiting for good.
TEST_F(BattleScreenTest, TheFightStartsAlthoughNoFrameFallsIntoItsSecond)
{
    Play({"battle 2 1", "wait CombatInfoPanel", "step 0.6", "press CombatInfoPanel/F_SafariBtn",
          "wait MainCobatPanel/F_StateText"});
    EXPECT_FALSE(BattleManage::IsStartCombat());
    Play({"skip 0.002"});
    EXPECT_TRUE(BattleManage::IsStartCombat());
}

TEST_F(BattleScreenTest, TheBarsBelongToTheSelectedUnit)
{
    const auto& hero = *city.mHeroInfoList[0];
    // A single one is left of the third item, so using it below must take the entry off the hero's
    // list and leave two.
    Server::HeroOf(driver.Player(), hero.id).consItemList[2].num = 1;
    Fight("2 1");
    OnServer(Hero()).hp = 100;
    // The item is used for the hero, but another unit is selected 0.3 later, before the delayed
    // reply arrives. That reply may not bring the hero's bars back.
    Play({"server delay 1", "press MainCobatPanel/F_ConsumableObj[0]/S_Button", "step 0.3",
          "press MainCobatPanel/F_ToopsImage[1]/S_Button", "step 1.5"});
    EXPECT_FALSE(Shows("F_ConsumableObj") || Shows("F_SkillObj")) << "the reply was for the hero";
    EXPECT_EQ(Read("F_SHpText"), "150");

    Play({"server delay 0", "press MainCobatPanel/F_ToopsImage[0]/S_Button", "step 0.3"});
    EXPECT_EQ(Read("F_ConsumableObj[0]/Count"), "4");
    EXPECT_THAT(Read("F_SHpText"), testing::HasSubstr("400/"));
    // Forgets the requests so far, so that Sent() counts only what the next press causes.
    driver.TakeRequests();
    Play({"press MainCobatPanel/F_ConsumableObj[0]/S_Button", "step 0.3"});
    EXPECT_EQ(Sent("C2W_WarUseMedicament"), 0) << "it cools down";

    Play({"press MainCobatPanel/F_ConsumableObj[2]/S_Button", "step 0.5", "press SecondTimeConfirmPanel/F_ConButton",
          "wait CombatResultInfoPanel", "expect CombatResultInfoPanel/F_TitleText 失败"});
    EXPECT_EQ(hero.ConsumableList.size(), 2u) << "it was his last";
}

// The slots work in three ways: 3 is cast at once, 0 waits for a unit, 4 and 5 wait for a place.
// Only one choice is open at a time: pressing 0 again takes it back, and pressing 4 replaces it.
TEST_F(BattleScreenTest, SkillsAreAimedAtAUnitOrAPlaceOrCastAtOnce)
{
    Fight("2 30");
    const auto press = [&](int32_t slot) { Play({fmt::format("press MainCobatPanel/F_SkillObj[{}]/S_Button", slot)}); };
    const ZTInput& units = ZTInput::Instance();
    Server::Fighter& hero = OnServer(Hero());
    // Wounded by 200, so that healing can be seen.
    hero.hp = hero.maxHp - 200;
    press(3);
    driver.Step(1.5f);
    EXPECT_GT(hero.hp, hero.maxHp - 200) << "healed";

    press(0);
    press(0);
    EXPECT_EQ(units.selectHeroSkillID, 0);
    press(0);
    press(4);
    EXPECT_TRUE(units.selectHeroSkillID == 0 && units.selectGroupHeroSkillID != 0);
    BattleDriver(driver).TapCell({hero.cell.x + 3, hero.cell.y + 2});
    driver.Step(1.5f);
    EXPECT_EQ(units.selectGroupHeroSkillID, 0);
    EXPECT_EQ(hero.cell, hero.home) << "that tap was no order to go";

    press(5);
    BattleDriver(driver).TapUnit(Hero().GUID);
    driver.Step(1.5f);
    EXPECT_EQ(units.selectGroupHeroSkillID, 0) << "where somebody stands is a place, too";

    // A known amount to begin with: from 125 the display must come to 105, so 20 are spent.
    hero.mp = 125;
    const Unit& foe = *Hero().GetNearestEnemy(5);
    press(0);
    BattleDriver(driver).TapUnit(foe.GUID);
    driver.Step(1.2f);
    EXPECT_THAT(Read("F_SMpText"), testing::StartsWith("105/")) << "three skills, the last between two blows";
    press(0);
    EXPECT_EQ(units.selectHeroSkillID, 0) << "it cools down";
}

TEST_F(BattleScreenTest, ABeastUsesItsSkillAndFightsOnWithoutManaForIt)
{
    // Done before Fight(), so that the beast is there when the battle is opened.
    driver.Server().realm.Do(
        [&]
        {
            ZModel::HeroData& hero = driver.Player().Get<Server::Heroes>().heroes[0];
            hero.warBeastId = 77;
            driver.Player().Get<Server::Beasts>().beasts = {{.id = 77,
                                                             .proId = 1,
                                                             .name = "白虎",
                                                             .baseStrength = 30,
                                                             .baseCorporeity = 40,
                                                             .baseIntelligence = 30,
                                                             .curHp = 400,
                                                             .curMp = 100,
                                                             .lv = 1,
                                                             .skillIds = {16521},
                                                             .heroId = hero.id,
                                                             .fidelity = 60}};
        });
    Fight("2 9");
    // Enter() has switched to fighting by hand. This press makes the fight automatic again, and
    // the beast must use its skill without an order.
    Play({"press MainCobatPanel/F_ToopsImage[3]/S_Button", "press MainCobatPanel/F_BtnList[1]"});
    EXPECT_EQ(Read("F_SNameText"), "白虎");
    EXPECT_TRUE(Shows("F_SkillObj[0]/S_Button") && !Shows("F_ConsumableObj"));
    constexpr int32_t enoughForOnce = 40;
    Server::Fighter& beast = OnServer(Hero());
    beast.mp = enoughForOnce;
    // With a million points nobody falls before the beast has shown its skill and three blows.
    for (Server::Fighter& fighter : Server::WatchedBy(driver.Player())->fighters) fighter.hp = 1'000'000;
    EXPECT_TRUE(Until([&] { return beast.mp < enoughForOnce; }, 10)) << "its skill is aimed at its target";
    // Each round keeps the time of the last blow in the capture and waits for a later one. With
    // too little mana for the skill, the beast must go on with plain blows.
    for (int blows = 0; blows < 3; ++blows)
        EXPECT_TRUE(Until([&, last = beast.struckAt] { return beast.struckAt > last; }, 5));
}

TEST_F(BattleScreenTest, AFallenHeroRisesAgainAndTakesOrders)
{
    Fight("16");
    Server::Combat& combat = *Server::WatchedBy(driver.Player());
    Server::Fighter& hero = OnServer(Hero());
    // Shortened so that he rises within the test: 2.5 after the blow he is still down, and after 3
    // more the 4 seconds are over.
    combat.battle.reviveSeconds = 4;
    // With one point left, the single blow below fells him, without waiting for an enemy to come
    // near.
    hero.hp = 1;
    combat.Strike(combat.fighters.back(), hero);
    driver.Step(2.5f);
    EXPECT_FALSE(Shows("F_SelectObj"));
    EXPECT_THAT(Read("F_BattleDataHint[3]"), testing::StartsWith("00:0"));

    Play({"step 3", "press MainCobatPanel/F_Map", "step 2"});
    EXPECT_THAT(Read("F_SHpText"), testing::StartsWith("500/"));
    // He stands to the right of his home, so the press on the map was obeyed after his return.
    EXPECT_GT(hero.cell.x, hero.home.x);
}

TEST_F(BattleScreenTest, AHeroWhoFallsIsNamedAndHisBarsStillTakeTheTapsThatWereMeantForThem)
{
    Fight("2 1");
    const std::string name = Hero().actorName;
    Server::Fighter& hero = OnServer(Hero());
    hero.hp = 1;
    Server::WatchedBy(driver.Player())->Strike(Server::WatchedBy(driver.Player())->fighters.back(), hero);
    // Hero() is whoever is selected. Another name therefore means that he has fallen and the
    // selection has passed to the next unit.
    ASSERT_TRUE(Until([&] { return Hero().actorName != name; }, 10));
    EXPECT_EQ(WindowControls::Read("NormalTips/F_Item[0]/S_Text"), name + "退出了战斗！");
    // The fallen hero's bars stay for a moment, so that a tap already on its way still meets them.
    // After 2.5 more they must be gone.
    EXPECT_TRUE(Shows("F_SkillObj") && Shows("F_ConsumableObj"));
    driver.Step(2.5f);
    EXPECT_FALSE(Shows("F_SkillObj") || Shows("F_ConsumableObj"));
}

TEST_F(BattleScreenTest, TheMiniMapAndTheJoystickMoveTheHero)
{
    Fight("16");
    const Server::MapCell start = OnServer(Hero()).cell;
    EXPECT_FALSE(Shows("F_CameraToggle"));
    Play({"press MainCobatPanel/F_Map", "step 2"});
    EXPECT_GT(OnServer(Hero()).cell.x, start.x + 1);

    // From here on the client acts as the Android build, which has the joystick. The setting is
    // shared, so it is put back at the end.
    Settings::Set("build.android=true");
    Play({"press MainCobatPanel/F_BtnList[0]", "step 1"});
    const int32_t row = OnServer(Hero()).cell.y;
    const Vector2 stick = Canvas::AreaOnScreen(WindowControls::Find("MainCobatPanel/Background")).Centre();
    Input::Press(0, stick);
    driver.Step(0.1f);
    // The stick is moved by 80 in y and held there. The hero's row must then fall by more than
    // one, so here screen and cell y run opposite ways.
    Input::Move(0, stick + Vector2{0, 80});
    driver.Step(1.6f);
    // Letting go must also end the moving by hand, which is checked below.
    Input::Release(0);
    driver.Step(1);
    EXPECT_LT(OnServer(Hero()).cell.y, row - 1);
    EXPECT_FALSE(MapManage::isHandMove);

    Play({"press MainCobatPanel/F_BtnList[1]"});
    EXPECT_FALSE(BattleMapManage::IsUseJoy() || Shows("F_Joy")) << "an automatic battle has no joystick";
    Settings::Set("build.android=false");
}

TEST_F(BattleScreenTest, AFlagThatIsTappedIsGoneToAndThenTaken)
{
    constexpr Vector2Int near{14, 8}, other{10, 26};
    Fight("16");
    // Having reached the cell isn't enough: the walk must be over as well before the next tap.
    const auto isAt = [](Vector2 cell) { return [cell] { return Hero().Cell() == cell && Hero().IsMoveFinish; }; };
    const auto hasBar = [](Vector2Int cell) { return FlagAt(cell).Find("F_BarImage")->IsActive(); };
    // A point beside and above the foot of the flag, since the hero himself will stand on its cell
    // when it is tapped again.
    const Vector3 cloth = FlagAt(near).WorldPosition() + Vector3{0.2f, 0.5f, 0};
    const auto tap = [&] { driver.Tap(Camera::Main()->WorldToScreen(cloth)); };
    BattleDriver(driver).TapCell({11, 8});
    ASSERT_TRUE(Until(isAt({11, 8}), 15));
    // The first tap sends him to the flag. Only the second one, when he is there, begins the
    // taking.
    tap();
    ASSERT_TRUE(Until(isAt({14, 8}), 15));
    tap(); // past the hero, who stands there
    driver.Step(1);

    // Were he beside the other one as well, a tap on that would show no second bar.
    const Vector3 place = std::exchange(Hero().mUser->pos, FlagAt(other).WorldPosition());
    // Calls the button's handler itself, so it doesn't matter whether this flag is in view.
    FlagAt(other).Find("F_SelectButton")->Get<ZCommonBt>()->nBtEvent(nullptr);
    // Put back before the next step, so that no frame runs with the borrowed position.
    Hero().mUser->pos = place;
    driver.Step(0.1f);
    EXPECT_TRUE(hasBar(near));
    EXPECT_FALSE(hasBar(other));

    driver.Step(8.5f);
    EXPECT_FALSE(hasBar(near));
    EXPECT_EQ(Read("F_OnwNameText"), "银龙队占领旗帜:1");
    EXPECT_EQ(Read("F_BattleDataHint[4]"), "1");
}

TEST_F(BattleScreenTest, LeavingIsAskedForOnceAndTheRefereeFightsOn)
{
    Fight("2 1");
    Play({R"(push F2C_InformPlayerBattlegroundEnd {"win":1,"key":1})", "step 2.2", "server delay 3"});
    EXPECT_FALSE(Shows("F_Cen")) << "that was the end of another battle";
    driver.TakeRequests();
    // Replies take 3, but the second round is over after some 1.6. The first request is thus still
    // unanswered when he confirms again, and no second one may go out.
    for (int32_t times = 0; times < 2; ++times)
        Play(
            {"press MainCobatPanel/F_CloseButton", "step 0.4", "press SecondTimeConfirmPanel/F_ConButton", "step 0.4"});
    EXPECT_EQ(Sent("C2G_RequestQuitBalltefield"), 1);
    // The fight goes on at the server without a watcher, and its result must still reach the
    // city's list.
    Play({"server delay 0", "wait MainUIPanel", "skip 0.1"});
    EXPECT_EQ(EContestState{city.eventDataList[0]->contest}, EContestState::Win);
}

TEST_F(BattleScreenTest, WhoHasLeftATeamLeavesNoCountdownBehind)
{
    // 75 seconds show as 01:15. Only 01:1 is compared, which leaves five seconds for delays.
    const std::string time = std::to_string(Server::Now() + 75);
    // The server's own answer is refused, so that the panel shows only what is pushed here. The
    // second list puts another user without a time into the same row, where the first one's
    // countdown must not go on writing.
    Play({"server refuse C2F_BattlegroundUserData", "open CombatResultDataPanel", "step 0.3",
          R"(push F2C_BattlegroundUserData {"red":[{"uid":42,"time":)" + time + "}]}", "step 0.1",
          "expect CombatResultDataPanel/F_RoomListObj[0]/S_Text1 ID42",
          "expect CombatResultDataPanel/F_RoomListObj[0]/S_Text2 01:1",
          R"(push F2C_BattlegroundUserData {"red":[{"uid":43}]})", "step 2"});
    EXPECT_EQ(WindowControls::Read("CombatResultDataPanel/F_RoomListObj[0]/S_Text2"), "");
}

TEST_F(BattleScreenTest, AnotherHerosBattleIsEnteredFromTheMiddleOfThisOne)
{
    Fight("16");
    const int64_t first = Hero().GUID;
    // While the first hero's fight is on the screen, the server opens one for the second hero.
    // Accepting that must remove the units of the old fight and select the hero of the new one.
    driver.Server().realm.Do(
        [&]
        {
            const Server::Army army{.lord = driver.Player().id,
                                    .hero = driver.Player().Get<Server::Heroes>().heroes.at(1).id};
            OpenBattle(
                driver.Server().realm,
                {.type = WarState::Monster, .monId = 30, .armies = {army, Server::ArmyOfRow(WarState::Monster, 30)}});
        });
    Play({"wait CombatInfoPanel", "step 0.6", "press CombatInfoPanel/F_SafariBtn", "step 8"});
    EXPECT_FALSE(ZTInput::FindUnit(first) || Shows("F_BattleRight"));
    ASSERT_TRUE(Server::WatchedBy(driver.Player()));
    EXPECT_TRUE(BattleManage::IsStartCombat());
    EXPECT_EQ(Hero().mUser->heroLongId, city.mHeroInfoList[1]->id);
}

TEST_F(BattleScreenTest, TheEndOfOneFightTakesNobodyOutOfTheNext)
{
    // The screen and the server must agree. Either of them alone would also be true of a change
    // that is only half done.
    const auto hasArrived = [&] { return FightScreen::Shown() == Fight::Battle && Server::WatchedBy(driver.Player()); };
    Play({"battle 2 1", "wait CombatInfoPanel", "step 0.6", "server delay 0.5", "press CombatInfoPanel/F_SafariBtn"});
    while (!ZLoadSceneManager::Instance().IsSwitching()) driver.Step(0.05f);
    FightScreen::Leave();
    Play({"step 4"});
    EXPECT_TRUE(hasArrived()) << "his place was granted, but the last fight still on the screen";

    Play({"server delay 1"});
    // With replies delayed, the request to enter goes out before the leaving has been answered.
    // The late answer may not take him out of the new fight.
    FightScreen::Leave();
    FightScreen::Enter({.heroId = city.mHeroInfoList[0]->id});
    Play({"server delay 0", "step 4"});
    EXPECT_TRUE(hasArrived()) << "he was still on his way out";
}

TEST_F(BattleFixture, ATrialThatWasWatchedEndsWithItsReport)
{
    Play({"enter", "rich 30", "battle 15 1"});
    Enter();
    // Back to automatic, since nobody gives orders here and the fight has to end within the 90
    // seconds.
    Play({"press MainCobatPanel/F_BtnList[1]"});
    ASSERT_TRUE(Until([] { return WindowControls::IsShown("CombatResultInfoPanel"); }, 90));
    const auto read = [](const char* name)
    { return WindowControls::Read(std::string("CombatResultInfoPanel/") + name); };
    EXPECT_EQ(read("F_TitleText") + " " + read("F_OwnNameText1"), "胜利 极限挑战");
}

TEST_F(BattleFixture, AfterAStopOfTheServerHeIsLedOutAndMayEnterAgain)
{
    driver.RestartServer(); // from now on it keeps files
    Play({"enter", "rich 5", "battle 16"});
    Enter();
    // Stops the server in the midst of the fight. The client must find its way to the city without
    // a press.
    driver.RestartServer();
    Play({"step 5", "wait MainUIPanel", "step 1"});
    ZCommonFunction::Send(C2G_RequestEnterBattleground{.heroId = city.mHeroInfoList[0]->id});
    Play({"wait MainCobatPanel/F_SelectObj"});
    // The client's selected unit and the server's fighter must belong together again after the
    // second entry.
    EXPECT_TRUE(Server::WatchedBy(driver.Player())->Find(Hero().GUID));
}

TEST_F(BattleScreenTest, WhoIsRefusedABattleIsLedHomeAndToldWhy)
{
    // The refusal must be set before the press, as accepting the invitation leads to the request
    // that it concerns. The battle window still appears before he is led home.
    Play({"battle 2 1", "wait CombatInfoPanel", "step 0.6", "server refuse C2W_StartReadyBattle 1 没有进攻天数了",
          "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel", "wait MainUIPanel", "wait NormalTips/F_Item[0]",
          "expect NormalTips/F_Item[0]/S_Text 没有进攻天数了"});
}

TEST_F(BattleScreenTest, WhoIsLedOutWhileTheFieldLoadsComesHome)
{
    Play({"battle 2 1", "wait CombatInfoPanel", "step 0.6", "server delay 0.5", "press CombatInfoPanel/F_SafariBtn"});
    const auto& scenes = ZLoadSceneManager::Instance();
    while (!scenes.IsSwitching()) driver.Step(0.05f);
    // The order to leave comes while the scene is still switching. Loading goes on until the
    // battle scene is there, and only then does the way back begin.
    Play({"server delay 0", "push G2C_RequestQuitBalltefield {}"});
    while (scenes.mCurGameProgress != GP_Battle) driver.Step(0.05f);
    // The battle scene was reached just before, so this can't be the city he started from.
    EXPECT_TRUE(Until([&] { return scenes.mCurGameProgress == GP_City; }, 10));
}

TEST_F(BattleScreenTest, AnInvitationTakesNothingThatWasMeantForAnotherWindow)
{
    const auto& hero = *city.mHeroInfoList[0];
    // A value that can't be taken for full health: a battle shows these 7 points, a contest the
    // hero's total.
    driver.Server().realm.Do([&] { driver.Player().Get<Server::Heroes>().heroes[0].curHp = 7; });
    Play({"battle 2 1", "wait CombatInfoPanel", "key Escape", "expect CombatInfoPanel/F_HpText 7",
          "expect CombatInfoPanel/F_Crest UI2/Image/monster_1"}); // the wolves
    // Neither Escape nor a press is taken while the window is new; either may have been meant for
    // what was there before.
    EXPECT_THROW(Play({"press CombatInfoPanel/F_JingQeiDaoDaBtn"}), std::invalid_argument);
    // The two invitations queue behind the open one and must come up in this order, one for each
    // Escape.
    for (const int monster : {3, 2})
        Play({fmt::format(R"(push F2C_InformPlayerEnterBattleground {{"heroId":1,"battleType":2,"monId":{}}})",
                          monster)});
    Play({"step 0.6", "tap 20 400", "step 0.6",
          "expect CombatInfoPanel/F_Crest UI2/Image/monster_1"}); // the others wait
    Play({"key Escape", "step 0.6", "expect CombatInfoPanel/F_Crest UI2/Image/monster_3", "key Escape", "step 0.6",
          "expect CombatInfoPanel/F_Crest UI2/Image/monster_2", "key Escape", "step 0.5"});
    EXPECT_FALSE(WindowControls::IsShown("CombatInfoPanel"));
    Play({"expect NormalTips/F_Item[0]/S_Text 仍可加入", "skip 0.1", "battle 1", "wait CombatInfoPanel"});
    EXPECT_EQ(WindowControls::Read("CombatInfoPanel/F_HpText"), std::to_string(hero.totalHp))
        << "a contest leaves no wounds, nor does it know them";
}

TEST_F(BattleScreenTest, AnInvitationWaitsUntilHeHasBuilt)
{
    // Each pair begins some building work and ends it again. An invitation that comes in between
    // must stay hidden until the second command.
    const std::vector<std::string> works[] = {
        {"press MainUIPanel/F_BuildBtn", "press BuildingItemPanel/F_CloseBtn"},
        {"press MainUIPanel/F_WayBtn", "press ConstructionStatePanel/F_BackBtn"},
        {"holdcell 4 2 1.5", "press ConstructionStatePanel/F_BackBtn"}, // lifts the house
        {"press MainUIPanel/F_EditorBtn", "press EditorStatePanel/F_BackBtn"}};
    // The third pair lifts the house at this cell, so it must stand there first.
    Play({"place 6001 4 2"});
    for (const auto& work : works)
    {
        Play({work[0], R"(push F2C_InformPlayerEnterBattleground {"heroId":1,"battleType":2,"monId":1})", "step 1"});
        EXPECT_FALSE(WindowControls::IsShown("CombatInfoPanel")) << work[0];
        Play({work[1], "wait CombatInfoPanel", "step 0.6", "key Escape"});
    }
}

TEST_F(BattleScreenTest, WhoEntersAFightReadsOfTheNextOnceHeIsThere)
{
    // The second invitation arrives while the first is still open. It may neither be lost nor
    // cover the loading, and shows up after the battle window.
    Play({"battle 2 1", "wait CombatInfoPanel",
          R"(push F2C_InformPlayerEnterBattleground {"heroId":1,"battleType":2,"monId":3})", "step 0.6",
          "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel", "wait CombatInfoPanel", "step 0.6",
          "expect CombatInfoPanel/F_Crest UI2/Image/monster_3"});
}

// Pairs a siege with an invitation that interrupts it. The button accepts the invitation, and loss
// is the text by which the question must name what would be given up.
struct InvitationCase
{
    const char *name, *siege, *battle, *button, *loss;
};

class InvitationInSiegeTest : public BattleFixture, public testing::WithParamInterface<InvitationCase>
{
};

INSTANTIATE_TEST_SUITE_P(
    Sieges, InvitationInSiegeTest,
    testing::Values(InvitationCase{"ToABattle", "defend 111", "battle 2 1", "CombatInfoPanel/F_SafariBtn", "守城"},
                    InvitationCase{"ToADuel", "besiege 111 40", R"(push F2C_InformPlayerEnterChallenge {"heroId":1})",
                                   "BeginChallengePanel/F_OkButton", "攻城"}),
    [](const auto& info) { return info.param.name; });

TEST_P(InvitationInSiegeTest, AsksBeforeTheSiegeIsGivenUp)
{
    Play(
        {"enter", "rich 8", GetParam().siege, GetParam().battle, std::string("wait ") + GetParam().button, "step 0.5"});
    // Counts from here, so that the two checks below see only what accepting and then confirming
    // send: nothing at first, one request afterwards.
    driver.TakeRequests();
    Play({std::string("press ") + GetParam().button, "wait SecondTimeConfirmPanel", "step 0.5",
          std::string("expect SecondTimeConfirmPanel/F_DescText ") + GetParam().loss});
    EXPECT_EQ(Sent("C2G_RequestEnterBattleground"), 0);
    Play({"press SecondTimeConfirmPanel/F_ConButton", "step 0.2"});
    EXPECT_EQ(Sent("C2G_RequestEnterBattleground"), 1);
}

TEST_F(BattleFixture, AnAnswerThatComesLateLeavesTheSiegeItself)
{
    // The reply to his entering is held back by 8, and meanwhile he begins a siege. When it comes
    // at last, he must be asked before the screen changes.
    Play({"enter", "rich 8", "battle 2 1", "wait CombatInfoPanel", "step 0.5", "server delay 8",
          "press CombatInfoPanel/F_SafariBtn", "besiege 111 40", "wait SecondTimeConfirmPanel", "step 0.5"});
    EXPECT_EQ(FightScreen::Shown(), Fight::Siege);
    driver.TakeRequests();
    // He declines, so the siege stays. The place in the battle had been granted already, so the
    // server has to be told once that he gives it up.
    Play({"press SecondTimeConfirmPanel/F_CenelButton", "step 1"});
    EXPECT_EQ(FightScreen::Shown(), Fight::Siege);
    EXPECT_EQ(Sent("C2G_RequestQuitBalltefield"), 1);
}

TEST_F(BattleScreenTest, TheAttackButtonStrikesWhileTheJoystickIsHeld)
{
    // Cleared before the fight is opened, so that the hero comes without soldiers.
    driver.Server().realm.Do([&] { driver.Player().Get<Server::Heroes>().heroes[0].soldierList.clear(); });
    Settings::Set("build.android=true");
    Fight("2 30");
    Settings::Set("build.android=false");
    Server::Fighter& hero = OnServer(Hero());
    // Enough to keep him standing through the long waits below.
    hero.hp = hero.maxHp = 1'000'000;
    const auto press = [&] { Play({"press MainCobatPanel/F_SkillButton"}); };
    press();
    EXPECT_EQ(BattleManage::Instance().mUseSkillTime, 0) << "nobody is near";

    ASSERT_TRUE(Until([] { return Hero().GetNearestEnemy(1); }, 20));
    for (const Vector2 cell : MapManage::GetWorldToBorderCellPoints(Hero().Cell(), 1)) // so that he stays
        Pathfinder::Instance().SetGridObj(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y), 1);
    // Acts as a held joystick: the hero strikes no blow of his own for two seconds, so a later one
    // can only come from the button.
    MapManage::SetGlobalIsHand(true);
    driver.Step(1);
    const int64_t before = hero.struckAt;
    driver.Step(2);
    EXPECT_EQ(hero.struckAt, before);
    press();
    EXPECT_TRUE(Until([&] { return hero.struckAt > before; }, 1));
}

TEST_F(BattleScreenTest, TheHeaderNamesTheOpponentOfEachKind)
{
    Fight("2 30");
    for (const WarState type : {WarState::NestBoss, WarState::ApeBoss, WarState::WarBeastChallenge,
                                WarState::GloryDoorWaring, WarState::MiracleTower, WarState::EncircleCity})
    {
        // Pushed into the running fight for one kind after another, so only the header has to
        // change. EncircleCity is the exception: it leaves the name empty and shows F_Right
        // instead.
        driver.Server().Push(
            W2C_StartReadyBattle{.ownNum = 7, .otnNum = 9, .battleType = static_cast<int32_t>(type), .monId = 1});
        driver.Step(0.1f);
        SCOPED_TRACE(static_cast<int32_t>(type));
        EXPECT_EQ(Read("F_OthNameText").empty(), type == WarState::EncircleCity);
        EXPECT_EQ(Shows("F_Right"), type == WarState::EncircleCity);
    }
    EXPECT_THROW(Play({"battle 2 999"}), std::invalid_argument) << "nobody is there to fight";
}
