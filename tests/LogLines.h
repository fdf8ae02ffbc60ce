#pragma once

#include "engine/Log.h"

#include <string>
#include <utility>

/// What is logged while it lives: a line each, behind I, W or E for its level.
class LogLines
{
public:
    LogLines()
    {
        Log::Listen([this](Log::Level level, std::string_view line)
                    { text += std::string(1, "IWE"[static_cast<size_t>(level)]) + " " + std::string(line) + "\n"; });
    }
    ~LogLines() { Log::Listen(nullptr); }
    LogLines(const LogLines&) = delete;

    /// Those since the last call.
    std::string Take() { return std::exchange(text, {}); }

private:
    std::string text;
};
