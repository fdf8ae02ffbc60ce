#include "app/Window.h"

#include "app/Program.h"
#include "app/Screen.h"
#include "app/Sound.h"
#include "app/WindowInput.h"
#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "engine/Settings.h"
#include "server/FileServer.h"
#include "server/LocalServer.h"

#include <optional>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <string_view>

namespace
{
constexpr uint32_t frameMilliseconds = 1000 / 60;

struct Video
{
    Video()
    {
        // Where there is no display, SDL may still offer a screen that nobody sees.
        const std::string_view driver = SDL_InitSubSystem(SDL_INIT_VIDEO) ? "" : SDL_GetCurrentVideoDriver();
        if (driver.empty() || driver == "offscreen" || driver == "dummy")
            throw std::runtime_error("There is no display for the window. `./run --drive FILE` plays without one, by "
                                     "commands; `help` lists them.");
        SDL_DisableScreenSaver();
    }
    ~Video() { SDL_Quit(); }
};
/// The player's own server, with its files. Where the address isn't free or not of this machine, somebody else's is
/// played on.
struct OwnServer
{
    OwnServer()
    {
        const std::filesystem::path folder = Platform::Get().writableFolder / "server";
        const std::string address = Settings::Text("server.address");
        if (!Guarded("own server",
                     [&]
                     {
                         game.emplace(NetworkHelper::ToIPEndPoint(address), folder / "players.json");
                         files.emplace(NetworkHelper::ToIPEndPoint(Settings::Text("server.files")), folder / "files");
                     }))
            Log::Info("The game plays on the server at " + address);
    }
    std::optional<LocalServer> game;
    std::optional<FileServer> files;
};
} // namespace

void PlayInWindow()
{
    const Video video;
    Platform& platform = Platform::Get();
    Screen screen("Korvale", platform.screen);
    platform.screen = screen.Size();
    const Sound sound;
    WindowInput input;
    OwnServer server;
    Program program;

    DrawList picture;
    while (!platform.quitAsked)
    {
        const uint32_t start = SDL_GetTicks();
        const Vector2Int window = screen.WindowSize();
        platform.screen = screen.Size();
        for (SDL_Event event; SDL_PollEvent(&event);)
        {
            if (event.type == SDL_QUIT) platform.quitAsked = true;
            input.Take(event, window, platform.screen);
        }
        input.Step(window, platform.screen);
        if (server.game) server.game->Update();
        program.Step();
        program.Draw(picture);
        screen.Show(picture);
        // Where showing doesn't wait for the display.
        const uint32_t used = SDL_GetTicks() - start;
        if (used < frameMilliseconds) SDL_Delay(frameMilliseconds - used);
    }
}
