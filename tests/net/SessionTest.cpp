/*
 * Runs the game's network component against a TService on the local machine, over real TCP.
 * StepUntil updates both ends and the timers until a condition holds, because packets and
 * connections need several rounds to get across. Callbacks note events, tips, handled replies and
 * the requests that reach the server, and the tests compare these notes. The component, the
 * dispatch and the click flag are shared by the whole process, so a test has to leave them fit for
 * the next one.
 */
#include "net/Session.h"
#include "battle/units/skills/SkillRequests.h"

#include "engine/input/PointerInput.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/ErrorCode.h"
#include "net/NetworkComponent.h"
#include "net/transports/ByteHelper.h"
#include "net/transports/TService.h"
#include "protocol/C2F_RenameName.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/Codec.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

/// The game's main session, and a server that the test plays packet by packet.
class SessionTest : public testing::Test
{
protected:
    SessionTest()
    {
        ZEventManager::Instance().Init();
        events.RegEvent("NetworkError", [this](const Args& args) { errors.push_back(args.Get<int32_t>(0)); });
        events.RegEvent("SucceedConnectTCP", [this](const Args&) { ++connections; });
        network.ShowTips = [this](const std::string& text) { tips.push_back(text); };
        OpcodeTypeComponent::Instance().ProtocolsOpcodeAndAction(R2C_Heartbeat::Type,
                                                                 [this](const auto& message)
                                                                 {
                                                                     // Noted before the exception below, so the list also
                                                                     // holds the reply whose handler fails.
                                                                     handled.push_back(
                                                                         message.template As<R2C_Heartbeat>()->error);
                                                                     if (handled.back() == 13)
                                                                         throw std::runtime_error("a handler failed");
                                                                 });
        network.Awake(NetworkProtocol::TCP, 2);
        Connect();
    }
    // The callbacks of the connection write to this fixture, so it is closed while the members
    // still exist.
    ~SessionTest() override { network.Dispose(false); }

    void Connect()
    {
        const int before = connections;
        // Cleared so that the channel of an earlier connection isn't taken for the new one. Both
        // ends must report: the server by accepting, the client by its event.
        accepted = nullptr;
        session = network.Create(server.LocalAddress().ToString());
        ASSERT_TRUE(StepUntil([&] { return accepted && connections > before; }));
    }

    template <class Done>
    bool StepUntil(Done done)
    {
        // The leading colons reach the free function; without them the name would find this
        // member.
        return ::StepUntil(done,
                           [this]
                           {
                               network.Update();
                               server.Update();
                               ZTimerController::Machine().Update();
                           });
    }

    void Send(std::vector<uint8_t> packet) { accepted->Send(packet); }

    std::vector<std::vector<uint8_t>> requests;
    std::shared_ptr<AChannel> accepted;
    TService server{2, NetworkHelper::ToIPEndPoint("127.0.0.1:0"), [this](std::shared_ptr<AChannel> channel)
                    {
                        accepted = channel;
                        // Set before Start, so that no packet can arrive without a taker.
                        channel->readCallback = [this](Packet packet)
                        { requests.emplace_back(packet.begin(), packet.end()); };
                        channel->Start();
                    }};
    NetworkComponent& network = NetworkComponent::Instance();
    std::shared_ptr<Session> session;
    MsgMesh events;
    int connections = 0;
    std::vector<int32_t> errors, handled;
    std::vector<std::string> tips;
};

TEST_F(SessionTest, HandsRepliesToTheirHandlers)
{
    Send({0x11, 0x27, 1, 2, 3});                       // opcode 10001, of another layer
    Send({120, 0, 0xD8, 0x05, 13});                    // error 13: its handler fails
    Send({120, 0, 0xD8, 0x05, 2, 0xE2, 0x05, 1, 'a'}); // error 2 with a text
    // A reply without a body is valid and has error 0.
    Send({120, 0});
    ASSERT_TRUE(StepUntil([&] { return handled.size() == 3; }));
    EXPECT_EQ(handled, (std::vector{13, 2, 0}));
    // Only the reply that brought a text shows a tip; an error number alone doesn't.
    EXPECT_EQ(tips, std::vector<std::string>{"a"});
    // Neither the opcode of another layer nor the failing handler ends the session.
    EXPECT_FALSE(session->IsDisposed());
}

TEST_F(SessionTest, EndsWithoutAnEventWhenAPacketCannotBeRead)
{
    // The first has an opcode that the dispatch doesn't know, the second a known one whose body
    // breaks off.
    const std::vector<uint8_t> unreadable[] = {{0x0F, 0x27}, {120, 0, 0xD8}};
    for (const auto& packet : unreadable)
    {
        EXPECT_TRUE(network.IsOnline);
        Send(packet);
        // A valid packet right behind the bad one, to show that reading stops there.
        Send({120, 0});
        ASSERT_TRUE(StepUntil([&] { return session->IsDisposed(); }));
        EXPECT_FALSE(network.IsOnline);
        EXPECT_EQ(network.Count(), 0u);
        // The next round needs an open session again.
        Connect();
    }
    EXPECT_TRUE(errors.empty());
    EXPECT_TRUE(handled.empty()) << "what came behind is not read";
}

TEST_F(SessionTest, NumbersRequestsAcrossConnections)
{
    // Takes a number itself, so the first request carries last + 1.
    const int32_t last = Session::NextRpcId();
    session->Call(C2R_Heartbeat{});
    ASSERT_TRUE(StepUntil([&] { return requests.size() == 1; }));
    session->Dispose();
    // A call that can't be sent returns 0 and raises a NetworkError, but still uses up a number.
    // With this one and the next, the request after reconnecting carries last + 4.
    EXPECT_EQ(session->Call(C2R_Heartbeat{}), 0);
    EXPECT_EQ(network.Create(server.LocalAddress().ToString())->Call(C2R_Heartbeat{}), 0) << "it isn't connected yet";
    Connect();
    session->Call(C2R_Heartbeat{});
    ASSERT_TRUE(StepUntil([&] { return requests.size() == 2; }));

    // The number is compared as a single byte, which holds only while few numbers have been given
    // out in this process.
    EXPECT_EQ(requests[0], (std::vector<uint8_t>{119, 0, 0xD0, 0x05, static_cast<uint8_t>(last + 1)}));
    EXPECT_EQ(requests[1].back(), last + 4);
    EXPECT_EQ(errors, std::vector(2, ErrorCode::ERR_SessionDisposed));
}

TEST_F(SessionTest, WhoAsksAgainWaitsForTheFirstAnswer)
{
    const auto rename = [&](const char* name) { return session->Call(C2F_RenameName{.name = name}); };
    const int32_t first = rename("a");
    // The same request is still unanswered, so it isn't sent again and the caller gets the number
    // of the first, whose answer will serve both.
    EXPECT_EQ(rename("a"), first);
    EXPECT_TRUE(tips.empty()) << "nobody has clicked";
    PointerInput::isClicking = true;
    EXPECT_EQ(rename("a"), first);
    // The flag is static and would otherwise stay set for later tests.
    PointerInput::isClicking = false;
    EXPECT_EQ(tips, std::vector<std::string>{"1901"});

    EXPECT_NE(rename("b"), first);
    const int32_t last = rename("a");
    EXPECT_NE(last, first) << "another came between";
    // Not every request is merged: two equal heartbeats get a number each, and so do two equal
    // blows.
    EXPECT_NE(session->Call(C2R_Heartbeat{}), session->Call(C2R_Heartbeat{}));
    // SendBlow is given no session, so the main one is set here first.
    network.mFirstSession = session;
    EXPECT_NE(SkillRequests::SendBlow(C2M_UseSkill{}), SkillRequests::SendBlow(C2M_UseSkill{}))
        << "an archer shoots again";
    // Rename a, b and a again, two heartbeats and two blows make 7. The repeats that got an old
    // number never reached the server.
    ASSERT_TRUE(StepUntil([&] { return requests.size() == 7; }));

    std::vector<uint8_t> answer;
    ByteHelper::Append(answer, F2C_RenameName::Type.opcode);
    Encode(F2C_RenameName{.rpcId = last}, answer);
    Send(answer);
    // The answer has to cross the connection first, so the request is repeated each round until it
    // gets a new number.
    EXPECT_TRUE(StepUntil([&] { return rename("a") != last; }));
}
