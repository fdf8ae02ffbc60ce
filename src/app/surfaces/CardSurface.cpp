/*
 * Draws a draw list into a window through an SDL renderer. A frame is cleared and then built batch
 * by batch in the list's order: the batch's clip is set, its texture looked up, a blend chosen,
 * and its triangles are handed to SDL. Contrast batches leave that path for two passes of plain
 * grey. The copies of textures belong to the renderer and outlast the frame. The function at the
 * end makes the renderer and gives it up again where it turns out to work with the processor,
 * unless that is allowed.
 */
#include "app/surfaces/Surface.h"
#include "engine/drawing/Contrast.h"
#include "engine/painting/Shapes.h"
#include "engine/painting/TextureCopies.h"

#include <SDL2/SDL.h>
#include <stdexcept>
#include <string_view>

namespace
{
// SDL's flag only tells that the renderer goes through a graphics interface. OpenGL may itself be
// done by the processor, so the name that the driver gives is searched for the known software
// ones.
bool HasCard(SDL_Renderer* renderer)
{
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(renderer, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED)) return false;
    constexpr unsigned nameOfRenderer = 0x1F01;
    const auto text = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* const name = text ? text(nameOfRenderer) : nullptr;
    // Without OpenGL there is no name to judge by, and SDL's flag decides alone.
    if (!name) return true;
    for (const std::string_view processor : {"llvmpipe", "softpipe", "swrast", "Software Rasterizer"})
        if (std::string_view(name).find(processor) != std::string_view::npos) return false;
    return true;
}

class ByCard final : public Surface
{
public:
    // Takes the renderer over, and destroys it at the end.
    explicit ByCard(SDL_Renderer* renderer) : renderer(renderer, SDL_DestroyRenderer) {}

    // Asked of the renderer and not of the window, whose size may count other units than pixels on
    // a dense display.
    Vector2Int Size() const override
    {
        Vector2Int size;
        SDL_GetRendererOutputSize(renderer.get(), &size.x, &size.y);
        return size;
    }
    /// Anew as a whole: to keep the last picture would be more work for the card than the picture is.
    void Draw(const DrawList& list, std::span<const PixelArea> areas) override;

private:
    /// In that colour, or in their own.
    void DrawTriangles(const DrawList& list, const DrawList::Batch& batch, SDL_Texture* texture,
                       const ScreenColour* colour = nullptr);
    void SpreadContrast(const DrawList& list, const DrawList::Batch& batch);
    SDL_Texture* Find(const TexturePtr& texture, const TextureLook& look);

    std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> renderer;
    // Must stay beneath `renderer`: members go in reverse order, and the textures have to be
    // destroyed before the renderer that they belong to.
    TextureCopies<std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)>> copies;
};

void ByCard::Draw(const DrawList& list, std::span<const PixelArea>)
{
    SDL_RenderSetClipRect(renderer.get(), nullptr);
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer.get());

    ReadTextures(list);
    const Vector2Int size = Size();
    for (const DrawList::Batch& batch : list.Batches())
    {
        const PixelArea part = ClipOf(batch, size);
        if (part.IsEmpty()) continue;
        // SDL wants a width and a height where the area has edges: left 10 and right 110 make 100.
        const SDL_Rect clip{part.left, part.top, part.right - part.left, part.bottom - part.top};
        SDL_RenderSetClipRect(renderer.get(), &clip);
        if (batch.material == kContrast)
        {
            SpreadContrast(list, batch);
            continue;
        }
        SDL_Texture* texture = batch.texture ? Find(batch.texture, LookOf(list, batch)) : nullptr;
        const SDL_BlendMode blend = batch.material == Material::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
        // SDL takes the blend from the texture when there is one, and from the renderer when there
        // is none. It is set for each batch, as the same texture may serve both materials.
        texture ? SDL_SetTextureBlendMode(texture, blend) : SDL_SetRenderDrawBlendMode(renderer.get(), blend);
        DrawTriangles(list, batch, texture);
    }
    SDL_RenderPresent(renderer.get());
    // Comes after the frame is shown, when no pointer that Find gave is in use any longer.
    copies.Tidy();
}

void ByCard::DrawTriangles(const DrawList& list, const DrawList::Batch& batch, SDL_Texture* texture,
                           const ScreenColour* colour)
{
    // The colours are handed over by a cast, which needs both types to be laid out alike.
    static_assert(sizeof(ScreenColour) == sizeof(SDL_Color));
    constexpr int step = sizeof(DrawList::Vertex);
    const DrawList::Vertex& first = list.Vertices()[batch.firstVertex];
    // Position, colour and texture place lie interleaved in one vertex, so all three share the
    // same step. A colour given from outside gets a step of 0, and each vertex reads that same
    // one. The pointers begin at the batch's first vertex, so its indices must count from there
    // and not from the start of the list.
    SDL_RenderGeometryRaw(renderer.get(), texture, &first.position.x, step,
                          reinterpret_cast<const SDL_Color*>(colour ? colour : &first.colour), colour ? 0 : step,
                          &first.u, step, static_cast<int>(batch.vertexCount), &list.Indices()[batch.firstIndex],
                          static_cast<int>(batch.indexCount), sizeof(uint32_t));
}

/// No blend does it in one go: grey is taken away, and what is left is made brighter.
void ByCard::SpreadContrast(const DrawList& list, const DrawList::Batch& batch)
{
    // The strength is the alpha of the first vertex, and holds for the whole batch.
    const float by = Colour(list.Vertices()[batch.firstVertex].colour).a;
    const auto pass = [&](float grey, SDL_BlendFactor factor, SDL_BlendOperation operation)
    {
        // The factors for alpha, zero and one, leave the picture's own alpha as it is.
        const SDL_BlendMode blend = SDL_ComposeCustomBlendMode(factor, SDL_BLENDFACTOR_ONE, operation,
                                                               SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, operation);
        if (SDL_SetRenderDrawBlendMode(renderer.get(), blend) != 0) return false;
        const ScreenColour colour = Colour{grey, grey, grey, 1};
        DrawTriangles(list, batch, nullptr, &colour);
        return true;
    };
    // A colour c becomes c * (1 + by) - by / 2, which leaves the middle grey in place. With a
    // strength of 1, a quarter is taken away and the rest doubled: 0.75 goes to 0.5 and then 1,
    // 0.5 to 0.25 and back to 0.5, and 0.2 ends at 0. The second pass waits for the first to
    // succeed, or the picture would only grow brighter.
    if (pass(by / (2 + 2 * by), SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_REV_SUBTRACT))
        pass(by, SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDOPERATION_ADD);
}

// The texture stays the property of `copies`; callers mustn't destroy it.
SDL_Texture* ByCard::Find(const TexturePtr& texture, const TextureLook& look)
{
    const auto upload = [this](const Texture& source)
    {
        std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)> copy(
            SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, source.width,
                              source.height),
            SDL_DestroyTexture);
        if (!copy) throw std::runtime_error(SDL_GetError());
        // SDL asks for the bytes of a row: four for a pixel, so 400 for a width of 100.
        SDL_UpdateTexture(copy.get(), nullptr, source.Pixels().data(), source.width * 4);
        return copy;
    };
    return copies.Find(texture, look, upload).get();
}
} // namespace

std::unique_ptr<Surface> CardSurface(SDL_Window* window, bool isSlowAllowed)
{
    // SDL reads this when a texture is created, so it has to be set before the first upload.
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    // Owns the renderer from here on, so that a refusal below destroys it too.
    auto surface = std::make_unique<ByCard>(renderer);
    return isSlowAllowed || HasCard(renderer) ? std::move(surface) : nullptr;
}
