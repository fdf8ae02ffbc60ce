/*
 * Plays the way from the program's start through the login into the city by pressing named
 * controls and stepping time through Driver. The fixture begins the driver; a test then calls
 * Connect to stop at the login, or Driver::EnterCity to go the whole way, and ExpectCity checks
 * the arrival. Outcomes are read from the shown controls, from singletons such as CityManage and
 * NetworkComponent, and from the requests and events taken from the driver. Between these steps a
 * test stops the server, delays or refuses its answers, or changes the settings. The AloneTest
 * cases make their settings first and build their own Driver afterwards.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "config/tables/ClientTables.h"
#include "engine/files/Settings.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "login/StartLogin.h"
#include "net/NetworkComponent.h"
#include "protocol/C2R_Login.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "tests/LogLines.h"
#include "tests/net/Peer.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using WindowControls::Read;

/// From the program's start into the city.
class RoadTest : public testing::Test
{
protected:
    RoadTest()
    {
        // GoogleTest makes a new fixture for each test, so no test goes on with the driver of
        // another. A failed EXPECT in here is reported, but the test body still runs.
        driver.Begin();
        EXPECT_TRUE(WindowControls::IsShown("ZLoadingPlane/F_HiddlePlane"));
    }
    // Returns right after the press without waiting for an answer, so the caller has to wait for
    // what should come: WaiPayPanel if the server is gone, F_SecletCamp for a player without a
    // role, F_RoleInfo for a known one.
    void Connect()
    {
        driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
        driver.Press("LoadLoginPanel/F_SeverStartButton");
    }
    void ExpectCity()
    {
        EXPECT_EQ(Scene::Active().Name(), "City");
        EXPECT_FALSE(WindowControls::IsShown("LoadLoginPanel"));
        EXPECT_TRUE(WindowControls::IsShown("MainUIPanel"));
    }

    Driver driver;
};

TEST_F(RoadTest, ANewPlayerAndHisReturn)
{
    driver.EnterCity();
    ExpectCity();
    EXPECT_TRUE(StartLogin::isStartGame);
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr("C2F_CreateRole")));
    EXPECT_EQ(CityManage::Instance().mUserData.userName, "沈括");

    // The same player comes back, so the server already has his role and none may be created. This
    // relies on the first C2F_CreateRole being gone from the recorded requests by now.
    driver.Restart();
    driver.EnterCity();
    ExpectCity();
    EXPECT_FALSE(StartLogin::isStartGame);
    EXPECT_THAT(driver.TakeRequests(), Not(Contains(HasSubstr("C2F_CreateRole"))));
}

TEST_F(RoadTest, AsksToBeConnectedOverUdpToo)
{
    Peer server;
    // The address has to be set before the login, and the expected datagram can only be built
    // after it, when the uid is known. The cast keeps the low 32 bits of the uid. Other datagrams
    // may arrive too, hence Contains.
    Settings::Set("server.udp=" + server.LocalAddress().ToString());
    driver.EnterCity();
    std::vector<Datagram> received;
    server.TakeInto(received);
    EXPECT_THAT(received, Contains(Write(1, {static_cast<uint32_t>(CityManage::Instance().mUserData.uid)})));
}

TEST_F(RoadTest, TheServerIsGoneDuringTheLogin)
{
    driver.Server().Stop();
    Connect();
    driver.WaitFor("WaiPayPanel");
    driver.Step(20);
    driver.Press("WaiPayPanel/F_Back");
    driver.Step(10);
    driver.Press("LoadLoginPanel/F_UseSeverButton"); // another one may be there
    // Rows count from 0, so this is the second server of the list.
    driver.Press("ServerListPanel/F_FuImage[1]/S_Button");
    EXPECT_EQ(Read("LoadLoginPanel/F_SeverNameText"), "长安");
    // The server comes back only after the wait was given up and another server chosen. If the
    // abandoned attempt were still trying, it would get through within these ten seconds and
    // IsOnline would be true.
    driver.Server().Start();
    driver.Step(10);
    EXPECT_FALSE(NetworkComponent::Instance().IsOnline) << "the first one is no longer wanted";
    EXPECT_FALSE(WindowControls::IsShown("WaiPayPanel"));
    driver.EnterCity();
    ExpectCity();
}

TEST_F(RoadTest, AWrongServerLeavesTheChoiceOfAnother)
{
    driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
    // Row 1 is the default and has an address that leads nowhere; row 2 leaves the address and the
    // default empty. The tables are replaced after the login panel has come up but before Connect
    // presses the button, so the press goes to row 1 without any choice by the player.
    ServerDataAsset::ResetTables("servers\nid,name,testipname,defaults,recommends\n1,wrong,nowhere,1,1\n2,right,,,1");
    Connect();
    // Read without a step in between: the refusal has to be told at once, not after a timeout.
    EXPECT_THAT(Read("NormalTips/F_Item[0]/S_Text"), HasSubstr("请选择其他服务器"));
    driver.Step(10);
    driver.Press("LoadLoginPanel/F_UseSeverButton");
    driver.Press("ServerListPanel/F_FuImage[1]/S_Button");
    driver.EnterCity();
    ExpectCity();
}

TEST_F(RoadTest, AMissedUpdateIsAnnouncedAtTheLogin)
{
    // Sent while the program is still starting, long before a player could answer. The dialog may
    // come later, so it is waited for.
    PlayerManager::Send("DownloadFailed", {2, std::string("更新下载失败，游戏以原有版本运行。")});
    driver.WaitFor("SecondTimeConfirmPanel");
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), HasSubstr("更新下载失败"));
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    driver.EnterCity();
    ExpectCity();
}

/// As when his account has been brought back to another device while the line was cut.
TEST_F(RoadTest, WhoFindsAnotherLordInHisPlaceKeepsHisCityAndEndsTheGame)
{
    driver.EnterCity();
    const int64_t own = CityManage::Instance().mUserData.uid;
    for (const char* button : {"MainUIPanel/F_BuildBtn", "BuildingItemPanel/Tab1/S_SelectTypeBtn",
                               "BuildingItemPanel/F_Item[0]/S_Button"}) // which he is about to place
        driver.Press(button);
    // Doubled braces are fmt's way to write single ones: with own = 7 the pushed text is {"id":8}.
    // The differing id is what marks the answer as another lord's.
    DriverCommands::Run(driver, fmt::format("push G2C_LoginGate {{\"id\":{}}}", own + 1));
    driver.WaitFor("RemoteLoginPanel");
    // The foreign id must not get into the user data, or his city would go on under the other's
    // uid.
    EXPECT_EQ(CityManage::Instance().mUserData.uid, own);
    driver.Step(6);
    EXPECT_TRUE(driver.HasEnded());
}

TEST_F(RoadTest, ARefusedLoginCanBeTriedAgainAtOnce)
{
    // Code 1 makes the server refuse this request type with the given text, and code 0 lifts the
    // refusal. No step lies between the two calls of Connect, so the start button has to be usable
    // again right after the refusal.
    driver.Server().Refuse(C2R_Login::Type, 1, "维护中");
    Connect();
    driver.Server().Refuse(C2R_Login::Type, 0);
    Connect();
    driver.Step(1);
    EXPECT_TRUE(WindowControls::IsShown("LoadLoginPanel/F_SecletCamp"));
}

TEST_F(RoadTest, WhoLeavesAServerIsLeftAlone)
{
    Connect();
    driver.WaitFor("LoadLoginPanel/F_ExitButton");
    driver.Press("LoadLoginPanel/F_ExitButton");
    // Long enough for an attempt to reconnect, or for a waiting panel, to show itself if leaving
    // had not ended the connection for good.
    driver.Step(10);
    EXPECT_FALSE(NetworkComponent::Instance().IsOnline);
    EXPECT_FALSE(WindowControls::IsShown("WaiPayPanel"));
    driver.EnterCity();
    ExpectCity();
}

TEST_F(RoadTest, OnlyGoodNamesReachTheServer)
{
    Connect();
    driver.WaitFor("LoadLoginPanel/F_SecletCamp");
    const struct
    {
        // Spaces are taken out of names: "a b c d e f" is stored as abcdef, and two wide spaces
        // leave nothing. "a b" is too short while 沈括 passes with two characters, so the length is
        // no plain count of characters. A city name may have seven characters but not eight. The
        // good row has to be last, because it creates the role and ends the form.
        const char *name, *city, *told;
    } cases[] = {{"\u3000\u3000", "山水城", "提示：名字不能为空"},
                 {"a b", "山水城", "提示：名字长度不能小于"},
                 {"沈括", "一二三四五六七八", "提示：城名长度不能大于"},
                 {"a b c d e f", "一二三四五六七", "提示：创建角色成功"}};
    for (const auto& [name, city, told] : cases)
    {
        // New for each case, so that a message from an earlier row can't satisfy this one.
        LogLines log;
        driver.Type("LoadLoginPanel/F_IDInputField", name);
        driver.Type("LoadLoginPanel/F_CityIDInputField", city);
        driver.Press("LoadLoginPanel/F_SecletEnterGameButton");
        EXPECT_THAT(log.Take(), HasSubstr(told));
    }
    // Four presses but one request: the three refused rows must be stopped before anything is
    // sent.
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr("C2F_CreateRole")).Times(1));
    const UserData& lord = CityManage::Instance().mUserData;
    EXPECT_EQ(lord.userName, "abcdef");
    EXPECT_EQ(lord.cityName, "一二三四五六七");
    EXPECT_NE(lord.headicon, 0) << "he has the face that was chosen";
}

TEST_F(RoadTest, ALoginWhileTheCityLoadsOffersNoSecondStart)
{
    driver.EnterCity();
    driver.Restart();
    Connect();
    driver.WaitFor("LoadLoginPanel/F_RoleInfo");
    driver.Press("LoadLoginPanel/F_LoginBtn");
    // The profile arrives once more while the city is loading, which must not bring the start
    // button back.
    driver.Server().Push(*driver.Player().profile);
    driver.Step(0.2f);
    // Makes sure that loading is still under way. Once it was over, the missing button would prove
    // nothing.
    ASSERT_TRUE(WindowControls::IsShown("LoadLoginPanel/F_Slider"));
    EXPECT_FALSE(WindowControls::IsShown("LoadLoginPanel/F_LoginBtn"));
}

TEST_F(RoadTest, AnotherAccountIsAnotherPlayer)
{
    driver.EnterCity();
    const int64_t first = CityManage::Instance().mUserData.uid;
    driver.Restart();
    Connect();
    driver.WaitFor("LoadLoginPanel/F_RoleInfo");

    driver.Press("LoadLoginPanel/F_NewAccButton");
    driver.WaitFor("AccountListPanel/F_MItem[0]/S_Button");
    EXPECT_THAT(Read("AccountListPanel/F_MItem[0]/S_Name"), HasSubstr("沈括"));
    // The row after the known account is the one that offers a new one. Its player has no role
    // yet, so the form for creating one has to come up.
    driver.Press("AccountListPanel/F_MItem[1]/S_NewButton");
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    driver.WaitFor("LoadLoginPanel/F_SecletCamp");
    EXPECT_NE(CityManage::Instance().mUserData.uid, first);
}

TEST_F(RoadTest, TheLineIsCutForTenMinutes)
{
    driver.EnterCity();
    driver.Server().Stop();
    driver.Step(0.5f);
    driver.Press("MainUIPanel/F_ZlButton");
    driver.Press("MainUIPanel/F_ZLScrollView[4]/S_Button");
    driver.Step(0.5f);
    EXPECT_THAT(Read("NormalTips/F_Item[0]/S_Text"), HasSubstr("无网络")) << "what he asks for never leaves";
    // Ten minutes pass without a server. The tip from the press above has to go, and no failed
    // heartbeat may put up another.
    driver.Step(600);
    EXPECT_FALSE(WindowControls::IsShown("NormalTips")) << "heartbeats fail in silence";
    driver.Server().Start();
    // Within these ten seconds the client has to find the server and log in by itself; the test
    // presses nothing.
    driver.Step(10);
    EXPECT_TRUE(NetworkComponent::Instance().IsOnline);
    EXPECT_THAT(driver.TakeEvents(), Contains(HasSubstr("G2C_LoginGate")));
    EXPECT_FALSE(WindowControls::IsShown("WaiPayPanel"));
}

TEST_F(RoadTest, TheServerIsRestartedDuringAPayment)
{
    driver.EnterCity();
    // A reference, so later reads show what the new login has brought, while gold below keeps the
    // old amount.
    const UserData& user = CityManage::Instance().mUserData;
    const int32_t gold = user.gold;
    RoleManager::Instance().SetResToBag(10009, 5);
    const auto pay = [&](int32_t price) { PlayerManager::Send("UseAddGoldChangeEvent", {price, false}); };
    // The answer is held back for five seconds and the server stops after one, so the charge is
    // made but its answer is lost.
    driver.Server().SetDelay(5);
    pay(300);
    driver.Step(1);
    driver.Server().Stop(); // it has charged, but not said so
    driver.WaitFor("WaiPayPanel");

    // Without this the answers to the new login would be delayed as well.
    driver.Server().SetDelay(0);
    driver.Server().Start();
    driver.Step(10);
    ExpectCity();
    EXPECT_FALSE(WindowControls::IsShown("WaiPayPanel"));
    EXPECT_EQ(user.gold, gold - 300);
    EXPECT_EQ(RoleManager::Instance().mDataBag.GetItemNumble(10009), 5);
    // Spends all that is left. With 1000 gold at first, 700 remain; if the lost 300 were still set
    // aside, only 400 could be spent and this payment would be refused.
    pay(user.gold);
    driver.Step(1);
    EXPECT_EQ(user.gold, 0) << "the lost payment no longer counts against the purse";
}

/// One store lets beginners play alone.
TEST(AloneTest, ABeginnerNeedsNoServer)
{
    Settings::Set("build.gamePlatform=2");
    Settings::Set("build.gameOperation=0");
    Driver driver;
    driver.Begin();
    driver.WaitFor("LoadLoginPanel/F_LoginBtn");
    driver.Press("LoadLoginPanel/F_LoginBtn");
    driver.WaitFor("MainUIPanel");
    EXPECT_THAT(driver.TakeRequests(), testing::IsEmpty());
}

TEST(AloneTest, ElsewhereHeLogsInWithoutChoosingAServer)
{
    // The same gameOperation as above but without gamePlatform=2, so here the login has to go
    // through a server. The test relies on that value not being left over from the one before.
    Settings::Set("build.gameOperation=0");
    Driver driver;
    driver.EnterCity();
    EXPECT_EQ(CityManage::Instance().mUserData.userName, "沈括");
}
