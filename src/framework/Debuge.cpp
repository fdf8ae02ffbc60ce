/*
 * Formats the game's messages and hands them to the engine's log, each path behind one of two
 * switches. Plain messages get the time of day in front, those about an object get its path
 * behind, and script messages pass unchanged. The switches are tested before anything is
 * formatted, so a silenced line costs little.
 */
#include "framework/Debuge.h"

#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/LocalTime.h"

namespace
{
void WriteWithTime(Log::Level level, std::string_view message)
{
    if (!Debuge::isCs) return;
    // Read once, so that the milliseconds and the clock fields belong to the same moment:
    // 1700000000007 gives 007.
    const int64_t now = Time::UnixMilliseconds();
    const std::tm local = LocalTime(now / 1000);
    Log::Write(level, fmt::format("[{:02}:{:02}:{:02}:{:03}]{}", local.tm_hour, local.tm_min, local.tm_sec, now % 1000,
                                  message));
}

void WriteAbout(Log::Level level, std::string_view message, const SceneObject& context)
{
    if (Debuge::isCs) Log::Write(level, fmt::format("{} ({})", message, context.Path()));
}

void WriteOfScript(Log::Level level, std::string_view message)
{
    if (Debuge::isLua) Log::Write(level, message);
}
} // namespace

void Debuge::Log(std::string_view message) { WriteWithTime(Log::Level::Normal, message); }
void Debuge::LogWarning(std::string_view message) { WriteWithTime(Log::Level::Warning, message); }
void Debuge::LogError(std::string_view message) { WriteWithTime(Log::Level::Error, message); }

void Debuge::Log(std::string_view message, const SceneObject& context)
{
    WriteAbout(Log::Level::Normal, message, context);
}
void Debuge::LogWarning(std::string_view message, const SceneObject& context)
{
    WriteAbout(Log::Level::Warning, message, context);
}
void Debuge::LogError(std::string_view message, const SceneObject& context)
{
    WriteAbout(Log::Level::Error, message, context);
}

// The message goes in as a value, not as the format, so braces in it are printed as they are.
void Debuge::LogException(const std::exception& failure) { LogErrorFormat("{}", failure.what()); }
// Doesn't look at isCs itself; LogErrorFormat has done so before it formats.
void Debuge::WriteError(std::string_view line) { Log::Write(Log::Level::Error, line); }

void Debuge::LuaLog(std::string_view message) { WriteOfScript(Log::Level::Normal, message); }
void Debuge::LuaLogWarning(std::string_view message) { WriteOfScript(Log::Level::Warning, message); }
void Debuge::LuaLogError(std::string_view message) { WriteOfScript(Log::Level::Error, message); }
