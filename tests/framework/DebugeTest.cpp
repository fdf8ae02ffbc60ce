#include "framework/Debuge.h"
#include "engine/Log.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

TEST(DebugeTest, BeginsWithTheLocalTime)
{
    setenv("TZ", "UTC-8", 1);
    const ManualClock clock(1'700'010'303'007); // 2023-11-15 09:05:03.007 in China
    Time::Use(&clock);
    std::string lines;
    Log::Listen([&](Log::Level level, std::string_view text)
                { lines += std::to_string(static_cast<int>(level)) + std::string(text) + "\n"; });
    Debuge::Log("x");
    Debuge::LogError("");
    Debuge::isCs = false;
    Debuge::LogWarning("unheard");
    EXPECT_EQ(lines, "0[09:05:03:007]x\n2[09:05:03:007]\n");
}
