/*
 * Turns the command line into one run of the program: commands from a file, a scripted or random
 * session, a layout or picture job, or the game in its window when no such mode is asked for. main
 * reads the words from left to right. Most modes run as soon as they are met and end the program,
 * while driving and live play wait until all words are read. Results go to standard output, the
 * text of a failure to standard error, and the exit code tells the outcome.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/FileFormats.h"
#include "app/LayoutDrafter.h"
#include "app/LiveDriver.h"
#include "app/monkey/Monkey.h"
#include "app/SecondGame.h"
#include "app/tour/Tour.h"
#include "app/Window.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>
#include <span>
#include <string_view>
#include <vector>

namespace
{
// True becomes exit code 0 in main and false becomes 1.
bool Drive(const std::string& file)
{
    // The stream is opened even for "-", but its state is then ignored and std::cin is read
    // instead.
    std::ifstream stream(file);
    if (file != "-" && !stream) throw std::runtime_error("there is no file " + file);
    Driver driver;
    driver.Begin();
    return DriverCommands::RunAll(driver, file == "-" ? std::cin : stream, std::cout);
}

// The driver is constructed for its side effect alone: nothing names it again and Begin isn't
// called, yet DraftLayout relies on what it has loaded.
int Draft(const std::string& panel)
{
    const Driver driver; // loads the windows
    std::cout << DraftLayout(panel);
    return 0;
}

/// SCRIPT LANGUAGE WIDTHxHEIGHT PICTURES
int PlayTour(std::span<const std::string> words)
{
    // Needs four words, which main makes sure of with i + 4. "1280x720" fills x with 1280 and y
    // with 720; "1280" converts only one number and throws.
    Tour::Setting setting{.language = words[1], .pictures = words[3]};
    if (std::sscanf(words[2].c_str(), "%dx%d", &setting.screen.x, &setting.screen.y) != 2)
        throw std::runtime_error("a size is written as 1280x720");
    const std::string faults = Tour::Play(words[0], setting);
    std::cout << faults;
    return faults.empty() ? 0 : 1;
}

/// COURSE SEED MOVES, or a COURSE to repeat
int PlayAtRandom(std::span<const std::string> words)
{
    // The number of words chooses the mode. With three, the course is opened for writing, which
    // creates the file or empties an old one; with fewer it is read.
    std::fstream course(words[0], words.size() < 3 ? std::ios::in : std::ios::out);
    if (!course) throw std::runtime_error("there is no file " + words[0]);
    const std::string faults = words.size() < 3 ? Monkey::Repeat(course)
                                                : Monkey::Play(static_cast<uint32_t>(std::stoul(words[1])),
                                                               std::stoi(words[2]), "tour", course);
    std::cout << faults;
    return faults.empty() ? 0 : 1;
}

/// SCRIPT NOTES. Gives 3 when there is nothing left to try.
int PlayInAHurry(std::span<const std::string> words)
{
    // No value and an empty text differ: no value gives 3, while a text gives 0, whether or not it
    // names faults.
    const std::optional<std::string> faults = Tour::PlayInAHurry(words[0], words[1]);
    std::cout << faults.value_or("");
    return faults ? 0 : 3;
}

/// SCRIPT LANGUAGE LEVEL
int TellSilent(std::span<const std::string> words)
{
    const std::string silent = Tour::PressEach(words[0], {.language = words[1]}, std::stoi(words[2]));
    std::cout << silent;
    return silent.empty() ? 0 : 1;
}

int MakeSheets(const std::string& pictures)
{
    UseFileFormats();
    std::cout << Tour::MakeSheets(pictures);
    return 0;
}

/// Where the desktop keeps what programs save for their user.
std::filesystem::path SaveFolder()
{
    // An empty XDG_DATA_HOME counts as unset. With neither variable the folder is "data", relative
    // to the working directory.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "korvale";
    const char* home = std::getenv("HOME");
    return home ? std::filesystem::path(home) / ".local/share/korvale" : "data";
}
} // namespace

int main(int count, char** words)
{
    try
    {
        // Kept until the loop is over, so that a --set after --drive or --live still counts. The
        // modes that return from inside the loop see only the settings before them.
        std::string commands, world;
        const std::vector<std::string> arguments(words + 1, words + count);
        // The size checks guarantee the words that a mode indexes. A known option with too few
        // words falls through to the throw at the end.
        for (size_t i = 0; i < arguments.size(); ++i)
            if (arguments[i] == "--set" && i + 1 < arguments.size())
                Settings::Set(arguments[++i]);
            else if (arguments[i] == "--drive" && i + 1 < arguments.size())
                commands = arguments[++i];
            else if (arguments[i] == "--live" && i + 1 < arguments.size())
                world = arguments[++i];
            else if (arguments[i] == "--second" && i + 1 < arguments.size())
            {
                SecondGame::Play(arguments[++i]);
                return 0;
            }
            else if (arguments[i] == "--draft" && i + 1 < arguments.size())
                return Draft(arguments[++i]);
            else if (arguments[i] == "--tour" && i + 4 < arguments.size())
                return PlayTour(std::span(arguments).subspan(i + 1));
            else if (arguments[i] == "--hurry" && i + 2 < arguments.size())
                return PlayInAHurry(std::span(arguments).subspan(i + 1));
            else if (arguments[i] == "--silent" && i + 3 < arguments.size())
                return TellSilent(std::span(arguments).subspan(i + 1));
            else if (arguments[i] == "--monkey" && i + 1 < arguments.size())
                return PlayAtRandom(std::span(arguments).subspan(i + 1));
            else if (arguments[i] == "--sheets" && i + 1 < arguments.size())
                return MakeSheets(arguments[++i]);
            else
                throw std::runtime_error(arguments[i] + " isn't known, or lacks what follows it. See ./run --help.");
        // When both were given, --drive wins over --live.
        if (!commands.empty()) return Drive(commands) ? 0 : 1;
        if (!world.empty())
        {
            PlayLive(world);
            return 0;
        }
        // A relative cloud.folder moves below the save folder; an absolute one stays as it is,
        // since joining paths with / lets an absolute right side replace the left.
        Settings::Set("cloud.folder=" + (SaveFolder() / Settings::Text("cloud.folder")).string());
        const std::string device = Settings::Text("device.id");
        Platform::Get().writableFolder = device.empty() ? SaveFolder() : Files::Under(SaveFolder() / "devices", device);
        // Only the last part of the path changes: x/a with the setting b becomes x/b.
        Platform::Get().packagedFolder.replace_filename(Settings::Text("folder.packaged"));
        PlayInWindow();
    }
    catch (const std::exception& failure)
    {
        // Numbers that stoi or stoul can't read end here too. The code 1 is also what a tour with
        // faults gives, so only the output tells the two apart.
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}
