/*
 * Runs the same channel tests over TCP, KCP and WebSocket, followed by a few that concern a single
 * service. A server and a client live in one process, and an End at either side records packets
 * and the error that ended it. Nothing moves by itself: StepUntil repeats a frame until a
 * condition holds, and the frame updates the services where they need it. Each transport brings
 * its own ways to connect and listen and the error codes to expect.
 */
#include "net/ErrorCode.h"
#include "net/transports/Asio.h"
#include "net/transports/KService.h"
#include "net/transports/TService.h"
#include "net/transports/WService.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

namespace
{
using Bytes = std::vector<uint8_t>;

struct Transport
{
    const char* name;
    std::function<std::unique_ptr<AService>()> connect;
    std::function<std::unique_ptr<AService>(AService::AcceptCallback)> listen;
    std::function<std::string(AService&)> address;
    int32_t closed;     // what one end is told when the other goes
    int32_t unanswered; // what it is told when there is no other
    size_t burst = 150; // large packets that may wait to be sent

    // Lets the test framework print the name instead of the raw bytes of the struct.
    friend void PrintTo(const Transport& t, std::ostream* out) { *out << t.name; }
};

// The cast is unchecked, so the service must really be of the type named in the same table row.
template <class Service>
std::string AddressOf(AService& service)
{
    return static_cast<Service&>(service).LocalAddress().ToString();
}

// Port 0 lets the system pick a free one, so the real port must be asked of the service before
// connecting.
const IPEndPoint anyPort = NetworkHelper::ToIPEndPoint("127.0.0.1:0");

const Transport transports[] = {
    {"Tcp", [] { return std::make_unique<TService>(2); },
     [](auto accept) { return std::make_unique<TService>(2, anyPort, accept); }, AddressOf<TService>,
     ErrorCode::ERR_PeerDisconnect, ErrorCode::ConnectionRefused},
    {"TcpWithLongSize", [] { return std::make_unique<TService>(4); },
     [](auto accept) { return std::make_unique<TService>(4, anyPort, accept); }, AddressOf<TService>,
     ErrorCode::ERR_PeerDisconnect, ErrorCode::ConnectionRefused},
    {"Kcp", [] { return std::make_unique<KService>(); },
     [](auto accept) { return std::make_unique<KService>(anyPort, accept); }, AddressOf<KService>,
     ErrorCode::ERR_PeerDisconnect, ErrorCode::ERR_KcpCantConnect, 3},
    {"WebSocket", [] { return std::make_unique<WService>(); }, [](auto accept)
     { return std::make_unique<WService>(std::vector<std::string>{"http://127.0.0.1:0/game/"}, accept); },
     [](AService& service) { return "ws://" + AddressOf<WService>(service) + "/game/"; },
     ErrorCode::ERR_WebsocketRecvError, ErrorCode::ERR_WebsocketConnectError},
};

/// What one end has received and how it ended.
struct End
{
    std::shared_ptr<AChannel> channel;
    std::vector<Bytes> packets;
    int32_t error = 0;
    std::function<void(Packet)> handle = [](Packet) {};

    void Use(std::shared_ptr<AChannel> used)
    {
        channel = std::move(used);
        // The packet is copied and counted before handle runs, so one whose handler throws is
        // still in the list. The callback holds this End by address, so the End must stay in place
        // while the channel can call it.
        channel->readCallback = [this](Packet packet)
        {
            packets.emplace_back(packet.begin(), packet.end());
            handle(packet);
        };
        channel->errorCallback = [this](int32_t code)
        {
            // Only the last code is kept. The channel pointer stays set after Dispose, so a test
            // can still ask for its Id.
            error = code;
            channel->Dispose();
        };
        channel->Start();
    }
};
} // namespace

class ChannelTest : public testing::TestWithParam<Transport>
{
protected:
    template <class Done>
    bool StepUntil(Done done)
    {
        return ::StepUntil(done,
                           [this]
                           {
                               server->Update();
                               client->Update();
                           });
    }

    // Declared before the services, so the ends are destroyed after them and callbacks never meet
    // an End that is gone.
    End there, here;
    std::unique_ptr<AService> server =
        GetParam().listen([this](std::shared_ptr<AChannel> accepted) { there.Use(accepted); });
    std::unique_ptr<AService> client = GetParam().connect();
};

INSTANTIATE_TEST_SUITE_P(Over, ChannelTest, testing::ValuesIn(transports),
                         [](const auto& info) { return info.param.name; });

TEST_P(ChannelTest, CarriesPacketsBothWays)
{
    here.Use(client->ConnectChannel(GetParam().address(*server)));
    // Sent before the connection stands, from the smallest to the largest.
    const std::vector<Bytes> sent = {Bytes(2, 1), Bytes(20'000, 2), Bytes(3, 3), Bytes(65'535, 4)};
    // Each packet is filled with its own value, so a mix-up in order or content would show. The
    // largest, 65,535 bytes, is the most that a two-byte length can express.
    for (const Bytes& packet : sent) here.channel->Send(packet);
    ASSERT_TRUE(StepUntil([&] { return there.packets.size() == sent.size(); }));
    EXPECT_EQ(there.packets, sent);

    // More than a socket takes at once.
    const std::vector<Bytes> answers(GetParam().burst, Bytes(60'000, 9));
    // 150 packets of 60,000 bytes make 9,000,000 bytes waiting at once; Kcp gets 3, or 180,000.
    for (const Bytes& packet : answers) there.channel->Send(packet);
    ASSERT_TRUE(StepUntil([&] { return here.packets.size() == answers.size(); }));
    EXPECT_EQ(here.packets, answers);

    there.channel->Dispose();
    ASSERT_TRUE(StepUntil([&] { return here.error != 0; }));
    EXPECT_EQ(here.error, GetParam().closed);
    EXPECT_EQ(client->GetChannel(here.channel->Id), nullptr);
}

TEST_P(ChannelTest, GoesOnAfterAFailingPacket)
{
    // Packets 0 to 3 are sent. The exception at 1 must not end the channel, 2 closes it from
    // within its own handler, and 3 is never read, which leaves three received.
    there.handle = [this](Packet packet)
    {
        if (packet[0] == 1) throw std::runtime_error("a handler failed");
        if (packet[0] == 2) there.channel->Dispose();
    };
    here.Use(client->ConnectChannel(GetParam().address(*server)));
    for (uint8_t i = 0; i < 4; ++i) here.channel->Send(Bytes(2, i));
    ASSERT_TRUE(StepUntil([&] { return here.error != 0; }));
    EXPECT_EQ(there.packets.size(), 3u) << "nothing is read once the channel is disposed";
}

TEST_P(ChannelTest, KeepsPeersApart)
{
    std::vector<std::shared_ptr<AChannel>> accepted;
    server = GetParam().listen(
        [&](std::shared_ptr<AChannel> channel)
        {
            accepted.push_back(channel);
            // Captures a plain pointer, because a shared one would make the channel own itself
            // through its callback.
            channel->readCallback = [answering = channel.get()](Packet packet) { answering->Send(packet); };
            channel->Start();
        });
    const auto second = GetParam().connect();
    End other;
    here.Use(client->ConnectChannel(GetParam().address(*server)));
    other.Use(second->ConnectChannel(GetParam().address(*server)));
    here.channel->Send(Bytes{1, 1});
    other.channel->Send(Bytes{2, 2});
    ASSERT_TRUE(StepUntil(
        [&]
        {
            // The fixture updates only its own server and client, so the second client has to be
            // updated here.
            second->Update();
            return !here.packets.empty() && !other.packets.empty();
        }));
    EXPECT_EQ(here.packets[0], (Bytes{1, 1}));
    EXPECT_EQ(other.packets[0], (Bytes{2, 2}));
}

TEST_P(ChannelTest, EndsWhenNobodyAnswers)
{
    SteppedClock clock;
    const std::string address = GetParam().address(*server);
    // Over UDP an unstepped server is silent and keeps its port from other tests.
    if (GetParam().unanswered != ErrorCode::ERR_KcpCantConnect) server = nullptr;
    here.Use(client->ConnectChannel(address));
    // The global StepUntil is used because the fixture's would update the server, which is either
    // gone or meant to stay silent. The clock advances 0.1 per frame, so a timeout passes without
    // real waiting.
    ASSERT_TRUE(::StepUntil([&] { return here.error != 0; },
                            [&]
                            {
                                clock.Advance(0.1);
                                client->Update();
                            }));
    EXPECT_EQ(here.error, GetParam().unanswered);
}

TEST(WServiceTest, RefusesWhatNoPacketIs)
{
    End there, here;
    WService server({"http://127.0.0.1:0/game/"}, [&](std::shared_ptr<AChannel> accepted) { there.Use(accepted); });
    WService client;
    here.Use(client.ConnectChannel("ws://" + server.LocalAddress().ToString() + "/game/"));
    // One byte more than the largest packet that the tests above carry.
    here.channel->Send(Bytes(65'536, 1));
    ASSERT_TRUE(StepUntil([&] { return here.error && there.error; }, [] {}));
    EXPECT_EQ(there.error, ErrorCode::ERR_WebsocketMessageTooBig);
    EXPECT_EQ(here.error, ErrorCode::ERR_WebsocketPeerReset);
    EXPECT_TRUE(there.packets.empty());
}

TEST(TServiceTest, WhoeverTalksWithoutAPauseLeavesTheOthersTheirTurn)
{
    constexpr int32_t remarks = 100'000;
    int32_t heard = 0;
    std::vector<std::shared_ptr<AChannel>> accepted;
    TService server(2, anyPort,
                    [&](std::shared_ptr<AChannel> channel)
                    {
                        accepted.push_back(channel);
                        channel->readCallback = [&, answering = channel.get()](Packet packet)
                        {
                            if (packet[0] == 1) return answering->Send(packet);
                            ++heard;
                            // At 20 microseconds or more a remark, all 100,000 would take at least
                            // 2 seconds, so the other peer's turn must come long before they are
                            // through.
                            std::this_thread::sleep_for(std::chrono::microseconds(20));
                        };
                        channel->Start();
                    });
    TService client(2);
    End talker, other;
    const auto frame = [&]
    {
        server.Update();
        client.Update();
    };
    for (End* end : {&talker, &other}) end->Use(client.ConnectChannel(server.LocalAddress()));
    // Both connections stand before anyone speaks, so the talker's remarks are all queued ahead of
    // the other's single packet.
    ASSERT_TRUE(StepUntil([&] { return accepted.size() == 2; }, frame));

    for (int32_t i = 0; i < remarks; ++i) talker.channel->Send(Bytes(2, 0));
    other.channel->Send(Bytes(2, 1));
    ASSERT_TRUE(StepUntil([&] { return !other.packets.empty(); }, frame));
    EXPECT_LT(heard, remarks / 4);
}

TEST(TServiceTest, WhoeverNeverReadsIsCutOff)
{
    End there;
    TService server(2, anyPort, [&](std::shared_ptr<AChannel> accepted) { there.Use(accepted); });
    boost::asio::ip::tcp::socket silent(Sockets());
    silent.connect(ToAsio<boost::asio::ip::tcp>(server.LocalAddress()));
    ASSERT_TRUE(StepUntil([&] { return there.channel != nullptr; }, [] {}));

    int32_t sent = 0;
    // Stops as soon as an error is recorded, so nothing is sent on the disposed channel. The cut
    // must come before 400 packets, 24,000,000 bytes, yet the 150 waiting packets of
    // CarriesPacketsBothWays have to pass; a changed limit must respect both.
    for (; there.error == 0 && sent < 1000; ++sent, server.Update()) there.channel->Send(Bytes(60'000, 1));
    EXPECT_LT(sent, 400);
}
