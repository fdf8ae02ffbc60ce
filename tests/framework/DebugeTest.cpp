#include "framework/Debuge.h"
#include "engine/time/Time.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>

TEST(DebugeTest, BeginsWithTheLocalTime)
{
    setenv("TZ", "UTC-8", 1);
    const ManualClock clock(1'700'010'303'007); // 2023-11-15 09:05:03.007 in China
    Time::Use(&clock);
    LogLines lines;
    Debuge::Log("x");
    Debuge::LogError("");
    Debuge::isCs = false;
    Debuge::LogWarning("unheard");
    EXPECT_EQ(lines.Take(), "I [09:05:03:007]x\nE [09:05:03:007]\n");
}
