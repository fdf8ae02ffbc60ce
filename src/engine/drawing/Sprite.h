#pragma once

#include "engine/drawing/DrawList.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// A picture, or a part of one, as controls and scenes show it.
struct Sprite
{
    std::string name; // its resource path
    TexturePtr texture;
    Rectangle part;                // in pixels of the texture; y counts down from its upper edge
    float density = 1;             // pixels for one unit of a layout, or for 1/100 of a world unit
    std::array<float, 4> border{}; // pixels that keep their size when it is stretched: left, top, right, bottom
    Vector2 pivot{0.5f, 0.5f};     // the point that stands where its scene object is, in shares from the lower left
    Colour tint;                   // multiplied with its own colours

    Sprite() = default;
    Sprite(std::string name, TexturePtr texture);

    /// Its own size, in units of a layout.
    Vector2 Size() const { return part.Size() / density; }
    /// The u and v of a point, given in shares from its lower left corner.
    Vector2 OnTexture(Vector2 share) const;

    /// Finds a sprite by its resource path; none when there is none. The program says how.
    static std::function<std::shared_ptr<const Sprite>(std::string_view path)> find;
};
using SpritePtr = std::shared_ptr<const Sprite>;

/// Lets templates name a sprite. Throws when it is missing.
void FromText(std::string_view path, SpritePtr& sprite);

enum class ImageType : int32_t
{
    Simple,
    Sliced, // the borders keep their size, the rest is stretched
    Tiled,  // the borders keep their size, the rest is repeated
    Filled  // a part of it, as progress bars and cooldowns show
};

enum class FillMethod : int32_t
{
    Horizontal, // from the left
    Vertical,   // from the bottom
    Radial      // from the top, clockwise
};

/// How a sprite covers an area.
struct SpriteStyle
{
    ImageType type = ImageType::Simple;
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillAmount = 1;
    bool fillReversed = false; // from the other side, or against the clock
    float detail = 1;          // 2: borders and tiles half as large

    MEMBERS(type, fillMethod, fillAmount, fillReversed, detail)
    bool operator==(const SpriteStyle&) const = default;
};

/// The largest area of that shape inside another, at its centre.
Rectangle FitInside(Vector2 shape, const Rectangle& area);
/// The smallest one that covers it.
Rectangle FitAround(Vector2 shape, const Rectangle& area);

/// Covers `area` with the sprite; with none, with the plain colour.
void DrawSprite(DrawList& list, const SpritePtr& sprite, const Rectangle& area, const Matrix& toScreen,
                const Colour& colour, const SpriteStyle& style = {}, Material material = Material::Default);
