#pragma once

#include "engine/DrawList.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;
struct SDL_Window;

/// Paints draw lists: in a window, or into a picture where there is no display.
class Screen
{
public:
    /// A window that the player may resize. Throws when there is no display.
    Screen(const std::string& title, Vector2Int size);
    /// A picture in memory.
    explicit Screen(Vector2Int size);
    ~Screen();
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    Vector2Int Size() const;       ///< of the picture, in pixels
    Vector2Int WindowSize() const; ///< as the display counts, which may put several pixels into one
    void Resize(Vector2Int size);

    /// What the display can be switched to.
    std::vector<Vector2Int> Resolutions() const;
    /// Fills the display in one of them, or becomes a window of that size.
    void Switch(Vector2Int size, bool isFull);

    void Show(const DrawList& list);
    /// What was shown last.
    Texture Picture() const;

private:
    /// The screen's own copies of a texture.
    struct Copy
    {
        std::weak_ptr<const Texture> source;
        uint32_t version = 0;
        std::shared_ptr<SDL_Texture> coloured, grey;
    };
    SDL_Texture* Find(const TexturePtr& texture, bool grey);

    SDL_Window* window = nullptr;
    SDL_Surface* surface = nullptr;
    SDL_Renderer* renderer = nullptr;
    std::unordered_map<const Texture*, Copy> copies;
};
