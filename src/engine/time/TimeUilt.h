#pragma once

#include <cstdint>

/// Days and weeks of the device's calendar, in Unix seconds.
class TimeUilt
{
public:
    static int64_t Today0DianTime();  ///< today's midnight
    static int64_t Today24DianTime(); ///< the last second of today
    static int64_t Sunday24Time();    ///< the end of the coming Sunday, or of today if it is one
    /// The same for the day that holds another moment.
    static int64_t Today24DianTime(int64_t moment);
    static int64_t Sunday24Time(int64_t moment);
    static bool IsDodayTheTime(int64_t unixSeconds);

    static bool IsHour(int hour);
    /// True once in the first second of an hour.
    static bool OnTheIntegralHour();
    static bool OnTheIntegralHour(int hour);
};
