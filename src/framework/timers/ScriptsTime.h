#pragma once

#include <cstdint>
#include <string_view>

/// The clock of all timers, and marks on it that log how long something took. For the main thread.
class ScriptsTime
{
public:
    /// Whole milliseconds of real time since start-up.
    static int64_t GetTimes();

    /// Sets a mark; the Show lines measure from it, as often as they are called.
    static void Begin();
    static void BeginTag(std::string_view tag);
    static void ShowTime(std::string_view text);
    static void ShowTimeTag(std::string_view tag, std::string_view text);

    static void Debug(std::string_view text); ///< a line in the same colour, without a time

    // ---- The same for developers: silent after ShutDebug
    static void DebugTimeTag(std::string_view tag, std::string_view text);
    static void DebugLine(std::string_view text);
    static void ShutDebug();
};
