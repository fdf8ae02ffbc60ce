/*
 * Plays the shop, sign-in, card, advert and recharge windows of the client against a local server,
 * pressing controls by their path as a player would. A test reads the client's copy of the profile
 * through Lord(), the texts on the windows, and where it matters the server's own records or the
 * requests that were sent. Answers arrive only as the driver steps, so a test decides with
 * SetDelay, Step and Cut what happens between a press and its answer. Windows stay open between
 * calls of Play unless something closes them, and several tests rely on that to see an open window
 * refresh itself.
 */
#include "activities/Adverts.h"
#include "activities/shops/Store.h"
#include "activities/shops/WeeklySignIn.h"
#include "activities/shops/Welfare.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "common/device/PathHelper.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngine.h"
#include "items/Bag.h"
#include "protocol/C2F_BeginExploreNaiLi.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2M_ActivationCode.h"
#include "protocol/F2C_LimitActivityAward.h"
#include "records/online/CityManage.h"
#include "records/saves/Markers.h"
#include "records/saves/Settings.h"
#include "save/Holdings.h"
#include "save/RoleManager.h"
#include "server/frame/Player.h"
#include "server/frame/Purse.h"
#include "server/LocalServer.h"
#include "trade/ShopCommodities.h"
#include "ui/feedback/FlyObject.h"
#include "ui/lists/ZCScrollRect.h"

#include <gmock/gmock.h>

using WindowControls::Read;

namespace
{
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not;

// Starts each test with a rich player in the city, with offers switched on. Googletest builds a
// new fixture for every test, so each one has its own driver.
class ShopsTest : public testing::Test
{
protected:
    ShopsTest()
    {
        driver.Begin();
        driver.EnterCity();
        driver.MakeRich(12);
        driver.Step(1);
        Settings::Set("platform.offers=true");
    }

    /// Opens the window, and presses one control after the other, each time waiting for the server. "yes" agrees.
    void Play(const std::string& window, const std::vector<std::string>& controls = {})
    {
        // A window that is already open is kept with its chosen tab and typed numbers. A test that
        // needs it fresh calls Close first.
        if (!WindowControls::IsShown(window)) driver.Open(window);
        driver.Step(0.5f);
        for (const std::string& control : controls)
        {
            // The confirmation window has two buttons that can mean yes, and which one is up
            // depends on the question. It is looked up before each press, because the press before
            // may have opened another question.
            const char* yes =
                WindowControls::IsShown("SecondTimeConfirmPanel/F_ConButton") ? "F_ConButton" : "F_ConCrButton";
            driver.Press(control == "yes" ? std::string("SecondTimeConfirmPanel/") + yes : window + "/" + control);
            // A press can end the game, as starting anew does, and then there is nothing left to
            // step.
            if (!driver.HasEnded()) driver.Step(0.5f);
        }
    }
    void Close(const std::string& window) { WindowControls::FindWindow(window).CloseMySelf(true); }
    // The client's copy of the profile. The server's own is driver.Player().profile, and the two
    // agree only after the answer has arrived.
    static UserData& Lord() { return CityManage::Instance().mUserData; }
    /// The good of that row, in the shop's list.
    static std::string Goods(int32_t id)
    {
        // Only rows with is_show take up a place. If the first row is shown, the second hidden and
        // the third wanted, the place is 1. An id that is not in the table gives the place after
        // the last good.
        int32_t place = 0;
        for (const ShopDataProperty& row : ShopDataAsset::Instance().ProList)
            if (row.ID32() == id)
                break;
            else
                place += row.is_show;
        return fmt::format("F_ScrollView[{}]/S_Button", place);
    }

    void SkipDays(int32_t days)
    {
        driver.SkipHours(24 * days);
        // Gives the client time to hear of the new day before the test goes on.
        driver.Step(1);
    }
    void SkipToDayOfMonth(int32_t day)
    {
        // Skips at least one day, so a call on the first of a month leads to the first of the next
        // one.
        do SkipDays(1);
        while (ZCommonFunction::GetServerTime().tm_mday != day);
    }

    Driver driver;
};
} // namespace

TEST_F(ShopsTest, SigningInPaysEachDayOnceAndBeginsAnewWithTheMonth)
{
    SkipToDayOfMonth(1);
    const int32_t gold = Lord().gold, crystals = Lord().crystal, points = Lord().remainingSum;
    Play("SignEveryDayPanel", {"F_GetButton"});
    EXPECT_ANY_THROW(driver.Press("SignEveryDayPanel/F_GetButton")) << "it says that today's is claimed";
    // Sends the request past the button, which refuses it already, to see that the server does not
    // pay twice either.
    ZCommonFunction::Send(C2F_GetSignEveryDay{});
    Play("SignEveryDayPanel", {"F_BuQianButton"});
    EXPECT_EQ(Lord().gold, gold + 1500 + 5000) << "the day's, and the newcomer's pack";
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "nothing is missed on the first";

    // From the 1st to the 8th, so the 2nd to the 7th are missed. Making up for these six brings
    // the count to seven, with the 8th itself still open.
    SkipDays(7);
    Close("SignEveryDayPanel");
    Play("SignEveryDayPanel", {"F_BuQianButton", "yes", "F_GetAwardButton"});
    EXPECT_EQ(Lord().remainingSum, points - 2) << "six days";
    EXPECT_EQ(Read("SignEveryDayCountPanel/F_ZiJiaoListObj[1]/S_UserMainNameText"), "本月累积签到（7/7）次");
    Play("SignEveryDayCountPanel", {"F_ZiJiaoListObj[1]/S_GetButton"});
    for (const char* total : {"F_ZiJiaoListObj[1]", "F_ZiJiaoListObj[2]"}) // claimed, not earned
        EXPECT_ANY_THROW(driver.Press(std::string("SignEveryDayCountPanel/") + total + "/S_GetButton"));
    Play("SignEveryDayCountPanel", {"F_CloseButton"});
    EXPECT_EQ(Lord().crystal, crystals + 50 + 40) << "the third day's, and that for seven days";

    SkipToDayOfMonth(1);
    // The client's list has to be empty before anything is pressed; a list left over from last
    // month would show the 1st as claimed.
    EXPECT_THAT(CityManage::Instance().mSignEveryDayData.items, testing::IsEmpty()) << "he is told at midnight";
    Play("SignEveryDayPanel", {"F_GetButton"});
    EXPECT_THAT(CityManage::Instance().mSignEveryDayData.items, testing::ElementsAre(1));
}

TEST_F(ShopsTest, TheWeeksGiftsGoByTheServersDays)
{
    constexpr int32_t cabbage = 10002;
    // Runs at least once and stops on a Monday, where the week of gifts begins with item 0.
    do SkipDays(1);
    while (ZCommonFunction::GetServerTime().tm_wday != 1);
    const int32_t before = Holdings::Of(cabbage);
    // Tomorrow's gift is pressed before and after today's, and today's twice. Only one portion of
    // 50 may arrive, and the loop below can claim the second gift only if nothing was taken here.
    Play("SignInPanel", {"F_Item[1]/S_Button", "F_Item[0]/S_Button", "F_Item[0]/S_Button", "F_Item[1]/S_Button"});
    EXPECT_EQ(Holdings::Of(cabbage), before + 50);
    // The window stays open through the whole week, and the gifts are claimed without it, so the
    // image checked here can change only by the window's own refresh.
    for (int32_t day = 1; day < 7; ++day)
    {
        SkipDays(1);
        EXPECT_FALSE(WindowControls::IsShown(fmt::format("SignInPanel/F_Item[{}]/S_BlackImage", day)))
            << "an open window shows the new day";
        EXPECT_TRUE(WeeklySignIn::Claim(day)) << day;
    }
    SkipDays(1);
    EXPECT_EQ(WeeklySignIn::Current().day, 0);

    PlayerManager::SetNetTime(PlayerManager::NetworkMilliseconds() +
                              9LL * 24 * 3600 * 1000); // the device is nine days behind
    EXPECT_TRUE(WeeklySignIn::Claim(0));
    // After one claim neither the same gift nor the next one may be had, although the clock was
    // moved by more than a week.
    EXPECT_FALSE(WeeklySignIn::Claim(0) || WeeklySignIn::Claim(1));
}

TEST_F(ShopsTest, IdleTimePaysForSoMuchADayWhichCanBeRaised)
{
    // The gold of one hour at 3 a second, which makes 10800.
    constexpr int32_t hour = 3 * 3600; // gold
    SkipDays(1);
    const int32_t gold = Lord().gold;
    Play("GuaJiAwardPanel", {"F_AdBtn"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "it is full";
    Play("GuaJiAwardPanel", {"F_OkBtn"});
    EXPECT_EQ(Lord().gold, gold + hour);
    // Idle time after the day's hour is used up earns nothing. Six minutes would be 1080 gold and
    // would spoil the sums below.
    driver.SkipHours(0.1);
    Play("GuaJiAwardPanel", {"F_OkBtn", "F_AdBtn"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "nothing is left today";

    // Raises the day's allowance by an hour but does not fill it; that takes waiting or the button
    // F_AdBtn.
    const auto buyHour = [this]
    {
        Play("GuaJiAwardPanel", {"F_AddButton"});
        Play("AddGuaJiAwardTimePanel", {"F_AdBtn", "yes", "F_CloseButton"});
    };
    buyHour();
    Play("GuaJiAwardPanel", {"F_AdBtn", "yes", "F_OkBtn"});
    EXPECT_EQ(Lord().gold, gold + 2 * hour);
    buyHour();
    // The third hour is earned in two halves. The second wait is slightly longer than half an
    // hour, so that the rest of the allowance is surely reached and there is nothing left to fill
    // up.
    driver.SkipHours(0.5);
    Play("GuaJiAwardPanel", {"F_OkBtn"});
    driver.SkipHours(0.51);
    Play("GuaJiAwardPanel", {"F_AdBtn"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "all that is left today is there";
    Play("GuaJiAwardPanel", {"F_OkBtn"});
    EXPECT_EQ(Lord().gold, gold + 3 * hour);
    SkipDays(1);
    Play("GuaJiAwardPanel", {"F_OkBtn"});
    // The next day pays three hours at once, so the two hours that were bought raise the later
    // days too.
    EXPECT_EQ(Lord().gold, gold + 6 * hour);
}

TEST_F(ShopsTest, TheShopSellsGoodsToUseAndFeaturesOnce)
{
    constexpr int32_t wheat = 10001, wheatInShop = 1, buildsAlone = 155, packOfGrain = 162;
    const int32_t crystals = Lord().crystal, stock = Holdings::Of(wheat);
    // Two presses on the plus button make three portions of 50 wheat.
    Play("ShopPanel", {Goods(wheatInShop), "F_AddButton", "F_AddButton", "F_ConfirmButton", Goods(wheatInShop)});
    driver.Type("ShopPanel/F_SoldierInputField", "5");
    // Five portions would read x250, so the typed number is not accepted as it stands.
    EXPECT_EQ(Read("ShopPanel/F_CNumText"), "x150") << "he has three";
    Play("ShopPanel", {"F_ConfirmButton", Goods(buildsAlone)});
    // Wheat and crystals together show that the second confirmation bought nothing: 150 wheat for
    // 15 crystals is a single purchase of three portions.
    EXPECT_EQ(Holdings::Of(wheat), stock + 150);

    Play("UnlockPanel", {"F_ConButton"});
    // Choosing a feature that is already owned must not open the purchase window again, nor cost
    // another 1200.
    Play("ShopPanel", {Goods(buildsAlone)});
    EXPECT_TRUE(ShopCommodities::IsUnlock(buildsAlone));
    EXPECT_FALSE(WindowControls::IsShown("UnlockPanel"));
    EXPECT_EQ(Lord().crystal, crystals - 15 - 1200);

    Play("ShopPanel", {Goods(packOfGrain)});
    driver.Type("ShopPanel/F_SoldierInputField", "252645136");
    // The number is cut to 100, and 100 times 505 is 50500.
    EXPECT_EQ(Read("ShopPanel/F_CNumText"), "50500") << "a hundred at most";
    driver.Type("ShopPanel/F_SoldierInputField", "31");
    Play("ShopPanel", {"F_ConfirmButton", Goods(wheatInShop)});
    // Up to here 15 for wheat, 1200 for the feature, and 31 packs at 505 each, which is 15655.
    EXPECT_EQ(Lord().crystal, crystals - 15 - 1200 - 31 * 505);
    EXPECT_EQ(Read("ShopPanel/F_NameText"), "小麦(3720)") << "50 each";
}

TEST_F(ShopsTest, RiversAndWeatherAreBoughtOnceHereOrWhereTheyAreUsed)
{
    constexpr int32_t wheat = 1, river = 136, rain = 149, snow = 150;
    // Play waits half a second after a press, so the river is chosen while the answer about the
    // wheat is still on its way. That answer must not be taken for the river's.
    driver.Server().SetDelay(2);
    Play("ShopPanel", {Goods(wheat), "F_ConfirmButton", Goods(river)});
    driver.Step(2);
    EXPECT_TRUE(WindowControls::IsShown("UnlockPanel")) << "only wheat was bought";
    Close("UnlockPanel");
    driver.Server().SetDelay(0);
    for (const int32_t feature : {river, rain})
    {
        Play("ShopPanel", {Goods(feature)});
        driver.Step(5); // earlier tips go
        Play("UnlockPanel", {"F_ConButton"});
        EXPECT_FALSE(WindowControls::IsShown("NormalTips/F_Item[1]")) << "it is told once";
    }
    EXPECT_NE(Lord().isRiver, 0);
    Play("SettingPanel");
    EXPECT_FALSE(WindowControls::IsShown("SettingPanel/Switch12/U_UButton"));
    // Buys the snow from the settings, after which the shop must not offer it any more.
    Play("SettingPanel", {"Switch13/U_UButton", "yes"});
    Play("ShopPanel", {Goods(snow)});
    EXPECT_FALSE(WindowControls::IsShown("UnlockPanel"));

    driver.Server().realm.Do([&] { driver.Player().profile->isRiver = 0; }); // as the shop once left it
    // The river was paid for, so a new login has to set the flag again from the purchase that is
    // on record.
    driver.Restart();
    driver.EnterCity();
    EXPECT_NE(Lord().isRiver, 0);
}

TEST_F(ShopsTest, GoldFromTheShopComesOnce)
{
    constexpr int32_t goldInShop = 34;
    const int32_t gold = Lord().gold;
    Play("ShopPanel", {Goods(goldInShop), "F_ConfirmButton", Goods(goldInShop), "F_ConfirmButton"});
    driver.Step(5);
    EXPECT_EQ(Lord().gold, gold + 360);
    // The server's sum is compared as well, because a client that added the gold itself on top of
    // the server's message would show more than the server holds.
    EXPECT_EQ(driver.Player().profile->gold, gold + 360);
    auto& list = *WindowControls::Find("ShopPanel/F_ScrollView").Get<ZCScrollRect>();
    // The good is far enough down the list that its group is not the first. A list rebuilt after
    // the purchase would jump back to group 0.
    EXPECT_GT(list.GetSelectGroup()->m_GroupIndex, 0) << "the shop stays where he has scrolled to";
}

TEST_F(ShopsTest, TheTerritorysShopTestsTheWholePriceAndDeliversPresents)
{
    constexpr int32_t cart = 16008; // of row 1, for 10 coupons
    Server::Player& friendOfHis = driver.Other("王安").Player();
    const int32_t coupons = Lord().ava, carts = Holdings::Of(cart);
    driver.Open("SLGShopBuyPanel", {1});
    // The product is 4294967300, which is 4 more than 32 bits can hold. The order has to be
    // refused, as only the three carts bought next may arrive.
    driver.Type("SLGShopBuyPanel/F_NumInputField", "429496730"); // in 32 bits it would cost 4
    Play("SLGShopBuyPanel", {"F_OkBtn"});
    driver.Type("SLGShopBuyPanel/F_NumInputField", "3");
    Play("SLGShopBuyPanel", {"F_OkBtn"});
    EXPECT_EQ(Holdings::Of(cart), carts + 3);

    // The first name belongs to nobody, so that present must cost nothing. In all 40 coupons go:
    // 30 for the three carts above and 10 for the one that reaches the friend.
    for (const char* name : {"无此人", "王安"})
    {
        driver.Open("SLGShopGivePanel", {1});
        driver.Type("SLGShopGivePanel/F_NameInputField", name);
        Play("SLGShopGivePanel", {"F_PlusButton", "F_OkBtn"});
    }
    EXPECT_EQ(Lord().ava, coupons - 40);
    driver.Server().realm.Do([&] { EXPECT_EQ(Server::Owned(friendOfHis, cart), 1); });
}

TEST_F(ShopsTest, EachKindOfGoodsShowsFromItsFirstOn)
{
    Play("SLGShopPanel");
    auto& list = *WindowControls::FindWindow("SLGShopPanel").Object().Find("Goods")->Get<ZCScrollView>();
    list.SetPosition({0, 0});
    // Makes sure that the list really has left its top; otherwise the check after the press would
    // hold without the press doing anything.
    ASSERT_LT(list.Position().y, 0.5f);
    Play("SLGShopPanel", {"F_ChildBtn[1]"});
    EXPECT_GT(list.Position().y, 0.99f);
}

TEST_F(ShopsTest, WhoseLineBreaksBehindAPurchaseSeesThatItIsDone)
{
    const int32_t coupons = Lord().ava;
    driver.Open("SLGShopPanel");
    driver.Open("SLGShopBuyPanel", {1});
    // The line is cut while the answer is still held back, so the server has sold the good but the
    // client has not heard of it.
    driver.Server().SetDelay(3);
    Play("SLGShopBuyPanel", {"F_PlusButton", "F_OkBtn"});
    driver.Server().Cut();
    driver.Server().SetDelay(0);
    // Time enough to connect again and learn the present state. The missing 10 coupons show that
    // the purchase counted, and counted once.
    driver.Step(10);
    EXPECT_FALSE(WindowControls::IsShown("SLGShopBuyPanel")) << "he might buy it again";
    EXPECT_EQ(Read("SLGShopPanel/F_IngotText"), std::to_string(coupons - 10));
}

TEST_F(ShopsTest, ARechargeIsCreditedOnlyWhenTheStoreAuthorisesIt)
{
    const auto recharge = [this](const char* store)
    {
        const int32_t before = Lord().ava;
        // Decides how the store behaves from here on: it authorises the payment, refuses it, or
        // never answers.
        Settings::Set(std::string("platform.services=") + store);
        Play("RechargeCouponPanel", {"F_Button"});
        Play("RechargeAvaPanel", {"F_Item[1]/S_Button", "F_CloseButton"});
        return Lord().ava - before;
    };
    EXPECT_EQ(recharge("succeed"), 0) << "this is no build for the store";
    EXPECT_FALSE(Store::SteamPay1());
    // Set only after the first attempt, which has to fail without sending anything to the store,
    // even though the store would have agreed.
    ZEngine::Instance().gamePlatform = GamePlatform::Steam;
    EXPECT_EQ(recharge("refuse"), 0);
    EXPECT_EQ(recharge("silent"), 0);
    EXPECT_EQ(recharge("succeed"), 350);
    // Repeats the store's message for a payment that is settled already. The total paid must stay
    // as one recharge left it.
    Store::MicroTxnAuthorizationResponse(1, 0, 0); // once more
    driver.Step(1);
    EXPECT_EQ(Lord().pay, 35);
    EXPECT_THAT(Store::SteamPay1().value().Address(), HasSubstr("/InitTxn/v3/?key=&steamid=1001"));

    // What having paid brings
    const int32_t gold = Lord().gold;
    // Here and in the next window most buttons are pressed twice. The sum below has room for each
    // award once.
    Play("ActivityDatatPanel", {"F_SCBagItems/S_GetButton", "F_SCBagItems/S_GetButton"});
    Play("VipPanel", {"S_GetButton", "S_GetButton", "S_GetButton1", "S_GetButton1", "F_InfoBtn[1]", "S_GetButton"});
    EXPECT_EQ(Lord().gold, gold + 200'000 + 600 + 500);
    Play("VipPanel", {"F_InfoBtn[0]"});
    EXPECT_EQ(Read("VipPanel/S_GetButton1"), "已购买");
    SkipDays(1);
    EXPECT_EQ(Read("VipPanel/S_GetButton1"), "购买") << "an open window shows the new day";

    Play("PayAvaPanel");
    driver.Type("PayAvaPanel/F_MoneyInputField", "2000000000");
    // 2,000,000,000 times 70 is far beyond 32 bits, so the amount has to be worked out in a wider
    // type.
    EXPECT_THAT(Read("PayAvaPanel/F_AvaText"), HasSubstr("140000000000"));
}

TEST_F(ShopsTest, AVideoPaysForWhatItWasStartedForAndASkipCostsOneOfTheCard)
{
    int32_t crystals = Lord().crystal;
    Play("SeeAdAwardPanel", {"F_QQButton"});
    Play("SeeOrNoAdPanel", {"F_CountBtn"});
    EXPECT_EQ(Lord().crystal, crystals) << "without the card he is led to it";
    // Buys the card that lets videos be skipped. Every skip from here on raises usenoadcount by
    // one.
    Play("ActivityDatatPanel", {"F_InfoBtn[2]", "F_MonthImage10/S_GetButton2", "yes"});
    Play("SeeAdAwardPanel", {"F_QQButton"});
    Play("SeeOrNoAdPanel", {"F_CountBtn"});
    Play("SeeAdAwardPanel", {"yes"});
    EXPECT_EQ(Lord().crystal, crystals += 1000);
    EXPECT_EQ(Lord().usenoadcount, 1);

    const int32_t gold = Lord().gold;
    // Both skips are asked for within the three seconds before the first answer. Only the crystals
    // for the first may be paid and only one skip used up; gold would mean that the second was
    // paid as well.
    driver.Server().SetDelay(3);
    for (const char* video : {"F_QQButton", "F_SteamButton"})
    {
        Play("SeeAdAwardPanel", {video});
        Play("SeeOrNoAdPanel", {"F_CountBtn"});
    }
    driver.Step(6);
    driver.Server().SetDelay(0);
    Play("SeeAdAwardPanel", {"yes"});
    EXPECT_EQ(Lord().usenoadcount, 2);
    EXPECT_EQ(Lord().crystal, crystals += 1000);
    EXPECT_EQ(Lord().gold, gold) << "the second skip waits until the first is paid";

    Platform::Get().isMobile = true;
    bool hasActed = false;
    Settings::Set("platform.services=silent");
    // This video never reports back. The next one succeeds while it is still open, and must pay
    // its own award and not run this action.
    Adverts::Instance().SetAdAction({}, [&] { hasActed = true; });
    driver.Step(3);
    Settings::Set("platform.services=succeed");
    Play("SeeAdAwardPanel", {"F_QQButton", "yes"});
    EXPECT_EQ(Lord().crystal, crystals += 1000);
    // Three of the five crystal videos are used by now: two skipped and one watched.
    EXPECT_EQ(Read("SeeAdAwardPanel/F_QQButton"), "水晶视频(2/5)");
    EXPECT_FALSE(hasActed);

    driver.Step(6);
    Settings::Set("platform.services=silent");
    Adverts::Instance().SetAdAction({}, [&] { hasActed = true; });
    // Longer than the client waits for a silent video. The earlier one was given only a few
    // seconds, so its action could not run in that time.
    driver.Step(32);
    EXPECT_TRUE(hasActed) << "one that says nothing pays in the end";
    EXPECT_EQ(Lord().crystal, crystals);
}

TEST_F(ShopsTest, CardsPayOnceADayAndPrivilegesStay)
{
    const int32_t points = Lord().remainingSum;
    // The card is bought twice, which doubles both its length and what it pays a day: 2 * 800.
    Play("ActivityDatatPanel",
         {"F_InfoBtn[2]", "F_MonthImage1/S_GetButton2", "yes", "F_MonthImage1/S_GetButton2", "yes"});
    const int32_t coupons = Lord().ava;
    Play("ActivityPanel", {"F_Tabs[1]", "F_MImage/S_GetButton"});
    const auto flying = ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Children();
    ASSERT_FALSE(flying.empty());
    EXPECT_THAT(flying[0]->Get<FlyUIObj>()->F_Num->Text(), HasSubstr("+1600")) << "what the server gave";
    Close("ActivityPanel");
    // The same card can be claimed from two windows. After the claim in the first, this one must
    // add nothing.
    Play("ActivityDatatPanel", {"F_InfoBtn[2]", "F_MonthImage1/S_GetButton"});
    EXPECT_EQ(Lord().ava, coupons + 2 * 800) << "for two months";
    // A privilege has no end, so pressing its button again must not ask for another payment.
    Play("ActivityDatatPanel", {"F_InfoBtn[5]", "F_MonthImage6/S_GetButton", "yes", "F_MonthImage6/S_GetButton"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel"));
    Play("EverydayDatatPanel", {"S_GetButton", "yes", "S_GetButton", "yes"});
    // 60 for two months of the card, 98 for the privilege and 1 for the daily offer, the last two
    // charged once although their buttons were pressed twice.
    EXPECT_EQ(Lord().remainingSum, points - 60 - 98 - 1);

    const int32_t lastNight = Lord().ava;
    SkipDays(1);
    EXPECT_EQ(Lord().ava, lastNight + 2 * 800) << "so long a card pays by itself";
    EXPECT_EQ(Read("EverydayDatatPanel/S_GetButton"), "购买");
    Play("ActivityDatatPanel", {"F_InfoBtn[2]", "F_MonthImage1/S_GetButton"});
    EXPECT_EQ(Lord().ava, lastNight + 2 * 800);

    // With the day skipped above this is more than two months of thirty days, so the card has run
    // out while the privilege is still there after a login.
    driver.SkipHours(24 * 61);
    driver.Restart();
    driver.EnterCity();
    EXPECT_TRUE(Lord().Isyzzd);
    EXPECT_FALSE(Lord().isMonth);
}

TEST_F(ShopsTest, WhereNobodyCanPayOnlyACardThatRunsHasItsPage)
{
    Settings::Set("platform.offers=false");
    Play("ActivityPanel");
    const auto tabs = []
    {
        std::vector<std::string> shown;
        // The path is put together and stored within the condition, so the body reads the very tab
        // that was found. The index is the number of tabs so far, and the walk ends at the first
        // that is not shown.
        for (std::string tab; WindowControls::IsShown(tab = fmt::format("ActivityPanel/F_Tabs[{}]", shown.size()));)
            shown.push_back(Read(tab));
        return shown;
    };
    EXPECT_THAT(tabs(), ElementsAre("点券礼包", "兑换码"));
    // Tells the client that a card is running, without any purchase. The pages have to appear in
    // the window that is open already.
    DriverCommands::Run(driver, R"(push F2C_Yaer_card_info_resp {"state": 1})");
    DriverCommands::Run(driver, R"(push F2C_HaoHua_card_info_resp {"state": 1})");
    driver.Step(0.1f);
    EXPECT_THAT(tabs(), ElementsAre("点券礼包", "兑换码", "年卡", "豪华月卡"));
}

TEST_F(ShopsTest, TheDirectLevelUpIsSoldOnce)
{
    Play("ActivityDatatPanel", {"F_InfoBtn[3]", "F_BuyFullButton", "yes"});
    EXPECT_EQ(Lord().lv, 45);
    Close("UpgradePanel");
    EXPECT_TRUE(Welfare::BuildsFreely()) << "it comes switched on";
    Play("ActivityDatatPanel", {"F_InfoBtn[3]", "F_BuyFullButton", "F_FullToggle"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel"));
    EXPECT_NE(RoleManager::Instance().mSettingLibertybuild->state, 0) << "the city takes this for off";

    driver.Server().realm.Do([this] { driver.Player().profile->lv = 20; }); // as after beginning anew
    driver.Step(1);
    RoleManager::Instance().mDataChapter->chapter = 20;
    DriverCommands::Run(driver, "server delay 1");
    // Press is used instead of Play, because the window has to be closed before the answer comes.
    // The level-up must still be announced when the window that asked for it is gone.
    driver.Press("ActivityDatatPanel/F_BuyFullButton");
    Close("ActivityDatatPanel");
    driver.WaitFor("UpgradePanel");
}

TEST_F(ShopsTest, AGiftCodeCountsOnceAndADeviceWithoutIdIsNotBound)
{
    constexpr int32_t forCrystals = 2;
    Guest& chief = driver.Other("包拯");
    driver.Server().realm.Do([&] { chief.Player().profile->eGM = 4; });
    const std::string own = chief.Ask(C2M_ActivationCode{.code = forCrystals}).key;
    const int32_t crystals = Lord().crystal;
    Play("ActivityDatatPanel", {"F_InfoBtn[7]"});
    // The same valid code first with blanks around it, then plain, then one that does not exist.
    // Only the first may pay, so the blanks have to be cut off and the code remembered as used.
    for (const std::string& code : {" " + own + " ", own, std::string("NONSENSE")})
    {
        driver.Type("ActivityDatatPanel/F_BenameInputField", code);
        Play("ActivityDatatPanel", {"F_DeiHangButton"});
    }
    EXPECT_EQ(Lord().crystal, crystals + 5000);

    const int32_t points = Lord().remainingSum;
    Play("ActivityDatatPanel", {"F_JBButton", "yes", "F_BDButton", "yes", "F_JBButton", "yes"});
    EXPECT_EQ(Lord().remainingSum, points - 30 - 10) << "at first there was nothing to restore";
    Platform::Get().deviceId = "";
    // Empties the list of requests, as the binding above has left its own there and would be found
    // by the check below.
    driver.TakeRequests();
    Play("ActivityDatatPanel", {"F_BDButton", "yes", "F_JBButton", "yes"});
    EXPECT_THAT(driver.TakeRequests(), Not(Contains(HasSubstr("BindingAccount"))));
}

TEST_F(ShopsTest, StartingAnewDeletesOnlyThePlayersFiles)
{
    // The folder has to be named before uid is set to 0 in the next line, and before the new start
    // removes it.
    const std::filesystem::path all = PathHelper::AppHotfixResPath(), own = all / RoleManager::GetSaveUid();
    // Without a player's id the new start must not send anything. The id is put back afterwards,
    // since the rest of the test needs it.
    const int64_t uid = std::exchange(Lord().uid, 0);
    driver.TakeRequests();
    Welfare::StartAnew();
    EXPECT_THAT(driver.TakeRequests(), testing::IsEmpty());
    Lord().uid = uid;

    constexpr int32_t newStart = 152;
    Play("ShopPanel", {Goods(newStart)});
    ASSERT_TRUE(exists(own));
    DriverCommands::Run(driver, "server delay 1");
    driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    Close("ShopPanel");
    // Short steps stop close to the moment when the game ends. After 100 of them, which is 3
    // seconds, the test gives up and fails at the next line. The shop is closed meanwhile, so the
    // end must not hang on its window.
    for (int frame = 0; frame < 100 && !driver.HasEnded(); ++frame) driver.Step(0.03f);
    ASSERT_TRUE(driver.HasEnded());
    EXPECT_FALSE(exists(own));
    EXPECT_FALSE(is_empty(all));
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Lord().lv, 1);
}

TEST_F(ShopsTest, WhereverAGoodIsSoldItsPriceAndItsMoneyAreNamed)
{
    for (const SLGShopDataProperty& row : SLGShopDataAsset::Instance().ProList)
    {
        const std::string price = fmt::format("{}点券", row.price);
        driver.Open("SLGShopBuyPanel", {row.ID32()});
        EXPECT_EQ(Read("SLGShopBuyPanel/F_Price"), price) << row.name;
        Close("SLGShopBuyPanel");

        const DB_ITEMDBProperty& item = Bag::RowOf(row.item_id);
        if (item.temp_bag_type == 0) continue; // no window asks for it
        // Opens the window that appears when an item of this kind is lacking. It has to list the
        // good under its translated name with the same price in coupons as the shop.
        TempBagNeedData::Ask({}, {.shopDatas = {item.temp_bag_type}});
        const std::string label = ZCommonFunction::TranslationString(item.S16_NAME) + "\n" + price;
        EXPECT_THAT(WindowControls::List(WindowControls::FindWindow("TempBagShopPanel")),
                    Contains(testing::Pair(testing::_, label)));
        Close("TempBagShopPanel");
    }
}

TEST_F(ShopsTest, TheAssistantsGradeLimitsWhatHeDoes)
{
    constexpr int32_t overseer = 16086;
    const auto row = [](int32_t slot) { return fmt::format("F_FunObj[{}]/S_AutoToggle", slot); };
    for (const char* assistant : {"F_ItemObj[0]", "F_ItemObj[1]"}) // the better one joins the steward
    {
        Play("AuxiliarySystemPanel", {"F_BuyButton"});
        Play("TempBagShopPanel", {assistant, "F_YesButton"});
    }
    ASSERT_EQ(Holdings::Of(overseer), 199);
    // Drops the requests made while buying, so that the next check sees only what the button
    // sends.
    driver.TakeRequests();
    // After these presses 3, 0 and 8 are switched on, one more than allowed. The next line but one
    // takes 0 off again, which leaves the pair 3 and 8 that is saved.
    Play("AuxiliarySystemPanel", {row(4), row(3), row(0), row(8), "F_OkButton"});
    EXPECT_THAT(driver.TakeRequests(), Not(Contains(HasSubstr("C2F_SettingAutoOk")))) << "three are too many";
    Play("AuxiliarySystemPanel", {row(0), "F_OkButton"});
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr(R"("indexList":[3,8])")));

    Play("AuxiliarySystemPanel", {"F_BuyButton"});
    Play("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"}); // the steward stays for another week
    const auto shown = [&](int32_t slot) { return Read("AuxiliarySystemPanel/" + row(slot)); };
    const std::string on = shown(3);
    EXPECT_EQ(shown(8), on);
    // The better assistant was hired for a week and is gone after eight days, while the steward
    // has two weeks. He keeps only the first of the two settings.
    SkipDays(8);
    EXPECT_EQ(shown(3), on);
    EXPECT_NE(shown(8), on) << "he sees to the first thing only";
    Play("AuxiliarySystemPanel", {row(0)});
    SkipDays(1);
    EXPECT_EQ(shown(0), on) << "what isn't saved yet stays, too";
}

TEST_F(ShopsTest, PlotsAreOpenedMadeMysteriousAndDug)
{
    const std::string hunt = "ExploreTreasureArmyPanel";
    // Uses one item on a plot: the given controls lead to the choice of items, the first is
    // picked, the window for the number is closed, and the choice is confirmed.
    const auto useOne = [&](const std::vector<std::string>& controls)
    {
        Play(hunt, controls);
        Play("TempBagShopPanel", {"F_ItemObj[0]"});
        Close("UseItemNumblePanel");
        Play("TempBagShopPanel", {"F_YesButton"});
    };
    Play(hunt, {"F_RoleItem[4]", "F_SettingButton[0]"});
    EXPECT_FALSE(WindowControls::IsShown("TempGetItemPanel")) << "that plot is locked";
    useOne({"F_SettingButton[3]"});
    useOne({"F_RoleItem[4]", "F_SettingButton[1]"});
    const int32_t gold = Lord().gold;
    Play(hunt, {"F_RoleItem[4]", "F_SettingButton[0]"});
    EXPECT_EQ(Lord().gold, gold + 300);
    // One dig takes 10 of the 100.
    EXPECT_EQ(Read(hunt + "/F_Text3"), "耐力:90/100");

    constexpr int32_t rations = 16082;
    driver.Server().realm.Do([this] { Server::Grant(driver.Player(), rations, 3); });
    // Read before the request is sent. With only 10 missing, the server has to take one ration and
    // leave the other two that were offered.
    const int64_t held = Server::Owned(driver.Player(), rations);
    ZCommonFunction::Send(C2F_BeginExploreNaiLi{.itemId = rations, .num = 3});
    driver.Step(1);
    EXPECT_EQ(Server::Owned(driver.Player(), rations), held - 1) << "one is enough";

    // The tooltip of the seventh plot names the same land while others open.
    Close("TempGetItemPanel");
    // The tooltip is looked at before the territory changes, so it is read once with the land from
    // the start and once with 1800. It must say 2000 both times, while the number of plots goes
    // from 5 to 6.
    for (const auto& [land, open] : {std::pair{1800, "5"}, {2000, "6"}})
    {
        DriverCommands::Run(driver, "touch " + hunt + "/F_RoleItem[6]");
        driver.Step(1);
        const SceneObject* tooltip = ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Find("UIDataHintInfoble");
        EXPECT_THAT(tooltip->Find("F_NameText")->Get<ZCText>()->Text(), HasSubstr("2000"));
        // Lets go of the plot, so that the next round begins with a new touch.
        DriverCommands::Run(driver, "release");
        driver.Server().realm.Do([&] { driver.Player().profile->territory = land; });
        driver.Step(1);
        EXPECT_EQ(Read(hunt + "/F_Text1"), std::string("普通探索点数量：") + open);
    }
}

TEST_F(ShopsTest, ALimitedActivityBearsAShortList)
{
    Play("LimitActivityDatatPanel", {"F_InfoBtn[1]"});
    // Two activities but progress for the first only. The window shows the second, for which the
    // list has no entry, and has to read it as 0.
    driver.Server().realm.Do([this]
                             { driver.Player().Tell(F2C_LimitActivityAward{.proList = {1, 2}, .moneyList = {12}}); });
    driver.Step(1);
    EXPECT_EQ(Read("LimitActivityDatatPanel/S_PritText"), "该活动完成度：0/500");
    EXPECT_THAT(Read("LimitActivityDatatPanel/S_GetText2"), testing::ContainsRegex("20[0-9]{2}年[0-9]{2}月[0-9]{2}日"));
}

TEST_F(ShopsTest, APlaceForExplorersIsAnnouncedOnlyWhenItIsGranted)
{
    // The refusal comes first and must raise no event, the grant exactly one. The events are
    // emptied in each round so that the rounds cannot mix.
    for (const int32_t error : {1, 0})
    {
        driver.TakeEvents();
        DriverCommands::Run(driver, fmt::format(R"(push F2C_LockWuJiangExplore {{"error": {}}})", error));
        driver.Step(1);
        EXPECT_THAT(driver.TakeEvents(), Contains(HasSubstr("F2C_LockWuJiangExplore")).Times(error == 0 ? 1 : 0));
    }
}
