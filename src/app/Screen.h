#pragma once

#include "engine/painting/TextureLook.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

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

    /// What the display can be switched to.
    std::vector<Vector2Int> Resolutions() const;
    /// Fills the display in one of them, or becomes a window of that size.
    void Switch(Vector2Int size, bool isFull);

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
