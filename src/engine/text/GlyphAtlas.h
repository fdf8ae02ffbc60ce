#pragma once

#include "engine/drawing/Texture.h"

#include <cstdint>

/// Pictures of glyphs in the sizes in which they are shown, collected in a few textures that fill up as texts appear.
namespace GlyphAtlas
{
struct Key
{
    uint16_t glyph = 0;
    uint16_t quarterPixels = 0; // the font size on the screen
    uint8_t shift = 0;          // to the right, in quarters of a pixel
    uint8_t outline = 0;        // in quarters of a pixel
    bool bold = false, italic = false;

    bool operator==(const Key&) const = default;
};

struct Picture
{
    std::shared_ptr<Texture> texture; // none for a blank
    float left = 0, top = 0;          // of the picture's upper left corner from the pen, in pixels, upwards
    float width = 0, height = 0;      // in pixels; the outermost ones are empty
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

/// Valid until the next call.
const Picture& Find(const Key& key);
} // namespace GlyphAtlas
