#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/painting/PixelArea.h"

#include <memory>
#include <span>

struct SDL_Window;

/// Brings draw lists into a window.
class Surface
{
public:
    virtual ~Surface() = default;
    virtual Vector2Int Size() const = 0; ///< in pixels
    /// The list differs from the last one in these areas, and nowhere else.
    virtual void Draw(const DrawList& list, std::span<const PixelArea> areas) = 0;
};

/// Draws with the graphics card. None where the window has no card behind it, unless SDL_RENDER_DRIVER asks for one of
/// SDL's renderers by its name.
std::unique_ptr<Surface> CardSurface(SDL_Window* window);
/// Paints with the processor, and hands the window only what differs.
std::unique_ptr<Surface> PaintedSurface(SDL_Window* window);
