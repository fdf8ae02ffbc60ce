#pragma once

#include <exception>
#include <fmt/format.h>
#include <string_view>

class SceneObject;

/// The game's log lines. A line begins with the local time: "[09:05:03:007]text". Usable from any thread.
class Debuge
{
public:
    inline static bool isCs = true;  ///< off: nothing is written here,
    inline static bool isLua = true; ///< nor by the Lua lines

    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);

    // ---- About an object: its path stands behind the text, and no time before it. For the main thread.
    static void Log(std::string_view message, const SceneObject& context);
    static void LogWarning(std::string_view message, const SceneObject& context);
    static void LogError(std::string_view message, const SceneObject& context);

    // ---- Errors without the time
    static void LogException(const std::exception& failure);
    template <class... Values>
    static void LogErrorFormat(fmt::format_string<Values...> text, Values&&... values)
    {
        if (isCs) WriteError(fmt::format(text, std::forward<Values>(values)...));
    }

    // ---- What scripts report, without the time
    static void LuaLog(std::string_view message);
    static void LuaLogWarning(std::string_view message);
    static void LuaLogError(std::string_view message);

private:
    static void WriteError(std::string_view line);
};
