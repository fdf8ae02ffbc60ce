#pragma once

#include "app/TextureLook.h"

#include <map>
#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

/// A window that shows draw lists. The player may resize it.
class Screen
{
public:
    /// Throws when there is no display.
    Screen(const std::string& title, Vector2Int size);
    ~Screen();
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    Vector2Int Size() const;       ///< of the picture, in pixels
    Vector2Int WindowSize() const; ///< as the display counts, which may put several pixels into one

    void Show(const DrawList& list);

private:
    /// The display's own copies of a texture.
    struct Copies
    {
        std::weak_ptr<const Texture> source;
        uint32_t version = 0;
        std::map<TextureLook, std::shared_ptr<SDL_Texture>> looks;
    };
    SDL_Texture* Find(const TexturePtr& texture, const TextureLook& look);

    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    std::map<const Texture*, Copies> known;
};
