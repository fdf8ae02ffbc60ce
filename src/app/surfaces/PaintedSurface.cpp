/*
 * Paints a draw list in memory and copies the changed areas into the window's own surface. The
 * painter and its picture are kept from one frame to the next, so the areas have to cover all that
 * differs from the last list. A new window size brings a new painter.
 */
#include "app/surfaces/Surface.h"
#include "engine/painting/Painter.h"

#include <optional>
#include <SDL2/SDL.h>
#include <stdexcept>

namespace
{
class ByProcessor final : public Surface
{
public:
    explicit ByProcessor(SDL_Window* window) : window(window) {}

    Vector2Int Size() const override
    {
        const SDL_Surface* const pixels = Pixels();
        return {pixels->w, pixels->h};
    }
    void Draw(const DrawList& list, std::span<const PixelArea> areas) override;

private:
    /// The window's own, which a new size replaces.
    SDL_Surface* Pixels() const
    {
        SDL_Surface* const pixels = SDL_GetWindowSurface(window);
        if (!pixels) throw std::runtime_error(SDL_GetError());
        return pixels;
    }

    SDL_Window* const window;
    std::optional<Painter> painter;
};

void ByProcessor::Draw(const DrawList& list, std::span<const PixelArea> areas)
{
    const Vector2Int size = Size();
    if (!painter || painter->Whole() != PixelArea{0, 0, size.x, size.y}) painter.emplace(size);
    painter->Paint(list, areas);

    const Texture& picture = painter->Picture();
    // Only wraps the painter's pixels, without a copy: they must outlive it, and freeing it leaves
    // them alone. The cast is there because SDL takes no const pointer; the blit just reads them.
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> painted(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(picture.Pixels().data()), size.x, size.y, 32,
                                           size.x * 4, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (!painted) throw std::runtime_error(SDL_GetError());
    // A format with alpha would be blended by default, and here the pixels have to replace the old
    // ones.
    SDL_SetSurfaceBlendMode(painted.get(), SDL_BLENDMODE_NONE);
    std::vector<SDL_Rect> changed;
    for (const PixelArea& area : areas)
    {
        SDL_Rect place{area.left, area.top, area.right - area.left, area.bottom - area.top};
        changed.push_back(place);
        // SDL writes the clipped area back into `place`, so the source is taken from `changed`,
        // which keeps what was asked for.
        SDL_BlitSurface(painted.get(), &changed.back(), Pixels(), &place);
    }
    SDL_UpdateWindowSurfaceRects(window, changed.data(), static_cast<int>(changed.size()));
}
} // namespace

std::unique_ptr<Surface> PaintedSurface(SDL_Window* window)
{
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // or the whole picture would go through a renderer each time
    return SDL_GetWindowSurface(window) ? std::make_unique<ByProcessor>(window) : nullptr;
}
