/*
 * Drives a UDP client against a peer on this machine while a manual clock moves 10 ms a frame.
 * Frames steps the clock, updates the client and the timers and gathers what the server received;
 * tests that need a connection call Connect first. A datagram starts with its kind: 1 asks to
 * connect, 2 accepts, 3 says goodbye, 4 carries a numbered message and 5 confirms one. Events and
 * handlers write into errors, handled and hotfixMessages, which the tests compare.
 */
#include "net/transports/UDPClient.h"

#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/ErrorCode.h"
#include "protocol/C2R_Heartbeat.h"
#include "tests/net/Peer.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

class UDPClientTest : public testing::Test
{
protected:
    UDPClientTest()
    {
        ZEventManager::Instance().Init();
        events.RegEvent("NetworkUDPError", [this](const Args& args) { errors.push_back(args.Get<int32_t>(0)); });
        events.RegEvent("SendHotfixMessage",
                        [this](const Args& args)
                        {
                            EXPECT_EQ(args.Get<int32_t>(0), 20002);
                            EXPECT_EQ(args.Get<Datagram>(1), (Datagram{9}));
                            ++hotfixMessages;
                        });
        OpcodeTypeComponent::Instance().ProtocolsLocalOpcodeAndAction(
            R2C_Heartbeat::Type, {},
            [this](const SharedMessage& message) { handled.push_back(message.As<R2C_Heartbeat>()->error); });
    }

    /// What the client sends in some frames of 10 ms.
    std::vector<Datagram> Frames(int count)
    {
        std::vector<Datagram> sent;
        for (int i = 0; i < count; ++i)
        {
            server.TakeInto(sent); // by then the client's have arrived too
            clock.Advance(0.01);
            client.Update();
            ZTimerController::Machine().Update();
            server.TakeInto(sent);
        }
        return sent;
    }

    void Connect()
    {
        // The client first asks at about 500 ms, so after 510 ms the server has heard from it and
        // can answer.
        Frames(51);
        server.Send(Write(2, {0}), server.from);
        Frames(1);
        ASSERT_TRUE(client.IsConnected());
    }

    /// A reply whose error tells it from others.
    void Reply(uint32_t number, uint8_t error, Peer& from)
    {
        Datagram datagram = Write(4, {number});
        // 120, 0 is the opcode, low byte first. D8 05 is the tag of field 91 as a varint: 0x58 + 5
        // * 128 = 728 = 91 * 8. int{error} keeps the list to one type, without which the loop
        // would not compile.
        for (const uint8_t byte : {120, 0, 0xD8, 0x05, int{error}}) datagram.push_back(byte);
        from.Send(datagram, server.from);
    }

    // The client takes the server's address when it is built, so the server has to stand before
    // it.
    SteppedClock clock;
    Peer server, stranger;
    UDPClient client{server.LocalAddress()};
    MsgMesh events;
    std::vector<int32_t> errors, handled;
    int hotfixMessages = 0;
};

TEST_F(UDPClientTest, AsksToBeConnected)
{
    // Sent without a connection, the heartbeat does not go out: 490 ms are silent, and the next
    // three frames hold one request each and nothing else.
    client.Send(C2R_Heartbeat{});
    EXPECT_TRUE(Frames(49).empty());
    client.playerUid = 77;
    EXPECT_EQ(Frames(3), std::vector(3, Write(1, {77})));
    int32_t told = 0;
    client.ErrorCallback.push_back([&](int32_t code) { told = code; });
    Frames(1000);
    EXPECT_TRUE(client.IsDisposed());
    EXPECT_EQ(told, ErrorCode::ERR_KcpCantConnect);
    EXPECT_EQ(errors, std::vector{ErrorCode::ERR_KcpCantConnect});
}

TEST_F(UDPClientTest, SendsAgainForAWhile)
{
    Connect();
    client.Call(C2R_Heartbeat{.rpcId = 5});
    // Kind 4, number 1 in four bytes and opcode 119 in two, low byte first. No body follows, so
    // the 5 given as rpcId is not sent. Sending at 0, 30, 60 and so on up to 180 ms makes seven.
    const Datagram message{4, 1, 0, 0, 0, 119, 0};
    EXPECT_EQ(Frames(40), std::vector(7, message)) << "at once and every 30 ms for 200 ms";

    client.Call(C2R_Heartbeat{});
    // Numbers count from 1, so 2 is the second call.
    server.Send(Write(5, {2}), server.from);
    EXPECT_EQ(Frames(40).size(), 1u) << "confirmed";

    Frames(300);
    EXPECT_EQ(errors, std::vector{20520}) << "told once that nothing came back";
    EXPECT_FALSE(client.IsDisposed());
}

TEST_F(UDPClientTest, DeliversInOrder)
{
    Connect();
    // This 1 arrives before the server's own; were the sender not checked, 99 would be handled in
    // its place.
    Reply(1, 99, stranger);
    for (const uint8_t number : {3, 1, 2, 3}) Reply(number, number, server);
    EXPECT_EQ(Frames(1), (std::vector{Write(5, {3}), Write(5, {1}), Write(5, {2})})) << "each confirmed once";
    EXPECT_EQ(handled, (std::vector{1})) << "one per frame";
    Frames(2);
    EXPECT_EQ(handled, (std::vector{1, 2, 3}));

    Reply(5, 5, server);
    Frames(9);
    EXPECT_EQ(handled.size(), 3u) << "the fourth is awaited";
    // After 90 ms the 5 was still held back for the 4. These frames end the wait, so a 4 that
    // comes later is neither confirmed nor handled.
    Frames(4);
    Reply(4, 4, server);
    EXPECT_TRUE(Frames(2).empty());
    EXPECT_EQ(handled, (std::vector{1, 2, 3, 5}));

    Datagram hotfix = Write(4, {6});
    // 0x4E22 is 20002, low byte first; the listener gets the opcode and the remaining 9 apart.
    for (const uint8_t byte : {0x22, 0x4E, 9}) hotfix.push_back(byte);
    server.Send(hotfix, server.from);
    Frames(2);
    EXPECT_EQ(hotfixMessages, 1);
}

TEST_F(UDPClientTest, EndsWhenToldToOrWhenItCannotRead)
{
    Connect();
    server.Send(Write(3, {1}), server.from);
    Frames(1);
    EXPECT_FALSE(client.IsDisposed()) << "too short for a goodbye";
    server.Send(Write(3, {1, 1}), server.from);
    Frames(2);
    EXPECT_TRUE(client.IsDisposed());
    EXPECT_THROW(client.Send(C2R_Heartbeat{}), std::logic_error);
    Frames(1);
    EXPECT_EQ(errors, (std::vector{ErrorCode::ERR_PeerDisconnect, ErrorCode::ERR_SessionDisposed}));
}
