/*
 * Opens the game's window, fills in what the platform offers there and runs the frames until
 * platform.quitAsked is set. PlayInWindow makes the video, the screen, the sound and the program
 * in this order, so they are destroyed in reverse and SDL shuts down last. ShowInWindow is the
 * loop itself and takes the game's step as a function.
 */
#include "app/Window.h"

#include "app/DesktopLanguage.h"
#include "app/DeviceId.h"
#include "app/Program.h"
#include "app/Screen.h"
#include "app/Sound.h"
#include "app/WindowInput.h"
#include "engine/Browser.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/files/KeyValues.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"
#include "records/saves/Save_File.h"

#include <fmt/format.h>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <string_view>

namespace
{
// Whole milliseconds: 1000 / 60 is 16, so the limit lies a little above sixty frames a second.
constexpr uint32_t frameMilliseconds = 1000 / 60;

void LookAtBattery(Platform& platform)
{
    int percent = -1;
    const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
    // A level that SDL doesn't know stays -1 and isn't divided into -0.01; 45 percent becomes
    // 0.45.
    platform.batteryLevel = percent < 0 ? -1 : static_cast<float>(percent) / 100;
    platform.isCharging = state == SDL_POWERSTATE_CHARGING;
}
} // namespace

Video::Video()
{
    // Set before SDL's video starts, which reads them; a value the user has set himself is kept.
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) // what the task bar calls it
        setenv(name, "korvale", /*overwrite=*/0);
    // Where there is no display, SDL may still offer a screen that nobody sees.
    const std::string_view driver = SDL_InitSubSystem(SDL_INIT_VIDEO) ? "" : SDL_GetCurrentVideoDriver();
    // SDL_InitSubSystem returns 0 on success, so a failure leaves the name empty and is caught by
    // the same test.
    if (driver.empty() || driver == "offscreen" || driver == "dummy")
        throw std::runtime_error("There is no display for the window. `./run --drive FILE` plays without one, by "
                                 "commands; `help` lists them.");
    SDL_DisableScreenSaver();
}

Video::~Video() { SDL_Quit(); }

void PlayInWindow()
{
    const Video video;
    Platform& platform = Platform::Get();
    // If the folder can't be occupied, the run is read-only: the program refuses instead of
    // beginning, and the window's size isn't stored at the end.
    Save_File::isReadOnly = !Files::Occupy(platform.writableFolder);
    const std::string sizeKey = "WindowSize";
    Screen screen("Korvale", ReadText(KeyValues::Get(sizeKey), platform.screen));
    platform.screen = screen.Size();
    platform.resolutions = screen.Resolutions();
    // Refers to a local object, so it must not be called once this function has returned.
    platform.fillDisplay = [&screen](std::optional<Vector2Int> resolution) { screen.FillDisplay(resolution); };
    Browser::show = [](const std::string& address) { SDL_OpenURL(address.c_str()); };
    platform.systemLanguage = DesktopLanguage();
    platform.deviceId = DeviceId();
    platform.renewedDeviceId = RenewedDeviceId();
    const Sound sound;
    Program program;
    if (const SpritePtr icon = Sprite::find("ui/icon")) screen.SetIcon(*icon->texture);
    if (Save_File::isReadOnly)
        program.Refuse();
    else
        program.Begin();

    uint32_t nextLook = 0;
    ShowInWindow(screen,
                 [&]
                 {
                     if (const uint32_t now = SDL_GetTicks(); now >= nextLook)
                     {
                         LookAtBattery(platform);
                         nextLook = now + 30'000;
                     }
                     program.Step();
                 });
    // The size outside full screen, so that the next run doesn't open a window as large as the
    // display. It is stored as "1280,720".
    const Vector2Int size = screen.UnfilledSize();
    if (!Save_File::isReadOnly) KeyValues::Set(sizeKey, fmt::format("{},{}", size.x, size.y));
}

void ShowInWindow(Screen& screen, const std::function<void()>& step)
{
    Platform& platform = Platform::Get();
    WindowInput input;
    DrawList picture;
    while (!platform.quitAsked)
    {
        const uint32_t start = SDL_GetTicks();
        // Read once before the events, so that all events of a frame are converted by the same
        // sizes; a change of size counts from the next frame.
        const Vector2Int window = screen.WindowSize();
        platform.screen = screen.Size();
        for (SDL_Event event; SDL_PollEvent(&event);)
        {
            if (event.type == SDL_QUIT) platform.quitAsked = true;
            input.Take(event, window, platform.screen);
            screen.Take(event);
        }
        input.Step(window, platform.screen);
        step();
        // Either an event or the step may have asked to quit. A minimised window skips only the
        // drawing, and the game goes on.
        if (!platform.quitAsked && screen.IsSeen())
        {
            Program::Draw(picture);
            screen.Show(picture);
        }
        // Where showing doesn't wait for the display.
        const uint32_t used = SDL_GetTicks() - start;
        // The numbers are unsigned, so the test also keeps the difference from wrapping. After 10
        // milliseconds of work it sleeps for 6.
        if (used < frameMilliseconds) SDL_Delay(frameMilliseconds - used);
    }
}
