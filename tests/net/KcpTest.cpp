/*
 * Tests Kcp on its own, with the time passed in and the datagrams handed to a callback. One test
 * compares exact bytes with a recorded talk, one sends messages across a simulated bad line, and
 * one feeds in random datagrams. The random generators have fixed seeds, so a failure can be
 * repeated.
 */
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
        // The list is taken out first because the loop itself, and any datagram sent during Input,
        // adds to flying. The signed difference keeps the comparison right across the wrap: at now
        // 0xFFFFFFF0 a datagram due at 0x10 gives -32 and stays in the air.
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
        // Each copy is lost or delayed by itself, so datagrams also overtake one another: each
        // takes 20 to 79 ms.
        for (int copies = random() % 100 < 5 ? 2 : 1; copies > 0; --copies)
            if (random() % 100 >= lossPercent)
                flying.push_back({now + 20 + static_cast<uint32_t>(random() % 60), to, {bytes.begin(), bytes.end()}});
    }

    const uint32_t lossPercent;
    std::mt19937 random{11};
    // The wrap is 4096 ms away, which is 256 steps of 16 ms.
    uint32_t now = 0xFFFF'F000; // wraps around on the way
    std::vector<Flying> flying;
};

using Datagram = std::vector<uint8_t>;

/// One whose payload is the letter a.
Datagram Recorded(std::string_view header, size_t payload = 0)
{
    Datagram datagram;
    // Takes two hex digits a round, so the header must have an even number of them.
    for (; !header.empty(); header.remove_prefix(2))
        datagram.push_back(static_cast<uint8_t>(std::stoi(std::string(header.substr(0, 2)), nullptr, 16)));
    datagram.insert(datagram.end(), payload, 'a');
    return datagram;
}
} // namespace

/// The datagrams of a talk with another implementation of the protocol, which sent the message back.
TEST(KcpTest, SpeaksAsOthersDo)
{
    std::vector<Datagram> sent;
    Kcp kcp(1001, [&](auto bytes) { sent.emplace_back(bytes.begin(), bytes.end()); });
    const std::vector<uint8_t> message(448, 'a');
    kcp.Send(message);
    kcp.Update(100);
    // The 448 bytes don't fit into one datagram and go out as 446 and 2.
    EXPECT_EQ(sent, (std::vector{Recorded("e903000051010001640000000000000000000000be010000", 446),
                                 Recorded("e90300005100000164000000010000000000000002000000", 2)}));
    // This single answer settles both pieces.
    kcp.Input(Recorded("e90300005200000164000000010000000200000000000000"));
    EXPECT_EQ(kcp.WaitSnd(), 0u);

    kcp.Input(Recorded("e903000051010001390100000000000002000000be010000", 446));
    kcp.Input(Recorded("e9030000510000013a010000010000000200000002000000", 2));
    ASSERT_EQ(kcp.PeekSize(), 448);
    EXPECT_EQ(kcp.Recv(), message);
    sent.clear();
    kcp.Update(150);
    // Both pieces are acknowledged together in one datagram.
    EXPECT_EQ(sent, std::vector<Datagram>{Recorded("e90300005200000139010000000000000200000000000000"
                                                   "e9030000520000013a010000010000000200000000000000")});
}

TEST(KcpTest, BringsEverythingInOrder)
{
    for (const uint32_t loss : {0u, 30u})
    {
        BadLine line(loss);
        std::vector<std::vector<uint8_t>> sent, received;
        // Every third message is large, from 3000 to 57,000 bytes, and has to be split; the others
        // are at most 59 bytes. The first is empty, so a size of 0 from PeekSize is a message and
        // only a negative one means that there is none.
        for (size_t i = 0; i < 60; ++i) sent.emplace_back(i % 3 ? i : 1000 * i, static_cast<uint8_t>(i));
        for (const auto& message : sent) line.left.Send(message);

        int steps = 0;
        for (; received.size() < sent.size() && steps < 20'000; ++steps)
        {
            line.Step();
            while (line.right.PeekSize() >= 0) received.push_back(line.right.Recv());
        }
        EXPECT_EQ(received, sent) << loss << "% lost";
        // Receiving everything doesn't mean that the sender knows it: lost acknowledgements need
        // more rounds before nothing waits on the left.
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
        // Three bytes in four are zero, which keeps many numbers small enough to be plausible.
        for (uint8_t& byte : datagram) byte = random() % 4 ? 0 : static_cast<uint8_t>(random());
        if (datagram.size() > 4)
        {
            // The conversation number given to the constructor, lowest byte first, and then one of
            // four kinds, so that the datagram gets past the first checks.
            datagram[0] = 7;
            datagram[1] = datagram[2] = datagram[3] = 0;
            datagram[4] = 81 + random() % 4;
        }
        kcp.Input(datagram);
        kcp.Update(round * 16);
        while (kcp.PeekSize() >= 0) kcp.Recv();
    }
}
