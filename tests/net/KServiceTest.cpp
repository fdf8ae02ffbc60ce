/*
 * Checks the connecting, closing and overload behaviour of a KService channel against hand-written
 * datagrams. After moves the stepped clock, updates the service and collects what reached the
 * peer; Answer sends a datagram back and lets the service read it. Since the peer learns the
 * channel's address from what it receives, After has to run before the first Answer.
 */
#include "net/transports/KService.h"

#include "net/ErrorCode.h"
#include "tests/net/Peer.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

/// A service connecting to a peer that the test plays datagram by datagram.
class KServiceTest : public testing::Test
{
protected:
    KServiceTest()
    {
        channel->errorCallback = [this](int32_t code) { error = code; };
        channel->Start();
    }

    /// What has come in after some seconds, a frame each tenth.
    std::vector<Datagram> After(double seconds)
    {
        std::vector<Datagram> received;
        // Counts whole frames: 1.25 seconds give 13 of them, which is time for three requests half
        // a second apart.
        for (int i = 0; i < seconds * 10; ++i)
        {
            clock.Advance(0.1);
            service.Update();
            peer.TakeInto(received);
        }
        return received;
    }

    void Answer(Peer& who, const Datagram& datagram)
    {
        who.Send(datagram, peer.from);
        service.Update();
    }

    SteppedClock clock;
    Peer peer, stranger;
    KService service;
    // Built from service and peer, so it must be declared after both.
    std::shared_ptr<AChannel> channel = service.ConnectChannel(peer.LocalAddress());
    int32_t error = 0;
};

TEST_F(KServiceTest, AsksTwiceASecondUntilItIsConnected)
{
    // Sent before there is a connection, so it has to wait; its two bytes are the end of the first
    // data datagram below.
    channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(After(1.25), (std::vector(3, Write(1, {1001})))) << "one at once";

    Answer(stranger, Write(2, {5, 1001}));
    EXPECT_EQ(After(0.5).at(0)[0], 1) << "an answer from elsewhere connects nobody";

    Answer(peer, Write(2, {5, 1001}));
    const auto data = After(0.1);
    ASSERT_EQ(data.size(), 1u);
    EXPECT_EQ(std::vector(data[0].begin(), data[0].begin() + 5), Write(4, {1001}));
    EXPECT_EQ(std::vector(data[0].end() - 2, data[0].end()), (std::vector<uint8_t>{1, 2}));
}

TEST_F(KServiceTest, EndsOnlyWhenThePeerSaysSo)
{
    After(0.1);
    Answer(peer, Write(2, {5, 1001}));
    // Three goodbyes that must not count: from another socket, with a wrong peer number, and cut
    // short.
    Answer(stranger, Write(3, {5, 1001, 0}));
    Answer(peer, Write(3, {6, 1001, 0}));
    Answer(peer, Write(3, {5, 1001}));
    EXPECT_EQ(error, 0);
    Answer(peer, Write(3, {5, 1001, 0}));
    EXPECT_EQ(error, ErrorCode::ERR_PeerDisconnect);
}

TEST_F(KServiceTest, SaysGoodbyeUnlessItFailed)
{
    After(0.1);
    Answer(peer, Write(2, {5, 1001}));
    channel->Dispose();
    EXPECT_EQ(After(0.1), std::vector(4, Write(3, {1001, 5, 0})));
}

TEST_F(KServiceTest, RefusesWhenTooMuchWaits)
{
    After(0.1);
    Answer(peer, Write(2, {5, 1001}));
    // No update runs in between, so all of them pile up: 513 are let through and the next one is
    // refused.
    for (int i = 0; i < 513; ++i) channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(error, 0);
    channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(error, ErrorCode::ERR_KcpWaitSendSizeTooLarge);
    channel->Dispose();
    EXPECT_TRUE(After(0.1).empty());
}
