#pragma once

#include "engine/drawing/Texture.h"

#include <cstdint>

/// Pictures of glyphs in the sizes in which they are shown, collected in a few textures that fill up as texts appear.
namespace GlyphAtlas
{
/// How a line's glyphs are drawn.
struct Look
{
    uint16_t quarterPixels = 0; // the font size on the screen
    uint8_t outline = 0;        // in quarters of a pixel
    bool bold = false, italic = false;
};

/// One picture: a glyph and its shift to the right, in quarters of a pixel. It is a single number, as it is made for
/// every glyph of every text that changes.
class Key
{
public:
    Key() = default;
    explicit Key(const Look& look)
        : bits(uint64_t{look.quarterPixels} << 32 | uint64_t{look.outline} << 48 | uint64_t{look.bold} << 56 |
               uint64_t{look.italic} << 57)
    {
    }
    Key Of(uint16_t glyph, int shift) const
    {
        Key key;
        key.bits = bits | glyph | static_cast<uint64_t>(shift) << 16;
        return key;
    }
    uint16_t Glyph() const { return static_cast<uint16_t>(bits); }
    int Shift() const { return bits >> 16 & 3; }
    Look GetLook() const
    {
        return {static_cast<uint16_t>(bits >> 32), static_cast<uint8_t>(bits >> 48), (bits >> 56 & 1) != 0,
                (bits >> 57 & 1) != 0};
    }
    size_t Hash() const { return bits * 0x9E3779B97F4A7C15u >> 20; }
    bool operator==(const Key&) const = default;

private:
    uint64_t bits = 0;
};

struct Picture
{
    std::shared_ptr<Texture> texture; // none for a blank
    float left = 0, top = 0;          // of the picture's upper left corner from the pen, in pixels, upwards
    float width = 0, height = 0;      // in pixels; the outermost ones are empty
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

/// Valid until the next call.
const Picture& Find(Key key);
} // namespace GlyphAtlas
