/*
 * Fills a message of a random type, encodes it and damages the bytes round after round, decoding
 * after every change. A decode either throws MalformedMessage and leaves the message like a new
 * one, or gives a message that survives another encode and decode. The closing counts make sure
 * that both outcomes came up often.
 */
#include "protocol/Codec.h"
#include "protocol/Dump.h"
#include "tests/protocol/Filled.h"

#include <chrono>
#include <cstdlib>
#include <gtest/gtest.h>

/// Damages valid packets in every way for some seconds: FUZZ_SECONDS, else 2. The sanitizers watch.
TEST(DamagedPacketsTest, AreReadOrRefused)
{
    std::mt19937 random(1);
    const auto types = AllMessageTypes();
    const char* const seconds = std::getenv("FUZZ_SECONDS");
    // atoi gives 0 for text that is no number. The loop then never runs and both counts at the end
    // fail.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 2);
    int read = 0, refused = 0;
    while (std::chrono::steady_clock::now() < end)
    {
        const MessageType& type = *types[random() % types.size()];
        const SharedMessage message(type);
        Fill(type, message.Data(), random, random() % 2);
        std::vector<uint8_t> bytes;
        Encode(message, bytes);
        const std::vector<uint8_t> whole = bytes;
        // Damage adds up from round to round until case 3 puts the whole packet back.
        for (int round = 0; round < 50; ++round)
        {
            // An empty packet gives 0 for `at`, which the cases below can use without leaving the
            // bytes.
            const size_t at = bytes.empty() ? 0 : random() % bytes.size(), length = random() % 8;
            switch (random() % 5)
            {
            case 0:
                bytes.resize(at);
                break;
            case 1:
                bytes.insert(bytes.begin() + at, length, static_cast<uint8_t>(random()));
                break;
            case 2:
                bytes.erase(bytes.begin() + at, bytes.begin() + std::min(at + length, bytes.size()));
                break;
            case 3:
                bytes = whole;
                break;
            default:
                if (!bytes.empty()) bytes[at] ^= static_cast<uint8_t>(1 << length);
            }
            try
            {
                Decode(bytes, type, message.Data());
                ++read;
            }
            catch (const MalformedMessage&)
            {
                ++refused;
                ASSERT_EQ(DumpAsString(message), DumpAsString(SharedMessage(type)));
                continue;
            }
            // Whatever was understood is written in a way that means the same.
            std::vector<uint8_t> again;
            Encode(message, again);
            const SharedMessage copy(type);
            Decode(again, type, copy.Data());
            // Dumps are compared, not bytes, because a damaged packet may spell the same values
            // differently.
            ASSERT_EQ(DumpAsString(copy), DumpAsString(message));
        }
    }
    EXPECT_GT(read, 100);
    EXPECT_GT(refused, 100);
}
