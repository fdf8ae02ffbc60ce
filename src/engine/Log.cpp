/*
 * Writes a line to standard error through spdlog and then hands it to the listener, if one is set;
 * switched off, it does neither.
 */
#include "engine/Log.h"

#include "engine/text/TerminalText.h"

#include <atomic>
#include <mutex>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>
#include <unistd.h>

namespace Log
{
namespace
{
std::atomic<bool> enabled = true;
std::mutex listenerLock;
Listener listener;

spdlog::logger& Output()
{
    static const auto output = []
    {
        auto logger = spdlog::stderr_color_mt("game");
        logger->set_pattern("%H:%M:%S.%e %^%L%$ %v");
        return logger;
    }();
    return *output;
}
} // namespace

void Write(Level level, std::string_view text)
{
    if (!enabled) return;
    // In the order of Level, whose value is the index.
    constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    static const bool isTerminal = isatty(STDERR_FILENO) == 1;
    Output().log(levels[static_cast<int>(level)], ForTerminal(text, isTerminal));

    // The listener runs under this lock, so it must neither write to the log nor call Listen():
    // the mutex can't be locked twice by one thread.
    const std::lock_guard guard(listenerLock);
    if (listener) listener(level, text);
}

void Enable(bool on) { enabled = on; }
bool Enabled() { return enabled; }

void Listen(Listener next)
{
    const std::lock_guard guard(listenerLock);
    listener = std::move(next);
}
} // namespace Log
