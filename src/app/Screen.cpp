#include "app/Screen.h"

#include "engine/drawing/Contrast.h"

#include <algorithm>
#include <fmt/format.h>
#include <SDL2/SDL.h>
#include <stdexcept>

namespace
{
template <class T>
T* Made(T* thing)
{
    if (!thing) throw std::runtime_error(SDL_GetError());
    return thing;
}

SDL_Color Bytes(ScreenColour colour) { return {colour.r, colour.g, colour.b, colour.a}; }

/// No blend does it in one go: grey is taken away, and what is left is made brighter. A renderer without a graphics
/// card can do neither, and leaves the picture as it is.
void SpreadContrast(SDL_Renderer* renderer, std::vector<SDL_Vertex>& vertices, const std::vector<int>& indices,
                    float by)
{
    const auto pass = [&](float grey, SDL_BlendFactor factor, SDL_BlendOperation operation)
    {
        const SDL_BlendMode blend = SDL_ComposeCustomBlendMode(factor, SDL_BLENDFACTOR_ONE, operation,
                                                               SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, operation);
        if (SDL_SetRenderDrawBlendMode(renderer, blend) != 0) return false;
        for (SDL_Vertex& vertex : vertices) vertex.color = Bytes(Colour{grey, grey, grey, 1});
        return SDL_RenderGeometry(renderer, nullptr, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                                  static_cast<int>(indices.size())) == 0;
    };
    if (pass(by / (2 + 2 * by), SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_REV_SUBTRACT))
        pass(by, SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDOPERATION_ADD);
}
} // namespace

Screen::Screen(const std::string& title, Vector2Int size)
{
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    window = Made(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                   SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    renderer = Made(SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC));
}

Screen::~Screen()
{
    known.clear();
    if (renderer) SDL_DestroyRenderer(renderer);
    if (window) SDL_DestroyWindow(window);
}

Vector2Int Screen::Size() const
{
    Vector2Int size;
    SDL_GetRendererOutputSize(renderer, &size.x, &size.y);
    return size;
}

Vector2Int Screen::WindowSize() const
{
    Vector2Int size;
    SDL_GetWindowSize(window, &size.x, &size.y);
    return size;
}

std::vector<Vector2Int> Screen::Resolutions() const
{
    std::vector<Vector2Int> sizes;
    const int display = SDL_GetWindowDisplayIndex(window);
    for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
        if (SDL_DisplayMode mode; SDL_GetDisplayMode(display, i, &mode) == 0) sizes.push_back({mode.w, mode.h});
    return sizes;
}

void Screen::Switch(Vector2Int size, bool isFull)
{
    SDL_DisplayMode wanted{}, mode;
    wanted.w = size.x;
    wanted.h = size.y;
    if (isFull && SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(window), &wanted, &mode))
        SDL_SetWindowDisplayMode(window, &mode);
    SDL_SetWindowFullscreen(window, isFull ? SDL_WINDOW_FULLSCREEN : 0);
    if (!isFull) SDL_SetWindowSize(window, size.x, size.y);
}

void Screen::Show(const DrawList& list)
{
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);

    const auto height = static_cast<float>(Size().y);
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    for (const DrawList::Batch& batch : list.Batches())
    {
        const SDL_Rect clip{static_cast<int>(std::lround(batch.clip.x)),
                            static_cast<int>(std::lround(height - batch.clip.y - batch.clip.height)),
                            static_cast<int>(std::lround(batch.clip.x + batch.clip.width)) -
                                static_cast<int>(std::lround(batch.clip.x)),
                            static_cast<int>(std::lround(height - batch.clip.y)) -
                                static_cast<int>(std::lround(height - batch.clip.y - batch.clip.height))};
        SDL_RenderSetClipRect(renderer, &clip);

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
            SpreadContrast(renderer, vertices, indices, Colour(list.Vertices()[first].colour).a);
            continue;
        }
        SDL_Texture* texture = batch.texture ? Find(batch.texture, LookOf(list, batch)) : nullptr;
        const SDL_BlendMode blend = batch.material == Material::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
        texture ? SDL_SetTextureBlendMode(texture, blend) : SDL_SetRenderDrawBlendMode(renderer, blend);
        SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                           static_cast<int>(indices.size()));
    }
    SDL_RenderPresent(renderer);

    std::erase_if(known, [](const auto& each) { return each.second.source.expired(); });
}

SDL_Texture* Screen::Find(const TexturePtr& texture, const TextureLook& look)
{
    Copies& copies = known[texture.get()];
    if (copies.source.lock() != texture || copies.version != texture->version) copies = {texture, texture->version, {}};
    std::shared_ptr<SDL_Texture>& wanted = copies.looks[look];
    if (!wanted)
    {
        Texture changed;
        if (look != TextureLook()) changed = CopyOf(*texture, look);
        const Texture& source = look != TextureLook() ? changed : *texture;
        wanted.reset(Made(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, source.width,
                                            source.height)),
                     SDL_DestroyTexture);
        SDL_UpdateTexture(wanted.get(), nullptr, source.Pixels().data(), source.width * 4);
    }
    return wanted.get();
}
