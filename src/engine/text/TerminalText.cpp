/*
 * Turns a marked-up text into one string, run by run, dropping the tags; a coloured run gets
 * 24-bit escape codes only when a terminal reads it.
 */
#include "engine/text/TerminalText.h"

#include "engine/text/TextMarkup.h"

#include <fmt/format.h>

std::string ForTerminal(std::string_view text, bool isTerminal)
{
    std::string line;
    for (const TextRun& run : ReadMarkup(text, {}))
    {
        const std::string_view words = text.substr(run.from, run.to - run.from);
        // 0.5 becomes 128; 1.5 is clamped and becomes 255.
        const auto part = [](float share) { return std::lround(std::clamp(share, 0.f, 1.f) * 255); };
        if (isTerminal && run.colour)
            line += fmt::format("\x1b[38;2;{};{};{}m{}\x1b[39m", part(run.colour->r), part(run.colour->g),
                                part(run.colour->b), words);
        else
            line += words;
    }
    return line;
}
