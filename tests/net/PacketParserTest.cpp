/*
 * Checks how PacketParser cuts a byte stream into packets by the size in front of each, and how it
 * refuses bad sizes. The table of cases is run with the bytes arriving in different portions,
 * since a stream may be split anywhere. The other tests cover the limit when writing and random
 * input.
 */
#include "net/transports/PacketParser.h"

#include <gtest/gtest.h>
#include <random>

namespace
{
std::vector<uint8_t> FromHex(const std::string& text)
{
    std::vector<uint8_t> bytes;
    std::istringstream words(text);
    for (int byte; words >> std::hex >> byte;) bytes.push_back(static_cast<uint8_t>(byte));
    return bytes;
}

// The first two bytes are the opcode, lowest byte first: 77 00 is 119. It needs a packet of at
// least two bytes.
int OpcodeOf(Packet packet) { return packet[0] + packet[1] * 256; }

struct ParseCase
{
    const char* name;
    int sizeLength;
    const char* received;
    std::vector<int> opcodes;
    bool isRefused = false;

    friend void PrintTo(const ParseCase& c, std::ostream* out) { *out << c.received; }
};
} // namespace

class PacketParserTest : public testing::TestWithParam<ParseCase>
{
};

TEST_P(PacketParserTest, FindsPackets)
{
    const ParseCase& c = GetParam();
    // Whatever way the bytes come in.
    for (const size_t step : {1u, 3u, 100u})
    {
        // Each portion size starts with an empty buffer. A step of 100 is longer than any case and
        // so brings all bytes at once.
        PacketParser parser(c.sizeLength);
        std::vector<int> opcodes;
        const auto parse = [&]
        {
            const std::vector<uint8_t> received = FromHex(c.received);
            for (size_t at = 0; at < received.size(); at += step)
            {
                parser.buffer.Write(std::span(received).subspan(at, std::min(step, received.size() - at)));
                while (const auto packet = parser.Parse()) opcodes.push_back(OpcodeOf(*packet));
            }
        };
        if (c.isRefused)
            EXPECT_THROW(parse(), std::runtime_error);
        else
            parse();
        // Packets found before a refusal still count: TooShort yields 119 and then fails on a size
        // of 1, which has no room for an opcode.
        EXPECT_EQ(opcodes, c.opcodes);
    }
}

// Incomplete input is no error: in TwoAtOnce the last FF is half a size, and in BodyCut three of
// five bytes are there, so Parse just waits. A size that is too large, as 0x000FFFF1 in TooLong,
// is refused without waiting for its body.
INSTANTIATE_TEST_SUITE_P(Received, PacketParserTest,
                         testing::Values(ParseCase{"OpcodeOnly", 2, "02 00 77 00", {119}},
                                         ParseCase{"TwoAtOnce", 2, "02 00 77 00 03 00 78 00 FF", {119, 120}},
                                         ParseCase{"BodyCut", 2, "05 00 77 00 D0", {}},
                                         ParseCase{"TooShort", 2, "02 00 77 00 01 00 77", {119}, true},
                                         ParseCase{"FourByteSize", 4, "02 00 00 00 77 00", {119}},
                                         ParseCase{"TooLong", 4, "F1 FF 0F 00 77 00", {}, true},
                                         ParseCase{"NegativeSize", 4, "02 00 00 80 77 00", {}, true}),
                         [](const auto& info) { return info.param.name; });

TEST(PacketParserTest, LimitsWhatIsSent)
{
    ByteQueue queue;
    // One byte more than a two-byte size can express. The largest packet takes 65,535 + 2 bytes in
    // the queue, and the refused one must leave nothing behind, not even its size.
    const std::vector<uint8_t> packet(65'536, 7);
    PacketParser::Write(queue, 2, std::span(packet).first(65'535));
    EXPECT_EQ(queue.Length(), 65'537u);
    EXPECT_THROW(PacketParser::Write(queue, 2, packet), std::length_error);
    EXPECT_EQ(queue.Length(), 65'537u);
}

/// Any bytes in pieces of any size: whole packets come out, or a refusal, and nothing is read that was not received.
TEST(PacketParserTest, SurvivesAnything)
{
    std::mt19937 random(20'240'101);
    const auto below = [&random](uint32_t limit) { return random() % limit; };
    for (int round = 0; round < 20'000; ++round)
    {
        const int sizeLength = below(2) ? 2 : 4;
        // A refusal ends the round through the exception, so the next round needs a new parser.
        PacketParser parser(sizeLength);
        size_t received = 0, parsed = 0;
        try
        {
            for (int piece = 0; piece < 20; ++piece)
            {
                // Short sizes most of the time, so that packets come through.
                std::vector<uint8_t> bytes(below(40));
                for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(below(4) ? below(3) : random());
                parser.buffer.Write(bytes);
                received += bytes.size();
                while (const auto packet = parser.Parse())
                {
                    EXPECT_GE(packet->size(), 2u);
                    // Counts the size field as well as the packet. A sum above what was received
                    // would mean that the parser had read past its data.
                    parsed += sizeLength + packet->size();
                    ASSERT_LE(parsed, received);
                }
            }
        }
        catch (const std::runtime_error&)
        {
        }
    }
}
