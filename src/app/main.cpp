#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/LayoutDrafter.h"
#include "app/Window.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>
#include <string_view>
#include <vector>

namespace
{
bool Drive(const std::string& file)
{
    std::ifstream stream(file);
    if (file != "-" && !stream) throw std::runtime_error("there is no file " + file);
    Driver driver;
    driver.Begin();
    return DriverCommands::RunAll(driver, file == "-" ? std::cin : stream, std::cout);
}

int Draft(const std::string& panel)
{
    const Driver driver; // loads the windows
    std::cout << DraftLayout(panel);
    return 0;
}

/// Where the desktop keeps what programs save for their user.
std::filesystem::path SaveFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "korvale";
    const char* home = std::getenv("HOME");
    return home ? std::filesystem::path(home) / ".local/share/korvale" : "data";
}
} // namespace

int main(int count, char** words)
{
    try
    {
        std::string commands;
        const std::vector<std::string> arguments(words + 1, words + count);
        for (size_t i = 0; i < arguments.size(); ++i)
            if (arguments[i] == "--set" && i + 1 < arguments.size())
                Settings::Set(arguments[++i]);
            else if (arguments[i] == "--drive" && i + 1 < arguments.size())
                commands = arguments[++i];
            else if (arguments[i] == "--draft" && i + 1 < arguments.size())
                return Draft(arguments[++i]);
            else
                throw std::runtime_error("usage: run [--set KEY=VALUE]… [--drive FILE | --draft PANEL]");
        if (!commands.empty()) return Drive(commands) ? 0 : 1;
        const std::string device = Settings::Text("device.id");
        Platform::Get().writableFolder = device.empty() ? SaveFolder() : Files::Under(SaveFolder() / "devices", device);
        Platform::Get().packagedFolder.replace_filename(Settings::Text("folder.packaged"));
        PlayInWindow();
    }
    catch (const std::exception& failure)
    {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}
