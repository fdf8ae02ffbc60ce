/*
 * Connects the game's own network client to a LocalServer in the same process and drives both from
 * one thread under a stepped clock. Nothing moves unless Frame runs, so a test sends over the
 * session and then waits in Await, which turns frames until the message comes or the line ends;
 * Ask does both. Logging in takes two connections: the first yields a key, the second hands it in
 * and stays open as the player's line. The client's network component and opcode table are shared
 * by the whole process, so handlers left there would outlast a test.
 */
#include "server/LocalServer.h"

#include "engine/files/Files.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/LoginVersion.h"
#include "net/NetworkComponent.h"
#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_SettingPassword.h"
#include "protocol/C2F_TavernData.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "protocol/G2C_SendShowTips.h"
#include "tests/LogLines.h"
#include "tests/net/Stepping.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>
#include <set>

/// The game's own connection to a server beside it.
class LocalServerTest : public testing::Test
{
protected:
    LocalServerTest()
    {
        network.Awake(NetworkProtocol::TCP, 2);
        network.ShowTips = [this](const std::string& text) { tips.push_back(text); };
        ZEventManager::Instance().Init();
        events.RegEvent("NetworkError", [this](const Args& args) { errors.push_back(args.Get<int32_t>(0)); });
    }
    ~LocalServerTest() override { network.Dispose(false); }

    void Frame()
    {
        // Ten milliseconds a frame, shared by client, server and timers, so delays cost frames and
        // not real waiting.
        clock.Advance(0.01);
        network.Update();
        server.Update();
        ZTimerController::Machine().Update();
    }

    // Ends the former session first, so that the test holds one line at a time, and returns once
    // the client counts as online.
    void Connect()
    {
        if (session) session->Dispose();
        session = network.Create(server.Address().ToString());
        ASSERT_TRUE(StepUntil([&] { return network.IsOnline; }, [&] { Frame(); }));
    }

    /// The next message of this type, or none when the connection ends before.
    template <IsMessage T>
    std::shared_ptr<const T> Await()
    {
        std::shared_ptr<const T> found;
        OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction(T::Type, {}, [&](const SharedMessage& message)
                                                                      { found = message.As<T>(); });
        // Also ends when the session is disposed of, which leaves found null; tests use that to
        // see a cut line.
        StepUntil([&] { return found || session->IsDisposed(); }, [&] { Frame(); });
        // Replaces the handler above, which refers to a local variable: a later message of this
        // type would write to it after it is gone.
        OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction(T::Type, {}, [](const SharedMessage&) {});
        return found;
    }

    template <IsMessage Request>
    typename Request::Reply Ask(Request request)
    {
        // The reply can't be missed although its handler is set only afterwards, since nothing is
        // delivered before a frame runs.
        session->Call(request);
        const auto reply = Await<typename Request::Reply>();
        // Stands for a missing reply with -1, so it can't be taken for success, which is 0.
        return reply ? *reply : typename Request::Reply{.error = -1};
    }

    // Leaves the session on the second connection, so requests that follow come from the player
    // logged in here.
    G2C_LoginGate LogIn(const std::string& device)
    {
        Connect();
        const R2C_Login realm = Ask(C2R_Login{.device = device, .version = loginVersion});
        EXPECT_EQ(realm.address, server.Address().ToString());
        Connect();
        return Ask(C2G_LoginGate{.key = realm.key});
    }

    // The clock comes before the server, and so does the folder it is given; members end in
    // reverse order, so both outlive it.
    SteppedClock clock;
    TempFolder folder;
    LocalServer server{NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder.path};
    NetworkComponent& network = NetworkComponent::Instance();
    std::shared_ptr<Session> session;
    MsgMesh events;
    std::vector<std::string> tips;
    std::vector<int32_t> errors;
};

TEST_F(LocalServerTest, KnowsItsPlayersAgain)
{
    Connect();
    // The heartbeat's error serves as a mark of where the line stands: 1 before the gate, 2 once
    // let in, and 4 after being turned away.
    EXPECT_EQ(Ask(C2R_Heartbeat{}).error, 1) << "the realm";
    EXPECT_NE(Ask(C2G_LoginGate{.key = 5}).error, 0);
    EXPECT_NE(Ask(C2F_CreateRole{.userName = "nobody"}).error, 0);

    const G2C_LoginGate fresh = LogIn("device-1");
    EXPECT_EQ(fresh.error, 0);
    EXPECT_EQ(fresh.userName, "");
    EXPECT_EQ(Ask(C2R_Heartbeat{}).error, 2) << "the gate";
    EXPECT_EQ(Ask(C2F_CreateRole{.userName = "王安", .nationId = 2}).userName, "王安");

    EXPECT_NE(LogIn("device-2").id, fresh.id);
    EXPECT_EQ(LogIn("device-1").userName, "王安");
    Connect();
    // Without a version the login is answered with a request to update.
    EXPECT_EQ(Ask(C2R_Login{.device = "device-1"}).message, "请更新游戏 Please update the game");
}

TEST_F(LocalServerTest, AGameThatLogsInByItselfGivesWayToAnotherDevice)
{
    struct Case
    {
        const char* localDevice;
        int32_t number;
        bool isLetIn;
        double cutFor = 0; // seconds that the line before has been broken for; 0: it seems to be alive
    };
    // A positive number is a login by hand, which takes over; a negative one is the game's own.
    // The phone's -2 may follow its 1, but the desk's -3 must not push out the phone. After 4 the
    // desk holds the place, so the phone's -5 fails one second after a cut, while -7 succeeds once
    // the desk has been gone for 60.
    for (const Case& one : {Case{"phone", 1, true},
                            {"phone", -2, true},
                            {"desk", -3, false},
                            {"desk", 4, true},
                            {"phone", -5, false, 1},
                            {"desk", -6, true},
                            {"phone", -7, true, 60}})
    {
        if (one.cutFor > 0)
        {
            server.Cut();
            clock.Advance(one.cutFor);
        }
        // Connect would dispose of a session it still finds, and the old line has to seem alive to
        // the server.
        session = nullptr;
        // Otherwise Connect's wait would be over at once, on the state left by the line before.
        network.IsOnline = false;
        Connect();
        // Sent directly and not through Ask, because the test chooses the rpcId itself and its
        // sign decides the case.
        session->Send(C2R_Login{
            .device = "device", .localDevice = one.localDevice, .version = loginVersion, .rpcId = one.number});
        const int64_t key = Await<R2C_Login>()->key;
        Connect();
        EXPECT_EQ(Ask(C2G_LoginGate{.key = key}).error == 0, one.isLetIn) << one.number;
        EXPECT_EQ(Ask(C2R_Heartbeat{}).error, one.isLetIn ? 2 : 4) << one.number;
    }
}

// A payment is known by its number, and that must be remembered for the phone even after the desk
// has made many others.
TEST_F(LocalServerTest, TakesAPaymentOnceHoweverMuchAnotherDeviceHasAskedSince)
{
    const auto sit = [&](const char* localDevice)
    {
        Connect();
        session->Send(C2R_Login{.device = "device", .localDevice = localDevice, .version = loginVersion, .rpcId = 1});
        const int64_t key = Await<R2C_Login>()->key;
        Connect();
        return Ask(C2G_LoginGate{.key = key}).id;
    };
    const auto pay = [&](int32_t number)
    {
        session->Send(C2G_MinusGold{.gold = 10, .state = 1, .rpcId = number});
        ASSERT_TRUE(Await<G2C_MinusGold>());
    };
    const Server::Profile& lord = *server.realm.Find(sit("phone"))->profile;
    Ask(C2F_CreateRole{.userName = "王安"});
    const int32_t gold = lord.gold;
    pay(-1);
    sit("desk");
    // Numbers -100 to -31 are seventy payments. With the phone's first that makes 71 of 10 gold,
    // and the repeated -1 must be answered without being charged again.
    for (int32_t number = -100; number < -30; ++number) pay(number);
    sit("phone");
    pay(-1); // the answer was lost
    EXPECT_EQ(lord.gold, gold - 71 * 10);
}

TEST_F(LocalServerTest, KeepsSeveralAccountsForADevice)
{
    const int64_t first = LogIn("device").id;
    Ask(C2F_CreateRole{.userName = "王安"});
    Ask(C2F_SettingPassword{.password = "secret"});
    EXPECT_EQ(Ask(C2F_NewCreateAccoun{}).error, 0);
    // The same device now leads to the new account, as the one made last has become its current
    // one.
    const G2C_LoginGate second = LogIn("device");
    EXPECT_NE(second.id, first);
    const F2C_NewAccounList accounts = Ask(C2F_NewAccounList{});
    ASSERT_EQ(accounts.accounItemList.size(), 2u);
    EXPECT_EQ(accounts.accounItemList[0].userName, "王安");

    EXPECT_EQ(Ask(C2F_UseCreateAccoun{.uid = first}).error, 0);
    EXPECT_EQ(LogIn("device").ava, 70) << "the second account had its price";
    EXPECT_EQ(Ask(C2F_NewCreateAccoun{}).error, 0);
    // The first account and two more make three, so a fourth is refused.
    EXPECT_NE(Ask(C2F_NewCreateAccoun{}).error, 0) << "the list shows three";

    LogIn("other");
    // Knowing the uid is not enough on another device; it takes the password, compared with regard
    // to case.
    EXPECT_NE(Ask(C2F_UseCreateAccoun{.uid = first}).error, 0);
    EXPECT_NE(Ask(C2F_account_login_id{.uid = second.id, .password = ""}).error, 0) << "it has no password";
    EXPECT_NE(Ask(C2F_account_login_id{.uid = first, .password = "Secret"}).error, 0);
    // The reply names a device, and logging in with that one leads to the first account.
    EXPECT_EQ(LogIn(Ask(C2F_account_login_id{.uid = first, .password = "secret"}).device).id, first);
    // The password must not stand in the account's file as typed. A missing file would throw in
    // value() and not pass unnoticed.
    EXPECT_EQ(Files::Read(folder / fmt::format("players/{}/Account.json", first)).value().find("secret"),
              std::string::npos);
}

TEST_F(LocalServerTest, DoesWhatItIsTold)
{
    LogIn("device");
    Ask(C2F_CreateRole{.userName = "王安"});
    // Makes the server refuse this type with error 7 and a text that the client shows as a tip;
    // error 0 lifts it again.
    server.Refuse(C2F_TavernData::Type, 7, "taken");
    EXPECT_EQ(Ask(C2F_TavernData{}).error, 7);
    EXPECT_EQ(tips, std::vector<std::string>{"taken"});
    server.Refuse(C2F_TavernData::Type, 0);
    EXPECT_EQ(Ask(C2F_TavernData{}).error, 0);

    server.SetDelay(3);
    const double asked = Time::RealSeconds();
    Ask(C2R_Heartbeat{});
    EXPECT_GE(Time::RealSeconds() - asked, 3);
    server.SetDelay(0);

    server.Push(G2C_SendShowTips{.content = "hello"});
    EXPECT_EQ(Await<G2C_SendShowTips>()->content, "hello");

    server.Cut();
    // Nothing was pushed, so the wait can end without a message, which is what the cut line
    // causes.
    EXPECT_FALSE(Await<G2C_SendShowTips>());
    server.Stop();
    // Connect can't be used here, as it insists on getting online.
    session = network.Create(server.Address().ToString());
    EXPECT_FALSE(Await<G2C_SendShowTips>());
    server.Start();
    EXPECT_EQ(LogIn("device").error, 0);
    // Exactly two, in this order: the cut line and the stopped server. Sessions that the test
    // itself ends must report nothing.
    EXPECT_EQ(errors, (std::vector<int32_t>{ErrorCode::ERR_PeerDisconnect, ErrorCode::ConnectionRefused}));
}

/// Whatever a client may ask has one answer, and no rule trips over a request without content.
TEST_F(LocalServerTest, AnswersEveryRequest)
{
    LogIn("device");
    Ask(C2F_CreateRole{.userName = "王安"});
    LogLines log;
    std::set<const MessageType*> awaited; // some of them are also pushed, and so come twice
    for (const MessageType* type : AllMessageTypes())
    {
        // Passes over types that expect no reply and those with opcodes above 10000; the second
        // loop must skip the same ones.
        if (!type->reply || type->opcode > 10'000) continue;
        awaited.insert(type);
        // Filed under the request but removed by its reply, so what is left at the end are
        // requests without an answer.
        OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction(
            *type->reply, {}, [&awaited, type](const SharedMessage&) { awaited.erase(type); });
        session->Send(SharedMessage(*type));
    }
    // Guards against passing with an empty list: no frame has run yet, so each request sent is
    // still in the set.
    EXPECT_GT(awaited.size(), 400u);
    StepUntil([&] { return awaited.empty() || session->IsDisposed(); }, [&] { Frame(); });
    for (const MessageType* type : awaited) ADD_FAILURE() << "no answer to " << type->name;

    const std::string lines = log.Take();
    EXPECT_THAT(lines, testing::Not(testing::HasSubstr("E server")));
    for (const MessageType* type : AllMessageTypes())
    {
        if (!type->reply || type->opcode > 10'000) continue;
        const auto rules = std::ranges::count(Server::AllRules(), type, &Server::Rule::request);
        EXPECT_LE(rules, 1) << type->name;
        // The log must name a request exactly when it has no rule. The line break keeps a name
        // from matching a longer one that begins with it.
        EXPECT_EQ(lines.find(fmt::format("no rule for {}\n", type->name)) != lines.npos, rules == 0) << type->name;
    }
}
