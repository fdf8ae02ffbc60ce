#pragma once

#include "app/surfaces/Surface.h"
#include "engine/painting/Changes.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

union SDL_Event;
struct SDL_Window;

/// A window that shows draw lists. The player may resize it.
class Screen
{
public:
    static constexpr Vector2Int smallest{640, 360}; // there the texts can just be read

    /// Throws when there is no display.
    Screen(const std::string& title, Vector2Int size);

    Vector2Int Size() const { return surface->Size(); } ///< of the picture, in pixels
    Vector2Int WindowSize() const;   ///< as the display counts, which may put several pixels into one
    Vector2Int UnfilledSize() const; ///< the same, or what it will be again when it no longer fills the display

    /// For the desktop's lists of windows.
    void SetIcon(const Texture& picture);
    /// What the display can be switched to.
    std::vector<Vector2Int> Resolutions() const;
    /// Fills the display in one of them; with none, it is the window again that it was, no larger than the display.
    void FillDisplay(std::optional<Vector2Int> resolution);

    /// The display may have lost what it showed.
    void Take(const SDL_Event& event);
    /// Not while the window is minimised.
    bool IsSeen() const;
    /// Draws what differs from the last one; nothing if it is the same.
    void Show(const DrawList& list);
    /// The next one is drawn whole.
    void Renew() { changes = {}; }

private:
    bool FillsDisplay() const;
    /// Shrinks the window to what the display has room for.
    void Resize(Vector2Int wanted);

    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> window;
    Vector2Int unfilled; // its size before it filled the display
    std::unique_ptr<Surface> surface;
    Changes changes;
};
