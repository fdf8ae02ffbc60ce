/*
 * Logs how many seconds have passed since a named mark on the real-time clock, and plain lines
 * beside it. The marks stand in one map, where the untagged calls use a default tag. A mark has to
 * be set first: without it the measuring calls log nothing.
 */
#include "framework/timers/ScriptsTime.h"

#include "engine/Log.h"
#include "engine/time/Time.h"

#include <cmath>
#include <fmt/format.h>
#include <map>
#include <string>

namespace
{
constexpr std::string_view defaultTag = "ScriptsTime_Time";
constexpr auto plainColour = "#AAAA00", debugColour = "#226600";

// The transparent comparison lets Show look up a string_view without building a string.
std::map<std::string, int64_t, std::less<>> marks;
bool debugs = true;

void Show(std::string_view tag, std::string_view text, std::string_view colour)
{
    const auto mark = marks.find(tag);
    if (mark == marks.end()) return;
    // The cast comes before the division, so 1500 ms gives 1.5 and not 1.
    const double seconds = static_cast<float>(ScriptsTime::GetTimes() - mark->second) / 1000;
    Log::Info(fmt::format("<color={}>[ScriptsTime:({})]:{}</color>", colour, seconds, text));
}

void ShowLine(std::string_view text, std::string_view colour)
{
    Log::Info(fmt::format("<color={}>[Debug]:{}</color>", colour, text));
}
} // namespace

// Rounded, not cut: a sum of short steps may fall just short of the millisecond.
int64_t ScriptsTime::GetTimes() { return std::llround(Time::RealSeconds() * 1000); }

void ScriptsTime::Begin() { BeginTag(defaultTag); }
// Setting a tag again moves its mark, and later times count from there.
void ScriptsTime::BeginTag(std::string_view tag) { marks.insert_or_assign(std::string(tag), GetTimes()); }
void ScriptsTime::ShowTime(std::string_view text) { Show(defaultTag, text, plainColour); }

void ScriptsTime::ShowTimeTag(std::string_view tag, std::string_view text)
{
    Show(tag, fmt::format("TAG({}):{}", tag, text), plainColour);
}

void ScriptsTime::DebugTimeTag(std::string_view tag, std::string_view text)
{
    if (debugs) Show(tag, fmt::format("TAG({}):{}", tag, text), debugColour);
}

void ScriptsTime::Debug(std::string_view text) { ShowLine(text, plainColour); }
void ScriptsTime::DebugLine(std::string_view text)
{
    if (debugs) ShowLine(text, debugColour);
}

void ScriptsTime::ShutDebug() { debugs = false; }
