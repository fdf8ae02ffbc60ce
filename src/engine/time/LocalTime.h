#pragma once

#include "engine/time/Time.h"

#include <ctime>

/// The moment as the device's calendar and time zone have it.
inline std::tm LocalTime(int64_t unixSeconds = Time::UnixMilliseconds() / 1000)
{
    const std::time_t seconds = unixSeconds;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}
