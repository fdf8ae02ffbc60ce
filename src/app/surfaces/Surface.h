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

/// Draws with the graphics card. None where there is no card, unless `isSlowAllowed`: the system then does its work
/// with the processor, and takes many times as long as our own painting.
std::unique_ptr<Surface> CardSurface(SDL_Window* window, bool isSlowAllowed);
/// Paints with the processor, and hands the window only what differs. None where windows can't be painted.
std::unique_ptr<Surface> PaintedSurface(SDL_Window* window);
