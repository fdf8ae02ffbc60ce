/*
 * Sends merchants out to trade, mostly by pressing the game's windows, and checks the gold and
 * goods that come of it. Change alters the hired merchant on the server, and Merchant() reads the
 * game's copy, so a check on it sees what has come all the way. A journey needs skipped time
 * before he arrives. The tests on TradeMapTest look at the map alone, and those on TradeRunTest
 * run the server without windows, stopping and starting it to load its records again.
 */
#include "common/Texts.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "framework/window/ZCMainCanvas.h"
#include "net/NetworkComponent.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantLoadMoney.h"
#include "protocol/C2F_SettingAutoTrading.h"
#include "protocol/C2F_TradingMerchantBuyItem.h"
#include "protocol/G2C_SendShowTips.h"
#include "server/rules/trade/Merchants.h"
#include "tests/server/ServerFixture.h"
#include "tests/trade/TradeFixture.h"
#include "trade/TradeRoutes.h"
#include "world/roles/UnitManage.h"
#include "world/WorldManage.h"

#include <regex>

namespace
{
/// The stop nearest to the city is Thebes, which sells ivory; its neighbour Memphis has none.
class MerchantTest : public TradeFixture
{
protected:
    static constexpr int32_t ivory = 10041, memphis = 1031, thebes = 1032;
    // Positions in the map's list of icons, not ids like those of the towns above.
    static constexpr int sinaiIcon = 14, thebesIcon = 13, memphisIcon = 12, babylonIcon = 10; // on the big map

    // The game's copy. The list must not be empty, so after a dismissal ask the list itself.
    ZModel::MerchantData& Merchant() { return *city.mMerchantInfoList[0]; }
    // at(0) throws if nobody is hired. Do takes a short step afterwards, without which Merchant()
    // would still show the old values.
    void Change(const std::function<void(Server::Merchant&)>& change)
    {
        Do([&] { change(driver.Player().Get<Server::Merchants>().hired.at(0)); });
    }
    void TapSite(int icon) { Play({"press WorldMapPanel/F_CityItem[" + std::to_string(icon) + "]/S_Button"}); }
    // Hands him 5000 from the city at the harbour, then opens the map without choosing a stop.
    // F_TradeObj[2] sends him off from there, to Thebes if no icon was tapped.
    void OpenMapAtHome()
    {
        Play({"open TradingPostsPanel 12", "type TradingPostsPanel/F_NumInputField 5000",
              "press TradingPostsPanel/F_ZangQiangButton", "press TradingPostsPanel/F_ChuFaButton"});
    }
    void PlanRun()
    {
        Play({"open MerchantRunSettingsPanel", "type MerchantRunSettingsPanel/F_RoleItem[0]/S_InputField 5000",
              "press MerchantRunSettingsPanel/F_RoleItem[0]/S_Toggle"});
    }
};

TEST_F(MerchantTest, TravelsARouteAndReturnsRicher)
{
    const int32_t gold = Own().gold;
    OpenMapAtHome();
    Play({"press WorldMapPanel/F_TradeObj[2]", "step 1"});
    EXPECT_EQ(city.mUserData.gold, gold - 5000);
    EXPECT_TRUE(UnitManage::Instance().GetRoleEntity(Merchant().id)) << "he walks on the world map";

    Play({"skip 0.5", "press MainUIPanel/F_RoleOpenButton", "press MainUIPanel/F_HeroTypeBtnObj[3]",
          "press MainUIPanel/F_RoleItem[0]/S_Button", "press BtnHintPanel/F_ItemBtnType[1]/S_Button", "step 1"});
    EXPECT_EQ(Camera::Main()->Object().WorldPosition().Flat(), WorldManage::CellToWorld(280, 300)) << "he is found";

    // Ivory costs 450 here. Twelve would cost 5400 of his 5000, while eleven cost 4950 and leave
    // the 50 read below. The count of 1 shows that the town had twelve, so the refusal was about
    // gold, not stock.
    Play({"press MainUIPanel/F_RoleCloseButton", "tapworld 280 300", "press TradingCityPanel/F_BagItemObj[0]",
          "type TradingCityPanel/F_GouMaiNumInputField 12", "press TradingCityPanel/F_GouMaiButton"});
    EXPECT_TRUE(WasTipped("商人携带的金币不足"));
    Play({"type TradingCityPanel/F_GouMaiNumInputField 11", "press TradingCityPanel/F_GouMaiButton"});
    EXPECT_EQ(Read("TradingCityPanel/F_MyGoldText"), "50");
    EXPECT_EQ(Read("TradingCityPanel/F_BagItemObj[0]/Count"), "1");
    Play({"press TradingCityPanel/F_ChuFaButton"});
    TapSite(memphisIcon);
    Play({"press WorldMapPanel/F_TradeObj[2]", "skip 0.5", "tapworld 260 380", "press TradingCityPanel/F_ItemObj[0]",
          "type TradingCityPanel/F_NumInputField 9", "press TradingCityPanel/F_ZangQiangButton",
          "press TradingCityPanel/F_ChuFaButton", "press WorldMapPanel/F_TradeObj[0]", "skip 0.5"});

    // The number is what he shall carry, not what is added, so 0 brings all his gold back to the
    // city. Nine sold at 141% of 450 give 5710, rounded down from 5710.5; with 4950 spent the city
    // gains 760.
    Play({"open TradingPostsPanel 12", "type TradingPostsPanel/F_NumInputField 0",
          "press TradingPostsPanel/F_ZangQiangButton"});
    EXPECT_EQ(city.mUserData.gold, gold - 11 * 450 + 9 * 450 * 141 / 100);
    EXPECT_GT(city.mUserData.gold, gold);

    // The two that are left go into the bag, and one of them back.
    Play({"press TradingPostsPanel/F_ItemObj[0]", "press BtnHintPanel/F_ItemBtnType[0]/S_Button",
          "type UseItemNumblePanel/Input 2", "press UseItemNumblePanel/F_YesBtn",
          "press TradingPostsPanel/F_BagItemObj[0]", "press BtnHintPanel/F_ItemBtnType[0]/S_Button",
          "type UseItemNumblePanel/Input 1", "press UseItemNumblePanel/F_YesBtn"});
    EXPECT_EQ(Read("TradingPostsPanel/F_FuZengText"), "1/2000");
    EXPECT_EQ(city.GetFeifBagItem(ivory)->num, 1);
}

TEST_F(MerchantTest, ARouteGrowsByNeighboursAsFarAsHisLevelAllows)
{
    // Level 10 has room for two stops. The six taps end with Thebes and Memphis, as the targets
    // below show, and only a third stop brings the tip about levels.
    Change([](auto& merchant) { merchant.lv = 10; });
    OpenMapAtHome();
    for (const int icon : {thebesIcon, babylonIcon, memphisIcon, memphisIcon, memphisIcon, thebesIcon}) TapSite(icon);
    EXPECT_FALSE(WasTipped("商人等级"));
    TapSite(sinaiIcon);
    EXPECT_TRUE(WasTipped("商人等级每10级移动可增加一格"));
    // The server's answer takes three seconds, and the map is closed and opened again meanwhile.
    // It shows nobody at first and must fill in by itself when the answer arrives.
    Play({"server delay 3", "press WorldMapPanel/F_TradeObj[2]", "close WorldMapPanel",
          "press TradingPostsPanel/F_ChuFaButton"});
    EXPECT_EQ(Read("WorldMapPanel/F_CityShangRengObj"), "");
    Play({"step 3", "server delay 0"});
    EXPECT_NE(Read("WorldMapPanel/F_CityShangRengObj"), "") << "he is on his way to where these are sold";
    Play({"close WorldMapPanel"});
    EXPECT_EQ(Merchant().targetProId, thebes);
    // Half an hour brings him to Thebes, and he goes on to Memphis without being told.
    Play({"skip 0.5", "step 1"});
    EXPECT_EQ(Merchant().targetProId, memphis);

    Play({"open TradingCityPanel 1031", "press TradingCityPanel/F_ChuFaButton", "press WorldMapPanel/F_TradeObj[1]"});
    PickItem();
    EXPECT_EQ(Merchant().targetProId, 0);
    EXPECT_EQ(Merchant().state, 0);
}

TEST_F(MerchantTest, TheServerRefusesWhatTheWindowsWouldNotAsk)
{
    const int64_t id = rival.Player().Get<Server::Merchants>().hired.at(0).id;
    // Ask goes past the windows and their checks, so the server alone has to refuse these.
    EXPECT_NE(rival.Ask(C2F_MerchantLoadMoney{.gold = -1, .mid = id}).error, 0);
    EXPECT_NE(rival.Ask(C2F_MerchantLoadMoney{.gold = 5001, .mid = id}).error, 0);
    EXPECT_NE(rival.Ask(C2F_MerchantLoadMoney{.gold = 1, .mid = Merchant().id}).error, 0) << "another's merchant";
    EXPECT_EQ(rival.Ask(C2F_MerchantLoadMoney{.gold = 5000, .mid = id}).error, 0);
    EXPECT_NE(rival.Ask(C2F_MerchantDepart{.mid = id, .proIds = {1001}}).error, 0) << "not the nearest";
    EXPECT_EQ(rival.Ask(C2F_MerchantDepart{.mid = id, .proIds = {thebes}}).error, 0);
    const auto buy = [&](int32_t num)
    { return rival.Ask(C2F_TradingMerchantBuyItem{.mid = id, .proId = thebes, .itemId = ivory, .num = num}).error; };
    EXPECT_NE(buy(1), 0) << "he isn't there yet";
    Play({"skip 0.5"});
    EXPECT_NE(buy(-1), 0);
    EXPECT_EQ(buy(1), 0);
    EXPECT_NE(rival.Ask(C2F_MerchantDepart{.mid = id, .proIds = {1001}}).error, 0) << "no neighbour";
}

TEST_F(MerchantTest, BringsHomeWhatHeHasEarnedAlsoWhereHeMayCarryMore)
{
    Change([](auto& merchant) { merchant.lv = 5; });
    const int32_t gold = Own().gold;
    OpenMapAtHome();
    Play({"press WorldMapPanel/F_TradeObj[2]", "skip 0.5"});
    // He now holds 20000. At home he keeps the 5000 he set out with, although level 5 allows more,
    // and 15000 go to the city. It had paid 5000, so it ends 10000 above the start.
    Change([](auto& merchant) { merchant.gold += 15'000; });
    Play({"open TradingCityPanel 1032", "press TradingCityPanel/F_ChuFaButton", "press WorldMapPanel/F_TradeObj[0]",
          "skip 0.5"});
    EXPECT_EQ(Merchant().gold, 5000);
    EXPECT_EQ(Own().gold, gold + 10'000);
}

TEST_F(MerchantTest, GoesOnFromEachStop)
{
    Play({"press MainUIPanel/F_RoleOpenButton", "press MainUIPanel/F_HeroTypeBtnObj[3]"});
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
    {
        if (!TradeRoutes::IsStop(site)) continue;
        Change([&](auto& merchant) { merchant.targetProId = site.ID32(); });
        Play({"press MainUIPanel/F_RoleItem[0]/S_Button", "press BtnHintPanel/F_ItemBtnType[3]/S_Button"});
        EXPECT_TRUE(IsShown("WorldMapPanel/F_TradeObj[2]")) << site.name;
        Play({"close WorldMapPanel"});
    }
    Change([](auto& merchant) { merchant.targetProId = 0; });
    // The round with the harbour comes first, as the level set to 0 is not put back. Its window
    // has to be closed, or the second round would find it still shown.
    for (const bool hasHarbour : {true, false})
    {
        constexpr int32_t harbour = 12;
        if (!hasHarbour) city.GetSceneBuilding(harbour)->level = 0;
        Play({"press MainUIPanel/F_RoleItem[0]/S_Button", "press BtnHintPanel/F_ItemBtnType[3]/S_Button"});
        EXPECT_EQ(IsShown("TradingPostsPanel"), hasHarbour)
            << "from home he leaves by the harbour, where he gets money";
        if (hasHarbour) Play({"close TradingPostsPanel"});
    }
}

TEST_F(MerchantTest, AVillageTakesAFeeFromWhoLeaves)
{
    Change([](auto& merchant) { merchant.targetProId = 1005; });
    // The fee is 500: of 700 he keeps 200.
    Change([](auto& merchant) { merchant.gold = 700; });
    Play({"open TradingCityPanel 1005", "press TradingCityPanel/F_ChuFaButton", "press WorldMapPanel/F_TradeObj[0]"});
    EXPECT_EQ(Merchant().gold, 200);
}

TEST_F(MerchantTest, AnOverloadedOneCanBuyNone)
{
    Change(
        [](auto& merchant)
        {
            merchant.targetProId = thebes;
            // He carries 50 more than he can bear, so the room left is -50. The 7 typed must
            // become 0, not a negative number.
            merchant.itemList = {{.itemId = ivory, .number = merchant.bearLoad + 50}};
        });
    Play({"open TradingCityPanel 1032", "press TradingCityPanel/F_BagItemObj[0]",
          "type TradingCityPanel/F_GouMaiNumInputField 7"});
    EXPECT_EQ(Read("TradingCityPanel/F_GouMaiNumInputField"), "0");
}

TEST_F(MerchantTest, AnAutomaticRunIsConfirmedByTheServerAndPaysUntilItIsCancelled)
{
    PlanRun();
    Play({"press MerchantRunSettingsPanel/F_BackButton"});
    EXPECT_FALSE(WasTipped("设置成功")) << "it has no route";

    // Read before the run takes its 5000, as the profit is measured against it below.
    const int32_t gold = Own().gold;
    Play({"press MerchantRunSettingsPanel/F_RoleItem[0]/S_EndButton"});
    TapSite(sinaiIcon);
    EXPECT_TRUE(WasTipped("请先挑选一个起始城市"));
    TapSite(thebesIcon);
    Play({"press WorldMapPanel/F_AuButton"}); // which takes the first of its goods
    TapSite(memphisIcon);
    Play({"press WorldMapPanel/F_CityGoodsObj[0]", "press WorldMapPanel/F_CloseButton1"});
    TapSite(sinaiIcon); // beyond the end, so it is left out
    Play({"press WorldMapPanel/F_TradeObj[0]"});
    // Memphis as the end proves that the last tap on Sinai added nothing.
    EXPECT_EQ(Read("MerchantRunSettingsPanel/F_RoleItem[0]/S_EndText"), "孟菲斯");
    // Only looked at, the plan stays.
    Play({"press MerchantRunSettingsPanel/F_RoleItem[0]/S_EndButton", "press WorldMapPanel/F_TradeObj[0]"});
    Play({"type MerchantRunSettingsPanel/F_RoleItem[0]/S_InputField 449",
          "press MerchantRunSettingsPanel/F_BackButton"});
    EXPECT_TRUE(WasTipped("商人携带的金币不足")) << "ivory costs 450";
    Play({"type MerchantRunSettingsPanel/F_RoleItem[0]/S_InputField 5000",
          "press MerchantRunSettingsPanel/F_BackButton"});
    EXPECT_TRUE(WasTipped("设置成功"));
    EXPECT_FALSE(IsShown("MerchantRunSettingsPanel"));

    Play({"open MerchantRunSettingsPanel", "press MerchantRunSettingsPanel/F_HaveButton", "skip 24"});
    // The run has gone on for a day with this window open, so its text must follow the merchant's
    // gold as it changes.
    EXPECT_EQ(Read("MerchantRunSettingsPanel/F_HRoleItem[0]/F_GoldText"),
              "携带金币：" + ZCommonFunction::ToCommaNumber(int64_t{Merchant().gold}));
    Play({"press MerchantRunSettingsPanel/F_HRoleItem[0]/S_EndButton", "press SecondTimeConfirmPanel/F_ConButton",
          "skip 0.5"});
    EXPECT_FALSE(IsShown("MerchantRunSettingsPanel/F_HRoleItem[0]"));
    EXPECT_EQ(Merchant().targetProId, 0);
    // Part of the money may still be with him, so both purses are added before comparing.
    EXPECT_GT(Own().gold + Merchant().gold, gold);

    Play({"press MerchantRunSettingsPanel/F_SettingButton"});
    ASSERT_TRUE(IsShown("MerchantRunSettingsPanel/F_RoleItem[0]"));
    // Changed on the server while the window is open: the row must go by itself, without a press.
    Change([](Server::Merchant& merchant) { merchant.endTime = Server::Now() + 3600; });
    Play({"step 0.3"});
    EXPECT_FALSE(IsShown("MerchantRunSettingsPanel/F_RoleItem[0]")) << "an earlier order has sent him away";
}

TEST_F(MerchantTest, IsTrainedRenamedAndDismissed)
{
    const int32_t gold = Own().gold;
    OpenMapAtHome();
    Play({"press WorldMapPanel/F_TradeObj[2]"});
    driver.Open("MerchantInfoPanel", {city.mMerchantInfoList[0]});
    // One point goes to the second entry, and the 9 typed for the first is cut to the seven left.
    // Each of these adds 100 to his load: 2000 + 7 * 100 = 2700. Taking the points back then frees
    // all eight.
    Play({"step 0.5", "press MerchantInfoPanel/F_AddPointNumber[1]/S_Button",
          "type MerchantInfoPanel/F_AddPointNumber[0]/S_InputField 9", "press MerchantInfoPanel/F_AddButton"});
    EXPECT_EQ(Read("MerchantInfoPanel/F_FuZengText"), "0/2700") << "seven of his eight points";
    EXPECT_FALSE(IsShown("MerchantInfoPanel/F_AddButton"));
    Play({"press MerchantInfoPanel/F_XiDianButton"});
    PickItem();
    EXPECT_EQ(Read("MerchantInfoPanel/F_AttText6"), "8");

    Play({"press MerchantInfoPanel/F_GaiMingButton"});
    PickItem();
    Play({"type HeroRenamePanel/F_BenameInputField 陶朱", "press HeroRenamePanel/F_BenameYesButton"});
    EXPECT_THAT(Read("MerchantInfoPanel/F_NameText"), testing::HasSubstr("陶朱"));

    // He must be on his way first, or the check after calling him back would prove nothing.
    ASSERT_NE(Read("MerchantInfoPanel/F_TargetNameText"), city.mUserData.cityName);
    Play({"press MerchantInfoPanel/F_MainTypeBtn[0]"}); // comes back
    EXPECT_EQ(Read("MerchantInfoPanel/F_TargetNameText"), city.mUserData.cityName);

    // He has bought nothing, so the 5000 he was given come back in full with his dismissal.
    Play({"press MerchantInfoPanel/F_JeiGuButton", "press SecondTimeConfirmPanel/F_ConButton", "skip 1"});
    EXPECT_TRUE(city.mMerchantInfoList.empty());
    EXPECT_EQ(city.mUserData.gold, gold);
}

using TradeMapTest = TradeFixture;

TEST_F(TradeMapTest, AsksForTheHoldersOnceAnHourAndAfterEachLogin)
{
    // Sent counts what went out since it was last asked, so each call tells only of the latest
    // visits to the map.
    const auto asks = [&]
    {
        Play({"open WorldMapPanel", "close WorldMapPanel"});
        return Sent("C2F_MiracleStates");
    };
    // Without a session the map can't ask. That visit must not start the hour, or the next one
    // would send nothing, so the session is put back before the count.
    auto session = std::exchange(NetworkComponent::Instance().mFirstSession, nullptr);
    driver.Open("WorldMapPanel");
    NetworkComponent::Instance().mFirstSession = std::move(session);
    Play({"close WorldMapPanel"});
    EXPECT_EQ(asks(), 1) << "the one without a session doesn't count";
    EXPECT_EQ(asks(), 0);
    Play({"skip 1.01"});
    EXPECT_EQ(asks(), 1);

    // The restart drops both the states held and the memory of having asked, though the hour isn't
    // over.
    Play({R"(push F2C_MiracleStates {"datas": [{"proId": 1051, "nation": 2}]})", "restart", "enter"});
    EXPECT_TRUE(city.miracleStates.empty());
    EXPECT_EQ(asks(), 1);
}

TEST_F(TradeMapTest, AnUnknownNationsLandLooksLikeNobodys)
{
    Play({"open WorldMapPanel"});
    // The window stays open, so each push must repaint the area. Nation 4 has a colour of its own;
    // 5 has none and falls back to that of 0.
    const auto colourWhenHeldBy = [&](int nation)
    {
        Play({R"(push F2C_MiracleStates {"datas": [{"proId": 0, "nation": )" + std::to_string(nation) + "}]}"});
        return WindowControls::Find("WorldMapPanel/F_AreaObj[11]/S_Image").Get<ZCImage>()->GetColour();
    };
    const Colour nobodys = colourWhenHeldBy(0);
    EXPECT_NE(colourWhenHeldBy(4), nobodys);
    EXPECT_EQ(colourWhenHeldBy(5), nobodys);
}

TEST_F(TradeMapTest, ATapLeadsThereAndADragDoesNot)
{
    Play({"open WorldMapPanel"});
    // The drag begins on the point that is tapped next, so the 60 pixels moved are what tells the
    // two apart.
    driver.Move({640, 360}, {700, 360});
    ASSERT_TRUE(IsShown("WorldMapPanel"));
    driver.Tap({640, 360});
    driver.Step(1);
    EXPECT_FALSE(IsShown("WorldMapPanel"));
    // looksAt belongs to the server's player, so the tap has reached the server too. It may be
    // empty, and the ASSERT stops the test before it is read.
    ASSERT_TRUE(driver.Player().looksAt);
    EXPECT_NEAR(driver.Player().looksAt->x, 2000, 5);
    EXPECT_NEAR(driver.Player().looksAt->y, 1000, 5);
}
} // namespace

TEST_F(MerchantTest, TheMapNamesTheLandUnderThePointer)
{
    Play({"open WorldMapPanel", "step 0.5"});
    const Rectangle map = Canvas::AreaOnScreen(WindowControls::Find("WorldMapPanel/F_ScaleObjs"));
    Input::Move(0, map.Centre());
    driver.Step(0.3f);
    const SceneObject* tooltip = ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Find("UIMapAraeHintInfo");
    ASSERT_TRUE(tooltip);
    EXPECT_TRUE(tooltip->IsActive());
}

namespace Server
{
struct TradeRunTest : ServerFixture
{
    static constexpr int32_t memphis = 1031, thebes = 1032;

    // The plan holds only ids and amounts, so it can be asked for again after the server has been
    // stopped and started.
    ZModel::AutoTradingData RunOfRichLord()
    {
        Player& lord = Join().Player();
        Do([&] { Enrich(lord, 45); });
        const int64_t merchant = std::as_const(lord).Get<Merchants>().hired.at(0).id;
        return {
            .startProId = memphis, .endProId = thebes, .wayPaths = {memphis, thebes}, .mid = merchant, .gold = 5000};
    }
};

TEST_F(TradeRunTest, AMerchantWithEmptyHandsSaysSoAndGoesOnAsTheTownsHaveGoodsAgain)
{
    const ZModel::AutoTradingData run = RunOfRichLord();
    ASSERT_EQ(Join().Ask(C2F_SettingAutoTrading{.datas = {run}}).message, "");
    for (const int32_t day : {1, 2, 3})
    {
        Skip(24 * 3600);
        const auto told = Join().Take<G2C_SendShowTips>().size();
        // At least one message each day shows that he keeps going after he ran empty; more than
        // two would mean that he repeats himself.
        EXPECT_TRUE(told >= 1 && told <= 2) << told << " times on day " << day;
    }
}

TEST_F(TradeRunTest, AMerchantComesHomeWhoseTownAnUpdateHasTakenOffTheMap)
{
    const ZModel::AutoTradingData run = RunOfRichLord();
    for (const int32_t lost : {memphis, thebes})
    {
        ASSERT_EQ(Join().Ask(C2F_SettingAutoTrading{.datas = {run}}).message, "");
        const auto records = folder / fmt::format("players/{}", Join().Player().id);
        // The records are rewritten between Stop and Start, so that the next start reads an id
        // which the map doesn't have. The \b on both sides leaves longer numbers that contain 1031
        // or 1032 as they are.
        Stop();
        for (const auto& file : std::filesystem::directory_iterator(records))
            Files::Write(file.path(), std::regex_replace(Files::Read(file.path()).value(),
                                                         std::regex(fmt::format(R"(\b{}\b)", lost)), "999999"));
        Start();
        Skip(24 * 3600);
        const Merchant& merchant = std::as_const(Join().Player()).Get<Merchants>().hired.at(0);
        EXPECT_EQ(merchant.targetProId, 0) << lost;
        EXPECT_EQ(merchant.gold, 5000) << lost;
    }
    ASSERT_EQ(Join().Ask(C2F_SettingAutoTrading{.datas = {run}}).message, "");
    const auto trips = folder / fmt::format("players/{}/Trips.json", Join().Player().id);
    Stop();
    // If there were no such file to remove, the check below would prove nothing.
    EXPECT_TRUE(std::filesystem::remove(trips));
    Start();
    Skip(24 * 3600);
    EXPECT_EQ(std::as_const(Join().Player()).Get<Merchants>().hired.at(0).targetProId, 0) << "a file was lost";
}
} // namespace Server
