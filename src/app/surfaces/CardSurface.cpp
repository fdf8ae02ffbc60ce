#include "app/surfaces/Surface.h"
#include "engine/drawing/Contrast.h"
#include "engine/painting/Shapes.h"
#include "engine/painting/TextureCopies.h"

#include <SDL2/SDL.h>
#include <stdexcept>
#include <string_view>

namespace
{
SDL_Color Bytes(ScreenColour colour) { return {colour.r, colour.g, colour.b, colour.a}; }

bool HasCard(SDL_Renderer* renderer)
{
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(renderer, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED)) return false;
    constexpr unsigned nameOfRenderer = 0x1F01;
    const auto text = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* const name = text ? text(nameOfRenderer) : nullptr;
    if (!name) return true;
    for (const std::string_view processor : {"llvmpipe", "softpipe", "swrast", "Software Rasterizer"})
        if (std::string_view(name).find(processor) != std::string_view::npos) return false;
    return true;
}

class ByCard final : public Surface
{
public:
    explicit ByCard(SDL_Renderer* renderer) : renderer(renderer, SDL_DestroyRenderer) {}

    Vector2Int Size() const override
    {
        Vector2Int size;
        SDL_GetRendererOutputSize(renderer.get(), &size.x, &size.y);
        return size;
    }
    /// Anew as a whole: to keep the last picture would be more work for the card than the picture is.
    void Draw(const DrawList& list, std::span<const PixelArea> areas) override;

private:
    void DrawGeometry(SDL_Texture* texture);
    void SpreadContrast(float by);
    SDL_Texture* Find(const TexturePtr& texture, const TextureLook& look);

    std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> renderer;
    TextureCopies<std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)>> copies;
    std::vector<SDL_Vertex> vertices; // of a batch
    std::vector<int> indices;
};

void ByCard::Draw(const DrawList& list, std::span<const PixelArea>)
{
    SDL_RenderSetClipRect(renderer.get(), nullptr);
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer.get());

    const Vector2Int size = Size();
    const auto height = static_cast<float>(size.y);
    for (const DrawList::Batch& batch : list.Batches())
    {
        const PixelArea part = ClipOf(batch, size);
        if (part.IsEmpty()) continue;
        const SDL_Rect clip{part.left, part.top, part.right - part.left, part.bottom - part.top};
        SDL_RenderSetClipRect(renderer.get(), &clip);

        // The vertices of a batch stand together, and its first index is its first vertex.
        const uint32_t* index = &list.Indices()[batch.firstIndex];
        const uint32_t first = index[0], last = *std::max_element(index, index + batch.indexCount);
        vertices.clear();
        for (uint32_t i = first; i <= last; ++i)
        {
            const DrawList::Vertex& from = list.Vertices()[i];
            vertices.push_back({{from.position.x, height - from.position.y},
                                Bytes(ColourOf(from, batch)),
                                {std::clamp(from.u, 0.0f, 1.0f), std::clamp(from.v, 0.0f, 1.0f)}});
        }
        indices.resize(batch.indexCount);
        std::transform(index, index + batch.indexCount, indices.begin(),
                       [first](uint32_t i) { return static_cast<int>(i - first); });
        if (batch.material == kContrast)
        {
            SpreadContrast(Colour(list.Vertices()[first].colour).a);
            continue;
        }
        SDL_Texture* texture = batch.texture ? Find(batch.texture, LookOf(list, batch)) : nullptr;
        const SDL_BlendMode blend = batch.material == Material::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
        texture ? SDL_SetTextureBlendMode(texture, blend) : SDL_SetRenderDrawBlendMode(renderer.get(), blend);
        DrawGeometry(texture);
    }
    SDL_RenderPresent(renderer.get());
    copies.Tidy();
}

void ByCard::DrawGeometry(SDL_Texture* texture)
{
    SDL_RenderGeometry(renderer.get(), texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                       static_cast<int>(indices.size()));
}

/// No blend does it in one go: grey is taken away, and what is left is made brighter.
void ByCard::SpreadContrast(float by)
{
    const auto pass = [&](float grey, SDL_BlendFactor factor, SDL_BlendOperation operation)
    {
        const SDL_BlendMode blend = SDL_ComposeCustomBlendMode(factor, SDL_BLENDFACTOR_ONE, operation,
                                                               SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, operation);
        if (SDL_SetRenderDrawBlendMode(renderer.get(), blend) != 0) return false;
        for (SDL_Vertex& vertex : vertices) vertex.color = Bytes(Colour{grey, grey, grey, 1});
        DrawGeometry(nullptr);
        return true;
    };
    if (pass(by / (2 + 2 * by), SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_REV_SUBTRACT))
        pass(by, SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDOPERATION_ADD);
}

SDL_Texture* ByCard::Find(const TexturePtr& texture, const TextureLook& look)
{
    const auto upload = [this](const Texture& source)
    {
        std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)> copy(
            SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, source.width,
                              source.height),
            SDL_DestroyTexture);
        if (!copy) throw std::runtime_error(SDL_GetError());
        SDL_UpdateTexture(copy.get(), nullptr, source.Pixels().data(), source.width * 4);
        return copy;
    };
    return copies.Find(texture, look, upload).get();
}
} // namespace

std::unique_ptr<Surface> CardSurface(SDL_Window* window, bool isSlowAllowed)
{
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    auto surface = std::make_unique<ByCard>(renderer);
    return isSlowAllowed || HasCard(renderer) ? std::move(surface) : nullptr;
}
