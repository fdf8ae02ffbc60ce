#pragma once

#include <string_view>

/// The game's log lines. A line begins with the local time: "[09:05:03:007]text". Usable from any thread.
class Debuge
{
public:
    inline static bool isCs = true; ///< off: nothing is written here

    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
};
