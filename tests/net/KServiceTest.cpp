#include "net/KService.h"

#include "engine/Time.h"
#include "net/ByteHelper.h"
#include "net/ErrorCode.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

namespace
{
const IPEndPoint anyPort = NetworkHelper::ToIPEndPoint("127.0.0.1:0");

std::vector<uint8_t> Datagram(uint8_t type, std::initializer_list<uint32_t> numbers)
{
    std::vector<uint8_t> bytes{type};
    for (const uint32_t number : numbers) ByteHelper::Append(bytes, number);
    return bytes;
}
} // namespace

/// A service connecting to a peer that the test plays datagram by datagram.
class KServiceTest : public testing::Test
{
protected:
    KServiceTest()
    {
        Time::Use(&clock);
        channel->errorCallback = [this](int32_t code) { error = code; };
        channel->Start();
    }
    ~KServiceTest() override { Time::Use(nullptr); }

    /// What has come in after some seconds, a frame each tenth.
    std::vector<std::vector<uint8_t>> After(double seconds)
    {
        std::vector<std::vector<uint8_t>> received;
        for (int i = 0; i < seconds * 10; ++i)
        {
            clock.Advance(0.1);
            service.Update();
            while (const auto datagram = peer.Receive())
            {
                received.emplace_back(datagram->bytes.begin(), datagram->bytes.end());
                from = datagram->from;
            }
        }
        return received;
    }

    void Answer(UdpSocket& socket, const std::vector<uint8_t>& datagram)
    {
        socket.Send(datagram, from);
        service.Update();
    }

    ManualClock clock;
    UdpSocket peer{anyPort}, stranger{anyPort};
    KService service;
    std::shared_ptr<AChannel> channel = service.ConnectChannel(peer.LocalAddress());
    IPEndPoint from;
    int32_t error = 0;
};

TEST_F(KServiceTest, AsksTwiceASecondUntilItIsConnected)
{
    channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(After(1.25), (std::vector(3, Datagram(1, {1001})))) << "one at once";

    Answer(stranger, Datagram(2, {5, 1001}));
    EXPECT_EQ(After(0.5).at(0)[0], 1) << "an answer from elsewhere connects nobody";

    Answer(peer, Datagram(2, {5, 1001}));
    const auto data = After(0.1);
    ASSERT_EQ(data.size(), 1u);
    EXPECT_EQ(std::vector(data[0].begin(), data[0].begin() + 5), Datagram(4, {1001}));
    EXPECT_EQ(std::vector(data[0].end() - 2, data[0].end()), (std::vector<uint8_t>{1, 2}));
}

TEST_F(KServiceTest, EndsOnlyWhenThePeerSaysSo)
{
    After(0.1);
    Answer(peer, Datagram(2, {5, 1001}));
    Answer(stranger, Datagram(3, {5, 1001, 0}));
    Answer(peer, Datagram(3, {6, 1001, 0}));
    Answer(peer, Datagram(3, {5, 1001}));
    EXPECT_EQ(error, 0);
    Answer(peer, Datagram(3, {5, 1001, 0}));
    EXPECT_EQ(error, ErrorCode::ERR_PeerDisconnect);
}

TEST_F(KServiceTest, SaysGoodbyeUnlessItFailed)
{
    After(0.1);
    Answer(peer, Datagram(2, {5, 1001}));
    channel->Dispose();
    EXPECT_EQ(After(0.1), std::vector(4, Datagram(3, {1001, 5, 0})));
}

TEST_F(KServiceTest, RefusesWhenTooMuchWaits)
{
    After(0.1);
    Answer(peer, Datagram(2, {5, 1001}));
    for (int i = 0; i < 513; ++i) channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(error, 0);
    channel->Send(std::vector<uint8_t>{1, 2});
    EXPECT_EQ(error, ErrorCode::ERR_KcpWaitSendSizeTooLarge);
    channel->Dispose();
    EXPECT_TRUE(After(0.1).empty());
}
