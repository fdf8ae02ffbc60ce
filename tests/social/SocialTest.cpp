/*
 * Runs the real client through its windows while other lords talk to the same local server as
 * Guests, and checks friends, gifts, chat, deals, mail and names from both ends. Driver presses
 * and types, and its steps let time pass so that messages arrive; a Guest gets the server's answer
 * straight from Ask and finds what was sent to him with Take. The server's records are reached
 * through realm.Do. Delays and cuts of the line place a message at an awkward moment, so the order
 * and length of the steps matter as much as the presses.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/SiegeDriver.h"
#include "app/WindowControls.h"
#include "common/Requests.h"
#include "config/DataManager.h"
#include "config/tables/LanguageTables.h"
#include "engine/controls/Canvas.h"
#include "engine/Failures.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_ConfirmPlayerDeal.h"
#include "protocol/C2F_FriendsResources.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_GMBanAccount.h"
#include "protocol/C2F_GMMailSendMsgToUser.h"
#include "protocol/C2F_HavePlayerDeal.h"
#include "protocol/C2F_PlayerBeginDeal.h"
#include "protocol/C2F_PlayerCloseDeal.h"
#include "protocol/C2F_PlayerDealItem.h"
#include "protocol/C2F_PlayerDelDealItem.h"
#include "protocol/C2F_PlayerUseDeal.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_SendPlayerDealItem.h"
#include "protocol/C2F_ShopGiveItem.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2S_SlgPlayerCastleInfo.h"
#include "protocol/G2C_ChatData.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "server/Guest.h"
#include "server/LocalServer.h"
#include "server/Rules.h"
#include "server/rules/items/Inventory.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

using WindowControls::Read;

namespace
{
using testing::Contains, testing::HasSubstr, testing::Not;

/// The real game, and 王安 beside it.
class SocialTest : public testing::Test
{
protected:
    SocialTest()
    {
        driver.Begin();
        driver.EnterCity();
        driver.MakeRich(12);
        // Other() runs in the capture, so 王安 has joined before the realm's work begins. His
        // 100'000 gold is the figure that the sum in the test of gifts counts on.
        driver.Server().realm.Do([&other = Other().Player()] { other.profile->gold = 100'000; });
        driver.Step(1);
    }
    // A failure recorded on the way and not taken fails the test, even if its own checks all
    // passed.
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    // Half a step goes before the first press and after each one, so that earlier messages have
    // arrived and a window opened by one press can take the next.
    void Press(const std::vector<std::string>& controls)
    {
        driver.Step(0.5f);
        for (const std::string& control : controls)
        {
            driver.Press(control);
            driver.Step(0.5f);
        }
    }
    static UserData& Lord() { return CityManage::Instance().mUserData; }
    Guest& Other() { return driver.Other("王安"); }
    /// To what he was offered last.
    F2C_ConfirmPlayerDeal Agree(Guest& other)
    {
        // Take empties what has come, so the last number must be kept in offerSeen: a second call
        // without a new offer in between confirms the same number again, as after a refusal.
        for (const auto& offer : other.Take<C2F_SendPlayerDealItem>()) offerSeen = offer.number;
        return other.Ask(C2F_ConfirmPlayerDeal{.number = offerSeen});
    }
    // Counts what the server holds, where Holdings::Of gives the count on the client's side. The
    // two can differ as long as a message is under way.
    int64_t Owned(Server::Player& player, int32_t item)
    {
        int64_t count = 0;
        driver.Server().realm.Do([&] { count = Server::Owned(player, item); });
        return count;
    }

    Driver driver;
    int64_t offerSeen = 0;
};

// The first row of whichever list the chosen tab shows, so its buttons mean something else under
// another tab: requests stand under F_Tabs[2], friends under F_Tabs[0].
const std::string chat = "FriendChatPanel/", firstPlayer = chat + "F_PlayerScrollView[0]/";
constexpr int32_t sword = 16201, stone = 16301, wheat = 10001;
} // namespace

TEST_F(SocialTest, TwoBecomeFriendsGiveOnceADayAndPart)
{
    Guest& other = Other();
    driver.Open("FriendChatPanel");
    Press({chat + "F_Tabs[2]"});
    driver.Type(chat + "F_AddFrInputField", "王安");
    Press({chat + "F_SendAddFrButton", "AddFriendCallPanel/F_OkBtn"});
    ASSERT_EQ(other.Ask(C2F_ApplyFriendState{.state = 1, .uid = Lord().uid}).error, 0);

    const int32_t stock = Holdings::Of(wheat);
    const std::string give = "GiveFriendGiftPanel/F_item[0]/S_GoodsBtn";
    Press({chat + "F_Tabs[0]", firstPlayer + "Button4"});
    EXPECT_EQ(Read("GiveFriendGiftPanel/F_TitleText"), "今天的礼物:王安") << "his row may have moved as he pressed";
    // The present is pressed twice, with the window opened anew between the two. The second press
    // must have no effect: the wheat falls by 500 and not 1000, and 王安 hears of one gift.
    Press({give, firstPlayer + "Button4", give, "GiveFriendGiftPanel/F_CloseButton"});
    EXPECT_EQ(Holdings::Of(wheat), stock - 500);
    EXPECT_EQ(other.Take<C2F_FriendsResources>().size(), 1u);

    const int32_t gold = Lord().gold;
    other.Ask(C2F_SendFriendsResources{.uid = Lord().uid, .itemid = Server::kGold});
    // The first press puts away the news of his gift. Button7 then brings up the same window with
    // the question whether to part, which is confirmed after its text has been read.
    Press({"SecondTimeConfirmPanel/F_ConButton", firstPlayer + "Button7"});
    EXPECT_TRUE(Read("SecondTimeConfirmPanel/F_DescText").starts_with("王安")) << "as above";
    Press({"SecondTimeConfirmPanel/F_ConButton"});
    // Nothing is made or lost on the way: 王安 had 100'000 and gave 10'000, so the two hold 90'000
    // and gold + 10'000 together.
    EXPECT_EQ(Lord().gold + other.Player().profile->gold, gold + 100'000);
    EXPECT_EQ(Lord().gold, gold + 10'000);
    EXPECT_TRUE(CityManage::Instance().FriendDataList.empty());

    other.Ask(C2F_ApplyFriend{.uid = Lord().uid});
    ZCommonFunction::Send(C2F_ApplyFriendState{.state = 1, .uid = other.Player().id});
    driver.Step(0.5f);
    ASSERT_EQ(CityManage::Instance().FriendDataList.size(), 1u);
    // What was given today must outlast the friendship, or parting and making up would bring a new
    // gift each time.
    EXPECT_NE(other.Ask(C2F_SendFriendsResources{.uid = Lord().uid, .itemid = Server::kGold}).error, 0)
        << "friends again, on the same day";
}

TEST_F(SocialTest, OfTwoThatCrossOneAnswerIsEnough)
{
    Guest& other = Other();
    const int64_t own = Lord().uid, his = other.Player().id;
    driver.Open("FriendChatPanel");
    Press({chat + "F_Tabs[2]"});
    // Each asks before the other has answered, so a request lies on both sides. The one answer
    // below has to settle both, and the row goes from the client's list as well.
    other.Ask(C2F_ApplyFriend{.uid = own});
    ZCommonFunction::Send(C2F_ApplyFriend{.uid = his});
    driver.Step(0.5f);
    EXPECT_TRUE(WindowControls::IsShown(firstPlayer + "S_NameText"));
    ASSERT_EQ(other.Ask(C2F_ApplyFriendState{.state = 1, .uid = own}).error, 0);
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown(firstPlayer + "S_NameText"));
    EXPECT_EQ(other.Ask(C2F_ApplyFriendState{.state = 1, .uid = own}).error, 0) << "he was a moment too late";
    other.Ask(C2F_SendChatMessage{.targetUid = own, .type = 1, .msg = "Call me by my new name."});
    // The name changes in the server's records alone, after the line was sent under the old one.
    // Both tabs must therefore show the name of now and not one kept with the friend or with the
    // talk.
    driver.Server().realm.Do([&] { other.Player().profile->userName = "王平"; });
    for (const char* tab : {"F_Tabs[0]", "F_Tabs[1]"})
    {
        Press({chat + tab});
        EXPECT_THAT(Read(firstPlayer + "S_NameText"), testing::StartsWith("王平")) << tab;
    }

    other.Ask(C2F_PlayerUseDeal{.uid = own});
    ZCommonFunction::Send(C2F_PlayerUseDeal{.uid = his});
    driver.Step(0.5f);
    EXPECT_TRUE(WindowControls::IsShown("DealHintPanel"));
    // The second round is an answer that comes when the deal has already begun. It has to pass
    // without an error and leave the one deal open.
    for (int i = 0; i < 2; ++i) ASSERT_EQ(other.Ask(C2F_PlayerBeginDeal{.uid = own}).error, 0) << i;
    driver.Step(0.5f);
    EXPECT_TRUE(WindowControls::IsShown("DealPanel"));
    EXPECT_FALSE(WindowControls::IsShown("DealHintPanel"));
}

TEST_F(SocialTest, AnInvitationToADealTakesNoPressThatWasMeantForAnother)
{
    Guest libai(driver.Server(), "李白"), dufu(driver.Server(), "杜甫");
    const std::string first = Other().Player().profile->userName;
    for (Guest* one : {&Other(), &libai, &dufu})
    {
        ASSERT_EQ(one->Ask(C2F_PlayerUseDeal{.uid = Lord().uid}).error, 0);
        driver.Step(0.2f);
        // With 0.2 gone since the invitation the button takes no press yet, which the driver tells
        // by throwing. The 0.6 that follows makes it 0.8, and from then on a press counts. This is
        // tried with the first lord, since the later invitations wait behind his.
        if (one == &Other()) EXPECT_THROW(driver.Press("DealHintPanel/F_YesButton"), std::invalid_argument);
        driver.Step(0.6f);
    }
    const auto asks = [&](const std::string& name)
    { EXPECT_THAT(Read("DealHintPanel/F_DestText"), HasSubstr(name)) << "the others wait for the answer"; };
    // Each refusal brings up the next invitation in the order they came. The step of 0.6 is needed
    // because a window with a new name again takes no press at first.
    for (const std::string& name : {first, std::string("李白")})
    {
        asks(name);
        Press({"DealHintPanel/F_NoButton"});
        driver.Step(0.6f);
    }
    asks("杜甫");
    Press({"DealHintPanel/F_YesButton"});
    EXPECT_TRUE(WindowControls::IsShown("DealPanel"));
}

TEST_F(SocialTest, GiftsLeaveAndArriveWhateverWindowsAreOpen)
{
    Guest& other = Other();
    ZCommonFunction::Send(C2F_ApplyFriend{.uid = other.Player().id});
    driver.Step(0.5f);
    ASSERT_EQ(other.Ask(C2F_ApplyFriendState{.state = 1, .uid = Lord().uid}).error, 0);

    int32_t stock = Holdings::Of(wheat);
    Guest libai(driver.Server(), "李白");
    ASSERT_EQ(libai.Ask(C2F_ApplyFriend{.uid = Lord().uid}).error, 0);
    ZCommonFunction::Send(C2F_ApplyFriendState{.state = 1, .uid = libai.Player().id});
    driver.Step(0.5f);
    // The delay keeps the news of the gift on the line until the cut, which loses it. The wheat
    // can then reach the client just through what it learns after it has connected again, for
    // which the 8 leaves time.
    DriverCommands::Run(driver, "server delay 2");
    ASSERT_EQ(libai.Ask(C2F_SendFriendsResources{.uid = Lord().uid, .itemid = wheat}).error, 0);
    DriverCommands::Run(driver, "server cut");
    DriverCommands::Run(driver, "server delay 0");
    driver.Step(8);
    EXPECT_EQ(Holdings::Of(wheat), stock += 500) << "it comes once the line is back";
    Press({"SecondTimeConfirmPanel/F_ConButton"});

    // Leaves 499, one short of the 500 that a gift takes, so wheat must not stand first among the
    // presents.
    RoleManager::Instance().MinusRoleResData(wheat, Holdings::Of(wheat) - 499);
    driver.Open("GiveFriendGiftPanel", {other.Player().id});
    EXPECT_NE(Read("GiveFriendGiftPanel/F_item[0]/S_GoodsBtn"), "小麦") << "it isn't enough for a gift";
    RoleManager::Instance().SetRoleResData(wheat, stock - 499);
    driver.Open("GiveFriendGiftPanel", {other.Player().id});
    DriverCommands::Run(driver, "server delay 2");
    // The window is closed half a step after the press while the answer takes 2, so the wheat has
    // to be taken off without the window that asked for it.
    Press({"GiveFriendGiftPanel/F_item[0]/S_GoodsBtn", "GiveFriendGiftPanel/F_CloseButton"});
    DriverCommands::Run(driver, "server delay 0");
    driver.Step(2);
    EXPECT_EQ(Holdings::Of(wheat), stock - 500);

    // From here on a siege is running, and the gift must be counted there too.
    SiegeDriver::Attack(driver, 111, 4);
    const int32_t left = Holdings::Of(wheat);
    ASSERT_EQ(other.Ask(C2F_SendFriendsResources{.uid = Lord().uid, .itemid = wheat}).error, 0);
    driver.Step(0.5f);
    EXPECT_EQ(Holdings::Of(wheat), left + 500);
    // Here the news has arrived before the cut, unlike with the gift of 李白. What the client is
    // told on its return must not add the same 500 a second time.
    DriverCommands::Run(driver, "server cut");
    driver.Step(8);
    EXPECT_EQ(Holdings::Of(wheat), left + 500) << "he has heard of it";
    const auto gifts = other.Ask(C2S_SlgPlayerCastleInfo{.uid = Lord().uid}).giftItems;
    // One from 李白 and one from 王安, the later one first. What the lord gave away himself isn't
    // among them.
    ASSERT_EQ(gifts.size(), 2u) << "his castle's card tells of it";
    EXPECT_EQ(gifts[0].giveName, other.Player().profile->userName);
}

TEST_F(SocialTest, LinesReachTheirChannelWithFacesAndLinks)
{
    Guest& other = Other();
    driver.Open("FriendChatPanel");
    driver.Type(chat + "F_CantInputField", "你好");
    // The answer to the first line comes when the field already holds the second. If it simply
    // cleared the field, words that were never sent would be lost.
    driver.Server().SetDelay(2);
    Press({chat + "F_FaceButton", "FaceItemPanel/F_Item[0]", "FaceItemPanel/F_CloseButton", chat + "F_SendButton"});
    driver.Type(chat + "F_CantInputField", "too soon");
    Press({chat + "F_SendButton"});
    driver.Step(2);
    driver.Server().SetDelay(0);
    EXPECT_EQ(Read(chat + "F_CantInputField"), "too soon") << "only what was sent leaves the field";
    Press({chat + "F_Tabs[2]", chat + "F_AddFrInputField"});
    // Lets the wait between two lines run out, so that it can't be the reason why Enter sends
    // nothing here: the focus is in the field for a friend's name.
    driver.Step(4);
    const auto pressEnter = [&]
    {
        for (const auto key : {&Input::KeyDown, &Input::KeyUp})
        {
            key(Key::Enter);
            driver.Step(0.1f);
        }
    };
    pressEnter();
    Press({chat + "F_Tabs[1]"});
    // Enter on an empty field must send nothing, which the count of lines heard by 王安 shows, and
    // must keep the focus.
    driver.Type(chat + "F_CantInputField", "");
    pressEnter();
    EXPECT_EQ(PointerInput::Focus(), &WindowControls::Find(chat + "F_CantInputField")) << "ready for the next line";
    const auto heard = other.Take<G2C_ChatData>();
    ASSERT_EQ(heard.size(), 1u) << "the second was too soon, and Enter ended another field";
    EXPECT_EQ(heard[0].msg, "你好<a href=2#101>:-)</a>");
    EXPECT_THAT(Read(chat + "F_ChatScrollView[0]/S_ODescText"), HasSubstr("<image="));

    int64_t piece = 0;
    // The line carries the id of this very sword and not its kind, so that the link can show the
    // piece as it is.
    driver.Server().realm.Do(
        [&] { piece = Server::FindIn(other.Player().Get<Server::Inventory>().items, &BagItem::itemId, sword)->id; });
    other.Ask(C2F_SendChatMessage{.msg = "[刀]", .itemLongId = piece});
    driver.Step(1);
    other.Ask(C2F_SendChatMessage{.msg = "(120,140)"});
    // Taps 15 from the left edge of the label, at half its height. That hits the link because the
    // lines it is used on consist of nothing else. The half step first lets the list come to rest,
    // so that the area is still right when the tap lands.
    const auto tapLink = [&](int32_t line)
    {
        driver.Step(0.5f);
        const SceneObject& label = WindowControls::Find(fmt::format("{}F_ChatScrollView[{}]/S_DescText", chat, line));
        const Rectangle area = Canvas::AreaOnScreen(label);
        driver.Tap({area.x + 15, area.y + area.height / 2});
        driver.Step(0.5f);
    };
    // Clears the earlier events, so that F2C_ShowPlayerItem can come just from the tap that
    // follows.
    driver.TakeEvents();
    tapLink(1);
    EXPECT_THAT(driver.TakeEvents(), Contains(HasSubstr("F2C_ShowPlayerItem")));

    // A private talk, and back from it by the tab that is chosen already.
    Press({chat + "F_ChatScrollView[1]/S_HeadImage"});
    EXPECT_THAT(Read(chat + "F_ChatTypeText"), HasSubstr(fmt::format("ID:{}", other.Player().id)))
        << "a new line may have moved another head under his finger";
    Press({chat + "F_Tabs[0]"});
    // Sent while the tab for all friends is open, so it must not appear there but count on the dot
    // of F_Tabs[1].
    other.Ask(C2F_SendChatMessage{.targetUid = Lord().uid, .type = 1, .msg = "Are you there?"});
    driver.Step(0.5f);
    EXPECT_EQ(Read(chat + "F_Tabs[1]/RedDot"), "1") << "a private line doesn't show among those to all friends";
    Press({chat + "F_Tabs[1]", firstPlayer + "Button5"});
    driver.Step(1);
    other.Ask(C2F_SendChatMessage{.msg = "unheard"});
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown(chat + "F_ChatScrollView[4]/S_DescText"));
    tapLink(2);
    driver.Step(5);
    EXPECT_EQ(ZLoadSceneManager::Instance().mCurGameProgress, GP_World);
}

TEST_F(SocialTest, FriendsCanBeAskedToDealWhileTheyAreOnline)
{
    // An optional, so that reset can take him off the server in the middle of the test and emplace
    // can bring him back under the same name.
    std::optional<Guest> libai(std::in_place, driver.Server(), "李白");
    driver.Open("FriendChatPanel");
    Press({chat + "F_Tabs[2]"});
    DriverCommands::Run(driver, "server cut");
    // He asks while the lord's line is cut, so the request has to be in the list that the client
    // gets when it is back.
    ASSERT_EQ(libai->Ask(C2F_ApplyFriend{.uid = Lord().uid}).error, 0);
    driver.Step(8);
    Press({firstPlayer + "Button1", chat + "F_Tabs[0]", firstPlayer + "Button8"});
    ASSERT_EQ(libai->Take<C2F_HavePlayerDeal>().size(), 1u);
    // Taking this tip also clears it, so the one counted after F_JiaoYiButton belongs to what
    // happens in between.
    EXPECT_EQ(libai->Take<G2C_SendShowTips>().size(), 1u) << "they are friends";
    ASSERT_EQ(libai->Ask(C2F_PlayerBeginDeal{.uid = Lord().uid}).error, 0);
    Press({"DealPanel/F_BagItem[0]", "DealPanel/F_JiaoYiButton"});
    EXPECT_EQ(libai->Take<G2C_SendShowTips>().size(), 1u) << "it is his turn";

    libai.reset();
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown("DealPanel")) << "he is gone in the middle of it";
    // Button8 invites to a deal and shows while the friend is online; Button9 stands in its place
    // while he is away. Both must follow his coming and going without the list being opened anew.
    EXPECT_FALSE(WindowControls::IsShown(firstPlayer + "Button8"));
    EXPECT_TRUE(WindowControls::IsShown(firstPlayer + "Button9"));
    libai.emplace(driver.Server(), "李白");
    driver.Step(0.5f);
    EXPECT_TRUE(WindowControls::IsShown(firstPlayer + "Button8"));
}

TEST_F(SocialTest, ADealOrAGiftThatComesWhereItCannotShowWaitsForTheMainScreen)
{
    Guest& other = Other();
    ZCommonFunction::Send(C2F_ApplyFriend{.uid = other.Player().id});
    driver.Step(0.5f);
    other.Ask(C2F_ApplyFriendState{.state = 1, .uid = Lord().uid});
    int64_t stones = 0;
    driver.Server().realm.Do(
        [&] { stones = Server::FindIn(other.Player().Get<Server::Inventory>().items, &BagItem::itemId, stone)->id; });
    // Without the main screen, neither the deal nor the news of the gift may show. Both have to be
    // kept, together with the offer of 5 stones made meanwhile, until the screen is opened again
    // below.
    SceneManager::Instance().CloseWindos("UIPanel/QPH/MainUIPanel");
    ZCommonFunction::Send(C2F_PlayerUseDeal{.uid = other.Player().id});
    driver.Step(0.5f);
    ASSERT_EQ(other.Ask(C2F_PlayerBeginDeal{.uid = Lord().uid}).error, 0);
    other.Ask(C2F_PlayerDealItem{.id = stones, .num = 5});
    ASSERT_EQ(other.Ask(C2F_SendFriendsResources{.uid = Lord().uid, .itemid = wheat}).error, 0);
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown("DealPanel"));
    driver.Open("MainUIPanel");
    driver.Step(0.5f);
    // Reads 1 although 5 stones are offered, so it counts the offers and not their pieces.
    EXPECT_EQ(Read("DealPanel/F_Text2"), "1") << "what he offers";
    EXPECT_TRUE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "he reads who has sent him wheat";
}

TEST_F(SocialTest, NewsThatComeWhileASceneLoadsAreReadAfterwards)
{
    PlayerManager::MoveToScene(GP_Suburb);
    // Short enough that the scene is still loading when the news comes; the assertion makes sure
    // that the test really meets this moment.
    driver.Step(0.05f);
    ASSERT_TRUE(WindowControls::IsShown("ZLoadingPlane"));
    DriverCommands::Run(driver, R"(push G2C_SendShowTips {"content": "你现在是公会的会长"})");
    driver.WaitFor("MainUIPanel");
    // Waited for after the main screen, since a tip shown during loading and lost with it would
    // not be found here.
    driver.WaitFor("NormalTips");
}

TEST_F(SocialTest, ADealMovesBothOffersOnceOrNothing)
{
    Guest& other = Other();
    Server::Player &he = other.Player(), &own = driver.Player();
    int64_t hisStones = 0;
    driver.Server().realm.Do(
        [&] { hisStones = Server::FindIn(he.Get<Server::Inventory>().items, &BagItem::itemId, stone)->id; });
    const int64_t stones = Owned(own, stone), swords = Owned(own, sword), gold = Lord().gold;
    // Brings a deal to the point where the lord has confirmed and just the answer of 王安 is
    // missing. It is used three times: for a deal he closes, for one that ends with the line, and
    // for one that is carried out.
    const auto begin = [&]
    {
        driver.Step(5); // a lord invites nobody twice at once
        ZCommonFunction::Send(C2F_PlayerUseDeal{.uid = he.id});
        driver.Step(0.5f);
        // A failed ASSERT in a lambda leaves the lambda and not the test, so the checks after
        // begin() would still run and fail as well.
        ASSERT_EQ(other.Ask(C2F_PlayerBeginDeal{.uid = own.id}).error, 0);
        EXPECT_NE(other.Ask(C2F_PlayerDealItem{.id = hisStones, .num = 21}).error, 0) << "he has 20";
        other.Ask(C2F_PlayerDealItem{.id = hisStones, .num = 5});
        Press({"DealPanel/F_BagItem[0]", "DealPanel/F_JiaoYiButton"});
    };
    begin();
    EXPECT_NE(other.Ask(C2F_PlayerDelDealItem{.id = hisStones}).error, 0) << "what is confirmed stays";
    other.Ask(C2F_PlayerCloseDeal{});
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown("DealPanel"));
    Press({"SecondTimeConfirmPanel/F_ConButton"}); // which tells of it
    begin();
    DriverCommands::Run(driver, "server cut");
    driver.Step(8);
    EXPECT_FALSE(WindowControls::IsShown("DealPanel"));
    // Neither the closed deal nor the one cut off may have moved anything.
    EXPECT_EQ(Owned(own, stone), stones);

    begin();
    for (Server::Player* poor : {&own, &he})
    {
        const int32_t money = poor->profile->gold;
        // One short of the 5000 that each side pays. The one who lacks them reads that he has to
        // pay, and his partner that the other can't. In the first round the lord is poor, so the
        // words about the partner are in hisTips.
        driver.Server().realm.Do([&] { poor->profile->gold = 4999; });
        // Both sides are cleared before the attempt, or tips from an earlier round would be taken
        // for the ones checked here.
        driver.TakeEvents();
        other.Take<G2C_SendShowTips>();
        EXPECT_NE(Agree(other).error, 0);
        driver.Step(0.5f);
        const auto hisTips = other.Take<G2C_SendShowTips>();
        ASSERT_EQ(hisTips.size(), 1u);
        const std::string ownTips = testing::PrintToString(driver.TakeEvents());
        EXPECT_THAT(poor == &he ? hisTips[0].content : ownTips, HasSubstr("收到物品要付5000金币"));
        EXPECT_THAT(poor == &own ? hisTips[0].content : ownTips, HasSubstr("对方付不起5000金币"));
        driver.Server().realm.Do([&] { poor->profile->gold = money; });
    }
    auto& items = own.Get<Server::Inventory>().items;
    const auto before = items;
    // The sword goes from the bag after it was confirmed, so the server has to look again when the
    // deal is carried out. The copy in before keeps the ids, so the deal that is still open can go
    // on once the bag is restored.
    driver.Server().realm.Do([&] { items.clear(); });
    EXPECT_THAT(Agree(other).message, testing::StartsWith("对方已没有所出的物品"));
    driver.Server().realm.Do([&] { items = before; });
    Agree(other);
    // Agree sends the same number again, as no new offer has come. The deal is over, so the
    // repeated answer must not move the goods a second time.
    EXPECT_NE(Agree(other).error, 0);
    driver.Step(0.5f);
    EXPECT_EQ(Holdings::Of(stone), stones + 5);
    // Of his 20 stones 5 have gone, and his one sword has become two. The fee below is taken once,
    // although the deal was refused three times before it went through.
    EXPECT_EQ(Owned(he, stone), 15);
    EXPECT_EQ(Owned(own, sword), swords - 1);
    EXPECT_EQ(Owned(he, sword), 2);
    EXPECT_EQ(Lord().gold, gold - 5000);
}

TEST_F(SocialTest, ADealCountsOnlyForWhatOneHasSeen)
{
    Guest& other = Other();
    Server::Player &own = driver.Player(), &he = other.Player();
    const auto his = [&](int32_t item) -> BagItem&
    { return *Server::FindIn(he.Get<Server::Inventory>().items, &BagItem::itemId, item); };
    // Changes the piece in the server's records while it lies in the deal, without a new offer
    // being made.
    const auto enhance = [&](int32_t lv) { driver.Server().realm.Do([&] { his(sword).lv = lv; }); };
    const int64_t piece = his(sword).id, stones = his(stone).id, swords = Owned(own, sword);
    other.Ask(C2F_PlayerUseDeal{.uid = own.id});
    driver.Step(0.5f);
    Press({"DealHintPanel/F_YesButton", "DealPanel/F_BagItem[0]"});
    const std::string agree = "DealPanel/F_JiaoYiButton";

    struct
    {
        const char* trick;
        std::function<void()> play;
        double delay; // of the line
    } const tricks[] = {
        {"takes it back as one presses", [&] { other.Ask(C2F_PlayerDelDealItem{.id = piece}); }, 0},
        {"offers fewer, on a slow line", [&] { other.Ask(C2F_PlayerDealItem{.id = stones, .num = 1}); }, 3},
        {"spoils it", [&] { enhance(0); }, 0},
    };
    // Each round starts from the same offer, a sword of +7 and 9 stones, and gives the client time
    // to show it. Then the offer changes, and the lord presses 0.2 later. On the slow line he
    // can't even have the change yet.
    for (const auto& [trick, play, delay] : tricks)
    {
        enhance(7);
        other.Ask(C2F_PlayerDealItem{.id = piece, .num = 1});
        other.Ask(C2F_PlayerDealItem{.id = stones, .num = 9});
        driver.Step(1);
        EXPECT_EQ(Read("DealPanel/F_TroopsItems[0]/Corner"), "+7") << "not only of what kind it is";
        driver.Server().SetDelay(delay);
        play();
        driver.Step(0.2f);
        driver.Press(agree);
        driver.Server().SetDelay(0);
        driver.Step(4);
        // The button is still there, so the press was not taken as his word for the changed offer.
        EXPECT_TRUE(WindowControls::IsShown(agree)) << trick;
    }
    enhance(7);
    // Another window usually takes the place of the one before, but an open deal has to stay,
    // because 王安 is still bound to it.
    driver.Open("SlgMailPanel"); // as a late answer does
    driver.Step(0.5f);
    EXPECT_TRUE(WindowControls::IsShown("DealPanel")) << "or the other would wait";
    Press({agree});
    EXPECT_EQ(Agree(other).message, "");
    driver.Step(0.5f);
    // He gives one sword and gets one. 王安 parts with 9 of his 20 stones, which leaves the 11
    // below.
    EXPECT_EQ(Owned(own, sword), swords) << "one for another";
    EXPECT_EQ(Owned(he, stone), 11);
}

TEST_F(SocialTest, WhatIsBeingWrittenOutlivesALateAnswer)
{
    const std::string letter = "SendMailPanel/F_HintInputField", line = "SendMessagePanel/F_BenameInputField";
    const int32_t friendId = static_cast<int32_t>(Other().Player().id);
    driver.Server().SetDelay(2);
    // Its answer comes 2 later and opens GloryDoorPanel, which closes the letter while it is being
    // written.
    ZCommonFunction::Send(C2F_GloryDoorInfo{});
    driver.Open("SendMailPanel");
    driver.Type(letter, "桥修好了");
    driver.WaitFor("GloryDoorPanel");
    EXPECT_FALSE(WindowControls::IsShown("SendMailPanel"));
    // Opened with a reader given, the window must not show the draft of the letter without one.
    // Opened without arguments again, it must.
    driver.Open("SendMailPanel", {false, Other().Player().id, std::string("王安")});
    EXPECT_EQ(Read(letter), "") << "that one is for somebody else";
    driver.Open("SendMailPanel");
    EXPECT_EQ(Read(letter), "桥修好了");
    driver.Type("SendMailPanel/F_NameInputField", "王安");
    driver.Type("SendMailPanel/F_ZiTiInputField", "桥");
    Press({"SendMailPanel/F_SendButton"});
    driver.Step(2);
    EXPECT_FALSE(WindowControls::IsShown("SendMailPanel"));
    // The draft goes once the letter has been sent. The steps before this add up to more than the
    // delay, so the answer is in by now.
    driver.Open("SendMailPanel");
    EXPECT_EQ(Read(letter), "") << "it is sent";

    const std::string said = chat + "F_CantInputField";
    driver.Open("FriendChatPanel");
    Press({chat + "F_Tabs[3]"});
    driver.Type(said, "桥塌了");
    driver.Open("SlgMailPanel");
    driver.Open("FriendChatPanel");
    driver.Step(0.5f);
    // The window opens on another tab than the one he wrote in. The draft belongs to its own
    // channel and must come back there alone.
    EXPECT_EQ(Read(said), "") << "here all would read it";
    Press({chat + "F_Tabs[3]"});
    EXPECT_EQ(Read(said), "桥塌了");

    for (const char* text : {"一", "二"})
    {
        driver.Open("SendMessagePanel", {friendId, std::string("王安")});
        driver.Type(line, text);
        // Compared as a string, because == between two char pointers would compare addresses.
        if (text == std::string("一")) Press({"SendMessagePanel/F_BenameYesButton"});
    }
    // The delay of 2 still holds, so the answer to the first message comes while the second is in
    // the window. It must neither close the window nor empty the field.
    driver.Step(3);
    EXPECT_EQ(Read(line), "二");
}

TEST_F(SocialTest, LettersAlsoReachALordWithALongName)
{
    const std::string name = "司马相如长卿氏", window = "SendMailPanel";
    Guest& she = driver.Other(name);
    const int64_t id = she.Player().id;
    for (const std::string& to : {name, std::to_string(id)})
    {
        driver.Open(window);
        driver.Type(window + "/F_NameInputField", to);
        driver.Type(window + "/F_ZiTiInputField", "桥");
        Press({window + "/F_SendButton"});
        // Typed into the field, her name of seven characters doesn't reach her and the window
        // stays open; her id in the same field does, and the window closes.
        EXPECT_EQ(WindowControls::IsShown(window), to == name);
    }
    driver.Open(window, {false, id, name});
    driver.Type(window + "/F_ZiTiInputField", "又一座桥");
    Press({window + "/F_SendButton"});
    // The letter sent to her id and the one from the window that was opened with her id.
    EXPECT_EQ(she.Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 2);
}

TEST_F(SocialTest, AnOperatorMailsItemsWhichAreClaimedOnce)
{
    Guest& chief = Other();
    const C2F_GMMailSendMsgToUser mail{.uid = Lord().uid, .users = {{.proId = stone, .num = 7}}};
    // The same mail is refused here and accepted below, so the value of eGM set in between is what
    // makes the difference.
    EXPECT_EQ(chief.Ask(mail).message, "没有权限");
    driver.Server().realm.Do([&] { chief.Player().profile->eGM = 4; });
    EXPECT_NE(chief.Ask(C2F_GMMailSendMsgToUser{.uid = Lord().uid, .users = {{.proId = wheat, .num = 7}}}).error, 0)
        << "it would never arrive";
    chief.Ask(mail);
    driver.Step(0.5f);
    EXPECT_EQ(DataManager::Instance().SLGMailRedPointIsAllRead, 1);

    const int32_t stones = Holdings::Of(stone);
    const std::string box = "SlgMailPanel/", first = box + "F_EventListObj[0]";
    DriverCommands::Run(driver, "server delay 1");
    driver.Open("SlgMailPanel");
    // With the page still under way there is nothing to tick, and the press must not disturb what
    // comes. It is pressed again once the first row is there.
    Press({box + "F_AllBtn"}); // before the page has come
    DriverCommands::Run(driver, "server delay 0");
    driver.WaitFor(first);
    // Deleting has to pass over a ticked mail whose items are unclaimed, which is why its row can
    // still be opened. After the claim, the same button removes it without a new tick.
    Press({box + "F_AllBtn", box + "F_DeleteBtn", first + "/S_Button", "SlgMailInfoPanel/F_Claim"});
    EXPECT_FALSE(WindowControls::IsShown("SlgMailInfoPanel/F_Claim"));
    // The mail was sent without a theme, so the list puts these words in its place.
    EXPECT_THAT(WindowControls::Read(first + "/S_Text2"), testing::StartsWith("（无标题）"));
    Press({"SlgMailInfoPanel/F_CloseButton", box + "F_DeleteBtn"});
    EXPECT_EQ(Holdings::Of(stone), stones + 7) << "it wasn't deleted with its gifts";
    EXPECT_FALSE(WindowControls::IsShown(first));
    EXPECT_EQ(DataManager::Instance().SLGMailRedPointIsAllRead, 0);

    // After this his letter must not arrive, even though the window lets him write and send it.
    chief.Ask(C2F_GMBanAccount{.uid = Lord().uid, .state = 3, .day = 1});
    driver.Open("SendMailPanel", {false, chief.Player().id, std::string("王安")});
    driver.Type("SendMailPanel/F_ZiTiInputField", "冤枉");
    Press({"SendMailPanel/F_SendButton"});
    EXPECT_TRUE(chief.Ask(C2F_SlgMailDatas{.index = 1}).datas.empty()) << "he may not speak";
}

TEST_F(SocialTest, AfterTheLastPageIsDeletedTheOneBeforeShows)
{
    // A page holds seven, so the eighth letter stands alone on the second. When it is deleted,
    // page 2 no longer exists, and the window has to go back to the first with its rows 0 to 6.
    for (int i = 0; i < 8; ++i) Other().Ask(C2F_SendMail{.theme = "问候", .uid = Lord().uid});
    const std::string box = "SlgMailPanel/";
    driver.Open("SlgMailPanel");
    driver.Step(0.5f);
    Press({box + "F_RigthButton", box + "F_AllBtn", box + "F_DeleteBtn"});
    EXPECT_EQ(Read(box + "F_IndexText"), "1/1");
    EXPECT_TRUE(WindowControls::IsShown(box + "F_EventListObj[6]"));
    // Removes the request of the first deletion, so that the check below sees the second press
    // alone.
    driver.TakeRequests();
    Press({box + "F_DeleteBtn"});
    EXPECT_THAT(testing::PrintToString(driver.TakeRequests()), testing::Not(testing::HasSubstr("C2S_DelectSLGEvent")))
        << "nothing is ticked any more";
}

TEST_F(SocialTest, ALetterKeepsItsLinesAndItsTagsAreText)
{
    // In the list the theme has a single row, so its line break turns into a space, while the
    // letter itself keeps its break. In both, the brackets come out as ‹ and ›, so that tags are
    // read and not obeyed.
    Other().Ask(C2F_SendMail{.theme = "问候\n<b>", .content = "一\n<size=99>二", .uid = Lord().uid});
    driver.Open("SlgMailPanel");
    driver.Step(0.5f);
    EXPECT_THAT(Read("SlgMailPanel/F_EventListObj[0]/S_Text2"), testing::EndsWith("问候 ‹b›"));
    Press({"SlgMailPanel/F_EventListObj[0]/S_Button"});
    EXPECT_EQ(Read("SlgMailInfoPanel/F_ContentLevelText"), "一\n‹size=99›二");
}

TEST_F(SocialTest, APresentIsNamedInItsReadersLanguage)
{
    Other().Player().profile->ava = 100;
    Other().Ask(C2F_ShopGiveItem{.proId = 1, .num = 2, .name = Lord().userName});
    // The language changes after the present was sent, so its title can't have been fixed then; it
    // has to be put into words when the mail is read.
    langAsset::SetLangAsset(LanguageType::English);
    driver.Open("SlgMailPanel");
    driver.Step(0.5f);
    EXPECT_THAT(Read("SlgMailPanel/F_EventListObj[0]/S_Text2"), testing::EndsWith(">In your bag: Hay cart ×2</color>"))
        << "as nobody writes it";
    // The language outlasts the test and has to be put back for the next. A failed EXPECT above
    // still reaches this line, a failed ASSERT would not.
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
}

TEST_F(SocialTest, WhatCouldNotBeSentCanBeMended)
{
    Other();
    driver.Open("SendMailPanel");
    driver.Type("SendMailPanel/F_ZiTiInputField", "问候");
    driver.Type("SendMailPanel/F_NameInputField", "王安");
    // The letter is sent on a dead line, so the window must stay with all that was typed. In the
    // loop just the name is typed again, and the theme has to be there still.
    driver.Server().Cut();
    driver.Press("SendMailPanel/F_SendButton");
    driver.Step(1.5f);
    for (const char* name : {"查无此人", "王安"})
    {
        // Looks at what came before: in the first round the lost line, in the second a name that
        // nobody has. The last name is right, so the window is closed after the loop.
        EXPECT_TRUE(WindowControls::IsShown("SendMailPanel"));
        driver.Type("SendMailPanel/F_NameInputField", name);
        Press({"SendMailPanel/F_SendButton"});
    }
    EXPECT_FALSE(WindowControls::IsShown("SendMailPanel"));

    // The message to 1 finds no reader and its window stays open for another try; the one to 王安
    // closes it.
    for (const int32_t uid : {1, static_cast<int32_t>(Other().Player().id)})
    {
        driver.Open("SendMessagePanel", {uid, std::string("王安")});
        driver.Type("SendMessagePanel/F_BenameInputField", "你好");
        Press({"SendMessagePanel/F_BenameYesButton"});
        EXPECT_EQ(WindowControls::IsShown("SendMessagePanel"), uid == 1);
    }
}

TEST_F(SocialTest, ARefusedNameIsTakenBack)
{
    const std::string before = Lord().userName;
    Guest& other = Other();
    LogLines log;
    driver.Open("RenamePanel");
    for (const std::string& name : {other.Player().profile->userName, std::string("李白")})
    {
        // Each round checks the one before. In the second, the name that 王安 already has was
        // refused, so the lord must bear his old one again and no tip of success may be in the
        // log.
        EXPECT_EQ(Lord().userName, before);
        EXPECT_THAT(log.Take(), Not(HasSubstr("提示：1294"))); // renamed
        driver.Type("RenamePanel/F_BenameInputField", name);
        Press({"RenamePanel/F_BenameYesButton"});
    }
    EXPECT_EQ(Lord().userName, "李白");
    EXPECT_THAT(log.Take(), HasSubstr("提示：1294"));
}
