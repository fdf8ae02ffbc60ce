/*
 * Finds the bounds of local days and weeks by breaking a moment into calendar fields, changing
 * them and letting mktime join them again. Some calls without a moment pass Time's present second
 * on to the version that takes one. The hourly check remembers the second it last answered for,
 * which all callers share.
 */
#include "engine/time/TimeUilt.h"

#include "engine/time/LocalTime.h"

namespace
{
int64_t Midnight(std::tm local, int daysFromToday = 0)
{
    local.tm_hour = local.tm_min = local.tm_sec = 0;
    // May run past the end of the month: mktime carries day 32 of January over to 1 February.
    local.tm_mday += daysFromToday;
    local.tm_isdst = -1; // as it is on that day
    return std::mktime(&local);
}
} // namespace

int64_t TimeUilt::Today0DianTime() { return Midnight(LocalTime()); }
int64_t TimeUilt::Today24DianTime() { return Today24DianTime(Time::UnixMilliseconds() / 1000); }
int64_t TimeUilt::Sunday24Time() { return Sunday24Time(Time::UnixMilliseconds() / 1000); }
int64_t TimeUilt::Today24DianTime(int64_t moment) { return Midnight(LocalTime(moment), 1) - 1; }

int64_t TimeUilt::Sunday24Time(int64_t moment)
{
    const std::tm local = LocalTime(moment);
    // Sunday is 0: (7 - 0) % 7 + 1 = 1 day ahead. For Wednesday, 3, it is 4 + 1 = 5, the midnight
    // that begins Monday.
    return Midnight(local, (7 - local.tm_wday) % 7 + 1);
}

bool TimeUilt::IsDodayTheTime(int64_t unixSeconds)
{
    const std::tm then = LocalTime(unixSeconds), now = LocalTime();
    return then.tm_year == now.tm_year && then.tm_yday == now.tm_yday;
}

bool TimeUilt::IsHour(int hour) { return LocalTime().tm_hour == hour; }

bool TimeUilt::OnTheIntegralHour()
{
    static int64_t lastChimeTime = 0;
    const int64_t now = Time::UnixMilliseconds() / 1000;
    const std::tm local = LocalTime(now);
    if (local.tm_min != 0 || local.tm_sec != 0 || now == lastChimeTime) return false;
    lastChimeTime = now;
    return true;
}

bool TimeUilt::OnTheIntegralHour(int hour) { return OnTheIntegralHour() && IsHour(hour); }
