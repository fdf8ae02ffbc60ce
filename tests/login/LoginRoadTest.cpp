/*
 * Follows the client from its first login through lost lines, refusals, heartbeats and a second
 * device, down to what single replies change in the player's data. Some tests play against the
 * server of the fixture and wait for events; others hand a message straight to the dispatcher with
 * Arrive and look at the records at once. Connection, network and city are shared instances, so a
 * test sets or clears what it compares.
 */
#include "tests/login/LoginFixture.h"

#include "common/Requests.h"
#include "config/DataManager.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_TavernData.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "protocol/F2C_DengJi.h"
#include "protocol/F2C_max_Level.h"
#include "protocol/F2C_OpenMonthCard.h"
#include "protocol/F2C_UnionAddEio.h"
#include "protocol/G2C_ChangeUserData.h"
#include "protocol/G2C_LoginGate.h"
#include "server/Guest.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

class LoginRoadTest : public LoginFixture
{
protected:
    // Hands the message to its handlers as if it had come over the line; its effects can be
    // checked as soon as this returns.
    template <IsMessage T>
    void Arrive(T message)
    {
        OpcodeTypeComponent::Instance().GoAction(std::make_shared<T>(std::move(message)));
    }
};

TEST_F(LoginRoadTest, LeadsOverTheRealmToTheGate)
{
    Connect();
    EXPECT_EQ(user.uid, 10001);
    EXPECT_EQ(user.crystal, 100);
    EXPECT_EQ(user.x, 100);
    EXPECT_NEAR(static_cast<double>(PlayerManager::NetworkMilliseconds()), Time::UnixMilliseconds(), 1000);

    ZCommonFunction::Send(C2F_CreateRole{.userName = "王安", .nationId = 2});
    Until("F2C_CreateRole");
    EXPECT_EQ(user.userName, "王安");
    EXPECT_EQ(user.nationId, 2);
}

TEST_F(LoginRoadTest, BeginsAgainAfterTheLineWasCut)
{
    Connect();
    // Emptied, so that the uid checked below can only come from the second login.
    user = {};
    const int64_t key = connection.loginKey;
    server.Cut();
    Until("NetworkError");
    EXPECT_FALSE(network.IsOnline);

    connection.ReconnectionNetwork();
    EXPECT_THAT(Until("G2C_LoginGate"), HasSubstr("ReconnectionNetwork"));
    EXPECT_EQ(connection.reconnectionCount, 1);
    EXPECT_NE(connection.loginKey, key);
    EXPECT_EQ(user.uid, 10001);

    // Without a start address there is nowhere to go back to, and the call ends the session
    // instead of dialling.
    connection.startServerIPAndPort.clear(); // the player leaves
    connection.ReconnectionNetwork();
    EXPECT_TRUE(network.mFirstSession->IsDisposed());
}

/// Of items there are so many that the login tells them in several messages; of heroes none are left to tell of.
TEST_F(LoginRoadTest, WhatWentWhileTheLineWasCutGoesAndTheRestStaysTheSame)
{
    constexpr int64_t itemCount = 3000;
    Connect();
    CityManage& city = CityManage::Instance();
    Server::Player& player = *server.realm.Find(user.uid);
    // Edits the player's items and heroes on the server's side, within its own Do, while the
    // client knows nothing of it.
    auto change = [&](auto work)
    { server.realm.Do([&] { work(player.Get<Server::Inventory>().items, player.Get<Server::Heroes>().heroes); }); };
    change(
        [](auto& items, auto& heroes)
        {
            items.clear();
            for (int64_t id = 1; id <= itemCount; ++id)
                items.push_back({.itemId = 16111, .num = 1, .id = id, .bagType = Server::kInBag});
            heroes = {{.id = 1}};
        });
    ASSERT_TRUE(StepUntil([&] { return city.GetItemble(itemCount) && city.GetHeroble(1); }, [&] { Frame(); }));
    // Kept to compare later: the item must be updated in place, so that whoever holds it sees the
    // new number.
    const auto last = city.GetItemble(itemCount);
    server.Cut();
    Until("NetworkError");

    change(
        [](auto& items, auto& heroes)
        {
            // Item 1 goes and item 3000 now counts 7, so the client must drop one, change one and
            // end with 2999.
            items.erase(items.begin());
            items.back().num = 7;
            heroes.clear();
        });
    connection.ReconnectionNetwork();
    // The space in front asks for an event before this one and keeps out longer names that end
    // alike.
    Until(" M2C_InformFiefBagItemData");
    EXPECT_EQ(city.feifBagItemList.size(), static_cast<size_t>(itemCount - 1));
    EXPECT_EQ(city.GetItemble(itemCount), last);
    EXPECT_EQ(last->num, 7);
    EXPECT_TRUE(city.mHeroInfoList.empty());
}

TEST_F(LoginRoadTest, ARefusalChangesNothing)
{
    server.Refuse(C2R_Login::Type, ErrorCode::ERR_AccountOrPasswordError, "wrong");
    std::string tip;
    network.ShowTips = [&](const std::string& text) { tip = text; };
    connection.serverIPAndPort = server.Address().ToString();
    connection.FirstConnectNetwork();
    EXPECT_TRUE(StepUntil([&] { return !tip.empty(); }, [&] { Frame(); }));
    // The refusal neither resets the state nor closes the line.
    EXPECT_EQ(connection.mServerEnum, ServerType::Login);
    EXPECT_TRUE(network.IsOnline);
}

/// Only the gate lets the player build; a line that stays at the realm has lost its way.
TEST_F(LoginRoadTest, HeartbeatsTellWhoAnswers)
{
    connection.CloseNetwork(ServerType::Gate);
    EXPECT_EQ(connection.mServerEnum, ServerType::None) << "there is none to close";

    Connect();
    Arrive(R2C_Heartbeat{});
    Until("HeartbeatEventKey");
    // Error 2 is no failure here: it tells that the gate has answered.
    Arrive(R2C_Heartbeat{.error = 2});
    EXPECT_EQ(connection.mGatewayEnum, ServerGatewayType::Gate);
    EXPECT_GT(DataManager::Instance().reconnectCountTime, 0);

    // The first 1 is forgiven, and the 2 after it doesn't wipe it out: the second 1 closes the
    // line.
    for (const int32_t kind : {1, 2, 1})
    {
        EXPECT_TRUE(network.IsOnline);
        Arrive(R2C_Heartbeat{.error = kind});
    }
    EXPECT_FALSE(network.IsOnline);
    EXPECT_EQ(connection.mServerEnum, ServerType::None);
}

TEST_F(LoginRoadTest, AnAccountThatIsOpenedElsewhereLeaves)
{
    Connect();
    clock.Advance(60);
    const Guest elsewhere(server, device);
    Frame();
    ZCommonFunction::Send(C2F_TavernData{});
    ZCommonFunction::Send(C2R_Heartbeat{});
    // The request for the tavern went out after the other device had come, so no answer to it may
    // arrive before the kick.
    EXPECT_THAT(Until("KickOffEvent"), Not(HasSubstr("F2C_TavernData")));
    // Once kicked off, the game doesn't come back by itself, or two devices would throw each other
    // out in turns.
    connection.ReconnectionNetwork();
    EXPECT_FALSE(network.IsOnline);
}

TEST_F(LoginRoadTest, AGameThatWakesUpLeavesTheNewerDeviceAlone)
{
    Connect();
    server.Cut();
    Until("NetworkError");
    Guest elsewhere(server, device);
    // As above, error 2 means that the other device is still at the gate.
    const auto isThere = [&] { return elsewhere.Ask(C2R_Heartbeat{}).error == 2; };
    connection.ReconnectionNetwork();
    const auto isAtGate = [&] { return connection.mServerEnum == ServerType::Gate && network.IsOnline; };
    ASSERT_TRUE(StepUntil(isAtGate, [&] { Frame(); }));
    ZCommonFunction::Send(C2R_Heartbeat{});
    Until("KickOffEvent");
    EXPECT_TRUE(isThere());

    // A login of his own choice does displace the other device, unlike the reconnection before.
    Connect(); // he chooses the server himself
    EXPECT_FALSE(isThere());
}

TEST_F(LoginRoadTest, TheProfileFollowsTheServer)
{
    Arrive(G2C_LoginGate{.id = 5, .x = 3, .y = 4, .eraId = 0});
    // An x of 0 means that no place was sent: the y of 9 is dropped with it, and 3 and 4 stay. The
    // era of 0 becomes 1.
    Arrive(G2C_LoginGate{.id = 5, .x = 0, .y = 9, .eraId = 0});
    EXPECT_EQ(user.x, 3);
    EXPECT_EQ(user.y, 4);
    EXPECT_EQ(user.eraId, 1);

    const UserData before = user;
    // The state says which field counts. With 7 the name is ignored; below, 1 sets the player's
    // name, 6 the city's, 5 the warehouse and 2 a hero's.
    Arrive(G2C_ChangeUserData{.name = "a", .state = 7, .unIndex = 3});
    EXPECT_EQ(user.userName, before.userName);
    Until("ChangeHeadIconUIEvent");
    Arrive(G2C_ChangeUserData{.icon = 9, .name = "a", .state = 1});
    Arrive(G2C_ChangeUserData{.name = "b", .state = 6});
    Arrive(G2C_ChangeUserData{.state = 5, .unIndex = 2});
    // Fetched before the message, so the new name has to reach this very record.
    const auto hero = CityManage::Instance().GetHero(5);
    Arrive(G2C_ChangeUserData{.heroId = 5, .heroName = "c", .state = 2});
    EXPECT_EQ(hero->name, "c");
    EXPECT_EQ(user.userName, "a");
    EXPECT_EQ(user.headicon, 9);
    EXPECT_EQ(user.cityName, "b");
    EXPECT_EQ(user.warehouseIndex, 2);
}

/// Windows may be closed by then; here there are none.
TEST_F(LoginRoadTest, WhatAReplyBringsNeedsNoWindow)
{
    constexpr int32_t moreLand = 5;
    Arrive(F2C_OpenMonthCard{.state = moreLand});
    EXPECT_TRUE(user.Isdtkd);
    Arrive(F2C_DengJi{.lv = 7});
    EXPECT_EQ(user.lv, 7);
    // The message carries no level; its arrival alone sets 45 and the flag.
    Arrive(F2C_max_Level{});
    EXPECT_EQ(std::pair(user.lv, user.libertybuild), std::pair(45, 1));
    // The union is optional and has to exist before its gold can be told.
    auto& own = CityManage::Instance().mUnion.emplace();
    Arrive(F2C_UnionAddEio{.num = 500, .momey = 30});
    EXPECT_EQ(std::pair(own.gold, own.ownMoney), std::pair(500, 30));
}
