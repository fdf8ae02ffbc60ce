#include "framework/Debuge.h"

#include "engine/Log.h"
#include "engine/time/LocalTime.h"

#include <fmt/format.h>

namespace
{
void WriteWithTime(Log::Level level, std::string_view message)
{
    if (!Debuge::isCs) return;
    const int64_t now = Time::UnixMilliseconds();
    const std::tm local = LocalTime(now / 1000);
    Log::Write(level, fmt::format("[{:02}:{:02}:{:02}:{:03}]{}", local.tm_hour, local.tm_min, local.tm_sec, now % 1000,
                                  message));
}
} // namespace

void Debuge::Log(std::string_view message) { WriteWithTime(Log::Level::Normal, message); }
void Debuge::LogWarning(std::string_view message) { WriteWithTime(Log::Level::Warning, message); }
void Debuge::LogError(std::string_view message) { WriteWithTime(Log::Level::Error, message); }
