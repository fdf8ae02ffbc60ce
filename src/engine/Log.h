#pragma once

#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

/// The engine's log. Lines go to standard error and, when one is set, to a listener (tests, the driver).
/// Usable from any thread.
namespace Log
{
enum class Level
{
    Normal,
    Warning,
    Error
};

void Write(Level level, std::string_view text);

inline void Info(std::string_view text) { Write(Level::Normal, text); }
inline void Warning(std::string_view text) { Write(Level::Warning, text); }
inline void Error(std::string_view text) { Write(Level::Error, text); }

/// Off silences everything.
void Enable(bool on);
bool Enabled();

/// Receives each line beside standard error; none ends it. Called on the writing thread.
using Listener = std::function<void(Level, std::string_view)>;
void Listen(Listener listener);
} // namespace Log
