#pragma once

#include "engine/time/LocalTime.h"

/// Days as the machine's calendar has them, for that is what its players see. They are numbered from 1970 on.
namespace Server
{
inline constexpr int64_t kDay = 24 * 60 * 60; // seconds

inline int64_t DayOf(int64_t time) { return (time + LocalTime(time).tm_gmtoff) / kDay; }

/// The day's midnight, in Unix seconds.
inline int64_t StartOfDay(int64_t number)
{
    std::tm date{};
    date.tm_year = 70;
    date.tm_mday = static_cast<int>(1 + number);
    date.tm_isdst = -1; // as it is on that day
    return std::mktime(&date);
}
} // namespace Server
