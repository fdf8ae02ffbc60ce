#include "net/transports/Kcp.h"

#include <gtest/gtest.h>
#include <random>

namespace
{
/// Two ends and a line between them that loses, doubles and delays datagrams.
struct BadLine
{
    struct Flying
    {
        uint32_t arrives;
        Kcp& to;
        std::vector<uint8_t> datagram;
    };

    explicit BadLine(uint32_t lossPercent) : lossPercent(lossPercent) {}

    Kcp left{7, [this](auto bytes) { Fly(right, bytes); }};
    Kcp right{7, [this](auto bytes) { Fly(left, bytes); }};

    void Step()
    {
        now += 16;
        left.Update(now);
        right.Update(now);
        for (Flying& one : std::exchange(flying, {}))
            if (static_cast<int32_t>(now - one.arrives) >= 0)
                one.to.Input(one.datagram);
            else
                flying.push_back(std::move(one));
    }

private:
    void Fly(Kcp& to, std::span<const uint8_t> bytes)
    {
        EXPECT_LE(bytes.size(), Kcp::Mtu);
        for (int copies = random() % 100 < 5 ? 2 : 1; copies > 0; --copies)
            if (random() % 100 >= lossPercent)
                flying.push_back({now + 20 + static_cast<uint32_t>(random() % 60), to, {bytes.begin(), bytes.end()}});
    }

    const uint32_t lossPercent;
    std::mt19937 random{11};
    uint32_t now = 0xFFFF'F000; // wraps around on the way
    std::vector<Flying> flying;
};
} // namespace

TEST(KcpTest, BringsEverythingInOrder)
{
    for (const uint32_t loss : {0u, 30u})
    {
        BadLine line(loss);
        std::vector<std::vector<uint8_t>> sent, received;
        for (size_t i = 0; i < 60; ++i) sent.emplace_back(i % 3 ? i : 1000 * i, static_cast<uint8_t>(i));
        for (const auto& message : sent) line.left.Send(message);

        int steps = 0;
        for (; received.size() < sent.size() && steps < 20'000; ++steps)
        {
            line.Step();
            while (line.right.PeekSize() >= 0) received.push_back(line.right.Recv());
        }
        EXPECT_EQ(received, sent) << loss << "% lost";
        for (int i = 0; i < 1000; ++i) line.Step();
        EXPECT_EQ(line.left.WaitSnd(), 0u);
    }
}

TEST(KcpTest, SurvivesAnything)
{
    std::mt19937 random(5);
    Kcp kcp(7, [](auto) {});
    kcp.Send(std::vector<uint8_t>(3000));
    for (uint32_t round = 0; round < 200'000; ++round)
    {
        std::vector<uint8_t> datagram(random() % 60);
        for (uint8_t& byte : datagram) byte = random() % 4 ? 0 : static_cast<uint8_t>(random());
        if (datagram.size() > 3) datagram[0] = 7, datagram[1] = datagram[2] = datagram[3] = 0;
        kcp.Input(datagram);
        kcp.Update(round * 16);
        while (kcp.PeekSize() >= 0) kcp.Recv();
    }
}
