/*
 * Turns the server's clock into dates, and lengths of time into texts. Dates come from
 * StampToTimes, which adds the zone's offset to the seconds and then splits them as if they were
 * UTC; GetTimeStamp takes the same offset off again, so the two must change together. Lengths are
 * split by division and remainder, which cuts and never rounds up.
 */
#include "common/ServerTime.h"

#include "common/CompositeFormat.h"
#include "common/Texts.h"
#include "engine/Log.h"
#include "engine/time/LocalTime.h"
#include "framework/PlayerManager.h"

#include <algorithm>
#include <cmath>
#include <fmt/chrono.h>

namespace
{
constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;

/// At least two digits, whatever the sign.
std::string TwoDigits(int64_t number) { return fmt::format("{:0{}}", number, number < 0 ? 3 : 2); }

// Seconds east of UTC. It is one value for all dates, so that a date turned into a stamp and back
// stays the same.
int64_t ZoneOffset() { return LocalTime(0).tm_gmtoff; }
} // namespace

namespace ZCommonFunction
{
int64_t GetNetworkMillisecond() { return PlayerManager::NetworkMilliseconds(); }
int64_t GetNetworkTime() { return GetNetworkMillisecond() / 1000; }

int32_t GetTimeBeginDay(int64_t seconds)
{
    // The time since the midnight that began that day. From 23:00 to 01:00 of the next day that is
    // 25 hours, so 1.04 days, and the result is 2.
    const int64_t sinceThatDay = seconds % day + GetNetworkTime() - seconds;
    return static_cast<int32_t>(std::ceil(static_cast<float>(sinceThatDay) / day));
}

std::tm StampToTimes(int64_t seconds)
{
    constexpr int64_t yearOne = -62'135'596'800, year9999 = 253'370'764'800; // a server may name any time
    // The day added at the lower end leaves room for a negative offset, which would otherwise lead
    // to before year one.
    const std::time_t local = std::clamp(seconds, yearOne + day, year9999) + ZoneOffset();
    std::tm date{};
    gmtime_r(&local, &date);
    return date;
}
std::tm GetServerTime() { return StampToTimes(GetNetworkTime()); }
// The date is a copy because timegm writes to what it gets.
int64_t GetTimeStamp(std::tm date) { return timegm(&date) - ZoneOffset(); }

int32_t GetCurrentHour()
{
    const std::tm now = GetServerTime();
    Log::Info(fmt::format("hour={} minute={} second={}", now.tm_hour, now.tm_min, now.tm_sec));
    return now.tm_hour;
}

// Takes off beforehand what StampToTimes adds, which leaves UTC.
std::tm StampToUTCTimes(int64_t milliseconds) { return StampToTimes(ConvertMsToSecond(milliseconds) - ZoneOffset()); }

std::string StampToTimesFormat(int64_t milliseconds) { return StampToTimesFormats(ConvertMsToSecond(milliseconds)); }
std::string StampToTimesFormats(int64_t seconds) { return fmt::format("{:%Y-%m-%d %H:%M:%S}", StampToTimes(seconds)); }
std::string StampToTimesFormatCh(int64_t seconds)
{
    return fmt::format("{:%Y年%m月%d日\u00A0%H时%M分%S秒}", StampToTimes(seconds));
}

std::string GetTimeString(int64_t seconds, int parts)
{
    const std::string rest = TwoDigits(seconds % hour / minute) + ":" + TwoDigits(seconds % minute);
    // 93784 seconds give 1d:02:03:04. From a day on `parts` has no say; below that, any value but
    // 2 shows the hours.
    if (seconds >= day) return fmt::format("{}d:{}:{}", seconds / day, TwoDigits(seconds % day / hour), rest);
    return parts == 2 ? rest : TwoDigits(seconds / hour) + ":" + rest;
}

std::string GetGreaterZeroStr(int64_t seconds) { return GetTimeString(std::max<int64_t>(seconds, 0), 4); }

std::string GetAboutTimeString(int64_t seconds)
{
    // The rest is dropped: 7199 seconds are 1h.
    if (seconds >= day) return fmt::format("{}d", seconds / day);
    if (seconds >= hour) return fmt::format("{}h", seconds / hour);
    if (seconds >= minute) return fmt::format("{}m", seconds / minute);
    return fmt::format("{}s", seconds % minute);
}

std::string GetTimeShowStr(int64_t seconds)
{
    seconds = std::max<int64_t>(seconds, 0);
    std::string text;
    // Units that are 0 are left out, but the seconds always show, so that a length of 0 still
    // gives a text.
    if (seconds >= day) text += TranslationString("{0}天", {seconds / day});
    if (seconds % day >= hour) text += TranslationString("{0}时", {seconds % day / hour});
    if (seconds % hour >= minute) text += TranslationString("{0}分", {seconds % hour / minute});
    return text + TranslationString("{0}秒", {seconds % minute});
}

std::string GetTimeShowOneCh(int64_t seconds)
{
    seconds = std::max<int64_t>(seconds, 0);
    if (seconds >= day) return TranslationString("{0}天", {seconds / day});
    if (seconds >= hour) return TranslationString("{0}时", {seconds / hour});
    if (seconds >= minute) return TranslationString("{0}分", {seconds / minute});
    return TranslationString("{0}秒", {seconds});
}

std::string GetTimeHourString(int32_t seconds)
{
    return CompositeFormat::Number(static_cast<float>(seconds) / static_cast<float>(hour), "F2");
}
} // namespace ZCommonFunction
