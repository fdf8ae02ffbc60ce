/*
 * Plays the driver's game in a window in real time while taking commands from the standard input.
 * PlayLive connects the screen to Platform, moves the clock to the saved date and begins the game.
 * Then each frame runs the finished lines from Written, steps the driver and now and then saves
 * the date.
 */
#include "app/LiveDriver.h"

#include "app/DesktopLanguage.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/Screen.h"
#include "app/Window.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"

#include <iostream>
#include <poll.h>
#include <SDL2/SDL.h>
#include <sstream>
#include <unistd.h>

namespace
{
/// The lines that were written since last asked, without waiting for any.
class Written
{
public:
    // Hands out whole lines only: after "one\ntw" it returns "one\n" and keeps "tw" until its end
    // arrives.
    std::string Take()
    {
        pollfd input{STDIN_FILENO, POLLIN, 0};
        // The zero timeout keeps a frame from waiting. An input that has ended still polls as
        // readable, so hasEnded has to stop the loop.
        while (!hasEnded && poll(&input, 1, 0) > 0)
        {
            char part[4096];
            const ssize_t count = read(STDIN_FILENO, part, sizeof part);
            hasEnded = count <= 0;
            if (!hasEnded) text.append(part, static_cast<size_t>(count));
        }
        const size_t end = text.rfind('\n') + 1; // 0 without any
        std::string lines = text.substr(0, end);
        text.erase(0, end);
        return lines;
    }

private:
    std::string text;
    bool hasEnded = false;
};
} // namespace

void PlayLive(const std::filesystem::path& folder)
{
    constexpr float longestStep = 0.3f; // after a slow frame or a command
    const Video video;
    Platform& platform = Platform::Get();
    Screen screen("Korvale", platform.screen);
    platform.systemLanguage = DesktopLanguage();
    Driver driver(folder, screen.Size());
    platform.resolutions = screen.Resolutions();
    platform.fillDisplay = [&screen](std::optional<Vector2Int> resolution) { screen.FillDisplay(resolution); };
    driver.RestartServer(); // from now on it keeps its files

    const std::filesystem::path dateFile = folder / "date";
    const auto keepDate = [&] { Files::Write(dateFile, std::to_string(Time::UnixMilliseconds())); };
    // A saved date 7,200,000 ms ahead of the clock skips two hours. The difference is negative
    // once the clock has passed that date.
    if (const auto date = Files::Read(dateFile))
        driver.SkipHours(static_cast<double>(std::stoll(*date) - Time::UnixMilliseconds()) / 3'600'000);
    driver.Begin();

    Written written;
    uint32_t last = SDL_GetTicks(), nextDate = 0;
    ShowInWindow(screen,
                 [&]
                 {
                     if (const std::string lines = written.Take(); !lines.empty())
                     {
                         std::istringstream commands(lines);
                         DriverCommands::RunAll(driver, commands, std::cout);
                         // Commands may have moved the clock, so the date is saved in this same
                         // frame.
                         nextDate = 0;
                     }
                     const uint32_t now = SDL_GetTicks();
                     // A pause of two seconds counts as 0.3, and two frames within one millisecond
                     // still advance the game by 0.001.
                     if (!driver.HasEnded())
                         driver.Step(std::clamp(static_cast<float>(now - last) / 1000, 0.001f, longestStep));
                     last = now;
                     platform.quitAsked |= driver.HasEnded();
                     if (now < nextDate) return;
                     keepDate();
                     nextDate = now + 10'000;
                 });
    keepDate();
}
