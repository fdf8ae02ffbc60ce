/*
 * Plays the shops, tokens, rankings and nest windows that surround the contests, with the real
 * server behind them. Most tests open a window, press their way through it and compare its texts
 * with the lord's data on the server. Some put small tables in place of the configured ones to get
 * a known prize or a missing row. Agree and UseToken answer windows that another press has opened,
 * so they follow that press directly.
 */
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/UnitTables.h"
#include "engine/files/Settings.h"
#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Videos.h"
#include "tests/contests/ContestFixture.h"

namespace
{
/// What the contests' points buy, and what their tokens are used for.
class PrizesAndTokensTest : public ContestFixture
{
protected:
    // The tables are shared by the whole program, so the usual rows are brought back here, even
    // after a test that has failed halfway.
    ~PrizesAndTokensTest() override
    {
        arenaawardAsset::ResetTable();
        extremitychallengeawardAsset::ResetTable();
        warbeastawardAsset::ResetTable();
        WarBeastBossAsset::ResetTable();
    }

    const auto& Items() { return driver.Player().Get<Server::Inventory>().items; }

    // Adds up pieces instead of entries, because a thing that is bought may join a pile he already
    // has.
    int64_t ThingsInBag()
    {
        int64_t count = 0;
        for (const auto& item : Items()) count += item.num;
        return count;
    }

    void SetRoom(int32_t places)
    {
        Realm().Do([&] { driver.Player().profile->bagNum = places; });
    }

    // The question comes with one of two buttons. The wait has to come first, since which of them
    // is shown is looked up at once.
    void Agree()
    {
        Play({"wait SecondTimeConfirmPanel"});
        Press(WindowControls::IsShown("SecondTimeConfirmPanel/F_ConButton") ? "SecondTimeConfirmPanel/F_ConButton"
                                                                            : "SecondTimeConfirmPanel/F_ConCrButton");
    }

    // Takes the first thing offered, so the window must have been opened for the token that is
    // meant.
    void UseToken()
    {
        Press("TempBagShopPanel/F_ItemObj[0]");
        Press("TempBagShopPanel/F_YesButton");
    }
};

TEST_F(PrizesAndTokensTest, EachShopSellsItsPrizeUnlessTheBagIsFull)
{
    // A title, the names of the columns and one row. No column gives a price, so only the room in
    // the bag decides whether the purchase succeeds.
    const std::string freeHelmet = "\nid,itemid,name,type\n1,16250,龙纹盔,1";
    arenaawardAsset::ResetTables("prizes\nid,itemid,name\n1,16250,龙纹盔");
    extremitychallengeawardAsset::ResetTables("prizes" + freeHelmet);
    warbeastawardAsset::ResetTables("prizes" + freeHelmet);
    Realm().Do([&] { driver.Player().Get<Server::Videos>().points = 1'000'000; });

    // What follows a window's name is what it is opened with: a message, a number or nothing.
    const std::pair<std::string, std::string> shops[] = {{"ArenaAwardPanel", " F2C_UsserArenaInfo {}"},
                                                         {"ExtremityAwardPanel", " F2C_ExtremityInfo {}"},
                                                         {"WarBeastAwardPanel", ""},
                                                         {"BattlegroundAwardPanel", " 1"}};
    for (const auto& [shop, arguments] : shops)
    {
        Play({"open " + shop + arguments});
        if (shop == "BattlegroundAwardPanel") Press(shop + "/F_MainBtnType[2]");
        // Counts entries, not pieces, because a pile takes one place however large it is.
        const auto filled =
            static_cast<int32_t>(std::ranges::count(Items(), Server::kInBag, &ZModel::BagItem::bagType));
        const int64_t before = ThingsInBag();
        // With 30 places filled the bag first has 30 and then 31. The first purchase is confirmed
        // and still brings nothing, so the count from before holds for both rounds: plus 0, then
        // plus 1.
        for (const int32_t free : {0, 1})
        {
            SetRoom(filled + free);
            Press(shop + "/F_ShopItem[0]/S_BuyButton");
            Agree();
            EXPECT_EQ(ThingsInBag(), before + free) << shop;
        }
        if (shop == "BattlegroundAwardPanel")
        {
            EXPECT_EQ(Text(shop + "/F_Text1"),
                      fmt::format("拥有视频积分:{}", driver.Player().Get<Server::Videos>().points));
        }
        Play({"close " + shop});
    }
}

TEST_F(PrizesAndTokensTest, HonourFromBattlegroundsBuysEquipment)
{
    for (int battle = 0; battle < 5; ++battle)
    {
        ZCommonFunction::Send(C2F_AddBattleground{.heroId = city.mHeroInfoList[0]->id});
        // The 6 minutes skipped end the battle, and its ranking must be closed before the next one
        // is entered.
        Play({"step 0.3", "skip 0.1", "wait BattlegroundRankingPanel", "close BattlegroundRankingPanel"});
    }
    EXPECT_FALSE(WindowControls::IsShown("CombatInfoPanel")) << "an invitation ends with its battle";
    Play({"open BattlegroundPanel"});
    Press("BattlegroundPanel/F_DeiExtremityBtn1");
    // strlen and substr both count bytes, so the label is cut off whole although its characters
    // take several bytes each.
    const auto honour = [] { return std::stoi(Text("BattlegroundAwardPanel/F_Text1").substr(std::strlen("荣誉点:"))); };
    const int before = honour();
    Press("BattlegroundAwardPanel/F_ShopItem[0]/S_BuyButton");
    Agree();
    EXPECT_EQ(honour(), before - 200);
    // The newest thing stands at the end of the list.
    EXPECT_EQ(Items().back().itemId, 15602);
}

TEST_F(PrizesAndTokensTest, ASkippedVideoEarnsAttempts)
{
    Settings::Set("platform.offers=true");
    Realm().Do([&] { driver.Player().profile->maxnoadcount = 5; });
    // The attempts gained are added to what is left and may exceed the daily number: 20 + 10 gives
    // 30/20, and 10 + 1 gives 11/10.
    for (const auto& [window, count] :
         {std::pair<std::string, std::string>{"ArenaPanel", "30/20"}, {"ChallengeMatchingPanel", "11/10"}})
    {
        Play({"step 2", "open " + window});
        Press(window + "/F_MoreButton");
        Press("SeeOrNoAdPanel/F_CountBtn");
        Play({"step 0.5"});
        EXPECT_EQ(Text(window + "/F_CountText"), count);
    }
}

TEST_F(PrizesAndTokensTest, ARunOfTheDoorBeginsAtItsTierAndATokenAllowsAnother)
{
    ZCommonFunction::Send(C2F_GloryDoorInfo{});
    Press("GloryDoorPanel/F_BtnGameObject[4]");
    // This tier has to be opened with a token before the run can begin.
    UseToken();
    Press("GloryDoorPanel/F_CuiHoButton");
    Press("DoorAwardDoublePanel/F_OpenBtn");
    Press("SelectHeroPanel/F_AttackBtn");
    Press("HeroGloryDoorPanel/F_BackButton");
    EXPECT_EQ(Text("HeroGloryDoorPanel/F_MNamesText"), "第25关怪物");
    // Confirms that he gives the run up. The heroes who went in must be idle in the city again.
    Agree();
    for (const auto& hero : city.mHeroInfoList) EXPECT_EQ(HeroState{hero->state}, HeroState::InCityIdle);

    ZCommonFunction::Send(C2F_GloryDoorInfo{});
    Press("GloryDoorPanel/F_CuiHoButton");
    // The one attempt of the day is spent, so the press may not lead into another run.
    EXPECT_FALSE(WindowControls::IsShown("DoorAwardDoublePanel"));
    // The count is 0 today and 1 a day later. The loop skips one more day at its end, and the
    // unused attempt doesn't pile up: with the token it makes 2 below, not 3.
    for (const char* count : {"可挑战次数：0", "可挑战次数：1"}) // until midnight
    {
        Play({"wait GloryDoorPanel", "step 0.5"});
        EXPECT_EQ(Text("GloryDoorPanel/F_CountText"), count);
        Play({"skip 24"});
    }
    Press("GloryDoorPanel/F_CuiHoButton2");
    // UseToken doesn't fit here, because choosing this token opens a window for the amount, which
    // has to be closed before confirming.
    Press("TempBagShopPanel/F_ItemObj[0]");
    Play({"close UseItemNumblePanel"});
    Press("TempBagShopPanel/F_YesButton");
    Play({"step 0.5"});
    EXPECT_EQ(Text("GloryDoorPanel/F_CountText"), "可挑战次数：2");
}

TEST_F(PrizesAndTokensTest, ABeastIsFoughtOnlyWhereItHasARowAndAgainAfterAReset)
{
    const auto attack = [this]
    {
        Press("WarBeastChallengePanel/F_ExtImageMon[0]/S_Image");
        Press("WarBeastChallengePanel/F_AttackBtn");
    };
    // The only row has 2 as its lv, so the beast as it stands at first has none, and the press may
    // not send a request.
    WarBeastBossAsset::ResetTables("bosses\nid,name,type,stype,lv,typelv,icon\n1,貔貅,1,1,2,1,beast_6");
    Play({"open WarBeastChallengePanel"});
    attack();
    EXPECT_EQ(Sent("C2F_BeginWarBeastChallenge"), 0);

    WarBeastBossAsset::ResetTable();
    Reinforce(driver.Player());
    // Opened anew, so that the window is built from the usual rows.
    Play({"close WarBeastChallengePanel", "open WarBeastChallengePanel"});
    attack();
    // Once the fight is over the same beast can't be attacked again, until the reset that is paid
    // for with a token.
    Play({"wait CombatInfoPanel", "close CombatInfoPanel", "skip 0.1", "step 1", "open WarBeastChallengePanel"});
    attack();
    EXPECT_FALSE(WindowControls::IsShown("CombatInfoPanel"));
    Press("WarBeastChallengePanel/F_ResetButton");
    UseToken();
    attack();
    Play({"wait CombatInfoPanel"});
}

TEST_F(PrizesAndTokensTest, ABeastsHardestFormCostsTwentyPasses)
{
    Reinforce(driver.Player());
    // Each victory opens the next form. A day is skipped after each fight, since a beast can be
    // fought only once before a reset.
    for (int32_t difficulty = 1; difficulty <= 4; ++difficulty)
    {
        Play({"open WarBeastChallengePanel"});
        Press("WarBeastChallengePanel/F_ExtImageMon[0]/S_Image");
        // Counted just before the attack and again while the fight has barely begun, so that
        // spoils don't mix with the passes paid.
        const int64_t things = ThingsInBag();
        Press("WarBeastChallengePanel/F_AttackBtn");
        if (difficulty == 4) UseToken();
        Play({"wait CombatInfoPanel"});
        EXPECT_EQ(things - ThingsInBag(), difficulty == 4 ? 20 : 0);
        Play({"close CombatInfoPanel", "skip 24", "step 1", "close WarBeastChallengePanel"});
    }
    Play({"open WarBeastAwardPanel", "step 0.5"});
    EXPECT_EQ(Text("WarBeastAwardPanel/F_ResItem[3]/S_Text"), "5");
}

TEST_F(PrizesAndTokensTest, AtANestHeEndsARestLeavesHisRoomAndGoesHome)
{
    Reinforce(driver.Player());
    OpenNestRoom();
    Play({"open SettingAutoNestBossPanel"});
    Press("SettingAutoNestBossPanel/F_RoomListObj[0]/S_AutoToggle");
    // The room begins its fight by itself within 72 seconds. Another 216 see it end and leave the
    // hero in his rest, which the first token cuts short.
    Play(
        {"skip 0.02", "wait CombatInfoPanel", "close CombatInfoPanel", "skip 0.06", "step 1", "open NestBossPanel 51"});

    const std::string member = "LookNestBossRoomPanel/F_RoomListObj[0]/";
    Press("NestBossPanel/F_RoomListObj[0]/S_Button1");
    EXPECT_NE(Text(member + "S_Text5"), "00:00:00");
    Press(member + "S_Button3");
    UseToken();
    EXPECT_EQ(Text(member + "S_Text5"), "00:00:00");
    Press(member + "S_Button2");
    // He was alone in it, so the room disappears when he leaves.
    EXPECT_FALSE(WindowControls::IsShown("NestBossPanel/F_RoomListObj[0]"));

    // Leaving the room doesn't take the hero home: he still stands at the nest, and the second
    // token spares him the way back.
    Press("NestBossPanel/F_RecallButton");
    Press("NestBossHeroBackPanel/F_RoomListObj[0]/S_Button2");
    UseToken();
    Play({"step 1"});
    for (const auto& hero : city.mHeroInfoList) EXPECT_EQ(HeroState{hero->state}, HeroState::InCityIdle);
}

TEST_F(PrizesAndTokensTest, RankingsTurnTheirPagesAndLeadToOtherLordsAndHeroes)
{
    Rival("白景行");
    Play({"open RankingListPanel"});
    Press("RankingListPanel/F_XiaButton");
    // The two lords fit on the first page, so the second is empty.
    EXPECT_FALSE(WindowControls::IsShown("RankingListPanel/F_ScrollView[0]"));
    EXPECT_EQ(Text("RankingListPanel/F_RText"), "第2页");
    Press("RankingListPanel/F_Tabs[2]");
    Press("RankingListPanel/F_Tabs[0]");
    EXPECT_EQ(Text("RankingListPanel/F_RText"), "第1页") << "a kept page isn't taken for another";
    // A comparison used as an index: if the first row is the player himself it gives 1, otherwise
    // 0, so the row pressed is the other lord's.
    const int other = Text("RankingListPanel/F_ScrollView[0]/S_NameText") == city.mUserData.userName;
    Press(fmt::format("RankingListPanel/F_ScrollView[{}]/S_HeadBtn", other));
    Play({"wait PlayerBtnPanel", "close PlayerBtnPanel"});

    Press("RankingListPanel/F_Tabs[1]");
    EXPECT_TRUE(WindowControls::IsShown("RankingListPanel/F_UScrollView[0]"));
    Press("RankingListPanel/F_XiaButton");
    EXPECT_FALSE(WindowControls::IsShown("RankingListPanel/F_UScrollView[0]"));
    // Each Press takes at least 0.8 seconds, so the third comes about 0.8 after the second, well
    // before the second's answer at 2. That answer then finds another tab open and must be
    // dropped.
    Play({"server delay 2"});
    Press("RankingListPanel/F_Tabs[0]");
    Press("RankingListPanel/F_XiaButton");
    Press("RankingListPanel/F_Tabs[2]");
    Play({"step 3", "server delay 0"});
    EXPECT_EQ(Text("RankingListPanel/F_RText"), "第1页") << "the lords' second page came too late";
    Press("RankingListPanel/F_HScrollView[0]/S_HeadBtn");
    // Who leads the heroes isn't fixed: another lord's hero has to be asked for, while one of his
    // own is shown directly.
    EXPECT_TRUE(Sent("C2F_RecruitPlayerHero") == 1 || WindowControls::IsShown("HeroAttInfoPanel"));
}

TEST_F(PrizesAndTokensTest, ARankingThatHeTurnsToWhileTheLineIsCutComesOnceItIsBack)
{
    Play({"open RankingListPanel", "server down", "step 1"});
    // Pressed without a line and not repeated, so the client has to ask by itself once the server
    // is back.
    Press("RankingListPanel/F_Tabs[2]");
    Play({"server up", "wait RankingListPanel/F_HScrollView[0]"});
}

TEST_F(PrizesAndTokensTest, ARoomThatIsGoneDoesntSeemToFightByItself)
{
    const std::string toggle = "SettingAutoNestBossPanel/F_RoomListObj[0]/S_AutoToggle";
    // No room was opened here, so the server knows nothing of the one in this pushed list. It
    // refuses the setting, and the switch must go back.
    Play({"open SettingAutoNestBossPanel", "step 0.5", R"(push F2C_AutoSettingMestBoss {"items":[{"roodId":5}]})"});
    Press(toggle);
    EXPECT_EQ(Text(toggle), "off");
}

TEST_F(PrizesAndTokensTest, AWinnersListThatComesLateFillsItsOpenTab)
{
    Play({"server delay 2", "open RankingAwardPanel"});
    Press("RankingAwardPanel/F_InfoBtn[1]");
    // Makes sure that the list really is late, or the wait below would prove nothing.
    ASSERT_FALSE(WindowControls::IsShown("RankingAwardPanel/F_item[0]"));
    Play({"wait RankingAwardPanel/F_item[0]"});
    // 168 hours are seven days, so a new week has begun on whatever day the test runs.
    Play({"skip 168", "step 5"});
    EXPECT_NE(Text("RankingAwardPanel/F_DestText").find("上周第一名"), std::string::npos) << "Monday has come";
}
} // namespace
