/*
 * Checks the bounds of days and weeks in the device's time zone, which each test sets for itself,
 * and the hourly chime. The clock of the first test is set by hand; the second passes its moments
 * in.
 */
#include "engine/time/TimeUilt.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>

TEST(TimeUiltTest, KnowsTheDeviceDays)
{
    // In this notation the sign is reversed: UTC-8 is eight hours ahead of UTC.
    setenv("TZ", "UTC-8", 1);
    constexpr int64_t day = 24 * 3600;
    constexpr int64_t monday = 1'699'804'800; // 2023-11-13 00:00 in China
    struct Case
    {
        int64_t now, today, sundayEnd;
    };
    // The moments are the start of a Monday, five seconds into the next Sunday, and the last
    // second of the Sunday before.
    for (const auto& [now, today, sundayEnd] :
         {Case{monday, monday, monday + 7 * day}, Case{monday + 6 * day + 5, monday + 6 * day, monday + 7 * day},
          Case{monday - 1, monday - day, monday}})
    {
        const ManualClock clock(now * 1000);
        Time::Use(&clock);
        EXPECT_EQ(TimeUilt::Today0DianTime(), today);
        EXPECT_EQ(TimeUilt::Today24DianTime(), today + day - 1);
        EXPECT_EQ(TimeUilt::Sunday24Time(), sundayEnd);
        EXPECT_TRUE(TimeUilt::IsDodayTheTime(today));
        EXPECT_TRUE(TimeUilt::IsDodayTheTime(today + day - 1));
        EXPECT_FALSE(TimeUilt::IsDodayTheTime(today + day));
    }

    // It starts 0.1 seconds before one o'clock, so the second call chimes and later ones in that
    // hour stay quiet.
    ManualClock clock((monday + 3600) * 1000 - 100);
    Time::Use(&clock);
    std::string chimes;
    for (int i = 0; i < 20; ++i, clock.Advance(0.1)) chimes += TimeUilt::OnTheIntegralHour(1) ? '!' : '.';
    EXPECT_EQ(chimes, ".!..................");
    Time::Use(nullptr);
}

TEST(TimeUiltTest, ASundayMayHave25Hours)
{
    setenv("TZ", "Europe/Berlin", 1);
    constexpr int64_t monday = 1'698'620'400; // 2023-10-30 00:00 there
    // It is 23:30 on the long Sunday. Its start plus 24 hours would be only 23:00.
    EXPECT_EQ(TimeUilt::Today24DianTime(monday - 1800), monday - 1);
    EXPECT_EQ(TimeUilt::Sunday24Time(monday - 1800), monday);
}
