/*
 * Owns the game's SDL window together with the surface that draws into it. The constructor settles
 * on the first kind of surface that can be made, and FillDisplay switches between full screen and
 * the remembered window size. Show compares each draw list with what came before and draws only
 * the changed areas, while Take renews the picture after the system has exposed the window.
 */
#include "app/Screen.h"

#include <algorithm>
#include <SDL2/SDL.h>
#include <stdexcept>

Screen::Screen(const std::string& title, Vector2Int size)
    : window(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI),
             SDL_DestroyWindow)
{
    if (!window) throw std::runtime_error(SDL_GetError());
    // The window may have been created larger than the desktop has room for, so it is fitted
    // before a surface is made.
    Resize(size);
    const char* const named = SDL_GetHint(SDL_HINT_RENDER_DRIVER); // who names a renderer of SDL's gets it
    surface = CardSurface(window.get(), named && *named);
    if (!surface) surface = PaintedSurface(window.get());
    if (!surface) surface = CardSurface(window.get(), true);
    if (!surface) throw std::runtime_error(SDL_GetError());
    SDL_SetWindowMinimumSize(window.get(), smallest.x, smallest.y); // a surface may have made the window anew
}

Vector2Int Screen::WindowSize() const
{
    Vector2Int size;
    SDL_GetWindowSize(window.get(), &size.x, &size.y);
    return size;
}

// In full screen the window's own size is the display's, so the size kept from before is given.
Vector2Int Screen::UnfilledSize() const { return FillsDisplay() ? unfilled : WindowSize(); }
bool Screen::FillsDisplay() const { return SDL_GetWindowFlags(window.get()) & SDL_WINDOW_FULLSCREEN; }

void Screen::SetIcon(const Texture& picture)
{
    // The icon surface borrows these pixels instead of copying them, so the vector must live until
    // the surface is freed.
    std::vector<uint32_t> pixels = picture.Pixels();
    SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), picture.width, picture.height, 32,
                                                                 picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window.get(), icon);
    SDL_FreeSurface(icon);
}

std::vector<Vector2Int> Screen::Resolutions() const
{
    std::vector<Vector2Int> sizes;
    const int display = SDL_GetWindowDisplayIndex(window.get());
    // A size can occur several times, once for each refresh rate. If the display isn't known, the
    // list stays empty.
    for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
        if (SDL_DisplayMode mode; SDL_GetDisplayMode(display, i, &mode) == 0) sizes.push_back({mode.w, mode.h});
    return sizes;
}

void Screen::FillDisplay(std::optional<Vector2Int> resolution)
{
    if (!resolution)
    {
        SDL_SetWindowFullscreen(window.get(), 0);
        return Resize(unfilled);
    }
    // Only when coming from a window. A change of resolution in full screen would otherwise
    // overwrite the remembered size.
    if (!FillsDisplay()) unfilled = WindowSize();
    SDL_DisplayMode wanted{}, mode;
    wanted.w = resolution->x;
    wanted.h = resolution->y;
    if (SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(window.get()), &wanted, &mode))
        SDL_SetWindowDisplayMode(window.get(), &mode);
    SDL_SetWindowFullscreen(window.get(), SDL_WINDOW_FULLSCREEN);
}

void Screen::Resize(Vector2Int wanted)
{
    // Starts as the wanted size, so it still holds something usable if SDL can't tell the
    // desktop's bounds. For 1080x1920 on a usable 1920x1040 with a title bar of 30, the height
    // becomes 1010 and the width stays 1080.
    SDL_Rect room{0, 0, wanted.x, wanted.y};
    SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window.get()), &room);
    int top = 0, left = 0, bottom = 0, right = 0; // the frame, where the desktop draws one
    SDL_GetWindowBordersSize(window.get(), &top, &left, &bottom, &right);
    SDL_SetWindowSize(window.get(), std::min(wanted.x, room.w - left - right),
                      std::min(wanted.y, room.h - top - bottom));
}

void Screen::Take(const SDL_Event& event)
{
    // The system may have dropped what the window showed, which a comparison of draw lists can't
    // notice.
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_EXPOSED) Renew();
}

bool Screen::IsSeen() const { return !(SDL_GetWindowFlags(window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

void Screen::Show(const DrawList& list)
{
    const std::vector<PixelArea>& areas = changes.Find(list, Size());
    if (!areas.empty()) surface->Draw(list, areas);
}
