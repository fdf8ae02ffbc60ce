#pragma once

#include <concepts>
#include <cstdint>
#include <ctime>
#include <string>

/// The server's clock, its dates, and lengths of time as texts.
namespace ZCommonFunction
{
/// Seconds since 1970 by the server's clock, which stands still during a frame.
int64_t GetNetworkTime();
int64_t GetNetworkMillisecond();

/// How many days have begun since a moment's own day began, that day included. Days as in UTC.
int32_t GetTimeBeginDay(int64_t seconds);

// ---- Dates as the device's zone has them. Every date has the distance to UTC that the zone had in 1970.

std::tm StampToTimes(int64_t seconds);
std::tm GetServerTime();
int32_t GetCurrentHour(); ///< of that date, which it also logs
int64_t GetTimeStamp(std::tm date);
inline int64_t GetTimeStampWM(std::tm date) { return GetTimeStamp(date) * 1000; } ///< in milliseconds
inline int64_t ConvertMsToSecond(int64_t milliseconds) { return milliseconds / 1000; }
std::tm StampToUTCTimes(int64_t milliseconds);
std::string StampToTimesFormat(int64_t milliseconds);
std::string StampToTimesFormats(int64_t seconds);  ///< 2024-05-01 08:30:00
std::string StampToTimesFormatCh(int64_t seconds); ///< 2024年05月01日 08时30分00秒

// ---- Lengths of time, in seconds

/// 01:02:05, from a day on 1d:01:02:05. With `parts` 2 the hours of less than a day are left out.
std::string GetTimeString(int64_t seconds, int parts);
/// A second that has begun counts as a whole one.
inline std::string GetTimeString(std::floating_point auto seconds, int parts)
{
    return GetTimeString(static_cast<int64_t>(seconds + 0.999f), parts);
}
/// 00:00:00 once the time is over.
std::string GetGreaterZeroStr(int64_t seconds);
std::string GetAboutTimeString(int64_t seconds); ///< the largest unit only: 3h
std::string GetTimeShowStr(int64_t seconds);     ///< 1天2时5秒
std::string GetTimeShowOneCh(int64_t seconds);   ///< the largest unit only: 3时
std::string GetTimeHourString(int32_t seconds);  ///< in hours: 1.50
} // namespace ZCommonFunction
